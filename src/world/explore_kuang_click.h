#pragma once
#include "core/lifetimes.h"
#include "engine/controls.h"
#include "world/rules/path_find.h"
#include "world/rules/place.h"

// One place on the map. A tap goes there: one step along a line, or a walk over several.
class ExploreKuangClick : public Component {
 public:
  void setPos(int x, int y) { m_uPosX = x, m_uPosY = y; }
  Vec2 getPos() const { return {float(m_uPosX), float(m_uPosY)}; }
  // Attaches the place and shows its name.
  void setD(const Ptr<ExploreOne_D>& d);
  const Ptr<ExploreOne_D>& getD() const { return m_oData; }
  const Text& getL() const { return m_sName; }
  Sprite* getSp();

  // How many persons are there, and how many of them can't be seen yet. 0 shows no number.
  void SetNumL(int n);
  void SetHideNumL(int n);
  void SetNumL_Color(const Colour& c);
  int getNum() const { return num; }
  int getHideNum() const { return m_oHideNum; }
  void SetIcon(const Text& s);
  // Shows the name, the holder and the counts as another cell does.
  void copyLabels(const ExploreKuangClick& from);
  bool isCityPosS() const { return m_uPosX % 2 == 0 && m_uPosY % 2 == 0; }

  // Lights it up as the player's place, or as any other.
  void setSel();
  void setUnSel();
  // Stops or starts a walk over several places; while one runs, taps do nothing.
  static void SetAni(bool b) { isMoveAni = b; }

  void onClick() override;

  int m_uPosX = 0, m_uPosY = 0;
  Ref<Label> m_oLabel, m_uNumL, m_oEndL, m_oHideL;
  Ref<Sprite> m_oIcon, m_oSp;
  Ptr<ExploreOne_D> m_oData;
  Text m_sName;
  List<Ptr<PathFind::Node>> list_N = New;  // the steps still to walk
  int num = 0, m_oHideNum = 0;
  COMPONENT(ExploreKuangClick, m_oLabel, m_uNumL, m_oEndL, m_oHideL, m_oIcon, m_oSp)

 private:
  // Begins to walk when the cell is more than a step away; false when it isn't.
  bool walkThere();
  // Chosen in the map window; a step in progress finishes first.
  void goWhenStill();
  bool nextStep(float delay);
  void DoListPos();
  void showNum();
  static inline bool isMoveAni = false;
  ENDS_WITH(Game, isMoveAni);
  bool here_ = false;
};
