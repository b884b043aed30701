#pragma once
#include "engine/template.h"

// Pieces of the box-pushing puzzle that no board uses: levels come from the server, and
// `BoardManager` marks the crates itself.

inline constexpr const char* level1 =
    "#########\n"
    "#       #\n"
    "# # # # #\n"
    "# #  .  #\n"
    "#    $# #\n"
    "#  @    #\n"
    "#    ## #\n"
    "#       #\n"
    "#########";

// Shows `on` when its object's `ContactBox` enters one tagged "Goal", `off` for one tagged "Empty".
class GoalTrigger : public Component {
 public:
  Ref<Object> on, off;
  void onCreate() override;
  COMPONENT(GoalTrigger, on, off)
};

// Makes a board from its template unless one is live.
class Loader : public Component {
 public:
  Ptr<Template> gameManager;
  void onCreate() override;
  COMPONENT(Loader, gameManager)
};
