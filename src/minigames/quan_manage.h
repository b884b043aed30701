#pragma once
#include "engine/template.h"
#include "engine/widget.h"

class QuanAni;
class QuanBGAni;

// A small test of reflexes: a ring closes in on a circle, and a tap counts while they meet. It
// tells its result once and is gone.
class QuanClick : public Component {
 public:
  bool isCanClick = false;  // a tap counts now
  bool isClicked = false;   // it was hit
  Ref<QuanAni> m_oAni;
  Ref<QuanBGAni> m_oBG;
  std::function<void(bool)> m_oResult;
  int m_uIdx = -1;

  void onClick() override;
  void End();
  COMPONENT(QuanClick, m_oAni, m_oBG)
};

// A circle's line.
class RingShape : public Widget {
 public:
  float line = 8;
  void draw(Canvas& canvas, float alpha) override;
  COMPONENT(RingShape, width, height, pivot, depth, colour, alpha, line)
};

// The circle in the middle. When it closes, the test is over.
class QuanBGAni : public Component {
 public:
  float startTimeScale = 0.5f;  // part of its closing after which no tap counts any more
  void startAni();
  COMPONENT(QuanBGAni, startTimeScale)

 private:
  bool isStart = false;
};

// The ring that closes in.
class QuanAni : public Component {
 public:
  float startTimeScale = 0.83f;  // part of its way after which a tap counts
  float initScale = 1;
  void startAni();
  void hit();
  void onCreate() override { startAni(); }
  COMPONENT(QuanAni, startTimeScale)

 private:
  void end();
};

// Makes rings: one for the critical strike of a battle, and one for each ore that is mined.
class QuanManage : public Component {
 public:
  Ptr<Template> m_oQGo;
  bool m_bIsCreate = false;  // the battle's ring is there, or about to come

  static const Ref<QuanManage>& GI() { return m_sQuanManage; }
  // After half a second, a ring for the player's strike; its result goes to the battle.
  void createQuan();
  // Takes the battle's ring away without a result.
  void clear();
  // A ring on an ore.
  void createQuan4Kuang(Object* ore, std::function<void(bool)> result);
  void onCreate() override { m_sQuanManage = this; }
  COMPONENT(QuanManage, m_oQGo)

 private:
  static Ref<QuanManage> m_sQuanManage;
  Object* make(Object* parent, Vec2 place, std::function<void(bool)> result);
};
