#include "ui/btn_c.h"

#include <map>

#include "base/log.h"
#include "ui/explain_entry.h"

namespace {

std::map<std::string, std::function<void(BtnC&)>, std::less<>>& actions() {
  static std::map<std::string, std::function<void(BtnC&)>, std::less<>> table;
  return table;
}

// Tells where an ore comes from.
void showSource(BtnC& button) {
  if (const Label* label = button.object()->below<Label>()) {
    explainEntry(button.tag + "来源", *label);
  }
}

const bool btnCKnown = BtnC::addAction("方解石", showSource) &&
                       BtnC::addAction("紫水晶", showSource) &&
                       BtnC::addAction("珍珠云母", showSource);

}  // namespace

void BtnC::onCreate() {
  if (tag.empty()) tag = object()->tag;  // templates give both with one word
}

bool BtnC::addAction(const char* tag, std::function<void(BtnC&)> action) {
  actions()[tag] = std::move(action);
  return true;
}

void BtnC::onClick() {
  if (cb) {
    // A copy: the callback may give the button another one, or end it.
    auto run = cb;
    return run();
  }
  if (g_cb) {
    auto run = g_cb;
    return run(object());
  }
  const auto action = actions().find(tag.str());
  if (action != actions().end()) return action->second(*this);
  logWarning("no action for a press on " + object()->name + " with the tag " + tag);
}
