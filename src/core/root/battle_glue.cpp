// How battles start from the map and what follows them.
#include "core/not_built.h"
#include "core/root/manage.h"

void Manage::ShowBattle(const List<Ptr<CharacterBattleData>>&, const Text& battleType,
                        const Text& pos, const Text&, const Text&, bool) {
  m_sBattleType = battleType;
  m_sBattlePos = pos;
  notBuilt("battles");
}

void Manage::BattleEnd(bool, bool) { showExploreWin(); }
void Manage::NetBattleEnd(bool, const Text&) { showExploreWin(); }
void Manage::RunResultByID(const Text&, const Text&) { notBuilt("outcomes of battles"); }
void Manage::RunResultByID4ZX(const Text& id) { RunResultByID(id); }
void Manage::runBattleResult(bool) {}
void Manage::onBattleEndOver(const Notification&) {}
