/*
 * Asks the server for the scores of a world's players and shows them as a ranked page. The reply
 * to WS_FreeSL_GetInfo goes straight to ShowZhenYin, whose window sorts the players in Init and
 * numbers the rows as it fills them. A press on a row asks for that player's details.
 */
#include "activities/other_world/yj_zhen_yin.h"

#include <algorithm>
#include <vector>

#include "community/rank_requests.h"
#include "faction/shi_li_ma.h"
#include "interact/character_manage.h"
#include "net/protocol/room_messages.h"
#include "net/request.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

void YJ_ZhenYinPD_One::setD(const WS_FreeSL_GetScoreOne& one, int rank) {
  const Text colour = CharacterManage::GI()->getSLColorByName(toText(one.id), one.zy);
  m_oName->setText(format("[{0}]{1}.{2} [-]", colour, rank, one.nick));
  m_oSumFt->setText(toText(one.ft));
  m_oCityNum->setText(format("{0}个/{1}", one.place_num, one.score));
  // Copies the id, as `one` belongs to the reply and may be gone when the button is pressed.
  m_oC->setCB([id = one.id] { F_Rank_Ma::WS_FreeRK_One_PD_Info(id); });
}

void YJ_ZhenYin::Init(const WS_FreeSL_GetScoreRC& rc) {
  m_oMe->setCB([this] { ShowShiLiGo("", object()); });
  m_oShuoMing->setCB([this] {
    UIManage::GI()->ShowExplainAt(
        m_oShuoMing->object()->needBelow<Label>(), "积分说明",
        "在此修真界占领的地域越多获得积分越多，1个城市等于4个村子，"
        "在修真界时间结束后才可领取积分，积分可在进入异界的开始界面兑换物品。",
        {.type = "说明"});
  });

  std::vector<const WS_FreeSL_GetScoreOne*> ranked;
  for (const auto& [id, one] : rc.dic) ranked.push_back(one.get());
  // Places decide first and ft only breaks ties, both from high to low: 3 places with ft 10 come
  // before 2 places with ft 900. Full ties keep the order of the dictionary.
  std::ranges::stable_sort(ranked, std::greater(),
                           [](const auto* one) { return std::pair(one->place_num, one->ft); });
  int rank = 0;
  showPage<YJ_ZhenYinPD_One>(
      1, ranked, [&](YJ_ZhenYinPD_One& row, const auto* one) { row.setD(*one, ++rank); });
}

YJ_ZhenYin* ShowZhenYin(const WS_FreeSL_GetScoreRC& rc) {
  return openWindow<YJ_ZhenYin>({.file = "activities/other_world/ranking"},
                                [&](YJ_ZhenYin& w) { w.Init(rc); });
}

void YJ_Ma::WS_FreeSL_GetInfo() { request(kFreeSL_GetScore, &ShowZhenYin); }
