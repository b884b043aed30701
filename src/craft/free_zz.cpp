#include "craft/free_zz.h"

#include "core/session.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "craft/rules/plot_growth.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "world/explore_manage.h"

namespace Qox::FreeZZ {
namespace {

constexpr int kGardenPart = 3, kDaysOfAPart = 30;

int today() { return TimeManage::GI().getTimeD()->getNum(); }

Dic<Text, Ptr<ZZ_C>>& plots() { return ManageSave::GI()->SD->JQ_ZZ; }

// Whether the cell lies in the garden and has soil that can show a plant.
bool isGarden(int x, int y) {
  if (Session::m_uChapterPart != kGardenPart || x >= 0) return false;
  const auto isSoil = [](const Ptr<ExplorePosC_One_D>& entry) { return entry->cp_tag == "土壤"; };
  return bool(ExploreManage::GI()->getDicC_D().get(CellKey::getPosS(x, y)).find(isSoil));
}

template <class Reply>
Ptr<Reply> replyWith(bool isSuc, const Text& tips = {}) {
  Ptr<Reply> reply = New;
  reply->isSuc = isSuc;
  reply->tips = tips;
  return reply;
}

Ptr<WS_ZZ_ActionRC> harvest(const ZZ_C& plot) {
  const Text fruit = plotGrowth::fruitOf(plot);
  player().addGoods4Bag(fruit, plot.now);
  showToast("你获得了" + toText(plot.now) + "个" + fruit + "。");
  plots().remove(CellKey::getPosS(plot.x, plot.y));
  return replyWith<WS_ZZ_ActionRC>(true);
}

}  // namespace

Ptr<ZZ_C> getZZ_Info(int x, int y) { return plots().get(CellKey::getPosS(x, y)); }

Ptr<WS_ZZ_TuRangRC> WS_ZZ_TuRang(int x, int y) {
  const auto reply = replyWith<WS_ZZ_TuRangRC>(true);
  reply->zz_c = getZZ_Info(x, y);
  reply->nowT = today();
  if (reply->zz_c) plotGrowth::FlushT(*reply->zz_c, reply->nowT);
  return reply;
}

Ptr<WS_ZZ_PlantRC> WS_ZZ_Plant(const Text& n, int x, int y) {
  if (!isGarden(x, y)) return replyWith<WS_ZZ_PlantRC>(false, "只能在药圃中种植");
  if (getZZ_Info(x, y)) return replyWith<WS_ZZ_PlantRC>(false, "这里已经种植了药草");
  if (player().getGoodsNum(n) < 1) return replyWith<WS_ZZ_PlantRC>(false, "没有该物品");
  XiuLianManage& points = *XiuLianManage::GI();
  points.subXDL();
  player().subGoods4Bags(n, 1, true);
  const Ptr<ZZ_C> plot = plotGrowth::plant(n, x, y, today());
  plotGrowth::setPartT(*plot, kDaysOfAPart);
  plots().set(CellKey::getPosS(x, y), plot);
  points.CheckXDL(false);
  return replyWith<WS_ZZ_PlantRC>(true);
}

Ptr<WS_ZZ_ActionRC> WS_ZZ_Action(int x, int y, ZZ_E m_oE) {
  const Ptr<ZZ_C> plot = getZZ_Info(x, y);
  const Text why = plotGrowth::objectionTo(m_oE, plot, today());
  if (why) return replyWith<WS_ZZ_ActionRC>(false, why);
  if (m_oE == ZZ_E::收获) return harvest(*plot);
  bool isDo = false;
  return replyWith<WS_ZZ_ActionRC>(true, plotGrowth::CheckDo(*plot, m_oE, today(), isDo));
}

}  // namespace Qox::FreeZZ
