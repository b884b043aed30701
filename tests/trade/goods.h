#pragma once
#include "battle/rules/battle_role_data_a.h"
#include "core/toast.h"
#include "data/world.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "progression/battle_state_menu.h"
#include "progression/xiu_lian_manage.h"
#include "trade/bag_manage.h"
#include "trade/market_win.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"

// A story on its fifth day, with the windows of a running game.
class Goods : public World {
 protected:
  using Kind = SWBPOneClickType;

  void SetUp() override {
    Scene::GI().clear();
    screen::setPixels(720, 1280);
    World::SetUp();
    startStory();
    Object* root = Object::create("game");
    root->add<XiuLianManage>();
    root->add<UIManage>();
    frame();
    setToast([this](const Text& s) { said = s; });
  }
  void TearDown() override {
    setToast(nullptr);
    Scene::GI().clear();
    World::TearDown();
  }
  static void startStory() {
    ManageSave::GI()->SD->sd_type = SaveDataE::JuQing;
    TimeManage::GI().SetTime(1, 1, 5);
  }
  // Saves, and goes on from what was saved.
  static void nextMorning() {
    const Text save = G_Fun::getObToJosn(ManageSave::GI()->Save(false));
    begin(save);
    startStory();
  }
  static void frame() { Scene::GI().step(1.f / 60); }

  // The bag's row of an item, on whichever tab it lies.
  static BagL_Click* inBag(const Text& name) {
    if (!BagManage::GI()) spawn("trade/bag_page");
    for (const char* tab : {"武器", "防具", "饰品", "修炼", "其他"}) {
      BagManage::GI()->SelClick(tab);
      for (BagL_Click* row : BagManage::GI()->rows()) {
        if (row->m_sName2 == name) return row;
      }
    }
    return nullptr;
  }
  static void act(Kind kind, const Text& name) {
    BagL_Click* row = inBag(name);
    ASSERT_TRUE(row) << name;
    ASSERT_TRUE(row->getKinds().has(kind)) << name;
    row->ClickType(kind, nullptr);
  }
  // The shop's row of one of its goods, or of the player's; throws when there is none.
  static MarketOneClick* inShop(const Text& name, bool isBuy) {
    const auto& list = isBuy ? MarketWin::GI()->m_oRightSV : MarketWin::GI()->m_oLeftSV;
    for (auto* row : list->object()->all<MarketOneClick>()) {
      if (row->name == name) return row;
    }
    throw std::runtime_error("not in the shop: " + name.str());
  }
  static void openShop(const Text& seller, MarketTypeE kind = MarketTypeE::Normal) {
    if (MarketWin::GI()) MarketWin::GI()->Remove();
    ShowMarket(seller, kind);
    frame();
  }

  Text said;  // the last toast
};
