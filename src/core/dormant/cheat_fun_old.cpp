// The older ciphers of the set: DES and RSA with XML keys.
#define BOOST_BIND_GLOBAL_PLACEHOLDERS
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/core_names.h>
#include <openssl/des.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include <boost/property_tree/ptree.hpp>
#include <boost/property_tree/xml_parser.hpp>
#include <ctime>
#include <memory>
#include <sstream>

#include "base/error.h"
#include "base/files.h"
#include "base/utf8.h"
#include "core/cheat_fun.h"
#include "core/cipher.h"
#include "core/deployment.h"

namespace {

std::string des(bool encipher, const Text& keyText, std::string bytes) {
  std::string key = keyText.sub(0, 8).str(), iv = deployment("des_iv").str();
  if (key.size() != 8 || iv.size() != 8) throw GameError("no key for the cipher");
  if (encipher) bytes.append(8 - bytes.size() % 8, char(8 - bytes.size() % 8));
  if (bytes.empty() || bytes.size() % 8) throw GameError("the text is cut off");
  DES_key_schedule schedule;
  DES_set_key_unchecked(reinterpret_cast<const_DES_cblock*>(key.data()), &schedule);
  std::string out(bytes.size(), '\0');
  DES_ncbc_encrypt(reinterpret_cast<const unsigned char*>(bytes.data()),
                   reinterpret_cast<unsigned char*>(out.data()), long(bytes.size()), &schedule,
                   reinterpret_cast<DES_cblock*>(iv.data()), encipher ? DES_ENCRYPT : DES_DECRYPT);
  if (!encipher) {
    auto padding = static_cast<unsigned char>(out.back());
    if (padding < 1 || padding > 8 ||
        out.find_first_not_of(char(padding), out.size() - padding) != out.npos) {
      throw GameError("the text was enciphered with another key");
    }
    out.resize(out.size() - padding);
  }
  return out;
}

void desFile(bool encipher, const Text& from, const Text& to, const Text& key) {
  try {
    std::string bytes;
    if (readWholeFile(from, bytes)) writeWholeFile(to, des(encipher, key, bytes));
  } catch (...) {
    // The failure isn't reported; the caller has to check the file.
  }
}

template <class T, void (*Free)(T*)>
struct Freer {
  void operator()(T* p) const { Free(p); }
};
using Key = std::unique_ptr<EVP_PKEY, Freer<EVP_PKEY, EVP_PKEY_free>>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, Freer<EVP_PKEY_CTX, EVP_PKEY_CTX_free>>;
using Number = std::unique_ptr<BIGNUM, Freer<BIGNUM, BN_free>>;

// One number of a key: its XML element, and OpenSSL's name for it.
struct KeyPart {
  const char* element;
  const char* name;
};
constexpr KeyPart kParts[] = {
    {"Modulus", OSSL_PKEY_PARAM_RSA_N},
    {"Exponent", OSSL_PKEY_PARAM_RSA_E},
    {"P", OSSL_PKEY_PARAM_RSA_FACTOR1},
    {"Q", OSSL_PKEY_PARAM_RSA_FACTOR2},
    {"DP", OSSL_PKEY_PARAM_RSA_EXPONENT1},
    {"DQ", OSSL_PKEY_PARAM_RSA_EXPONENT2},
    {"InverseQ", OSSL_PKEY_PARAM_RSA_COEFFICIENT1},
    {"D", OSSL_PKEY_PARAM_RSA_D},
};

Key readKey(const Text& xml) {
  boost::property_tree::ptree document;
  try {
    std::istringstream in(xml.str());
    read_xml(in, document, boost::property_tree::xml_parser::trim_whitespace);
  } catch (const boost::property_tree::xml_parser_error&) {
    return nullptr;
  }
  std::vector<Number> numbers;  // the builder only refers to them
  std::unique_ptr<OSSL_PARAM_BLD, Freer<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free>> builder(
      OSSL_PARAM_BLD_new());
  for (const KeyPart& part : kParts) {
    const auto text =
        document.get_optional<std::string>(std::string("RSAKeyValue.") + part.element);
    if (!text) continue;
    std::string bytes;
    if (!cipher::fromBase64(*text, bytes)) return nullptr;
    numbers.emplace_back(BN_bin2bn(reinterpret_cast<const unsigned char*>(bytes.data()),
                                   int(bytes.size()), nullptr));
    OSSL_PARAM_BLD_push_BN(builder.get(), part.name, numbers.back().get());
  }
  std::unique_ptr<OSSL_PARAM, Freer<OSSL_PARAM, OSSL_PARAM_free>> parameters(
      OSSL_PARAM_BLD_to_param(builder.get()));
  KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  EVP_PKEY* key = nullptr;
  if (!parameters || EVP_PKEY_fromdata_init(context.get()) <= 0 ||
      EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_KEYPAIR, parameters.get()) <= 0) {
    return nullptr;
  }
  return Key(key);
}

