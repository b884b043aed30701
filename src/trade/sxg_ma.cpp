#include "trade/sxg_ma.h"

#include "core/lifetimes.h"
#include "core/root/manage.h"
#include "data/manage_explains.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/goods_messages.h"
#include "trade/rules/prices.h"
#include "trade/trade_dialogs.h"
#include "ui/live_text.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

// `called` is what the question calls the thing.
void askToBuyWhole(const explainsData& e, const Text& called) {
  const prices::PavilionPrice price = prices::inPavilion(e, false);
  UIManage::GI()->ShowConfirmWin(
      format("购买一个{0}需要{1}仙玉和{2}点积分，你确定要购买吗？", called, price.jade,
             price.points),
      [name = e.name] { ManageWS4Normal::WS_Mi_Buy4SXG(false, name, 1, false); });
}

void askToBuyFragments(const explainsData& book) {
  const prices::PavilionPrice price = prices::inPavilion(book, true);
  ShowCountWin(format("购买一个{0}碎片需要{1}仙玉和{2}点积分，请选择要购买的个数。", book.name,
                      price.jade, price.points),
               prices::kMostFragmentsAtOnce, [name = book.name](int count) {
                 ManageWS4Normal::WS_Mi_Buy4SXG(false, name, count, true);
               });
}

}  // namespace

SXG_Ma& SXG_Ma::GI() {
  static SXG_Ma m_sSXG_Ma;
  [[maybe_unused]] static const bool ends = endsWith(Life::Save, m_sSXG_Ma);
  return m_sSXG_Ma;
}

Dic<Text, List<Ptr<explainsData>>> SXG_Ma::getDicED() {
  Dic<Text, List<Ptr<explainsData>>> goods = New;
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    if (prices::isInPavilion(*e)) goods.need(e->type).add(e);
  }
  return goods;
}

Text SXG_Ma::getInfoS() const {
  return format("仙玉:{0}\n积分:{1}", Manage::m_oF_BaseC ? Manage::m_oF_BaseC->xy : 0, points_);
}

void SXG_Ma::Show(const WS_Mi_Buy4SXG_RC& rc) {
  points_ = rc.sxg_d ? rc.sxg_d->xc_score : 0;
  if (!rc.isPre) return showToast("购买成功");
  Ptr<SimpleSelWinD> list = New;
  list->title = "升仙阁";
  list->colName = {"名称"};
  list->ClickText = "选择";
  list->m_oLeftL = getInfoS();
  for (const Text& type : getDicED().keys()) list->sel_listD.add({type});
  list->ClickCB = [this](const Text& type) { CB4Type(type); };
  UIManage::GI()->ShowSimpleWin(list);
  showLive(SimpleSelWin::GI()->m_oLeftTopL, [this] { return getInfoS(); });
}

void SXG_Ma::CB4Type(const Text& type) const {
  const Ptr<SimpleSelWinD> list = newGoodsList(type, "所需仙玉");
  list->m_oLeftL = getInfoS();
  for (const auto& e : getDicED().get(type)) addGoodsRow(*list, *e, e->buyXY4Lou);
  list->ClickCB = CB4One;
  Ref<SimpleSelWin> below = SimpleSelWin::getTop();
  UIManage::GI()->ShowSimpleWin(list, below ? below->object() : nullptr);
  showLive(SimpleSelWin::GI()->m_oLeftTopL, [this] { return getInfoS(); });
}

void SXG_Ma::CB4One(const Text& name) {
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name);
  if (explainsData::isArt(e->type)) CB4One4GF(e);
  else askToBuyWhole(*e, name);
}

void SXG_Ma::CB4One4GF(const Ptr<explainsData>& book) {
  Ptr<CharacterOne_D> question = New;
  question->name = book->name;
  question->AddMCA({"整本功法", "少量碎片"}, [book](const Text& answer, Ref<CharacterWin> popup) {
    if (answer == "整本功法") askToBuyWhole(*book, answer);
    if (answer == "少量碎片") askToBuyFragments(*book);
    popup->startRemove(false);
  });
  question->explain = "这里可以选择是否购买整本功法还是少量碎片，请选择你要购买的类型。";
  liftOverWindows(
      CharacterManage::GI()->ShowCharacterWin(question, {.isAdd = true, .isAniShow = false}));
}
