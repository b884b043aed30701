#include "core/time_manage.h"

#include "core/session.h"

TimeManage& TimeManage::GI() {
  static auto* m_sTimeManage = new TimeManage;
  return *m_sTimeManage;
}

void TimeManage::Start() {
  if (m_oD->m_uM == -1) {
    m_oD->m_uM = 1;
    m_oD->m_uD = 1;
  }
  showDate();
}

void TimeManage::SetTime4Free(int startTime, int now) {
  const int64_t age = std::max<int64_t>(0, int64_t(now) - startTime);
  m_oD = NumToTD(int(age / kSecondsPerGameDay) + 1);
  showDayPart(float(age % kSecondsPerGameDay) / kSecondsPerGameDay);
  showDate();
}

void TimeManage::DayEnd4Free() {
  AddDay(true, 1);
  showDate();
}

void TimeManage::SetTime(int y, int m, int d) {
  m_oD->m_uM = m;
  m_oD->m_uD = d;
  m_oD->m_uY = y == -1 ? 1 : y;
}

// The first thirty days of a story pass one by one, then every day end takes a month.
void TimeManage::AddDay(bool isFree, int addNum) {
  if (isFree) {
    m_oD->m_uD += addNum;
  } else if (m_oD->getNum() >= 31) {
    ++m_oD->m_uM;
  } else {
    ++m_oD->m_uD;
  }
  if (m_oD->m_uD == 31) {
    m_oD->m_uD = 1;
    ++m_oD->m_uM;
  }
  if (m_oD->m_uM == 13) {
    m_oD->m_uM = 1;
    ++m_oD->m_uY;
  }
}

int TimeManage::getTimeVerion() const {
  const int day = m_oD->getNum();
  return day > 901 ? 3 : day < 32 ? 1 : 2;
}

Text TimeManage::getNextRoundS() const {
  return getTimeVerion() == 2 ? "新的一月已经开始。" : "新的一天已经开始。";
}

Text TimeManage::getTimeS() const {
  if (!Session::isStory() || m_oD->getNum() < 32) {
    return format("{0}月{1}日", m_oD->m_uM, m_oD->m_uD);
  }
  return format("{0}年{1}月", m_oD->m_uY, m_oD->m_uM);
}

VerUI_Ma& VerUI_Ma::GI() {
  static auto* m_sVerUI_Ma = new VerUI_Ma;
  return *m_sVerUI_Ma;
}

namespace {
bool isCopper() { return TimeManage::GI().getTimeVerion() == 1; }
}  // namespace

Text VerUI_Ma::getMoneyS(int64_t n) const {
  return isCopper() ? toText(n) + "铜钱" : toText(n / 1000) + "银两";
}
Text VerUI_Ma::getExactMoneyS(int64_t n) const {
  return n % 1000 == 0 ? getMoneyS(n) : toText(n) + "铜钱";
}
Text VerUI_Ma::getPD_PreTongQianS() const { return isCopper() ? "铜钱" : "银两"; }
Text VerUI_Ma::getPD_TongQianS(double money) const {
  return isCopper() ? toText(money) : toText(toInt(money / 1000.0));
}
