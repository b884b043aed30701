#include "persons/rules/dormant/world_event_log.h"

#include "core/dormant/day_clock.h"
#include "core/dormant/worker_pool.h"
#include "core/json.h"
#include "core/kv.h"
#include "data/m_pdata.h"
#include "data/save_files.h"

namespace {

void collectEvents(const Ptr<IGWorldEvent>& entry, const Text*, List<Ptr<IGWorldEvent>>& found) {
  found.add(entry);
}

template <class Below>
void collectEvents(const Dic<Text, Below>& level, const Text* key, List<Ptr<IGWorldEvent>>& found) {
  for (const auto& [name, below] : level) {
    if (*key == "*" || *key == name) collectEvents(below, key + 1, found);
  }
}

}  // namespace

Text IGWorldEvent::getEventString(bool withGains) const {
  Text text = m_oP->m_sName + "_" + m_oT->m_sName + "_在" + m_oS->m_sName + "_" + m_oE->m_sName;
  if (!withGains) return text;
  for (const Ptr<ActionData>& gain : m_sResult->m_oIG_AD) {
    text += " " + nameOf(gain->key) + " " + gain->value;
  }
  return text;
}

void IG_SortWorldEvent::sortWorldEventFun(const Keys& keys, const Ptr<IGWorldEvent>& entry) {
  m_e.need(keys[0]).need(keys[1]).need(keys[2]).tryAdd(keys[3], entry);
}

List<Ptr<IGWorldEvent>> IG_SortWorldEvent::getItem(const Keys& keys) const {
  List<Ptr<IGWorldEvent>> found = New;
  collectEvents(m_e, keys.data(), found);
  return found;
}

void ManageIGWorldEvent::Start() {
  m_sIGWE = this;
  startTime = std::chrono::steady_clock::now();
}

void ManageIGWorldEvent::testf(int n) {
  const auto now = std::chrono::steady_clock::now();
  const std::chrono::duration<double> spent = now - std::exchange(startTime, now);
  logInfo(format("testf {0} {1:F3} s", n, spent.count()));
}

void ManageIGWorldEvent::compeleteAction(M_PData& person, const Text& time, const Text& scene,
                                         const Ptr<PlayerAction>& action) {
  sWE->sLastDayString = DayClock::getTimeBaseByNumber(action->m_fPADay)->toTimeString();
  genEvent(IG_Person(person.getName(), toText(person.id)), IG_Event(action), IG_Time(time),
           IG_Scene(scene));
}

Ptr<IGWorldEvent> ManageIGWorldEvent::genEvent(const IG_Person& person, const IG_Event& event,
                                               const IG_Time& time, const IG_Scene& scene) {
  const Ptr<IGWorldEvent> entry = New;
  entry->m_oP = make<IG_Person>(person);
  entry->m_oE = make<IG_Event>(event);
  entry->m_oT = make<IG_Time>(time);
  entry->m_oS = make<IG_Scene>(scene);
  if (KV::GI().bIsShowPD_DayActionLog) logInfo(entry->getEventString(true));
  sWE->sortWorldEventFun({person.m_sName, event.m_sName, time.m_sName, scene.m_sName}, entry);
  return entry;
}

bool ManageIGWorldEvent::SortVertical(const Ptr<IGWorldEvent>& a, const Ptr<IGWorldEvent>& b) {
  const auto timeOf = [](const IGWorldEvent& entry) {
    return DayClock::getTimeBaseByString(entry.m_oT->m_sName)->toNumber();
  };
  return timeOf(*a) < timeOf(*b);
}

Text ManageIGWorldEvent::saveIGWE() const { return G_Fun::getObToJosn(sWE, 1); }

Text ManageIGWorldEvent::dayFileName(const TimeBase& day) {
  return "saveIGWE_" + day.toTimeString();
}

void ManageIGWorldEvent::LoadIGWEByThread() {
  if (filesLeft() != -1) return;
  startTime = std::chrono::steady_clock::now();
  List<Text> files = New;
  for (auto day = make<TimeBase>(1, 1, 1); SaveFiles::isFileExists(dayFileName(*day));
       day = DayClock::getTimeNextDay(*day)) {
    files.add(dayFileName(*day));
  }
  {
    const std::lock_guard guard(lock_);
    uLoadThread = files.count();
  }
  logInfo("LoadIGWEByThreadStart " + toText(files.count()));
  for (const Text& file : files) {
    WorkerPool::GI().queue("LoadIGWE", [self = Ptr<ManageIGWorldEvent>(this), file] {
      self->LoadIGWEByThreadStart(file);
    });
  }
}

void ManageIGWorldEvent::LoadIGWEByThreadStart(const Text& fileName) {
  Ptr<IG_SortWorldEvent> day;
  try {
    day = G_Fun::getObFromJosn<IG_SortWorldEvent>(SaveFiles::LoadData4CompressString(fileName),
                                                  "LoadIGWE");
  } catch (...) {
    logCaught("the day file " + fileName.str());
  }
  const std::lock_guard guard(lock_);
  if (day) dicWeData.set(fileName, day);
  --uLoadThread;
}

int ManageIGWorldEvent::filesLeft() const {
  const std::lock_guard guard(lock_);
  return uLoadThread;
}

Dic<Text, Ptr<IG_SortWorldEvent>> ManageIGWorldEvent::loaded() const {
  const std::lock_guard guard(lock_);
  return dicWeData.copy();
}
