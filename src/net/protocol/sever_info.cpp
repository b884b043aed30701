/*
 * Keeps the region list and answers look-ups in it by port, id or closed state. Init and
 * LoadSeverS fill it; the current region isn't stored but found on each call by comparing every
 * port, as text, with KV's m_sPort, so a changed connection shows at once.
 */
#include "net/protocol/sever_info.h"

#include "core/kv.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"

SeverInfo& SeverInfo::GI() {
  static auto* one = new SeverInfo;
  return *one;
}

void SeverInfo::Init() {
  const Text file = "/General/config_sever_info.json";
  try {
    LoadSeverS(G_Fun::tableText(file));
  } catch (...) {
    G_Fun::reportTable(file);
  }
}

void SeverInfo::LoadSeverS(const Text& s) {
  if (s.empty()) return;
  const Ptr<SeverInfoD> list = G_Fun::getObFromJosn<SeverInfoD>(s, "region list");
  if (!list) throw GameError("the region list is empty");
  // Starts from the known region, so a list without a "YJ_Sever" entry keeps the old one; of
  // several, the last wins. Both members are set only after the loop, so a throw leaves the old
  // list whole.
  Region otherWorld = m_oYJ_D;
  for (const auto& [key, region] : list->data) {
    if (!region) throw GameError("the region list has an empty entry " + key.str());
    if (region->platform == "YJ_Sever") otherWorld = region;
  }
  m_oData = list;
  m_oYJ_D = otherWorld;
}

SeverInfo::Region SeverInfo::getNowD() const {
  for (const auto& [key, region] : getD()) {
    if (toText(region->port) == KV::GI().m_sPort) return region;
  }
  return {};
}

bool SeverInfo::isYJ() const { return m_oYJ_D && toText(m_oYJ_D->port) == KV::GI().m_sPort; }

bool SeverInfo::isRank_YJ() const { return isYJ() && ManageSave::getSDE() == SaveDataE::YueKa_FS; }

SeverInfo::Region SeverInfo::getSeverD4ID(const Text& id) const {
  for (const auto& [key, region] : getD()) {
    if (region->id == id) return region;
  }
  return {};
}

SeverInfo::Regions SeverInfo::getOpenD(const Text& add) const {
  Regions open = New;
  for (const auto& [key, region] : getD()) {
    if (!region->is_close || region->id == add) open.add(key, region);
  }
  return open;
}

SeverInfo::Regions SeverInfo::getCloseD() const {
  Regions closed = New;
  for (const auto& [key, region] : getD()) {
    if (region->is_close) closed.add(key, region);
  }
  return closed;
}
