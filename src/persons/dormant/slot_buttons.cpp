/*
 * Handles taps on the slots for arts and party members, and the button that changes the party. A
 * tap on a party slot opens the ranking with the slot's number; the number comes back in
 * `PersonInfoShow4Table` along with the chosen person, and `BtnJoinDW` uses both to let somebody
 * join, leave or be replaced.
 */
#include "persons/dormant/slot_buttons.h"

#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "persons/dormant/panel_buttons.h"
#include "persons/dormant/person_ranking.h"
#include "persons/dormant/table_person_info.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/subscriber.h"

namespace {

// Also of a member who is stored by name; 0 for nobody.
int rosterIdOf(const PDDuiWuData* member) {
  const Ptr<M_PData> person = member ? member->getPD() : nullptr;
  return person ? person->id : 0;
}

}  // namespace

// The position in the list is the index, and both lists count from 0: "外功2" is outer art 1, "辅内功"
// inner art 1. `m_sType` must be one of the five names, since another one would pass -1 on.
Ptr<BR_BaseAction> PD_WuGongClick::artOf(const BattleRoleData& fighter) const {
  const int outer = List<Text>{"外功1", "外功2", "外功3"}.indexOf(m_sType);
  if (outer >= 0) return fighter.m_oBRDA->getWGByIdx(outer);
  return fighter.m_oBRDA->getNGByIdx(List<Text>{"主内功", "辅内功"}.indexOf(m_sType));
}

void PD_WuGongClick::onClick() {
  if (!m_oPDData) return;
  // The fighter is computed anew for each tap, so the window shows the art that is in the slot
  // now.
  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(m_oPDData.get(), true);
  if (const Ptr<BR_BaseAction> art = artOf(*fighter)) {
    NC::DC().Post(NC_Msg::Show_PersonWGInfoWin, Ref<PD_WuGongClick>(this), art);
  }
}

void PD_DuiWuClick::onClick() {
  const Ptr<PersonTableMsg> asked = New;
  asked->uJoinIdx = uJoinIdx;
  // An empty slot has no occupant to start from, so the player himself is the target.
  asked->uTargetPD_ID = m_oPDDuiWuData ? rosterIdOf(m_oPDDuiWuData.get()) : player().id;
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) {
    const int id = rosterIdOf(member.get());
    // Leaves out the members of the other slots. The occupant of this one stays on offer, because
    // choosing him again is the way to let him go.
    if (member->idx != uJoinIdx) asked->dicDelPD_ID.set(id, id);
  }
  object()->above<TablePersonInfo>()->object()->needBelow<BtnShowPsRankInfo>().open(asked);
}

void BtnJoinDW::onCreate() {
  object()->setActive(false);
  using Posted = Ptr<TablePersonInfoPostData>;
  subscribeTo<Posted>(this, NC_Msg::PersonInfoShow4Table, [this](const Posted& shown) {
    // Ignores posts about the player, among them the one that `onClick` sends itself.
    if (!shown->isPlayer && shown->_data) offer(*shown);
  });
}

void BtnJoinDW::offer(const TablePersonInfoPostData& shown) {
  pd_id = shown._data->id;
  uJoinIdx = shown.uJoinIdx;
  object()->setActive(uJoinIdx != 0);
  const Ptr<PDDuiWuData> member = player().getDW().get(toText(uJoinIdx));
  const Text deed = !member                             ? "加入队伍"
                    : rosterIdOf(member.get()) == pd_id ? "退出队伍"
                                                        : "替换人员";
  object()->need<Button>().setCaption(deed + uJoinIdx);
}

void BtnJoinDW::onClick() {
  const Text slot = toText(uJoinIdx);
  const int chosen = pd_id;
  const Ptr<PDDuiWuData> member = player().getDW().get(slot);
  const bool leaves = member && rosterIdOf(member.get()) == chosen;
  // Only leaving is refused for the last member. Replacing him is allowed, though the party is
  // empty for a moment between `subDW` and `AddDW`.
  if (leaves && player().getDW().count() == 1) {
    const Rect area = object()->need<Sprite>().worldBounds();
    return ManageWin::GI()->getWinOKClickPopups("提示", "队伍至少有一个人", area.centre(),
                                                {area.width, area.height});
  }
  // The slot is emptied before the new member takes it; for somebody who leaves, this is all that
  // happens.
  if (member) player().subDW(slot);
  if (!leaves) player().AddDW(slot, chosen, "");
  ManageWin::GI()->m_oPersonInfoWin->destroy();
  // The clock is stopped, so nothing else would bring the panel up to date.
  const Ptr<TablePersonInfoPostData> shown = New;
  shown->_data = &player();
  shown->isPlayer = true;
  NC::DC().Post(NC_Msg::PersonInfoShow4Table, {}, shown);
}
