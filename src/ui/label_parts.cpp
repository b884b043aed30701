#include "ui/label_parts.h"

#include "core/nc.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "engine/template.h"
#include "ui/explain_entry.h"
#include "ui/manage_color.h"
#include "ui/ui_manage.h"
#include "ui/win_click_show.h"

void LabelKeyColor::onStart() {
  Ref<ManageColor> colours = ManageColor::GI();
  if (!colours) return;
  Colour c = object()->need<Label>().colour;
  for (const Text& key : keys) colours->addToManageColorKey(key, c.r, c.g, c.b, c.a);
}

void LabelHeroKV::onStart() {
  m_oLable = &object()->need<Label>();
  m_oLable->overflow = Label::Free;
  m_oLable->size = 35;
  Object* value = object()->find((object()->name + "V").str());
  if (!value) return;
  m_oLableV = value->get<Label>();
  if (m_oLableV) m_oLableV->size = 32;
  if (isFixVPos) {
    Rect caption = m_oLable->printed();
    value->setPosition({caption.right() + 2, 0});
  }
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
  auto entry = ME::ManageExplains::GI()->getExplainByName(label.text().replace(":", "") + "-说明");
  if (Ref<UIManage> manage = UIManage::GI(); manage && entry) {
    manage->ShowExplainAt(label, {}, entry->name, entry->explain);
  }
}

void LabelPlayerClick::onClick() {
  NC::DC().Post(NC_Msg::Click_PlayerLabel, Ref<LabelPlayerClick>(this),
                object()->need<Label>().text());
}

void MeiLiC::onClick() { explainEntry("魅力", object()->need<Label>()); }

void UI_Fun::labelSetString(Label* l, const List<Ptr<UILabelColorD>>& pieces) {
  Text all = "";
  for (const Ptr<UILabelColorD>& p : pieces) all += getUILabelString(p->color, p->text);
  l->setText(all);
}
