#pragma once
#include <string>

#include "base/text.h"

// The plain cryptographic steps that the game's own routines are made of.
namespace cipher {

std::string base64(std::string_view bytes);
// False when the text isn't whole Base64.
bool fromBase64(std::string_view text, std::string& out);
// The same, but throws for a text that is no Base64.
std::string bytesOfBase64(std::string_view text);
std::string hex(std::string_view bytes, bool capitals = false);

// Digests as raw bytes.
std::string md5(std::string_view bytes);
std::string sha256(std::string_view bytes);

// AES-256 in CBC mode with padding; key of 32 bytes, iv of 16. False when it can't be done.
bool aes(bool encipher, std::string_view key, std::string_view iv, std::string_view in,
         std::string& out);

// Encrypts and authenticates a small secret (AES-GCM); the result is printable text.
Text seal(std::string_view key, const Text& secret);
// The secret again; false when the text was not sealed with this key.
bool unseal(std::string_view key, const Text& sealed, Text& out);
bool isSealed(const Text& text);

std::string randomBytes(int count);

}  // namespace cipher
