#pragma once
#include "engine/controls.h"

class MC_ActionOne_D;

// The message log of the main screen: it tells the player, line by line, what has just happened.
class ChatWindow : public Component {
 public:
  // None before the main screen exists; lines that come earlier are dropped.
  NEWEST(ChatWindow, m_sChatWindow)

  static void addText(const Text& s);
  static void addText(const Colour& c, const Text& s);
  // The program's: while not none, each new line is also added here; collects the lines of one
  // button press.
  static inline List<Text> heard;
  // Everything that the log shows.
  Text GetText() const;
  // Copies the lines since the last call to the map's overlay.
  void ShowText();
  // Both do nothing: the log keeps its lines across days.
  static void Clear() {}
  static void SetActive(bool) {}

  // Carries out what an interaction step gives and does, for the player's dealings with `_name`.
  // The answer tells what was gained; none when the step has no rewards of its own. `isFromWin`:
  // a button led there, and not the end of a fight or a reply.
  static Text getRewardS_4Goods(const Ptr<MC_ActionOne_D>& _d, const Text& _name, const Text& type,
                                bool isFromWin);

  // Sentences, each with its colours, to be written by `addText`.
  static Colour getDefaltCol();
  static Text getAddXingDongLiS(int num);
  static Text getSubXingDongLiS(double num);
  static Text getXiuXiS();
  static Text getYaoQingMaS(int addTongQian);
  static Text getLianTiS(int add, bool isFixAdd, const Text& name);
  static Text getXiuZhenS(int add, bool isFixAdd, const Text& name);
  static Text getCostS(const Text& s);
  static Text getNoEnoughS(const Text& name);
  // One of the texts by chance.
  static Text getRoleSayS(const Text& name, const List<Text>& text);
  static Text getRoleSayS(const Text& name, const Text& text);
  static Text getEnterShowS(const Text& s);
  static Text getDayEndS(const Text& s);
  static Text getEnterPlaceS(const Text& s);
  static Text getJoinS(const Text& name);
  static Text getLeftS(const Text& name);
  static Text getEquipS(const Text& name);
  static Text getAddFriendS(int f, const Text& s);
  static Text getChuanWenS(const Text& s);

  Ref<TextList> m_oTextList;
  List<Text> list_s = New;  // lines since the last ShowText, as many as the log keeps

  void onCreate() override;
  COMPONENT(ChatWindow, m_oTextList)
};
