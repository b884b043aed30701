// The words for dealing with a person by his character, and those of the monk.
#include "base/number.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "interact/words/words.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/node_messages.h"
#include "net/request.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/tian_fu_data.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "world/ask_from_cell.h"
#include "world/explore_manage.h"

namespace {

constexpr char kMonkOffers[] = "僧人_右_";

// What one gift list is about.
struct WantedGift {
  Ptr<MCA_XG_OneD> need;
  Text fromId, outcomeId;

  List<List<Text>> rows() const {
    const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(need->key);
    const Text counts = format("{0}/{1}", need->num, toInt(player().getGoodsNum(need->key)));
    return {List<Text>{item ? item->name : need->key, counts}};
  }
};

void sendWantedGift(const WantedGift& gift) {
  auto ask = askFromCell<WS_FreeFB_RunOneC>();
  ask.id = gift.outcomeId;
  ask.f_id = gift.fromId;
  request(kFreeFB_RunOne, ask, [gift, list = SimpleSelWin::getTop()] {
    if (list) list->FlushList(gift.rows(), nullptr, false);
    if (Ref<Manage> root = Manage::GI()) root->RunResultByID(gift.outcomeId, "自由Run");
  });
}

void ShowZS(Press& p) {
  const Ptr<MCA_XG_OneD> need = p.node->getXG_One("赠送物品");
  if (!need) return showToast("该人物不需要其他物品");
  const WantedGift gift{need, p.win->getMCA_OneD()->id, p.node->id + "_结束"};
  const auto list = make<SimpleSelWinD>();
  list->title = p.person();
  list->colName = {"名称", "所需/已有"};
  list->ClickText = "赠送";
  list->sel_listD = gift.rows();
  list->ClickCB = [gift](const Text&) { sendWantedGift(gift); };
  UIManage::GI()->ShowSimpleWin(list);
}

void dealByPersonality(Press& p) {
  static const List<Text> menus = {"性格_普通行为", "性格_示好", "性格_敌对", "性格_谈话"};
  if (p.word == "性格_赠送") ShowZS(p);
  else if (p.word == "性格_邀请") DW_Ma::GI()->JoinDW(p.person(), p.node);
  else if (!menus.has(p.word)) showToast("该功能暂未开放");
}

void confirmTalentReset(Press&) {
  UIManage::GI()->ShowConfirmWin(
      "你确定要重置初始天赋吗？重置后将清空所有天赋，另外拥有一个以上的天赋并不能在重置。",
      ManageWS4Normal::WS_TA_ResetTF);
}

void takeMonksOffer(Press& p) {
  const Text offer = p.word.replace(kMonkOffers, "");
  if (TianFuData::GI()->getDByName(offer)) {
    UIManage::GI()->ShowConfirmWin("你确定要选择" + offer + "吗？选定后前期将无法修改。",
                                   [offer] { ManageWS4Normal::WS_TA_JianDingTF(offer); });
    return;
  }
  if (offer == "鉴定性格") ManageWS4Normal::WS_TA_JianDingTF("性格");
  if (offer == "选择立场_善") ManageWS4Normal::WS_TA_JianDingTF("善");
  if (offer == "选择立场_恶") ManageWS4Normal::WS_TA_JianDingTF("恶");
}

constexpr Word kPersonalityRows[] = {
    {containing("性格_"), dealByPersonality},
    {"主持_重置天赋", confirmTalentReset},
    {containing(kMonkOffers), takeMonksOffer},
};

}  // namespace

constinit const Words kWords4XG = kPersonalityRows;
