#pragma once
#include "persons/rules/table_person_info.h"
#include "ui/nc_parent.h"

class BR_BaseAction;
class BattleRoleData;

// The button of an art's slot in a person's table: it opens the window about that art.
class PD_WuGongClick : public Component {
 public:
  void setPDData(const Ptr<M_PData>& person) { m_oPDData = person.get(); }
  // What a fighter has in this slot; may be none.
  Ptr<BR_BaseAction> artOf(const BattleRoleData& fighter) const;

  Text m_sType;  // "外功1", "外功2", "外功3", "主内功" or "辅内功"
  Ref<M_PData> m_oPDData;

  void onClick() override;
  COMPONENT(PD_WuGongClick, m_sType)
};

// The button of a party slot in the player's panel: it opens the ranking, to choose somebody for
// it.
class PD_DuiWuClick : public Component {
 public:
  void setDuiWuData(const Ptr<PDDuiWuData>& member) { m_oPDDuiWuData = member.get(); }

  int uJoinIdx = 0;  // the slot's number
  Ref<PDDuiWuData> m_oPDDuiWuData;

  void onClick() override;
  COMPONENT(PD_DuiWuClick, uJoinIdx)
};

// In the window about a person who was chosen for a party slot: takes him in, or lets him go.
class BtnJoinDW : public NC_Parent {
 public:
  int pd_id = 0;
  int uJoinIdx = 0;  // 0 hides the button

  void onCreate() override;
  void onClick() override;
  COMPONENT(BtnJoinDW)

 private:
  void offer(const TablePersonInfoPostData& shown);
};
