/*
 * Declares the book's cover screen: a gauge and a notice sprite for each of five parts, with a
 * click handler for each of them. Renewal and OnClickClose replace the base versions, so what is
 * shown on refresh and what happens on leaving is decided here.
 */
#pragma once
// UIBookMainPopup: the cover of the collection book: its five parts, and how much of each the player has.

#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/sprite.h"

class UIBookMainPopup : public FComponent {
  CLASS(UIBookMainPopup, FComponent)

  Ref<UIGaugeUnit> kCharBookGaugeUnit, kCostumeBookGaugeUnit, kWeaponBookGaugeUnit, kCardBookGaugeUnit,
      kMonsterBookGaugeUnit;
  Ref<Sprite> kCharBookNoticeSpr, kCostumeBookNoticeSpr, kWeaponBookNoticeSpr, kCardBookNoticeSpr,
      kMonsterBookNoticeSpr;  // there is something new
  FIELDS(kCharBookGaugeUnit, kCostumeBookGaugeUnit, kWeaponBookGaugeUnit, kCardBookGaugeUnit,
         kMonsterBookGaugeUnit, kCharBookNoticeSpr, kCostumeBookNoticeSpr, kWeaponBookNoticeSpr,
         kCardBookNoticeSpr, kMonsterBookNoticeSpr)

  void OnClick_CharBookBtn();
  void OnClick_CostumeBookBtn();
  void OnClick_WeaponBookBtn();
  void OnClick_CardBookBtn();
  void OnClick_MonsterBookBtn();
  // Goes through the virtual OnClickClose, so the back button and other callers of that method
  // leave the screen by the same path.
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CharBookBtn, OnClick_CostumeBookBtn, OnClick_WeaponBookBtn, OnClick_CardBookBtn,
             OnClick_MonsterBookBtn, OnClick_BackBtn)

  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
};
