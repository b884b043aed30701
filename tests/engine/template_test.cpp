#include "engine/template.h"

#include <gtest/gtest.h>

#include "base/colour.h"
#include "base/log.h"
#include "base/type_of.h"
#include "engine/scene.h"

namespace {

// Stands for a widget: something with a size and a look.
struct Card : Component {
  float width = 100, height = 100;
  Vec2 pivot{0.5f, 0.5f};
  Colour colour;
  Text text_, seenWhenCreated;
  bool round = false;
  void onCreate() override { seenWhenCreated = text_; }
  COMPONENT(Card, width, height, pivot, colour, text_, round)
};

struct Hand : Component {
  Ref<Card> first;
  Ref<Object> place;
  List<Ref<Card>> cards;
  Ptr<Template> row;
  int cardsWhenCreated = -1;
  void onCreate() override { cardsWhenCreated = cards.count(); }
  COMPONENT(Hand, first, place, cards, row)
};

class TemplateTest : public testing::Test {
 protected:
  void SetUp() override { Scene::GI().clear(); }
  void TearDown() override {
    setLogListener({});
    Scene::GI().clear();
  }
  static Object* make(const char* xml) { return Object::copy(Template::parse(xml, "test.xml")); }
  // The error lines that an action writes.
  static std::vector<std::string> faults(const std::function<void()>& action) {
    std::vector<std::string> lines;
    setLogListener([&](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) lines.emplace_back(line);
    });
    action();
    setLogListener({});
    return lines;
  }
};

TEST_F(TemplateTest, PlacesBoxesFromTheUpperLeftCornerOfTheirParent) {
  Object* window = make(R"(
    <object name="window" component="Card" box="60 100 600 400">
      <object name="corner" component="Card" pivot="0 1" box="10 20 30 40" colour="gold"/>
      <object name="group"><object name="inner" component="Card" box="0 0 600 400"/></object>
      <object name="at" component="Card" at="5 -6" size="7 8" scale="-1 2"/>
    </object>)");
  EXPECT_EQ(window->position(), (Vec2{0, 340}));
  Object* corner = window->find("corner");
  EXPECT_EQ(corner->position(), (Vec2{-290, 180}));
  EXPECT_EQ(corner->need<Card>().height, 40);
  EXPECT_EQ(corner->need<Card>().colour, palette::gold);
  EXPECT_EQ(window->find("group/inner")->worldPosition(), window->worldPosition());
  Object* at = window->find("at");
  EXPECT_EQ(at->position(), (Vec2{5, -6}));
  EXPECT_EQ(at->scale(), (Vec2{-1, 2}));
  EXPECT_EQ(at->need<Card>().width, 7);
}

TEST_F(TemplateTest, FillsFieldsBeforeAnythingIsCreated) {
  Object* hand = make(R"(
    <object component="Hand">
      <object component="Card" field="first cards" text="甲"/>
      <object field="place"><object component="Card" field="cards" round="yes"/></object>
      <template field="row"><object name="row" component="Card" text="乙"/></template>
    </object>)");
  Hand& h = hand->need<Hand>();
  EXPECT_EQ(h.cardsWhenCreated, 2);
  EXPECT_EQ(h.first->seenWhenCreated, "甲");
  EXPECT_TRUE(h.cards[1]->round);
  EXPECT_EQ(hand->childCount(), 2) << "a template isn't made with the others";
  Object* row = Object::copy(h.row, h.place.get());
  EXPECT_EQ(row->need<Card>().text_, "乙");
  EXPECT_EQ(Object::copy(row)->name, "row");
}

TEST_F(TemplateTest, NamesFileLineAndFaultAndGoesOn) {
  struct {
    const char* xml;
    const char* fault;
  } cases[] = {
      {"<object>\n <objekt/>\n</object>", "test.xml:2: there is no element objekt"},
      {"<object>\n <object colour='gold'/></object>", "test.xml:2: nothing here is called colour"},
      {"<object component='Card'\n colour='golden'/>", "test.xml:1: colour can't be \"golden\""},
      {"<object component='Card' width='12px'/>", "test.xml:1: width can't be \"12px\""},
      {"<object component='Hand'><object field='first'/></object>",
       "test.xml:1: first of Hand can't take this"},
      {"<object><object field='second'/></object>",
       "test.xml:1: no component above has a field second"},
      {"<object>\n<object>\n</object>", "test.xml:3: Start-end tags mismatch"},
      {"<use file='no such file'/>", "test.xml:1: there is no file no such file"},
      {"<object>\n <use file='ui/close_button' pich='1'/></object>",
       "assets/scenes/ui/close_button.xml:2, used in test.xml:2: nothing here is called pich"},
  };
  for (const auto& c : cases) {
    Object* made = nullptr;
    auto lines = faults([&] { made = make(c.xml); });
    EXPECT_NE(made, nullptr);
    EXPECT_EQ(lines, std::vector<std::string>{c.fault}) << c.xml;
  }
}

}  // namespace
