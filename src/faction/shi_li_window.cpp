// The faction window.
#include "core/session.h"
#include "data/manage_save.h"
#include "faction/city_ma.h"
#include "faction/rules/strongholds.h"
#include "faction/shi_li_ma.h"
#include "faction/shi_li_rows.h"
#include "interact/character_win.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/windows.h"
#include "world/explore_manage.h"

namespace {

const bool factionWindowKnown =
    addScriptOpener("ShowShiLiGo", [](const List<Text>& words) { ShowShiLiGo(words.get(0)); });

int shownIncome(int income) {
  return Session::isStory() ? income : strongholdRules::yearlyIncome(income);
}

}  // namespace

ShiLiMa* ShowShiLiGo(const Text& send, Object* from) {
  return openWindow<ShiLiMa>({.file = "faction/faction", .from = from},
                             [&](ShiLiMa& window) { window.Init(send); });
}

void ShiLiMa::Init(const Text& send) {
  m_oSL_Data = ManageSave::GI()->getSLD_ByName(ManageSave::playerFaction());
  if (!Session::isStory()) m_oTitleL->setText(Session::m_sNickName + "势力");
  if (send) InitSend(send);
  else InitCity();
}

void ShiLiMa::ChangeToMode(bool isPerson) {
  if (isPerson) InitPerson();
  else InitCity();
}

void ShiLiMa::showPage(const Ref<Object>& page) {
  for (const Ref<Object>& one : {m_oCityPage, m_oPersonPage, m_oSendPage}) {
    one->setActive(one == page);
  }
  m_oNormalBar->setActive(!(page == m_oSendPage));
}

void ShiLiMa::InitCity() {
  showPage(m_oCityPage);
  const Dic<Text, int> incomes = CityMa::GI().GetPlayerCityAdd();
  const List<Text> cells = incomes.keys();
  m_oCities->show<ShiLiCityOne>(cells, [incomes](ShiLiCityOne& row, const Text& cell) {
    row.SetD(m_oECD->PosData[cell]->name, toText(shownIncome(incomes.get(cell))), "无", "100");
  });
  const int sum = shownIncome(CityMa::GI().GetPlayerCityAddSum(1));
  m_oSumL->setText(Text(Session::isStory() ? "总月收入：" : "总年收入：") + sum + "两");
  m_oCityNumL->setText(Text("占领地域：") + cells.count());
  FlushPersonNum();
}

void ShiLiMa::InitPerson() {
  showPage(m_oPersonPage);
  showMembers(*m_oMembers, m_oSL_Data->dicPD_Name.keys());
  FlushPersonNum();
}

void ShiLiMa::InitSend(const Text& s) {
  m_sPaiQ_CityS = s;
  showPage(m_oSendPage);
  const Ptr<ExploreCityPosD_One> city = cityAt(s);
  m_oTitleL->setText("派遣到" + (city ? city->name : Text("")));
  // The home city of the story is held by the player's party, whoever is posted there.
  if (city && Session::isStory()) {
    m_oPostedL->setText("驻守此地（出战：" + join(city->getDefend(), "，") + "）");
  }
  const List<Text> here = getCityDic(m_oSL_Data).get(s);
  List<Text> elsewhere = New;
  for (const auto& [cell, names] : getOtherCityDic(m_oSL_Data, s)) elsewhere.addAll(names);
  showMembers(*m_oPosted, here);
  showMembers(*m_oOthers, elsewhere);
  m_oNobodyHereL->setText(here.empty() ? "此地无人驻守" : "");
  m_oNobodyElseL->setText(elsewhere.empty() ? "已经没有其他人员" : "");
}

void ShiLiMa::showMembers(RowList& list, const List<Text>& names) const {
  list.show<ShiLiPersonOneP>(names, [faction = m_oSL_Data](auto& row, const Text& name) {
    const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(name);
    const Text realms = pd ? XiuLianJingJie::GI()->getColorS(pd, false) : Text("");
    row.SetD(name, realms, faction->dicPD_Name[name]);
  });
}

void ShiLiMa::FlushPersonNum() {
  m_oPersonNumL->setText(Text("部下人数：") + m_oSL_Data->dicPD_Name.count());
}

void ShiLiMa::OnClickPaiQiang(const Text& s, const Text& to) {
  postMember(*m_oSL_Data, s, to);
  InitSend(m_sPaiQ_CityS);
}

void ShiLiMa::showMember(const Text& name) {
  CharacterManage& popups = *CharacterManage::GI();
  Ptr<CharacterOne_D> about = ShiLiOnePD_Click::getCOD4ShiJoin(name, popups.getDByName(name));
  if (!about) {
    about = New;
    about->name = name;
  }
  const CW_TypeEnum mode = name == player().getName() ? CW_TypeEnum::仅返回 : CW_TypeEnum::仅遣散;
  if (!popups.ShowCharacterWin(about, {.type = mode, .fixY = 65})) return;
  // Windows are drawn over popups, so this one moves below them until the last has closed.
  m_oWindowRoot = object()->parent();
  object()->setParent(popups.m_oCharacterWinParent.get());
  object()->setSiblingIndex(0);
}

void ShiLiMa::onUpdate() {
  if (!m_oWindowRoot || CharacterManage::GI()->getTopWin()) return;
  object()->setParent(m_oWindowRoot.get());
  object()->setSiblingIndex(0);  // below the toasts that have come meanwhile
  m_oWindowRoot = nullptr;
  if (m_oPersonPage->active()) InitPerson();  // sponsoring may have changed a realm
}
