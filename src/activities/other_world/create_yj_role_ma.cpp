#include "activities/other_world/create_yj_role_ma.h"

#include "activities/other_world/yi_jie_choose_ma.h"
#include "activities/room_ma.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/session.h"
#include "core/toast.h"
#include "data/tou_xiang_d.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "promo/manage_ads.h"
#include "promo/vandu_ads_helper.h"
#include "trade/trade_dialogs.h"
#include "ui/captions.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kWhereToFind = "在异界开始界面可寻找到适合的人物";

void askToBuySearches() {
  const int jade = Session::m_oF_BaseC ? Session::m_oF_BaseC->xy : 0;
  ShowCountWin(format("请选择要用仙玉兑换的个数。你现在有{0}个仙玉。", jade),
               std::clamp(jade, 1, DB_YJ_CreateRole::kMostJadeAtOnce),
               [](int count) { CreateYJ_RoleMa::WS_AddRole4YJ_Times("仙玉", count); });
}

}  // namespace

void ShowYJ_CreateRoleWin(const Ptr<DB_YJ_CreateRole>& found, const Text& mode, Object* from) {
  openWindow<CreateYJ_RoleMa>({.file = "activities/other_world/finder", .from = from},
                              [&](CreateYJ_RoleMa& w) { w.init(found, mode); });
}

void CreateYJ_RoleMa::GetInfo(const Text& mode) {
  const Ref<Component> from =
      mode == kDispatch ? Ref<Component>(YiJieChooseMa::GI()) : Ref<Component>(RoomMa::GI());
  const auto open = [from, mode](const WS_GetRole4YJ_RC& reply) {
    ShowYJ_CreateRoleWin(reply.role_d, mode, from ? from->object() : nullptr);
  };
  request(kGetRole4YJ, open, {.owner = from});
}

void CreateYJ_RoleMa::WS_AddRole4YJ_Times(const Text& type, int num) {
  WS_AddRole4YJ_TimesC ask;
  ask.type = type;
  ask.num = num;
  request(kAddRole4YJ_Times, ask, [](const WS_AddRole4YJ_TimesRC& reply) {
    if (Ref<RoomMa> worlds = RoomMa::GI()) worlds->flushT();
    if (!GI()) return;
    showToast("增加次数成功");
    GI()->SetTimes(reply.times);
  });
}

void CreateYJ_RoleMa::init(const Ptr<DB_YJ_CreateRole>& found, const Text& mode) {
  m_sType = mode;
  role_d = found ? found : make<DB_YJ_CreateRole>();
  const bool isDispatch = mode == kDispatch;
  if (isDispatch) m_oTitleL->setText("选择人物");
  m_oPaiQianC->object()->setActive(isDispatch);
  m_oOK->object()->setActive(!isDispatch);
  m_oOK->setCB([this] { showFindMenu(); });
  m_oPaiQianC->setCB([this] { dispatch(); });
  m_oLieBiao->setCB([this] { showList(); });
  m_oSM->setCB([this] {
    UIManage::GI()->ShowExplainAt(
        m_oSM->object()->needBelow<Label>(), "说明",
        "前往异界的人物可在这里找到，寻找人物需消耗1次次数，该次数由仙玉兑换或看广告获得，"
        "寻找的人物最多可累积10人。从中选取一人前往异界，前往后人物列表会清空。");
  });
  for (const Ref<Label>& caption : {m_oNameL, m_oFT_L, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL,
                                    m_oBodyZZ_L, m_oXiuZhenZZ_L, m_oLD_L, m_oMeiLiL}) {
    captions::show(caption, "？");
  }
  SetTimes(role_d->times);
}

void CreateYJ_RoleMa::SetTimes(int t) {
  role_d->times = t;
  m_oTX_Times->setText(format("寻找次数:{0}", t));
  m_oPD_Num->setText(format("已有:{0}人", role_d->list_pd_sd.count()));
}

