/*
 * Switches the pages of the player's panel and opens the ranking and the bag over it. The ranking
 * button only supplies a window and a message, and `PersonRanking` fills the list when the message
 * is posted. The bag button is its own table: it builds the rows' data and fills the rows itself.
 * Both refuse to open while a person's window is up.
 */
#include "persons/dormant/panel_buttons.h"

#include "base/number.h"
#include "core/root/dormant/manage_time.h"
#include "persons/dormant/person_ranking.h"
#include "persons/dormant/table_person_info.h"
#include "persons/rules/manage_person.h"
#include "trade/dormant/detail_buttons.h"
#include "trade/dormant/goods_row.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/subscriber.h"

namespace {

// The panel scrolls with its page's list; a window covers the page itself.
void coverPage(const Component& button, Object& window) {
  window.setParent(button.object()->above<ScrollView>()->object()->parent(), false);
  window.setPosition({0, 0});
}

}  // namespace

// Both names must exist somewhere beneath the panel, as the objects found are used unchecked.
void BtnShowPsPage::onClick() {
  const Object* panel = object()->above<TablePersonInfo>()->object();
  panel->findDeep(shown_)->setActive(true);
  panel->findDeep(hidden_)->setActive(false);
}

// Closing the window makes `PersonRanking` destroy its rows. The clock that `open` stopped is not
// restarted here.
void BtnShowPsRankInfo::onCreate() {
  subscribe(this, NC_Msg::Win_RankTableClose, "关闭排名",
            [this] { NC::DC().Post(NC_Msg::removePsTable, Ref<BtnShowPsRankInfo>(this)); });
}

void BtnShowPsRankInfo::onClick() {
  const Ptr<PersonTableMsg> asked = New;
  asked->uTargetPD_ID = ManagePerson::GI()->getPlayerID();
  open(asked);
}

// `go` must be set before the post, because the receiver looks for its list inside that window.
// The caller fills in the other fields. The clock may be absent, and one already paused is left
// alone.
void BtnShowPsRankInfo::open(const Ptr<PersonTableMsg>& asked) {
  if (ManageWin::GI()->m_oTablePersonInfo) return;
  asked->go = ManageWin::GI()->getRankWin();
  coverPage(*this, *asked->go);
  NC::DC().Post(NC_Msg::Win_RankTableReset, Ref<BtnShowPsRankInfo>(this), asked);
  if (const Ref<ManageTime> clock = ManageTime::GI(); clock && !clock->isPause)
    clock->setPause(true);
}

// The day's end is passed on as `FlushPlayerBag4One`, so it and a direct post of that message
// refill the bag by the same path.
void BtnShowPsBag::onCreate() {
  subscribe(this, NC_Msg::DayEnd, [] { NC::DC().Post(NC_Msg::FlushPlayerBag4One); });
  subscribe(this, NC_Msg::FlushPlayerBag4One, [this] { onWin_RankTableReset(); });
}

void BtnShowPsBag::onClick() {
  if (ManageWin::GI()->m_oTablePersonInfo || player().getBagNum() == 0) return;
  oRankInfo = ManageWin::GI()->getBagWin();
  coverPage(*this, *oRankInfo);
  onWin_RankTableReset();
}

// Returns at once until `onClick` has stored a window, which is why `onClick` sets `oRankInfo`
// before calling this. The names are sorted so that goods of one type stand together.
void BtnShowPsBag::onWin_RankTableReset() {
  if (!oRankInfo) return;
  List<Text> names = player().getGoodsInfo().keys();
  names.sort([](const Text& a, const Text& b) { return goodsTypeOf(a) < goodsTypeOf(b); });
  List<Ptr<UIScrollView4TableData>> rows = New;
  for (const Text& name : names) {
    const auto line = make<BagGoodsOneData>(name, toInt(player().getGoodsInfo()[name]->num));
    rows.add(make<UIScrollView4TableData>(line, name));
  }
  resetSV(&oRankInfo->find("排名信息窗口/RankSV")->need<ScrollView>(), rows);
}

void BtnShowPsBag::t_UpdateTableLableOne(Object* row, int idx) {
  const auto line = m_listGO_Data[idx].get<Ptr<BagGoodsOneData>>();
  const goodsEnum kind = showGoodsInRow(*row, line->name);
  row->find("numL")->need<Label>().setText(toText(line->num) + "个");
  row->find("详情btn")->need<BtnShowWinBasePopups4Sell>().setGoodsEnum(kind, line->num);
}
