#pragma once
#include "engine/template.h"
#include "ui/btn_c.h"

struct RoleBaseC;
struct WS_GetN_RankStateRC;

// The daily rank: six places, each held or open, above the menu of the rankings.
class RankMa : public Component {
 public:
  // The open panel, or none.
  NEWEST(RankMa, m_RankMa)

  // Asks for the table, and shows it.
  void FlushUI();
  void SetD(const WS_GetN_RankStateRC& rc);
  // Challenges the next place up.
  void StartRank();
  // Challenges the holder `id` of a place.
  void ClickOne(int idx, const Text& id);

  Ptr<Template> m_oOne;
  Ref<Object> m_oP;  // the rows' parent
  Ref<Label> m_oDayNumL, m_oNowRankL, m_oRankScoreL;
  Ref<Label> m_oRankTimes;  // tries left; its parent is hidden without any
  Ref<BtnC> m_oStart;
  float pitch = 0;  // from one row to the next

  void onStart() override;
  COMPONENT(RankMa, m_oOne, m_oP, m_oDayNumL, m_oNowRankL, m_oRankScoreL, m_oRankTimes, m_oStart,
            pitch)

 private:
  void challenge(int idx);
};

// One place of it.
class RankOne : public Component {
 public:
  void showHolder(int place, const RoleBaseC& holder);
  void showOpen(int place);

  Ref<Label> m_oName, m_oJingJie;  // the holder and his realm
  Ref<BtnC> m_oClick;
  COMPONENT(RankOne, m_oName, m_oJingJie, m_oClick)
};
