#include "core/root/test_maps.h"

#include "base/files.h"
#include "core/deployment.h"
#include "core/kv.h"
#include "data/world.h"
#include "progression/rules/xiu_lian_jing_jie.h"

// Ten realms and more: the tenth begins a new round of nine, and its reward is the eleventh.
TEST_F(World, EachHighRealmGetsItsTribulationMap) {
  auto put = [](const char* kind, const char* rows) {
    Dic<Text, Text>(GameDataLoad::GI().getFileDicS())
        .set(GameDataLoad::root() + "/100/config_" + kind + "_100_40.json", rows);
  };
  put("place_pos", R"({"data":{}})");
  put("character_action", R"({"data":{"2":{"id":"2"},"202":{"id":"202"}}})");
  put("character_pos", R"({"data":{"2":{"id":"2"}}})");
  const auto& realms = XiuLianJingJie::GI()->getD_List()->data;
  for (int i = 0; i < 10; ++i) {
    Ptr<JingJieOneData> realm = New;
    realm->name = "渡劫期";
    realm->type = int(JJEnum::修真);
    realm->to = 12001;
    Dic<Text, Ptr<JingJieOneData>>(realms).set(Text("试") + i, realm);
  }
  int count = 0;
  for (const auto& [id, realm] : realms) count += realm->to > 12000 && realm->type == 1;

  setDeployment("test_maps", folder_);
  Tools::init();
  std::string text;
  const auto read = [&](const char* kind, int n) {
    return readWholeFile(folder_ + "/config_" + kind + format("_100_4{0:D3}.json", n).str(), text);
  };
  EXPECT_FALSE(read("character_action", 1)) << "only in test mode";
  KV::GI().isTest = true;
  Tools::init();
  KV::GI().isTest = false;
  setDeployment("test_maps", "");
  ASSERT_TRUE(read("character_action", count));
  EXPECT_TRUE(Text(text).has(format("雷劫{0}\"", (count - 1) % 9 + 1))) << text;
  EXPECT_TRUE(Text(text).has(format("{0}.0", count + 1))) << text;
  EXPECT_TRUE(read("place_pos", count) && read("character_pos", count));
  EXPECT_FALSE(read("character_action", count + 1));
  startUp();
}
