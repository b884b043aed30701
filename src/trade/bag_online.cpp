// The questions that the bag asks before it sends an action to the server.
#include "core/root/manage.h"
#include "craft/planting.h"
#include "data/manage_explains.h"
#include "interact/character_manage.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/rules/item_use.h"
#include "trade/trade_dialogs.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

int piecesHeld(const Text& key) { return toInt(player().getGoodsNum(key)); }

Text howManyToUse(const Text& key) {
  return format("你有{0}个该物品，请选择你要使用的个数。", piecesHeld(key));
}

void showRenamePopup() {
  constexpr int kFileNameCharacters = 6;
  Ptr<CharacterOne_D> card = New;
  card->name = "改名";
  card->explain = "在这里给主角可以改一个新的名字，快来取一个响亮的名字吧。";
  card->isShowInput = true;
  card->input_default = "输入新名字";
  card->m_Validata = kFileNameCharacters;
  CharacterManage::GI()->ShowCharacterWin(card, {.isAdd = true});
}

// A heavenly book: asks for the group of elements, then for the count.
void UseTS(const Text& book) {
  Ptr<SimpleSelWinD> list = New;
  list->title = "选择五行";
  list->colName = {"名称"};
  list->ClickText = "选择";
  List<Text> groups = New;
  for (const List<Text>& group : itemUse::elementGroups(player(), book)) {
    groups.add(join(group, ""));
    list->sel_listD.add({groups.last()});
  }
  list->ClickCB = [book, groups](const Text& group) {
    const Text chosen = format("你选择了【{0}】属性，天书中的功法属性将会是此{1}种属性中一个。",
                               group, group.length());
    ShowCountWin(chosen + howManyToUse(book), piecesHeld(book),
                 [book, index = toText(groups.indexOf(group))](int count) {
                   ManageWS4Normal::WS_FreeUseGoods(book, SWBPOneClickType::使用, index, count);
                 });
  };
  UIManage::GI()->ShowSimpleWin(list);
}

}  // namespace

void BagL_Click::askServer(SWBPOneClickType kind) const {
  using enum SWBPOneClickType;
  const Ptr<explainsData> e = describe();
  const Text n = key(), person = TagName;
  const auto send = [=] { ManageWS4Normal::WS_FreeUseGoods(n, kind, person, 1); };
  const auto ask = [&](const Text& question) { UIManage::GI()->ShowConfirmWin(question, send); };
  if (kind == 赠送) {
    ShowGiftQuestion(*e,
                     {.name = m_sName2,
                      .action = 赠送,
                      .counterpart = person,
                      .shop = MarketTypeE::GiveGongFa,
                      .lv = m_uLV},
                     format("你确定要赠送【{0}】么？该人物将学会此功法。", e->name));
  } else if (kind == 参悟) {
    ask("你确定要参悟该功法来添加新的属性点么？如果是参悟碎片，将需要使用20个该碎片。");
  } else if (kind == 种植) {
    Planting::WS_ZZ_Plant(n, true, 0);
  } else if (kind == 修复) {
    ask("你确定要使用" + ME::ManageExplains::getBTS_Name(e->JJ_Idx) +
        "来修复该装备么？优先使用同级的补天石，如没有同级将使用更高一级的。");
  } else if (kind == 升级) {
    ShowCountWin(howManyToUse(n), piecesHeld(n),
                 [=](int count) { ManageWS4Normal::WS_FreeUseGoods(n, kind, person, count); });
  } else if (e->name == "改名卡") {
    showRenamePopup();
  } else if (itemUse::isHeavenlyBook(e->name)) {
    UseTS(n);
  } else if (kind == 学习) {
    ask(isPlayersOwn() ? "你确定要学习" + n + "吗？"
                       : "你确定要让【" + person + "】学习" + n + "吗？");
  } else {
    send();
  }
}

void BagL_Click::DuiHuanCheck() const {
  if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
  const Ptr<explainsData> e = describe();
  const Text from = key();
  if (const Ptr<ED_DH_C> first = e->dui_huan_list[0]; first->e == ED_DH_C_TypeE::所有) {
    UIManage::GI()->ShowConfirmWin(e->explain + "你确定要兑换吗？", [from, first] {
      ManageWS4Normal::WS_FreeDuiHuanED(from, first->to_n, 1);
    });
    return;
  }
  const Ptr<SimpleSelWinD> list = newGoodsList("兑换物品", "兑换比例");
  for (const Ptr<ED_DH_C>& target : e->dui_huan_list) {
    addGoodsRow(*list, *ME::ManageExplains::GI()->getExplainByName(target->to_n), target->to_num);
  }
  list->ClickCB = [e, from](const Text& to) {
    ShowCountWin(format("用1个{0}可以兑换{1}个{2}，请选择你要兑换的个数。", from,
                        e->getDuiHuanD(to)->to_num, to),
                 piecesHeld(from),
                 [from, to](int count) { ManageWS4Normal::WS_FreeDuiHuanED(from, to, count); });
  };
  UIManage::GI()->ShowSimpleWin(list);
}
