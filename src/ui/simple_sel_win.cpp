#include "ui/simple_sel_win.h"

#include "core/json.h"
#include "ui/captions.h"
#include "ui/scene_tools.h"

namespace {

constexpr float kRow = 75;
constexpr float kTopLine = 56;  // the height of the left label and the right button

// Runs a callback of the description, which may be absent and may replace itself.
template <class F, class... A>
void tell(const F& callback, A&&... arguments) {
  if (!callback) return;
  F run = callback;
  run(std::forward<A>(arguments)...);
}

// The coloured name that a cell holds; none for a plain one.
Ptr<SimpleSelWinD_ColD> readColoured(const Text& cell) {
  if (!cell.startsWith("{")) return nullptr;
  try {
    return G_Fun::getObFromJosn<SimpleSelWinD_ColD>(cell);
  } catch (const GameError&) {
    return nullptr;
  }
}

}  // namespace

Ref<SimpleSelWin> SimpleSelWin::getTop() {
  for (int i = listSelWin.count() - 1; i >= 0; --i) {
    if (listSelWin[i]) return listSelWin[i];
  }
  return nullptr;
}

void SimpleSelWin::removeAll() {
  for (const Ref<SimpleSelWin>& window : listSelWin.copy()) {
    if (window) window->Remove();
  }
}

void SimpleSelWin::init4D(const Ptr<SimpleSelWinD>& d) {
  listSelWin.removeIf([](const Ref<SimpleSelWin>& w) { return !w; });
  listSelWin.add(this);
  if (d->m_oLeftL.isNone()) d->m_oLeftL = "";
  m_oWinD = d;
  setLeftL(d->m_oLeftL);
  m_oTitle->setText(d->title);
  if (d->colName.count() > 0) captions::showHeading(*m_oCol1, d->colName[0]);
  m_oPop->object()->setActive(!d->m_oPopList.empty());
  m_oPop->items = New;
  if (d->popText) m_oPop->setValue(d->popText);
  m_oPop->changed.add([this] { PopChange(); });
  m_oPop->items.addAll(d->m_oPopList);
  m_oRightTopL->object()->setActive(!d->rightTopText.empty());
  m_oRightTopL->setText(d->rightTopText);
  m_oRightTopL->object()->need<BtnC>().setCB([this] { RightTopCB(); });
  captions::showHeading(*m_oCol2, d->colName.count() > 1 ? d->colName[1] : Text(""));
  m_oClickL->setText(d->ClickText);
  FlushList(d->sel_listD, d->ColCB, false);
  m_oSV->resetPosition();
}

void SimpleSelWin::setLeftL(const Text& s) {
  m_oLeftTopL->setText(s.replace("\n", " "));
  if (hasTopLine_ || (s.empty() && m_oWinD->rightTopText.empty())) return;
  // Headings and list make room for the line above them.
  hasTopLine_ = true;
  const auto lower = [](Object& o, float by) { o.setY(o.position().y - by); };
  lower(*m_oHeadings, kTopLine);
  lower(*m_oSV->object(), kTopLine / 2);
  lower(*m_oRows, kTopLine / 2);
  m_oSV->height -= kTopLine;
  m_oSV->object()->need<Panel>().height -= kTopLine;
}

void SimpleSelWin::FlushList(const List<List<Text>>& rows,
                             std::function<void(const Text&, Label*)> cb, bool isRe) {
  G_Fun::RemoveListGo(listGo);
  for (int i = 0; i < rows.count(); ++i) {
    const List<Text>& cells = rows[i];
    auto& row = G_Fun::addRow(listGo, m_oOne, m_oRows, {{0, 0}, kRow}).need<TF_ChangeOne>();
    row.init(cells.get(0), toText(i + 1), cells.count() > 1 ? cells[1] : Text(""), cb, this,
             m_oWinD->list_go.get(i));
    if (m_oWinD->ClickText) row.m_oChange->object()->need<Button>().setCaption(m_oWinD->ClickText);
  }
  m_oEmpty->setActive(listGo.empty());
  if (isRe) m_oSV->resetPosition();
  else m_oSV->updateBounds();
}

void SimpleSelWin::RemoveOne(Object* row) {
  listGo.removeIf([&](const Ref<Object>& o) { return o == row; });
  for (const Ref<Object>& one : listGo) {
    if (one->position().y < row->position().y) one->setY(one->position().y + kRow);
  }
  row->destroy();
  m_oEmpty->setActive(listGo.empty());
  m_oSV->updateBounds();
}

void SimpleSelWin::Remove() {
  if (object()->destroyed()) return;
  Ptr<Component> self = this;
  TopWinBase::Remove();
  listSelWin.removeIf([&](const Ref<SimpleSelWin>& w) { return !w || w == this; });
  tell(m_oWinD->m_oWinRemoveCB);
}

void SimpleSelWin::Change(const Text& name, TF_ChangeOne* one) {
  Ptr<SimpleSelWinD> d = m_oWinD;
  Ref<TF_ChangeOne> row = one;
  tell(d->ClickCB, name);
  if (row) tell(d->ClickCB4_Go, one);
}

void SimpleSelWin::CB_N(TF_ChangeOne* one) { tell(m_oWinD->ColCB4_Go, one); }
void SimpleSelWin::SecondCB(TF_ChangeOne* one) { tell(m_oWinD->m_oSecondCB, one); }
void SimpleSelWin::RightTopCB() { tell(m_oWinD->rightTopTextCB, m_oRightTopL.get()); }
void SimpleSelWin::PopChange() { tell(m_oWinD->popCB, m_oPop->value()); }

void TF_ChangeOne::init(const Text& name, const Text& number, const Text& second,
                        std::function<void(const Text&, Label*)> cb, SimpleSelWin* window,
                        const Any& go) {
  m_oGo = go;
  m_oSel = window;
  nameCB = std::move(cb);
  n = name;
  idx = number;
  m_oName->setText(number + "." + name);
  m_oLvExp->setText(second);
  if (auto coloured = readColoured(name)) {
    n = coloured->name;
    m_oName->setText("[" + coloured->show_color + "]" + number + "." + n + "[-]");
  }
  m_oName->object()->need<BtnC>().setCB([this] { CB_N(); });
  m_oLvExp->object()->need<BtnC>().setCB([this] { SecondCB(); });
  m_oChange->setCB([this] { Change(); });
}

void TF_ChangeOne::CB_N() {
  Ref<TF_ChangeOne> self = this;
  tell(nameCB, n, m_oName.get());
  if (self && m_oSel) m_oSel->CB_N(this);
}

void TF_ChangeOne::SecondCB() {
  if (m_oSel) m_oSel->SecondCB(this);
}

void TF_ChangeOne::Change() {
  if (m_oSel) m_oSel->Change(n, this);
}

void TF_ChangeOne::setNameL(const Text& text, const Text& name) {
  m_oName->setText(text);
  if (n) n = name;
}
