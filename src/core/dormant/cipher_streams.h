#pragma once
#include <iosfwd>
#include <memory>

#include "base/text.h"

// The AES cipher of `AES_Encrypt` over a byte stream, without Base64.
namespace CheatFun {

// What is written to the result reaches `fs`, enciphered, when the result is destroyed; a failure
// then sets the fail bit of `fs`.
std::unique_ptr<std::ostream> AES_EncryptStrream(std::ostream& fs, const Text& decryptKey);
// The rest of `fs`, deciphered; empty when the key doesn't fit.
std::unique_ptr<std::istream> AES_DecryptStream(std::istream& fs, const Text& decryptKey);

}  // namespace CheatFun
