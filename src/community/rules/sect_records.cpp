#include "community/rules/sect_records.h"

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
