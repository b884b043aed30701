#include "battle/manager_battle.h"

#include "base/log.h"
#include "battle/battle_role_setting.h"
#include "battle/battle_role_v.h"
#include "battle/manage4battle.h"
#include "battle/manager_battle_label.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/manager_object.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "battle/rules/mb_role_do_action.h"
#include "core/game_lock.h"
#include "core/loom.h"
#include "core/toast.h"
#include "engine/screen.h"
#include "engine/tween.h"
#include "ui/click_guide.h"
#include "ui/main_screen/screen_layout.h"

Ref<ManagerBattle> ManagerBattle::m_oMB;

namespace {

constexpr float kPlacedAfter = 0.1f;  // seconds until the fighters stand in their places
// Two alone: the player's side below, the other one above.
constexpr float kDuelSize = 1.35f;
constexpr Vec2 kDuelLeft{-232, 3}, kDuelRight{-13, 251};

}  // namespace

void ManagerBattle::onCreate() {
  m_oMB = this;
  m_oMBL = New;
  subscribe();
}

void ManagerBattle::onStart() {
  if (m_oLeftTeamBuffL) ResetTeamBuff();
  ManagerBattleLabel::start(m_oMBL, m_oBAL);
  BattleRoleSetting::getInstance().init();
  if (!getFirstIA()) showFight(false);
}

void ManagerBattle::subscribe() {
  auto on = [&](NC_Msg message, void (ManagerBattle::*handler)(const Notification&)) {
    NC::DC().AddO({message, [this, handler](const Notification& n) { (this->*handler)(n); }, this});
  };
  on(NC_Msg::UISetPositon, &ManagerBattle::onUISetPositon);
  on(NC_Msg::DelayCB, &ManagerBattle::onDelayCB);
  on(NC_Msg::StartOneBattleRec4Save, &ManagerBattle::onStartOneBattleRec4Save);
  on(NC_Msg::BattleReload, &ManagerBattle::onBattleReload);
}

void ManagerBattle::announce(NC_Msg message, const Any& sender, const Any& data) {
  NC::DC().Post(message, sender, data);
}

void ManagerBattle::onFighterReady(BattleRoleC& c) {
  ManagerObject::MO().addRoleGo(c);
  if (!c.m_oBRV) return;
  delay(kPlacedAfter, [panel = c.m_oBRV, name = c.m_oBRD->name] {
    if (panel) ClickGuide::offer(panel->object(), XXYD_AddType::战斗, name);
  });
}

void ManagerBattle::showFight(bool on) {
  if (role_parent_go) role_parent_go->setActive(on);
  if (oPauseBattle) oPauseBattle->setActive(!on);
  if (m_oContinueL) m_oContinueL->object()->setActive(false);
}

void ManagerBattle::addText(const Text& text) {
  if (m_oTextList && !text.empty()) m_oTextList->add(text);
}

void ManagerBattle::reset() {
  if (m_oTextList) m_oTextList->clear();
}

void ManagerBattle::ResetTeamBuff() {
  if (m_oLeftTeamBuffL) m_oLeftTeamBuffL->setText("");
  if (m_oRightTeamBuffL) m_oRightTeamBuffL->setText("");
}

void ManagerBattle::SetTeamBuffName(bool isLeft, const Text& name, int value) {
  Label* label = (isLeft ? m_oLeftTeamBuffL : m_oRightTeamBuffL).get();
  if (label) label->setText(value == 0 ? Text("") : name + "(" + value + ")");
}

void ManagerBattle::SetTeamBuffVisible(bool b) {
  if (m_oLeftTeamBuffL) m_oLeftTeamBuffL->object()->setActive(b);
  if (m_oRightTeamBuffL) m_oRightTeamBuffL->object()->setActive(b);
}

void ManagerBattle::ResumePause() {
  delay(
      float(Battles::kActionSeconds), [this] { Resume(); }, "Resume");
}

void ManagerBattle::Resume() {
  if (Ptr<MB_InitAction> battle = getFirstIA()) battle->bIsPause = false;
}

void ManagerBattle::onBattleReload(const Notification& note) {
  Ptr<MB_RecData> rec = note.data.get<Ptr<MB_RecData>>();
  if (!IsMainThread()) {
    Loom::QueueOnMainThread([rec] { NC::DC().Post(NC_Msg::BattleReload, {}, rec); });
    return;
  }
  for (const Text& old : dicBattleRecData.keys()) onBattleEnd(old);
  if (!isSound(*rec) || !setUp(rec)) return showToast("战斗数据有误，无法开始");
  if (rec->bIsBattleHaveView) delay(kPlacedAfter, [] { ClickGuide::happened("战斗开始"); });
}

bool ManagerBattle::setUp(const Ptr<MB_RecData>& rec) {
  try {
    if (PlayerControl* player = PlayerControl::GI().get()) player->PreLoadRecD(*rec);
    bLastBattleIsPlot = rec->bIsPlotBattle;
    if (rec->bIsBattleHaveView) arrange(*rec);
    begin(rec);
    return true;
  } catch (const std::exception&) {
    logCaught("set-up of the battle " + rec->sRecBattleName.str());
    if (dicInitAction.has(rec->sRecBattleName)) onBattleEnd(rec->sRecBattleName);
    return false;
  }
}

void ManagerBattle::arrange(const MB_RecData& rec) {
  rows_[0] = rows_[1] = 0;
  Text leaders[2];
  for (const Ptr<BattleRoleData>& d : rec.m_aryRunRoleD) {
    rows_[d->m_bIsLeft] = std::max(rows_[d->m_bIsLeft], d->m_uIdx + 1);
    if (d->m_uIdx == 0) leaders[d->m_bIsLeft] = d->getNickName();
  }
  if (m_oTitleL) m_oTitleL->setText(leaders[1] + "  战  " + leaders[0]);
  isDuel_ = rows_[0] == 1 && rows_[1] == 1;
  layOut();
}

