/*
 * Fills one window that has two uses. For a journey, Init stores the world's id and realm, the
 * pages collect camp, person and goods, and goIn sends the whole choice in a single request. For
 * the storage room, Init4ChangKu sets isCK, and a press on a row then moves goods through a
 * request whose success fetches the store again. Bag rows and chosen or stored rows share one
 * component, with isChoose telling them apart. Rows are rebuilt from ChooseDic or ck_rc after a
 * change, so those, and not the rows, hold the state.
 */
#include "activities/other_world/yi_jie_choose_ma.h"

#include <cmath>

#include "activities/other_world/create_yj_role_ma.h"
#include "activities/room_ma.h"
#include "activities/rules/descendant_rules.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/camps.h"
#include "data/explains_data.h"
#include "data/game_tools.h"
#include "data/manage_save.h"
#include "net/manage_ws4_normal.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/auction/pm_sell_ui_ma.h"
#include "trade/item_text.h"
#include "trade/rules/item_use.h"
#include "trade/trade_dialogs.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/win_click_show.h"
#include "ui/windows.h"

namespace {

constexpr const char* kPreparationScene = "activities/other_world/preparation";
constexpr const char* kPreparationTitle = "前往异界";
constexpr int kMostSonsSent = 3;

// A newly opened category starts at the top, while a refill after a change only recomputes the
// bounds. `rows` must lie below a ScrollView, as the result of the search is used unchecked.
void fitScrollOf(Object& rows, bool toTop) {
  ScrollView& view = *rows.above<ScrollView>();
  if (toTop) view.resetPosition();
  else view.updateBounds();
}

// The constant exists so that its initialiser registers the opener when the program starts. The
// opener does nothing while no preparation window is open.
const bool sonsPageKnown = addScriptOpener("YiJieChooseSons", [](const List<Text>&) {
  if (Ref<YiJieChooseMa> window = YiJieChooseMa::GI()) window->showSons();
});

}  // namespace

// isChoose must be set before this call, because the mark for worn items depends on it. fillBag
// does so for its rows; the others keep the default false and never show the mark.
void YiJieChooseMaOne::setD(const Ptr<GoodsInfoData>& item, double num, bool showsBound) {
  gid = item;
  m_sName = item->Name;
  // Also the ceiling that askToCarry offers, so it has to be the number still free and not the
  // number owned.
  gid_num = num;
  const Ptr<explainsData> e = gid->toED(m_sName, false);
  // The level appears only above 1. Five pieces with two bound give the name, then x5(2) on the
  // next line. A count of 0 drops the x part, but the bound number can still follow.
  Text caption = e->name + (gid->lv > 1 ? gid->getLV_S() : Text(""));
  if (num > 0) caption += format("\nx{0}", toInt64(num));
  if (showsBound && gid->bd_num >= 1) caption += format("({0})", toInt64(gid->bd_num));
  m_oL->setText(inItemColour(*e, caption));
  m_oTypeL->setText(gid->getSubTZ());
  m_oSp->object()->setActive(isChoose && player().isUseEquip(m_sName));
}

void YiJieChooseMaOne::onClick() { object()->above<YiJieChooseMa>()->clickRow(*this); }

void SonRow::SetD(const PD_SD& son, std::function<void()> choose) {
  m_oNameL->setText(son.n);
  m_oB_ZZ->setText(format("体({0})", son.b_zz));
  m_oX_ZZ->setText(format("道({0})", son.x_zz));
  m_oLD_L->setText(format("丹({0})", son.ld_zz));
  m_oLQ_L->setText(format("器({0})", son.lq_zz));
  m_oML->setText(toText(son.m));
  m_oC->setCB(std::move(choose));
}

void YiJieChooseMa::Back() {
  // The storage room has a single page and closes at once. In a preparation, the goods and sons
  // pages lead back to the first page, and only that one closes the window.
  if (isCK || m_oChooseBtnP->active()) Remove();
  else turnTo(m_oChooseBtnP, kPreparationTitle);
}

// Both uses of the window need these handlers, so Init and Init4ChangKu each call this first. The
// buttons capture a bare `this` as they belong to the window, while the confirmation holds a Ref
// and checks it, since the window may be gone when the answer comes.
void YiJieChooseMa::InitBase() {
  m_oChooseSon->setCB([] { CreateYJ_RoleMa::GetInfo(CreateYJ_RoleMa::kDispatch); });
  m_oChooseGoods->setCB([this] {
    turnTo(m_oChooseGoodsP, "携带物品");
    Sel(type);
  });
  m_oZY_C->setCB([this] { chooseCamp(1); });
  m_oXE_C->setCB([this] { chooseCamp(-1); });
  m_oGoIn->setCB([this] {
    UIManage::GI()->ShowConfirmWin(
        "你派遣选中的人物前往异界去获取资源么？前往异界后你将操作该人物。", [self = Ref(this)] {
          if (self) self->goIn();
        });
  });
  for (const Ref<BuySellTypeC>& tab : listBtn) tab->Sel = [this](const Text& s) { Sel(s); };
}

