#include "engine/stage.h"

namespace {

class ControlsTest : public Stage {
 protected:
  // A list with rows of 100 units, the first at the top of a view 400 high.
  static ScrollView* list(int rows, Vec2 at = {0, 0}) {
    Object* o = Object::create("list");
    o->setPosition(at);
    for (int i = 0; i < rows; i++) {
      Object* row = box(toText(i), {0, 150 - 100.f * float(i)}, 300, 100, o);
      row->add<TouchArea>();
      row->add<Button>();
    }
    auto* panel = o->add<Panel>();
    panel->width = 300, panel->height = 400;
    return o->add<ScrollView>();
  }
};

TEST_F(ControlsTest, AListFollowsTheFingerGlidesOnAndStopsAtItsEnd) {
  ScrollView* view = list(20);
  EXPECT_FLOAT_EQ(view->mark().top(), 200);
  EXPECT_FLOAT_EQ(view->mark().height, 80) << "a fifth is in sight";
  int moved = 0, stopped = 0;
  view->onDragged.add([&] { moved++; });
  view->onStopped.add([&] { stopped++; });
  drag({0, -100}, {0, 100}, 6);
  EXPECT_GT(moved, 3);
  EXPECT_GT(view->offset().y, 180);
  float released = view->offset().y;
  run(0.2f);
  EXPECT_GT(view->offset().y, released + 50);
  EXPECT_EQ(stopped, 0);
  run(5);
  EXPECT_EQ(stopped, 1);
  EXPECT_LE(view->offset().y, 1600);

  for (int i = 0; i < 12; i++) drag({0, -150}, {0, 150}, 4);
  run(3);
  EXPECT_FLOAT_EQ(view->offset().y, 1600);
  EXPECT_FLOAT_EQ(view->scrollValue(), 1);
  EXPECT_FLOAT_EQ(view->mark().y, -200);
  // Who pulls the mark up moves the view up, and no further than to its start.
  drag({148, -190}, {148, 200}, 4);
  EXPECT_EQ(view->offset().y, 0);
  // Below the mark the list is dragged as anywhere else.
  drag({148, -190}, {148, -90}, 4);
  EXPECT_GT(view->offset().y, 50);
  view->setOffset({0, 1600});
  // Beyond the end it gives way only a little, and comes back.
  touch::down({0, -150});
  touch::move({0, 150});
  EXPECT_LT(view->offset().y, 1600 + 200);
  EXPECT_GT(view->offset().y, 1600);
  touch::up({0, 150});
  run(2);
  EXPECT_FLOAT_EQ(view->offset().y, 1600);
  // Also a finger that first went across.
  touch::down({0, 0});
  for (const Vec2 to : {Vec2{20, 0}, Vec2{20, -30}, Vec2{20, -100}}) touch::move(to);
  EXPECT_LT(view->offset().y, 1560);
}

TEST_F(ControlsTest, ATouchOnAGlidingListStopsItAndClicksNothing) {
  ScrollView* view = list(40);
  int clicks = 0;
  for (Button* b : view->object()->all<Button>()) b->clicked.add([&] { clicks++; });
  drag({0, -100}, {0, 100}, 4);
  run(0.05f);
  tap({0, 0});
  float at = view->offset().y;
  run(1);
  EXPECT_FLOAT_EQ(view->offset().y, at);
  EXPECT_EQ(clicks, 0);
  tap({0, 0});
  EXPECT_EQ(clicks, 1);
  // Who turns the wheel sees the list stop by itself, and clicks.
  run(1);
  touch::wheel({0, 0}, -1);
  run(0.15f);
  tap({0, 0});
  EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, ShortContentStaysAndARebuiltListKeepsItsPlace) {
  ScrollView* few = list(3);
  EXPECT_FALSE(few->wantsDrag({0, 1}));
  EXPECT_EQ(few->mark().height, 0);
  Scene::GI().clear();
  ScrollView* view = list(20);
  view->setOffset({0, 900});
  for (int i = 10; i < 20; i++) view->object()->find(toText(i).str())->destroy();
  view->updateBounds();
  EXPECT_FLOAT_EQ(view->offset().y, 600);
  view->resetPosition();
  EXPECT_FLOAT_EQ(view->object()->contentShift.y, 0);
}

TEST_F(ControlsTest, ASpringArrivesOnceAndItsEndMayStartAnother) {
  ScrollView* view = list(20);
  int ends = 0;
  view->springTo({0, 500}, [&] {
    ends++;
    view->springTo({0, 100}, [&] { ends += 10; });
  });
  run(3);
  EXPECT_EQ(ends, 11);
  EXPECT_FLOAT_EQ(view->offset().y, 100);
  view->centreOn(view->object()->find("10"));
  run(2);
  EXPECT_FLOAT_EQ(view->offset().y, 850);
}

TEST_F(ControlsTest, PagesStopAtTheNextOneInTheDirectionOfTheFling) {
  Object* o = Object::create("pages");
  for (int i = 0; i < 4; i++) box(toText(i), {720.f * float(i), 0}, 720, 400, o);
  auto* panel = o->add<Panel>();
  panel->width = 720, panel->height = 400;
  auto* view = o->add<ScrollView>();
  view->movement = ScrollView::Horizontal;
  view->pageSize = 720;
  drag({100, 0}, {-100, 0}, 5);
  run(2);
  EXPECT_FLOAT_EQ(view->offset().x, -720);
  drag({0, 0}, {60, 0}, 60);
  run(2);
  EXPECT_FLOAT_EQ(view->offset().x, -720);
}

TEST_F(ControlsTest, AVerticalListInsideAPagedOneTakesOnlyItsOwnDirection) {
  Object* pages = Object::create("pages");
  box("wide", {360, 0}, 1440, 400, pages);
  auto* panel = pages->add<Panel>();
  panel->width = 720, panel->height = 400;
  auto* outer = pages->add<ScrollView>();
  outer->movement = ScrollView::Horizontal;
  ScrollView* inner = list(20);
  inner->object()->setParent(pages);
  drag({0, 0}, {-100, 0});
  EXPECT_LT(outer->offset().x, -50);
  EXPECT_FLOAT_EQ(inner->offset().y, 0);
  outer->resetPosition();
  drag({0, 0}, {0, 100});
  EXPECT_GT(inner->offset().y, 50);
  EXPECT_FLOAT_EQ(outer->offset().x, 0);
}

TEST_F(ControlsTest, TypedTextKeepsItsRules) {
  struct Case {
    int filter, limit;
    const char *typed, *expected;
  };
  for (const Case& c : {Case{TextInput::Anything, 4, "一二三四五", "一二三四"},
                        Case{TextInput::Integer, 0, "a-1２,3x4-5", "-12345"},
                        Case{TextInput::Integer, 0, "万３万", "3万"},
                        Case{TextInput::Alphanumeric, 0, "a1道_Z", "a1Z"},
                        Case{TextInput::FileName, 0, "../存档:1", "..存档1"}}) {
    Object* o = box("field", {0, 0}, 300, 56);
    auto* input = o->add<TextInput>();
    input->filter = c.filter;
    input->limit = c.limit;
    int changed = 0;
    input->changed.add([&] { changed++; });
    input->setValue("");
    EXPECT_EQ(changed, 0);
    tap({0, 0});
    ASSERT_TRUE(input->hasFocus());
    TextInput::type(c.typed);
    EXPECT_EQ(input->value(), c.expected);
    EXPECT_EQ(changed, 1);
    o->destroy();
  }
}

TEST_F(ControlsTest, AClickIntoATextLongerThanItsFieldPutsTheCaretThere) {
  Object* o = box("field", {0, 0}, 300, 56);
  auto* input = o->add<TextInput>();
  const Text line = "一二三四五六七八九十一二三四五六七八九十";
  input->setValue(line);
  tap({-140, 0});
  TextInput::type("零");
  EXPECT_EQ(input->value(), "零" + line);
  TextInput::key("end");
  const Object* text = o->find("l");
  const Vec2 place = text->position();
  EXPECT_LT(place.x, -200);
  tap({0, 0});
  EXPECT_EQ(text->position(), place) << "it moved under the finger";
  TextInput::key("home");
  EXPECT_GT(text->position().x, -200);
}

TEST_F(ControlsTest, TheCaretMovesAndAWordThatIsBeingComposedIsNotYetTheValue) {
  Object* o = box("field", {0, 0}, 300, 56);
  auto* input = o->add<TextInput>();
  int submitted = 0;
  input->submitted.add([&] { submitted++; });
  input->setFocus(true);
  TextInput::type("天地");
  TextInput::key("left");
  TextInput::compose("xuan");
  EXPECT_EQ(input->value(), "天地");
  TextInput::key("backspace");  // belongs to the input method
  EXPECT_EQ(input->value(), "天地");
  TextInput::type("玄");
  EXPECT_EQ(input->value(), "天玄地");
  TextInput::key("backspace");
  TextInput::key("delete");
  EXPECT_EQ(input->value(), "天");
  TextInput::key("enter");
  EXPECT_EQ(submitted, 1);
  EXPECT_FALSE(input->hasFocus());
  auto* other = box("other field", {0, 100}, 300, 56)->add<TextInput>();
  input->setFocus(true);
  TextInput::key("tab");
  EXPECT_TRUE(other->hasFocus());
  TextInput::key("tab");
  EXPECT_TRUE(input->hasFocus());
  TextInput::type("地");
  EXPECT_EQ(input->value(), "地") << "what is typed takes the place of a chosen text";
  TextInput::key("home");
  TextInput::key("all");
  TextInput::type("地");
  TextInput::type("玄");
  EXPECT_EQ(input->value(), "地玄") << "also of the same one";
  for (int i = 0; i < 3; ++i) tap({0, 0});
  TextInput::type("黄");
  EXPECT_EQ(input->value(), "黄") << "a third click belongs to the double click";
  TextInput::type("天地");
  drag({-134, 0}, {140, 0});
  EXPECT_EQ(input->chosen(), "黄天地") << "the mouse chooses what it passes";
  TextInput::key("left");
  TextInput::key("right", true);
  TextInput::key("right", true);
  TextInput::key("backspace");
  EXPECT_EQ(input->value(), "地") << "so do the keys with Shift";
  drag({-127, 0}, {-116, 0});
  EXPECT_EQ(input->chosen(), "地") << "so does a drag over one character";
  for (const float x : {-130.f, -112.f, -130.f}) tap({x, 0});
  TextInput::type("天");
  EXPECT_EQ(input->value(), "天地") << "who aims again and again doesn't choose all";
  input->setValue("correct-horse-battery-staple");
  input->setFocus(false);
  for (const float x : {0.f, 6.f}) tap({x, 0});
  TextInput::type("地");
  EXPECT_EQ(input->value(), "地") << "a double click does, and a long text stays below the hand";
  // A touch elsewhere takes the focus away, however short it is.
  touch::down({0, 300});
  touch::up({0, 300});
  EXPECT_FALSE(input->hasFocus());
  input->filter = TextInput::Integer;
  input->setValue("29");
  tap({0, 0});
  TextInput::type("35");
  EXPECT_EQ(input->value(), "35") << "a click into a number chooses all of it";
  TextInput::wasLeft = true;
  tap({0, 0});
  TextInput::type("1，200\u3000");
  EXPECT_EQ(input->value(), "1200") << "also for who comes back from another window";
}

TEST_F(ControlsTest, SliderCheckBoxesAndDropDown) {
  auto* slider = box("slider", {0, 0}, 200, 14)->add<Slider>();
  slider->steps = 5;
  tap({30, 0});
  EXPECT_FLOAT_EQ(slider->value, 0.75f);
  drag({0, 0}, {-300, 0});
  EXPECT_FLOAT_EQ(slider->value, 0);

  Object* group = Object::create("group");
  auto* a = box("a", {-100, 200}, 50, 50, group)->add<CheckBox>();
  auto* b = box("b", {100, 200}, 50, 50, group)->add<CheckBox>();
  a->group = b->group = 1;
  int told = 0;
  b->changed.add([&] { told++; });
  a->setValue(true);
  tap({100, 200});
  EXPECT_TRUE(b->value && !a->value);
  tap({100, 200});  // one stays on
  EXPECT_TRUE(b->value);
  EXPECT_EQ(told, 1);

  auto* drop = box("drop", {0, -200}, 200, 60)->add<DropDown>();
  drop->items = {"甲", "乙", "丙"};
  drop->changed.add([&] { told += 10; });
  drop->setValue("甲");
  tap({0, -200});
  Object* list = Scene::GI().find("DropDownList");
  ASSERT_TRUE(list);
  tap(list->findDeep("丙")->worldPosition());
  EXPECT_EQ(drop->value(), "丙");
  EXPECT_EQ(told, 21);
  tap({0, -200});
  tap({0, 600});
  EXPECT_FALSE(Scene::GI().find("DropDownList"));
  tap({0, -200});
  EXPECT_TRUE(touch::back());  // closes the list, not the window around it
  EXPECT_FALSE(Scene::GI().find("DropDownList"));
  tap({0, -200});
  screen::setPixels(1080, 2400);  // the box may stand elsewhere now
  frame();
  EXPECT_FALSE(Scene::GI().find("DropDownList"));
  EXPECT_FALSE(touch::back());
}

TEST_F(ControlsTest, ATypewriterEndsOnceAndCanBeHurried) {
  Object* o = Object::create("text");
  auto* label = o->add<Label>();
  label->setText("[FF0000]一二三四五[-]六七八九十");
  auto* writer = o->add<Typewriter>();
  writer->speed = 10;
  std::string order;
  writer->finished.add([&] { order += "a"; });
  writer->finished.add([&] { order += "b"; });
  run(0.5f);
  EXPECT_NEAR(label->shown, 5, 1);
  writer->pause(true);
  run(2);
  EXPECT_NEAR(label->shown, 5, 1);
  writer->finish();
  writer->finish();
  EXPECT_EQ(order, "ab");
  EXPECT_EQ(label->shown, -1);
}

TEST_F(ControlsTest, ATextListForgetsTheOldestAndStaysWhereOneReads) {
  auto* text = Object::create("log")->add<TextList>();
  text->history = 30;
  for (int i = 0; i < 40; i++) text->add(toText(i));
  EXPECT_EQ(text->count(), 30);
  EXPECT_EQ(text->lines().first(), "10");
  EXPECT_FLOAT_EQ(text->scrollValue(), 1);
  text->setScrollValue(0.5f);
  const Object* line = text->object()->find("text")->child(20);
  const Vec2 place = line->worldPosition();
  text->add("新");
  EXPECT_EQ(line->worldPosition(), place);
  text->clear();
  EXPECT_EQ(text->count(), 0);
}

TEST_F(ControlsTest, ATextListBeginsWithAWholeEntry) {
  auto* text = Object::create("log")->add<TextList>();
  text->setSize(100, 90);
  const auto top = [&](int i) { return text->object()->find("text")->child(i)->worldPosition().y; };
  text->add("一二三四五六七八");  // two lines or more
  text->add("一二三四五六七八");
  EXPECT_FLOAT_EQ(top(1), 45);
  text->setScrollValue(0);
  EXPECT_FLOAT_EQ(top(0), 45);
  text->add("一二三四五六七八九十一二三四五六七八九十");
  text->setScrollValue(1);
  EXPECT_GT(top(2), 45) << "of one that is too long the end shows";
}

TEST_F(ControlsTest, AButtonSinksAlsoAfterAQuickTapAndComesBack) {
  Object* o = box("button", {0, 0}, 100, 60);
  o->add<Button>();
  touch::down({0, 0});
  touch::up({0, 0});
  float deepest = 0;
  for (int i = 0; i < 30; i++) {
    frame();
    deepest = std::max(deepest, o->get<Sprite>()->sunk);
  }
  EXPECT_FLOAT_EQ(deepest, 1);
  EXPECT_FLOAT_EQ(o->get<Sprite>()->sunk, 0);
}

}  // namespace
