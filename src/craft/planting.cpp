#include "craft/planting.h"

#include "core/toast.h"
#include "craft/free_zz.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "ui/chat_window.h"
#include "ui/confirm_win.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"
#include "world/ask_from_cell.h"

namespace {

void askHowManyToPlant(const Text& seed, int freePlots) {
  const int most = std::min({toInt(player().getGoodsNum(seed)), 99, freePlots});
  UIManage::GI()->ShowConfirmWin(
      format("未种植的药圃数量还剩下{0}个，请选择要种植{1}的数量。", freePlots, seed),
      [seed] { Planting::WS_ZZ_Plant(seed, false, ConfirmWin::GI()->getSliderNum()); },
      {.showsSlider = true, .sliderMax = most});
}

void showPlanted() {
  showToast("种植成功");
  if (Ref<CStateManage> status = CStateManage::GI()) status->Remove();
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Remove();
}

void showKeepersWork(const WS_ZZ_AutoRC& reply) {
  const bool isEntrusted = reply.type == "委托";
  if (isEntrusted) showToast("委托成功,今日的药草将会由老者照料");
  const Text begin =
      isEntrusted ? "哎呀，挣点灵石真不容易，这次一共照顾了" : "嘿嘿嘿，这次一共收获了";
  ChatWindow::addText(ChatWindow::getRoleSayS("采药老者", begin + toText(reply.num) + "株药草。"));
}

}  // namespace

void Planting::WS_ZZ_Plant(const Text& s, bool isPre, int num) {
  auto ask = askFromCell<WS_ZZ_PlantC>();
  ask.n = s;
  ask.isPre = isPre;
  ask.zz_num = num;
  const auto done = [s](const WS_ZZ_PlantRC& reply) {
    if (reply.isPre) askHowManyToPlant(s, reply.canZZ_Num);
    else showPlanted();
  };
  const auto inStory = [](const WS_ZZ_PlantC& c) {
    return Qox::FreeZZ::WS_ZZ_Plant(c.n, c.x, c.y);
  };
  request(kZZ_Plant, ask, done, {.inStory = inStory});
}

void Planting::WS_ZZ_Action(ZZ_E e) {
  auto ask = askFromCell<WS_ZZ_ActionC>();
  ask.m_oE = e;
  const auto done = [](const WS_ZZ_ActionRC& reply) {
    if (reply.tips) showToast(reply.tips);
  };
  const auto inStory = [](const WS_ZZ_ActionC& c) {
    return Qox::FreeZZ::WS_ZZ_Action(c.x, c.y, c.m_oE);
  };
  request(kZZ_Action, ask, done, {.inStory = inStory});
}

void Planting::WS_ZZ_Auto(const Text& t) {
  UIManage::GI()->ShowConfirmWin("你确定要委托他么？这将花费一个灵石并且需要拥有月卡。", [t] {
    WS_ZZ_AutoC ask;
    ask.type = t;
    request(kZZ_Auto, ask, showKeepersWork);
  });
}
