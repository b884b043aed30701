#pragma once
#include "battle/rules/br_base_action.h"

// Preset actions with fixed values; the table of arts is what a running game uses.
class BR_AtkAction : public BR_BaseAction {
 public:
  BR_AtkAction();
  FIELDS_OF(BR_AtkAction, BR_BaseAction)
};

class BR_SkillAction : public BR_BaseAction {
 public:
  BR_SkillAction();
  void init4New() override;
  FIELDS_OF(BR_SkillAction, BR_BaseAction)
};

class BR_SA_AddHP : public BR_SkillAction {
 public:
  BR_SA_AddHP();
  FIELDS_OF(BR_SA_AddHP, BR_SkillAction)
};

class BR_SA_HuoQiu : public BR_SkillAction {
 public:
  BR_SA_HuoQiu();
  FIELDS_OF(BR_SA_HuoQiu, BR_SkillAction)
};
