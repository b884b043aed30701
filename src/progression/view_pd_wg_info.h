#pragma once
#include "ui/nc_parent.h"
#include "ui/top_win_base.h"

class BR_BaseAction;

// An art as a fighter holds it, in up to three blocks: the art itself, what each level adds to it
// outside a battle, and what it adds inside one. A tap anywhere closes it.
class View_PD_WG_Info : public TopWinBase {
 public:
  // The art's fighter has to live until this returns.
  void showWG(const BR_BaseAction& art);

  Ref<Label> m_oTitle;
  Ref<Sprite> m_oFrame;
  // Each block lies in a group with its title and its combat power.
  Ref<Object> m_oBattleWG, m_oPerLV_WG, m_oB_PerLV_WG;
  Ref<Label> m_oBattleFT_V, m_oPerLV_WG_FT_V, m_oB_PerLV_FT_V;
  Ref<Label> m_oBattleTitle, m_oPerLVTitle, m_oB_PerLVTitle;
  Ptr<Template> m_oOneText;  // a key, with its value in the child "value"

  void onClick() override { Remove(); }
  COMPONENT_OF(View_PD_WG_Info, TopWinBase, m_oTitle, m_oFrame, m_oBattleWG, m_oPerLV_WG,
               m_oB_PerLV_WG, m_oBattleFT_V, m_oPerLV_WG_FT_V, m_oB_PerLV_FT_V, m_oBattleTitle,
               m_oPerLVTitle, m_oB_PerLVTitle, m_oOneText)

 private:
  // Fills a block below those filled so far, or hides its group when `art` is null.
  void showWG4One(const BR_BaseAction* art, Label& power, Object& block, Label& title,
                  bool isWithTarget);
  float used_ = 0;  // the height of what is shown so far
};

// Opens that view for the art of each `Show_PersonWGInfoWin`.
class ArtViewOpener : public NC_Parent {
 public:
  void onCreate() override;
  COMPONENT(ArtViewOpener)
};
