// What outlives the program besides the saves: small values and secrets, each in a file of its own.
#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <sys/stat.h>
#include <unistd.h>

#include <boost/json.hpp>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <sstream>

#include "base/log.h"
#include "base/platform.h"

namespace {

std::recursive_mutex valuesLock;

std::string bytesOf(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  std::stringstream all;
  all << in.rdbuf();
  return in ? all.str() : "";
}

// Puts the whole new content in place at once, so that a crash leaves the old one.
void writeFile(const std::filesystem::path& file, const std::string& bytes, mode_t mode) {
  const std::filesystem::path fresh = file.string() + "." + std::to_string(getpid()) + ".new";
  int out = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
  bool good = out >= 0 && fchmod(out, mode) == 0 &&
              ::write(out, bytes.data(), bytes.size()) == ssize_t(bytes.size()) && fsync(out) == 0;
  if (out >= 0) close(out);
  if (!good || std::rename(fresh.c_str(), file.c_str()) != 0) {
    logError("can't write " + file.string() + ": " + std::strerror(errno));
  }
}

// A file of texts by key, read once for each data folder.
class Store {
 public:
  Store(const char* name, mode_t mode) : name_(name), mode_(mode) {}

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
    const std::string bytes = bytesOf(file);
    if (bytes.empty()) return;
    boost::system::error_code fault;
    boost::json::value all = boost::json::parse(bytes, fault);
    if (fault || !all.is_object()) {
      logError(file + " can't be read; it begins anew");
      return;
    }
    for (const auto& [key, value] : all.as_object()) {
      if (value.is_string()) values_[key] = value.as_string().c_str();
    }
  }
  void write() {
    boost::json::object all;
    for (const auto& [key, value] : values_) all[key] = value;
    writeFile(file_, boost::json::serialize(all), mode_);
  }

  const char* name_;
  mode_t mode_;
  std::string file_;
  std::map<std::string, std::string> values_;
};

Store& values() {
  static Store one("values.json", 0644);
  return one;
}
Store& secrets() {
  static Store one("secrets.json", 0600);
  return one;
}

std::string hex(const std::string& bytes) {
  static const char kDigits[] = "0123456789abcdef";
  std::string out;
  for (unsigned char c : bytes) out += {kDigits[c >> 4], kDigits[c & 15]};
  return out;
}

std::string unhex(const std::string& text) {
  std::string out;
  for (size_t i = 0; i + 1 < text.size(); i += 2) {
    out += char(std::strtol(text.substr(i, 2).c_str(), nullptr, 16));
  }
  return out;
}

std::string randomBytes(int count) {
  std::string out(size_t(count), 0);
  if (RAND_bytes(reinterpret_cast<unsigned char*>(out.data()), count) != 1) {
    throw std::runtime_error("no random numbers for a key");
  }
  return out;
}

constexpr int kKey = 32, kNonce = 12, kSeal = 16;

// The key of the secrets: random, in a file that only this user can read.
std::string secretKey() {
  const std::string file = platform::dataFolder().str() + "/key";
  std::string key = bytesOf(file);
  if (key.size() == kKey) return key;
  key = randomBytes(kKey);
  writeFile(file, key, 0600);
  return key;
}

unsigned char* raw(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }

// Enciphers or, with `seal` given, deciphers and checks a text (AES-256-GCM). The name of the entry
// is sealed with it, so that two entries can't be swapped. An empty answer is a failure.
bool cipher(bool encipher, const std::string& name, const std::string& nonce, std::string& text,
            std::string& seal) {
  std::string key = secretKey(), out(text.size() + 16, 0), n = nonce, label = name;
  EVP_CIPHER_CTX* c = EVP_CIPHER_CTX_new();
  int length = 0, rest = 0;
  bool good = EVP_CipherInit_ex(c, EVP_aes_256_gcm(), nullptr, raw(key), raw(n), encipher) &&
              EVP_CipherUpdate(c, nullptr, &length, raw(label), int(label.size())) &&
              EVP_CipherUpdate(c, raw(out), &length, raw(text), int(text.size())) &&
              (encipher || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_SET_TAG, kSeal, raw(seal))) &&
              EVP_CipherFinal_ex(c, raw(out) + length, &rest) > 0 &&
              (!encipher || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_GET_TAG, kSeal, raw(seal)));
  EVP_CIPHER_CTX_free(c);
  out.resize(good ? size_t(length + rest) : 0);
  text = out;
  return good;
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

Text storedSecret(const Text& key) {
  std::lock_guard guard(valuesLock);
  std::string all = unhex(secrets().get(key.str()));
  if (all.size() < kNonce + kSeal) return "";
  std::string seal = all.substr(kNonce, kSeal), text = all.substr(kNonce + kSeal);
  if (!cipher(false, key.str(), all.substr(0, kNonce), text, seal)) {
    logWarning("the stored secret " + key.str() + " can't be read any more");
  }
  return text;
}

void storeSecret(const Text& key, const Text& value) {
  std::lock_guard guard(valuesLock);
  if (value.empty()) return secrets().remove(key.str());
  std::string nonce = randomBytes(kNonce), seal(kSeal, 0), text = value.str();
  if (!cipher(true, key.str(), nonce, text, seal)) throw std::runtime_error("no cipher");
  secrets().set(key.str(), hex(nonce + seal + text));
}

Text deviceId() {
  std::lock_guard guard(valuesLock);
  Text id = storedValue("deviceId");
  if (id.empty()) {
    id = hex(randomBytes(16));
    storeValue("deviceId", id);
  }
  return id;
}

}  // namespace platform
