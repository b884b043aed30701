#include "progression/battle_state_menu.h"

#include <utility>

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/contests/bw_rank_ma.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "data/tou_xiang_d.h"
#include "net/manage_ws4_normal.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_rules_list.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/bag_manage.h"
#include "trade/item_text.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

// The buttons of its template name what they do.
const bool battleStateTagsKnown = [] {
  const auto does = [](const char* tag, auto action) {
    BtnC::addAction(tag, [action](BtnC&) {
      if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) action(*panel);
    });
  };
  does("人物切换功法", [](BattleStateMenu& panel) { panel.ChangeGF(); });
  does("人物查看五行", [](BattleStateMenu& panel) { panel.FlushType("查看五行", true); });
  does("人物-武器", [](BattleStateMenu& panel) { panel.ChangeBag("武器"); });
  does("人物-防具", [](BattleStateMenu& panel) { panel.ChangeBag("防具"); });
  does("人物-饰品", [](BattleStateMenu& panel) { panel.ChangeBag("饰品"); });
  does("人物-修炼", [](BattleStateMenu& panel) { panel.ChangeBag("修炼"); });
  // A slot for equipment or an art; the button is named after the slot.
  BtnC::addAction("人物-点击属性", [](BtnC& slot) {
    const auto& label = slot.object()->find("v")->need<Label>();
    if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) {
      panel->ClickZB(slot.object()->name, label, split(label.text(), "(").get(0));
    }
  });
  return true;
}();

const bool battleStateFollowsBag = M_PData::bagChanged.add([] {
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
});

// Where the panel remembers its page, and the kind of goods.
Text pageKey() { return "BattleState_" + Manage::m_sID; }
Text goodsKey() { return "BattleState_Bag" + Manage::m_sID; }

}  // namespace

void BattleStateMenu::Init(const Ptr<M_PData>& pd, const Text& type) {
  m_sStateType = type ? type : Text("");
  if (!type) m_oGF_List.add("切换基础");
  m_oGF_List.add("切换功法");
  m_oGF_List.add("切换加点");
  m_oPD = pd;
  initButtons();
  initPages();
  initFilters();
  m_oTF_P->setActive(false);
  m_sGF_Type = m_oGF_List.first();
  const MS::ManageSetting& settings = MS::ManageSetting::GI();
  const Text page = settings.GetString(pageKey());
  if (dicTypeListGo.has(page) && !(isDebate() && page == "切换基础")) m_sGF_Type = page;
  if (const Text goods = settings.GetString(goodsKey())) m_sNowType = goods;
  Flush();
  object()->needBelow<BattleStateMenuWG>().init();
}

void BattleStateMenu::initButtons() {
  const auto shows = [this](const char* page) { return [this, page] { FlushType(page, true); }; };
  m_oBaseC->setCB(shows("切换基础"));
  m_BF_C->setCB(shows("切换功法"));
  m_oBattleC->setCB(shows("战斗属性"));
  m_oEquipC->setCB(shows("切换加点"));
  m_oGF_AI->setCB([this] { ShowBattleRules(*this); });
  m_oGF_AI->object()->setActive(!Manage::isStory());
  m_oTF_C->setCB([this] { TF(); });
}

void BattleStateMenu::initPages() {
  dicBtnC = {{"切换基础", m_oBaseC},
             {"切换功法", m_BF_C},
             {"切换加点", m_oEquipC},
             {"战斗属性", m_oBattleC},
             {"查看五行", m_oWuHangC}};
  dicTypeListGo = {{"切换基础", {m_oFT_P, m_oDownGo}},
                   {"切换功法", {m_oGF_P}},
                   {"切换加点", {m_oFT_P, m_oJiaDianGo->object()}},
                   {"战斗属性", {m_oFT_P, m_oBattleGo}},
                   {"查看五行", {m_oWH_Go->object()}}};
}

void BattleStateMenu::initFilters() {
  m_oDJ_PopList->items = {"人阶", "地阶", "天阶", "所有等阶"};
  m_oDJ_PopList->setValue("所有等阶");
  for (const auto& [name, realm] : XiuLianJingJie::GI()->getDicNameD()) {
    const Text word = XiuLianJingJie::GI()->realmWord(realm->JJ_Idx);
    if (realm->getType() == JJEnum::修真 && !list_jj.has(word)) list_jj.add(word);
  }
  list_jj.add("所有境界");
  m_oJJ_PopList->items = list_jj;
  m_oJJ_PopList->setValue("所有境界");
  for (DropDown* list : {m_oDJ_PopList.get(), m_oJJ_PopList.get()}) {
    list->changed.add([this] { FlushWG(); });
  }
}

