#pragma once
// UIArenaStorePopup: what the arena sells. Each of its tabs stands for a grade: whoever hasn't reached it may
// look, but not buy.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/store/store_cells.h"

class UIArenaStorePopup : public FComponent, public StoreCellHost {
  CLASS(UIArenaStorePopup, FComponent)

  Ref<FTab> kMainTab;
  Ref<FList> StoreListSMInstance;
  FIELDS(kMainTab, (StoreListSMInstance, "_StoreListSMInstance"))

  void OnClickSlot(const GameSupport::StoreDisplay& offer) override;
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  using Offers = std::vector<const GameSupport::StoreDisplay*>;
  bool OnMainTabSelect(int32_t nSelect, SelectEvent type);
  void UpdateOffer(int32_t index, SceneObject* cell);
  int32_t OfferCount() { return static_cast<int32_t>(selectTabArenaStoreList_.size()); }
  void ShowTabs();
  void OnBought();
  Offers GetStoreDisplayItems(int32_t grade) const;

  int32_t selectTab_ = 0;
  int32_t arenaGrade_ = 1;
  Offers arenaStoreList_;           // all of them
  Offers selectTabArenaStoreList_;  // of the tab
};
