#include "community/rules/sect_records.h"

#include <algorithm>

#include "base/number.h"
#include "community/rules/zm_cs.h"

std::vector<ZM_PD_BaseC> ZM_PD_BaseC::getList(
    const Dic<Text, List<Ptr<ZM_BaseInfoOne>>>& dicHX_PD) {
  std::vector<ZM_PD_BaseC> slots;
  Dic<Text, int> filled = New;
  for (const char* post : sectPosts::kSlots) {
    slots.push_back({post, dicHX_PD.get(post).get(filled.need(post)++)});
  }
  return slots;
}

Text ZM_PD_BaseC::getS(int idx) {
  return idx >= 0 && idx < int(sectPosts::kSlots.size()) ? Text(sectPosts::kSlots[idx]) : Text();
}

int DB_ZM_NPC_D::getF(const Text& n) const {
  const Ptr<DB_ZM_NPC_FriendD> one = dic_npc_d.get(n);
  return one ? one->friend_ : 0;
}

void DB_ZM_NPC_D::addF(const Text& n, int v) {
  const Ptr<DB_ZM_NPC_FriendD> one = New;
  one->n = n;
  one->friend_ = std::clamp(toInt(double(getF(n)) + v), 0, ZM_CS::kMostFriendship);
  dic_npc_d.set(n, one);
}
