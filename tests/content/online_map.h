/*
 * Enters a map of chapter 100 by setting the shared session and a new position manager, then
 * gathers the nodes that its persons can lead to. The map built last decides the shared state, so
 * finish with one before building the next. Lookups work once it is built, while `reached` and
 * `pressed` stay empty until `walk` or `reach` runs. The fixture puts the shared state back after
 * each test.
 */
#pragma once
#include <set>
#include <string>

#include "core/cell_key.h"
#include "core/session.h"
#include "data/world.h"
#include "interact/rules/character_registry.h"
#include "interact/rules/manage_character_action.h"
#include "world/rules/explore_pos.h"

namespace content {

// One map of chapter 100, entered.
struct OnlineMap {
  explicit OnlineMap(int part) : part(part) {
    Session::m_uNowChapter = 100;
    Session::m_uChapterPart = part;
    persons.start(100, part);
    ExplorePosDataManage::m_sExplorePosDataManage = New;
    positions = ExplorePosDataManage::GI()->loadData(file("config_character_pos"), true);
    persons.m_oMCA->initOver();
  }
  Text file(const char* table) const { return CellKey::getChapterS(table, 100, part); }
  Ptr<MC_ActionOne_D> node(const Text& id) const { return persons.m_oMCA->getActionByID(id, true); }

  // The nodes that the map's persons lead to, and of those the ones behind a button.
  void walk() {
    for (const auto& [id, one] : persons.m_oMCA->getNowD()->data) {
      if (one->name && one->resultTo) reach(id);
    }
  }
  void reach(const Text& id) {
    const Ptr<MC_ActionOne_D> one = node(id);
    // `tryAdd` also marks the node as visited, which ends the recursion when buttons lead in a
    // circle. An id without a node is passed over silently.
    if (!one || !reached.tryAdd(id, one)) return;
    for (const Text& to : one->resultTo) pressed.insert(to.str());
    for (const Text& to : followers(*one)) reach(to);
  }
  static List<Text> followers(const MC_ActionOne_D& one) {
    List<Text> ids = New;
    ids.addAll(one.resultTo);
    ids.addAll(one.battleEndTo);
    // The second entry of `costTo` is a node's id.
    if (one.costTo) ids.add(toText(one.costTo.get(1)));
    return ids;
  }

  int part;
  CharacterRegistry persons;
  Ptr<ExplorePosC_D> positions;
  Dic<Text, Ptr<MC_ActionOne_D>> reached = New;
  std::set<std::string> pressed;
};

inline void leaveOnlineMap() {
  ExplorePosDataManage::m_sExplorePosDataManage = nullptr;
  Session::m_uNowChapter = Session::m_uChapterPart = 1;
}

// For tests that enter such maps.
class OnlineMapTest : public World {
 protected:
  void TearDown() override {
    leaveOnlineMap();
    World::TearDown();
  }
};

}  // namespace content
