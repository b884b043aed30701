// `prize shown 青禾` notes the stones that this contestant's row in the open contest list promises;
// `prize paid` fails unless the player has gained exactly so many since.
#include <cstdlib>

#include "community/contests/bw_rank_ui_ma.h"
#include "data/m_pdata.h"
#include "engine/script.h"
#include "persons/rules/manage_person.h"

namespace {

int stonesPromisedTo(const Text& name) {
  const Ref<BW_Rank_UI_Ma> list = BW_Rank_UI_Ma::GI();
  if (!list) throw ScriptFault("no contest list is open");
  for (const Ref<Object>& one : list->listP) {
    const auto& row = one->need<BW_FT_Rank_One>();
    if (!row.m_oNameL->text().endsWith("." + name)) continue;
    return std::atoi(split(row.m_oJL_L->text(), "灵石：")[1].c_str());
  }
  throw ScriptFault("the page has no row of " + name.str());
}

void prizeWord(ScriptPlayer&, const Text& rest) {
  static double expected = -1;
  const List<Text> words = split(rest, " ");
  const double stones = player().getBD_LS();
  if (words[0] == "shown") {
    expected = stones + stonesPromisedTo(words[1]);
  } else if (stones != expected) {
    throw ScriptFault(format("he has {0} stones, not {1}", stones, expected).str());
  }
}

const bool prizeWordKnown = registerScriptWord("prize", &prizeWord);

}  // namespace
