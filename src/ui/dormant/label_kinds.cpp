/*
 * Components that work on their own label: registering its colour for words, lining up a value
 * beside a caption, or posting the text on a click.
 */
#include "ui/dormant/label_kinds.h"

#include "core/nc.h"
#include "ui/manage_color.h"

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
    // Measured after the font size is set, because the printed width depends on it. A caption
    // ending at 80 puts the value at 82.
    Rect caption = m_oLable->printed();
    value->setPosition({caption.right() + 2, 0});
  }
}

void LabelPlayerClick::onClick() {
  NC::DC().Post(NC_Msg::Click_PlayerLabel, Ref<LabelPlayerClick>(this),
                object()->need<Label>().text());
}
