#include "battle/arena.h"

// What a month of the player's life is worth in a fight.
class Month : public Arena {
 protected:
  struct Player {
    double strength;  // experience on each track
    std::vector<Text> arts, worn;
  };

  // How many of twenty fights he wins, alone or with friends.
  int wins(const Player& player, const std::vector<Text>& friends = {},
           const Text& enemy = "凌霸") {
    int count = 0;
    for (int seed = 1; seed <= 20; ++seed) {
      chance::seed(seed);
      std::vector<Ptr<BattleRoleData>> side = {fighterOf(player)};
      for (const Text& name : friends) side.push_back(rested(name));
      count += fight(record(side, {rested(enemy)})).isLeftWin;
    }
    return count;
  }

 private:
  Ptr<BattleRoleData> fighterOf(const Player& player) {
    Ptr<M_PData> person = New;
    person->setName("试剑人");
    person->m_uBodyExp = person->m_uXiuZhenExp = player.strength;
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
    return Calculate::getBRD_ByPData(person, true);
  }
  Ptr<BattleRoleData> rested(const Text& name) {
    person(name)->m_uPD_NowHP = person(name)->m_uPD_NowMP = -1;
    return Arena::fighterOf(name);
  }
};

TEST_F(Month, EndsInAFightThatIsWonByTrainingOrWithFriends) {
  std::vector<Text> arts = {"回马枪", "灯花术", "扫雪功", "三更诀"};
  std::vector<Text> worn = {"青钢剑", "锁子甲", "平安扣"};
  EXPECT_GE(wins({1050, arts, worn}), 15) << "a month of training";
  EXPECT_LE(wins({800, arts, worn}), 5) << "half a month of idling";

  Player talker = {200, {"顺手一砖"}, {}};
  EXPECT_EQ(wins(talker), 0) << "alone";
  EXPECT_LE(wins(talker, {"叶知秋"}), 5) << "with one friend";
  EXPECT_GE(wins(talker, {"叶知秋", "陶二丫"}), 10) << "with two friends";
}

// Whoever trains finds a stronger beast every few days that he can beat now.
TEST_F(Month, BringsOneBeastAfterTheOther) {
  int strength = 60;
  for (const char* beast :
       {"黄鼠狼", "癞皮狗", "竹叶青", "冰獭", "独眼狼", "熊瞎子", "泥胎山神"}) {
    const int before = strength;
    const auto isWon = [&] {
      return wins({double(strength), {"顺手一砖"}, {"杀猪刀"}}, {}, beast) >= 15;
    };
    EXPECT_TRUE(strength == 60 || !isWon()) << beast << " is no stronger than the one before";
    while (!isWon() && strength < 2000) strength += 20;
    EXPECT_LE(strength - before, 200) << beast << " is too far away";
  }
}
