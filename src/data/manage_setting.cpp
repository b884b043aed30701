#include "data/manage_setting.h"

#include <ctime>

#include "base/files.h"
#include "base/platform.h"
#include "base/type_of.h"
#include "core/cipher.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/tools.h"

namespace MS {

namespace {

bool isPassword(const Text& key) { return key.startsWith("user_His_") || key.startsWith("pwd_"); }
bool isAccount(const Text& key) { return isPassword(key) || key.startsWith("user_"); }

// The key that only this device has.
const std::string& deviceKey() {
  static const std::string key = [] {
    std::string bytes;
    Text kept = platform::storedSecret("settings");
    if (cipher::fromBase64(kept, bytes) && bytes.size() == 32) return bytes;
    bytes = cipher::randomBytes(32);
    platform::storeSecret("settings", cipher::base64(bytes));
    return bytes;
  }();
  return key;
}

Text shown(const Text& key, const Text& value) {
  if (!isPassword(key)) return value;
  Text plain;
  return cipher::unseal(deviceKey(), value, plain) ? plain : Text("");
}
Text kept(const Text& key, const Text& value) {
  return isPassword(key) ? cipher::seal(deviceKey(), value) : value;
}

Text pathOf(const Text& file) { return platform::dataFolder() + "/save/" + file + ".data"; }

void write(const Text& file, const Dic<Text, Text>& map) {
  try {
    writeWholeFile(pathOf(file), G_Fun::getObToJosn(map), {.inBackground = true});
  } catch (...) {
    logCaught("settings not written");  // the next change writes everything again
  }
}

// Seals the passwords that an older file holds in the clear; says whether there were any.
bool sealAll(Dic<Text, Text>& map) {
  bool found = false;
  for (auto& [key, value] : map) {
    if (!isPassword(key) || cipher::isSealed(value)) continue;
    value = kept(key, value);
    found = true;
  }
  return found;
}

struct ErrorTime : Record {
  int day = 0, t = 0;
  FIELDS(ErrorTime, day, t)
};

}  // namespace

ManageSetting& ManageSetting::GI() {
  static auto* m_sManageSetting = new ManageSetting;
  return *m_sManageSetting;
}

ManageSetting& ManageSetting::Start() {
  static const bool once = (GI().init(), true);
  (void)once;
  return GI();
}

Dic<Text, Text> ManageSetting::read(const Text& file) {
  if (!fileExists(pathOf(file))) return New;
  try {
    std::string bytes;
    if (!readWholeFile(pathOf(file), bytes)) throw GameError("can't open " + pathOf(file).str());
    auto map = G_Fun::getObFromJosn<Dic<Text, Text>>(bytes, file);
    if (!map.isNone()) return map;
  } catch (...) {
    logCaught("settings can't be read");
    reportDamagedFile(pathOf(file));
  }
  return New;
}

void ManageSetting::init() {
  dicSetting = read("Setting");
  dicUserNameSetting = read("SettingUser");
  bool moved = false;
  for (const auto& [key, value] : dicSetting.copy()) {
    if (!isAccount(key) || !dicUserNameSetting.tryAdd(key, value)) continue;
    dicSetting.remove(key);
    moved = true;
  }
  if (sealAll(dicUserNameSetting) || moved) FlushSave4User();
  if (sealAll(dicSetting) || moved) FlushSave();
  Reset();
}

Text ManageSetting::GetString(const Text& k, bool isUser) const {
  const Text* v = (isUser ? dicUserNameSetting : dicSetting).find(k);
  return v ? shown(k, *v) : Text("");
}

void ManageSetting::SetString(const Text& k, const Text& v) {
  if (k.empty() || v.empty()) return;
  dicSetting.set(k, kept(k, v));
  FlushSave();
}

void ManageSetting::SetString4User(const Text& k, const Text& v) {
  if (k.empty() || v.empty()) return;
  dicUserNameSetting.set(k, kept(k, v));
  FlushSave4User();
}

int ManageSetting::GetInt(const Text& k) const {
  int v = 0;
  G_Fun::readInt(GetString(k), v);
  return v;
}

void ManageSetting::SetInt(const Text& k, int v) { SetString(k, toText(v)); }

void ManageSetting::setSetting(const Dic<Text, Text>& dic) {
  logInfo("Re_Setting");
  dicSetting = dic;
}

void ManageSetting::DeleteKey(const Text& key) {
  dicSetting.remove(key);
  FlushSave();
}

List<Ptr<UserC>> ManageSetting::getUserHis() const {
  List<Ptr<UserC>> out = New;
  for (const auto& [key, value] : dicUserNameSetting) {
    if (!key.has("user_His_")) continue;
    Ptr<UserC> user = New;
    user->name = key.replace("user_His_", "");
    user->pwd = shown(key, value);
    out.add(user);
  }
  return out;
}

void ManageSetting::DelUser(const Text& s) {
  for (const Text& key : dicUserNameSetting.keys()) {
    if (!key.has("user_His_") || !(key.replace("user_His_", "") == s)) continue;
    dicUserNameSetting.remove(key);
    FlushSave4User();
    return;
  }
}

void ManageSetting::Reset() {
  KV& kv = KV::GI();
  if (kv.isUnLoadingSetMode) return;
  int mode = GetInt("StartMode");
  kv.isAutoEnterJuQing = mode == 2;
  kv.isAutoEnterFree = mode == 1;
}

Dic<Text, Text> ManageSetting::withoutAccounts() const {
  Dic<Text, Text> out = New;
  for (const auto& [key, value] : dicSetting) {
    if (!isAccount(key)) out.set(key, value);
  }
  return out;
}

void ManageSetting::FlushSave() { write("Setting", dicSetting); }
void ManageSetting::FlushSave4User() { write("SettingUser", dicUserNameSetting); }

void ManageSetting::AddErrorTimes() {
  if (KV::GI().isEditMode || KV::GI().isTest) return;
  std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  Ptr<ErrorTime> e = G_Fun::getObFromJosn<ErrorTime>(GetString("ErrorT"));
  if (!e) e = New;
  e->t = e->day == local.tm_yday + 1 ? e->t + 1 : 1;
  e->day = local.tm_yday + 1;
  dicSetting.set("ErrorT", G_Fun::getObToJosn(e));
  if (e->t > 3) ResetSetting();
  FlushSave();
}

void ManageSetting::ResetSetting() {
  if (deployment("server") == "127.0.0.1") return;  // a developer's own machine
  for (const Text& key : dicSetting.keys()) {
    if (!key.has("user_") && !key.has("pwd_") && !key.has("屏蔽_")) dicSetting.remove(key);
  }
}

}  // namespace MS
