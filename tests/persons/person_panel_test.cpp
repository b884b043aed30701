/*
 * Checks the table of a person's data in two places: the panel, which keeps to the player, and the
 * window, which shows whoever is posted. The tests drive both through notifications and read the
 * results back from labels. The party is read by posting the player again and joining the names in
 * the panel's slots, so an empty slot appears as nothing between two commas.
 */
#include "engine/template.h"
#include "persons/dormant/slot_buttons.h"
#include "persons/dormant/table_person_info.h"
#include "ui/dormant/manage_win.h"
#include "ui/win_click_show.h"
#include "world/exploration.h"

namespace {

class PersonPanel : public Exploration {
 protected:
  void SetUp() override {
    Exploration::SetUp();
    panel = &spawn("persons/dormant/player_panel")->need<TablePersonInfo>();
    run(0.1f);
  }
  static Ptr<M_PData> person(const Text& name) { return ManagePerson::GI()->getPDByName(name); }
  static void show(const Text& name, int slot = 0) {
    const Ptr<TablePersonInfoPostData> shown = New;
    shown->_data = person(name);
    shown->uJoinIdx = slot;
    NC::DC().Post(NC_Msg::PersonInfoShow4Table, {}, shown);
  }
  // The window gets time to come up before show posts the person and the slot that it is to
  // present.
  static Object& openWindowOf(const Text& name, int slot) {
    NC::DC().Post(NC_Msg::Show_PersonInfoWin);
    run(0.1f);
    show(name, slot);
    return *ManageWin::GI()->m_oPersonInfoWin;
  }
  Text party() const {
    show("秦天");
    List<Text> names = New;
    for (const Ref<PersonInfoSlot>& slot : panel->m_listDW) names.add(slot->m_oName->text());
    return join(names, ",");
  }
  Ref<TablePersonInfo> panel;
};

TEST_F(PersonPanel, ShowsOnlyThePlayerAndAWindowAnybody) {
  auto& other = openWindowOf("阿飞", 0).needBelow<TablePersonInfo>();
  EXPECT_EQ(panel->m_pName->text(), "秦天");
  EXPECT_EQ(other.m_pName->text(), "阿飞");

  const Ptr<TablePersonInfoPostData> changed = New;
  changed->key = "m_uSpar";
  changed->value = "77";
  // Marks the change as the player's, so the window showing 阿飞 must not take it over.
  changed->isPlayer = true;
  NC::DC().Post(NC_Msg::PersonInfoFlush4OneLabel, {}, changed);
  EXPECT_EQ(panel->m_pSpar->text(), "77");
  EXPECT_NE(other.m_pSpar->text(), "77");
}

TEST_F(PersonPanel, ShowsTheMembersInSlotOrderByIdOrByName) {
  player().AddDW("4", person("妹妹")->id, "");
  player().AddDW("1", -1, "阿飞");
  // Neither the id nor the empty name leads to a person, so slot 2 stays blank.
  player().AddDW("2", 99999, "");
  // With slot 0 unused the row begins at slot 1 and ends in a blank; once 0 is filled below, the
  // others move one place to the right.
  EXPECT_EQ(party(), "阿飞,,,妹妹,");
  player().AddDW("0", -1, "叶知秋");
  EXPECT_EQ(party(), "叶知秋,阿飞,,,妹妹");
}

TEST_F(PersonPanel, TheJoinButtonJoinsReplacesAndKeepsTheLastMember) {
  // The steps build on each other. Somebody outside the party gets 加入 for a free slot and 替换 for a
  // taken one, and a member gets 退出. In the last step 阿飞 is the only member left, so the party
  // stays as it was and a popup opens instead.
  const struct {
    const char* name;
    int slot;
    const char *caption, *party;
  } steps[] = {{"阿飞", 1, "加入队伍1", "阿飞,,,,"},
               {"妹妹", 1, "替换人员1", "妹妹,,,,"},
               {"阿飞", 3, "加入队伍3", "妹妹,,阿飞,,"},
               {"妹妹", 1, "退出队伍1", ",,阿飞,,"},
               {"阿飞", 3, "退出队伍3", ",,阿飞,,"}};
  for (const auto& step : steps) {
    auto& button = openWindowOf(step.name, step.slot).needBelow<BtnJoinDW>();
    EXPECT_EQ(button.object()->need<Button>().caption(), step.caption);
    button.onClick();
    EXPECT_EQ(party(), step.party);
  }
  EXPECT_TRUE(ManageWin::GI()->m_oWinBasePopups);
}

}  // namespace
