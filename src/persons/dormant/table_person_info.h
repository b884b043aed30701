#pragma once
#include "engine/widget.h"
#include "persons/rules/table_person_info.h"
#include "ui/nc_parent.h"

// One line of a person's table: an art or a member of the party, and the power that it adds.
class PersonInfoSlot : public Component {
 public:
  // Shows "+" and the power, and returns it.
  int show(const Text& name, int power);
  void clear();

  Ref<Label> m_oName, m_oFT;
  Ref<Object> m_oClick;  // carries a `PD_WuGongClick` or `PD_DuiWuClick`
  COMPONENT(PersonInfoSlot, m_oName, m_oFT, m_oClick)
};

// The table of a person's values: the player's panel on the page "个人", or the content of the
// window about anybody. It is filled by `PersonInfoShow4Table` and `PersonInfoFlush4OneLabel`.
class TablePersonInfo : public NC_Parent {
 public:
  void onPersonInfoShow4Table(const TablePersonInfoPostData& shown);
  void onPersonInfoFlush4OneLabel(const TablePersonInfoPostData& changed);

  bool isPlayer = false;  // the player's panel: it shows nobody else, and its slots can be tapped
  Ptr<M_PData> _data;
  Ref<Label> m_pName, m_pBodyExp, m_pXiuZhenExp, m_pEnergy, m_pSpar, m_pJiaZu, m_pYiLi, m_pZiZhi;
  Ref<Label> m_pAddZhiZi, m_pAddYiLi;  // bonuses, right behind their values
  Ref<Label> m_pHP, m_pMP, m_pBodyAtk, m_pBodyDef, m_pXiuZhenAtk, m_pXiuZhenDef, m_pSpeed;
  Ref<Label> m_pBattleFT, m_pDuiWuFT;
  Ref<Label> m_pLianDan, m_pLianDanV, m_pDaZao, m_pDaZaoV, m_pLifeSkillV;
  List<Ref<PersonInfoSlot>> m_listWG = New;  // three outer arts, two inner ones
  List<Ref<PersonInfoSlot>> m_listDW = New;  // three in the front row, two behind

  void onStart() override;
  COMPONENT(TablePersonInfo, isPlayer, m_pName, m_pBodyExp, m_pXiuZhenExp, m_pEnergy, m_pSpar,
            m_pJiaZu, m_pYiLi, m_pZiZhi, m_pAddZhiZi, m_pAddYiLi, m_pHP, m_pMP, m_pBodyAtk,
            m_pBodyDef, m_pXiuZhenAtk, m_pXiuZhenDef, m_pSpeed, m_pBattleFT, m_pDuiWuFT, m_pLianDan,
            m_pLianDanV, m_pDaZao, m_pDaZaoV, m_pLifeSkillV, m_listWG, m_listDW)

 private:
  void initUILable();
  void show(const Ptr<M_PData>& person);
  void updataBattleInfo();
  void updataDuiWuInfo();
  void updataLifeSkillInfo();
  void updataBaseInfo();

  Dic<Text, Ref<Label>> dicUILable;  // the labels that can be changed one by one, by field name
};
