#pragma once
#include "battle/rules/battles.h"
#include "battle/rules/mb_calculate.h"
#include "battle/rules/mb_rec_data.h"
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"

class BattleRoleC;
class ManagerBattleLabel;
class MB_InitAction;

// Runs the battles: makes one from a record (`BattleReload`), moves it by one tick a frame, and
// takes it down. One battle runs at a time; a new one ends the one before. It also runs the game's
// delayed calls (`DelayCB`).
class ManagerBattle : public NC_Parent, public Battles {
 public:
  static const Ref<ManagerBattle>& GI() { return m_oMB; }

  // Set in the scene.
  Ptr<Template> role_go;       // panel of one fighter
  Ref<Object> role_parent_go;  // where the panels are
  Ref<Object> field;           // everything but the log
  Ref<Object> battle_win_go;
  Ref<Object> oPauseBattle;  // covers the place while nobody fights
  Ref<Label> m_oContinueL;
  Ref<Label> m_oTitleL;  // who meets whom
  Ref<Label> m_oLeftTeamBuffL, m_oRightTeamBuffL;
  Ptr<Template> m_oBAL;       // floating numbers
  Ref<TextList> m_oTextList;  // the log of the fight

  Ptr<ManagerBattleLabel> m_oMBL;

  bool bLastBattleIsPlot = false;

  // The log of the fight.
  void addText(const Text& text) override;
  void reset();
  void ResetTeamBuff() override;
  void SetTeamBuffName(bool isLeft, const Text& name, int value) override;
  void SetTeamBuffVisible(bool b);

  // Lets the battle go on when the action has been seen.
  void ResumePause() override;
  void Resume();
  void onBattleEnd(const Text& name) override;
  void announce(NC_Msg message, const Any& sender, const Any& data) override;
  void onFighterReady(BattleRoleC& c) override;
  FighterView* makeView(BattleRoleC& c) override;
  Text lastChosenAction() const override;
  void showStep(int now, int max) override;
  void showTimeOut(MB_InitAction& battle, bool isLeftWin, int now, int max) override;
  void showEnd(MB_InitAction& battle) override;
  void compareStep(const List<Ptr<BattleRoleData>>& fighters, int step) override;
  // Shows the place of the fight, or its cover.
  void showFight(bool on);

  // Shows a finished battle again.
  void replay(const Ptr<MB_RecData>& rec);

  void onCreate() override;
  void onStart() override;
  void onUpdate() override;
  COMPONENT_OF(ManagerBattle, NC_Parent, role_go, role_parent_go, field, battle_win_go,
               oPauseBattle, m_oContinueL, m_oTitleL, m_oLeftTeamBuffL, m_oRightTeamBuffL, m_oBAL,
               m_oTextList)

 private:
  static Ref<ManagerBattle> m_oMB;
  void subscribe();
  void onBattleReload(const Notification& note);
  void onDelayCB(const Notification& note);
  void onUISetPositon(const Notification& note);
  void onStartOneBattleRec4Save(const Notification& note);
  // False, with nothing left of the battle, when a part of the record can't be used.
  bool setUp(const Ptr<MB_RecData>& rec);
  void arrange(const MB_RecData& rec);
  // Gives the log the room that the fighters leave. In a wide window it has the main screen's
  // column, and they the rest.
  void layOut();

  struct Placement {
    Ref<Object> object;
    Vec2 place;
  };
  std::vector<Placement> m_aryPosGo;
  bool isDuel_ = false;   // two alone, who stand larger
  int rows_[2] = {0, 0};  // of the right and the left side
  Vec2 screen_;           // its size at the last layout
};
