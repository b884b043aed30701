#pragma once
#include "editor/em_change_data.h"
#include "engine/camera.h"

struct CharacterOne_D;

// The root of the content editor in the scene "Edit". It switches edit mode on, and shows the tools
// to the left of the game and one of the editor's windows to the right.
class EM_UIMa : public Component {
 public:
  enum Side { Left, Right };

  // None outside the scene "Edit".
  static Ref<EM_UIMa> GI() { return m_sEM_UIMa; }
  static inline Ref<EM_UIMa> m_sEM_UIMa;

  void ShowControl();
  // Puts a panel beside the game; with `isMenu` it becomes the panel of that side.
  void ShowGo(Object* go, Side side, bool isMenu);
  // Destroys the panel of a side. On the right `RemoveGo` closes an open table too.
  void CheckGo(Side side);
  void RemoveGo(Side side);
  // Opens a table on the right. When `from` is the panel there, it only hides meanwhile.
  void ShowChangeData(Object* from, const EM_CD_Columns& dic, EM_CD_Callback a,
                      const std::optional<EM_CD_Setting>& set = {});

  // Shows a marker on each empty cell around the player.
  void ShowNewPlace();
  void ClearNewPlaces() { Del(listNewPlace); }
  static void Del(List<Ref<Object>>& list);

  // A cell was tapped: opens its place's window, unless places are being deleted.
  void ShowMapOne(int x, int y);
  // A popup has opened with this node: opens the node editor, unless the game itself asks there.
  void ShowPersonAction(const Ptr<CharacterOne_D>& person, const Ptr<MC_ActionOne_D>& node);

  Ref<Object> m_oParent, m_oMapP;  // of the panels; of the markers
  Ptr<Template> m_oControl, m_oNewPlaceOne, m_oChangeData, m_oMapOne, m_oPersonAction;
  List<Ref<Object>> listNewPlace = New;
  Ref<Object> m_oL_Menu, m_oR_Menu;

  void onCreate() override;
  void onStart() override;
  COMPONENT(EM_UIMa, m_oParent, m_oControl, m_oNewPlaceOne, m_oChangeData, m_oMapOne,
            m_oPersonAction)

 private:
  Object& replaceRight(const Ptr<Template>& window);
};

// The marker of an empty cell: a tap makes a place there.
class EM_NewOnePlace : public TopWinBase {
 public:
  Ref<BtnC> m_oC;
  Vec2 m_oPos;
  void onCreate() override;
  COMPONENT_OF(EM_NewOnePlace, TopWinBase, m_oPos)
};

// Steers the editor's camera: the wheel zooms, a drag with the middle button pans.
class EM_Cam : public Component {
 public:
  Ref<Camera> cam;
  float add = 0.2f;  // one step of the zoom
  float move_speed = 0.08f;
  bool isCanMove = true;

  void onStart() override;
  void onUpdate() override;
  void onQuit() override;
  COMPONENT(EM_Cam, add, move_speed, isCanMove)
};
