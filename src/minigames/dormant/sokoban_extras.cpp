#include "minigames/dormant/sokoban_extras.h"

#include "engine/contact_box.h"
#include "minigames/board_manager.h"

void GoalTrigger::onCreate() {
  object()->getOrAdd<ContactBox>()->entered = [this](Object* other) {
    const bool isGoal = other->tag == "Goal";
    if (!isGoal && other->tag != "Empty") return;
    on->setActive(isGoal);
    off->setActive(!isGoal);
  };
}

void Loader::onCreate() {
  if (!BoardManager::m_sBoardManager) Object::copy(gameManager, object());
}
