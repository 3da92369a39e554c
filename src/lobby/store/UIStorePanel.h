#pragma once
// UIStorePanel: the store: heroes, what they wear, things, and what an event sells. Costumes lie in groups: a
// touch opens one, and back closes it again.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/store/store_cells.h"

class UIStorePanel : public FComponent, public StoreCellHost {
  CLASS(UIStorePanel, FComponent)

  NESTED_ENUM(eTab, int32_t, CHAR = 0, COSTUME = 1, POINT = 2, ETC = 3, FRIENDPOINT = 4, EVENT = 5)

  Ref<FTab> kMainTab;
  Ref<FList> StoreListInstance, StoreListInstanceSM, StoreListInstanceEvent;  // large, small and event cells
  Ref<SceneObject> StoreEventSprite;
  FIELDS(kMainTab, (StoreListInstance, "_StoreListInstance"), (StoreListInstanceSM, "_StoreListInstanceSM"),
         (StoreListInstanceEvent, "_StoreListInstanceEvent"), (StoreEventSprite, "_StoreEventSprite"))

  eTab Tab() const { return kMainTab ? static_cast<eTab>(kMainTab->kSelectTab) : eTab::CHAR; }

  void OnClickSlot(const GameSupport::StoreDisplay& offer) override;

  bool Leave(bool isHome) override;
  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 private:
  using Offers = std::vector<const GameSupport::StoreDisplay*>;
  bool OnMainTabSelect(int32_t nSelect, SelectEvent type);
  void ShowEventTab(DateTime now);
  void ShowList();

  // --- Offers
  Offers OffersOf(eTab tab, DateTime now) const;
  bool IsOnSale(const GameSupport::StoreDisplay& group) const;
  void UpdateOffer(int32_t index, SceneObject* cell);
  int32_t OfferCount() { return static_cast<int32_t>(storedisplaylist_.size()); }

  // --- What a touch on one does
  void OpenGroup(int32_t subCategory);
  void TryOn(const GameSupport::StoreDisplay& offer);
  void Buy(const GameSupport::StoreDisplay& offer);

  static constexpr int32_t kNoGroup = -1;
  int32_t subcategory_ = kNoGroup;  // the open group of costumes
  Offers storedisplaylist_;
};
