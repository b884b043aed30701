#include "base/list.h"

List<Text> split(const Text& text, std::string_view separator) {
  List<Text> out = New;
  const std::string& s = text.str();
  size_t i = 0;
  for (size_t hit; !separator.empty() && (hit = s.find(separator, i)) != s.npos;
       i = hit + separator.size()) {
    out.add(s.substr(i, hit - i));
  }
  out.add(s.substr(i));
  return out;
}

Text join(const List<Text>& parts, std::string_view separator) {
  std::string out;
  bool first = true;
  for (const Text& part : parts) {
    if (!first) out += separator;
    first = false;
    out += part.str();
  }
  return out;
}
