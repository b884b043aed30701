#include "ui/captions.h"

#include "base/number.h"

namespace captions {

Label& valueOf(const Ref<Label>& caption) { return caption->object()->find("V")->need<Label>(); }

void showBar(const Ref<Label>& caption, int now, int max, float fullWidth) {
  show(caption, toText(now) + "/" + max);
  const double part = max > 0 ? double(now) / max : 0;
  caption->object()->find("BG")->need<Sprite>().width = float(toInt(part * fullWidth));
}

}  // namespace captions
