#include "world/rules/finds.h"

#include "core/random.h"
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
