#include "ui/top_win_base.h"

#include <map>

#include "ui/sounds.h"

void TopWinBase::onStart() {
  if (m_oFromGo) m_oFromGo->setActive(false);
  StartPos = object()->position();
}

void TopWinBase::Remove() {
  if (object()->destroyed()) return;
  Ptr<Component> self = this;
  playEffect("关闭");
  object()->destroy();
  if (m_oFromGo) m_oFromGo->setActive(true);
  if (m_oRemoveCB) m_oRemoveCB();
}

void TopWinTitleWin::ClearSV() {
  for (const Ref<Object>& row : listP) {
    if (row) row->destroy();
  }
  listP.clear();
}

void TopWinTitleWin::FlushPage() {
  if (m_oPageL) m_oPageL->setText(toText(m_uPageNow));
}

Object& TopWinTitleWin::addRow() {
  Object* row = Object::copy(m_oOne, m_oSV.get());
  row->setPosition({firstRow.x, firstRow.y - pitch * float(listP.count())});
  listP.add(row);
  return *row;
}

void WinGeneral::Init4Base() {
  for (const Ref<Object>& one : list_go) {
    if (one) one->destroy();
  }
  list_go.clear();
}

void BtnCloseWin::CloseWin() {
  if (tagName == "关闭排名" || tagName == "关闭背包" || tagName == "关闭市场") {
    NC::DC().Post(NC_Msg::Win_RankTableClose, Ref<BtnCloseWin>(this), tagName);
  }
  if (m_oCloseWin) m_oCloseWin->destroy();
  else if (auto* window = object()->above<WinGeneral>()) window->Remove();
}

namespace {

std::map<std::string, std::function<void()>, std::less<>>& closers() {
  static std::map<std::string, std::function<void()>, std::less<>> table;
  return table;
}

}  // namespace

bool CloseWinC::add(const char* tag, std::function<void()> close) {
  closers()[tag] = std::move(close);
  return true;
}

void CloseWinC::onClick() {
  auto row = closers().find(tag.empty() ? object()->tag.str() : tag.str());
  if (row != closers().end()) row->second();
}
