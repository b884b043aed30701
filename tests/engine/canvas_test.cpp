#include "engine/draw/canvas.h"

#include <gtest/gtest.h>

#include <fstream>

#include "base/log.h"
#include "engine/draw/look.h"
#include "engine/draw/text_layout.h"

namespace {

// A canvas of one pixel a unit, and what it shows at a place.
struct Sheet {
  std::unique_ptr<Canvas> canvas = Canvas::inMemory(720, 1280);
  Image image;

  void draw(const std::function<void(Canvas&)>& paint) {
    canvas->begin(rgb(0));
    paint(*canvas);
    canvas->end();
    image = canvas->picture();
  }
  uint32_t at(float x, float y) { return image.at(int(360 + x), int(640 - y)) & 0xFFFFFF; }
  // How many pixels of a rectangle differ from the ground.
  int ink(const Rect& r) {
    int count = 0;
    for (float y = r.y; y < r.top(); y++)
      for (float x = r.x; x < r.right(); x++) count += at(x, y) != 0;
    return count;
  }
};

Image halves() {
  Image image(4, 4, 0xFFFF0000);
  for (int y = 0; y < 4; y++) image.at(2, y) = image.at(3, y) = 0xFF0000FF;
  return image;
}

}  // namespace

TEST(Canvas, FitsTheLogicalScreen) {
  struct {
    int w, h;
    float scale;
    Rect view;
  } cases[] = {{720, 1280, 1, {-360, -640, 720, 1280}},
               {1280, 640, 0.5f, {-1280, -640, 2560, 1280}},
               {360, 1280, 0.5f, {-360, -1280, 720, 2560}}};
  for (auto& c : cases) {
    auto canvas = Canvas::inMemory(c.w, c.h);
    EXPECT_EQ(canvas->scale(), c.scale);
    EXPECT_EQ(canvas->view(), c.view);
    EXPECT_EQ(canvas->fromWindow(0, 0), (Point{c.view.x, c.view.top()}));
    EXPECT_EQ(canvas->toWindow({0, 0}), (Point{c.w / 2.f, c.h / 2.f}));
  }
}

TEST(Canvas, PlacesMirrorsAndCutsPictures) {
  Sheet sheet;
  TexturePtr texture = sheet.canvas->texture(halves());
  sheet.draw([&](Canvas& c) {
    c.draw(texture, {0, 0, 40, 40});
    c.draw(texture, {0, 100, 40, 40}, {.mirrored = true});
    c.draw(texture, {0, 200, 40, 40}, {.fraction = 0.5f, .from = Paint::Side::Right});
    c.push({100, 300, 0, -1, 1});
    c.draw(texture, {0, 0, 40, 40});
    c.pop();
    c.pushClip({0, 400, 10, 10});
    c.pushClip({5, 400, 100, 100});
    c.fill({-50, 380, 200, 200}, rgb(0x00FF00));
    c.popClip();
    c.popClip();
  });
  const uint32_t red = 0xFF0000, blue = 0x0000FF;
  EXPECT_EQ(sheet.at(5, 5), red);
  EXPECT_EQ(sheet.at(35, 35), blue);
  EXPECT_EQ(sheet.at(5, 105), blue);
  EXPECT_EQ(sheet.at(5, 205), 0u);
  EXPECT_EQ(sheet.at(35, 205), blue);
  EXPECT_EQ(sheet.at(95, 305), red);
  EXPECT_EQ(sheet.at(65, 305), blue);
  EXPECT_EQ(sheet.ink({-50, 380, 200, 200}), 50);
}

TEST(Canvas, SlicesKeepTheirCornersAndTilesRepeat) {
  Image frame(6, 6, 0xFFFF0000);  // a green corner at the upper left
  for (int y = 0; y < 2; y++) frame.at(0, y) = frame.at(1, y) = 0xFF00FF00;
  Sheet sheet;
  TexturePtr texture = sheet.canvas->texture(frame);
  sheet.draw([&](Canvas& c) {
    c.drawNineSlice(texture, {0, 0, 100, 50}, 2);
    c.drawTiled(texture, {0, 100, 15, 12});
  });
  EXPECT_EQ(sheet.at(1, 49), 0x00FF00u);
  EXPECT_EQ(sheet.at(6, 49), 0xFF0000u);
  EXPECT_EQ(sheet.ink({-5, -5, 120, 60}), 5000);
  for (float x : {0, 6, 12}) EXPECT_EQ(sheet.at(x, 105), 0x00FF00u) << x;
  EXPECT_EQ(sheet.ink({0, 100, 30, 30}), 15 * 12);
}

TEST(Canvas, BrokenPictureIsNamedInTheLog) {
  std::string file = testing::TempDir() + "broken.png", seen;
  std::ofstream(file) << "no picture";
  setLogListener([&](LogLevel, std::string_view line) { seen += line; });
  Image image = readImage(file);
  setLogListener(nullptr);
  EXPECT_EQ(image.width, 0);
  EXPECT_NE(seen.find(file), seen.npos) << seen;
}

