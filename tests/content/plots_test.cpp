/*
 * Reads the plots and the tutorial of the first chapter and checks that their steps can go on. The
 * plots named by the events and the player's actions are parsed into the game's own types, and
 * then each line's jumps, goods and opponents are looked up. Names come from the goods and person
 * tables, which are read once before the loop. The tutorial is judged by itself, step by step in
 * the order of its table.
 */
#include "content/content.h"
#include "data/goods_enum.h"
#include "story/dormant/tutorial_data.h"
#include "story/rules/dormant/plot_data.h"

namespace {

template <class Table>
Ptr<Table> readPlotTable(const std::string& file) {
  return G_Fun::getObFromJosn<Table>(boost::json::serialize(content::read(file)), file);
}

// Goods have only a name, while persons may have a surname and a given name. Joining all three
// fields serves both, provided that absent ones read as empty.
std::set<std::string> namesIn(const std::string& file) {
  std::set<std::string> names;
  for (const auto& [key, row] : content::rows(file)) {
    names.insert(content::text(row, "SurName") + content::text(row, "Name") +
                 content::text(row, "name"));
  }
  return names;
}

// The ids of the lines that a line can lead to by a choice or an event.
List<int> jumpsOf(const PlotOneData& line) {
  List<int> ids = New;
  ids.addAll(line.eventResultTo);
  for (const Text& target : line.OptionTo) ids.add(std::stoi(target.str()));
  if (line.eventE == PlotEventEnum::GetReward)
    ids.add(std::stoi(line.eventV[0].replace("GO_TO_", "").str()));
  return ids;
}

}  // namespace

TEST(Plots, JumpsRewardsAndOpponentsExistAndEveryKindOfLineIsUsed) {
  const auto goods = namesIn("1/config_goods.json"),
             persons = namesIn("Battle/config_persons.json");
  std::set<std::string> plots{"config_plot_3"};
  for (const auto& [key, row] : content::rows("1/config_events.json"))
    plots.insert(content::text(row, "file_name"));
  for (const auto& [key, row] : content::rows("1/config_player_action.json"))
    plots.insert(content::text(row, "plot_data"));
  // Rows that name no plot have put an empty name into the set, which would be read as the file
  // "1/.json".
  plots.erase("");

  content::Faults faults;
  std::set<PlotEventEnum> events;
  for (const std::string& plot : plots) {
    const std::string file = "1/" + plot + ".json";
    const auto lines = readPlotTable<PlotData_D>(file)->data;
    for (const auto& [key, line] : lines) {
      const auto fault = [&, row = key](const Text& words) { faults.add(file, row, words.str()); };
      events.insert(line->eventE);
      if (key != toText(line->id)) fault("its id isn't its key");
      if (line->OptionTo.count() != line->OptionText.count()) fault("an option has no target");
      if (line->eventResult.count() != line->eventResultTo.count()) fault("a result has no target");
      for (const int id : jumpsOf(*line)) {
        if (!lines.has(toText(id))) fault(Text("there is no line ") + id);
      }
      for (int i = 0; i < line->rewardGoods.count(); ++i) {
        // Goods and counts are paired by place within one entry, so "a&b" needs a count such as
        // "3&5".
        const List<Text> names = split(line->rewardGoods[i], "&");
        if (names.count() != split(line->rewardNumS.get(i), "&").count())
          fault("goods without a count");
        for (const Text& name : names) {
          // Values of the player are given as goods too, and they stand in the enum instead of the
          // goods table.
          const bool isValue = enumOf<goodsEnum>(name.str()) != goodsEnum::NullEnum;
          if (!isValue && !goods.contains(name.str())) fault("unknown goods " + name);
        }
      }
      if (line->eventE != PlotEventEnum::PlotBattle4One) continue;
      for (const Text& name : line->eventV) {
        if (!persons.contains(name.replace("PD_NAME_", "").str()))
          fault("unknown opponent " + name);
      }
    }
  }
  // Counts the different kinds of event over all plots together. A new kind needs a line that uses
  // it and a higher number here.
  EXPECT_EQ(events.size(), 6u);
}

TEST(Plots, NoStepHoldsTheTutorialForEver) {
  const auto steps = readPlotTable<TutorialData_D>("1/config_Tutorial_1.json")->data.values();
  // The first four steps aren't checked.
  for (int i = 4; i < steps.count(); ++i) {
    const TutorialOneData& step = *steps[i];
    SCOPED_TRACE(step.id);
    // If step 6 jumps, this and the loop's own step lead on to step 8, so step 7 is held to
    // nothing.
    if (step.eventE == TutorialEventE::ChoosePlayer_JumpTo) ++i;  // the next one is passed over
    else if (step.eventE != TutorialEventE::Default) EXPECT_TRUE(step.eventTag);
    else EXPECT_TRUE(step.type == TutorialOneDataE::对话 ? step.content : step.btn_name);
    EXPECT_NE(step.eventE, TutorialEventE::ChoosePlayer_WaitEnd);
  }
}
