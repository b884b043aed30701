#include "server/persons/family.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/type_of.h"
#include "core/copy.h"
#include "core/random.h"
#include "core/tools.h"
#include "data/tou_xiang_d.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/state_messages.h"
#include "persons/rules/child_ma.h"
#include "persons/rules/manage_person.h"
#include "server/abode/abode.h"
#include "server/accounts/entry.h"
#include "server/community/chat.h"
#include "server/other_world/rooms.h"
#include "server/persons/companion_goods.h"
#include "server/trials/trials.h"

namespace server::family {

// What parents hand down.
struct InbornGifts : Record {
  int b_zz = 0, x_zz = 0, ld_zz = 0, lq_zz = 0, m = 0;  // as in `PD_SD`
  FIELDS(InbornGifts, b_zz, x_zz, ld_zz, lq_zz, m)
};

// assets/server/family.json
struct FamilyNumbers : Record {
  List<Text> wives;  // persons of the tables whom the rescue brings
  Text trial, wifeOfTrial;
  Ptr<InbornGifts> otherWives;  // those with drawn names, when the table's are used up
  int ageOfWife = 0, experienceOfWife = 0, mostWives = 0;
  int conceptionOneIn = 0, secondsOfPregnancy = 0;
  int giftSpread = 0;         // around the parents' mean
  double successionLoss = 0;  // share of both experiences
  List<Text> talents, surnames, namesOfWives, namesOfSons;
  FIELDS(FamilyNumbers, wives, trial, wifeOfTrial, otherWives, ageOfWife, experienceOfWife,
         mostWives, conceptionOneIn, secondsOfPregnancy, giftSpread, successionLoss, talents,
         surnames, namesOfWives, namesOfSons)
};

struct FamilyHistory : Record {
  List<Text> married = New;                   // every wife that this save has had
  Dic<Text, Ptr<InbornGifts>> fathers = New;  // of the unborn, by their mothers
  Dic<Text, int> birthdays = New;             // a child's age at his last one, by his birth name
  FIELDS(FamilyHistory, married, fathers, birthdays)
};

namespace {

constexpr const char* kFamilyJob = "family";

const FamilyNumbers& familyNumbers() { return numbers<FamilyNumbers>("family"); }

const Text& drawnFrom(const List<Text>& names) { return names[chance::next(0, names.count())]; }

List<Ptr<PD_SD>> personsOfKind(Seat& seat, PD_SD_E kind) {
  List<Ptr<PD_SD>> persons = seat.save().m_dicPD_SD.values();
  persons.removeIf([kind](const Ptr<PD_SD>& one) { return one->e != kind; });
  return persons;
}

Ptr<PD_SD> personNamed(Seat& seat, const Text& name) {
  return name ? seat.save().m_dicPD_SD.get(name) : nullptr;
}

Ptr<PD_SD> needPerson(Seat& seat, const Text& name, PD_SD_E kind) {
  const Ptr<PD_SD> person = personNamed(seat, name);
  if (!person || person->e != kind) refuse("你家里没有这个人。");
  return person;
}

bool isSon(const PD_SD& person) {
  return person.e == PD_SD_E::PD_Son || person.preE == PD_SD_E::PD_Son;
}

// The map is rebuilt only where the family stands on it.
void pushWithMap(Seat& seat, const Ptr<PD_SD>& person) {
  WS_FreePD_SD_FlushRC push;
  push.l_sd = {person};
  const int part = seat.position().part;
  push.isUnFlushMap = part != kUpperWorld && part != rooms::kFamilySeat;
  seat.push(kFreePD_SD_Flush, push);
}

void tellFamilyNews(Seat& seat, const Text& text) {
  const chat::Line line{.kind = ChatRC_OneEnum::JiaZu, .text = text};
  if (seat.kind() != rooms::kDescendant) return chat::postTo(seat, line, ChatMode::JiaZu);
  if (const auto member = rooms::memberOf(seat)) chat::post(rooms::familyChannel(*member), line);
}

// A name from the lists that nobody bears. After many tries it gets a number.
Text drawFreeName(Seat& seat, const List<Text>& surnames, const List<Text>& givenNames) {
  constexpr int kPlainTries = 100;
  const FamilyHistory& history = seat.record<FamilyHistory>();
  for (int tries = 1;; ++tries) {
    Text name = drawnFrom(surnames);
    name += drawnFrom(givenNames);
    if (tries > kPlainTries) name += toText(tries - kPlainTries);
    const bool isKnown = history.married.has(name) || history.birthdays.has(name);
    if (!isKnown && !personNamed(seat, name) && !isNameTaken(name)) return name;
  }
}

Ptr<PD_SD> newFamilyMember(const Text& name, PD_SD_E kind, const InbornGifts& gifts) {
  const Ptr<M_PData> pd = New;
  pd->setName(name);
  pd->learnFirstArts();
  const Ptr<PD_SD> person = PD_SD::CreatePD_MPD(pd);
  person->initWG();
  person->e = kind;
  person->b_zz = gifts.b_zz;
  person->x_zz = gifts.x_zz;
  person->ld_zz = gifts.ld_zz;
  person->lq_zz = gifts.lq_zz;
  person->m = gifts.m;
  person->nowSD_HP = person->nowSD_MP = -1;
  person->BirthT = now();
  return person;
}

Ptr<InbornGifts> giftsOf(const M_PData& pd) {
  const Ptr<InbornGifts> gifts = New;
  gifts->b_zz = pd.m_uB_ZhiZi;
  gifts->x_zz = pd.m_uX_ZhiZi;
  gifts->ld_zz = pd.m_oLS->ld_zz;
  gifts->lq_zz = pd.m_oLS->lq_zz;
  gifts->m = pd.GetMeiLi();
  return gifts;
}

// A wife's `BirthT` is her wedding: the client adds the years since to the age in her description.
void marry(Seat& seat, const Text& name) {
  const FamilyNumbers& table = familyNumbers();
  const Ptr<M_PData> known = ManagePerson::GI()->getPDByName(name, false);
  const Ptr<InbornGifts> gifts = known ? giftsOf(*known) : table.otherWives;
  const Ptr<PD_SD> wife = newFamilyMember(name, PD_SD_E::PD_Wife, *gifts);
  wife->isFemale = wife->isChengNian = true;
  wife->m_body = wife->m_uXiuZhen = table.experienceOfWife;
  seat.save().m_dicPD_SD.set(name, wife);
  seat.record<FamilyHistory>().married.add(name);
  pushWithMap(seat, wife);
  seat.report("成家", 1, name);
}

void marryAtEndOfTrial(Seat& seat, const Deed& deed) {
  if (deed.name != "历练") return;
  const FamilyNumbers& table = familyNumbers();
  const trials::Run* run = trials::runOf(seat);
  if (!run || run->id != table.trial || !run->isCleared) return;
  if (!seat.record<FamilyHistory>().married.has(table.wifeOfTrial)) marry(seat, table.wifeOfTrial);
}

int dueTimeOf(const PD_SD& mother) { return mother.HuaiYunT + familyNumbers().secondsOfPregnancy; }

int ageOfChild(const PD_SD& child) { return (now() - child.BirthT) / PD_SL_D::getYearT(); }

// One job for each save wakes it at the next birth or birthday.
void scheduleFamily(Seat& seat) {
  constexpr int kNever = std::numeric_limits<int>::max();
  int next = kNever;
  for (const auto& [name, person] : seat.save().m_dicPD_SD) {
    if (person->HuaiYunT != 0) next = std::min(next, dueTimeOf(*person));
    if (person->e != PD_SD_E::PD_Son) continue;
    next = std::min(next, person->BirthT + (ageOfChild(*person) + 1) * PD_SL_D::getYearT());
  }
  if (next != kNever) schedule(next, {kFamilyJob, seat.id(), toText(int(seat.kind()))});
}

InbornGifts drawGifts(const InbornGifts& father, const PD_SD& mother) {
  const auto draw = [spread = familyNumbers().giftSpread](int his, int hers) {
    const int gift = (his + hers) / 2 + chance::next(-spread, spread + 1);
    return std::clamp(gift, 1, ChildMa::kHighestGift);
  };
  InbornGifts gifts;
  gifts.b_zz = draw(father.b_zz, mother.b_zz);
  gifts.x_zz = draw(father.x_zz, mother.x_zz);
  gifts.ld_zz = draw(father.ld_zz, mother.ld_zz);
  gifts.lq_zz = draw(father.lq_zz, mother.lq_zz);
  gifts.m = draw(father.m, mother.m);
  return gifts;
}

// A son takes his mother's surname, since a nickname has none.
void giveBirth(Seat& seat, const Ptr<PD_SD>& mother) {
  const FamilyNumbers& table = familyNumbers();
  FamilyHistory& history = seat.record<FamilyHistory>();
  Ptr<InbornGifts> father = history.fathers.get(mother->n);
  if (!father) father = giftsOf(seat.player());
  history.fathers.remove(mother->n);
  mother->HuaiYunT = 0;
  pushWithMap(seat, mother);

  const Text name = drawFreeName(seat, {mother->n.sub(0, 1)}, table.namesOfSons);
  const Ptr<PD_SD> son = newFamilyMember(name, PD_SD_E::PD_Son, drawGifts(*father, *mother));
  son->borthN = name;
  son->m_body = son->m_uXiuZhen = 1;  // without any, his sheet hides his aptitudes
  son->dad = seat.player().getName();
  son->mom = mother->n;
  son->m_oTF_D->m_sTX = TouXiangD::GI()->getPD_TX_N(son->m);
  const Text talent = drawnFrom(table.talents);
  son->m_oTF_D->learn_d->LearnOne4LV("1", talent, 1);
  son->a = ChildMa::GI().drawChance(0);
  seat.save().m_dicPD_SD.set(name, son);
  history.birthdays.set(name, 0);
  pushWithMap(seat, son);
  tellFamilyNews(seat, format("{0}生下一个男孩，母子平安。孩子随母姓，取名{1}，天生“{2}”。",
                              mother->n, name, talent));
}

void moveToAbode(Seat& seat, const Ptr<PD_SD>& person, int age) {
  person->preE = person->e;
  person->m_o_SL_D = abode::abilitiesFor(person->n, age);
  abode::addPerson(seat, person);
  pushWithMap(seat, person);
}

void comeOfAge(Seat& seat, const Ptr<PD_SD>& son) {
  son->isChengNian = true;
  son->a = 0;
  moveToAbode(seat, son, ChildMa::kAgeOfHeir);
  if (seat.kind() != rooms::kDescendant) {
    return tellFamilyNews(seat,
                          format("{0}满十岁了，自己卷了铺盖，搬去洞府做事。从今天起，可以传承给他。"
                                 "他是凡人，寿数写在洞府的“管理下属”里。",
                                 son->n));
  }
  ManageSave::GI()->AddShiLiPD(son->n, seat.player().getName());
  WS_FreeFlushAddToSL_RC joined;
  joined.n = son->n;
  seat.push(kFreeFlushAddToSL, joined);
  tellFamilyNews(seat, format("{0}满十岁了，自己卷了铺盖，搬去洞府，也入了你的势力。", son->n));
}

void keepBirthday(Seat& seat, const Ptr<PD_SD>& son) {
  Dic<Text, int>& birthdays = seat.record<FamilyHistory>().birthdays;
  const int age = ageOfChild(*son);
  if (age >= ChildMa::kAgeOfHeir) {
    birthdays.remove(son->borthN);
    return comeOfAge(seat, son);
  }
  if (age == birthdays.get(son->borthN)) return;
  birthdays.set(son->borthN, age);
  if (son->a != 0) return;
  son->a = ChildMa::GI().drawChance(age);
  companionGoods::pushPerson(seat, son);
}

void runFamilyJob(const Job& job) {
  int kind = 0;
  G_Fun::readInt(job.key, kind);
  Seat seat(job.account, SaveDataE(kind));
  for (const Ptr<PD_SD>& person : seat.save().m_dicPD_SD.values()) {
    if (person->HuaiYunT != 0 && dueTimeOf(*person) <= now()) giveBirth(seat, person);
    if (person->e == PD_SD_E::PD_Son) keepBirthday(seat, person);
  }
  scheduleFamily(seat);
}

int childrenWithUnborn(Seat& seat) {
  int count = 0;
  for (const auto& [name, person] : seat.save().m_dicPD_SD) {
    count += isSon(*person) || person->HuaiYunT != 0;
  }
  return count;
}

WS_FreeJZ_TongFangRC shareRoom(Call& c, const WS_FreeJZ_TongFangC& ask) {
  const FamilyNumbers& table = familyNumbers();
  const Ptr<PD_SD> wife = needPerson(c, ask.n, PD_SD_E::PD_Wife);
  if (wife->HuaiYunT != 0) refuse("夫人已经身怀六甲了。");
  if (childrenWithUnborn(c) >= ChildMa::kMostChildren) refuse(ChildMa::kTooManyChildren);
  c.takeActionPoints(ChildMa::kPointsForANight);
  c.report("同房", 1, wife->n);
  WS_FreeJZ_TongFangRC reply;
  reply.n = wife->n;
  if (chance::next(0, table.conceptionOneIn) != 0) return reply;

  reply.hyT = wife->HuaiYunT = now();
  c.record<FamilyHistory>().fathers.set(wife->n, giftsOf(c.player()));
  companionGoods::pushPerson(c, wife);
  scheduleFamily(c);
  tellFamilyNews(c, format("{0}有喜了。再过{1}个钟头，家里就要添一个人。", wife->n,
                           table.secondsOfPregnancy / kHour));
  return reply;
}

WS_FreeJZ_HuaiYunT_RC tellDueTime(Call& c, const WS_FreeJZ_HuaiYunT_C& ask) {
  const Ptr<PD_SD> mother = personNamed(c, ask.n);
  if (!mother || mother->HuaiYunT == 0) refuse("她没有身孕。");
  WS_FreeJZ_HuaiYunT_RC reply;
  reply.n = mother->n;
  reply.t = dueTimeOf(*mother);
  return reply;
}

// The client moves the record on the reply.
WS_FreePD_Son_Set_NameRC renameSon(Call& c, const WS_FreePD_Son_Set_NameC& ask) {
  const Ptr<PD_SD> son = needPerson(c, ask.n, PD_SD_E::PD_Son);
  if (const Text why = ChildMa::objectionToRenaming(*son)) refuse(why);
  checkNickname(ask.newN);
  if (personNamed(c, ask.newN)) refuse(kNameTaken);
  ManageSave::GI()->ChangePD_SD(ask.n, ask.newN);
  WS_FreePD_Son_Set_NameRC reply;
  reply.n = ask.n;
  reply.newN = ask.newN;
  return reply;
}

WS_FreePD_Son_GeiYuRC payForChance(Call& c, const WS_FreePD_Son_GeiYuC& ask) {
  const ChildMa& children = ChildMa::GI();
  const Ptr<PD_SD> son = needPerson(c, ask.n, PD_SD_E::PD_Son);
  if (!children.actionOfChance(son->a)) refuse(ChildMa::kNoChance);
  const double price = children.priceOf(son->a, c.player());
  WS_FreePD_Son_GeiYuRC reply;
  if (c.count("灵石") < price) return reply;

  c.take("灵石", price);
  const PD_SD before = *son;
  children.RunCA(std::exchange(son->a, 0), *son);
  companionGoods::pushPerson(c, son);
  Text gains = format("{0}的炼体资质 +{1}，修真资质 +{2}，魅力 +{3}", son->n,
                      son->b_zz - before.b_zz, son->x_zz - before.x_zz, son->m - before.m);
  const double body = son->m_body - before.m_body, mind = son->m_uXiuZhen - before.m_uXiuZhen;
  if (body > 0) gains += format("，炼体经验 +{0}", body);
  if (mind > 0) gains += format("，修真经验 +{0}", mind);
  c.log(gains + "。");
  c.report("栽培", 1, son->n);
  reply.b = true;
  return reply;
}

void removeMember(Seat& seat, const PD_SD& person) {
  FamilyHistory& history = seat.record<FamilyHistory>();
  history.fathers.remove(person.n);
  if (person.borthN) history.birthdays.remove(person.borthN);
  abode::removePerson(seat, person.n);
}

WS_FreePD_Son_YinJuRC retireMember(Call& c, const WS_FreePD_Son_YinJuC& ask) {
  const Ptr<PD_SD> person = personNamed(c, ask.n);
  if (!person || (person->e != PD_SD_E::PD_Son && person->e != PD_SD_E::PD_SL)) {
    refuse("此人不能隐居。");
  }
  removeMember(c, *person);
  if (c.position().part == rooms::kFamilySeat) c.push(kFreeFlushMap, NoBody());
  WS_FreePD_Son_RemoveRC gone;
  gone.n = person->n;
  c.push(kFreePD_Son_Remove, gone);
  WS_FreePD_Son_YinJuRC reply;
  reply.b = true;
  return reply;
}

// They become persons of the cave abode. A pregnancy runs on.
void retireWives(Seat& seat) {
  for (const Ptr<PD_SD>& wife : personsOfKind(seat, PD_SD_E::PD_Wife)) {
    const int yearsMarried = (now() - wife->BirthT) / PD_SL_D::getYearT();
    moveToAbode(seat, wife, familyNumbers().ageOfWife + yearsMarried);
  }
}

void inherit(M_PData& pd, const PD_SD& heir) {
  pd.setBodyZhiZi(heir.b_zz);
  pd.m_uX_ZhiZi = heir.x_zz;
  pd.m_oLS->ld_zz = heir.ld_zz;
  pd.m_oLS->lq_zz = heir.lq_zz;
  pd.m_uMeiLi = heir.m;
  pd.m_oTF_D = G_Fun::Copy(heir.m_oTF_D);
}

WS_FreeFS_ChuanChengRC handDown(Call& c, const WS_FreeFS_ChuanChengC& ask) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse("只有上界的先祖才能传承。");
  if (c.port() != Port::Region || trials::runOf(c)) refuse("传承是大事，回到镇上再办。");
  const Ptr<PD_SD> heir = personNamed(c, ask.n);
  if (!heir || !isSon(*heir)) refuse("只能传承给子嗣。");
  if (!heir->isChengNian) refuse(format("子嗣达到{0}岁才能传承。", ChildMa::kAgeOfHeir));

