#pragma once
// UIGachaGuerrilaRewardSlot: one of the rewards for making many wishes. A touch takes it once it is reached,
// before that it tells about it.

#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "state/records/missions.h"

class UIGachaGuerrilaRewardSlot : public FSlot, public RewardCellHost {
  CLASS(UIGachaGuerrilaRewardSlot, FSlot)

  Ref<SceneObject> kReceiveObj;     // taken
  Ref<SceneObject> kReceiveEffObj;  // can be taken now
  Ref<Sprite> kGoalSpr;
  Ref<UIRewardListSlot> kRewardListSlot;
  FIELDS(kReceiveObj, kReceiveEffObj, kGoalSpr, kRewardListSlot)

  void UpdateSlot(const Shared<GuerrillaMissionData>& guerrillaMissionData);
  bool OnClick_Reward(UIRewardListSlot& cell) override;

 private:
  void OnRewardGuerrillMission(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  Shared<GuerrillaMissionData> guerrillaMissionData_;
};
