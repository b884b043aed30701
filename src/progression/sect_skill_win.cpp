#include "progression/sect_skill_win.h"

#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

constexpr const char *kAnyGrade = "所有", *kAnyGradeEntry = "所有等阶",
                     *kAnyRealmEntry = "所有境界";

bool addSectSkillAction(const char* tag, void (*run)(SectSkillWin&, BtnC&)) {
  return BtnC::addAction(tag, [run](BtnC& button) {
    if (SectSkillWin* window = button.object()->above<SectSkillWin>()) run(*window, button);
  });
}

void selectSkillTab(SectSkillWin& window, BtnC& tab) { window.Sel(tab.object()->name); }

const bool sectSkillsKnown =
    addSectSkillAction("宗门悟道-生活", selectSkillTab) &&
    addSectSkillAction("宗门悟道-战斗", selectSkillTab) &&
    addSectSkillAction("宗门悟道-修炼", selectSkillTab) &&
    addSectSkillAction("宗门悟道-选择", [](SectSkillWin& w, BtnC& b) { w.SelSkill(b.getD()); }) &&
    addSectSkillAction("宗门悟道-研习", [](SectSkillWin& w, BtnC&) { w.YanXi(); }) &&
    addSectSkillAction("宗门悟道-研习返回", [](SectSkillWin& w, BtnC&) { w.YanXiBack(); }) &&
    addSectSkillAction("宗门悟道-战斗返回", [](SectSkillWin& w, BtnC&) { w.BattleBack(); });

void markChosenButton(const List<Ref<BtnC>>& buttons, const Text& name) {
  for (const Ref<BtnC>& button : buttons) {
    Object& one = *button->object();
    one.need<Button>().setChosen(one.name == name);
  }
}

}  // namespace

void ZM_WuDaoOne::setD(const Text& name, const Text& progress, const Text& lv) {
  Text shown = name;
  if (const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name)) {
    if (const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name)) {
      shown += format("({0})", nameOf(art->getWXType(0)));
    }
    if (!e->showColor.empty()) shown = format("[{0}]{1}[-]", e->showColor, shown);
    m_oName->object()->need<BtnC>().setCB(
        [this, name] { GoodsInfoData::ClickShow(*m_oName, GoodsInfoData::sample(name)); });
  }
  m_oName->setText(shown);
  m_oPropress->setText(progress);
  m_oLV->setText(lv);
  SetBtnD(name);
  ShowYX(false);
}

void ZM_WuDaoOne::ShowYX(bool isStudied) {
  m_oSelect->object()->setActive(!isStudied);
  m_oCancel->object()->setActive(isStudied);
}

void SectSkillWin::setUp(int lowestRealm, int highestRealm) {
  for (const Ref<BtnC>& button : listGF_Btn) {
    button->setCB4Go([this](Object* pressed) { Sel(m_sSelType, pressed->name); });
  }
  for (const auto& [name, row] : XiuLianJingJie::GI()->getDicNameD()) {
    if (row->getType() != JJEnum::修真) continue;
    if (row->JJ_Idx < lowestRealm || row->JJ_Idx > highestRealm) continue;
    realms_.tryAdd(XiuLianJingJie::GI()->realmWord(row->JJ_Idx), row->JJ_Idx);
  }
  realms_.add(kAnyRealmEntry, -1);
  m_oDJ_PopList->items = {"人阶", "地阶", "天阶", kAnyGradeEntry};
  m_oDJ_PopList->setValue(gradeEntry_ = kAnyGradeEntry);
  m_oJJ_PopList->items = realms_.keys();
  m_oJJ_PopList->setValue(realmEntry_ = kAnyRealmEntry);
  m_oDJ_PopList->changed.add([this] { applyFilters(); });
  m_oJJ_PopList->changed.add([this] { applyFilters(); });
}

// A choice that is refused is taken back: left standing, it could bar every list.
void SectSkillWin::applyFilters() {
  const Text grade = m_oDJ_PopList->value(), realm = m_oJJ_PopList->value();
  if (grade == gradeEntry_ && realm == realmEntry_) return;
  if (Sel(m_sSelType, grade == kAnyGradeEntry ? Text(kAnyGrade) : grade)) {
    gradeEntry_ = grade;
    realmEntry_ = realm;
  } else {
    m_oDJ_PopList->setValue(gradeEntry_);
    m_oJJ_PopList->setValue(realmEntry_);
  }
}

bool SectSkillWin::Sel(const Text& type, const Text& grade) {
  if (!canList(type, grade)) return false;
  const bool isArts = explainsData::isArt(type);
  m_sSelType = type;
  m_oDengJieName = grade;
  m_uSelIdx = isArts ? chosenRealm() : -1;
  m_oSkillGo->setActive(false);
  m_oFilterGo->setActive(isArts);
  m_oDownGo->setActive(!isArts);
  markChosenButton(m_oTabs, type);
  markChosenButton(listGF_Btn, grade ? grade : Text(kAnyGrade));
  fillRows();
  return true;
}

void SectSkillWin::SelSkill(const Text& name) {
  if (explainsData::isArt(name)) {
    Sel(name, kAnyGrade);
    return;
  }
  m_sYanXi = name;
  m_oSkillGo->setActive(true);
  m_oFilterGo->setActive(false);
  m_oDownGo->setActive(false);
  fillSkill();
}

void SectSkillWin::Back() {
  if (m_oSkillGo->active()) Sel(m_sSelType);
  else if (m_oFilterGo->active()) BattleBack();
  else Remove();
}
