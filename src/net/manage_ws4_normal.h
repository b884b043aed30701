#pragma once
#include "core/toast.h"
#include "net/protocol/base_records.h"

// What requests of all kinds share.
class ManageWS4Normal {
 public:
  // Whether a request was carried out; if not, the player is told why. Callable on any thread.
  static bool ShowNormalRC(const WS_NormalRC& rc);

  // Enters a person's instance, or leaves it; `cb` runs when the player is there.
  static void WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id, std::function<void()> cb);
};
