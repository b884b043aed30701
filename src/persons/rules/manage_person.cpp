#include "persons/rules/manage_person.h"

#include <algorithm>

#include "activities/rules/illusion.h"
#include "base/log.h"
#include "core/lifetimes.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/rules/map_additions.h"

namespace {

using Person = Ptr<M_PData>;

Person newPerson(const Text& name, double xiuZhen, double body) {
  Person pd = New;
  pd->Name = pd->fullName = name;
  pd->m_uXiuZhenExp = xiuZhen;
  pd->m_uBodyExp = body;
  return pd;
}

void giveArtsAndCap(M_PData& pd) {
  pd.initWG();
  if (pd.m_bIsPlayer) return;
  pd.m_uJJ_Idx = 0;
  const double exp = std::max(pd.m_uXiuZhenExp, pd.m_uBodyExp);
  for (const auto& [key, realm] : XiuLianJingJie::GI()->getJJ_YaZhi()) {
    if (key < 0 || !(realm->from < exp && exp <= realm->to)) continue;
    pd.m_uJJ_Idx = key;
    break;
  }
}

}  // namespace

Ptr<ManagePerson> ManagePerson::GI() {
  static Ptr<ManagePerson> one = New;
  return one;
}

static const bool rosterEnds = whenEnds(Life::Save, [] { ManagePerson::GI()->ResetData(); });

void ManagePerson::onStart() {
  ResetData();
  initStandardPD();
  readPersons();
}

void ManagePerson::readPersons() {
  m_oLoadPDList = G_Fun::loadTable<M_PDataList>("/Battle/config_persons.json");
  for (const auto& [key, pd] : m_oLoadPDList->data) pd->init();
}

void ManagePerson::initStandardPD() {
  m_oStandardPD = newPerson("标准人物", 100, 100);
  m_oStandardPD->m_uB_ZhiZi = 50;
  m_dicName4PD.set(m_oStandardPD->getName(), m_oStandardPD);
}

// Into new lists, since a copy of the roster shares the old ones.
void ManagePerson::ResetData() {
  ManagePerson next;
  next.m_oLoadPDList = m_oLoadPDList;
  next.m_oStandardPD = m_oStandardPD;
  next.m_oPlayerPD = m_oPlayerPD;
  *this = next;
}

void ManagePerson::LoadDataByString(const Text& s, const Text& buyInfo, bool isAllowNameAgain) {
  Ptr<SaveData> sd = ManageSave::GI()->LoadByData(s, buyInfo);
  // Another game begins with everybody as the table has him; a dungeon goes on with these.
  if (!isAllowNameAgain) readPersons();
  if (sd->m_oPlayer) takePlayer(sd->m_oPlayer);
  for (const auto& [key, pd] : m_oLoadPDList->data) {
    if (pd->m_bIsPlayer) m_oPlayerPD = pd;
  }
  for (const auto& [key, pd] : m_oLoadPDList->data) {
    addNewPD(pd, isAllowNameAgain);
    pd->initFromData();
  }
  if (!isLazy) initWH_PD();
  applySaved();
  addBought(buyInfo, sd->m_oPlayer);
  ME::ManageExplains::GI()->Init4Bag();
}

void ManagePerson::takePlayer(const Person& player) {
  for (auto& entry : m_oLoadPDList->data) {
    if (!entry.value->m_bIsPlayer) continue;
    if (Session::isStory()) {
      entry.value = player;
    } else {
      entry.value->m_bIsPlayer = false;
      player->m_bIsPlayer = true;
      m_oLoadPDList->data.set("10000000", player);
    }
    return;
  }
}

void ManagePerson::addNewPD(const Person& pd, bool isAllowNameAgain) {
  const Text& name = pd->getName();
  // The player keeps his name, whoever else has it.
  bool isPlayers = m_oPlayerPD && m_oPlayerPD->getName() == name;
  if (pd != m_oPlayerPD && (isPlayers || m_dicName4PD.has(name))) {
    // In his own trial a companion is the player.
    const bool isPlayed = isPlayers && ManageSave::getSDE() == SaveDataE::Free_JuQing;
    if (!isAllowNameAgain && !isPlayed) logError("two persons are named " + name);
    return;
  }
  pd->id = m_dicRunningID4PD.count() + 1;
  pd->isRunning = true;
  m_dicRunningID4PD.add(toText(pd->id), pd);
  m_dicAllID4PD.add(toText(pd->id), pd);
  m_dicName4PD.set(name, pd);
}

void ManagePerson::prepare(const Person& pd) {
  if (isLazy && !pd->m_bIsPlayer) unprepared_.set(pd->getName(), pd);
  else giveArtsAndCap(*pd);
}

Person ManagePerson::prepared(const Person& pd) const {
  if (pd && unprepared_.remove(pd->getName())) giveArtsAndCap(*pd);
  return pd;
}

