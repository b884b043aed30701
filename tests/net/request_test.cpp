#include "net/request.h"

#include "activities/fs_ma.h"
#include "activities/qi_yu_win.h"
#include "community/chat_history.h"
#include "community/contests/bw_rank_ma.h"
#include "community/rank_requests.h"
#include "core/time_manage.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/online_game.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/room_messages.h"
#include "net/protocol/state_messages.h"
#include "ui/confirm_win.h"
#include "ui/top_win_base.h"
#include "ui/ui_manage.h"

namespace {

using testing::IsSubstring;
struct Requests : OnlineGame {};

TEST_F(Requests, ShowARefusalAndSkipTheCallback) {
  const struct {
    const char* reply;
    RefusalTips tips;
    const char* shown;
    int done, refused;
  } cases[] = {
      {R"({"isSuc":true,"tips":"不说"})", RefusalTips::Lines, "", 1, 0},
      {R"({"tips":"一\n\n二"})", RefusalTips::Lines, "一||二|", 0, 1},
      {R"({"tips":"一\n二"})", RefusalTips::Whole, "一\n二|", 0, 1},
      {R"({"tips":"一"})", RefusalTips::None, "", 0, 1},
      {"{}", RefusalTips::Lines, "操作失败，请检测网络是否连接。|若网络无问题，请尝试重进游戏。|",
       0, 1},
      {"null", RefusalTips::Whole, "操作失败，请检测网络是否连接。|", 0, 1},
  };
  for (const auto& c : cases) {
    int done = 0, refused = 0;
    answers[kFreeFB_Grub.id] = c.reply;
    request(kFreeFB_Grub, {}, [&] { ++done; },
            {.tips = c.tips, .refused = [&](auto&) { ++refused; }});
    std::string shown;
    setLogListener([&](LogLevel level, std::string_view line) {
      if (level == LogLevel::Info) shown += std::string(line) + "|";
    });
    run(0.06f);
    setLogListener({});
    EXPECT_EQ(shown, c.shown);
    EXPECT_EQ(done, c.done) << c.reply;
    EXPECT_EQ(refused, c.refused) << c.reply;
  }
}

TEST_F(Requests, FillInTheSaveKindAndOutliveTheirWindow) {
  Ptr<NoBody> window = New;
  bool ran = false;
  request(kFreeFB_Grub, {}, [&] { ran = true; }, {.owner = window.get()});
  window = nullptr;
  run(0.06f);
  EXPECT_FALSE(ran);
  EXPECT_EQ(asked[kFreeFB_Grub.id], R"({"s_e":1})");
  request(kFreeFB_Grub, {}, nullptr, {.ownSaveKind = true});
  EXPECT_EQ(asked[kFreeFB_Grub.id], "{}");
}

TEST_F(Requests, GiveUpOnlyWithoutAReadableReply) {
  int gaveUp = 0;
  for (const char* reply : {R"({"isSuc":true})", "{}", "[1"}) {
    answers[kFreeFB_Grub.id] = reply;
    request(kFreeFB_Grub, {}, nullptr, {.unanswered = [&] { ++gaveUp; }});
  }
  run(3.7f);
  EXPECT_EQ(gaveUp, 1);
}

// These requests open a window, and later fetch anew what it shows.
TEST_F(Requests, OpenNoWindowAgainThatWasClosedMeanwhile) {
  Manage::m_oF_BaseC = make<F_BaseC>();
  answers[kFreeFS_GetRandShop.id] = answers[kFreeFS_GetEquipShop.id] = answers[kMI_GetChangKu.id] =
      R"({"isSuc":true,"dic":{}})";
  const std::function<void()> fetches[] = {
      &FS_Ma::BuySuiPian,
      &FS_Ma::BuyEquip,
      &FS_Ma::WS_EC_GetInfo,
      &QiYu_Win::WS_QY_List,
      &ManageWS4Normal::WS_DR_GetShopScore,
      &ManageWS4Normal::WS_MI_GetChangKu,
      &BW_Rank_Ma::WS_LD_PD_List,
      [] { BW_Rank_Ma::WS_FreePK_BiWuPiPaiTime(true); },
      [] { FS_Ma::WS_FR_GetList(1); },
      [] { F_Rank_Ma::WS_FreeRK_FT_List(1, true); },
      [] { F_Rank_Ma::WS_Free_GetZM_Rank(1); },
      [] { LS_Rank_Ma::WS_Free_GetLS_Rank(1, true); },
  };
  for (const auto& fetch : fetches) {
    fetch();
    run(0.5f);
    const Ref<TopWinBase> window = UIManage::GI()->m_oParent->below<TopWinBase>();
    ASSERT_TRUE(window);
    fetch();
    window->Remove();
    run(0.5f);
    EXPECT_FALSE(UIManage::GI()->m_oParent->below<TopWinBase>());
  }
}

TEST_F(Requests, AreAnsweredLocallyInTheStory) {
  Text got;
  const auto send = [&] {
    const auto local = [](const WS_FreeUseGoodsC&) {
      return frames::readBody<WS_FreeUseGoodsRC>(R"({"n":"本地"})");
    };
    request(kFreeUseGoods, {}, [&](const auto& reply) { got = reply.n; }, {.inStory = local});
    run(0.06f);
  };
  answers[kFreeUseGoods.id] = R"({"n":"远方"})";
  send();
  EXPECT_EQ(got, "远方");
  Manage::m_uNowChapter = 1;
  send();
  EXPECT_EQ(got, "本地");
}

TEST_F(Requests, TellTheGrowthSinceTheLastVisit) {
  answers[kFreeGetPD_Base.id] =
      R"({"isSuc":true,"start":1000,"now":1239,"b":1300,"x":4,"add":1212.5,
      "m_sLast":"内功","add4JLZ":0.005,"list_dw_sd":[{"n":"阿青","b":9,"add_b":2},{"n":"生人","add_x":1},null]})";
  ManageWS::WS_FlushSeverInfo();
  run(0.1f);
  EXPECT_PRED_FORMAT2(
      IsSubstring, "在上次自动修炼期间，你获得了 1,212.50 炼体经验。\n阿青 获得了 2.00 炼体经验。",
      narrated());
  EXPECT_EQ(narrated().find("生人"), std::string::npos);
  EXPECT_EQ(player().m_uBodyExp, 1300);
  EXPECT_EQ(ManageSave::GI()->getPD_SD("阿青")->m_body, 9);
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 2);

  answers[kFreeGetPD_Base.id] = R"({"isSuc":true,"add":0.004,"m_sLast":"心法"})";
  ManageWS::WS_FlushSeverInfo();
  run(0.1f);
  EXPECT_EQ(narrated().find("修真经验"), std::string::npos) << "nothing worth telling";

  answers[kFreeGetPD_Base.id] = "{}";
  ManageWS::WS_FlushSeverInfo();
  run(0.1f);
  EXPECT_TRUE(ConfirmWin::GI()) << "a refusal offers to reconnect";
}

