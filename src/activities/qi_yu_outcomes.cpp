// The adventures that end in a choice: the two merchants and the insight.
#include <algorithm>

#include "activities/qi_yu_win.h"
#include "base/number.h"
#include "core/toast.h"
#include "data/explains_data.h"
#include "data/manage_explains.h"
#include "data/show_tag_explain.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/character_win_input.h"
#include "interact/popup_layer.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/trade_dialogs.h"
#include "ui/live_text.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

using HeldAdventure = Ptr<QiYuDataOneD>;

// The toast appears even if the adventure window has been closed meanwhile. Otherwise all choice
// lists go first, so none is left open for an adventure that has ended, and then its entry is
// removed by id.
void endAdventure(const HeldAdventure& adventure, const Text& toast) {
  showToast(toast);
  const Ref<QiYu_Win> window = QiYu_Win::GI();
  if (!window) return;
  SimpleSelWin::removeAll();
  window->RemoveOne(adventure->id);
}

// Opens a list over the last one, or over the adventure window.
void showOutcomeList(const Ptr<SimpleSelWinD>& list) {
  if (Ref<SimpleSelWin> top = SimpleSelWin::getTop()) {
    UIManage::GI()->ShowSimpleWin(list, top->object());
  } else if (Ref<QiYu_Win> window = QiYu_Win::GI()) {
    UIManage::GI()->ShowSimpleWin(list, window->object());
  }
}

// Builds lists with a single column, where the name shown is also what ClickCB receives. Callers
// can therefore use it directly as a key.
Ptr<SimpleSelWinD> outcomeChoices(const Text& title, const Text& heading, const List<Text>& names) {
  Ptr<SimpleSelWinD> list = New;
  list->title = title;
  list->colName = {heading};
  list->ClickText = "选择";
  for (const Text& name : names) list->sel_listD.add(List<Text>{name});
  return list;
}

// Decides the currency everywhere: this merchant takes 灵石 for one piece, the other 铜钱 for a
// hundred. Label, heading and question all have to follow it together.
bool sellsEquipment(const HeldAdventure& merchant) {
  return merchant->specialKind() == QiYuDataOneD::kEquipmentMerchant;
}

Text moneyForMerchant(const HeldAdventure& merchant) {
  return sellsEquipment(merchant) ? format("灵石:{0}", toInt(player().getBD_LS()))
                                  : format("铜钱:{0}", toInt(player().m_uTongQian));
}

void showGoodsOfMerchant(const HeldAdventure& merchant, const Ptr<SimpleSelWinD>& list) {
  // Gives the list its first text; showLive then keeps the amount current while the list is open.
  list->m_oLeftL = moneyForMerchant(merchant);
  showOutcomeList(list);
  // Has to follow showOutcomeList, because GI is meant to return the list just opened.
  showLive(SimpleSelWin::GI()->m_oLeftTopL, [merchant] { return moneyForMerchant(merchant); });
}

void askToBuyFromMerchant(const HeldAdventure& merchant, const Text& item) {
  WS_QY_BuyC ask;
  ask.type = merchant->specialKind();
  ask.n = item;
  // Uses the same priceOf as the goods list, so the question repeats the price shown there. The
  // request carries only the merchant's kind and the item, not the price.
  const int price = QiYuData::priceOf(ask.type, *ME::ManageExplains::GI()->getExplainByName(item));
  const Text question = sellsEquipment(merchant)
                            ? "购买一个{0}需要{1}灵石，你确定要购买吗？购买一个后，该奇遇即结束。"
                            : "购买100个{0}需要{1}铜钱，你确定要购买吗？购买后，该奇遇即结束。";
  UIManage::GI()->ShowConfirmWin(format(question, item, price), [ask, merchant] {
    request(kQY_Buy, ask, [merchant] { endAdventure(merchant, "购买成功，该奇遇已经完结"); });
  });
}

void showMerchantKinds(const HeldAdventure& merchant) {
  const auto goods = QiYuData::getDicED(merchant->specialKind());
  const auto kinds = outcomeChoices("购买物品", "类型", goods.keys());
  // `goods` is captured by value because the callback runs after this function has returned. The
  // kinds listed are its own keys, so the lookup finds an entry.
  kinds->ClickCB = [merchant, goods](const Text& kind) {
    const auto list = newGoodsList(kind, sellsEquipment(merchant) ? "所需灵石" : "所需铜钱/100个");
    for (const Ptr<explainsData>& e : goods[kind]) {
      addGoodsRow(*list, *e, QiYuData::priceOf(merchant->specialKind(), *e));
    }
    list->ClickCB = [merchant](const Text& item) { askToBuyFromMerchant(merchant, item); };
    showGoodsOfMerchant(merchant, list);
  };
  showGoodsOfMerchant(merchant, kinds);
}

// Works only for arts whose entry has both m_oExt and m_oQY, as neither is checked. The arts from
// getDicED for the insight are what callers pass.
Ptr<ShowTagExplain> insightRate(const M_PData& learner, const Text& art) {
  return ME::ManageExplains::GI()->getExplainByName(art)->m_oExt->m_oQY->getSumRateExp(learner);
}

