#include "data/mirror.h"

#include <cmath>
#include <set>

#include "core/json.h"
#include "core/session.h"
#include "data/manage_save.h"
#include "net/protocol/base_records.h"
#include "persons/rules/manage_person.h"

namespace {

void mirrorPerson(Mirror& mirror, const M_PData& pd) {
  mirror.numbers.set("copper", pd.m_uTongQian);
  mirror.numbers.set("action points", pd.m_uXingDongLi);
  mirror.numbers.set(Mirror::kBodyExp, pd.m_uBodyExp);
  mirror.numbers.set(Mirror::kCultivationExp, pd.m_uXiuZhenExp);
  mirror.numbers.set("cap", pd.m_uJJ_Idx);
  mirror.numbers.set("charm", pd.GetMeiLi());
  mirror.numbers.set("stance", pd.m_uLiChang);
  mirror.texts.set("personality", pd.m_oTF_D->m_sTF_XG);
  for (const auto& [key, goods] : pd.m_dicGoodsNum) {
    mirror.numbers.set("count of " + key, goods->num);
    mirror.numbers.set("bound count of " + key, goods->bd_num);
    mirror.numbers.set("level of " + key, goods->lv);
    mirror.numbers.set("durability of " + key, goods->NaiJiu);
  }
  mirror.numbers.set("body aptitude", pd.m_uB_ZhiZi);
  mirror.numbers.set("cultivation aptitude", pd.m_uX_ZhiZi);
  mirror.numbers.set("comprehended points", pd.JD_getPJ_Num());
  for (const auto& [place, worn] : pd.m_dicPDED) mirror.texts.set("worn as " + place, worn->lsName);
  for (const auto& [kind, arts] : pd.m_dicPD_BagWG) {
    for (const Ptr<PDWuGongData>& art : arts) {
      mirror.numbers.set("level of art " + art->lsName, art->lsLV);
      mirror.numbers.set("practice of art " + art->lsName, art->exp);
    }
  }
  for (const auto& [name, skill] : pd.m_oZM_SK->m_oDic) {
    mirror.numbers.set("level of skill " + name, skill->lv);
  }
  for (int slot = 1; slot <= 5; ++slot) {
    mirror.texts.set(Text("art in slot ") + slot, pd.getWGNameByIdx(slot));
  }
  for (const auto& [slot, member] : pd.m_dicPD_DW)
    mirror.texts.set("party slot " + slot, member->n);
}

// What gifts and training change of the player's people.
void mirrorGifts(Mirror& mirror, const SaveData& save) {
  for (const auto& [name, person] : save.m_dicPD_SD) {
    mirror.texts.set("arts of " + name,
                     format("{0} {1} {2} {3}", person->wg1, person->wg2, person->ng1, person->ng2));
    mirror.texts.set("standing of " + name, format("{0}, due {1}, chance {2}", nameOf(person->e),
                                                   person->HuaiYunT, person->a));
    mirror.texts.set("gifts of " + name,
                     format("{0} {1} {2}", person->b_zz, person->x_zz, person->m));
    mirror.numbers.set("body experience of " + name, person->m_body);
    mirror.numbers.set("cultivation experience of " + name, person->m_uXiuZhen);
    for (const auto& [place, item] : person->m_dicGoods) {
      mirror.texts.set(name + " wears as " + place, item->bagKey());
    }
  }
}

void mirrorFlags(Mirror& mirror, const SaveData& save) {
  for (const auto& [list, flags] : save.m_dicSaveP) {
    // Buttons that send nothing set these.
    if (list == "当天已谈话" || list == "奖励已领取") continue;
    for (const Text& flag : flags) mirror.numbers.set("flag " + list + " " + flag, 1);
  }
  for (const auto& [name, taken] : save.m_dicGetGoods) mirror.numbers.set("taken " + name, 1);
  for (const Text& name : save.m_listFuBenCondi) mirror.numbers.set("condition " + name, 1);
  for (const auto& [name, one] : save.m_dicD) {
    mirror.numbers.set("friendship with " + name, one->m_uFriend);
  }
}

template <class V>
std::set<Text> keysOfBoth(const Dic<Text, V>& a, const Dic<Text, V>& b) {
  std::set<Text> keys;
  for (const auto& entry : a) keys.insert(entry.key);
  for (const auto& entry : b) keys.insert(entry.key);
  return keys;
}

}  // namespace

Ptr<Mirror> Mirror::ofRunningGame() {
  Ptr<Mirror> mirror = New;
  mirrorPerson(*mirror, player());
  mirrorGifts(*mirror, *ManageSave::GI()->SD);
  mirrorFlags(*mirror, *ManageSave::GI()->SD);
  mirror->numbers.set("save kind", int(ManageSave::getSDE()));
  if (Session::m_oF_BaseC) mirror->numbers.set("jade", Session::m_oF_BaseC->xy);
  extensions(*mirror);
  return mirror;
}

List<Text> Mirror::differences(const Mirror& client, const Mirror& server) {
  constexpr double kRounding = 1e-6;
  const Text line = "{0}: the client has {1}, the server {2}";
  List<Text> lines = New;
  for (const Text& key : keysOfBoth(client.numbers, server.numbers)) {
    const double here = client.numbers.get(key), there = server.numbers.get(key);
    const double slack = client.slack.get(key) + server.slack.get(key) + kRounding;
    if (!(std::abs(here - there) <= slack)) lines.add(format(line, key, here, there));
  }
  for (const Text& key : keysOfBoth(client.texts, server.texts)) {
    const Text here = client.texts.get(key), there = server.texts.get(key);
    if (here.str() != there.str()) lines.add(format(line, key, here, there));
  }
  return lines;
}

void setPersonField(M_PData& person, const Text& assignment) {
  const Text name = split(assignment, " ").first();
  const Field* field = M_PData::typeInfo().find(name);
  if (!field) throw GameError("a person has no field " + name.str());
  G_Fun::readJson(assignment.sub(name.length()), *field->type,
                  reinterpret_cast<char*>(&person) + field->offset, name);
}
