#pragma once
#include <cmath>
#include <ctime>

#include "core/random.h"
#include "core/small_records.h"

// The toolbox: clock time, texts for numbers, the notations of the tables, and draws. For lists and
// maps see core/list_tools.h.
namespace G_Fun {

// Seconds since 1970, as the game keeps them.
int getNowTimeInt();
int ConvertDateTimeToInt(const std::tm& localTime);
std::tm getDT_ByInt(int t);
bool isSameDay(const std::tm& dt, const std::tm& o_dt);
// Whether two moments fall on the same day here.
bool isSameDay4Int(int dt, int o_dt);
inline int getOneDaySec() { return 86400; }

// 3661 is 1小时1分钟1秒; 0 is no text.
Text getInt2TimeS(int num);
Text getInt2TimeS_One(const Text& s, int v);
// The short form: 61 is 1分1秒, 90000 is 1.0天.
Text GetTimeT(int sec);
// A whole number as it is, any other one with one (two) decimals and grouped thousands.
Text StringNumToLength1(double d, bool isNeedAdd_S = false);
Text StringNumToLength2(double d, bool isNeedAdd_S = false);
Text getNumberString(int num);
inline Text getNumPreS(double d) { return d > 0 ? "+" : ""; }
Text getSpaceStringByNum(int num);
inline Text getPD_Name(const Text& n) { return format("【{0}】", n); }

// Parsing: a text of the wrong form throws.

int String2Int(const Text& s);
// The same without an error: false, and `out` as it was, when the text is no whole number.
bool readInt(const Text& s, int& out);
float String2Float(const Text& s);
// "3~5"
Ptr<MinMaxD> getMinMaxD(const Text& s);
// "3,5"
Ptr<M_Vector2> getDianPosS(const Text& s);
List<int> List_String2Int(const List<Text>& s);
List<Text> List_Int2String(const List<int>& s);
// What stands before and after the first "_"; the whole text when there is none.
Text getAppName(const Text& s);
Text getAppID(const Text& s);
// What follows the first `_behind`; none when it isn't there.
Text getBehindString(const Text& _o, const Text& _behind);

// Keeps `now` in the range; the upper bound is tested first.
inline int getRangeInt(int min, int max, int now) {
  return now > max ? max : now < min ? min : now;
}
inline float getRangeFloat(float min, float max, float now) {
  return now > max ? max : now < min ? min : now;
}
inline double Min(double a, double b) { return a < b ? a : b; }
inline double Max(double a, double b) { return a > b ? a : b; }
inline bool DoubleIsInt(double d) { return d == std::trunc(d); }

// True in `rate` of `inV` cases.
bool getIsRandIn(int rate, int inV = 100, bool tag = false);
// "7" is 7, "3~5" is 3 or 4.
int RandS2Num(const Text& s);
// So many different numbers from _min to _max, without those of `_delList`; none when too few.
List<int> getListRangeNum(int _min, int _max, int _num, const List<int>& _delList = nullptr);
template <class T>
T getListRand(const List<T>& list) {
  return list[chance::next(0, list.count())];
}
// Takes so many random elements out of the list; none when it has fewer.
template <class T>
List<T> getListRandom(List<T>& _list, int _num) {
  if (_list.count() < _num) return nullptr;
  List<T> out = New;
  while (out.count() < _num) {
    int i = chance::next(0, _list.count());
    out.add(_list[i]);
    _list.removeAt(i);
  }
  return out;
}

void Log(const Text& _s);
// A stopwatch for profiling: logs the milliseconds since it was set.
void SetPreTime();
void PrintSubTime();

}  // namespace G_Fun
