#pragma once
// UIInfluenceMainPopup: the faction event: how far the whole town and the player have come, with a reward at
// each target; how the factions stand; and the missions that bring them on. It shows the account's copy of
// all that, so whoever opens it has asked the server for the totals.

#include "core/widgets/FList.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "lobby/stages/faction/FactionScreen.h"
#include "lobby/stages/faction/RewardGauge.h"
#include "requests/Request.h"

// A faction's share of all points.
class UIInfluenceGuageUnit : public FUnit {
  CLASS(UIInfluenceGuageUnit, FUnit)

  Ref<SceneObject> kMeObj;  // the player's own
  Ref<Picture> kTexture;
  Ref<Label> kTitle;
  Ref<UIGaugeUnit> kGuage;
  FIELDS(kMeObj, kTexture, kTitle, kGuage)

  void SetData(const GameTable::InfluenceInfo::Param& faction, float ratio, bool isMe);
};

class UIInfluenceMissionListSlot : public FSlot {
  CLASS(UIInfluenceMissionListSlot, FSlot)

  Ref<UIRewardListSlot> RewardSlot;
  Ref<Label> TitleLabel, DescLabel;
  Ref<SceneObject> ReceBtn, CompleteObj;
  Ref<Label> CountLabel;
  FIELDS(RewardSlot, TitleLabel, DescLabel, ReceBtn, CompleteObj, CountLabel)

  Callback<void(uint8_t mission)> OnReceive;
  // `left` is what is still to be done; `index` is the mission's place in its event.
  void UpdateSlot(const GameTable::InfluenceMission::Param& mission, uint8_t left, uint8_t index);

  void OnClick_ReceiveReward() { OnReceive(choiceBit_); }
  OPERATIONS(OnClick_ReceiveReward)

 private:
  uint8_t choiceBit_ = 0;
};

class UIInfluenceMainPopup : public FactionScreen {
  CLASS(UIInfluenceMainPopup, FactionScreen)

  Ref<Label> TitleLabel, DescLabel, EndDateLabel, RewardEndDateLabel, InfluenceIcoLabel;
  Ref<RewardGauge> MissionSetGuage;     // of all factions together
  Ref<RewardGauge> InfluenceInfoGuage;  // of the player
  std::vector<Ref<UIInfluenceGuageUnit>> InfluenceGuages;
  Ref<SceneObject> NoneInfluenceTotalInfoObj;  // in place of the factions
  Ref<FList> InfluenceMissionList;
  Ref<SceneObject> InfluenceMissionFinishSpr;  // in place of the missions
  FIELDS(TitleLabel, DescLabel, EndDateLabel, RewardEndDateLabel, InfluenceIcoLabel, MissionSetGuage,
         InfluenceInfoGuage, InfluenceGuages, NoneInfluenceTotalInfoObj, InfluenceMissionList,
         InfluenceMissionFinishSpr)

  void OnClick_RankingUI();
  void OnClick_RewardUI();
  OPERATIONS(OnClick_RankingUI, OnClick_RewardUI)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;

 private:
  using Target = PktInfoMission::Influ::TARGET;

  void ShowTimes();
  void SetMissionSetGuage();
  void SetInfluenceInfoGuage();
  void SetInfluenceGuage();

  int32_t GetInfluenceMissionCount() { return static_cast<int32_t>(missions_.size()); }
  void UpdateListSlot(int32_t index, SceneObject* row);
  void TakeMission(uint8_t mission);

  void TakeMissionSetTargets(RewardGauge::Targets targets, SharedList<RewardData> rewards);
  void TakeInfluenceInfoTargets(RewardGauge::Targets targets, SharedList<RewardData> rewards);
  void OnNetReward(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetRanking(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetRankingRewards(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const GameTable::InfluenceMissionSet::Param* event_ = nullptr;
  std::vector<const GameTable::InfluenceMission::Param*> missions_;  // by their numbers
  std::vector<size_t> order_;                                        // in which the list shows them
  Request request_;                                                  // for a reward
  SharedList<RewardData> rewardList_;                                // that it will bring
};
