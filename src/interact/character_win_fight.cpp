// From the popup into a fight: who stands on both sides, and whether it can begin.
#include "activities/huan_jing_ma.h"
#include "battle/rules/post_cb_data.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "faction/defenders.h"
#include "faction/rules/strongholds.h"
#include "faction/shi_li_ma.h"
#include "interact/character_win.h"
#include "interact/rules/node_costs.h"
#include "persons/rules/manage_person.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

bool CharacterWin::isTooWeak() {
  const Text why = objectionToFighting(player());
  if (why) showToast(why);
  return bool(why);
}

bool CharacterWin::isOutOfReach(const MC_ActionOne_D& to) const {
  if (!m_oPCBD || !to.rewardName.has("进攻据点") ||
      ShiLiMa::GetCanAtkCity(toInt(m_oCOD->m_vPos.x), toInt(m_oCOD->m_vPos.y))) {
    return false;
  }
  showToast("该据点无法连接到你的家族据点。");
  return true;
}

void CharacterWin::beginFight(int idx, const Ptr<MC_ActionOne_D>& d, const Text& name) {
  const Ptr<PostCB_Data> line =
      m_oPostData.is<Ptr<PostCB_Data>>() ? m_oPostData.get<Ptr<PostCB_Data>>() : nullptr;
  if (!Manage::isStory() && line && line->d_type && !line->listCBD.empty()) {
    isRemoveWin = true;
    UIManage::GI()->ShowConfirmWin(
        format("你确定要进攻此地么？在异界中进攻将消耗{0}点行动力，以及无法主动操控角色行动。",
               strongholdRules::kAttackPoints),
        [self = Ref(this), idx, d, name] {
          if (self) self->GetReward4Battle(idx, d, name);
        });
    return;
  }
  GetReward4Battle(idx, d, name);
}

bool CharacterWin::showLineUp(int idx, const Ptr<MC_ActionOne_D>& d) {
  if (m_oPCBD) return false;
  for (const char* word : {"进攻据点", "围攻据点"}) {
    if (!d->rewardName.has(word)) continue;
    showDefenders(idx, d, word == Text("围攻据点"));
    return true;
  }
  if (isFastBattle || !d->rewardName.has("战斗") || HuanJingMa::isInHJ()) return false;
  const List<Ptr<CharacterBattleData>> line = getBattleData(d, true);
  if (line.count() < 2) return false;
  Ptr<PostCB_Data> post = New;
  post->listCBD = line;
  post->resultTo = m_MCA_One_D->resultTo[idx];
  post->from_id = m_MCA_One_D->id;
  close();
  isRemoveWin = true;
  CharacterManage::GI()->ShowCharacterWin(
      m_oC_D,
      {.isAdd = true, .COD = m_oCOD, .type = CW_TypeEnum::队友, .cbd = post, .isHjCheck = true});
  return true;
}

void CharacterWin::GetReward4Battle(int, const Ptr<MC_ActionOne_D>& d, const Text& name) {
  HuanJingMa::GI().ResetGuaiWuName();
  if (isTooWeak()) return;
  List<Ptr<CharacterBattleData>> line =
      m_oPCBD ? m_oPCBD->listCBD : getBattleData(d, name == "战斗" && !HuanJingMa::isInHJ());
  if (name == "被攻击") {
    line = getBattleData(d, false);
    const auto city = ExploreManage::GI()->getCityD_ByPos(m_oCOD->m_vPos);
    for (const Text& one : city ? city->getDefend() : List<Text>()) {
      line.add(make<CharacterBattleData>(one, true));
    }
    for (const Text& one : m_MCA_One_D->roleNames) line.add(make<CharacterBattleData>(one, false));
  }
  isRemoveWin = true;
  close();
  Manage::GI()->ShowBattle(line, name, cellKey(), m_oPCBD ? m_oPCBD->from_id : m_MCA_One_D->id,
                           d->id, d->isFastBattle);
}

// Shows who defends a city, with a button that begins the attack.
void CharacterWin::showDefenders(int idx, const Ptr<MC_ActionOne_D>& d, bool isWeiGong) {
  const Battle4CW cw{d, m_MCA_One_D, idx, m_oCOD, m_oC_D};
  const Text cell = cellKey();
  const Ptr<ExploreCityPosD_One> city = cityAt(cell);
  isRemoveWin = true;
  close();
  if (!Manage::isStory() && isWeiGong) {
    MWS_Battle::WS_FreeGetB_WeiGongGetDef(cell, cw);
  } else if (!Manage::isStory() && city && city->getApperatain()) {
    MWS_Battle::WS_FreeGetB_GetDefend(cell, cw);
  } else {
    MWS_Battle::B_GetDefend(city ? city->getDefend() : List<Text>(), cw, false, isWeiGong);
  }
}

List<Ptr<CharacterBattleData>> CharacterWin::getBattleData(const Ptr<MC_ActionOne_D>& _d,
                                                           bool isAdd) const {
  List<Ptr<CharacterBattleData>> line = {make<CharacterBattleData>(title_, false)};
  line[0]->m_oData = _d;
  if (!isAdd) return line;
  for (const Text& one : m_MCA_One_D->roleNames) line.add(make<CharacterBattleData>(one, false));
  for (const Text& one : m_MCA_One_D->joinNames) line.add(make<CharacterBattleData>(one, true));
  return line;
}

void CharacterWin::FastBattle() {
  if (MS::ManageSetting::GI().GetInt("FastBattle") != 1 || !m_MCA_One_D) return;
  if (FuBenD_Ma::GI()->isPD_FB()) return;
  const List<Text> buttons = m_MCA_One_D->actionText.copy();
  for (int i = 0; i < buttons.count(); ++i) {
    if (!(buttons[i] == "快速战斗")) continue;
    isFastBattle = true;
    ClickAction(i, false);
    CharacterManage::GI()->RemoveAllCharacterWin();
  }
}
