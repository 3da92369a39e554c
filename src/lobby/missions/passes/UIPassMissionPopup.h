#pragma once
// UIPassMissionPopup: the three passes. Each shows its steps as a road of lanterns, with what everybody gets
// above it and what the special pass brings below. The golden pass also has missions, which bring its points.
//
// Passes that are over are left out, from the next opening on.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/button.h"
#include "lobby/shell/UIBannerSlot.h"
#include "requests/Request.h"
#include "rules/passes.h"

class UIPassMissionPopup : public FComponent {
  CLASS(UIPassMissionPopup, FComponent)

  NESTED_ENUM(ePassMissionTabType, int32_t, REWARD = 0, MISSION = 1)

  struct PassTypeData {
    Ref<UIBannerSlot> slot;  // its tab
    Ref<Button> allReceiveBtn, buyBtn;
    Ref<SceneObject> header, body;  // shown while it is selected
    FIELDS(slot, allReceiveBtn, buyBtn, header, body)
  };

  Ref<SceneObject> kRewardObj, kMissionObj;
  Ref<FList> kPassRewardList, kPassMissionList;
  Ref<FTab> kPassMissionTab;
  std::vector<PassTypeData> kPassTypeDataList;  // by ePassSystemType, from 1 on
  Ref<Label> kActiveDateLabel;                  // until when the golden pass runs
  Ref<UIGaugeUnit> kPassGaugeUnit;              // its points
  Ref<Label> kPassBtnTypeLabel;                 // of what is taken with one touch
  FIELDS(kRewardObj, kMissionObj, kPassRewardList, kPassMissionList, kPassMissionTab, kPassTypeDataList,
         kActiveDateLabel, kPassGaugeUnit, kPassBtnTypeLabel)

  void SetPassTab(int32_t index);           // chooses a pass
  void SetForcePassTab(int32_t passSetId);  // the next opening shows it; 0 for the first that runs

  void OnClick_AllReceiveBtn();
  void OnClick_BuyBtn();
  OPERATIONS(OnClick_AllReceiveBtn, OnClick_BuyBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void SelectPass(ePassSystemType pass);
  PassTypeData* Selected();
  bool OnPassMissionTabSelect(int32_t nSelect, SelectEvent type);

  // --- What it shows
  void ShowGoldPass();
  void ShowButtons();
  void FocusRewardItem();
  int32_t GetPassRewardElementCount() { return static_cast<int32_t>(steps_.size()); }
  void UpdatePassRewardListSlot(int32_t index, SceneObject* cell);
  int32_t GetPassMissionElementCount() { return static_cast<int32_t>(missions_.size()); }
  void UpdatePassMissionListSlot(int32_t index, SceneObject* row);

  // --- Requests
  void TakeStep(int32_t point, bool isSpecial, Shared<RewardData> reward);
  void TakeSteps(int32_t normalEnd, int32_t specialEnd, SharedList<RewardData> rewards);
  void TakeMission(int32_t mission);
  void TakeMissions(const SharedList<PassMissionData>& missions);
  void Buy(int32_t storeId);

  ePassMissionTabType selectTab_ = ePassMissionTabType::REWARD;
  ePassSystemType selectPassTab_ = ePassSystemType::Gold;
  int32_t forcedPass_ = 0;
  std::vector<PassRewardData> steps_;     // of the selected pass
  PassTrack normal_, special_;            // likewise
  SharedList<PassMissionData> missions_;  // of the golden pass
  Request request_;
};
