#include "promo/rules/more_game.h"

#include "data/game_data_load.h"

const Ptr<MoreGame>& MoreGame::GI() {
  static const Ptr<MoreGame> m_sMoreGame = New;
  return m_sMoreGame;
}

void MoreGame::init() { m_oData = G_Fun::loadTable<MoreGameD>("/General/config_more_game.json"); }

List<Ptr<MoreGameOneD>> MoreGame::getDic4QuDao(const Text& channel) const {
  List<Ptr<MoreGameOneD>> out = New;
  for (const auto& [id, game] : m_oData->data) {
    if (game->qu_dao == channel) out.add(game);
  }
  return out;
}

Text MoreGame::getQun(const Text& number) const {
  for (const auto& [id, game] : m_oData->data) {
    if (game->qq_qun == number) return number;
  }
  return nullptr;
}
