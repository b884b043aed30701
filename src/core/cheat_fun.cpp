#include "core/cheat_fun.h"

#include <algorithm>
#include <boost/algorithm/hex.hpp>
#include <numeric>

#include "base/error.h"
#include "base/files.h"
#include "base/utf8.h"
#include "core/cipher.h"
#include "core/deployment.h"

namespace {

// The vector of every AES routine, kept as 32 hexadecimal digits or 16 plain characters.
std::string vector16() {
  std::string kept = deployment("cipher_iv").str();
  if (kept.size() == 32) return boost::algorithm::unhex(kept);
  if (kept.size() != 16) throw GameError("this copy has no message cipher (cipher_iv)");
  return kept;
}

std::string keyBytes(const Text& keyText) {
  if (keyText.empty()) throw GameError("this copy has no cipher key");
  Text key = CheatFun::GetSubString(keyText, 0, 32, "");
  return key.str() + std::string(size_t(std::max(0, 32 - key.length())), ' ');
}

std::string aes(bool encipher, const Text& keyText, std::string_view bytes) {
  std::string out;
  if (!cipher::aes(encipher, keyBytes(keyText), vector16(), bytes, out)) {
    throw GameError("the cipher refuses the text or its key");
  }
  return out;
}

bool aesFile(bool encipher, const Text& from, const Text& to) {
  try {
    std::string bytes;
    if (!readWholeFile(from, bytes)) return false;
    writeWholeFile(to, aes(encipher, deployment("file_key"), bytes));
    return true;
  } catch (...) {
    return false;
  }
}

bool hasTrailer(const std::string& bytes) {
  return bytes.size() >= 32 &&
         CheatFun::MD5Buffer(bytes, 0, bytes.size() - 32) == Text(bytes.substr(bytes.size() - 32));
}

// Whether a character belongs to those that make a cut count characters instead of bytes.
bool isWide(char16_t c) { return (c >= 0x800 && c <= 0x4E00) || (c >= 0xAC00 && c <= 0xD7A3); }

}  // namespace

namespace CheatFun {

Text AES_Encrypt(const Text& encryptString, const Text& encryptKey) {
  return cipher::base64(aes(true, encryptKey, encryptString));
}

Text AES_Decrypt(const Text& decryptString, const Text& decryptKey) {
  try {
    std::string bytes;
    return cipher::fromBase64(decryptString, bytes) ? aes(false, decryptKey, bytes) : "";
  } catch (...) {
    return "";
  }
}

Text AES_Encrypt(const Text& encryptString) {
  return AES_Encrypt(encryptString, deployment("text_key"));
}
Text AES_Decrypt(const Text& decryptString) {
  return AES_Decrypt(decryptString, deployment("text_key"));
}

Text GetSubString(const Text& sourceString, int startIndex, int length, const Text& tailString) {
  std::u16string units = toUtf16(sourceString);
  if (std::any_of(units.begin(), units.end(), isWide)) return sourceString.sub(startIndex, length);
  const std::string& s = sourceString.str();
  if (length <= 0 || startIndex < 0 || size_t(startIndex) >= s.size()) return "";
  if (s.size() - size_t(startIndex) <= size_t(length)) return s.substr(size_t(startIndex));
  return Text(s.substr(size_t(startIndex), size_t(length))) + tailString;
}

Text GetMD5_32(const Text& input) { return cipher::hex(cipher::md5(input)); }
Text GetMD5_16(const Text& input) { return GetMD5_32(input).sub(8, 16); }
Text GetMD5_8(const Text& input) { return GetMD5_32(input).sub(8, 8); }
Text GetMD5_4(const Text& input) { return GetMD5_32(input).sub(8, 4); }

Text MD5EncryptHash(const Text& input) {
  std::u16string units;
  for (unsigned char c : cipher::md5(input)) units += char16_t(c);
  return fromUtf16(units);
}

Text SHA256(const Text& str) { return cipher::base64(cipher::sha256(str)); }
Text Base64Encrypt(const Text& str) { return cipher::base64(str); }

Text Base64Decrypt(const Text& str) { return cipher::bytesOfBase64(str); }

Text MD5Buffer(std::string_view MD5File, size_t index, size_t count) {
  return cipher::hex(cipher::md5(MD5File.substr(index, count)), true);
}

bool CheckMD5(const Text& path) {
  std::string bytes;
  return readWholeFile(path, bytes) && hasTrailer(bytes);
}

bool AddMD5(const Text& path) {
  std::string bytes;
  if (!readWholeFile(path, bytes)) return false;
  if (hasTrailer(bytes)) return true;
  try {
    writeWholeFile(path, bytes + MD5Buffer(bytes, 0, bytes.size()).str());
    return true;
  } catch (...) {
    return false;
  }
}

bool AES_EncryptFile(const Text& in, const Text& out) { return aesFile(true, in, out); }
bool AES_DecryptFile(const Text& in, const Text& out) { return aesFile(false, in, out); }

Text EncryptRC4wq(const Text& str, const Text& ckey) {
  std::u16string text = toUtf16(str), key = toUtf16(ckey);
  if (key.empty()) throw GameError("no key for the cipher");
  int s[256];
  std::iota(s, s + 256, 0);
  for (int i = 0, j = 0; i < 256; ++i) {
    j = (j + s[i] + key[size_t(i) % key.size()]) % 256;
    std::swap(s[i], s[j]);
  }
  int i = 0, j = 0;
  for (char16_t& unit : text) {
    i = (i + 1) % 256;
    j = (j + s[i]) % 256;
    std::swap(s[i], s[j]);
    unit = char16_t(unit ^ s[(s[i] + s[j]) % 256]);
  }
  return fromUtf16(text);
}

}  // namespace CheatFun
