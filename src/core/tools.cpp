#include "core/tools.h"

#include <charconv>
#include <chrono>

#include "base/log.h"

namespace {

template <class N>
bool readNumber(const Text& s, N& out) {
  const Text trimmed = s.trim();
  std::string_view digits = trimmed;
  if (digits.starts_with('+')) digits.remove_prefix(1);
  N read = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), read);
  if (error != std::errc() || end != digits.data() + digits.size()) return false;
  out = read;
  return true;
}

template <class N>
N number(const Text& s) {
  N out = 0;
  if (!readNumber(s, out)) throw GameError("\"" + s.str() + "\" is no number");
  return out;
}

// A whole value as its digits, any other one by the pattern.
Text shownNumber(double d, const char* pattern, bool plus) {
  const bool isWhole = G_Fun::DoubleIsInt(d) && std::fabs(d) < 1e18;
  const Text shown = isWhole ? toText(int64_t(d)) : format(pattern, d);
  return d > 0 && plus ? "+" + shown : shown;
}

}  // namespace

namespace G_Fun {

int ConvertDateTimeToInt(const std::tm& localTime) {
  std::tm copy = localTime;
  copy.tm_isdst = -1;
  return int(std::mktime(&copy));
}

std::tm getDT_ByInt(int t) {
  std::time_t seconds = t;
  std::tm out{};
  localtime_r(&seconds, &out);
  return out;
}

bool isSameDay(const std::tm& dt, const std::tm& o_dt) {
  return dt.tm_year == o_dt.tm_year && dt.tm_mon == o_dt.tm_mon && dt.tm_mday == o_dt.tm_mday;
}
bool isSameDay4Int(int dt, int o_dt) { return isSameDay(getDT_ByInt(dt), getDT_ByInt(o_dt)); }

Text getInt2TimeS_One(const Text& s, int v) { return v == 0 ? Text("") : toText(v) + s; }

Text getInt2TimeS(int num) {
  const int r = num % 86400;
  return getInt2TimeS_One("天", num / 86400) + getInt2TimeS_One("小时", r / 3600) +
         getInt2TimeS_One("分钟", r % 3600 / 60) + getInt2TimeS_One("秒", r % 60);
}

Text GetTimeT(int sec) {
  if (sec > 86400) return format("{0:F1}天", float(sec) / 86400);
  if (sec > 3600) return format("{0:F1}小时", float(sec) / 3600);
  if (sec > 60) return format("{0}分{1}秒", sec / 60, sec % 60);
  return format("{0}秒", sec);
}

Text StringNumToLength1(double d, bool isNeedAdd_S) {
  return shownNumber(d, "{0:N1}", isNeedAdd_S);
}

Text StringNumToLength2(double d, bool isNeedAdd_S) {
  return shownNumber(d, "{0:N2}", isNeedAdd_S);
}

Text getNumberString(int num) { return num >= 1 ? "+" + toText(num) : toText(num); }

Text getSpaceStringByNum(int num) { return std::string(size_t(std::max(num, 0)), ' '); }

int String2Int(const Text& s) { return number<int>(s); }
bool readInt(const Text& s, int& out) { return readNumber(s, out); }
float String2Float(const Text& s) { return number<float>(s); }

Ptr<MinMaxD> getMinMaxD(const Text& s) {
  List<Text> parts = split(s, "~");
  Ptr<MinMaxD> out = New;
  out->min = String2Int(parts[0]);
  out->max = String2Int(parts[1]);
  return out;
}

Ptr<M_Vector2> getDianPosS(const Text& s) {
  List<Text> parts = split(s, ",");
  return make<M_Vector2>(String2Int(parts[0]), String2Int(parts[1]));
}

List<int> List_String2Int(const List<Text>& s) {
  if (s.isNone()) return nullptr;
  List<int> out = New;
  for (const Text& t : s) out.add(String2Int(t));
  return out;
}

List<Text> List_Int2String(const List<int>& s) {
  if (s.isNone()) return nullptr;
  List<Text> out = New;
  for (int v : s) out.add(toText(v));
  return out;
}

Text getAppName(const Text& s) {
  int i = s.indexOf("_");
  return i < 0 ? s : s.sub(0, i);
}

Text getAppID(const Text& s) {
  int i = s.indexOf("_");
  return i < 0 ? s : s.sub(i + 1);
}

Text getBehindString(const Text& _o, const Text& _behind) {
  int i = _o.indexOf(_behind);
  return i < 0 ? Text() : _o.sub(i + _behind.length());
}

bool getIsRandIn(int rate, int inV, bool tag) {
  if (inV < 0) throw GameError("a draw from less than nothing");
  int r = chance::next(1, inV + 1);
  if (tag) logInfo("getIsRandIn " + std::to_string(r));
  return rate >= r;
}

int RandS2Num(const Text& s) {
  int whole = 0;
  if (readNumber(s, whole)) return whole;
  List<Text> parts = split(s, "~");
  return chance::next(String2Int(parts[0]), String2Int(parts.count() > 1 ? parts[1] : Text()));
}

List<int> getListRangeNum(int _min, int _max, int _num, const List<int>& _delList) {
  List<int> candidates = New;
  for (int i = _min; i <= _max; ++i) {
    if (!_delList.has(i)) candidates.add(i);
  }
  return getListRandom(candidates, _num);
}

void Log(const Text& _s) { logInfo(_s); }

static std::atomic<std::chrono::steady_clock::time_point> tmp_beforDT;

void SetPreTime() { tmp_beforDT = std::chrono::steady_clock::now(); }

void PrintSubTime() {
  const auto spent = std::chrono::steady_clock::now() - tmp_beforDT.load();
  const auto ms = std::chrono::duration_cast<std::chrono::milliseconds>(spent).count();
  logInfo(format("DateTime总共花费{0}  ms\n", int(ms)));
}

}  // namespace G_Fun
