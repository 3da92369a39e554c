#pragma once
// UIChoiceitemPopup: one thing of several. It is a reward for a ticket, or the look of a hero's weapon, of
// those that the player once had. The board says which (ChoicePopupType), and names the ticket as for every
// ItemPopup, or the hero and the slot (CharSelUID, CharEquipWeaponSlot).

#include "core/widgets/FList.h"
#include "engine/ui/button.h"
#include "lobby/inventory/items/ItemPopup.h"
#include "state/records/characters.h"

class UIChoiceitemPopup : public ItemPopup, public ItemCellHost {
  CLASS(UIChoiceitemPopup, ItemPopup)

  NESTED_ENUM(eChoicePopupType, int32_t, NONE = 0, SELECT_ITEM = 1, SELECT_WEAPON_SKIN = 2)

  Ref<Button> kSelectBtn;
  Ref<FList> ChoiceItemList;
  Ref<Widget> kWindow;       // lower when one line is enough
  Ref<SceneObject> kWearer;  // the hero, who holds the chosen look
  FIELDS(kSelectBtn, (ChoiceItemList, "_ChoiceItemList"), kWindow, kWearer)

  static void OpenTicket(int64_t uid);

  void OnClick_ChangeBtn();
  OPERATIONS(OnClick_ChangeBtn)

  void OnClick_Item(UIItemListSlot& cell) override;  // once more: not any longer
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 protected:
  void SetUseCount(int32_t count) override;

 private:
  bool IsForSkin() const { return choiceType_ == eChoicePopupType::SELECT_WEAPON_SKIN; }
  void ListRewards();
  void ListSkins();
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() {
    return static_cast<int32_t>(IsForSkin() ? havebooklist_.size() : packageInItems_.size());
  }
  void ShowChosen();
  RewardData Chosen() const;

  void UseTicket();
  void WearSkin();
  int32_t WornSkin() const;
  void TryOn(int32_t skin) const;
  void OnNetTicket(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void ShowWhatCame();
  void OnNetSkin(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  eChoicePopupType choiceType_ = eChoicePopupType::NONE;
  int32_t selectedIdx_ = -1;
  int32_t height_ = 0;  // of the window with two lines
  std::vector<const GameTable::Random::Param*> packageInItems_;
  Shared<CharData> charData_;
  eWeaponSlot weaponSlotType_ = eWeaponSlot::MAIN;
  std::vector<const GameClientTable::Book::Param*> havebooklist_;
};
