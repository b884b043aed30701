#include "trade/trade_dialogs.h"

#include <algorithm>
#include <memory>

#include "core/json.h"
#include "data/manage_explains.h"
#include "persons/rules/manage_person.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

ConfirmWin* ShowCountWin(const Text& question, int most, std::function<void(int count)> ok) {
  const auto dialog = std::make_shared<Ref<ConfirmWin>>();
  *dialog = UIManage::GI()->ShowConfirmWin(
      question, [dialog, ok = std::move(ok)] { ok((*dialog)->getSliderNum()); },
      {.showsSlider = true, .sliderMax = std::min(most, 99)});
  return dialog->get();
}

void ShowGiftQuestion(const explainsData& e, const ManageWS4Normal::Trade& gift,
                      const Text& bookQuestion) {
  if (e.type == "碎片") {
    const int held = toInt(player().getGoodsNum(e.name));
    ShowCountWin(
        format("你拥有{0}个{1}，请选择要赠送碎片的个数，该人物将会更加精通此技能。", held, e.name),
        held, [gift](int count) { ManageWS4Normal::WS_FreeBuyGoods4Game(gift.times(count)); });
    return;
  }
  const bool isBook = ME::ManageExplains::GI()->getParentType(e.type) == "修炼";
  UIManage::GI()->ShowConfirmWin(
      isBook ? bookQuestion : Text("你确定要赠送他该装备么？赠送将返回他现有的该部位装备。"),
      [gift] { ManageWS4Normal::WS_FreeBuyGoods4Game(gift); });
}

Ptr<SimpleSelWinD> newGoodsList(const Text& title, const Text& numberHeading) {
  Ptr<SimpleSelWinD> list = New;
  list->title = title;
  list->colName = {"!名称", numberHeading};
  list->ClickText = "选择";
  list->ColCB = [](const Text& name, Label* label) {
    GoodsInfoData::ClickShow(*label, GoodsInfoData::sample(name));
  };
  return list;
}

void addGoodsRow(SimpleSelWinD& list, const explainsData& e, int number) {
  Ptr<SimpleSelWinD_ColD> name = New;
  name->name = e.name;
  name->show_color = e.showColor;
  list.sel_listD.add({G_Fun::getObToJosn(name), toText(number)});
}
