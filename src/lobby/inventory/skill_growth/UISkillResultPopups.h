/*
 * Declares two separate popups that follow the same course: onShown calls InitComponent to fetch
 * the record, and Renewal draws from the pointer kept in the class. They share no state, so a
 * change to one doesn't reach the other. Both close from their confirm button at any time.
 */
#pragma once
// What came of raising the skill of a weapon or a card. The thing is the one that the board names.

#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

class UIResultWeaponSkillLevelUpPopup : public FComponent {
  CLASS(UIResultWeaponSkillLevelUpPopup, FComponent)

  Ref<Picture> kWeaponTex;
  Ref<SceneObject> kWeaponInfo, kSkillView;
  Ref<SceneObject> kEffectObject;
  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDesceLabel;
  Ref<Sprite> kSPIconSpr;
  Ref<Label> kSPLabel;
  FIELDS(kWeaponTex, kWeaponInfo, kSkillView, kEffectObject, kSkillNameLabel, kSkillLevelLabel,
         kSkillDesceLabel, kSPIconSpr, kSPLabel)

  void OnClick_ConfirmBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ConfirmBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  // The flag holds back only the back button; OnClick_ConfirmBtn doesn't look at it.
  bool IsBackButton() override { return isShownLongEnough_; }
  void onShown() override;

 private:
  Routine ShowEffect();

  // Fetched anew at each showing. When it is null, Renewal leaves the widgets as they were.
  Shared<WeaponData> weapondata_;
  bool isShownLongEnough_ = false;
};

class UIResultCardSkillLevelUpPopup : public FComponent {
  CLASS(UIResultCardSkillLevelUpPopup, FComponent)

  Ref<Picture> kCardTex;
  Ref<SceneObject> kCardView, kCardInfo, kSkillView;
  // May be missing: Renewal then ends before it works out the experience.
  Ref<UIGaugeUnit> kExpGaugeUnit;
  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDesceLabel;
  FIELDS(kCardTex, kCardView, kCardInfo, kSkillView, kExpGaugeUnit, kSkillNameLabel, kSkillLevelLabel,
         kSkillDesceLabel)

  void OnClick_ConfirmBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ConfirmBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  Shared<CardData> carddata_;
};
