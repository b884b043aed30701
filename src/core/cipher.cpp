#include "core/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "base/error.h"

namespace {

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
Context newContext() { return {EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free}; }

const unsigned char* in(std::string_view s) {
  return reinterpret_cast<const unsigned char*>(s.data());
}
unsigned char* out(std::string& s, size_t at = 0) {
  return reinterpret_cast<unsigned char*>(s.data()) + at;
}

std::string digest(const EVP_MD* kind, std::string_view bytes) {
  std::string result(EVP_MAX_MD_SIZE, '\0');
  unsigned int size = 0;
  EVP_Digest(bytes.data(), bytes.size(), out(result), &size, kind, nullptr);
  result.resize(size);
  return result;
}

constexpr std::string_view kSealed = "sealed:";
constexpr size_t kIv = 12, kTag = 16;

}  // namespace

namespace cipher {

std::string base64(std::string_view bytes) {
  std::string result((bytes.size() + 2) / 3 * 4 + 1, '\0');
  result.resize(size_t(EVP_EncodeBlock(out(result), in(bytes), int(bytes.size()))));
  return result;
}

bool fromBase64(std::string_view text, std::string& to) {
  if (text.size() % 4) return false;
  size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  to.assign(text.size() / 4 * 3, '\0');
  int size = text.empty() ? 0 : EVP_DecodeBlock(out(to), in(text), int(text.size()));
  if (size < 0) return false;
  to.resize(size_t(size) - padding);
  return true;
}

std::string hex(std::string_view bytes, bool capitals) {
  const char* digits = capitals ? "0123456789ABCDEF" : "0123456789abcdef";
  std::string result;
  for (unsigned char c : bytes) {
    result += digits[c >> 4];
    result += digits[c & 15];
  }
  return result;
}

std::string md5(std::string_view bytes) { return digest(EVP_md5(), bytes); }
std::string sha256(std::string_view bytes) { return digest(EVP_sha256(), bytes); }

bool aes(bool encipher, std::string_view key, std::string_view iv, std::string_view bytes,
         std::string& to) {
  if (key.size() != 32 || iv.size() != 16) return false;
  Context c = newContext();
  to.assign(bytes.size() + 32, '\0');
  int size = 0, last = 0;
  if (!EVP_CipherInit_ex(c.get(), EVP_aes_256_cbc(), nullptr, in(key), in(iv), encipher) ||
      !EVP_CipherUpdate(c.get(), out(to), &size, in(bytes), int(bytes.size())) ||
      !EVP_CipherFinal_ex(c.get(), out(to, size_t(size)), &last)) {
    return false;
  }
  to.resize(size_t(size + last));
  return true;
}

std::string randomBytes(int count) {
  std::string result(size_t(count), '\0');
  if (RAND_bytes(out(result), count) != 1) throw GameError("no random numbers to be had");
  return result;
}

bool isSealed(const Text& text) { return text.startsWith(kSealed); }

Text seal(std::string_view key, const Text& secret) {
  std::string iv = randomBytes(kIv), body(secret.str().size() + kTag, '\0'), tag(kTag, '\0');
  Context c = newContext();
  int size = 0, last = 0;
  if (key.size() != 32 ||
      !EVP_EncryptInit_ex(c.get(), EVP_aes_256_gcm(), nullptr, in(key), in(iv)) ||
      !EVP_EncryptUpdate(c.get(), out(body), &size, in(secret), int(secret.str().size())) ||
      !EVP_EncryptFinal_ex(c.get(), out(body, size_t(size)), &last) ||
      !EVP_CIPHER_CTX_ctrl(c.get(), EVP_CTRL_GCM_GET_TAG, int(kTag), out(tag))) {
    throw GameError("a secret can't be enciphered");
  }
  body.resize(size_t(size + last));
  return std::string(kSealed) + base64(iv + tag + body);
}

bool unseal(std::string_view key, const Text& sealed, Text& to) {
  std::string all;
  if (!isSealed(sealed) || key.size() != 32 ||
      !fromBase64(std::string_view(sealed).substr(kSealed.size()), all) ||
      all.size() < kIv + kTag) {
    return false;
  }
  std::string iv = all.substr(0, kIv), tag = all.substr(kIv, kTag), body = all.substr(kIv + kTag);
  std::string plain(body.size() + kTag, '\0');
  Context c = newContext();
  int size = 0, last = 0;
  if (!EVP_DecryptInit_ex(c.get(), EVP_aes_256_gcm(), nullptr, in(key), in(iv)) ||
      !EVP_DecryptUpdate(c.get(), out(plain), &size, in(body), int(body.size())) ||
      !EVP_CIPHER_CTX_ctrl(c.get(), EVP_CTRL_GCM_SET_TAG, int(kTag), out(tag)) ||
      !EVP_DecryptFinal_ex(c.get(), out(plain, size_t(size)), &last)) {
    return false;
  }
  plain.resize(size_t(size + last));
  to = std::move(plain);
  return true;
}

}  // namespace cipher
