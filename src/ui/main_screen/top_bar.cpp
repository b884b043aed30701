#include "ui/main_screen/top_bar.h"

#include <algorithm>

#include "activities/task_system_ui.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/lifetimes.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "data/tou_xiang_d.h"
#include "editor/rules/edit_files.h"
#include "engine/clock.h"
#include "engine/tween.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/chat_window.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"

namespace {

constexpr float kRunningLower = 5;  // the date, above the bar of a running day

}  // namespace

void StateTime::onStart() {
  m_sStateTime = this;
  if (m_oP) {
    m_oYearL = m_oP->find("年")->get<Label>();
    m_oTimeJingDuS = m_oP->find("时间进度")->get<Sprite>();
  }
  if (m_oFengShuiL) m_oFengShuiL->setText("");
  SetType(0);
}

void StateTime::SetType(int type) {
  isUpdate = type == 1;
  object()->setY(isUpdate ? -kRunningLower : 0);
  if (m_oP) m_oP->setActive(isUpdate);
  FlushL();
}

void StateTime::FlushL() {
  object()->need<Label>().setText(TimeManage::GI().getTimeS());
  if (!m_oFengShuiL) return;
  if (!Manage::isStory() && m_oYearL) {
    m_oYearL->setText(toText(TimeManage::GI().getTimeD()->GetY()) + "年");
    Vec2 place = m_oYearL->object()->position();
    if (isUpdate) place.x -= m_oYearL->printedWidth() + 5;
    else place.y -= kRunningLower;  // it has the place of the year, which is hidden
    m_oFengShuiL->object()->setPosition(place);
  }
  m_oFengShuiL->setText(Manage::m_sFengShui);
}

void StateTime::SetNowTime(float part) {
  if (m_oTimeJingDuS) m_oTimeJingDuS->object()->setScale({m_fAdd + part, 1});
}

void StateTime::onUpdate() {
  if (!isUpdate || !m_oTimeJingDuS) return;
  Object* bar = m_oTimeJingDuS->object();
  bar->setScale({bar->scale().x + m_fAdd * 60 * gameClock::realDelta(), 1});
  if (bar->scale().x <= 1) return;
  TimeManage::GI().DayEnd4Free();
  bar->setScale({0, 0});
}

namespace {

void lend(BtnC& button, const Text& s, std::function<void()> a) {
  button.object()->setActive(true);
  // Without a callback it only shows something, and doesn't look like a button.
  button.object()->need<Sprite>().setSprite(a ? "button" : "");
  button.object()->need<Button>().sinks = bool(a);
  button.object()->find("l")->need<Label>().setText(s);
  button.setCB(std::move(a));
}

}  // namespace

void StateTopClick::onStart() {
  m_sStateTopClick = this;
  const Object* bar = object()->parent();
  m_oRightGo = bar->find("day");
  m_oChangeCB = bar->find("change")->get<BtnC>();
  m_oRightCB = bar->find("right")->get<BtnC>();
  m_oChangeCB->object()->setActive(false);
  m_oRightCB->object()->setActive(false);
}

void StateTopClick::onClick() {
  if (Ref<CStateManage> panel = CStateManage::GI()) panel->Show();
}

void StateTopClick::ChangeTopTextClick(const Text& s, std::function<void()> a) {
  lend(*m_oChangeCB, s, std::move(a));
  object()->setActive(false);
}

void StateTopClick::HideChangeTopClick() {
  m_oChangeCB->object()->setActive(false);
  object()->setActive(true);
}

void StateTopClick::ChangeRightTopTextClick(const Text& s, std::function<void()> a, int font_size,
                                            int spaceY) {
  lend(*m_oRightCB, s, std::move(a));
  auto& label = m_oRightCB->object()->find("l")->need<Label>();
  label.size = float(font_size);
  label.lineSpacing = float(spaceY);
  m_oRightGo->setActive(false);
}

void StateTopClick::HideRightChangeTopClick(bool isShow) {
  m_oRightCB->object()->setActive(false);
  if (isShow) m_oRightGo->setActive(true);
}

void StateTopClick::ShowAni() {
  object()->setScale({1.1f, 1.1f});
  Tween::scale(object(), {0.9f, 0.9f}, 1)->pingPong = true;
}

void StateTopClick::RemoveAni() {
  Tween::stop(object(), Tween::Scale);
  object()->setScale({1, 1});
}

// The next save may stand on a map without a way out.
static const bool clockReturns = whenEnds(Life::Save, [] {
  if (Ref<StateTopMa> top = StateTopMa::GI()) top->Show(true);
});

