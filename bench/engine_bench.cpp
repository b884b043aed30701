// Measures what a player waits for. Compare numbers of one run only.
#include <benchmark/benchmark.h>

#include <boost/json.hpp>
#include <cstdlib>
#include <filesystem>

#include "bench_game.h"
#include "core/json.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/script.h"
#include "engine/template.h"
#include "ui/dormant/scroll_table.h"

namespace {

// The whole program, from its start to the first picture of the start screen.
void StartToStartScreen(benchmark::State& state) {
  std::filesystem::path game =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../lumvael";
  const std::string order = game.string() +
                            " --run " BENCH_DIR
                            "/start.play --data /tmp/lumvael-bench/start >/dev/null 2>&1";
  for (auto _ : state) {
    if (std::system(order.c_str()) != 0) state.SkipWithError("the start screen didn't come");
  }
}
BENCHMARK(StartToStartScreen)->Unit(benchmark::kMillisecond)->UseRealTime();

void FrameOfStartScreen(benchmark::State& state) {
  resetGame();
  Scene::GI().load("Load");
  ScriptPlayer player;
  for (const char* line : {"see 剧情模式", "wait 1"}) player.run(line);
  measureDrawnFrames(state);
}
BENCHMARK(FrameOfStartScreen)->Unit(benchmark::kMicrosecond);

void FrameOfMainScreen(benchmark::State& state) {
  enterStory();
  measureDrawnFrames(state);
}
BENCHMARK(FrameOfMainScreen)->Unit(benchmark::kMicrosecond);

// Logic alone, with a list of so many rows that all have something to do.
void FrameOfManyRows(benchmark::State& state) {
  resetGame();
  Object* list = Object::create("list");
  auto row = Template::parse("<button text='行动力' box='0 0 600 64'/>", "bench");
  for (int i = 0; i < state.range(0); ++i) Object::copy(row, list);
  for (auto _ : state) Scene::GI().step(1 / 60.f);
}
BENCHMARK(FrameOfManyRows)->Arg(100)->Arg(5000)->Unit(benchmark::kMicrosecond);

// However long a list is, scrolling through it costs the same.
void FrameOfAScrollingList(benchmark::State& state) {
  resetGame();
  Object* view = Object::create("view");
  auto* panel = view->add<Panel>();
  panel->clips = true;
  panel->width = panel->height = 700;
  auto* scroll = view->add<ScrollView>();
  auto* table = view->add<UIScrollView4Table>();
  table->m_oPS_T_OneL = Template::parse("<button text='行动力' size='600 64'/>", "bench");
  List<Ptr<UIScrollView4TableData>> rows = New;
  for (int i = 0; i < state.range(0); ++i) rows.add(make<UIScrollView4TableData>(i, toText(i)));
  table->resetSV(scroll, rows);
  measureDrawnFrames(state, [] {
    auto& list = Scene::GI().root()->needBelow<ScrollView>();
    list.setOffset({0, list.offset().y > 600 ? 0 : list.offset().y + 10});
  });
}
BENCHMARK(FrameOfAScrollingList)->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);

void CopyOfARow(benchmark::State& state) {
  resetGame();
  Object* list = Object::create("list");
  auto row = Template::parse(
      "<button sprite='row' text='行动力' font='26' align='left' box='0 0 600 64'>"
      "<label name='price' text='300' colour='gold' box='400 0 180 64'/></button>",
      "bench");
  for (auto _ : state) {
    Object::copy(row, list);
    if (list->childCount() > 1000) {
      list->destroyChildren();
      Scene::GI().step(0);
    }
  }
}
BENCHMARK(CopyOfARow)->Unit(benchmark::kMicrosecond);

void LabelLayout(benchmark::State& state) {
  resetGame();
  auto* label = Object::create("label")->add<Label>();
  label->overflow = Label::Wrap;
  label->width = 600;
  const Text line =
      "今天的行动力[D9B36A]已经用完[-]，你回到了住处休息。点击屏幕任意地方进行下一天。";
  int number = 0;
  for (auto _ : state) {
    label->setText(line + ++number);
    benchmark::DoNotOptimize(label->printedHeight());
  }
}
BENCHMARK(LabelLayout)->Unit(benchmark::kMicrosecond);

// The tables as records, and the bare parser on the same bytes.

struct Table {
  const char* name;
  void (*read)(const Text&);
};
template <class T>
void readAs(const Text& text) {
  benchmark::DoNotOptimize(G_Fun::getObFromJosn<T>(text));
}
const std::vector<Table> kTables{{"/config_explain.json", &readAs<explainsDataList>},
                                 {"/Battle/config_persons.json", &readAs<M_PDataList>},
                                 {"/Battle/config_wugong.json", &readAs<wuGongDataList>}};

template <class Read>
void readTables(benchmark::State& state, Read read) {
  resetGame();
  std::vector<Text> texts;
  int64_t bytes = 0;
  for (const Table& t : kTables) {
    texts.push_back(G_Fun::tableText(t.name));
    bytes += int64_t(texts.back().str().size());
  }
  for (auto _ : state) {
    for (size_t i = 0; i < texts.size(); ++i) read(kTables[i], texts[i]);
  }
  state.SetBytesProcessed(bytes * int64_t(state.iterations()));
}

void TablesAsRecords(benchmark::State& state) {
  readTables(state, [](const Table& t, const Text& text) { t.read(text); });
}
BENCHMARK(TablesAsRecords)->Unit(benchmark::kMicrosecond);

void TablesBareParser(benchmark::State& state) {
  readTables(state, [](const Table&, const Text& text) {
    benchmark::DoNotOptimize(boost::json::parse(text.str()));
  });
}
BENCHMARK(TablesBareParser)->Unit(benchmark::kMicrosecond);

}  // namespace
