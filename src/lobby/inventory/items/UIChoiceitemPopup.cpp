/*
 * Lets the player pick one entry of a list, which is either the contents of a ticket or the weapon
 * looks of one hero. InitComponent reads the kind from the board, clears what the last opening
 * left and fills the one list that applies. A touched cell comes back through OnClick_Item, which
 * moves selectedIdx_ and redraws; Chosen turns that index into a reward for the texts and the
 * requests. The button then leads to UseTicket by way of a question, or straight to WearSkin. A
 * look is only tried on the stage until the server agrees, and onHidden puts the real one back.
 */
#include "lobby/inventory/items/UIChoiceitemPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/anchor.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/inventory/items/UIItemPackageInfoPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/characters.h"
#include "rules/rewards.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIChoiceitemPopup)
SCREEN_LAYOUT(UIChoiceitemPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using ePosType = UIItemListSlot::ePosType;

// Both keys are written before ShowUI, because InitComponent reads them while the popup opens.
void UIChoiceitemPopup::OpenTicket(int64_t uid) {
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::ItemUID>(uid);
  board.SetValue<EParamType::ChoicePopupType>(toNumber(eChoicePopupType::SELECT_ITEM));
  LobbyUIManager::Instance()->ShowUI("ChoiceitemPopup");
}

// --- What there is to choose from

void UIChoiceitemPopup::onCreated() {
  Super::onCreated();
  // Measured once, from the layout. InitComponent subtracts from this value at each opening;
  // starting from the current height would make the window shrink again and again.
  if (kWindow) height_ = kWindow->height();
  if (!ChoiceItemList) return;
  ChoiceItemList->EventUpdate = {this, &UIChoiceitemPopup::UpdateCell};
  ChoiceItemList->EventGetItemCount = {this, &UIChoiceitemPopup::Count};
}

void UIChoiceitemPopup::onShown() {
  // The lists and the selection are renewed before the base shows anything, so no cell is drawn
  // from the last opening.
  InitComponent();
  Super::onShown();
}

static void showInHand(const CharData& hero) {
  if (auto* stage = RenderTargetChar::Instance()) stage->SetCostumeWeapon(&hero, true);
}

void UIChoiceitemPopup::onHidden() {
  Super::onHidden();
  // TryOn may have left another look on the stage; the untouched record restores it.
  if (IsForSkin() && charData_) showInHand(*charData_);
}

void UIChoiceitemPopup::InitComponent() {
  using enum eChoicePopupType;
  const auto type = UIValue::Instance()->GetValue<EParamType::ChoicePopupType>();
  // Without the key the kind of the last opening stays in force.
  if (type) choiceType_ = static_cast<eChoicePopupType>(*type);
  selectedIdx_ = -1;
  packageInItems_.clear();
  havebooklist_.clear();
  // FindItem runs for tickets only. If an old ticket stayed here, IsUsable could still hold while
  // looks are shown.
  item_ = nullptr;
  row_ = nullptr;
  if (choiceType_ == SELECT_ITEM) ListRewards();
  if (choiceType_ == SELECT_WEAPON_SKIN) ListSkins();
  Utility::SetActive(kRunCntBtnObj, choiceType_ == SELECT_ITEM && IsUsable() && MaxCount() > 1);
  if (kWearer) {
    constexpr float kBeside = 204;  // both windows lie in the middle together
    kWearer->setActive(IsForSkin());
    kWearer->parent()->setPosition({IsForSkin() ? kBeside : 0, 0, 0});
  }
  if (!ChoiceItemList) return;
  ChoiceItemList->UpdateList();
  if (!kWindow) return;
  // With 5 columns, 4 entries fit in one line and the window loses the height of one cell; 6
  // entries keep the full height.
  const bool isOneLine = Count() <= ChoiceItemList->ColumnCount;
  kWindow->setHeight(height_ - (isOneLine ? toInt(ChoiceItemList->TotalItemSize().y) : 0));
  engine::Fitted::layOutBelow(*kWindow->object()->parent());
}

void UIChoiceitemPopup::ListRewards() {
  FindItem();
  if (row_) packageInItems_ = UIItemPackageInfoPopup::ContentsOf(*row_);
}

void UIChoiceitemPopup::ListSkins() {
  const auto slot = UIValue::Instance()->GetValue<EParamType::CharEquipWeaponSlot>();
  charData_ = account().GetCharData(UIValue::Instance()->GetValue<EParamType::CharSelUID>().value_or(0));
  if (!slot || !charData_) return;
  weaponSlotType_ = static_cast<eWeaponSlot>(*slot);
  // A page passes if it is in the weapon group, the player has a book record for it, and the
  // weapon belongs to this hero. Having the weapon at present is not asked.
  havebooklist_ = account().GameClientTable->FindAllBook([this](const auto& page) {
    if (page.Group != toNumber(eBookGroup::Weapon) || !account().GetWeaponBookData(page.ItemID)) return false;
    const auto* weapon = Rows().FindWeapon(page.ItemID);
    return weapon && weapon->CharacterID == charData_->TableID;
  });
  // The look now worn starts out selected. If it is not among the pages, selectedIdx_ stays at -1.
  const auto worn =
      std::ranges::find(havebooklist_, WornSkin(), [](const auto* page) { return page->ItemID; });
  if (worn != havebooklist_.end()) selectedIdx_ = static_cast<int32_t>(worn - havebooklist_.begin());
}

void UIChoiceitemPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  // The cell looks for its host among the components of this object; without it a touch would not
  // reach OnClick_Item.
  slot->ParentGO = object();
  const auto place = static_cast<size_t>(index);
  if (IsForSkin())
    slot->UpdateSlot(ePosType::EquipWeaponSkin, index, havebooklist_[place], index == selectedIdx_);
  else
    slot->UpdateSlot(ePosType::Select_Item, index, packageInItems_[place], index == selectedIdx_);
}

