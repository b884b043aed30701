#pragma once
#include <map>
#include <memory>
#include <mutex>
#include <set>

#include "base/any.h"
#include "base/fields.h"
#include "core/nc_msg.h"

// One post on the bus.
struct Notification {
  Any sender;
  NC_Msg name = NC_Msg::NullEnum;
  Any data;
};

// One subscription. It is removed by its owner, and ends when the owner is destroyed.
struct NC_Event {
  NC_Msg name = NC_Msg::NullEnum;
  std::function<void(const Notification&)> m_oEvent;
  Ref<Counted> m_oObject;
  bool owned = false;

  NC_Event(NC_Msg name, std::function<void(const Notification&)> handler, Counted* owner)
      : name(name), m_oEvent(std::move(handler)), m_oObject(owner), owned(owner != nullptr) {}
};

// A general payload. For `DelayCB`: o1 the delay in seconds, o2 a std::function<void()>, or a
// std::function<void(Any)> that gets o4; `un_cb` set before the delay ends cancels it.
struct PostMsg : Record {
  Text type;
  bool un_cb = false;
  FIELDS(PostMsg, type, un_cb)
  Any o1, o2, o3, o4;
};

// The notification bus: carries messages between parts of the game that don't know each other.
class NC {
 public:
  static NC& DC();

  void AddO(NC_Event e);
  // Calls every subscriber now, in the order of subscription. The first error ends the post.
  void Post(const Notification& no);
  void Post(NC_Msg name, Any from = {}, Any data = {}) {
    Post(Notification{std::move(from), name, std::move(data)});
  }
  // Ends the observer's first subscription to each message, or to one.
  void RemoveO(const Counted* observer);
  void RemoveO(const Counted* observer, NC_Msg name);
  void Clear();
  int count(NC_Msg name);

 private:
  using Events = std::vector<std::shared_ptr<const NC_Event>>;
  std::shared_ptr<const NC_Event> at(NC_Msg name, size_t index);
  bool removeOne(Events& list, const Counted* observer);

  std::recursive_mutex lock_;
  std::map<NC_Msg, Events> m_dicEvent;
  // Messages that are posted too often to be logged.
  const std::set<NC_Msg> dicHidden{NC_Msg::SpringPanelBegin,         NC_Msg::SpringPanelFinish,
                                   NC_Msg::roleActionStart,          NC_Msg::roleActionEnd,
                                   NC_Msg::PersonInfoFlush4OneLabel, NC_Msg::UISetPositon};
};

// Runs `action` after so many seconds of game time, by way of the battle manager's clock.
void postDelay(float seconds, std::function<void()> action);
