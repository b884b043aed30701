#include "trade/goods_info_data.h"

#include "craft/lian_qi_ma.h"
#include "data/manage_explains.h"

Ptr<explainsData> GoodsInfoData::toED(const Text& key, bool is_Add_Sell) const {
  if (!gi_id) return ME::ManageExplains::GI()->getExplainByName(baseN ? baseN : key);
  Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getByGI_ID(gi_id, gi_type);
  if (!recipe) return {};
  Ptr<explainsData> ed = recipe->toED(is_Add_Sell);
  ed->N_AddK = addKey;
  ed->N_AddV = addValue;
  return ed;
}
