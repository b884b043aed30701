#pragma once
#include "core/json.h"

// The record that a message of the server carries as JSON text; none, with a warning in the log,
// when the text can't be read.
template <class T>
Ptr<T> readNestedRecord(const Text& json) {
  try {
    return G_Fun::getObFromJosn<T>(json, "record in a battle message");
  } catch (const std::exception& e) {
    logWarning(e.what());
    return nullptr;
  }
}
