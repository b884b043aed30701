#include "activities/rules/trial_rules.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "data/save_data.h"
#include "progression/rules/cultivation.h"

namespace trialRules {
namespace {

// Flags that begin like this are for the town, which remembers what he did.
constexpr const char* kRemembered = "副本_记得";

// The keys are those of `ManageSave::getTagName`.
void keepHomeMaps(Dic<Text, List<Text>>& moves) {
  for (const Text& key : moves.keys()) {
    if (!key.has("_C_Part_1_") && !key.has("_C_Part_4_")) moves.remove(key);
  }
}

}  // namespace

void clearVisit(SaveData& save) {
  save.m_listFuBenCondi.removeIf([](const Text& flag) { return flag.indexOf(kRemembered) != 0; });
  keepHomeMaps(save.m_dicRemovePD);
  keepHomeMaps(save.m_dicRunPosPD);
  cultivation::healEverybody(*save.m_oPlayer);
}

int Upkeep::missingAt(int rate) const {
  const float done = rate == 1 ? 0 : float(rate);
  return toInt(std::ceil((1 - done / 100) * float(base)));
}

int Upkeep::raised(int rate, int count) const {
  const double share = std::ceil(100.0 * count / std::max(1, base));
  return toInt(std::min(100.0, (rate == 1 ? 0 : rate) + share));
}

Upkeep upkeepOf(const FuBenOne_D& trial, const Text& type) {
  if (type == "灵玉") return {trial.ft_ly_r_name, trial.ft_ly_r_num};
  return {trial.ft_r_name, trial.ft_r_num};
}

List<Text> stacksOf(const M_PData& pd, const Text& item) {
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(item);
  if (!entry || entry->type != "丹药") return {item};
  List<Text> keys = New;
  for (const Ptr<GoodsInfoData>& stack : pd.getGoodsList4Type(item)) keys.add(stack->bagKey());
  return keys;
}

}  // namespace trialRules
