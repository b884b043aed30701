#include "activities/fs_ma.h"
#include "community/wo_fang_win.h"
#include "craft/lian_jin_ui.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/character_win4zx.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/online_game.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/message.h"
#include "net/protocol/nonsense.h"
#include "net/protocol/state_messages.h"
#include "progression/person_requests.h"
#include "trade/auction/pm_ma.h"

namespace {

struct Pushes : OnlineGame {};

TEST_F(Pushes, SumABurstOfGoodsIntoOneToast) {
  for (int i = 0; i < 3; ++i) {
    push(kFreeFlushGoods4Game.id, R"({"name":"灵石","add":1,"now":99,"isShowC":true})");
    run(0.1f);
  }
  push(kFreeFlushGoods4Game.id, R"({"name":"灵石","sub":0.5,"isShowC":true})");
  push(kFreeFlushGoods4Game.id, R"({"name":"陨铁","add":2,"isBD":true})");
  EXPECT_EQ(times("灵石"), 0);
  run(0.4f);
  EXPECT_EQ(times("你获得了3个灵石\n你失去了0.5个灵石\n"), 1);
  EXPECT_EQ(times("陨铁"), 0) << "it came silently";
  EXPECT_EQ(player().getLS_Num(), 2.5);
  EXPECT_EQ(player().m_dicGoodsNum["陨铁"]->bd_num, 2);
}

TEST_F(Pushes, BookAndTellMoneyPointsAndExperience) {
  push(kFreeFlushPlayerTQ.id, R"({"now":70,"sub":30})");
  push(kFreeFlushXDL.id, R"({"isSuc":true,"now":8,"add":3})");
  push(kFreeFlushXDL.id, R"({"now":1})");
  push(kFreeFlushJJ.id, R"({"add_b":10})");
  push(kFreeFlushJJ.id, R"({"add_b":-4,"add_x":5,"now_x":50,"isFull":true})");
  run(0.1f);
  EXPECT_EQ(player().m_uTongQian, 70);
  EXPECT_EQ(player().getXDL(), 8);
  EXPECT_EQ(player().m_uBodyExp, 6);
  EXPECT_EQ(player().m_uXiuZhenExp, 50);
  for (const char* line :
       {"你失去了 30 铜钱。", "你获得了 3 行动力。", "你获得了 10 炼体经验 0 修真经验。",
        "你失去了 4 炼体经验 0 修真经验。"}) {
    EXPECT_PRED_FORMAT2(testing::IsSubstring, line, narrated());
  }
  EXPECT_EQ(times("你获得了 10 炼体经验 \n"), 1);
  EXPECT_EQ(times("你已经到达瓶颈。"), 1);
}

TEST_F(Pushes, ChangeOnlyWhatTheyName) {
  player().m_oLS->ld_zz = 60;
  push(kFreeFlushLS.id, R"({"isSuc":true,"lq_zz":5})");
  EXPECT_EQ(player().m_oLS->ld_zz, 60);
  EXPECT_EQ(player().m_oLS->lq_zz, 5);
  push(kFreeFlushZZ.id, R"({"n":"修真","add":2,"now":42})");
  EXPECT_EQ(player().m_uX_ZhiZi, 42);
  EXPECT_EQ(player().GetWH_ZZ("修真"), 42);
  push(kFreeFlushPlayerOneWG.id, R"({"wg_d":{"lsName":"龟息功","lsLV":3}})");
  EXPECT_EQ(player().GetEquipWuGong4Bag("内功")->lsLV, 3);
  push(kFreeFlushTF.id, "{}");
  EXPECT_TRUE(player().m_oTF_D);
  push(kFreePD_SD_Flush.id, R"({"l_sd":[{"n":"阿白"}],"remove_sd":["阿青"]})");
  EXPECT_EQ(join(ManageSave::GI()->getPD_SD().keys(), ","), "阿白");

  push(kSLM_JT_ShowZS_Win.id, R"({"sz_rc":{"dic_sub":{}}})");
  EXPECT_FALSE(CharacterManage::GI()->getTopWin());
  push(kSLM_JT_ShowZS_Win.id, R"({"sz_rc":{"dic_sub":{"10":3}}})");
  run(0.1f);
  EXPECT_TRUE(CharacterManage::GI()->getTopWin());
  EXPECT_EQ(errors, "");
}

TEST_F(Pushes, LeaveTheStoryAlone) {
  Manage::m_uNowChapter = 1;
  push(kFreeFlushPlayerTQ.id, R"({"now":70})");
  EXPECT_EQ(player().m_uTongQian, 0);
}

// A record that can't be read is logged. One that can must not trip a handler over a missing part.
void expectNoBrokenHandler(const std::string& errors) {
  for (const char* sign : {"member of none", ": index "}) {
    EXPECT_PRED_FORMAT2(testing::IsNotSubstring, sign, errors);
  }
}

TEST_F(Pushes, FromAFaultyServerAreBorne) {
  for (const bool isLoaded : {true, false}) {
    for (const Nonsense fault : kNonsense) {
      enter();
      Manage::m_uZY = 1;
      if (!isLoaded) Manage::ResetData();
      for (const MessageInfo& message : allMessages()) {
        if (!message.isPush() && message.id != WS_Enum::WS_GetBattleState) continue;
        SCOPED_TRACE(nameOf(message.id).str() + " with fault " + std::to_string(int(fault)));
        errors.clear();
        try {
          push(message.id, nonsenseRecord(message.reply(), fault));
        } catch (const GameError& e) {
          EXPECT_EQ(fault, Nonsense::Mistyped) << e.what();
        }
        run(0.02f);
        expectNoBrokenHandler(errors);
      }
      run(0.3f);
      expectNoBrokenHandler(errors);
    }
  }
}

TEST_F(Pushes, AndRepliesFromAFaultyServerAreBorne) {
  const std::function<void()> senders[] = {
      ManageWS::WS_FlushSeverInfo,
      ManageWS::WS_InitFlushSeverInfo,
      ManageWS::WS_FreeInitSD_End,
      ManageWS::WS_Update4Lua,
      ManageWS::WS_Ping,
      [] { ManageWS::WS_SetLastXL("心法"); },
      [] { ManageWS::WS_FreeJuBao(1); },
      [] { ManageWS::WS_FreeGetBattleRec("1"); },
      [] { ManageWS4Normal::WS_F_Rand_Enter_Left("1", "4"); },
      [] { ManageWS4Normal::WS_TD_Get(true); },
      ManageWS4Normal::WS_FreeGetXZJ_Info,
      ManageWS4Normal::ChangeToXianZu,
      ManageWS4Normal::ChangeToSon,
      ManageWS4Normal::WS_MI_ChongZhiJiaDianOK,
      [] { ManageWS4Normal::WS_FreeWuGongLearn("回马枪", SWBPOneClickType::学习, "甲", 11); },
      [] {
        ManageWS4Normal::WS_FreeJiaDian({{"力量", 1}}, "甲", "");
      },
      [] { personRequests::WS_FreeSetWG("甲", "回马枪", 0, ""); },
      [] { personRequests::WS_TD_TuPo("甲", "回马枪"); },
      [] { personRequests::WS_WH_ZhuanHua("甲", true, 1); },
      [] { personRequests::WS_WH_UpWuHang("甲", "金", false); },
      [] { personRequests::WS_FreeChangeTF("甲", "铜头", "1", ""); },
      [] { ManageWS4Normal::WS_FreeUseGoods("灵石", SWBPOneClickType::使用, "甲", 1); },
      [] { ManageWS4Normal::WS_FreeDuiHuanED("天谕之书", "天谕之书1", 1); },
      [] {
        ManageWS4Normal::WS_FreeBuyGoods4Game(
            {.name = "灵石", .action = SWBPOneClickType::购买, .shop = MarketTypeE::LingShi});
      },
      [] { ManageWS4Normal::WS_Mi_Buy4SXG(true, {}, 1, false); },
      ManageWS4Normal::WS_DR_GetShopScore,
      [] { LianJinUI::GI().LianJin(); },
      [] { ManageWS4Normal::WS_FreeJoinDW("阿飞", nullptr); },
      [] { ManageWS4Normal::WS_FreeLeftDW("阿飞"); },
      [] { ManageWS4Normal::WS_TA_JianDingTF("性格"); },
      ManageWS4Normal::WS_TA_ResetTF,
      [] { CharacterWin4ZX::WS_F_Rand_ZX_Action("42700", "示好"); },
      PM_Ma::JingPai,
      PM_Ma::GuanZhuWin,
      [] { PM_Ma::WS_FreePM_GID_BuyOneRC(1); },
      [] { PM_Ma::WS_FreePM_JingPai(1, 1); },
      FS_Ma::BuySuiPian,
      FS_Ma::BuyEquip,
      FS_Ma::WS_EC_GetXY_Rate,
      FS_Ma::WS_EC_GetInfo,
      OpenHome,
      [] { FS_Ma::WS_FreeFB_FB_Info(false); },
      [] { ManageWS4Normal::WS_FreeFB_SaoDang("101", {}, 1); },
      [] { ManageWS4Normal::WS_FreeFB_YZM(1); },
      [] { FS_Ma::WS_FreeFS_JueDouXuKe(true, true); },
  };
  for (const Nonsense fault : kNonsense) {
    for (const auto& send : senders) {
      SCOPED_TRACE("sender " + std::to_string(&send - senders) + " with fault " +
                   std::to_string(int(fault)));
      answers.clear();
      if (!ManageSave::GI()->m_bIsLoadData || player().getName() != "甲") enter();
      for (const MessageInfo& message : allMessages()) {
        answers[message.id] = nonsenseRecord(message.reply(), fault);
      }
      errors.clear();
      send();
      run(0.1f);
      expectNoBrokenHandler(errors);
    }
  }
}

}  // namespace
