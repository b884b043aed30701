#include "battle/arena.h"

TEST_F(Arena, TheStrongerOneWins) {
  const MB_RecData& rec = fight(record({fighter("甲", 100, 30)}, {fighter("乙", 100, 20)}));
  EXPECT_TRUE(rec.isLeftWin);
  EXPECT_EQ(rec.m_aryRunRoleD[1]->hp, 0);
  EXPECT_EQ(rec.m_arySequenceAction.count(), rec.dicBR.count());
}

// Fights of persons of the tables, one to five a side, at their full strength.
class RandomFights : public Arena {
 protected:
  Ptr<MB_RecData> randomRecord() {
    std::vector<Ptr<BattleRoleData>> sides[2];
    for (auto& side : sides) {
      for (int n = chance::next(1, 6); n > 0; --n) {
        Ptr<M_PData> person = ManagePerson::GI()->getRandomPersonD();
        person->m_uPD_NowHP = person->m_uPD_NowMP = -1;
        Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
        d->m_bIsPlayerC = false;
        d->m_uProtectRate = d->m_uBaoJiRate = d->m_uMoFaBaoJiRate = 30;
        side.push_back(d);
      }
    }
    return record(sides[0], sides[1]);
  }
  // Winner and number of turns of each fight.
  std::vector<std::pair<bool, int>> run(int count) {
    std::vector<std::pair<bool, int>> out;
    for (int i = 0; i < count; ++i) {
      chance::seed(uint64_t(i) + 1);
      const MB_RecData& rec = fight(randomRecord());
      EXPECT_TRUE(mb_->getFirstIA()->bIsOver);
      EXPECT_TRUE(mb_->getRoles(!rec.isLeftWin, rec.sRecBattleName, true).empty()) << "fight " << i;
      EXPECT_FALSE(mb_->getRoles(rec.isLeftWin, rec.sRecBattleName, true).empty());
      out.push_back({rec.isLeftWin, rec.m_arySequenceAction.count()});
    }
    return out;
  }
};

TEST_F(RandomFights, EndWithTheSameWinnerForTheSameSeed) {
  int count = std::getenv("LONG_TESTS") ? 10000 : 100;
  auto first = run(count);
  EXPECT_EQ(first, run(count));
}
