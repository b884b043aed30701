#pragma once
#include <functional>
#include <optional>

#include "engine/component.h"

// A paging button. Its tag names the kind of window that it pages.
class NextPage : public Component {
 public:
  // Registers what the buttons with a tag do.
  static bool add(const char* tag, std::function<void(bool isNext)> turn);
  // The page before or after `page` of a ranking. None, after a toast, beyond 1 or `last`.
  static std::optional<int> turned(int page, bool isNext, int last = 101);

  void onClick() override;
  bool isNext = false;
  Text tag;
  COMPONENT(NextPage, isNext, tag)
};