  c.enter(SaveDataE::YueKa_FS);
  hooks::beforeSuccession(c);
  inherit(c.player(), *heir);
  // The player's popup counts on from ten years.
  c.save().m_oBirthT = heir->BirthT + ChildMa::kAgeOfHeir * PD_SL_D::getYearT();
  const double loss = familyNumbers().successionLoss;
  c.takeExperience(JJEnum::炼体, c.player().m_uBodyExp * loss, Tell::Silent);
  c.takeExperience(JJEnum::修真, c.player().m_uXiuZhenExp * loss, Tell::Silent);
  removeMember(c, *heir);
  WS_FreeFS_ChuanChengRC reply;
  reply.sd = c.saveText();
  return reply;
}

const Feature kFamily("family", [] {
  on(kFreeJZ_TongFang, shareRoom);
  on(kFreeJZ_HuaiYunT, tellDueTime);
  on(kFreePD_Son_Set_Name, renameSon);
  on(kFreePD_Son_GeiYu, payForChance);
  on(kFreePD_Son_YinJu, retireMember);
  on(kFreeFS_ChuanCheng, handDown);
  onJob(kFamilyJob, runFamilyJob);
  hooks::onDeed.add(marryAtEndOfTrial);
  hooks::beforeSuccession.add(retireWives);
});

}  // namespace

