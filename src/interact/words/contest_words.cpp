#include "interact/words/contest_words.h"

#include "community/contests/bw_rank_ma.h"
#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "data/cheng_hao_data.h"
#include "interact/character_manage.h"
#include "interact/words/words.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

namespace contestWords {
namespace {

Ptr<TotalRankOneD> groupOfStone(const Press& press) {
  return TotalRank::GI().getD4Name(press.person().replace("界石", ""));
}

}  // namespace

void offerTiers(Press& press) {
  CharacterManage::GI()->ShowCharacterWin(press.about->Clone(),
                                          {.isAdd = true, .type = CW_TypeEnum::比武});
}

void offerSummit(Press&) {
  const Ptr<CharacterOne_D> summit = New;
  summit->name = "虚空之巅";
  summit->explain =
      "虚空之巅乃三界都可抵达的地域，没人知道该地在何处，这里可自由施展法术神通，而不用担心伤及无辜，"
      "故修真大能都会在此地约战，获得胜利的人也会获得他人认可。每人每天只能进入20次，"
      "在其中无法改变技能和装备，你确定要进入吗？";
  CharacterManage::GI()->ShowCharacterWin(summit, {.isAdd = true, .type = CW_TypeEnum::虚空之巅});
}

void walkToWell(Press&) {
  const Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return;
  map->goToPos(
      {0, 0},
      {.isCheckSame = true, .isAni = true, .delay = 0.25f, .time = 0.5f, .isCheckStop = true});
  map->ShowScaleAni("三界");
}

void claim(Press&) { BW_Rank_Ma::WS_FreePK_GetBiWuJiangLi(); }

void signUpAtStone(Press& press) {
  if (const auto group = groupOfStone(press)) {
    BW_Rank_Ma::WS_FreePK_BiWuBaoMing(group->idx, contestRules::kSummitType);
  }
}

void showListOfStone(Press& press) {
  if (const auto group = groupOfStone(press)) BW_Rank_Ma::WS_FreeRK_FT_List(1, true, group->idx);
}

void matchAtStone(Press& press) {
  if (groupOfStone(press)) BW_Rank_Ma::WS_FreePK_BiWuPiPai(contestRules::kSummitType);
}

void claimAtStone(Press& press) {
  if (groupOfStone(press)) claim(press);
}

void showPointsOfStone(Press& press) {
  if (const auto group = groupOfStone(press)) BW_Rank_Ma::WS_XK_GetScore(toText(group->idx));
}

void tellTitlesOfStone(Press& press) {
  const auto group = groupOfStone(press);
  if (!group) return;
  const Ptr<ChengHaoOne> first =
      ChengHaoData::GI()->getD4KV(contestRules::kSummitType, toText(group->idx) + "-1");
  if (!first) return;
  ChatWindow::addText(ChatWindow::getRoleSayS(
      "虚空老人",
      format("在本次比试中第一名将获得【{0}】称号，前{1}名将获得分组名次称号，称号有效期为一周，"
             "领取奖励后可以在人物状态中切换自己拥有的称号。",
             first->name, group->end_idx)));
}

}  // namespace contestWords
