#include "base/error.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <cstdlib>
#include <cstring>

GameError::GameError(const std::string& what) : std::runtime_error(what) {
  depth_ = backtrace(calls_, kDepth);
}

std::string GameError::place() const {
  std::string out;
  char** names = backtrace_symbols(calls_, depth_);
  if (!names) return out;
  for (int i = 1; i < depth_; ++i) {
    // "file(mangled+0x1f) [0x…]"
    char* open = std::strchr(names[i], '(');
    char* plus = open ? std::strchr(open, '+') : nullptr;
    if (!plus || plus == open + 1) continue;
    std::string symbol(open + 1, plus);
    int status = 1;
    char* plain = abi::__cxa_demangle(symbol.c_str(), nullptr, nullptr, &status);
    std::string name = status == 0 ? plain : symbol;
    std::free(plain);
    if (name.find("throwNone") != name.npos || name.find("throwIndex") != name.npos) continue;
    out += "  at " + name.substr(0, 160) + "\n";
  }
  std::free(names);
  return out;
}

void throwNone(const char* type) {
  int status = 1;
  char* plain = abi::__cxa_demangle(type, nullptr, nullptr, &status);
  std::string name = status == 0 ? plain : type;
  std::free(plain);
  throw GameError("reading a member of none (" + name + ")");
}

void throwIndex(long long index, long long count) {
  throw GameError("index " + std::to_string(index) + " of " + std::to_string(count));
}
