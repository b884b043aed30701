#pragma once
#include <atomic>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>

// A text of the game in UTF-8. It can be none, which JSON leaves out, or empty, which JSON
// writes. Copies share their characters. Lengths, positions and cuts count characters.
// None reads as an empty text everywhere.
class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(const char* s);
  Text(std::string s);
  Text(std::string_view s) : Text(std::string(s)) {}
  Text(const Text& o);
  Text(Text&& o) noexcept : rep_(o.rep_) { o.rep_ = nullptr; }
  ~Text() { drop(); }
  Text& operator=(Text o) noexcept {
    std::swap(rep_, o.rep_);
    return *this;
  }

  bool isNone() const { return !rep_; }
  // True for none, too.
  bool empty() const { return str().empty(); }
  explicit operator bool() const { return !empty(); }
  // The UTF-8 bytes; empty for none.
  const std::string& str() const;
  const char* c_str() const { return str().c_str(); }
  operator std::string_view() const { return str(); }

  int length() const;
  // `count` characters from `from` on; fewer at the end. A negative count takes all.
  Text sub(int from, int count = -1) const;
  // The character at a position, as a text.
  Text at(int index) const { return sub(index, 1); }
  // Position of the first (last) occurrence, or −1.
  int indexOf(std::string_view part, int from = 0) const;
  int lastIndexOf(std::string_view part) const;
  bool has(std::string_view part) const { return str().find(part) != std::string::npos; }
  bool startsWith(std::string_view s) const { return str().starts_with(s); }
  bool endsWith(std::string_view s) const { return str().ends_with(s); }
  // Every occurrence of `from` replaced.
  Text replace(std::string_view from, std::string_view to) const;
  // Without white space at both ends.
  Text trim() const;
  Text lower() const;

  Text& operator+=(const Text& more);
  friend Text operator+(const Text& a, const Text& b) {
    Text sum(a);
    sum += b;
    return sum;
  }

  // None and empty differ here, as they do in a saved file.
  friend bool operator==(const Text& a, const Text& b) {
    return a.rep_ == b.rep_ || (a.rep_ && b.rep_ && a.rep_->bytes == b.rep_->bytes);
  }
  friend bool operator==(const Text& a, const char* b) { return a.rep_ && a.rep_->bytes == b; }
  friend std::strong_ordering operator<=>(const Text& a, const Text& b) {
    return a.str().compare(b.str()) <=> 0;
  }

 private:
  struct Rep {
    std::atomic<int> refs;
    std::string bytes;
  };
  void drop();
  Rep* rep_ = nullptr;
};

inline Text operator+(const char* a, const Text& b) { return Text(a) + b; }
inline Text operator+(const Text& a, const char* b) { return a + Text(b); }

// A number as the shortest text that reads back to the same value: 3, 0.5, 1E+20.
Text toText(int64_t v);
Text toText(double v);
Text toText(float v);
inline Text toText(bool v) { return v ? "True" : "False"; }
template <std::integral T>
requires(!std::same_as<T, bool> && !std::same_as<T, int64_t>) Text toText(T v) {
  return toText(int64_t(v));
}

template <class T>
requires(std::is_arithmetic_v<T> && !std::same_as<T, char>) Text operator+(const Text& a, T v) {
  return a + toText(v);
}

template <>
struct std::hash<Text> {
  size_t operator()(const Text& t) const { return std::hash<std::string>()(t.str()); }
};

// One value for a place in a pattern of `format`.
struct FormatArg {
  FormatArg(const Text& t) : text(t) {}
  FormatArg(const char* s) : text(s) {}
  template <class T>
  requires std::is_arithmetic_v<T> FormatArg(T v)
      : text(toText(v)), number(double(v)), isNumber(!std::same_as<T, bool>) {}
  Text text;
  double number = 0;
  bool isNumber = false;
};

std::ostream& operator<<(std::ostream& out, const Text& text);

// Fills "{0}", "{1}" … in a pattern. A number may be given a form: "{0:N1}" one decimal and
// grouped thousands, "{0:F2}" two decimals without groups, "{0:D2}" at least two digits,
// "{0:X2}" hexadecimal. Halves round away from zero.
Text formatList(const Text& pattern, const FormatArg* args, int count);
template <class... Args>
Text format(const Text& pattern, const Args&... args) {
  const FormatArg list[] = {FormatArg(args)..., FormatArg("")};
  return formatList(pattern, list, int(sizeof...(args)));
}