void CreateYJ_RoleMa::Flush(const PD_SD& candidate) {
  using captions::show;
  const auto aptitude = [](int value) { return toText(std::min(value, 100)); };
  const Ptr<M_PData> person = candidate.toPD(ManagePerson::GI()->m_oPlayerPD);
  pd_name = person->getName();
  m_oTX->setSprite(TouXiangD::pictureOf(pd_name, person->m_oTF_D->m_sTX));

  const Ptr<M_PData> bare = New;
  bare->m_uBodyExp = toInt(person->m_uBodyExp);
  bare->m_uXiuZhenExp = toInt(person->m_uXiuZhenExp);
  const auto fighter = Calculate::getBRD_ByPData(bare, false);
  show(m_oNameL, pd_name);
  show(m_oHP_L, format("{0}/{0}", fighter->hp));
  show(m_oMP_L, format("{0}/{0}", fighter->mp));
  show(m_oFT_L, toText(fighter->getFT()));
  show(m_oBodyL, toText(toInt(bare->m_uBodyExp)));
  show(m_oXiuZhenL, toText(toInt(bare->m_uXiuZhenExp)));
  show(m_oBodyZZ_L, aptitude(person->m_uB_ZhiZi));
  show(m_oXiuZhenZZ_L, aptitude(person->m_uX_ZhiZi));
  show(m_oLD_L, aptitude(person->m_oLS->ld_zz));
  show(m_oMeiLiL, toText(person->GetMeiLi()));
}

void CreateYJ_RoleMa::showList() {
  if (role_d->list_pd_sd.empty() && m_sType == kDispatch) {
    showToast("人物列表并没有人物");
    return showToast(kWhereToFind);
  }
  const Ptr<SimpleSelWinD> list = New;
  list->title = "人物列表";
  list->colName = {"名称", "资质"};
  list->ClickText = "详情";
  for (const Ptr<PD_SD>& one : role_d->list_pd_sd) {
    const Text gifts =
        format("[D95646]体{0}[-] [62ECEE]道{1}[-]\n[CF00B7]魅{2}[-] [299C18]丹{3}[-]", one->b_zz,
               one->x_zz, one->m, one->ld_zz);
    list->sel_listD.add(List<Text>{one->n, gifts});
  }
  list->ClickCB = [self = Ref(this)](const Text& name) {
    if (!self) return;
    for (const Ptr<PD_SD>& one : self->role_d->list_pd_sd) {
      if (one->n == name) self->Flush(*one);
    }
    SimpleSelWin::GI()->Remove();
  };
  UIManage::GI()->ShowSimpleWin(list, object());
  for (const Ref<Object>& row : SimpleSelWin::GI()->getList()) {
    TF_ChangeOne& one = row->need<TF_ChangeOne>();
    one.setShowCol({1, 1, 1, 1});
    one.setSpaceY(3);
  }
}

void CreateYJ_RoleMa::showFindMenu() {
  const Ptr<CharacterOne_D> menu = New;
  menu->name = "寻找人物";
  menu->isUnShowXG = menu->isUnShowXiuWei = true;
  menu->explain =
      "这里可以开始寻找人物，另外一个仙玉可以兑换2次寻找次数，一次广告获得一次，"
      "另每天看广告的次数最多为20次。";
  const auto searchIfOpen = [self = Ref(this)] {
    if (self) self->search();
  };
  const auto choose = [searchIfOpen](const Text& button, Ref<CharacterWin> popup) {
    if (button == "开始寻找") {
      UIManage::GI()->ShowConfirmWin("你确定要开始寻找吗？人物满10个后，将会删除一个最早的人物。",
                                     searchIfOpen);
    } else if (button == "观看广告") {
      ManageAds::LoadAds(false, VanduAdsHelper::kRoleSearch, &VanduAdsHelper::AdsEnd);
    } else {
      askToBuySearches();
    }
    popup->startRemove(false);
  };
  List<Text> buttons = {"开始寻找", "观看广告", "仙玉兑换"};
  if (!ManageAds::isAvailable()) buttons.remove("观看广告");
  menu->AddMCA(buttons, choose);
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(menu, {.isAdd = true}));
}

void CreateYJ_RoleMa::search() {
  const auto done = [this](const WS_CreateRole4YJ_RC& reply) {
    if (!reply.pd_sd) return;
    showToast("寻找成功");
    role_d->add(reply.pd_sd);
    SetTimes(reply.times);
    Flush(*reply.pd_sd);
  };
  request(kCreateRole4YJ, done, {.owner = this});
}

void CreateYJ_RoleMa::dispatch() {
  if (!pd_name) {
    showToast("你还没有在人物列表中选择人物");
    if (role_d->list_pd_sd.empty()) showToast(kWhereToFind);
    return;
  }
  UIManage::GI()->ShowConfirmWin(
      format("你确定要派遣{0}前往异界吗？派遣成功后将清空人物列表。", pd_name),
      [self = Ref(this), name = pd_name] {
        if (Ref<YiJieChooseMa> preparation = YiJieChooseMa::GI()) preparation->setPD_Name(name);
        if (self) self->Remove();
      });
}