void BattleStateMenu::FlushWG() {
  if (Ref<BattleStateMenuWG> arts = BattleStateMenuWG::GI()) arts->SelClick(arts->getNowType());
}

int BattleStateMenu::getWG_JJ() const {
  const Text& realm = m_oJJ_PopList->value();
  return !realm || realm == "所有境界" ? -1 : list_jj.indexOf(realm) + 1;
}

Text BattleStateMenu::getGF_DJ() const {
  const Text& grade = m_oDJ_PopList->value();
  return !grade || grade == "所有等阶" ? Text("所有") : grade;
}

void BattleStateMenu::renewPerson() {
  if (m_oPD_O) m_oPD = std::exchange(m_oPD_O, nullptr);
  if (!isDebate()) {
    for (const auto& member : ManagePerson::GI()->m_oPlayerPD->getAryDW()) {
      const Ptr<M_PData> pd = member->getPD();
      if (pd && pd->getName() == m_oPD->getName()) m_oPD = pd;
    }
  }
  if (m_oJiaDianGo->dicJiaDian.empty()) return;
  m_oPD_O = m_oPD;
  m_oPD = m_oPD_O->clone();
  m_oPD->m_oJD = m_oPD_O->m_oJD->Clone();
  m_oPD->m_oJD->m_oDicJD = m_oPD_O->m_oJD->m_oDicJD.copy();
  for (const auto& [attribute, points] : m_oJiaDianGo->dicJiaDian) m_oPD->JD_add(attribute, points);
}

void BattleStateMenu::Flush() {
  renewPerson();
  FlushGF();
  FlushType("", false);
  FlushBag();
  m_oJiaDianGo->FlushJD();
  FlushBattleLabel();
  m_oWH_Go->FlushWH();
  initTF();
}

void BattleStateMenu::FlushType(const Text& toS, bool isSet) {
  if (isSet && toS) {
    m_sGF_Type = toS;
    MS::ManageSetting::GI().SetString(pageKey(), toS);
  }
  const Text& now = toS ? toS : m_sGF_Type;
  const List<Ref<Object>>& shown = dicTypeListGo[now];
  // What stays isn't hidden in between, which would take the keys from its fields.
  for (const auto& [page, objects] : dicTypeListGo) {
    for (const Ref<Object>& o : objects) o->setActive(shown.has(o));
  }
  for (const auto& [page, tab] : dicBtnC) tab->object()->need<Button>().setChosen(page == now);
  m_oQieGF_L->setText(getNextGF());
}

Text BattleStateMenu::getNextGF() const {
  // From a page outside the round it begins at its first one.
  return m_oGF_List[(m_oGF_List.indexOf(m_sGF_Type) + 1) % m_oGF_List.count()];
}

void BattleStateMenu::ChangeGF() { FlushType(getNextGF(), true); }

void BattleStateMenu::Back() {
  if (!isDebate()) return close();
  if (!m_oJiaDianGo->dicJiaDian.empty()) return showToast("你还没有确认加点。");
  const bool hasTalents = m_oPD->m_oTF_D->learn_d->m_oIdxDic.count() >= ListTF_Go.count();
  if (hasTalents && m_oPD->JD_getAdd() == m_oPD->JD_getPJ_Num()) return close();
  UIManage::GI()->ShowConfirmWin(
      "该人物还没有加点完毕或者天赋没有设定完成，你确定要返回吗？天赋在战斗页面中切换基础属性后查看。",
      [self = Ref(this)] {
        if (self) self->close();
      });
}

void BattleStateMenu::close() {
  if (isDebate()) BW_Rank_Ma::WS_LD_PD_List();
  Remove();
  if (Ref<StateMenu> values = StateMenu::GI()) values->FlushUI();
  if (Ref<StateMenuManage> status = StateMenuManage::GI()) status->FlushDW();
}

