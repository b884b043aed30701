#include "progression/dormant/create_role_ma.h"

#include "activities/other_world/yi_jie_choose_ma.h"
#include "activities/room_ma.h"
#include "activities/rules/descendant_rules.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/session.h"
#include "core/toast.h"
#include "net/login/start_menu.h"
#include "net/protocol/family_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/captions.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

struct StartingBonus {
  int body = 0, bodyAptitude = 0, mind = 0, mindAptitude = 0;
  int charm = 0, population = 0, pills = 0, refining = 0;
};

StartingBonus bonusOfGift(CR_ChooseTianFuE gift) {
  switch (gift) {
    case CR_ChooseTianFuE::Body: return {.body = 100, .bodyAptitude = 10};
    case CR_ChooseTianFuE::XiuZhen: return {.mind = 100, .mindAptitude = 10};
    case CR_ChooseTianFuE::MeiLi: return {.charm = 20};
    case CR_ChooseTianFuE::RenKou: return {.population = 2500};
    case CR_ChooseTianFuE::LianDan: return {.pills = 15};
    case CR_ChooseTianFuE::LianQi: return {.refining = 15};
    case CR_ChooseTianFuE::Default: break;
  }
  return {};
}

Ptr<M_PData> heirOfSon(const PD_SD& son) {
  const Ptr<M_PData> person = ManagePerson::GI()->getLoadPlayerPD()->clone();
  person->m_uB_ZhiZi = son.b_zz;
  person->m_uX_ZhiZi = son.x_zz;
  person->m_uMeiLi = son.m;
  person->m_oLS = make<LS_Data>(*person->m_oLS);  // a clone shares it
  person->m_oLS->ld_zz = son.ld_zz;
  person->m_oLS->lq_zz = son.lq_zz;
  return person;
}

// `open CreateRoleWin JSON`, with a row of the list of worlds.
const bool roleCreationKnown = addScriptOpener("CreateRoleWin", [](const List<Text>& words) {
  ShowCreateRoleWin(*G_Fun::getObFromJosn<WS_GetRoomListRC_One>(join(words, " ")));
});
// `open JiChengWin JSON`, with a reply of 418.
const bool inheritanceKnown = addScriptOpener("JiChengWin", [](const List<Text>& words) {
  ShowJiChengWin(*G_Fun::getObFromJosn<WS_PD_GetSonSaveRC>(join(words, " ")));
});

}  // namespace

void CR_ChooseTianFu::onClick() { CreateRoleMa::GI()->Choose(m_oE); }

void CreateRoleMa::OnStart(const WS_GetRoomListRC_One& d) {
  m_oInitCol = captions::valueOf(m_oBodyL).colour;
  m_uRoomID = d.id;
  m_oZY_C->setCB([this] { ClickZY(true); });
  m_oXE_C->setCB([this] { ClickZY(false); });
  m_oOK->setCB([this] { OK(); });
  m_oJiCheng->setCB([this] { fetchSons(); });
  m_oBack->setCB([this] {
    object()->destroy();
    ShowCreateRoomWin(RoomMa::kOtherWorld);
  });
  const descendantRules::Camps camps = descendantRules::countCamps(d.dicZY_PD);
  ShowZY_Num(camps.righteous, camps.evil);
  ChangeLoadP(ManagePerson::GI()->getLoadPlayerPD(), "");
  if (!KV::GI().isAutoTest) return;
  Choose(CR_ChooseTianFuE::Body);
  ClickZY(camps.evil >= camps.righteous);
  delay(0.01f, [this] { OK(); });
}

void CreateRoleMa::ShowZY_Num(int zy, int xe) {
  m_oZY_TitleL->setText(format("请选择阵营(正{0}:邪{1})", zy, xe));
}

void CreateRoleMa::mark(Label& label, bool isHighlighted) const {
  label.setColour(isHighlighted ? palette::gold : m_oInitCol);
}