Text writeKey(const Key& key, bool isPrivate) {
  boost::property_tree::ptree document;
  for (size_t i = 0; i < (isPrivate ? std::size(kParts) : 2); ++i) {
    BIGNUM* read = nullptr;
    if (!EVP_PKEY_get_bn_param(key.get(), kParts[i].name, &read)) continue;
    Number number(read);
    std::string bytes(size_t(BN_num_bytes(read)), '\0');
    BN_bn2bin(read, reinterpret_cast<unsigned char*>(bytes.data()));
    document.put(std::string("RSAKeyValue.") + kParts[i].element, cipher::base64(bytes));
  }
  std::ostringstream out;
  write_xml(out, document);
  return out.str().substr(out.str().find("<RSAKeyValue>"));  // without the XML declaration
}

// Runs the key over the bytes; false when it doesn't fit them.
bool rsa(bool encipher, const Text& keyText, std::string_view in, std::string& out) {
  Key key = readKey(keyText);
  if (!key) return false;
  KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
  auto* init = encipher ? EVP_PKEY_encrypt_init : EVP_PKEY_decrypt_init;
  auto* run = encipher ? EVP_PKEY_encrypt : EVP_PKEY_decrypt;
  size_t size = size_t(EVP_PKEY_get_size(key.get()));
  out.resize(size);
  if (init(context.get()) <= 0 ||
      EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
      run(context.get(), reinterpret_cast<unsigned char*>(out.data()), &size,
          reinterpret_cast<const unsigned char*>(in.data()), in.size()) <= 0) {
    return false;
  }
  out.resize(size);
  return true;
}

}  // namespace

namespace CheatFun {

Text DesEncrypt(const Text& strText, const Text& strEncrKey) {
  try {
    return cipher::base64(des(true, strEncrKey, strText.str()));
  } catch (...) {
    return "";
  }
}

Text DesDecrypt(const Text& strText, const Text& sDecrKey) {
  try {
    std::string bytes;
    if (cipher::fromBase64(strText, bytes)) return des(false, sDecrKey, bytes);
  } catch (...) {
    // Another key, or no cipher text at all.
  }
  return nullptr;
}

void DesEncryptFile(const Text& in, const Text& out, const Text& key) {
  desFile(true, in, out, key);
}
void DesDecryptFile(const Text& in, const Text& out, const Text& key) {
  desFile(false, in, out, key);
}

Text EncryptByRSA(const Text& plaintext, const Text& publicKey) {
  std::u16string units = toUtf16(plaintext);
  std::string out, in(reinterpret_cast<const char*>(units.data()), units.size() * 2);
  return rsa(true, publicKey, in, out) ? Text(cipher::base64(out)) : nullptr;
}

Text DecryptByRSA(const Text& ciphertext, const Text& privateKey) {
  std::string in, out;
  if (!cipher::fromBase64(ciphertext, in) || !rsa(false, privateKey, in, out)) return nullptr;
  std::u16string units(out.size() / 2, u'\0');
  out.copy(reinterpret_cast<char*>(units.data()), units.size() * 2);
  return fromUtf16(units);
}

void getRSAKey(const Text&) {
  Key key(EVP_RSA_gen(2048));
  std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  char time[20];
  std::strftime(time, sizeof time, "%Y%m%d%H%M%S", &local);
  writeWholeFile(Text("RSA解密_PrivateKey_") + time + ".xml", writeKey(key, true) + "\n",
                 {.isPrivate = true});
  writeWholeFile(Text("RSA加密_PublicKey_") + time + ".xml", writeKey(key, false) + "\n");
}

}  // namespace CheatFun
