#include <random>

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/json.h"
#include "data/manage_wu_gong.h"
#include "trade/goods.h"
#include "trade/item_text.h"

namespace {

// What a fighter has of the thing that an item's text names; −1 for anything else.
double valueOf(const BattleRoleData& f, const Text& key) {
  if (key == "物伤") return f.body_atk;
  if (key == "物防") return f.body_def;
  if (key == "魔伤") return f.mofa_atk;
  if (key == "魔防") return f.mofa_def;
  if (key == "气血") return f.max_hp;
  if (key == "真气") return f.max_mp;
  if (key == "速度") return f.getSpeed4Show();
  if (key == "神识防御") return f.ShenShiQD_FY;
  return -1;
}

List<Text> names(const List<Ptr<GoodsInfoData>>& goods) {
  List<Text> out = New;
  for (const auto& one : goods) out.add(one->Name);
  return out;
}

}  // namespace

TEST_F(Goods, WhatIsWornLeadsAndTheRestStandsByKindAndRealm) {
  for (const char* n : {"灵草", "寒铁剑", "木剑", "草鞋", "锁子甲", "青钢剑"})
    player()->addGoods4Bag(n, 1);
  player()->AddPD_ED("铠甲", "锁子甲");
  player()->AddPD_ED("武器", "青钢剑");
  const List<Text> shown = names(BagManage::sorted(*player()));
  EXPECT_TRUE(shown.indexOf("锁子甲") < 2 && shown.indexOf("青钢剑") < 2);
  EXPECT_EQ(shown.indexOf("寒铁剑"), shown.indexOf("木剑") + 1);  // its realm is higher
}

TEST_F(Goods, EverythingOfTheFirstChapterDoesWhatItsTextSays) {
  for (const auto& [id, e] : ME::ManageExplains::GI()->oExplainsDataList->data.copy()) {
    if (id.length() > 3 || e->un_learn || e->type.isNone() || e->name == "普通攻击") continue;
    SCOPED_TRACE(e->name.str());
    begin("");
    startStory();
    const Ptr<M_PData> me = player();
    me->addGoods4Bag(e->name, 2);
    if (e->type == "货币" || e->type == "道具") continue;
    if (explainsData::isEquipment(e->type)) {
      const double before = valueOf(*Calculate::getBRD_ByPData(me, true), e->AddKey);
      ASSERT_GE(before, 0) << e->AddKey;
      act(Kind::装备, e->name);
      const double after = valueOf(*Calculate::getBRD_ByPData(me, true), e->AddKey);
      EXPECT_EQ(after - before, e->AddValue);
      EXPECT_TRUE(inBag(e->name)->m_oSubL->text().has("已装备"));
      act(Kind::卸下, e->name);
    } else if (explainsData::isArt(e->type)) {
      if (me->getWGData(e->name) || e->name == "五行诀") continue;
      EXPECT_TRUE(inBag(e->name)->m_oSubL->text().has(" · ")) << "no effect is told";
      act(Kind::学习, e->name);
      ASSERT_TRUE(me->getWGData(e->name));
      EXPECT_NE(me->getWGData(e->name)->idx, -1);
      EXPECT_TRUE(Calculate::getBRD_ByPData(me, true)->getAction()->getActions().has(e->name));
      EXPECT_EQ(me->getGoodsNum(e->name), 1);
      continue;
    } else if (e->type == "食物") {
      const double before = me->getXDL();
      act(Kind::使用, e->name);
      EXPECT_EQ(me->getXDL() - before, e->AddValue);
      EXPECT_EQ(me->getGoodsNum(e->name), 1);
    } else if (ME::ManageExplains::GI()->isTeShuDanYao(e->name)) {
      me->m_uB_ZhiZi = me->m_uX_ZhiZi = me->m_oLS->ld_zz = me->m_oLS->lq_zz = 50;
      act(Kind::使用, e->name);
      EXPECT_EQ(me->m_uB_ZhiZi + me->m_uX_ZhiZi + me->m_oLS->ld_zz + me->m_oLS->lq_zz,
                200 + e->AddValue);
    }
    if (e->buyMoney < 2) continue;
    openShop("聂铁匠");
    const double money = me->getTongQian(), count = me->getGoodsNum(e->name);
    inShop(e->name, false)->ClickType(Kind::出售所有, nullptr);
    EXPECT_EQ(me->getTongQian() - money, count * (e->buyMoney / 2));
    EXPECT_EQ(me->getGoodsNum(e->name), 0);
  }
}

