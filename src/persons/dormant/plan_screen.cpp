/*
 * Brings up the day plan and hosts the battle screen as one of its pages. `DayPlan::load` creates
 * the long-lived part, whose `onCreate` starts the clock, workers and catalogue on a provisional
 * date; the catalogue is finished when the pre-loading reports its end. `show` then spawns the
 * screen, moves the clock to the game's real date and prepares the persons for it. `PlanScreen`
 * follows page changes and decides each frame whether the battle is in view.
 */
#include "persons/dormant/plan_screen.h"

#include "battle/dormant/day_battles.h"
#include "battle/manager_battle.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/dormant/manage_text.h"
#include "data/manage_wu_gong.h"
#include "data/ui_fun.h"
#include "engine/template.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/manage_win.h"
#include "ui/manage_color.h"

namespace {

constexpr int kFirstCrystals = 30;  // the story has none

// Gives the names of arts, goods, actions and events their colours in logs and plots.
void colourPlanNames(const ManageAction& catalogue) {
  // Without a colour manager the names simply stay uncoloured.
  const Ref<ManageColor> colours = ManageColor::GI();
  if (!colours) return;
  const auto add = [&](const Text& name, Colour c) {
    colours->addToManageColorKey(name, c.r, c.g, c.b, c.a);
  };
  constexpr Colour kBookBlue{0, 0.8352941f, 1, 1};
  for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
    add(art->m_sName, UI_Fun::magenta);
  }
  for (const auto& [name, goods] : MG::ManageGoods::GI()->getDicGoods4Name()) {
    add(name, goods->uGoodsType == goodsDataType::秘籍 ? kBookBlue : UI_Fun::magenta);
  }
  add("残章", UI_Fun::magenta);
  for (const auto& [key, action] : catalogue.getDicAction()) add(action->name, UI_Fun::yellow);
  for (const auto& [name, event] : ManageEvent::GI()->getEventDic4Name()) add(name, UI_Fun::yellow);
}

}  // namespace

void DayPlan::load() {
  Object* holder = Object::create("day plan", Manage::GI()->object());
  holder->add<DayPlan>()->workers_->StartThread4PreLoad();
}

// Saving is switched off for as long as the plan lives, and both flags are kept so that
// `onDestroy` can restore them. The clock is created and initialised before the workers, which
// take it as their argument. Its date of 1, 1, 1 is a placeholder that `show` replaces.
void DayPlan::onCreate() {
  savedBefore_ = std::exchange(KV::GI().bIsSaveData, false);
  showedPlotBefore_ = KV::GI().bIsShowPlot;
  DayPlanSource::current = standIn_.get();
  object()->add<DayBattles>();
  clock_ = object()->add<ManageTime>();
  clock_->setTime(1, 1, 1);
  clock_->init();
  workers_->start(clock_);
  catalogue_->init();
  worldEvents_->Start();
  ManageText::GI()->onStart();
  const auto onPreLoaded = [this](const Notification& n) {
    // `InitGameMsg` can carry other payloads, so the type is tested before the text is read.
    // Unsubscribing first keeps a repeated message from running `initEnd` again.
    if (!n.data.is<Text>() || n.data.get<Text>() != "isThreadLoadEnd") return;
    NC::DC().RemoveO(this);
    catalogue_->initEnd();
  };
  NC::DC().AddO({NC_Msg::InitGameMsg, onPreLoaded, this});
}

void DayPlan::onDestroy() {
  KV::GI().bIsSaveData = savedBefore_;
  KV::GI().bIsShowPlot = showedPlotBefore_;
  DayPlanSource::current = nullptr;
}

// The order counts. The clock gets its menu and pages, then the date, and only then is the
// calendar data built; `enrolPersons` afterwards reads the clock's time. Plots are switched on
// last, when everything is set up.
void DayPlan::show() {
  const TimeData& date = *TimeManage::GI().getTimeD();
  Object* screen = spawn("persons/dormant/plan_screen", Manage::GI()->object());
  screen->setSiblingIndex(ManageWin::GI()->object()->siblingIndex());
  const auto& pages = screen->need<PlanScreen>();
  clock_->oUpMenu = pages.m_oUpMenu;
  clock_->m_aryPs = pages.m_aryPs;
  clock_->setTime(date.GetY(), date.GetM(), date.GetD());
  clock_->init();
  clock_->initCalendarData();
  catalogue_->initTimeData();
  colourPlanNames(*catalogue_);
  enrolPersons();
  KV::GI().bIsShowPlot = true;
}

