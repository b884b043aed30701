#pragma once
#include "engine/widget.h"

namespace MT {

// What the tutorial needs to know of a thing that it may have the player press.
struct TutorialMsg : Record {
  Text tag;
  FIELDS(TutorialMsg, tag)
  Ref<Object> OriginalGo, CloneGo;  // the thing, and its copy while the tutorial shows that
  List<Ref<Widget>> m_listAddGo;    // shown along with it
  Vec2 size;
};

}  // namespace MT

// Makes its object known to the tutorial under a tag, while there is one.
class BT_Click_StartEnd : public Component {
 public:
  void setTag(const Text& tag) { m_sTag = tag; }
  void setClickGo(Widget* widget) { m_oClickGo = widget; }
  void AddGo(Widget* widget);

  Text m_sTag;
  Ref<Widget> m_oClickGo;  // what the player has to press
  List<Ref<Widget>> m_listAddGo;
  void onStart() override;
  COMPONENT(BT_Click_StartEnd, m_sTag, m_oClickGo, m_listAddGo)
};
