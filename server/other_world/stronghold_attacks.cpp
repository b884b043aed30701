// Who defends a place, the fight for it, and what a win changes; the fight against 法尊.
#include "activities/rules/descendant_rules.h"
#include "base/number.h"
#include "base/type_of.h"
#include "core/json.h"
#include "net/protocol/city_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/battle/stage_fighter.h"
#include "server/battle/versus.h"
#include "server/other_world/strongholds.h"
#include "server/world/nodes.h"

namespace server::strongholds {

// What the end of the fight has to know.
struct Assault : Record {
  // assaultOn writes these into the fight's data as JSON, and bookAssault reads them back when the
  // fight ends. The loser is not among them: bookAssault works him out from the place as it stands
  // at that moment.
  int room = 0, attacker = 0;
  Text cell;
  bool isSiege = false;
  FIELDS(Assault, room, attacker, cell, isSiege)
};

// Beside the descendant's save, so it ends with it.
struct ResidentsGrudge : Record {
  // attackPlace sets this before the fight starts, so a lost attack on a resident counts as well.
  // Once it is set, the residents no longer spare this player's living seat when they choose their
  // targets.
  bool isProvoked = false;
  FIELDS(ResidentsGrudge, isProvoked)
};

namespace {

constexpr const char* kAssaultOutcome = "stronghold";
constexpr const char* kLawgiver = "法尊";
constexpr const char* kLawgiverFightNode = "21020";
constexpr const char* kNoSiege = "只有占着敌方的家族据点，才能围攻它的主人。";

// 0 for the locals.
int defenderOf(const Place& place, bool isSiege) { return isSiege ? place.founder : place.holder; }

List<Text> partyNames(Seat& leader) {
  List<Text> names = New;
  for (const Ptr<PDDuiWuData>& member : leader.player().getAryDW()) names.add(member->n);
  return names;
}

// The members posted at a place who fill up the holder's party.
List<Text> garrisonOf(Seat& holder, const Place& place) {
  const List<Text> party = partyNames(holder);
  List<Text> posted = New;
  // A resident brings only his party, so he is answered before his save is searched for a faction.
  if (holder.isResident()) return posted;
  for (const auto& [name, cell] : holder.save().m_dicShiLiD[holder.nick()]->dicPD_Name) {
    // The 1 is the holder himself. If the limit were 6 and his party had 3 members, two posted
    // members would join and the rest would stay out of the fight.
    if (1 + party.count() + posted.count() >= strongholdRules::kMostDefenders) break;
    // Someone already in the party must not be counted twice, and a posting may name a person whom
    // the holder's save no longer has.
    if (cell == place.cell && !party.has(name) && holder.save().m_dicPD_SD.has(name)) {
      posted.add(name);
    }
  }
  return posted;
}

// A member bears his leader's name too: the attacker may have a man of the same name.
Dic<Text, Ptr<M_PData>> shownDefenders(const Place& place, bool isSiege) {
  // In a siege the leader is the founder, not the holder, and members posted at the place don't
  // count. The keys are the names the client sees: listDefenders sends them, and showDefender
  // looks a person up by the same key, so both must build them here.
  const int account = defenderOf(place, isSiege);
  Seat leader(account, saveOf(account));
  List<Text> members = partyNames(leader);
  if (!isSiege) members.addAll(garrisonOf(leader, place));
  Dic<Text, Ptr<M_PData>> shown = {{leader.nick(), leader.save().m_oPlayer}};
  for (const Text& name : members) {
    const Ptr<M_PData> person = ManagePerson::GI()->getPDByName(name, true, false, true);
    if (person) shown.set(leader.nick() + "的" + name, person);
  }
  return shown;
}

Place placeToInspect(Call& c, const Text& cell, bool isSiege) {
  const Place place = placeAt(rooms::needMember(c).room, cell);
  // Only the one who holds another's living seat may look at a siege line-up. This also means that
  // the holder is not 0 when listDefenders is asked about a siege.
  if (isSiege && (!place.isLivingSeat() || place.holder != c.id() || place.founder == c.id())) {
    refuse(kNoSiege);
  }
  return place;
}

WS_FreeGetB_GetDefendRC listDefenders(Call& c, const Text& cell, bool isSiege) {
  const Place place = placeToInspect(c, cell, isSiege);
  WS_FreeGetB_GetDefendRC reply;
  reply.def = place.holder == 0 ? strongholdRules::localDefendersOf(place.site().city->name)
                                : shownDefenders(place, isSiege).keys();
  return reply;
}

WS_FreeGetB_GetPD_RC showDefender(Call& c, const WS_FreeGetB_GetPD_C& ask) {
  const bool isSiege = ask.type == strongholdRules::kSiegeLineUp;
  const Place place = placeToInspect(c, ask.pos, isSiege);
  Ptr<M_PData> person;
  // The names sent for a held place are the keys of shownDefenders. At a free place only the name
  // of the locals is accepted, and whatever finds no person ends in the refusal below.
  if (place.holder != 0 && ask.n) person = shownDefenders(place, isSiege).get(ask.n);
  else if (ask.n == strongholdRules::kLocals) person = ManagePerson::GI()->getPDByName(ask.n);
  if (!person) refuse("此人已经不在这里驻守。");
  WS_FreeGetB_GetPD_RC reply;
  reply.name = ask.n;
  reply.x = toInt(person->m_uXiuZhenExp);
  reply.b = toInt(person->m_uBodyExp);
  reply.x_zz = toInt(person->m_uX_ZhiZi);
  reply.b_zz = toInt(person->m_uB_ZhiZi);
  reply.m = toInt(person->m_uTongQian);
  reply.zy = person->m_uLiChang;
  return reply;
}

WS_FreeB_PaiQianRC postMember(Call& c, const WS_FreeB_PaiQianC& ask) {
  const rooms::Member he = needMemberInGame(c);
  ShiLiData& faction = *c.save().m_dicShiLiD[c.nick()];
  if (!ask.n || !faction.dicPD_Name.has(ask.n)) refuse("此人不在你的势力里。");
  if (placeAt(he.room, ask.to).holder != c.id()) refuse("只能派遣到自己的据点。");
  // Setting the name again replaces the old cell, so a member guards one place at a time.
  // garrisonOf compares this cell with the one attacked.
  faction.dicPD_Name.set(ask.n, ask.to);
  WS_FreeB_PaiQianRC reply;
  reply.n = ask.n;
  reply.to = ask.to;
  return reply;
}

WS_BattleAtkCityRC attackPlace(Call& c, const WS_BattleAtkCityC& ask) {
  WS_BattleAtkCityRC reply;
  const bool isSiege = ask.type == strongholdRules::kSiege;
  if (!isSiege && ask.type != strongholdRules::kAttack) refuse(kBadRequest);
  const rooms::Member he = needMemberInGame(c);
  // He asks again when the answer was lost: he gets the fight that he has paid for.
  if (const Ptr<MB_RecData> running = fights::runningRecord(c)) {
    reply.recData = G_Fun::getObToJosn(running);
    return reply;
  }
  if (c.position().part != rooms::kFamilySeat) refuse("请先离开历练。");
  const Place place = placeAt(he.room, ask.pos);
  // Front has the last word on reach, sides and truce. The action points are taken only after it
  // has no objection, so a refused attack costs nothing.
  if (const Text why = Front(he).objection(place, isSiege)) refuse(why);
  c.takeActionPoints(strongholdRules::kAttackPoints);
  const int defender = defenderOf(place, isSiege);
  if (defender != 0 && Account(defender).isResident()) {
    c.record<ResidentsGrudge>().isProvoked = true;
  }
  reply.recData = G_Fun::getObToJosn(fights::start(assaultOn(c, place, isSiege)));
  return reply;
}

// He may be in the upper world, and has a day to win his seat back.
void tellAncestor(const Account& loser, const ChatRC_One4AtkCity& news) {
  if (news.isPreEnd) {
    chat::postTo(loser,
                 {.text = format("【{0}】攻下了你在下界的家族据点。一天一夜之内只有你能去夺，"
                                 "过后就要围攻你了。",
                                 news.n)});
  } else if (news.isEnd) {
    chat::postTo(loser, {.text = format("【{0}】结束了你在下界的这一局。攒下的积分，"
                                        "等七天到头照领。",
                                        news.n)});
  }
}

void announceWin(const Assault& assault, int loser, ChatRC_One4AtkCity news) {
  news.n = Account(assault.attacker).nick();
  news.pd_id = assault.attacker;
  news.pos = assault.cell;
  news.def_pd_id = loser;
  if (loser != 0) news.o_n = Account(loser).nick();
  const chat::Line line{.kind = ChatRC_OneEnum::AtkCity,
                        .text = G_Fun::getObToJosn(news),
                        .camp = rooms::member(assault.room, assault.attacker)->camp};
  chat::post(rooms::channel(assault.room, ChatMode::SystemE), line);
  // Residents have no family channel or ancestor to tell. For a player the same line goes to the
  // family as well, and his ancestor gets a plain message.
  if (loser != 0 && !Account(loser).isResident()) {
    chat::post(rooms::familyChannel(*rooms::member(assault.room, loser)), line);
    tellAncestor(Account(loser), news);
  }
}

// A vein's stones are shared by its holder's whole camp.
void tellCampsOfVein(const Assault& assault, int loser) {
  const Site& site = sites().at(assault.cell);
  if (!site.vein) return;
  const Text winner = Account(assault.attacker).nick();
  const Text vein = format("({0},{1})的灵脉", site.x, site.y);
  rooms::tellCamp(*rooms::member(assault.room, assault.attacker),
                  format("【{0}】拿下了{1}，本阵营每天多分{2}块{3}。", winner, vein,
                         site.vein->stonesADay, stoneOf(rooms::get(assault.room), *site.vein)));
  if (loser == 0) return;
  rooms::tellCamp(*rooms::member(assault.room, loser),
                  format("{0}被【{1}】夺走了。", vein, winner));
}

void bookAssault(const fights::Ending& end) {
  const auto assault = G_Fun::getObFromJosn<Assault>(end.data);
  Account attacker(assault->attacker);
  const Text& name = sites().at(assault->cell).city->name;
  // A lost attack changes neither the place nor its truce; only the attacker's log tells of it.
  if (!end.record.isLeftWin) return attacker.log("你进攻【" + name + "】失败了。");

  // What accrued so far belongs to the old holder, so it is settled before the place changes
  // hands. The place is read afterwards because settling lowers its stock, and handOver would
  // write an older stock back.
  settleYield(rooms::get(assault->room));
  Place place = placeAt(assault->room, assault->cell);
  // Taken before handOver changes the holder. In a siege this is the founder, who lost the seat
  // earlier, while the attacker holds it already.
  const int loser = defenderOf(place, assault->isSiege);
  ChatRC_One4AtkCity news;
  news.b_id = toText(versus::keepReplay(*end.replay));
  // A seat falls only when its founder loses it, not when it passes between others.
  if (place.isLivingSeat() && loser == place.founder) {
    // hasFallen still tells of earlier losses here. At the first loss it is false: isEnd is false,
    // isPreEnd true, and a truce starts. If the founder retakes the seat and loses it again, or
    // loses a siege, it is true and his game ends.
    news.isEnd = place.isEnded = place.hasFallen;
    news.isPreEnd = !place.hasFallen;
    place.hasFallen = true;
    place.truceStart = now();
  }
  handOver(place, attacker.id());
  // The seat has been stored as ended and in the winner's hands, so dissolve leaves it there and
  // frees only what else the loser holds. Then his game in the room is closed.
  if (news.isEnd) {
    const rooms::Member fallen = *rooms::member(assault->room, loser);
    dissolve(fallen);
    rooms::endGame(fallen);
  }
  // This and tellCampsOfVein look the loser up in the room again, so endGame has to leave his
  // member row in place.
  announceWin(*assault, loser, news);
  tellCampsOfVein(*assault, loser);
  attacker.log(assault->isSiege ? "围攻得手，【" + Account(loser).nick() + "】的这一局结束了。"
                                : "你攻下了【" + name + "】。");
}

// He matches the room's realm, which his row in the person file can't.
void strengthenLawgiver(fights::Setup& setup) {
  // The hook is called for other fights too. It changes only this node's fight, when a descendant
  // fights it from his family seat; elsewhere the setup stays as it came.
  if (setup.toNode != kLawgiverFightNode || setup.left.save != rooms::kDescendant) return;
  Seat challenger(setup.left.account, rooms::kDescendant);
  if (challenger.position().part != rooms::kFamilySeat) return;
  const rooms::Member he = rooms::needMember(challenger);
  // Refusing here stops the fight before it starts, since a win could no longer change his camp:
  // leaveCamp does nothing for a player whose game is over or who is independent already.
  if (!he.isInGame()) refuse("你游戏已经结束。");
  if (he.camp == rooms::kIndependent) refuse("你已经是独立阵营了。");
  // The experience is the lower bound of the stage at which one ascends from the room's realm. The
  // fighter made from it is then scaled by the table's strength and replaces the whole right side.
  const double experience = descendantRules::stageOfAscension(rooms::get(he.room).realm)->from;
  const Ptr<BattleRoleData> lawgiver =
      makeStageFighter({.name = kLawgiver, .experience = experience});
  scaleFighter(*lawgiver, mapNumbers().lawgiverStrength);
  setup.right.fighters = {lawgiver};
}

void leaveCamp(Seat& seat, const NodeReward&) {
  const std::optional<rooms::Member> he = rooms::memberOf(seat);
  if (!he || !he->isInGame() || he->camp == rooms::kIndependent) return;
  // shareVein divides stones by the camps of the moment, so the time up to now must be settled
  // under the old camp.
  settleYield(rooms::get(he->room));
  rooms::setCamp(*he, rooms::kIndependent);
  ChatRC_One4YJ_DL news;
  news.n = seat.nick();
  // he is a copy read before setCamp, so this is still the camp that was left.
  news.o_zy = he->camp;
  chat::post(rooms::channel(he->room, ChatMode::World),
             {.kind = ChatRC_OneEnum::YJ_DL, .text = G_Fun::getObToJosn(news)});
}

const Feature kStrongholdAttacks("stronghold attacks", [] {
  on(kFreeGetB_GetDefend,
     [](Call& c, const WS_FreeGetB_GetDefendC& ask) { return listDefenders(c, ask.pos, false); });
  on(kFreeGetB_WeiGongGetDef, [](Call& c, const WS_FreeGetB_WeiGongGetDefC& ask) {
    return listDefenders(c, ask.pos, true);
  });
  on(kFreeGetB_GetPD, showDefender);
  on(kFreeB_PaiQian, postMember);
  on(kBattleAtkCity, attackPlace);
  fights::onEnd(kAssaultOutcome, bookAssault);
  hooks::beforeFight.add(strengthenLawgiver);
  onNodeWord("异界_立场独立", leaveCamp);
});

}  // namespace

Front::Front(const rooms::Member& attacker)
    : attacker_(attacker), places_(placesOf(attacker.room)) {
  // The camps and places must be filled before cellsInReach runs, because its callback asks
  // isOwnSide about the holders of cells.
  for (const rooms::Member& one : rooms::members(attacker.room)) camps_[one.account] = one.camp;
  inReach_ = strongholdRules::cellsInReach(attacker.seat, [this](const Text& cell) {
    const auto place = places_.find(cell);
    return place != places_.end() && isOwnSide(place->second.holder);
  });
}

bool Front::isOwnSide(int account) const {
  // A free place has holder 0, which is no member's account, so it is on nobody's side and may be
  // attacked. The attacker's own account is compared first, so his places count as his whatever
  // areAllied says of his camp.
  const auto camp = camps_.find(account);
  return account == attacker_.account ||
         (camp != camps_.end() && strongholdRules::areAllied(camp->second, attacker_.camp));
}

Text Front::objection(const Place& place, bool isSiege) const {
  if (!inReach_.contains(place.cell)) return "该据点无法连接到你的家族据点。";
  if (isSiege) {
    // A siege is aimed at the founder from inside his own seat: the attacker must hold it, it must
    // be living, and the founder must not be on his side.
    const bool holdsSeat = place.isLivingSeat() && place.holder == attacker_.account;
    if (!holdsSeat || isOwnSide(place.founder)) return kNoSiege;
  } else if (isOwnSide(place.holder)) {
    return "不能进攻己方的据点。";
  }
  // The founder is exempt and may try to retake his seat during the truce. The holder is not, so
  // he can't begin a siege before it ends.
  if (place.isLivingSeat() && place.founder != attacker_.account && now() < place.truceEnd()) {
    // Rounded up, so that the last seconds don't show as 0 minutes: 3601 seconds left give 61
    // minutes, shown as 1 hour and 1 minute.
    const int minutes = (place.truceEnd() - now() + kMinute - 1) / kMinute;
    return format("此地正在免战，还剩{0}小时{1}分。", minutes / 60, minutes % 60);
  }
  return "";
}

fights::Side defendersOf(Seat& attacker, const Place& place, bool isSiege) {
  fights::Side side;
  // Has to agree with shownDefenders, or the player would meet others than he was shown: the
  // founder's party alone in a siege, otherwise the holder's party and garrison, and the locals
  // for 0.
  if (const int account = defenderOf(place, isSiege)) {
    Seat leader(account, saveOf(account));
    side = fights::storedTeamOf(leader);
    if (!isSiege)
      side.fighters.addAll(fights::personsOf(leader, garrisonOf(leader, place)).fighters);
  } else {
    side = fights::personsOf(attacker, strongholdRules::localDefendersOf(place.site().city->name));
  }
  side.shield = strongholdRules::kDefenceShield;
  return side;
}

fights::Setup assaultOn(Seat& attacker, const Place& place, bool isSiege) {
  Assault assault;
  assault.room = place.room;
  assault.attacker = attacker.id();
  assault.cell = place.cell;
  assault.isSiege = isSiege;
  return {
      .left = attacker.isResident() ? fights::storedTeamOf(attacker) : fights::partyOf(attacker),
      .right = defendersOf(attacker, place, isSiege),
      .outcome = kAssaultOutcome,
      .data = G_Fun::getObToJosn(assault),
      .isBookedAtOnce = true};
}

bool hasProvokedResidents(Account player) {
  return Seat(player.id(), rooms::kDescendant).record<ResidentsGrudge>().isProvoked;
}

}  // namespace server::strongholds
