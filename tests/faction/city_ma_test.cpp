#include "faction/city_ma.h"

#include "faction/shi_li_ma.h"
#include "world/exploration.h"

class CityIncome : public Exploration {
 protected:
  static double copper(const char* name) {
    return ManagePerson::GI()->getPDByName(name)->m_uTongQian;
  }
};

TEST_F(CityIncome, ComesFromTheSecondMonthOn) {
  setTable("2/config_city_2", R"(
      "1":{"id":"1","name":"镇","pos":[0,0],"Population":1000,"Prosperity":50,
           "appertain":["秦天","叶知秋"]},
      "2":{"id":"2","name":"村","pos":[0,1],"Population":100,"Prosperity":10,"appertain":["秦天"]},
      "3":{"id":"3","name":"荒地","pos":[0,2],"Population":9000,"Prosperity":90})");
  TimeManage& calendar = TimeManage::GI();
  const double own = copper("秦天"), others = copper("叶知秋");
  calendar.SetTime(1, 1, 30);
  calendar.DayEnd();
  EXPECT_EQ(copper("秦天"), own) << "day 31 pays nothing yet";

  calendar.DayEnd();
  EXPECT_EQ(calendar.getTimeD()->getNum(), 61);
  EXPECT_EQ(copper("秦天"), own + 6000);
  EXPECT_EQ(copper("叶知秋"), others + 6000);
  EXPECT_TRUE(
      ChatWindow::GI()->GetText().has("兑换比例为1：1000，通过势力经营在本月收获 6 两白银。"));

  // Alone he earns twice as much.
  ShiLiMa::YaZhiYeZhiQiu();
  calendar.DayEnd();
  EXPECT_EQ(copper("秦天"), own + 18000);
  EXPECT_EQ(copper("叶知秋"), others + 6000);
  EXPECT_TRUE(
      ChatWindow::GI()->GetText().has("管家：启禀帮主，通过势力经营在本月收获 12 两白银。"));
  EXPECT_EQ(CityMa::GI().GetPlayerCityAddSum(0.5f), 6);
}
