// Words for scripts: "give 木剑 2" puts goods into the player's bag as a find would, "give 铜钱
// 5000" gives money, and "shop 聂铁匠" opens somebody's shop.
#include <cstdlib>

#include "engine/script.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/market_win.h"

namespace {

const bool knowsGive = registerScriptWord("give", [](ScriptPlayer&, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const double count = words.count() > 1 ? std::atof(words[1].c_str()) : 1;
  const Ptr<M_PData> player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) throw ScriptFault("nobody plays");
  if (words[0] == "铜钱") player->saveTongQian(player->m_uTongQian + count);
  else player->addGoods4Bag(words[0], count);
  BagL_Click::refreshAll();
});

const bool knowsShop = registerScriptWord("shop", [](ScriptPlayer& script, const Text& seller) {
  ShowMarket(seller);
  script.wait(0.3f);
});

}  // namespace
