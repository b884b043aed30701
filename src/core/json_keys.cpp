/*
 * Finds a key repeated within one object by scanning the text once, with a stack of key lists that
 * are sorted and compared as each object closes.
 */
#include "core/json_keys.h"

#include <algorithm>
#include <vector>

Text G_Fun::repeatedKey(std::string_view json) {
  std::vector<std::vector<std::string_view>> open;  // the keys of each object around `i`
  for (size_t i = 0; i < json.size(); ++i) {
    if (json[i] == '{') {
      open.emplace_back();
    } else if (json[i] == '}' && !open.empty()) {
      std::ranges::sort(open.back());
      const auto twice = std::ranges::adjacent_find(open.back());
      if (twice != open.back().end()) return std::string(*twice);
      open.pop_back();
    } else if (json[i] == '"') {
      const size_t begin = i + 1;
      // A backslash also skips the character after it, so an escaped quote doesn't end the string.
      for (++i; i < json.size() && json[i] != '"'; ++i) i += json[i] == '\\';
      const size_t next = json.find_first_not_of(" \t\r\n", i + 1);
      const bool isKey = next != json.npos && json[next] == ':' && !open.empty();
      if (isKey) open.back().push_back(json.substr(begin, i - begin));
    }
  }
  return nullptr;
}
