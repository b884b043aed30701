#pragma once
#include <algorithm>

namespace server {

// The page of a list that a client asks for: ten rows, and the last page for one past the end.
struct Page {
  static constexpr int kRows = 10;

  Page(int asked, int total)
      : number(std::clamp(asked, 1, std::max((total + kRows - 1) / kRows, 1))),
        first((number - 1) * kRows),
        end(std::min(first + kRows, total)) {}

  int number;      // from 1
  int first, end;  // its rows, from 0
};

}  // namespace server
