// Words that start plots, the tutorial and the auto-test driver, which the game itself never does.
//
//   plot config_plot_1   after `plan show`: plays that plot on the page "对话"
//   tutorial             before `plan show`: the screen will begin with its tutorial
//   autotest             online, with a wife: sends 450 and goes on to the next test account
#include "core/game_lock.h"
#include "core/kv.h"
#include "data/manage_save.h"
#include "engine/script.h"
#include "net/dormant/manage_test.h"
#include "net/protocol/family_messages.h"
#include "net/request.h"
#include "story/dormant/manage_tutorial.h"
#include "ui/dormant/manage_win.h"

namespace {

void plotWord(ScriptPlayer&, const Text& name) {
  const GameLock state;
  if (NC::DC().count(NC_Msg::PlotBtnClick) == 0) throw ScriptFault("that needs `plan show`");
  NC::DC().Post(NC_Msg::ShowPlotEvent, {}, name);
}

void tutorialWord(ScriptPlayer&, const Text&) {
  const GameLock state;
  if (!ManageWin::GI()) throw ScriptFault("the game hasn't started yet");
  KV::GI().bIsShowTutorial = true;
  ManageWin::GI()->object()->getOrAdd<MT::ManageTutorial>();
}

void autotestWord(ScriptPlayer&, const Text&) {
  const GameLock state;
  const List<Ptr<PD_SD>> wives = ManageSave::GI()->getPDByE(PD_SD_E::PD_Wife, false);
  if (wives.empty()) throw ScriptFault("the player has no wife");
  ManageTest::GI();
  WS_FreeJZ_TongFangC ask;
  ask.n = wives.first()->n;
  request(kFreeJZ_TongFang, ask, &ManageTest::WS_FreeJZ_TongFangFun);
}

const bool kPlotWords = registerScriptWord("plot", &plotWord) &&
                        registerScriptWord("tutorial", &tutorialWord) &&
                        registerScriptWord("autotest", &autotestWord);

}  // namespace
