#pragma once
#include "faction/abode/abode_win.h"

class SLM_DF_Up_Buiding_One;

// The abode's buildings by kind, to start an upgrade or to speed one up.
class SLM_DF_Up_Buiding : public AbodeWin {
 public:
  // None while it isn't open.
  NEWEST(SLM_DF_Up_Buiding, m_sSLM_DF_Up_Buiding)
  // Asks for the abode and opens the window.
  static void WS_SLM_GetDF_Info();
  void Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
  // Shows a newer record of the abode; none changes nothing.
  void SetRes(const Ptr<DB_Free4MapRes>& res);
  const DB_Free4MapRes& getRes() const { return *m_oRC->m_oRes; }

  Ref<Label> m_oResL;
  Ref<Object> m_oRows;
  Ptr<Template> m_oOne;
  COMPONENT_OF(SLM_DF_Up_Buiding, AbodeWin, m_oResL, m_oRows, m_oOne)

 private:
  Ptr<WS_SLM_GetDF_InfoRC> m_oRC;
  Dic<Text, Ref<SLM_DF_Up_Buiding_One>> dicP = New;
};

// One kind of building.
class SLM_DF_Up_Buiding_One : public Component {
 public:
  void Init(const GenerateMapOne& kind);
  // Shows the kind's summed level, and whether an upgrade runs.
  void Flush(const DB_Free4MapRes& res);

  Ref<Label> m_oName, m_oUpName;
  Ref<BtnC> m_oUp, m_oExplain;
  Ref<Sprite> m_oSp;
  COMPONENT(SLM_DF_Up_Buiding_One, m_oName, m_oUpName, m_oUp, m_oExplain, m_oSp)

 private:
  const DB_Free4MapRes& abode() const;
  void setLV(int lv);
  // The building of this kind with the lowest level.
  Ptr<MapResBuilding> getBD() const;
  // Shows the price of the next upgrade; while one runs, the ways to speed it up.
  void Up();
  void Up4CheckTime();

  Text m_sName;
  bool isUp = false;
};

void ShowSLM_DF_Up_Buiding(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