void YiJieChooseMa::Init(const WS_GetRoomListRC_One& row) {
  InitBase();
  r_id = row.id;
  jj_idx = row.jj_idx;
  m_oRightDownL->setText(XiuLianJingJie::GI()->realmWord(jj_idx));
  // Has to be read before any camp is chosen: chooseCamp recolours this label and uses the saved
  // colour to restore the one not taken.
  m_oInitCol = m_oZY_L->colour;
  const descendantRules::Camps camps = descendantRules::countCamps(row.dicZY_PD);
  m_oZhenYin_L->setText(
      format("请选择阵营：目前正义{0}人，邪恶{1}人", camps.righteous, camps.evil));
  // Nothing is chosen yet, but this also writes the zero totals and fills the bag.
  fillChosen();
  turnTo(m_oChooseBtnP, kPreparationTitle);
}

void YiJieChooseMa::Init4ChangKu(const Ptr<WS_MI_GetChangKuRC>& rc) {
  // Comes before everything else that reads it: Sel, fillBag, Back and clickRow all branch on this
  // flag.
  isCK = true;
  InitBase();
  turnTo(m_oChooseGoodsP, "储藏室");
  m_oHaveL->setText("已保存");
  m_oNone->setText("目前没有物品保存");
  // Must be set before Sel, which passes it on to FlushCK.
  ck_rc = rc;
  Sel(type);
}

void YiJieChooseMa::turnTo(const Ref<Object>& page, const Text& title) {
  for (const Ref<Object>& one : {m_oChooseBtnP, m_oChooseGoodsP, m_oChooseSonP}) {
    one->setActive(one.get() == page.get());
  }
  m_oTitleL->setText(title);
}

// The value goes to the server as it is. InitBase passes 1 and -1, which are compared with the
// named camps here; 0 stays reserved for no choice, and goIn refuses it.
void YiJieChooseMa::chooseCamp(int camp) {
  zy = camp;
  m_oZY_L->setColour(camp == camps::kRighteous ? palette::jade : m_oInitCol);
  m_oXE_L->setColour(camp == camps::kEvil ? palette::jade : m_oInitCol);
  m_oZY_C->object()->need<Button>().setChosen(camp == camps::kRighteous);
  m_oXE_C->object()->need<Button>().setChosen(camp == camps::kEvil);
}

void YiJieChooseMa::setPD_Name(const Text& name) {
  m_sPD_Name = name;
  m_oPersonL->setText("1人");
}

void YiJieChooseMa::goIn() {
  if (zy == 0) return showToast("请选择阵营");
  WS_CreateRoleSaveData4FreeC ask;
  ask.r_id = r_id;
  ask.zy = zy;
  ask.uid = G_Fun::getUID();
  ask.yj_pd_name = m_sPD_Name;
  ask.ChooseGoodsDic = ChooseDic;
  ask.ChooseSonList = ChooseSonList;
  // The window closes only if it still exists, but the change of port follows in either case,
  // because the role has been created by then.
  request(kCreateRole, ask, [self = Ref(this)] {
    if (self) self->Remove();
    Manage::ChangePortPre(false);
  });
}

// Until a tab is pressed, that of the goods which belong to no other.
Text YiJieChooseMa::shownCategory() const { return type ? type : listBtn.last()->getN(); }

void YiJieChooseMa::Sel(const Text& category) {
  // Stored before the refill, since shownCategory reads it to pick both the rows and the lit tab.
  type = category;
  if (isCK) FlushCK(ck_rc, true);
  else fillBag(true);
  fitScrollOf(*m_oSV, true);
}

YiJieChooseMaOne& YiJieChooseMa::addGoodsRow(Object& parent, List<Ref<Object>>& rows) {
  return G_Fun::addRow(rows, m_oOne, &parent, {{-210, 0}, 95, 3, 210}).need<YiJieChooseMaOne>();
}

