// The online illusion realm: an entrance and three wings of cells, drawn anew for each visit. A
// cell is settled once, by its event or by giving it up; then its person leaves the map.
#include <algorithm>
#include <cmath>

#include "activities/rules/illusion.h"
#include "base/number.h"
#include "base/type_of.h"
#include "battle/rules/mb_rec_data.h"
#include "core/copy.h"
#include "core/random.h"
#include "data/game_tools.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/illusion_messages.h"
#include "progression/rules/cultivation.h"
#include "server/trials/trials.h"
#include "server/world/nodes.h"
#include "server/world/puzzles.h"

namespace server {

struct RealmWing : Record {
  List<int> first;    // its cell beside the entrance, where nodes 200503 to 200505 lead
  List<int> outward;  // the step away from the entrance
  List<int> aside;    // the step that it may take instead, from the third cell on
  List<Text> events;  // of its cells before the chamber, in any order
  List<Text> prizes;  // of its chamber, by realm
  FIELDS(RealmWing, first, outward, aside, events, prizes)
};

struct RealmGift : Record {
  Text name;
  int realm = 0, worth = 0;  // in stones
  FIELDS(RealmGift, name, realm, worth)
};

// assets/server/illusion_realm.json. Stones count for each realm of the player.
struct RealmNumbers : Record {
  List<Ptr<RealmWing>> wings;
  Dic<Text, List<Text>> persons;  // by event
  Text quizGroup;
  int quizSeconds = 0, graceSeconds = 0;
  int quizStones = 0, fightStones = 0, chamberStones = 0;
  int cultivationTurns = 0;  // on each track
  int leastAsked = 0, mostAsked = 0;
  List<double> returns;  // what a remnant soul may give back, as a factor of what he has asked
  List<Ptr<RealmGift>> gifts;
  FIELDS(RealmNumbers, wings, persons, quizGroup, quizSeconds, graceSeconds, quizStones,
         fightStones, chamberStones, cultivationTurns, leastAsked, mostAsked, returns, gifts)
};

struct RealmVisit : Record {
  Ptr<WS_HJ_D> state;
  Dic<Text, int> wingOf = New;  // by cell id; the entrance has none
  int realm = 0;                // the player's, when he entered
  Text askedCell;               // whose countdown runs on the client; none while none does
  double askedUntil = 0;
  FIELDS(RealmVisit, state, wingOf, realm, askedCell, askedUntil)
};

namespace {

constexpr const char* kRealmRun = "illusion";
constexpr const char* kRealmQuizJob = "illusion quiz";

const RealmNumbers& realmNumbers() { return numbers<RealmNumbers>("illusion_realm"); }

template <class T>
T drawOneForRealm(const List<T>& choices) {
  return choices[chance::next(0, choices.count())];
}

// ---- Drawing a visit

// A place comes twice only when all of its kind are on the map.
Text drawRealmContent(const WS_HJ_D& state, const Text& event) {
  List<Ptr<F_HuanJingOneD>> laid = New;
  for (const auto& [id, cell] : state.fb_pocC_D->data) {
    laid.add(state.fb_pos_d->getHJ_D(cell->pos[0], cell->pos[1]));
  }
  List<Text> keys = New, unused = New;
  for (const auto& [key, content] : F_HuanJing::m_oData->data) {
    if (content->type != event) continue;
    keys.add(key);
    if (!laid.has(content)) unused.add(key);
  }
  return drawOneForRealm(unused.empty() ? keys : unused);
}

// Up to one more than the player's party; the first is the cell's person.
List<Text> drawRealmFoes(const M_PData& player) {
  constexpr int kMostFoes = 3;
  List<Text> pool = realmNumbers().persons["战斗"].copy(), foes = New;
  const int most = std::min(kMostFoes, player.getAryDW().count() + 2);
  for (int count = chance::next(1, most + 1); count > 0; --count) {
    const int index = chance::next(0, pool.count());
    foes.add(pool[index]);
    pool.removeAt(index);
  }
  return foes;
}

// Returns the cell's id.
Text addRealmCell(RealmVisit& visit, const M_PData& player, const Text& event, int x, int y) {
  const RealmNumbers& n = realmNumbers();
  auto& rows = visit.state->fb_pos_d->dic;
  rows.tryAdd(toText(y), make<F_HJ_PosOne>());
  rows[toText(y)]->id = toText(y);
  rows[toText(y)]->setX(x, drawRealmContent(*visit.state, event));

  auto& cells = visit.state->fb_pocC_D->data;
  const Ptr<ExplorePosC_One_D> cell = New;
  cell->id = toText(cells.count() + 1);
  cell->pos = {x, y};
  cell->isRemove = cell->isMultiple = true;
  cell->name = drawOneForRealm(n.persons[event]);
  if (event == "答题") cell->dt_id = puzzles::drawQuestion(n.quizGroup);
  if (event == "运气") cell->yq_num = chance::next(n.leastAsked, n.mostAsked + 1) * visit.realm;
  if (event == "战斗") {
    const List<Text> foes = drawRealmFoes(player);
    cell->name = foes[0];
    for (int i = 1; i < foes.count(); ++i) cell->roleNames.add(foes[i]);
  }
  cells.set(cell->id, cell);
  return cell->id;
}

// A wing never turns back, so each of its cells touches only the one before and the one after it.
void addRealmWing(RealmVisit& visit, const M_PData& player, int index) {
  const RealmWing& wing = *realmNumbers().wings[index];
  List<Text> events = wing.events.copy();
  int x = wing.first[0], y = wing.first[1];
  for (int laid = 1; !events.empty(); ++laid) {
    const int next = chance::next(0, events.count());
    visit.wingOf.set(addRealmCell(visit, player, events[next], x, y), index);
    events.removeAt(next);
    const List<int>& step = laid > 1 && chance::next(0, 2) == 0 ? wing.aside : wing.outward;
    x += step[0];
    y += step[1];
  }
  visit.wingOf.set(addRealmCell(visit, player, "密室", x, y), index);
}

void beginRealmVisit(Call& c, trials::Run& run) {
  trials::admitByRow(c, trials::rowOf(run.id));
  RealmVisit& visit = c.record<RealmVisit>();
  visit.realm = G_Fun::getPD_JJ_Idx(c.player());
  visit.wingOf = New;
  visit.state = New;
  visit.state->fb_pos_d = New;
  visit.state->fb_pocC_D = New;
  addRealmCell(visit, c.player(), "入口", 0, 0);
  for (int i = 0; i < realmNumbers().wings.count(); ++i) addRealmWing(visit, c.player(), i);
  c.report("幻境");
}

// The rules index a table while they read it, so they get a copy.
void installRealmVisit(Seat& seat) {
  if (seat.position().part != F_HuanJing::kPart) return;
  if (const Ptr<WS_HJ_D>& state = seat.record<RealmVisit>().state) {
    F_HuanJing::setHJ_D(G_Fun::Copy(state));
  }
}

// ---- Cells

struct RealmCell {
  RealmVisit& visit;
  Ptr<MC_ActionOne_D> node;
  Ptr<ExplorePosC_One_D> entry;  // the stored one
  Text event;
};

bool isRealmCellSettled(const ExplorePosC_One_D& entry) {
  return ManageSave::GI()->IsRemovePD(entry.name, entry.id);
}

RealmCell realmCellOf(Call& c, const WS_FB_BaseInfo& ask) {
  trials::needRun(c, kRealmRun);
  RealmVisit& visit = c.record<RealmVisit>();
  const auto node = ask.f_id ? c.map().m_oMCA->getActionByID(ask.f_id, true) : nullptr;
  if (!node || !node->isHuanJing) refuse(kBadRequest);
  const Ptr<ExplorePosC_One_D> entry = visit.state->fb_pocC_D->data[node->posTo[0]];
  return {visit, node, entry, visit.state->fb_pos_d->getHJ_D(entry->pos[0], entry->pos[1])->type};
}

// Refuses unless the cell still offers this event.
RealmCell openRealmCellOf(Call& c, const WS_FB_BaseInfo& ask, const char* event) {
  const RealmCell cell = realmCellOf(c, ask);
  if (cell.event != event) refuse(kBadRequest);
  if (isRealmCellSettled(*cell.entry)) refuse("这里已经空了。");
  c.moveTo({F_HuanJing::kPart, cell.entry->pos[0], cell.entry->pos[1]});
  return cell;
}

template <class Reply>
Reply settleRealmCell(Call& c, const RealmCell& cell) {
  bookNode(c, *cell.node, cell.entry->name);
  Reply reply;
  reply.f_id = cell.node->id;
  return reply;
}

// ---- The quiz

Job realmQuizJob(const Seat& seat) { return {kRealmQuizJob, seat.id(), toText(int(seat.kind()))}; }

void stopRealmCountdown(Seat& seat) {
  seat.record<RealmVisit>().askedCell = {};
  cancel(realmQuizJob(seat));
}

void failRealmQuiz(Seat& seat, Tell tell) {
  const RealmVisit& visit = seat.record<RealmVisit>();
  Text& question = visit.state->fb_pocC_D->data[visit.askedCell]->dt_id;
  question = puzzles::drawQuestion(realmNumbers().quizGroup, question);
  if (seat.count("行动力") >= 1) seat.takeActionPoints(1, tell);
  stopRealmCountdown(seat);
}

// The client has taken the point by itself. A player who has lost his connection keeps the point
// and the question.
void timeOutRealmQuiz(const Job& job) {
  Seat seat(job.account, SaveDataE(std::stoi(job.key.str())));
  if (seat.currentSave() == seat.kind()) failRealmQuiz(seat, Tell::Silent);
  else stopRealmCountdown(seat);
}

// What the player does next may come before the job: his countdown has ended then.
void bookEndedRealmCountdown(Seat& seat) {
  const RealmVisit& visit = seat.record<RealmVisit>();
  if (visit.askedCell && exactNow() >= visit.askedUntil) failRealmQuiz(seat, Tell::Silent);
}

WS_HJ_DaTiRC askRealmQuestion(Call& c, const WS_HJ_DaTiC& ask) {
  const RealmCell cell = openRealmCellOf(c, ask, "答题");
  RealmVisit& visit = cell.visit;
  bookEndedRealmCountdown(c);
  if (!visit.askedCell) {
    visit.askedCell = cell.entry->id;
    visit.askedUntil = exactNow() + realmNumbers().quizSeconds;
    schedule(visit.askedUntil + realmNumbers().graceSeconds, realmQuizJob(c));
  }
  if (visit.askedCell != cell.entry->id) refuse("上一道题还没有答完。");
  WS_HJ_DaTiRC reply;
  reply.dt_id = cell.entry->dt_id;
  reply.f_id = cell.node->id;
  reply.p_id = toText(F_HuanJing::kPart);
  reply.t = std::max(1, roundToInt(float(visit.askedUntil - exactNow())));
  reply.x = cell.entry->pos[0];
  reply.y = cell.entry->pos[1];
  return reply;
}

WS_HJ_DaTi_AnswerRC answerRealmQuestion(Call& c, const WS_HJ_DaTi_AnswerC& ask) {
  const RealmCell cell = openRealmCellOf(c, ask, "答题");
  if (cell.visit.askedCell != cell.entry->id) refuse("时间超时");
  if (!puzzles::isRightAnswer(cell.entry->dt_id, ask.answer)) {
    failRealmQuiz(c, Tell::Shown);
    c.failAndCommit("回答错误");
    return {};
  }
  stopRealmCountdown(c);
  c.give("灵石", realmNumbers().quizStones * cell.visit.realm);
  c.report("答题");
  return settleRealmCell<WS_HJ_DaTi_AnswerRC>(c, cell);
}

// ---- The other events

WS_HJ_FQ_RC giveUpRealmCell(Call& c, const WS_HJ_FQ_C& ask) {
  const RealmCell cell = realmCellOf(c, ask);
  if (!cell.node->actionText.has("放弃")) refuse(kBadRequest);
  bookEndedRealmCountdown(c);
  if (!isRealmCellSettled(*cell.entry)) {
    c.takeActionPoints(1);
    c.moveTo({F_HuanJing::kPart, cell.entry->pos[0], cell.entry->pos[1]});
    bookNode(c, *cell.node, cell.entry->name);
  }
  WS_HJ_FQ_RC reply;
  reply.to_id = cell.node->id;
  return reply;
}

WS_HJ_GeiYuRC payRemnantSoul(Call& c, const WS_HJ_GeiYuC& ask) {
  const RealmNumbers& n = realmNumbers();
  const RealmCell cell = openRealmCellOf(c, ask, "运气");
  c.take("灵石", cell.entry->yq_num);
  const int realm = std::min(cell.visit.realm, n.gifts[n.gifts.count() - 1]->realm);
  List<Ptr<RealmGift>> gifts = n.gifts.copy();
  gifts.removeIf([realm](const Ptr<RealmGift>& gift) { return gift->realm != realm; });
  const Ptr<RealmGift> gift = drawOneForRealm(gifts);
  const double worth = cell.entry->yq_num * drawOneForRealm(n.returns);
  c.give(gift->name, std::max(1.0, std::round(worth / gift->worth)));
  return settleRealmCell<WS_HJ_GeiYuRC>(c, cell);
}

WS_HJ_OpenBoxRC openRealmChest(Call& c, const WS_HJ_OpenBoxC& ask) {
  const RealmCell cell = openRealmCellOf(c, ask, "密室");
  const RealmVisit& visit = cell.visit;
  const int wing = visit.wingOf[cell.entry->id];
  for (const auto& [id, itsWing] : visit.wingOf) {
    if (itsWing != wing || id == cell.entry->id) continue;
    if (!isRealmCellSettled(*visit.state->fb_pocC_D->data[id])) refuse("来路上还有事没有了结。");
  }
  const List<Text>& prizes = realmNumbers().wings[wing]->prizes;
  c.give("灵石", realmNumbers().chamberStones * visit.realm);
  c.give(prizes[std::min(visit.realm, prizes.count()) - 1], 1);
  return settleRealmCell<WS_HJ_OpenBoxRC>(c, cell);
}

WS_HJ_ShiZhiJ_RC cultivateInRealm(Call& c, const WS_HJ_ShiZhiJ_C& ask) {
  const RealmCell cell = openRealmCellOf(c, ask, "时间");
  const cultivation::Effort effort{.turns = double(realmNumbers().cultivationTurns),
                                   .usesPills = false};
  double gained = 0;
  for (const char* kind : {"内功", "心法"}) {
    const double gain = std::floor(cultivation::yieldOf(c.player(), kind, effort).gain);
    gained += c.giveExperience(cultivation::trackOf(kind), gain);
  }
  if (gained == 0) c.toast("你已到瓶颈，坐了一阵，只是歇了歇。");
  return settleRealmCell<WS_HJ_ShiZhiJ_RC>(c, cell);
}

void countRealmFight(Seat& seat, const MB_RecData& fight, bool) {
  const bool isHere =
      fight.m_oRecType == MB_RecTypeE::Fuben && seat.position().part == F_HuanJing::kPart;
  if (isHere) ++seat.record<RealmVisit>().state->fb_winT;
}

const Feature kIllusionRealm("illusion realm", [] {
  trials::addKind({.name = kRealmRun,
                   .owns = [](const Text& id) { return id == toText(F_HuanJing::kPart); },
                   .begin = beginRealmVisit,
                   .describe =
                       [](Seat& seat, WS_SaveFB_C& scene) {
                         stopRealmCountdown(seat);  // a client that enters shows no quiz
                         scene.hjD = seat.record<RealmVisit>().state;
                       },
                   .end =
                       [](Seat& seat, const trials::Run&) {
                         bookEndedRealmCountdown(seat);
                         stopRealmCountdown(seat);
                       }});
  hooks::whenSeated.add(installRealmVisit);
  hooks::afterFight.add(countRealmFight);
  onNodeWord("幻境战斗", [](Seat& seat, const NodeReward&) {
    seat.give("灵石", realmNumbers().fightStones * seat.record<RealmVisit>().realm);
  });
  onJob(kRealmQuizJob, timeOutRealmQuiz);
  on(kHJ_FQ, giveUpRealmCell);
  on(kHJ_DaTi, askRealmQuestion);
  on(kHJ_DaTi_Answer, answerRealmQuestion);
  on(kHJ_GeiYu, payRemnantSoul);
  on(kHJ_OpenBox, openRealmChest);
  on(kHJ_ShiZhiJ, cultivateInRealm);
});

}  // namespace
}  // namespace server