void askToTryInsight(const HeldAdventure& insight, M_PData& learner, const Text& art) {
  WS_QY_LearnGF_C ask;
  ask.n = art;
  ask.pd_n = learner.getName();
  const Text question = format(
      "点击成功率可查看来源参数，学习{0}的成功率为{1}，需注意失败将会丢失5%修为，"
      "再次参悟该功法成功率将提升，参悟结束该奇遇即结束。",
      art, toInt(insightRate(learner, art)->num));
  // The callback keeps `ask` with the two names and not the learner, so the reference needn't
  // outlive this call.
  UIManage::GI()->ShowConfirmWin(question, [ask, insight] {
    request(kQY_LearnGF, ask, [insight](const WS_QY_LearnGF_RC& reply) {
      // The adventure ends whatever the outcome was; end_s only supplies the words for it.
      endAdventure(insight, format("参悟{0}，该奇遇已经完结", reply.end_s));
    });
  });
}

void showInsightArts(const HeldAdventure& insight, const Ptr<M_PData>& learner, const Text& kind,
                     const List<Ptr<explainsData>>& arts) {
  const auto list = newGoodsList(kind, "!成功率/等级");
  for (const Ptr<explainsData>& e : arts) {
    // Penalties can take the sum below zero, so a rate of -12 is shown as 0.
    addGoodsRow(*list, *e, std::max(0, toInt(insightRate(*learner, e->name)->num)));
    // For an art that the learner already knows, the level joins the rate in the second column, as
    // in 40/3. The row is taken from the end of the list, so this has to follow addGoodsRow
    // directly.
    if (const Ptr<PDWuGongData> known = learner->getWGData(e->name)) {
      List<Text> row = list->sel_listD[list->sel_listD.count() - 1];
      row[1] += "/" + toText(known->lsLV);
    }
  }
  list->ClickCB = [insight, learner](const Text& art) { askToTryInsight(insight, *learner, art); };
  // Explains the rate by the same insightRate that filled the column, so that the parts and the
  // number agree.
  list->m_oSecondCB = [learner](TF_ChangeOne* row) {
    const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(row->getN());
    CharacterWinLabelClick::ShowExplainWin(
        *row->m_oLvExp,
        ShowTagExplain4Win(e->name, e->explain, "说明", insightRate(*learner, e->name)->GetAddS()));
  };
  showOutcomeList(list);
}

// First of four steps: person, kind of art, art, confirmation. Each step captures the choices made
// before it, and its list opens over the previous one.
void showInsightLearners(const HeldAdventure& insight) {
  List<Text> names = {player().getName()};
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) names.add(member->n);
  const auto persons = outcomeChoices("选择人物", "姓名", names);
  persons->ClickCB = [insight](const Text& name) {
    // The name may no longer lead to a person, for instance after a change in the team. The press
    // then does nothing, and the list stays open.
    const Ptr<M_PData> learner = ManagePerson::GI()->getPDByName(name, true, false, true);
    if (!learner) return;
    const auto arts = QiYuData::getDicED(QiYuDataOneD::kInsight);
    const auto kinds = outcomeChoices("领悟功法", "类型", arts.keys());
    kinds->ClickCB = [insight, learner, arts](const Text& kind) {
      showInsightArts(insight, learner, kind, arts[kind]);
    };
    showOutcomeList(kinds);
  };
  showOutcomeList(persons);
}

void askToGiveUpAdventure(const HeldAdventure& adventure, int slot) {
  WS_QY_FangQiC ask;
  // The server is told the slot, while endAdventure removes the entry by the adventure's id, so
  // `slot` must belong to this same adventure.
  ask.idx = slot;
  UIManage::GI()->ShowConfirmWin(
      format("你确定要放弃{0}奇遇吗？", adventure->name), [ask, adventure] {
        // The entry is removed only after the server has agreed; until then the adventure stays in
        // the window.
        request(kQY_FangQi, ask, [adventure] { endAdventure(adventure, "放弃成功"); });
      });
}

}  // namespace

// Shows the story with two buttons and sends the player on from there. Of the special kinds only
// the insight is tested for, so any other adventure passed in is handled as a merchant.
void ShowAdventureOutcome(const Ptr<QiYuDataOneD>& adventure, int slot) {
  const auto about = make<CharacterOne_D>();
  about->name = adventure->name;
  about->explain = adventure->story();
  about->isUnShowXG = about->isUnShowXiuWei = true;
  about->AddMCA({"放弃", "继续"}, [adventure, slot](const Text& button, Ref<CharacterWin> popup) {
    if (button == "放弃") askToGiveUpAdventure(adventure, slot);
    else if (adventure->specialKind() == QiYuDataOneD::kInsight) showInsightLearners(adventure);
    else showMerchantKinds(adventure);
    // Closed after the next window has been opened, whichever button was pressed. The popup may
    // already be gone, hence the check.
    if (popup) popup->close();
  });
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(
      about, {.isAdd = true, .isAniShow = false, .c_setting = {.click_sv = true}}));
}
