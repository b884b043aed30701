#pragma once
#include "data/goods_info_data.h"

struct TaoZhuangShowD;
class Sprite;

// What lists and small windows say about items and arts; the same wherever they are shown.
namespace itemText {

// Which state of mind an art serves, as a coloured line; empty for most.
Text mood(const Text& art);
// Who made a crafted piece, what it asks for (`withRealm`) and how worn it is; else empty.
Text maker(const GoodsInfoData& gi, bool withRealm);
// The equipment set of a piece, and in red what the item asks of `holder`; none when there is
// nothing to tell.
Ptr<TaoZhuangShowD> set(const Ptr<GoodsInfoData>& gi, const explainsData& e,
                        const Ptr<M_PData>& holder);
// The first line that has words: an art's text may begin with an empty one.
Text firstLine(const Text& s);
// One line below an item's name: its kind, what it does, and whether it is worn.
Text summary(const explainsData& e, const Ptr<GoodsInfoData>& gi, bool isWorn);
// The colour of an item's name as markup around a text.
Text coloured(const Text& colour, const Text& s);
// Sets a sprite to an item's icon.
void showTile(Sprite& tile, const explainsData& e);
// A number as prices show it: whole, or with one decimal.
Text price(double v);

}  // namespace itemText
