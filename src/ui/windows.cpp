#include "ui/windows.h"

#include <map>

#include "base/log.h"
#include "engine/script.h"
#include "engine/template.h"
#include "ui/fight_gate.h"
#include "ui/top_win_base.h"
#include "ui/ui_manage.h"

namespace {

// Openers are added before main begins, so the table is made at first use.
std::map<std::string, ScriptOpener>& scriptOpeners() {
  static std::map<std::string, ScriptOpener> openers;  // the program's
  return openers;
}

const bool openWordKnown = registerScriptWord("open", [](ScriptPlayer& player, const Text& rest) {
  List<Text> words = split(rest, " ");
  const auto opener = scriptOpeners().find(words[0].str());
  if (opener == scriptOpeners().end()) throw ScriptFault("there is no such opener");
  words.removeAt(0);
  opener->second(words);
  player.wait(0.4f);
});

}  // namespace

bool addScriptOpener(const char* name, ScriptOpener open) {
  return scriptOpeners().emplace(name, std::move(open)).second;
}

Object* makeWindow(const WindowKind& kind, const std::function<void(Object&)>& fill) {
  Ref<UIManage> manage = UIManage::GI();
  if (!manage) return nullptr;
  Ref<Object> window = spawn(kind.file, manage->m_oParent.get());
  auto place = [&] {
    if (kind.place != WindowKind::Own) {
      manage->ShowCenterGo(window.get(), kind.place == WindowKind::Full);
    }
  };
  if (auto* top = window->below<TopWinBase>()) top->setFrom(kind.from);
  if (kind.placedFirst) place();
  try {
    fill(*window);
  } catch (...) {
    logCaught(std::string("opening ") + kind.file);
    if (window) window->destroy();
  }
  if (window && !kind.placedFirst) place();
  const auto show = [window] {
    if (window) window->setActive(true);
  };
  if (window && fightGate::holds(show)) window->setActive(false);
  return window.get();
}
