// Fusing goods into the spirit pool, and making others from it.
#include "server/goods/spirit_pool.h"

#include <algorithm>

#include "base/type_of.h"
#include "core/random.h"
#include "craft/rules/lj_gen.h"
#include "net/protocol/craft_messages.h"
#include "net/protocol/state_messages.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "trade/rules/item_use.h"

namespace server::spiritPool {
namespace {

using Game_LJ::LJ_Gen;

struct SpiritPoolNumbers : Record {
  int triesPerDay = 0;
  FIELDS(SpiritPoolNumbers, triesPerDay)
};

const SpiritPoolNumbers& poolNumbers() { return numbers<SpiritPoolNumbers>("spirit_pool"); }

int transmutationsLeft(Call& c) { return c.daily("transmute").left(poolNumbers().triesPerDay); }

void needPool(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse("这里没有灵池。");
}

void pushPool(Seat& seat) {
  WS_FreeFlushLingChiRC body;
  body.m_oLC = seat.player().m_oLC_D;
  seat.push(kFreeFlushLingChi, body);
}

void fuse(Call& c, const WS_LJ_LingChiTouRuC& ask) {
  needPool(c);
  const int times = bag::checkedCount(ask.num);
  const bag::Held goods = bag::held(c, ask.n);
  const Text name = goods.item->GetN(goods.key);
  const auto essence = LJ_Gen::GI().getD4WH(name, c.player());
  if (!essence || goods.e->type == "丹药") refuse("该物品无法融合。");
  bag::refuseIfWorn(c, goods);
  c.take(goods.key, times * LJ_Gen::GI().getAddSubRate(name), {.unboundOnly = true});
  for (const auto& [element, amount] : essence->getCostDicS(true)) {
    for (int i = 0; i < times; ++i) c.player().m_oLC_D->AddD(element, amount);
  }
  pushPool(c);
  c.report("融合", times, name);
}

WS_LJ_GenRC transmute(Call& c, const WS_LJ_GenC& ask) {
  WS_LJ_GenRC reply;
  reply.n = ask.n;
  reply.nowT = transmutationsLeft(c);
  c.refusalCarries(reply);

  needPool(c);
  const int tries = bag::checkedCount(ask.num);
  const LJ_Gen& table = LJ_Gen::GI();
  if (!ask.n || !table.isCanGen(ask.n)) refuse("该物品无法炼制。");
  if (const Text why = itemUse::objectionToMoreGoods(c.player())) refuse(why);
  const int books = LJ_Gen::booksFor(ask.n, ask.tag);
  if (books == 0 && LJ_Gen::booksFor(ask.n, "天书1") > 0) refuse("炼制该功法需要无字天书。");
  const Text book = "无字" + ask.tag;
  if (books > 0 && c.count(book) < books * tries) refuse(book + "不足。");
  c.daily("transmute").use(poolNumbers().triesPerDay, "今日炼金次数不足。", tries);

  const int rate = table.getRate(ask.n, c.player());
  take(c, table.getD4Name(ask.n)->getCostDicS(false), tries);
  int made = 0;
  for (int i = 0; i < tries; ++i) made += chance::next(0, 1000) < rate;
  c.take(book, books * made);
  c.give(ask.n, made);
  if (made < tries) c.toast(format("炼制失败{0}次，灵气散了。", tries - made));
  c.report("尝试炼金", tries, ask.n);
  if (made > 0) c.report("炼金", made, ask.n);
  reply.nowT = transmutationsLeft(c);
  return reply;
}

void emptyElement(Call& c, const WS_LJ_ResetC& ask) {
  needPool(c);
  const auto isAsked = [&](const char* element) { return ask.n == element; };
  if (std::ranges::none_of(Game_LJ::kElements, isAsked)) refuse(kBadRequest);
  c.player().m_oLC_D->RemoveD(ask.n);
  pushPool(c);
}

WS_LJ_GetTimeRC tellTransmutationsLeft(Call& c) {
  WS_LJ_GetTimeRC reply;
  reply.time = transmutationsLeft(c);
  return reply;
}

const Feature kSpiritPool("spirit pool", [] {
  on(kLJ_LingChiTouRu, fuse);
  on(kLJ_Gen, transmute);
  on(kLJ_Reset, emptyElement);
  on(kLJ_GetTime, tellTransmutationsLeft);
});

}  // namespace

void take(Seat& seat, const Dic<Text, int>& amounts, int times) {
  PD_LingChiD& pool = *seat.player().m_oLC_D;
  for (const auto& [element, amount] : amounts) {
    if (pool.getD(element)->getSum() < int64_t(amount) * times) refuse(element + "灵气不足。");
    pool.SubD(element, amount * times);
  }
  pushPool(seat);
}

}  // namespace server::spiritPool
