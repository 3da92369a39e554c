#pragma once
// UICharInfoTabCharFavorPanel: how much the character likes the player, what that brings, and which gifts it
// likes to get.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/UIGaugeUnit.h"
#include "rules/favour.h"

class UICharInfoTabCharFavorPanel : public FComponent {
  CLASS(UICharInfoTabCharFavorPanel, FComponent)

  Ref<FList> charFavorRewardList, charFavorPreferenceStepList;
  Ref<Sprite> kFavorInfoSpr;
  Ref<Label> kFavorInfoLabel;  // what the last level brings
  Ref<SceneObject> kLock;      // before that
  Ref<SceneObject> kFavorGift, kFavor, kHeart;
  Ref<Sprite> kHeartSpr;
  Ref<Label> kCharFavorLevelLabel;
  Ref<UIGaugeUnit> kCharFavorGaugeUnit;
  Ref<SceneObject> kFavorLevel;
  Ref<Button> kGiftBtn, kHelpBtn;
  FIELDS(charFavorRewardList, charFavorPreferenceStepList, kFavorInfoSpr, kFavorInfoLabel, kLock, kFavorGift,
         kFavor, kHeart, kHeartSpr, kCharFavorLevelLabel, kCharFavorGaugeUnit, kFavorLevel, kGiftBtn,
         kHelpBtn)

  void OnClick_GiftBtn();
  void OnClick_HelpBtn();
  OPERATIONS(OnClick_GiftBtn, OnClick_HelpBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void ShowReward(int32_t index, SceneObject* row);
  int32_t RewardCount() { return static_cast<int32_t>(rewarded_.size()); }
  void ShowGift(int32_t index, SceneObject* cell);
  int32_t GiftCount() { return static_cast<int32_t>(gifts_.size()); }

  Shared<CharData> charData_;
  GameSupport::GiftTaste taste_;
  GameSupport::GiftTaste::Gifts gifts_;  // all that it likes, the finest first
  GameSupport::FavourCurve curve_;
  std::vector<const GameTable::LevelUp::Param*> rewarded_;  // its levels that bring something
};
