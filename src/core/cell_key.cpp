#include "core/cell_key.h"

#include "base/error.h"
#include "base/number.h"
#include "core/session.h"
#include "core/tools.h"

Text CellKey::getPosS_Fun(int x, int y) { return Text("x_") + x + "_y_" + y; }

Text CellKey::getPosS(Vec2 pos) { return getPosS_Fun(toInt(pos.x), toInt(pos.y)); }

Vec2 CellKey::getVecFromS(const Text& key) {
  const int y = key.indexOf("_y_");
  if (!key.startsWith("x_") || y < 0) throw GameError("no place has the key " + key.str());
  return {float(G_Fun::String2Int(key.sub(2, y - 2))), float(G_Fun::String2Int(key.sub(y + 3)))};
}

Text CellKey::getFileName(const Text& pre) {
  if (Session::m_uNowChapter == 1) return pre + "_1.json";
  return getChapterS(pre, Session::m_uNowChapter, Session::m_uChapterPart);
}

Text CellKey::getChapterS(const Text& pre, int c, int p) {
  const Text map = toText(c) + "/" + pre + "_" + c;
  return p == -1 ? map + ".json" : map + "_" + p + ".json";
}

int CellKey::getMapNumber(const Text& fileName) {
  const int from = fileName.lastIndexOf("_") + 1;
  int number = 0;
  G_Fun::readInt(fileName.sub(from, std::max(0, fileName.length() - 5 - from)), number);
  return number;
}
