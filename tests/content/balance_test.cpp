#include "battle/arena.h"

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

 private:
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
