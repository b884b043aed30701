#include <optional>

#include "battle/arena.h"
#include "content/story_maps.h"
#include "persons/rules/party_rules.h"

// What a month of the player's life is worth in a fight.
class Month : public Arena {
 protected:
  struct Player {
    double body, spirit;  // experience
    std::vector<Text> arts, worn = {};
  };

  // How many of twenty fights he wins, alone or with friends.
  int wins(const Player& player, const std::vector<Text>& friends = {},
           const Text& enemy = "凌霸") {
    int count = 0;
    healthLeft_ = 0;
    for (int seed = 1; seed <= 20; ++seed) {
      chance::seed(seed);
      std::vector<Ptr<BattleRoleData>> side = {fighterOf(player)};
      for (const Text& name : friends) side.push_back(rested(name));
      if (!fight(record(side, {rested(enemy)})).isLeftWin) continue;
      ++count;
      healthLeft_ += double(side[0]->hp) / side[0]->max_hp;
    }
    return count;
  }

  // The share of his health that he keeps on average when he wins alone.
  double healthLeft(const Player& player) {
    const int count = wins(player);
    return healthLeft_ / count;
  }

  double healthLeft_ = 0;  // summed over the wins of the last `wins`

  // The same chances to hit hard as in a fight from the map.
  static Ptr<BattleRoleData> ready(const Ptr<M_PData>& person, int luck) {
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
    d->m_uBaoJiRate = d->m_uMoFaBaoJiRate = luck;
    d->m_bIsPlayerC = false;
    return d;
  }
  Ptr<BattleRoleData> fighterOf(const Player& player) {
    Ptr<M_PData> person = New;
    person->setName("试剑人");
    person->m_uBodyExp = player.body;
    person->m_uXiuZhenExp = player.spirit;
    for (const Text& art : player.arts) {
      Text type = ME::ManageExplains::GI()->getExplainByName(art)->type;
      (type == "武技"   ? person->m_sWaiGong1
       : type == "法术" ? person->m_sWaiGong2
       : type == "内功" ? person->m_sZhuNeiG
                        : person->m_sFuNeiG) = art;
    }
    person->initWG();
    for (const Text& thing : player.worn) {
      person->addGoods4Bag(thing, 1);
      person->AddPD_ED(ME::ManageExplains::GI()->getExplainByName(thing)->type, thing, 1);
    }
    return ready(person, 60);
  }
  Ptr<BattleRoleData> rested(const Text& name) {
    person(name)->m_uPD_NowHP = person(name)->m_uPD_NowMP = -1;
    return ready(person(name), 30);
  }
};

// Ninety points of work: a turn on the mat brings the body 14, the spirit 22; a coffin 1,500
// copper.
TEST_F(Month, IsWonByEverySensibleTraining) {
  const std::pair<const char*, Player> ways[] = {
      {"the body", {1340, 80, {"顺手一砖"}}},
      {"the body, and a blade", {1290, 80, {"顺手一砖"}, {"杀猪刀"}}},
      {"both alike", {710, 1070, {"顺手一砖"}}},
      {"both, and a spell with its banner", {670, 1020, {"指尖火"}, {"招魂幡"}}},
      {"both in one art", {640, 970, {"醉打山门"}}},
      {"the spirit, in warm clothes", {80, 1930, {"指尖火"}, {"旧棉袄", "平安扣"}}},
  };
  for (const auto& [way, player] : ways) {
    EXPECT_GE(wins(player), 10) << way;
    const Player tenDaysBefore = {player.body * 0.7, player.spirit * 0.7, player.arts, player.worn};
    EXPECT_LE(wins(tenDaysBefore), 3) << way << ", ten days before the end";
  }
}

TEST_F(Month, IsWonNarrowlyWithTheCheapestArtAndAKnife) {
  EXPECT_LT(healthLeft({1290, 80, {"顺手一砖"}, {"杀猪刀"}}), 0.35) << "the body";
  EXPECT_LT(healthLeft({760, 1100, {"顺手一砖"}, {"杀猪刀"}}), 0.5) << "both, and some sparring";
}

