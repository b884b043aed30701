#pragma once
#include "faction/shi_li_ma.h"
#include "interact/popups.h"
#include "story/rules/day_event_data.h"
#include "world/npc_button.h"

// Chapter 2 on day 61 with a small country: the home city, the village, the rival's city, and a
// market town at (1, 0). The player stands in the home city.
class Country : public Popups {
 protected:
  void SetUp() override {
    Popups::SetUp();
    setTable("2/config_place_pos_2_2", R"("0":{"id":"0","X0":"镇\n家","X1":"集\n大"},
        "1":{"id":"1","X0":"村\n小"},"2":{"id":"2","X0":"城\n远"},
        "-1":{"id":"-1","X0":"路\n长"},"-2":{"id":"-2","X0":"洞\n深"})");
    setTable("2/config_city_2", R"(
        "1":{"id":"1","name":"镇","pos":[0,0],"C_Part":2,"ToPart":1,"Population":1000,"Prosperity":50,
             "appertain":["秦天","叶知秋"]},
        "2":{"id":"2","name":"村","pos":[0,1],"C_Part":2,"ToPart":-1,"Population":1000,
             "Prosperity":50,"appertain":["范镖头"],"defend":["范镖头"]},
        "3":{"id":"3","name":"城","pos":[0,2],"C_Part":2,"ToPart":-1,"Population":9000,
             "Prosperity":90,"appertain":["vod"],"defend":["vod"]},
        "4":{"id":"4","name":"集","pos":[1,0],"C_Part":2,"ToPart":-1,"Population":9000000,
             "Prosperity":100,"appertain":["范镖头"],"defend":["范镖头"]})");
    setTable("2/config_character_2_2", R"("1":{"id":"1","name":"查看此地"})");
    setTable("2/config_character_pos_2_2", R"("1":{"id":"1","name":"查看此地","pos":[0,0]})");
    setTable("2/config_character_action_2_2", R"(
        "1":{"id":"1","name":"查看此地","maxFriend":100,"actionText":["进攻","调人","歇着"],
             "resultTo":["2","3","5"]},
        "2":{"id":"2","rewardName":["进攻据点"],"battleEndTo":["4"]},
        "3":{"id":"3","rewardName":["派遣"]},
        "4":{"id":"4","name":"范镖头","speakText":["服了"],"rewardName":["副本添加_服了"]},
        "5":{"id":"5","rewardName":["下回合"]},
        "100008":{"id":"100008","actionText":["联合","压制","降服","劫掠"],
                  "resultTo":["11","12","13","14"]},
        "11":{"id":"11","rewardName":["联合"]},"12":{"id":"12","rewardName":["压制"]},
        "13":{"id":"13","rewardName":["降服"]},"14":{"id":"14","rewardName":["劫掠"]},
        "110001":{"id":"110001","speakText":["让开"]},
        "110002":{"id":"110002","rewardName":["被攻击"]})");
    events_ = std::exchange(DayEventData::GI()->m_oData, New);
    morningOf(61);
    standAt(0, 0);
  }
  void TearDown() override {
    Manage::battleEndType = "默认";
    DayEventData::GI()->m_oData = events_;
    Popups::TearDown();
  }

  static void morningOf(int number) {
    const Ptr<TimeData> eve = TimeData::NumToTD(number - 30);
    TimeManage::GI().SetTime(eve->m_uY, eve->m_uM, eve->m_uD);
    TimeManage::GI().DayEnd();
    run(1);
  }
  static void standAt(int x, int y, int part = 2) {
    Manage::GI()->SetNowC_Part(make<PlayerMoveC>(part, x, y), true);
    run(0.3f);
  }
  static void tapPerson(const Text& name) {
    for (NPCButton* button : Scene::GI().root()->all<NPCButton>()) {
      if (button->getL_Name() != name) continue;
      button->onClick();
      return run(0.3f);
    }
    ADD_FAILURE() << name.str() << " isn't here";
  }
  // Presses a button of the top popup.
  static void choose(const Text& caption) {
    const Ref<CharacterWin> win = popups().getTopWin();
    ASSERT_TRUE(win) << "no popup offers " << caption.str();
    press(win, win->getMCA_OneD()->actionText.indexOf(caption));
    run(0.3f);
  }
  static ManageSave& saves() { return *ManageSave::GI(); }
  static int today() { return TimeManage::GI().getTimeD()->getNum(); }

 private:
  Ptr<DayEventList> events_;
};
