// What the save manager does for the online world: a dungeon's own saved game, and the report of a
// story that went wrong.
#include "base/type_of.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "interact/action4.h"
#include "net/login/login4_user_name.h"
#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/service_messages.h"
#include "net/request.h"
#include "net/socket/ws_run.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/main_screen/top_bar.h"
#include "ui/main_screen/world_menu.h"
#include "world/explore_manage.h"

namespace {

const bool entersDungeonSave = gameHooks::enterDungeonSave.set([](const Ptr<SaveData>& sd,
                                                                  const Ptr<WS_SaveFB_C>& fb_c) {
  Manage::ResetData();
  ManagePerson::GI()->LoadDataByString(G_Fun::getObToJosn(sd), "", true);
  if (Ref<StateTime> clock = StateTime::GI()) {
    clock->FlushL();
    clock->SetType(0);
  }
  if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->flushXDL();
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->Update4FS_JuQing();
  Action4Priority::GI().DayStart();
  Ref<Manage> root = Manage::GI();
  Ref<ExploreManage> map = ExploreManage::GI();
  if (root && fb_c) {
    root->AutoEnterFB(fb_c, true, true);
  } else if (root && map) {
    const Vec2 pos = map->getNowPos();
    root->SetNowC_Part(make<PlayerMoveC>(Manage::m_uChapterPart, toInt(pos.x), toInt(pos.y)), true);
  }
  if (Ref<StateTopMa> top = StateTopMa::GI()) top->Show(true);
  Loom::QueueOnMainThread([name = player().getName()] {
    ChatWindow::addText(
        ChatWindow::getDefaltCol(),
        format("在此副本中，你将扮演{0}，在世界按钮中可以离开，另外如没有完成副本将会没有收益。",
               G_Fun::getPD_Name(name)));
  });
});

const bool leavesDungeonSave = gameHooks::leaveDungeonSave.set([] {
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->Hide();
  Manage::ResetData();
  if (Ref<Manage> root = Manage::GI()) {
    root->WS_GetFreeSaveDataFun4_FS(G_Fun::getObToJosn(ManageSave::GI()->SD), nullptr, true, false);
  }
});

void sendReport(const WS_ReportErrorC& report, const std::function<void()>& over) {
  const auto done = [over] {
    showToast("上传成功。");
    over();
  };
  request(kReportError, report, done,
          {.refused = [over](const auto&) { over(); }, .unanswered = over});
}

const bool reportsFault = gameHooks::reportFault.set([] {
  auto report = make<WS_ReportErrorC>();
  report->setting = G_Fun::getObToJosn(MS::ManageSetting::GI().withoutAccounts());
  if (!Manage::isStory()) return sendReport(*report, [] {});
  if (!SaveData::isFileExists("qox_save01")) return showToast("没有发现存档。");
  report->jq_sd = SaveData::LoadData4CompressString("qox_save01");
  // The story has no connection. One is opened where the player has been online since the program
  // began, with his ticket and for this report alone.
  const auto hangUp = [] {
    if (Manage::isStory()) WS_Run::GI().ReConnect();
  };
  Manage::ConnectIP(G_Fun::String2Int(KV::GI().m_sPort), [report, hangUp] {
    request(kLogin4Verify, *Login4UserName::getVC(), [=] { sendReport(*report, hangUp); },
            {.refused = [hangUp](const auto&) { hangUp(); }, .unanswered = hangUp});
  });
});

}  // namespace
