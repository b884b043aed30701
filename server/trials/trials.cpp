// A run from its entry to its end.
#include "server/trials/trials.h"

#include <vector>

#include "activities/rules/trial_rules.h"
#include "base/number.h"
#include "base/type_of.h"
#include "core/copy.h"
#include "core/json.h"
#include "core/online_parts.h"
#include "core/random.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "net/protocol/trial_messages.h"
#include "server/accounts/entry.h"
#include "server/battle/fights.h"
#include "server/trials/trial_progress.h"
#include "server/world/nodes.h"
#include "world/rules/map_additions.h"

namespace server::trials {

// Takes a player into a trial, keeps the run while he plays and clears it away when he leaves. The
// run lies in a slot of the save being played, while clears, targets and once-only drops go to
// TrialProgress, which outlasts it. On entry come the check code, then the admission by a kind or
// by the row, and only then is the run stored and the player moved. During the run, hooks send its
// maps again, note the nodes and rename the drops. Leaving lets the kind finish first, then
// empties the slot and tells the listeners.
struct TrialRunSlot : Record {
  Ptr<Run> run;
  FIELDS(TrialRunSlot, run)
};

namespace {

// A local static is built at its first use, so kinds can be added before this file's own globals
// exist. The lookups below return pointers into this vector, and adding a kind later could leave
// them dangling.
std::vector<Kind>& kindsOfRuns() {
  static std::vector<Kind> all;
  return all;
}

// Where two kinds own an id, the one added first gets it.
const Kind* kindOwning(const Text& id) {
  for (const Kind& kind : kindsOfRuns()) {
    if (kind.owns(id)) return &kind;
  }
  return nullptr;
}

// Goes by the name stored in the run and doesn't ask `owns` again, so a renamed kind no longer
// finds its stored runs. A plain row has no name here and gives null.
const Kind* kindOfRun(const Run& run) {
  for (const Kind& kind : kindsOfRuns()) {
    if (run.kind == kind.name) return &kind;
  }
  return nullptr;
}

int homePartOf(const Seat& seat) {
  return seat.kind() == SaveDataE::YueKa_Son ? onlinePart::kFamilySeat : onlinePart::kUpperWorld;
}

// The rules change a map while they read it, so they get a copy.
void installMapsOfRun(Seat& seat) {
  // A player who stands at home needs no maps of a run, so none are installed for him.
  const Run* run = seat.position().part == homePartOf(seat) ? nullptr : runOf(seat);
  if (!run) return;
  for (const auto& [part, map] : run->maps) SentMaps::AddToGenMap(part, G_Fun::Copy(map));
  if (run->mca) SentMaps::AddToMCA(run->mca, run->id);
}

// The code that has to be typed back before this entry; 0 for none.
int dueCheckCode(Call& c) {
  TrialProgress& progress = progressOf(c);
  // With a check every 20 entries, 19 used ones make the next entry due. Once the code is typed
  // back the count is still 19, and `isChecked` is what keeps a new code from being drawn.
  const bool isDue = (c.daily("trial entries").used() + 1) % trialNumbers().entriesPerCheck == 0;
  if (isDue && !progress.isChecked && progress.checkCode == 0) {
    // Drawn only while none waits, so asking again shows the same code. It starts at 1000 because
    // 0 means that there is none.
    progress.checkCode = chance::next(1000, 10000);
  }
  return progress.checkCode;
}

void takeCheckCode(Call& c, const WS_FreeFB_YZM_C& ask) {
  TrialProgress& progress = progressOf(c);
  // The test for 0 comes first: otherwise typing 0 while no code waits would match and pay.
  if (progress.checkCode == 0 || ask.yzm != progress.checkCode) refuse("验证码不正确。");
  progress.checkCode = 0;
  progress.isChecked = true;
  c.give("灵石", trialNumbers().checkStones);
}

// Needs a run, as sceneOf gives null without one. The `fb_id` it sends is the part where the
// player stands, which need not be the id of the trial.
WS_FreeFB_EnterRC entryOf(Call& c) {
  const Ptr<WS_SaveFB_C> scene = sceneOf(c);
  WS_FreeFB_EnterRC reply;
  reply.fb_id = scene->nowFB;
  reply.oneTagDic = scene->OneTagDic;
  reply.dicRun = scene->dicFB_Run;
  reply.HJ_D = scene->hjD;
  reply.gen_dic_map = scene->gen_dic_map;
  reply.mca = scene->mca;
  if (c.kind() == SaveDataE::Free_JuQing) {
    // A companion's run is played on another save than the ancestor's, so the client gets that
    // save whole.
    reply.fb_sd = G_Fun::getObFromJosn<SaveData>(c.saveText());
  }
  return reply;
}

void beginRun(Call& c, const Text& id) {
  const Ptr<Run> run = New;
  run->id = id;
  if (const Kind* kind = kindOwning(id)) {
    run->kind = kind->name;
    kind->begin(c, *run);
  } else {
    const FuBenOne_D& row = rowOf(id);
    if (row.isUnShow) refuse("现在不能进入这里。");
    admitByRow(c, row);
  }
  // Stored only after the admission: a refusal above leaves the slot empty, and a kind's `begin`
  // doesn't find its run through runOf yet. It has to be there before the client is answered,
  // since entryOf reads it.
  c.record<TrialRunSlot>().run = run;
  moveToEntrance(c, id);
  // A kind may own ids that have no row; their entries aren't reported.
  if (const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(id)) c.report("进历练", 1, row->name);
}

WS_FreeFB_EnterRC enterTrial(Call& c, const WS_FreeFB_EnterC& ask) {
  if (ask.fb_id.empty()) refuse(kBadRequest);
  if (c.port() == Port::Other && c.kind() == SaveDataE::YueKa_FS) refuse("这里不能下去历练。");
  if (const Run* run = runOf(c)) {
    // He asks again when the answer was lost: he gets the run that he has paid for.
    if (run->id != ask.fb_id) refuse("请先离开历练。");
    return entryOf(c);
  }
  if (fights::isFighting(c)) refuse("战斗还没有结束。");
  if (const Kind* kind = kindOwning(ask.fb_id); !kind || !kind->skipsCheckCode) {
    // The answer carries only the code. The client sends it back through takeCheckCode and then
    // asks to enter again.
    if (const int code = dueCheckCode(c)) {
      WS_FreeFB_EnterRC question;
      question.yzm = code;
      return question;
    }
    c.daily("trial entries").add();
    // The mark is good for one entry, so the next one that is due asks again.
    progressOf(c).isChecked = false;
  }
  beginRun(c, ask.fb_id);
  return entryOf(c);
}

void leaveTrial(Call& c) {
  // Held by its own Ptr, because the run is still read after the slot is emptied and after
  // leaveCompanionSave has turned the session to another save.
  const Ptr<Run> run = c.record<TrialRunSlot>().run;
  if (const Kind* kind = run ? kindOfRun(*run) : nullptr; kind && kind->end) kind->end(c, *run);
  if (c.kind() == SaveDataE::Free_JuQing) leaveCompanionSave(c);
  // Done even without a run, so leaving also clears what a visit left in the save.
  trialRules::clearVisit(c.save());
  if (!run) return;
  c.record<TrialRunSlot>().run = nullptr;
  c.moveTo({homePartOf(c)});
  hooks::afterTrialLeft(c, *run);
}

// Only nodes with a `posTo` are kept, each once, under the part where the player stands.
void noteNodeRun(Seat& seat, const MC_ActionOne_D& node) {
  Run* run = node.posTo ? runOf(seat) : nullptr;
  if (!run) return;
  List<Text>& ids = run->nodesRun.need(toText(seat.position().part));
  if (!ids.has(node.id)) ids.add(node.id);
}

// A name without an explanation counts as an ordinary item and can drop again and again.
bool dropsOnce(const Text& name) {
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(name);
  return item && (item->type == "天赋" || explainsData::isArt(item->type));
}

// A successor hasn't learned his predecessor's talents.
void letTalentBooksDropAgain(Seat& seat) {
  Dic<Text, bool>& taken = progressOf(seat).takenOnce;
  for (const Text& name : taken.keys()) {
    const Ptr<explainsData> book = ME::ManageExplains::GI()->getExplainByName(name);
    // Arts stay marked as taken; only 天赋 books are freed.
    if (book && book->type == "天赋") taken.remove(name);
  }
}

const Feature kTrialRuns("trials", [] {
  on(kFreeFB_Enter, enterTrial);
  on(kFreeFB_Left, leaveTrial);
  on(kFreeFB_YZM, takeCheckCode);
  onNodeWord("副本结束", [](Seat& seat, const NodeReward&) { markCleared(seat); });
  hooks::whenSeated.add(installMapsOfRun);
  hooks::afterNode.add(noteNodeRun);
  hooks::beforeSuccession.add(letTalentBooksDropAgain);
  hooks::beforeDrop.add([](Seat& seat, Text& item) {
    // Outside a run the item stays as it is. Inside one it may become the target, or empty for a
    // book that has already dropped.
    if (const Run* run = item ? runOf(seat) : nullptr) item = dropFor(seat, run->id, item);
  });

  // `server cleared 101` marks a trial as cleared.
  onTestOrder("cleared", [](Account& account, const Text& id) {
    Seat seat(account.id());
    progressOf(seat).of(rowOf(id).id).isEnd = true;
    return Text();
  });
  onTestOrder("check-code", [](Account& account, const Text& code) {
    Seat seat(account.id());
    progressOf(seat).checkCode = G_Fun::String2Int(code);
    return Text();
  });
});

}  // namespace

const TrialNumbers& trialNumbers() { return numbers<TrialNumbers>("trials"); }

// Adds an empty state for a new id and keeps one that is there. Code that only looks, like
// isCleared, uses `get` so that it adds nothing.
FB_WS_D& TrialProgress::of(const Text& id) {
  trials.tryAdd(id, make<FB_WS_D>());
  return *trials[id];
}

TrialProgress& progressOf(Seat& seat) {
  // Differs from runOf, which reads the save being played: in a companion's trial the run is the
  // companion's, the progress the ancestor's.
  if (seat.kind() == SaveDataE::Free_JuQing) return Seat(seat.id()).record<TrialProgress>();
  return seat.record<TrialProgress>();
}

void addKind(Kind kind) { kindsOfRuns().push_back(std::move(kind)); }

// The slot keeps ownership, so the pointer is good only until the run is replaced or left.
Run* runOf(Seat& seat) { return seat.record<TrialRunSlot>().run.get(); }

Run& needRun(Seat& seat, const char* kind) {
  Run* run = runOf(seat);
  if (!run || run->kind != kind) refuse("你不在这场历练中。");
  return *run;
}

const FuBenOne_D& rowOf(const Text& id) {
  const Ptr<FuBenOne_D> row = id ? FuBenD_Ma::GI()->getD4ID(id) : nullptr;
  if (!row) refuse("没有这处历练。");
  return *row;
}

void admitByRow(Call& c, const FuBenOne_D& row) {
  if (const Text before = toText(row.pre_id); row.pre_id != 0 && !isCleared(c, before)) {
    refuse(format("需要先通关【{0}】。", rowOf(before).name));
  }
  // This case goes before `loop`, so a daily trial can be entered again on another day even when
  // it is cleared and doesn't loop.
  if (row.isDayOne) {
    c.dailyOfSave("trial " + row.id).use(1, "这里一天只能进一次。");
  } else if (!row.loop && isCleared(c, row.id)) {
    refuse("这里已经通关，不能再进。");
  }
  // Comes last, so that a refusal above takes no goods.
  takeCosts(c, row);
}

// For 3 times and a count of 2, a cost of type 0 takes 6, while another type asks for 2 in hand
// however often it is swept.
void takeCosts(Seat& seat, const FuBenOne_D& row, int times) {
  for (int i = 0; i < row.costName.count(); ++i) {
    const Text& name = row.costName[i];
    const double count = row.costNum.get(i);
    if (row.costType.get(i) == 0) seat.take(name, count * times);
    else if (seat.count(name) < count) refuse(format("需要拥有{0}个{1}。", count, name));
  }
}

bool isCleared(Seat& seat, const Text& id) {
  const Ptr<FB_WS_D> state = progressOf(seat).trials.get(id);
  return state && state->isEnd;
}

void markCleared(Seat& seat) {
  Run* run = runOf(seat);
  // `std::exchange` sets the mark and returns the old one, so a second "副本结束" in the same run
  // reports no second deed.
  if (!run || std::exchange(run->isCleared, true)) return;
  progressOf(seat).of(run->id).isEnd = true;
  const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(run->id);
  const Text name = row ? row->name : run->id;
  // The deed belongs to the ancestor; the companion's save is deleted when the run ends.
  if (seat.kind() == SaveDataE::Free_JuQing) Seat(seat.id()).report("历练", 1, name);
  else seat.report("历练", 1, name);
}

// The row goes first, so a numeric id that has one leads to its `CPart` and not to the part of
// that number.
void moveToEntrance(Seat& seat, const Text& id) {
  Position entrance;
  if (const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(id)) {
    entrance = {row->CPart, row->pos.get(0), row->pos.get(1)};
  } else if (!G_Fun::readInt(id, entrance.part)) {
    refuse(kBadRequest);
  }
  seat.moveTo(entrance);
}

Dic<Text, bool> nodesRunHere(Seat& seat) {
  Dic<Text, bool> ids = New;
  if (const Run* run = runOf(seat)) {
    for (const Text& id : run->nodesRun.get(toText(seat.position().part))) ids.set(id, true);
  }
  return ids;
}

Ptr<WS_SaveFB_C> sceneOf(Seat& seat) {
  const Run* run = runOf(seat);
  if (!run) return nullptr;
  const Position at = seat.position();
  Ptr<WS_SaveFB_C> scene = New;
  scene->nowFB = toText(at.part);
  scene->x = at.x;
  scene->y = at.y;
  scene->dicFB_Run = nodesRunHere(seat);
  scene->OneTagDic = progressOf(seat).takenOnce;
  scene->gen_dic_map = run->maps;
  // The table stands in for the file of the trial's own part only; on other parts of the run the
  // client gets none.
  if (scene->nowFB == run->id) scene->mca = run->mca;
  // Called last, so a kind can also change what is filled in above.
  if (const Kind* kind = kindOfRun(*run); kind && kind->describe) kind->describe(seat, *scene);
  return scene;
}

// Names that stand for experience raise it directly; the others are given as goods.
void giveReward(Seat& seat, const Text& name, double count) {
  switch (gainOf(name)) {
    case Gain::Body: return void(seat.giveExperience(JJEnum::炼体, count));
    case Gain::Mind: return void(seat.giveExperience(JJEnum::修真, count));
    default: seat.give(name, count);
  }
}

Text dropFor(Seat& seat, const Text& trial, const Text& name) {
  TrialProgress& progress = progressOf(seat);
  const Ptr<FB_WS_D> state = progress.trials.get(trial);
  const bool isReplaced = state && !state->target.empty() && name != "灵石" && isItemWord(name);
  const Text drop = isReplaced ? state->target : name;
  // The once-only rule applies to the name after the replacement, so a target that is a book
  // already taken pays nothing. `tryAdd` succeeds only the first time and leaves the mark, so call
  // this once for each real drop and not to look ahead.
  return !dropsOnce(drop) || progress.takenOnce.tryAdd(drop, true) ? drop : Text();
}

}  // namespace server::trials
