#pragma once
// ItemPopup: the base of the screens that use an item. The board names it: ItemUID of one that the player
// has, or -1 and its row in ItemTableID. Only what the board names by its unique id can be used.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/enums/items.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"

class ItemPopup : public FComponent {
  CLASS(ItemPopup, FComponent)

  Ref<Label> kNameLabel, kDescLabel;
  Ref<UIItemListSlot> kItemListSlot;
  Ref<SceneObject> kRunCntBtnObj;  // for several at once
  Ref<Label> kRunCntLabel;
  FIELDS(kNameLabel, kDescLabel, kItemListSlot, kRunCntBtnObj, kRunCntLabel)

  // --- How many: as many as there are, up to the limit of one use
  void OnClick_ItemUseCntPlus() { SetUseCount(useCount_ + 1); }
  void OnClick_ItemUseCntMinus() { SetUseCount(useCount_ - 1); }
  void OnClick_ItemUseCntMax() { SetUseCount(MaxCount()); }
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ItemUseCntPlus, OnClick_ItemUseCntMinus, OnClick_ItemUseCntMax, OnClick_BackBtn)

  int32_t UseCount() const { return useCount_; }

 protected:
  using Row = GameTable::Item::Param;
  void FindItem();
  void ShowItem();
  bool IsUsable() const { return isNamed_ && item_ && row_ && row_->Type == toNumber(eITEMTYPE::USE); }
  eITEMSUBTYPE Use() const { return static_cast<eITEMSUBTYPE>(row_->SubType); }
  int32_t MaxCount() const;
  virtual void SetUseCount(int32_t count);

  bool Prepare();                // before each request; false: not now
  std::string Question() const;  // whether to use it
  void Ask(const std::string& question, Callback<void()> onYes);
  void Send(int32_t count, int32_t value, const OnReceiveCallBack& answer);
  void Buy(int32_t count, const OnReceiveCallBack& answer);  // what its offer in the store holds
  void AfterHero(const Callback<void()>& next);              // one who came with the rewards is seen first
  void ShowRewards();
  void GreetCards();
  void RefreshBag();

  Shared<ItemData> item_;  // null: the player has none
  const Row* row_ = nullptr;
  Request request_;

 private:
  bool isNamed_ = false;
  int32_t useCount_ = 1;
  SharedList<CardBookData> precardbooklist_;
};
