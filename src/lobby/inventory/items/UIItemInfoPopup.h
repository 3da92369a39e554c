#pragma once
// UIItemInfoPopup: all about an item, where more of it can be found, and its use. What holds other things has
// a screen of its own, UIItemPackageInfoPopup. Rewards of heroes show their motions here, too: the board then
// names no item, but LobbyAnimTableID and RandomTableID.

#include "core/widgets/FTab.h"
#include "engine/ui/grid.h"
#include "lobby/characters/pickers/UICharSeletePopup.h"
#include "lobby/inventory/UIAcquisitionInfoUnit.h"
#include "lobby/inventory/items/ItemPopup.h"

class UIItemInfoPopup : public ItemPopup, public CharacterTaker {
  CLASS(UIItemInfoPopup, ItemPopup)

  NESTED_ENUM(eItemInfoType, int32_t, Info = 0, Get = 1, MAX_ = 2)  // the tabs

  Ref<SceneObject> kInfo, kAcquisition;  // the pages
  Ref<SceneObject> kItemInfoTypeTabRoot;
  Ref<FTab> kItemInfoTypeTab;
  Ref<UIAcquisitionInfoUnit> kAcquisitionInfoUnit;
  Ref<SceneObject> kSelBtn, kRunBtn;
  Ref<engine::Grid> kButtons;  // holds those two and the count
  FIELDS(kInfo, kAcquisition, kItemInfoTypeTabRoot, kItemInfoTypeTab, kAcquisitionInfoUnit, kSelBtn, kRunBtn,
         kButtons)

  void OnClick_SelBtn();
  void OnClick_RunBtn();
  void OnClick_ItemUseCnt();
  OPERATIONS(OnClick_SelBtn, OnClick_RunBtn, OnClick_ItemUseCnt)

  void TakeCharacter(const Shared<CharData>& character) override;  // who gets the next grade

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnItemInfoTypeTabSelect(int32_t nSelect, SelectEvent type);
  void ShowMotion();
  void ShowButtons();

  void ChooseCharacter();
  void ShowCharacters();
  void AskForReset();
  void AskForTickets(eGOODSTYPE ticket, int64_t each, int64_t limit);
  void AskForSlots();
  int32_t SlotsAfter() const;
  void AddSlots();
  void UseChosen() { Send(UseCount(), 0, {this, &UIItemInfoPopup::OnNetUseItem}); }
  void BuyChosen() { Buy(UseCount(), {this, &UIItemInfoPopup::OnNetUseItem}); }

  void OnNetUseItem(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetResult_Renewal();
  void OnCharGradeUp(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void ShowWhatIsLeft();
};
