#pragma once
#include <algorithm>

// The rows of a list that one page shows. A page past the end is the last one.
struct Page {
  static constexpr int kRows = 10;  // of the online lists

  Page(int asked, int total, int rows = kRows)
      : number(std::clamp(asked, 1, (total - 1) / rows + 1)),
        first((number - 1) * rows),
        end(std::min(first + rows, total)) {}

  int number;      // from 1
  int first, end;  // its rows, from 0
};
