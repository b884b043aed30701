#include "ui/mini_win.h"

#include "base/log.h"
#include "core/kv.h"
#include "data/save_data.h"
#include "data/save_files.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

const bool miniWinKnown =
    addScriptOpener("ShowMiniWin", [](const List<Text>& words) { ShowMiniWin(words[0]); });

}  // namespace

void MiniWin::init(const Text& type) {
  m_sType = type;
  if (type != "剧情存档") return;
  m_oTitleL->setText("请选择存档");
  int i = 0;
  for (const Ptr<SD_TitleC>& save : SaveData::getTitleList()) {
    auto choose = [this, title = save->title, path = save->path] { ClickOne(title, path); };
    Object& row = G_Fun::addRow(listP, m_oOne, m_oSV, {{0, 190}, 75});
    row.need<MiniWinOne>().setD(save->title, i++, choose);
    if (KV::GI().isTmpTest && i == KV::GI().auto_jQ_save_idx) return choose();
  }
}

void MiniWin::ClickOne(const Text& title, const Text& path) {
  Ptr<Component> self = this;
  if (SaveFiles::isFileExists(path)) {
    if (start) start(path);
    logInfo(title);
  } else if (Ref<UIManage> manage = UIManage::GI()) {
    manage->ShowCenterText("存档已经不存在");
  }
  Remove();
}

void MiniWinOne::setD(const Text& c, int idx, std::function<void()> _cb) {
  m_oName->setText(toText(idx + 1) + ". " + c);
  object()->need<BtnC>().setCB(std::move(_cb));
}

MiniWin* ShowMiniWin(const Text& type) {
  return openWindow<MiniWin>({.file = "ui/mini", .place = WindowKind::Normal, .placedFirst = true},
                             [&](MiniWin& w) { w.init(type); });
}
