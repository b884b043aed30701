#pragma once
#include <functional>

#include "base/fields.h"

// Makes a record that was read from a damaged file safe to use. In it and in every record below
// it, null entries of maps and lists of records are dropped, and a null sub-record that a new
// record would have is made anew. `check` runs on each record and returns whether it changed it.
// Every repair is logged; returns their number.
int repairRecord(Record& record, const std::function<bool(Record&)>& check = {});
