#pragma once
#include "data/jj_enum.h"
#include "engine/widget.h"

class M_PData;

// The player's action points, and what he does with them to grow: most of a day's deeds cost one,
// and the last one ends the day.
class XiuLianManage : public Component {
 public:
  // None before the game's scene is there.
  NEWEST(XiuLianManage, m_sXiuLianManage)

  // Spends an action point; false when there is none left.
  bool subXDL();
  void addXDL(int num);
  // Ends the day when no point is left. Online only a dungeon does, with `isCheckFB`.
  void CheckXDL(bool isCheckFB);
  // Shows how many points there are.
  void flushXDL();
  // Heals the player, his party and everybody who was saved; with `isFull_XDL` a new day begins.
  void fullHP_Mp(bool isFull_XDL);

  void XiuXi();    // rests
  void LianTi();   // trains the body
  void XiuZhen();  // cultivates
  // Books what a turn has brought, for an action point; `addRate` is the pill's part of it.
  void AddExp4Yao(const Text& type, const Ptr<M_PData>& player, double add, int addRate);
  // Adds to the player's experience without spending anything.
  void AddXiuLian(JJEnum e, int v);

  // What `times` turns on a track bring, added to `added`. `type` is the art that leads it: "心法"
  // for cultivation, "内功" for the body. The best pills of the bag help, and with `isUse` they are
  // used up; `addR` is the strength of the last one. The rule is `cultivation::yieldOf`.
  static void UseYao(const Text& type, const Ptr<M_PData>& player, int& addR, double times,
                     double& added, bool isUse, bool isShowUse);
  static void AddExp4Free(const Text& type, const Ptr<M_PData>& player, double add, int addRate);

  // Pays for somebody's training. It gets dearer each time, until the talk is over.
  void ZhiZhuXiuZhen(const Text& s);
  void ZhiZhuLianTi(const Text& s);
  void ZZ_PD(const Text& s, JJEnum e);
  void ResetZZNum() { ZhiZuNum = 0; }
  int getZZNum() const { return ZhiZuNum; }
  // The reward for an invitation.
  void LingQuYaoQingMa();
  // Offers to use the pills that help against the next tribulation. Whoever has agreed stays
  // prepared, also over a lost connection, until it strikes.
  void ChaKanDJD();
  void UseDuJieDan();
  static bool isUseDuJieDan();
  // Ends the preparation if the tribulation was lost or the pills are gone.
  static void forgetUsedPills();
  // Ends it when the fight has begun, or the save leaves its tribulation.
  static void endPreparation();
  // Asks whether the player wants to ascend to the upper world; `FS_OK` runs when he confirms.
  void FeiSheng();
  static void FS_OK();

  // Teaches the player an art; trains by a pill's plain value. Both lie in dormant/.
  void LearnNew(const Text& name);
  void xiuLian(const Text& type);

  Ref<Label> m_oXDL;
  int BaseNum = 20;  // experience of one step of sponsoring
  int ZhiZuNum = 0;
  COMPONENT(XiuLianManage, m_oXDL)

 private:
  void train(const Text& type);
  // Online the server has to agree.
  void sponsor(const Text& s, JJEnum e);
};
