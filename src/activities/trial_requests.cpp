// The requests that the popups of trials send.
#include <algorithm>

#include "activities/rules/trial_rules.h"
#include "base/log.h"
#include "base/number.h"
#include "community/wo_fang_win.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/xiu_lian_manage.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "world/ask_from_cell.h"

namespace {

Text nameOfTrial(const Text& id) {
  const Ptr<FuBenOne_D> trial = FuBenD_Ma::GI()->getD4ID(id);
  return trial ? trial->name : Text("");
}

void showTrialStates(const Dic<Text, Ptr<FB_WS_D>>& states) {
  if (Ref<WoFangWin> home = WoFangWin::GI()) {
    home->FlushFB_WS_D(states);
    home->FlushLiLian();
  }
}

void showSweepAtHome(const WS_FreeFB_SaoDangRC& reply) {
  Ref<WoFangWin> home = WoFangWin::GI();
  if (!home) return;
  home->log(format("你在【{0}】历练多日，好像获得了些什么。", nameOfTrial(toText(reply.fb_id))));
  if (reply.type == trialRules::kTrainingClaim) {
    home->FlushWoShiBaseD(reply.ws_d, 0);
    home->completeAutoTask();
  } else if (Ref<CharacterWin> popup = CharacterManage::GI()->getTopWin()) {
    popup->SetMoneyL(format("行动力:{0}", player().getXingDongLi()));
  }
}

void startTrainingIn(const Text& id) {
  WS_TA_AutoLiLianC ask;
  ask.id = id;
  request(kTA_AutoLiLian, ask, [](const auto& reply) {
    if (Ref<WoFangWin> home = WoFangWin::GI()) {
      home->TaskBack();
      home->FlushWoShiBaseD(reply.ws_d, reply.nowT);
      home->flushTaskName4AutoFB();
    }
    showToast("设定成功，在任务中可以详情");
  });
}

// An essence is described by its talent.
void explainTrialTarget(const Text& name, Label* label) {
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(name);
  if (!item || !label) return;
  Text text = item->explain;
  if (const auto talent = TianFuData::GI()->getDByName(name.replace(item->type, ""))) {
    List<Text> effects = New;
    for (int i = 0; i < talent->AddK.count(); ++i) {
      effects.add("+" + toText(talent->AddV.get(i)) + talent->AddK[i]);
    }
    text = talent->explain + "\n\n每个等级:" + join(effects, "\n");
  }
  UIManage::GI()->ShowExplainAt(*label, name, text);
}

void chooseTrialTarget(const Text& id, const Text& target) {
  WS_TA_SetTargetC ask;
  ask.id = id;
  ask.gid_name = target;
  request(kTA_SetTarget, ask, [list = SimpleSelWin::getTop()](const auto& reply) {
    if (list) list->Remove();
    if (Ref<WoFangWin> home = WoFangWin::GI()) home->FlushFB_WS_D(reply.fb_ws_d);
    showToast("设定成功");
  });
}

}  // namespace

void ManageWS4Normal::WS_F_PDFB_XiuLian(const Text& type, bool isFullHP) {
  const Text why = isFullHP ? cultivation::objectionToRest(player()) : Text();
  if (why) return showToast(why);
  auto ask = askFromCell<WS_F_PDFB_XiuLianC>();
  ask.type = type;
  ask.isFullHP = isFullHP;
  request(kF_PDFB_XiuLian, ask, [type](const auto& reply) {
    Ref<XiuLianManage> training = XiuLianManage::GI();
    if (!training) return;
    if (reply.isFullHP) {
      training->XiuXi();
      training->subXDL();
    } else if (type == "内功") {
      training->LianTi();
    } else {
      training->XiuZhen();
    }
    training->CheckXDL(true);
  });
}

void ManageWS4Normal::WS_F_PDFB_GetReward(const Text& fb_id) {
  WS_F_PDFB_GetRewardC ask;
  ask.fb_id = fb_id;
  request(kF_PDFB_GetReward, ask, nullptr);
}

void ManageWS4Normal::WS_F_PDFB_Reset(const Text& n) {
  WS_F_PDFB_ResetC ask;
  ask.n = n;
  UIManage::GI()->ShowConfirmWin(
      "你确定要重置吗？重置后该人物修为将恢复到最初始的剧本，另外不可再次获得已领取的奖励。",
      [ask] {
        request(kF_PDFB_Reset, ask, [](const auto& reply) {
          showTrialStates(reply.fb_ws_d);
          showToast("重置成功");
        });
      });
}

void ManageWS4Normal::WS_F_PDFB_UP_FT(const Text& type, const FuBenOne_D& d) {
  const trialRules::Upkeep upkeep = trialRules::upkeepOf(d, type);
  const int need = upkeep.missingAt(d.ft_rate);
  int owned = 0;
  for (const Text& key : trialRules::stacksOf(player(), upkeep.item)) {
    owned = toInt(owned + player().getGoodsNum(key));
  }
  const auto send = [type, id = d.id] {
    WS_F_PDFB_UP_FT_C ask;
    ask.type = type;
    ask.fb_id = id;
    ask.num = ConfirmWin::GI()->getSliderNum();
    request(kF_PDFB_UP_FT, ask, [](const auto& reply) {
      showToast("给予成功");
      showTrialStates(reply.fb_ws_d);
      if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
    });
  };
  UIManage::GI()->ShowConfirmWin(
      format("若需状态达到满值，还需{0}个{1}，你背包中拥有{2}个，请选择给予的数量，"
             "另需注意状态不为满值，副本中的修为将会叠加到下一个副本中。",
             need, upkeep.item, owned),
      send, {.showsSlider = true, .sliderMax = std::max(1, std::min(need, owned))});
}

void ManageWS4Normal::WS_FreeFB_SaoDang(const Text& id, const Text& type, int sd_times) {
  WS_FreeFB_SaoDangC ask;
  if (!G_Fun::readInt(id, ask.id)) return logWarning("no trial to sweep");
  ask.type = type;
  ask.sd_times = sd_times;
  request(kFreeFB_SaoDang, ask, &showSweepAtHome);
}

void ManageWS4Normal::WS_FreeFB_YZM(int yzm) {
  WS_FreeFB_YZM_C ask;
  ask.yzm = yzm;
  request(kFreeFB_YZM, ask, [] {
    showToast("填写正确，你可以进入副本了");
    if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveCharacterWin();
  });
}

void ManageWS4Normal::WS_TA_AutoLiLian(const Text& id) {
  Ref<WoFangWin> home = WoFangWin::GI();
  const Text running = home ? home->getWoShiBaseRC()->auto_fb_id : Text();
  if (running == id) return showToast("你已经在此历练，可在任务中查看");
  if (running.empty()) return startTrainingIn(id);
  UIManage::GI()->ShowConfirmWin(
      format("你已经在【{0}】中历练，重新选择后进度将会清零，你确定要换到这里历练吗？",
             nameOfTrial(running)),
      [id] { startTrainingIn(id); });
}

void ManageWS4Normal::WS_TA_SetTarget_Show(const FuBenOne_D& fb_d) {
  Ptr<SimpleSelWinD> list = New;
  list->title = "选择奖励";
  list->colName = {"名称"};
  list->ClickText = "选择";
  for (const Text& name : fb_d.rewardS) {
    if (name != "灵石") list->sel_listD.add({name});
  }
  list->ColCB = explainTrialTarget;
  list->ClickCB = [id = fb_d.id](const Text& name) { chooseTrialTarget(id, name); };
  UIManage::GI()->ShowSimpleWin(list);
}
