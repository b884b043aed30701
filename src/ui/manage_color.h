#pragma once
#include "engine/widget.h"

// The colours of words that stand out in texts: "失败" is red, "成功" is green. Labels of the
// scene give some of them; the first registration of a word wins.
class ManageColor : public Component {
 public:
  static Ref<ManageColor> GI();
  // The colour of a word; white when it has none, or when there is no such component.
  static Colour getColorByTag(const Text& tag);
  void addToManageColorKey(const Text& key, float r, float g, float b, float a);

  void onCreate() override;
  void onStart() override;

  List<Ref<Label>> m_listGO = New;
  List<Text> m_listColor = New;  // "RRGGBB", one for each label
  bool isEnabeAutoColorL = false;
  Dic<Text, Colour> m_dicColor = New;
  COMPONENT(ManageColor, m_listGO, m_listColor, isEnabeAutoColorL)
};
