#include "server/frame/passwords.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "base/list.h"
#include "core/cipher.h"
#include "core/tools.h"

namespace server {
namespace {

constexpr int kScryptCost = 1 << 15, kCheapScryptCost = 2;
constexpr uint64_t kScryptBlockSize = 8, kScryptMemory = 64 << 20;

Text scrypt(const Text& password, const Text& salt, int cost) {
  std::string hash(32, '\0');
  if (!EVP_PBE_scrypt(password.c_str(), password.str().size(),
                      reinterpret_cast<const unsigned char*>(salt.c_str()), salt.str().size(),
                      uint64_t(cost), kScryptBlockSize, 1, kScryptMemory,
                      reinterpret_cast<unsigned char*>(hash.data()), hash.size())) {
    throw GameError("scrypt failed");
  }
  return format("scrypt${0}${1}${2}", cost, salt, Text(cipher::hex(hash)));
}

}  // namespace

Text hashPassword(const Text& password, bool isCheap) {
  return scrypt(password, cipher::hex(cipher::randomBytes(16)),
                isCheap ? kCheapScryptCost : kScryptCost);
}

bool matchesPassword(const Text& password, const Text& hash) {
  const List<Text> parts = split(hash, "$");
  if (parts.count() != 4) return false;
  const Text tried = scrypt(password, parts[2], G_Fun::String2Int(parts[1]));
  return tried.str().size() == hash.str().size() &&
         CRYPTO_memcmp(tried.c_str(), hash.c_str(), hash.str().size()) == 0;
}

Text newTicket() { return cipher::hex(cipher::randomBytes(32)); }

Text hashTicket(const Text& ticket) { return cipher::hex(cipher::sha256(ticket)); }

}  // namespace server
