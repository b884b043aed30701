#include "core/cipher.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <sstream>

#include "base/error.h"
#include "base/files.h"
#include "base/utf8.h"
#include "core/cheat_fun.h"
#include "core/deployment.h"
#include "core/dormant/cipher_streams.h"

using namespace CheatFun;

namespace {

struct Keys : testing::Test {
  Keys() {
    setDeployment("cipher_iv", "0123456789abcdef");
    setDeployment("text_key", "textkey8");
    setDeployment("file_key", "filekey");
    setDeployment("des_iv", "12345678");
  }
  ~Keys() override {
    for (const char* end : {"", "1", "2", "_keys"}) std::filesystem::remove_all((path + end).str());
  }
  Text path = testing::TempDir() + "cheat_fun_" + std::to_string(getpid());
};

TEST_F(Keys, EncipherTextsAsTheServerExpects) {
  EXPECT_EQ(AES_Encrypt("", "secret").length(), 24);
  EXPECT_EQ(AES_Encrypt("exactly 16 bytes", "secret").length(), 44);
  EXPECT_EQ(AES_Encrypt("a", "secret"), AES_Encrypt("a", "secret    "));
  // AES-256-CBC with the key padded by blanks; made with the openssl tool.
  EXPECT_EQ(AES_Encrypt("你好，修真", "secret"), "fJyFEUatn1phZhmr/JEdAA==");
  EXPECT_EQ(AES_Decrypt(AES_Encrypt("你好，修真", "secret"), "secret"), "你好，修真");
  EXPECT_EQ(AES_Decrypt(AES_Encrypt("你好"), "other"), "");
  EXPECT_EQ(AES_Decrypt("no cipher text"), "");
  EXPECT_THROW(AES_Encrypt("a", ""), GameError);
  EXPECT_THROW(AES_Encrypt("a", "长钥匙"), GameError);
}

TEST_F(Keys, GiveTheKnownDigests) {
  EXPECT_EQ(GetMD5_32("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(GetMD5_8("abc"), "3cd24fb0");
  EXPECT_EQ(MD5Buffer("abc", 0, 3), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(MD5EncryptHash("abc").length(), 16);
  EXPECT_EQ(SHA256("abc"), "ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0=");
}

TEST_F(Keys, SealFilesWithADigest) {
  writeWholeFile(path, "正文");
  EXPECT_FALSE(CheckMD5(path));
  EXPECT_TRUE(AddMD5(path));
  EXPECT_TRUE(AddMD5(path));
  EXPECT_TRUE(CheckMD5(path));
  std::string bytes;
  readWholeFile(path, bytes);
  EXPECT_EQ(bytes.size(), 6u + 32);
  writeWholeFile(path, "x" + bytes);
  EXPECT_FALSE(CheckMD5(path));
}

TEST_F(Keys, UndoTheOlderCiphers) {
  EXPECT_EQ(DesDecrypt(DesEncrypt("剑诀", "12345678"), "12345678"), "剑诀");
  EXPECT_TRUE(DesDecrypt("!", "12345678").isNone());
  EXPECT_EQ(DesEncrypt("剑诀", "short"), "");
  EXPECT_EQ(DecryptRC4wq(EncryptRC4wq("剑诀 abc", "k"), "k"), "剑诀 abc");
  const std::u16string units{0xD83D, 0xDE00, 0xD83D, u'剑', 0xDC00};  // a pair, and lone halves
  EXPECT_EQ(toUtf16(fromUtf16(units)), units);
  EXPECT_EQ(toUtf16("a\xE5\x89"), u"a\uFFFD\uFFFD");
  writeWholeFile(path, std::string(4096, 'a'));
  EXPECT_TRUE(AES_EncryptFile(path, path + "1") && AES_DecryptFile(path + "1", path + "2"));
  std::string bytes;
  readWholeFile(path + "2", bytes);
  EXPECT_EQ(bytes, std::string(4096, 'a'));
}

TEST_F(Keys, CarryAnyBytesThroughAStream) {
  const std::string plain("\xFF\0剑", 5);
  std::stringstream file;
  *AES_EncryptStrream(file, "key") << plain;
  EXPECT_EQ(file.str().size(), 16u);
  std::ostringstream read;
  read << AES_DecryptStream(file, "key")->rdbuf();
  EXPECT_EQ(read.str(), plain);
}

TEST_F(Keys, MakeAPairThatFitsTogether) {
  namespace fs = std::filesystem;
  fs::path before = fs::current_path(), folder = path.str() + "_keys";
  fs::create_directories(folder);
  fs::current_path(folder);
  getRSAKey("");
  fs::current_path(before);
  std::string publicKey, privateKey;
  for (const auto& file : fs::directory_iterator(folder)) {
    bool isPrivate = file.path().string().find("Private") != std::string::npos;
    readWholeFile(file.path().string(), isPrivate ? privateKey : publicKey);
  }
  EXPECT_EQ(DecryptByRSA(EncryptByRSA("剑诀", publicKey), privateKey), "剑诀");
  EXPECT_TRUE(EncryptByRSA("剑诀", "<RSAKeyValue/>").isNone());
}

TEST(Cipher, NoticesAChangedSecret) {
  std::string key(32, 'k');
  Text sealed = cipher::seal(key, "口令"), plain;
  EXPECT_TRUE(cipher::unseal(key, sealed, plain));
  EXPECT_EQ(plain, "口令");
  EXPECT_FALSE(cipher::unseal(std::string(32, 'x'), sealed, plain));
  EXPECT_FALSE(cipher::unseal(key, sealed.sub(0, 20), plain));
  EXPECT_NE(cipher::seal(key, "口令"), sealed);
}

}  // namespace
