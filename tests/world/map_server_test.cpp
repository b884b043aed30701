#include "core/json.h"
#include "data/manage_explains.h"
#include "interact/character_win.h"
#include "net/protocol/ws_enum.h"
#include "world/exploration.h"
#include "world/grub_manage.h"
#include "world/npc_button.h"
#include "world/player_move_ma.h"
#include "world/rules/fu_ben.h"

// The map of the online world, with a server that a test scripts.
class MapServer : public Exploration {
 protected:
  void SetUp() override {
    Exploration::SetUp();
    Manage::server = [this](const Ptr<Record>& data, WS_Enum e) {
      asked += nameOf(e).str() + " " + (data ? G_Fun::getObToJosn(data).str() : "") + "\n";
      return reply;
    };
  }
  void TearDown() override {
    Manage::server = nullptr;
    Manage::m_uNowChapter = Manage::m_uChapterPart = 1;
    Exploration::TearDown();
  }
  std::string asked;
  Text reply;
};

TEST_F(MapServer, OpensWhatAButtonsTagNames) {
  const struct {
    const char *tag, *reply, *asks;
    CW_TypeEnum opens;
  } cases[] = {
      {"查看子嗣", R"("m_oDic":{"灵石":3.5})", "WS_FreeFS_GetSonLS", CW_TypeEnum::拿灵石},
      {"三界", R"("t":4)", "WS_FreeFS_GetTX_T", CW_TypeEnum::探寻灵石},
      {"挑战", R"("rank_num":7)", "WS_FreeHD_GetZDL_Rank", CW_TypeEnum::挑战},
      {"土壤", R"("zz_c":{"n":"灵草种子","now":2})", "WS_ZZ_TuRang", CW_TypeEnum::种植},
      {"土壤", R"("nowT":9)", "WS_ZZ_TuRang", CW_TypeEnum::Default},
      {"没有", "", "", CW_TypeEnum::Default},
  };
  CharacterManage& popups = *CharacterManage::GI();
  for (const auto& c : cases) {
    onMap(R"("-8":{"id":"-8","X0":"家"})",
          Text(R"("1":{"id":"1","name":"妹妹","pos":[0,-8],"cp_tag":")") + c.tag + "\"}");
    Manage::m_uNowChapter = 100;
    popups.m_oMCA->m_oData->data.set("18", New);  // how a plant is tended
    NPCButton* button = map().m_oNPCWin->below<NPCButton>();
    for (bool isSuc : {false, true}) {
      asked.clear();
      reply = Text(R"({"tips":"不行","isSuc":)") + (isSuc ? "true" : "false") +
              (*c.reply ? Text(",") + c.reply : Text("")) + "}";
      button->onClick();
      run(0.3f);
      EXPECT_EQ(asked.substr(0, asked.find(' ')), c.asks);
      EXPECT_EQ(bool(popups.getTopWin()), isSuc || !*c.asks) << c.tag;
      if (popups.getTopWin()) {
        EXPECT_EQ(popups.getE(), c.opens) << c.tag;
      }
      popups.RemoveAllCharacterWin();
    }
    Manage::m_uNowChapter = 1;
  }
}

TEST_F(MapServer, DecidesWhatADigBrings) {
  M_PData& player = *ManagePerson::GI()->m_oPlayerPD;
  player.addGoods4Bag("洛阳铲", 2);
  const double iron = player.getGoodsNum("陨铁");
  Manage::m_uNowChapter = 100;
  reply = R"({"isSuc":true,"is_d":true,"e_id":")" +
          ME::ManageExplains::GI()->getExplainByName("陨铁")->id + "\"}";
  GrubManage::GI()->Grub("窑洞", "43101");
  run(0.1f);
  EXPECT_EQ(asked,
            "WS_FreeFB_Grub {\"n\":\"窑洞\",\"action_id\":\"43101\",\"fb_id\":1,\"s_e\":4}\n");
  EXPECT_EQ(player.getGoodsNum("洛阳铲"), 1);
  EXPECT_EQ(player.getGoodsNum("陨铁"), iron + 1);
}

TEST_F(MapServer, LetsAJourneyIntoThePartsOfAnInstance) {
  Dic<Text, Ptr<FuBenOne_D>> instances = FuBenD_Ma::GI()->getD();
  for (int part : {8, 9}) {
    Ptr<FuBenOne_D> one = New;
    one->CPart = part;
    one->pd_fb_n = "往事";
    one->pos = {0, 0};
    instances.set(toText(part), one);
    for (const char* table : {"character_pos", "character_action", "character"}) {
      setTable(format("100/config_{0}_100_{1}", table, part), "");
    }
    setTable(format("100/config_place_pos_100_{0}", part), R"("0":{"id":"0","X0":"甲","X1":"乙"})");
  }
  Manage::m_uNowChapter = 100;
  const auto travel = [] {
    List<Ptr<PlayerMoveC>> moves{make<PlayerMoveC>(8, 1, 0), make<PlayerMoveC>(9, 1, 0)};
    for (const Ptr<PlayerMoveC>& move : moves) move->m_fDelayTime = move->m_fMoveTime = 0.2f;
    ShowPlayerMove(moves, true);
    run(2);
    EXPECT_FALSE(PlayerMoveMa::GI());
    EXPECT_EQ(here(), "x_1_y_0");
  };
  reply = R"({"isSuc":false,"tips":"不许进"})";
  travel();
  EXPECT_EQ(Manage::m_uChapterPart, 8);
  reply = R"({"isSuc":true,"fb_c":{"nowFB":"9","x":0,"y":0}})";
  travel();
  EXPECT_EQ(Manage::m_uChapterPart, 9);
  for (const char* part : {"8", "9"}) instances.remove(part);
}

TEST_F(MapServer, LetsTheTurnsOfAPersonsInstancePass) {
  Dic<Text, Ptr<FuBenOne_D>> instances = FuBenD_Ma::GI()->getD();
  Ptr<FuBenOne_D> one = New;
  one->CPart = 8;
  one->pd_fb_n = "往事";
  one->pos = {1, 0};
  one->init_xdl = 5;
  instances.set("8", one);
  for (const char* table : {"character_pos", "character_action", "character"}) {
    setTable(format("100/config_{0}_100_8", table), "");
  }
  setTable("100/config_place_pos_100_8", R"("0":{"id":"0","X0":"甲","X1":"乙"})");
  Manage::m_uNowChapter = 100;
  Manage::m_uChapterPart = 8;
  TimeManage::GI().SetTime(1, 1, 4);
  const auto passTurn = [] {
    TimeManage::GI().DayEnd();
    run(0.1f);
    return ManagePerson::GI()->m_oPlayerPD->getXingDongLi();
  };
  reply = R"({"isSuc":false,"tips":"等一等"})";
  EXPECT_NE(passTurn(), 5) << "the next turn hasn't begun";
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 4);
  EXPECT_EQ(asked, "WS_F_PDFB_PassRound {}\n");
  reply = R"({"isSuc":true})";
  EXPECT_EQ(passTurn(), 5);
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 5);
  EXPECT_EQ(here(), "x_1_y_0");
  instances.remove("8");
}
