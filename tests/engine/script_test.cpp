#include "engine/script.h"

#include "base/type_of.h"
#include "engine/app.h"
#include "engine/stage.h"
#include "engine/template.h"

namespace {

struct Taps : Component {
  List<Text> names = New;
  void listen(Object* below) {
    for (Button* b : below->all<Button>()) {
      b->clicked.add([this, b] { names.add(b->object()->name); });
    }
  }
  COMPONENT(Taps)
};

class ScriptTest : public Stage {
 protected:
  Taps& show(const char* xml) {
    Object* o = Object::copy(Template::parse(xml, "test.xml"));
    auto* taps = o->add<Taps>();
    taps->listen(o);
    return *taps;
  }
  ScriptPlayer player;
};

TEST_F(ScriptTest, TapsWhatAPlayerWouldTap) {
  Taps& taps = show(R"(
    <object>
      <button name="below" text="确定" box="100 100 200 80"/>
      <button name="above" text="确定" box="100 100 200 80"/>
      <button name="part" text="[D9B36A]行动力[-]：10" box="100 300 200 80"/>
      <button name="named" sprite="arrow" box="100 500 80 80"/>
      <button name="later" text="以后" active="no" box="100 700 200 80"/>
    </object>)");
  player.run("tap 确定");
  player.run("tap 行动力：1");
  player.run("tap named");
  player.run("tap 140 540");
  // What isn't there yet is waited for.
  taps.delay(3, [&] { taps.object()->find("later")->setActive(true); });
  player.run("tap 以后");
  EXPECT_EQ(join(taps.names, " "), "above part named named later");
  player.run("see 行动力");
  player.run("not 错误");
  EXPECT_THROW(player.run("not 行动力"), ScriptFault);
  EXPECT_THROW(player.run("tap 错误"), ScriptFault);
  EXPECT_THROW(player.run("jump 3"), ScriptFault);
}

TEST_F(ScriptTest, WhatCoversAThingGetsTheTouch) {
  Taps& taps = show(R"(
    <object>
      <button name="shop" text="商店" box="100 100 200 80"/>
      <button name="veil" sprite="shade" box="0 0 720 1280"/>
    </object>)");
  player.run("tap 商店");
  EXPECT_EQ(join(taps.names, " "), "veil");
  taps.delay(1, [&] { taps.object()->find("veil")->destroy(); });
  player.run("tap 商店");
  EXPECT_EQ(join(taps.names, " "), "veil shop");
}

TEST_F(ScriptTest, HiddenRowsAreScrolledIntoReach) {
  Taps& taps = show(R"(
    <object>
      <scroll box="0 100 720 200">
        <button name="first" text="第一" box="0 0 720 100"/>
        <button name="last" text="第九" box="0 800 720 100"/>
      </scroll>
    </object>)");
  EXPECT_THROW(player.run("see 第九"), ScriptFault);
  player.run("tap 第九");
  EXPECT_EQ(join(taps.names, " "), "last");
}

TEST_F(ScriptTest, TypesIntoTheTappedField) {
  Taps& taps =
      show("<object><input name='name' box='100 100 400 64' placeholder='名字'/></object>");
  EXPECT_THROW(player.run("type 张三"), ScriptFault);
  player.run("tap 名字");
  player.run("type 张三");
  EXPECT_EQ(taps.object()->find("name")->need<TextInput>().value(), "张三");
  player.run("see 张三");
}

TEST(AppOptionsTest, ReadsTheCommandLine) {
  auto read = [](std::vector<const char*> words, AppOptions& out) {
    words.insert(words.begin(), "lumvael");
    return readOptions(int(words.size()), const_cast<char**>(words.data()), out);
  };
  AppOptions o;
  EXPECT_TRUE(
      read({"--run", "a.play", "--data", "d", "--fresh", "--seed", "7", "--size", "1080x2400"}, o));
  EXPECT_EQ(o.script, "a.play");
  EXPECT_EQ(o.seed, 7);
  EXPECT_EQ(o.height, 2400);
  for (std::vector<const char*> wrong : std::vector<std::vector<const char*>>{{"--run"},
                                                                              {"--size", "720"},
                                                                              {"--size", "0x10"},
                                                                              {"--seed", "x"},
                                                                              {"--speed", "3"},
                                                                              {"--fresh"}}) {
    AppOptions unused;
    EXPECT_FALSE(read(wrong, unused)) << wrong[0];
  }
}

}  // namespace
