#include "core/deployment.h"

#include <cstdlib>
#include <mutex>

#include "base/files.h"
#include "base/platform.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"

namespace {

struct Values {
  std::mutex lock;
  Dic<Text, Text> map;
};

Values& values() {
  static Values* all = [] {
    auto* v = new Values;
    Text path = platform::assetsFolder() + "/deployment.json";
    std::string bytes;
    if (!readWholeFile(path, bytes)) return v;
    try {
      v->map = G_Fun::getObFromJosn<Dic<Text, Text>>(bytes, path);
    } catch (...) {
      logCaught("deployment configuration");
    }
    return v;
  }();
  return *all;
}

}  // namespace

Text deployment(std::string_view key) {
  std::string name = "LUMVAEL_";
  for (char c : key) name += c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
  if (const char* value = std::getenv(name.c_str())) return value;
  Values& v = values();
  std::lock_guard guard(v.lock);
  Text found = v.map.get(key);
  return found.isNone() ? Text("") : found;
}

int deployedVersion() {
  std::string text;
  readWholeFile(platform::assetsFolder() + "/version.txt", text);
  return G_Fun::String2Int(text);
}

void setDeployment(std::string_view key, const Text& value) {
  Values& v = values();
  std::lock_guard guard(v.lock);
  v.map.set(key, value);
}
