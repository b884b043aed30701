#include "interact/answer.h"
#include "ui/main_screen/state_panel.h"
#include "world/exploration.h"
#include "world/grub_manage.h"
#include "world/map_widgets.h"
#include "world/npc_button.h"
#include "world/player_move_ma.h"
#include "world/rules/fu_ben.h"

namespace {

// A street of four places going up from the start, and one beside it.
const char* kStreet = R"("-8":{"id":"-8","X0":"家"},"-7":{"id":"-7","X0":"街\n一条街。"},
  "-6":{"id":"-6","X0":"桥","X1":"井"},"-5":{"id":"-5","X0":"塔"})";

TEST_F(Exploration, ADayBeginsAtHomeAndATapWalksAlongTheLines) {
  EXPECT_EQ(here(), "x_0_y_-8");
  EXPECT_EQ(map().getPlaceName(), "旧屋");
  tapCell(0, -6);
  EXPECT_TRUE(map().isMoving());
  run(2);
  EXPECT_EQ(here(), "x_0_y_-6");
  EXPECT_FALSE(map().isMoving());
  tapCell(1, -6);
  run(1);
  EXPECT_EQ(here(), "x_1_y_-6");
}

// A map that fits the window can't be dragged at all.
TEST_F(Exploration, AClickMaySlipAndADragIsNone) {
  const auto press = [](int row, Vec2 way) {
    const Vec2 place = map().getKuang()[CellKey::getPosS(0, row)]->object()->worldPosition();
    touch::down(place);
    for (const float part : {0.5f, 1.f}) touch::move(place + way * part);
    touch::up(place + way);
    run(1);
  };
  press(-7, {0, 30});
  EXPECT_EQ(here(), "x_0_y_-7");
  press(-6, {50, 0});
  EXPECT_EQ(here(), "x_0_y_-7");
  screen::setPixels(1280, 800);
  run(0.1f);
  press(-6, {50, 0});
  EXPECT_EQ(here(), "x_0_y_-6");
}

// Five rows fit the view, so no drag and no walk may show what lies beyond the map.
TEST_F(Exploration, TheViewStaysOnTheMap) {
  const auto seenAt = [](int x, int y) {
    return map().getKuang()[CellKey::getPosS(x, y)]->object()->worldPosition().y -
           MapTouch::GI()->object()->worldPosition().y;
  };
  const float row = float(map().uPerPosY);
  EXPECT_FLOAT_EQ(seenAt(0, -8), -2 * row) << "home is the lowest place";
  MapTouch::GI()->onDrag({0, 1.4f * row});
  EXPECT_FLOAT_EQ(seenAt(0, -8), -2 * row);
  MapTouch::GI()->onDrag({0, -2.6f * row});
  MapTouch::GI()->onDragEnd();
  run(0.3f);
  EXPECT_NEAR(seenAt(0, -3), 0, 1) << "it comes to rest at whole rows";
  MapTouch::GI()->onWheel(1);
  run(0.3f);
  EXPECT_NEAR(seenAt(0, -2), 0, 1) << "the wheel shows the row above";
  tapCell(0, -5);
  run(3);
  EXPECT_NEAR(seenAt(0, -5), 0, 0.01f) << "the player's place lies in the middle";
  MapTouch::GI()->onDrag({0, -row});
  EXPECT_NEAR(seenAt(0, -5), -row, 1);
  MapTouch::GI()->onDoubleClick();
  run(0.4f);
  EXPECT_NEAR(seenAt(0, -5), 0, 0.01f) << "a double tap brings it back";
}

TEST_F(Exploration, AHigherScreenIsFilledWithTheMapAtOnce) {
  const Vec2 before = map().getKuangParent()->position();
  screen::setPixels(1080, 2400);
  run(0.1f);
  const Vec2 now = map().getKuangParent()->position();
  screen::setPixels(720, 1280);
  run(0.1f);
  EXPECT_GT(before.y, now.y) << "home is the lowest place, and the view reaches further down";
  EXPECT_EQ(map().getKuangParent()->position(), before);
}