void StateTopMa::onStart() {
  m_sStateTopMa = this;
  Show(true);
}

void StateTopMa::Show(bool isTime) {
  m_oTimeL->setActive(isTime);
  m_oLeaveL->setActive(!isTime);
}

void PlayerBar::onUpdate() {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return;
  // Gear and growth change the maximum, which is only shown while he is hurt.
  Ptr<BattleRoleData> fighter;
  if (player->m_uPD_NowHP != -1) fighter = Calculate::getBRD_ByPData(player, true);
  const Shown now{player->getName(),
                  toInt(player->m_uBodyExp),
                  toInt(player->m_uXiuZhenExp),
                  fighter ? fighter->hp : 0,
                  fighter ? fighter->max_hp : 0,
                  player->getXingDongLi(),
                  player->m_uTongQian,
                  TimeManage::GI().getTimeVerion(),
                  ManageSave::getSDE() == SaveDataE::YueKa_Son};
  if (now == shown_) return;
  const Shown before = std::exchange(shown_, now);
  seal->setSprite(TouXiangD::GI()->pictureOf(player->getName()));
  name->setText(player->getName());
  showRealms(before);
  showPoints(player->getXingDongLi());
  showMoney();
  showWounds();
}

void PlayerBar::showRealms(const Shown& before) {
  List<Text> realms = New;
  auto show = [&](JJEnum track, int was, int is) {
    const auto stage = XiuLianJingJie::GI()->getD(is, track, true, true);
    if (!stage) return;
    realms.add(stage->name);
    const bool isSame = before.name == shown_.name && before.isDescendant == shown_.isDescendant;
    if (!isSame || is <= was) return;
    const auto last = XiuLianJingJie::GI()->getD(was, track, true, true);
    if (last && last->name == stage->name) return;
    const Text told = "[D9B36A]你突破到了" + stage->name + "！[-]";
    showToast(told);
    ChatWindow::addText(told);
    Manage::playerMusic("收获");
    // A stage can open new tasks.
    if (TaskSystemUI::ts_dic) TaskSystemUI::FlushWorldNum(*TaskSystemUI::ts_dic);
    realm->object()->setScale({1.3f, 1.3f});
    Tween::scale(realm->object(), {1, 1}, 0.6f);
  };
  show(JJEnum::炼体, before.body, shown_.body);
  show(JJEnum::修真, before.spirit, shown_.spirit);
  realm->setText(join(realms, " "));
  constexpr float kDateBegins = 296;
  const float left = name->object()->position().x + name->printedWidth() + 12;
  realm->object()->setX(left);
  realm->width = std::max(160.f, kDateBegins - left);
}

void PlayerBar::showWounds() {
  wounds->setText("");
  if (shown_.health >= shown_.fullHealth) return;
  if (Manage::m_uChapterPart == EditFiles::kOwnMap) return;  // there the date takes this room
  constexpr float kPlaceName = 360, kElement = 300;          // they begin there
  const float left = money->object()->position().x + money->printedWidth() + 24;
  wounds->object()->setX(left);
  wounds->width = std::max(40.f, (Manage::isStory() ? kPlaceName : kElement) - left);
  wounds->setText(format("气血 [FF0000]{0}[-]/{1}", shown_.health, shown_.fullHealth));
  if (wounds->printedSize() == wounds->size) return;
  const int percent = std::max(1, int(int64_t(100) * shown_.health / shown_.fullHealth));
  wounds->setText(format("气血 [FF0000]{0}%[-]", percent));
}

void PlayerBar::showPoints(int count) {
  const bool many = count > points.count();
  const int dots = many ? 1 : std::max(3, count);
  for (int i = 0; i < points.count(); ++i) {
    points[i]->object()->setActive(i < dots);
    points[i]->setSprite(i < count ? "circle" : "ring");
  }
  manyPoints->setText(many ? "×" + toText(count) : Text(""));
  const float last = points[dots - 1]->object()->position().x;
  money->object()->setX(last + (many ? manyPoints->printedWidth() + 40 : 34));
}

void PlayerBar::showMoney() {
  const VerUI_Ma& words = VerUI_Ma::GI();
  money->setText(words.getPD_PreTongQianS() + " [D9B36A]" +
                 words.getPD_TongQianS(ManagePerson::GI()->m_oPlayerPD->m_uTongQian) + "[-]");
}

namespace {

const bool showsTime = gameHooks::showTime.set([] {
  if (Ref<StateTime> clock = StateTime::GI()) clock->FlushL();
});

}  // namespace
