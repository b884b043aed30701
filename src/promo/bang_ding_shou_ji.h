#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// Binds the account to a phone number, or to a QQ or app-store identity.
class BangDingShouJi : public TopWinBase {
 public:
  NEWEST(BangDingShouJi, m_sBangDing)
  // "手机", "QQ" or "Apple".
  void Init(const Text& type);
  // Asks first while a code is on its way.
  void Remove() override;

  Ref<Object> m_oShouJi, m_oYanZheng;  // the two steps for a phone: its number, the code
  Ref<Object> m_oQQ_P, m_oShouJi_P;    // the panels for an identity and for a phone
  Ref<BtnC> m_oGetYZM, m_oStartBD, m_oCheckTJ, m_oBD_QQ;
  Ref<Label> m_oExplain, m_oTitle;
  Ref<TextInput> m_oPhone, m_oTJ_ID, m_oYZM;  // number, referrer's id, code
  COMPONENT_OF(BangDingShouJi, TopWinBase, m_oShouJi, m_oYanZheng, m_oQQ_P, m_oShouJi_P, m_oGetYZM,
               m_oStartBD, m_oCheckTJ, m_oBD_QQ, m_oExplain, m_oTitle, m_oPhone, m_oTJ_ID, m_oYZM)

 private:
  void GetYZM();
  void CheckTJ();
  void StartBD();
  void BD_QQ();

  Text m_sPhone;  // where the code went
  Text m_sType;
  bool isSendYZM = false;  // a code was sent, and the phone isn't bound yet
};

BangDingShouJi* ShowBangDingWin(const Text& type);
