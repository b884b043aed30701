#pragma once
#include "battle/battle_role_v4wh.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/fighter_view.h"
#include "engine/controls.h"
#include "engine/template.h"

class BattleAtkLabel;
class BattleRoleC;
struct BRV_AtkLableData;
class ZhenQiDun;

// The panel of one fighter on the screen: name, bars, what he is about to do, his states, and
// everything that flies from him or hits him. It only shows what others tell it. A tap chooses the
// fighter as a target.
class BattleRoleV : public Component, public FighterView {
 public:
  using Callback = std::function<void()>;

  // Set in the template.
  Ref<ProgressBar> m_oActionSlider, m_oHP_Slider, m_oMP_Slider;
  Ref<Object> m_oLinePos;  // where targeting lines begin
  Ref<Label> m_oHP, m_oL_HP, m_oNameLabel, m_oL_Action;
  Ref<Label> m_oNG_V, m_oL_Fix_MP;     // health and qi regained
  Ref<Label> m_oTimeL;                 // seconds left for a choice
  Ref<Label> m_oSkillL;                // what he is doing right now
  Ref<Sprite> m_oTouXiangS, m_oCardS;  // his seal and the card behind everything
  Ref<BattleRoleV4WH> m_oWH;
  Ptr<Template> m_oBuffL, m_oLine, m_oLeftSwordGO, m_oRightSwordGO, m_oSwordMoveGO, m_oMoFaShow;
  Ptr<Template> m_oShengLueHaoGo, m_oDunPaiGo, m_oZhenQiDunGo;
  Ptr<Template> m_oSparksGO;  // fly where a blade hits

  Ref<BattleRoleC> m_oBRC;

  // Made by the battle, before anything is shown.
  void setUp();
  void setBRC(BattleRoleC* c) override;
  // Lays the panel out for its side.
  void setRoleIdx(int idx, bool isLeft, const Text& name);
  const Ref<BattleRoleC>& getC() const { return m_oBRC; }
  const Text& getName() const;
  const Ref<Label>& getUILable() const { return m_oNameLabel; }
  const Ref<BattleRoleV4WH>& getWH() const { return m_oWH; }
  void SetNameVisible(bool b);

  void updateHP(int v, int maxHP) override;
  void updateMP(int v, int max) override;
  void updateActionV(float f) override;
  void updateNewAction() override;
  void showNG_Lable(int addHP) override;
  void showNG_MPLable(int v) override;
  void addBuff(const Text& name) override;
  void removeBuff(const Text& name) override;
  // A golden rim marks the panel of the one who acts, and of each one who can be chosen.
  void setActing(bool on);
  void setTarget(bool on);

  void ShowTimeL(int t) override;
  void DoAction() override;
  void HideTime();
  // A few words in place of the name.
  void Tips4NameL(const Text& s) override;
  void ShowSpeakTextL(const Text& s);
  void RemoveSpeakTextL();
  // He steps in for the fighter of panel `v`.
  void ShowProtect(BattleRoleV& v);
  void RemoveProtect();
  // His inner powers take so much of a hit; the shield that is shown bursts when it lands.
  Ref<ZhenQiDun> ShowZhenQiDun(int num);
  void createPosLine(BattleRoleV& target, const Colour& col);
  void Show() override;
  void Hide() override;
  void HideShowUI();
  void PersonInfoShow4Table();

  // Sends a blade or spell to `target`; `endCB` runs on arrival. Without `isMove` it only stands
  // ready beside him.
  void NewStartAtkAction(BattleRoleV* target, Callback endCB, bool isMofaAtk, bool isMove);
  void RemoveShowAction() override;
  // He is hit: the slash, then the numbers.
  void NewAtkedAction(int body, int mofa, int addMP, BattleRoleV& attacker);
  // The numbers float up, and the bars follow.
  void NewAtkedShowLable(int body, int mofa, int addMP, BattleRoleV& attacker, bool isMainAtk);
  void ResetAbortL() { m_oAbsorbL = nullptr; }

  // Another way to show hits: one label for each attacker, which also names what he did. On a
  // hidden panel they gather under the attacker's place `idx` until somebody has them shown.
  void atkedAction(int body, int mofa, int addMP, BattleRoleV& attacker);
  void waitAtkedAction(int idx);  // shows them half a second later
  void StartAtkedActionShow(int idx);
  // The heavier hit first.
  static bool SortBRV_LD4Sum(const Ptr<BRV_AtkLableData>& a, const Ptr<BRV_AtkLableData>& b);

  // The texts of changed values, in their colours.
  static Text getBodyS(int v);
  static Text getMofaS(int v);
  static Text getAddMpS(int v);

  Object* slot() const { return object()->parent(); }
  Vec2 slotPlace() const { return slot()->position(); }
  Vec2 sealPlace() const { return slotPlace() + m_oTouXiangS->object()->position(); }
  bool isLeft() const;
  // The colour of his slot, in which his name and the labels of his hits end.
  Colour roleColour() const;

  void standReady(bool isMagic) override { NewStartAtkAction(nullptr, nullptr, isMagic, false); }
  void placeAt(Vec2 place) override;
  void showHit(BattleRoleC& attacker, const HitShown& hit) override;

  void onClick() override;
  void onDestroy() override;
  COMPONENT(BattleRoleV, m_oActionSlider, m_oHP_Slider, m_oMP_Slider, m_oLinePos, m_oHP, m_oL_HP,
            m_oNameLabel, m_oL_Action, m_oNG_V, m_oL_Fix_MP, m_oTimeL, m_oSkillL, m_oTouXiangS,
            m_oCardS, m_oWH, m_oBuffL, m_oLine, m_oLeftSwordGO, m_oRightSwordGO, m_oSwordMoveGO,
            m_oMoFaShow, m_oShengLueHaoGo, m_oDunPaiGo, m_oZhenQiDunGo, m_oSparksGO,
            m_vAtkedLeftPos, m_vAtkedRightPos)

 private:
  void updateBuff();
  void showRim();
  void countDown();
  void showRegained(Label& label, int v);
  void atkedActionShow(int idx);
  Object* effect(const Ptr<Template>& from);
  // Makes a blow felt: the harder it was for him, the more.
  void feel(int damage, BattleAtkLabel& numbers, bool fromLeft);

  // Where a blow from the left or right side lands, seen from the slot.
  Vec2 m_vAtkedLeftPos{20, 55}, m_vAtkedRightPos{200, 55};
  Vec2 m_oTimeInitPos;
  Ref<BattleAtkLabel> m_oAbsorbL;  // collects what he gains
  Ref<Object> m_oShowActionGO, m_oSLH_Clone, m_oDunPai_Clone, m_oNoMoveActionGO;
  Ref<Object> m_oFallen;  // marks who can't fight any more
  bool isActing_ = false, isTarget_ = false;
  Dic<int, List<Ptr<BRV_AtkLableData>>> m_dicAtkData = New;  // hits not shown yet
  Dic<Text, Ref<Label>> m_dicBuffL = New;
  List<Text> m_listBuffS = New;
};
