#pragma once
#include "editor/em_change_data.h"

// The window of one place: its name, description and icon.
class EM_MapOne : public TopWinBase {
 public:
  // Shows the place of a cell.
  void Flush(int x, int y);
  void Save();
  // Shows the icons to choose from; returns from them.
  void changeIcon();
  void IconBack();
  void IconC(const Text& icon);
  void DelIcon() { m_oIcon->setSprite(nullptr); }

  Ref<TextInput> m_oTitle;
  Ref<EM_UIInput> m_oExplain;
  Ref<Sprite> m_oIcon;
  Ref<Label> m_oPos;
  Ref<BtnC> m_oSave, m_oIconBack, m_ochangeIcon, m_oDelIcon;
  Ref<Object> m_oDownP, m_oIconP;  // the main panel; the icons' panel
  Ptr<Template> m_oIconOne;
  List<Text> icons;  // the names of their sprites
  List<Ref<Object>> m_oListIcon = New;
  int m_oX = 0, m_oY = 0;

  void onStart() override;
  COMPONENT_OF(EM_MapOne, TopWinBase, m_oTitle, m_oExplain, m_oIcon, m_oPos, m_oSave, m_oIconBack,
               m_ochangeIcon, m_oDelIcon, m_oDownP, m_oIconP, m_oIconOne, icons)
};
