#include "core/base_data.h"

namespace {

std::atomic<int64_t> created{0};
std::atomic<int> live{0};

}  // namespace

BaseData::BaseData() : m_sBD_ID(++created) { ++live; }

BaseData::BaseData(const BaseData& o)
    : Record(o), dicType(o.dicType), bIsSaveToData(o.bIsSaveToData), m_sBD_ID(++created) {
  ++live;
}

BaseData& BaseData::operator=(const BaseData& o) {
  dicType = o.dicType;
  bIsSaveToData = o.bIsSaveToData;
  return *this;
}

BaseData::~BaseData() { --live; }

int BaseData::liveCount() { return live; }