TEST_F(Requests, BeginANewDayWithoutAWordAndTellItsGrowthLater) {
  answers[kFreeGetPD_Base.id] =
      R"({"isSuc":true,"b":5,"ChatTime":9,"m_sFengShui":"火","add":5,"m_sLast":"内功",
      "list_dw_sd":[{"n":"阿青","add_x":2}]})";
  const std::string narratedBefore = narrated();
  push(kFreeFlushTS_Dic.id, "{}");
  run(0.1f);
  EXPECT_EQ(player().m_uBodyExp, 5);
  EXPECT_EQ(ManageWS::m_uChatTimes, 9);
  EXPECT_EQ(Manage::m_sFengShui, "火");
  EXPECT_EQ(narrated(), narratedBefore);
  EXPECT_FALSE(XiuLianUI_Ma::GI());

  answers[kFreeGetPD_Base.id] = R"({"isSuc":true,"add":1,"m_sLast":"心法",
      "list_dw_sd":[{"n":"阿青","add_x":1}]})";
  enter();  // he has left, and comes back
  EXPECT_PRED_FORMAT2(IsSubstring,
                      "你获得了 5.00 炼体经验。\n在上次自动修炼期间，你获得了 1.00 修真经验。\n"
                      "阿青 获得了 3.00 修真经验。",
                      narrated());
}

