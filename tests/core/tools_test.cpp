#include "core/tools.h"

#include <gtest/gtest.h>

#include <set>

#include "core/list_tools.h"
#include "core/rand_name.h"
#include "core/time_data.h"

using namespace G_Fun;

TEST(Tools, ShowTimesAndNumbers) {
  EXPECT_EQ(getInt2TimeS(0), "");
  EXPECT_EQ(getInt2TimeS(86400), "1天");
  EXPECT_EQ(getInt2TimeS(3661), "1小时1分钟1秒");
  EXPECT_EQ(GetTimeT(60), "60秒");
  EXPECT_EQ(GetTimeT(61), "1分1秒");
  EXPECT_EQ(GetTimeT(3600), "60分0秒");
  EXPECT_EQ(GetTimeT(3601), "1.0小时");
  EXPECT_EQ(GetTimeT(90000), "1.0天");
  EXPECT_EQ(StringNumToLength1(3, true), "+3");
  EXPECT_EQ(StringNumToLength1(-2.5, true), "-2.5");
  EXPECT_EQ(StringNumToLength2(1234.5), "1,234.50");
  EXPECT_EQ(getNumberString(0), "0");
  EXPECT_EQ(getNumberString(5), "+5");
}

TEST(Tools, ReadTheNotationsOfTables) {
  EXPECT_EQ(getMinMaxD("3~5")->max, 5);
  EXPECT_EQ(getDianPosS("-1,8")->x, -1);
  EXPECT_EQ(getAppID("副本_阿飞_1"), "阿飞_1");
  EXPECT_EQ(getAppName("副本"), "副本");
  EXPECT_TRUE(getBehindString("副本", "_").isNone());
  EXPECT_EQ(RandS2Num("7"), 7);
  EXPECT_EQ(RandS2Num("0"), 0);
  for (int i = 0; i < 50; ++i) {
    int v = RandS2Num("3~5");
    EXPECT_TRUE(v == 3 || v == 4);
  }
  for (const char* bad : {"", "x", "3~", "1.5"}) EXPECT_THROW(RandS2Num(bad), GameError) << bad;
}

TEST(Tools, DrawWithoutRepeating) {
  List<int> drawn = getListRangeNum(1, 5, 5);
  drawn.sort();
  EXPECT_EQ(getListIdx(drawn, 5), 4);
  EXPECT_TRUE(getListRangeNum(1, 5, 5, {3}).isNone());
  List<int> source = {1, 2, 3};
  EXPECT_EQ(getListRandom(source, 2).count(), 2);
  EXPECT_EQ(source.count(), 1);
  EXPECT_TRUE(getIsRandIn(100, 100));
  EXPECT_FALSE(getIsRandIn(0, 100));
  EXPECT_EQ(chance::next(5, 5), 5);
  EXPECT_EQ(chance::next(7, 5), 7);
}

TEST(Tools, WorkOnListsAndMaps) {
  EXPECT_EQ(getListIdx(List<int>{2, 7, 2}, 2), 2);
  EXPECT_TRUE(CompareListNum(List<int>(), List<Text>()));
  EXPECT_FALSE(CompareListNum(List<int>(New), List<Text>()));
  Dic<Text, List<int>> lists;
  addToListDic(3, "a", lists);
  addToListDic(4, "a", lists);
  EXPECT_EQ(lists["a"].count(), 2);
  Dic<int, Ptr<sortObject>> byDay = {{7, New}};
  EXPECT_EQ(Dic2List(byDay, true)[0]->dicType, "7");
  EXPECT_TRUE(byDay[7]->dicType.isNone());
  EXPECT_EQ(getRangeInt(5, 3, 4), 3);
}

TEST(Calendar, NumbersItsDays) {
  EXPECT_EQ(TimeData().getNum(), -61);
  EXPECT_EQ(TimeData(1, 1, 1).getNum(), 1);
  EXPECT_EQ(TimeData(1, 1, 1).getNumStamp(), 120);
  for (int day : {1, 30, 31, 360, 361, 901}) {
    EXPECT_EQ(TimeData::NumToTD(day)->getNum(), day);
  }
  EXPECT_EQ(TimeData::NumToTD(901)->toTimeS(), "3年7月1日");
  EXPECT_EQ(TimeData::NumToTD(0)->toTimeS(), "1年1月1日");
}

TEST(Names, DontRepeat) {
  std::set<std::string> seen;
  for (const Ptr<NameData>& n : RandName::Name(500)) {
    EXPECT_TRUE(seen.insert(n->fullName.str()).second) << n->fullName.str();
  }
  EXPECT_EQ(RandName::Name(0).count(), 0);
}
