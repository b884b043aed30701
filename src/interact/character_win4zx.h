#pragma once
#include "interact/character_win.h"

// The stance actions in the popup of a person with `isZX_A`: looking at him, inviting him, and the
// kingly and the tyrant's ways. Each choice opens a popup over the last; the server decides (854).
class CharacterWin4ZX {
 public:
  using Answer = std::function<void(const Text& button, Ref<CharacterWin> win)>;

  // Adds the choices to a popup's buttons, or "其他" when it has some of its own.
  static void AddZX_Btns(List<Ref<ActionBtnClick>>& list_b, const C_WinSetting& c_setting,
                         CharacterWin& c_win);
  static List<Text> getRunOtherList();
  // Handles a button with a stance text.
  static void RunS(const Text& s, Ref<CharacterWin> win);

  // Opens a person's sheet. Without `mca_list` its buttons change between its two pages.
  static void Check4SL_D(const Text& name, Ref<CharacterWin> pre_top_win,
                         const List<Text>& mca_list = {}, Answer mca_cb = {});
  static void CheckCB(const Text& s, Ref<CharacterWin> win);

  // Shows the friendship as it is now, in one popup or in all.
  static void SetAllFriendL(CharacterWin& v);
  static void SetAllWinFriendL();

  // Sends the action `type` on the owner of the node `mca_id`.
  static void WS_F_Rand_ZX_Action(const Text& mca_id, const Text& type);

 private:
  static Ref<CharacterWin> RunOther(const List<Text>& list, Ref<CharacterWin> win);
  static void RunZX_Top(const Text& s, Ref<CharacterWin> win);
  // Shows what the action costs and may bring: `_exp`, or else the person's terms.
  static void RunZX(const Text& s, Ref<CharacterWin> win, Text _exp = {});
  static void RunZX_YaoQing(const Text& s, Ref<CharacterWin> win);
  static void RunZX4Win(const Text& s, Ref<CharacterWin> win);

  // The program's: the hint about the rate's link has been shown.
  static inline bool isShowYQ = false;
};
