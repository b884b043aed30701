#include "core/nc.h"

#include <sstream>
#include <thread>

#include "base/log.h"
#include "core/kv.h"

NC& NC::DC() {
  static NC* defaultCenter = new NC;
  return *defaultCenter;
}

void NC::AddO(NC_Event e) {
  std::lock_guard guard(lock_);
  if (!e.m_oEvent) return logError("在AddObserver函数中指定的是空名称!.");
  NC_Msg name = e.name;
  m_dicEvent[name].push_back(std::make_shared<const NC_Event>(std::move(e)));
}

void NC::Post(const Notification& no) {
  if (KV::GI().bIsShowPostMsgLog && !dicHidden.contains(no.name)) {
    std::ostringstream line;
    line << "<color=red>";
    if (no.name == NC_Msg::InitGameMsg) {
      line << "Post " << nameOf(no.name).str() << "(</color> "
           << (no.data.is<Text>() ? no.data.get<Text>().str() : "");
    } else {
      line << std::this_thread::get_id() << " Post " << nameOf(no.name).str() << "(</color>";
    }
    logInfo(line.str());
  }
  // The length is looked at anew each time: a handler may subscribe others.
  for (size_t i = 0; auto event = at(no.name, i); ++i) {
    try {
      event->m_oEvent(no);
    } catch (...) {
      logCaught(nameOf(no.name).str() + " ");
      return;
    }
  }
}

// The subscription at that place; those of destroyed owners are dropped on the way.
std::shared_ptr<const NC_Event> NC::at(NC_Msg name, size_t index) {
  std::lock_guard guard(lock_);
  auto found = m_dicEvent.find(name);
  if (found == m_dicEvent.end()) return nullptr;
  Events& list = found->second;
  while (index < list.size() && list[index]->owned && !list[index]->m_oObject) {
    list.erase(list.begin() + long(index));
  }
  return index < list.size() ? list[index] : nullptr;
}

bool NC::removeOne(Events& list, const Counted* observer) {
  for (size_t i = 0; i < list.size(); ++i) {
    if (!list[i]->owned || !(list[i]->m_oObject == observer)) continue;
    list.erase(list.begin() + long(i));
    return true;
  }
  return false;
}

void NC::RemoveO(const Counted* observer) {
  std::lock_guard guard(lock_);
  for (auto& [name, list] : m_dicEvent) removeOne(list, observer);
}

void NC::RemoveO(const Counted* observer, NC_Msg name) {
  std::lock_guard guard(lock_);
  if (auto found = m_dicEvent.find(name); found != m_dicEvent.end()) {
    removeOne(found->second, observer);
  }
}

void NC::Clear() {
  std::lock_guard guard(lock_);
  m_dicEvent.clear();
}

int NC::count(NC_Msg name) {
  std::lock_guard guard(lock_);
  auto found = m_dicEvent.find(name);
  return found == m_dicEvent.end() ? 0 : int(found->second.size());
}

void postDelay(float seconds, std::function<void()> action) {
  Ptr<PostMsg> msg = New;
  msg->o1 = seconds;
  msg->o2 = std::move(action);
  NC::DC().Post(NC_Msg::DelayCB, nullptr, msg);
}
