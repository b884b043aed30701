#include "core/base_data.h"

#include <mutex>
#include <unordered_map>

namespace {

std::atomic<int64_t> created{0}, living{0};
std::atomic<bool> counting{false};

struct Census {
  std::mutex lock;
  std::unordered_map<int64_t, BaseData::D_BD_Info> byId;
};
Census& theCensus() {
  static Census* one = new Census;
  return *one;
}

}  // namespace

BaseData::BaseData() : m_sBD_ID(++created) {
  ++living;
  if (!counting) return;
  Census& c = theCensus();
  std::lock_guard guard(c.lock);
  c.byId.emplace(m_sBD_ID, D_BD_Info{.record = this});
}

BaseData::BaseData(const BaseData& o) : BaseData() { *this = o; }

BaseData& BaseData::operator=(const BaseData& o) {
  dicType = o.dicType;
  bIsSaveToData = o.bIsSaveToData;
  return *this;
}

BaseData::~BaseData() {
  --living;
  if (!counting) return;
  Census& c = theCensus();
  std::lock_guard guard(c.lock);
  c.byId.erase(m_sBD_ID);
}

void BaseData::startCensus() { counting = true; }
int64_t BaseData::alive() { return living; }
int64_t BaseData::BD_CreatedNum() { return created; }

std::map<std::string, int> BaseData::census() {
  Census& c = theCensus();
  std::lock_guard guard(c.lock);
  std::map<std::string, int> out;
  for (const auto& [id, info] : c.byId) ++out[info.record->recordType().name];
  return out;
}
