#pragma once
// The screens that raise the skill of a weapon or a card: what each has of its own.

#include "lobby/inventory/skill_growth/SkillLevelUpPopup.h"
#include "requests/Request.h"

class UIWeaponSkillLevelUpPopup : public SkillLevelUpPopupOf<WeaponData> {
  CLASS(UIWeaponSkillLevelUpPopup, SkillLevelUpPopupOf<WeaponData>)

  Ref<Sprite> kSPIconSpr;
  Ref<Label> kSPLabel;  // what using the skill costs
  FIELDS((picture_, "kWeaponTex"), (stat1_, "kWeaponStatusUnit_ATK"), (stat2_, "kWeaponStatusUnit_CRI"),
         kSPIconSpr, kSPLabel)

 protected:
  const Kind& Its() const override;
  void Show(int32_t skillLevel) override;
  Request Send(const MatSkillData& material, const OnReceiveCallBack& answer) override;
};

class UICardSkillLevelUpPopup : public SkillLevelUpPopupOf<CardData> {
  CLASS(UICardSkillLevelUpPopup, SkillLevelUpPopupOf<CardData>)
  FIELDS((picture_, "kCardTex"), (stat1_, "kSupporterStatusUnit_HP"), (stat2_, "kSupporterStatusUnit_DEF"))

 protected:
  const Kind& Its() const override;
  void Show(int32_t skillLevel) override;
  Request Send(const MatSkillData& material, const OnReceiveCallBack& answer) override;
};
