#pragma once

// For a window whose close button does more than remove it: Esc then does the same as that button.
class StepsBack {
 public:
  virtual void Back() = 0;

 protected:
  ~StepsBack() = default;
};
