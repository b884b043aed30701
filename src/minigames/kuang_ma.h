#pragma once
#include "minigames/rules/mining.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

class KuangOne;

// The mine: ores come up one by one on a grid, and a well-timed second tap collects one.
class KuangMa : public TopWinTitleWin {
 public:
  NEWEST(KuangMa, m_sKuangMa)

  void init();
  // Starts a run.
  void ClickStart();
  // Online: asks how many runs the server shall dig for the player.
  void Auto();
  void ShuoMing();
  // Closes the window; a run under way pays nothing.
  void Remove() override;
  // Counts a collected ore.
  void AddOne(const Text& s);
  void RemoveKuang(KuangOne* o);

  Ptr<Template> m_oKuangOne;
  Ref<BtnC> m_oShuoMingC;
  Ref<Label> m_oNumL;
  List<Ref<Label>> m_listCountL;  // one for each kind in the order of KuangE, then the gems' one
  Ref<Object> m_oDownP, m_oClickStart, m_oAutoC;
  COMPONENT_OF(KuangMa, TopWinTitleWin, m_oKuangOne, m_oShuoMingC, m_oNumL, m_listCountL, m_oDownP,
               m_oClickStart, m_oAutoC)

 private:
  void begin(const Dic<Text, int>& run);
  void CreateOne();
  // Reports the run, as soon as no ore can be collected any more.
  void end();
  void showPlaying(bool isPlaying);
  void showPlayer();
  void showCounts();

  List<Ref<KuangOne>> koList = New;  // the ores on the screen
  List<KuangE> listE = New;          // those still to come
  Dic<Text, int> m_dicNumL = New;    // those collected, by kind
};

// One ore on the grid.
class KuangOne : public Component {
 public:
  void Init(const Text& kind, int slot);
  void onClick() override;

  Text ksName;
  int idx = 0;  // its slot
  bool isCanClick = false, isClick = false;
  Ref<Sprite> m_oSp;
  COMPONENT(KuangOne, m_oSp)

 private:
  void Show();
  // The ring was hit.
  void Click();
  // It sinks back: not tapped in time, or missed.
  void end();
  void Remove();
};

KuangMa* ShowWK_Win();
