#include "core/json.h"
#include "engine/services.h"
#include "progression/battle_state_menu_wg.h"
#include "trade/goods.h"
#include "trade/rules/buy_info_manage.h"
#include "ui/click_guide.h"

TEST_F(Goods, ASellerGetsHalfOfWhatThePlayerPays) {
  player()->saveTongQian(2000);
  const Ptr<M_PData> seller = person("胡三娘");
  const double before = seller->getTongQian();
  openShop("胡三娘");
  const auto looksRefused = [] {
    return inShop("灯油", true)->m_oDo->object()->find("l")->need<Label>().colour == palette::quiet;
  };
  EXPECT_FALSE(looksRefused());
  inShop("灯油", true)->onClick();  // 600 apiece
  auto* popup = UIManage::GI()->m_oParent->below<WinClickShow>();
  ASSERT_TRUE(popup);
  popup->getSlider()->sli()->setValue(1);
  ASSERT_EQ(popup->getSlider()->getNum(), 3);  // his money isn't enough for more
  popup->ClickEnum(Kind::购买);
  EXPECT_EQ(player()->getTongQian(), 200);
  EXPECT_EQ(player()->getGoodsNum("灯油"), 3);
  EXPECT_EQ(seller->getTongQian() - before, 900);
  EXPECT_EQ(MarketWin::GI()->m_oMoneyL->text(), "金钱:200铜钱");
  EXPECT_TRUE(looksRefused());
  inShop("灯油", true)->ClickType(Kind::购买, nullptr);
  EXPECT_EQ(said, "金钱不足~");
  EXPECT_EQ(player()->getTongQian(), 200);
}

TEST_F(Goods, AShopChecksThePriceOfAllPieces) {
  for (const auto& [purse, bought] : {std::pair{1799, 0}, {1800, 3}}) {
    player()->saveTongQian(1800);
    openShop("胡三娘");
    inShop("灯油", true)->onClick();  // 600 apiece
    auto* popup = UIManage::GI()->m_oParent->all<WinClickShow>().back();
    popup->getSlider()->sli()->setValue(1);
    player()->m_uTongQian = purse;
    popup->ClickEnum(Kind::购买);
    EXPECT_EQ(player()->getGoodsNum("灯油"), bought);
    EXPECT_EQ(player()->getTongQian(), purse - 600 * bought);
  }
}

TEST_F(Goods, TheSliderCountsWithoutRoundingUpAnExactShare) {
  ConfirmWin* dialog =
      UIManage::GI()->ShowConfirmWin("", {}, {.showsSlider = true, .sliderMax = 50});
  MarketOneSlider& slider = dialog->object()->needBelow<MarketOneSlider>();
  slider.SetNum(10);
  EXPECT_EQ(slider.getNum(), 5);
}

TEST_F(Goods, ThePopupsButtonsReportToTheClickGuide) {
  Object *offered = nullptr, *tapped = nullptr;
  const auto guideOffered =
      std::exchange(ClickGuide::onOffered, [&](Object* go, XXYD_AddType kind, const Text& name) {
        if (kind == XXYD_AddType::基础弹窗 && name == "购买") offered = go;
      });
  const auto guideTapped = std::exchange(ClickGuide::onTapped, [&](Object* go) { tapped = go; });
  openShop("胡三娘");
  inShop("灯油", true)->onClick();
  EXPECT_FALSE(offered) << "not before the popup has opened";
  for (int i = 0; i < 60; ++i) frame();
  if (offered) offered->need<BtnShowWinBasePopupsOneClick>().onClick();
  EXPECT_TRUE(offered && tapped == offered);
  ClickGuide::onOffered = guideOffered;
  ClickGuide::onTapped = guideTapped;
}

TEST_F(Goods, AUniqueThingLeavesTheShopUntilItIsSold) {
  player()->saveTongQian(1000);
  openShop("聂铁匠");
  inShop("木剑", true)->ClickType(Kind::购买, nullptr);
  EXPECT_ANY_THROW(inShop("木剑", true));
  act(Kind::装备, "木剑");
  openShop("聂铁匠");
  inShop("木剑", false)->ClickType(Kind::出售, nullptr);
  EXPECT_EQ(said, "该装备在使用中。");
  EXPECT_EQ(player()->getGoodsNum("木剑"), 1);
  act(Kind::卸下, "木剑");
  openShop("聂铁匠");
  inShop("木剑", false)->ClickType(Kind::出售, nullptr);
  EXPECT_EQ(player()->getTongQian(), 500);
  EXPECT_EQ(player()->getGoodsNum("木剑"), 0);
  EXPECT_NO_THROW(inShop("木剑", true));
}

TEST_F(Goods, WhatIsSoldLeavesTheBagUnderItsOwnKey) {
  player()->saveTongQian(0);
  player()->addGoods4Bag("木剑", 1);
  player()->addGoods4Bag("木剑+2", 1, {.lv = 3});
  player()->addGoods4Bag("旧门板", 1);
  player()->AddPD_ED("武器", "木剑");
  openShop("聂铁匠");
  // What brings nothing isn't given away by a single tap.
  inShop("旧门板", false)->ClickType(Kind::出售, nullptr);
  EXPECT_EQ(player()->getGoodsNum("旧门板"), 1);
  UIManage::GI()->m_oParent->below<ConfirmWin>()->OK();
  EXPECT_EQ(player()->getGoodsNum("旧门板"), 0);
  MarketOneClick* better = nullptr;
  for (auto* row : MarketWin::GI()->m_oLeftSV->object()->all<MarketOneClick>()) {
    if (row->lv == 3) better = row;
  }
  ASSERT_TRUE(better);
  better->ClickType(Kind::出售, nullptr);
  EXPECT_FALSE(player()->m_dicGoodsNum.has("木剑+2"));
  EXPECT_TRUE(player()->m_dicGoodsNum.has("木剑"));
  EXPECT_EQ(player()->getTongQian(), 500);
}