TEST_F(Requests, CollectTheOldTrackBeforeTheNewOneBegins) {
  answers[kFreeChangeLastXL.id] = R"({"isSuc":true,"m_sLast":"心法"})";
  ManageWS::WS_SetLastXL("心法");
  run(0.1f);
  EXPECT_EQ(asked[kFreeGetPD_Base.id], R"({"s_e":1,"m_sLast":"内功"})");
  EXPECT_EQ(player().m_sLastXiuLian, "心法");
  EXPECT_PRED_FORMAT2(IsSubstring, "你运起【基础心法】进行自动修炼。", narrated());
}

TEST_F(Requests, BookTheStonesOfTheCitiesButOnlyShowTheElements) {
  answers[kFreeSL_GetCityAdd.id] = R"({"addNum":30,"addLS":2,"addWH_LS":{"金":1,"木":0.5}})";
  ManageWS::WS_FreeSL_GetCityAdd(false, true);
  run(0.1f);
  EXPECT_PRED_FORMAT2(IsSubstring,
                      "2.00 灵石。\n在你的阵营中，根据你的势力值，获得了 1.00 金，0.50 木。",
                      narrated());
  EXPECT_EQ(player().getLS_Num(), 2);
  EXPECT_EQ(player().getGoodsNum("金"), 0);
}

// The answer counts for the world with this number.
struct UnreadLines : Requests {
  void count(const Text& reply) {
    answers[kFreeGetChatNum.id] = reply;
    ManageWS::WS_FreeGetChatNum(true);
    run(0.1f);
  }
  static void read(int id) {
    const auto line = make<WS_FreeGetChatListRC_One>();
    line->c_id = id;
    ChatHistory::ofCurrentSave().SaveChatMsg(ChatMode::World, line, 0);
  }
  static Ptr<ChatSaveMsg> kept(ChatMode e) { return ChatHistory::ofCurrentSave().GetChatMsg(e); }
};

TEST_F(UnreadLines, AreThoseAboveTheLastReadEvenAfterTheLinesHaveGone) {
  count(R"({"w":3,"zm":2,"startNum":55})");
  EXPECT_EQ(kept(ChatMode::ZongMen)->un_num, 2);
  for (int id = 1; id <= 22; ++id) read(std::min(id, 21));
  EXPECT_EQ(kept(ChatMode::World)->m_oList.first()->c_id, 2) << "twenty, each once";
  enter();
  EXPECT_EQ(kept(ChatMode::World)->m_oList.count(), 0) << "an entry fetches the lines anew";
  count(R"({"startNum":55})");
  EXPECT_EQ(asked[kFreeGetChatNum.id], R"({"s_e":1,"startNum":55,"w":21})");
  count(R"({"w":1,"startNum":55,"needClearFS":true})");
  EXPECT_EQ(kept(ChatMode::World)->lastRead, 0);
  EXPECT_EQ(kept(ChatMode::World)->un_num, 1);
}

TEST_F(UnreadLines, OfEachWorldAreKeptApart) {
  for (const SaveDataE kind : {SaveDataE::YueKa_FS, SaveDataE::YueKa_Son}) {
    ManageSave::GI()->SD->sd_type = kind;
    count(R"({"startNum":55})");
    read(21);
    count(R"({"startNum":56})");
    EXPECT_EQ(kept(ChatMode::World)->m_oList.count(), 0);
    EXPECT_FALSE(asked[kFreeGetChatNum.id].has("21")) << "asks again with the ids of this world";
    count(R"({"startNum":55})");
    EXPECT_EQ(kept(ChatMode::World)->lastRead, 21);
    EXPECT_TRUE(asked[kFreeGetChatNum.id].has("21"));
  }
}

}  // namespace
