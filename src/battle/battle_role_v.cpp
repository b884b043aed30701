#include "battle/battle_role_v.h"

#include "battle/attack_effects.h"
#include "battle/battle_line.h"
#include "battle/battle_role_setting.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/mb_init_action.h"
#include "community/rank_requests.h"
#include "core/kv.h"
#include "core/tools.h"
#include "data/tou_xiang_d.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/table_person_info.h"

namespace {

float part(int v, int max) { return max > 0 ? float(v) / float(max) : 0; }

}  // namespace

void BattleRoleV::setUp() {
  if (m_oTimeL) {
    m_oTimeL->object()->setActive(false);
    m_oTimeInitPos = m_oTimeL->object()->position();
  }
  for (const Ref<Label>& l : {m_oNG_V, m_oL_Fix_MP}) {
    if (l) l->object()->alpha = 0;
  }
  m_oFallen = slot()->find("fallen");
  m_oWH = slot()->below<BattleRoleV4WH>();
  if (m_oWH) m_oWH->setUp(*this);
}

void BattleRoleV::setBRC(BattleRoleC* c) { m_oBRC = c; }

bool BattleRoleV::isLeft() const { return m_oBRC->getIsLeft(); }
Colour BattleRoleV::roleColour() const {
  return BattleRoleSetting::getInstance().getRoleColor(m_oBRC->m_oBRD->m_uIdx);
}
const Text& BattleRoleV::getName() const { return m_oBRC->m_oBRD->name; }

void BattleRoleV::setRoleIdx(int idx, bool isLeft, const Text&) {
  object()->name = Text(std::to_string(idx)) + "_" + toText(isLeft);
  const BattleRoleData& d = *m_oBRC->m_oBRD;
  m_oNameLabel->setText(d.getNickName());
  m_oNameLabel->setGradient({1, 1, 1, 1}, roleColour());
  m_oTouXiangS->setSprite(TouXiangD::GI()->pictureOf(d.name));
  m_oTouXiangS->hint = "人物";
  if (isLeft) return;
  // The template is made for the left side; the two sides face each other.
  auto place = [](const Ref<Label>& l, float x, float pivot) {
    l->pivot.x = pivot;
    l->align = pivot == 1 ? 2 : 0;
    l->object()->setX(x);
  };
  place(m_oNameLabel, 253, 1);
  place(m_oL_Action, 253, 1);
  place(m_oHP, 245 - m_oHP->object()->position().x, 0);
  place(m_oSkillL, 253, 1);
  if (m_oLinePos) m_oLinePos->setPosition({-20, 0});
  if (auto* area = object()->get<TouchArea>()) area->offset.x = 245 - area->offset.x;
  auto mirror = [](Object* o) { o->setX(245 - o->position().x); };
  for (Component* c : std::initializer_list<Component*>{m_oTouXiangS.get(), m_oCardS.get(),
                                                        m_oNG_V.get(), m_oL_Fix_MP.get()}) {
    if (c) mirror(c->object());
  }
  for (const Ref<ProgressBar>& bar : {m_oHP_Slider, m_oMP_Slider, m_oActionSlider}) {
    mirror(bar->object());
    bar->fromRight = true;
  }
}

void BattleRoleV::SetNameVisible(bool b) {
  if (m_oNameLabel) m_oNameLabel->object()->setActive(b);
}

void BattleRoleV::updateHP(int v, int maxHP) {
  m_oHP->setText(toText(v));
  Tween::progress(m_oHP_Slider->object(), part(v, maxHP), 0.12f);
  // The fallen stay on the field, but fade.
  object()->alpha = v > 0 ? 1 : 0.4f;
  if (!m_oFallen || m_oFallen->active() == (v <= 0)) return;
  m_oFallen->setActive(v <= 0);
  m_oFallen->setScale({1.8f, 1.8f});
  Tween::scale(m_oFallen.get(), {1, 1}, 0.2f);
}

void BattleRoleV::updateMP(int v, int max) { m_oMP_Slider->setValue(part(v, max)); }

void BattleRoleV::updateActionV(float f) { m_oActionSlider->setValue(f); }

void BattleRoleV::updateNewAction() {
  Ptr<BR_BaseAction> action = m_oBRC->getNowAction();
  m_oL_Action->setText(action ? action->m_sName : Text(""));
  if (action) m_oL_Action->setGradient(action->m_oNameColor, {1, 1, 1, 1});
}

