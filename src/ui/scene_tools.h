#pragma once
#include "engine/template.h"
#include "engine/widget.h"

namespace G_Fun {

// Destroys the objects of a list, or those of its components, and empties it.
void RemoveListGo(List<Ref<Object>>& go);
template <class T>
void RemoveListGo(List<Ref<T>>& go) {
  for (const Ref<T>& component : go) {
    if (component) component->object()->destroy();
  }
  go.clear();
}

// Where the rows of a list stand: the first of them, seen from the place that its template has; how
// far below it the next one; and for several side by side their number and distance.
struct RowPlaces {
  Vec2 first;
  float pitch = 0;
  int columns = 1;
  float column = 0;
};

// Makes the row with this number, counted from 0, from its template.
Object& addRow(int number, const Ptr<Template>& one, const Ref<Object>& parent,
               const RowPlaces& places);
// The next row of a list, which holds the objects or a component of each.
template <class T>
T& addRow(List<Ref<T>>& rows, const Ptr<Template>& one, const Ref<Object>& parent,
          const RowPlaces& places) {
  Object& made = addRow(rows.count(), one, parent, places);
  if constexpr (std::is_same_v<T, Object>) {
    rows.add(&made);
    return made;
  } else {
    rows.add(&made.need<T>());
    return made.need<T>();
  }
}

// Where in the scene an explanation of the widget belongs: its middle.
Vec2 getExplainPos(const Widget& l);

}  // namespace G_Fun

namespace GO_Fun {

inline void removeAllChildren(Object* go) { go->destroyChildren(); }
// A copy of a template below `_parent`, in its natural size.
Object* cloneOneAddToGO(const Ptr<Template>& _clone, Object* _parent);

}  // namespace GO_Fun
