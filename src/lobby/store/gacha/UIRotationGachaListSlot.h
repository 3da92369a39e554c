#pragma once
// UIRotationGachaListSlot: a ship of the gachas that take turns: what it brings, and for whom.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

ENUM(eGachaRotationType, int32_t, None = 0, Weapon = 1, Card = 2)

class UIRotationGachaListSlot : public FSlot {
  CLASS(UIRotationGachaListSlot, FSlot)

  Ref<Picture> kBannerTex;
  Ref<Label> kTitleLabel, kDescLabel;
  Ref<SceneObject> kCardObj;
  Ref<Sprite> kCardTypeSpr;
  Ref<SceneObject> kWeaponObj;
  std::vector<Ref<Picture>> kWeaponTexList;  // whose weapons they are
  FIELDS(kBannerTex, kTitleLabel, kDescLabel, kCardObj, kCardTypeSpr, kWeaponObj, kWeaponTexList)

  void UpdateSlot(const GameTable::RotationGacha::Param& param);

 private:
  void ShowHeroes(const std::string& ids);
};
