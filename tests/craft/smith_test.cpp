#include "craft/qiang_hua_manage.h"
#include "craft/rules/crafting.h"
#include "trade/goods.h"

TEST_F(Goods, TheSmithRaisesWhatIsWorn) {
  const double costs[] = {300, 750, 1875, 4687, 11718};
  for (int lv = 1; lv <= 5; ++lv) EXPECT_EQ(crafting::smithsPrice(lv), costs[lv - 1]);
  EXPECT_GT(crafting::smithsPrice(25), 1e9);  // beyond what an integer holds
  QiangHuaManage::GI().QiangHua("武器");
  EXPECT_EQ(said, "你还没有装备上武器。");
  player()->addGoods4Bag("青钢剑", 1);
  act(Kind::装备, "青钢剑");
  player()->saveTongQian(300);
  QiangHuaManage::GI().QiangHua("武器");
  EXPECT_EQ(player()->getTongQian(), 0);
  EXPECT_EQ(player()->m_dicGoodsNum["青钢剑"]->lv, 2);
  QiangHuaManage::GI().QiangHua("武器");
  EXPECT_EQ(said, "你没有足够的金钱强化武器。");
}
