#pragma once
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

struct WS_FreeSL_GetCityLS_RC;

// A row of the faction's resources: name, place and amount.
class Res_LS_One : public Component {
 public:
  Ref<Label> m_oN, m_oPos, m_Lave;
  void SetD(const Text& n, const Text& pos, const Text& la);
  COMPONENT(Res_LS_One, m_oN, m_oPos, m_Lave)
};

// What the faction's places still hold: the spirit stones of its cities, or the copper of its
// mines.
class ShiLiResMa : public TopWinBase {
 public:
  // Spends an action point on a share of every stock of "灵石" or "铜钱".
  static void WaJueLS(const Text& type);

  void Init();

  Ref<Label> m_oTitleL, m_oNoResL;
  Ref<Object> m_oChange;
  Ref<RowList> m_oList;
  COMPONENT_OF(ShiLiResMa, TopWinBase, m_oTitleL, m_oNoResL, m_oChange, m_oList)

 private:
  void changeCB();
  void FlushChangeL();
  void askStocks();
  void showStocks(const WS_FreeSL_GetCityLS_RC& reply);

  Text type;
};

class ShiLiResClose : public Component {
 public:
  void onClick() override;
  COMPONENT(ShiLiResClose)
};

// The window `from` hides meanwhile.
ShiLiResMa* ShowRes_Win(Object* from);
