#include "ui/live_text.h"

#include "base/type_of.h"
#include "persons/rules/manage_person.h"

class LiveText : public Component {
 public:
  std::function<Text()> text;
  void show() { object()->need<Label>().setText(text()); }
  // Between two games there is no purse to tell of.
  void onUpdate() override {
    if (ManagePerson::GI()->m_oPlayerPD) show();
  }
  COMPONENT(LiveText)
};

void showLive(const Ref<Label>& label, std::function<Text()> text) {
  auto* live = label->object()->getOrAdd<LiveText>();
  live->text = std::move(text);
  live->show();
}
