#pragma once
#include <optional>
#include <string>

// Authenticated encryption of small secrets with AES-256-GCM.
namespace aesGcm {

constexpr size_t kKeySize = 32;

// Returns a random nonce, the tag and the cipher text, in this order. `label` is authenticated but
// not stored: `open` needs the same one. Throws when the key has the wrong size.
std::string seal(std::string_view key, std::string_view plain, std::string_view label = {});
// The plain text, or none when key or label differ or the bytes were changed.
std::optional<std::string> open(std::string_view key, std::string_view sealed,
                                std::string_view label = {});

// Cryptographically strong random bytes, for keys and nonces.
std::string randomBytes(size_t count);

}  // namespace aesGcm
