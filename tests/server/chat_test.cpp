/*
 * Sends lines, reports and gifts between several clients and checks who may see or do what. Most
 * tests write through one client and read through another, using the lists, the unread counts and
 * the pushes. Reading a channel changes its unread count, so counts are checked before the texts.
 * Masters and pupils must be linked by code before they can talk privately or exchange arts.
 */
#include "server/community/chat.h"

#include "net/protocol/chat_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/friend_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/service_messages.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using enum ChatMode;

struct ChatTest : ServerTest {
  static WS_FreeSendChatMsgC line(ChatMode mode, const Text& text, int to = 0) {
    WS_FreeSendChatMsgC ask;
    ask.m_oE = mode;
    ask.c = text;
    ask.to_id = to;
    return ask;
  }
  static void say(TestClient& he, ChatMode mode, const Text& text, int to = 0) {
    // A line sent too soon after the last one is refused, so each call waits two seconds first.
    pass(2);
    const auto reply = he.ask(kFreeSendChatMsg, line(mode, text, to));
    EXPECT_TRUE(reply->isSuc) << reply->tips;
  }
  // The texts of a channel, joined by blanks.
  static Text read(TestClient& he, ChatMode mode, int partner = 0, int above = 0) {
    WS_FreeGetChatListC ask;
    ask.m_oE = mode;
    ask.to_id = partner;
    // Only lines with a higher id than this are returned; 0 asks for the newest ones.
    ask.startNum = above;
    const auto reply = he.ask(kFreeGetChatList, ask);
    Text texts = "";
    for (const auto& one : reply->list_h) texts += one->c + " ";
    return texts.trim();
  }
  // Returns the server's tip, which is empty when the two have been linked.
  static Text takeAsMaster(TestClient& pupil, TestClient& master) {
    WS_FR_JieYinMaC ask;
    ask.jym = master.ask(kFR_JieYinMa, R"({"isGet":true})")->jym;
    return pupil.ask(kFR_JieYinMa, ask)->tips;
  }
  static Text about(const TestClient& he) { return Text("{\"id\":") + he.id() + "}"; }
  static WS_FR_GeiYuC gift(const Text& art, const TestClient& to) {
    WS_FR_GeiYuC ask;
    ask.n = art;
    ask.o_id = to.id();
    return ask;
  }
};

TEST_F(ChatTest, AWorldLineReachesEverybodyAndCountsForTheOthers) {
  TestClient &he = play("甲"), &other = play("乙");
  say(he, World, "一");
  EXPECT_EQ(other.pushes(kFreeFlushChatMode).last()->m_oE, World);
  say(other, World, "二");
  const int world = he.ask(kFreeGetChatNum)->startNum;
  restart();
  EXPECT_EQ(he.ask(kFreeGetChatNum)->startNum, world) << "clients file the chat under it";

  const auto first = other.ask(kFreeGetChatList, R"({"m_oE":2})")->list_h.first();
  EXPECT_EQ(first->n + first->fs_dq, "甲1");
  EXPECT_EQ(first->pd_id, he.id());
  // Asking above the first line's id leaves only the second.
  EXPECT_EQ(read(other, World, 0, first->c_id), "二");
  // His own line does not count as unread, so one of the two remains. Sending the id of the last
  // line he saw brings it to 0.
  EXPECT_EQ(other.ask(kFreeGetChatNum)->w, 1);
  EXPECT_EQ(other.ask(kFreeGetChatNum, Text("{\"w\":") + first->c_id + "}")->w, 0);
}

TEST_F(ChatTest, PrivateAndSectLinesNeverReachAThird) {
  TestClient &master = play("甲"), &pupil = play("乙"), &third = play("丙");
  takeAsMaster(pupil, master);
  // The third is a pupil of the same master but joins no sect, so neither tie may let him see the
  // others' lines.
  takeAsMaster(third, master);
  for (TestClient* member : {&master, &pupil}) {
    ASSERT_TRUE(member->ask(kZM_Join, R"({"zm_id":1})")->isSuc);
  }
  // Drops the pushes from the setup, so that only the three lines below are counted.
  third.received.clear();
  say(master, ShiTu, "私", pupil.id());
  say(master, ZongMen, "宗");
  transact([&] { chat::postTo(Account(pupil.id()), {.text = "告"}); });
  EXPECT_TRUE(third.pushes(kFreeFlushChatMode).empty());
  EXPECT_EQ(pupil.pushes(kFreeFlushChatMode).count(), 3);

  EXPECT_EQ(read(third, ShiTu, master.id()) + read(third, ShiTu, pupil.id()) +
                read(third, ZongMen) + read(third, SystemE),
            "");
  // Must come before the read below, which sets the count to 0.
  EXPECT_EQ(pupil.ask(kFreeGetChatNum)->st, 1);
  EXPECT_EQ(pupil.ask(kFR_GetList)->list.first()->msgC->unReadNum, 1);
  EXPECT_EQ(read(pupil, ShiTu, master.id()) + read(pupil, ZongMen) + read(pupil, SystemE),
            "私宗告");
  EXPECT_EQ(pupil.ask(kFreeGetChatNum)->st, 0);
  EXPECT_EQ(master.ask(kFR_GetList)->list.first()->nick, "乙") << "the newest talk comes first";
}

