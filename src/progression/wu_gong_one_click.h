#pragma once
#include "engine/controls.h"
#include "ui/btn_c.h"
#include "ui/win_click_show.h"

class M_PData;
struct PDWuGongData;

// A martial art in a list: how well its owner knows it, and whether he uses it. A press explains it
// and offers to practise it or to use it; when a place for an art is chosen on the panel, the art
// goes there.
class WuGongOneClick : public Component {
 public:
  void setD(const Ptr<PDWuGongData>& d, const Ptr<M_PData>& pd, const Text& type);
  void onClick() override;
  void ClickType(SWBPOneClickType type, WinClickShow* popup);
  // Practises an art of the player (学习) or makes it the one of its kind that he uses (切换).
  static void Click(SWBPOneClickType type, const Text& name);
  // Practises once, for an action point.
  static void Practise(const Text& name);

  Ref<Label> m_oNameL, m_oExpL, m_oLvL, m_oPingJiaL;
  Ref<Sprite> m_oTile;
  Ref<Object> m_oSp;  // marks an art in use
  Text m_sName, m_sStateType;
  Ptr<M_PData> m_oD;
  COMPONENT(WuGongOneClick, m_oNameL, m_oExpL, m_oLvL, m_oPingJiaL, m_oTile, m_oSp)

 private:
  static void refresh(const Text& name);
};
