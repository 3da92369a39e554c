/*
 * Keeps a list of timed effect icons for one unit and shows each as a copy of a template picture.
 * Add and HideActiveIcon change the list and then lay the row out again, as does the physics step,
 * which also carries each icon's alpha over to its picture. The late frame moves the whole row
 * over the unit, and ends it once the unit has no life left.
 */
#include "battle/hud/buff_icons.h"

#include "battle/hud/over_unit.h"

REGISTER_CLASS(UnitBuffIcons)

std::shared_ptr<sActiveIconInfo> UnitBuffIcons::Add(eBuffIconType type, float duration, bool flash) {
  auto* icon = kIcon ? list_.Add(type, duration, flash, parent_) : nullptr;
  // Without a template, or when the list gives no icon, the caller gets null and the row stays as
  // it is.
  if (!icon) return nullptr;
  const auto info = icon->info;
  icon->picture = instantiate(kIcon->object(), object());
  auto* picture = icon->picture->get<WorldPicture>();
  picture->spriteName = BuffIconList::PictureOf(picture->atlas, type);
  Reposition();
  return info;
}

void UnitBuffIcons::HideActiveIcon(sActiveIconInfo& info) {
  list_.Remove(info);
  Reposition();
}

void UnitBuffIcons::End() {
  list_.Clear();
  parent_ = nullptr;
}

void UnitBuffIcons::Show(bool show) {
  shown_ = show;
  Reposition();
}

// The first line stands in the middle, the others below its left edge.
void UnitBuffIcons::Reposition() {
  const auto& icons = list_.icons();
  const auto perLine = static_cast<size_t>(std::max(numWidth, 1));
  // With cells of 0.3 and 5 in a line, 7 icons give left = -0.5 * 0.3 * 4 = -0.6. The sixth then
  // stands at x -0.6, y -0.3.
  const float left = -0.5f * cell.x * (static_cast<float>(std::min(icons.size(), perLine)) - 1);
  for (size_t i = 0; i < icons.size(); ++i) {
    SceneObject* picture = icons[i].picture;
    if (!picture) continue;
    picture->setActive(shown_);
    picture->setPosition(
        {left + cell.x * static_cast<float>(i % perLine), -cell.y * static_cast<float>(i / perLine), 0});
  }
}

void UnitBuffIcons::onPhysicsStep() {
  if (list_.Count()) Reposition();
  for (const auto& icon : list_.icons())
    if (icon.picture) icon.picture->get<WorldPicture>()->color.a = icon.alpha();
}

void UnitBuffIcons::onLateFrame() {
  if (!parent_) return;
  // End clears parent_, so later frames return above.
  if (parent_->curHp <= 0) return End();
  const float lift = parent_->hpBar ? 1 : 0.3f;  // over its life bar, if it has one
  PlaceOverUnit(*object(), *parent_, parent_->addIconPos * lift, parent_->addIconLyingPos * lift, {1, 0.5f});
}
