#pragma once
#include "engine/controls.h"

class M_PData;

// The sheet that the interaction popup shows in place of a person's description. It is read-only
// and has the pages "默认" (base values), "战力" (battle values), "装备" (equipment) and "势力"
// (abilities in the player's territory). Each caption holds its value in the child label "V".
class CharacterState : public Component {
 public:
  // The room that it takes in the popup.
  static constexpr float kHeight = 316;

  // The sheet filled last; none once it has closed.
  static Ref<CharacterState> GI() { return m_CharacterState; }

  // Shows the person of that name as he is now. An unknown name is logged and changes nothing.
  void setD(const Text& name);
  // Shows one page and hides the others.
  void setType(const Text& type);
  // Explains what the person wears in a slot.
  void ClickZB(const Text& type, const Label& l) const;
  // Fills the page "势力"; age and lifespan count from the world time.
  void set4SL_RC(int worldT);

  Ref<Object> m_oBase, m_oFT, m_oZB, m_oSL;  // the pages
  Ref<Label> m_oHp, m_oMp;                   // each with its bar in the child "BG"
  Ref<Label> m_oLianTi, m_oXiuZhen, m_oB_ZZ_L, m_oX_ZZ_L, m_oLianQiL, m_oLianDanL;
  Ref<Label> m_oWuJiL, m_oFaShuL, m_oNG1_L, m_oNG2_L;
  Ref<Label> m_oBodyAtk, m_oBodyDef, m_oMofaAtk, m_oMofaDef, m_oSpeed, m_oFT_L;
  Ref<Label> m_oWuQi, m_oKaiJia, m_oXieZi, m_oTouKui, m_oShiPin, m_oLinQi;
  Ref<Label> m_oZW, m_oLS, m_oZM, m_oTY, m_oAge, m_oShouMing;

  void onCreate() override;
  COMPONENT(CharacterState, m_oBase, m_oFT, m_oZB, m_oSL, m_oHp, m_oMp, m_oLianTi, m_oXiuZhen,
            m_oB_ZZ_L, m_oX_ZZ_L, m_oLianQiL, m_oLianDanL, m_oWuJiL, m_oFaShuL, m_oNG1_L, m_oNG2_L,
            m_oBodyAtk, m_oBodyDef, m_oMofaAtk, m_oMofaDef, m_oSpeed, m_oFT_L, m_oWuQi, m_oKaiJia,
            m_oXieZi, m_oTouKui, m_oShiPin, m_oLinQi, m_oZW, m_oLS, m_oZM, m_oTY, m_oAge,
            m_oShouMing)

 private:
  void showBase();
  void set4SL();
  // Explains a value of the page "势力".
  void showExplain(const Text& s, const Label& l) const;
  static Ref<Label> getN(const Ref<Label>& caption);

  static inline Ref<CharacterState> m_CharacterState;
  Ptr<M_PData> m_oPD;
  Dic<Text, Ref<Object>> dicGo = New;  // the pages by name
  float fullBar_ = 0;                  // width of a full bar
};

// A slot on the sheet's page "装备".
class ZB_Click : public Component {
 public:
  Text type;
  void onClick() override;
  COMPONENT(ZB_Click, type)
};
