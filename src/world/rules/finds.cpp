#include "world/rules/finds.h"

#include "core/random.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"

Ptr<explainsData> drawFind(const Text& place) {
  List<Ptr<explainsData>> finds = New;
  int total = 0;
  for (const Ptr<explainsData>& find : ME::ManageExplains::GI()->getExplainByPlaceName(place)) {
    if (ManageSave::GI()->IsGetGoods(find->name)) continue;
    finds.add(find);
    total += find->now_P_Rate;
  }
  int drawn = chance::next(0, total);
  for (const Ptr<explainsData>& find : finds) {
    drawn -= find->now_P_Rate;
    if (drawn < 0) return find;
  }
  return nullptr;
}

bool isBlankFind(const explainsData& find) { return find.name.has("空白"); }

Text findText(const explainsData& find) {
  if (find.AddKey == "铜钱") return "你获得了" + find.getAddKV(1, 0) + "。";
  return "你获得了 " + find.name + "。";
}

void bookFind(M_PData& pd, const explainsData& find) {
  if (isBlankFind(find)) return;
  if (find.AddKey == "铜钱") {
    pd.saveTongQian(pd.getTongQian() + find.AddValue);
  } else if (find.AddKey == "灵石") {
    pd.addGoods4Bag("灵石", find.AddValue);
  } else {
    pd.addGoods4Bag(find.name, 1);
    ManageSave::GI()->AddGetGoods(find.name);
  }
}
