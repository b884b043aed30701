#pragma once
#include <string_view>

#include "base/text.h"

namespace G_Fun {

// A key that stands twice in one object of a JSON text, so that its second value hides the first;
// none when there is none.
Text repeatedKey(std::string_view json);

}  // namespace G_Fun
