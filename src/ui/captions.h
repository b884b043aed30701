#pragma once
#include "engine/widget.h"

// In the templates a caption holds its value in the child "V", and its bar in the child "BG".
namespace captions {

Label& valueOf(const Ref<Label>& caption);
inline void show(const Ref<Label>& caption, const Text& value) { valueOf(caption).setText(value); }
// Shows "now/max", with the bar at that part of `fullWidth`.
void showBar(const Ref<Label>& caption, int now, int max, float fullWidth);

// Sets a column's heading. A leading "!" says that the cells explain themselves when tapped; it is
// drawn in a ring, as a sign.
void showHeading(Label& heading, const Text& text);

}  // namespace captions
