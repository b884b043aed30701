#pragma once
#include "engine/widget.h"
#include "ui/btn_c.h"

// The clock of the top bar: the date, and in the online world how far the day has come.
class StateTime : public Component {
 public:
  // None before the main screen has started.
  static Ref<StateTime> GI() { return m_sStateTime; }
  static inline Ref<StateTime> m_sStateTime;

  // 1: the day runs by itself and ends when its bar is full. Anything else: it stands still.
  void SetType(int type);
  // Shows the date and the element that the day favours.
  void FlushL();
  // Puts the running day at a part of it, 0 to 1.
  void SetNowTime(float part);

  Ref<Label> m_oYearL, m_oFengShuiL;
  Ref<Sprite> m_oTimeJingDuS;
  Ref<Object> m_oP;               // holds the year and the bar
  float m_fAdd = 0.00013888889f;  // what passes of a day in a sixtieth of a second
  bool isUpdate = false;

  void onStart() override;
  void onUpdate() override;
  COMPONENT(StateTime, m_oFengShuiL, m_oP)
};

// The status button at the left of the top bar: it opens and closes the status panel. Windows may
// put a button of their own in its place, and another one in place of what stands at the right.
class StateTopClick : public Component {
 public:
  static Ref<StateTopClick> GI() { return m_sStateTopClick; }
  static inline Ref<StateTopClick> m_sStateTopClick;

  void ChangeTopTextClick(const Text& s, std::function<void()> a);
  void HideChangeTopClick();
  // Without an action it only shows a text.
  void ChangeRightTopTextClick(const Text& s, std::function<void()> a, int font_size, int spaceY);
  void HideRightChangeTopClick(bool isShow);
  // Lets the button pulse, and ends that.
  void ShowAni();
  void RemoveAni();

  Ref<Object> m_oRightGo;
  Ref<BtnC> m_oChangeCB, m_oRightCB;

  void onStart() override;
  void onClick() override;
  COMPONENT(StateTopClick)
};

// Shows either the clock or, inside a trial or a dungeon, the way out.
class StateTopMa : public Component {
 public:
  static Ref<StateTopMa> GI() { return m_sStateTopMa; }
  static inline Ref<StateTopMa> m_sStateTopMa;
  void Show(bool isTime);
  Ref<Object> m_oTimeL, m_oLeaveL;
  void onStart() override;
  COMPONENT(StateTopMa, m_oTimeL, m_oLeaveL)
};

// Who the player is and what he has, in the top bar: it follows every change at once.
class PlayerBar : public Component {
 public:
  Ref<Sprite> seal;
  Ref<Label> name, realm, money;
  Ref<Label> wounds;               // his health, while he is hurt
  List<Ref<Sprite>> points = New;  // one dot for each action point of a day, and for a few more
  Ref<Label> manyPoints;           // when there are more than dots
  void onUpdate() override;
  COMPONENT(PlayerBar, seal, name, realm, money, wounds, points, manyPoints)

 private:
  struct Shown {
    Text name;
    int body = 0, spirit = 0, health = 0, fullHealth = 0, points = 0;
    double money = 0;
    int period = 0;             // it names the money
    bool isDescendant = false;  // he bears his ancestor's name
    bool operator==(const Shown&) const = default;
  };
  // Shows both realms, and announces a newly reached one.
  void showRealms(const Shown& before);
  void showPoints(int count);
  void showMoney();
  void showWounds();
  Shown shown_;
};
