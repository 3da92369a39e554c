/*
 * Keeps timed icons in a vector, where Add inserts or renews them and Count ages them by game
 * time. Whoever holds an icon's shared info learns from isShown that it is gone.
 */
#include "battle/hud/buff_icon_list.h"

#include "assets/config/battle_config.h"
#include "battle/unit/Unit.h"
#include "state/GameInfo.h"

// Those without a picture of their own share one.
std::string BuffIconList::PictureOf(const Atlas* atlas, eBuffIconType type) {
  const std::string own = enumName(type);
  if (atlas && atlas->find(own)) return own;
  return toNumber(type) < 0 ? "Debuff_Temp" : "Buff_Temp";
}

float BuffIconList::Icon::alpha() const {
  // Near the end, alpha swings between 0 and 1. With a flash duration of 0.5, it is 1 at 1 second
  // left, 0 at 0.5 and 1 again at 0.
  const float left = info->duration - info->checkDuration;
  if (!flashes || left > battleConfig().BuffDebuffIconFlashTime) return 1;
  return std::abs(1 - std::fmod(left / std::max(battleConfig().BuffDebuffIconFlashDuration, 0.01f), 2.0f));
}

BuffIconList::Icon* BuffIconList::Add(eBuffIconType type, float duration, bool flash, Unit* owner) {
  if (type == eBuffIconType::None || duration <= 0) return nullptr;
  // Restarts the clock, so that the time without icons isn't charged to the first new one.
  if (icons_.empty()) counted_ = time::now();
  const auto same = std::ranges::find_if(
      icons_, [&](const Icon& icon) { return icon.type == type && icon.owner == owner; });
  const bool isThere = same != icons_.end();
  // With 5 seconds left, a new effect of 3 is refused, while one of 8 replaces the icon and moves
  // to the front.
  if (isThere && same->info->duration - same->info->checkDuration > duration) return nullptr;
  if (isThere) RemoveAt(static_cast<size_t>(same - icons_.begin()));
  Icon icon{type, flash, std::make_shared<sActiveIconInfo>(), owner, nullptr};
  icon.info->duration = duration;
  // Points into the vector, so it holds only until icons are next added or removed.
  return &*icons_.insert(isThere ? icons_.begin() : icons_.end(), std::move(icon));
}

void BuffIconList::RemoveAt(size_t index) {
  // A copy, because the element is gone after erase while its info and picture are still needed.
  const Icon icon = icons_[index];
  icons_.erase(icons_.begin() + static_cast<std::ptrdiff_t>(index));
  icon.info->isShown = false;
  if (icon.picture) destroy(icon.picture.get());
}

void BuffIconList::Remove(const sActiveIconInfo& info) {
  for (size_t i = icons_.size(); i-- > 0;)
    if (icons_[i].info.get() == &info) RemoveAt(i);
}

void BuffIconList::Clear() {
  while (!icons_.empty()) RemoveAt(icons_.size() - 1);
}

bool BuffIconList::Count() {
  const auto passed = static_cast<float>(time::now() - std::exchange(counted_, time::now()));
  const size_t before = icons_.size();
  // Runs backwards, so that an erase doesn't shift icons still to be visited.
  for (size_t i = icons_.size(); i-- > 0;)
    if ((icons_[i].info->checkDuration += passed) >= icons_[i].info->duration) RemoveAt(i);
  return icons_.size() != before;
}
