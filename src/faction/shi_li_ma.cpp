#include "faction/shi_li_ma.h"

Dic<Text, List<Text>> ShiLiMa::getCityDic(const Ptr<ShiLiData>& _data) {
  Dic<Text, List<Text>> out = New;
  if (!_data) return out;
  for (const auto& [name, place] : _data->dicPD_Name) out.need(place).add(name);
  return out;
}