// Each element has a leader and a beast in every major realm; the leaders spread over its range.
void ManagePerson::initWH_PD(const Text& only) {
  const auto add = [&](const Text& name, int exp) {
    if (only && name != only) return;
    const Person pd = newPerson(name, exp, exp);
    pd->isFB_PD = true;  // made here, it has no row in the table of persons
    addNewPD(pd, false);
    if (only) prepare(pd);
  };
  List<Text> elements = WuXingData::GI()->getWH_List();
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  for (int v : ME::ManageExplains::GI()->getJJ_List()) {
    int stage = std::max(9 * (v + 2) - 26, 1);
    int from = realms.getSubJJ4Idx(stage)->from;
    int step = (realms.getSubJJ4Idx(stage + 8)->to - from) / elements.count();
    for (int i = 0; i < elements.count(); ++i) {
      int exp = from + step * (i + 1);
      add(elements[i] + "之首领" + v, exp);
      add(elements[i] + "之异兽" + v, exp / 2);
    }
  }
}

void ManagePerson::applySaved() {
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    Person pd = m_dicName4PD.get(name);
    // The player's own record is whole, whoever else bears his name.
    if (!pd || !saved || pd == m_oPlayerPD) continue;
    if (saved->m_uXiuZhen != 0) pd->setXiuZhenExp(saved->m_uXiuZhen);
    if (saved->m_body != 0) pd->setBodyExp(saved->m_body);
    if (saved->b_zz != 0) pd->setBodyZhiZi(saved->b_zz);
    if (saved->x_zz != 0) pd->m_uX_ZhiZi = saved->x_zz;
    if (saved->nowSD_HP != 0) pd->m_uPD_NowHP = saved->nowSD_HP;
    if (saved->nowSD_MP != 0) pd->m_uPD_NowMP = saved->nowSD_MP;
  }
}

void ManagePerson::addBought(const Text& buyInfo, const Person& saved) {
  if (saved) {
    for (const Text& key : saved->m_dicGoodsNum.keys()) {
      Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(key);
      if (e && e->type == "道具") m_oPlayerPD->m_dicGoodsNum.remove(key);
    }
  }
  Ptr<BuyInfo> bought;
  if (buyInfo) bought = G_Fun::getObFromJosn<BuyInfo>(buyInfo, "LoadByData");
  if (!bought) return;
  for (const auto& [key, one] : bought->dicInfo) {
    int left = one->max_num - ManageSave::GI()->SD->GetUse(one->name);
    if (left <= 0) continue;
    Ptr<GoodsInfoData> stack = GoodsInfoData::sample(one->name);
    stack->num = left;
    m_oPlayerPD->m_dicGoodsNum.set(one->name, stack);
  }
}

Person ManagePerson::getPDByName(const Text& name, bool isCheck, bool isCheckHJ, bool isCheckSon) {
  if (m_oPlayerPD && m_oPlayerPD->getName() == name) return m_oPlayerPD;
  Person pd = m_dicNetName4PD.get(name);
  // Online the server keeps a companion's saved form; in the story he himself is here, with his
  // money and goods.
  if (!pd && Session::isStory()) pd = m_dicName4PD.get(name);
  if (!pd && isCheckSon) pd = getSonPDByName(name);
  Text part = toText(Session::m_uChapterPart);
  if (!pd && !Session::isStory()) {
    // On a map made by chance its own persons come first.
    Ptr<FuBenOne_D> dungeon = FuBenD_Ma::GI()->getD4ID(part);
    if (dungeon && dungeon->isRandMap) pd = getPD4FuBen(name, part);
  }
  if (!pd && isLazy && name.has("之") && !m_dicName4PD.has(name)) initWH_PD(name);
  if (!pd) pd = prepared(m_dicName4PD.get(name));
  if (!pd) pd = getPD4FuBen(name, part);
  if (!pd && isCheck) logError("查询人物失败 PData " + name);
  return pd && isCheckHJ && F_HuanJing::isHJ() ? illusionOf(pd) : pd;
}

// Everybody in the illusion realm is nearly as strong as the player's party.
Person ManagePerson::illusionOf(const Person& pd) {
  double body = m_oPlayerPD->m_uBodyExp, xiuZhen = m_oPlayerPD->m_uXiuZhenExp;
  int count = 1;
  for (const Ptr<PDDuiWuData>& member : m_oPlayerPD->getAryDW()) {
    Person one = member->getPD();
    if (!one) continue;
    body += one->m_uBodyExp;
    xiuZhen += one->m_uXiuZhenExp;
    ++count;
  }
  const auto scaled = [count](double sum) {
    return F_HuanJing::getHJ_Rate() * float(toInt(sum / count * double(0.7f)));
  };
  Person likeness = pd->clone();
  likeness->setBodyExp(scaled(body));
  likeness->setXiuZhenExp(scaled(xiuZhen));
  return likeness;
}

Person ManagePerson::getPDByBattleName(const Text& name) {
  Text who = G_Fun::getBehindString(name, "PD_NAME_");
  return who.isNone() ? Person() : getPDByName(who, true, false, true);
}

