#include "core/root/dormant/debug_tools.h"

#include <cmath>
#include <numbers>
#include <thread>

#include "base/log.h"
#include "core/base_data.h"
#include "engine/clock.h"
#include "persons/rules/dormant/world_event_log.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/table_person_info.h"

namespace {
size_t thisThread() { return std::hash<std::thread::id>()(std::this_thread::get_id()); }
}  // namespace

D_Fun& D_Fun::GI() {
  static auto* m_sD_Fun = new D_Fun;
  return *m_sD_Fun;
}

void D_Fun::setIsDebugTest(bool b) {
  if (!b) return;
  threadID = thisThread();
  isTestDebug = true;
}

bool D_Fun::getIsInDebugThread() const { return isTestDebug && threadID == thisThread(); }

void D_Fun::DebugBDInfo() {
  BaseData::startCensus();
  postDelay(1.01f, [] {
    std::string line = "test2 " + std::to_string(BaseData::alive()) +
                       " sum = " + std::to_string(BaseData::alive());
    for (const auto& [name, count] : BaseData::census()) {
      line += "\n  " + name + " " + std::to_string(count) + " since the first count";
    }
    logInfo(line);
  });
}

void D_Fun::PersonInfoShow4Table() {
  Ptr<M_PData> pd = ManagePerson::GI()->getPDByID("2");
  pd->printM_PData();
  Ptr<TablePersonInfoPostData> data = New;
  data->_data = pd;
  data->uJoinIdx = 1;
  NC::DC().Post(NC_Msg::PersonInfoShow4Table, nullptr, data);
}

void D_Fun::initTest() {
  if (m_oDebugGO) m_oDebugGO->setPosition({0, 0});
}

void Debug_TestDateBtn::onClick() {
  if (Ptr<ManageIGWorldEvent> log = ManageIGWorldEvent::GI()) log->LoadIGWEByThread();
}

void ShowFPS::onStart() {
  f_LastInterval = gameClock::real();
  if (Label* l = object()->get<Label>()) l->setText("FPS:0.00");
}

void ShowFPS::onUpdate() {
  ++i_Frames;
  double now = gameClock::real();
  if (now <= f_LastInterval + f_UpdateInterval) return;
  f_Fps = float(i_Frames / (now - f_LastInterval));
  i_Frames = 0;
  f_LastInterval = now;
  if (Label* l = object()->get<Label>()) l->setText(format("FPS:{0:F2}", f_Fps));
}

void ShowFPS::onLateUpdate() {
  if (!IsFollowCamera || !target) return;
  const float turn = std::remainder(target->worldRotation() - object()->rotation(), 360.f);
  const float part = std::min(1.f, rotationDamping * float(gameClock::delta()));
  const float yaw = object()->rotation() + turn * part;
  object()->setRotation(yaw);
  const float aside = std::sin(yaw * std::numbers::pi_v<float> / 180) * distance;
  object()->setWorldPosition({target->worldPosition().x - aside, 5});
}

void Test::printShow(const Notification& note) const {
  auto text = [](const Any& value) {
    if (value.is<Text>()) return value.get<Text>();
    return value.is<double>() ? toText(value.get<double>()) : Text(value ? "对象" : "");
  };
  logInfo(object()->name + "从," + text(note.sender) + ",接收一个信息内容:" + text(note.data) +
          ",通知名称为:" + nameOf(note.name));
}
