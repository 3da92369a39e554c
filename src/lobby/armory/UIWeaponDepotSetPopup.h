#pragma once
// UIWeaponDepotSetPopup: the sets that weapons of the armory can make. For the chosen one it tells what each
// step brings, and which weapons belong to it.

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"

class UIWeaponDepotSetPopup : public FComponent {
  CLASS(UIWeaponDepotSetPopup, FComponent)

  Ref<Label> kSelDepotSetLabel;                                // the set
  Ref<Label> kValueText;                                       // its steps
  Ref<Label> kSupportTeamLabel;                                // how many of its weapons are in the armory
  Ref<Label> kTotalLabel;                                      // what all weapons and sets bring together
  Ref<FList> EquippedWeaponListInstance, ArsenalListInstance;  // the sets; the weapons of this one
  FIELDS(kSelDepotSetLabel, kValueText, kSupportTeamLabel, kTotalLabel,
         (EquippedWeaponListInstance, "_EquippedWeaponListInstance"),
         (ArsenalListInstance, "_ArsenalListInstance"))

  void SetClick_WeaponDepotSetIdx(int32_t index);

  void OnClick_closeBtn() { OnClickClose(); }
  OPERATIONS(OnClick_closeBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateEquippedWeaponListSlot(int32_t index, SceneObject* row);
  void UpdateArsenalListSlot(int32_t index, SceneObject* cell);
  int32_t SetCount() { return static_cast<int32_t>(sets_.size()); }
  int32_t WeaponCount() { return static_cast<int32_t>(weapons_.size()); }

  std::vector<int32_t> sets_;  // by their groups
  int32_t selected_ = 0;
  std::vector<const GameClientTable::Book::Param*> weapons_;  // of that set
};

// A set.
class UIArmorySetEffectSlot : public FSlot {
  CLASS(UIArmorySetEffectSlot, FSlot)

  Ref<Sprite> kSelectSpr;
  Ref<Label> kNameLabel, kCntLabel, kTotalEffectLabel;
  FIELDS(kSelectSpr, kNameLabel, kCntLabel, kTotalEffectLabel)

  void UpdateSlot(int32_t index, int32_t selectIdx, int32_t setEffectGroupID);

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  int32_t index_ = 0;
};

// A weapon of a set: covered while it isn't in the armory, a riddle until the player has had it.
class UIArmoryNeedItemSlot : public FSlot {
  CLASS(UIArmoryNeedItemSlot, FSlot)

  Ref<UIItemListSlot> kWeaponSlot;
  Ref<SceneObject> kEmptyObj;
  FIELDS(kWeaponSlot, kEmptyObj)

  void UpdateSlot(const GameClientTable::Book::Param& weaponBookTableData);
};
