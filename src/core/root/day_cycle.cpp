// The end of a day and the start of the next one, across all features.
#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "faction/city_ma.h"
#include "faction/shi_li_ma.h"
#include "interact/action4.h"
#include "interact/rules/manage_character_action.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "story/rules/day_event_data.h"
#include "ui/chat_window.h"
#include "ui/main_screen/top_bar.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

namespace {

// The instance that the player is in, when it is tied to a person: there a day is a turn, which the
// server has to let pass.
Ptr<FuBenOne_D> personInstance() {
  const auto& instances = FuBenD_Ma::GI();
  const auto one = !Manage::isStory() && instances
                       ? instances->getD4ID(toText(Manage::m_uChapterPart))
                       : nullptr;
  return one && one->isPD_FB() ? one : nullptr;
}

const bool showsDate = TimeManage::showDate.set([] {
  if (Ref<UIManage> ui = UIManage::GI()) ui->flushTimeL();
});

const bool showsDayPart = TimeManage::showDayPart.set([](float part) {
  if (Ref<StateTime> clock = StateTime::GI()) clock->SetNowTime(part);
});

void closeDay() {
  TimeManage& time = TimeManage::GI();
  ShiLiMa::DayEnd();
  Action4Priority::GI().DayEnd();
  for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
    pd->m_uPD_NowHP = pd->m_uPD_NowMP = -1;
  }
  if (const auto& actions = ManageCharacterAction::GI()) actions->ResetFirstShow();
  if (Manage::isStory() || personInstance()) time.AddDay(false, 1);
  if (Ref<Manage> root = Manage::GI()) root->UpdateChapter(true);
  if (time.getTimeVerion() > 1) CityMa::GI().DayEnd();
  TimeManage::showDate();
  ManageSave::GI()->DayEnd();
  DayEventData::GI()->DayEnd();
}

// The server has let the turn pass. Until then the day goes on: a refusal changes nothing.
void passTurn(const WS_F_PDFB_PassRoundRC& reply) {
  closeDay();
  TimeManage::GI().DayEndLogic();
  if (Ref<Manage> root = Manage::GI()) root->RunPosTo(reply.dicFB_Run, false);
  if (const auto instance = personInstance()) player().setXingDongLi(instance->init_xdl);
  if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->flushXDL();
}

const bool endsDay = TimeManage::endDay.set([] {
  if (personInstance()) return request(kF_PDFB_PassRound, {}, &passTurn);
  closeDay();
  TimeManage::GI().DayEndLogic();
  ManageSave::GI()->Save(true);
});

const bool finishesDay = TimeManage::finishDay.set([] {
  TimeManage& time = TimeManage::GI();
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->UpdataCharacterPosD();
  // A month of the second chapter begins with the steward's report instead.
  if (time.getTimeVerion() != 2) {
    ChatWindow::addText(ChatWindow::getEnterPlaceS(time.getNextRoundS()));
  }
  time.DayStart();
  if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->fullHP_Mp(true);
});

const bool startsDay = TimeManage::startDay.set([] {
  Action4Priority::GI().DayStart();
  if (Manage::isStory()) {
    const int day = TimeManage::GI().getTimeD()->getNum();
    logInfo("DayStart " + std::to_string(day));
    const Ptr<DayEventOneData> event = DayEventData::GI()->getDByDay(day);
    if (event && event->from) {
      ChatWindow::addText(ChatWindow::getChuanWenS(event->from + "：" + event->text));
    }
  }
  ManageSave::GI()->DayStart();
  // What views show of persons waits for this.
  NC::DC().Post(NC_Msg::runHeroUIFlush);
  const int part = Manage::isStory() && Manage::autoUpdateChapter ? 1 : Manage::m_uChapterPart;
  auto move = make<PlayerMoveC>(part);
  if (const auto instance = personInstance(); instance && instance->pos.count() > 1) {
    move->x = instance->pos[0];
    move->y = instance->pos[1];
  }
  if (Ref<Manage> root = Manage::GI()) root->SetNowC_Part(move, true);
  if (Manage::isStory()) DayEventData::GI()->DayStart();
});

}  // namespace
