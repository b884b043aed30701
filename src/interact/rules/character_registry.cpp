// Who can be met on the present map.
#include "interact/rules/character_registry.h"

#include "base/log.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "progression/rules/wu_xing_data.h"
#include "world/rules/fu_ben.h"
#include "world/rules/map_additions.h"

namespace {

// The persons of one part of a chapter; none when it has no table of its own.
Ptr<Character_D> loadPart(int idx, int part) {
  const Text name = format("/{0}/config_character_{0}_{1}.json", idx, part);
  const Text text = G_Fun::readFile(GameDataLoad::root() + name, true);
  try {
    if (!text.empty()) return G_Fun::getObFromJosn<Character_D>(text, name);
  } catch (...) {
    G_Fun::reportTable(name);
  }
  return nullptr;
}

// Enters persons by name; whoever has the name already stays.
void index(Character_D& into, const Dic<Text, Ptr<CharacterOne_D>>& persons, const char* doubled) {
  for (const auto& [key, one] : persons) {
    if (!into.name_data.tryAdd(one->name, one) && doubled) {
      logError(doubled + one->name.str());
    }
  }
}

Ptr<CharacterOne_D> somebody(const Text& name, const Text& explain, bool isMale, const Text& age,
                             const Text& looks) {
  Ptr<CharacterOne_D> one = New;
  one->name = name;
  one->explain = explain;
  one->isMale = isMale;
  one->isRole = true;
  one->age = age;
  one->zhangxiang = looks;
  return one;
}

}  // namespace

void CharacterRegistry::loadBase() {
  m_oData = G_Fun::loadTable<Character_D>("/config_character_1.json");
  index(*m_oData, m_oData->data, "two persons named ");
}

void CharacterRegistry::start(int idx, int part) {
  m_oFB_Data = nullptr;
  if (idx == 1) {
    m_oMCA->init("config_character_action.json");
  } else {
    m_oMCA->init(format("{0}/config_character_action_{0}_{1}.json", idx, part));
    m_oFB_Data = loadPart(idx, part);
    if (m_oFB_Data) index(*m_oFB_Data, m_oFB_Data->data, "two persons named ");
    // The persons of the earlier instances of the same line are registered here, too.
    List<int> seen = {part};
    Ptr<FuBenOne_D> fb = idx == Session::kOnlineChapter && m_oFB_Data
                             ? FuBenD_Ma::GI()->getD4ID(toText(part))
                             : nullptr;
    while (fb && fb->pre_id != 0 && !seen.has(fb->pre_id)) {
      const int before = seen.add(fb->pre_id);
      if (Ptr<Character_D> more = loadPart(idx, before)) index(*m_oFB_Data, more->data, nullptr);
      fb = FuBenD_Ma::GI()->getD4ID(toText(before));
    }
  }
  loadBase();
  const Ptr<GenMapSaveGo> map = SentMaps::GetGenMap(toText(part));
  if (map && map->cod) {
    if (!m_oFB_Data) m_oFB_Data = New;
    index(*m_oFB_Data, map->cod->data, "two persons named ");
  }
  for (const Text& name : ListDW) initDW(name);
  initFamily();
  initWH();
}

Ptr<CharacterOne_D> CharacterRegistry::getDByName(const Text& s) {
  if (m_oFB_Data) {
    if (Ptr<CharacterOne_D> here = m_oFB_Data->name_data.get(s)) return here;
  }
  return getDicName().get(s);
}

const Dic<Text, Ptr<CharacterOne_D>>& CharacterRegistry::getDicName() {
  if (!m_oData) loadBase();
  return m_oData->name_data;
}

void CharacterRegistry::AddDWName(const Text& s) {
  if (getDByName(s)) return;
  ListDW.add(s);
  initDW(s);
}

void CharacterRegistry::initDW(const Text& s) {
  getDicName();
  m_oData->name_data.set(
      s, somebody(s, "他就是" + s + "。初入修真界，他会在这里有怎么的经历呢？让我们拭目以待。",
                  true, "十", "眉清目秀，一表人才"));
}

void CharacterRegistry::initFamily() {
  for (const Ptr<PD_SD>& sd : ManageSave::GI()->getPDByE(PD_SD_E::PD_Wife, true)) initWife(sd);
  for (const Ptr<PD_SD>& sd : ManageSave::GI()->getPDByE(PD_SD_E::PD_Son, true)) initSon(sd);
}

void CharacterRegistry::initWife(const Ptr<PD_SD>& sd) {
  getDicName();
  m_oData->name_data.tryAdd(
      sd->n,
      somebody(sd->n,
               "她就是" + sd->n + "。她是你偶遇的一位平凡女子，对你一目钟情，最终和你生活在一起。",
               false, "二十", "亭亭玉立，美目流盼"));
}

void CharacterRegistry::initSon(const Ptr<PD_SD>& sd) {
  getDicName();
  m_oData->name_data.set(sd->n, somebody(sd->n,
                                         "他就是" + sd->n + "。他是" + sd->dad + "和" + sd->mom +
                                             "的子嗣。他会成长为怎样？让我们拭目以待。",
                                         true, "零", "眉清目秀，一表人才"));
}

void CharacterRegistry::initWH() {
  const auto beast = [this](const Text& name, const Text& explain) {
    Ptr<CharacterOne_D> one = somebody(name, explain, false, "", "凶神恶煞，杀气滔天");
    one->isRole = false;
    m_oData->name_data.tryAdd(name, one);
  };
  for (const Text& wh : WuXingData::GI()->getWH_List()) {
    for (const int jj : ME::ManageExplains::GI()->getJJ_List()) {
      beast(wh + "之首领" + jj, "它是" + wh + "之境中的首领，看起来凶恶无比。");
      beast(wh + "之异兽" + jj, "它是" + wh + "之境中的普通怪物，看起来实力一般。");
    }
  }
}

Text CharacterRegistry::getSLColorByName(const Text& s, int _zy) {
  if (!Session::isStory()) {
    switch (_zy == -1000 ? Session::dic_ZY.get(s) : _zy) {
      case 0: return "ffffff";
      case 1: return "00FFFF";
      case 100: return "FF8100";
      case -1: return "FF0000";
    }
  }
  const Ptr<CharacterOne_D> one = getDByName(s);
  return one ? one->ShiLiColor : Text("00ffff");
}
