// The small services of the upper world: duel permits, the beggar, the search of the three realms,
// the sword wall, and the appraisal of the five elements.

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "base/type_of.h"
#include "core/random.h"
#include "interact/rules/node_rewards.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/wu_xing_data.h"
#include "server/call.h"

namespace server {
namespace {

// assets/server/town.json
struct TownTerms : Record {
  int permitPrice = 0, permitPriceStep = 0;  // the day's first; more for each one bought
  int alms = 0;
  int searchesADay = 0, fewestStonesFound = 0, mostStonesFound = 0;
  int lowestAptitudeGain = 0, highestAptitudeGain = 0;  // percent of the person's aptitude
  // How the appraiser's pillar reacts to the lowest and the highest elements that the person can
  // have; an eighth of his aptitude comes on top.
  int weakestReaction = 0, strongestReaction = 0;
  FIELDS(TownTerms, permitPrice, permitPriceStep, alms, searchesADay, fewestStonesFound,
         mostStonesFound, lowestAptitudeGain, highestAptitudeGain, weakestReaction,
         strongestReaction)
};

const TownTerms& townTerms() { return numbers<TownTerms>("town"); }

void needAncestorInTown(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS || c.port() != Port::Region) refuse("请先回到上界。");
}

// Both return the price; with `isCheck` they do nothing else.
int buyDuelPermit(Call& c, bool isCheck) {
  Limit bought = c.daily("duel permits");
  const int price = townTerms().permitPrice + bought.used() * townTerms().permitPriceStep;
  if (isCheck) return price;
  c.take("灵石", price);
  c.give("决斗许可", 1);
  bought.add();
  c.report("决斗许可");
  return price;
}

int giveAlms(Call& c, bool isCheck) {
  Limit given = c.daily("alms");
  if (given.left(1) == 0) refuse("他捂住了碗：今天够了，零点以后再来。");
  if (const Text why = objectionToStance(c.player(), 1)) refuse(why);
  if (isCheck) return townTerms().alms;
  given.add();
  c.take("灵石", townTerms().alms);
  WS_FreeFlushLC_RC stance;
  stance.add_lc = 1;
  shiftStance(c.player(), stance.add_lc);
  c.push(kFreeFlushLC, stance);
  return townTerms().alms;
}

WS_FreeFS_JueDouXuKeRC payAtTheWall(Call& c, const WS_FreeFS_JueDouXuKeC& ask) {
  needAncestorInTown(c);
  WS_FreeFS_JueDouXuKeRC reply;
  reply.isCheck = ask.isCheck;
  reply.isJD = ask.isJD;
  reply.ls = ask.isJD ? buyDuelPermit(c, ask.isCheck) : giveAlms(c, ask.isCheck);
  return reply;
}

WS_FreeFS_GetTX_T_RC countSearchesLeft(Call& c) {
  WS_FreeFS_GetTX_T_RC reply;
  reply.t = c.daily("searches").left(townTerms().searchesADay);
  return reply;
}

WS_FreeFS_TanXunLS_RC searchThreeRealms(Call& c) {
  needAncestorInTown(c);
  c.daily("searches").use(townTerms().searchesADay, "今天的探寻次数已经用完。");
  WS_FreeFS_TanXunLS_RC reply;
  reply.add_ls = chance::next(townTerms().fewestStonesFound, townTerms().mostStonesFound + 1);
  c.give("灵石", reply.add_ls);
  c.report("探寻");
  return reply;
}

// He needs the point beforehand: a refusal after the draw would let him try until he wins.
void studySwordWall(Call& c) {
  needAncestorInTown(c);
  c.daily("sword wall").use(1, "今天已经参悟过了，再看满眼都是正字。");
  if (c.count("行动力") < 1) refuse("行动力不足，需要1点。");
  c.report("剑壁");
  if (chance::next(0, 3) == 0) {
    c.takeActionPoints(1);
    return c.log("你数着墙上的正字，数岔了气，坐了半天才缓过来。");
  }
  c.give("天元剑法碎片", 1);
  c.log("满墙的正字忽然只剩下当中那一竖。你记下了一段天元剑法。");
}

// So much as an unappraised element counts for, and a share of the person's own aptitude.
int aptitudeForElement(int aptitude, int percent) {
  return personGrowth::kUnappraised + (aptitude * percent + 50) / 100;
}

// Appraisals once gave less than that, and made the elements dearer for good.
void mendAppraisal(Seat& seat) {
  for (auto& one : seat.player().m_oWH_D->m_oZZ_Dic) {
    if (one.value < personGrowth::kUnappraised) one.value = aptitudeForElement(one.value, 20);
  }
}

// The client takes the aptitudes from the reply. `avg_num` only chooses the appraiser's words:
// their average on the scale of the reactions, since the aptitudes begin where that ends. 0 tells
// that it was done before.
WS_WH_JianDingRC appraiseElements(Call& c) {
  WS_WH_JianDingRC reply;
  M_PData& person = c.player();
  if (!person.m_oWH_D->m_oZZ_Dic.empty()) return reply;
  const TownTerms& terms = townTerms();
  const int lowest = aptitudeForElement(person.m_uX_ZhiZi, terms.lowestAptitudeGain);
  const int highest = aptitudeForElement(person.m_uX_ZhiZi, terms.highestAptitudeGain);
  double aboveLowest = 0;
  for (const Text& element : WuXingData::GI()->getWH_List()) {
    const int percent = chance::next(terms.lowestAptitudeGain, terms.highestAptitudeGain + 1);
    const int aptitude = aptitudeForElement(person.m_uX_ZhiZi, percent);
    person.m_oWH_D->m_oZZ_Dic.set(element, aptitude);
    aboveLowest += aptitude - lowest;
  }
  reply.m_oDicZZ = person.m_oWH_D->m_oZZ_Dic;
  const double share = aboveLowest / reply.m_oDicZZ.count() / std::max(highest - lowest, 1);
  reply.avg_num = toInt(std::lerp(terms.weakestReaction, terms.strongestReaction, share)) +
                  person.m_uX_ZhiZi / 8;
  c.report("鉴定五行");
  return reply;
}

const Feature kTown("town", [] {
  on(kFreeFS_JueDouXuKe, payAtTheWall);
  on(kFreeFS_GetTX_T, countSearchesLeft);
  on(kFreeFS_TanXunLS, searchThreeRealms);
  on(kFreeFS_CanWuJS, studySwordWall);
  on(kWH_JianDing, appraiseElements);
  hooks::afterSaveLoaded.add(mendAppraisal);
  hooks::beforeSuccession.add([](Seat& seat) { seat.player().m_oWH_D->m_oZZ_Dic.clear(); });
});

}  // namespace
}  // namespace server
