#pragma once
#include "engine/controls.h"
#include "interact/character_manage.h"
#include "world/rules/explore_pos.h"

struct WS_ZZ_TuRangRC;

// The button of somebody, or something, at the player's place. A tap opens the popup in which the
// player deals with him, or what the entry's tag names.
class NPCButton : public Component {
 public:
  void setD(const Ptr<ExplorePosC_One_D>& d);
  Text getL_Name() const { return m_oLabel->text(); }
  // Rises to its place, after a moment.
  void appear(Vec2 place, float after);
  // Opens what the tag names; false when it names nothing.
  bool TagLogic();
  // Grows and shrinks until it is tapped.
  void ShowScaleAni();
  void HideScaleAni();
  // Stops an automatic walk when the player taps a person.
  void onPress(bool down) override;
  void onClick() override;

  Ref<Label> m_oLabel;
  Ref<Sprite> m_oSp;
  Ptr<ExplorePosC_One_D> m_oData;
  COMPONENT(NPCButton, m_oLabel, m_oSp)

 private:
  void WS_ZZ_TuRang(const Ptr<WS_ZZ_TuRangRC>& reply);
  void openPopup(CW_TypeEnum type, const Any& data, bool isHjCheck);
  // True for the button of the place itself.
  bool isLookAround() const { return m_oData->name == "查看四周"; }
};

// The panel of those buttons.
class NPC_Win : public Component {
 public:
  NEWEST(NPC_Win, m_sNPC_Win)
  void SetEnable(bool b) { object()->setActive(b); }
  // Brings the player's place back to the middle of the map.
  void BackMap();
  // The label shown when no person is at the place.
  void SetEmpty(bool b) { m_oEmptyL->object()->setActive(b); }

  Ref<Label> m_oEmptyL;
  COMPONENT(NPC_Win, m_oEmptyL)
};
