#pragma once
// UIWeaponGemSeletePopup: the gems in the four places of a weapon. The player tries what he likes on a copy
// of it; the weapon gets them when he agrees.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIGemOptUnit.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "rules/combat_stats.h"

class UIWeaponGemSeletePopup : public FComponent, public ItemCellHost {
  CLASS(UIWeaponGemSeletePopup, FComponent)

  std::vector<Ref<UIStatusUnit>> kCharStatusUnit;  // HP, ATK, DEF, CRI: as it was, and now
  Ref<SceneObject> kInfo;                          // the gem that is looked at
  Ref<Label> kNameLabel, kLevelLabel;
  Ref<UIStatusUnit> kWeaponStatusUnit_00, kWeaponStatusUnit_01;
  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  std::vector<Ref<Sprite>> kLockList;  // one each for a place
  std::vector<Ref<Picture>> kGemTexList;
  std::vector<Ref<Button>> kGemSeleteBtnList;
  Ref<Sprite> kSelEquipSpr;
  Ref<FList> ItemListInstance;
  FIELDS(kCharStatusUnit, kInfo, kNameLabel, kLevelLabel, kWeaponStatusUnit_00, kWeaponStatusUnit_01,
         kGemOptList, kLockList, kGemTexList, kGemSeleteBtnList, kSelEquipSpr,
         (ItemListInstance, "_ItemListInstance"))

  const std::array<int64_t, 4>& TriedGems() const { return tried_.SlotGemUID; }
  int64_t SeleteGemUID() const { return gemdata_ ? gemdata_->GemUID : -1; }
  void SetSeleteGemUID(int64_t uid);  // into the chosen place, or out of it
  void SetEquipSlot(int32_t slot);

  void OnClick_SeleteBtn(int32_t index);
  void OnClick_GemAutoEpuipBtn();
  void OnClick_GemRemoveBtn();
  void OnClick_ChangeBtn();
  OPERATIONS(OnClick_SeleteBtn, OnClick_GemAutoEpuipBtn, OnClick_GemRemoveBtn, OnClick_ChangeBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override { SetSeleteGemUID(cell.Thing().uid()); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void ListGems();
  void ShowLocks();
  void ShowGem();
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(gems_.size()); }
  void OnNetGemWeaponEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<WeaponData> weapondata_;
  WeaponData tried_;  // the same with the gems that the player tries
  SharedList<GemData> gems_;
  Shared<GemData> gemdata_;
  GameSupport::StatusAry statusAry_{};
  int32_t equipslot_ = -1;
};
