#pragma once
#include "base/fields.h"

class M_PData;

ENUM(GJ_TaskType, 立即完成, 持续)

// One idle task of the home screen: it pays at once and then cools down.
struct GuaJiTaskOneD : Record {
  // Logs a row whose reward names and amounts don't pair up.
  void init() const;
  GJ_TaskType getType() const { return GJ_TaskType(type); }

  // What keeps a person from the task, apart from its cool-down.
  bool needsBreakthrough(const M_PData& person) const;
  bool isTooHardFor(const M_PData& person) const;
  bool isOutgrownBy(const M_PData& person) const;

  Text id, name;
  int cd = 0;       // cool-down in seconds
  int needIdx = 0;  // lowest cap index
  int maxExp = 0;   // above it on either track the task pays nothing
  int minExp = 0;   // one track has to reach it
  List<Text> addkey;
  List<int> addValue;
  Text complete_t, pass_t, cd_t;  // log lines: done, outgrown, cooling down
  int type = 0;
  FIELDS(GuaJiTaskOneD, id, name, cd, needIdx, maxExp, minExp, addkey, addValue, complete_t, pass_t,
         cd_t, type)
};

struct GuaJiTaskD : Record {
  Dic<Text, Ptr<GuaJiTaskOneD>> data = New;
  FIELDS(GuaJiTaskD, data)
  Dic<Text, Ptr<GuaJiTaskOneD>> name_data = New;
};

// The table of idle tasks.
class GuaJiTask : public Counted {
 public:
  static Ptr<GuaJiTask> GI();
  // Reads the table; a second call does nothing.
  void Init();

  // The look-ups answer none for an unknown task.
  Ptr<GuaJiTaskOneD> getDByID(const Text& id) const { return m_oData->data.get(id); }
  Ptr<GuaJiTaskOneD> getDByName(const Text& name) const { return m_oData->name_data.get(name); }
  const Dic<Text, Ptr<GuaJiTaskOneD>>& getD() const { return m_oData->data; }

 private:
  Ptr<GuaJiTaskD> m_oData = New;
  bool read_ = false;
};
