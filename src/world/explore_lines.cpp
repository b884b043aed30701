// The lines between the places of a map.
#include <cmath>

#include "world/explore_manage.h"

namespace {
float sign(float v) { return v > 0 ? 1.f : v < 0 ? -1.f : 0.f; }
}  // namespace

List<Vec2> ExploreManage::getRoundPos(Vec2 pos) {
  return {{pos.x + 1, pos.y}, {pos.x - 1, pos.y}, {pos.x, pos.y + 1}, {pos.x, pos.y - 1}};
}

void ExploreManage::autoCreateLine() {
  for (const auto& [key, cell] : m_dicKuang) {
    const List<Text> own = cell->getD()->m_oEOD_To->list;
    for (const Vec2& pos : getRoundPos(cell->getPos())) {
      const Text other = getPosS(pos);
      const Ref<ExploreKuangClick> next = m_dicKuang.get(other);
      if (!next) continue;
      const List<Text> theirs = next->getD()->m_oEOD_To->list;
      // Once either of them names its neighbours, one must name the other.
      if ((own.empty() && theirs.empty()) || own.has(other) || theirs.has(key)) {
        drawLine(*next, *cell);
      }
    }
  }
}

bool ExploreManage::isHaveLine(Vec2 from, Vec2 to) const {
  const auto leads = [this](Vec2 a, Vec2 b) {
    return bool(m_dicMovePath.get(getPosS(a)).find([&](const Ptr<ExplorePosClass>& way) {
      return way->fromPos == a && way->toPos == b;
    }));
  };
  return leads(from, to) || leads(to, from);
}

void ExploreManage::drawLine(ExploreKuangClick& from, ExploreKuangClick& to) {
  if (isHaveLine(from.getPos(), to.getPos())) return;
  const Ref<ExploreLine> line = makeLine(from, to, getKuangParent());
  addToDicPath(from.getPos(), to.getPos(), line);
  addToDicPath(to.getPos(), from.getPos(), line);
}

void ExploreManage::addToDicPath(Vec2 from, Vec2 to, const Ref<ExploreLine>& line) {
  Ptr<ExplorePosClass> way = New;
  way->fromPos = from;
  way->toPos = to;
  way->m_oLineGO = line;
  m_dicMovePath.need(getPosS(from)).add(way);
}

// From edge to edge of the two cells; its picture begins at the line's place and runs to the right.
Ref<ExploreLine> ExploreManage::makeLine(const ExploreKuangClick& from, const ExploreKuangClick& to,
                                         Object* on) const {
  const Vec2 a = from.object()->position(), b = to.object()->position();
  const Vec2 way{sign(b.x - a.x), sign(b.y - a.y)};
  const Sprite& cell = from.object()->need<Sprite>();
  const Vec2 edge{way.x * cell.width / 2, way.y * cell.height / 2};
  const Vec2 start = a + edge, d = b - edge - start;
  const float length = std::hypot(d.x, d.y);
  // Cells that touch are joined without one.
  if (length < 1 || d.x * way.x < 0 || d.y * way.y < 0) return nullptr;
  Object* line = Object::copy(m_oLine, on);
  line->name = "line_" + getPosS(from.getPos()) + " " + getPosS(to.getPos());
  line->setRotation(std::atan2(d.y, d.x) * 57.29578f);
  line->setPosition(start - way * 3);
  if (Sprite* sprite = line->below<Sprite>()) sprite->width = std::trunc(length) + 6;
  return line->get<ExploreLine>();
}

void ExploreManage::flushGoPoskuangLineUI(const Text& key) {
  if (m_oSelKuang) m_oSelKuang->setUnSel();
  for (const Ref<ExploreLine>& line : m_ListSellLine) {
    if (line) line->setUnSel();
  }
  m_ListSellLine.clear();
  for (const Ptr<ExplorePosClass>& way : m_dicMovePath.get(key)) {
    if (!way->m_oLineGO) continue;
    way->m_oLineGO->setSel();
    m_ListSellLine.add(way->m_oLineGO);
  }
}
