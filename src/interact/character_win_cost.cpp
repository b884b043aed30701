// What a step of the popup costs.
#include "core/root/manage.h"
#include "core/toast.h"
#include "interact/character_win.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_rewards.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"

bool CharacterWin::CheckCost(const Ptr<MC_ActionOne_D>& d) {
  NodeCosts costs = costsOf(*d);
  if (!Manage::isStory()) costs.goods.clear();  // the server takes them
  List<Text> objections = unmetConditions(player(), costs, title_);
  if (objections.empty()) objections = objectionsToGains(player(), *d, title_);
  for (const Text& one : objections) showToast(one);
  if (!objections.empty()) return true;
  if (!canAfford(player(), costs)) {
    const Text own = ownRefusalText(*d, title_);
    if (own.isNone()) ChatWindow::addText(ChatWindow::getNoEnoughS(title_));
    if (own) ChatWindow::addText(ChatWindow::getEnterPlaceS(own));
    return true;
  }
  payCopper(*d, title_);
  for (const auto& [key, count] : stacksThatPay(player(), costs)) {
    player().subGoods4Bags(key, count, true);
  }
  for (const auto& [name, amount] : costs.goods) {
    ChatWindow::addText(ChatWindow::getCostS("你失去了" + name + "。"));
  }
  return false;
}

void CharacterWin::payCopper(const MC_ActionOne_D& d, const Text& person) {
  const double copper = costsOf(d).copper;
  if (copper <= 0) return;
  const Text told = "你失去了" + toText(copper) + "铜钱。";
  ChatWindow::addText(ChatWindow::getCostS(told));
  showToast(told);
  payCopperTo(player(), person, copper);
}
