#include "core/json.h"

#include <gtest/gtest.h>

#include "base/type_of.h"
#include "base/vec2.h"
#include "core/base_data.h"

using namespace G_Fun;

namespace {

ENUM(Weather, 晴, 雨, 雪)

struct Guest : BaseData {
  Text name;
  int hp = 5, day = 1;
  double money = 0;
  float luck = 0;
  bool friendly = false;
  Weather weather = Weather::雨;
  Vec2 place{3, 4};
  List<Text> bag = New;
  List<Ptr<Guest>> party;
  Dic<int, double> byDay;
  Dic<Weather, int> byWeather;
  Ptr<Guest> home;
  Ref<Guest> owner;
  Text secret = "不写";
  FIELDS_OF(Guest, BaseData, name, hp, day, money, luck, friendly, weather, place, bag, party,
            byDay, byWeather, home, owner, secret)
  FIELD_NOTES(Guest, {"secret", NotInJson}, {"day", OwnDefault, 1},
              {"rich", 0, 0,
               [](const void* g) -> double { return static_cast<const Guest*>(g)->money > 100; },
               true})
};

void zeroed(Guest& g) {
  g.weather = Weather::晴;
  g.place = {};
  g.hp = 0;
  g.bag = nullptr;
}

TEST(Json, WritesOnlyWhatDiffersFromTheDefault) {
  Ptr<Guest> g = New;
  zeroed(*g);
  EXPECT_EQ(getObToJosn(g), "{}");
  g->name = "";
  g->bag = New;
  g->day = 0;
  g->money = 1;
  g->luck = 0.1f;
  g->byWeather.set(Weather::雪, 0);
  g->byDay.set(30, 2.5);
  g->party = {nullptr, New};
  g->party[1]->name = "阿\"飞\"\n";
  zeroed(*g->party[1]);
  EXPECT_EQ(
      getObToJosn(g),
      R"({"name":"","day":0,"money":1.0,"luck":0.1,"bag":[],"party":[null,{"name":"阿\"飞\"\n"}],)"
      R"("byDay":{"30":2.5},"byWeather":{"雪":0}})");
}

TEST(Json, KeepsWhatConstructionSetUnlessTheTextSaysMore) {
  auto g = getObFromJosn<Guest>(
      R"({"HP":0,"day":1,"bag":null,"weather":0,"place":{"x":0},"unknown":[{}],"rich":true})");
  EXPECT_EQ(g->hp, 5);
  EXPECT_EQ(g->day, 1);
  EXPECT_EQ(g->bag.count(), 0);
  EXPECT_FALSE(g->bag.isNone());
  EXPECT_EQ(g->weather, Weather::雨);
  EXPECT_EQ(g->place, (Vec2{3, 4}));
  g = getObFromJosn<Guest>(
      R"({"Hp":7,"day":0,"place":{"x":9},"weather":2,"byDay":{"30":2},"byWeather":{"雪":1},
          "money":"12","home":{"name":"柳巷"},"secret":"x"})");
  EXPECT_EQ(g->hp, 7);
  EXPECT_EQ(g->day, 0) << "its default is 1, so 0 counts";
  EXPECT_EQ(g->place, (Vec2{9, 0}));
  EXPECT_EQ(g->weather, Weather::雪);
  EXPECT_EQ(g->byDay[30], 2.0);
  EXPECT_EQ(g->byWeather[Weather::雪], 1);
  EXPECT_EQ(g->money, 12.0);
  EXPECT_EQ(g->home->name, "柳巷");
  EXPECT_EQ(g->secret, "不写");
}

TEST(Json, ReadsBackWhatItWrote) {
  Ptr<Guest> g = New;
  g->name = "秦天\t\"\\\x01 😀";
  g->money = 0.1 + 0.2;
  g->luck = 1e-20f;
  g->party = {New};
  g->party[0]->hp = -3;
  for (int format : {0, 1}) {
    Text text = getObToJosn(g, format);
    EXPECT_EQ(getObToJosn(getObFromJosn<Guest>(text), format), text);
  }
}

TEST(Json, ReadsListsAndMapsAtTheRoot) {
  EXPECT_EQ((getObFromJosn<Dic<Text, int>>(R"({"铜钱":3})")["铜钱"]), 3);
  EXPECT_EQ((getObFromJosn<List<List<int>>>("[[1],[2,3]]")[1][1]), 3);
  EXPECT_EQ(getObToJosn(Dic<Text, List<int>>{{"a", {1, 2}}}, 1).replace(" ", "").replace("\n", ""),
            R"({"a":[1,2]})");
  EXPECT_TRUE(getObFromJosn<Guest>("").isNone());
  EXPECT_TRUE(getObFromJosn<Guest>(" null ").isNone());
}

TEST(Json, RefusesWhatIsUnreadable) {
  std::string deep(5000, '[');
  for (const Text& bad : {Text(), Text("{"), Text("{\"hp\":\"viel\"}"), Text("{\"hp\":1e99}"),
                          Text("{\"bag\":{}}"), Text("[]"), Text("{} x"), Text(deep)}) {
    EXPECT_THROW(getObFromJosn<Guest>(bad, "test"), GameError) << bad.sub(0, 30).str();
  }
  Ptr<Guest> g = New;
  g->home = New;
  g->home->home = g;
  EXPECT_THROW(getObToJosn(g), GameError);
  g->home = nullptr;
}

}  // namespace
