#include "minigames/da_ti_win.h"

#include <algorithm>

#include "activities/illusion_requests.h"
#include "activities/rules/illusion.h"
#include "base/log.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "interact/answer.h"
#include "net/protocol/illusion_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/windows.h"

namespace {

constexpr const char* kBride = "林依凝";
constexpr const char* kEngaged = "成亲";  // the save's list of those who have consented
constexpr const char* kCountdown = "countdown";
constexpr int kDowry = 100000;

const bool quizKnown = addScriptOpener("ShowDaTiWin", [](const List<Text>&) { ShowDaTiWin({}); });

List<Ptr<DaTiData>> questionsOf(const Ptr<WS_HJ_DaTiRC>& rc) {
  if (!rc) return DaTiManage::GI().getListDByName(kBride);
  return {DaTiManage::GI().getDByID(rc->dt_id)};
}

void payDowry() {
  ChatWindow::addText(ChatWindow::getEnterPlaceS("说罢她赠送了一些东西。(你已可以邀请她入队伍)"));
  player().saveTongQian(player().m_uTongQian + kDowry);
  ChatWindow::addText(UI_Fun::yellow, "你获得了 " + toText(kDowry) + "铜钱");
  showToast("你获得了" + toText(kDowry) + "铜钱");
  ManageSave::GI()->AddSaveP(kEngaged, kBride);
}

}  // namespace

DaTiWin* ShowDaTiWin(const Ptr<WS_HJ_DaTiRC>& rc) {
  const List<Ptr<DaTiData>> questions = questionsOf(rc);
  bool isUsable = !questions.empty();
  for (const Ptr<DaTiData>& one : questions) isUsable &= one && one->isComplete();
  if (!isUsable) {
    logError("config_dati.json has no complete quiz for " + (rc ? rc->dt_id : Text(kBride)));
    return nullptr;
  }
  return openWindow<DaTiWin>({.file = "minigames/quiz", .place = WindowKind::Normal},
                             [&](DaTiWin& window) { window.init(questions, rc); });
}

void DaTiWin::init(const List<Ptr<DaTiData>>& questions, const Ptr<WS_HJ_DaTiRC>& rc) {
  listD = questions;
  dt_rc = rc;
  if (rc) m_uWaitT = std::max(1, rc->t);
  if (F_HuanJing::isHJ()) {
    m_oPreTitleL->setText("幻境中，只有答对者才可以继续前行。");
    m_oNameL->setText("");
    m_oSeal->setSprite("幻");
  }
  runDaTi();
}

void DaTiWin::runDaTi() {
  const DaTiData& question = *listD[m_uIdx];
  m_oContentL->setText(dt_rc ? question.Question : toText(m_uIdx + 1) + ":" + question.Question);
  // New buttons: a double click on the last question's answer must not answer this one.
  m_oAnswers->destroyChildren();
  m_listDaAnL = New;
  for (const Text& answer : question.drawAnswers()) {
    const Object& button = G_Fun::addRow(m_listDaAnL.count(), m_oAnswer, m_oAnswers, {.pitch = 96});
    m_listDaAnL.add(button.need<DaTiClick>().m_oDaAnL);
    m_listDaAnL.last()->setText(answer);
  }
  m_uTime = m_uWaitT;
  m_oTimeL->setText(toText(m_uTime));
  repeat(
      1, 1, [this] { startTime(); }, kCountdown);
}

void DaTiWin::startTime() {
  m_oTimeL->setText(toText(--m_uTime));
  if (m_uTime > 0) return;
  showToast("时间超时");
  errorEnd();
}

void DaTiWin::ClickDaAn(const Text& s) {
  if (isOver) return;
  cancel(kCountdown);
  if (dt_rc) {
    isOver = true;  // the server judges this one answer; a time-out now would cost a point too
    return illusionRequests::WS_HJ_DaTi_Answer(s, *dt_rc);
  }
  if (s != listD[m_uIdx]->Right) return errorEnd();
  if (++m_uIdx == listD.count()) return rightEnd();
  showToast("回答正确");
  runDaTi();
}

void DaTiWin::rightEnd() {
  const Answer::Hearing answer(kBride);
  ChatWindow::addText(ChatWindow::getRoleSayS(
      kBride, Text("其实我对你也倾心已久，然青竹帮凌霸对我家产业虎视眈眈，希望公子帮我。"
                   "待消除家族隐患后，依凝自当与公子成亲。")));
  if (!ManageSave::GI()->isExistP(kEngaged, kBride)) payDowry();
  finish();
}

void DaTiWin::errorEnd() {
  showToast("回答错误");
  finish();
}

void DaTiWin::finish() {
  isOver = true;
  XiuLianManage& points = *XiuLianManage::GI();
  points.subXDL();
  points.CheckXDL(false);
  object()->destroy();
}

void DaTiClick::onClick() {
  const Text answer = m_oDaAnL->text();  // the next question replaces the label's text
  object()->above<DaTiWin>()->ClickDaAn(answer);
}
