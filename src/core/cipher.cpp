#include "core/cipher.h"

#include <openssl/evp.h>

#include <boost/algorithm/hex.hpp>
#include <memory>

#include "base/aes_gcm.h"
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

std::string bytesOfBase64(std::string_view text) {
  std::string bytes;
  if (!fromBase64(text, bytes)) throw GameError("the text is no Base64");
  return bytes;
}

std::string hex(std::string_view bytes, bool capitals) {
  const std::string all(bytes);
  return capitals ? boost::algorithm::hex(all) : boost::algorithm::hex_lower(all);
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

std::string randomBytes(int count) { return aesGcm::randomBytes(size_t(count)); }

bool isSealed(const Text& text) { return text.startsWith(kSealed); }

Text seal(std::string_view key, const Text& secret) {
  return std::string(kSealed) + base64(aesGcm::seal(key, secret));
}

bool unseal(std::string_view key, const Text& sealed, Text& to) {
  std::string bytes;
  if (!isSealed(sealed) || !fromBase64(std::string_view(sealed).substr(kSealed.size()), bytes)) {
    return false;
  }
  const auto secret = aesGcm::open(key, bytes);
  if (secret) to = *secret;
  return secret.has_value();
}

}  // namespace cipher