TEST_F(Goods, WhatWasLearnedWornAndTakenIsThereTheNextMorning) {
  for (const char* n : {"青钢剑", "回马枪", "换骨丹", "扫雪功"}) player()->addGoods4Bag(n, 1);
  const int aptitude = player()->m_uB_ZhiZi;
  act(Kind::装备, "青钢剑");
  act(Kind::学习, "回马枪");
  act(Kind::学习, "扫雪功");
  act(Kind::使用, "换骨丹");
  EXPECT_EQ(said, "你的炼体资质+" + toText(player()->m_uB_ZhiZi - aptitude));
  nextMorning();
  EXPECT_TRUE(player()->isUseEquip("青钢剑"));
  EXPECT_GT(player()->m_uB_ZhiZi, aptitude);
  EXPECT_EQ(player()->m_sZhuNeiG, "扫雪功");
  const auto fighter = Calculate::getBRD_ByPData(player(), true);
  EXPECT_TRUE(fighter->getAction()->getActions().has("回马枪"));
  EXPECT_FALSE(player()->m_dicGoodsNum.has("回马枪"));
}

TEST_F(Goods, MedicineGivesAThirdBackToEverybody) {
  const int max = Calculate::getBRD_ByPData(player(), true)->max_hp;
  player()->addGoods4Bag("疗伤丹", 3);
  player()->m_uPD_NowHP = 1;
  act(Kind::使用, "疗伤丹");
  EXPECT_EQ(player()->m_uPD_NowHP, 1 + max / 3);
  player()->m_uPD_NowHP = max - 1;
  act(Kind::使用, "疗伤丹");
  EXPECT_EQ(player()->m_uPD_NowHP, max);
  for (int full : {max, -1}) {  // then it isn't wasted
    player()->m_uPD_NowHP = full;
    act(Kind::使用, "疗伤丹");
    EXPECT_EQ(player()->m_uPD_NowHP, full);
    EXPECT_EQ(player()->getGoodsNum("疗伤丹"), 1);
  }

  TimeManage::GI().SetTime(1, 1, 1);
  act(Kind::使用, "疗伤丹");
  EXPECT_EQ(said, "第一日还是先熟悉下环境。");
  EXPECT_EQ(player()->getGoodsNum("疗伤丹"), 1);
}

TEST_F(Goods, AnAptitudeAboveAPillsLimitStaysAsItIs) {
  player()->addGoods4Bag("辨药丹", 3);
  int& aptitude = player()->m_oLS->ld_zz;
  for (auto [before, after] : {std::pair{95, 100}, {100, 100}, {130, 130}}) {
    aptitude = before;
    act(Kind::使用, "辨药丹");
    EXPECT_EQ(aptitude, after);
    EXPECT_EQ(player()->getGoodsNum("辨药丹"), 2);  // only the first one did any good
  }
}

TEST_F(Goods, TwoHalvesMakeABookThatNobodyHereUnderstands) {
  player()->addGoods4Bag("半本书籍", 1);
  act(Kind::合成, "半本书籍");
  EXPECT_EQ(said, "你缺少另一半书籍，无法合成。");
  player()->addGoods4Bag("另半本书籍", 1);
  act(Kind::合成, "另半本书籍");
  EXPECT_EQ(player()->getGoodsNum("五行诀"), 1);
  EXPECT_EQ(player()->getGoodsNum("半本书籍") + player()->getGoodsNum("另半本书籍"), 0);
  act(Kind::学习, "五行诀");
  EXPECT_EQ(player()->getGoodsNum("五行诀"), 1);
}

TEST_F(Goods, WhoLosesTheLastPieceWearsNothing) {
  player()->addGoods4Bag("木剑", 1);
  act(Kind::装备, "木剑");
  player()->subGoods4Bags("木剑", 1);
  EXPECT_FALSE(player()->getPDEDByType("武器"));
  EXPECT_GT(Calculate::getBRD_ByPData(player(), true)->getFT(), 0);
}

TEST_F(Goods, ABagOfTwoThousandKindsShowsOnlyWhatIsInView) {
  for (int i = 0; i < 2000; ++i) player()->addGoods4Bag("木剑+" + toText(i), 1, {.lv = i + 2});
  spawn("trade/bag_page");
  BagManage::GI()->SelClick("武器");
  EXPECT_EQ(BagManage::GI()->m_oCapacityL->text(),
            "容量(" + toText(player()->getBagNum()) + "/100)");
  auto& view = BagManage::GI()->m_oP->object()->need<ScrollView>();
  for (float y : {0.f, 50000.f, 108.f * 1995}) {
    view.setOffset({0, y});
    frame();
    const auto rows = BagManage::GI()->rows();
    EXPECT_LT(rows.size(), 30u);
    const float top = view.object()->worldPosition().y + view.height / 2;
    EXPECT_TRUE(std::any_of(rows.begin(), rows.end(), [&](BagL_Click* row) {
      return std::fabs(row->object()->worldPosition().y - top) < 108;
    })) << y;
  }
}

