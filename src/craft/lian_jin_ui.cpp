#include "craft/lian_jin_ui.h"

#include <algorithm>
#include <memory>

#include "core/json.h"
#include "core/lifetimes.h"
#include "craft/ling_chi_ui.h"
#include "craft/rules/lj_gen.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/craft_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

using Game_LJ::LJ_Gen;
using Essence = Ptr<Game_LJ::LJ_GenOneD>;

constexpr const char *kOrderSetting = "炼金排序", *kTableOrder = "默认排序",
                     *kRateOrder = "成功率排序";

List<Text> transmutationOrders() {
  List<Text> orders = {kTableOrder, kRateOrder};
  for (const char* element : Game_LJ::kElements) orders.add(Text(element) + "灵气");
  return orders;
}

Text chosenTransmutationOrder() {
  const Text order = MS::ManageSetting::GI().GetString(kOrderSetting);
  return transmutationOrders().has(order) ? order : Text(kTableOrder);
}

List<Essence> transmutable(const Text& type) {
  List<Essence> entries = New;
  for (const Essence& entry : LJ_Gen::GI().getListD(type)) {
    if (LJ_Gen::GI().isCanGen(entry->name)) entries.add(entry);
  }
  return entries;
}

Ptr<explainsData> transmutedItem(const Text& name) {
  return ME::ManageExplains::GI()->getExplainByName(name);
}

void explainTransmuted(const Text& name, Label* label) {
  const Ptr<explainsData> e = transmutedItem(name);
  const Text effect = e->getAddKV(1, 0);
  const Text cost = LJ_Gen::GI().getD4Name(name)->getShowCostString(false, false);
  UIManage::GI()->ShowExplainAt(
      *label, name, e->explain,
      {.type = e->type,
       .effect = effect ? effect + "\n" + cost : cost,
       .extra = BagL_Click::get_GF(*e, ""),
       .set = itemText::set(GoodsInfoData::sample(name), *e, ManagePerson::GI()->m_oPlayerPD)});
}

// What the item needs, beside what the pool holds.
Text transmutationNeeds(const Text& name) {
  Text text = format("炼制【{0}】所需灵气：\n\n五行/需要/平均/总量/成功率", name);
  for (const auto& [element, need] : LJ_Gen::GI().getD4Name(name)->getCostDicS(false)) {
    const Ptr<PD_LingChiOneD> held = player().m_oLC_D->getD(element);
    const float rate = std::clamp(float(held->getEffectNum()) / float(need) * 100, 0.f, 100.f);
    const Text shown =
        UI_Fun::getUILabelString(rate < 100 ? UI_Fun::red : UI_Fun::white, format("{0:N1}%", rate));
    text +=
        format("\n{0} {1}/{2}/{3}/{4}", element, need, held->getEffectNum(), held->getSum(), shown);
  }
  if (const int books = LJ_Gen::booksFor(name, "天书1")) {
    text += format("\n\n所需物品：{0}本无字天书1|{1}本文字天书2", books,
                   LJ_Gen::booksFor(name, "天书2"));
  }
  if (const int books = LJ_Gen::booksFor(name, "天书3")) text += format("|{0}本文字天书3", books);
  return text;
}

Object* topSelectionList() {
  const Ref<SimpleSelWin> list = SimpleSelWin::getTop();
  return list ? list->object() : nullptr;
}

}  // namespace

LianJinUI& LianJinUI::GI() {
  static LianJinUI m_sLianJinUI;
  [[maybe_unused]] static const bool ends = endsWith(Life::Save, m_sLianJinUI);
  return m_sLianJinUI;
}

int LianJinUI::getLJ_Num(const M_PData& pd, const Dic<Text, int>& dic) {
  int times = kUnlimited;
  for (const auto& [element, amount] : dic) {
    if (const auto held = pd.m_oLC_D->m_oDic.get(element); held && amount > 0) {
      times = std::min(times, held->getSum() / amount);
    }
  }
  return times;
}

void LianJinUI::LianJin() {
  request(kLJ_GetTime, [this](const WS_LJ_GetTimeRC& reply) {
    if (reply.time != -1) nowT = reply.time;
    showKinds();
  });
}

void LianJinUI::showKinds() {
  Ptr<SimpleSelWinD> list = New;
  list->title = "炼金";
  list->colName = {"名称", "总量"};
  list->ClickText = "选择";
  for (const Text type : {"武技", "法术", "内功", "心法", "丹药", "矿石", "植物", "任务"}) {
    const int count = transmutable(type).count();
    if (count > 0) list->sel_listD.add({type == "任务" ? Text("其他") : type, toText(count)});
  }
  list->ClickCB = [this](const Text& kind) { LianJinTypeCB(kind); };
  UIManage::GI()->ShowSimpleWin(list);
}

