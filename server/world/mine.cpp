// The mine of the upper world. The server draws a run's ores; which of them were hit is the
// client's word, within that draw.
#include <algorithm>

#include "base/type_of.h"
#include "core/random.h"
#include "minigames/rules/mining.h"
#include "net/protocol/gather_messages.h"
#include "server/accounts/cards.h"
#include "server/call.h"
#include "server/goods/bag.h"

namespace server {
namespace {

struct MineNumbers : Record {
  int stoneWeight = 0, stonesLessPerLevel = 0, leastStoneWeight = 0;
  int ownOreWeight = 0;     // of the ore of the player's realm
  int lowerOresWeight = 0;  // shared by the ores below it
  double gemChance = 0;     // of one gem in a run
  double automaticShare = 0;
  int mostAutomaticRuns = 0;
  FIELDS(MineNumbers, stoneWeight, stonesLessPerLevel, leastStoneWeight, ownOreWeight,
         lowerOresWeight, gemChance, automaticShare, mostAutomaticRuns)
};

// The run under way; `ores` is empty between two.
struct MineRun : Record {
  Dic<Text, int> ores = New;
  int startedAt = 0;
  FIELDS(MineRun, ores, startedAt)
};

const MineNumbers& mineNumbers() { return numbers<MineNumbers>("mine"); }

void refuseOutsideMine(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse("这里没有矿脉。");
}

Dic<Text, int> drawMineRun(Call& c) {
  const MineNumbers& n = mineNumbers();
  const int realm = bag::realmServed(c);
  const int stones = n.stoneWeight - n.stonesLessPerLevel * c.player().getZM_SK_LV("挖矿");
  std::vector<mining::F_WK_WeightC> weights = {{KuangE::石头, std::max(stones, n.leastStoneWeight)},
                                               {KuangE(realm), n.ownOreWeight}};
  const int lowerOres = std::max(realm - 1, 1);
  for (int ore = 1; ore <= lowerOres; ++ore) {
    weights.push_back({KuangE(ore), n.lowerOresWeight / lowerOres});
  }
  Dic<Text, int> ores = mining::drawOres(weights);
  // A gem comes up in place of a stone.
  int& stonesDrawn = ores.need(nameOf(KuangE::石头));
  if (stonesDrawn > 0 && chance::part() < n.gemChance) {
    --stonesDrawn;
    ores.set(nameOf(KuangE(chance::next(int(KuangE::黑曜石), int(KuangE::金红石) + 1))), 1);
  }
  return ores;
}

void payOres(Call& c, const Dic<Text, int>& ores) {
  int paid = 0;
  for (const auto& [kind, count] : ores) {
    if (!mining::isPaid(kind)) continue;
    c.give(kind, count);
    paid += count;
  }
  if (paid > 0) c.report("挖矿", paid);
}

WS_WK_StartRC startMineRun(Call& c) {
  refuseOutsideMine(c);
  c.takeActionPoints(1);
  auto& run = c.record<MineRun>();
  run.ores = drawMineRun(c);
  run.startedAt = now();
  WS_WK_StartRC reply;
  reply.dic = run.ores;
  return reply;
}

void endMineRun(Call& c, const WS_WK_OverC& ask) {
  auto& run = c.record<MineRun>();
  if (run.ores.empty()) refuse("你还没有开始挖矿。");
  if (now() - run.startedAt < int(mining::secondsOfARun())) refuse("这一趟还没有挖完。");
  for (const auto& [kind, count] : ask.dic) {
    if (count < 0 || count > run.ores.get(kind)) refuse("矿洞里没有这么多矿石。");
  }
  run.ores = New;
  Dic<Text, int> mined = New;
  for (const auto& [kind, count] : ask.dic) {
    if (count > 0) mined.set(kind, count);
  }
  payOres(c, mined);
}

void mineAutomatically(Call& c, const WS_WK_AutoC& ask) {
  refuseOutsideMine(c);
  const int runs = bag::checkedCount(ask.times, mineNumbers().mostAutomaticRuns);
  if (!cards::hasAny(c)) refuse("自动挖矿需要月卡或年卡，神秘商人有售。");
  c.takeActionPoints(runs);
  c.take("灵石", runs);
  for (int i = 0; i < runs; ++i) {
    Dic<Text, int> ores = drawMineRun(c);
    // Rounded by chance, so that a single gem has its share too.
    for (auto& [kind, count] : ores)
      count = int(count * mineNumbers().automaticShare + chance::part());
    payOres(c, ores);
  }
}

const Feature kMine("mine", [] {
  on(kWK_Start, startMineRun);
  on(kWK_Over, endMineRun);
  on(kWK_Auto, mineAutomatically);
});

}  // namespace
}  // namespace server
