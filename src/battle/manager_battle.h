#pragma once
#include "battle/mb_calculate.h"
#include "battle/mb_rec_data.h"
#include "battle/mbr_action.h"
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"

class BattleRoleC;
class ManagerBattleLabel;
class ManagerBattle_External;
class MB_InitAction;
class MB_Rec;
class MB_RoleDoAction;

// Runs the battles: makes one from a record (`BattleReload`), moves it by one tick a frame, and
// takes it down. One battle runs at a time; a new one ends the one before. It also runs the game's
// delayed calls (`DelayCB`).
class ManagerBattle : public NC_Parent {
 public:
  static const Ref<ManagerBattle>& GI() { return m_oMB; }
  // The registry of actions; it outlives the scene.
  static MBR_Action* getMBR();
  static constexpr int BattleVersion = 7;  // of the rules; records carry it
  int getVersion() const { return BattleVersion; }

  // Set in the scene.
  Ptr<Template> role_go;        // panel of one fighter
  Ref<Object> role_parent_go;   // where the panels are
  Ref<Object> battle_win_go;
  Ref<Object> oPauseBattle;     // covers the place while nobody fights
  Ref<Label> m_oContinueL;
  Ref<Label> m_oTitleL;         // who meets whom
  Ref<Label> m_oLeftTeamBuffL, m_oRightTeamBuffL;
  Ptr<Template> m_oBAL;         // floating numbers
  Ref<TextList> m_oTextList;    // the log of the fight

  Ptr<ManagerBattle_External> m_oExt;
  Ptr<MB_Calculate> m_oMBC = New;
  Ptr<ManagerBattleLabel> m_oMBL;

  // The battles, by name.
  Dic<Text, Ptr<MB_RecData>> dicBattleRecData = New;
  Dic<Text, Ptr<MB_InitAction>> dicInitAction = New;
  Dic<Text, Ptr<MB_Rec>> dicMB_Rec = New;
  Dic<Text, Ptr<MB_RoleDoAction>> dicMB_RoleDo = New;
  bool bLastBattleIsPlot = false;
  bool bInitBattle = true;

  // Fills the registry of actions.
  static void initMBR() { getMBR()->init(); }
  void initBattle();
  Ptr<MB_InitAction> getInitA(const Text& name) const { return dicInitAction[name]; }
  Ptr<MB_Rec> getRec(const Text& name) const { return dicMB_Rec.get(name); }
  // The battle that runs; none when there is none.
  Ptr<MB_InitAction> getFirstIA() const;
  // The fighters of a side, or all; `isCheckDead` leaves out the fallen.
  List<Ptr<BattleRoleC>> getRoles(bool isLeft, const Text& name, bool isCheckDead) const;
  List<Ptr<BattleRoleC>> getAllRoles(const Text& name, bool isCheckDead) const;
  // Faster first; then left before right, and the higher slot first.
  static bool SortSpeed(const Ptr<BattleRoleC>& a, const Ptr<BattleRoleC>& b);

  // The log of the fight.
  void addText(const Text& text);
  void reset();
  void ResetTeamBuff();
  void SetTeamBuffName(bool isLeft, const Text& name, int value);
  void SetTeamBuffVisible(bool b);

  // Lets the battle go on when the action has been seen.
  void ResumePause();
  void Resume();
  // Takes a battle down.
  void onBattleEnd(const Text& name);
  // Shows the place of the fight, or its cover.
  void showFight(bool on);

  // Whether a battle can be set up from a record; the log says why not.
  static bool isSound(const MB_RecData& rec);

  // Battles that persons' day actions cause.
  void onStartOneBattle(const Notification& note);
  void onStartDayBattle();

  void onCreate() override;
  void onStart() override;
  void onUpdate() override;
  COMPONENT_OF(ManagerBattle, NC_Parent, role_go, role_parent_go, battle_win_go, oPauseBattle,
               m_oContinueL, m_oTitleL, m_oLeftTeamBuffL, m_oRightTeamBuffL, m_oBAL, m_oTextList)

 private:
  static Ref<ManagerBattle> m_oMB;
  void subscribe();
  void onBattleReload(const Notification& note);
  void onDelayCB(const Notification& note);
  void onUISetPositon(const Notification& note);
  void onStartOneBattleRec(const Notification& note);
  void onStartOneBattleRec4Save(const Notification& note);
  void onManageStartOver();
  void onClick_TimeStart(const Notification& note);
  void onShowPlotEvent();
  void onClick_BattleSV();
  void replay(const Ptr<MB_RecData>& rec);
  // Gives the log the room that the fighters leave.
  void arrange(const MB_RecData& rec);
  void tick(MB_InitAction& battle);

  struct Placement {
    Ref<Object> object;
    Vec2 place;
  };
  std::vector<Placement> m_aryPosGo;
  bool isDuel_ = false;  // two alone, who stand larger
};
