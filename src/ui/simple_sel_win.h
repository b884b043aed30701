#pragma once
#include "engine/controls.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

class TF_ChangeOne;

// Describes a selection list: its content and callbacks. Every member is optional.
struct SimpleSelWinD : Record {
  Text title;
  Text m_oLeftL;
  List<Text> colName = New;  // headings of the two columns
  // The rows: the name, and what stands beside it. A name may be the JSON of a SimpleSelWinD_ColD.
  List<List<Text>> sel_listD = New;
  Text ClickText;               // heading over the rows' buttons
  Text rightTopText;            // the action at the upper right
  Text popText;                 // what the filter shows first
  List<Text> m_oPopList = New;  // the filter's choices

  FIELDS(SimpleSelWinD, title, m_oLeftL, colName, sel_listD, ClickText, rightTopText, popText,
         m_oPopList)
  List<Any> list_go = New;  // something for each row, to be read back from it
  std::function<void(const Text&, Label*)> ColCB;             // a name was tapped
  std::function<void(const Text&)> popCB;                     // the filter changed
  std::function<void(const Text&)> ClickCB;                   // a row's button was pressed
  std::function<void(TF_ChangeOne*)> ColCB4_Go, ClickCB4_Go;  // the same, each after the other
  std::function<void(Label*)> rightTopTextCB;
  std::function<void()> m_oWinRemoveCB;            // the list has closed
  std::function<void(TF_ChangeOne*)> m_oSecondCB;  // the text beside a name was tapped
};

// A name in a colour of its own.
struct SimpleSelWinD_ColD : Record {
  Text name, show_color;
  FIELDS(SimpleSelWinD_ColD, name, show_color)
};

// A list to choose from. Several may be open, each over the one that it came from.
class SimpleSelWin : public TopWinBase {
 public:
  // The one opened last, also when it has closed; the newest that is open; all, oldest first.
  NEWEST(SimpleSelWin, m_sSimpleSelWin)
  static Ref<SimpleSelWin> getTop();
  static const List<Ref<SimpleSelWin>>& getAll() { return listSelWin; }
  static void removeAll();

  // Fills the window. Its opener calls it once.
  void init4D(const Ptr<SimpleSelWinD>& d);
  // Shows other rows; `isRe` scrolls back to the first.
  void FlushList(const List<List<Text>>& rows, std::function<void(const Text&, Label*)> cb,
                 bool isRe);
  void RemoveOne(Object* row);
  void Remove() override;
  List<Ref<Object>> getList() const { return listGo.copy(); }
  const Ptr<SimpleSelWinD>& getD() const { return m_oWinD; }
  void setLeftL(const Text& s);
  void FlushLeftL(const Text& s) { setLeftL(s); }

  // Called by the rows.
  void Change(const Text& name, TF_ChangeOne* one);
  void CB_N(TF_ChangeOne* one);
  void SecondCB(TF_ChangeOne* one);
  void RightTopCB();
  void PopChange();

  Ref<Label> m_oTitle, m_oCol1, m_oCol2, m_oClickL, m_oRightTopL, m_oLeftTopL;
  Ref<ScrollView> m_oSV;
  Ref<DropDown> m_oPop;
  Ref<Object> m_oRows;      // the rows' parent
  Ref<Object> m_oHeadings;  // of the columns
  Ref<Object> m_oEmpty;     // shown while there is no row
  Ptr<Template> m_oOne;
  Ptr<SimpleSelWinD> m_oWinD;
  List<Ref<Object>> listGo = New;
  static inline List<Ref<SimpleSelWin>> listSelWin = New;
  COMPONENT_OF(SimpleSelWin, TopWinBase, m_oTitle, m_oCol1, m_oCol2, m_oClickL, m_oRightTopL,
               m_oLeftTopL, m_oSV, m_oPop, m_oRows, m_oHeadings, m_oEmpty, m_oOne)

 private:
  bool hasTopLine_ = false;
};

// One row of a selection list: a numbered name, a text beside it and a button.
class TF_ChangeOne : public Component {
 public:
  void init(const Text& name, const Text& number, const Text& second,
            std::function<void(const Text&, Label*)> cb, SimpleSelWin* window, const Any& go);
  void CB_N();
  void SecondCB();
  void Change();

  Label* getNameL() const { return m_oName.get(); }
  const Text& getIdx() const { return idx; }
  const Any& getGo() const { return m_oGo; }
  const Text& getN() const { return n; }
  void setNameL(const Text& text, const Text& name);
  void setSpaceY(int space) { m_oLvExp->lineSpacing = float(space); }
  void setShowCol(const Colour& c) { m_oLvExp->setColour(c); }
  void setShow1(const Text& text) { m_oLvExp->setText(text); }

  Ref<Label> m_oName, m_oLvExp;
  Ref<BtnC> m_oChange;
  std::function<void(const Text&, Label*)> nameCB;
  Text n, idx;
  Ref<SimpleSelWin> m_oSel;
  Any m_oGo;
  COMPONENT(TF_ChangeOne, m_oName, m_oLvExp, m_oChange)
};
