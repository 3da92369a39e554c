/*
 * Shows one step of a mission for making wishes and asks the server for its reward. UpdateSlot
 * compares the step with the player's progress and switches on kReceiveEffObj when the reward can
 * be taken. OnClick_Reward reads that same object to choose between taking and telling, so the
 * effect is state and not just decoration.
 */
#include "lobby/store/gacha/UIGachaGuerrilaRewardSlot.h"

#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/reward_popups.h"
#include "requests/missions.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGachaGuerrilaRewardSlot)

static Shared<RewardData> rewardOf(const GuerrillaMissionData& step) {
  return std::make_shared<RewardData>(step.RewardType, step.RewardIndex, step.RewardValue);
}

void UIGachaGuerrilaRewardSlot::UpdateSlot(const Shared<GuerrillaMissionData>& guerrillaMissionData) {
  guerrillaMissionData_ = guerrillaMissionData;
  const GuerrillaMissionData& step = *guerrillaMissionData_;
  if (kRewardListSlot) {
    kRewardListSlot->ParentGO = object();
    kRewardListSlot->UpdateSlot(rewardOf(step), true, false);
  }
  if (kGoalSpr) kGoalSpr->setSpriteName(fillIn("ico_GachaGauge_{0}", step.Count));

  const auto progress = firstOf(account().GllaMissionList, &GllaMissionData::GroupID, step.GroupID);
  const bool isReached = progress && progress->Count >= step.Count;
  // Rewards are taken in order, and Step is the one that is next. With Step 2 and enough wishes
  // for all, order 1 is taken, 2 can be taken now and 3 shows neither mark.
  Utility::SetActive(kReceiveObj, isReached && step.GroupOrder < progress->Step);
  Utility::SetActive(kReceiveEffObj, isReached && step.GroupOrder == progress->Step);
}

bool UIGachaGuerrilaRewardSlot::OnClick_Reward(UIRewardListSlot&) {
  if (!guerrillaMissionData_) return false;
  if (kReceiveEffObj && kReceiveEffObj->activeSelf())
    Send_ReqRewardGllaMission(guerrillaMissionData_->GroupID,
                              {this, &UIGachaGuerrilaRewardSlot::OnRewardGuerrillMission});
  else
    GameSupport::OpenRewardTableDataInfoPopup(*rewardOf(*guerrillaMissionData_));
  return true;
}

void UIGachaGuerrilaRewardSlot::OnRewardGuerrillMission(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The renewal handed to the popup fills the slots of the panel again, which moves the marks on
  // to the new Step.
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::EARNED_THIS,
                                            {rewardOf(*guerrillaMissionData_)},
                                            [] { LobbyUIManager::Instance()->Renewal("GachaPanel"); });
}
