/*
 * Lists the costumes of the book and shows the selected one on its hero, with switches for hair,
 * accessories and color. selected_ drives everything: SetCostumeChar derives costume_ and look_
 * from it and dresses the model, then Renewal shows whether the costume is owned, for sale or
 * found elsewhere. The switches change only look_, and Restore carries that to the model and the
 * buttons. costume_ is null when selected_ isn't in the table, so what uses it checks first or is
 * called after such a check.
 */
#include "lobby/book/UIBookCostumeListPopup.h"

#include <algorithm>

#include "assets/audio/SoundManager.h"
#include "battle/player/costume/CostumeUnit.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/grid.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/costume/buy_costume.h"
#include "lobby/characters/list/UICharMainPanel.h"
#include "lobby/characters/list/character_order.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/costumes.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookCostumeListPopup)
SCREEN_LAYOUT(UIBookCostumeListPopup, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}},
                                       .rows = {{"_BookCostumeListInstance", "UICostumeListSlot"}}})

void UIBookCostumeListPopup::onCreated() {
  Super::onCreated();
  if (!BookCostumeListInstance) return;
  BookCostumeListInstance->EventUpdate = {this, &UIBookCostumeListPopup::UpdateCostume};
  BookCostumeListInstance->EventGetItemCount = {this, &UIBookCostumeListPopup::CostumeCount};
}

void UIBookCostumeListPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// The stage and the voice live outside this popup, so both are ended here; either manager may be
// absent by then.
void UIBookCostumeListPopup::onHidden() {
  Super::onHidden();
  if (SoundManager* sounds = SoundManager::Instance()) sounds->StopVoice();
  if (auto* stage = RenderTargetChar::Instance()) stage->DestroyRenderTarget();
}

void UIBookCostumeListPopup::OnClickClose() {
  RenewBookCover();
  Super::OnClickClose();
}

// --- Which are listed

void UIBookCostumeListPopup::InitComponent() {
  filter_ = CharacterFilter::kAll;
  rows_ = BookRowsOf(eBookGroup::Costume);
  // With no rows, -1 stands for no selection.
  selected_ = rows_.empty() ? -1 : rows_.front()->ItemID;
  SetCostumeChar();
  // Written while rows_ is still unfiltered. SetFilterWeapon leaves the label alone, so it keeps
  // the total.
  FLocalizeString::SetLabel(kHaveLimitedLabel, "/{0:#,##0}", CostumeCount());
  if (BookCostumeListInstance) BookCostumeListInstance->UpdateList();
}

void UIBookCostumeListPopup::SetFilterWeapon(int32_t charFilter) {
  if (charFilter == filter_) return;
  filter_ = charFilter;
  // Starts from the full list each time, since the rows dropped by an earlier filter may be wanted
  // again.
  rows_ = BookRowsOf(eBookGroup::Costume);
  const auto& heroes = Rows().Characters.rows();
  if (filter_ != CharacterFilter::kAll)
    std::erase_if(rows_, [&](const BookRow* row) {
      const auto* costume = Rows().FindCostume(row->ItemID);
      const auto hero =
          costume ? std::ranges::find(heroes, costume->CharacterID, &CharacterRow::ID) : heroes.end();
      // The hero's place in the table picks the bit: with filter_ 8, place 3 gives 8 >> 3 & 1 = 1
      // and the costume stays, while place 2 gives 0 and it goes. The mask keeps the shift below
      // 32, so place 35 reads bit 3 as well. Costumes without a row or a wearer in the tables are
      // dropped.
      return hero == heroes.end() || !(static_cast<uint32_t>(filter_) >> ((hero - heroes.begin()) & 31) & 1);
    });
  if (BookCostumeListInstance) BookCostumeListInstance->UpdateList();
  // Moves the selection into the filtered list. If nothing passes, the old costume stays on the
  // hero.
  if (!rows_.empty()) OnClick_Costume(rows_.front()->ItemID);
}

