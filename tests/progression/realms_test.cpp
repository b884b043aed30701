#include "core/json.h"
#include "data/world.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "progression/rules/zm_skill_ma.h"

namespace {

XiuLianJingJie& realms() { return *XiuLianJingJie::GI(); }

}  // namespace

TEST_F(World, ARealmEndsWhereTheNextBegins) {
  Ptr<JingJieOneData> first = realms().getD(0, JJEnum::修真, false, false);
  EXPECT_EQ(first->name, "炼气一重天");
  EXPECT_EQ(realms().getD(first->to, JJEnum::修真, false, true), first);
  EXPECT_EQ(realms().getD(first->to, JJEnum::修真, false, false)->sub_jj, first->sub_jj + 1);
  EXPECT_FALSE(realms().getD(2000000000, JJEnum::修真, false, false));
  EXPECT_EQ(realms().getD(2000000000, JJEnum::修真, true, false), realms().m_oData->max_x_d);
  EXPECT_FALSE(realms().getD(0, JJEnum::魅力, true, true));
}

TEST_F(World, CapsHaveTheKeysThatOthersCountOn) {
  EXPECT_EQ(realms().getCanToJJ(-17, false, true)->name, "炼气一重天");
  EXPECT_EQ(realms().getCanToJJ(-8, false, true)->name, "筑基一重天");
  EXPECT_EQ(realms().getCanToJJ(0, false, false)->sub_jj, 18);
  EXPECT_EQ(realms().getCanToJJ(1, false, false)->sub_jj, 19);
  EXPECT_EQ(realms().getCanToJJ(9999, false, true), realms().getMax());
  EXPECT_FALSE(realms().getCanToJJ(9999, false, false));
  EXPECT_EQ(realms().getCanToJJ(realms().getMaxKey(), false, false), realms().getMax());
  EXPECT_EQ(realms().realmWord(1), "炼气期");
  EXPECT_EQ(realms().realmWord(3), realms().getJJ4Idx(3)->name.sub(0, 2) + "期");
}

TEST_F(World, APlayerAtTheCapIsTold) {
  EXPECT_TRUE(realms().getFullString(false, 0).has("你已到达瓶颈，此修真界最高可到达"));
  EXPECT_TRUE(realms().getFullString(false, -17).has("你需要渡劫突破，目前最高可至"));
  EXPECT_TRUE(realms().getFullString(false, -17).has("【炼气一重天巅峰】。"));
  EXPECT_TRUE(realms().getColorS(player(), true).endsWith("。"));
}

TEST_F(World, WhoIsOutsideATableStandsAtItsEnd) {
  const Ptr<M_PData> pd = player()->DeepClone();
  pd->m_uXiuZhenExp = -40;
  pd->m_uBodyExp = 3e9;
  EXPECT_EQ(realms().realmOf(*pd, JJEnum::修真)->name, "炼气一重天");
  EXPECT_EQ(realms().realmOf(*pd, JJEnum::炼体), realms().m_oData->max_b_d);
  pd->m_uX_ZhiZi = -1;
  EXPECT_TRUE(realms().getZhiZiColorS(pd, JJEnum::修真, true).has("炼气一重天，谪仙转世"));
}

TEST_F(World, AnElementGivesOnePercentAStage) {
  auto bonus = [](int v) { return WuXingData::GI()->getWH_FixC({{"火", v}}, "火"); };
  EXPECT_EQ(bonus(0)->add_rate, 0);
  EXPECT_EQ(bonus(0)->jj_s, "一");
  EXPECT_EQ(WuXingData::GI()->getWH_FixC({}, "火")->wh_num, 0);
  int last = 0;
  for (int v = 0; v < 5000; v += 100) {
    EXPECT_GE(bonus(v)->add_rate, last);
    last = bonus(v)->add_rate;
  }
  EXPECT_TRUE(bonus(2000000000)->isMax);
}

TEST_F(World, ArtsThatHaventBrokenThroughStopAtLevelTen) {
  EXPECT_EQ(XiuLianWuGong::GI()->getDByLV(12, true), XiuLianWuGong::GI()->getDByLV(10, false));
  EXPECT_EQ(XiuLianWuGong::GI()->getMax(0), 0);
  EXPECT_EQ(XiuLianWuGong::GI()->getMax(1), XiuLianWuGong::GI()->getDByLV(1, false)->needExp);
}

TEST(Talents, AddWhatTheirLevelGives) {
  TianFuDataOneD t;
  t.AddK = {"气血", "速度", "气血"};
  t.AddV = {0.5f, 0.5f, 2};
  t.baseV = {1};
  EXPECT_EQ(t.getAdd(0, 4), 3);
  EXPECT_EQ(t.getAdd(2, 5), 10);
  EXPECT_EQ(t.getAdd4Key("气血", 5), 10);
  EXPECT_EQ(t.getAdd4Key("真气", 5), 0);
}

TEST(Talents, AreInOneSlotAtMost) {
  LearnSkill s;
  s.LearnOne4LV("1", "神速", 3);
  s.LearnOne4LV("2", "神速", 5);
  s.LearnOne4LV("-1", "铁骨", 1);
  EXPECT_EQ(s.m_oHaveDic["神速"]->lv, 3);
  EXPECT_FALSE(s.m_oIdxDic.has("1"));
  EXPECT_EQ(s.m_oIdxDic.get("2"), "神速");
  EXPECT_EQ(s.m_oIdxDic.count(), 1);
  EXPECT_THROW(s.QieHuan("1", "没学过"), GameError);
}

TEST(SectSkills, GetHarderByBands) {
  ZM_SkillOneD s;
  s.max_lv = {10, 20};
  s.hard = {3, 5};
  EXPECT_EQ(s.getHard(5), 3);
  EXPECT_EQ(s.getHard(15), 5);
  EXPECT_EQ(s.getHard(25), 3);
  EXPECT_EQ(s.getIdx(25), 1);
  EXPECT_EQ(s.getMaxExpString(10, 0, 1), "已满级");
  EXPECT_EQ(s.getMaxExpString(3, 35, 1), "35/120");
  EXPECT_EQ(s.getMaxString(3, 1), "3/10");
}
