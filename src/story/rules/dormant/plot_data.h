#pragma once
#include <functional>
#include <optional>

#include "data/goods_enum.h"

// A text, or a list of options.
ENUM(PlotODType, 对话, 选项)
ENUM(PlotEventEnum, Default, AddRandomRole, PlotBattle4One, GetReward, RandNumEvent, EventEnd)
ENUM(PlotEventResultEnum, 默认 = 0, 战斗胜利 = 1, 战斗Failed = 2, 随机1 = 11, 随机2 = 12,
     随机3 = 13, 随机4 = 14)

// One line of a plot.
struct PlotOneData : Record {
  // Prepares the labels and rewards. Goods that the look-ups don't know are left out with their
  // counts; a count that is missing or no number throws.
  void init();
  bool isEvent() const { return eventE != PlotEventEnum::Default; }
  Text getOptionCol(int idx) const {
    return idx < OptionTextColor.count() ? OptionTextColor[idx] : Text("white");
  }
  // The goods of an option and their counts, side by side; none when it has no entry.
  List<goodsEnum> getRewardE(int i) const { return rewardGoodE.get(i); }
  List<int> getRewardNum(int i) const { return rewardNum.get(i); }
  int getEventResultE(int idx) const { return eventResult.get(idx); }

  // The id of the line that follows a result of this line's event.
  std::optional<int> targetOf(PlotEventResultEnum result) const;
  // Draws a result by the weights in `eventV`; nothing when they add up to 0.
  std::optional<PlotEventResultEnum> drawResult() const;

  int id = 0;
  Text speaker;  // none for narration
  Text content;  // "#PlayerName" is the player's name, "/n" a line break
  PlotODType type = PlotODType::对话;
  PlotEventEnum eventE = PlotEventEnum::Default;
  List<Text> eventV;  // a battle's opponents, a draw's weights, or a reward's "GO_TO_" and an id
  // One entry for each option. Several goods and counts are joined by "&".
  List<Text> OptionText, OptionTo, OptionTextColor, rewardGoods, rewardNumS;
  List<int> eventResult, eventResultTo;
  FIELDS(PlotOneData, id, speaker, content, type, eventE, eventV, OptionText, OptionTo,
         OptionTextColor, rewardGoods, rewardNumS, eventResult, eventResultTo)

  List<List<goodsEnum>> rewardGoodE;
  List<List<int>> rewardNum;
  std::function<void()> m_oShowEndCB;  // runs once, when the text has been typed
};

// A plot: its lines in playing order.
struct PlotData_D : Record {
  Dic<Text, Ptr<PlotOneData>> data = New;
  FIELDS(PlotData_D, data)
};

// Reads plots from the tables.
class PlotData {
 public:
  static PlotData& GI();
  // A fresh copy of a plot, "/config_plot_3.json". Throws when it is missing or damaged.
  Ptr<PlotData_D> loadNewPlotD(const Text& name);

  Ptr<PlotData_D> oPlotDataD = New;  // the one loaded last
};

// The five values that a plot rolls for a new person. They are only shown.
struct RolledRole {
  int LianTi, JingJie;     // body and cultivation
  int JiaZu, ZhiZi, YiLi;  // family, aptitude, perseverance: 1 to 100, and the more of one, the
                           // less of the next

  // `presets` holds what the chosen options have added, under the keys "预设_…".
  static RolledRole roll(const Dic<goodsEnum, int>& presets);
};
