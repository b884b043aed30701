#pragma once
#include "base/fields.h"

// A JSON value of any shape in a field of a record: it is written again as it was read.
struct RawJson : Record {
  Text json = "null";
  FIELDS(RawJson, json)
};
