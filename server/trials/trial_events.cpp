// The quiz and the puzzle that a node with `a_cb_type` starts. The verdict of 851 names one of that
// node's two `resultTo`, and 654 accepts this one once.
#include "base/type_of.h"
#include "core/tools.h"
#include "interact/rules/character_registry.h"
#include "server/trials/trial_progress.h"
#include "server/world/nodes.h"
#include "server/world/puzzles.h"

namespace server::trials {

struct TrialEvent : Record {
  Text task;     // the question's id, or the level
  Text outcome;  // the node that the verdict has named; none before it
  FIELDS(TrialEvent, task, outcome)
};

// Those of the present run that have begun and aren't settled.
struct TrialEvents : Record {
  Dic<Text, Ptr<TrialEvent>> byNode = New;  // by part and id
  FIELDS(TrialEvents, byNode)
};

namespace {

constexpr const char *kQuizCallback = "答题-", *kPuzzleCallback = "天道-修为";

Text eventKeyOf(Seat& seat, const MC_ActionOne_D& node) {
  return format("{0} {1}", seat.position().part, node.id);
}

std::vector<NodePath> openEventPaths(Call& c) {
  const ManageCharacterAction& nodes = *c.map().m_oMCA;
  std::vector<NodePath> paths = openPaths(nodes, *ExplorePosDataManage::GI()->m_oData);
  std::erase_if(paths, [](const NodePath& path) { return !path.to->a_cb_type; });
  return paths;
}

// Refuses unless the player can start this event now.
Ptr<MC_ActionOne_D> openEventNode(Call& c, const Text& id, const char* callback) {
  for (const NodePath& path : openEventPaths(c)) {
    if (path.to->id != id || !path.to->a_cb_type.has(callback)) continue;
    c.moveTo({c.position().part, path.entry->pos.get(0), path.entry->pos.get(1)});
    return path.to;
  }
  refuse("现在不能这么做。");
}

// Asking again draws nothing new.
TrialEvent& beginEvent(Call& c, const MC_ActionOne_D& node, const std::function<Text()>& draw) {
  auto& events = c.record<TrialEvents>().byNode;
  const Text key = eventKeyOf(c, node);
  if (events.tryAdd(key, make<TrialEvent>())) events[key]->task = draw();
  return *events[key];
}

WS_F_Rand_GetDaTiRC setEventQuestion(Call& c, const WS_F_Rand_GetDaTiC& ask) {
  const Ptr<MC_ActionOne_D> node = openEventNode(c, ask.from_mca, kQuizCallback);
  TrialEvent& event = beginEvent(c, *node, [&] {
    return puzzles::drawQuestion(G_Fun::getBehindString(node->a_cb_type, kQuizCallback));
  });
  // The verdict on an earlier answer was lost with the connection.
  event.outcome = nullptr;
  WS_F_Rand_GetDaTiRC reply;
  reply.dt_id = event.task;
  return reply;
}

WS_F_Rand_GetTD_RC setEventPuzzle(Call& c, const WS_F_Rand_GetTD_C& ask) {
  const Ptr<MC_ActionOne_D> node = openEventNode(c, ask.from_mca, kPuzzleCallback);
  const int grade = trialNumbers().eventPuzzleGrade;
  WS_F_Rand_GetTD_RC reply;
  reply.td_rc = New;
  reply.td_rc->round = grade;
  reply.td_rc->content = beginEvent(c, *node, [grade] { return puzzles::draw(grade); }).task;
  return reply;
}

// A second answer gets the verdict of the first.
WS_F_Rand_MCA_EndRC judgeEvent(Call& c, const WS_F_Rand_MCA_EndC& ask) {
  const bool isQuiz = ask.type == "答题";
  if (!isQuiz && ask.type != "天道") refuse(kBadRequest);
  const auto node = openEventNode(c, ask.from_mca, isQuiz ? kQuizCallback : kPuzzleCallback);
  const Ptr<TrialEvent> event = c.record<TrialEvents>().byNode.get(eventKeyOf(c, *node));
  if (!event) refuse("现在不能这么做。");
  if (!event->outcome) {
    if (!isQuiz) puzzles::needSolved(event->task, ask.td_moves);
    const bool isRight = !isQuiz || puzzles::isRightAnswer(event->task, ask.answer);
    event->outcome = node->resultTo[isRight ? 0 : 1];
    if (isQuiz && isRight) c.report("答题");
  }
  WS_F_Rand_MCA_EndRC reply;
  reply.type = ask.type;
  reply.run_id = event->outcome;
  reply.result = event->outcome == node->resultTo[0];
  return reply;
}

void findEventOutcome(Call& c, const WS_FreeFB_RunOneC& ask, std::optional<NodePath>& found) {
  auto& events = c.record<TrialEvents>().byNode;
  if (found || events.empty() || !ask.f_id.empty()) return;
  for (const NodePath& path : openEventPaths(c)) {
    const Text key = eventKeyOf(c, *path.to);
    const Ptr<TrialEvent> event = events.get(key);
    if (!event || !event->outcome || event->outcome != ask.id) continue;
    found = NodePath{path.person, path.entry, path.to, c.map().m_oMCA->getActionByID(ask.id)};
    events.remove(key);
    return;
  }
}

const Feature kTrialEvents("trial events", [] {
  on(kF_Rand_GetDaTi, setEventQuestion);
  on(kF_Rand_GetTD, setEventPuzzle);
  on(kF_Rand_MCA_End, judgeEvent);
  hooks::findNode.add(findEventOutcome);
  hooks::afterTrialLeft.add(
      [](Seat& seat, const Run&) { seat.record<TrialEvents>().byNode = New; });
});

}  // namespace
}  // namespace server::trials
