// The storage room (储藏室): goods that the ancestor keeps outside his bag.
#include "activities/rules/descendant_rules.h"
#include "base/type_of.h"
#include "net/protocol/room_messages.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "trade/rules/item_use.h"

namespace server {
namespace {

struct StorageRoom : Record {
  Dic<Text, Ptr<GoodsInfoData>> goods = New;  // by bag key
  FIELDS(StorageRoom, goods)
};

Dic<Text, Ptr<GoodsInfoData>>& storedGoods(Call& c) {
  bag::needAncestor(c);
  return c.record<StorageRoom>().goods;
}

int storageKinds(Call& c) { return descendantRules::storageOf(*c.base()).kinds; }

void putIntoStorage(Call& c, const Text& key, double count) {
  auto& stored = storedGoods(c);
  const GoodsInfoData& held = *bag::held(c, key).item;
  if (held.num <= held.bd_num) refuse("绑定物品无法存入仓库");
  if (!stored.has(key) && stored.count() >= storageKinds(c)) refuse("储藏室已经放满了。");
  const Ptr<GoodsInfoData> goods =
      bag::takeOut(c, key, count, {.unboundOnly = true, .tell = Tell::Quiet});
  if (!stored.tryAdd(key, goods)) stored[key]->num += goods->num;
}

void takeFromStorage(Call& c, const Text& key) {
  auto& stored = storedGoods(c);
  const Ptr<GoodsInfoData> goods = key ? stored.get(key) : nullptr;
  if (!goods) refuse("储藏室里没有该物品。");
  if (const Text why = itemUse::objectionToMoreGoods(c.player())) refuse(why);
  stored.remove(key);
  bag::putIn(c, goods, Tell::Quiet);
}

const Feature kStorageRoom("storage room", [] {
  on(kMI_GetChangKu, [](Call& c) {
    WS_MI_GetChangKuRC reply;
    reply.dic = storedGoods(c);
    reply.max_num = storageKinds(c);
    return reply;
  });
  on(kMI_AddSubChangKu, [](Call& c, const WS_MI_AddSubChangKuC& ask) {
    if (ask.num < 0) refuse("数量不对。");
    if (ask.add) putIntoStorage(c, ask.n, ask.num);
    else takeFromStorage(c, ask.n);
  });
});

}  // namespace
}  // namespace server
