#pragma once
// UIUserWelcomeEventPopup: events with new missions every day, for new players, for those who return, or for
// all, as DailyEventType on the board says. Missions bring rewards, so does each day whose missions are done,
// and so do all days together. Without an event for them it closes.

#include "core/FComponent.h"
#include "core/enums/campaigns.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/missions/events/daily_event_slots.h"
#include "requests/Request.h"

class UIUserWelcomeEventPopup : public FComponent {
  CLASS(UIUserWelcomeEventPopup, FComponent)

  Ref<FList> kUserWelcomeTopList;   // what the days bring
  Ref<FList> kUserWelcomeLeftList;  // the days, to choose from
  Ref<FList> kUserWelcomeMissionList;
  Ref<Picture> kBannerTex;
  Ref<UIUserWelcomeTopListSlot> CompleteRewardSlot;  // what they bring together
  Ref<Label> LbDate;                                 // today, and how long it lasts
  Ref<FTab> kEventSelectTab;                         // the latest event first; hidden when there is only one
  FIELDS(kUserWelcomeTopList, kUserWelcomeLeftList, kUserWelcomeMissionList, kBannerTex, CompleteRewardSlot,
         LbDate, kEventSelectTab)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onPhysicsStep() override;

 private:
  bool OnTabEventSelect(int32_t nSelect, SelectEvent type);
  void ShowEvent(size_t event);
  void CollectDays();
  size_t Today() const;  // its place among the days; the last one's when none runs
  void SetSelectDay(int32_t day);

  void SetTopBannerData();
  void UpdateRemainTime();
  void UpdateWelcomeTopList(int32_t index, SceneObject* row);
  void UpdateWelcomeLeftList(int32_t index, SceneObject* row);
  void UpdateWelcomeMissionList(int32_t index, SceneObject* row);

  void Take(int32_t reward, int32_t day);
  void TakeMission(int32_t mission) { Take(mission, selectedDay_); }
  void OnNetAckRewardDailyMission(int32_t result, std::shared_ptr<PktMsgType> msg);

  eEventTarget eventTarget_ = eEventTarget::NONE;
  std::vector<int32_t> events_;  // DailyMissionSet.ID, the latest first
  size_t event_ = 0;             // the one that is shown
  SharedList<DailyMissionDay> days_;
  std::vector<const GameTable::DailyMission::Param*> missions_;  // of the selected day
  int32_t selectedDay_ = 1;
  float sinceTime_ = 0;  // seconds since the time was written
};
