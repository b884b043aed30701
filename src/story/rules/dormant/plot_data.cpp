#include "story/rules/dormant/plot_data.h"

#include <algorithm>

#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_goods.h"

namespace {

Text withoutLineBreaks(const Text& s) { return s.replace("\n", "").replace("\r", ""); }

}  // namespace

void PlotOneData::init() {
  for (Text& label : OptionText) label = withoutLineBreaks(label);
  rewardGoodE = New;
  rewardNum = New;
  if (!rewardGoods) return;
  if (rewardGoods.count() != rewardNumS.count()) logError("rewardGoods.Length != rewardNum.Count");
  for (int i = 0; i < rewardGoods.count(); ++i) {
    const List<Text> names = split(withoutLineBreaks(rewardGoods[i]), "&");
    const List<Text> counts = split(rewardNumS[i], "&");
    List<goodsEnum> goods = New;
    List<int> amounts = New;
    for (int k = 0; k < counts.count(); ++k) {
      const int count = G_Fun::String2Int(counts[k].trim());
      const Ptr<goodsEnumData> known = MG::ManageGoods::GI()->getEDByName(names.get(k));
      if (!known) continue;
      goods.add(known->uEnum);
      amounts.add(count);
    }
    if (goods.count() != std::max(names.count(), counts.count())) {
      logError("list1.Count != list2.Count");
    }
    rewardGoodE.add(goods);
    rewardNum.add(amounts);
  }
}

std::optional<int> PlotOneData::targetOf(PlotEventResultEnum result) const {
  const int at = eventResult.indexOf(int(result));
  if (at < 0 || at >= eventResultTo.count()) return std::nullopt;
  return eventResultTo[at];
}

std::optional<PlotEventResultEnum> PlotOneData::drawResult() const {
  constexpr int kNamedResults = 4;
  const List<int> weights = G_Fun::List_String2Int(eventV);
  int total = 0;
  for (const int weight : weights) total += weight;
  const int roll = chance::next(0, total);
  for (int i = 0, from = 0; i < weights.count(); from += weights[i++]) {
    if (roll < from || roll >= from + weights[i]) continue;
    if (i >= kNamedResults) return PlotEventResultEnum::默认;
    return PlotEventResultEnum(int(PlotEventResultEnum::随机1) + i);
  }
  return std::nullopt;
}

PlotData& PlotData::GI() {
  static PlotData one;
  return one;
}

Ptr<PlotData_D> PlotData::loadNewPlotD(const Text& name) {
  const Text text = G_Fun::readFile(GameDataLoad::root() + name);
  const Ptr<PlotData_D> plot = G_Fun::getObFromJosn<PlotData_D>(text, name.sub(1));
  if (!plot) throw GameError("there is no plot " + name.str());
  for (const auto& [key, line] : plot->data) line->init();
  return oPlotDataD = plot;
}

RolledRole RolledRole::roll(const Dic<goodsEnum, int>& presets) {
  const auto upTo = [](int left) { return chance::next(0, std::clamp(left, 0, 100)); };
  RolledRole role;
  role.LianTi = presets.get(goodsEnum::预设_炼体) + chance::next(1, 200) + 100;
  role.JingJie = presets.get(goodsEnum::预设_境界) + chance::next(1, 200) + 100;
  role.JiaZu = presets.get(goodsEnum::预设_家族) + upTo(100);
  role.ZhiZi = presets.get(goodsEnum::预设_资质) + upTo(120 - role.JiaZu);
  role.YiLi = presets.get(goodsEnum::预设_毅力) + upTo(180 - role.JiaZu - role.ZhiZi);
  for (int* value : {&role.JiaZu, &role.ZhiZi, &role.YiLi}) *value = std::clamp(*value, 1, 100);
  return role;
}
