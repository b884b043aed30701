#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "interact/popups.h"
#include "progression/xiu_lian_manage.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"

// The player's turns at home: training, resting, and paying for somebody else's training.
class Training : public Popups {
 protected:
  void SetUp() override {
    Popups::SetUp();
    player().m_uX_ZhiZi = player().m_uB_ZhiZi = 100;
  }
  static XiuLianManage& training() { return *XiuLianManage::GI(); }
  // What a turn of cultivation brings.
  static double turn() {
    const double before = player().m_uXiuZhenExp;
    training().XiuZhen();
    return player().m_uXiuZhenExp - before;
  }
  static bool isNight() { return UIManage::GI()->m_oParent->below<TimeEndClick>(); }
};

// The best pill of the bag helps and is used up, and nothing is used up for nothing.
TEST_F(Training, TakesTheBestPill) {
  const double plain = turn();
  player().addGoods4Bag("养气丹", 1);
  player().addGoods4Bag("凝神丹", 1, {.lv = 3});
  player().addGoods4Bag("虎骨丹", 1);  // for the body
  EXPECT_EQ(turn(), plain + 14) << "12, and a tenth more for each level";
  EXPECT_EQ(player().getGoodsNum("凝神丹+2"), 0);
  EXPECT_EQ(turn(), plain + 6);
  EXPECT_TRUE(isNight());
  player().addGoods4Bag("养气丹", 1);
  EXPECT_EQ(turn(), 0);
  EXPECT_EQ(player().getGoodsNum("养气丹"), 1) << "no strength was left to use it";
  EXPECT_EQ(player().getGoodsNum("虎骨丹"), 1);
}

// Many turns at once go through the pills from the best to the worst, and on without any.
TEST_F(Training, ManyTurnsUseOnePillAfterTheOther) {
  const double plain = turn();
  player().addGoods4Bag("养气丹", 2);
  player().addGoods4Bag("凝神丹", 1);
  for (const bool isUse : {false, true}) {
    int strength = 0;
    double gain = 0;
    XiuLianManage::UseYao("心法", ManagePerson::GI()->m_oPlayerPD, strength, 5, gain, isUse, false);
    EXPECT_EQ(gain, 5 * plain + 12 + 2 * 6) << isUse;
    EXPECT_EQ(player().getGoodsNum("养气丹"), isUse ? 0 : 2);
  }
}

TEST_F(Training, RestHealsForAPoint) {
  training().XiuXi();
  EXPECT_EQ(player().getXingDongLi(), 3) << "he isn't hurt";
  player().m_uPD_NowHP = Calculate::getBRD_ByPData(Ptr(&player()), true)->max_hp;
  training().XiuXi();
  EXPECT_EQ(player().getXingDongLi(), 3) << "a pill has healed him";
  player().m_uPD_NowHP = 5;
  training().XiuXi();
  EXPECT_EQ(player().getXingDongLi(), 2);
  EXPECT_EQ(player().m_uPD_NowHP, -1);
  player().AddDW(-1, false, kWho);
  ManagePerson::GI()->getPDByName(kWho)->m_uPD_NowMP = 1;
  training().XiuXi();
  EXPECT_EQ(player().getXingDongLi(), 1) << "his companion lacks qi";
}

// Each time costs more, until the talk is over.
TEST_F(Training, SponsoringGetsDearer) {
  player().m_uMeiLi = 60;
  player().saveTongQian(45000);
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(kWho);
  pd->m_uB_ZhiZi = 50;
  const double exp = pd->m_uBodyExp;
  Ref<CharacterWin> win = meet(R"("1":{"id":"1","rewardName":["资助炼体"],"rewardNum":[1]})");
  for (const int left : {35000, 15000, 15000}) {
    press(win, 0);
    EXPECT_EQ(player().m_uTongQian, left);
  }
  EXPECT_EQ(pd->m_uBodyExp, exp + 10 + 20);
  popups().StartRemoveCharacterWin();
  run(0.3f);
  press(meet(R"("1":{"id":"1","rewardName":["资助炼体"],"rewardNum":[1]})"), 0);
  EXPECT_EQ(player().m_uTongQian, 5000);
}