// A refined sword whose attributes have the ranges 20 to 31, 20 to 30 and −3 to 0.
TEST_F(Goods, ARefinedPieceGrowsWithItsLevel) {
  startWithTable(
      "/100/config_lianqi.json",
      R"({"data":{"7":{"id":"7","name":"试剑","type":"武器","AddK":["炼器品质","物伤","物防"],
                     "AddV":["20~31","20~30","-3~0"]}}})");
  Ptr<GoodsInfoData> sword = New;
  sword->gi_id = R"({"lq_id":7})";
  sword->num = 1;
  sword->NaiJiu = 10;
  sword->addKey = {"炼器品质", "物伤", "物防"};
  sword->addValue = {10, 5, 5};
  struct Case {
    int lv, first;
  };
  for (const Case& c : {Case{1, 10}, {9, 20}, {10, 22}, {11, 23}}) {
    sword->lv = c.lv;
    EXPECT_EQ(sword->getSumAddV("")[0], c.first) << c.lv;
  }
  sword->lv = 1;
  EXPECT_EQ(sword->getAddKeyV_S(""), "炼器品质：10\n物伤+5\n物防+5");
  EXPECT_EQ(sword->getAddKeyV_S("", 1), "炼器品质：10");

  player()->addGoods4Bag("", 0, {.gi = sword});
  ASSERT_TRUE(inBag(sword->gi_id));
  EXPECT_TRUE(inBag(sword->gi_id)->m_oL->text().has("试剑"));
  sword->lv = 9;
  const int before = Calculate::getBRD_ByPData(player(), true)->body_atk;
  act(Kind::装备, sword->gi_id);
  EXPECT_EQ(Calculate::getBRD_ByPData(player(), true)->body_atk - before, 15);
  openShop("聂铁匠");
  inShop("试剑", false)->ClickType(Kind::出售, nullptr);
  EXPECT_EQ(said, "该装备在使用中。");
  act(Kind::卸下, sword->gi_id);
  openShop("聂铁匠");
  inShop("试剑", false)->ClickType(Kind::出售, nullptr);
  UIManage::GI()->m_oParent->below<ConfirmWin>()->OK();  // the smith pays nothing for it
  EXPECT_FALSE(player()->m_dicGoodsNum.has(sword->gi_id));

  // A recipe that is gone: the piece stays, worth its own values, and one line tells of it.
  sword->gi_id = R"({"lq_id":8})";
  expectErrors(1);
  EXPECT_EQ(sword->getSumAddV("")[0], 10);
  EXPECT_EQ(sword->getSumAddV("")[1], 5);
  sword->gi_type = "炼器";
  player()->m_dicGoodsNum.set(sword->gi_id, sword);
  EXPECT_EQ(inBag(sword->gi_id)->m_oL->text(), "炼器+8");
  player()->addGoods4Bag("旧时候的刀", 1);
  EXPECT_EQ(inBag("旧时候的刀")->m_oL->text(), "旧时候的刀");
}

// Random taps on bag and shop: nothing is worn or used that isn't there, and nothing is
// paid for with money that isn't there.
TEST_F(Goods, WhateverIsTappedTheBagStaysInOrder) {
  std::mt19937 dice(7);
  const auto any = [&](const auto& list) { return list[int(dice() % unsigned(list.count()))]; };
  const List<Text> sellers = {"聂铁匠", "孙大夫", "沈小满", "宋棺材"};
  player()->saveTongQian(400000);
  spawn("trade/bag_page");
  for (int step = 0; step < 200; ++step) {
    const bool trades = dice() % 2;
    List<ItemRow*> rows = New;
    if (trades) openShop(any(sellers));
    else BagManage::GI()->SelClick(any(List<Text>{"武器", "防具", "饰品", "修炼", "其他"}));
    Object* list = trades ? MarketWin::GI()->object() : BagManage::GI()->object();
    for (ItemRow* row : list->all<ItemRow>()) rows.add(row);
    if (rows.empty()) continue;
    ItemRow* row = any(rows);
    if (const auto kinds = row->getKinds(); !kinds.empty()) row->ClickType(any(kinds), nullptr);
    if (ConfirmWin::GI()) ConfirmWin::GI()->OK();
    frame();
    const M_PData& me = *player();
    ASSERT_GE(me.m_uTongQian, 0);
    for (const auto& [slot, worn] : me.m_dicPDED) ASSERT_TRUE(me.m_dicGoodsNum.has(worn->lsName));
    for (const auto& [key, one] : me.m_dicGoodsNum) ASSERT_GT(one->num, 0) << key;
    for (int place : {0, 1}) ASSERT_LE(me.getWG(true, place).count(), 1) << place;
  }
  EXPECT_GT(player()->getBagNum(), 0);
}
