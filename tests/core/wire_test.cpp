#include <gtest/gtest.h>
#include <lz4.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "base/error.h"
#include "core/cheat_fun.h"
#include "core/cipher.h"
#include "core/compress.h"
#include "core/deployment.h"
#include "core/files.h"
#include "core/http.h"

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
  writeWholeFile(path, std::string(4096, 'a'));
  EXPECT_TRUE(AES_EncryptFile(path, path + "1") && AES_DecryptFile(path + "1", path + "2"));
  std::string bytes;
  readWholeFile(path + "2", bytes);
  EXPECT_EQ(bytes, std::string(4096, 'a'));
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

// ---- compression ------------------------------------------------------------------------------

Text lz4(uint32_t length, uint32_t stored, const std::string& payload) {
  std::string all(8, '\0');
  memcpy(all.data(), &length, 4);
  memcpy(all.data() + 4, &stored, 4);
  return cipher::base64(all + payload);
}

TEST(Compression, ReadsTheBlocksOfTheServer) {
  std::string text;
  for (int i = 0; i < 200; ++i) text += "修真";
  std::string block(1000, '\0');
  int size = LZ4_compress_default(text.data(), block.data(), int(text.size()), 1000);
  block.resize(size_t(size));
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(1200, uint32_t(size), block + "rest")), Text(text));
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(3, 3, "abc")), "abc");
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(2, 3, "abc")), "abc");
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(0, 0, "")), "");

  const std::pair<Text, std::string> faults[] = {
      {cipher::base64("1234567"), "inputBuffer size is invalid"},
      {lz4(3, 4, "abc"), "inputBuffer size is invalid or has been corrupted"},
      {lz4(1201, uint32_t(size), block), "LZ4 block is corrupted"},
      {lz4(4000000000u, 3, "abc"), "LZ4 block is corrupted"},
      {"*", "Base64"},
  };
  for (const auto& [bad, reason] : faults) {
    try {
      G_Fun::DecompressBufferLZ4(bad);
      ADD_FAILURE() << reason;
    } catch (const GameError& e) {
      EXPECT_NE(std::string(e.what()).find(reason), std::string::npos) << e.what();
    }
  }
}

TEST(Compression, LzmaGivesBackWhatItGot) {
  std::string text;
  for (int i = 0; i < 30000; ++i) text += std::to_string(i * i) + "行";
  std::string packed = G_Fun::compressLZMA(text);
  EXPECT_LT(packed.size(), text.size() / 2);
  EXPECT_EQ(G_Fun::decompressLZMA(packed), text);
  EXPECT_EQ(G_Fun::DecompressStringLZMA(cipher::base64(packed)), Text(text));
  EXPECT_EQ(G_Fun::decompressLZMA(G_Fun::compressLZMA("")), "");

  std::string cut = packed.substr(0, packed.size() / 2), negative = packed, flipped = packed;
  negative[12] = char(0x80);
  flipped[packed.size() / 2] ^= 0x55;
  for (const std::string& bad : {cut, negative, flipped, std::string("x")}) {
    EXPECT_THROW(G_Fun::decompressLZMA(bad), GameError);
  }
}

// ---- HTTP -------------------------------------------------------------------------------------

// Answers one request with fixed bytes and remembers what was asked.
struct OneAnswer {
  explicit OneAnswer(std::string reply) {
    listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(listener, reinterpret_cast<sockaddr*>(&at), sizeof at);
    listen(listener, 1);
    socklen_t size = sizeof at;
    getsockname(listener, reinterpret_cast<sockaddr*>(&at), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port)) + "/a?b=c";
    server = std::thread([this, reply] {
      int client = accept(listener, nullptr, nullptr);
      char buffer[4096];
      ssize_t n = recv(client, buffer, sizeof buffer, 0);
      request.assign(buffer, size_t(std::max<ssize_t>(n, 0)));
      send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
      close(client);
    });
  }
  ~OneAnswer() {
    if (server.joinable()) server.join();
    close(listener);
  }
  int listener;
  Text url;
  std::string request;
  std::thread server;
};

std::string answer(const std::string& status, const std::string& body) {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
         body;
}

TEST(Http, GetsATextAndSendsItsHeaders) {
  OneAnswer server(answer("200 OK", "版本"));
  EXPECT_EQ(G_Fun::GetHttpWebRequest(server.url), "版本");
  server.server.join();
  EXPECT_EQ(server.request.substr(0, 17), "GET /a?b=c HTTP/1");
  EXPECT_NE(server.request.find("Accept-Language: zh-cn,en-us;q=0.5"), std::string::npos);
}

TEST(Http, TellsHowARequestOfBytesEnded) {
  std::string heard;
  auto fetch = [&](const Text& url, const std::string* post) {
    heard.clear();
    return G_Fun::GetHttpWebRequest4Byte(
        url, post, [&](const std::string& bytes) { heard += "got " + bytes; },
        [&](const Text&) { heard += "failed"; }, [&] { heard += ", end"; });
  };
  std::string body = "data";
  {
    OneAnswer server(answer("200 OK", ""));
    EXPECT_TRUE(fetch(server.url, &body));
    EXPECT_EQ(heard, "got , end");
    server.server.join();
    EXPECT_EQ(server.request.substr(0, 4), "POST");
    EXPECT_TRUE(server.request.ends_with("data"));
  }
  {
    OneAnswer server(answer("500 Broken", "x"));
    EXPECT_FALSE(fetch(server.url, nullptr));
    EXPECT_EQ(heard, "failed, end");
  }
  EXPECT_FALSE(fetch("http://127.0.0.1:1/", nullptr));
  EXPECT_FALSE(fetch("file:///etc/passwd", nullptr));
}

TEST(Http, GivesUpInTime) {
  OneAnswer server("");
  EXPECT_ANY_THROW(G_Fun::GetHttpWebRequest(server.url, 100));
}

TEST(Http, EncodesQueries) { EXPECT_EQ(G_Fun::urlEncode("a b&剑"), "a%20b%26%E5%89%91"); }

}  // namespace
