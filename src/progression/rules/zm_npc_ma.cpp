#include "progression/rules/zm_npc_ma.h"

#include <algorithm>

#include "base/log.h"
#include "core/list_tools.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/mirror.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

constexpr const char *kAptitudeCondition = "五行", *kStageCondition = "境界";

const bool oldSectMirrored = Mirror::extensions.add([](Mirror& mirror) {
  const PD_ZM_NPC_D& standing = *player().m_oZM_NPC_D;
  mirror.texts.set("old sect", standing.zm_n);
  mirror.numbers.set("contribution to the old sect", standing.zm_gx);
  mirror.numbers.set("reputation in the old sect", standing.zm_sw);
});

}  // namespace

void ZM_NPC_OneD::init() const {
  if (!G_Fun::CompareListNum(join_k, join_v)) logError("G_Fun.CompareListNum error");
}

bool ZM_NPC_OneD::admits(const M_PData& pd) const {
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  const int stage =
      std::max(realms.realmOf(pd, JJEnum::炼体)->sub_jj, realms.realmOf(pd, JJEnum::修真)->sub_jj);
  for (int i = 0; i < join_k.count(); ++i) {
    if (join_k[i] == kAptitudeCondition && pd.GetWH_ZZ(wuhang) >= join_v[i]) return true;
    if (join_k[i] == kStageCondition && stage >= join_v[i]) return true;
  }
  return join_k.empty();
}

Text ZM_NPC_OneD::conditionsText() const {
  List<Text> pieces = New;
  for (int i = 0; i < join_k.count(); ++i) {
    if (join_k[i] == kAptitudeCondition) {
      pieces.add(format("至少【{0}】属性资质{1}以上", wuhang, join_v[i]));
    } else if (join_k[i] == kStageCondition) {
      pieces.add(format("境界至少在{0}以上", XiuLianJingJie::GI()->getSubJJ4Idx(join_v[i])->name));
    } else {
      pieces.add("");
    }
  }
  return join(pieces, " 或 ");
}

ZM_NPC_Ma& ZM_NPC_Ma::GI() {
  static ZM_NPC_Ma table;
  return table;
}

void ZM_NPC_Ma::OnStart() {
  m_oData = G_Fun::loadTable<ZM_NPC_D>("/100/config_zm_npc.json", &ZM_NPC_OneD::name);
  for (const auto& [id, row] : m_oData->data) {
    row->init();
    m_oData->wh_data.tryAdd(row->wuhang, row);
  }
}

Ptr<ZM_NPC_OneD> ZM_NPC_Ma::getDByName(const Text& n) const {
  return n ? m_oData->name_data.get(n) : nullptr;
}

Ptr<ZM_NPC_OneD> ZM_NPC_Ma::sectOf(const M_PData& pd) const {
  return getDByName(pd.m_oZM_NPC_D->zm_n);
}
