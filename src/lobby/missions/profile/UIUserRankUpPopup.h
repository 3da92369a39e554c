#pragma once
// UIUserRankUpPopup: the account has a new rank. It shows what the rank has brought, what the next one will
// bring, and then tells what it has opened. The board says which rank (UserLevel).
//
// The result of a stage waits until this popup is gone.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"

class UIUserRankUpPopup : public FComponent {
  CLASS(UIUserRankUpPopup, FComponent)

  Ref<Label> kDesceLabel;

  // --- Each reward is an item or goods
  Ref<UIItemListSlot> kItemListSlot_Now, kItemListSlot_Next;
  Ref<UIGoodsUnit> kGoodsUnit_Now, kGoodsUnit_Next;
  Ref<Label> kitemnameLabel_Now, kitemnameLabel_Next;
  Ref<SceneObject> kNextObj;  // holds all of the next one; hidden at the last rank

  Ref<Button> knextBtn;
  FIELDS(kDesceLabel, kItemListSlot_Now, kItemListSlot_Next, kGoodsUnit_Now, kGoodsUnit_Next,
         kitemnameLabel_Now, kitemnameLabel_Next, kNextObj, knextBtn)

  void OnClick_NextBtn() { OnClickClose(); }
  OPERATIONS(OnClick_NextBtn)

  void OnClickClose() override;
  void OnUIOpen() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;
  void onFrame() override;

 private:
  enum class Step { None, Presenting, Skipped };
  Step step_ = Step::None;
};
