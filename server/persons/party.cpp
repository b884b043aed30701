#include "server/persons/party.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/type_of.h"
#include "core/copy.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/companion_messages.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/sponsorship.h"
#include "server/persons/companion_goods.h"
#include "server/persons/cultivation.h"
#include "server/persons/residents.h"
#include "server/world/nodes.h"

namespace server::party {

struct PartyNumbers : Record {
  int friendshipToJoin = 0;
  double paceOnEachTrack = 0;      // turns that a companion trains while the player trains one
  List<Text> residentsCompanions;  // persons of the tables
  double shareOfResident = 0;      // how much of a resident's experience his companions have
  FIELDS(PartyNumbers, friendshipToJoin, paceOnEachTrack, residentsCompanions, shareOfResident)
};

struct PartyGrowth : Record {
  Dic<Text, int> bookedUntil = New;  // by member
  FIELDS(PartyGrowth, bookedUntil)
};

namespace {

constexpr int kMostSponsorshipsInATalk = 9999;

const PartyNumbers& partyNumbers() { return numbers<PartyNumbers>("party"); }

// None when he isn't in the party.
Text slotOf(Seat& seat, const Text& name) {
  for (const auto& [slot, one] : seat.player().getDW()) {
    if (name && one->n == name) return slot;
  }
  return {};
}

double& experienceOn(PD_SD& person, JJEnum track) {
  return track == JJEnum::炼体 ? person.m_body : person.m_uXiuZhen;
}

std::vector<NodePath> buttonsOnMap(Seat& seat) {
  const ManageCharacterAction& nodes = *seat.map().m_oMCA;
  return openPaths(nodes, *ExplorePosDataManage::GI()->m_oData);
}

bool isInFaction(Seat& seat, const Text& name) {
  const Ptr<ShiLiData> faction = seat.save().m_dicShiLiD.get(ManageSave::playerFaction());
  return faction && faction->dicPD_Name.has(name);
}

void checkInvitation(Call& c, const WS_FreeJoinDW_C& ask) {
  const bool isOffered = std::ranges::any_of(buttonsOnMap(c), [&](const NodePath& path) {
    const List<Text>& words = path.to->rewardName;
    return path.person == ask.n && path.to->id == ask.a_id &&
           (words.has("性格_邀请") || words.has("加入队伍"));
  });
  if (!isOffered) refuse("此人不在这里，或无意同行。");
  const int needed = partyNumbers().friendshipToJoin;
  const double friendship = ManageSave::GI()->getFriend(ask.n);
  if (friendship < needed) {
    refuse(format("好友度达到{0}才肯同行，现在是{1}。", needed, friendship));
  }
}

// Whoever has been with the player before comes back as he left.
Ptr<PD_SD> enlist(Seat& seat, const Text& name) {
  if (!seat.save().m_dicPD_SD.has(name)) {
    const Ptr<M_PData> person = ManagePerson::GI()->getPDByName(name, false);
    if (!person || person->isPlayer()) refuse(kBadRequest);
    seat.save().m_dicPD_SD.set(name, savedFormOf(person));
  }
  if (!seat.player().AddDW(-1, true, name)) refuse(kBadRequest);
  seat.record<PartyGrowth>().bookedUntil.set(name, now());
  return seat.save().m_dicPD_SD[name];
}

WS_FreeJoinDW_RC joinParty(Call& c, const WS_FreeJoinDW_C& ask) {
  if (!ask.n) refuse(kBadRequest);
  if (slotOf(c, ask.n)) refuse("队友已存在该人物");
  if (const Text why = partyRules::objectionToAnother(c.player())) refuse(why);
  if (!isInFaction(c, ask.n)) checkInvitation(c, ask);
  companionGoods::pushPerson(c, enlist(c, ask.n));
  c.report("入队", 1, ask.n);
  WS_FreeJoinDW_RC reply;
  reply.n = ask.n;
  return reply;
}

WS_FreeLeftDW_RC leaveParty(Call& c, const WS_FreeLeftDW_C& ask) {
  member(c, ask.n);
  dismiss(c, ask.n);
  WS_FreeLeftDW_RC reply;
  reply.n = ask.n;
  return reply;
}

// The client books price and gain on the reply.
WS_FreeZZDW_RC sponsorMember(Call& c, const WS_FreeZZDW_C& ask) {
  if (!isInFaction(c, ask.n)) member(c, ask.n);
  const Ptr<PD_SD> companion = companionGoods::person(c, ask.n);
  if (ask.num < 1 || ask.num > kMostSponsorshipsInATalk) refuse(kBadRequest);
  if (ask.e != JJEnum::炼体 && ask.e != JJEnum::修真) refuse(kBadRequest);
  const Sponsorship terms = Sponsorship::of(c.player(), *companion->toPD(), ask.e, ask.num);
  if (const Text why = terms.objection(c.player())) refuse(why);
  double& experience = experienceOn(*companion, ask.e);
  if (experience + terms.experience > cultivation::capOf(c.player())) {
    refuse("队友的修为上限与你相同，已经到达瓶颈。");
  }
  c.takeCopper(terms.copper, Tell::Silent);
  experience += terms.experience;
  c.report("资助", 1, ask.n);
  WS_FreeZZDW_RC reply;
  reply.n = ask.n;
  reply.e = ask.e;
  return reply;
}

// The node that takes a gift is named after the button that opens the gift list.
void findGiftNode(Call& c, const WS_FreeFB_RunOneC& ask, std::optional<NodePath>& found) {
  if (found || !ask.id.has("_结束")) return;
  for (NodePath path : buttonsOnMap(c)) {
    if (!path.to->rewardName.has("性格_赠送") || path.to->id + "_结束" != ask.id) continue;
    path.to = c.map().m_oMCA->getActionByID(ask.id, true);
    if (!path.to) return;
    c.report("赠礼", 1, path.person);
    found = path;
    return;
  }
}

// Trains one track for so many turns, up to the player's cap; returns the gain.
double trainMember(Seat& seat, PD_SD& saved, const Text& kind, double turns) {
  const Ptr<M_PData> person = saved.toPD(seat.save().m_oPlayer);
  double& experience = experienceOn(saved, cultivation::trackOf(kind));
  const double room = cultivation::capOf(seat.player()) - experience;
  if (turns <= 0 || room <= 0 || !person->GetEquipWuGong4Bag(kind)) return 0;
  const cultivation::Effort effort = {
      .turns = turns, .rate = worldRateOf(seat), .usesPills = false, .most = room};
  const double gain = cultivation::yieldOf(*person, kind, effort).gain;
  experience += gain;
  return gain;
}

void growParty(Call& c, WS_FreeGetPD_BaseRC& reply) {
  if (c.kind() == SaveDataE::Free_JuQing) return;
  for (const Ptr<PDDuiWuData>& one : c.player().getAryDW()) {
    const Ptr<PD_SD> saved = one->n ? c.save().m_dicPD_SD.get(one->n) : nullptr;
    if (!saved) continue;
    const int since = std::exchange(c.record<PartyGrowth>().bookedUntil.need(one->n), now());
    const double seconds = since == 0 ? 0 : now() - since;
    const double turns = seconds / cultivation::kSecondsOfATurn * partyNumbers().paceOnEachTrack;
    const double body = trainMember(c, *saved, "内功", turns);
    const double mind = trainMember(c, *saved, "心法", turns);
    reply.list_dw_sd.add(make<PD_SD_B_One>(one->n, saved->m_body, saved->m_uXiuZhen, body, mind));
  }
}

// One companion from the second realm on, two from the third.
void giveResidentCompanions(Seat& seat, const Resident& row) {
  const PartyNumbers& table = partyNumbers();
  for (int i = 0; i < std::min(row.realm() - 1, partyRules::kMostCompanions); ++i) {
    const List<Text>& names = table.residentsCompanions;
    // Neighbours in the table get different pairs.
    const int stride = 1 + seat.id() / names.count() % (names.count() - 1);
    const Ptr<PD_SD> companion = enlist(seat, names[(seat.id() + i * stride) % names.count()]);
    companion->m_body = std::floor(seat.player().m_uBodyExp * table.shareOfResident);
    companion->m_uXiuZhen = std::floor(seat.player().m_uXiuZhenExp * table.shareOfResident);
  }
}

const Feature kParty("party", [] {
  on(kFreeJoinDW, joinParty);
  on(kFreeLeftDW, leaveParty);
  on(kFreeZZDW, sponsorMember);
  hooks::findNode.add(findGiftNode);
  hooks::describeGrowth.add(growParty);
  furnishResidents("companions", giveResidentCompanions);
});

}  // namespace

Ptr<PD_SD> member(Seat& seat, const Text& name) {
  if (!slotOf(seat, name)) refuse("队里没有这个人。");
  return companionGoods::person(seat, name);
}

void dismiss(Seat& seat, const Text& name) {
  const Text slot = slotOf(seat, name);
  if (!slot) return;
  seat.player().subDW(slot);
  seat.record<PartyGrowth>().bookedUntil.remove(name);
}

Ptr<PD_SD> savedFormOf(const Ptr<M_PData>& person) {
  const Ptr<M_PData> own = G_Fun::Copy(person);
  own->initFromData();
  if (own->m_dicPD_BagWG.empty()) own->initWG();
  const Ptr<PD_SD> saved = PD_SD::CreatePD_MPD(own);
  saved->m_oTF_D->learn_d = New;
  for (int i = 0; i < own->m_aryTF_N.count(); ++i) {
    saved->m_oTF_D->learn_d->LearnOne4LV(toText(i < 3 ? i + 1 : -1), own->m_aryTF_N[i],
                                         own->m_aryTF_LV.get(i));
  }
  saved->initWG();
  return saved;
}

}  // namespace server::party
