#include "activities/fs_ma.h"
#include "base/utf8.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/chat_history.h"
#include "community/chat_lines.h"
#include "community/chat_win.h"
#include "community/friend_ma.h"
#include "community/rank_requests.h"
#include "data/manage_setting.h"
#include "engine/draw/markup.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/manage_ws.h"
#include "net/online_game.h"
#include "net/protocol/friend_messages.h"
#include "net/protocol/ranking_messages.h"
#include "ui/ui_manage.h"

namespace {

struct ChatClient : OnlineGame {
  using Kind = ChatRC_OneEnum;

  static WS_FreeGetChatListRC_One message(Kind kind, const Text& content) {
    WS_FreeGetChatListRC_One line;
    line.c_id = 9;
    line.e = kind;
    line.c = content;
    return line;
  }
  static MarkedText marked(const Text& markup) { return readMarkup(markup, {}, false, true); }
  // What the player reads, and behind it the payloads of the links.
  static std::string shown(const Text& markup) {
    const MarkedText text = marked(markup);
    std::string plain;
    for (const auto& character : text.characters) appendCharacter(plain, character.code);
    for (const std::string& link : text.links) plain += link;
    return plain;
  }
};

TEST_F(ChatClient, BuildsEachKindOfLine) {
  using enum ChatMode;
  const Text attack = R"({"n":"乙","o_n":"丙","pos":"x_90_y_-2","b_id":"4")";
  const struct {
    ChatLines builder;
    Kind kind;
    Text content;
    std::string end;
  } cases[] = {
      {{.channel = YueZhan},
       Kind::YueZhan,
       R"({"id":3,"ls":1,"is_ld":true,"preS":"来，"})",
       R"(来，欢迎道友前来挑战！（论道）点击挑战{"yz_id":3,"ls":1})"},
      {{.channel = YueZhan, .listBattleEnd = {9}},
       Kind::YueZhan,
       R"({"id":3})",
       R"(欢迎道友前来挑战！查看回放{"yz_msg_id":9})"},
      {{.channel = SystemE},
       Kind::PaiMai,
       R"({"nick":"乙","ls":8,"gid_n":"铜尺","pm_id":2})",
       R"(分， 乙 以  8 灵石为最高价竞拍了铜尺，你竞拍的灵石已返回。点击查看{"pm_id":2})"},
      {{.channel = SystemE},
       Kind::PaiMaiEnd,
       R"({"p_id":7,"ls":8,"pm_count":2,"gid_n":"铜尺"})",
       "经过2轮竞拍，甲 以  8 灵石最高价竞拍 铜尺。点击查看{}"},
      {{.channel = SystemE},
       Kind::PaiMaiEnd,
       R"({"nick":"乙","gid_n":"铜尺"})",
       "很遗憾无道友来竞拍 铜尺，该物品已返回。点击查看{}"},
      {{false, SystemE},
       Kind::AtkCity,
       attack + "}",
       R"(【乙】攻陷了【丙】的(90,-2)。查看回放{"battleID":"4"})"},
      {{false, SystemE},
       Kind::AtkCity,
       attack + R"(,"isEnd":true})",
       R"(【丙】最后的据点(90,-2)，该玩家游戏已经结束。查看回放{"battleID":"4"})"},
      {{false, JiaZu},
       Kind::AtkCity,
       attack + R"(,"isPreEnd":true})",
       R"(该据点为【丙】的家族据点，再次围攻该玩家将游戏结束。{"battleID":"4"})"},
      {{false, SystemE},
       Kind::Default,
       "乙攻陷了x_90_y_1。[id:77]",
       R"(【乙】攻陷了(90,1)。查看回放{"battleID":"77"})"},
      {{false, World}, Kind::YJ_DL, R"({"n":"乙","o_zy":1})", "天命之人吗？"},
      // What can't be built shows as it is.
      {{.channel = YueZhan}, Kind::YueZhan, "{broken", "{broken"},
      {{.channel = SystemE}, Kind::PaiMai, "null", "null"},
      {{.channel = SystemE}, Kind::Default, "谁攻陷了哪里", "谁攻陷了哪里"},
      {{.channel = SystemE}, Kind::AtkCity, R"({"pos":"?"})", R"({"pos":"?"})"},
  };
  for (const auto& one : cases) {
    const std::string line = shown(one.builder.getMsgS(message(one.kind, one.content)));
    EXPECT_TRUE(line.ends_with(one.end)) << line;
  }
}

TEST_F(ChatClient, APlayersMarkupHasNoLinksAndEndsWithHisLine) {
  const ChatLines builder;
  for (const char* typed : {R"([url={"battleID":"1"}]点[/url])", "[URL=x]点", "[[-]url=x]点",
                            "[ff0000][00ff00ff][b][U]点", "[-][-][-][ff0000]点", "[ff0000"}) {
    auto line = message(Kind::Default, typed);
    line.n = line.chenghao = typed;
    line.pd_id = 5;
    const MarkedText text =
        marked(ChatLines::getLine(builder.getSenderS(line), builder.getMsgS(line)) + "\n后");
    EXPECT_EQ(text.links.size(), 2u) << "title and name, for " << typed;
    const MarkedText::Character& next = text.characters.back();
    EXPECT_TRUE(next.colour == 0 && next.link < 0 && !next.bold && !next.underlined) << typed;
  }
  const auto duel = message(Kind::YueZhan, R"({"id":1,"preS":"[url=x]点"})");
  EXPECT_EQ(marked(builder.getMsgS(duel)).links.size(), 1u);
}

TEST_F(ChatClient, CleansTheSendersName) {
  for (const auto& [name, cleaned] :
       {std::pair{"", "违规昵称"}, {"Ab12ef", "_Ab12ef"}, {"青 禾", "青X禾"}}) {
    auto line = message(Kind::Default, "");
    line.n = name;
    EXPECT_EQ(shown(ChatLines().getSenderS(line)), cleaned);
  }
}

TEST_F(ChatClient, OpensOnAnUnreadableHistoryAndFollowsPushes) {
  MS::ManageSetting::GI().SetString("Chat_0_7_FS_YueKa_FS_World", "{broken");
  MS::ManageSetting::GI().SetString("LastFS_ChatType", "SystemE");
  answers[kFreeGetChatList.id] = R"({"m_oE":2,"list_h":[{"c_id":5,"n":"乙","c":"后"},
                                                        {"c_id":4,"n":"乙","c":"先"}]})";
  ShowChatWin4FS();
  run(0.1f);
  const TextList& list = *ChatWinMaFS::GI()->m_oList;
  EXPECT_EQ(shown(list.lines().last()), "乙：后");

  push(kFreeFlushChatMode.id, R"({"m_oE":2})");
  run(0.1f);
  EXPECT_EQ(asked[kFreeGetChatList.id], R"({"s_e":1,"m_oE":2,"startNum":5})");
  EXPECT_EQ(list.count(), 3);
  asked.clear();
  answers[kFreeGetChatNum.id] = R"({"w":1,"yz":3})";
  push(kFreeFlushChatMode.id, R"({"m_oE":7})");
  run(0.1f);
  EXPECT_TRUE(asked.contains(kFreeGetChatNum.id) && !asked.contains(kFreeGetChatList.id));
  Object* badge = ChatWinMaFS::GI()->m_oYueZhan->object()->find("world红圈");
  EXPECT_TRUE(badge->active());
  EXPECT_EQ(badge->find("l")->need<Label>().text(), "3");
  EXPECT_FALSE(ChatWinMaFS::GI()->m_oWorld->object()->find("world红圈")->active())
      << "the open channel has no unread lines";
  EXPECT_EQ(errors, "");
}

