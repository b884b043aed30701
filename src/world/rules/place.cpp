#include "world/rules/place.h"

#include "core/cell_key.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/tools.h"

namespace {

using Row = ExplorePlacePosOne_D;
constexpr Text Row::*kColumns[] = {&Row::X_5, &Row::X_4, &Row::X_3, &Row::X_2, &Row::X_1, &Row::X0,
                                   &Row::X1,  &Row::X2,  &Row::X3,  &Row::X4,  &Row::X5};

// Takes a tag's line out of the text and gives its value.
Text takeLine(Text& text, const char* tag) {
  const int from = text.indexOf(tag);
  if (from < 0) return nullptr;
  const int begin = from + Text(tag).length(), end = text.indexOf("\n", begin);
  if (end < 0) throw GameError(std::string("nothing follows the line ") + tag);
  const Text value = text.sub(begin, end - begin);
  text = text.replace(std::string(tag) + value.str() + "\n", "");
  return value;
}

}  // namespace

Ptr<ExploreOne_D> ExploreOne_D::getFromD(const Text& text) {
  Ptr<ExploreOne_D> place = New;
  Text rest = text.replace("\r", "");
  place->iconFileName = takeLine(rest, "icon:");
  // Before "to:", which it contains.
  place->over_to_pos = takeLine(rest, "over_to:");
  if (const Text to = takeLine(rest, "to:")) {
    if (Ptr<EOD_To> list = G_Fun::getObFromJosn<EOD_To>(to)) place->m_oEOD_To = list;
  }
  const int end = rest.indexOf("\n");
  place->name = end < 0 ? rest : rest.sub(0, end);
  if (end >= 0) place->description = rest.sub(end + 1);
  return place;
}

Text ExploreOne_D::getS_FromD(const Ptr<ExploreOne_D>& place) {
  Text text = place->name + "\n";
  if (place->m_oEOD_To && !place->m_oEOD_To->list.empty()) {
    text += "to:" + G_Fun::getObToJosn(place->m_oEOD_To) + "\n";
  }
  if (place->iconFileName) text += "icon:" + place->iconFileName + "\n";
  if (place->over_to_pos) text += "over_to:" + place->over_to_pos + "\n";
  return text + place->description;
}

void ExploreOne_D::setPos(Vec2 v) {
  m_vPos = v;
  if (KV::GI().isEditMode) id = CellKey::getPosS(v);
}

void ExploreOne_D::init() {
  if (!pos) return;
  m_vPos = {float(pos[0]), float(pos[1])};
  for (const Text& to : moveTo) {
    const List<Text> xy = split(to, "_");
    m_listPos.add({float(G_Fun::String2Int(xy[0])), float(G_Fun::String2Int(xy[1]))});
  }
}

Text ExplorePlacePosOne_D::getX(int x) const {
  if (!m_oDicX.empty()) return m_oDicX.get(toText(x));
  return x >= -5 && x <= 5 ? this->*kColumns[x + 5] : Text();
}

void ExplorePlacePosOne_D::setX(int x, const Text& text) {
  if (x >= -5 && x <= 5) this->*kColumns[x + 5] = text;
}

void ExplorePlacePosOne_D::init() {
  if (std::exchange(isInit, true)) return;
  const int y = G_Fun::String2Int(id);
  List<int> columns = New;
  for (int x = -5; x <= 5; ++x) columns.add(x);
  for (const auto& [key, text] : m_oDicX) {
    const int x = G_Fun::String2Int(key);
    if (!columns.has(x)) columns.add(x);
  }
  for (int x : columns) {
    const Text text = getX(x);
    if (text.isNone()) continue;
    try {
      Ptr<ExploreOne_D> place = ExploreOne_D::getFromD(text);
      place->setPos({float(x), float(y)});
      listD.add(place);
    } catch (...) {
      logCaught("the place " + CellKey::getPosS(x, y).str());
    }
  }
}

void ExplorePlacePosOne_D::init4Pos() {
  for (const Ptr<ExploreOne_D>& place : listD) place->init();
}

void ExplorePlacePos_D::LoadRes(const Ptr<FreeSpecialRes>& res) {
  for (const auto& [key, one] : res->dic) {
    const Ptr<ExploreOne_D> place = pos_data.get(key);
    if (!place) {
      logError("no place for the resource at " + key.str());
      continue;
    }
    place->name = one->name;
    place->m_oResOne = one;
    if (one->AddKey == "铜钱") {
      place->iconFileName = "商店";
      place->description = "这里原本是个普通的村庄，但是附近居然发现了" + one->name +
                           "，已经占领此地的势力可以在白虎堂中提炼出铜钱。";
    } else {
      place->iconFileName = "幻境";
      place->description =
          "这里原本是个普通的村庄，但是附近好像有修真者专用的五行灵脉，不过此类资源为阵营所有，每日"
          "根据势力值自动发放。";
    }
  }
}
