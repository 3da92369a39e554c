#pragma once
// PickPopup: the player picks one of several owned things for a place: a card for a mission, a weapon to
// train.
//
// It lists what could go there, and begins with what is there already or suits best. A tap picks another one,
// and nothing changes before a button is pressed. This is what such popups have in common; each of them says
// what it offers, how its cells are filled, and what the buttons do. Things are known by their unique ids.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"

class PickPopup : public FComponent, public ItemCellHost {
  CLASS(PickPopup, FComponent)

  Ref<FList> ItemListInstance;
  Ref<Button> kChangeBtn;     // the pick goes there
  Ref<Button> kRemoveBtn;     // it leaves; may be missing
  Ref<SceneObject> kNoneObj;  // instead of an empty list; may be missing
  FIELDS((ItemListInstance, "_ItemListInstance"), kChangeBtn, kRemoveBtn, kNoneObj)

  static constexpr int64_t kNothing = -1;
  int64_t Pick() const { return pick_; }
  void SetPick(int64_t uid);                                      // what isn't owned is ignored
  const std::vector<int64_t>& Things() const { return things_; }  // as they are listed

  void OnClick_BackBtn() { OnClickClose(); }
  virtual void OnClick_ChangeBtn() {}
  virtual void OnClick_RemoveBtn() {}
  OPERATIONS(OnClick_BackBtn, OnClick_ChangeBtn, OnClick_RemoveBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override { SetPick(cell.Thing().uid()); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 protected:
  virtual std::vector<int64_t> Offer() = 0;            // in the order of the list
  virtual int64_t Placed() const { return kNothing; }  // the pick where nothing is offered
  virtual bool IsOwned(int64_t uid) const = 0;
  virtual void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) = 0;  // kNothing: empty
  virtual void ShowPick() = 0;  // its texts, and which buttons it has

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(things_.size()); }

  std::vector<int64_t> things_;
  int64_t pick_ = kNothing;
};