TEST_F(Month, IsEasierForWhoeverKnowsHisEnemy) {
  const Player late = {520, 780, {"顺手一砖"}};
  EXPECT_LE(wins(late), 5);
  EXPECT_GE(wins(late, {}, "跛脚凌霸"), 10);
  EXPECT_GE(wins(late, {}, "犯困的凌霸"), 15);
}

TEST_F(Month, IsWonWithTwoFriendsByWhoeverOnlyTalksAndWorks) {
  const Player talker = {200, 200, {"顺手一砖"}};
  EXPECT_EQ(wins(talker), 0) << "alone";
  EXPECT_LE(wins(talker, {"叶知秋"}), 5) << "with one friend";
  EXPECT_GE(wins(talker, {"阿飞", "陶二丫"}), 10) << "with two friends";
  EXPECT_GE(wins(talker, {"叶知秋", "陶二丫"}), 10) << "with two strong friends";

  const Player rich = {250, 80, {"顺手一砖"}, {"百炼刀", "护心镜", "虎头盔", "平安扣"}};
  EXPECT_LE(wins(rich), 3) << "money alone";
}

// Whoever trains finds a stronger beast every few days that he can beat now.
TEST_F(Month, BringsOneBeastAfterTheOther) {
  int strength = 60;
  for (const char* beast : {"黄鼠狼", "癞皮狗", "竹叶青", "冰獭", "独眼狼", "熊瞎子", "泥胎山神"}) {
    const int before = strength;
    const auto isWon = [&] {
      return wins({double(strength), double(strength), {"顺手一砖"}, {"杀猪刀"}}, {}, beast) >= 15;
    };
    EXPECT_TRUE(strength == 60 || !isWon()) << beast << " is no stronger than the one before";
    while (!isWon() && strength < 2000) strength += 20;
    EXPECT_LE(strength - before, 200) << beast << " is too far away";
  }
}

// What the second chapter's twenty-nine months are worth in the fights for cities.
class Years : public Month {
 protected:
  // A member, and the experience that sponsoring has brought him to on each track.
  struct Member {
    Text name;
    double sponsoredTo = 0;
  };
  struct Side {
    std::optional<Player> player;  // none: a garrison fights without him
    std::vector<Member> members;
  };
  enum class Shield { Ours, Theirs, None };

  std::vector<Ptr<BattleRoleData>> lineUp(const Side& side) {
    std::vector<Ptr<BattleRoleData>> all;
    if (side.player) all.push_back(fighterOf(*side.player));
    for (const Member& one : side.members) all.push_back(sponsored(one));
    EXPECT_LE(all.size(), size_t(partyRules::kPlaces)) << "the game has no place for so many";
    return all;
  }

  // How many fights for a city the side wins.
  int wins(const Side& ours, const std::vector<std::string>& enemies, Shield shield,
           int fights = 20) {
    int count = 0;
    for (int seed = 1; seed <= fights; ++seed) {
      chance::seed(seed);
      const std::vector<Ptr<BattleRoleData>> left = lineUp(ours);
      std::vector<Ptr<BattleRoleData>> right;
      for (const std::string& name : enemies) right.push_back(sponsored({Text(name)}));
      const Ptr<MB_RecData> rec = record(left, right);
      rec->m_dicTeamBuff = New;
      if (shield != Shield::None) rec->addTeamBuff("聚灵阵法", shield == Shield::Ours, 1000, true);
      count += fight(rec).isLeftWin;
    }
    return count;
  }
  int storms(const Side& ours, const std::string& city) {
    for (const auto& [id, row] : content::rows(content::kCities))
      if (content::text(row, "name") == city)
        return wins(ours, content::texts(row, "defend"), Shield::Theirs);
    ADD_FAILURE() << city << " is no city";
    return 0;
  }
  int holds(const Side& ours) { return wins(ours, {"vod", "薛颜", "罗宇浩"}, Shield::Ours); }

