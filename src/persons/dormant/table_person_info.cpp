/*
 * Fills a person's table with fighting values, arts, party, life skills and basic values. The same
 * code serves the player's own panel and the table about somebody else; `isPlayer` tells them
 * apart and decides which messages count and which buttons can be tapped. `show` has to set
 * `_data` first, because the four update methods read the person from there. Changes of a single
 * value skip all this and go straight to a label through `dicUILable`.
 */
#include "persons/dormant/table_person_info.h"

#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "data/dormant/manage_text.h"
#include "data/manage_life_skills.h"
#include "persons/dormant/slot_buttons.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/subscriber.h"
#include "ui/manage_color.h"

namespace {

// The slot number of each of so many lines: those that are taken, and free ones from 1 on.
// Companions of the story sit in the slots 0 and 1.
List<int> partySlotsShown(const M_PData& person, int lines) {
  // With the slots 0 and 3 taken and four lines, 1 and 2 are added and the result is 0, 1, 2, 3.
  // Slot 0 appears only if it is taken. With more members than lines the list is longer than
  // asked, and the caller shows its lowest numbers.
  List<int> slots = New;
  for (const Ptr<PDDuiWuData>& member : person.getAryDW()) slots.add(member->idx);
  for (int slot = 1; slots.count() < lines; ++slot) {
    if (!slots.has(slot)) slots.add(slot);
  }
  slots.sort();
  return slots;
}

// Returns the level shown; 0 for a skill that the person or the table lacks.
int showLifeSkill(const M_PData& person, const Text& craft, Label& title, Label& progress) {
  const Ptr<PDLifeSkillData> own = person.getLSDByName(craft + "-技能");
  if (!own || own->getMaxLV() == 0) return 0;
  // Levels are stored from 0 and shown from 1, so a stored 2 reads "Lv3"; this also keeps 0 free
  // to mean no skill. A need of 0 marks the top level.
  const int level = own->lsLV + 1, needed = own->neededExp();
  title.setText(craft + " Lv" + level);
  progress.setText(needed > 0 ? toText(own->nowExp) + " / " + needed : Text("已满级"));
  return level;
}

void showBonusBehind(const Label& value, Label& bonus, int amount) {
  // Places the bonus right behind the printed value, so the value's label must have its new text
  // before this is called.
  bonus.object()->setPosition(value.object()->position() + Vec2{value.printedWidth(), 0});
  bonus.setText(ManageText::GI()->getNumString(float(amount), true, " + "));
}

}  // namespace

int PersonInfoSlot::show(const Text& name, int power) {
  m_oName->setText(name);
  m_oFT->setText(Text("+") + power);
  m_oFT->setColour(ManageColor::getColorByTag("战斗力"));
  // Gives the power back so that the caller can add it up while it fills the lines.
  return power;
}

void PersonInfoSlot::clear() {
  m_oName->setText("");
  m_oFT->setText("");
}

void TablePersonInfo::onStart() {
  using Posted = Ptr<TablePersonInfoPostData>;
  subscribeTo<Posted>(this, NC_Msg::PersonInfoShow4Table,
                      [this](const Posted& shown) { onPersonInfoShow4Table(*shown); });
  subscribeTo<Posted>(this, NC_Msg::PersonInfoFlush4OneLabel,
                      [this](const Posted& changed) { onPersonInfoFlush4OneLabel(*changed); });
  initUILable();
  // The player's panel fills itself, but not until this call is over; the other table stays as it
  // is until a person is posted.
  if (isPlayer) delay(0, [this] { show(ManagePerson::GI()->getPlayerD()); });
}

void TablePersonInfo::initUILable() {
  // The keys are those that `PersonInfoFlush4OneLabel` carries. A key that isn't listed finds no
  // label, and the message has no effect.
  dicUILable = {{"m_uBodyExp", m_pBodyExp}, {"m_uXiuZhenExp", m_pXiuZhenExp},
                {"m_uEnergy", m_pEnergy},   {"m_uSpar", m_pSpar},
                {"ZhiZi", m_pZiZhi},        {"YiLi", m_pYiLi},
                {"JiaZu", m_pJiaZu}};
}

void TablePersonInfo::onPersonInfoShow4Table(const TablePersonInfoPostData& shown) {
  if (!shown._data) return;
  // The table for others takes whoever is posted, while the player's panel lets nobody but the
  // player in.
  if (!isPlayer || shown._data->id == ManagePerson::GI()->getPlayerID()) show(shown._data);
}

