#pragma once
#include "base/colour.h"
#include "base/fields.h"

// One line of a description: what it is, its value, and the colour of the first.
struct KeyValueO : Record {
  Text key, value;

  KeyValueO() = default;
  KeyValueO(Text k, Text v, Colour colour = {})
      : key(std::move(k)), value(std::move(v)), keyColor(colour) {}
  const Text& getKey() const { return key; }
  const Text& getValue() const { return value; }
  Colour getKeyColor() const { return keyColor; }
  FIELDS(KeyValueO, key, value)
  Colour keyColor;
};
