#include "progression/character_state.h"

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/session.h"
#include "faction/rules/abode_records.h"
#include "net/protocol/service_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "ui/captions.h"
#include "ui/ui_manage.h"

namespace {

Text territoryExplanation(const Text& s) {
  constexpr const char* kAssign = "需分配该人物到对应的建筑中才会生效。";
  if (s == "年龄") return "此属性表示该人物的当前年龄。";
  if (s == "寿命") return "此属性表示该人物剩余的寿命，寿命为0的时候，该人物将离开这个世界。";
  const Text effect = s == "杂务" ? "此能力在领地中可以提升粮食、木材和矿物的产量。"
                      : s == "灵石" ? "此能力在领地中可以提升灵石的产量。"
                      : s == "宗门" ? "此能力在领地中可以提升做宗门任务的速度。"
                      : s == "天衍" ? "此能力在领地中可以提升天衍值的产量。"
                                    : "";
  return effect + kAssign;
}

}  // namespace

void CharacterState::onCreate() {
  dicGo = {{"默认", m_oBase}, {"战力", m_oFT}, {"装备", m_oZB}, {"势力", m_oSL}};
  fullBar_ = m_oHp->object()->find("BG")->need<Sprite>().width;
}

Ref<Label> CharacterState::getN(const Ref<Label>& caption) { return &captions::valueOf(caption); }

void CharacterState::setD(const Text& name) {
  m_CharacterState = this;
  const Ptr<M_PData> person = ManagePerson::GI()->getPDByName(name, true, false, true);
  if (!person) return;
  m_oPD = person;
  BattleStateMenu::FlushBattleLabel4All({getN(m_oBodyAtk), getN(m_oBodyDef), getN(m_oMofaAtk),
                                         getN(m_oMofaDef), getN(m_oSpeed), getN(m_oFT_L)},
                                        person);
  BattleStateMenu::FlushZB_Label({{"武器", getN(m_oWuQi)},
                                  {"铠甲", getN(m_oKaiJia)},
                                  {"鞋子", getN(m_oXieZi)},
                                  {"头盔", getN(m_oTouKui)},
                                  {"饰品", getN(m_oShiPin)},
                                  {"灵器", getN(m_oLinQi)}},
                                 person);
  showBase();
  set4SL();
}

void CharacterState::showBase() {
  const M_PData& pd = *m_oPD;
  const Ptr<BattleRoleData> fighter = Calculate::getShownFighter(m_oPD);
  captions::showBar(m_oHp, fighter->hp, fighter->max_hp, fullBar_);
  captions::showBar(m_oMp, fighter->mp, fighter->max_mp, fullBar_);
  const auto showValue = [&](const Ref<Label>& caption, int64_t value) {
    getN(caption)->setText(pd.m_uBodyExp == 0 ? Text("未知") : toText(value));
  };
  showValue(m_oLianTi, toInt64(pd.m_uBodyExp));
  showValue(m_oXiuZhen, toInt64(pd.m_uXiuZhenExp));
  showValue(m_oB_ZZ_L, pd.m_uB_ZhiZi);
  showValue(m_oX_ZZ_L, pd.m_uX_ZhiZi);
  showValue(m_oLianQiL, pd.m_oLS->lq_zz);
  showValue(m_oLianDanL, pd.m_oLS->ld_zz);
  const auto showArt = [&](const Ref<Label>& caption, const Text& slotText) {
    if (!slotText) return;
    const Text name = split(slotText, "-")[0];  // a level may stand behind the name
    const Ptr<PDWuGongData> art = pd.getWGData(name);
    getN(caption)->setText(art ? art->getWG_S() : name);
  };
  showArt(m_oWuJiL, pd.m_sWaiGong1);
  showArt(m_oFaShuL, pd.m_sWaiGong2);
  showArt(m_oNG1_L, pd.m_sZhuNeiG);
  showArt(m_oNG2_L, pd.m_sFuNeiG);
}

void CharacterState::setType(const Text& type) {
  for (const auto& [name, page] : dicGo) page->setActive(name == type);
}

void CharacterState::set4SL() {
  if (Session::isStory() || m_oPD->m_o_SL_D->za_wu == 0) return;
  request(kGetNowT, [this](const auto& reply) { set4SL_RC(reply.nowT); }, {.owner = this});
}

void CharacterState::set4SL_RC(int worldT) {
  const auto show = [this](const Ref<Label>& caption, int value) {
    getN(caption)->setText(toText(value));
    Object& touched = *caption->object();
    if (!touched.get<TouchArea>()) touched.add<TouchArea>();
    touched.need<BtnC>().setCB4Go([this](Object* go) { showExplain(go->name, go->need<Label>()); });
  };
  const PD_SL_D& abilities = *m_oPD->m_o_SL_D;
  show(m_oZW, abilities.za_wu);
  show(m_oLS, abilities.ls);
  show(m_oZM, abilities.zongmen);
  show(m_oTY, abilities.research);
  show(m_oAge, abilities.getAge(worldT));
  show(m_oShouMing, abilities.getShouMing(worldT));
}

void CharacterState::showExplain(const Text& s, const Label& l) const {
  const int percent = DB_Free4MapRes::getAddResFix4PD_One(m_oPD->m_o_SL_D->getNum(s));
  const Text yield = s == "年龄" || s == "寿命" ? Text("") : format("相关产量+{0}%", percent);
  UIManage::GI()->ShowExplainAt(l, s, territoryExplanation(s), {.type = "说明", .effect = yield});
}

void CharacterState::ClickZB(const Text& type, const Label& l) const {
  const Ptr<PDEquipData> worn = m_oPD ? m_oPD->getPDEDByType(type) : nullptr;
  if (const Ptr<GoodsInfoData> item = worn ? worn->getGID(m_oPD) : nullptr) {
    GoodsInfoData::ClickShow(l, item);
  }
}

void ZB_Click::onClick() {
  object()->above<CharacterState>()->ClickZB(type, object()->need<Label>());
}
