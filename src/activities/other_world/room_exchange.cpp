// The exchange of other-world score in `RoomMa`.
#include "activities/room_ma.h"
#include "core/json.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "net/request.h"
#include "trade/trade_dialogs.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

// Goods without a positive Score4YJ are left out here, and that is what lets CB4One divide by the
// price. A category exists only once it has an item, so no choice leads to an empty list.
Dic<Text, List<Ptr<explainsData>>> RoomMa::getDicED() {
  Dic<Text, List<Ptr<explainsData>>> categories = New;
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    if (e->Score4YJ <= 0) continue;
    // A set wh_type wins over the item's own type, so such goods are split by wh_type even when
    // their type is the same.
    const Text category = e->wh_type ? format("{0}属性灵石", e->wh_type) : e->type;
    categories.need(category).add(e);
  }
  return categories;
}

void RoomMa::Exchange() {
  if (!m_oRC) return;
  const Ptr<SimpleSelWinD> list = New;
  list->title = "兑换物品";
  list->colName = {"名称"};
  list->ClickText = "选择";
  for (const Text& category : getDicED().keys()) list->sel_listD.add(List<Text>{category});
  list->ClickCB = [self = Ref(this)](const Text& category) {
    if (self) self->CB4Type(category);
  };
  UIManage::GI()->ShowSimpleWin(list, object());
  FlushExchangeScore(m_oRC->yj_score);
}

// Groups the goods anew and looks up `s`, which has to be one of the category names that Exchange
// listed.
void RoomMa::CB4Type(const Text& s) {
  const Ptr<SimpleSelWinD> list = newGoodsList(s, "所需积分");
  for (const Ptr<explainsData>& e : getDicED().get(s)) addGoodsRow(*list, *e, e->Score4YJ);
  list->ClickCB = [self = Ref(this)](const Text& name) {
    if (self) self->CB4One(name);
  };
  const Ref<SimpleSelWin> top = SimpleSelWin::getTop();
  UIManage::GI()->ShowSimpleWin(list, top ? top->object() : nullptr);
  FlushExchangeScore(m_oRC->yj_score);
}

void RoomMa::CB4One(const Text& s) {
  const int price = ME::ManageExplains::GI()->getExplainByName(s)->Score4YJ;
  // The ceiling is what the score can pay for, held between 1 and 99. With 250 points at 100 each
  // it is 2, and with 10000 points it is 99. With 50 points the quotient 0 becomes 1, so the
  // window still offers one item.
  ShowCountWin(format("兑换一个{0}需{1}积分，请选择要兑换的个数。", s, price),
               std::clamp(m_oRC->yj_score / price, 1, 99), [self = Ref(this), s](int count) {
                 if (self) self->WS_YJ_ScoreExchange(s, count);
               });
}

void RoomMa::WS_YJ_ScoreExchange(const Text& n, int num) {
  WS_YJ_ScoreExchangeC ask;
  ask.n = n;
  ask.num = num;
  const auto done = [this](const WS_YJ_ScoreExchangeRC& reply) {
    showToast("兑换成功");
    // The balance comes from the reply and is not worked out here from price and count.
    FlushExchangeScore(reply.nowScore);
  };
  request(kYJ_ScoreExchange, ask, done, {.owner = this});
}

// Needs m_oRC, since the score is kept there. Every open list gets the new text, so the category
// list under the goods list doesn't keep an old balance.
void RoomMa::FlushExchangeScore(int score) {
  m_oRC->yj_score = score;
  flushT();
  for (const Ref<SimpleSelWin>& list : SimpleSelWin::getAll()) {
    if (list) list->setLeftL(format("积分:{0}", score));
  }
}

void RoomMa::AddScore(int add) {
  // Adding in double keeps a large `add` from overflowing int before the conversion. Until a room
  // list has arrived there is no score to change, and the call does nothing.
  if (m_oRC) FlushExchangeScore(toInt(double(m_oRC->yj_score) + add));
}
