#include "ui/main_screen/state_panel.h"

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/life_skill_win.h"
#include "data/cheng_hao_data.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/tou_xiang_d.h"
#include "data/xing_ge_data.h"
#include "faction/shi_li_rows.h"
#include "interact/character_manage.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/captions.h"
#include "ui/click_guide.h"
#include "ui/live_text.h"
#include "ui/main_screen/top_bar.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kLastTab = "StateLastType";

const bool listens = DW_Ma::changed.add([] {
  if (Ref<StateMenuManage> panel = StateMenuManage::GI()) panel->FlushDW();
});

}  // namespace

void CStateManage::onStart() { m_sCStateManage = this; }

void CStateManage::Show() {
  if (m_oStateGoC) return Remove();
  const KV& kv = KV::GI();
  if (SeverInfo::GI().isRank_YJ() && !kv.isTest && !kv.isTmpTest) {
    return showToast("位于虚空之中，无法查看状态");
  }
  opened.call();
  if (m_oTopStateL) m_oTopStateL->setColour(palette::gold);
  m_oStateGoC = Object::copy(m_oStateGo, m_oP.get());
  m_oStateGoC->setPosition({0, 560});
}

void CStateManage::ShowPage(const Text& tab) {
  Ref<StateMenuManage> panel = StateMenuManage::GI();
  if (!m_oStateGoC) {
    Show();
    // The panel itself never begins with the arts.
    if (m_oStateGoC) m_oStateGoC->need<StateMenuManage>().firstTab = tab;
  } else if (panel && panel->getNowTab() != tab) {
    panel->OnMyClick(tab);
  } else {
    Remove();
  }
}

void CStateManage::Remove() {
  if (!m_oStateGoC) return;
  Manage::playerMusic("关闭");
  end();
}

void CStateManage::end() {
  closed.call();
  if (m_oTopStateL) m_oTopStateL->setColour(palette::text);
  if (m_oStateGoC) m_oStateGoC->destroy();
  m_oStateGoC = nullptr;
}

void StateBGClick::onCreate() { ClickGuide::offer(object(), XXYD_AddType::状态, "关闭"); }

void StateBGClick::onClick() {
  ClickGuide::tapped(object());
  if (Ref<CStateManage> panel = CStateManage::GI()) panel->Remove();
}

void OpensStatePage::onClick() {
  if (Ref<CStateManage> panel = CStateManage::GI()) panel->ShowPage(page);
}

void StateMenuManage::onStart() {
  const bool isOnline = !Manage::isStory();
  m_oOtherSkills->object()->setActive(isOnline);
  m_oTouXiangSp->object()->setActive(!isOnline);
  m_oChangeCH->object()->setActive(false);
  m_oChangeCH->setCB([this] { ChangeCH_CB(); });
  m_oOtherSkills->setCB([this] { OtherSkillCB(); });
  m_sStateMenuManage = this;
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return;
  m_oTouXiangSp->setSprite(player->getName());
  Text first = firstTab;
  if (!first) {
    first = MS::ManageSetting::GI().GetString(kLastTab);
    if (!first || first == "技能") first = "状态";
  }
  OnMyClick(first);
  delay(0.01f, [this] { initDW(); });
  Object* bag = getListL("背包L");
  if (bag) ClickGuide::offer(bag, XXYD_AddType::状态, bag->name);
  if (m_oBagXL_Go) ClickGuide::offer(m_oBagXL_Go.get(), XXYD_AddType::状态, m_oBagXL_Go->name);
  if (Ref<StateTopClick> opener = StateTopClick::GI()) ClickGuide::tapped(opener->object());
}

void StateMenuManage::OnMyClick(const Text& tab) {
  MS::ManageSetting::GI().SetString(kLastTab, tab);
  tab_ = tab;
  for (int i = 0; i < ListMenuGo.count(); ++i) {
    const bool isNow = ListMenuGo[i]->parent()->name == tab;
    ListMenuGo[i]->setActive(isNow);
    if (auto* button = ListMenuL[i]->object()->get<Button>()) button->setChosen(isNow);
    ListMenuL[i]->setColour(isNow ? palette::gold : palette::text);
  }
  if (m_oDuiWuP) m_oDuiWuP->setActive(false);
  if (m_oBattleP) m_oBattleP->setActive(false);
}