TEST(Canvas, CornersAreRoundAndSoft) {
  Sheet sheet;
  sheet.draw([](Canvas& c) {
    c.fillRounded({0, 0, 100, 60}, 20, rgb(0xFFFFFF));
    c.outlineRounded({0, 100, 100, 60}, 20, 2, rgb(0xFFFFFF));
  });
  EXPECT_EQ(sheet.at(0, 1), 0u);
  EXPECT_EQ(sheet.at(50, 1), 0xFFFFFFu);
  EXPECT_EQ(sheet.at(10, 10), 0xFFFFFFu);
  // The area without the corners: 100·60 − (4 − π)·20², and the edge's half-covered pixels.
  EXPECT_NEAR(sheet.ink({0, 0, 101, 61}), 5657, 60);
  EXPECT_EQ(sheet.at(50, 130), 0u);
  EXPECT_EQ(sheet.at(1, 130), 0xFFFFFFu);
}

TEST(Canvas, LinesJoinTheirEnds) {
  Sheet sheet;
  sheet.draw([](Canvas& c) {
    c.line({0, 0}, {100, 60}, 4, rgb(0xFFFFFF));
    c.line({0, -10}, {100, -70}, 4, rgb(0xFFFFFF));
    c.line({-100, 0}, {-100, 60}, 4, rgb(0xFFFFFF));
  });
  EXPECT_EQ(sheet.at(50, 30), 0xFFFFFFu);
  EXPECT_EQ(sheet.at(25, 15), 0xFFFFFFu);
  EXPECT_EQ(sheet.at(25, 45), 0u);
  EXPECT_EQ(sheet.at(25, -25), 0xFFFFFFu);
  EXPECT_EQ(sheet.at(75, -55), 0xFFFFFFu);
  EXPECT_EQ(sheet.at(-101, 30), 0xFFFFFFu);
}

TEST(Canvas, DrawsOnlyWhatChanged) {
  Sheet sheet;
  auto frame = [&](float x) {
    sheet.canvas->begin(rgb(0));
    sheet.canvas->fill({-300, 0, 50, 50}, rgb(0x00FF00));
    sheet.canvas->fill({x, 0, 10, 10}, rgb(0xFF0000));
    bool drawn = sheet.canvas->end();
    sheet.image = sheet.canvas->picture();
    return drawn;
  };
  EXPECT_TRUE(frame(0));
  EXPECT_FALSE(frame(0));
  EXPECT_TRUE(frame(40));
  EXPECT_EQ(sheet.at(5, 5), 0u);
  EXPECT_EQ(sheet.at(45, 5), 0xFF0000u);
  EXPECT_EQ(sheet.at(-290, 5), 0x00FF00u);
  sheet.canvas->refresh();
  EXPECT_TRUE(frame(40));
}

TEST(Canvas, TextLiesWhereItWasMeasured) {
  Sheet sheet;
  TextLayout layout("国国国国", {.size = 40, .colour = rgb(0xFFFFFF), .wrapWidth = 80});
  ASSERT_EQ(layout.lines().size(), 2u);
  Rect drawn = layout.drawn({0.5f, 0.5f});
  sheet.draw([&](Canvas& c) { layout.draw(c, {0, 0}, {0.5f, 0.5f}); });
  int all = sheet.ink({-300, -300, 600, 600});
  EXPECT_GT(all, 1000);
  EXPECT_EQ(sheet.ink(drawn), all);
  // The ink's middle is the middle of the line, so that a button's text sits right.
  TextLayout one("国", {.size = 40});
  sheet.draw([&](Canvas& c) { one.draw(c, {0, 0}, {0.5f, 0.5f}); });
  EXPECT_NEAR(sheet.ink({-40, 0, 80, 40}), sheet.ink({-40, -40, 80, 40}), 120);

  // A typewriter shows whole characters, line by line.
  sheet.draw([&](Canvas& c) { layout.draw(c, {0, 0}, {0, 1}, {}, 3); });
  EXPECT_GT(sheet.ink({0, -48, 80, 48}), 0);
  EXPECT_GT(sheet.ink({0, -96, 40, 48}), 0);
  EXPECT_EQ(sheet.ink({41, -96, 60, 47}), 0);
}

TEST(Look, NothingIsBlank) {
  Sheet sheet;
  for (auto name : {"panel", "button_danger", "circle", "close", "arrow", "苏婉", "松纹木剑", "04",
                    "icon_hp", "💎", "../../etc/passwd"}) {
    sheet.draw([&](Canvas& c) { drawSprite(c, name, {0, 0, 80, 80}); });
    EXPECT_GT(sheet.ink({0, 0, 80, 80}), 100) << name;
    EXPECT_EQ(sheet.ink({-40, -40, 40, 160}), 0) << name;
  }
}

TEST(Look, TilesTellWhatAThingIs) {
  struct {
    const char *name, *kind, *character;
  } cases[] = {{"松纹木剑", "武器", "剑"}, {"猎户短刀", "", "刀"},
               {"养气丹", "丹药", "丹"},   {"掌心雷残卷", "", "书"},
               {"止血草", "材料", "草"},   {"掌心雷", "法术", "雷"},
               {"太玄心经", "心法", "气"}, {"青锋剑诀", "武技", "剑"},
               {"无名", "铠甲", "甲"},     {"x", "", "物"}};
  for (auto& c : cases) EXPECT_EQ(tileCharacter(c.name, {.kind = c.kind}), c.character) << c.name;
  EXPECT_EQ(tileColour("任何", {.grade = "天阶"}), palette::gold);
  EXPECT_EQ(tileColour("止血草", {.grade = "水"}), palette::azure);
}
