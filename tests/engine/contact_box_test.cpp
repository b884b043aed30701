#include "engine/contact_box.h"

#include "engine/stage.h"

namespace {

using ContactBoxTest = Stage;

TEST_F(ContactBoxTest, TellsOnceWhenABoxReachesAnother) {
  Object* crate = box("crate", {0, 0}, 60, 60);
  Object* goal = box("goal", {120, 0}, 60, 60);
  goal->tag = "Goal";
  goal->add<ContactBox>();
  std::string entered;
  crate->add<ContactBox>()->entered = [&](Object* other) { entered += other->tag.str() + " "; };
  run(0.1f);
  crate->setX(60);  // beside it
  run(0.1f);
  EXPECT_EQ(entered, "");
  crate->setX(120);
  run(0.1f);
  EXPECT_EQ(entered, "Goal ");
  crate->setX(60);
  run(0.1f);
  crate->setX(120);
  run(0.1f);
  EXPECT_EQ(entered, "Goal Goal ");
  goal->destroy();
  run(0.1f);
  EXPECT_EQ(entered, "Goal Goal ");
}

}  // namespace
