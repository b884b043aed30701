// The martial arts of a person.
#include "base/log.h"
#include "core/nc.h"
#include "core/tools.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/table_person_info.h"
#include "progression/rules/xiu_lian_wu_gong.h"

using Art = Ptr<PDWuGongData>;

bool M_PData::AddWuGong4Bag(const Text& k, const Text& name, int lv, const Art& wg) {
  bool isNew = !m_dicPD_BagWG.has(k);
  List<Art>& list = m_dicPD_BagWG.need(k);
  if (isNew) list = New;
  if (list.find([&](const Art& a) { return a->lsName == name; })) return false;
  list.add(wg ? wg : make<PDWuGongData>(name, lv, -1, -1));
  return isNew;
}

Art M_PData::getWGData(const Text& s) const {
  for (const auto& [kind, list] : m_dicPD_BagWG) {
    if (Art art = list.find([&](const Art& a) { return a->lsName == s; })) return art;
  }
  return {};
}

Art M_PData::GetEquipWuGong4Bag(const Text& k) const {
  return m_dicPD_BagWG.get(k).find([](const Art& a) { return a->idx != -1; });
}

List<Art> M_PData::getWG(bool isWG, int idx) const {
  List<Art> out = New;
  if (!isWG) return out;
  for (const char* kind : {"武技", "法术"}) {
    for (const Art& art : m_dicPD_BagWG.get(kind)) {
      if (art->idx == idx) out.add(art);
    }
  }
  return out;
}

Text M_PData::getWG_LV(const Text& s) const {
  Art art = getWGData(s);
  return art && art->lsLV > 1 ? s + "-" + art->lsLV : s;
}

Text M_PData::getWGNameByIdx(int i) const {
  const Text* slots[] = {&m_sWaiGong1, &m_sWaiGong2, &m_sWaiGong3, &m_sZhuNeiG, &m_sFuNeiG};
  return i >= 1 && i <= 5 ? *slots[i - 1] : Text();
}

void M_PData::learnNewWG(bool isWG, const Text& name, const LearnOptions& options) {
  Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name);
  Ptr<BR_BaseAction> action = ManageWuGong::GI()->getBRByName(name);
  if (!e || !action) {
    logError("no such art to learn: " + name);
    return;
  }
  int idx = options.idx.value_or(0);
  if (!options.idx) {
    if (e->type == "武技" || e->type == "内功") {
      idx = 0;
    } else if (e->type == "法术" || e->type == "心法") {
      idx = 1;
    } else {
      logError("learnNewWG Error " + name);
    }
  }
  if (options.isAddBag) AddWuGong4Bag(e->type, name, 1);

  Dic<Text, Text>& used = isWG ? m_dicPD_WG : m_dicPD_NG;
  for (const auto& [other, same] : used) {
    Art art = getWGData(other);
    if (art && art->idx == idx) art->idx = -1;
  }
  auto putInto = [&](std::initializer_list<Text*> slots) {
    for (Text* slot : slots) {
      if (*slot == name) *slot = "";
    }
    if (idx >= 0 && idx < int(slots.size())) *slots.begin()[idx] = name;
  };
  if (isWG) {
    putInto({&m_sWaiGong1, &m_sWaiGong2, &m_sWaiGong3});
  } else {
    putInto({&m_sZhuNeiG, &m_sFuNeiG});
  }
  if (Art art = getWGData(name)) {
    art->idx = idx;
    art->lsLV = options.lv;
    art->id = action->fA_ID;
  }
  used.tryAdd(name, name);

  if (m_bIsPlayer && options.isFlushW) {
    Ptr<TablePersonInfoPostData> shown = New;
    shown->_data = this;
    NC::DC().Post(NC_Msg::PersonInfoShow4Table, Ptr<M_PData>(this), shown);
  }
}

void M_PData::putDownWG(PDWuGongData& art) {
  for (Text* slot : {&m_sWaiGong1, &m_sWaiGong2, &m_sWaiGong3}) {
    if (*slot == art.lsName) *slot = "";
  }
  art.idx = -1;
}

void M_PData::learnFirstArts() {
  for (const auto& [kind, arts] : getDicPD_BagWG()) {
    if (!arts.empty()) return;
  }
  struct First {
    const char *kind, *name;
    bool isWG;
  };
  const First arts[] = {
      {"武技", "普攻", true}, {"内功", "基础内功", false}, {"心法", "基础心法", false}};
  for (const First& art : arts) AddWuGong4Bag(art.kind, art.name, 1);
  for (const First& art : arts) learnNewWG(art.isWG, art.name);
}

void M_PData::initWG() {
  if (m_bIsPlayer) {
    if (!m_sZhuNeiG) learnNewWG(false, "基础内功");
    if (!m_sFuNeiG) learnNewWG(false, "基础心法");
    return;
  }
  auto inner = [&](const Text& slot, const char* usual, const char* kind) {
    Text name;
    int lv;
    if (!readArtText(slot ? slot : usual, name, lv)) return;
    AddWuGong4Bag(kind, name, 1);
    learnNewWG(false, name, {.lv = lv});
  };
  inner(m_sZhuNeiG, "基础内功", "内功");
  inner(m_sFuNeiG, "基础心法", "心法");
  for (int i = 0; i < m_aryTF_N.count(); ++i) {
    m_oTF_D->learn_d->LearnOne4LV(toText(i), m_aryTF_N[i], m_aryTF_LV.get(i));
  }
  // Each slot is read when its turn comes: equipping one art can empty another slot.
  for (const Text* slot : {&m_sWaiGong1, &m_sWaiGong2, &m_sWaiGong3}) {
    Text name;
    int lv;
    if (*slot && readArtText(*slot, name, lv)) {
      if (Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name)) {
        AddWuGong4Bag(e->type, name, lv);
        learnNewWG(true, name, {.lv = lv});
      } else {
        logError(name + " 物品表查询不到");
      }
    }
  }
}

void M_PData::initWG4Default(int n) {
  const List<Ptr<BR_BaseAction>>& outer = ManageWuGong::GI()->getRunWGList();
  const List<Ptr<BR_BaseAction>>& inner = ManageWuGong::GI()->getRunNGList();
  // The first outer art is to wait, which nobody needs to learn.
  const List<int> wg = G_Fun::getListRangeNum(1, outer.count() - 1, 3);
  const List<int> ng = G_Fun::getListRangeNum(0, inner.count() - 1, 2);
  for (int i : G_Fun::getListRangeNum(0, 4, n)) {
    if (i < 3) learnNewWG(true, outer[wg[i]]->m_sName);
    else learnNewWG(false, inner[ng[i - 3]]->m_sName);
  }
}

void M_PData::learnWG(const Text& name, int addExp) {
  Art art = getWGData(name);
  if (!art) return;
  art->exp += addExp;
  const XiuLianWuGong& levels = *XiuLianWuGong::GI();
  while (true) {
    Ptr<WuGongOneData> now = levels.getDByLV(art->lsLV, false);
    if (!now || !levels.getDByLV(art->lsLV + 1, false) || art->exp <= now->needExp) return;
    art->exp -= now->needExp;
    ++art->lsLV;
  }
}
