#include "ui/update_win.h"

#include "data/game_data_load.h"
#include "story/rules/begin_tutorial.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr int kRows = 10;

const bool updateWinKnown =
    addWindow<UpdateWin>({.opener = "ShowUpdate", .file = "ui/update_log"},
                         [](UpdateWin& w, Ref<Object> from, Text type, std::function<void()> close) {
                           w.Init(type, close);
                           w.setFrom(from.get());
                         }) &&
    BtnC::addAction("更新日志关闭", [](BtnC&) {
      if (UpdateWin::GI()) UpdateWin::GI()->Remove();
    }) &&
    BtnC::addAction("更新日志", [](BtnC&) { showWindow("ShowUpdate", Any(), Text("")); });

}  // namespace

void UpdateWin::Init(const Text& _type, std::function<void()> remove) {
  type = _type;
  m_sUpdateWin = this;
  m_oRemoveCB = std::move(remove);
  if (type.empty()) {
    UpdateLog::GI()->Init();
    List<Ptr<UpdateLogOneD>> all = UpdateLog::GI()->getD().values();
    all.sort([](const auto& a, const auto& b) { return a->idx > b->idx; });
    for (const auto& one : all) rows_.add(make<Row>(one->title, one->time, one->content));
  } else if (type.has("教程")) {
    List<Ptr<BeginTutorialOneD>> all = BeginTutorial::GI()->getD().values();
    all.removeIf([this](const auto& one) { return one->type != type; });
    all.sort([](const auto& a, const auto& b) { return a->idx < b->idx; });
    for (const auto& one : all) rows_.add(make<Row>(one->title, "", one->content));
    m_oTitleL->setText(type);
    if (m_oSecendT) m_oSecendT->object()->setActive(false);
  }
  sum = rows_.count();
  page = 1;
  m_oPages->setActive(sum > kRows);
  UpdateSV();
}

void UpdateWin::UpdateSV() {
  ClearSV();
  updatePage();
  for (int b = (page - 1) * kRows; b < sum && b < page * kRows; ++b) {
    Ptr<Row> row = rows_[b];
    Object* one = Object::copy(m_oOne, m_oSV.get());
    one->setPosition({-23, 410 - 92 * float(b % kRows)});
    one->need<UpdateWinOne>().Init(row->title, row->time, b + 1, [this, row] {
      if (Ref<UIManage> manage = UIManage::GI()) {
        manage->showInfoWin(object(), row->title, row->content);
      }
    });
    listP.add(one);
  }
  if (auto* view = m_oSV->above<ScrollView>()) view->resetPosition();
}

void UpdateWin::Next(bool b) {
  int n = page + (b ? 1 : -1);
  if (n > 0 && n <= (sum + kRows - 1) / kRows) {
    page = n;
    UpdateSV();
  } else if (Ref<UIManage> manage = UIManage::GI()) {
    manage->ShowCenterText(n > 0 ? "这已经是最后一页" : "这已经是第一页");
  }
}

void UpdateWinOne::Init(const Text& title, const Text& time, int idx, std::function<void()> open) {
  m_oName->setText(toText(idx) + ". " + title);
  m_oTime->setText(time);
  object()->need<BtnC>().setCB(std::move(open));
}

void UpdateWinPage::onClick() {
  if (UpdateWin::GI()) UpdateWin::GI()->Next(isNext);
}
