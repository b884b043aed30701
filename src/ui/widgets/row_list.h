#pragma once
#include <functional>
#include <map>

#include "engine/controls.h"
#include "engine/template.h"

// A list of any length whose rows are alike: only the rows near the view exist. It sits on a
// scroll element; a row's template says its size, and its middle is its place.
class RowList : public Component {
 public:
  // Makes a new row show what stands at an index.
  using Fill = std::function<void(Object* row, int index)>;
  // Shows so many rows anew; the list stays where it is, or goes back to its start.
  void show(int count, Fill fill, bool fromStart = false);
  // The rows that exist now, from the first to the last.
  std::vector<Object*> rows() const;

  Ptr<Template> m_oRow;
  float pitch = 112;  // from one row to the next

  void onLateUpdate() override;
  COMPONENT(RowList, m_oRow, pitch)

 private:
  // Makes the rows that have come near the view, and ends those that have left it.
  void follow();
  int count_ = 0;
  Fill fill_;
  float offset_ = 0, height_ = 0;  // for which the rows stand
  std::map<int, Ref<Object>> rows_;
};
