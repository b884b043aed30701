#pragma once
#include "ui/dormant/scroll_table.h"

struct PersonTableMsg;

// The buttons around the player's panel (`TablePersonInfo`).

// Shows one of the panel's pages in the place of another. Pages are known by their objects' names.
class BtnShowPsPage : public Component {
 public:
  BtnShowPsPage(Text shown, Text hidden) : shown_(std::move(shown)), hidden_(std::move(hidden)) {}
  void onClick() override;

 private:
  Text shown_, hidden_;
};

struct BtnShowPsBattleInfo : BtnShowPsPage {
  BtnShowPsBattleInfo() : BtnShowPsPage("oPsBattleInfo", "oPersonInfo") {}
  COMPONENT(BtnShowPsBattleInfo)
};
struct BtnShowPsNormalInfo : BtnShowPsPage {
  BtnShowPsNormalInfo() : BtnShowPsPage("oPersonInfo", "oPsBattleInfo") {}
  COMPONENT(BtnShowPsNormalInfo)
};
struct BtnShowPsLifeSkillInfo : BtnShowPsPage {
  BtnShowPsLifeSkillInfo() : BtnShowPsPage("oPsLifeSkillInfo", "oPersonInfo") {}
  COMPONENT(BtnShowPsLifeSkillInfo)
};
struct BtnShowPsNormalInfoInLifeSkill : BtnShowPsPage {
  BtnShowPsNormalInfoInLifeSkill() : BtnShowPsPage("oPersonInfo", "oPsLifeSkillInfo") {}
  COMPONENT(BtnShowPsNormalInfoInLifeSkill)
};
struct BtnShowPsEquipInfo : BtnShowPsPage {
  BtnShowPsEquipInfo() : BtnShowPsPage("oEquipInfo", "oFTInfo") {}
  COMPONENT(BtnShowPsEquipInfo)
};
struct BtnShowPsFTInfo : BtnShowPsPage {
  BtnShowPsFTInfo() : BtnShowPsPage("oFTInfo", "oEquipInfo") {}
  COMPONENT(BtnShowPsFTInfo)
};

// Opens the ranking over the panel's page, and stops the clock.
class BtnShowPsRankInfo : public NC_Parent {
 public:
  // Sets the message's window and posts it. Nothing happens while a person's window is open.
  void open(const Ptr<PersonTableMsg>& asked);

  void onCreate() override;
  void onClick() override;
  COMPONENT(BtnShowPsRankInfo)
};

// One line of that bag.
struct BagGoodsOneData : Counted {
  BagGoodsOneData(Text name, int num) : name(std::move(name)), num(num) {}
  Text name;
  int num;
};

// Opens the player's bag over the panel's page, unless it is empty: plain goods, books, fragments.
class BtnShowPsBag : public UIScrollView4Table {
 public:
  // Fills the list anew while the bag is open.
  void onWin_RankTableReset();
  void t_UpdateTableLableOne(Object* row, int idx) override;

  Ref<Object> oRankInfo;  // the bag's window

  void onCreate() override;
  void onClick() override;
  COMPONENT_OF(BtnShowPsBag, UIScrollView4Table)
};
