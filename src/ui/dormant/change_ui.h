#pragma once
#include "engine/widget.h"

// Keeps the upper part of the main screen at the screen's upper edge. On demand it gives the chat
// box and the areas around it the layout of the newer look, or back that of the present one.
class ChangeUI : public Component {
 public:
  NEWEST(ChangeUI, m_sChangeUI)
  // Takes on the layout that the switch `isNewUI` asks for.
  void Delay();
  // A screen of type 1 has a layout of its own.
  void Reset();
  // Where the screen of idle training lies.
  int XiuLianY() const { return m_oType != 0 ? -420 : 0; }

  Ref<Sprite> m_oTopBG, m_oTitleBG, m_oChatBG, m_oNewBG, m_oExploreBG;
  Ref<Label> m_oTitleL, m_oChatL, m_oNPC_HaveL;
  Ref<Widget> m_oNPC_BG;
  Text newUI = "panel", o_BattleUI = "panel";  // the chat box's picture in either look
  Ref<Object> m_oChatT, m_oExploreT, m_oTop;
  Ref<Panel> m_oMapPanel;
  int m_oType = 0;

  void onStart() override;
  COMPONENT(ChangeUI, m_oTopBG, m_oTitleBG, m_oChatBG, m_oNewBG, m_oExploreBG, m_oTitleL, m_oChatL,
            m_oNPC_HaveL, m_oNPC_BG, newUI, o_BattleUI, m_oChatT, m_oExploreT, m_oTop, m_oMapPanel,
            m_oType)
};
