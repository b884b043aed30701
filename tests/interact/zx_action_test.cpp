#include "interact/rules/zx_action.h"

#include "data/world.h"

class Stances : public World {};

// A person's terms are there as soon as somebody asks for them.
TEST_F(Stances, TellWhatTheyCostAndBring) {
  const Ptr<SaveData>& sd = ManageSave::GI()->SD;
  sd->m_oPlayer->m_uMeiLi = 80;
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName("范镖头");
  EXPECT_EQ(ZX_CS::getExplain("威逼", pd, sd),
            "这将威胁该人物[FF0000]（需战斗）[-]。\n"
            "消耗:\n行动力 x1\n\n奖励:\n好友度 x20\n邪恶值 x1(50%)\n");
  EXPECT_TRUE(ZX_CS::getExplain("示好", pd, sd).has("（成功率:40）"));
  sd->m_oPlayer->m_uMeiLi = 0;  // the status page shows 60 for it, but it earns nothing
  ZX_CS::GenPD_DiaoLuo(pd, sd);
  EXPECT_TRUE(ZX_CS::getExplain("示好", pd, sd).has("（成功率:25）"));
  EXPECT_EQ(ZX_CS::getExplain("王道相关", pd, sd), "");
}
