#pragma once
#include "engine/controls.h"
#include "ui/btn_c.h"
#include "ui/win_click_show.h"

class M_PData;
struct PDWuGongData;

// A martial art in a list: how well its owner knows it, what it does, and whether he uses it. A
// press explains it and offers to practise it or to use it; the button at its end does what comes
// first at once. While a place for an art is chosen on the panel, both put the art there.
class WuGongOneClick : public Component {
 public:
  void setD(const Ptr<PDWuGongData>& d, const Ptr<M_PData>& pd, const Text& type);
  void onClick() override;
  void ClickType(SWBPOneClickType type, WinClickShow* popup);

  // Practises an art (学习), or makes it the one of its kind that is used (切换). The server names
  // the experience gained and the person; else the player spends an action point.
  static void Click(SWBPOneClickType type, const Text& name, int sp_n = 0, const Text& pd_n = {});
  // Shows the arts of this one's kind anew wherever they are listed.
  static void refreshLists(const Text& name);
  // Animates the gained experience and a level-up.
  void showGain(int gain, bool hasRisen);

  Ref<Label> m_oNameL, m_oExpL, m_oLvL, m_oPingJiaL, m_oEffectL, m_oGainL;
  Ref<Sprite> m_oTile;
  Ref<ProgressBar> m_oBar;  // the way to the next level
  Ref<BtnC> m_oDo;
  Ref<Object> m_oBurst;
  Ref<Object> m_oSp;  // marks an art in use
  Text m_sName, m_sStateType;
  Ptr<M_PData> m_oD;
  COMPONENT(WuGongOneClick, m_oNameL, m_oExpL, m_oLvL, m_oPingJiaL, m_oEffectL, m_oGainL, m_oTile,
            m_oBar, m_oDo, m_oBurst, m_oSp)

 private:
  List<SWBPOneClickType> getKinds() const;
  // The book that takes this art past its level; none when no breakthrough is due.
  Text breakthroughBook() const;
  void TuPo() const;
  void askServer(SWBPOneClickType type) const;
  void showFirstAction(const PDWuGongData& art);
};