void StateTab::onClick() {
  auto* panel = object()->above<StateMenuManage>();
  if (!panel) return;
  const Text page = object()->name.replace("L", "");
  panel->OnMyClick(page);
  ClickGuide::tapped(object());
  if (Ref<StateMenu> values = StateMenu::GI(); values && page == "状态") values->FlushUI();
}

Object* StateMenuManage::getListL(const Text& name) const {
  for (const Ref<Label>& tab : ListMenuL) {
    if (tab->object()->name == name) return tab->object();
  }
  return nullptr;
}

void StateMenuManage::replaceFirst(const Ref<Object>& panel, bool on) {
  ListMenuGo[0]->setActive(!on);
  if (panel) panel->setActive(on);
}

void StateMenuManage::OtherSkillCB() { ShowOtherSkills(); }

void StateMenuManage::initDW() {
  if (Manage::isStory()) {
    const Text& nick = Manage::m_sNickName;
    m_oName->setText(nick == "秦天" || !nick ? Text("秦天") : nick + "(秦天)");
  } else {
    flushName();
  }
  if (m_oDuiWuP) m_oDuiWuP->setActive(false);
  FlushDW();
}

void StateMenuManage::FlushDW() {
  G_Fun::RemoveListGo(listDWPDClick);
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return;
  List<Ptr<M_PData>> party = {player};
  for (const Ptr<PDDuiWuData>& member : player->getAryDW()) party.add(member->getPD());
  for (const Ref<Object>& rows : m_oZT_P) {
    int number = 0;
    for (const Ptr<M_PData>& pd : party) {
      if (!pd) continue;
      Object& row = G_Fun::addRow(number++, m_oDuiWuPDClick, rows, {{30, -720}, 75});
      auto& one = row.need<DuiWuPDClick>();
      one.setNameAndJingJie(pd->getName(),
                            [pd] { return XiuLianJingJie::GI()->getColorS(pd, false); });
      listDWPDClick.add(&one);
    }
  }
}

void DuiWuPDClick::setNameAndJingJie(const Text& name, std::function<Text()> realm) {
  m_oNameL->setText(name);
  showLive(m_oJingJieL, std::move(realm));
  seal->setSprite(TouXiangD::GI()->pictureOf(name));
  b_c->setD(name);
  b_c->object()->name = "详情_" + name;
}

void DuiWuPDClick::onClick() {
  Ref<CharacterManage> persons = CharacterManage::GI();
  if (!persons) return;
  const Text name = m_oNameL->text();
  const Ptr<CharacterOne_D> d = ShiLiOnePD_Click::getCOD4ShiJoin(name, persons->getDByName(name));
  if (!d) return;
  const bool isPlayer = name == ManagePerson::GI()->m_oPlayerPD->getName();
  const SaveDataE save = ManageSave::getSDE();
  const bool isAncestors = save == SaveDataE::YueKa_FS || save == SaveDataE::Free_JuQing;
  const CW_TypeEnum companion = isAncestors ? CW_TypeEnum::free_me_队友 : CW_TypeEnum::仅遣散;
  persons->ShowCharacterWin(d, {.type = isPlayer ? CW_TypeEnum::仅返回 : companion});
}

void DuiZhanC::onClick() {
  if (Ref<UIManage> ui = UIManage::GI()) ui->ShowCenterText("此功能尚未开放。", true);
}

void StateMenuManage::flushName() {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  const Text& title = player->m_oCH_D->m_sNow;
  m_oName->setText(title ? player->getName() + "【" + title + "】" : player->getName());
  // The portrait is hidden online, and a long name with its title needs that space.
  m_oName->object()->setX(m_oTouXiangSp->object()->position().x - m_oTouXiangSp->width / 2);
  Object* button = m_oChangeCH->object();
  button->setActive(true);
  const Vec2 name = m_oName->object()->position();
  const float nameEnd = name.x + m_oName->printedWidth() + (title ? 0 : 10);
  button->setPosition({nameEnd + button->need<Sprite>().width / 2, name.y + 1});
}

