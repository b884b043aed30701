#include "base/aes_gcm.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "base/error.h"

namespace aesGcm {

namespace {

constexpr size_t kNonceSize = 12, kTagSize = 16;

const unsigned char* input(std::string_view s) {
  return reinterpret_cast<const unsigned char*>(s.data());
}
unsigned char* output(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }

// Encrypts `text` in place and fills `tag`, or decrypts it and checks `tag`.
bool run(bool encrypt, std::string_view key, std::string_view nonce, std::string_view label,
         std::string& text, std::string& tag) {
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
      EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  EVP_CIPHER_CTX* c = context.get();
  int size = 0;
  return key.size() == kKeySize &&
         EVP_CipherInit_ex(c, EVP_aes_256_gcm(), nullptr, input(key), input(nonce), encrypt) &&
         (label.empty() || EVP_CipherUpdate(c, nullptr, &size, input(label), int(label.size()))) &&
         EVP_CipherUpdate(c, output(text), &size, input(text), int(text.size())) &&
         (encrypt || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_SET_TAG, kTagSize, output(tag))) &&
         EVP_CipherFinal_ex(c, output(text) + text.size(), &size) > 0 &&
         (!encrypt || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_GET_TAG, kTagSize, output(tag)));
}

}  // namespace

std::string seal(std::string_view key, std::string_view plain, std::string_view label) {
  const std::string nonce = randomBytes(kNonceSize);
  std::string text(plain), tag(kTagSize, '\0');
  if (!run(true, key, nonce, label, text, tag)) throw GameError("a secret can't be encrypted");
  return nonce + tag + text;
}

std::optional<std::string> open(std::string_view key, std::string_view sealed,
                                std::string_view label) {
  if (sealed.size() < kNonceSize + kTagSize) return {};
  std::string tag(sealed.substr(kNonceSize, kTagSize)), text(sealed.substr(kNonceSize + kTagSize));
  if (!run(false, key, sealed.substr(0, kNonceSize), label, text, tag)) return {};
  return text;
}

std::string randomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(output(bytes), int(count)) != 1) throw GameError("no random numbers available");
  return bytes;
}

}  // namespace aesGcm
