#include <gtest/gtest.h>

#include "core/json.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "net/protocol/abode_messages.h"

TEST(AbodeReport, NamesOnlyWhatHasChanged) {
  const auto lines = [](const char* json) {
    return LiLianMa4DongFu::incomeLines(*G_Fun::getObFromJosn<WS_SLM_GetDF_ResRC>(json)).str();
  };
  EXPECT_EQ(lines(R"({"dic_add":{"木材":[{"k":"木材","v":0.01}]},"add_lq":1})"), "");
  EXPECT_EQ(lines(R"({"dic_add":{"木材":[{"k":"木材","v":1500}],"矿物":[{"k":"矿物","v":3}]},
      "dic_sub":{"木材":[{"k":"木材","v":-0.5}],"粮食":[{"k":"粮食","v":-9}]},
      "list_full":["矿物","粮食"],"list_zero":["粮食"],"zm_num":-1})"),
            "\n+1,499.50 木材\n矿物已满！\n粮食不足！\n你还没有加入玩家宗门！");
}
