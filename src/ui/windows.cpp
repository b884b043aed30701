#include "ui/windows.h"

#include <map>

#include "base/log.h"
#include "core/not_built.h"
#include "engine/script.h"
#include "engine/template.h"
#include "ui/top_win_base.h"
#include "ui/ui_manage.h"

namespace {

// Rows are added before the program's main function begins, so the table makes itself.
std::map<std::string, windows::Opener, std::less<>>& table() {
  static std::map<std::string, windows::Opener, std::less<>> openers;
  return openers;
}

// `open showInfoWin - 标题 内容`: a window by its opener, for scripts. "-" is none, "yes" and "no" are
// flags.
const bool windowsKnown = registerScriptWord("open", [](ScriptPlayer& player, const Text& rest) {
  List<Text> words = split(rest, " ");
  windows::Arguments arguments;
  for (int i = 1; i < words.count(); ++i) {
    const Text& word = words[i];
    if (word == "yes" || word == "no") arguments.push_back(Any(word == "yes"));
    else arguments.push_back(word == "-" ? Any() : Any(word));
  }
  if (!windows::open(words[0], arguments)) throw ScriptFault("it doesn't open");
  player.wait(0.4f);
});

}  // namespace

bool windows::add(std::string_view name, Opener opener) {
  return table().insert_or_assign(std::string(name), std::move(opener)).second;
}

bool windows::isBuilt(std::string_view name) { return table().contains(name); }

Object* windows::open(std::string_view name, const Arguments& arguments) {
  auto row = table().find(name);
  if (row == table().end()) {
    notBuiltTap(name);
    return nullptr;
  }
  try {
    return row->second(arguments);
  } catch (...) {
    logCaught(std::string(name));
    return nullptr;
  }
}

Object* windows::make(const WindowKind& kind, const std::function<void(Object*)>& fill) {
  if (kind.isOpen && kind.isOpen()) return nullptr;
  Ref<UIManage> manage = UIManage::GI();
  if (!manage) return nullptr;
  Object* from = kind.from ? kind.from() : nullptr;
  Ref<Object> window = spawn(kind.file, manage->m_oParent.get());
  auto place = [&] {
    if (kind.place != WindowKind::Own) {
      manage->ShowCenterGo(window.get(), kind.place == WindowKind::Full);
    }
  };
  if (auto* top = window->below<TopWinBase>()) top->setFrom(from);
  if (kind.placedFirst) place();
  try {
    fill(window.get());
  } catch (...) {
    // Half filled, it would only be in the way.
    if (window) window->destroy();
    throw;
  }
  if (window && !kind.placedFirst) place();
  return window.get();
}