void CreateRoleMa::Flush() {
  constexpr int kPopulation = 5000, kHighestAptitude = 100;
  const auto show = [this](const Ref<Label>& caption, int own, int value) {
    captions::valueOf(caption).setText(toText(value));
    mark(captions::valueOf(caption), value != own);
  };
  const auto showAptitude = [&](const Ref<Label>& caption, int own, int bonus) {
    show(caption, own, std::min(own + bonus, int(kHighestAptitude)));
  };
  const M_PData& p = *m_oLoadP;
  const StartingBonus bonus = bonusOfGift(m_oE);
  const int body = toInt(p.m_uBodyExp), mind = toInt(p.m_uXiuZhenExp);
  show(m_oBodyL, body, body + bonus.body);
  show(m_oXiuZhenL, mind, mind + bonus.mind);
  show(m_oMeiLiL, p.GetMeiLi(), p.GetMeiLi() + bonus.charm);
  show(m_oRenkouL, kPopulation, kPopulation + bonus.population);
  showAptitude(m_oBodyZZ_L, p.m_uB_ZhiZi, bonus.bodyAptitude);
  showAptitude(m_oXiuZhenZZ_L, p.m_uX_ZhiZi, bonus.mindAptitude);
  showAptitude(m_oLD_L, p.m_oLS->ld_zz, bonus.pills);
  showAptitude(m_oLQ_L, p.m_oLS->lq_zz, bonus.refining);

  const Ptr<M_PData> bare = New;
  bare->m_uBodyExp = body + bonus.body;
  bare->m_uXiuZhenExp = mind + bonus.mind;
  const auto fighter = Calculate::getBRD_ByPData(bare, false);
  captions::valueOf(m_oHP_L).setText(format("{0}/{0}", fighter->hp));
  captions::valueOf(m_oMP_L).setText(format("{0}/{0}", fighter->mp));
  captions::valueOf(m_oNameL).setText(Session::m_sNickName);
}

void CreateRoleMa::Choose(CR_ChooseTianFuE gift) {
  m_oE = gift;
  for (const Ref<CR_ChooseTianFu>& button : ListO) {
    button->object()->need<Button>().setChosen(button->m_oE == gift);
    mark(button->object()->find("Name")->need<Label>(), button->m_oE == gift);
  }
  Flush();
}

void CreateRoleMa::ClickZY(bool isRighteous) {
  m_uZY = isRighteous ? 1 : -1;
  m_oZY_C->object()->need<Button>().setChosen(isRighteous);
  m_oXE_C->object()->need<Button>().setChosen(!isRighteous);
  mark(*m_oChooseZY_L, isRighteous);
  mark(*m_oChooseXE_L, !isRighteous);
}

void CreateRoleMa::ChangeLoadP(const Ptr<M_PData>& person, const Text& sonName) {
  m_oLoadP = person;
  m_oSelSonName = sonName;
  Flush();
}

void CreateRoleMa::OK() {
  UIManage& ui = *UIManage::GI();
  if (m_uZY == 0) ui.ShowCenterText("请选择一个阵营。", true);
  else if (m_oE == CR_ChooseTianFuE::Default) ui.ShowCenterText("请先选择一个天赋。", true);
}

void CreateRoleMa::Remove() {
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->Remove();
  WinGeneral::Remove();
}

void CreateRoleMa::fetchSons() {
  const auto show = [](const WS_PD_GetSonSaveRC& reply) {
    if (reply.list.empty()) showToast("没有在上次游戏中查询到子嗣。");
    else ShowJiChengWin(reply);
  };
  request(kPD_GetSonSave, show, {.owner = this});
}

void CR_JiChengWin::OnStart(const WS_PD_GetSonSaveRC& rc) {
  if (Ref<CreateRoleMa> creation = CreateRoleMa::GI()) setFrom(creation->object());
  for (int i = 0; i < rc.list.count(); ++i) {
    Object& row = G_Fun::addRow(i, m_oSonOne, m_oP, {{5, 260}, 80});
    row.need<SonRow>().SetD(*rc.list[i], [this, son = rc.list[i]] {
      if (Ref<CreateRoleMa> creation = CreateRoleMa::GI()) {
        creation->ChangeLoadP(heirOfSon(*son), son->n);
      }
      Remove();
    });
  }
}

CreateRoleMa* ShowCreateRoleWin(const WS_GetRoomListRC_One& d) {
  return openWindow<CreateRoleMa>({.file = "progression/create_role"},
                                  [&](CreateRoleMa& w) { w.OnStart(d); });
}

CR_JiChengWin* ShowJiChengWin(const WS_PD_GetSonSaveRC& rc) {
  return openWindow<CR_JiChengWin>({.file = "progression/create_role_sons"},
                                   [&](CR_JiChengWin& w) { w.OnStart(rc); });
}