void BattleRoleV::setActing(bool on) {
  isActing_ = on;
  showRim();
}

void BattleRoleV::setTarget(bool on) {
  isTarget_ = on;
  showRim();
}

void BattleRoleV::showRim() {
  m_oCardS->setSprite(isActing_ || isTarget_ ? "panel_chosen" : "panel");
}

void BattleRoleV::showRegained(Label& label, int v) {
  label.setText(Text("+") + v);
  label.object()->alpha = 1;
  Tween::alpha(label.object(), 0, 1.2f)->ease = Tween::EaseIn;
}
void BattleRoleV::showNG_Lable(int addHP) { showRegained(*m_oNG_V, addHP); }
void BattleRoleV::showNG_MPLable(int v) { showRegained(*m_oL_Fix_MP, v); }

void BattleRoleV::addBuff(const Text& name) {
  Ptr<BR_Buff> buff = ManageBattleBuff::GI().getBattleBuffByName(name);
  if (!buff || buff->isUnShow || m_dicBuffL.has(name)) return;
  auto& label = Object::copy(m_oBuffL, object())->need<Label>();
  label.setColour(buff->is_debuff ? palette::cinnabar : palette::jade);
  m_dicBuffL.set(name, &label);
  m_listBuffS.add(name);
  m_listBuffS.sort([](const Text& a, const Text& b) { return a.length() > b.length(); });
  updateBuff();
}

void BattleRoleV::removeBuff(const Text& name) {
  Ref<Label> label = m_dicBuffL.get(name);
  if (!m_dicBuffL.remove(name)) return;
  if (label) label->object()->destroy();
  m_listBuffS.remove(name);
  updateBuff();
}

void BattleRoleV::updateBuff() {
  constexpr int kNamed = 2;  // the third place counts them all
  const auto height = [](int i) { return 65 + 30 * float(i); };
  bool left = isLeft();
  for (int i = 0; i < m_listBuffS.count(); ++i) {
    Label& l = *m_dicBuffL[m_listBuffS[i]];
    l.setFontSize(26);
    l.pivot = {left ? 0.f : 1.f, 0};
    l.object()->setPosition({left ? -8.f : 253.f, height(i)});
    l.object()->setActive(i <= kNamed);
    l.setText(i < kNamed ? m_listBuffS[i]
                         : format(left ? "({0}).." : "..({0})", m_listBuffS.count()));
  }
  m_oSkillL->object()->setY(height(std::min(m_listBuffS.count(), kNamed + 1)));
}

void BattleRoleV::ShowTimeL(int t) {
  cancel("TimeFun");
  Object* o = m_oTimeL->object();
  o->setPosition({isLeft() ? m_oTimeInitPos.x : 245 - m_oTimeInitPos.x, m_oTimeInitPos.y});
  o->setActive(true);
  m_oTimeL->setText(toText(t));
  repeat(
      1, 1, [this] { countDown(); }, "TimeFun");
}

void BattleRoleV::countDown() {
  int left = std::atoi(m_oTimeL->text().c_str()) - 1;
  if (left < 1) {
    DoAction();
  } else {
    m_oTimeL->setText(toText(left));
  }
}

void BattleRoleV::DoAction() {
  cancel("TimeFun");
  if (m_oTimeL) m_oTimeL->object()->setActive(false);
}

void BattleRoleV::HideTime() {
  if (m_oTimeL) m_oTimeL->object()->setActive(false);
}

void BattleRoleV::Tips4NameL(const Text& s) {
  if (m_oNameLabel->text() == s) return;
  ManagerBattle::GI()->addText(format("[646464FF]{0}[-][7583F5]{1}[-]", getName() + " 触发了 ", s));
  m_oNameLabel->setText(s);
  m_oNameLabel->setColour({200 / 255.f, 80 / 255.f, 0, 1});
  cancel("Tips4NameL_End");
  delay(
      2,
      [this] {
        m_oNameLabel->setColour(palette::text);
        m_oNameLabel->setText(m_oBRC->m_oBRD->getNickName());
      },
      "Tips4NameL_End");
}

Object* BattleRoleV::effect(const Ptr<Template>& from) {
  return Object::copy(from, slot()->parent());
}

