#pragma once
// CharacterFace: a small cell with somebody's character, the player's or another one's: picture, grade,
// level.

#include "core/enums/screens.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/characters.h"

class CharacterFace : public FSlot {
  CLASS(CharacterFace, FSlot)

  // --- Set by the template; it may lack any of them
  Ref<Sprite> kBGSpr, kBgFriednSpr;  // the second one for characters that friends lent
  Ref<Picture> kIconTex;
  Ref<Sprite> kGradeSpr;
  Ref<Label> kLevelLabel;
  Ref<SceneObject> kFavorObj;
  Ref<Label> kFavorLabel;
  eCharSelectFlag CharSelectFlag = eCharSelectFlag::ARENA;  // there nobody is lent
  FIELDS(kBGSpr, kBgFriednSpr, kIconTex, kGradeSpr, kLevelLabel, kFavorObj, kFavorLabel, CharSelectFlag)

  // Null leaves the cell empty. `bEnable` shows how much it likes the player.
  void UpdateSlot(const Shared<::CharData>& chardata, bool bEnable);
  const Shared<::CharData>& CharData() const { return chardata_; }

 protected:
  void ShowCharacter();                                                      // the one that is remembered
  void ShowIcon(const GameTable::Character::Param* row, int32_t costumeId);  // cleared without a row
  void ShowLent(bool isLent);

  Shared<::CharData> chardata_;
};
