#pragma once
#include "engine/widget.h"

// Notices when its object's widget begins to cover that of another object with a ContactBox: a
// crate that reaches its goal. What the other one is, its tag tells. Boxes that only share an edge
// lie apart.
class ContactBox : public Component {
 public:
  std::function<void(Object* other)> entered;
  void onUpdate() override;
  void onEnable() override;
  void onDisable() override;
  COMPONENT(ContactBox)

 private:
  std::vector<Ref<Object>> touched_;
};
