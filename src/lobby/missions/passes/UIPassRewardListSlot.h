#pragma once
// UIPassRewardListSlot: a step of a pass: its points, what it brings everybody, and what it brings those who
// hold the special pass. A touch takes what can be taken, and tells about everything else.

#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "rules/passes.h"

class UIPassRewardListSlot : public FSlot, public RewardCellHost {
  CLASS(UIPassRewardListSlot, FSlot)

  Ref<Label> kPointLabel;
  Ref<Label> kDifficultyLabel;      // of a stage
  Ref<Sprite> kReward1GetStampSpr;  // taken
  Ref<SceneObject> kReward1EFF;     // can be taken
  Ref<Sprite> kSPRewardBGSpr, kSPGetStampSpr;
  Ref<SceneObject> kSPRewardEFF;
  Ref<SceneObject> kSPLocked;
  Ref<UIRewardListSlot> kRewardListSlot, kSPRewardListSlot;
  std::vector<Ref<SceneObject>> kPointObjList;  // the look of each kind of points
  Ref<Sprite> kPointBgDisSpr;                   // the player isn't there yet
  FIELDS(kPointLabel, kDifficultyLabel, kReward1GetStampSpr, kReward1EFF, kSPRewardBGSpr, kSPGetStampSpr,
         kSPRewardEFF, kSPLocked, kRewardListSlot, kSPRewardListSlot, kPointObjList, kPointBgDisSpr)

  Callback<void(int32_t point, bool isSpecial, Shared<RewardData> reward)> OnTake;
  void UpdateSlot(ePassSystemType passId, int32_t passValue, const PassRewardData& data,
                  ePassRewardState Nstate, ePassRewardState SPstate, bool useSPItem);

  bool OnClick_Reward(UIRewardListSlot& cell) override;

 private:
  void DefaultSetting();
  void ShowPoint(ePassSystemType pass, int32_t value);

  PassRewardData rewardData_;
  ePassRewardState passN_RewardState_ = ePassRewardState::NONE;
  ePassRewardState passSP_RewardState_ = ePassRewardState::NONE;
};