void BattleStateMenu::FlushGF() {
  const auto b = Manage::isStory() ? Calculate::getStoryFighter(m_oPD, m_oPD->m_bIsPlayer)
                                   : Calculate::getOnlineFighter(m_oPD);
  const auto show = [](const Ref<Label>& label, int value, const char* unit = "%") {
    label->setText(toText(value) + unit);
  };
  show(m_oHP_Per_Add, b->per_hp_add, "");
  show(m_oMP_Per_Add, b->per_mp_add, "");
  show(m_oWuBaoRate, b->m_uBaoJiRate);
  show(m_oFaBaoRate, b->m_uMoFaBaoJiRate);
  show(m_oBodyLianJiRate, b->m_uBodyLianJiRate);
  show(m_oMoFaLianJiRate, b->m_oMoFaLianJiRate);
  show(m_oWuJiThoughRate, b->m_uWuJi_ThroughRate);
  show(m_oBodyChuanRate, b->m_uBodyAtk_PenetrateRate);
  show(m_oMoFaChuanRate, b->m_uMofaAtk_PenetrateRate);
  show(m_oWuBaoSH, b->m_uBaoJiAddRate + 120);
  show(m_oFaBaoSH, b->m_uMofaBaoJiAddRate + 120);
  show(m_oShenShi_GJ, b->ShenShiQD, "");
  show(m_oShenShi_FY, b->ShenShiQD_FY, "");
  show(m_oBodyDG, b->m_uProtectRate);

  const auto art = [&](const Ref<Label>& label, const Text& name) {
    const Ptr<PDWuGongData> known = m_oPD->getWGData(name);
    label->setText(known ? known->getWG_S() : Text("无"));
  };
  art(m_oWuJiL, m_oPD->m_sWaiGong1);
  art(m_oFaShuL, m_oPD->m_sWaiGong2);
  art(m_oNG1_L, m_oPD->m_sZhuNeiG);
  art(m_oNG2_L, m_oPD->m_sFuNeiG);

  const auto bar = [](ProgressBar& shown, int now, int max) {
    shown.setValue(max > 0 ? float(now) / float(max) : 0);
    shown.object()->find("V")->need<Label>().setText(toText(now) + "/" + max);
  };
  bar(*m_oHp, b->hp, b->max_hp);
  bar(*m_oMp, b->mp, b->max_mp);
}

void BattleStateMenu::FlushBattleLabel() {
  m_oNameL->setText(m_oPD->getName());
  m_oSeal->setSprite(TouXiangD::GI()->pictureOf(m_oPD->getName()));
  m_oBody->show(*m_oPD, JJEnum::炼体);
  m_oSpirit->show(*m_oPD, JJEnum::修真);
  FlushBattleLabel4All({m_oWuAtkL, m_oWuDefL, m_oMoAtkL, m_oMoDefL, m_oSpeedL, m_oFT_L}, m_oPD);
  FlushZB_Label(equipmentLabels(), m_oPD);
  for (const auto& [slot, label] : equipmentLabels()) {
    showWorn(label->object()->parent()->find("tile")->need<Sprite>(), slot);
  }
}

// An empty place shows faintly what belongs there.
void BattleStateMenu::showWorn(Sprite& tile, const Text& slot) const {
  const Ptr<PDEquipData> worn = m_oPD->getPDEDByType(slot);
  const Ptr<explainsData> e = worn ? worn->toED(m_oPD) : nullptr;
  tile.alpha = e ? 1 : 0.3f;
  if (e) return itemText::showTile(tile, *e);
  tile.sprite = tile.hint = slot;
  tile.grade = "凡";
}

void BattleStateMenu::FlushBattleLabel4All(const List<Ref<Label>>& six, const Ptr<M_PData>& pd) {
  const auto b = Calculate::getShownFighter(pd);
  const int values[] = {b->body_atk, b->body_def,        b->mofa_atk,
                        b->mofa_def, b->getSpeed4Show(), b->getFT()};
  for (int i = 0; i < six.count(); ++i) six[i]->setText(toText(values[i]));
}

Dic<Text, Ref<Label>> BattleStateMenu::equipmentLabels() const {
  return {{"武器", m_oWuQiL},   {"铠甲", m_oKaiJiaL}, {"鞋子", m_oXieZiL},
          {"头盔", m_oTouKuiL}, {"饰品", m_oShiPinL}, {"灵器", m_oLinWuL}};
}

void BattleStateMenu::FlushZB_Label(const Dic<Text, Ref<Label>>& labels, const Ptr<M_PData>& pd) {
  for (const auto& [slot, label] : labels) flushZB(slot, *label, pd);
}

