#pragma once
// The days of an event with new missions every day: UIUserWelcomeTopListSlot shows what a day brings when all
// of its missions are done, or what all days bring together; UIUserWelcomeLeftListSlot chooses a day.

#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "state/records/missions.h"

using DailyMissionDay = DailyMissionData::Piece;

class UIUserWelcomeTopListSlot : public FSlot {
  CLASS(UIUserWelcomeTopListSlot, FSlot)

  NESTED_ENUM(eState, int32_t, Common = 0, Recv_Enable = 1, Recv_Complete = 2)

  Ref<UIRewardListSlot> RewardSlot;
  Ref<Label> NameLabel;                     // of a day
  Ref<SceneObject> AwardSpr;                // for all days
  Ref<SceneObject> ReceiveSpr, ReceiveBtn;  // it can be taken
  Ref<SceneObject> StampSpr;                // it was taken
  Ref<Label> CountLabel;                    // of days done, until then; may be missing
  FIELDS(RewardSlot, NameLabel, AwardSpr, CountLabel, ReceiveSpr, ReceiveBtn, StampSpr)

  Callback<void(int32_t reward, int32_t day)> OnReceive;
  void UpdateSlot(const SharedList<DailyMissionDay>& days, const DailyMissionDay& day, bool isCompleteReward);
  eState State() const { return state_; }

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  eState state_ = eState::Common;
  int32_t reward_ = 0, day_ = 0;
};

class UIUserWelcomeLeftListSlot : public FSlot {
  CLASS(UIUserWelcomeLeftListSlot, FSlot)

  Ref<SceneObject> UnSelectSpr, SelectSpr;
  Ref<Label> UnSelectLabel, SelectLabel;
  Ref<SceneObject> NoticeSpr;  // a reward of its missions waits
  FIELDS(UnSelectSpr, SelectSpr, UnSelectLabel, SelectLabel, NoticeSpr)

  Callback<void(int32_t day)> OnSelect;
  void UpdateSlot(const DailyMissionDay& day, bool isSelected);

  void OnClick_Slot() { OnSelect(day_); }
  OPERATIONS(OnClick_Slot)

 private:
  int32_t day_ = 0;
};
