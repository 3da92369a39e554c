/*
 * Draws a cell from the character record it was last given. UpdateSlot keeps the record and sets
 * the favour part, then ShowCharacter takes the rest from the record and its table row.
 */
#include "screens/characters/CharacterFace.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/arena_power.h"

REGISTER_CLASS(CharacterFace)

void CharacterFace::UpdateSlot(const Shared<::CharData>& chardata, bool bEnable) {
  chardata_ = chardata;
  Utility::SetActive(kFavorObj, bEnable && chardata_);
  if (chardata_) FLocalizeString::SetLabel(kFavorLabel, fillIn("{0}", chardata_->FavorLevel));
  ShowCharacter();
}

void CharacterFace::ShowCharacter() {
  // A record without a table row is drawn like an empty cell: picture, grade and level are hidden.
  const auto* row = chardata_ ? chardata_->TableData : nullptr;
  ShowIcon(row, row ? chardata_->EquipCostumeID : 0);
  setActive(kGradeSpr, row != nullptr);
  setActive(kLevelLabel, row != nullptr);
  ShowLent(row && CharSelectFlag != eCharSelectFlag::ARENA && GameSupport::IsFriend(chardata_->CUID));
  if (!row) return;
  FLocalizeString::SetLabel(kLevelLabel, eTEXTID::LEVEL_TEXT, chardata_->Level);
  if (!kGradeSpr) return;
  kGradeSpr->setSpriteName(fillIn("grade_{0:D2}", chardata_->Grade));
  kGradeSpr->makeNaturalSize();
  constexpr int32_t kRoom = 230;  // beside the level
  // Narrows a wide sprite and keeps its proportions: 300 by 60 becomes 230 by 46. The product
  // comes first, since 230 / 300 in whole numbers would be 0.
  if (const int32_t width = kGradeSpr->width(); width > kRoom)
    kGradeSpr->setSize(kRoom, kGradeSpr->height() * kRoom / width);
}

void CharacterFace::ShowIcon(const GameTable::Character::Param* row, int32_t costumeId) {
  setActive(kIconTex, row != nullptr);
  if (!kIconTex) return;
  kIconTex->setTexture(
      row ? ResourceMgr::LoadFromAssetBundle<Texture>(
                "icon", fillIn("Icon/Char/MainSlot/MainSlot_{0}_{1}.png", row->Icon, costumeId))
          : nullptr);
}

void CharacterFace::ShowLent(bool isLent) {
  // A template without the friends' plate keeps the usual one for a lent character too, so the
  // cell isn't left bare.
  setActive(kBGSpr, !isLent || !kBgFriednSpr);
  setActive(kBgFriednSpr, isLent);
}
