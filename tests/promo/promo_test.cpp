#include <functional>
#include <memory>
#include <vector>

#include "activities/fs_ma.h"
#include "core/deployment.h"
#include "core/time_manage.h"
#include "engine/services.h"
#include "engine/touch.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/online_game.h"
#include "promo/gift_controls.h"
#include "promo/gift_ma.h"
#include "promo/manage_ads.h"
#include "promo/payment_windows.h"
#include "promo/pelsha_c.h"
#include "promo/qq_records.h"
#include "promo/vandu_ads_helper.h"

namespace {

// Shows nothing; the test makes its reports.
struct HeldAdverts : Adverts {
  bool available() override { return true; }
  Network network() override { return Network::Carrier; }
  void start(const Text&, const Text&, std::function<void(bool)> started) override {
    started(true);
  }
  void setListener(Reports given) override { reports = std::move(given); }
  Reports reports;
};

struct RecordedSharing : Sharing {
  bool available() override { return true; }
  void share(const Card& given, SocialHandler done) override {
    card = given;
    done({SocialResult::State::Success, New});
  }
  Card card;
};

struct Promo : OnlineGame {
  ~Promo() override {
    setAdverts(nullptr);
    setSharing(nullptr);
    for (const char* key : {"support_group", "week_code_factor", "week_code_offset"}) {
      setDeployment(key, "");
    }
  }
  static Adverts::Reports& useAdverts() {
    setAdverts(std::make_unique<HeldAdverts>());
    Zq_RewardVideo::GI()->startService();
    return static_cast<HeldAdverts&>(adverts()).reports;
  }
  void loadVideo() {
    ManageAds::LoadAds(false, nullptr, [this](bool isWatched) { ends += isWatched ? "W" : "-"; });
  }
  static GiftMa& openGifts() {
    ShowGiftWin();
    run(0.1f);
    return *GiftMa::GI();
  }
  std::string ends;
};

TEST_F(Promo, ADesktopHasNoVideoAndSkipsThoseThatDecideNothing) {
  loadVideo();
  EXPECT_TRUE(touch::enabled());
  ManageAds::afterAnyOutcome(true, nullptr, [&] { ends += "reset"; });
  run(4);
  EXPECT_EQ(ends, "reset");
  EXPECT_EQ(times("本机没有广告可看。"), 1);
}

TEST_F(Promo, EveryCourseOfAVideoEndsOnceAndGivesInputBack) {
  Adverts::Reports& reports = useAdverts();
  using Step = std::function<void()>;
  const Step starts = reports.playStarted, waits = [] { run(4); };
  const Step fails = [&] { reports.playFailed("x"); }, asksAgain = [&] { loadVideo(); };
  const Step watched = [&] { reports.closed(true); }, skipped = [&] { reports.closed(false); };
  struct Case {
    const char* name;
    std::vector<Step> course;
    const char* ends;
  };
  const Case cases[] = {
      {"a long video", {starts, waits, watched}, "W"},
      {"closed without a start", {watched}, "W"},
      {"failed", {starts, waits, fails}, "-"},
      {"never started", {}, "-"},
      {"failed after the time-out", {waits, fails}, "-"},
      {"closed after the time-out", {waits, watched}, "-W"},
      {"asked twice", {asksAgain, skipped}, "-"},
  };
  for (const Case& c : cases) {
    ends = "";
    loadVideo();
    EXPECT_FALSE(touch::enabled()) << c.name;
    for (const Step& step : c.course) step();
    run(4);
    EXPECT_EQ(ends, c.ends) << c.name;
    EXPECT_TRUE(touch::enabled()) << c.name;
  }
}

TEST_F(Promo, ALateReportRepeatsNoResetAndANewSceneTakesInput) {
  Adverts::Reports& reports = useAdverts();
  int resets = 0;
  ManageAds::afterAnyOutcome(true, nullptr, [&] { ++resets; });
  run(3.2f);
  reports.closed(true);
  run(0.1f);
  EXPECT_EQ(resets, 1);
  loadVideo();
  Scene::GI().clear();
  EXPECT_TRUE(touch::enabled());
}

TEST_F(Promo, ARewardThatArrivesInTheStoryMakesNoSaveAndKeepsTheDate) {
  answers[WS_Enum::WS_Buy4Ads] = R"({"isSuc":true,"addTQ":500})";
  const auto rewardAfterLeaving = [] {
    Manage::m_uNowChapter = 100;
    VanduAdsHelper::WS_Buy4Ads();
    Manage::m_uNowChapter = 1;
    TimeManage::GI().SetTime(1, 1, 9);
    run(0.1f);
    finishWrites();
  };
  const double copper = player().m_uTongQian;
  rewardAfterLeaving();
  EXPECT_EQ(player().m_uTongQian, copper + 500);
  EXPECT_FALSE(SaveData::isFileExists("qox_save01"));

  TimeManage::GI().SetTime(1, 1, 3);
  ManageSave::GI()->Save(true);
  rewardAfterLeaving();
  EXPECT_EQ(TimeManage::GI().getTimeD()->GetD(), 9);
  const Ptr<SaveData> slot = SaveData::Load();
  EXPECT_EQ(slot->m_oPlayer->m_uTongQian, copper + 1000);
  EXPECT_EQ(slot->m_uDay, 3);
}

TEST_F(Promo, ANativeLoginGivesItsOpenIdAndNeverAnEmptyOne) {
  List<Ptr<QQ_LoginData>> logins = New;
  Pelsha_C::GI()->SetCB([&](const Text& data) { logins.add(QQ_LoginData::read(data)); });
  Pelsha_C::GI()->LoginSuccess4QQ("abc");
  Pelsha_C::GI()->LoginSuccess4QQ("");
  EXPECT_EQ(logins[0]->userID, "abc");
  EXPECT_FALSE(logins[1]);
}

TEST_F(Promo, TheRedeemCodeNeedsItsSettings) {
  EXPECT_FALSE(isWeeklyCode(""));
  setDeployment("support_group", "123");
  setDeployment("week_code_factor", "0");
  setDeployment("week_code_offset", "77");
  openGifts().m_oDHM_C->onClick();
  run(0.5f);
  for (const char* typed : {" 77", "77"}) {
    CharacterManage::GI()->getTopWin()->setInputS(typed);
    CharacterManage::GI()->Click4COD(1);
    run(0.5f);
  }
  EXPECT_EQ(times("输入错误"), 1);
  EXPECT_EQ(times("输入正确"), 1);
  EXPECT_FALSE(CharacterManage::GI()->getTopWin());
}

TEST_F(Promo, TheOtherWorldHasOnlyAdvice) {
  ManageSave::GI()->SD->sd_type = SaveDataE::YueKa_Son;
  for (GiftOneClick* tab : openGifts().object()->all<GiftOneClick>()) {
    EXPECT_EQ(tab->object()->active(), tab->object()->name == "攻略BG") << tab->object()->name;
  }
}

TEST_F(Promo, RepliesThatAreNeverRequestedAreHandled) {
  setSharing(std::make_unique<RecordedSharing>());
  TiYanC::WS_UI_YaoQing(R"({"tips":"不行甲"})");
  TiYanC::WS_FreeFS_TiYan(R"({"tips":"不行乙"})");
  openGifts().object()->needBelow<TiYanC>().WS_UI_FengXiang(R"({"isSuc":true,"yqm":"123456"})");
  run(3);
  for (const char* toast : {"不行甲", "不行乙", "分享成功"}) {
    EXPECT_EQ(times(toast), 1) << toast;
  }
  const Sharing::Card& card = static_cast<RecordedSharing&>(sharing()).card;
  EXPECT_TRUE(card.text.has("邀请码123456,灵石"));
  EXPECT_TRUE(std::filesystem::exists(card.imagePath.str()));
}

TEST_F(Promo, TheGroupCodesReplyAsksAgainOrOpensTheRechargeWindow) {
  answers[WS_Enum::WS_FreeBuy_JiaQun] = R"({"isSuc":true,"isUnJQ":true})";
  FS_Ma::WS_FreeBuy_JiaQun(1);
  run(0.5f);
  const Ref<CharacterWin> question = CharacterManage::GI()->getTopWin();
  ASSERT_TRUE(question);
  answers.clear();
  question->setInputS("42");
  CharacterManage::GI()->ClickAction(0);
  run(0.5f);
  EXPECT_EQ(asked[WS_Enum::WS_FreeBuy_JiaQun], R"({"jq_num":42})");
  EXPECT_FALSE(question);
  ASSERT_TRUE(ChongZhiWin::GI());
  EXPECT_EQ(ChongZhiWin::GI()->m_oID->text(), "你的ID：7");
  EXPECT_TRUE(ChongZhiWin::GI()->m_oNoPayments->active());
}

}  // namespace