void UIBookCostumeListPopup::UpdateCostume(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UICostumeListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  const auto place = static_cast<size_t>(index);
  slot->UpdateSlot(selected_, index, place < rows_.size() ? rows_[place] : nullptr);
}

void UIBookCostumeListPopup::OnClick_Costume(int32_t costumeId) {
  // A second click on the same costume must not reset the hair, accessories and color that were
  // chosen for it.
  if (costumeId == selected_) return;
  selected_ = costumeId;
  // Renewal reads costume_, so that has to be replaced first.
  SetCostumeChar();
  Renewal(false);
}

void UIBookCostumeListPopup::OnClick_FilterBtn() {
  UIValue::Instance()->SetValue<EParamType::FilterOpenUI>("BookCostumeListPopup");
  LobbyUIManager::Instance()->ShowUI("ItemFilterPopup");
}

// --- On its hero

void UIBookCostumeListPopup::SetCostumeChar() {
  costume_ = Rows().FindCostume(selected_);
  if (!costume_) return;
  // Each newly selected costume begins with its first look, not with the switches of the previous
  // one.
  look_ = CostumeLook::First(*costume_);
  if (auto* stage = RenderTargetChar::Instance()) {
    stage->object()->setActive(true);
    // The model has to be set up before the hero is fetched below to play the costume's animation.
    stage->InitRenderTargetChar(costume_->CharacterID, -1, selected_, true);
  }
  if (LobbyPlayer* hero = RenderTargetChar::Character())
    hero->PlayAniImmediate(eAnimation::Lobby_Costume, eFaceAnimation::Costume, 0);
  const auto& colors = CurrentGameConfig().CostumeGradeColor;
  const auto grade = static_cast<size_t>(costume_->Grade);
  FLocalizeString::SetLabel(kCostumeNameLabel, costume_->Name);
  // A grade beyond the configured colors leaves the label in the color it had.
  if (kCostumeNameLabel && grade < colors.size()) kCostumeNameLabel->setColor(colors[grade]);
  CostumePropertyBtnRenewal();
}

// Needs costume_ to be set, which both callers check. Whether there is hair to switch is known
// from the table, but accessories only from the body on the model, so this runs after the model
// was dressed.
void UIBookCostumeListPopup::CostumePropertyBtnRenewal() {
  const LobbyPlayer* hero = RenderTargetChar::Character();
  const CostumeBody* body = hero && hero->costumeUnit ? hero->costumeUnit->CostumeBody.get() : nullptr;
  setActive(kHairBtn, !costume_->HairModel.empty());
  setActive(kHairOn, look_.showsOwnHair);
  setActive(kHairOff, !look_.showsOwnHair);
  setActive(kAttachBtn, body && body->HasAccessory());
  setActive(kAttachOn, !look_.hidesAccessories);
  setActive(kAttachOff, look_.hidesAccessories);
  setActive(kColorBtn, costume_->ColorCnt != 1);
  // Colors count from 0 in look_ and from 1 on the label.
  FLocalizeString::SetLabel(kColorCountLabel, fillIn("{0}", look_.color + 1));
  const SceneObject* row = kColorBtn ? kColorBtn->object()->parent() : nullptr;
  // The buttons hidden above would leave gaps in their row.
  if (Grid* grid = row ? row->get<Grid>() : nullptr) grid->reposition();
}

void UIBookCostumeListPopup::Restore() {
  if (!costume_) return;
  if (auto* stage = RenderTargetChar::Instance())
    stage->SetCostumeBody(selected_, look_.color, look_.Flags(), nullptr);
  CostumePropertyBtnRenewal();
}

void UIBookCostumeListPopup::OnClick_HairBtn() {
  look_.showsOwnHair = !look_.showsOwnHair;
  Restore();
}
void UIBookCostumeListPopup::OnClick_AttachBtn() {
  look_.hidesAccessories = !look_.hidesAccessories;
  Restore();
}
void UIBookCostumeListPopup::OnClick_ColorBtn() {
  // Steps through the colors and wraps: with ColorCnt 3 it goes 0, 1, 2, 0. With a single color it
  // stays at 0.
  if (costume_) look_.color = look_.color + 1 < costume_->ColorCnt ? look_.color + 1 : 0;
  Restore();
}

