#pragma once
#include "engine/controls.h"
#include "interact/rules/mc_action.h"

class CharacterWin;
struct FB_CostN;
struct WS_FreeFB_RunOneC;
struct WS_FreeFB_RunOneRC;
struct WS_TB_Info;

// A button of the interaction popup: what can be done, and what it costs.
class ActionBtnClick : public Component {
 public:
  // Fills it. `to` is the step behind it, none when there is none.
  void show(const Text& caption, const Ptr<MC_ActionOne_D>& to);
  // Works out the price anew.
  void refresh();
  void setIdx(int i) { m_uIdx = i; }
  void setZX_S(const Text& s) { zx_s = s; }
  Label* getL() const;
  void SetLabelCol(const Colour& c) { getL()->setColour(c); }
  void setSize(float width, float height);
  // Sends the press to whom it concerns: the feature that asks a question, the game server, or the
  // popup itself.
  void onClick() override;

  // Asks it to run the step behind the button; with `isLY` jade pays for it. What can be given
  // several times is asked for as often as the player wants.
  void RunOne(bool isLY);
  // Asks what the step's task costs now, or gives the task up.
  void WS_FreeFB_GetCostN();
  void WS_FreeFB_FangQi();
  // The player's crafted pieces of that name, by their keys in the bag.
  static List<Text> piecesNamed(const Text& name);

  int m_uIdx = 0;
  Text zx_s;  // the stance action of such a button
  Ref<Label> m_oCostL;
  COMPONENT(ActionBtnClick, m_oCostL)

 private:
  void layOut();
  // Runs the step on this device, and shows what came of it.
  // `isConfirmed`: the server has run it already.
  void runHere(bool isConfirmed = false);
  // The button's popup; null once it is closing.
  CharacterWin* openPopup() const;
  // The step behind the button; none when there is none.
  Ptr<MC_ActionOne_D> nextStep() const;
  void post(const Ptr<WS_FreeFB_RunOneC>& ask);
  void succeeded(const WS_FreeFB_RunOneRC& reply);
  void ShowTB(const WS_TB_Info& tb);
  void ShowZB_N_GiveWin(const List<Text>& list, const Text& s);
  void ChooseZB_N_Give(const Text& key);
  void costKnown(const FB_CostN& cost);
  // Shows on a button that hands goods in which ones the server has drawn.
  void askWhatIsWanted(const Text& caption, const Ptr<MC_ActionOne_D>& to);

  Ptr<WS_FreeFB_RunOneC> m_oPreC;  // the last request that a crafted piece may complete
};
