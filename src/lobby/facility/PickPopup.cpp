/*
 * Keeps a list of offered ids and the one picked from it. Opening takes a fresh offer and a new
 * pick; a tap moves the pick and redraws through Renewal, while the derived popup supplies
 * contents and buttons.
 */
#include "lobby/facility/PickPopup.h"

#include "core/util/scene_objects.h"

REGISTER_CLASS(PickPopup)

void PickPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &PickPopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &PickPopup::Count};
  ItemListInstance->InitBottomFixing();
}

void PickPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void PickPopup::InitComponent() {
  things_ = Offer();
  // With no offer the pick is what is placed already, which may be kNothing.
  pick_ = things_.empty() ? Placed() : things_.front();
  if (ItemListInstance) ItemListInstance->UpdateList();
}

void PickPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  Utility::SetActive(kNoneObj, things_.empty());
  ShowPick();
  if (ItemListInstance && pick_ != kNothing) ItemListInstance->RefreshNotMove();
}

void PickPopup::SetPick(int64_t uid) {
  if (!IsOwned(uid)) return;
  pick_ = uid;
  Renewal(true);
}

ItemCellMarks PickPopup::MarksOf(const UIItemListSlot& cell) const {
  return {.isFramed = cell.Thing().uid() == pick_};
}

void PickPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  // With 3 things, index 3 or -1 gives an empty cell.
  Fill(*slot, index, index >= 0 && index < Count() ? things_[static_cast<size_t>(index)] : kNothing);
}
