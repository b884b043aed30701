#pragma once
#include "editor/rules/map_edits.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// What a column takes: any text, nothing, whole numbers.
ENUM(EM_CD_ShowOneType, Defalut, NoEdit, Int)

// The edit rule of a column.
struct EM_CD_SLO_Setting {
  EM_CD_ShowOneType m_oType = EM_CD_ShowOneType::Defalut;
  Text init_v;  // what an empty cell begins with
};

// One column of a table.
struct EM_CD_ShowLineOne {
  int width = 200;
  List<Text> list;  // its values, one for each row
  EM_CD_SLO_Setting m_oSetting;
};
using EM_CD_Columns = Dic<Text, EM_CD_ShowLineOne>;
using EM_CD_Callback = std::function<void(const TextColumns&)>;

// A further button on each row. `cb` gets that row as a table of its own.
struct EM_CD_AddList {
  Text name;
  EM_CD_Callback cb;
};

// What a table's window offers.
struct EM_CD_Setting {
  Text limitN = "";        // the filter's first text
  bool isOnlySel = false;  // rows have a button that picks them
  bool isShowDel = true, isShowMove = true, isShowSave = true, isShowAdd = true;
  std::function<void(const List<Text>&)> selA;  // gets the picked row
  std::vector<EM_CD_AddList> addList;
};

// Shows the text of an input field in a second label, which can wrap. While somebody types, the
// field's own label shows, with its caret.
class EM_UIInput : public Component {
 public:
  // Sets the field's text from code.
  void setValue(const Text& text);
  // Copies the field's text into the second label.
  void Change();

  Ref<Label> o_input, s_input;
  void onCreate() override;
  void onUpdate() override;
  COMPONENT(EM_UIInput, s_input)
};

// One row of a table.
class EM_CD_One : public TopWinBase {
 public:
  // Makes a cell for each column, and the buttons that the settings ask for.
  void SetD(const List<Text>& listS, const EM_CD_Columns& columns, std::function<void()> cb,
            const EM_CD_Setting& setting);
  // The present texts of the cells.
  List<Text> getV() const;
  // The height of the tallest cell.
  float getH() const;
  // Makes each cell as high as its text.
  void Flush();
  void ChangeKey();

  Ptr<Template> m_oKey;
  Ref<Object> m_oBtnP;
  Ref<BtnC> m_oDel, m_oUp, m_oDown, m_oSel;
  std::function<void()> m_ChangeCB;
  List<Text> m_oList;  // the texts with which it was made
  List<Ref<TextInput>> listD = New;
  COMPONENT_OF(EM_CD_One, TopWinBase, m_oKey, m_oBtnP, m_oDel, m_oUp, m_oDown, m_oSel)

 private:
  void addCell(const Text& text, const EM_CD_ShowLineOne& column, float left);
  void addButtons(const EM_CD_Setting& setting);
};

// The window that edits a table of texts. `EM_UIMa::ShowChangeData` opens it.
class EM_ChangeData : public TopWinBase {
 public:
  NEWEST(EM_ChangeData, m_sEM_ChangeData)

  // `a` gets the table when it is saved. Without settings there is no filter.
  void SetD(const EM_CD_Columns& dic, EM_CD_Callback a, const std::optional<EM_CD_Setting>& set);
  // Hands the rows over and closes; a table with an empty cell stays open.
  void Save();
  void Add();
  // Shows those rows of the table as it was opened whose first cell holds the filter's text.
  void ChangeLimit();

  // What the buttons of a row do.
  void Del(EM_CD_One& one);
  void Move(EM_CD_One& one, bool isUp);
  void ClickOne(EM_CD_One& one, const Text& cb_name);
  void Sel(const List<Text>& list);

  // Makes the header and the rows anew.
  void Flush();
  // Lays the rows out: in a moment, or now.
  void FlushPos();
  void DelayFlush();

  static void Print(const TextColumns& dic);
  static int getDicListNum(const TextColumns& dic);
  static Dic<Text, Text> getDicListOne(const TextColumns& dic, int idx);

  Ptr<Template> m_oKeyL, m_oOne;
  Ref<Object> m_oHeader;
  Ref<ScrollView> m_oRows;
  Ref<BtnC> m_oSave, m_oAdd;
  Ref<TextInput> m_oLimitInput;
  float firstRowY = 0;
  EM_CD_Setting m_oSetting;
  EM_CD_Callback m_oCB;
  EM_CD_Columns m_oDic, m_oDicBack;  // what the filter lets through; the whole table
  List<Ref<EM_CD_One>> List_EMC = New;
  COMPONENT_OF(EM_ChangeData, TopWinBase, m_oKeyL, m_oOne, m_oHeader, m_oRows, m_oSave, m_oAdd,
               m_oLimitInput, firstRowY)

 private:
  void addRow(const List<Text>& texts);
  // The texts of these rows; none, with a toast, when a cell is empty.
  TextColumns collect(const List<Ref<EM_CD_One>>& rows) const;
};
