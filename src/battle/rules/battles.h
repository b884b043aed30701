#pragma once
#include "base/any.h"
#include "battle/rules/mb_calculate.h"
#include "battle/rules/mb_rec_data.h"
#include "battle/rules/mbr_action.h"
#include "core/nc_msg.h"

class BattleRoleC;
class FighterView;
class MB_InitAction;
class MB_Rec;
class MB_RoleDoAction;

// Runs battles. By itself it touches nothing outside them: `ManagerBattle` derives from it to show
// them, and each `Fight` has one of its own.
class Battles {
 public:
  virtual ~Battles() = default;
  // The registry of actions; it outlives the scene.
  static MBR_Action* getMBR();
  static constexpr int BattleVersion = 7;         // of the rules; records carry it
  static constexpr double kActionSeconds = 1.35;  // an action is watched for so long
  int getVersion() const { return BattleVersion; }
  // The battles, by name.
  Dic<Text, Ptr<MB_RecData>> dicBattleRecData = New;
  Dic<Text, Ptr<MB_InitAction>> dicInitAction = New;
  Dic<Text, Ptr<MB_Rec>> dicMB_Rec = New;
  Dic<Text, Ptr<MB_RoleDoAction>> dicMB_RoleDo = New;
  Ptr<MB_Calculate> m_oMBC{&MB_Calculate::GI()};
  // Fills the registry of actions.
  static void initMBR() { getMBR()->init(); }
  Ptr<MB_InitAction> getInitA(const Text& name) const { return dicInitAction[name]; }
  Ptr<MB_Rec> getRec(const Text& name) const { return dicMB_Rec.get(name); }
  // The battle that runs; none when there is none.
  Ptr<MB_InitAction> getFirstIA() const;
  // The fighters of a side, or all; `isCheckDead` leaves out the fallen.
  List<Ptr<BattleRoleC>> getRoles(bool isLeft, const Text& name, bool isCheckDead) const;
  List<Ptr<BattleRoleC>> getAllRoles(const Text& name, bool isCheckDead) const;
  // Faster first; then left before right, and the higher slot first.
  static bool SortSpeed(const Ptr<BattleRoleC>& a, const Ptr<BattleRoleC>& b);
  // Whether a battle can be set up from a record; the log says why not.
  static bool isSound(const MB_RecData& rec);
  // Sets a battle up, beside those that run.
  void begin(const Ptr<MB_RecData>& rec);
  // Moves every gauge once, unless the battle is paused; the first full one acts and pauses it.
  void tick(MB_InitAction& battle);
  // Takes a battle down.
  virtual void onBattleEnd(const Text& name);

  // What a screen adds.
  // Tells the rest of the game what happens in a battle.
  virtual void announce(NC_Msg, const Any& /*sender*/, const Any& /*data*/) {}
  virtual void onFighterReady(BattleRoleC&) {}
  virtual FighterView* makeView(BattleRoleC&) { return nullptr; }
  virtual void ResumePause() {}
  virtual void addText(const Text&) {}
  virtual void ResetTeamBuff() {}
  virtual void SetTeamBuffName(bool, const Text&, int) {}
  virtual Text lastChosenAction() const { return {}; }
  virtual void showStep(int, int) {}
  virtual void showTimeOut(MB_InitAction& battle, bool isLeftWin, int now, int max);
  virtual void showEnd(MB_InitAction&) {}
  virtual void compareStep(const List<Ptr<BattleRoleData>>&, int) {}
};
