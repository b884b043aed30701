#include "ui/manage_color.h"

#include "data/tag_colours.h"
#include "engine/object.h"

namespace {

Ref<ManageColor> instance;

constexpr Colour kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kMagenta{1, 0, 1, 1};
constexpr Colour kYellow{1, 0.92156863f, 0.015686275f, 1};

}  // namespace

Ref<ManageColor> ManageColor::GI() { return instance; }

Colour ManageColor::getColorByTag(const Text& tag) {
  return instance ? instance->m_dicColor.get(tag) : Colour();
}

void ManageColor::addToManageColorKey(const Text& key, float r, float g, float b, float a) {
  m_dicColor.tryAdd(key, {r, g, b, a});
}

void ManageColor::onCreate() {
  instance = this;
  tagColours = m_dicColor;
}

void ManageColor::onStart() {
  if (!isEnabeAutoColorL) return;
  for (int i = 0; i < m_listGO.count(); ++i) {
    Ref<Label> label = m_listGO[i];
    if (!label || m_dicColor.has(label->object()->name)) continue;
    if (auto colour = readColour(m_listColor.get(i))) label->setColour(*colour);
    m_dicColor.set(label->object()->name, label->colour);
  }
  for (const char* tag : {"失败", "晶石不足", "已经满级", "外功"}) m_dicColor.tryAdd(tag, kRed);
  for (const char* tag : {"胜利", "成功", "升级", "内功"}) m_dicColor.tryAdd(tag, kGreen);
  for (const char* tag : {"领悟几率", "单价"}) m_dicColor.tryAdd(tag, kMagenta);
  for (const char* tag : {"出售单价", "解锁"}) m_dicColor.tryAdd(tag, kYellow);
  if (Colour* crystals = m_dicColor.find("晶石")) m_dicColor.tryAdd("家族", Colour(*crystals));
  m_dicColor.tryAdd("点击详情", {1, 0.5176471f, 0, 1});
}