TEST_F(ChatTest, RefusesForgedLines) {
  TestClient &he = play("甲"), &stranger = play("乙");
  // The forgeries are channels closed to him, a stranger or himself as partner, a blank line, a
  // line break and 101 characters.
  for (const auto& forged :
       {line(SystemE, "甲"), line(YueZhan, "甲"), line(JiaZu, "甲"), line(ZongMen, "甲"),
        line(ShiTu, "甲", stranger.id()), line(ShiTu, "甲", he.id()), line(World, " "),
        line(World, "上\n下"), line(World, std::string(101, 'x'))}) {
    refusal(he, kFreeSendChatMsg, forged);
  }
  // Exactly 100 characters are allowed, and the next line fails only because no time has passed.
  say(he, World, std::string(100, 'x'));
  refusal(he, kFreeSendChatMsg, line(World, "too soon"));
  // With the long line this makes 20, the day's whole allowance.
  for (int i = 1; i < 20; ++i) say(he, World, "甲");
  // Waits out the pause between lines, so the refusal below can only come from the allowance.
  pass(2);
  EXPECT_EQ(he.ask(kFreeGetPD_Base)->ChatTime, 0);
  EXPECT_EQ(refusal(he, kFreeSendChatMsg, line(World, "甲")), "发送次数已经用完。");
  pass(kDay);
  EXPECT_EQ(he.ask(kFreeGetPD_Base)->ChatTime, 20);
}

TEST_F(ChatTest, AChannelKeepsTwoHundredLinesAndShowsTheNewest) {
  TestClient& he = play("甲");
  transact([&] {
    for (int i = 1; i <= 205; ++i) {
      chat::post({World}, {.text = toText(i)});
      chat::postTo(Account(he.id()), {.text = toText(i)});
    }
    // 410 lines were posted in two channels and 400 are left, so old lines go as new ones come,
    // within the same transaction.
    EXPECT_EQ(sqlNumber("SELECT COUNT(*) FROM chat_lines"), 400);
  });
  EXPECT_TRUE(read(he, World).startsWith("186 187"));
  EXPECT_TRUE(read(he, SystemE).startsWith("176 177"));
}

TEST_F(ChatTest, ReportsFromThreeAddressesMuteForADayAndFromThreeMoreForGood) {
  TestClient& he = play("甲");
  // They were made at this address and have moved since.
  const auto reporterAt = [&](const Text& nick, const Text& address) {
    TestClient& one = play(nick);
    seated(one, [&](Seat& seat) {
      seat.player().m_uBodyExp = 12001;
      // Each reporter gets a login address of his own, so only the address where the account was
      // made can tie them together.
      sql("UPDATE accounts SET created_address = ?, login_address = ? WHERE id = ?", address, nick,
          one.id());
    });
    return &one;
  };
  const auto report = [&](const Text& nick, const Text& address) {
    EXPECT_TRUE(reporterAt(nick, address)->ask(kFreeJuBao, about(he))->isSuc);
  };
  TestClient& newcomer = play("新来的");
  seated(newcomer, [](Seat& seat) { seat.player().m_uB_ZhiZi = 40; });
  pass(30 * kDay);
  EXPECT_EQ(refusal(newcomer, kFreeJuBao, about(he)), "修为到了金丹期才能举报他人。");
  TestClient& first = *reporterAt("乙", "10.0.0.1");
  first.ask(kFreeJuBao, about(he));
  refusal(first, kFreeJuBao, about(he));
  refusal(he, kFreeJuBao, about(he));
  // Together with the first report these are four from one address and count as one, so the next
  // address is only the second.
  for (const char* nick : {"小一", "小二", "小三"}) report(nick, "10.0.0.1");
  report("丙", "10.0.0.2");
  say(he, World, "还能说");
  report("丁", "10.0.0.3");
  EXPECT_EQ(refusal(he, kFreeSendChatMsg, line(World, "甲")), "你已被禁言，24小时后解除。");
  // While he is muted, no further report is accepted.
  refusal(*reporterAt("戊", "10.0.0.4"), kFreeJuBao, about(he));
  pass(kDay);
  // The end of the mute does not let the same account report him again.
  refusal(first, kFreeJuBao, about(he));
  report("己", "10.0.0.5");
  report("庚", "10.0.0.6");
  say(he, World, "又能说");
  // The third new address since the mute makes it permanent, and thirty days do not lift it.
  report("辛", "10.0.0.7");
  restart(30 * kDay);
  EXPECT_EQ(refusal(he, kFreeSendChatMsg, line(World, "甲")), "你已被永久禁言。");
  // As docs/server.md tells the host.
  transact([&] {
    // Both the verdict and the reports behind it must go; otherwise the old addresses would still
    // stand against him.
    sql("DELETE FROM records WHERE name = 'ChatConduct' AND account = ?", he.id());
    sql("DELETE FROM chat_reports WHERE accused = ?", he.id());
  });
  report("壬", "10.0.0.8");
  say(he, World, "又能说");
}

