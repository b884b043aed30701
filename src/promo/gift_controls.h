#pragma once
// The controls on the panels of the gift centre.
#include "engine/controls.h"
#include "ui/nc_parent.h"

// Whether a typed text is this week's redeem code. Where no code is configured, nothing is.
bool isWeeklyCode(const Text& typed);

// Signs in for the day. The server's pushes show the gift.
class QianDaoC : public NC_Parent {
 public:
  void onClick() override;
  COMPONENT(QianDaoC)
};

// The gift for a video (天降), with a short cooldown after each.
class TianJiangC : public NC_Parent {
 public:
  Ref<Label> m_oTimeL;
  int w_t = 3;  // the cooldown in seconds

  void onCreate() override;
  void onClick() override;
  COMPONENT(TianJiangC, m_oTimeL, w_t)

 private:
  void Flush();
  void UpdateDT();
  int nowDT = 0;  // what is left of it
};

// The gift for joining the players' group, which publishes the weekly code.
class GiftJoinQ_Qun : public Component {
 public:
  Ref<TextInput> m_oInput;
  void onClick() override;
  COMPONENT(GiftJoinQ_Qun, m_oInput)
};

// The gift for naming the player who recommended the game.
class GiftTuiJianClick : public Component {
 public:
  Ref<TextInput> m_oInput;
  void onClick() override;
  COMPONENT(GiftTuiJianClick, m_oInput)
};

// The gift for a share, once on a device.
class HaoPingClick : public Component {
 public:
  // A share has been completed.
  static void FengXiangEnd4Android(const Text& tag);
  void FlushName() { m_uName->setText("分享"); }

  Ref<Label> m_uName;
  void onCreate() override { FlushName(); }
  void onClick() override;
  COMPONENT(HaoPingClick, m_uName)
};

// A button of the invite codes: it explains them ("说明"), redeems another's ("确认"), or shows the
// player's own.
class TiYanC : public NC_Parent {
 public:
  // Handle the JSON of replies to 3151, 3152 and 1011, which the game never requests.
  void WS_UI_FengXiang(const Text& json);
  static void WS_UI_YaoQing(const Text& json);
  static void WS_FreeFS_TiYan(const Text& json);

  Text c_tag;
  Ref<TextInput> m_oInput;
  Text yqm;  // the player's code, as 3151 has told it
  void onClick() override;
  COMPONENT(TiYanC, c_tag, m_oInput)

 private:
  void askToRedeem();
};
