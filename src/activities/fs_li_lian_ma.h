#pragma once
#include "activities/trial_popup.h"
#include "ui/btn_c.h"

struct FuBenOne_D;

// A row of the list of trials.
class FS_LiLianOne : public Component {
 public:
  // A city has no sweep; `hasPage` gives it the button that opens its own page.
  void SetD(const Text& name, const Text& realm, bool isCity, bool hasPage);
  // Shows the button of the mode "进入" or "详情".
  void setType(const Text& type);

  Ref<Label> m_oNameL, m_oJinJieL, m_oCostL;
  Ref<BtnC> m_oC, m_oZB_C, m_oSD_C, m_oXQ_C;  // enter, the city's page, sweep, details
  Ref<Sprite> m_oTile;
  COMPONENT(FS_LiLianOne, m_oTile, m_oNameL, m_oJinJieL, m_oCostL, m_oC, m_oZB_C, m_oSD_C, m_oXQ_C)
};

// The list of trials. A page is one of the three worlds or a city in it; in the view of the five
// elements it is a realm. Page and mode are kept in the settings.
class FS_LiLianMa : public TrialListWin {
 public:
  // None while it is closed.
  NEWEST(FS_LiLianMa, open_)

  // `freeSweeps` are those left today.
  void init(int freeSweeps, bool isWH);
  // Shows a world or a realm; and a city, from which `Back` leads to its world.
  void SelP(const Text& page);
  void setP(const Text& page);
  void Back() override;
  void ChangeType();
  // Fetches the free sweeps anew.
  void onNewDay();

  Ref<Object> m_oElementsNote;  // stands in the place of the sweeps and the mode
  Ref<BtnC> m_oType;
  Ref<Object> m_oTabs;  // the parent of the buttons of worlds or realms
  Ptr<Template> m_oTab;
  COMPONENT_OF(FS_LiLianMa, TrialListWin, m_oElementsNote, m_oType, m_oTabs, m_oTab)

 private:
  void addTabs(const List<Text>& pages);
  void Flush();
  void fillRow(FS_LiLianOne& row, const Ptr<FuBenOne_D>& trial);
  void flushType();
  void askToSweep(const FuBenOne_D& trial);
  void sweep(const Text& id, int times);

  Text nowP = "人界", nowJieS = "人界";  // the page shown, and the world that it lies in
  Text type = "进入";
  bool m_bIsWH = false;
  int sdNum = 0;
  List<Ref<Object>> tabs_ = New;
};

void ShowFS_LiLianWin(int freeSweeps, bool isWH);
