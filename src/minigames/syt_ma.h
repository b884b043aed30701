#pragma once

// The demon tower (锁妖塔): floor after floor of fights, until one is lost or the player stops.
class SYT_Ma {
 public:
  // Asks for the tower's state and shows its popup.
  static void WS_Free_SYT_GetT();
  // Asks for the next floor's fight.
  static void WS_Free_SYT_Play();
};