void TablePersonInfo::onPersonInfoFlush4OneLabel(const TablePersonInfoPostData& changed) {
  const Ref<Label> label = dicUILable.get(changed.key);
  // Both kinds of table hear the message, so the flag has to match, or another person's value
  // would appear in the player's panel.
  if (label && changed.isPlayer == isPlayer) label->setText(changed.value);
}

void TablePersonInfo::show(const Ptr<M_PData>& person) {
  _data = person;
  updataBattleInfo();
  updataDuiWuInfo();
  updataLifeSkillInfo();
  updataBaseInfo();
}

void TablePersonInfo::updataBattleInfo() {
  // Computes the fighter twice, and the difference in body attack is shown as a bonus: 50 bare and
  // 65 equipped read "50 + 15". The other values shown here are the bare ones.
  const Ptr<BattleRoleData> bare = Calculate::getBRD_ByPData(_data, false);
  const Ptr<BattleRoleData> equipped = Calculate::getBRD_ByPData(_data, true);
  m_pHP->setText(toText(bare->hp));
  m_pMP->setText(toText(bare->mp));
  m_pBodyAtk->setText(toText(bare->body_atk) + " + " + (equipped->body_atk - bare->body_atk));
  m_pBodyDef->setText(toText(bare->body_def));
  m_pXiuZhenAtk->setText(toText(bare->mofa_atk));
  m_pXiuZhenDef->setText(toText(bare->mofa_def));
  m_pSpeed->setText(toText(bare->getSpeed4Show()));
  equipped->getFT();
  for (const Ref<PersonInfoSlot>& slot : m_listWG) {
    auto& button = slot->m_oClick->need<PD_WuGongClick>();
    button.setPDData(_data);
    const Ptr<BR_BaseAction> art = button.artOf(*equipped);
    // The button works only in the player's panel, and only for a slot that holds an art.
    slot->m_oClick->setActive(isPlayer && art);
    if (art) slot->show(art->m_sName + art->uLV, Calculate::getBattleFT4WG(*equipped, *art));
    else slot->show("未设定", 0);
  }
  m_pBattleFT->setText(toText(_data->getSumFT(true)));
}

void TablePersonInfo::updataDuiWuInfo() {
  const List<int> numbers = partySlotsShown(*_data, m_listDW.count());
  int sum = 0;
  for (int i = 0; i < m_listDW.count(); ++i) {
    PersonInfoSlot& slot = *m_listDW[i];
    const Ptr<PDDuiWuData> entry = _data->getDW().get(toText(numbers[i]));
    auto& button = slot.m_oClick->need<PD_DuiWuClick>();
    // A free slot gets its number as well, and a null member: `PD_DuiWuClick` needs the number to
    // say which slot the chosen person is for.
    button.uJoinIdx = numbers[i];
    button.setDuiWuData(entry);
    slot.m_oClick->setActive(isPlayer);
    // An entry may exist without a person behind it; such a line is cleared like a free one and
    // adds nothing to the sum.
    if (const Ptr<M_PData> member = entry ? entry->getPD() : nullptr) {
      const int own = Calculate::getBRD_ByPData(member, true)->getFT();
      // A member's line shows his own power plus that of his arts, and the sum below adds up these
      // lines.
      sum += slot.show(member->getName(), own + member->getWG_FT());
    } else {
      slot.clear();
    }
  }
  m_pDuiWuFT->setText(toText(sum));
}

void TablePersonInfo::updataLifeSkillInfo() {
  const int pills = showLifeSkill(*_data, "炼丹", *m_pLianDan, *m_pLianDanV);
  if (pills == 0) return;
  const int forging = showLifeSkill(*_data, "打造", *m_pDaZao, *m_pDaZaoV);
  // Adds the levels as shown: pills at Lv3 and forging at Lv2 make "Lv5". A missing forging skill
  // counts as 0.
  m_pLifeSkillV->setText(Text("Lv") + (pills + forging));
}

void TablePersonInfo::updataBaseInfo() {
  m_pName->setText(_data->getName());
  m_pBodyExp->setText(toText(_data->m_uBodyExp));
  m_pXiuZhenExp->setText(toText(_data->m_uXiuZhenExp));
  m_pEnergy->setText(toText(_data->getKeyValue(goodsEnum::精力)));
  m_pSpar->setText(toText(_data->m_uSpar));
  m_pZiZhi->setText(toText(_data->m_uB_ZhiZi));
  m_pYiLi->setText(toText(_data->getOriginalYiLi()));
  m_pJiaZu->setText(toText(_data->getJiaZu()));
  // These two come last, because they measure the width of the texts set above.
  showBonusBehind(*m_pYiLi, *m_pAddYiLi, _data->getAddYiLi());
  showBonusBehind(*m_pZiZhi, *m_pAddZhiZi, _data->getAddZhiZi());
}
