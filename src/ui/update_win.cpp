#include "ui/update_win.h"

#include "data/game_data_load.h"
#include "story/rules/begin_tutorial.h"
#include "ui/info_win_ma.h"
#include "ui/next_page.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr int kRows = 10;

const bool updateWinKnown = [] {
  NextPage::add("更新日志", [](bool isNext) {
    if (const Ref<UpdateWin> window = UpdateWin::GI()) window->Next(isNext);
  });
  return addScriptOpener("ShowUpdate", [](const List<Text>& words) {
    ShowUpdate(nullptr, words.empty() ? Text("") : words[0]);
  });
}();

}  // namespace

void UpdateWin::Init(const Text& _type, std::function<void()> remove) {
  type = _type;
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
  int number = (page - 1) * kRows;
  showPage<UpdateWinOne>(page, pageOf(rows_, page, kRows), [&](UpdateWinOne& one, Ptr<Row> row) {
    one.Init(row->title, row->time, ++number,
             [this, row] { showInfoWin(object(), row->title, row->content); });
  });
  fadeButton("下一页", page * kRows >= sum);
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

UpdateWin* ShowUpdate(Object* from, const Text& type, std::function<void()> onClose) {
  return openWindow<UpdateWin>({.file = "ui/update_log", .from = from},
                               [&](UpdateWin& w) { w.Init(type, onClose); });
}
