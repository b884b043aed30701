#include "core/dormant/cipher_streams.h"

#include <iterator>
#include <sstream>
#include <utility>

#include "core/cheat_fun.h"
#include "core/cipher.h"

namespace {

class EncipheringStream : public std::ostringstream {
 public:
  EncipheringStream(std::ostream& target, Text key) : target_(target), key_(std::move(key)) {}
  ~EncipheringStream() override {
    try {
      std::string bytes;
      cipher::fromBase64(CheatFun::AES_Encrypt(str(), key_), bytes);
      target_ << bytes;
    } catch (...) {
      target_.setstate(std::ios::failbit);
    }
  }

 private:
  std::ostream& target_;
  Text key_;
};

}  // namespace

namespace CheatFun {

std::unique_ptr<std::ostream> AES_EncryptStrream(std::ostream& fs, const Text& decryptKey) {
  return std::make_unique<EncipheringStream>(fs, decryptKey);
}

std::unique_ptr<std::istream> AES_DecryptStream(std::istream& fs, const Text& decryptKey) {
  const std::string bytes(std::istreambuf_iterator<char>(fs), {});
  return std::make_unique<std::istringstream>(AES_Decrypt(cipher::base64(bytes), decryptKey).str());
}

}  // namespace CheatFun
