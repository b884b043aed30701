#include "data/manage_wu_gong.h"
#include "data/world.h"

TEST_F(World, StartsTwiceInOneProcessWithTheSameTables) {
  auto counts = [] {
    const explainsDataList& e = *ME::ManageExplains::GI()->oExplainsDataList;
    return std::vector{e.data.count(),
                       e.name_data.count(),
                       e.sell_name_data.count(),
                       ME::ManageExplains::GI()->getJJ_List().count(),
                       ME::ManageExplains::GI()->getTypeJJList(1, "图纸").count(),
                       ManageWuGong::GI()->getAllDicByID().count()};
  };
  startUp();
  std::vector<int> first = counts();
  EXPECT_GT(first[0], 100);
  startUp();
  EXPECT_EQ(counts(), first);
}
