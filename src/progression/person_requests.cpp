#include "progression/person_requests.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/growth_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/battle_state_points.h"
#include "progression/rules/person_growth.h"
#include "progression/wu_gong_one_click.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

// The open panel, if it shows this person in this mode.
Ref<BattleStateMenu> panelShowing(const Text& name, const Text& state = "") {
  const Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  if (!panel || panel->getPD()->getName() != name) return nullptr;
  return panel->isDebate() == (state == "论道") ? panel : nullptr;
}

// Where a change of a person is booked. Both are none when he is gone.
struct BookedPerson {
  explicit BookedPerson(const Text& name, const Text& state = "") {
    if (state == "论道") {
      // A person of the line-up exists only on his panel.
      if (const Ref<BattleStateMenu> panel = panelShowing(name, state)) living = panel->getOwnPD();
    } else if (const Ptr<M_PData>& own = ManagePerson::GI()->m_oPlayerPD;
               own && own->getName() == name) {
      living = own;
    } else if (ManageSave::GI()->SD) {
      saved = ManageSave::GI()->getPD_SD(name);
    }
  }

  Ptr<M_PData> living;
  Ptr<PD_SD> saved;  // a companion's, from which his living record is rebuilt
};

// The normal mode is left out of requests.
Text modeOnWire(const Text& state) { return state ? state : Text(); }

void flushPersonPanel() {
  if (const Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
}

}  // namespace

void ManageWS4Normal::WS_FreeWuGongLearn(const Text& s, SWBPOneClickType _type, const Text& pd_name,
                                         int idx) {
  WS_FreeWuGongLearnC ask;
  ask.n = s;
  ask._type = _type;
  ask.m_sPD_Name = pd_name;
  ask.idx = idx;
  request(kFreeWuGongLearn, ask,
          [](const WS_FreeWuGongLearnRC& reply) {
            WuGongOneClick::Click(reply._type, reply.n, reply.sp_n, reply.pd_n);
          },
          {.tips = RefusalTips::Whole});
}

void ManageWS4Normal::WS_FreeJiaDian(const Dic<Text, int>& dic, const Text& tag,
                                     const Text& state) {
  WS_FreeJiaDianC ask;
  ask.dicAdd = dic.copy();
  ask.tag = tag;
  ask.state_type = modeOnWire(state);
  request(kFreeJiaDian, ask, [sent = ask.dicAdd, tag, state] {
    const BookedPerson person(tag, state);
    if (!person.living && !person.saved) return;
    JD_Data& points = person.living ? *person.living->m_oJD : *person.saved->m_oJD;
    for (const auto& [attribute, count] : sent) points.m_oDicJD.need(attribute) += count;
    showToast("加点成功");
    if (const Ref<BattleStateMenu> panel = panelShowing(tag, state)) {
      panel->m_oJiaDianGo->SaveDic(sent);
    }
  });
}

void ManageWS4Normal::WS_MI_ChongZhiJiaDian() {
  UIManage::GI()->ShowConfirmWin(
      "你确定要重置加点么？该操作会重置主角以及所有队友的加点，另外只可重置一次。",
      WS_MI_ChongZhiJiaDianOK);
}

void ManageWS4Normal::WS_MI_ChongZhiJiaDianOK() {
  request(kMI_ChongZhiJiaDian, [] {
    if (const Ref<UIManage> ui = UIManage::GI()) {
      ui->ShowConfirmWin("重置成功，请重新登录游戏。", Manage::LoginAgain,
                         {.closesOnBackground = false, .onlyOk = true});
    }
  });
}

namespace personRequests {

void WS_FreeSetWG(const Text& pd_n, const Text& art, int idx, const Text& state) {
  WS_FreeSetWG_C ask;
  ask.n = art;
  ask.idx = idx;
  ask.pd_n = pd_n;
  ask.state_type = modeOnWire(state);
  request(kFreeSetWG, ask, [pd_n, state](const WS_FreeSetWG_RC& reply) {
    const BookedPerson person(pd_n, state);
    if (person.living) BattleStateMenuWG::ChangeWG_Fun(*person.living, reply.n, reply.idx);
    if (panelShowing(pd_n, state)) BattleStateMenuWG::GI()->finishChange(reply.n);
  });
}

void WS_TD_TuPo(const Text& pd_n, const Text& art) {
  WS_TD_TuPoC ask;
  ask.n = art;
  ask.pd_n = pd_n;
  request(kTD_TuPo, ask, [pd_n, art] {
    const BookedPerson person(pd_n);
    if (person.saved) personGrowth::raiseArt(*person.saved, art);
    if (const auto known = person.living ? person.living->getWGData(art) : nullptr) ++known->lsLV;
    showToast("突破成功");
    WuGongOneClick::refreshLists(art);
  });
}

void WS_WH_ZhuanHua(const Text& pd_n, bool isB, int num) {
  WS_WH_ZhuanHuaC ask;
  ask.isB = isB;
  ask.num = num;
  ask.pd_n = pd_n;
  request(kWH_ZhuanHua, ask, [pd_n](const WS_WH_ZhuanHuaRC& reply) {
    const BookedPerson person(pd_n);
    if (person.living) person.living->m_oWH_D->m_oExp = reply.exp;
    if (person.saved && reply.pd_sd) {
      person.saved->m_body = reply.pd_sd->m_body;
      person.saved->m_uXiuZhen = reply.pd_sd->m_uXiuZhen;
      if (reply.pd_sd->m_oWH_D) person.saved->m_oWH_D = reply.pd_sd->m_oWH_D;
    }
    showToast("转化成功");
    flushPersonPanel();
  });
}

void WS_WH_UpWuHang(const Text& pd_n, const Text& element, bool isPre) {
  WS_WH_UpWuHangC ask;
  ask.n = element;
  ask.pd_n = pd_n;
  ask.isPre = isPre;
  request(kWH_UpWuHang, ask, [pd_n, element, isPre](const WS_WH_UpWuHangRC& reply) {
    if (isPre) {
      if (!panelShowing(pd_n)) return;
      UIManage::GI()->ShowConfirmWin(
          format(
              "升级属性将花费{0}五行经验，或{1}个{2}和{3}五行经验。优先使用灵石，你确定要升级么？",
              reply.full_need_exp, reply.ls_num, reply.ls_name, reply.need_exp),
          [pd_n, element] { WS_WH_UpWuHang(pd_n, element, false); });
      return;
    }
    if (!reply.m_oWH) return;
    const BookedPerson person(pd_n);
    if (person.living) person.living->m_oWH_D = reply.m_oWH;
    if (person.saved) person.saved->m_oWH_D = reply.m_oWH;
    flushPersonPanel();
    showToast("升级成功");
  });
}

void WS_FreeChangeTF(const Text& pd_n, const Text& talent, const Text& slot, const Text& state) {
  WS_FreeChangeTF_C ask;
  ask.pd_name = pd_n;
  ask.tf_name = talent;
  ask.to_idx = slot;
  ask.type = modeOnWire(state);
  request(kFreeChangeTF, ask,
          [pd_n, talent, slot, list = SimpleSelWin::getTop()](const WS_FreeChangeTF_RC& reply) {
            if (list) list->Remove();
            // Outside a debate a push has brought the talents already.
            if (reply.type == "论道") {
              const BookedPerson person(pd_n, reply.type);
              if (person.living) person.living->m_oTF_D->learn_d->QieHuan(slot, talent);
            }
            flushPersonPanel();
          });
}

}  // namespace personRequests