TEST_F(Exploration, TheLogGrowsInAWideWindowAndAnAnswerLeavesThePersonsFree) {
  struct Case {
    int width, height;
    float logHeight;
    int rows;  // of the map
  };
  const auto shared = [](const Rect& a, const Rect& b) {
    const Rect both = a.common(b);
    return both.width * both.height;
  };
  List<Text> lines = New;
  for (const Case& c : {Case{720, 1280, 176, 5},
                        {1080, 2400, 176, 7},
                        {768, 1024, 176, 5},
                        {1280, 800, 798, 9},
                        {1024, 768, 798, 9},
                        {720, 1280, 176, 5}}) {
    SCOPED_TRACE(testing::Message() << c.width << "x" << c.height);
    screen::setPixels(c.width, c.height);
    run(0.1f);
    const Rect window = Rect::around(0, 0, screen::width(), screen::height());
    const Rect log = map().m_oChatWin->need<Sprite>().worldBounds();
    const Rect persons = map().m_oNPCWin->find("frame")->need<Sprite>().worldBounds();
    const Rect view = MapTouch::GI()->object()->need<Panel>().worldClip();
    const float listHeight = ChatWindow::GI()->m_oTextList->height;
    EXPECT_EQ(log.height, c.logHeight);
    EXPECT_EQ(listHeight, c.logHeight - 24);
    EXPECT_EQ(log.common(window), log);
    EXPECT_LT(shared(log, persons), 1);
    EXPECT_LT(shared(log, view), 1);
    int rows = 0;
    for (int y = -8; y <= 0; ++y) {
      const auto& cell = map().getKuang().get(CellKey::getPosS(0, y));
      const Rect place = cell->getSp()->worldBounds();
      rows += place.common(view) == place;
    }
    EXPECT_EQ(rows, c.rows);
    lines.add("三更到了。他举着槌，举了很久，最后拿它挠了挠后背。全镇的狗都抬起头来等。");
    Answer::show("更夫", lines);
    const Answer* shown = Scene::GI().root()->below<Answer>();
    EXPECT_EQ(shown == nullptr, c.logHeight > 176) << "a high log has room for it";
    if (!shown) continue;
    const Rect answer = shown->m_oGround->worldBounds();
    EXPECT_LT(shared(answer, persons) + shared(answer, view), 1);
    EXPECT_EQ(answer.common(window), answer);
  }
}

TEST_F(Exploration, AWideWindowShowsAllOfALongDescription) {
  Text place = "家\\n";
  for (int i = 0; i < 10; ++i) place += "墙是去年砌的，门是前年的。";
  onMap("\"-8\":{\"id\":\"-8\",\"X0\":\"" + place + "\"}", "");
  EXPECT_TRUE(map().m_oPlaceL->isCut());
  screen::setPixels(1280, 800);
  run(0.1f);
  EXPECT_FALSE(map().m_oPlaceL->isCut());
  EXPECT_GT(map().m_oPlaceL->worldBounds().y,
            map().m_oNPCWin->find("frame")->need<Sprite>().worldBounds().top() - 6);
}

TEST_F(Exploration, NoPlaceCanBeTouchedBesideAPage) {
  Text street;
  for (int y = -8; y < 8; ++y)
    street += format("{0}\"{1}\":{\"id\":\"{1}\",\"X0\":\"街\"}", y > -8 ? "," : "", y);
  onMap(street, "");
  for (const int width : {1280, 500}) {
    screen::setPixels(width, 800);
    run(0.1f);
    CStateManage::GI()->Show();
    run(0.1f);
    for (const auto& [place, cell] : map().getKuang()) {
      EXPECT_NE(touch::under(cell->object()->worldPosition()), cell->object()) << place.str();
    }
    CStateManage::GI()->end();
  }
}

TEST_F(Exploration, AnAnswerHasTheSealOfWhoSpeaks) {
  const auto sealOf = [](const Text& line) {
    Answer::show("雷小候", List<Text>{line});
    return Scene::GI().root()->below<Answer>()->m_oTouXiangSp->sprite;
  };
  EXPECT_EQ(sealOf(ChatWindow::getRoleSayS("雷三娘", "长得像[FF0000]他爹[-]。")), "雷三娘");
  EXPECT_EQ(sealOf("你获得了：草。"), "雷小候");
}

TEST_F(Exploration, ALookAroundShowsTheDescriptionInPlaceOfThePersons) {
  onMap(kStreet, R"("1":{"id":"1","name":"查看四周","pos":[0,-7]})");
  tapCell(0, -7);
  run(1);
  map().m_oNPCWin->below<NPCButton>()->onClick();
  EXPECT_EQ(MapTextWin::GI()->m_oL->text(), "[79C572]一条街。[-]");
  EXPECT_FALSE(map().m_oNPCWin->active());
  MapTextWin::GI()->onClick();
  EXPECT_TRUE(map().m_oNPCWin->active());
  EXPECT_FALSE(MapTextWin::GI()->object()->active());
}

