#include "trade/dormant/goods_row.h"

#include "battle/rules/br_base_action.h"
#include "data/manage_goods.h"
#include "data/manage_wu_gong.h"
#include "ui/manage_color.h"

goodsDataType goodsTypeOf(const Text& name) {
  const Ptr<MG::ManageGoods> table = MG::ManageGoods::GI();
  const Ptr<goodsData> goods = table->getGoodsByEnum(int(table->keyOf(name)));
  return goods ? goods->uGoodsType : goodsDataType::默认;
}

goodsEnum showGoodsInRow(const Object& row, const Text& name) {
  const goodsEnum key = MG::ManageGoods::GI()->keyOf(name);
  row.find("tile")->need<Sprite>().setSprite(name);
  auto& title = row.find("nameL")->need<Label>();
  title.setText(name);
  const bool isBook = goodsTypeOf(name) != goodsDataType::默认;
  title.setColour(isBook ? ManageColor::getColorByTag(name) : Colour());

  const Ptr<goodsEnumData> entry =
      MG::ManageGoods::GI()->getED4TypeByEnum(int(key), goodsTypeEnum::武功, true);
  const Ptr<BR_BaseAction> art = entry ? ManageWuGong::GI()->getBRByID(entry->pre_uid) : nullptr;
  auto& kind = row.find("baTypeL")->need<Label>();
  kind.setText(art ? nameOf(art->getBAType()) : Text(""));
  kind.setColour(ManageColor::getColorByTag(kind.text()));
  row.find("HardL")->need<Label>().setText(art ? Text("稀有度:") + art->getHard() : Text(""));
  return key;
}
