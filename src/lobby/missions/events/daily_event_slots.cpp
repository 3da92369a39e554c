/*
 * Fills the two kinds of day slots from the player's records and passes clicks on through
 * callbacks. The top slot works out whether its reward is taken, can be taken or is still open,
 * and shows its parts by that state; the left slot marks the selected day and hints at waiting
 * mission rewards. Both remember the day's number in UpdateSlot, which therefore has to run before
 * a click can report the right day.
 */
#include "lobby/missions/events/daily_event_slots.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/daily_events.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserWelcomeTopListSlot)
REGISTER_CLASS(UIUserWelcomeLeftListSlot)

using Reward = PktInfoMission::Daily::Piece::ENUM;
constexpr int32_t kDayText = 1603;

static bool isRewardTaken(const DailyMissionDay& day, Reward reward) {
  return GameSupport::IsComplateMissionRecive(day.RwdFlag, toNumber(reward));
}

static bool isEarned(const SharedList<DailyMissionDay>& days, const DailyMissionDay& day, bool ofAllDays) {
  // The reward for all days asks that each day's own reward was taken, not just that its missions
  // are done: with 6 of 7 taken it is not earned yet. The argument day plays no part in this case.
  if (ofAllDays)
    return std::ranges::all_of(days, [](const auto& other) { return isRewardTaken(*other, Reward::DAY_1); });
  // NoVal holds what is left to do, so the day is done when its entries have all reached 0.
  return std::ranges::all_of(day.NoVal, [](uint8_t left) { return left == 0; });
}

// In its event's group a day's reward lies at the day, that of all days at 0.
static Shared<RewardData> rewardAt(uint32_t event, int32_t day) {
  // If the event has no set, the search matches no row and the result is null, as it is for a day
  // without a row.
  const auto* set = Rows().FindDailyMissionSet(static_cast<int32_t>(event));
  const auto* row = Rows().FindRandom(
      [=](const auto& r) { return set && r.GroupID == set->RewardGroupID && r.Value == day; });
  return row ? GameSupport::MakeReward(*row) : nullptr;
}

void UIUserWelcomeTopListSlot::UpdateSlot(const SharedList<DailyMissionDay>& days, const DailyMissionDay& day,
                                          bool isCompleteReward) {
  const Reward reward = isCompleteReward ? Reward::COM_1 : Reward::DAY_1;
  reward_ = toNumber(reward);
  day_ = day.Day;
  // Taken is tested first, because a reward that was taken still counts as earned and would
  // otherwise be offered again.
  state_ = isRewardTaken(day, reward)              ? eState::Recv_Complete
           : isEarned(days, day, isCompleteReward) ? eState::Recv_Enable
                                                   : eState::Common;
  if (RewardSlot) RewardSlot->UpdateSlot(rewardAt(day.GroupID, isCompleteReward ? 0 : day.Day), true, false);
  FLocalizeString::SetLabel(NameLabel, kDayText, day_);
  setActive(NameLabel, !isCompleteReward);
  Utility::SetActive(AwardSpr, isCompleteReward);
  setActive(CountLabel, isCompleteReward && state_ == eState::Common);
  // Counts days whose own reward was taken, such as 3 of 7, the same measure that isEarned uses
  // for all days.
  FLocalizeString::SetLabel(
      CountLabel, eTEXTID::DONE_OF_TEXT,
      std::ranges::count_if(days, [](const auto& other) { return isRewardTaken(*other, Reward::DAY_1); }),
      days.size());
  Utility::SetActive(ReceiveSpr, state_ == eState::Recv_Enable);
  Utility::SetActive(ReceiveBtn, state_ == eState::Recv_Enable);
  Utility::SetActive(StampSpr, state_ == eState::Recv_Complete);
}

void UIUserWelcomeTopListSlot::OnClick_Slot() { OnReceive(reward_, day_); }

void UIUserWelcomeLeftListSlot::UpdateSlot(const DailyMissionDay& day, bool isSelected) {
  day_ = day.Day;
  for (Label* label : {SelectLabel.get(), UnSelectLabel.get()})
    FLocalizeString::SetLabel(label, kDayText, day_);
  Utility::SetActive(SelectSpr, isSelected);
  setActive(SelectLabel, isSelected);
  Utility::SetActive(UnSelectSpr, !isSelected);
  setActive(UnSelectLabel, !isSelected);
  // Looks for a mission with nothing left to do whose reward was not taken; the day's own reward
  // does not count here.
  Utility::SetActive(NoticeSpr,
                     std::ranges::any_of(GameSupport::GetDailyMissions(day), [&](const auto* mission) {
                       return day.NoVal[static_cast<size_t>(mission->No)] == 0 &&
                              !GameSupport::IsComplateMissionRecive(day.RwdFlag, mission->No);
                     }));
}