TEST_F(Goods, AShopForSpiritStonesPaysAndIsPaidInThem) {
  player()->addGoods4Bag("灵石", 10);
  openShop("炼丹童子", MarketTypeE::LingShi);
  inShop("灵草种子", true)->ClickType(Kind::购买, nullptr);
  EXPECT_EQ(player()->getLS_Num(), 8);
  player()->addGoods4Bag("灵草种子", 2);
  const double pays = inShop("灵草种子", false)->money;
  EXPECT_GT(pays, 0);
  inShop("灵草种子", false)->ClickType(Kind::出售, nullptr);
  EXPECT_EQ(player()->getLS_Num(), 8 + pays);
  EXPECT_EQ(player()->getGoodsNum("灵草种子"), 2);
  inShop("灵草种子", false)->ClickType(Kind::出售所有, nullptr);
  EXPECT_EQ(player()->getLS_Num(), 8 + 3 * pays);

  player()->addGoods4Bag("疗伤丹", 1);
  openShop("神秘商人", MarketTypeE::XianYu);
  EXPECT_EQ(inShop("疗伤丹", false)->m_oPriceL->text(), "") << "no jade is paid for anything";
}

TEST_F(Goods, TheLedgerGivesBackWhatAGameHasNotUsed) {
  BuyInfoManage::m_sBuyInfo = New;
  BuyInfoManage::FixBI("妹妹的鼓励！", 1);
  BuyInfoManage::FixBI("妹妹的鼓励！", 2);
  BuyInfoManage::FixBI("没有的东西", -1);
  const Text ledger = G_Fun::getObToJosn(BuyInfoManage::Load());
  EXPECT_EQ(ledger, R"({"dicInfo":{"妹妹的鼓励！":{"name":"妹妹的鼓励！","num":3,"max_num":3}}})");
  ManagePerson::GI()->onStart();
  ManagePerson::GI()->LoadDataByString("", ledger, false);
  ManageSave::GI()->init();
  startStory();
  const double points = player()->getXDL();
  act(Kind::使用, "妹妹的鼓励！");
  EXPECT_EQ(player()->getXDL(), points + 1);
  EXPECT_EQ(player()->getGoodsNum("妹妹的鼓励！"), 2);
  EXPECT_EQ(ManageSave::GI()->SD->GetUse("妹妹的鼓励！"), 1);
  EXPECT_EQ(BuyInfoManage::Load()->dicInfo["妹妹的鼓励！"]->num, 2);

  platform::storeValue("BuyInfo_Save", "{broken");
  expectErrors(1);
  EXPECT_TRUE(BuyInfoManage::Load()->dicInfo.empty());
  BuyInfoManage::Save();
  EXPECT_EQ(platform::storedValue("BuyInfo_Save_unreadable"), "{broken");
  platform::removeValue("BuyInfo_Save");
}

TEST_F(Goods, ATalentBookTeachesThePersonOfItsRowForGood) {
  player()->AddDW(-1, true, "阿飞");
  Text talent;
  for (const auto& book : ME::ManageExplains::GI()->getTypeList("天赋")) {
    if (!person("阿飞")->m_oTF_D->learn_d->m_oHaveDic.has(book->name)) talent = book->name;
  }
  player()->addGoods4Bag(talent, 1);
  BagL_Click::Click(Kind::学习, talent, "阿飞", 1, nullptr);
  nextMorning();
  EXPECT_TRUE(person("阿飞")->m_oTF_D->learn_d->m_oIdxDic.values().has(talent));
  EXPECT_FALSE(player()->m_oTF_D->learn_d->m_oHaveDic.has(talent));
  EXPECT_EQ(player()->getGoodsNum(talent), 0);
}

TEST_F(Goods, AnArtThatIsSetTwiceStaysButASecondTapTakesItOut) {
  const Text art = ME::ManageExplains::GI()->getTypeList("武技").last()->name;
  player()->learnNewWG(true, art, {.idx = 1, .isAddBag = true});
  ShowPD_FT_Win(nullptr, player());
  Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI();
  for (const Ref<B_S_WG_Change>& place : places->m_oListWG_Set) {
    if (place->getIdx() == 1) places->SelWG(place.get());
  }
  BattleStateMenuWG::ChangeWG_Fun(*player(), art, 1);
  EXPECT_EQ(player()->getWGData(art)->idx, 1);
  places->isChangeWG(art);
  EXPECT_EQ(player()->getWGData(art)->idx, -1);
}

TEST_F(Goods, ADoubleTapBuysOnce) {
  player()->saveTongQian(10000);
  openShop("聂铁匠");
  inShop("木剑", true)->m_oDo->onClick();
  inShop("豁口柴刀", true)->m_oDo->onClick();  // it stands where the first one was
  inShop("杀猪刀", true)->m_oDo->onClick();    // and this one where 豁口柴刀 was
  EXPECT_EQ(player()->getTongQian(), 9000);
  for (int i = 0; i < 40; ++i) frame();
  inShop("豁口柴刀", true)->m_oDo->onClick();
  EXPECT_EQ(player()->getTongQian(), 6500);
}

TEST_F(Goods, QuickTapsDownAListBuyEveryItemWhereNoneMoves) {
  player()->saveTongQian(10000);
  openShop("孙大夫");
  for (const char* pill : {"疗伤丹", "淬体丹", "养气丹"}) {
    inShop(pill, true)->m_oDo->onClick();
    EXPECT_EQ(player()->getGoodsNum(pill), 1) << pill;
  }
}
