/*
 * Displays one thing at a time. Each public call goes through Show, which clears the last weapon
 * model and switches the weapon's object and both pictures, so that nothing of the thing before
 * stays visible.
 */
#include "lobby/store/presentation/ThingOnShow.h"

#include "core/util/scene_objects.h"
#include "lobby/icons.h"

REGISTER_CLASS(ThingOnShow)

// A picture alone; without one the weapon.
void ThingOnShow::Show(WorldPicture* only, Texture* picture) {
  weapon_.Clear();
  Utility::SetActive(kWeapon, !only);
  for (WorldPicture* one : {kCard.get(), kItem.get()}) {
    if (!one) continue;
    // A null picture leaves even the chosen one hidden.
    one->object()->setActive(one == only && picture);
    one->texture = picture;
  }
}

void ThingOnShow::ShowWeapon(const GameTable::Weapon::Param& row, bool isFullyGrown) {
  Show(nullptr, nullptr);
  if (!kWeapon) return;
  for (const PositionList* hero : kWeapon->getAllInChildren<PositionList>()) {
    const PositionList* places = hero->kIndex == row.CharacterID ? hero->GetPosition(0) : nullptr;
    if (!places) continue;
    // The larger the place's kSize, the smaller the scale: 1.5 gives 0.5, and 0.75 gives 1.
    const float size = 0.75f / places->kSize;  // most lie aslant
    kWeapon->setScale({size, size, size});
    return weapon_.Build(row, *places, enumName(eLayer::Director), isFullyGrown);
  }
}

void ThingOnShow::ShowCard(const GameTable::Card::Param& row, bool isFullyGrown) {
  Show(kCard, GameSupport::GetCardPicture(row, isFullyGrown));
}

void ThingOnShow::ShowItem(const std::string& icon) {
  Show(kItem, icon.empty() ? nullptr : GameSupport::LoadIcon("Icon/Item/" + icon));
}
