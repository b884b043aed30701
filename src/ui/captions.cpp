/*
 * Fills in values, bars and column headings on labels laid out by the window templates, looking
 * the parts up by child name.
 */
#include "ui/captions.h"

#include "base/number.h"

namespace captions {

Label& valueOf(const Ref<Label>& caption) { return caption->object()->find("V")->need<Label>(); }

void showBar(const Ref<Label>& caption, int now, int max, float fullWidth) {
  show(caption, toText(now) + "/" + max);
  // A `max` of 0 or less gives an empty bar; 30 of 120 at a full width of 200 gives 50.
  const double part = max > 0 ? double(now) / max : 0;
  caption->object()->find("BG")->need<Sprite>().width = float(toInt(part * fullWidth));
}

void showHeading(Label& heading, const Text& text) {
  if (Object* old = heading.object()->find("ring")) old->destroy();
  if (!text.startsWith("!")) return heading.setText(text);
  heading.setText("!");
  // Measured while the label holds only the mark, because the ring is centred on half this width.
  const float mark = heading.printedWidth();
  heading.setText("[D9B36A]![-]  " + text.sub(1).trim());
  Sprite* ring = Object::create("ring", heading.object())->add<Sprite>();
  ring->sprite = "ring";
  ring->colour = palette::gold;
  ring->setSize(26, 26);
  ring->object()->setPosition({heading.printed().x + mark / 2, heading.printed().centre().y});
}

}  // namespace captions