TEST_F(ChatTest, APupilHasOneMasterUntilHeFinishes) {
  TestClient &master = play("甲"), &pupil = play("乙"), &third = play("丙");
  const Text code = master.ask(kFR_JieYinMa, R"({"isGet":true})")->jym;
  // A code is accepted in lower case, and with isPre it only shows whose it is.
  EXPECT_EQ(pupil.ask(kFR_JieYinMa, R"({"isPre":true,"jym":")" + code.lower() + "\"}")->nick, "甲");
  EXPECT_TRUE(pupil.ask(kFR_GetList)->list.empty()) << "looking a code up links nobody";
  // A percent sign would match any code if the lookup compared by pattern.
  refusal(pupil, kFR_JieYinMa, R"({"jym":"%"})");
  EXPECT_EQ(takeAsMaster(pupil, pupil), "不能拜自己为师。");
  EXPECT_TRUE(takeAsMaster(pupil, master).empty());
  restart();
  EXPECT_EQ(master.ask(kFR_JieYinMa, R"({"isGet":true})")->jym, code);
  EXPECT_EQ(takeAsMaster(pupil, third), "你已经有师父了。");
  EXPECT_EQ(takeAsMaster(master, pupil), "你们已经是师徒或好友了。");
  EXPECT_TRUE(pupil.ask(kFR_GetList)->list.first()->msgC->isShiFu);
  EXPECT_FALSE(master.ask(kFR_GetList)->list.first()->msgC->isChuShi);

  seated(pupil, [](Seat& seat) { seat.player().m_uBodyExp = 100000; });
  const auto page = master.ask(kFR_GetList, R"({"page":7})");
  // There is only one page, so page 7 falls back to it.
  EXPECT_EQ(page->page, 1);
  EXPECT_TRUE(page->list.first()->msgC->isChuShi);
  EXPECT_TRUE(read(master, SystemE).has("【乙】出师了"));
  EXPECT_TRUE(read(pupil, SystemE).has("你出师了"));
}

TEST_F(ChatTest, APairExchangesFiveArtsEver) {
  TestClient &master = play("甲"), &pupil = play("乙");
  seated(master, [](Seat& seat) {
    seat.give("裁纸刀", 9);
    seat.give("飞签雨", 1);
    seat.give("站桩功", 1, {.bound = true});
    seat.give("灵石", 99);
  });
  refusal(master, kFR_GeiYu, gift("裁纸刀", pupil));
  takeAsMaster(pupil, master);
  // The four are an art held only once, a bound art, something that is no art, and an art he does
  // not have.
  for (const char* goods : {"飞签雨", "站桩功", "灵石", "铁线缠"}) {
    refusal(master, kFR_GeiYu, gift(goods, pupil));
  }
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(master.ask(kFR_GeiYu, gift("裁纸刀", pupil))->isSuc);
  // Gifts in both directions count towards the five: four from the master and one from the pupil.
  EXPECT_TRUE(pupil.ask(kFR_GeiYu, gift("裁纸刀", master))->isSuc);
  // 9 less 4 given and 1 received makes 6; the pupil has 4 less 1.
  EXPECT_EQ(countOf(master, "裁纸刀"), 6);
  EXPECT_EQ(countOf(pupil, "裁纸刀"), 3);

  say(master, ShiTu, "私", pupil.id());
  EXPECT_EQ(refusal(pupil, kFR_DuanJiao, about(master)), "灵石不足。");
  EXPECT_TRUE(master.ask(kFR_DuanJiao, about(pupil))->isSuc);
  // Breaking the tie costs the one who asks for it 50 of his 99 stones.
  EXPECT_EQ(countOf(master, "灵石"), 49);
  EXPECT_TRUE(pupil.ask(kFR_GetList)->list.empty());
  EXPECT_TRUE(read(pupil, SystemE).has("【甲】与你断交了。"));
  takeAsMaster(pupil, master);
  // The old private lines went with the tie and do not return when it is made again.
  EXPECT_EQ(read(pupil, ShiTu, master.id()), "");
  // The count of gifts outlasts the break, and with 6 copies left a shortage is not the cause.
  EXPECT_EQ(refusal(master, kFR_GeiYu, gift("裁纸刀", pupil)), "你们之间已经赠送过5个功法了。");
}

}  // namespace
}  // namespace server
