#include <thread>

#include "base/type_of.h"
#include "core/kv.h"
#include "core/nc.h"
#include "core/toast.h"
#include "engine/template.h"
#include "ui/dormant/button_kinds.h"
#include "ui/dormant/change_ui.h"
#include "ui/dormant/drag.h"
#include "ui/dormant/edit_mode.h"
#include "ui/dormant/effects.h"
#include "ui/dormant/scroll_table.h"
#include "ui/dormant/twirl_manager.h"
#include "ui/loom_pump.h"
#include "ui/ui_test.h"
#include "ui/widgets/press.h"

namespace {

class WidgetsTest : public UiTest {
 protected:
  static ScrollView* view(float width, float height) {
    Object* o = Object::create("view");
    auto* panel = o->add<Panel>();
    panel->width = width, panel->height = height;
    return o->add<ScrollView>();
  }
};

class Numbers : public UIScrollView4Table {
 public:
  int filled = 0;
  void t_UpdateTableLableOne(Object* row, int idx) override {
    filled++;
    row->find("l")->need<Label>().setText(m_listGO_Data[idx].get<Text>());
  }
  // What can be seen, from the top down.
  List<Text> shown() const {
    std::vector<Object*> rows;
    for (const auto& [tag, row] : dicTablePS) rows.push_back(row.get());
    std::sort(rows.begin(), rows.end(),
              [](Object* a, Object* b) { return a->position().y > b->position().y; });
    List<Text> out = New;
    for (Object* row : rows) out.add(row->find("l")->need<Label>().text());
    return out;
  }
  COMPONENT_OF(Numbers, UIScrollView4Table)
};

List<Ptr<UIScrollView4TableData>> numbered(int count) {
  List<Ptr<UIScrollView4TableData>> rows = New;
  for (int i = 0; i < count; i++) {
    rows.add(make<UIScrollView4TableData>(Any("r" + toText(i)), toText(i)));
  }
  return rows;
}

TEST_F(WidgetsTest, ALongListScrollsWithEightRows) {
  ScrollView* sv = view(300, 900);
  auto* table = sv->object()->add<Numbers>();
  table->m_oPS_T_OneL = Template::parse("<sprite size='300 95'><label name='l'/></sprite>", "row");
  table->resetSV(sv, numbered(10000));
  EXPECT_EQ(table->dicTablePS.count(), 8);
  EXPECT_FLOAT_EQ(sv->height, 700);
  EXPECT_EQ(table->shown().first(), "r0");

  sv->setOffset({0, 250});
  frame();
  EXPECT_EQ(table->shown().first(), "r2");
  EXPECT_EQ(table->shown().last(), "r9");
  EXPECT_EQ(table->filled, 8 + 2);  // those that stay in view aren't filled again
  sv->setOffset({0, 500000});
  frame();
  EXPECT_EQ(table->shown().first(), "r5000");
  sv->setOffset({0, 2000000});
  sv->updateBounds();
  frame();
  EXPECT_EQ(table->shown().last(), "r9999");
  // The last row ends where the view ends.
  Object* last = sv->object()->find("9999");
  EXPECT_NEAR(last->position().y + sv->offset().y - 47.5f, -350 + 5, 0.01);

  // A repeated tag is left out, and the rows behind it keep their own data.
  auto rows = numbered(5);
  rows[2]->name = "0";
  table->resetSV(sv, rows);
  EXPECT_EQ(join(table->shown(), " "), "r0 r1 r3 r4");
  table->resetSV(sv, New);
  EXPECT_FLOAT_EQ(sv->height, 0);
}

TEST_F(WidgetsTest, TheFirstStepDecidesTheDirectionOfAGesture) {
  struct Case {
    Vec2 first;
    const char* type;
  };
  for (const Case& c :
       {Case{{0, 5}, "v"}, {{5, 0}, "h"}, {{3, -3}, "h"}, {{2, -3}, "v"}, {{0, 0}, "v"}}) {
    DragDirection d;
    d.along(c.first);
    EXPECT_EQ(d.touch_type, c.type);
    Vec2 next = d.along({7, 9});
    EXPECT_EQ(next, d.touch_type == "h" ? (Vec2{7, 0}) : (Vec2{0, 9}));
  }
}

TEST_F(WidgetsTest, NestedListsShareOneTouch) {
  ScrollView *across = view(200, 200), *down = view(200, 200), *own = view(200, 200);
  across->movement = ScrollView::Horizontal;
  for (ScrollView* v : {across, down, own}) v->setContentBounds({-100, -900, 1000, 1000});
  Object* row = box("row", {0, 400}, 100, 50, own->object());
  own->object()->setPosition({0, -300});
  row->add<TouchArea>();
  auto* relay = own->object()->add<M_UIDSV_ByUser>();
  relay->m_arryH_SV = {Ref(across), Ref(down)};
  relay->m_arryHorizontal = {true, false};
  auto* drags = row->add<M_UIDragScrollView>();
  drags->uiDragScrollView = relay;
  drags->isHorizontal = false;
  row->setPosition({0, 0});
  frame();
  drag({0, -300}, {-100, -300});
  EXPECT_LT(across->offset().x, -50);
  EXPECT_FLOAT_EQ(down->offset().y, 0);
  EXPECT_FLOAT_EQ(own->offset().y, 0);
  drag({0, -300}, {0, -250});
  EXPECT_GT(down->offset().y, 20);
}

TEST_F(WidgetsTest, ATemplateSetsTheDirectionsOfARelay) {
  Object* made = Object::copy(Template::parse(
      "<object component='M_UIDSV_ByUser' m_arryHorizontal='yes,no'/>", "test.xml"));
  const List<bool>& directions = made->need<M_UIDSV_ByUser>().m_arryHorizontal;
  EXPECT_TRUE(directions.count() == 2 && directions[0] && !directions[1]);
}

TEST_F(WidgetsTest, TheFirstStepOfADragMovesNothing) {
  auto* d = Object::create("ground")->add<M_UIDragObject>();
  d->target = Object::create("map");
  d->onPress(true);
  d->onDrag({26, 0});
  d->onDrag({5, 0});
  EXPECT_EQ(d->target->position().x, 5);
}

TEST_F(WidgetsTest, AToastFromAWorkerWaitsForTheMainThread) {
  Object::create("queue")->add<LoomPump>();
  std::thread([] { showToast("上传成功。"); }).join();
  EXPECT_FALSE(Scene::GI().find("toast"));
  frame();
  EXPECT_TRUE(Scene::GI().find("toast"));
}

TEST_F(WidgetsTest, ADraggedMapGlidesAndComesBackIntoItsPanel) {
  Object* window = Object::create("window");
  auto* panel = window->add<Panel>();
  panel->clips = true;
  panel->width = panel->height = 400;
  Object* map = box("map", {0, 0}, 1000, 1000, window);
  Object* ground = box("ground", {0, 0}, 400, 400, window);
  ground->add<TouchArea>();
  auto* d = ground->add<M_UIDragObject>();
  d->target = map;
  d->restrictWithinPanel = true;
  frame();
  drag({0, 0}, {100, 0});
  float left = map->position().x;
  EXPECT_GT(left, 80);
  run(2);
  EXPECT_GT(map->position().x, left);
  // Far beyond its edge it springs back until the panel is covered again.
  for (int i = 0; i < 6; i++) drag({-150, 0}, {150, 0}, 20);
  run(3);
  EXPECT_NEAR(map->position().x, 300, 1);
  d->SetPos({50, -20});
  EXPECT_EQ(map->worldPosition(), (Vec2{-50, 20}));
}

TEST_F(WidgetsTest, APressedLookRunsToItsEndAlsoAfterAQuickTap) {
  Object* o = box("b", {0, 0}, 100, 100);
  o->setScale({2, 2});
  o->add<TouchArea>();
  o->add<M_UIButtonScale>();
  o->add<M_UIButtonPosition>();
  frame();
  touch::down({0, 0});
  touch::up({0, 0});
  run(0.06f);
  EXPECT_LT(o->scale().x, 1.9f);
  EXPECT_LT(o->position().y, -0.5f);
  run(0.2f);
  EXPECT_FLOAT_EQ(o->scale().x, 2);
  EXPECT_FLOAT_EQ(o->position().y, 0);
  touch::down({0, 0});
  run(0.3f);
  EXPECT_FLOAT_EQ(o->scale().x, 1.05f);
  touch::up({0, 0});
  EXPECT_FLOAT_EQ(o->scale().x, 2);
}

TEST_F(WidgetsTest, TheArrowStandsWhereThereIsRoom) {
  auto* sprite = box("arrow", {0, 0}, 60, 60)->get<Sprite>();
  auto* arrow = sprite->object()->add<ArrowAni>();
  arrow->m_sSprite = sprite;
  arrow->LookAtGo({0, 0}, {100, 40}, ArrowDirectionE::Default, nullptr);
  EXPECT_EQ(arrow->object()->position(), (Vec2{0, 22}));
  EXPECT_FLOAT_EQ(arrow->object()->rotation(), 180);
  arrow->LookAtGo({200, 480}, {100, 40}, ArrowDirectionE::Default, nullptr);
  EXPECT_EQ(arrow->object()->position(), (Vec2{200, 458}));
  arrow->LookAtGo({0, 0}, {2000, 3000}, ArrowDirectionE::Default, nullptr);
  EXPECT_EQ(arrow->object()->position(), (Vec2{200, 458}));
}

TEST_F(WidgetsTest, TheUpperPartOfTheScreenChangesItsLayout) {
  Object* screen = Object::copy(Template::parse(R"(
    <object component="ChangeUI" m_oType="1">
      <object name="top" field="m_oTop"/>
      <sprite name="title" size="700 200" field="m_oTopBG m_oTitleBG"><label name="Label" field="m_oTitleL"/></sprite>
      <sprite name="new" size="9 9" field="m_oNewBG m_oExploreBG"/>
      <sprite name="chat" size="9 9" field="m_oChatBG m_oChatT"><label field="m_oChatL m_oNPC_HaveL"/></sprite>
      <sprite name="persons" size="9 9" field="m_oNPC_BG"><sprite name="go"/></sprite>
      <panel name="map" field="m_oMapPanel m_oExploreT"/>
    </object>)",
                                                "test"));
  screen::setPixels(1080, 2400);
  frame();
  EXPECT_FLOAT_EQ(screen->find("top")->position().y, 160);
  const Ref<ChangeUI> layout = ChangeUI::GI();
  for (bool isNew : {true, false}) {
    KV::GI().isNewUI = isNew;
    layout->Delay();
    EXPECT_EQ(screen->find("new")->active(), isNew);
    EXPECT_EQ(screen->find("title")->active(), !isNew);
    EXPECT_FLOAT_EQ(screen->find("chat")->need<Sprite>().height, isNew ? 470 : 400);
  }
  layout->Reset();
  EXPECT_FLOAT_EQ(screen->find("title")->position().y, 735);
  EXPECT_FLOAT_EQ(screen->find("chat")->need<Sprite>().height, 450);
}

