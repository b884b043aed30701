#pragma once
#include "base/fields.h"

// The answer to the use of an item that the server counts; the story writes its own.
struct WS_BuyOne4UseRC : Record {
  Text name;
  bool isSuc = false;
  FIELDS(WS_BuyOne4UseRC, name, isSuc)
};
