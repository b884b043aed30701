#include "promo/rules/sign_in_gifts.h"

#include "data/game_data_load.h"

const List<Ptr<SignInDay>>& signInDays() {
  static const auto* round =
      new Ptr<SignInRound>(G_Fun::loadTable<SignInRound>("/General/config_qiandao.json"));
  return (*round)->days;
}

Text listOfGoods(const Dic<Text, int>& goods) {
  Text text = "";
  for (const auto& [name, count] : goods) {
    text += format("{0}{1}x{2}", text.empty() ? "" : "、", name, count);
  }
  return text;
}
