#pragma once
#include "base/text.h"

// Writes the maps of the tribulations: one for each high realm of cultivation, from one template.
// For developers; it does nothing unless the test switch is on and a folder is configured.
class Tools {
 public:
  static void init();
};

struct FileTools {
  static void saveFile(const Text& path, const Text& data);
};
