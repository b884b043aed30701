#pragma once
#include "base/text.h"

// The game's own ciphers and digests. The first two carry all traffic with the server; the keys
// and vectors come from the deployment configuration (cipher_iv, text_key, file_key, des_iv).
namespace CheatFun {

// A text under a key text, as Base64. Without its configuration it throws.
Text AES_Encrypt(const Text& encryptString, const Text& encryptKey);
// The text again, or an empty one on any failure.
Text AES_Decrypt(const Text& decryptString, const Text& decryptKey);
Text AES_Encrypt(const Text& encryptString);
Text AES_Decrypt(const Text& decryptString);
// The key text is cut with this: `length` characters, or bytes when the text is plain ASCII.
Text GetSubString(const Text& sourceString, int startIndex, int length, const Text& tailString);

// 32, 16, 8 or 4 hexadecimal digits.
Text GetMD5_32(const Text& input);
Text GetMD5_16(const Text& input);
Text GetMD5_8(const Text& input);
Text GetMD5_4(const Text& input);
// The digest as sixteen characters of the codes 0 to 255.
Text MD5EncryptHash(const Text& input);
Text SHA256(const Text& str);
Text Base64Encrypt(const Text& str);
Text Base64Decrypt(const Text& str);

// A file may end in the digest of all that stands before it.
Text MD5Buffer(std::string_view MD5File, size_t index, size_t count);
bool AddMD5(const Text& path);
bool CheckMD5(const Text& path);

// Whole files; false on any failure.
bool AES_EncryptFile(const Text& InputFile, const Text& OutputFile);
bool AES_DecryptFile(const Text& InputFile, const Text& OutputFile);

// An older cipher. Failures give an empty text, or none from deciphering.
Text DesEncrypt(const Text& strText, const Text& strEncrKey);
Text DesDecrypt(const Text& strText, const Text& sDecrKey);
void DesEncryptFile(const Text& m_InFilePath, const Text& m_OutFilePath, const Text& strEncrKey);
void DesDecryptFile(const Text& m_InFilePath, const Text& m_OutFilePath, const Text& sDecrKey);

// Keys are XML texts: <RSAKeyValue><Modulus>…</Modulus><Exponent>…</Exponent>…. None on failure.
Text EncryptByRSA(const Text& plaintext, const Text& publicKey);
Text DecryptByRSA(const Text& ciphertext, const Text& privateKey);
// Writes a new pair of keys to two files in the working folder.
void getRSAKey(const Text& path);

// The same operation both ways.
Text EncryptRC4wq(const Text& str, const Text& ckey);
inline Text DecryptRC4wq(const Text& str, const Text& ckey) { return EncryptRC4wq(str, ckey); }

}  // namespace CheatFun
