/*
 * Keeps one choice that the list, the comparison and the buttons share. chardata_, slot_ and
 * weapons_ are set when the popup is shown, and after that clicks move chosen_ alone. As the
 * ItemCellHost of its cells it tells them their marks and takes their clicks, which end in
 * SetSeleteWeaponUID. Pair holds both places at once, so that what is carried and what is wanted
 * can be compared as a whole.
 */
#pragma once
// UICharWeaponSeletePopup: all weapons that the character can carry, for one of its two places, and what the
// chosen one would change.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "rules/combat_stats.h"
#include "state/records/characters.h"

class UICharWeaponSeletePopup : public FComponent, public ItemCellHost {
  CLASS(UICharWeaponSeletePopup, FComponent)

  Ref<Button> kBackBtn;
  Ref<UIStatusUnit> kCharStatusUnit_ATK, kCharStatusUnit_CRI;  // the character, now and with the chosen one
  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel, kLevelLabel;
  Ref<Sprite> kWakeSpr;
  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel;
  Ref<Sprite> kSPIconSpr;
  Ref<Label> kSPLabel;
  Ref<UIStatusUnit> kWeaponStatusUnit_ATK, kWeaponStatusUnit_CRI;
  std::vector<Ref<Sprite>> kGemSlotLockList;
  std::vector<Ref<Picture>> kGemTexList;
  std::vector<Ref<Button>> kGemChangeBtnList;
  Ref<Button> kChangeBtn;
  Ref<Label> kChangeBtnLb;
  Ref<Sprite> kWeaponSlotSpr;
  Ref<Label> kWeaponNameLabel;
  Ref<FList> ItemListInstance;
  FIELDS(kBackBtn, kCharStatusUnit_ATK, kCharStatusUnit_CRI, kGradeSpr, kNameLabel, kLevelLabel, kWakeSpr,
         kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel, kWeaponStatusUnit_ATK,
         kWeaponStatusUnit_CRI, kGemSlotLockList, kGemTexList, kGemChangeBtnList, kChangeBtn, kChangeBtnLb,
         kWeaponSlotSpr, kWeaponNameLabel, (ItemListInstance, "_ItemListInstance"))

  int64_t SeleteWeaponUID() const { return chosen_ ? chosen_->WeaponUID : -1; }
  void SetSeleteWeaponUID(int64_t uid);

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_GemChangeBtn(int32_t index);
  void OnClick_ChangeBtn();
  OPERATIONS(OnClick_BackBtn, OnClick_GemChangeBtn, OnClick_ChangeBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override { SetSeleteWeaponUID(cell.Thing().uid()); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  struct Pair {  // of what the character carries
    // Uids of weapons; 0 stands for an empty place.
    int64_t main, sub;
    // Lets OnClick_ChangeBtn see in one comparison whether either place would change.
    bool operator==(const Pair&) const = default;
  };
  // Reads chardata_ without a check, so it may be called only after InitComponent has found a
  // character. The same holds for WithChosen and RemovesSecond.
  Pair Carried() const { return {chardata_->EquipWeaponUID, chardata_->EquipWeapon2UID}; }
  Pair WithChosen() const;
  bool RemovesSecond() const;
  void ShowChange();
  void ShowChosen();
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(weapons_.size()); }
  void OnNetWeaponCharEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> chardata_;
  // Null when there is no character, no place or no weapon to list; SeleteWeaponUID then returns
  // -1.
  Shared<WeaponData> chosen_;
  // Carried weapons come first, with that of the place in slot_ in front, then the free ones in
  // sorted order. List indexes refer to this order.
  SharedList<WeaponData> weapons_;
  eWeaponSlot slot_ = eWeaponSlot::MAIN;
};
