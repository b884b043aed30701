/*
 * Binds phones and outside identities to accounts and checks the limits: tries, time, one owner
 * and one reward. The reply does not reveal a phone code, so the tests fetch it from the outbox
 * with a test order. A world opened without test settings refuses both kinds of binding.
 */
#include "server/frame/start_up.h"
#include "server_test.h"

namespace server {

TEST_F(ServerTest, APhoneCodeBearsFiveTriesAndTenMinutes) {
  TestClient& he = play("甲");
  auto newCode = [&] {
    EXPECT_EQ(he.ask(kUI_GetYZM, R"({"phone":"123"})")->yzm, 0);
    return runTestOrder("outbox", he.id(), "");
  };
  auto binds = [&](const Text& code) {
    return he.ask(kUI_BangDingPhone, R"({"phone":"123","yzm":)" + code + "}")->isSuc;
  };
  const Text guessedAt = newCode();
  for (int i = 0; i < 5; ++i) EXPECT_FALSE(binds("1"));
  // Five wrong tries have used the code up, so even the right one fails.
  EXPECT_FALSE(binds(guessedAt));
  const Text old = newCode();
  pass(10 * kMinute);
  EXPECT_FALSE(binds(old));
  EXPECT_TRUE(binds(newCode()));
  refusal(play("乙"), kUI_GetYZM, R"({"phone":"123"})");
}

TEST_F(ServerTest, AnIdentityBelongsToOneAccountAndPaysOnce) {
  TestClient& he = play("甲");
  EXPECT_TRUE(he.ask(kUI_BangDingQQ, R"({"uid":"a"})")->isSuc);
  EXPECT_EQ(countOf(he, "灵石"), 50);
  refusal(he, kUI_BangDingQQ, R"({"uid":"b"})");
  refusal(play("乙"), kUI_BangDingQQ, R"({"uid":"a"})");
}

TEST_F(ServerTest, NothingIsBoundOutsideTests) {
  // The fixture's world allows test bindings, so it is replaced by an ordinary one.
  closeWorld();
  openWorld({.database = ":memory:", .time = kStart});
  TestClient& he = play("甲");
  EXPECT_TRUE(refusal(he, kUI_GetYZM, R"({"phone":"123"})").has("不发短信"));
  EXPECT_TRUE(refusal(he, kUI_BangDingQQ, R"({"uid":"a"})").has("不绑定"));
}

}  // namespace server