void BattleRoleV::ShowSpeakTextL(const Text& s) {
  if (m_oSLH_Clone) return;
  ManagerBattle::GI()->addText(
      UI_Fun::getUILabelString({1, 0.6f, 0, 1}, m_oBRC->m_oBRD->getNickName() + ":" + s));
  if (!m_oShengLueHaoGo) return;
  Object* bubble = effect(m_oShengLueHaoGo);
  bubble->setPosition(slotPlace() + Vec2{isLeft() ? 139.f : 106.f, 90});
  if (auto* words = bubble->below<Label>()) words->setText(s);
  m_oSLH_Clone = bubble;
}

void BattleRoleV::RemoveSpeakTextL() {
  if (m_oSLH_Clone) m_oSLH_Clone->destroy();
}

void BattleRoleV::ShowProtect(BattleRoleV& v) {
  ShowSpeakTextL(G_Fun::getListRand(
      List<Text>{"可以别打脸么？", "你居然打我朋友。", "你等着。必将加倍报还。"}));
  if (m_oDunPai_Clone) m_oDunPai_Clone->destroy();
  if (!m_oDunPaiGo) return;
  Object* shield = effect(m_oDunPaiGo);
  shield->setPosition(sealPlace());
  Tween::position(shield, v.sealPlace(), 0.35f);
  m_oDunPai_Clone = shield;
}

void BattleRoleV::RemoveProtect() {
  if (m_oDunPai_Clone) m_oDunPai_Clone->destroy();
  RemoveSpeakTextL();
}

Ref<ZhenQiDun> BattleRoleV::ShowZhenQiDun(int num) {
  if (m_oDunPai_Clone) m_oDunPai_Clone->destroy();
  if (!m_oZhenQiDunGo) return nullptr;
  Object* shield = effect(m_oZhenQiDunGo);
  shield->setPosition(sealPlace());
  m_oDunPai_Clone = shield;
  auto& qi = shield->need<ZhenQiDun>();
  qi.SetNum(num, isLeft());
  return &qi;
}

void BattleRoleV::createPosLine(BattleRoleV& target, const Colour& col) {
  if (!object()->activeInTree() || !m_oLine || !m_oLinePos || !target.m_oLinePos) return;
  Object* o = Object::copy(m_oLine, m_oLinePos.get());
  auto& line = o->need<BattleLine>();
  line.m_posFrom = m_oLinePos->worldPosition();
  line.m_posTo = target.m_oLinePos->worldPosition();
  o->need<Widget>().colour = col;
  line.updatePos();
  delay(1 / KV::GI().fBattleTimeScale, [this, o = Ref<Object>(o)] {
    if (o) o->destroy();
    if (m_oLinePos->childCount() == 0 && m_oBRC->m_oBRD->getIsDead()) {
      NC::DC().Post(NC_Msg::BR_Dead4View, Ref<BattleRoleV>(this), m_oBRC->m_oBRD);
    }
  });
}

void BattleRoleV::Show() {
  object()->setActive(true);
  if (m_oNoMoveActionGO) m_oNoMoveActionGO->setActive(true);
}
void BattleRoleV::Hide() {
  object()->setActive(false);
  if (m_oNoMoveActionGO) m_oNoMoveActionGO->setActive(false);
}

void BattleRoleV::HideShowUI() {
  for (const Ref<Object>& o : {m_oDunPai_Clone, m_oSLH_Clone, m_oShowActionGO}) {
    if (o) o->setActive(false);
  }
}

void BattleRoleV::PersonInfoShow4Table() {
  const Ptr<TablePersonInfoPostData> shown = New;
  shown->_data = ManagePerson::GI()->getPDByName(m_oBRC->m_oBRD->name);
  NC::DC().Post(NC_Msg::PersonInfoShow4Table, Ref<BattleRoleV>(this), shown);
}

void BattleRoleV::onClick() {
  if (!m_oBRC) return;
  if (m_oBRC->m_oInitMB->oRecData->is_Replay) F_Rank_Ma::ShowPD_FT_4Battle(m_oBRC->m_oBRD);
  if (PlayerControl* player = PlayerControl::GI().get()) player->SelRoleV(*this);
}

void BattleRoleV::onDestroy() {
  if (m_oBRC) m_oBRC->Destroy();
}
