#include "ui/label_parts.h"

#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/explain_entry.h"
#include "ui/ui_manage.h"
#include "ui/win_click_show.h"

void markTab(Object& tab, bool isChosen) {
  // Lighter than quiet texts: the others can be pressed, too.
  static constexpr Colour kOther = mix(palette::quiet, palette::text, 0.5f);
  tab.needBelow<Label>().setColour(isChosen ? palette::jade : kOther);
  tab.need<Button>().setChosen(isChosen);
}

void LabelClickTips::onStart() {
  if (!m_oLabel) return;
  Object* mark = Object::copy(m_oLabel, object());
  Rect text = object()->need<Label>().printed();
  mark->setPosition({text.right() + 8, text.top() - 4});
  if (auto* label = mark->get<Label>()) label->setColour(object()->need<Label>().colour);
}

void LabelClickTips::onClick() {
  auto& label = object()->need<Label>();
  const Text name = label.text().replace(":", "");
  const auto entry = ME::ManageExplains::GI()->getExplainByName(name + "-说明");
  if (Ref<UIManage> manage = UIManage::GI(); manage && entry) {
    manage->ShowExplainAt(label, name, entry->explain);
  }
}

void MeiLiC::onClick() { explainEntry("魅力", object()->need<Label>()); }

void UI_Fun::labelSetString(Label* l, const List<Ptr<UILabelColorD>>& pieces) {
  Text all = "";
  for (const Ptr<UILabelColorD>& p : pieces) all += getUILabelString(p->color, p->text);
  l->setText(all);
}
