// Who stands on which side, and what a fight leaves behind.
#include "battle/arena.h"
#include "battle/manage4battle.h"
#include "core/toast.h"

namespace {

using Persons = List<Ptr<CharacterBattleData>>;

Persons against(std::initializer_list<const char*> enemies,
                std::initializer_list<const char*> friends = {}) {
  Persons out = New;
  for (const char* name : friends) out.add(make<CharacterBattleData>(name, true));
  for (const char* name : enemies) out.add(make<CharacterBattleData>(name, false));
  return out;
}

}  // namespace

TEST_F(Arena, ThePartyFightsBesideThePlayerUpToThree) {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  player->AddDW(-1, true, "阿飞");
  struct Case {
    const char* type;
    Persons persons;
    const char* expected;
  };
  const Case cases[] = {
      {"战斗", against({"黄鼠狼"}), "秦天_l_0 阿飞_l_1 黄鼠狼_r_0 "},
      {"请教", against({"范镖头"}), "秦天_l_0 范镖头_r_0 "},
      {"战斗", against({"黄鼠狼", "黄鼠狼"}, {"孙大夫", "聂铁匠"}),
       "秦天_l_0 阿飞_l_1 孙大夫_l_2 黄鼠狼_r_0 黄鼠狼_r_1 "},
      {"被攻击", against({"凌霸"}, {"妹妹"}), "妹妹_l_0 凌霸_r_0 "},
      {"战斗", against({"黄鼠狼", "黄鼠狼", "黄鼠狼", "黄鼠狼", "黄鼠狼", "癞皮狗"}),
       "秦天_l_0 阿飞_l_1 黄鼠狼_r_0 黄鼠狼_r_1 黄鼠狼_r_2 黄鼠狼_r_3 黄鼠狼_r_4 "},
  };
  int toasts = 0;
  setToast([&](const Text&) { ++toasts; });
  for (const Case& c : cases) {
    Manage4Battle::testBattle(c.persons, c.type, "");
    Text who = "";
    for (const auto& e : mb_->getFirstIA()->m_dic_go) who += e.key + " ";
    EXPECT_EQ(who, c.expected);
  }
  EXPECT_EQ(toasts, 1);
  setToast({});
  const int part = std::exchange(Session::m_uChapterPart, 41);
  Manage4Battle::testBattle(against({"黄鼠狼"}), "战斗", "");
  EXPECT_EQ(mb_->getFirstIA()->m_ary_L_GO.count(), 1) << "he is alone in an illusion";
  Session::m_uChapterPart = part;
}

TEST_F(Arena, AStrongholdShieldsWhoHoldsIt) {
  for (const char* type : {"进攻据点", "被攻击"}) {
    Manage4Battle::testBattle(against({"凌霸"}, {"妹妹"}), type, "x_0_y_0");
    const Dic<bool, Ptr<BR_TeamBuff>>& shields = mb_->getFirstIA()->oRecData->m_dicTeamBuff;
    EXPECT_EQ(shields.count(), 1);
    EXPECT_EQ(shields.at(0).key, Text(type) == "被攻击");
    EXPECT_EQ(shields.at(0).value->m_uZhenQi, 1000);
  }
}

TEST_F(Arena, WoundsLastUntilTheyHeal) {
  Manage* root = Object::create("root")->add<Manage>();
  Manage::m_uNowChapter = 1;
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  player->AddDW(-1, true, "阿飞");
  root->ShowBattle(against({"黄鼠狼"}), "战斗", "", "", "", false);
  MB_InitAction& battle = *mb_->getFirstIA();
  battle.getBR("秦天_l_0")->m_oBRD->SetHP(7);
  EXPECT_EQ(player->m_uPD_NowHP, 7);
  battle.getBR("阿飞_l_1")->m_oBRD->SetHP(7);
  EXPECT_EQ(person("阿飞")->m_uPD_NowHP, 7) << "companions keep their wounds, too";
  battle.getBR("黄鼠狼_r_0")->m_oBRD->SetHP(0);
  EXPECT_TRUE(battle.bIsOver && battle.oRecData->isLeftWin);
  root->BattleEnd(true, false);
  EXPECT_EQ(person("黄鼠狼")->m_uPD_NowHP, -1) << "the beaten one has recovered";

  root->ShowBattle(against({"黄鼠狼"}), "战斗", "", "", "", false);
  BattleRoleData& me = *mb_->getFirstIA()->getBR("秦天_l_0")->m_oBRD;
  EXPECT_EQ(me.hp, 7);
  mb_->getFirstIA()->getBR("阿飞_l_1")->m_oBRD->SetHP(0);
  me.SetHP(0);
  EXPECT_FALSE(mb_->getFirstIA()->oRecData->isLeftWin);
  root->BattleEnd(false, false);
  EXPECT_EQ(player->m_uPD_NowHP, 10);
}
