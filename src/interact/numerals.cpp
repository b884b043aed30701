#include "interact/numerals.h"

Text numToString(int num) {
  static const char* const kOnes[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  if (num >= 0 && num < 10) return kOnes[num];
  if (num == 10) return "十";
  if (num > 10 && num < 100 && num % 10 == 0) return Text(kOnes[num / 10]) + "十";
  return "";
}