// --- Choosing

void UIChoiceitemPopup::OnClick_Item(UIItemListSlot& cell) {
  // Touching the selected cell again gives -1, which means no choice.
  selectedIdx_ = cell.Index() == selectedIdx_ ? -1 : cell.Index();
  Renewal();
}

void UIChoiceitemPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (ChoiceItemList) ChoiceItemList->RefreshNotMove();
  if (kSelectBtn) kSelectBtn->setEnabled(selectedIdx_ != -1);
  // With no choice left, the hero goes back to the look from the record.
  if (IsForSkin() && charData_) TryOn(selectedIdx_ != -1 ? Chosen().Index : WornSkin());
  ShowChosen();
}

// Needs a selection: -1 cast to size_t would index far outside the list. A reward of 5 pieces with
// a use count of 3 comes out as 15, while a look always counts as 1.
RewardData UIChoiceitemPopup::Chosen() const {
  const auto place = static_cast<size_t>(selectedIdx_);
  if (IsForSkin()) return {toNumber(eREWARDTYPE::WEAPON), havebooklist_[place]->ItemID, 1};
  const auto& reward = *packageInItems_[place];
  return {reward.ProductType, reward.ProductIndex, reward.ProductValue * UseCount()};
}

// The number in the chosen reward's name depends on the count, so the text follows it. FindItem
// also comes through here during InitComponent, when selectedIdx_ is already -1 and only the
// prompt is shown.
void UIChoiceitemPopup::SetUseCount(int32_t count) {
  Super::SetUseCount(count);
  ShowChosen();
}

void UIChoiceitemPopup::ShowChosen() {
  constexpr int32_t kChoose = 1049304, kChooseSkin = 1049305;
  FLocalizeString::SetLabel(kDescLabel, selectedIdx_ != -1 ? GameSupport::GetProductName(Chosen())
                                                           : FLocalizeString::Instance()->GetText(
                                                                 IsForSkin() ? kChooseSkin : kChoose));
}

void UIChoiceitemPopup::OnClick_ChangeBtn() {
  constexpr int32_t kTake = 116;
  if (selectedIdx_ == -1) return;
  if (IsForSkin()) return WearSkin();
  Ask(FLocalizeString::Instance()->GetText(kTake, GameSupport::GetProductName(Chosen())),
      {this, &UIChoiceitemPopup::UseTicket});
}

// --- A ticket

void UIChoiceitemPopup::UseTicket() {
  // The choice is tested again because the question was open in between. What is sent is the Value
  // of the chosen row, not its position in the list.
  if (selectedIdx_ != -1)
    Send(UseCount(), packageInItems_[static_cast<size_t>(selectedIdx_)]->Value,
         {this, &UIChoiceitemPopup::OnNetTicket});
}

void UIChoiceitemPopup::OnNetTicket(int32_t result, std::shared_ptr<PktMsgType>) {
  // On failure the popup stays open with its choice. Otherwise the rewards wait until a hero among
  // them has been seen.
  if (result == 0) AfterHero({this, &UIChoiceitemPopup::ShowWhatCame});
}

void UIChoiceitemPopup::ShowWhatCame() {
  ShowRewards();
  RefreshBag();
  // The popups from which a ticket can be opened are closed too, as they would still show it as it
  // was before its use.
  for (const char* opener : {"ItemPackageInfoPopup", "ItemInfoPopup"})
    LobbyUIManager::Instance()->HideUI(opener, false);
  OnClickClose();
}

// --- The look of a weapon

int32_t UIChoiceitemPopup::WornSkin() const {
  return weaponSlotType_ == eWeaponSlot::MAIN ? charData_->EquipWeaponSkinTID
                                              : charData_->EquipWeapon2SkinTID;
}

// The record stays as it is until the player agrees.
void UIChoiceitemPopup::TryOn(int32_t skin) const {
  CharData tried = *charData_;
  tried.EquipWeaponSkinTID = skin;
  showInHand(tried);
}

// A selection exists here only if ListSkins found the hero, so charData_ is set.
void UIChoiceitemPopup::WearSkin() {
  const int32_t skin = Chosen().Index;
  const bool isMain = weaponSlotType_ == eWeaponSlot::MAIN;
  const CharData& hero = *charData_;
  // Nothing would change, so the popup closes without a request.
  if (WornSkin() == skin) return OnClickClose();
  if (request_.IsPending()) return;
  // The request carries both slots, so the one not being changed is sent back as it is: a new look
  // for the second slot goes out with the main slot's present EquipWeaponSkinTID.
  request_ = Send_ReqEquipWeaponChar(hero.CUID, hero.CostumeColor, hero.CostumeStateFlag, hero.EquipWeaponUID,
                                     hero.EquipWeapon2UID, isMain ? skin : hero.EquipWeaponSkinTID,
                                     isMain ? hero.EquipWeapon2SkinTID : skin,
                                     {this, &UIChoiceitemPopup::OnNetSkin});
}

void UIChoiceitemPopup::OnNetSkin(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  LobbyUIManager::Instance()->Renewal("CharInfoPanel");
  OnClickClose();
}