TEST_F(WidgetsTest, TheSwirlBeginsAnewAfterARound) {
  auto* swirl = box("swirl", {0, 0}, 100, 100)->add<TwirlManager>();
  for (int i = 0; i < 46; i++) swirl->StartAni();
  EXPECT_EQ(swirl->m_uAngle, -368);
  swirl->StartAni();
  EXPECT_EQ(swirl->m_uAngle, -8);
  frame();
  tap({-310, 615});
  run(0.1f);
  EXPECT_LT(swirl->m_uAngle, -24);
}

TEST_F(WidgetsTest, TheStartHearsOnceThatAllMarkedObjectsAreInPlace) {
  int told = 0;
  NC::DC().AddO({NC_Msg::InitGameMsg,
                 [&](const Notification& n) { told += n.data.get<Text>() == "isAllEditEnable"; },
                 nullptr});
  for (const char* hint : {"yes", "no"}) {
    Object* scene = Object::copy(Template::parse(
        "<object component='EditModeManage'><object name='map' component='EditMode'/>"
        "<object name='hint' component='EditMode' isMoveHidePos4Start='yes' isShowInRun='" +
            std::string(hint) + "'/></object>",
        "test"));
    run(0.1f);
    EXPECT_EQ(told, 1) << "a hidden one keeps it back";
    EXPECT_FLOAT_EQ(scene->find("hint")->position().x, -1000);
    scene->destroy();
  }
  NC::DC().Clear();
}

}  // namespace
