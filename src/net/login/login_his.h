#pragma once
#include "data/manage_setting.h"
#include "engine/template.h"
#include "net/protocol/sever_info.h"
#include "ui/btn_c.h"

// The list on the start screen: the regions to choose from, or the accounts used on this device.
class LoginHis : public Component {
 public:
  NEWEST(LoginHis, m_sLoginHis)

  void init(bool chooseSever);
  // Builds the rows anew.
  void Flush();
  // Lists the closed regions, and chooses the one of that name.
  void CloseDQ();
  void CloseDQ_OK(const Text& s);

  // The region with the id `firstDQ`, then the others from the highest id down.
  static List<SeverInfo::Region> getSortDic(const SeverInfo::Regions& dic, const Text& firstDQ);
  // The number in a name like "青溪12区"; 0 when it has none.
  static int getQuName(const Text& showName);

  Ptr<Template> m_oOne;
  Ref<Object> sv;  // the rows' parent
  Ref<Object> m_oUpdate, m_oBack;
  Ref<BtnC> m_oCloseDQ;
  Ref<Label> m_oTitle;
  bool isChooseSever = false;
  COMPONENT(LoginHis, m_oOne, sv, m_oUpdate, m_oBack, m_oCloseDQ, m_oTitle)

 private:
  class LoginHisOne& addRow();
  void listRegions();
  List<Ref<Object>> listGO = New;
};

// A row of that list.
class LoginHisOne : public Component {
 public:
  void setD(const Ptr<MS::UserC>& c, int idx);
  // Also presses the row when the login chooses this region by itself.
  void setSeverD(const SeverInfo::Region& s_d, int idx);
  void Click();
  // Forgets the account, after a question.
  void Del();
  // Connects to a region.
  static void SelSD(const SeverInfo::Region& sd);

  Ref<Label> m_oName;
  Ref<BtnC> m_oCB, m_oDel;
  COMPONENT(LoginHisOne, m_oName, m_oCB, m_oDel)

 private:
  Ptr<MS::UserC> m_oC;      // the account, or …
  SeverInfo::Region m_oSD;  // … the region
};
