#include "core/json.h"
#include "data/world.h"
#include "interact/rules/manage_character_action.h"

namespace {

// The steps of a table written as JSON, grown and sorted by person.
Ptr<ManageCharacterAction> table(const Text& steps) {
  Ptr<ManageCharacterAction> all = New;
  all->m_oData = G_Fun::getObFromJosn<MC_Action_D>("{\"data\":{" + steps + "}}");
  all->initOver();
  return all;
}

Text targets(const Ptr<ManageCharacterAction>& all, const Text& id) {
  Ptr<MC_ActionOne_D> step = all->getActionByID(id);
  return step ? join(step->resultTo, " ") : Text("none");
}

class Interactions : public World {};

}  // namespace

TEST_F(Interactions, TemplatesGrowIntoConversations) {
  const struct {
    const char *step, *buttons, *grown;
  } cases[] = {
      {R"("12":{"id":"12","special_type":"宗门"})", "1201 1203 1202 1204", "1204"},
      {R"("12":{"id":"12","special_type":"帮派"})", "", "12"},
      {R"("12":{"id":"12","pk_id":"5000","dt_id":"1","costName":["铁"],"costNum":[2],
          "rewardName":[],"rewardNum":[],"rewardRand":[],"rewardType":[]})",
       "5001 5002 5003 5004", "5005"},
      {R"("12":{"id":"12","dt_id":"1","isHuanJing":true})", "200501 200500", "12"},
      {R"("12":{"id":"12","yq_num":500})", "1201 200502", "1201"},
      {R"("12":{"id":"12","cost_id":"9"})", "12_谈话 12_给予", "12_给予"},
      {R"("12":{"id":"12","xg_id":"1","xg_type":["赠送物品"],"xg_k":["酒"],"xg_v":[1]})",
       "12_普通行为 12_示好 12_敌对", "12_赠送_结束"},
      {R"("12":{"id":"12","ft_id":"300","copyPos":["a","b","c"]})", "301 302 304", "324"},
  };
  for (const auto& c : cases) {
    auto all = table(c.step);
    EXPECT_EQ(targets(all, "12"), c.buttons) << c.step;
    EXPECT_TRUE(all->getActionByID(c.grown)) << c.step;
  }
}

TEST_F(Interactions, ABrokenTemplateStaysAndTheRestGrows) {
  expectErrors(2);
  auto all = table(R"("1":{"id":"1","pk_id":"keine"},
      "3":{"id":"3","ft_id":"keine","copyPos":["a"]},"2":{"id":"2","cost_id":"1"})");
  EXPECT_EQ(targets(all, "1"), "");
  EXPECT_EQ(targets(all, "3"), "");
  EXPECT_EQ(targets(all, "2"), "2_谈话 2_给予");
}

TEST_F(Interactions, TheHighestPassingStepSpeaksAndOfEqualOnesTheFirst) {
  ManageSave::GI()->SD->AddFuBenCondi("副本_有");
  ManagePerson::GI()->m_oPlayerPD->m_uLiChang = 10;
  const struct {
    const char* conditions;
    bool passes;
  } cases[] = {
      {"", true},
      {R"("副本_有")", true},
      {R"("副本_无")", false},
      {R"("副本_无","拥有武功_基础内功")", true},
      {R"("拥有武功_基础内功","副本_无")", true},
      {R"("拥有武功_没有的","副本_有")", false},
      {R"("立场_10")", true},
      {R"("立场_11")", false},
      {R"("立场_-10")", false},
      {R"("立场_0")", false},
      {R"("pos_3_-2")", true},
      {R"("pos_3_2")", false},
  };
  Ptr<ExplorePosC_One_D> place = New;
  place->SetPos({3, -2});
  for (const auto& c : cases) {
    auto all = table(
        format(
            R"("1":{id:"1","name":"某","priorityName":[]},"2":{id:"2","name":"某","priority":5,
        "priorityName":[{0}]},"3":{id:"3","name":"某","priority":5,"priorityName":[{0}]})",
            c.conditions)
            .replace("{id:", "{\"id\":"));
    EXPECT_EQ(all->getPriorityAction("某", place)->id, c.passes ? "2" : "1") << c.conditions;
  }
}

TEST_F(Interactions, ALookTellsWhatSomebodyCarries) {
  auto all = table(R"("1":{"id":"1","m_oMCA_E":1,"rewardName":["烧鸡","残页-剑","无此物"],
      "rewardNum":[1,3,1],"rewardRand":[0,50]})");
  EXPECT_EQ(all->getActionByID("1")->getShowText("范镖头"),
            "你观察他身上 有 [00FFFFFF]烧鸡，[-][00FFFFFF]3个残页-剑(50%)。[-]");
}

TEST_F(Interactions, FriendshipChoosesAmongPlainSteps) {
  auto all = table(R"("1":{"id":"1","name":"某","maxFriend":40,"resultTo":[]},
      "2":{"id":"2","name":"某","minFriend":41,"maxFriend":100,"resultTo":[]})");
  EXPECT_EQ(all->getActionByNameFriend("某", 40)->id, "1");
  EXPECT_EQ(all->getActionByNameFriend("某", 150)->id, "2");
  EXPECT_FALSE(all->getActionByNameFriend("某", -5));
  EXPECT_FALSE(all->getActionByNameFriend("无此人", 20));
}
