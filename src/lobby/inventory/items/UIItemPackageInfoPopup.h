/*
 * Declares a popup that lists the contents of a bundle item and the slot that draws one line of
 * them. The popup owns the vector of rows, while the rows themselves belong to the game tables and
 * are only pointed to.
 */
#pragma once
// UIItemPackageInfoPopup: what a box, a package or a ticket holds, and its opening. UIPackageItemListSlot is
// a line of it.

#include "core/widgets/FList.h"
#include "lobby/inventory/items/ItemPopup.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"

class UIPackageItemListSlot : public FSlot {
  CLASS(UIPackageItemListSlot, FSlot)

  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<Label> kTextLabel;
  FIELDS(kRewardListSlot, kTextLabel)

  void UpdateSlot(const GameTable::Random::Param& content);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)
};

class UIItemPackageInfoPopup : public ItemPopup {
  CLASS(UIItemPackageInfoPopup, ItemPopup)

  Ref<SceneObject> kRunBtnObj;
  Ref<FList> PackageListInstance;
  // The name in quotes is also the key of the list in SCREEN_LAYOUT, so the two have to change
  // together.
  FIELDS(kRunBtnObj, (PackageListInstance, "_PackageListInstance"))

  static std::vector<const GameTable::Random::Param*> ContentsOf(const GameTable::Item::Param& item);

  void OnClick_RunBtn();
  void OnClick_ItemUseCnt();
  OPERATIONS(OnClick_RunBtn, OnClick_ItemUseCnt)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  void UpdateRow(int32_t index, SceneObject* row);
  // Serves as the list's row count and as the upper bound that UpdateRow checks.
  int32_t Count() { return static_cast<int32_t>(packageInItems_.size()); }
  // Runs once the player has agreed to the question.
  void Open();
  void OnNetPackage(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetRandom(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void ShowWhatCame();
  std::vector<const GameTable::Random::Param*> packageInItems_;
};
