#pragma once
// ThingOnShow: the one thing that a scene is about: a weapon as its model, all others as their picture. All
// are about as high as the object is tall by its scale.

#include "engine/effect/world_picture.h"
#include "lobby/inventory/WeaponModel.h"

class ThingOnShow : public Component {
  CLASS(ThingOnShow, Component)

  Ref<SceneObject> kWeapon;  // below it lie the places of each hero's weapons
  Ref<WorldPicture> kCard, kItem;
  FIELDS(kWeapon, kCard, kItem)

  void ShowWeapon(const GameTable::Weapon::Param& row, bool isFullyGrown);
  void ShowCard(const GameTable::Card::Param& row, bool isFullyGrown);
  void ShowItem(const std::string& icon);  // gems, too

 private:
  void Show(WorldPicture* only, Texture* picture);
  WeaponModel weapon_;
};