TEST_F(Exploration, SomebodyInTheWayStopsAWalkAndTheNextTapWorks) {
  onMap(kStreet, R"("1":{"id":"1","name":"甲","pos":[0,-6],"stopToPos":[0,-5]},
                    "2":{"id":"2","name":"乙","pos":[1,-6],"isStopAction":true,"StopPriority":3},
                    "3":{"id":"3","name":"丙","pos":[1,-6],"isStopAction":true,"StopPriority":5})");
  tapCell(0, -5);
  run(3);
  EXPECT_EQ(here(), "x_0_y_-6");
  tapCell(1, -6);
  run(1);
  EXPECT_EQ(here(), "x_1_y_-6");
  tapCell(0, -6);
  run(1);
  EXPECT_EQ(here(), "x_1_y_-6") << "held back";
  EXPECT_FALSE(map().CheckStopAction("乙")) << "whoever holds him may be dealt with";
  EXPECT_TRUE(map().CheckStopAction("丁"));
}

TEST_F(Exploration, OfSeveralHoldersTheHighestPriorityIsNamed) {
  onMap(kStreet, R"("1":{"id":"1","name":"甲","pos":[0,-8],"isStopAction":true,"StopPriority":3},
                    "2":{"id":"2","name":"乙","pos":[0,-8],"isStopAction":true,"StopPriority":5},
                    "3":{"id":"3","name":"丙","pos":[0,-8],"isStopAction":true,"StopPriority":1})");
  EXPECT_EQ(map().getHolder()->name, "乙");
}

TEST_F(Exploration, AWalkEndsWhereThePlayerReachesForSomebody) {
  onMap(kStreet, R"("1":{"id":"1","name":"甲","pos":[0,-7]})");
  tapCell(0, -5);
  run(0.1f);
  map().m_oNPCWin->below<NPCButton>()->onPress(true);
  run(2);
  EXPECT_EQ(here(), "x_0_y_-7");
}

TEST_F(Exploration, ANewGoalOnTheWholeMapEndsAWalk) {
  tapCell(0, -5);
  run(0.1f);
  ShowMap();
  for (ExploreKuangClick* cell : MapMa::GI()->m_oDrag->all<ExploreKuangClick>()) {
    if (cell->getPos() == Vec2{-1, -8}) cell->onClick();
  }
  EXPECT_FALSE(MapMa::GI());
  run(3);
  EXPECT_EQ(here(), "x_-1_y_-8");
}

TEST_F(Exploration, TheMapWindowShowsAllThatACellShows) {
  ExploreKuangClick& own = *map().getKuang()[here()];
  own.m_oEndL->setText("罗家");
  own.m_oEndL->object()->setActive(true);
  own.SetNumL_Color({1, 0, 0});
  own.SetHideNumL(2);
  ShowMap();
  for (ExploreKuangClick* copy : MapMa::GI()->m_oDrag->all<ExploreKuangClick>()) {
    const bool isCopy = copy->getPos() == own.getPos();
    EXPECT_EQ(copy->m_oEndL->object()->active() && copy->m_oEndL->text() == "罗家", isCopy);
    EXPECT_EQ(copy->m_uNumL->colour.g == 0 && copy->getHideNum() == 2, isCopy);
  }
}

TEST_F(Exploration, ANewMapTakesThePlayerInWhateverTheOldOneHadThere) {
  // The old map's cell is the one from which this person blocks the way to the start.
  tapCell(0, -7);
  run(1);
  ShowMap();
  onMap(kStreet, R"("1":{"id":"1","name":"甲","pos":[0,-7],"stopToPos":[0,-8]})");
  EXPECT_FALSE(MapMa::GI()) << "it showed the old map";
  EXPECT_EQ(here(), "x_0_y_-8");
  EXPECT_TRUE(map().getKuang()[here()]);
}

TEST_F(Exploration, OnlyNamedNeighboursAreJoined) {
  onMap(R"("-8":{"id":"-8","X0":"家\nto:{\"list\":[\"x_0_y_-7\"]}\n","X1":"院"},
           "-7":{"id":"-7","X0":"街","X1":"墙"})",
        "");
  EXPECT_TRUE(map().isHaveLine({0, -8}, {0, -7}));
  EXPECT_TRUE(map().isHaveLine({1, -7}, {0, -7}));
  EXPECT_FALSE(map().isHaveLine({0, -8}, {1, -8}));
  EXPECT_FALSE(map().isHaveLine({0, -8}, {1, -7}));
}

