#include "core/cheat_fun.h"
#include "net/protocol/login_records.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/state_messages.h"
#include "server/frame/bounds.h"
#include "server/frame/passwords.h"
#include "server/frame/start_up.h"
#include "server_test.h"

namespace server {

TEST_F(ServerTest, ANewNameMakesAnAccountThatOnlyItsPasswordOpens) {
  const auto first = logIn("someone", "right one");
  EXPECT_TRUE(first->isSuc && first->isCreate);
  EXPECT_EQ(first->pwd, "right one");
  EXPECT_FALSE(storedState().has("right one") || storedState().has(first->m_oVC->key));
  const auto regions = G_Fun::getObFromJosn<SeverInfoD>(first->sever_info);
  EXPECT_EQ(regions->data["1"]->port, 8101);

  EXPECT_EQ(logIn("someone", "wrong one")->tips, "密码错误。");
  EXPECT_FALSE(logIn("short", "right one")->isSuc);
  const auto again = logIn("someone", "right one");
  EXPECT_TRUE(again->isSuc && !again->isCreate);
  EXPECT_EQ(again->id, first->id);
}

TEST_F(ServerTest, WrongPasswordsLockANameForOneAddressForAWhile) {
  logIn("someone", "right one");
  for (int i = 0; i < 5; ++i) logIn("someone", "wrong one", "10.0.0.7");
  EXPECT_FALSE(logIn("someone", "right one", "10.0.0.7")->isSuc);
  EXPECT_TRUE(logIn("someone", "right one", "10.0.0.8")->isSuc);
  pass(301);
  EXPECT_TRUE(logIn("someone", "right one", "10.0.0.7")->isSuc);
}

TEST_F(ServerTest, AddressesTakeTurnsToLogInAndEachHasFewPlaces) {
  std::vector<std::function<void()>> hashed;  // the ends of the hashing that has begun
  HttpService busy({.key = key_, .runAside = [&](const auto& work, const auto& then) {
                      work();
                      hashed.push_back(then);
                    }});
  Text order = "";
  int refused = 0;
  const auto logInFrom = [&](const Text& address, int times, const Text& name) {
    for (int i = 0; i < times; ++i) {
      WS_Login4UserNameC ask;
      ask.UserName = name;
      ask.Pwd = "secret";
      busy.answer("/login?v=" + CheatFun::AES_Encrypt(frames::body(ask), key_), address,
                  [&, address](const HttpAnswer& answer) {
                    const Text reply = CheatFun::AES_Decrypt(answer.body, key_);
                    if (frames::readBody<WS_Login4UserNameRC>(reply)->isSuc) order += address + " ";
                    else ++refused;
                  });
    }
  };
  logIn("somebody");
  logInFrom("A", 30, "somebody");
  EXPECT_EQ(refused, 30 - 1 - bounds().waitingLoginsPerAddress);
  logInFrom("B", 2, "somebody");
  logInFrom("C", 1, "newcomer");
  for (size_t i = 0; i < hashed.size(); ++i) std::exchange(hashed[i], nullptr)();
  EXPECT_TRUE(order.startsWith("A A B C A B A A")) << order;
}

TEST_F(ServerTest, ManyNewNamesFromOneAddressAreRefused) {
  int refused = 0;
  for (int i = 0; i < 30; ++i) refused += !logIn(format("throwaway{0}", i), "secret", "A")->isSuc;
  EXPECT_EQ(refused, 30 - bounds().newAccountsPerHour);
}

TEST(Passwords, AreSaltedAndCheckedAtTheirOwnCost) {
  const Text hash = hashPassword("secret", false);
  EXPECT_TRUE(matchesPassword("secret", hash));
  EXPECT_FALSE(matchesPassword("Secret", hash) || matchesPassword("", ""));
  EXPECT_NE(hashPassword("secret", true), hashPassword("secret", true));
}

TEST_F(ServerTest, OnlyTheTicketsKeyAdmitsASocket) {
  const auto other = logIn("somebody else");
  const Ptr<WS_Login4VerifyC> ticket = logIn("someone")->m_oVC;
  const int id = ticket->id;
  TestClient& client = connect();
  EXPECT_EQ(refusal(client, kPing), "请先登录。");
  refusal(client, kLogin4Verify, format(R"({"id":{0},"key":"forged"})", id));
  refusal(client, kLogin4Verify, format(R"({"id":{0}})", id));
  ticket->id = other->id;
  EXPECT_EQ(client.ask(kLogin4Verify, *ticket)->id, id);
  refusal(client, kLogin4Verify, *other->m_oVC);
}

TEST_F(ServerTest, ASecondLoginEndsTheFirstSessionAndItsTicket) {
  const Ptr<WS_Login4VerifyC> ticket = logIn("someone")->m_oVC;
  TestClient& first = connect();
  first.ask(kLogin4Verify, *ticket);
  TestClient& onOtherPort = connect(Port::Other);
  EXPECT_TRUE(onOtherPort.ask(kLogin4Verify, *ticket)->isSuc);
  EXPECT_TRUE(first.hasEnded());

  logIn("someone");
  EXPECT_TRUE(onOtherPort.hasEnded());
  EXPECT_EQ(onOtherPort.pushes(kFreeFlushTextChat).count(), 1);
  refusal(connect(), kLogin4Verify, *ticket);
}

TEST_F(ServerTest, RefusesBadNicknames) {
  play("Taken");
  TestClient& client = connect();
  client.ask(kLogin4Verify, *logIn("someone")->m_oVC);
  WS_RegisterC ask;
  for (const char* nick :
       {"", "一二三四五六", "a_b", "[b]", "a b", "系统", "阿飞", "秦天", "taken"}) {
    ask.nickName = nick;
    EXPECT_FALSE(client.ask(kRegister, ask)->isSuc) << nick;
  }
  ask.nickName = "一二三四五";
  EXPECT_EQ(client.ask(kRegister, ask)->showS, "一二三四五");
  ask.nickName = "又一个";  // the first answer may have been lost
  EXPECT_EQ(client.ask(kRegister, ask)->showS, "一二三四五");
}

TEST_F(ServerTest, MergesARegionOnceAndOnlyFromTheLoginsAddress) {
  WS_HeBingPreC ask;
  ask.id = logIn("someone", "secret", "10.0.0.7")->id;
  ask.dq = kClosedTestRegion;
  refusal(connect(Port::Region, "10.0.0.8"), kHeBingPre, ask);
  TestClient& client = connect(Port::Region, "10.0.0.7");
  EXPECT_TRUE(client.ask(kHeBingPre, ask)->isNeedHB);
  ask.isHB = true;
  EXPECT_TRUE(client.ask(kHeBingPre, ask)->isHB);
  const auto again = client.ask(kHeBingPre, ask);
  EXPECT_TRUE(again->isSuc && !again->isHB && !again->isNeedHB);
}

TEST_F(ServerTest, AnOutsideIdentityLogsInOnlyUnderTest) {
  auto isAccepted = [&] {
    const Text query = CheatFun::AES_Encrypt(R"({"QQ_UID":"abc"})", key_);
    return CheatFun::AES_Decrypt(get("/login?v=" + query).body, key_).has("isSuc");
  };
  EXPECT_TRUE(isAccepted());
  closeWorld();
  openWorld({.database = ":memory:", .time = kStart});
  EXPECT_FALSE(isAccepted());
}

TEST_F(ServerTest, NamesTheNextTestAccountOnlyUnderTest) {
  TestClient& first = play("甲");
  TestClient& last = play("乙");
  EXPECT_EQ(first.ask(kFreeTest_GetNextUid)->uid, toText(last.id()));
  EXPECT_EQ(last.ask(kFreeTest_GetNextUid)->uid, toText(first.id()));
  closeWorld();
  openWorld({.database = ":memory:", .time = kStart});
  EXPECT_TRUE(play("丙").ask(kFreeTest_GetNextUid)->uid.isNone());
}

TEST_F(ServerTest, AnswersTheOtherHttpPaths) {
  EXPECT_GT(G_Fun::getObFromJosn<QoxVersionData>(get("/qox_version?v=1&uid=x").body)->version, 0);
  const HttpAnswer news = get("/Universal?fun=CheckNewGame&uid=x");
  EXPECT_TRUE(news.status == 200 && news.body.empty());
  EXPECT_TRUE(get("/MoreGame?qu_dao=x").body.startsWith("["));
  EXPECT_EQ(get("/Universal?uid=%zz&fun=Check%4EewGame").status, 200);
  EXPECT_EQ(get("/login?v=%zz%4").status, 400);
  EXPECT_EQ(get("/../world.sqlite").status, 404);
}

}  // namespace server
