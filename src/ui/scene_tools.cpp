#include "ui/scene_tools.h"

namespace G_Fun {

void RemoveListGo(List<Ref<Object>>& go) {
  for (const Ref<Object>& object : go) {
    if (object) object->destroy();
  }
  go.clear();
}

Object& addRow(int number, const Ptr<Template>& one, const Ref<Object>& parent,
               const RowPlaces& places) {
  const int line = number / places.columns, column = number % places.columns;
  Object* row = Object::copy(one, parent.get());
  row->setPosition(row->position() + places.first +
                   Vec2{places.column * float(column), -places.pitch * float(line)});
  return *row;
}

Vec2 getExplainPos(const Widget& l) { return l.worldBounds().centre(); }

}  // namespace G_Fun

namespace GO_Fun {

Object* cloneOneAddToGO(const Ptr<Template>& _clone, Object* _parent) {
  Object* copy = Object::copy(_clone, _parent);
  copy->setScale({1, 1});
  return copy;
}

}  // namespace GO_Fun
