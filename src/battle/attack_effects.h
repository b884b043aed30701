#pragma once
#include "battle/rules/br_base_action.h"
#include "engine/controls.h"
#include "engine/template.h"

// What flies, strikes and bursts in a fight. Each effect is made from a template, tells its end to
// whoever waits for it, and is gone.

// A straight blade that points to the right, with a glow along it; or the claws of a beast.
class BladeShape : public Widget {
 public:
  bool isClaws = false;
  void draw(Canvas& canvas, float alpha) override;
  COMPONENT(BladeShape, width, height, pivot, depth, colour, alpha)
};

// The arc that a blade leaves, drawn from 0 to 1 and thinning out.
class SlashShape : public Widget {
 public:
  float value = 0;
  void draw(Canvas& canvas, float alpha) override;
  COMPONENT(SlashShape, width, height, pivot, depth, colour, alpha, value)
};

// The flying sword. Without a goal it stands ready beside the fighter whose turn it is.
class SwordMoveAni : public Component {
 public:
  std::function<void()> m_oShowEndCB;
  void setShowEndCB(std::function<void()> end) { m_oShowEndCB = std::move(end); }
  // Gathers itself for a moment, then flies there.
  void moveToPos(Vec2 pos, float time);
  void SetTweenScale(Vec2 from, Vec2 to, float t);
  COMPONENT(SwordMoveAni)

 private:
  void showEnd();
};

// The slash on who is hit, from the left or the right.
class SwordAtkAni : public Component {
 public:
  std::function<void()> m_oShowEndCB;
  void setShowEndCB(std::function<void()> end) { m_oShowEndCB = std::move(end); }
  void onCreate() override;
  COMPONENT(SwordAtkAni)

 protected:
  virtual float seconds() const;
  virtual void showEnd();
  // Draws the slash from its beginning.
  void end();
};
class RightSwordAtkAni : public SwordAtkAni {
 public:
  bool isRTest = false;  // for looking at it: it repeats every second and stays
  void onCreate() override;
  COMPONENT_OF(RightSwordAtkAni, SwordAtkAni, isRTest)

 protected:
  void showEnd() override;
  float seconds() const override { return 0.4f; }
};

// How the spells of one element look.
struct MoFaData {
  Colour m_oCol;
  Text m_sFileName;
};

// A spell: its element gathers beside the caster, flies as a ball, and bursts on the target.
class MoFaShow : public Component {
 public:
  Ref<Label> m_oElementL;
  Ref<Sprite> m_oGlowS;
  Ptr<Template> m_oMoFaQiu, m_oMoFaBaoZa;
  std::function<void()> m_oShowCB;

  void setShowEndCB(std::function<void()> end) { m_oShowCB = std::move(end); }
  void setMoveToPos(Vec2 place) { m_vMoveToPos = place; }
  void init(const BR_BaseAction& action);
  void StartShow();
  static const Dic<Text, MoFaData>& looks();
  // The look of an element; a mixed one shows what it has most of.
  static const MoFaData& lookOf(BR_WXType element);
  COMPONENT(MoFaShow, m_oElementL, m_oGlowS, m_oMoFaQiu, m_oMoFaBaoZa)

 private:
  void sub();
  void showDaiJiEnd();
  void showBaoZha();
  void end();
  Object* part(const Ptr<Template>& from, Vec2 place);
  Vec2 m_vMoveToPos;
  float fixRate = 0.8f;
  Colour colour_;
  Ref<Object> m_oMoFaQiuClone, m_oMoFaBaoZaClone;
};

// The qi that takes part of a hit: a shield with the amount, until the hit lands.
class ZhenQiDun : public Component {
 public:
  Ref<Sprite> m_oBaoS, m_oDunS;
  Ref<Label> m_oNumL;
  void SetNum(int num, bool isLeft);
  void Bao();
  COMPONENT(ZhenQiDun, m_oBaoS, m_oDunS, m_oNumL)
};
