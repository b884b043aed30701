#pragma once
#include "faction/abode/abode_win.h"

class SLM_DF_FP_RenKou_One;

// Assigns the abode's people (分配人口) and subordinates to its buildings. The people are moved in
// the window's own copy of the abode, which is sent when it closes; a subordinate's post is sent at
// once.
class SLM_DF_FP_RenKou : public AbodeWin {
 public:
  // Asks for the abode and opens the window.
  static void WS_SLM_GetDF_Info();
  void Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
  const DB_Free4MapRes& getRes() const { return *m_oRC->m_oRes; }

  // Moves a building's workers up or down to the next full hundred.
  void AddNum(const Text& n, bool isAdd);
  // Lists the subordinates who could be posted to a building.
  void FeiPeiPD(const Text& n);
  void Back() override;

  Ref<Label> m_oPopL;
  Ref<Object> m_oRows;
  Ptr<Template> m_oOne;
  COMPONENT_OF(SLM_DF_FP_RenKou, AbodeWin, m_oPopL, m_oRows, m_oOne)

 private:
  Dic<Text, int> caps() const;
  void FlushNum();
  void SetNum(const Text& n, int v);
  void OK();
  void SelFeiPei(const Text& person, const Text& building);
  void sendPost(const Text& person, const Text& building);

  Ptr<WS_SLM_GetDF_InfoRC> m_oRC;
  bool isChange = false;
  Dic<Text, Ref<SLM_DF_FP_RenKou_One>> dicP = New;
};

// One kind of building that needs workers.
class SLM_DF_FP_RenKou_One : public Component {
 public:
  void Init(SLM_DF_FP_RenKou& window, const GenerateMapOne& kind);
  void SetNum(const Text& s) { m_oNumL->setText(s); }

  Ref<Label> m_oName, m_oNumL;
  Ref<BtnC> m_oUp, m_oAdd, m_oSub, m_oExplain, m_oFeiPeiPD;
  Ref<Sprite> m_oSp;
  COMPONENT(SLM_DF_FP_RenKou_One, m_oName, m_oNumL, m_oUp, m_oAdd, m_oSub, m_oExplain, m_oFeiPeiPD,
            m_oSp)
};

void ShowSLM_DF_FP_RenKou(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
