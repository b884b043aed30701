#pragma once
#include "data/explains_data.h"
#include "server/frame/seat.h"

struct LianQiOne_D;

// What the features that deal in goods share.
namespace server::bag {

// An entry of the player's bag, with its description.
struct Held {
  Text key;
  Ptr<GoodsInfoData> item;
  Ptr<explainsData> e;
};
// By its key, or as a shop names it: a piece by its id, a stack by name and level. Both refuse when
// he hasn't got it.
Held held(Seat& seat, const Text& key);
Held held(Seat& seat, const Text& name, int lv);
void refuseIfWorn(Seat& seat, const Held& goods);
// Returns a count from a request; refuses one below 1 or above `most`.
int checkedCount(int count, int most = 99);
// The player's major realm, as far as there are goods for it.
int realmServed(Seat& seat);
// Refuses unless he plays his ancestor in the upper world.
void needUpperWorld(Seat& seat);
// The same for what is no shop.
void needAncestor(Seat& seat);

// Takes so many of an item from all its stacks, whatever their levels, and returns how many of each
// level. Refuses when he has fewer.
Dic<int, double> takeFromStacks(Seat& seat, const Text& item, double count);
// Takes goods out of the bag, bound ones first unless `how` says otherwise, and returns them as an
// entry of their own. Refuses what he wears or lacks, and a part of a crafted piece. Idle
// cultivation eats pills in fractions, so the stack may be short of the client's count by less than
// a piece; it is taken whole then.
Ptr<GoodsInfoData> takeOut(Seat& seat, const Text& key, double count, const Taking& how = {});
// Puts such an entry into a bag; what was bound stays bound.
void putIn(Seat& seat, const Ptr<GoodsInfoData>& goods, Tell tell = Tell::Shown);

// Pays a price in "绑定灵石" as far as he has them, and the rest in "灵石". Only the old sects'
// lessons, the cave abode and the smith among the adventures accept both.
void takeStonesBoundFirst(Seat& seat, double price);

inline constexpr int kFullDurability = 200;
// A number that no other piece or talisman of this server has, for the `num` of its id.
int nextPieceNumber();
// A piece of a recipe as a voucher gives it: a new id, middle values, no maker, full durability.
Ptr<GoodsInfoData> newPiece(Seat& seat, const LianQiOne_D& recipe);

}  // namespace server::bag
