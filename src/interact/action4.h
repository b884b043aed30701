#pragma once
#include "base/dic.h"

// The flag of the present day, "Day12": steps that name it are open on that day only.
class Action4Priority {
 public:
  static Action4Priority& GI();
  Text getDayS() const;
  void DayStart();
  // Runs before the date advances.
  void DayEnd();
  const Dic<Text, bool>& getFullCondi() const { return m_dicFullCondi; }

  Dic<Text, bool> m_dicFullCondi = New;
};

// What sparring teaches.
class Action4Win {
 public:
  static Action4Win& GI();
  // Pays for a match against that person: the more, the harder he was hit and the further he is.
  void QingJiao(const Text& s);
};
