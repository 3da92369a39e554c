/*
 * Shows one mission in one of three states, and hands a touch on its button to the screen with the
 * reward number from the last `UpdateSlot`.
 */
#include "lobby/missions/UIMissionListSlot.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/rewards.h"

REGISTER_CLASS(UIMissionListSlot)

void UIMissionListSlot::UpdateSlot(int32_t reward, const Mission& mission) {
  reward_ = reward;
  // A mission counts as taken only when nothing is left to do, so button and mark never show
  // together.
  const bool isDone = mission.left == 0, isTaken = isDone && mission.isTaken;
  FLocalizeString::SetLabel(kTitleLabel, mission.title);
  FLocalizeString::SetLabel(kDescLabel, mission.reward ? GameSupport::GetProductName(*mission.reward) : "");
  // With 2 left of 5 it shows 3 of 5; more left than the count shows 0 rather than a negative
  // number.
  FLocalizeString::SetLabel(kcountLabel, eTEXTID::DONE_OF_TEXT, std::max(mission.count - mission.left, 0),
                            mission.count);
  if (kRewardListSlot) kRewardListSlot->UpdateSlot(mission.reward, true, mission.isComing);
  setActive(kcountLabel, !isDone);  // where the button or the mark comes then
  Utility::SetActive(kReciveBtn, isDone && !isTaken);
  Utility::SetActive(m_goComplate, isTaken);
}

void UIMissionListSlot::OnClick_ReciveBtn() { OnReceive(reward_); }
