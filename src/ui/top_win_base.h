#pragma once
#include "base/page.h"
#include "core/nc.h"
#include "engine/controls.h"
#include "ui/scene_tools.h"

// The base of most windows: while it is open it hides the window that it was opened from, and
// shows it again when it closes.
class TopWinBase : public Component {
 public:
  // Closes the window with its sound. A second call does nothing.
  virtual void Remove();
  // What the close button does; a window of several pages can lead back in it first.
  virtual void Back() { Remove(); }
  void Show() { object()->setActive(true); }
  void Hide() { object()->setActive(false); }
  Object* getFrom() const { return m_oFromGo.get(); }
  void setFrom(Object* from) { m_oFromGo = from; }

  Ref<Object> m_oFromGo;
  Ref<Object> m_oClose, m_oBack;      // the close button, by either name
  std::function<void()> m_oRemoveCB;  // runs after it has closed
  Vec2 StartPos;                      // where it stood when it started

  void onCreate() override;
  void onStart() override;
  COMPONENT(TopWinBase, m_oFromGo, m_oClose, m_oBack)
};

// A window with a title and pages of rows.
class TopWinTitleWin : public TopWinBase {
 public:
  // The open one of those that register themselves.
  static inline Ref<TopWinTitleWin> m_oGI_GO;
  void init4Base() { m_oGI_GO = this; }
  // Takes the rows away, before a page is filled.
  void ClearSV();
  void FlushPage();
  // Shows whether a press on the buttons with that caption can only be refused.
  void fadeButton(const Text& caption, bool on);
  // Replaces the rows by one copy of `m_oOne` for each item, labels the page and scrolls to its
  // top. `fill(Row&, item)` makes one row show its item.
  template <class Row, class Items, class Fill>
  void showPage(int page, const Items& items, Fill fill) {
    ClearSV();
    m_uPageNow = page;
    FlushPage();
    const G_Fun::RowPlaces places{firstRow, pitch, columns, column};
    for (const auto& item : items) {
      fill(G_Fun::addRow(listP, m_oOne, m_oSV, places).need<Row>(), item);
    }
    if (auto* view = m_oSV->above<ScrollView>()) view->resetPosition();
  }

  Ref<Label> m_oTitleL, m_oRightTopL, m_oRightDownL, m_oPageL;
  Ref<Object> m_oSV;  // the rows' parent
  Ptr<Template> m_oOne;
  List<Ref<Object>> listP = New;
  int m_uPageNow = 0;
  Vec2 firstRow;     // where the first row lies in `m_oSV`
  float pitch = 97;  // from one row to the next
  int columns = 1;
  float column = 0;  // from one column to the next
  COMPONENT_OF(TopWinTitleWin, TopWinBase, m_oTitleL, m_oRightTopL, m_oRightDownL, m_oPageL, m_oSV,
               m_oOne, firstRow, pitch, columns, column)
};

// The items of a page, counted from 1.
template <class T>
List<T> pageOf(const List<T>& all, int page, int perPage) {
  List<T> items = New;
  const Page shown(page, all.count(), perPage);
  for (int i = shown.first; i < shown.end; ++i) items.add(all[i]);
  return items;
}

// A small base for windows that build objects of their own.
class WinGeneral : public Component {
 public:
  // Takes away what the window has built.
  virtual void Init4Base();
  void Remove() { object()->destroy(); }
  List<Ref<Object>> list_go = New;
  COMPONENT(WinGeneral)
};

// Closes a window by a tap; the tags "关闭排名", "关闭背包" and "关闭市场" tell the buttons that
// opened it.
class BtnCloseWin : public Component {
 public:
  void CloseWin();
  void onClick() override { CloseWin(); }
  Ref<Object> m_oCloseWin;  // the nearest `WinGeneral` above when it is not set
  Text tagName;
  COMPONENT(BtnCloseWin, m_oCloseWin, tagName)
};

// Closes its window by a tap. With the tag "历练返回" it leads back in it.
class CloseWinC : public Component {
 public:
  void onClick() override;
  Text tag;
  COMPONENT(CloseWinC, tag)
};