  // With what chapter 1's shops sell.
  static Player plain(double exp) { return {exp, exp, {"顺手一砖"}, {"杀猪刀"}}; }
  // With the pedlar's arts and the smith's best.
  static Player steady(double exp) {
    return {exp, exp, {"醉打山门", "挑山功", "走方诀"}, {"寒铁剑", "玄铁甲", "寒铁盔"}};
  }
  // With the best that 世虞城 sells and the stories give.
  static Player best(double exp) {
    return {exp,
            exp,
            {"醉打山门", "挑山功", "照雪心法"},
            {"斩马刀", "照夜珠", "明光铠", "紫金冠", "同心结", "追风靴"}};
  }

  Ptr<BattleRoleData> sponsored(const Member& one) {
    M_PData& member = *person(one.name);
    const double body = member.m_uBodyExp, spirit = member.m_uXiuZhenExp;
    member.m_uBodyExp = std::max(body, one.sponsoredTo);
    member.m_uXiuZhenExp = std::max(spirit, one.sponsoredTo);
    const Ptr<BattleRoleData> fighter = rested(one.name);
    fighter->m_uProtectRate = 30;  // as in a fight from the map
    member.m_uBodyExp = body;
    member.m_uXiuZhenExp = spirit;
    return fighter;
  }
};

TEST_F(Years, BeginWithAVillageThatTheWeakestStartTakes) {
  EXPECT_GE(storms({plain(200), {{"阿飞"}, {"陶二丫"}}}, "城北村庄"), 15);
  EXPECT_LE(storms({plain(200), {{"阿飞"}, {"陶二丫"}}}, "石磨集"), 5);
}

// His two friends grow to three fifths of his strength.
TEST_F(Years, BringOneCityAfterTheOther) {
  const std::pair<const char*, double> cities[] = {
      {"石磨集", 600},  {"竹排埠", 1300},   {"药王坞", 1600}, {"黑风寨", 1800},
      {"盐井镇", 1800}, {"白鹭书院", 3000}, {"铁门关", 3000}};
  const auto side = [](double exp) {
    return Side{exp < 1500 ? plain(exp) : steady(exp),
                {{"阿飞", exp * 0.6}, {"陶二丫", exp * 0.6}}};
  };
  for (const auto& [city, exp] : cities) {
    EXPECT_GE(storms(side(exp), city), 15) << city;
    EXPECT_LE(storms(side(exp / 2), city), 10) << city << " falls too early";
  }
}

TEST_F(Years, LoseTheVillageAtFirstAndCanHoldItAtLast) {
  EXPECT_EQ(holds({{}, {{"当地修真者"}}}), 0);
  EXPECT_EQ(holds({{}, {{"叶知秋", 1500}, {"凌霸", 1500}, {"江大嗓", 1500}}}), 0);
  EXPECT_GE(holds({{}, {{"白小楼", 3500}, {"霍不开", 3500}, {"井十七", 3500}}}), 10);
}

TEST_F(Years, EndNarrowlyForASteadyPlayerWithTwoSponsoredCompanions) {
  const std::vector<Member> sponsored = {{"叶知秋", 2800}, {"凌霸", 2800}};
  const int won = holds({steady(4000), sponsored});
  EXPECT_GE(won, 10);
  EXPECT_LE(won, 17);
  EXPECT_LE(holds({steady(3000), sponsored}), 5) << "a year's training short";
  EXPECT_LE(holds({steady(4000), {{"叶知秋"}, {"凌霸"}}}), 2) << "nobody sponsored";
}

// 87 points at no more than 40, on top of the best first month.
TEST_F(Years, AreLostByWhoeverOnlySitsOnTheMat) {
  EXPECT_EQ(holds({steady((2100 + 87 * 40) / 2), {{"阿飞"}, {"叶知秋"}}}), 0);
}

TEST_F(Years, OpenTheRivalsSeatToTheHeirOrToTheBestOfEverything) {
  const std::vector<Member> sponsored = {{"叶知秋", 2800}, {"凌霸", 2800}};
  EXPECT_LE(storms({steady(4000), sponsored}, "世虞城"), 6);
  EXPECT_GE(storms({steady(3000 + 4000), sponsored}, "世虞城"), 17) << "with the inheritance";
  EXPECT_GE(storms({best(4000), {{"白小楼", 3500}, {"霍不开", 3500}}}, "世虞城"), 17);
}

