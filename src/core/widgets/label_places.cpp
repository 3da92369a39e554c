/*
 * Moves a label 10 units past the other's printed width, changing only its x.
 */
#include "core/widgets/label_places.h"

void PlaceBehind(Label* label, const Label* before) {
  constexpr float kGap = 10;
  if (!label || !before) return;
  Vec3 place = label->object()->position();
  place.x = before->object()->position().x + before->printedWidth() + kGap;
  label->object()->setPosition(place);
}
