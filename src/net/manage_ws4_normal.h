#pragma once
#include "core/toast.h"
#include "net/protocol/base_records.h"

// The requests that move the player to another scene, another save or another server.
class ManageWS4Normal {
 public:
  // Whether a request was carried out; if not, the player is told why. `request` does this by
  // itself; pushes and HTTP replies ask here. Callable on any thread.
  static bool ShowNormalRC(const WS_NormalRC& rc);

  // Enters a person's instance, or leaves it; `cb` runs when the player is there.
  static void WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id, std::function<void()> cb);
  // Enters the scene of a random event, from the node `mca_id` of the part `fb_id`.
  static void WS_F_Rand_Enter_Left(const Text& mca_id, const Text& fb_id);
  // Changes to the ranking server.
  static void WS_XK_Enter();
  // Asks about this world; the server tells what it has to say as a refusal.
  static void WS_FreeGetXZJ_Info();
  // Load the ancestor's save, or the descendant's, after a change of port.
  static void ChangeToXianZu();
  static void ChangeToSon();
  // Shows the state of the box-pushing puzzle; with `isStart` a new one begins.
  static void WS_TD_Get(bool isStart);
};
