#pragma once
// UIArmoryPopup: what makes all heroes stronger at once. Teams of cards add to their life; weapons that hang
// in the armory add to their attack, and more so when several belong to one set.
//
// Whoever opens it says on the board for which content the team is (CardFormationType).
//
// Each place of the armory has a row in ItemReqList. They are opened one after the other, by players who have
// collected enough weapons. The server keeps the armory; this only shows it and asks for changes.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "lobby/armory/UICardArmoryTeamSlot.h"

class UIArmoryPopup : public FComponent {
  CLASS(UIArmoryPopup, FComponent)

  Ref<SceneObject> kCardTeamNoneObj;
  Ref<UICardArmoryTeamSlot> kCardArmoryTeamSlot;  // or the one above
  Ref<Label> kHPLabel, kATKLabel;                 // all that it brings
  Ref<FList> ArmoryListInstance;
  FIELDS(kCardTeamNoneObj, kCardArmoryTeamSlot, kHPLabel, kATKLabel,
         (ArmoryListInstance, "_ArmoryListInstance"))

  void OnClick_ChangeBtn();  // another team
  void OnClick_HelpBtn();    // the sets of weapons
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ChangeBtn, OnClick_HelpBtn, OnClick_BackBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void SetCardTeam();
  void SetWeaponArmory();
  void UpdateArmoryListSlot(int32_t index, SceneObject* row);
  int32_t GetArmoryElementCount() { return static_cast<int32_t>(places_.size()); }

  eCharSelectFlag content_ = eCharSelectFlag::USER_INFO;  // other popups change what the board says
  std::vector<const GameTable::ItemReqList::Param*> places_;
};

// A place of the armory, with a weapon or without, or still locked.
class UIArmoryListSlot : public FSlot {
  CLASS(UIArmoryListSlot, FSlot)

  Ref<UIItemListSlot> kWeaponSlot;
  Ref<SceneObject> kLightObj;  // while a weapon hangs there; may be missing
  Ref<SceneObject> kEmptyObj;  // it is open, and no weapon hangs there
  Ref<SceneObject> kLockObj;
  // While it is locked, one of these: too few weapons were collected, another place comes first, or it opens.
  Ref<SceneObject> kTooFewObj, kLaterObj, kOpenObj;
  Ref<Label> kCountLabel, kMissingLabel;  // weapons that were collected, and how many are missing
  FIELDS(kWeaponSlot, kLightObj, kEmptyObj, kLockObj, kTooFewObj, kLaterObj, kOpenObj, kCountLabel,
         kMissingLabel)

  // Its weapon, 0 for none, and what it costs to open it.
  void UpdateSlot(int64_t weaponUID, const GameTable::ItemReqList::Param& itemLimitData);

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void ShowLock();
  bool CanOpen() const;
  void OnItemReqCheck();
  void OnNet_AckAddSlotInWpnDepot(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int64_t weaponUID_ = 0;
  const GameTable::ItemReqList::Param* itemLimitData_ = nullptr;
};
