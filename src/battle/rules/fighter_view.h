#pragma once
#include "base/text.h"
#include "base/vec2.h"

class BattleRoleC;

// What a hit did: damage is negative, healing positive.
struct HitShown {
  int body, mofa, addMP;
  float rate;
  int absorbedBody, absorbedMofa, shieldBody, shieldMofa, drainedHP, drainedMP, times;
};

// What the rules tell the panel of a fighter.
class FighterView {
 public:
  virtual void setBRC(BattleRoleC* c) = 0;
  virtual void updateHP(int v, int maxHP) = 0;
  virtual void updateMP(int v, int max) = 0;
  virtual void updateActionV(float f) = 0;
  virtual void updateNewAction() = 0;
  virtual void showNG_Lable(int addHP) = 0;
  virtual void showNG_MPLable(int v) = 0;
  virtual void addBuff(const Text& name) = 0;
  virtual void removeBuff(const Text& name) = 0;
  virtual void ShowTimeL(int t) = 0;
  virtual void DoAction() = 0;
  virtual void Tips4NameL(const Text& s) = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual void RemoveShowAction() = 0;
  virtual void standReady(bool isMagic) = 0;
  virtual void placeAt(Vec2 place) = 0;
  virtual void showHit(BattleRoleC& attacker, const HitShown& hit) = 0;

 protected:
  ~FighterView() = default;
};
