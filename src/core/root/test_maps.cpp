#include "core/root/test_maps.h"

#include "base/files.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/kv.h"
#include "interact/rules/manage_character_action.h"
#include "progression/rules/tribulation.h"
#include "world/rules/manage_explore_data.h"

void Tools::init() {
  // Where the tables of the online world lie: here, and beside the developer's own server.
  const Text here = deployment("test_maps"), server = deployment("test_server_maps");
  if (!KV::GI().isTest || here.empty()) return;
  const auto places = ManageExploreData::loadPlaceData4D("100/config_place_pos_100_40.json");
  const auto actions = ManageCharacterAction::loadData4D("100/config_character_action_100_40.json");
  const auto persons = ExplorePosDataManage::loadData4D("100/config_character_pos_100_40.json");
  for (int n = 1; n <= tribulation::stages().count(); ++n) {
    tribulation::fitMap(*actions, *persons, n);
    const Text part = format("_100_4{0:D3}.json", n), steps = G_Fun::getObToJosn(actions, 1);
    FileTools::saveFile(here + "/config_place_pos" + part, G_Fun::getObToJosn(places, 1));
    FileTools::saveFile(here + "/config_character_pos" + part, G_Fun::getObToJosn(persons, 1));
    FileTools::saveFile(here + "/config_character_action" + part, steps);
    if (server) FileTools::saveFile(server + "/config_character_action" + part, steps);
  }
}

void FileTools::saveFile(const Text& path, const Text& data) { writeWholeFile(path, data); }
