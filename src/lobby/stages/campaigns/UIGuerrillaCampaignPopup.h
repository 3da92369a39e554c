#pragma once
// UIGuerrillaCampaignPopup: the campaigns of the server that run now, and the mission that the player is at
// in each of its groups. A campaign leads to where it counts; a mission that is done brings its reward.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/UIGaugeUnit.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "lobby/stages/UICampaignMarkUnit.h"

// One of them.
struct GuerrillaSlotItem {
  Shared<GuerrillaCampData> campaign;
  Shared<GuerrillaMissionData> mission;
};

class UIGuerrillaCampaignListSlot : public FSlot {
  CLASS(UIGuerrillaCampaignListSlot, FSlot)

  Ref<SceneObject> kNotReward;  // how campaigns look
  Ref<Label> kNotNameLabel, kNotDecsLabel, kNotTimeLabel;
  Ref<SceneObject> kNotWarpBtn;
  Ref<UICampaignMarkUnit> kCampaignMarkUnit;
  Ref<SceneObject> kReward;  // how missions look
  Ref<Label> kRewardNameLabel, kRewardDesclabel, kRewardTimeLabel;
  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<UIGaugeUnit> kGaugeUnit;
  Ref<SceneObject> kGetBtn;
  FIELDS(kNotReward, kNotNameLabel, kNotDecsLabel, kNotTimeLabel, kNotWarpBtn, kCampaignMarkUnit, kReward,
         kRewardNameLabel, kRewardDesclabel, kRewardTimeLabel, kRewardListSlot, kGaugeUnit, kGetBtn)

  Callback<void(int32_t group)> OnReceive;
  void UpdateSlot(const GuerrillaSlotItem& entry);

  void OnClick_Slot();
  void OnClick_NotWarpBtn();
  OPERATIONS(OnClick_Slot, OnClick_NotWarpBtn)

 private:
  void ShowCampaign(const GuerrillaCampData& campaign);
  void ShowMission(const GuerrillaMissionData& mission);

  GuerrillaSlotItem entry_;
};

class UIGuerrillaCampaignPopup : public FComponent {
  CLASS(UIGuerrillaCampaignPopup, FComponent)

  Ref<FList> GuerrillaCampaignListInstance;
  FIELDS((GuerrillaCampaignListInstance, "_GuerrillaCampaignListInstance"))

  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CloseBtn)

  void InitComponent() override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

 private:
  void AddMission(const Shared<GuerrillaMissionData>& mission);
  void UpdateListSlot(int32_t index, SceneObject* row);
  int32_t Count() { return static_cast<int32_t>(entries_.size()); }
  void Receive(int32_t group);
  void OnRewardGuerrillMission(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  std::vector<GuerrillaSlotItem> entries_;
};
