#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_FR_GetListRC;
struct WS_FR_GetListRC_One;

// The player's masters, pupils and friends, a page at a time.
class FriendMa : public TopWinTitleWin {
 public:
  NEWEST(FriendMa, m_oFriendMa)

  void OnStart(const WS_FR_GetListRC& rc);
  void Flush(const WS_FR_GetListRC& rc);
  void Pre();
  void Next();
  int getPage() const { return m_uPageNow; }

  Ref<Object> m_oNone;  // shown on an empty page
  Ref<BtnC> m_oPreC, m_oNextC;
  COMPONENT_OF(FriendMa, TopWinTitleWin, m_oNone, m_oPreC, m_oNextC)
};

// One row of that list.
class FriendOne : public Component {
 public:
  // `idx` counts the rows of the page from 0.
  void SetD(const WS_FR_GetListRC_One& one, int idx);
  // Opens the private chat.
  void Msg();
  // Asks whether to break off (断交), and does.
  void D();

  Ref<Label> m_oName, m_oTimeL, m_oRelationL, m_oUnRead;
  Ref<BtnC> m_oDuanJiao, m_oMsg;
  COMPONENT(FriendOne, m_oName, m_oTimeL, m_oRelationL, m_oUnRead, m_oDuanJiao, m_oMsg)

 private:
  Text m_sName;
  int id = 0;
};

// Refreshes the open list, or opens it.
void ShowFriendWin(const WS_FR_GetListRC& rc);