TEST_F(ChatClient, OnesOwnLineHidesNoneThatIsStillToBeFetched) {
  answers[kFreeGetChatList.id] = R"({"m_oE":8,"list_h":[{"c_id":5,"n":"乙","c":"先"}]})";
  ShowChatWin4FS(nullptr, "乙", 2);
  run(0.1f);
  answers[kFreeSendChatMsg.id] = R"({"isSuc":true,"m_oE":8,"one":{"c_id":7,"n":"甲","c":"我"}})";
  answers[kFreeGetChatList.id] = "";  // lost on the way
  ManageWS::WS_FreeSendChatMsg("我", ChatMode::ShiTu, 2);
  run(0.1f);
  answers[kFreeGetChatList.id] =
      R"({"m_oE":8,"list_h":[{"c_id":6,"n":"乙","c":"中"},{"c_id":7,"n":"甲","c":"我"}]})";
  push(kFreeFlushChatMode.id, R"({"m_oE":8})");
  run(0.1f);
  EXPECT_EQ(asked[kFreeGetChatList.id], R"({"s_e":1,"m_oE":8,"startNum":5,"to_id":2})");
  EXPECT_EQ(ChatWinMaFS::GI()->m_oList->count(), 3);
}

TEST_F(ChatClient, OnlyTurningThePageTellsOfTheLastOne) {
  answers[kFR_GetList.id] = R"({"isSuc":true,"page":2})";
  FS_Ma::WS_FR_GetList(2);
  run(0.1f);
  answers[kFR_GetList.id] = R"({"isSuc":true,"page":1})";
  FS_Ma::WS_FR_GetList(FriendMa::GI()->getPage());  // the last row of that page has gone
  run(0.1f);
  EXPECT_EQ(times("最后一页"), 0);
  FriendMa::GI()->Next();
  run(0.1f);
  EXPECT_EQ(times("最后一页"), 1);
}

TEST_F(ChatClient, ACardLeavesNothingBehind) {
  CharacterManage& popups = *CharacterManage::GI();
  const Text described = popups.getDByName("杜板凳")->explain;
  Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(Ptr(&player()), true);
  fighter->name = "杜板凳";
  fighter->max_hp = 4321;
  const auto healthOf = [](const Ptr<M_PData>& pd) {
    return Calculate::getShownFighter(pd)->max_hp;
  };
  const Ptr<M_PData> opponent = ManagePerson::GI()->getPDByName("杜板凳");

  // The last popup to close is of another kind; then all windows go at once.
  for (bool removesAllWindows : {false, true}) {
    if (!removesAllWindows) popups.ShowCharacterWin(popups.getDByName("管家"));
    F_Rank_Ma::ShowPD_FT_4Battle(fighter);
    run(0.3f);
    EXPECT_EQ(popups.getE(), CW_TypeEnum::战斗信息_战斗中);
    EXPECT_EQ(healthOf(opponent), 4321);
    EXPECT_NE(healthOf(&player()), 4321) << "the card answers for its person alone";
    if (removesAllWindows) UIManage::GI()->RemoveAllUI();
    while (popups.getTopWin()) popups.RemoveCharacterWin();
    EXPECT_TRUE(popups.m_oListC_Win.empty());
    EXPECT_NE(healthOf(opponent), 4321);
    EXPECT_EQ(popups.getDByName("杜板凳")->explain, described);
  }
  EXPECT_EQ(errors, "");
}

}  // namespace
