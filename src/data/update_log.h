#pragma once
#include "base/fields.h"

// One entry of the update log.
struct UpdateLogOneD : Record {
  Text id, content, title, time;
  int idx = 0;  // higher is newer
  FIELDS(UpdateLogOneD, id, content, title, time, idx)
};

struct UpdateLogD : Record {
  Dic<Text, Ptr<UpdateLogOneD>> data = New;
  FIELDS(UpdateLogD, data)
};

// What has changed from version to version.
class UpdateLog : public Counted {
 public:
  static Ptr<UpdateLog> GI();
  void Init();
  const Dic<Text, Ptr<UpdateLogOneD>>& getD() const { return m_oData->data; }
  Ptr<UpdateLogOneD> getD4ID(const Text& id) const { return m_oData->data[id]; }
  Ptr<UpdateLogD> m_oData = New;

 private:
  bool read_ = false;
};
