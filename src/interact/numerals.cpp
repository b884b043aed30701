#include "interact/numerals.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "persons/manage_person.h"

Text numToString(int num) {
  static const char* const kOnes[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  if (num >= 0 && num < 10) return kOnes[num];
  if (num == 10) return "十";
  if (num > 10 && num < 100 && num % 10 == 0) return Text(kOnes[num / 10]) + "十";
  return "";
}

int ageToNumF(const Text& s) {
  for (int num = 0; num < 100; num += num < 10 ? 1 : 10) {
    if (numToString(num) == s) return num;
  }
  logError("no age: " + s.str());
  return 0;
}

Text ageNumToS(int num) {
  if (num >= 500) return "至少五百";
  if (num >= 100) return "约" + numToString(num / 100) + "百多";
  if (num >= 10) return "约" + numToString(num / 10 * 10) + "多";
  if (num == 0) return "不满一";
  return num > 0 ? "约" + numToString(num) : Text("");
}

Text getCharacterAge(const Text& n, int num) {
  const int year = TimeManage::GI().getTimeD()->m_uY;
  const ManageSave& saves = *ManageSave::GI();
  int a = year;
  // Companions and children who joined later count from their birth.
  for (const PD_SD_E e : {PD_SD_E::PD_Son, PD_SD_E::PD_Wife}) {
    for (const Ptr<PD_SD>& one : saves.getPDByE(e, true)) {
      if (one->n == n) a += one->getNowAge(Manage::m_uSeverStartT, year) - year;
    }
  }
  if (!Manage::isStory() && n == Manage::m_sNickName) {
    a -= TimeManage::getTimeD_ByIntNum(saves.SD->m_oBirthT - Manage::m_uSeverStartT)->m_uY;
  }
  return ageNumToS(a + num);
}
