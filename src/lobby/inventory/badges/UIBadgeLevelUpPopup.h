#pragma once
// UIBadgeLevelUpPopup: tries to raise the level of a badge. An attempt may fail; the badge has only so many.

#include "core/widgets/UIGaugeUnit.h"
#include "lobby/inventory/badges/BadgeGrowthPopup.h"

class UIBadgeLevelUpPopup : public BadgeGrowthPopup {
  CLASS(UIBadgeLevelUpPopup, BadgeGrowthPopup)

  Ref<Label> kBeforeLvLabel, kAfterLvLabel;
  Ref<Label> kSuccessLabel;  // how likely it is
  Ref<Label> kLevelupLabel;  // attempts that are left
  Ref<Picture> kBatchTex;
  Ref<Label> kBatchNameLabel;
  std::vector<Ref<UIGaugeUnit>> kBadgeOptGaugeUnitList;
  Ref<Button> kBadgeLevelBtn;
  Ref<SceneObject> kLevelUpSuccessEff, kLevelUpSuccessAfterEff, kLevelUpFailedEff;
  Ref<SceneObject> kLevelUpResultType, kLevelUpResultSuccess, kLevelUpResultFailed;  // what the banner says
  FIELDS(kBeforeLvLabel, kAfterLvLabel, kSuccessLabel, kLevelupLabel, kBatchTex, kBatchNameLabel,
         kBadgeOptGaugeUnitList, kBadgeLevelBtn, kLevelUpSuccessEff, kLevelUpSuccessAfterEff,
         kLevelUpFailedEff, kLevelUpResultType, kLevelUpResultSuccess, kLevelUpResultFailed)

  void onShown() override;

 protected:
  economy::Price Price() const override { return economy::BadgeRaisePrice(Rows(), badge_->Level); }
  void ShowBadge() override;
  Request Send(const OnReceiveCallBack& answer) override;
  Routine Result() override;

 private:
  void DisableEffects();
  void ShowBanner(bool isRaised);

  int32_t sentLevel_ = 0;
};