// The last chapter has no deadline, so its fights must be within the reach of whoever got there.
class Mountain : public Years {
 protected:
  static constexpr double kWeakestWinner = 3500;  // on each track, after the last day at the gate

  // How many of twenty fights from the map the side wins.
  int beats(const Side& ours, const std::vector<std::string>& enemies) {
    return wins(ours, enemies, Shield::None);
  }

  // The weakest winner after so many months in the mountain's wind, which costs no money.
  static Player afterMonths(int months) {
    const content::StoryMap& mountain = *content::storyMap(3, 2);
    double gain = 0;
    for (const auto& [id, persons] : mountain.owners) {
      const std::vector<std::string> words = content::texts(mountain.nodes.at(id), "rewardName");
      if (persons.count("风") && content::has(words, "炼体增加"))
        gain = content::list(mountain.nodes.at(id), "rewardNum")[0].to_number<double>();
    }
    return steady(kWeakestWinner + months * 3 * gain / 2);
  }

  const std::vector<Member> oldFriends = {{"叶知秋", 2800}, {"凌霸", 2800}};
  const std::vector<Member> newFriends = {{"叶归根"}, {"薛颜", 4400}};
};

TEST_F(Mountain, IsClosedToWhoeverHasOnlyJustArrived) {
  EXPECT_LE(beats({afterMonths(0), oldFriends}, {"雷劫"}), 5);
  EXPECT_LE(beats({afterMonths(0), newFriends}, {"回头的吾幻极"}), 5);
  EXPECT_LE(beats({steady(3000 + 4000), oldFriends}, {"吾幻极"}), 2) << "the inheritance alone";
}

TEST_F(Mountain, IsClimbedByTheWeakestWinnerWithoutMoney) {
  EXPECT_GE(beats({afterMonths(9), oldFriends}, {"雷劫"}), 10);
  EXPECT_GE(beats({afterMonths(15), newFriends}, {"回头的吾幻极"}), 10);
  EXPECT_GE(beats({afterMonths(54), oldFriends}, {"吾幻极", "回声"}), 10) << "all done wrong";
}

// These are the figures that the sister's notebook names, and the clouds after a defeat. They hold
// for the heir, too, and for whoever has drunk names.
TEST_F(Mountain, KeepsTheWordOfTheNotebook) {
  const auto winsOfHundred = [&](const Side& ours, const std::vector<std::string>& enemies) {
    return wins(ours, enemies, Shield::None, 100);
  };
  for (const char* more : {"", "带班的云", "回声"}) {
    std::vector<std::string> clouds = {"雷劫"};
    if (*more) clouds.push_back(more);
    EXPECT_GE(winsOfHundred({steady(5000), oldFriends}, clouds), 50) << more;
  }
  EXPECT_GE(winsOfHundred({steady(6000), newFriends}, {"回头的吾幻极"}), 50);
  EXPECT_GE(winsOfHundred({steady(6000), newFriends}, {"回头的吾幻极", "没走的名字"}), 50);
  EXPECT_LE(winsOfHundred({steady(6000), newFriends}, {"吾幻极"}), 20) << "without the true name";
  EXPECT_GE(winsOfHundred({steady(8000), newFriends}, {"吾幻极"}), 50);
}

TEST(Growth, CitiesPayThirtyAtFirstAndFourHundredInTheEnd) {
  double first = 0, all = 0;
  for (const auto& [id, city] : content::rows(content::kCities)) {
    const std::vector<std::string> owners = content::texts(city, "appertain");
    const double income =
        content::number(city, "Population") * content::number(city, "Prosperity") / 4000;
    if (content::has(owners, "秦天")) first += income / owners.size();
    if (!content::has(owners, "vod")) all += income;
  }
  EXPECT_EQ(first, 30);
  EXPECT_EQ(all, 400);
}

