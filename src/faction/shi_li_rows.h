#pragma once
// The rows and buttons of the faction window.
#include "engine/widget.h"

struct CharacterOne_D;

// A city of the faction.
class ShiLiCityOne : public Component {
 public:
  // Its name, its income in silver, who is there, and the strength of its array.
  void SetD(const Text& n, const Text& m, const Text& p, const Text& z);
  Ref<Sprite> m_oSeal;
  Ref<Label> m_oNameL, m_oMoneyL, m_oPersonL, m_oArrayL;
  COMPONENT(ShiLiCityOne, m_oSeal, m_oNameL, m_oMoneyL, m_oPersonL, m_oArrayL)
};

// A member of the faction.
class ShiLiPersonOneP : public Component {
 public:
  // His name, his realms, and the cell where he is posted.
  void SetD(const Text& n, const Text& x, const Text& i);
  Ref<Sprite> m_oSeal;
  Ref<Label> m_oNameL, m_oRealmL, m_oPlaceL, m_oPosL;
  COMPONENT(ShiLiPersonOneP, m_oSeal, m_oNameL, m_oRealmL, m_oPlaceL, m_oPosL)
};

// Opens the popup of its row's member.
class ShiLiOnePD_Click : public Component {
 public:
  // `pre` when there is one. In the other world, somebody who joined in the territory gets a record
  // made from the saved game; otherwise none.
  static Ptr<CharacterOne_D> getCOD4ShiJoin(const Text& name, const Ptr<CharacterOne_D>& pre);
  void onClick() override;
  COMPONENT(ShiLiOnePD_Click)
};

// Sends its row's member to the city of the dispatch page.
class ShiLiPersonPaiQianOneP : public Component {
 public:
  void onClick() override;
  COMPONENT(ShiLiPersonPaiQianOneP)
};

// Switches between the page of cities and that of members.
class ShiLiChangeMode : public Component {
 public:
  void UpdataName();
  bool isCity = true;
  void onCreate() override { UpdataName(); }
  void onClick() override;
  COMPONENT(ShiLiChangeMode)
};

// Opens the list of what the cities of the online world yield.
class ShiLi_Res_C : public Component {
 public:
  void onClick() override;
  COMPONENT(ShiLi_Res_C)
};

class ShiLiClose : public Component {
 public:
  void onClick() override;
  COMPONENT(ShiLiClose)
};
