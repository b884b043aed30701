#include "base/text.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <ostream>

#include "base/number.h"

namespace {

const std::string& noBytes() {
  static const std::string* none = new std::string;
  return *none;
}

bool startsCharacter(char c) { return (static_cast<unsigned char>(c) & 0xC0) != 0x80; }

// Byte position of a character position; the end of the text when it is beyond.
size_t byteAt(const std::string& s, size_t from, int characters) {
  size_t i = from;
  while (i < s.size() && characters > 0) {
    ++i;
    while (i < s.size() && !startsCharacter(s[i])) ++i;
    --characters;
  }
  return i;
}

int countCharacters(std::string_view s) {
  int n = 0;
  for (char c : s) n += startsCharacter(c);
  return n;
}

std::string grouped(std::string digits) {
  size_t end = digits.find('.');
  if (end == digits.npos) end = digits.size();
  size_t begin = digits[0] == '-' ? 1 : 0;
  for (size_t i = end; i > begin + 3;) {
    i -= 3;
    digits.insert(i, ",");
  }
  return digits;
}

// A number with so many decimals, rounded on the digits that it shows, halves away from zero: 1.005
// becomes 1.01, though the nearest binary number lies a little below it.
std::string withDecimals(const FormatArg& arg, int decimals) {
  const std::string& shown = arg.text.str();
  const size_t point = shown.find('.');
  const bool isHalf =
      point != shown.npos && shown.back() == '5' && shown.size() == point + 2 + size_t(decimals);
  const double nudge = isHalf ? std::copysign(std::pow(10.0, -decimals - 1), arg.number) : 0;
  char out[400];
  std::snprintf(out, sizeof out, "%.*f", decimals, arg.number + nudge);
  const std::string text = out;
  const bool isMinusZero = text[0] == '-' && text.find_first_of("123456789") == text.npos;
  return isMinusZero ? text.substr(1) : text;
}

std::string withForm(const FormatArg& arg, std::string_view form) {
  if (form.empty() || !arg.isNumber) return arg.text.str();
  int digits = form.size() > 1 ? std::atoi(std::string(form.substr(1)).c_str()) : -1;
  char out[400];
  switch (form[0]) {
    case 'N':
    case 'F': {
      std::string fixed = withDecimals(arg, digits < 0 ? 2 : digits);
      return form[0] == 'N' ? grouped(fixed) : fixed;
    }
    case 'D':
      std::snprintf(out, sizeof out, "%0*lld", digits < 0 ? 1 : digits,
                    static_cast<long long>(toInt64(arg.number)));
      return out;
    case 'X':
      std::snprintf(out, sizeof out, "%0*llX", digits < 0 ? 1 : digits,
                    static_cast<unsigned long long>(toInt64(arg.number)));
      return out;
    default: return arg.text.str();
  }
}

template <class T>
Text shortest(T v) {
  if (std::isnan(v)) return "NaN";
  if (std::isinf(v)) return v > 0 ? "Infinity" : "-Infinity";
  char out[64];
  double size = std::fabs(double(v));
  bool plain = size == 0 || (size >= 1e-5 && size < 1e15);
  auto end = std::to_chars(out, out + sizeof out, v,
                           plain ? std::chars_format::fixed : std::chars_format::scientific);
  std::string s(out, end.ptr);
  for (char& c : s) {
    if (c == 'e') c = 'E';
  }
  return s == "-0" ? Text("0") : Text(s);
}

}  // namespace

Text::Text(const char* s) : rep_(s ? new Rep{1, s} : nullptr) {}
Text::Text(std::string s) : rep_(new Rep{1, std::move(s)}) {}
Text::Text(const Text& o) : rep_(o.rep_) {
  if (rep_) rep_->refs.fetch_add(1, std::memory_order_relaxed);
}

void Text::drop() {
  if (rep_ && rep_->refs.fetch_sub(1, std::memory_order_acq_rel) == 1) delete rep_;
}

const std::string& Text::str() const { return rep_ ? rep_->bytes : noBytes(); }

int Text::length() const { return countCharacters(str()); }

Text Text::sub(int from, int count) const {
  const std::string& s = str();
  size_t begin = byteAt(s, 0, from);
  size_t end = count < 0 ? s.size() : byteAt(s, begin, count);
  return s.substr(begin, end - begin);
}

int Text::indexOf(std::string_view part, int from) const {
  const std::string& s = str();
  size_t i = s.find(part, byteAt(s, 0, from));
  return i == s.npos ? -1 : countCharacters(std::string_view(s).substr(0, i));
}

int Text::lastIndexOf(std::string_view part) const {
  const std::string& s = str();
  size_t i = s.rfind(part);
  return i == s.npos ? -1 : countCharacters(std::string_view(s).substr(0, i));
}

Text Text::replace(std::string_view from, std::string_view to) const {
  if (from.empty() || !has(from)) return *this;
  std::string out;
  const std::string& s = str();
  size_t i = 0;
  for (size_t hit; (hit = s.find(from, i)) != s.npos; i = hit + from.size()) {
    out.append(s, i, hit - i).append(to);
  }
  return out.append(s, i);
}

Text Text::trim() const {
  const std::string& s = str();
  size_t a = s.find_first_not_of(" \t\r\n"), b = s.find_last_not_of(" \t\r\n");
  return a == s.npos ? Text("") : Text(s.substr(a, b - a + 1));
}

Text Text::lower() const {
  std::string s = str();
  for (char& c : s) {
    if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
  }
  return s;
}

Text& Text::operator+=(const Text& more) {
  if (!rep_ || rep_->refs.load() != 1) {
    std::string joined;
    joined.reserve(str().size() + more.str().size());
    joined = str();
    joined += more.str();
    return *this = Text(std::move(joined));
  }
  rep_->bytes += more.str();
  return *this;
}

Text toText(int64_t v) { return std::to_string(v); }
Text toText(double v) { return shortest(v); }
Text toText(float v) { return shortest(v); }

Text formatList(const Text& pattern, const FormatArg* args, int count) {
  const std::string& p = pattern.str();
  std::string out;
  for (size_t i = 0; i < p.size(); ++i) {
    size_t close = p[i] == '{' ? p.find('}', i) : p.npos;
    if (close == p.npos || i + 1 >= p.size() || p[i + 1] < '0' || p[i + 1] > '9') {
      out += p[i];
      continue;
    }
    std::string_view place = std::string_view(p).substr(i + 1, close - i - 1);
    size_t colon = place.find(':');
    int index = std::atoi(std::string(place.substr(0, colon)).c_str());
    if (index < count) {
      out += withForm(args[index], colon == place.npos ? "" : place.substr(colon + 1));
    }
    i = close;
  }
  return out;
}

std::ostream& operator<<(std::ostream& out, const Text& text) { return out << text.str(); }
