#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_ZM_RenMianRC;
struct ZM_PD_BaseC;

// One slot of a post. For an appointment it turns into an input for a player's id.
class ZM_RM_One : public Component {
 public:
  void setD(const ZM_PD_BaseC& slot, int idx, bool isRM);
  void ShowSub(bool isShown);

  int id = 0;  // the holder; 0 while it is vacant
  Ref<Label> m_oName, m_oFT, m_oDW;
  Ref<BtnC> oneC, OK_C, CancleC;
  Ref<TextInput> m_oInput;
  Ref<Object> m_oSubGo, m_oO_GO;  // the input with its buttons; the usual look
  COMPONENT(ZM_RM_One, m_oName, m_oFT, m_oDW, oneC, OK_C, CancleC, m_oInput, m_oSubGo, m_oO_GO)
};

// The ten slots of a players' sect, where its leader appoints or dismisses.
class ZM_RenMian : public TopWinTitleWin {
 public:
  NEWEST(ZM_RenMian, m_sZM_RenMian)

  // Fills the window, or fills it anew. The reply must have its sect.
  void init(const WS_ZM_RenMianRC& rm_rc);
  // A slot's button: opens its input, or asks whether to dismiss its holder.
  void RenMianOne(int idx);
  // The buttons of a slot's input.
  void RenMianOKOne(int idx);
  void RenMianCancleOne(int idx);
  // Asks whether to appoint the player whom the server has named.
  void QueDingRenMing(const Text& s, int id, int idx);
  COMPONENT_OF(ZM_RenMian, TopWinTitleWin)

 private:
  ZM_RM_One& row(int idx) const { return listP[idx]->need<ZM_RM_One>(); }
  bool isAppointing_ = false;
};

ZM_RenMian* ShowRenMian(const WS_ZM_RenMianRC& rc);
