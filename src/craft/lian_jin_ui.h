#pragma once
#include "base/fields.h"

class M_PData;
class SimpleSelWin;

// Transmutation (炼金): the lists and questions that lead from a kind of goods to making one from
// the spirit pool.
class LianJinUI {
 public:
  static LianJinUI& GI();
  // Asks for the tries that are left, then lists the kinds.
  void LianJin();
  // How often the person's pool can pay these amounts. Elements that it lacks don't count: when it
  // lacks them all, the answer is `kUnlimited`.
  static int getLJ_Num(const M_PData& pd, const Dic<Text, int>& dic);
  static constexpr int kUnlimited = 9999;

 private:
  void showKinds();
  // A kind, and then an item, was chosen.
  void LianJinTypeCB(const Text& s);
  void LianJinOneCB(const Text& s);
  // Asks how many to make; `tag` names the books that pay for it, if any.
  void WS_LJ_GenFun(const Text& s, const Text& tag);
  // The rows of the shown kind, in the chosen order.
  List<List<Text>> getLJ_List() const;
  void refresh(SimpleSelWin& list, bool toTop) const;
  Text triesText() const { return format("今日次数\n{0}次", nowT); }

  Text m_oSubTitle;  // catalogue type of the shown kind
  int nowT = 0;      // tries left today
};
