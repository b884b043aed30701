#include "engine/draw/text_layout.h"

#include <gtest/gtest.h>

#include "engine/draw/markup.h"

namespace {

std::string joined(const TextLayout& layout) {
  std::string all;
  for (auto& line : layout.lines()) all += (all.empty() ? "" : "|") + line.text;
  return all;
}

// A wrapping width for so many Chinese characters of size 20.
TextStyle wrapped(float characters) { return {.size = 20, .wrapWidth = characters * 20}; }

}  // namespace

TEST(Markup, TagsVanishAndOtherBracketsStay) {
  const char* cases[][2] = {
      {"[FF8800]红[-]字", "红字"},
      {"[ff0000]外[00ff00ff]内[-]外[-]", "外内外"},
      {"你获得了[止血草]x2", "你获得了[止血草]x2"},
      {"[", "["},
      {"a]b[c", "a]b[c"},
      {"[]空[-]", "[]空"},
      {"[FF88]短[GG0000]错", "[FF88]短[GG0000]错"},
      {"[U]线[/u][B]粗[/b]", "线粗"},
      {"[[url=x]张三][/url]：好", "[张三]：好"},
      {"[url=没有结尾", "[url=没有结尾"},
      {R"([url={"a":"[1]}","b":{"c":2}}]看[/url]后)", "看后"},
      {"[url={坏]看[/url]", "看"},
  };
  for (auto& [text, plain] : cases) EXPECT_EQ(withoutMarkup(text), plain);
  EXPECT_EQ(TextLayout("[b]x", {.markup = false}).plain(), "[b]x");
}

TEST(Markup, MinusEndsTheInnermostColour) {
  MarkedText text = readMarkup("a[62AC84]b[0000FF80]c[-]d[-]e[-]f", palette::text, false, true);
  auto colour = [&](int i) { return text.colours[text.characters[i].colour]; };
  EXPECT_EQ(colour(1), rgb(0x62AC84));
  EXPECT_EQ(colour(3), rgb(0x62AC84));
  for (int outside : {0, 4, 5}) EXPECT_EQ(colour(outside), palette::text) << outside;
  // Pure blue is lightened, and keeps its opacity.
  EXPECT_GT(colour(2).r, 0.2f);
  EXPECT_NEAR(colour(2).a, 0.5f, 0.01f);
}

TEST(Markup, ASaturatedColourTakesTheToneOfTheNearestPlainOne) {
  const auto drawn = [](uint32_t code) {
    return readMarkup("a", rgb(code), false, true).colours[0];
  };
  EXPECT_EQ(drawn(0x0ADB0B), drawn(0x00FF00));
  EXPECT_EQ(drawn(0xB40000), drawn(0xFF0000));
  EXPECT_EQ(drawn(0xFFF200), palette::gold);
  EXPECT_EQ(drawn(0xC8452F), drawn(0xFF0000));  // cinnabar
  EXPECT_EQ(drawn(0xE2A08F), rgb(0xE2A08F));    // any other stays
}

TEST(TextLayout, MeasuresWithoutMarkup) {
  TextLayout plain("修真经验", {.size = 30}), coloured("[FF0000]修真[-][b]经验[/b]", {.size = 30});
  EXPECT_FLOAT_EQ(plain.width(), 120);
  EXPECT_FLOAT_EQ(coloured.width(), 120);
  EXPECT_FLOAT_EQ(plain.height(), 36);
  TextLayout two("一\n二三", {.size = 20, .lineSpacing = 6});
  EXPECT_FLOAT_EQ(two.width(), 40);
  EXPECT_FLOAT_EQ(two.height(), 54);
  EXPECT_EQ(two.drawn({0.5f, 1}), (Rect{-20, -54, 40, 54}));
  // A last line break opens no line.
  EXPECT_FLOAT_EQ(TextLayout("一\n二\n", {.size = 20}).height(), 48);
  EXPECT_EQ(TextLayout("").height(), 0);
  EXPECT_EQ(TextLayout().width(), 0);
}

TEST(TextLayout, BreaksLinesTheChineseWay) {
  struct {
    const char* text;
    float characters;
    const char* lines;
  } cases[] = {
      {"一二三四五六七", 3, "一二三|四五六|七"},
      {"一二三，四五六", 3.5f, "一二三，|四五六"},  // the comma's empty half may stand outside
      {"一二三。」四五", 3, "一二|三。」|四五"},
      {"一二「三四」五", 3.5f, "一二|「三四」|五"},
      {"得到灵石1280枚", 5, "得到灵石|1280枚"},
      {"修真 experience 增加", 6, "修真 |experience |增加"},
      {"abcdefghijklmnopqrstuvwxyz", 5, "abcdefghij|klmnopqrs|tuvwxyz"},
      {"一二三 四", 3, "一二三 |四"},
      {"一二\n\n三", 9, "一二||三"},
      {"　　一二三", 4, "　　一二|三"},
  };
  for (auto& c : cases) {
    TextLayout layout(c.text, wrapped(c.characters));
    EXPECT_EQ(joined(layout), c.lines);
    EXPECT_LE(layout.width(), c.characters * 20 + 0.01f) << c.text;
  }
}

TEST(TextLayout, LimitsLinesAndShrinks) {
  TextStyle style = wrapped(4);
  style.maxLines = 2;
  TextLayout cut("一二三四五六七八九", style);
  EXPECT_EQ(joined(cut), "一二三四|五六七八");
  EXPECT_TRUE(cut.cut());

  style.shrink = true;
  TextLayout smaller("一二三四五六七八九", style);
  EXPECT_FALSE(smaller.cut());
  EXPECT_EQ(smaller.lines().size(), 2u);
  EXPECT_EQ(smaller.fontSize(), 16);

  TextLayout line("一二三四五六七八", {.size = 30, .wrapWidth = 160, .shrink = true});
  EXPECT_EQ(line.lines().size(), 1u);
  EXPECT_EQ(line.fontSize(), 20);
}

TEST(TextLayout, FindsLinksAcrossLines) {
  TextLayout layout("看[url={\"id\":7}]一二三四[/url]完[url=b]五[/url]", wrapped(3));
  ASSERT_EQ(joined(layout), "看一二|三四完|五");
  auto at = [&](float column, int row) {
    return layout.link({column * 20 + 10, -row * 24.f - 12});
  };
  EXPECT_EQ(at(0, 0), "");
  EXPECT_EQ(at(2, 0), "{\"id\":7}");
  EXPECT_EQ(at(0, 1), "{\"id\":7}");
  EXPECT_EQ(at(2, 1), "");
  EXPECT_EQ(at(0, 2), "b");
  auto links = layout.links({0.5f, 0.5f});
  ASSERT_EQ(links.size(), 2u);
  for (auto& [place, payload] : links) EXPECT_EQ(layout.link(place, {0.5f, 0.5f}), payload);
}
