#include "data/tou_xiang_d.h"

#include "base/files.h"
#include "base/platform.h"
#include "core/random.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"

Ptr<TouXiangD> TouXiangD::GI() {
  static Ptr<TouXiangD> one = New;
  return one;
}

void TouXiangD::Init() {
  if (m_oData) return;
  m_oData = G_Fun::loadTable<TouXiangDD>("/General/config_touxiang.json");
  for (const auto& [id, group] : m_oData->data) list_tx.addAll(group->list_tx_n);
}

Text TouXiangD::getPD_TX(const Text& pd_name) const {
  if (Session::isStory()) return {};
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (player && player->getName() == pd_name) return player->m_oTF_D->m_sTX;
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    if (saved->n == pd_name) return saved->m_oTF_D->m_sTX;
  }
  return {};
}

Text TouXiangD::pictureOf(const Text& pd_name, const Text& portrait) {
  const Text file = platform::assetsFolder() + "/images/" + portrait + ".png";
  return portrait && fileExists(file) ? portrait : pd_name;
}

Text TouXiangD::getPD_TX_N(int n) const {
  for (const auto& [id, group] : m_oData->data) {
    if (n < group->min || n >= group->max) continue;
    return group->list_tx_n.get(chance::next(0, group->list_tx_n.count()));
  }
  return {};
}