void StateMenuManage::ChangeCH_CB() {
  const Dic<Text, Ptr<PD_ChengHao_OneD>> titles = ManagePerson::GI()->m_oPlayerPD->m_oCH_D->m_oDic;
  if (titles.empty()) return showToast("你并没有可选的称号");
  Ptr<SimpleSelWinD> d = New;
  d->title = "切换称号";
  d->colName = {"名称", "截止时间"};
  d->ClickText = "切换";
  d->ClickCB = [this](const Text& name) { SWD_CB(name); };
  d->ColCB = [this](const Text& name, Label* label) { SWD_ClickCB(name, label); };
  for (const auto& [key, one] : titles) {
    const std::tm end = G_Fun::getDT_ByInt(one->endT);
    const Ptr<ChengHaoOne> title = ChengHaoData::GI()->getD(key);
    d->sel_listD.add({one->n, title && title->un_have_time
                                  ? Text("无期限")
                                  : format("{0}年{1}月{2}日{3}:{4}", end.tm_year - 100,
                                           end.tm_mon + 1, end.tm_mday, end.tm_hour, end.tm_min)});
  }
  d->sel_listD.add({"不用称号", "无"});
  if (Ref<UIManage> ui = UIManage::GI()) ui->ShowSimpleWin(d, object());
}

void StateMenuManage::SWD_ClickCB(const Text& n, Label* label) {
  const Ptr<ChengHaoOne> title = ChengHaoData::GI()->getD(n);
  Ref<UIManage> ui = UIManage::GI();
  if (title && ui) ui->ShowExplainAt(*label, n, title->explain);
}

void StateMenuManage::SWD_CB(const Text& d) {
  WS_FreeChangeCH_C ask;
  ask.s = d;
  request(kFreeChangeCH, ask, [self = Ref(this), list = SimpleSelWin::getTop()] {
    showToast("切换成功");
    if (self) self->flushName();
    if (list) list->Remove();
  });
}

void StateMenu::onStart() {
  m_sStateMenu = this;
  hpW = toInt(m_oHp->object()->find("BG")->need<Sprite>().width);
  mpW = toInt(m_oMp->object()->find("BG")->need<Sprite>().width);
  FlushUI();
}

void StateMenu::FlushUI() {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return;
  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(player, true);
  captions::showBar(m_oHp, fighter->GetHP(), fighter->GetMax_HP(), hpW);
  captions::showBar(m_oMp, fighter->GetMP(), fighter->GetMax_MP(), mpW);
  captions::show(m_oLianTi, toText(toInt64(player->m_uBodyExp)));
  captions::show(m_oXiuZhen, toText(toInt64(player->m_uXiuZhenExp)));
  m_oTongQian->setText("【" + VerUI_Ma::GI().getPD_PreTongQianS() + "】");
  showLive(&captions::valueOf(m_oTongQian),
           [] { return VerUI_Ma::GI().getPD_TongQianS(::player().m_uTongQian); });
  showLive(&captions::valueOf(m_oXingDongLi), [] { return toText(::player().getXingDongLi()); });
  const Ptr<LiChangDataOneD> stance = LiChangData::GI()->getDByNum(player->m_uLiChang);
  captions::show(m_oEMingL,
                 toText(player->m_uLiChang) + " (" + (stance ? stance->name : Text("")) + ")");
  const int mind = player->m_uXinJing;
  const char* leaning = mind == 0 ? " (一般)" : mind > 0 ? " (扬善)" : " (杀戮)";
  captions::show(m_oXinJingL, toText(mind) + leaning);
  captions::show(m_oMeiLiL, toText(player->GetMeiLi()));
  captions::show(m_oB_ZZ_L, toText(player->m_uB_ZhiZi));
  captions::show(m_oX_ZZ_L, toText(player->m_uX_ZhiZi));
  captions::show(m_oLianDanL, toText(player->m_oLS->ld_zz));
  captions::show(m_oLianQiL, toText(player->m_oLS->lq_zz));
}
