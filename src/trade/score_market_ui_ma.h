#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct explainsData;

// The shop for the points that the rank lists pay.
class ScoreMarketUI_Ma : public TopWinTitleWin {
 public:
  // The open one, or none.
  NEWEST(ScoreMarketUI_Ma, m_sScoreMarketUI_Ma)

  void Init(int score);
  // Shows the player's points.
  void Flush(int score);
  // Asks how many he wants of an item, and buys them.
  void BuyOne(const Text& s);

  int m_uScore = 0;
  COMPONENT_OF(ScoreMarketUI_Ma, TopWinTitleWin)
};

// One of its goods.
class ScoreMarketOne : public Component {
 public:
  void setD(const explainsData& e);
  void onClick() override;

  Ref<Label> m_oName;
  Ref<Sprite> m_oTile;
  Text m_sName;
  COMPONENT(ScoreMarketOne, m_oName, m_oTile)
};

// `from` is the rank window, which hides meanwhile.
ScoreMarketUI_Ma* ShowScoreMarketWin(int score, Object* from = nullptr);
