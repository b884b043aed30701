#pragma once
#include "engine/controls.h"

class BattleStateMenu;

// The page of attribute points on a person's panel. Points are tried on a copy of the person, which
// the whole panel shows, until the server has accepted them.
class BattleStatePoints : public Component {
 public:
  void FlushJD();
  // Asks how many points go into an attribute, and adds them to the pending ones.
  void JiaDian(const Text& s);
  void JiaDian2(const Text& s, int num);
  // Asks, then sends the pending points.
  void JD_OK();
  // Takes points that the server has accepted off the pending ones.
  void SaveDic(const Dic<Text, int>& accepted);
  // Drops the pending points; in a debate, after a question, all points.
  void HuiFuJiaDian();

  Ref<Label> m_oMJ, m_oTZ, m_oLiLiang, m_oLinLi, m_oShenShi, m_oNaiLi;
  Ref<Label> m_oMaxJD, m_oUseJD, m_oPJ, m_oLianTi, m_oXiuZhen, m_oJD_ShenShi_GJ, m_oJD_ShenShi_FY;
  Ref<Button> m_oConfirm, m_oRestore;
  Dic<Text, int> dicJiaDian = New;  // attribute → pending points
  COMPONENT(BattleStatePoints, m_oMJ, m_oTZ, m_oLiLiang, m_oLinLi, m_oShenShi, m_oNaiLi, m_oMaxJD,
            m_oUseJD, m_oPJ, m_oLianTi, m_oXiuZhen, m_oJD_ShenShi_GJ, m_oJD_ShenShi_FY, m_oConfirm,
            m_oRestore)

 private:
  BattleStateMenu& panel() const;
  void JD_OK_C();
  void HuiFuJiaDian2();
  void HuiFuJiaDian4LunDao();
};