TEST_F(Exploration, APlaceMayCarryThePlayerOnAndEndHisWalk) {
  onMap(R"("-8":{"id":"-8","X0":"家"},"-7":{"id":"-7","X0":"冰\nover_to:x_2_y_-8\n咔。"},
           "-6":{"id":"-6","X0":"岸"}, "-9":{"id":"-9","X2":"滩"})",
        "");
  tapCell(0, -6);
  run(3);
  EXPECT_EQ(here(), "x_0_y_-6") << "nothing lies where the ice leads";

  onMap(R"("-8":{"id":"-8","X0":"家","X2":"滩"},"-7":{"id":"-7","X0":"冰\nover_to:x_2_y_-8\n咔。"},
           "-6":{"id":"-6","X0":"岸"})",
        "");
  tapCell(0, -6);
  run(3);
  EXPECT_EQ(here(), "x_2_y_-8");
}

TEST_F(Exploration, PersonsStandWhereTheDayPutsThem) {
  onMap(kStreet, R"("1":{"id":"1","name":"商人","pos":[0,-8]},
    "2":{"id":"2","name":"商人","pos":[0,-7],"uDay":5},
    "3":{"id":"3","name":"更夫","pos":[0,-8],"isPassDayRemove":true},
    "4":{"id":"4","name":"更夫","pos":[0,-7],"uDay":5},
    "5":{"id":"5","name":"石狮","pos":[0,-8],"isMultiple":true},
    "6":{"id":"6","name":"石狮","pos":[0,-7],"isMultiple":true},
    "7":{"id":"7","name":"贵客","pos":[0,-8],"isRunShow":true,"RemovePos":["8"]},
    "8":{"id":"8","name":"贵客","pos":[0,-7]},
    "9":{"id":"9","name":"债主","pos":[0,-8],"UnShowCondiK":["副本_还清"],"UnShowCondiV":[0]},
    "10":{"id":"10","name":"知己","pos":[0,-8],"ShowCondiK":["好友度"],"ShowCondiV":[50]})");
  EXPECT_EQ(who(0, -8), "商人 更夫 石狮 债主");
  EXPECT_EQ(who(0, -7), "石狮 贵客");
  day(3);
  EXPECT_EQ(who(0, -8), "商人 石狮 债主");
  day(5);
  EXPECT_EQ(who(0, -7), "商人 更夫 石狮 贵客");

  ExplorePosDataManage::GI()->RunPosD("7", true);
  ManageSave::GI()->SD->AddFuBenCondi("副本_还清");
  ManageSave::GI()->AddFriend("知己", 40);
  day(5);
  EXPECT_EQ(who(0, -8), "石狮 贵客 知己");
  EXPECT_EQ(map().getKuang()["x_0_y_-7"]->getNum(), 3);
}

TEST_F(Exploration, ACityShowsItsOwnerItsPeopleAndItsOwnButton) {
  setTable("2/config_place_pos_2_1", R"("-2":{"id":"-2","X1":"路","X2":"城","X3":"寨"})");
  setTable("2/config_character_pos_2_1", R"("1":{"id":"1","name":"查看此地"},
    "2":{"id":"2","name":"守卫","pos":[2,-2]})");
  setTable("2/config_character_pos_2_7", R"("1":{"id":"1","name":"阿飞","pos":[0,0]},
    "2":{"id":"2","name":"商人","pos":[0,0]},"3":{"id":"3","name":"更夫","pos":[0,1]})");
  setTable("2/config_city_2", R"(
    "1":{"id":"1","name":"世虞城","pos":[2,-2],"C_Part":1,"ToPart":7,"appertain":["叶知秋","秦天"]},
    "2":{"id":"2","name":"山寨","pos":[3,-2],"C_Part":1,"ToPart":-1}, 
    "3":{"id":"3","name":"别处","pos":[1,-2],"C_Part":3,"ToPart":-1})");
  Manage::m_uNowChapter = 2;
  ManageSave::GI()->getSLD_ByName("秦天")->dicPD_Name.set("阿飞", "x_3_y_-2");
  enterMap();
  EXPECT_EQ(here(), "x_1_y_-2");
  const auto cell = [](int x) { return map().getKuang()[CellKey::getPosS(x, -2)]; };
  EXPECT_EQ(cell(1)->m_oLabel->text(), "路") << "that city lies on another map";
  EXPECT_TRUE(cell(2)->m_oLabel->text().has("]世虞城[-]")) << cell(2)->m_oLabel->text();
  EXPECT_EQ(cell(2)->getNum(), 2) << "one of three has his post elsewhere";
  EXPECT_EQ(cell(3)->getNum(), 1) << "that is here";
  tapCell(2, -2);
  run(1);
  std::string names;
  for (NPCButton* btn : map().m_oNPCWin->all<NPCButton>()) names += btn->getL_Name().str() + " ";
  EXPECT_EQ(names, "查看此地 守卫 ");
  Manage::m_uNowChapter = 1;
}

