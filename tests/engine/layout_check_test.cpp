#include "engine/layout_check.h"

#include "engine/stage.h"
#include "engine/template.h"

namespace {

class LayoutCheckTest : public Stage {};

TEST_F(LayoutCheckTest, NamesWhatAPlayerCannotRead) {
  struct Case {
    const char *scene, *fault;  // none: everything can be read
  };
  for (
      const Case& c : {
          Case{
              "<object><label text='甲' box='0 0 99 40'/><label text='乙' box='0 40 99 40'/></object>",
              ""},
          {"<object><label text='甲甲' box='0 0 99 40'/><label text='乙' box='0 9 99 40'/></object>",
           "lies over"},
          // A window hides what is below it.
          {"<object><label text='甲甲' box='0 0 99 40'/><sprite sprite='panel' box='0 0 99 99'>"
           "<label text='乙' box='0 9 99 40'/></sprite></object>",
           ""},
          {"<label text='一二三四五六七八九十' at='300 0'/>", "cut at the side"},
          {"<label text='一二三四五六七八九十' size='100 30' overflow='clamp'/>", "doesn't fit"},
          {"<label text='一二三四五六七八九十' size='100 30' overflow='shrink'/>", "too small"},
          // Rows that a list has moved away come back.
          {"<scroll size='200 100'><label text='甲' at='0 40'/><label text='乙' at='0 -200'/></scroll>",
           ""},
          {"<panel clips='yes' size='200 100'><label text='乙' at='0 -200'/></panel>",
           "out of sight"},
      }) {
    Object* o = Object::copy(Template::parse(c.scene, "test"), nullptr);
    std::string all;
    for (const std::string& f : layoutFaults(Scene::GI().root())) all += f + "\n";
    if (*c.fault) EXPECT_NE(all.find(c.fault), all.npos) << c.scene << "\n" << all;
    else EXPECT_EQ(all, "") << c.scene;
    o->destroy();
  }
}

}  // namespace
