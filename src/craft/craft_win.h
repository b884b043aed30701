#pragma once
#include "data/explains_data.h"
#include "engine/widget.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// One recipe, talisman or piece in the grid of a craft window.
class CraftCell : public Component {
 public:
  // Shows a success rate in percent as the bar.
  void flushRate(int r);
  // Frames the cell when it stands for `chosen`.
  void markIf(const Text& chosen);
  void onClick() override;

  Text m_sName;  // a name, or a bag key
  std::function<void()> pressed;
  Ref<Label> m_oL, m_oTypeL;
  Ref<ProgressBar> m_oS;
  COMPONENT(CraftCell, m_oL, m_oTypeL, m_oS)
};

// What the windows of the crafts share: the chosen thing with its costs, the player's stocks, a
// grid to choose from, a switch between kinds, and the button that starts the work.
class CraftWin : public TopWinBase {
 public:
  Ref<Sprite> m_oZB_S;
  Ref<Label> m_oNameL, m_oExplainL, m_oCaiLiao1_L, m_oCaiLiao2_L;  // the last two: materials
  Ref<Label> m_oJJ_L, m_oGongXiao_L, m_oRateL;                     // requirement, effect, rate
  Ref<Label> m_oSLD_L, m_oZZ_L;                                    // proficiency, aptitude
  Ref<Label> m_oLS_L, m_oStockL, m_oXDL_L;  // spirit stones, first material, action points
  Ref<BtnC> m_oRules, m_oChangeBtn, m_oStart;
  Ref<Object> m_oSV;
  Ptr<Template> m_oOne;
  Text m_sName;  // what is chosen
  Text m_sType;  // the kind in the grid
  COMPONENT_OF(CraftWin, TopWinBase, m_oZB_S, m_oNameL, m_oExplainL, m_oCaiLiao1_L, m_oCaiLiao2_L,
               m_oJJ_L, m_oGongXiao_L, m_oRateL, m_oSLD_L, m_oZZ_L, m_oLS_L, m_oStockL, m_oXDL_L,
               m_oRules, m_oChangeBtn, m_oStart, m_oSV, m_oOne)

 protected:
  // The kind after `kind`; the first one after the last, and after an unknown one.
  static Text getNext(const List<Text>& kinds, const Text& kind);
  static Label& captionOf(const Ref<BtnC>& button);
  // Tells the player when his bag is too full for making anything.
  static bool refusesFullBag();

  // Shows name, picture and description, and what the player has of `material`.
  void showThing(const explainsData& e, const Text& material);
  // The same with requirement, materials and action points.
  void showRecipe(const explainsData& e);
  // Lets the rules button explain the catalogue entry of that name.
  void offerRules(const Text& name);
  void clearCells();
  CraftCell& addCell(const Text& name, const Text& caption, std::function<void()> pressed);
  void scrollToTop();

  List<Ref<CraftCell>> listP = New;
};
