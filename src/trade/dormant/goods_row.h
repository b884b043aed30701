#pragma once
#include "data/goods_enum.h"
#include "engine/object.h"

// Fills what the rows of the crystal market and of the person panel's bag have in common: tile,
// name, and for the book of an art its kind and rarity. Returns the goods' key; goods that the
// look-ups don't know show their plain name and have `NullEnum`.
goodsEnum showGoodsInRow(const Object& row, const Text& name);
// Plain goods for those that the look-ups don't know.
goodsDataType goodsTypeOf(const Text& name);