void LianJinUI::LianJinTypeCB(const Text& s) {
  m_oSubTitle = s == "其他" ? Text("任务") : s;
  Ptr<SimpleSelWinD> list = New;
  list->title = s;
  list->colName = {"!名称", "所需灵气/成功率"};
  list->ClickText = "选择";
  list->m_oLeftL = triesText();
  list->sel_listD = getLJ_List();
  list->m_oPopList = transmutationOrders();
  list->popText = chosenTransmutationOrder();
  list->ColCB = explainTransmuted;
  list->ClickCB = [this](const Text& name) { LianJinOneCB(name); };
  list->popCB = [this](const Text& order) {
    if (order == chosenTransmutationOrder()) return;
    MS::ManageSetting::GI().SetString(kOrderSetting, order);
    if (const auto shown = SimpleSelWin::getTop()) refresh(*shown, order.has("灵气"));
  };
  UIManage::GI()->ShowSimpleWin(list, topSelectionList());
}

List<List<Text>> LianJinUI::getLJ_List() const {
  const Text order = chosenTransmutationOrder();
  const Text element = order.has("灵气") ? order.sub(0, 1) : Text();
  const auto rate = [](const Essence& one) { return LJ_Gen::GI().getRate(one->name, player()); };
  List<Essence> entries = transmutable(m_oSubTitle);
  if (element) {
    entries.sort([&](const auto& a, const auto& b) { return a->get(element) > b->get(element); });
  } else if (order == kRateOrder) {
    const auto rank = [&](const Essence& one) {
      return std::pair(rate(one), transmutedItem(one->name)->JJ_Idx);
    };
    entries.sort([&](const auto& a, const auto& b) { return rank(a) > rank(b); });
  }
  List<List<Text>> rows = New;
  for (const Essence& entry : entries) {
    if (element && !entry->isHave(element)) continue;
    Ptr<SimpleSelWinD_ColD> name = New;
    name->name = entry->name;
    name->show_color = transmutedItem(entry->name)->showColor;
    rows.add({name->show_color ? G_Fun::getObToJosn(name) : entry->name,
              format("{0}/{1:N1}%", entry->getSum(), rate(entry) / 10.0)});
  }
  return rows;
}

void LianJinUI::refresh(SimpleSelWin& list, bool toTop) const {
  list.FlushList(getLJ_List(), explainTransmuted, toTop);
  list.FlushLeftL(triesText());
}

void LianJinUI::LianJinOneCB(const Text& s) {
  Dic<Text, Text> bookOfButton = New;
  for (const Text book : {"天书1", "天书2", "天书3"}) {
    if (LJ_Gen::booksFor(s, book) > 0) bookOfButton.add("用" + book + "炼制", book);
  }
  if (bookOfButton.empty()) bookOfButton.add("炼制", Text());
  List<Text> buttons = bookOfButton.keys();
  buttons.add("前往灵池");

  Ptr<CharacterOne_D> question = New;
  question->name = "炼金";
  question->AddMCA(buttons, [this, s, bookOfButton](const Text& button, Ref<CharacterWin> popup) {
    if (bookOfButton.has(button)) WS_LJ_GenFun(s, bookOfButton.get(button));
    else ShowLingChiWin(topSelectionList(), false);
    popup->startRemove(false);
  });
  question->explain = transmutationNeeds(s);
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(
      question, {.isAdd = true, .c_setting = {.fixBtnW = true, .btnH = 61}}));
}

void LianJinUI::WS_LJ_GenFun(const Text& s, const Text& tag) {
  const int payable = getLJ_Num(player(), LJ_Gen::GI().getD4Name(s)->getCostDicS(false));
  const int most = std::min(payable == kUnlimited ? 1 : std::clamp(payable, 1, 99), nowT);
  const Text books = tag ? format("，你拥有{0}个无字{1}，炼制一次需要{2}本该天书",
                                  player().getGoodsNum("无字" + tag), tag, LJ_Gen::booksFor(s, tag))
                         : Text("");
  const auto answered = [this, list = SimpleSelWin::getTop()](const WS_LJ_GenRC& reply) {
    if (reply.nowT != -1) nowT = reply.nowT;
    if (list) refresh(*list, false);
  };
  const auto dialog = std::make_shared<Ref<ConfirmWin>>();
  const auto send = [s, tag, dialog, answered] {
    WS_LJ_GenC ask;
    ask.n = s;
    ask.num = (*dialog)->getSliderNum();
    ask.tag = tag;
    request(kLJ_Gen, ask, answered, {.refused = answered});
  };
  *dialog = UIManage::GI()->ShowConfirmWin(
      format("你正在准备炼制【{0}】，灵池中最多还可以炼制{1}次{2}，请选择要炼制的数量。", s, most,
             books),
      send, {.showsSlider = true, .sliderMax = most, .sliderUnit = "次"});
}
