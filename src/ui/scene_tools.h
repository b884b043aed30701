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
// Where in the scene an explanation of the widget belongs: its middle.
Vec2 getExplainPos(const Widget& l);

}  // namespace G_Fun

namespace GO_Fun {

inline void removeAllChildren(Object* go) { go->destroyChildren(); }
// A copy of a template below `_parent`, in its natural size.
Object* cloneOneAddToGO(const Ptr<Template>& _clone, Object* _parent);

}  // namespace GO_Fun
