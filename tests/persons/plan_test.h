#pragma once
#include "../data/world.h"
#include "core/root/dormant/manage_time.h"
#include "data/dormant/manage_rumors.h"
#include "engine/scene.h"
#include "persons/dormant/plan_stand_in.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/manage_event.h"

// A new story with the day plan's clock, stand-in and tables, and no screen.
class PlanTest : public World {
 protected:
  void SetUp() override {
    World::SetUp();
    DayPlanSource::current = standIn.get();
    clock = Object::create("clock")->add<ManageTime>();
    ManageLifeSkills::GI()->onStart();
    ManageRumors::GI()->onStart();
    ManageEvent::GI()->onStart();
    load("");
  }
  void TearDown() override {
    Scene::GI().clear();
    NC::DC().Clear();
    ManageLifeSkills::GI()->oLifeSkillsList = New;
    ManageRumors::GI()->oRumorsList = New;
    World::TearDown();
  }

  // Begins on a day with a catalogue of these entries; of the sample table when there are none.
  void load(const Text& entries, int day = 1) {
    clock->m_oTB = at(float(day));
    clock->init();
    catalogue = New;
    catalogue->init();
    catalogue->startByData(entries.empty() ? entries : R"({"data": {)" + entries + "}}");
    catalogue->initOver();
    catalogue->initTimeData();
  }
  static Ptr<TimeBase> at(float time) { return DayClock::getTimeBaseByNumber(time); }
  // The names of what the player can plan for a time, with blanks between them.
  std::string offered(float time) const {
    List<Text> names = New;
    for (const Ptr<PlayerAction>& entry : catalogue->getPAList(at(time), *player())) {
      names.add(entry->name);
    }
    return join(names, " ").str();
  }
  Ptr<PlayerAction> plan(float time, const Text& name) const {
    return catalogue->getPA(*player(), *at(time), name);
  }

  Ptr<PlanStandIn> standIn = New;
  Ref<ManageTime> clock;
  Ptr<ManageAction> catalogue;
};
