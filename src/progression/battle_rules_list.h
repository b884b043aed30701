#pragma once

class BattleStateMenu;

// Lists the rules by which the panel's person fights, and lets the player change them.
void ShowBattleRules(BattleStateMenu& panel);
