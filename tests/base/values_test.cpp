#include <gtest/gtest.h>

#include "base/dic.h"
#include "base/listeners.h"
#include "base/number.h"

TEST(Text, CountsCharactersNotBytes) {
  Text t = "炼气期一重天";
  EXPECT_EQ(t.length(), 6);
  EXPECT_EQ(t.sub(0, 2), "炼气");
  EXPECT_EQ(t.sub(4), "重天");
  EXPECT_EQ(t.indexOf("一重"), 3);
  EXPECT_EQ(Text("a_b_c").lastIndexOf("_"), 3);
}

TEST(Text, NoneIsNotEmptyButReadsLikeIt) {
  Text none, empty = "";
  EXPECT_FALSE(none == empty);
  EXPECT_EQ(none + "铜钱" + 5 + 0.5f, "铜钱50.5");
  EXPECT_EQ(none.length(), 0);
}

TEST(Text, FormatsNumbersAsThePatternSays) {
  EXPECT_EQ(format("{0}年{1}月", 1, 2), "1年2月");
  EXPECT_EQ(format("{0:N2}", 1234.5), "1,234.50");
  EXPECT_EQ(format("{0:F1} {0:N1}", 1234567.25), "1234567.3 1,234,567.3");
  EXPECT_EQ(format("{0:N0}", -999), "-999");
  EXPECT_EQ(format("{0:D2}{1:X2}", 7, 235), "07EB");
  EXPECT_EQ(format("{名}{0}", 1.0f), "{名}1");
  // On the digits that a number shows, halves away from zero.
  EXPECT_EQ(format("{0:F2} {1:F2} {2:F1}", 1.005, 2.675f, -0.25), "1.01 2.68 -0.3");
  EXPECT_EQ(format("{0:F1}", -0.04), "0.0");
}

TEST(List, IsSharedUntilCopied) {
  List<int> a = {1, 2}, b = a, own = a.copy();
  b.add(3);
  EXPECT_EQ(a.count(), 3);
  EXPECT_EQ(own.count(), 2);
  EXPECT_THROW(a[3], GameError);
}

TEST(List, AWalkBearsAddingAndLosingTheList) {
  List<int> a = {1, 2};
  int seen = 0;
  for (int v : a) {
    if (v < 3) a.add(v + 2);
    if (v == 3) a = nullptr;
    ++seen;
  }
  EXPECT_EQ(seen, 4);
}

TEST(Dic, ANewEntryTakesTheLastRemovedPlace) {
  for (int extra : {0, 40}) {  // a small map is searched, a large one hashed
    Dic<Text, int> d = {{"甲", 1}, {"乙", 2}, {"丙", 3}};
    for (int i = 0; i < extra; ++i) d.set(toText(i), i);
    EXPECT_TRUE(d.remove("甲"));
    EXPECT_TRUE(d.remove("乙"));
    EXPECT_FALSE(d.remove("乙"));
    d.add("丁", 4);
    EXPECT_EQ(d.at(0).key, "丁");
    d.add("戊", 5);
    EXPECT_EQ(d.at(0).key, "戊");
    EXPECT_EQ(d.at(1).key, "丁");
    EXPECT_EQ(d.count(), 3 + extra);
    EXPECT_THROW(d.add("丙", 0), GameError);
    EXPECT_EQ(d["丙"], 3);
    EXPECT_THROW(d["没有"], GameError);
  }
}

TEST(Ref, ReadsAsNoneOnceCutOrGone) {
  struct Thing : Counted {};
  Ptr<Thing> thing = New;
  Ref<Thing> ref = thing, copy = ref;
  EXPECT_EQ(ref.lock().get(), thing.get());
  thing->cutLinks();
  EXPECT_FALSE(copy);
  EXPECT_FALSE(Ref<Thing>(thing));
  thing = nullptr;
  EXPECT_THROW(ref->retain(), GameError);
}

TEST(Number, SaturatesWhereAnIntegerEnds) {
  EXPECT_EQ(toInt(1e18), 2147483647);
  EXPECT_EQ(toInt(-1e18), -2147483648);
  EXPECT_EQ(toInt(-1.9), -1);
  EXPECT_EQ(toInt(0.0 / 0.0), 0);
  EXPECT_EQ(roundToInt(2.5), 2);
}

TEST(Listeners, MayAddAndSetWhileTheyAreCalled) {
  Listeners<int&> listeners;
  listeners.add([&](int& sum) {
    sum += 1;
    listeners.set([](int&) { throw GameError("refused"); });
    for (int i = 0; i < 9; ++i) listeners.add([](int& more) { more += 100; });
  });
  listeners.add([](int& sum) { sum += 10; });
  int sum = 0;
  listeners.call(sum);
  EXPECT_EQ(sum, 11);
  EXPECT_THROW(listeners(sum), GameError);
  EXPECT_EQ(sum, 11);
}
