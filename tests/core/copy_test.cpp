#include "core/copy.h"

#include <gtest/gtest.h>

#include "base/type_of.h"
#include "core/base_data.h"

namespace {

struct Pack : BaseData {
  Text name;
  int count = 0;
  Ptr<Pack> inside, twin;
  List<int> numbers, sameNumbers, array;
  List<Ptr<Pack>> packs;
  Dic<Text, Ptr<Pack>> byName;
  Ref<Pack> owner;
  std::function<void()> callback;
  FIELDS_OF(Pack, BaseData, name, count, inside, twin, numbers, sameNumbers, array, packs, byName,
            owner, callback)
  FIELD_NOTES(Pack, {"array", SharedItems})
};

TEST(Copy, SharesOnlyWhatTheSourceShares) {
  Ptr<Pack> a = New;
  a->numbers = a->sameNumbers = {1, 2};
  a->inside = a->twin = New;
  a->inside->owner = a;
  a->packs = {New, a->inside};
  a->packs[0]->owner = a->packs[1];
  a->byName = {{"灵草", New}};
  a->callback = [] {};

  Ptr<Pack> b = G_Fun::Copy(a);
  EXPECT_NE(a->getBD_ID(), b->getBD_ID());
  EXPECT_TRUE(b->numbers.same(b->sameNumbers));
  EXPECT_FALSE(b->numbers.same(a->numbers));
  EXPECT_EQ(b->numbers[1], 2);
  EXPECT_EQ(b->inside, b->twin);
  EXPECT_EQ(b->inside, b->packs[1]);
  EXPECT_FALSE(b->inside == a->inside);
  EXPECT_EQ(b->inside->owner.get(), b.get());
  EXPECT_EQ(b->packs[0]->owner.get(), b->inside.get());
  EXPECT_FALSE(b->byName.same(a->byName));
  EXPECT_EQ(b->byName["灵草"], a->byName["灵草"]) << "values under text keys stay shared";
  EXPECT_FALSE(b->callback);
  EXPECT_FALSE(G_Fun::DeepCopy(a)->byName["灵草"] == a->byName["灵草"]);
}

TEST(Copy, CopiesTheElementsOfLists) {
  List<Ptr<Pack>> list = {New};
  list[0]->name = "木剑";
  List<Ptr<Pack>> copy = G_Fun::Copy(list);
  EXPECT_FALSE(copy[0] == list[0]);
  EXPECT_EQ(copy[0]->name, "木剑");
}

struct OtherPack : Record {
  int count = 0;
  Text name;
  List<int> numbers;
  FIELDS(OtherPack, count, name, numbers)
};

TEST(Copy, FlatCopyTakesPlainValuesByName) {
  Ptr<Pack> from = New;
  from->name = "烧鸡";
  from->count = 3;
  from->numbers = {1};
  OtherPack to;
  CloneHelper::Copy(to, *from);
  EXPECT_EQ(to.name, "烧鸡");
  EXPECT_EQ(to.count, 3);
  EXPECT_TRUE(to.numbers.isNone());
  EXPECT_EQ(G_Fun::getAttributeByName(to, "count"), "3");
  EXPECT_TRUE(G_Fun::getAttributeByName(to, "Count").isNone());
}

struct Shelf : Record {
  Ptr<OtherPack> best, spare;
  List<Ptr<OtherPack>> packs;
  Ptr<Pack> owned;
  FIELDS(Shelf, best, spare, packs, owned)
};

TEST(Copy, ACloneTakesInnerRecordsFlat) {
  Ptr<Shelf> from = New, to = New;
  from->best = New;
  from->best->count = 3;
  from->best->numbers = {1};
  from->packs = {from->best};
  from->owned = New;
  const Ptr<OtherPack> spare = to->spare = New;
  CloneHelper::clone(*to, *from);
  EXPECT_FALSE(to->best == from->best);
  EXPECT_EQ(to->best->count, 3);
  EXPECT_TRUE(to->best->numbers.isNone());
  EXPECT_EQ(to->packs[0], to->best);
  EXPECT_EQ(to->owned, from->owned) << "records with an id stay one";
  EXPECT_EQ(to->spare, spare) << "what the source lacks stays";
  EXPECT_EQ(CloneHelper::CopyObj(from)->best->numbers[0], 1);
}

}  // namespace
