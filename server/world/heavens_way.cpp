// The heaven's way: an art, chosen from a drawn offer, is learnt by solving a puzzle.
#include <algorithm>
#include <utility>

#include "base/type_of.h"
#include "core/random.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/puzzle_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/goods/bag.h"
#include "server/world/puzzles.h"

namespace server {
namespace {

struct HeavensWayNumbers : Record {
  int winsPerDay = 0, artsOffered = 0;
  int redrawJade = 0;      // rises by this with each redraw of a day
  int oneKeyJade = 0;      // times the round
  int fragments = 0;       // in place of an art that he knows
  List<int> gradeWeights;  // of one art, by `br_lv`
  FIELDS(HeavensWayNumbers, winsPerDay, artsOffered, redrawJade, oneKeyJade, fragments,
         gradeWeights)
};

struct HeavensWay : Record {
  int realm = 0;  // 0: his own
  List<Text> offer = New;
  bool hasChosenFromOffer = false;
  Text art;
  Text level;  // the running one
  FIELDS(HeavensWay, realm, offer, hasChosenFromOffer, art, level)
};

const HeavensWayNumbers& wayNumbers() { return numbers<HeavensWayNumbers>("heavens_way"); }

HeavensWay& wayOf(Call& c) {
  bag::needAncestor(c);
  return c.record<HeavensWay>();
}

Limit wayWins(Call& c) { return c.dailyOfSave("heaven's way wins"); }
Limit wayRedraws(Call& c) { return c.dailyOfSave("heaven's way redraws"); }
int wayRound(Call& c) { return std::min(wayWins(c).used() + 1, wayNumbers().winsPerDay); }
int wayRedrawPrice(Call& c) { return wayNumbers().redrawJade * (wayRedraws(c).used() + 1); }
int wayOneKeyPrice(Call& c) { return wayNumbers().oneKeyJade * wayRound(c); }

// Before the first tribulation the better track counts; after it, the cap that he has opened.
int wayRealmReached(const M_PData& person) {
  constexpr int kLastRealmWithoutTribulation = 2;
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  if (person.m_uJJ_Idx > 0) return realms.getCanToJJ(person.m_uJJ_Idx, false, true)->JJ_Idx;
  return std::min(kLastRealmWithoutTribulation,
                  std::max(realms.realmOf(person, JJEnum::炼体)->JJ_Idx,
                           realms.realmOf(person, JJEnum::修真)->JJ_Idx));
}

int wayRealm(Call& c) {
  const int chosen = wayOf(c).realm;
  return chosen > 0 ? chosen : wayRealmReached(c.player());
}

// The graded arts of a realm, and those of its plain ones that also drop elsewhere.
List<Ptr<WS_TD_GetListAllOne>> wayArtsOf(int realm) {
  List<Ptr<WS_TD_GetListAllOne>> arts = New;
  for (const auto& [name, art] : ManageWuGong::GI()->oWuGongDataList->name_data) {
    const Ptr<explainsData> book = ME::ManageExplains::GI()->getExplainByName(name);
    if (!book || book->JJ_Idx != realm || book->un_learn) continue;
    if (art->br_lv == 0 && book->bigJJ.count() == 0) continue;
    const Ptr<WS_TD_GetListAllOne> one = New;
    one->name = name;
    one->weight = wayNumbers().gradeWeights[art->br_lv];
    arts.add(one);
  }
  return arts;
}

void drawWayOffer(Call& c) {
  HeavensWay& way = wayOf(c);
  way.offer = New;
  way.hasChosenFromOffer = false;
  const auto arts = wayArtsOf(wayRealm(c));
  int sum = 0;
  for (const auto& art : arts) sum += art->weight;
  while (sum > 0 && way.offer.count() < wayNumbers().artsOffered) {
    int index = 0;
    for (int roll = chance::next(0, sum); roll >= arts[index]->weight; ++index) {
      roll -= arts[index]->weight;
    }
    way.offer.add(arts[index]->name);
    sum -= std::exchange(arts[index]->weight, 0);
  }
}

const List<Text>& wayOfferOfToday(Call& c) {
  Limit drawn = c.dailyOfSave("heaven's way offer");
  if (drawn.used() == 0 || wayOf(c).offer.count() == 0) {
    drawn.add();
    drawWayOffer(c);
  }
  return wayOf(c).offer;
}

void needWayOpen(Call& c) {
  if (wayOf(c).art.empty()) refuse("请先选择要参悟的功法。");
  if (wayWins(c).left(wayNumbers().winsPerDay) == 0)
    refuse("今日的天道已经参悟完了，零点以后再来。");
}

WS_TD_GetRC describeWay(Call& c, const WS_TD_GetC& ask) {
  HeavensWay& way = wayOf(c);
  if (ask.isStart) {
    needWayOpen(c);
    if (way.level.empty()) way.level = puzzles::draw(wayRound(c));
  }
  WS_TD_GetRC reply;
  if (!way.art.empty()) reply.content = way.level;
  reply.choose_reward = way.art;
  reply.round = wayRound(c);
  reply.isStart = ask.isStart;
  return reply;
}

// The push teaches the art, and also puts it into the slot of its kind.
void equipByPush(Call& c, const explainsData& book, int level) {
  c.player().learnNewWG(book.type == "武技" || book.type == "法术", book.name,
                        {.lv = level, .isAddBag = true});
  WS_FreeFlushPlayerOneWG_RC push;
  push.wg_d = c.player().getWGData(book.name);
  c.push(kFreeFlushPlayerOneWG, push);
}

// An art that he has practised keeps its slot against the new one.
void grantWayArt(Call& c, const Text& art, bool isForJade) {
  if (c.player().getWGData(art)) {
    return c.give(art + "碎片", wayNumbers().fragments, {.bound = isForJade});
  }
  ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  const Ptr<explainsData> book = catalogue.getExplainByName(art);
  const Ptr<PDWuGongData> used = c.player().GetEquipWuGong4Bag(book->type);
  const int slotOfUsed = used ? used->idx : -1;
  equipByPush(c, *book, 1);
  c.toast(format("你参悟了{0}。", art));
  if (slotOfUsed == c.player().getWGData(art)->idx && used->lsLV > 1) {
    equipByPush(c, *catalogue.getExplainByName(used->lsName), used->lsLV);
    c.log(format("你用的仍是练熟了的{0}。想用{1}，到“技能”里换功法。", used->lsName, art));
  }
  c.report("学功法", 1, art);
}

WS_TD_WinRC comprehendWay(Call& c, const WS_TD_WinC& ask) {
  needWayOpen(c);
  HeavensWay& way = wayOf(c);
  if (ask.isOneKey) c.takeJade(wayOneKeyPrice(c));
  else puzzles::needSolved(way.level, ask.moves);
  way.level = {};
  wayWins(c).add();
  grantWayArt(c, way.art, ask.isOneKey);
  c.report("天道", 1, way.art);
  WS_TD_WinRC reply;
  reply.round = wayRound(c);
  return reply;
}

void setWayRealm(Call& c, const WS_TD_SetJJ_C& ask) {
  HeavensWay& way = wayOf(c);
  if (ask.jj < 1) refuse(kBadRequest);
  if (ask.jj > wayRealmReached(c.player())) refuse("你的境界还不够。");
  c.dailyOfSave("heaven's way realm").use(1, "一天只能修改一次境界。");
  way.realm = ask.jj;
  way.offer = New;
  way.art = way.level = {};
  wayWins(c).add(-wayWins(c).used());
}

WS_TD_GetListRewardRC offerWayArts(Call& c, const WS_TD_GetListRewardC& ask) {
  WS_TD_GetListRewardRC reply;
  reply.list_name = wayOfferOfToday(c);
  if (ask.isFlush) {
    c.takeJade(wayRedrawPrice(c));
    wayRedraws(c).add();
    drawWayOffer(c);
    wayOf(c).art = {};
    reply.list_name = wayOf(c).offer;
  }
  reply.need_flush_xy = wayRedrawPrice(c);
  return reply;
}

void chooseWayArt(Call& c, const WS_TD_SetRewardC& ask) {
  if (!wayOfferOfToday(c).has(ask.name)) refuse("这本功法不在今日的天道之中。");
  HeavensWay& way = wayOf(c);
  if (way.hasChosenFromOffer) refuse("生成一次只能选择一次。");
  way.hasChosenFromOffer = true;
  way.art = ask.name;
}

const Feature kHeavensWay("heaven's way", [] {
  on(kTD_Get, describeWay);
  on(kTD_Win, comprehendWay);
  on(kTD_SetJJ, setWayRealm);
  on(kTD_GetListReward, offerWayArts);
  on(kTD_SetReward, chooseWayArt);
  on(kTD_GetListAll, [](Call& c) {
    WS_TD_GetListAllRC reply;
    reply.jj = wayRealm(c);
    reply.list_d = wayArtsOf(reply.jj);
    return reply;
  });
  on(kTD_GetOneKeyNeedXY, [](Call& c) {
    needWayOpen(c);
    WS_TD_GetOneKeyNeedXY_RC reply;
    reply.xy = wayOneKeyPrice(c);
    return reply;
  });
  // `server puzzle XXXXX/X@$.X/XXXXX` makes this the running level; "X" is a wall.
  onTestOrder("puzzle", [](Account& account, const Text& rows) {
    Seat(account.id()).record<HeavensWay>().level = rows.replace("/", "\n").replace("X", "#");
    return Text();
  });
});

}  // namespace
}  // namespace server
