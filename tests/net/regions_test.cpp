#include <gtest/gtest.h>

#include "net/login/login_his.h"
#include "net/protocol/sever_info.h"

namespace {

const char* const kRegionList = R"({"data": {
  "3": {"id": "3", "port": 3}, "7": {"id": "7", "port": 7, "is_close": true},
  "12": {"id": "12", "port": 12}, "2": {"id": "2", "port": 2, "platform": "YJ_Sever"}}})";

Text listedRegionIds(const SeverInfo& info, const Text& last) {
  List<Text> ids = New;
  for (const auto& region : LoginHis::getSortDic(info.getOpenD(last), last)) ids.add(region->id);
  return join(ids, " ");
}

TEST(Regions, TheLastOneComesFirstEvenWhenClosed) {
  SeverInfo info;
  info.LoadSeverS(kRegionList);
  EXPECT_EQ(listedRegionIds(info, "7"), "7 12 3 2");
  EXPECT_EQ(listedRegionIds(info, "3"), "3 12 2");
  EXPECT_EQ(listedRegionIds(info, ""), "12 3 2");
}

TEST(Regions, ADamagedListChangesNothing) {
  SeverInfo info;
  info.LoadSeverS(kRegionList);
  for (const char* damaged : {"{\"data\":", "null"}) EXPECT_ANY_THROW(info.LoadSeverS(damaged));
  info.LoadSeverS("");
  EXPECT_EQ(info.getD().count(), 4);
  // A list without an other-world server keeps the known one.
  info.LoadSeverS(R"({"data": {"1": {"id": "1"}}})");
  EXPECT_EQ(info.getYJ()->port, 2);
}

TEST(Regions, TheNumberComesFromTheShortName) {
  EXPECT_EQ(LoginHis::getQuName("青溪12区"), 12);
  for (const char* name : {"", "区", "青溪区", "青溪甲区"}) EXPECT_EQ(LoginHis::getQuName(name), 0);
}

}  // namespace
