#pragma once
// UIBadgeOptionResetPopup: takes a badge back to level 0, which gives it all its attempts again. It stands
// there twice: as it is, and as it will be.

#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/tween.h"
#include "lobby/inventory/badges/BadgeGrowthPopup.h"
#include "lobby/inventory/badges/badge_details.h"

class UIBadgeOptionResetPopup : public BadgeGrowthPopup {
  CLASS(UIBadgeOptionResetPopup, BadgeGrowthPopup)

  Ref<Label> kLevelupLabel, kAfterLevelupLabel;  // attempts that are left
  Ref<Picture> kBatchTex, kAfterBatchTex;
  std::vector<Ref<UIGaugeUnit>> kBeforeOptUnitList, kAfterOptUnitList;
  Ref<SceneObject> kFadeEffObj;  // covers the badge while it changes
  Ref<engine::Tween> kResetFadeEff;
  float kTweenAlphaFadeTime = 0.5f;  // seconds, of each of the three steps
  engine::Ease kResetFadeEffAniCurve = engine::Ease::InOut;
  Ref<Label> kCurLevelLabel, kAfterLevelLabel;
  FIELDS(kLevelupLabel, kAfterLevelupLabel, kBatchTex, kAfterBatchTex, kBeforeOptUnitList, kAfterOptUnitList,
         kFadeEffObj, kResetFadeEff, kTweenAlphaFadeTime, kResetFadeEffAniCurve, kCurLevelLabel,
         kAfterLevelLabel)

  void InitComponent() override;

 protected:
  economy::Price Price() const override { return economy::BadgeResetPrice(Rows()); }
  void ShowBadge() override;
  Request Send(const OnReceiveCallBack& answer) override;
  Routine Result() override;

 private:
  void Fade(float from, float to);
};