void YiJieChooseMa::fillBag(bool showsBound) {
  for (const Ref<BuySellTypeC>& tab : listBtn) {
    // In the storage room a tab counts the entries of the bag and of the store together: 3 in the
    // bag and 2 stored make 5.
    const int stored = isCK ? PM_SellUI_Ma::getGID(tab->getN(), ck_rc->dic, true).count() : 0;
    tab->init(PM_SellUI_Ma::getGID(tab->getN()).count() + stored);
    tab->object()->need<Button>().setChosen(tab->getN() == shownCategory());
  }
  G_Fun::RemoveListGo(listP);
  for (const Ptr<GoodsInfoData>& item : PM_SellUI_Ma::getGID(shownCategory())) {
    // Only whole pieces can be taken, less those already chosen. Of 7.6 owned with 3 chosen, 4 are
    // left. In the storage room nothing is ever put into ChooseDic, so the full whole number is
    // shown.
    const double left = std::floor(item->num) - ChooseDic.get(item->Name);
    // With showsBound a row stays even at 0, which keeps an item visible that has less than one
    // whole piece.
    if (left <= 0 && !showsBound) continue;
    YiJieChooseMaOne& row = addGoodsRow(*m_oSV, listP);
    row.isChoose = true;
    row.setD(item, left, showsBound);
  }
  m_oBagEmpty->setActive(listP.empty());
  fitScrollOf(*m_oSV, false);
}

// Rebuilds the chosen rows, the totals and then the bag, whose numbers depend on ChooseDic. Call
// it after every change of the choice.
void YiJieChooseMa::fillChosen() {
  G_Fun::RemoveListGo(ChooseListP);
  int sum = 0;
  for (const Text& key : ChooseDic.keys()) {
    const Ptr<GoodsInfoData> item = player().m_dicGoodsNum.get(key);
    // Idle cultivation may have used up the pills meanwhile.
    if (!item) {
      ChooseDic.remove(key);
      continue;
    }
    // setD takes the row's key from Name, and 放回 later removes the entry by that key, so it has to
    // equal the key of the dictionary.
    item->Name = key;
    addGoodsRow(*m_oChooseP, ChooseListP).setD(item, ChooseDic[key], false);
    // Counts pieces and not kinds: 3 of one item and 4 of another show as 7.
    sum += ChooseDic[key];
  }
  m_oNone->object()->setActive(ChooseDic.empty());
  m_oRightTopL->setText(format("携带：{0}个", sum));
  m_oGoodsL->setText(format("{0}个", sum));
  fillBag(false);
  fitScrollOf(*m_oChooseP, true);
}

void YiJieChooseMa::clickRow(const YiJieChooseMaOne& row) {
  if (isCK) moveStored(row);
  else explainRow(row);
}

// A bag row offers 携带, which goes on to ask for a number. A chosen row offers 放回, which drops the
// whole entry and not a single piece.
void YiJieChooseMa::explainRow(const YiJieChooseMaOne& row) {
  const Ptr<GoodsInfoData>& item = row.gid;
  const Ptr<explainsData> e = item->toED(row.m_sName, false);
  // The key is copied, and window and row are held by Ref, because a refill can remove the row
  // while the popup is open. If either is gone, the press only closes the popup.
  const auto pressed = [self = Ref(this), one = Ref(row.object()), key = row.m_sName](
                           SWBPOneClickType button, WinClickShow* popup) {
    popup->Close();
    if (!self || !one) return;
    if (button == SWBPOneClickType::携带) return self->askToCarry(one->need<YiJieChooseMaOne>());
    self->ChooseDic.remove(key);
    self->fillChosen();
  };
  const Rect place = row.object()->need<Sprite>().worldBounds();
  UIManage::GI()->ShowExplain(
      place.centre(), {place.width, place.height}, e->getNameLV(item->lv), e->getExplain(item->lv),
      {.kinds = {row.isChoose ? SWBPOneClickType::携带 : SWBPOneClickType::放回},
       .pressed = pressed,
       .type = e->type,
       .effect = item->getAddKeyV_S(e->name),
       .extra = itemText::maker(*item, true),
       .set = itemText::set(item, *e, nullptr)});
}

void YiJieChooseMa::askToCarry(const YiJieChooseMaOne& row) {
  // Goods that the player may not part with are refused before a number is asked for.
  if (const Text why = itemUse::objectionToParting(player(), row.m_sName)) return showToast(why);
  const int most = toInt(row.gid_num);
  const Text question =
      format("你有{0}个{1}，可以携带5组物品，每组可以携带99个，并且食物总量不能超过20个。", most,
             row.gid->baseN ? row.m_sName : Text("该物品"));
  // The number is checked again against the ceiling from when the question was asked. The limits
  // named in the question are left to carry, which sees the whole choice.
  ShowCountWin(question, most, [self = Ref(this), key = row.m_sName, most](int count) {
    if (count < 1 || count > most) showToast("你没有这么多该物品");
    else if (self) self->carry(key, count);
  });
}

