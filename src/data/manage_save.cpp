#include "data/manage_save.h"

#include <algorithm>

#include "base/log.h"
#include "base/platform.h"
#include "core/copy.h"
#include "core/kv.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "data/game_hooks.h"
#include "net/protocol/instance_records.h"
#include "persons/rules/manage_person.h"

namespace {

const char* const kNoArt = "普攻";  // who uses no art in a place has the basic attack

void addOnce(Dic<Text, List<Text>>& dic, const Text& key, const Text& value) {
  List<Text>& list = dic.need(key);
  if (!list.has(value)) list.add(value);
}

// The sister is fond of him from the start; both ways it ends at 100.
double friendBase(const Text& name) { return name == "妹妹" ? 40 : 20; }
double friendCap(const Text& name) { return 100 - friendBase(name); }

}  // namespace

const Ptr<ManageSave>& ManageSave::GI() {
  static const Ptr<ManageSave> one = New;
  return one;
}

static const bool saveEnds =
    endsWith(Life::Game, ManageSave::GI()->SD, ManageSave::GI()->dicPD4ShiLi);

void ManageSave::Start() {
  m_sAssetsPath = GameDataLoad::root();
  m_sPersistentDataPath = platform::dataFolder();
  SaveData::m_sDataPath = m_sPersistentDataPath;
}

Ptr<SaveData> ManageSave::Save(bool b, const Ptr<SaveData>& sd, const Text& fileName) {
  if (!KV::GI().bIsSaveData) return SD;
  SaveFiles::hasFailed = false;
  try {
    (sd ? sd : SD)->Save(b, fileName);
  } catch (...) {
    logCaught("the game can't be saved");
    SaveFiles::reportFailure();
  }
  return SD;
}

Ptr<SaveData> ManageSave::Load(bool isOnlyLoad, const Text& n) {
  Ptr<SaveData> sd = SaveData::Load(n);
  if (!isOnlyLoad) SD = sd;
  return sd;
}

Ptr<SaveData> ManageSave::LoadByData(const Text& s, const Text&) {
  m_bIsLoadData = true;
  return SD = SaveData::LoadByString(s);
}

void ManageSave::DeleteData() {
  for (const char* slot : {"qox_save01", "jq_save01", "jq_save02"}) SaveData::DeleteOne(slot);
}

SaveDataE ManageSave::getSDE() { return GI()->SD ? GI()->SD->getE() : SaveDataE::YueKa_Son; }

void ManageSave::DayEnd() {
  SD->m_dicSaveP.remove("当天已谈话");
  SD->m_dicSaveP.remove("奖励已领取");
  if (SD->m_oPlayer) SD->m_oPlayer->m_uXingDongLi = M_PData::kPointsOfADay;
  ++SD->turn_day_end;
}

Text ManageSave::getTagName(const Text& name) {
  return format("NowC_{0}_C_Part_{1}_{2}", Session::m_uNowChapter, Session::m_uChapterPart, name);
}

void ManageSave::AddRemovePD(const Text& name, const Text& id) {
  addOnce(SD->m_dicRemovePD, getTagName(name), id);
  // Whoever tries out a map in the editor finds it as he left it.
  if (KV::GI().isEditMode && Session::m_oFB_C) Session::m_oFB_C->dicFB_Run.tryAdd(id, true);
}

void ManageSave::AddRunShowPos(const Text& name, const Text& id) {
  addOnce(SD->m_dicRunPosPD, getTagName(name), id);
}

bool ManageSave::IsRemovePD(const Text& s, const Text& id) const {
  return SD->m_dicRemovePD.get(getTagName(s)).has(id);
}

bool ManageSave::IsRunShowPD(const Text& s, const Text& id) const {
  return SD->m_dicRunPosPD.get(getTagName(s)).has(id);
}

void ManageSave::SubRemovePos(const Text& s, const Text& id) {
  SD->m_dicRemovePD.get(getTagName(s)).remove(id);
}

void ManageSave::ClearRemovePD() {
  // Who has left the upper world's map, killed or invited, never comes back.
  for (const Text& tag : SD->m_dicRemovePD.keys()) {
    if (Session::m_uNowChapter == 1 || tag.has("NowC_100_C_Part_4_")) continue;
    SD->m_dicRemovePD.remove(tag);
  }
  SD->m_dicRunPosPD.clear();
}

void ManageSave::AddSaveP(const Text& e, const Text& s) { addOnce(SD->m_dicSaveP, e, s); }

bool ManageSave::isExistP(const Text& e, const Text& s) const {
  return isFullCondi(e) || SD->m_dicSaveP.get(e).has(s);
}

List<Ptr<PD_SD>> ManageSave::getPDByE(PD_SD_E e, bool HavePreE) const {
  List<Ptr<PD_SD>> out = New;
  for (const auto& [name, sd] : SD->m_dicPD_SD) {
    if (sd->e == e || (HavePreE && sd->preE == e)) out.add(sd);
  }
  return out;
}

void ManageSave::SavePD_SD(const Ptr<PD_SD>& sd) {
  if (SD) SD->m_dicPD_SD.set(sd->n, sd);
}

void ManageSave::RemovePD_SD(const Text& n) {
  if (SD) SD->m_dicPD_SD.remove(n);
}