int wifeCount(Seat& seat) { return personsOfKind(seat, PD_SD_E::PD_Wife).count(); }

bool mayRescue(Seat& seat) {
  return seat.kind() == SaveDataE::YueKa_FS && wifeCount(seat) < familyNumbers().mostWives;
}

void rescueWife(Seat& seat) {
  const FamilyNumbers& table = familyNumbers();
  List<Text> unmet = table.wives.copy();
  unmet.removeIf([&](const Text& name) { return seat.record<FamilyHistory>().married.has(name); });
  WS_QY_EventRC rescue;
  rescue.isSuc = true;
  rescue.type = "英雄救美";
  rescue.value1 =
      unmet.empty() ? drawFreeName(seat, table.surnames, table.namesOfWives) : drawnFrom(unmet);
  marry(seat, rescue.value1);
  seat.push(kQY_Event, rescue);
}

void tellOfDeath(Seat& seat, const PD_SD& person) {
  if (!isSon(person) && person.preE != PD_SD_E::PD_Wife) return;
  const PD_SL_D& life = *person.m_o_SL_D;
  const int age = (life.shou_ming - life.birthT) / PD_SL_D::getYearT();
  tellFamilyNews(seat, format("{0}寿终，活了{1}岁。铺盖叠得整整齐齐。", person.n, age));
}

}  // namespace server::family