void YiJieChooseMa::carry(const Text& key, int count) {
  // The addition is tried on a copy, so a refusal leaves the present choice untouched. The rules
  // see the new total: 4 more of an item already chosen 3 times are judged as 7.
  Dic<Text, int> goods = ChooseDic.copy();
  goods.need(key) += count;
  const List<Text> objections = descendantRules::objectionsToCarrying(player(), goods, jj_idx);
  // Every objection is shown, not just the first.
  for (const Text& objection : objections) showToast(objection);
  if (!objections.empty()) return;
  ChooseDic = goods;
  fillChosen();
}

void YiJieChooseMa::showSons() {
  turnTo(m_oChooseSonP, "选择子嗣");
  G_Fun::RemoveListGo(sonRows);
  const List<Ptr<PD_SD>> sons = ManageSave::GI()->getPDByE(PD_SD_E::PD_Son, false);
  m_oNoSonL->object()->setActive(sons.empty());
  for (const Ptr<PD_SD>& son : sons) {
    // Sons already taken are left out, so the list shrinks with each choice and nobody can be
    // added twice.
    if (ChooseSonList.has(son->n)) continue;
    Object& row = G_Fun::addRow(sonRows, m_oSonOne, m_oSonP, {{0, 0}, 80});
    row.need<SonRow>().SetD(*son, [this, name = son->n] {
      if (ChooseSonList.count() >= kMostSonsSent) return showToast("最多只可选择3人");
      ChooseSonList.add(name);
      // Stays the last step, because it removes all rows, including the one whose button is being
      // handled.
      showSons();
    });
  }
}

void YiJieChooseMa::FlushCK(const Ptr<WS_MI_GetChangKuRC>& rc, bool isInit) {
  // Replaced first, since fillBag below reads the tab counts from it.
  ck_rc = rc;
  const descendantRules::Storage storage = descendantRules::storageOf(*Manage::m_oF_BaseC);
  m_oRightDownL->setText(storage.card);
  // Room in the store is measured in kinds: each entry takes one place, however many pieces it
  // has.
  m_oRightTopL->setText(format("已存储：{0}/{1}", rc->dic.count(), storage.kinds));
  // The note looks at the whole store, so an empty category in a store that holds other goods
  // shows no rows and no note.
  m_oNone->object()->setActive(rc->dic.empty());
  G_Fun::RemoveListGo(ChooseListP);
  for (const Ptr<GoodsInfoData>& item : PM_SellUI_Ma::getGID(shownCategory(), rc->dic, true)) {
    addGoodsRow(*m_oChooseP, ChooseListP).setD(item, item->num, false);
  }
  fitScrollOf(*m_oChooseP, isInit);
  fillBag(true);
}

// A bag row puts goods in and a stored row takes them out. The number is filled in only for
// putting in.
void YiJieChooseMa::moveStored(const YiJieChooseMaOne& row) {
  WS_MI_AddSubChangKuC ask;
  ask.n = row.m_sName;
  ask.add = row.isChoose;
  if (ask.add) {
    if (row.gid->bd_num != 0) showToast("绑定物品无法存入仓库");
    // Only the unbound part is stored, and all of it at once. With 10 owned and 3 bound, the toast
    // appears and 7 are sent; with all 10 bound the result is 0 and nothing is sent.
    ask.num = row.gid->num - row.gid->bd_num;
    if (ask.num <= 0) return;
  } else if (const Text why = itemUse::objectionToMoreGoods(player()); why && !KV::GI().isTest) {
    showToast(why);
    return showToast("可在三界商人处出售多余物品");
  }
  // The counts aren't adjusted here. Success asks for the store again, so what is shown comes from
  // the server.
  request(kMI_AddSubChangKu, ask, [] { ManageWS4Normal::WS_MI_GetChangKu(); }, {.owner = this});
}

YiJieChooseMa* ShowYiJieWin(const WS_GetRoomListRC_One& one) {
  const Ref<RoomMa> worlds = RoomMa::GI();
  return openWindow<YiJieChooseMa>(
      {.file = kPreparationScene, .from = worlds ? worlds->object() : nullptr},
      [&](YiJieChooseMa& w) { w.Init(one); });
}

YiJieChooseMa* ShowChangKu(const Ptr<WS_MI_GetChangKuRC>& rc) {
  return openWindow<YiJieChooseMa>({.file = kPreparationScene},
                                   [&](YiJieChooseMa& w) { w.Init4ChangKu(rc); });
}