void BattleStateMenu::flushZB(const Text& slot, Label& label, const Ptr<M_PData>& pd) {
  const Ptr<PDEquipData> worn = pd->getPDEDByType(slot);
  const Ptr<GoodsInfoData> item = worn ? worn->getGID(pd) : nullptr;
  const Ptr<explainsData> e = item ? item->toED(worn->lsName, false) : nullptr;
  label.setText(e ? e->name + (item->lv > 1 ? item->getLV_S() : Text("")) : Text("无"));
}

void BattleStateMenu::ClickZB(const Text& type, const Label& l, const Text& textL) {
  const Ptr<PDEquipData> worn = m_oPD->getPDEDByType(type);
  if (const Ptr<GoodsInfoData> item = worn ? worn->getGID(m_oPD) : nullptr) {
    if (Manage::isStory()) return GoodsInfoData::ClickShow(l, item);
    const auto takeOff = [key = worn->lsName, wearer = m_oPD->getName()](SWBPOneClickType kind,
                                                                         WinClickShow* popup) {
      ManageWS4Normal::WS_FreeUseGoods(key, kind, wearer, 1);
      popup->Close();
    };
    return GoodsInfoData::ClickShow(
        l, item, {.kinds = {SWBPOneClickType::卸下}, .pressed = takeOff, .pd = m_oPD});
  }
  // Any outer art can be in any place, so its name alone tells which one it is.
  if (const Ptr<PDWuGongData> art = m_oPD->getWGData(textL)) {
    return GoodsInfoData::ClickShow(l, nullptr, {.art = art, .pd = m_oPD});
  }
  if (explainsData::isArt(type)) {
    FlushType("切换功法", true);
    object()->needBelow<BattleStateMenuWG>().SelClick(type);
    return;
  }
  for (const Ref<BtnC>& tab : m_listBagType) {
    const Text& kind = tab->object()->name;
    if (!ME::ManageExplains::GI()->isSubType(kind, type)) continue;
    FlushType("切换基础", true);
    return ChangeBag(kind);
  }
}

bool BattleStateMenu::isType(const Text& g_type) const {
  return ME::ManageExplains::GI()->isSubType(m_sNowType, g_type);
}

void BattleStateMenu::ChangeBag(const Text& s) {
  m_sNowType = s;
  MS::ManageSetting::GI().SetString(goodsKey(), s);
  m_oSV->object()->need<ScrollView>().resetPosition();
  FlushBag();
}

void BattleStateMenu::FlushBag() {
  if (isDebate()) return;
  for (const Ref<BtnC>& tab : m_listBagType) {
    tab->object()->need<Button>().setChosen(tab->object()->name == m_sNowType);
  }
  List<Ptr<GoodsInfoData>> shown = New;
  for (const Ptr<GoodsInfoData>& one : BagManage::sorted(*ManagePerson::GI()->m_oPlayerPD)) {
    const auto e = one->toED(one->Name, false);
    if (!e || e->type == "图纸" || e->type == "丹药" || e->type == "丹方") continue;
    if (isType(e->type)) shown.add(one);
  }
  m_oNoGoods->setActive(shown.empty());
  m_oSV->show<BagL_Click>(shown, [name = m_oPD->getName()](BagL_Click& row, const auto& one) {
    row.setEntry(one, name);
  });
}

void BattleStateMenu::initTF() {
  const LearnSkill& talents = *m_oPD->m_oTF_D->learn_d;
  for (int i = 1; i <= 3; ++i) {
    const Ptr<LearnSkillOneD> one = talents.m_oHaveDic.get(talents.m_oIdxDic.get(toText(i)));
    ListTF_Go[i - 1]->setD(one ? one->name + " Lv." + one->lv : Text("暂无天赋"), i,
                           one ? one->name : Text(), m_oPD, m_sStateType, one ? one->lv : 1);
  }
}

void BattleStateMenu::TF() {
  const bool shows = !m_oTF_P->active();
  initTF();
  m_oTF_P->setActive(shows);
  m_oBattleBaseP->setActive(!shows);
  m_oTF_C->object()->need<Button>().setCaption(shows ? "查看基础" : "查看天赋");
}

BattleStateMenu* ShowPD_FT_Win(Object* from, const Ptr<M_PData>& pd, const Text& type) {
  if (BattleStateMenu::GI()) return nullptr;
  return openWindow<BattleStateMenu>(
      {.file = "progression/battle_state", .from = from},
      [&](BattleStateMenu& w) { w.Init(pd ? pd : ManagePerson::GI()->m_oPlayerPD, type); });
}
