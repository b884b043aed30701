#pragma once
#include "engine/controls.h"
#include "ui/btn_c.h"
#include "ui/widgets/row_list.h"

class M_PData;

// The page of the five elements on a person's panel: his stage in each, and the conversion of
// experience into the pool that pays for them.
class BattleStateElements : public Component {
 public:
  void FlushWH();

  Ref<Label> m_oWH_LianTi, m_oWH_XiuZhen, m_oWX_Exp;
  Ref<RowList> m_oWH_SV;
  Ref<TextInput> m_oWH_BodyIn, m_oWH_XiuZhenIn;
  Ref<BtnC> m_oWH_BodyC, m_oWH_XiuZhenC;

  void onStart() override;
  COMPONENT(BattleStateElements, m_oWH_LianTi, m_oWH_XiuZhen, m_oWX_Exp, m_oWH_SV, m_oWH_BodyIn,
            m_oWH_XiuZhenIn, m_oWH_BodyC, m_oWH_XiuZhenC)

 private:
  // Asks whether to convert the typed amount of body (`isB`) or cultivation experience.
  void askToConvert(bool isB, const Text& typed);
};

// One element of a person, with the button that raises it.
class WH_One : public Component {
 public:
  void init(const Text& element, const Ptr<M_PData>& pd);
  // Explains the element.
  void NameCB();

  Ref<Label> m_oName, m_oExp, m_oDengJie, m_oShuoMing, m_oZZ;
  Ref<Sprite> m_oGTH;
  Ref<BtnC> upC, nameC;
  COMPONENT(WH_One, m_oName, m_oExp, m_oDengJie, m_oShuoMing, m_oZZ, m_oGTH, upC, nameC)
};