Person ManagePerson::getSonPDByName(const Text& s) {
  Ptr<SaveData> sd = ManageSave::GI()->SD;
  if (!sd) return {};
  for (const auto& [key, saved] : sd->m_dicPD_SD) {
    if (saved && saved->n == s) return saved->toPD(m_oPlayerPD);
  }
  return {};
}

Person ManagePerson::getPD4FuBen(const Text& name, const Text& fb_id) {
  auto find = [&](const Ptr<M_PDataList>& persons, bool isNew) {
    for (const auto& [key, pd] : persons->data) {
      if (isNew) pd->initFromData();
      if (pd->getName() == name) return pd;
    }
    return Person();
  };
  Text file = format("/Battle/config_persons_{0}_{1}.json", Session::m_uNowChapter, fb_id);
  if (Text text = G_Fun::readFile(GameDataLoad::root() + file, true)) {
    if (Person pd = find(G_Fun::getObFromJosn<M_PDataList>(text, file), true)) return pd;
  }
  if (Ptr<GenMapSaveGo> made = SentMaps::GetGenMap(fb_id); made && made->pd_list) {
    if (Person pd = find(made->pd_list, false)) return pd;
  }
  Text before = FuBenD_Ma::GI()->getPreID(fb_id);
  return before == fb_id ? Person() : getPD4FuBen(name, before);
}

Person ManagePerson::getLoadPlayerPD() const {
  for (const auto& [key, pd] : m_oLoadPDList->data) {
    if (pd->m_bIsPlayer) return pd;
  }
  return {};
}

Person ManagePerson::getRandomPersonD() const {
  if (m_dicRunningID4PD.empty()) return {};
  return m_dicRunningID4PD.at(chance::next(0, m_dicRunningID4PD.count())).value->clone();
}

void ManagePerson::AddNetNamePD(const Text& s, int x, int b, int m, int zy) {
  if (m_dicNetName4PD.has(s)) return;
  Person pd = newPerson(s, x, b);
  pd->m_uLiChang = zy;
  pd->m_uTongQian = m;
  m_dicNetName4PD.add(s, pd);
}

void ManagePerson::AddNetNamePD(const Person& pd) { m_dicNetName4PD.tryAdd(pd->getName(), pd); }

void ManagePerson::fillRanking() {
  listPDData4ID = m_dicRunningID4PD.values();
  listPDData4ID.removeIf([](const Person& pd) { return pd->isFB_PD; });
  Dic<int, int> strength = New;
  for (const Person& pd : listPDData4ID) strength.add(pd->id, pd->getSumFT(true));
  listPDData4FT = listPDData4ID.copy();
  listPDData4FT.sort(
      [&](const Person& a, const Person& b) { return strength[a->id] > strength[b->id]; });
  m_dicRank.clear();
  for (const Person& pd : listPDData4FT) m_dicRank.add(pd->getName(), m_dicRank.count() + 1);
}

Ptr<sortPDData> ManagePerson::getPDByIdx(int idx) const {
  Ptr<sortPDData> hit = New;
  hit->_data = listPDData4FT[idx];
  hit->_uIdx = idx;
  return hit;
}

List<Ptr<sortPDData>> ManagePerson::getNearPD(int num, int idx, bool isPre, bool isNext,
                                              const List<int>& _delID) const {
  List<Ptr<sortPDData>> near = New;
  if (!isPre && !isNext) {
    logError("getNearPD");
    return near;
  }
  auto take = [&](bool wanted, int i) {
    if (!wanted || near.count() >= num || i < 0 || i >= listPDData4FT.count()) return;
    if (!_delID.has(listPDData4FT[i]->id)) near.add(getPDByIdx(i));
  };
  for (int d = 1; near.count() < num && (idx - d >= 0 || idx + d < listPDData4FT.count()); ++d) {
    take(isPre, idx - d);
    take(isNext, idx + d);
  }
  return near;
}

Person ManagePerson::getTopPDByIdx(int num) const {
  if (num < 1 || num > listPDData4FT.count()) logError("getTopPDByIdx Error");
  return listPDData4FT.get(num - 1);
}

List<Person> ManagePerson::getTopPD(int num) const {
  List<Person> top = New;
  for (int i = 0; i < num && i < listPDData4FT.count(); ++i) top.add(listPDData4FT[i]);
  return top;
}

List<Person> ManagePerson::getBottomPD(int num) const {
  List<Person> bottom = New;
  for (int i = listPDData4FT.count() - 1; i >= 0 && bottom.count() < num; --i) {
    bottom.add(listPDData4FT[i]);
  }
  return bottom;
}

void ManagePerson::flushData() {
  for (const auto& [id, pd] : m_dicRunningID4PD) pd->initWG();
}

void ManagePerson::dayEnd() {
  for (const auto& [id, pd] : m_dicRunningID4PD) pd->dayEnd();
}
