#include "activities/illusion_requests.h"

#include "activities/fs_ma.h"
#include "activities/rules/illusion.h"
#include "core/toast.h"
#include "interact/character_manage.h"
#include "minigames/da_ti_win.h"
#include "net/request.h"

namespace illusionRequests {
namespace {

template <class Ask>
Ask askAboutCell(const WS_FB_BaseInfo& cell) {
  Ask ask;
  static_cast<WS_FB_BaseInfo&>(ask) = cell;
  return ask;
}

void closeRealmPopups() {
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
}

void runCellPositions(const Text& nodeId) {
  if (!F_HuanJing::isHJ() || nodeId.empty()) return;
  const Ptr<MC_ActionOne_D> node = ManageCharacterAction::GI()->getActionByID(nodeId);
  if (!node) return;
  for (const Text& entry : node->posTo) ExplorePosDataManage::GI()->RunPosD(entry, true);
}

template <class Ask, class Reply>
void settleCellBy(Message<Ask, Reply> message, const WS_FB_BaseInfo& cell) {
  const auto settled = [](const Reply& reply) {
    runCellPositions(reply.f_id);
    closeRealmPopups();
  };
  request(message, askAboutCell<Ask>(cell), settled, {.ownSaveKind = true});
}

}  // namespace

void WS_HJ_FQ(const WS_FB_BaseInfo& cell) {
  FS_Ma::confirm("你确定要放弃么？这将会消耗1点行动力。", false,
                 [ask = askAboutCell<WS_HJ_FQ_C>(cell)] {
                   request(kHJ_FQ, ask, [](const WS_HJ_FQ_RC& reply) {
                     runCellPositions(reply.to_id);
                     closeRealmPopups();
                   });
                 });
}

void WS_HJ_DaTi(const WS_FB_BaseInfo& cell) {
  const auto asked = [](Ptr<WS_HJ_DaTiRC> question) {
    closeRealmPopups();
    if (F_HuanJing::isHJ() && !DaTiWin::GI()) ShowDaTiWin(question);
  };
  request(kHJ_DaTi, askAboutCell<WS_HJ_DaTiC>(cell), asked, {.ownSaveKind = true});
}

void WS_HJ_DaTi_Answer(const Text& answer, const WS_HJ_DaTiRC& question) {
  WS_HJ_DaTi_AnswerC ask;
  ask.answer = answer;
  ask.p_id = question.p_id;
  ask.f_id = question.f_id;
  ask.x = question.x;
  ask.y = question.y;
  const auto closeQuiz = [quiz = DaTiWin::GI()] {
    if (quiz) quiz->object()->destroy();
  };
  const auto right = [closeQuiz](const WS_HJ_DaTi_AnswerRC& reply) {
    showToast("回答正确。");
    runCellPositions(reply.f_id);
    closeQuiz();
  };
  request(kHJ_DaTi_Answer, ask, right,
          {.ownSaveKind = true,
           .refused = [closeQuiz](const WS_HJ_DaTi_AnswerRC&) { closeQuiz(); },
           .unanswered = closeQuiz});
}

void WS_HJ_GeiYu(const WS_FB_BaseInfo& cell) { settleCellBy(kHJ_GeiYu, cell); }
void WS_HJ_OpenBox(const WS_FB_BaseInfo& cell) { settleCellBy(kHJ_OpenBox, cell); }
void WS_HJ_ShiZhiJ(const WS_FB_BaseInfo& cell) { settleCellBy(kHJ_ShiZhiJ, cell); }

}  // namespace illusionRequests
