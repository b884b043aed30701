#pragma once
#include "base/text.h"

// One value of the deployment configuration: server addresses, keys and ids that belong to one
// publisher of the game, not to the code. It stands in assets/deployment.json, a map of texts;
// an environment variable LUMVAEL_<KEY> in capitals comes first. Empty when it isn't set.
Text deployment(std::string_view key);
// Sets a value for this run; used by tests.
void setDeployment(std::string_view key, const Text& value);