// Sparring gives a fifth of the gap, so a strong partner would outdo every pill.
TEST(Growth, NoSparringPartnerOfTheSecondChapterReachesThreeThousand) {
  std::map<std::string, double> strength;
  for (const auto& [id, row] : content::rows("Battle/config_persons.json"))
    strength[content::text(row, "SurName") + content::text(row, "Name")] =
        (content::number(row, "m_uBodyExp") + content::number(row, "m_uXiuZhenExp")) / 2;
  for (const content::StoryMap& map : content::storyMaps()) {
    if (map.chapter != 2) continue;
    for (const auto& [id, persons] : map.owners) {
      const bool isSparring = content::has(content::texts(map.nodes.at(id), "rewardName"), "请教");
      for (const std::string& name : persons)
        EXPECT_LT(strength[name], isSparring ? 3000 : 12000) << name;
    }
  }
}

// The last fights of the three chapters, from ten seeds each.
class Climax : public Mountain {
 protected:
  struct Outcome {
    int wins = 0;
    double blows = 0;  // that the enemies strike in a fight, on average
  };
  Outcome outcomeOf(const Side& ours, const std::vector<Text>& enemies, bool isAtOurGate = false) {
    constexpr int kSeeds = 10;
    Outcome out;
    for (int seed = 1; seed <= kSeeds; ++seed) {
      chance::seed(seed);
      const std::vector<Ptr<BattleRoleData>> left = lineUp(ours);
      std::vector<Ptr<BattleRoleData>> right;
      for (const Text& name : enemies) right.push_back(sponsored({name}));
      const Ptr<MB_RecData> rec = record(left, right);
      rec->m_dicTeamBuff = New;
      if (isAtOurGate) rec->addTeamBuff("聚灵阵法", true, 1000, true);
      const MB_RecData& ended = fight(rec);
      out.wins += ended.isLeftWin;
      for (const Ptr<BR_BaseAction>& step : ended.m_arySequenceAction) {
        for (const Text& name : enemies)
          out.blows += step->m_sRoleD_Name.has(name) / double(kSeeds);
      }
    }
    return out;
  }
  static void expectAClimax(const Text& fight, const Outcome& prepared, const Outcome& careless) {
    EXPECT_GE(prepared.wins, 6) << fight;
    EXPECT_GE(prepared.blows, 2.5) << fight << " is a brawl";
    EXPECT_LE(careless.wins, 2) << fight;
  }
};

TEST_F(Climax, TheFirstChapterEndsAtTheDoor) {
  const Side trained = {Player{710, 1070, {"顺手一砖"}}}, idle = {Player{300, 300, {"顺手一砖"}}};
  for (const char* enemy : {"凌霸", "跛脚凌霸"}) {
    expectAClimax(enemy, outcomeOf(trained, {enemy}), outcomeOf(idle, {enemy}));
  }
  EXPECT_GE(outcomeOf({Player{80, 80}, {{"魏老帮主"}}}, {"凌霸"}).wins, 7) << "in debt";
}

TEST_F(Climax, TheSecondChapterEndsAtTheGate) {
  const std::vector<Text> rivals = {"vod", "薛颜", "罗宇浩"};
  expectAClimax("the gate", outcomeOf({steady(4000), oldFriends}, rivals, true),
                outcomeOf({steady(2800), {{"阿飞"}, {"叶知秋"}}}, rivals, true));
}

// The heir has 4000 more on both tracks, and meets one enemy more.
TEST_F(Climax, TheThirdChapterEndsOnTheMountain) {
  const Player heir = steady(4500 + 4000), late = steady(kWeakestWinner);
  expectAClimax("雷劫", outcomeOf({heir, oldFriends}, {"雷劫", "带班的云"}),
                outcomeOf({late, oldFriends}, {"雷劫"}));
  expectAClimax("吾幻极", outcomeOf({heir, newFriends}, {"回头的吾幻极", "没走的名字"}),
                outcomeOf({late, newFriends}, {"回头的吾幻极"}));
}