// --- How to get it

void UIBookCostumeListPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kHaveLabel, "{0:#,##0}", static_cast<int32_t>(account().CostumeList.size()));
  // Everything about getting the costume is hidden first, because ShowWayToGetIt mostly switches
  // on what applies. For an owned costume all of it stays hidden.
  Utility::SetActive(kBuyBtn, false);
  setActive(kBuyGoodsUnit, false);
  if (kBuySaleValueLabel) Utility::SetActive(kBuySaleValueLabel->object()->parent(), false);
  Utility::SetActive(kNotBuyObjs, false);
  setActive(kAcquisitionInfoUnit, false);
  setActive(kDyeSpr, costume_ && costume_->UseDyeing != 0);
  if (costume_ && !account().HasCostume(selected_)) ShowWayToGetIt();
  // The cells are drawn with selected_, so they have to be refreshed after a new selection.
  if (BookCostumeListInstance) BookCostumeListInstance->RefreshNotMove();
}

void UIBookCostumeListPopup::ShowWayToGetIt() {
  if (!GameSupport::IsCostumeSold(*costume_)) {
    // Searches the whole group and not rows_, since a filter that matches nothing leaves a
    // selected costume outside the list.
    const auto all = BookRowsOf(eBookGroup::Costume);
    const auto row = std::ranges::find(all, selected_, &BookRow::ItemID);
    if (row == all.end()) return;
    // An AcquisitionID of 1 or more names a source to show; with 0 or less the row's own
    // description has to do.
    const bool isFound = (*row)->AcquisitionID >= 1;
    setActive(kAcquisitionInfoUnit, isFound);
    if (isFound && kAcquisitionInfoUnit) kAcquisitionInfoUnit->UpdateSlot((*row)->AcquisitionID);
    Utility::SetActive(kNotBuyObjs, !isFound);
    FLocalizeString::SetLabel(kNotBuyDesc, (*row)->Desc);
    return;
  }
  const auto price = GameSupport::GetCostumePrice(*costume_);
  // Sold, but without a price: neither button nor price appears.
  if (!price) return;
  Utility::SetActive(kBuyBtn, true);
  setActive(kBuyGoodsUnit, true);
  if (kBuyGoodsUnit) kBuyGoodsUnit->InitGoodsUnit(price->goods, price->value, true, false);
  if (!kBuySaleValueLabel) return;
  Utility::SetActive(kBuySaleValueLabel->object()->parent(), price->isOnSale);
  FLocalizeString::SetLabel(kBuySaleValueLabel, eTEXTID::GOODSTEXT_W, price->fullValue);
}

void UIBookCostumeListPopup::OnClick_CostumeBuyBtn() {
  if (!costume_) return;
  // A costume can be bought only for a hero that the player has. Otherwise a message offers the
  // way to the store.
  if (!account().GetCharDataByTableID(costume_->CharacterID))
    return MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, eTEXTID::MEET_WEARER_FIRST,
                                  {this, &UIBookCostumeListPopup::GoToStore});
  BuyCostume(*this, *costume_, {this, [this] { Renewal(true); }});
}

void UIBookCostumeListPopup::GoToStore() {
  // If the store can't be entered, nothing is changed and this popup stays open.
  if (!lobby_panels::IsReady(ePANELTYPE::STORE)) return;
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.HideUI("BookMainPopup", false);
  // The tab is set before the panel changes, so that the store can find it when it opens.
  UIValue::Instance()->SetValue<EParamType::StoreTab>(0);
  lobby.SetPanelType(ePANELTYPE::STORE);
  OnClickClose();
}

void UIBookCostumeListPopup::OnClick_CostumeViewBtn() {
  if (kCharTex) CharViewer::ShowCharPopup(object()->name, kCharTex->object(), kCharTex->object()->parent());
}
