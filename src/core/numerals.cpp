#include "core/numerals.h"

#include "base/log.h"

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
