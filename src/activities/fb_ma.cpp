#include "activities/fb_ma.h"

#include "base/log.h"
#include "core/lifetimes.h"
#include "core/toast.h"
#include "interact/answer.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "minigames/rules/da_ti_manage.h"
#include "minigames/sokoban_ma4cb.h"
#include "net/protocol/node_messages.h"
#include "net/request.h"
#include "world/ask_from_cell.h"

namespace {

constexpr const char *kQuizEvent = "答题", *kPuzzleEvent = "天道";

struct TrialEvent {
  Text person, node;
  int button = 0;
  bool isHandedIn = false;  // and neither settled nor refused yet
  Ref<CharacterWin> question;
};
TrialEvent trialEvent;
ENDS_WITH(Trial, trialEvent);

void setEventHandedIn(bool isHandedIn) {
  trialEvent.isHandedIn = isHandedIn;
  if (trialEvent.question) trialEvent.question->m_oBGClick->SetUserSetCanClick(!isHandedIn);
}

void closeEventPopups() {
  setEventHandedIn(false);
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
}

// The server has booked the node, whether a popup is still there or not.
void applyEventOutcome(const Text& id) {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  const Ptr<MC_ActionOne_D> node = popups ? popups->m_oMCA->getActionByID(id) : nullptr;
  const Answer::Hearing answer(trialEvent.person);
  if (node) {
    if (const Ref<CharacterWin> top = popups->getTopWin()) top->runConfirmed(trialEvent.button, id);
    else CharacterWin::runConfirmedUnseen(node, trialEvent.person);
  }
  closeEventPopups();
}

void runEventOutcome(const Text& id) {
  if (id.empty()) return closeEventPopups();
  auto ask = askFromCell<WS_FreeFB_RunOneC>();
  ask.id = id;
  request(kFreeFB_RunOne, ask, [id] { applyEventOutcome(id); },
          {.refused = [](const WS_FreeFB_RunOneRC&) { closeEventPopups(); },
           .unanswered = &closeEventPopups});
}

void handInEvent(WS_F_Rand_MCA_EndC ask) {
  if (trialEvent.isHandedIn) return;
  setEventHandedIn(true);
  ask.from_mca = trialEvent.node;
  const auto judged = [](const WS_F_Rand_MCA_EndRC& verdict) {
    runEventOutcome(verdict.run_id);
    if (verdict.type == kQuizEvent) showToast(verdict.result == 1 ? "回答正确" : "回答错误");
    if (const Ref<SokobanMa4CB> puzzle = SokobanMa4CB::m_sSokobanMa4CB) puzzle->Remove();
  };
  request(kF_Rand_MCA_End, ask, judged,
          {.refused = [](const WS_F_Rand_MCA_EndRC&) { setEventHandedIn(false); },
           .unanswered = [] { setEventHandedIn(false); }});
}

void showEventQuestion(const WS_F_Rand_GetDaTiRC& reply) {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  if (!popups) return;
  logDebug("答题id " + reply.dt_id.str());
  const Ptr<DaTiData> row = reply.dt_id ? DaTiManage::GI().getDByID(reply.dt_id) : nullptr;
  if (!row || !row->isComplete()) return showToast("题目残缺，无法作答。");

  const Ptr<CharacterOne_D> question = New;
  question->name = trialEvent.person;
  question->explain = row->Question;
  question->isUnShowXiuWei = true;
  question->AddMCA(row->drawAnswers(), [id = reply.dt_id](const Text& answer, Ref<CharacterWin>) {
    auto ask = askFromCell<WS_F_Rand_MCA_EndC>();
    ask.type = kQuizEvent;
    ask.dt_id = id;
    ask.answer = answer;
    handInEvent(ask);
  });
  trialEvent.question =
      popups->ShowCharacterWin(question, {.c_setting = {.fixBtnW = true, .btnH = 61}});
}

void showPopupsAgain() {
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->ShowAllWin(true);
}

}  // namespace

void FB_Ma::WS_F_Rand_GetDaTi(const Text& name, const Text& node, int idx) {
  trialEvent = {.person = name, .node = node, .button = idx};
  auto ask = askFromCell<WS_F_Rand_GetDaTiC>();
  ask.from_mca = node;
  request(kF_Rand_GetDaTi, ask, &showEventQuestion);
}

void FB_Ma::WS_F_Rand_GetTD(const Text& name, const Text& node, int idx) {
  trialEvent = {.person = name, .node = node, .button = idx};
  auto ask = askFromCell<WS_F_Rand_GetTD_C>();
  ask.from_mca = node;
  const auto set = [](const WS_F_Rand_GetTD_RC& reply) {
    if (reply.td_rc) ShowTianDao4CB(*reply.td_rc);
    else showPopupsAgain();
  };
  request(kF_Rand_GetTD, ask, set,
          {.refused = [](const WS_F_Rand_GetTD_RC&) { showPopupsAgain(); },
           .unanswered = &showPopupsAgain});
}

void FB_Ma::TianDaoEnd(const Text& moves) {
  auto ask = askFromCell<WS_F_Rand_MCA_EndC>();
  ask.type = kPuzzleEvent;
  ask.td_moves = moves;
  handInEvent(ask);
}
