#pragma once
#include "base/fields.h"

// The names of the privileges, as the player reads them.
namespace privilege {
inline constexpr const char* kCultivation = "挂机修炼速度";
inline constexpr const char* kPointGrowth = "行动力恢复速度";
inline constexpr const char* kPointCap = "行动力上限";
inline constexpr const char* kDailyStones = "每日奇缘石";
inline constexpr const char* kDailyScore = "每日异界积分";
inline constexpr const char* kCardClaims = "月卡礼包领取次数";
inline constexpr const char* kContribution = "玩家宗门贡献加成";
}  // namespace privilege

// One privilege of a level.
struct LeiChongDataShowOneD {
  Text n;
  double num = 0;  // 0: the level doesn't have it
  Text time_s;     // the unit
  double default_num = 0;
};

// One Vip level.
struct LeiChongDataOneD : Record {
  // A privilege's value, or its default where the level lacks it; 1 for an unknown name.
  double getV(const Text& name) const;
  // A line for each privilege that the level has.
  Text getShowS() const;

  Text id;
  int lv = 0, from = 0;
  int to = 0;  // the jade in all that reaches this level
  double exp_rate = 0, xdl_rate = 0, xdl_max = 0, daily_qiyushi = 0, dayli_yj_score = 0;
  double yk_times = 0, gx_rate = 0;
  FIELDS(LeiChongDataOneD, id, lv, from, to, exp_rate, xdl_rate, xdl_max, daily_qiyushi,
         dayli_yj_score, yk_times, gx_rate)
  Dic<Text, LeiChongDataShowOneD> dic = New;  // the same by name; built after loading
};

struct LeiChongDataD : Record {
  Dic<Text, Ptr<LeiChongDataOneD>> data = New;
  FIELDS(LeiChongDataD, data)
};

// The Vip levels, which a player reaches by all the jade that he has ever got (累充).
class LeiChongData {
 public:
  static LeiChongData& GI();
  // Reads the table, once.
  void Init();
  // The level that a total reaches; none below the lowest.
  Ptr<LeiChongDataOneD> getD(int total) const;
  // The level above this one; the top one for itself.
  Ptr<LeiChongDataOneD> getNextD(int level) const;
  const Ptr<LeiChongDataOneD>& getMaxD() const { return m_oMaxD; }
  const Dic<Text, Ptr<LeiChongDataOneD>>& getDic() const { return m_oData->data; }

 private:
  Ptr<LeiChongDataD> m_oData;
  Ptr<LeiChongDataOneD> m_oMaxD;
};
