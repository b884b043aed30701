#pragma once
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"

// One row of a long list: what it shows, under a tag of its own.
struct UIScrollView4TableData : Counted {
  UIScrollView4TableData() = default;
  UIScrollView4TableData(Any data, Text name) : data(std::move(data)), name(std::move(name)) {}
  Any data;
  Text name;
};

// A list of any length with eight rows that are really there: a row that leaves the view at one end
// comes in again at the other one, filled anew. Windows derive from it and fill a row.
class UIScrollView4Table : public NC_Parent {
 public:
  // Shows the data row `idx` of `m_listGO_Data` in a live row.
  virtual void t_UpdateTableLableOne(Object* /*row*/, int /*idx*/) {}

  // Builds the list anew, from its start.
  void resetSV(ScrollView* sv, const List<Ptr<UIScrollView4TableData>>& rows);
  // Fills every live row again.
  void t_UpdateTableLable();

  Ptr<Template> m_oPS_T_OneL;  // a live row
  float m_fSpace = 5;          // between two rows
  List<Any> m_listGO_Data = New;
  // The live rows by the tag with which they began. An object's name is the index that it shows.
  Dic<Text, Ref<Object>> dicTablePS = New;

  void onLateUpdate() override;
  COMPONENT(UIScrollView4Table, m_oPS_T_OneL, m_fSpace)

 private:
  void onMove();
  void place(Object* row, int index);
  Ref<ScrollView> m_oPS_SV;
  Rect row_;                       // the extent of a row, from its place
  float top_ = 0, designed_ = -1;  // upper edge of the view, and its height as the template has it
  float seen_ = 0;                 // the offset for which the rows stand
};