// Some instances of the online world show only the player's place and those next to it.
TEST_F(Exploration, FogGoesWithThePlayerStepByStep) {
  Ptr<FuBenOne_D> maze = New;
  maze->is1StepMap = true;
  Dic<Text, Ptr<FuBenOne_D>> instances = FuBenD_Ma::GI()->getD();
  instances.set("9", maze);
  setTable("100/config_place_pos_100_9", R"("0":{"id":"0","X0":"甲","X1":"乙","X2":"丙"},
    "1":{"id":"1","X0":"丁","X2":"戊"},"2":{"id":"2","X2":"己\nover_to:x_0_y_1\n咔。"})");
  setTable("100/config_character_pos_100_9", "");
  setTable("100/config_character_action_100_9", "");
  Manage::m_uNowChapter = 100;
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(9, 1, 0), true);
  run(0.1f);
  const auto seen = [] {
    std::string names;
    for (const auto& [key, cell] : map().getKuang()) {
      if (cell->object()->active()) names += cell->getL().str();
    }
    for (const auto& [key, ways] : map().getPathDic()) {
      for (const auto& way : ways) names += way->m_oLineGO->object()->active() ? "-" : "";
    }
    return names;
  };
  EXPECT_EQ(seen(), "甲乙丙----") << "each line is two ways";
  tapCell(2, 1);
  run(1);
  EXPECT_EQ(here(), "x_1_y_0") << "nobody walks far in the fog";
  tapCell(2, 0);
  EXPECT_EQ(seen(), "乙丙--");
  run(1);
  EXPECT_EQ(seen(), "乙丙戊----");
  tapCell(2, 1);
  run(1);
  tapCell(2, 2);
  run(1);
  EXPECT_EQ(here(), "x_0_y_1");
  EXPECT_EQ(seen(), "甲丁--");
  instances.remove("9");
  Manage::m_uNowChapter = 1;
}

TEST_F(Exploration, AJourneyAlwaysGivesTheScreenBack) {
  const auto travel = [](int x, int y, float delay) {
    Ptr<PlayerMoveC> move = make<PlayerMoveC>(1, x, y);
    move->m_fDelayTime = delay;
    move->m_fMoveTime = 0.3f;
    ShowPlayerMove(List<Ptr<PlayerMoveC>>{move}, true);
    run(0.05f);
    EXPECT_EQ(bool(PlayerMoveMa::GI()), delay > 0 && x < 50);
    run(1);
    EXPECT_FALSE(PlayerMoveMa::GI());
  };
  travel(0, -5, 0.1f);
  EXPECT_EQ(here(), "x_0_y_-5");
  travel(0, -6, 0);
  EXPECT_EQ(here(), "x_0_y_-6");
  travel(99, 99, 0.1f);
  EXPECT_EQ(here(), "x_0_y_-8") << "a place that isn't there leaves him at the start";

  List<Ptr<PlayerMoveC>> moves{make<PlayerMoveC>(1, 0, -5), make<PlayerMoveC>(2, 1, -6)};
  for (const Ptr<PlayerMoveC>& move : moves) move->m_fDelayTime = move->m_fMoveTime = 0.5f;
  ShowPlayerMove(moves, true);
  run(0.9f);
  EXPECT_EQ(here(), "x_0_y_-5");
  EXPECT_EQ(Manage::m_uChapterPart, 1);
  run(1.3f);
  EXPECT_EQ(Manage::m_uChapterPart, 2) << "the second map follows the first";
  EXPECT_EQ(here(), "x_1_y_-6");
  EXPECT_FALSE(PlayerMoveMa::GI());
  Manage::m_uChapterPart = 1;
}

TEST_F(Exploration, DiggingBringsEachThingOnceAndCopperAgainAndAgain) {
  M_PData& player = *ManagePerson::GI()->m_oPlayerPD;
  player.setXingDongLi(1000);
  player.addGoods4Bag("洛阳铲", 400);
  const double copper = player.getTongQian(), iron = player.getGoodsNum("陨铁");
  for (int i = 0; i < 400; ++i) GrubManage::GI()->Grub("窑洞", "43101");
  EXPECT_EQ(player.getGoodsNum("陨铁"), iron + 1);
  EXPECT_GT(player.getTongQian(), copper + 50 * 900);
  EXPECT_EQ(player.getGoodsNum("空白的瓦片"), 0);
  EXPECT_NEAR(player.getGoodsNum("洛阳铲"), 200, 60);
  EXPECT_NEAR(player.getXingDongLi(), 960, 30);
}

}  // namespace
