#pragma once
#include <array>
#include <chrono>
#include <mutex>

#include "data/player_action.h"

// One of the four parts of a world event: who, what, when or where.
class IG_UUID : public BaseData {
 public:
  IG_UUID() = default;
  IG_UUID(Text name, Text type) : m_sName(std::move(name)), m_sType(std::move(type)) {}
  const Text& getUUID() const { return m_sName; }

  Text m_sName, m_sType;
  FIELDS_OF(IG_UUID, BaseData, m_sName, m_sType)
  FIELD_NOTES(IG_UUID, {"m_sType", NotInJson})
};

class IG_Person : public IG_UUID {
 public:
  IG_Person() = default;
  IG_Person(const Text& name, Text id) : IG_UUID(name, "Person"), m_ID(std::move(id)) {}
  Text m_ID;
  FIELDS_OF(IG_Person, IG_UUID, m_ID)
};

class IG_Event : public IG_UUID {
 public:
  IG_Event() = default;
  explicit IG_Event(const Ptr<PlayerAction>& pa) : IG_UUID(pa->name, "Event"), m_IG_PA(pa) {
    pa->bIsSaveToData = true;
  }
  Ptr<PlayerAction> m_IG_PA;
  FIELDS_OF(IG_Event, IG_UUID, m_IG_PA)
  FIELD_NOTES(IG_Event, {"m_IG_PA", NotInJson})
};

class IG_Time : public IG_UUID {
 public:
  explicit IG_Time(const Text& text = {}) : IG_UUID(text, "Time") {}
  FIELDS_OF(IG_Time, IG_UUID)
};

class IG_Scene : public IG_UUID {
 public:
  explicit IG_Scene(const Text& text = {}) : IG_UUID(text, "Scene") {}
  FIELDS_OF(IG_Scene, IG_UUID)
};

class IG_Result : public BaseData {
 public:
  List<Ptr<ActionData>> m_oIG_AD;
  FIELDS_OF(IG_Result, BaseData, m_oIG_AD)
};

// One completed action. An entry read from a day file has its result only.
class IGWorldEvent : public BaseData {
 public:
  // "甲_早上_在城_修炼", and with `withGains` each gain behind it.
  Text getEventString(bool withGains) const;

  Ptr<IG_Person> m_oP;
  Ptr<IG_Event> m_oE;
  Ptr<IG_Time> m_oT;
  Ptr<IG_Scene> m_oS;
  Ptr<IG_Result> m_sResult = New;
  FIELDS_OF(IGWorldEvent, BaseData, m_oP, m_oE, m_oT, m_oS, m_sResult)
  FIELD_NOTES(IGWorldEvent, {"m_oP", NotInJson}, {"m_oE", NotInJson}, {"m_oT", NotInJson},
              {"m_oS", NotInJson})
};

// Entries by the names of person, event, time and scene. A day file holds one of these.
struct IG_SortWorldEvent : Record {
  using Keys = std::array<Text, 4>;
  // Files an entry, unless there is one under these names.
  void sortWorldEventFun(const Keys& keys, const Ptr<IGWorldEvent>& entry);
  // The entries under these names; "*" stands for every name.
  List<Ptr<IGWorldEvent>> getItem(const Keys& keys) const;
  void clear() { m_e.clear(); }

  Dic<Text, Dic<Text, Dic<Text, Dic<Text, Ptr<IGWorldEvent>>>>> m_e = New;
  Text sLastDayString = "";  // the date of the last entry
  FIELDS(IG_SortWorldEvent, m_e, sLastDayString)
};

// The log of who did what, when and where.
class ManageIGWorldEvent : public Counted {
 public:
  // The log on which `Start` was called; none in the game.
  static Ptr<ManageIGWorldEvent> GI() { return m_sIGWE.lock(); }
  void Start();

  void compeleteAction(M_PData& person, const Text& time, const Text& scene,
                       const Ptr<PlayerAction>& action);
  Ptr<IGWorldEvent> genEvent(const IG_Person& person, const IG_Event& event, const IG_Time& time,
                             const IG_Scene& scene);
  List<Ptr<IGWorldEvent>> getItem(const IG_SortWorldEvent::Keys& keys) const {
    return sWE->getItem(keys);
  }
  // Whether `a` is earlier than `b`; their times must be dates.
  static bool SortVertical(const Ptr<IGWorldEvent>& a, const Ptr<IGWorldEvent>& b);

  // The log as the text of a day file, and the name of such a file in the save folder.
  Text saveIGWE() const;
  static Text dayFileName(const TimeBase& day);
  // Has workers read the day files from day 1 up to the first that is missing; once in a run. A
  // file that can't be read is logged and left out.
  void LoadIGWEByThread();
  // The files still to be read, −1 before the load; and the logs read so far, by file name.
  int filesLeft() const;
  Dic<Text, Ptr<IG_SortWorldEvent>> loaded() const;
  // Logs the time since the last call, or since the log or its load began.
  void testf(int n);

 private:
  void LoadIGWEByThreadStart(const Text& fileName);

  static inline Ref<ManageIGWorldEvent> m_sIGWE;
  Ptr<IG_SortWorldEvent> sWE = New;
  std::chrono::steady_clock::time_point startTime;
  mutable std::mutex lock_;  // of the two below
  int uLoadThread = -1;
  Dic<Text, Ptr<IG_SortWorldEvent>> dicWeData = New;
};
