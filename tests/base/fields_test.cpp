#include "base/fields.h"

#include <gtest/gtest.h>

#include "base/any.h"
#include "base/type_of.h"

ENUM(Part, 早上, 中午 = 4, 晚上)

struct Point {
  int x = 0, y = 0;
  VALUE_FIELDS(Point, x, y)
};

struct Animal : Record {
  Text name;
  Part part = Part::中午;
  Ptr<Animal> friendOf;
  List<Point> path = New;
  int age = 1;
  FIELDS(Animal, name, part, friendOf, path, age)
  FIELD_NOTES(Animal, {"age", OwnDefault, 1})
};

struct Wolf : Animal {
  Dic<Text, float> teeth = New;
  FIELDS_OF(Wolf, Animal, teeth)
};

TEST(Fields, KnowTheirNamesTypesAndParents) {
  Ptr<Animal> wolf = make<Wolf>();
  const RecordType& type = wolf->recordType();
  std::string names;
  type.walk([&](const Field& f) { names += std::string(f.name) + " "; });
  EXPECT_EQ(names, "name part friendOf path age teeth ");
  EXPECT_EQ(type.find("age")->standard, 1);
  EXPECT_EQ(type.find("Name"), nullptr);
  EXPECT_NE(type.find("Name", true), nullptr);
  EXPECT_EQ(type.find("teeth")->type->dic->value().kind, Type::F32);
  EXPECT_EQ(type.find("path")->type->list->item().record()->fields.size(), 2u);
}

TEST(Enums, KnowTheirMembers) {
  EXPECT_EQ(nameOf(Part::晚上), "晚上");
  EXPECT_EQ(int(Part::晚上), 5);
  EXPECT_EQ(enumOf<Part>("中午"), Part::中午);
  EXPECT_EQ(enumOf("夜里", Part::晚上), Part::晚上);
}

TEST(Any, HoldsNumbersTextsRecordsAndLinks) {
  EXPECT_EQ(Any(3).get<float>(), 3.0f);
  EXPECT_EQ(Any("弹窗").get<Text>(), "弹窗");
  EXPECT_THROW(Any("弹窗").get<int>(), GameError);
  Ptr<Wolf> wolf = New;
  Any kept = wolf;
  EXPECT_EQ(kept.get<Ptr<Animal>>().get(), wolf.get());
  Any linked = Ref<Wolf>(wolf);
  EXPECT_EQ(linked.get<Ref<Animal>>().get(), wolf.get());
  kept = nullptr;
  wolf = nullptr;
  EXPECT_TRUE(linked.get<Ref<Animal>>().isNone());
}
