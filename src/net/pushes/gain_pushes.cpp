// Pushes that report a gain or a loss to the player.
#include <cmath>

#include "community/wo_fang_win.h"
#include "core/json.h"
#include "core/lifetimes.h"
#include "core/root/manage.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/state_messages.h"
#include "net/pushes/pushes.h"
#include "progression/battle_state_menu.h"
#include "progression/xiu_lian_manage.h"
#include "trade/market_win.h"
#include "ui/chat_window.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"

namespace {

// One kind of goods that waits for the summary.
struct GetGoodsMsg {
  double add = 0;
  Text color;
};
// By verb ("获得", "失去"), then by the name shown.
Dic<Text, Dic<Text, GetGoodsMsg>> dic_get_list = New;
ENDS_WITH(Game, dic_get_list);

Text goodsLine(const Text& verb, const Text& name, const GetGoodsMsg& goods) {
  // A whole amount skips the one-decimal pattern, so only fractions such as 2.5 show a decimal.
  const Text amount =
      goods.add == std::floor(goods.add) ? toText(goods.add) : format("{0:N1}", goods.add);
  const Text line = "你" + verb + "了" + amount + "个" + name;
  return goods.color ? format("[{0}]{1}[-]", goods.color, line) : line;
}

void AddToGetDic(double add, const Text& n, const Text& color, const Text& tag) {
  dic_get_list.tryAdd(tag, New);
  Dic<Text, GetGoodsMsg>& waiting = dic_get_list[tag];
  // tryAdd fails when the name is already waiting, and the amount is then summed: gains of 2 and 3
  // give one line of 5. The first colour stays.
  if (!waiting.tryAdd(n, {add, color})) waiting[n].add += add;
}

// A burst of changes gives one summary, shortly after the last.
void ShowFlushGoods() {
  afterLastCall("ShowFlushGoods", 0.25f, [] {
    for (const auto& [verb, waiting] : dic_get_list) {
      for (const auto& [name, goods] : waiting) showToast(goodsLine(verb, name, goods));
    }
    // Emptied once shown, or the next summary would repeat these lines.
    dic_get_list = New;
  });
}

// A crafted piece is filed under its id, and goes by the name of its recipe.
Text shownGoodsName(const Text& key, const Ptr<GoodsInfoData>& piece) {
  // The bag key itself serves as the name for goods without a piece record, and for a piece whose
  // recipe isn't found.
  if (!piece || !piece->gi_id) return key;
  const Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getByGI_ID(piece->gi_id, piece->gi_type);
  return recipe ? recipe->name : key;
}

void gainGoods(M_PData& self, const WS_FreeFlushGoods4GameRC& push) {
  const auto piece = push.gid ? G_Fun::getObFromJosn<GoodsInfoData>(push.gid) : nullptr;
  self.addGoods4Bag(push.name, push.add, {.lv = push.lv, .gi = piece, .isBD = push.isBD});
  // The goods are already booked here, so isShowC silences only the message.
  if (!push.isShowC) return;
  const Text name = shownGoodsName(push.name, piece);
  const auto entry = push.baseN ? ME::ManageExplains::GI()->getExplainByName(push.baseN) : nullptr;
  const Text colour = entry ? entry->showColor : Text();
  // The hook may be unset. When it accepts the line, the gain stays out of the summary and isn't
  // told twice. Bound goods get their own name below, so they are summed apart from unbound ones.
  if (takeAsAdvertReward && takeAsAdvertReward(goodsLine("获得", name, {push.add, colour}))) return;
  AddToGetDic(push.add, push.isBD ? name + "(绑定)" : name, colour, "获得");
}

void loseGoods(M_PData& self, const WS_FreeFlushGoods4GameRC& push) {
  // Fetched before the subtraction, because the name shown below is worked out from this record,
  // whatever becomes of the bag entry. Goods that aren't in the bag are not subtracted.
  const Ptr<GoodsInfoData> held = self.m_dicGoodsNum.get(push.name);
  if (held) self.subGoods4Bags(push.name, push.sub, push.isBD_Sub);
  if (push.isShowC) AddToGetDic(push.sub, shownGoodsName(push.name, held), {}, "失去");
}

void changeGoods(M_PData& self, const WS_FreeFlushGoods4GameRC& push) {
  if (!push.name) return;
  // One push can carry both a gain and a loss; the gain is booked first, so the loss can draw on
  // it.
  if (push.add > 0) gainGoods(self, push);
  if (push.sub > 0) loseGoods(self, push);
  if (Ref<MarketWin> shop = MarketWin::GI()) shop->Flush();
  ShowFlushGoods();
}

void changeCopper(M_PData& self, const WS_FreeFlushPlayerTQ_RC& push) {
  // The balance is taken from the server as it stands; sub and add only feed the messages, so a
  // missed push can't make the copper drift.
  self.saveTongQian(push.now);
  Ref<MarketWin> shop = MarketWin::GI();
  if (shop) shop->Flush();
  // While the market window is open the message is a toast, otherwise a chat line. A zero amount
  // says nothing, so a plain gain gives one message.
  const auto tell = [&](const char* pattern, double amount) {
    if (amount == 0) return;
    if (shop) showToast(format(pattern, amount));
    else ChatWindow::addText(ChatWindow::getCostS(format(pattern, amount)));
  };
  tell("你失去了 {0} 铜钱。", push.sub);
  tell("你获得了 {0} 铜钱。", push.add);
}

void changeActionPoints(M_PData& self, const WS_FreeFlushXDL_RC& push) {
  // On a false answer nothing is stored or told.
  if (!ManageWS4Normal::ShowNormalRC(push)) return;
  self.setXDL(push.now);
  if (push.sub != 0) ChatWindow::addText(ChatWindow::getSubXingDongLiS(push.sub));
  if (push.add != 0) ChatWindow::addText(ChatWindow::getAddXingDongLiS(push.add));
  if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->flushXDL();
}

void tellExperience(const Text& lead, double body, double cultivation) {
  // Two decimals, as in the training panel: 9 × 7.7 would read 69.30000000000001.
  body = std::round(body * 100) / 100;
  cultivation = std::round(cultivation * 100) / 100;
  ChatWindow::addText(UI_Fun::yellow,
                      lead + format("{0} 炼体经验 {1} 修真经验。", body, cultivation));
  // The chat line names both tracks even at zero; the toast leaves out a track that is zero. For 0
  // and 12.5 it mentions only the second.
  showToast(lead + (body != 0 ? format("{0} 炼体经验 ", body) : Text("")) +
            (cultivation != 0 ? format("{0} 修真经验 ", cultivation) : Text("")));
}

// In the windows that show it.
void refreshExperience() {
  if (Ref<WoFangWin> home = WoFangWin::GI()) home->FlushPlayer();
  if (Ref<StateMenu> status = StateMenu::GI()) status->FlushUI();
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
}

void changeExperience(M_PData& self, const WS_FreeFlushJJ_RC& push) {
  const double b = push.add_b, x = push.add_x;
  // A nonzero total from the server wins; a zero total counts as not sent, and the change is added
  // to the stored value. With 100 stored and add_b 5, now_b 0 gives 105, while now_b 120 gives
  // 120. If both are zero the track is untouched.
  if (b != 0 || push.now_b != 0)
    self.setBodyExp(push.now_b != 0 ? push.now_b : self.m_uBodyExp + b);
  if (x != 0 || push.now_x != 0)
    self.setXiuZhenExp(push.now_x != 0 ? push.now_x : self.m_uXiuZhenExp + x);
  // Of a push that moves one track up and the other down, each line tells its own track.
  if (b > 0 || x > 0) tellExperience("你获得了 ", b > 0 ? b : 0, x > 0 ? x : 0);
  // Losses are passed on as positive amounts, since the lead already says "lost". With add_b 30
  // and add_x -5, the gain line gets 30 and 0, and this one 0 and 5.
  if (b < 0 || x < 0) tellExperience("你失去了 ", b < 0 ? -b : 0, x < 0 ? -x : 0);
  if (push.isFull) showToast("你已经到达瓶颈。");
  refreshExperience();
}

void showPushedText(const WS_FreeFlushTextChatRC& push) {
  Ref<UIManage> ui = UIManage::GI();
  Ref<Manage> root = Manage::GI();
  // Without the UI or the root object the text is dropped, not kept for later, even a plain chat
  // line.
  if (!push.text || !ui || !root) return;
  if (push.type == 0) ChatWindow::addText(push.text);
  else ui->ShowCenterText(push.text, root->isShowBattle());
}

// Handlers bound with onGamePush also receive the player's data; the one bound with onPush gets
// the push alone.
const PushHandler kGainPushes[] = {
    onGamePush(kFreeFlushPlayerTQ, changeCopper),
    onGamePush(kFreeFlushGoods4Game, changeGoods),
    onGamePush(kFreeFlushXDL, changeActionPoints),
    onGamePush(kFreeFlushJJ, changeExperience),
    onGamePush(kGM_Add_Gift,
               [](M_PData&, const auto& push) { WS_GM_Add_GiftFun(push.name, push.num); }),
    onPush(kFreeFlushTextChat, showPushedText),
};

}  // namespace

// Books into the current player's bag by itself, so it needs no M_PData from the caller. The toast
// appears at once and isn't merged into the goods summary.
void WS_GM_Add_GiftFun(const Text& name, double num) {
  if (!name) return;
  player().addGoods4Bag(name, num);
  showToast(format("你获得了{0}x{1}。", name, num));
}
