// The subordinates of a cave abode: their coming, their posts and their leaving.
#include "base/type_of.h"
#include "core/random.h"
#include "faction/rules/abode_tables.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/state_messages.h"
#include "server/abode/abode_state.h"
#include "server/persons/companion_goods.h"
#include "server/persons/family.h"
#include "server/persons/party.h"

namespace server::abode {
namespace {

// The upper end of chance::next is exclusive, so the 1 makes the range include both ends: [3, 5]
// draws 3, 4 or 5.
int drawBetween(const List<int>& range) { return chance::next(range[0], range[1] + 1); }

// `preE` keeps a person counted while `e` has another value. He still takes up room, can be
// dismissed and is buried, but postPerson asks for `e` alone.
bool livesInAbode(const PD_SD& person) {
  return person.e == PD_SD_E::PD_SL || person.preE == PD_SD_E::PD_SL;
}

Ptr<PD_SD> subordinate(Seat& seat, const Text& name) {
  const Ptr<PD_SD> person = name ? seat.save().m_dicPD_SD.get(name) : nullptr;
  if (!person || !livesInAbode(*person)) refuse("领地里没有这个人。");
  return person;
}

// A post is written down twice, in the abode's dic_pd and on the person, and both must be cleared
// together. Nothing is pushed here; that is left to the caller.
void endPost(DB_Free4MapRes& res, PD_SD& person) {
  if (person.sl_building) res.dic_pd.remove(person.sl_building);
  person.sl_building = Text();
}

// The abode is passed in because buryTheDead calls this in the middle of a settlement, where
// abodeOf would start another. Without an abode there is no post to end. His goods and his place
// in the party are dealt with by name, so that comes before he leaves the save.
void dropPerson(Seat& seat, Abode* abode, const Ptr<PD_SD>& person) {
  if (abode) endPost(*abode->res, *person);
  for (const Ptr<GoodsInfoData>& worn : person->m_dicGoods.values()) {
    companionGoods::takeOff(seat, person->n, worn->bagKey());
  }
  party::dismiss(seat, person->n);
  seat.save().m_dicPD_SD.remove(person->n);
  for (const auto& [name, faction] : seat.save().m_dicShiLiD) faction->dicPD_Name.remove(person->n);
  WS_FreePD_SD_FlushRC push;
  push.remove_sd = {person->n};
  push.isUnFlushMap = true;
  seat.push(kFreePD_SD_Flush, push);
}

WS_SLM_FeiPeiPD_RC postPerson(Call& c, const WS_SLM_FeiPeiPD_C& ask) {
  WS_SLM_FeiPeiPD_RC reply;
  reply.res = abodeOf(c).res;
  const Ptr<PD_SD> person = subordinate(c, ask.pd_n);
  if (person->e != PD_SD_E::PD_SL) refuse("此人眼下不在领地。");
  const Ptr<GenerateMapOne> kind = ask.to_build ? GenerateMap::GI().getD(ask.to_build) : nullptr;
  if (!kind || !kind->is_fei_pei) refuse("这座建筑用不着人管。");

  // His old post ends before the loop. If he already holds this very building, the loop no longer
  // finds him, and he is pushed only once, with his new posting. Whoever else held it is cleared
  // and pushed, so the building ends up with one person.
  endPost(*reply.res, *person);
  for (const Ptr<PD_SD>& replaced : c.save().m_dicPD_SD.values()) {
    if (replaced->sl_building != kind->tag) continue;
    endPost(*reply.res, *replaced);
    companionGoods::pushPerson(c, replaced);
  }
  const Ptr<DB_Free4PD> posting = New;
  posting->pd_name = person->n;
  posting->add_v = DB_Free4MapRes::getPD_EffectV(kind->tag, *person->m_o_SL_D).addV;
  reply.res->dic_pd.need(kind->tag).set(person->n, posting);
  person->sl_building = kind->tag;
  companionGoods::pushPerson(c, person);
  return reply;
}

void dismissPerson(Call& c, const WS_SLM_PD_LeftC& ask) {
  Abode& abode = abodeOf(c);
  const Ptr<PD_SD> person = subordinate(c, ask.n);
  dropPerson(c, &abode, person);
}

// The client adds him to the faction by itself.
void callToFaction(Call& c, const WS_SLM_PD_JoinC& ask) {
  if (c.kind() != SaveDataE::YueKa_Son) refuse("这件事，到了异界才办得成。");
  Abode& abode = abodeOf(c);
  const Ptr<PD_SD> person = subordinate(c, ask.n);
  // Joining can still be refused, so it comes before his post is ended. Unlike a dismissed person,
  // he isn't removed from the save here.
  if (!ManageSave::GI()->AddShiLiPD(person->n, c.player().getName())) refuse("此人已在势力中。");
  endPost(*abode.res, *person);
  companionGoods::pushPerson(c, person);
}

const Feature kAbodePeople("abode people", [] {
  on(kSLM_FeiPeiPD, postPerson);
  on(kSLM_PD_Left, dismissPerson);
  on(kSLM_PD_Join, callToFaction);
  on(kGetNowT, {.needs = Needs::Account}, [](Call&) {
    WS_GetNowT_RC reply;
    reply.nowT = now();
    return reply;
  });

  // `server subordinate 名字` lets somebody move in.
  onTestOrder("subordinate", [](Account& account, const Text& name) {
    Seat seat(account.id(), account.currentSave().value_or(SaveDataE::YueKa_FS));
    const Ptr<PD_SD> person = New;
    person->n = name;
    person->m_body = person->m_uXiuZhen = 100;
    addPerson(seat, person);
    return Text();
  });
});

}  // namespace

Ptr<PD_SL_D> abilitiesFor(const Text& name, std::optional<int> age) {
  const AbodeNumbers& table = abodeNumbers();
  const Ptr<KnownPerson> known = table.persons.get(name);
  const Ptr<PD_SL_D> values = New;
  values->za_wu = known ? known->za_wu : drawBetween(table.ability);
  values->ls = known ? known->ls : drawBetween(table.ability);
  values->zongmen = known ? known->zongmen : drawBetween(table.ability);
  values->research = known ? known->research : drawBetween(table.ability);
  // The caller's age wins over the row, even an age of 0, since only a missing one is replaced.
  // The years left are drawn for known persons too: aged 20 with 30 drawn, he was born 20 years
  // ago and dies 30 years from now.
  if (!age) age = known ? known->age : drawBetween(table.age);
  values->birthT = now() - *age * PD_SL_D::getYearT();
  values->shou_ming = now() + drawBetween(table.yearsLeft) * PD_SL_D::getYearT();
  return values;
}

void needRoom(Seat& seat) {
  existingAbodeOf(seat);  // the dead make room
  int living = 0;
  for (const auto& [name, person] : seat.save().m_dicPD_SD) living += livesInAbode(*person);
  const int most = abodeNumbers().mostInvited;
  if (living >= most) refuse(format("领地最多只能有{0}名下属。", most));
}

void addPerson(Seat& seat, const Ptr<PD_SD>& person) {
  // This founds the abode if need be and refuses on a trial's own save, so it must come before the
  // person is changed.
  abodeOf(seat);
  person->e = PD_SD_E::PD_SL;
  if (person->m_o_SL_D->shou_ming == 0) person->m_o_SL_D = abilitiesFor(person->n);
  seat.save().m_dicPD_SD.set(person->n, person);
  companionGoods::pushPerson(seat, person);
}

void removePerson(Seat& seat, const Text& name) {
  // Settling comes before the lookup, because it may bury this very person; then nothing is left
  // to do.
  Abode* abode = existingAbodeOf(seat);
  if (const Ptr<PD_SD> person = seat.save().m_dicPD_SD.get(name)) dropPerson(seat, abode, person);
}

void buryTheDead(Seat& seat, Abode& abode, int time) {
  for (const Ptr<PD_SD>& person : seat.save().m_dicPD_SD.values()) {
    const int end = person->m_o_SL_D->shou_ming;
    // A lifespan of 0 means none has been set, so he is passed over. A life that ends exactly at
    // `time` is over.
    if (end == 0 || end > time || !livesInAbode(*person)) continue;
    dropPerson(seat, &abode, person);
    abode.report->list_dead_pd.add(person->n);
    family::tellOfDeath(seat, *person);
  }
}

}  // namespace server::abode
