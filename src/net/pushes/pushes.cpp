/*
 * Finds the player whom pushes may change, and puts off an action until calls for it have stopped.
 */
#include "net/pushes/pushes.h"

#include "core/root/manage.h"
#include "data/manage_save.h"

Ptr<M_PData> onlinePlayer() {
  const ManageSave& saves = *ManageSave::GI();
  const bool isLoaded = saves.m_bIsLoadData && saves.SD && !Manage::isStory();
  return isLoaded ? ManagePerson::GI()->m_oPlayerPD : nullptr;
}

void afterLastCall(const Text& name, float seconds, std::function<void()> action) {
  Ref<Manage> root = Manage::GI();
  if (!root) return;
  // The wait starts anew: calls at 0 s and 1 s with 2 seconds give one run, at 3 s.
  root->cancel(name);
  root->delay(seconds, std::move(action), name);
}
