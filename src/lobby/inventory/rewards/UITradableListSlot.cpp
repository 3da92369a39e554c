/*
 * Shows one card or weapon as a line with grade and name, and opens its details on request. Each
 * UpdateSlot first lets Fill reset the line and set what both kinds share, then adds its own
 * extra: the type of a card, or the picture of the character a weapon belongs to.
 */
#include "lobby/inventory/rewards/UITradableListSlot.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/reward_popups.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UITradableListSlot)

void UITradableListSlot::SetState(bool state) {
  setActive(kGradeIconSpr, state);
  setActive(kNameLabel, state);
}

template <class Row>
void UITradableListSlot::Fill(eREWARDTYPE type, const Row* row) {
  // Both extras are hidden first, so a line that showed a weapon before doesn't keep its character
  // when it is given a card.
  setActive(kWeaponCharTex, false);
  setActive(kCardTypeSpr, false);
  SetState(row != nullptr);
  // Emptied before the null check: a touch on an empty line finds no reward and does nothing.
  rewardData_.reset();
  if (!row) return;
  rewardData_.emplace(toNumber(type), row->ID, 0);
  if (kGradeIconSpr) kGradeIconSpr->setSpriteName(fillIn("itemgrade_L_{0}", row->Grade));
  FLocalizeString::SetLabel(kNameLabel, row->Name);
}

void UITradableListSlot::UpdateSlot(const GameTable::Card::Param* card) {
  Fill(eREWARDTYPE::CARD, card);
  if (!card || !kCardTypeSpr) return;
  setActive(kCardTypeSpr, true);
  kCardTypeSpr->setSpriteName(fillIn("SupporterType_{0}", card->Type));
}

void UITradableListSlot::UpdateSlot(const GameTable::Weapon::Param* weapon) {
  Fill(eREWARDTYPE::WEAPON, weapon);
  // The picture stays hidden when there is no weapon or no character is found for it.
  const auto* hero = weapon ? Rows().FindCharacter(weapon->CharacterID) : nullptr;
  if (!hero || !kWeaponCharTex) return;
  setActive(kWeaponCharTex, true);
  kWeaponCharTex->setTexture(GameSupport::LoadIcon(fillIn("Icon/Set/Set_Chara_{0}.png", hero->Icon)));
}

void UITradableListSlot::OnClick_DetailInfo() {
  if (rewardData_) GameSupport::OpenRewardTableDataInfoPopup(*rewardData_);
}
