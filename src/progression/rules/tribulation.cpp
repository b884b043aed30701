#include "progression/rules/tribulation.h"

#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"

namespace tribulation {

Text objectionTo(int capIndex) {
  const bool isLast = !XiuLianJingJie::GI()->getCanToJJ(capIndex, false, false);
  return isLast ? "已到达目前三界最高境界，无法在提升。" : nullptr;
}

List<Ptr<JingJieOneData>> stages() {
  constexpr int kFirstCap = 12000;
  List<Ptr<JingJieOneData>> above = New;
  for (const auto& [id, stage] : XiuLianJingJie::GI()->getD_List()->data) {
    if (stage->to > kFirstCap && stage->getType() == JJEnum::修真) above.add(stage);
  }
  return above;
}

Text fitMap(MC_Action_D& nodes, ExplorePosC_D& positions, int n) {
  const Text name = stages()[n - 1]->name.sub(0, 2) + "雷劫" + ((n - 1) % 9 + 1);
  nodes.data[kLightningId]->name = positions.data[kLightningId]->name = name;
  nodes.data[kWonId]->rewardName = {"突破瓶颈"};
  nodes.data[kWonId]->rewardNum = {float(n + 1)};
  return name;
}

}  // namespace tribulation
