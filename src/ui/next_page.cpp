#include "ui/next_page.h"

#include <map>
#include <string>

#include "base/log.h"
#include "core/toast.h"
#include "engine/object.h"

namespace {

std::map<std::string, std::function<void(bool)>>& pageTurners() {
  static std::map<std::string, std::function<void(bool)>> table;
  return table;
}

}  // namespace

bool NextPage::add(const char* tag, std::function<void(bool)> turn) {
  pageTurners()[tag] = std::move(turn);
  return true;
}

std::optional<int> NextPage::turned(int page, bool isNext, int last) {
  if (isNext ? page < last : page > 1) return page + (isNext ? 1 : -1);
  showToast(isNext ? "无法查询太后面的排名。" : "你已经到达第一页。");
  return std::nullopt;
}

void NextPage::onClick() {
  if (tag.empty()) tag = object()->tag;
  const auto found = pageTurners().find(tag.str());
  if (found == pageTurners().end()) return logError("no window pages by the tag " + tag.str());
  found->second(isNext);
}