void ManagerBattle::layOut() {
  screen_ = {screen::width(), screen::height()};
  if (!m_oTextList) return;
  Tween::stop(role_parent_go.get(), Tween::Position);  // a blow has shaken them
  // Below the fighters; beside the right ones when those fill the field.
  constexpr float kRow = 195, kMost = 330;
  const float more = (screen_.y - 1280) / 2, bottom = -448 - more;
  const int most = std::max(rows_[0], rows_[1]);
  const bool beside = rows_[0] > 3 && rows_[1] <= 3;
  const float room = 300 + more - kRow * float((beside ? rows_[1] : most) - 1) - bottom;
  const float height = std::min(room, kMost);
  Rect log{-348, bottom, beside ? 336.f : 696.f, height};
  float size = isDuel_ ? kDuelSize : 1;
  // Few fighters stand in the middle of what is left.
  float y = isDuel_ ? 0 : beside || room < 60 ? 20 : more + (height - room) / 2;
  const float columnX = ScreenLayout::columnX();
  const bool isWide = columnX < 0;
  if (isWide) {
    log = Rect::around(columnX, 0, 696, screen_.y - 24);
    size = std::min({size * -2 * columnX / ScreenLayout::kColumn, 5 / float(most), 1.8f});
    y = 20 - size * (isDuel_ ? 127 : 380 - kRow * float(most - 1) / 2);
  }
  Object* frame = m_oTextList->object()->parent();
  frame->setActive(isWide || room > 60);
  frame->setPosition(log.centre());
  frame->need<Sprite>().setSize(log.width, log.height);
  m_oTextList->setSize(log.width - 40, log.height - 26);
  field->setX(isWide ? ScreenLayout::kColumn / 2 : 0);
  role_parent_go->setScale({size, size});
  role_parent_go->setY(y);
}

void ManagerBattle::onUpdate() {
  if (!(screen_ == Vec2{screen::width(), screen::height()})) layOut();
  for (const Ptr<MB_InitAction>& battle : dicInitAction.values()) tick(*battle);
}

void ManagerBattle::onDelayCB(const Notification& note) {
  Ptr<PostMsg> msg = note.data.get<Ptr<PostMsg>>();
  auto start = [self = Ref<ManagerBattle>(this), msg] {
    if (!self) return;
    self->delay(msg->o1.get<float>(), [msg] {
      if (msg->un_cb) return;
      if (msg->o4) {
        msg->o2.get<std::function<void(Any)>>()(msg->o4);
      } else {
        msg->o2.get<std::function<void()>>()();
      }
    });
  };
  if (IsMainThread()) {
    start();
  } else {
    Loom::QueueOnMainThread(start);
  }
}

void ManagerBattle::onUISetPositon(const Notification& note) {
  Ptr<PostMsg> msg = note.data.get<Ptr<PostMsg>>();
  m_aryPosGo.push_back({msg->o1.get<Ref<Object>>(), msg->o2.get<Vec2>()});
  delay(kPlacedAfter, [this] {
    for (const Placement& p : std::exchange(m_aryPosGo, {})) {
      const Vec2 place = !isDuel_ ? p.place : p.place.x < 0 ? kDuelLeft : kDuelRight;
      if (p.object) p.object->setPosition(place);
    }
  });
}

void ManagerBattle::replay(const Ptr<MB_RecData>& rec) {
  rec->rewind();
  rec->isOnlyShow = true;
  rec->bIsBattleHaveView = true;
  rec->bIsBattleLoadThread = false;
  NC::DC().Post(NC_Msg::BattleReload, Ref<ManagerBattle>(this), rec);
  showFight(true);
}

void ManagerBattle::onStartOneBattleRec4Save(const Notification& note) {
  Ptr<MB_RecData> rec = note.data.get<Ptr<MB_RecData>>();
  if (!rec) return logError("no battle record to show");
  for (const Ptr<BattleRoleData>& d : rec->m_aryInitRoleD) d->m_bIsPlayerC = false;
  rec->buf_dic = nullptr;
  replay(rec);
}

void ManagerBattle::onBattleEnd(const Text& name) {
  const bool runs = dicInitAction.has(name);
  Battles::onBattleEnd(name);
  if (!runs) return;
  // What the last action had asked for would wake the next battle too early.
  cancel("Resume");
  if (role_parent_go) role_parent_go->destroyChildren();
}

FighterView* ManagerBattle::makeView(BattleRoleC& c) {
  if (!role_go) return nullptr;
  Object* role = Object::copy(role_go, role_parent_go.get())->find("role");
  BattleRoleV* view = role ? role->get<BattleRoleV>() : nullptr;
  if (view) view->setUp();
  c.m_oBRV = view;
  c.viewOwner = view;
  return view;
}

Text ManagerBattle::lastChosenAction() const {
  return PlayerControl::GI() ? PlayerControl::GI()->GetLastActionName() : Text();
}
void ManagerBattle::showStep(int now, int max) {
  if (PlayerControl* player = PlayerControl::GI().get()) player->SetHuiHe(now, max);
}
void ManagerBattle::showTimeOut(MB_InitAction& battle, bool isLeftWin, int now, int max) {
  PlayerControl::ShowChaoShiEnd(battle, isLeftWin, now, max);
}
void ManagerBattle::showEnd(MB_InitAction& battle) {
  if (PlayerControl* player = PlayerControl::GI().get()) player->onBattleEnd(battle);
}
void ManagerBattle::compareStep(const List<Ptr<BattleRoleData>>& fighters, int step) {
  Manage4Battle::DebugRecD(fighters, step);
}
