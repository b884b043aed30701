// What outlives the program besides the saves: small values and secrets, each in a file of its own.
#include <boost/algorithm/hex.hpp>
#include <boost/json.hpp>
#include <map>
#include <mutex>

#include "base/aes_gcm.h"
#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"

namespace {

std::recursive_mutex valuesLock;

// A file of texts by key, read once for each data folder.
class Store {
 public:
  Store(const char* name, bool isPrivate) : name_(name), isPrivate_(isPrivate) {}

  std::string get(const std::string& key) {
    read();
    auto it = values_.find(key);
    return it == values_.end() ? "" : it->second;
  }
  void set(const std::string& key, const std::string& value) {
    read();
    if (auto it = values_.find(key); it != values_.end() && it->second == value) return;
    values_[key] = value;
    write();
  }
  void remove(const std::string& key) {
    read();
    if (values_.erase(key)) write();
  }

 private:
  void read() {
    const std::string file = platform::dataFolder().str() + "/" + name_;
    if (file == file_) return;
    file_ = file;
    values_.clear();
    if (fileExists(file) && !parse()) reportDamagedFile(file);
  }
  // Takes every entry that can be used; false when something couldn't.
  bool parse() {
    std::string bytes;
    if (!readWholeFile(file_, bytes)) return false;
    if (bytes.empty()) return true;
    boost::system::error_code fault;
    const boost::json::value all = boost::json::parse(bytes, fault);
    if (fault || !all.is_object()) return false;
    for (const auto& [key, value] : all.as_object()) {
      if (value.is_string()) values_[key] = value.as_string().c_str();
    }
    return values_.size() == all.as_object().size();
  }
  void write() {
    boost::json::object all;
    for (const auto& [key, value] : values_) all[key] = value;
    try {
      writeWholeFile(file_, boost::json::serialize(all),
                     {.isPrivate = isPrivate_, .inBackground = true});
    } catch (...) {
      logCaught("stored values");  // the next change writes everything again
    }
  }

  const char* name_;
  bool isPrivate_;
  std::string file_;
  std::map<std::string, std::string> values_;
};

Store& values() {
  static Store one("values.json", false);
  return one;
}
Store& secrets() {
  static Store one("secrets.json", true);
  return one;
}

// Empty when the text isn't hexadecimal.
std::string bytesOfHex(const std::string& text) {
  try {
    return boost::algorithm::unhex(text);
  } catch (const boost::algorithm::hex_decode_error&) {
    return {};
  }
}

// The key of the secrets: random, in a file that only this user can read.
std::string secretKey() {
  const Text file = platform::dataFolder() + "/key";
  std::string key;
  if (readWholeFile(file, key) && key.size() == aesGcm::kKeySize) return key;
  if (fileExists(file)) keepDamagedFile(file);
  key = aesGcm::randomBytes(aesGcm::kKeySize);
  try {
    writeWholeFile(file, key, {.isPrivate = true});
  } catch (...) {
    logCaught("the key of the stored secrets");
  }
  return key;
}

}  // namespace

namespace platform {

Text storedValue(const Text& key) {
  std::lock_guard guard(valuesLock);
  return values().get(key.str());
}
void storeValue(const Text& key, const Text& value) {
  std::lock_guard guard(valuesLock);
  values().set(key.str(), value.str());
}
void removeValue(const Text& key) {
  std::lock_guard guard(valuesLock);
  values().remove(key.str());
}

// A secret is sealed with the name of its entry, so that two entries can't be swapped.
Text storedSecret(const Text& key) {
  std::lock_guard guard(valuesLock);
  const std::string sealed = bytesOfHex(secrets().get(key.str()));
  if (sealed.empty()) return "";
  const auto secret = aesGcm::open(secretKey(), sealed, key);
  if (!secret) logWarning("the stored secret " + key.str() + " can't be read any more");
  return secret.value_or("");
}

void storeSecret(const Text& key, const Text& value) {
  std::lock_guard guard(valuesLock);
  if (value.empty()) return secrets().remove(key.str());
  secrets().set(key.str(), boost::algorithm::hex_lower(aesGcm::seal(secretKey(), value, key)));
}

Text deviceId() {
  std::lock_guard guard(valuesLock);
  Text id = storedValue("deviceId");
  if (id.empty()) {
    id = boost::algorithm::hex_lower(aesGcm::randomBytes(16));
    storeValue("deviceId", id);
  }
  return id;
}

}  // namespace platform