void ManageSave::ChangePD_SD(const Text& old_n, const Text& new_n) {
  Ptr<PD_SD> sd = SD->m_dicPD_SD.get(old_n);
  if (!sd || SD->m_dicPD_SD.has(new_n)) return;
  sd->n = new_n;
  SD->m_dicPD_SD.remove(old_n);
  SD->m_dicPD_SD.set(new_n, sd);
}

void ManageSave::AddPD_SD(const Text& name, PD_SD_E e, int hyT) {
  Ptr<PD_SD>& sd = SD->m_dicPD_SD.need(name);
  if (!sd) sd = New;
  sd->e = e;
  sd->HuaiYunT = hyT;
}

void ManageSave::SaveXiuLian(const Text& name, JJEnum e, double v, const Text& wg1,
                             const Text& wg2) {
  if (!SD) return;
  Ptr<PD_SD> sd = SD->m_dicPD_SD.get(name);
  if (!sd) {
    Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(name, true, false, true);
    if (!pd) return;
    sd = PD_SD::CreatePD_MPD(pd);
    SD->m_dicPD_SD.set(name, sd);
  }
  if (e == JJEnum::炼体) sd->m_body = v;
  if (e == JJEnum::修真) sd->m_uXiuZhen = v;
  if (wg1) sd->wg1 = wg1;
  if (wg2) sd->wg2 = wg2;
}

void ManageSave::SaveArts(M_PData& pd) {
  const auto text = [&](const Text& art) { return art ? pd.getWG_LV(art) : Text(kNoArt); };
  SaveXiuLian(pd.getName(), JJEnum::无, 0, text(pd.m_sWaiGong1), text(pd.m_sWaiGong2));
  if (const Ptr<PD_SD> saved = SD ? getPD_SD(pd.getName()) : nullptr)
    saved->m_oTF_D = G_Fun::Copy(pd.m_oTF_D);
}

void ManageSave::loadArts(M_PData& pd) const {
  const Ptr<PD_SD> saved = SD->m_dicPD_SD.get(pd.getName());
  if (!saved) return;
  LearnSkill& talents = *pd.m_oTF_D->learn_d;
  const LearnSkill& savedTalents = *saved->m_oTF_D->learn_d;
  for (const auto& [name, talent] : savedTalents.m_oHaveDic)
    talents.LearnOne4LV("-1", name, talent->lv);
  for (const auto& [place, name] : savedTalents.m_oIdxDic) {
    if (talents.m_oHaveDic.has(name)) talents.QieHuan(place, name);
  }
  int slot = 0;
  for (const Text& text : {saved->wg1, saved->wg2}) {
    Text name;
    int lv;
    if (text == kNoArt) {
      for (const Ptr<PDWuGongData>& art : pd.getWG(true, slot)) pd.putDownWG(*art);
    } else if (text && readArtText(text, name, lv)) {
      const Ptr<PDWuGongData> art = pd.getWGData(name);
      if (art) pd.learnNewWG(true, name, {.idx = slot, .lv = art->lsLV});
    }
    ++slot;
  }
}

void ManageSave::SaveTongQian(const Text& s, double num) {
  SD->m_dicTongQian.set(s, num);
  if (Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(s, true, false, true)) {
    pd->setTongQian(num);
  }
}

double ManageSave::getFriend(const Text& name, const Ptr<SaveData>&) const {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (player && player->getName() == name) return -1;
  Ptr<CharacterSaveD> d = SD->m_dicD.get(name);
  return friendBase(name) + (d ? d->m_uFriend : 0);
}

void ManageSave::SaveFriend(const Text& name, double f) {
  Ptr<CharacterSaveD>& d = SD->m_dicD.need(name);
  if (!d) {
    d = New;
    d->name = name;
  }
  d->m_uFriend = f;
}

double ManageSave::AddFriend(const Text& name, double f, bool) {
  Ptr<CharacterSaveD>& d = SD->m_dicD.need(name);
  if (!d) d = New;
  double old = d->m_uFriend;
  d->m_uFriend = std::clamp(old + f, 0.0, friendCap(name));
  return std::max(0.0, d->m_uFriend - old);
}

Text ManageSave::playerFaction() {
  return Session::isStory() ? Text(kPlayerFaction) : Session::m_sNickName;
}

bool ManageSave::AddShiLiPD(const Text& name, const Text& sl_name) {
  if (!SD) return false;
  Ptr<ShiLiData> faction = SD->m_dicShiLiD.get(Session::isStory() ? Text(kPlayerFaction) : sl_name);
  if (!faction || faction->dicPD_Name.has(name)) return false;
  faction->AddPD(name, faction->BaseCampPosS);
  return true;
}

void ManageSave::AddCitySD(const Text& s, int pop, int prosperity) {
  Ptr<City_SD>& city = SD->m_dicCityD.need(s);
  if (!city) city = New;
  city->sd_Population = pop;
  city->sd_Prosperity = prosperity;
}

void ManageSave::SetFB_SD(const Ptr<SaveData>& sd, const Ptr<WS_SaveFB_C>& fb_c) {
  // From a dungeon entered inside another one the way still leads home.
  if (!SD_Back4FB) SD_Back4FB = SD;
  gameHooks::enterDungeonSave(sd, fb_c);
}

void ManageSave::BackSD_FromFB() {
  if (!SD_Back4FB) return;
  SD = std::exchange(SD_Back4FB, nullptr);
  gameHooks::leaveDungeonSave();
}

void ManageSave::UpLoad() { gameHooks::reportFault(); }