// Crystals are raised to a minimum, not added: a person with 12 gets 30, one with 45 keeps 45, and
// a second run changes neither. The player is also given every life skill, with 0 as the second
// argument.
void DayPlan::enrolPersons() const {
  ManagePerson& roster = *ManagePerson::GI();
  roster.fillRanking();
  for (const Ptr<M_PData>& person : roster.getPDList4ID()) {
    person->m_uSpar = std::max(person->m_uSpar, kFirstCrystals);
    person->flushDPA(*clock_->getNowTime());
  }
  for (const auto& [name, skill] : ManageLifeSkills::GI()->getLifeSkill())
    player().learnLSD(name, 0);
}

// Events are laid a quarter of a day apart, one for each part. Starting at 10.0 they fall on 10.0,
// 10.25, 10.5 and 10.75, and the fifth on 11.0, the next day.
void DayPlan::offerEvents() const {
  float time = clock_->getNowTimeNumber();
  for (const auto& [name, event] : ManageEvent::GI()->getEventDic4Name()) {
    catalogue_->addEventPA(time, name);
    time += 0.25f;  // no two come at one time
  }
}

void PlanScreen::onCreate() {
  const Ref<Manage> root = Manage::GI();
  root->m_oExploreGo->setActive(false);
  // The battle object is moved here, not copied, so `onLateUpdate` can steer the same one through
  // `Manage`.
  root->m_oBattleGo->setParent(m_oBattleSlot.get(), false);
  m_oMenu->wrapContent = m_oPageRow;
  m_oPages->object()->need<ScrollViewEvent>().mBM = m_oMenu;
  // The origin is the centre of the view, so the content starts half a page to the left. Three
  // pages 720 wide give a left edge of −360 and a width of 2160.
  m_oPages->setContentBounds({-m_oPages->width / 2, -m_oPages->height / 2,
                              m_oPages->width * float(m_oPageRow->childCount()), m_oPages->height});
  ManageWin::GI()->m_oMainSV = m_oPages;
  ManageWin::GI()->oCenterWin = m_oPages->object();
  const auto enterPage = [this](const Notification& n) {
    isOnBattlePage_ = n.data.get<Text>() == "战斗";
  };
  NC::DC().AddO({NC_Msg::onEnterPage, enterPage, this});
  // Answers the tap on a battle link in the day's log by showing the battle window.
  NC::DC().AddO({NC_Msg::StartOneBattleRec,
                 [](const Notification&) { Manage::GI()->showBattleWin(); }, this});
}

// The captions of the pages are made in this frame and subscribe in the next.
void PlanScreen::onStart() {
  delay(0.05f, [this] {
    const Ref<PlanScreen> self = this;
    m_oUpMenu->setTimeSprite(0);
    // The rank is sent as text, because the day panel reads the payload as `Text` and sets it
    // between its own words.
    const int rank = ManagePerson::GI()->getPlayerRankByName(player().getName());
    NC::DC().Post(NC_Msg::onUpdateRank, self, toText(rank));
    NC::DC().Post(NC_Msg::Event_ManageStartOver, self);
  });
}

// The battle screen moves itself away when a replay is closed; here the page decides.
void PlanScreen::onLateUpdate() {
  // Running late in each frame lets this position win over one set earlier in the same frame. Off
  // its page the battle is pushed far to the left rather than deactivated.
  constexpr float kAway = -20000;
  Manage::GI()->m_oBattleGo->setX(isOnBattlePage_ ? 0 : kAway);
  ManagerBattle& battles = *ManagerBattle::GI();
  const Ptr<MB_InitAction> running = battles.getFirstIA();
  // There may be no battle at all, so `running` is tested first. On the battle page the fight is
  // hidden unless a battle with a view is running.
  if (isOnBattlePage_ && !(running && running->oRecData->bIsBattleHaveView)) {
    battles.showFight(false);
  }
}

// Reads the clock each frame, so the caption also follows pauses made elsewhere, such as by
// opening the ranking. Comparing first avoids setting the same caption every frame.
void BtnTimeStart::onUpdate() {
  const Text caption = ManageTime::GI()->isPause ? "开始" : "暂停";
  if (auto& button = object()->need<Button>(); button.caption() != caption) {
    button.setCaption(caption);
  }
}
