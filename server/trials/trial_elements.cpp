// The trials of the five elements. They share one map, assets/server/element_trial.json, in which
// each run puts the names of its element and realm.
#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "progression/rules/wu_xing_data.h"
#include "server/trials/trials.h"

namespace server::trials {
namespace {

// Their rows are named like "火之境3".
constexpr const char* kElementMark = "之境";

// In "火之境3" the mark is at 1, "火" must be a known element and "3" must read as a number. A missing
// row gives -1 and a name that starts with the mark gives 0; both fail.
bool isElementTrial(const Text& id) {
  const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(id);
  const int at = row ? row->name.indexOf(kElementMark) : -1;
  int realm = 0;
  return at > 0 && WuXingData::GI()->getWH_List().has(row->name.sub(0, at)) &&
         G_Fun::readInt(G_Fun::getBehindString(row->name, kElementMark), realm);
}

void beginElementTrial(Call& c, Run& run) {
  const FuBenOne_D& row = rowOf(run.id);
  takeCosts(c, row);
  // The name splits without further checks, because isElementTrial has accepted it.
  const Text element = row.name.sub(0, row.name.indexOf(kElementMark));
  const int realm = G_Fun::String2Int(G_Fun::getBehindString(row.name, kElementMark));
  // The shared table is turned into text and filled there, so each run gets a map of its own. For
  // "火之境3", $beast becomes "火之异兽3" and $leader "火之首领3".
  const Text map = G_Fun::getObToJosn(numbers<GenMapSaveGo>("element_trial"))
                       .replace("$beast", element + "之异兽" + realm)
                       .replace("$leader", element + "之首领" + realm)
                       .replace("$stone", ME::ManageExplains::getWH_LS_Name(element, realm))
                       .replace("$key", ME::ManageExplains::getWH_LS_KeyName(element, realm))
                       .replace("$element", element);
  run.maps.set(run.id, G_Fun::getObFromJosn<GenMapSaveGo>(map));
  // The run files the map under the row's id, while the map itself carries the number of its part.
  run.maps[run.id]->fb_id = row.CPart;
  c.report("五行之境", 1, element);
}

const Feature kElementTrials("trials of elements", [] {
  addKind({.name = "element", .owns = isElementTrial, .begin = beginElementTrial});
});

}  // namespace
}  // namespace server::trials
