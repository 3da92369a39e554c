#pragma once
// UIFacilityOperationSelectPopup: who takes part in an operation. The more go, the more they bring.
//
// Only so many may be on the way at the same time, over all operations rooms.

#include <set>

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/places.h"

class UIFacilityOperationSelectPopup : public FComponent {
  CLASS(UIFacilityOperationSelectPopup, FComponent)

  Ref<UIItemListSlot> itemListSlot;
  Ref<Label> itemLabel, timeLabel, quantityLabel, countLabel;
  Ref<FList> itemList;
  FIELDS(itemListSlot, itemLabel, timeLabel, quantityLabel, countLabel, itemList)

  void SetItem(const Shared<FacilityData>& facilityData) {
    facilityData_ = facilityData;
  }  // before it is shown

  void OnClick_AutoMatBtn();  // as many as may go
  void OnClick_ResetBtn();    // nobody
  void OnClick_StartBtn();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_AutoMatBtn, OnClick_ResetBtn, OnClick_StartBtn, OnClick_CloseBtn)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateItem(int32_t index, SceneObject* cell);
  void UpdateSelectSlot(SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(charDataList_.size()); }
  int32_t Chosen() const { return static_cast<int32_t>(chosen_.size()); }
  std::string Amount() const;

  Shared<FacilityData> facilityData_;
  SharedList<CharData> charDataList_;  // who is free
  std::set<int64_t> chosen_;
  int32_t maxCount_ = 0;
};
