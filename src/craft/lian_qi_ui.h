#pragma once
#include "craft/craft_win.h"

enum class SWBPOneClickType : int;

// The window in which equipment is refined (炼器) or meals are cooked (烹饪).
class LianQiUI : public CraftWin {
 public:
  // `type` is "炼器" or "烹饪".
  void init(const Text& type);
  // Shows the recipes of a kind.
  void SetUIType(const Text& s);
  void SelLQ(const Text& n);
  // Chooses a talisman by its bag key, or none.
  void SelLQF(const Text& gid_n);
  // Lists the bag's talismans in place of the recipes.
  void LQF();
  // Leaves that list, or else the window.
  void Back() override;
  // Asks the server to make the chosen thing.
  void LQ();

  Ref<Label> m_oTitleL, m_oLQ_NL_Name;  // the second: heading of the abilities
  Ref<BtnC> m_oLQF, m_oLQF_L_C;         // opens the talismans; shows the chosen one
  Ref<Object> m_oMark;                  // beside a chosen talisman
  Ref<Object> m_oNoTalisman;            // shown over an empty grid of them
  COMPONENT_OF(LianQiUI, CraftWin, m_oTitleL, m_oLQ_NL_Name, m_oLQF, m_oLQF_L_C, m_oMark,
               m_oNoTalisman)

 private:
  bool isCooking() const { return m_sWinType == "烹饪"; }
  bool showsTalismans() const { return m_sType == "炼器"; }
  void FlushUI();
  void initDF();
  void addRecipe(const explainsData& e);
  // Explains a talisman; its one button, `action`, chooses `then`.
  void explainTalisman(const Label& at, const Text& key, SWBPOneClickType action, const Text& then);

  Text m_sWinType;
  Text m_oBackType;  // the kind to return to from the talismans
  Text m_lqf_gid_n;  // the chosen talisman
};

void ShowLianQi(const Text& type);
// Asks whether to make a talisman, and then has the server make it.
void AskToMakeTalisman();
