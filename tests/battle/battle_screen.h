#pragma once
#include "battle/action_btn.h"
#include "battle/arena.h"
#include "battle/battle_role_v.h"
#include "battle/player_control.h"
#include "engine/draw/canvas.h"
#include "engine/screen.h"
#include "engine/template.h"

// The battle screen, stepped by hand. With SHOTS=folder it leaves a picture every half second.
class BattleScreen : public Arena {
 protected:
  void SetUp() override {
    Arena::SetUp();
    Scene::GI().clear();
    screen::setPixels(720, 1280);
    mb_ = &spawn("battle/battle")->need<ManagerBattle>();
    player_ = PlayerControl::GI().get();
    step(0.1f);
  }
  void step(float seconds) {
    for (int i = int(seconds * 60 + 0.5f); i > 0; --i) {
      Scene::GI().step(1.f / 60);
      if (const char* folder = std::getenv("SHOTS"); folder && ++frame_ % 30 == 0) shoot(folder);
    }
  }
  void shoot(const std::string& folder) {
    static std::unique_ptr<Canvas> canvas = Canvas::inMemory(720, 1280);
    canvas->begin();
    drawScene(*canvas, Scene::GI().root());
    canvas->end();
    char name[32];
    std::snprintf(name, sizeof name, "/%04ld.png", frame_);
    canvas->savePng(folder + name);
  }
  void tap(Object* o, Vec2 by = {}) {
    while (touch::isTooSoon(o->worldPosition() + by)) step(1.f / 60);
    touch::down(o->worldPosition() + by);
    Scene::GI().step(1.f / 60);
    touch::up(o->worldPosition() + by);
    Scene::GI().step(1.f / 60);
  }
  // Waits for the player's turn; false when the fight is over.
  bool turn() {
    for (int i = 0; i < 3000 && !player_->isShowEnd; ++i) {
      if (!player_->dicBtns.empty()) return true;
      step(1.f / 60);
    }
    return false;
  }
  // Attacks the first living enemy in the way a player does.
  void attack(const Text& art) {
    step(0.5f);
    tap(player_->dicBtns[art]->object());
    for (const Ptr<BattleRoleC>& c : mb_->getRoles(false, player_->m_sBattleName, true)) {
      step(0.5f);
      return tap(c->m_oBRV->object(), {106, 0});
    }
  }
  void watch(std::vector<Ptr<BattleRoleData>> left, std::vector<Ptr<BattleRoleData>> right) {
    Ptr<MB_RecData> rec = record(left, right);
    rec->bIsBattleHaveView = rec->isOnlyShow = true;
    begin(rec);
    player_->init();
    mb_->showFight(true);
  }

  void battleState(const Text& who, const Text& buff) {
    mb_->getFirstIA()->getBR(who)->addBuff(buff, 0);
  }

  PlayerControl* player_ = nullptr;
  long frame_ = 0;
};
