/*
 * Lets the player try costumes on the character on the stage and ask the server to make a choice
 * real. InitComponent reads character and wished costume from the UIValue board, and
 * SetSeleteCostumeID then sets selected_ and look_, dresses the model and calls Renewal. The
 * switch buttons change look_ and go through Restore, which dresses the model again before it
 * redraws the page. Wear sends selected_ and look_ as they stand, and the answer comes back
 * through OnNetCharCostumeEquip. Model first, page second is the order to keep, because
 * ShowSwitches asks the model what it wears.
 */
#include "lobby/characters/costume/UICharInfoTabCostumePanel.h"

#include <algorithm>

#include "assets/audio/VoiceMgr.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "core/CurrentGameConfig.h"
#include "core/util/scene_objects.h"
#include "engine/ui/grid.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/costume/UICostumeDyePopup.h"
#include "lobby/characters/costume/buy_costume.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/characters.h"
#include "rules/collection_bonuses.h"
#include "rules/costumes.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoTabCostumePanel)
SCREEN_LAYOUT(UICharInfoTabCostumePanel,
              {.values = {{"Type", "Tab"}}, .rows = {{"_CostumeListInstance", "UICostumeListSlot"}}})

namespace {

// A pair of signs on one button.
void showSwitch(Button* button, bool isThere, Sprite* on, Sprite* off, bool isOn) {
  setActive(button, isThere);
  setActive(on, isOn);
  setActive(off, !isOn);
}

void strike(LobbyPlayer& hero, eAnimation pose, eFaceAnimation face) { hero.PlayAniImmediate(pose, face, 0); }

}  // namespace

void UICharInfoTabCostumePanel::onCreated() {
  Super::onCreated();
  if (!CostumeListInstance) return;
  CostumeListInstance->EventUpdate = {this, &UICharInfoTabCostumePanel::UpdateCostume};
  CostumeListInstance->EventGetItemCount = {this, &UICharInfoTabCostumePanel::CostumeCount};
}

void UICharInfoTabCostumePanel::onShown() {
  InitComponent();
  Super::onShown();
}

// When the whole panel closes, its stage is emptied anyway.
void UICharInfoTabCostumePanel::onHidden() {
  Super::onHidden();
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  // The panel is still open here, so its next page shows the same model, and the worn costume goes
  // back on. Passing true leaves out the redraw of a page that is going.
  if (panel && panel->object()->activeSelf() && chardata_ && RenderTargetChar::Instance())
    SetSeleteCostumeID(chardata_->EquipCostumeID, true);
}

// --- What there is

void UICharInfoTabCostumePanel::InitComponent() {
  UIValue& board = *UIValue::Instance();
  // Renewal asks for the list with this same moment again, not with a later one.
  opened_ = account().GetNetworkTime();
  chardata_ = account().GetCharData(board.GetValue<EParamType::CharSelUID>().value_or(-1));
  selected_ = nullptr;
  costumes_ = GameSupport::GetCostumesOf(board.GetValue<EParamType::CharSelTableID>().value_or(0), opened_);
  if (auto* stage = RenderTargetChar::Instance()) stage->object()->setActive(true);
  const int32_t wished = board.GetValue<EParamType::CharCostumeID>().value_or(0);
  const int32_t worn = chardata_ ? chardata_->EquipCostumeID : 0;
  // A wished costume counts only if it is in this character's list, so costumes_ has to be filled
  // first. A wish of 0 that has no place there gives -1, and the worn costume is selected instead.
  SetSeleteCostumeID(PlaceOf(wished) >= 0 ? wished : worn, false);
  if (CostumeListInstance) CostumeListInstance->UpdateList();
  SetSpringScroll(PlaceOf(SeleteCostumeID()));
}

int32_t UICharInfoTabCostumePanel::PlaceOf(int32_t costumeId) const {
  // The projection reads ID through each pointer, so costumes_ must not hold a null.
  const auto found = std::ranges::find(costumes_, costumeId, &Costume::ID);
  return found == costumes_.end() ? -1 : static_cast<int32_t>(found - costumes_.begin());
}

void UICharInfoTabCostumePanel::UpdateCostume(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UICostumeListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  const auto place = static_cast<size_t>(index);
  // An index past the end gives the slot null. A negative one does too, since as size_t it becomes
  // larger than the list.
  slot->UpdateSlot(index, place < costumes_.size() ? costumes_[place] : nullptr);
}

void UICharInfoTabCostumePanel::SetSpringScroll(int32_t number) {
  if (CostumeListInstance) CostumeListInstance->SetFocus(number, false, 0.5f);
}

// --- Trying on

void UICharInfoTabCostumePanel::SetSeleteCostumeID(int32_t tableid, bool disable) {
  // Set before the checks: without a record of the character only the selection changes, while
  // look_, model and page stay as they were.
  selected_ = Rows().FindCostume(tableid);
  if (!chardata_ || !selected_) return;
  // The worn costume opens with the look stored in the record, another one with the look of a new
  // one. IsWorn reads selected_, so the null check has to come before.
  look_ = IsWorn() ? CostumeLook::WornBy(*chardata_) : CostumeLook::First(*selected_);
  if (auto* stage = RenderTargetChar::Instance()) {
    ::CharData tried = *chardata_;
    // The changes go into a copy. The account's record keeps its costume, colour and flags until
    // the server has agreed.
    tried.EquipCostumeID = tableid;
    tried.CostumeColor = look_.color;
    tried.CostumeStateFlag = look_.Flags();
    stage->TryOn(tried);
  }
  // Fetched after TryOn, which may have put another model on the stage.
  if (LobbyPlayer* hero = RenderTargetChar::Character()) {
    const auto* panel = object()->getInParents<UICharInfoPanel>();
    // Matters only on leaving: if the panel's tab is the weapon page by now, the hero takes the
    // pose for that page, otherwise the idle one.
    const bool showsWeapon = panel && panel->CharinfoTab() == UICharInfoPanel::eCHARINFOTAB::WEAPON;
    if (Animator* face = hero->aniEvent ? hero->aniEvent->aniFace() : nullptr) face->setLayerWeight(1, 0);
    if (!disable)
      strike(*hero, eAnimation::Lobby_Costume, eFaceAnimation::Costume);
    else if (showsWeapon)
      strike(*hero, eAnimation::Lobby_Weapon, eFaceAnimation::Weapon);
    else
      strike(*hero, eAnimation::Idle01, eFaceAnimation::Idle01);
  }
  if (!disable) Renewal(true);
}

// Changes the clothes on the model that stands there, without a new pose, and keeps look_ as the
// switches left it. SetSeleteCostumeID would reset look_ and lose the change.
void UICharInfoTabCostumePanel::Restore() {
  auto* stage = RenderTargetChar::Instance();
  if (!stage || !chardata_ || !selected_) return;
  stage->SetCostumeBody(selected_->ID, look_.color, look_.Flags(), chardata_->DyeingData.get());
  Renewal(true);
}

// The switches touch look_ alone. Nothing is sent before Wear, so trying them out costs no
// request.
void UICharInfoTabCostumePanel::OnClick_HairBtn() {
  look_.showsOwnHair = !look_.showsOwnHair;
  Restore();
}
void UICharInfoTabCostumePanel::OnClick_AttachBtn() {
  look_.hidesAccessories = !look_.hidesAccessories;
  Restore();
}
void UICharInfoTabCostumePanel::OnBtnOtherParts() {
  look_.showsOtherParts = !look_.showsOtherParts;
  Restore();
}
void UICharInfoTabCostumePanel::OnClick_ColorBtn() {
  if (!selected_) return;
  // The player's dye counts as one more colour after the costume's own. With ColorCnt 3 and
  // UseDyeing 1 there are 4, and clicks go 0, 1, 2, 3 and back to 0, where 3 is the dye.
  const int32_t colors = selected_->ColorCnt + selected_->UseDyeing;
  look_.color = look_.color + 1 < colors ? look_.color + 1 : 0;
  Restore();
}

// --- What it shows

bool UICharInfoTabCostumePanel::IsWorn() const {
  // Callers must have checked selected_; only the record may be null here.
  return chardata_ && selected_->ID == chardata_->EquipCostumeID;
}

void UICharInfoTabCostumePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Whatever offers an action is hidden first, so ShowAction has only to switch on what fits, and
  // without a selection nothing is offered.
  for (const Button* button : {kBuyBtn.get(), kEquipBtn.get(), kEquipSetColorBtn.get(), kCharBuyBtn.get()})
    setActive(button, false);
  setActive(kBuyGoodsUnit, false);
  Utility::SetActive(kDeactivated, false);
  if (kBuySaleValueLabel) Utility::SetActive(kBuySaleValueLabel->object()->parent(), false);
  if (!selected_) return;

  const size_t before = costumes_.size();
  // The list is fetched again because the account may have changed since. If the selected costume
  // has dropped out of it, name and stats keep their old text and the actions stay hidden.
  costumes_ = GameSupport::GetCostumesOf(selected_->CharacterID, opened_);
  ShowSwitches();
  if (PlaceOf(selected_->ID) >= 0) {
    const auto& colors = CurrentGameConfig().CostumeGradeColor;
    const auto grade = static_cast<size_t>(selected_->Grade);
    FLocalizeString::SetLabel(kNameLabel, selected_->Name);
    // A negative grade becomes a huge size_t and fails this check, too, so the table is not read
    // outside its bounds.
    if (kNameLabel && grade < colors.size()) kNameLabel->setColor(colors[grade]);
    ShowStats();
    ShowAction();
  }
  if (!CostumeListInstance) return;
  // With an unchanged count the cells are refreshed where they are, so the list does not jump
  // under the player's finger. Another count needs a new layout.
  costumes_.size() == before ? CostumeListInstance->RefreshNotMove() : CostumeListInstance->UpdateList();
}

void UICharInfoTabCostumePanel::ShowSwitches() {
  const LobbyPlayer* hero = RenderTargetChar::Character();
  // Accessories and other parts are known to the dressed body, not read from the costume's row.
  // Without a model both buttons are hidden.
  const CostumeBody* body = hero && hero->costumeUnit ? hero->costumeUnit->CostumeBody.get() : nullptr;
  const bool canBeDyed = selected_->UseDyeing == 1;
  showSwitch(kHairBtn, !selected_->HairModel.empty(), kHairOn, kHairOff, look_.showsOwnHair);
  // The sign is the reverse of the flag: hidesAccessories off means that the button shows "on".
  showSwitch(kAttachBtn, body && body->HasAccessory(), kAttachOn, kAttachOff, !look_.hidesAccessories);
  showSwitch(BtnOtherParts, body && body->HasOtherParts(), SprOtherPartsOn, SprOtherPartsOff,
             look_.showsOtherParts);
  setActive(kColorBtn, selected_->ColorCnt != 1 || canBeDyed);
  // Colours count from 0 inside and from 1 on the label.
  FLocalizeString::SetLabel(kColorCountLabel, fillIn("{0}", look_.color + 1));
  setActive(kDyeSpr, canBeDyed);
  Utility::SetActive(kDyeico, canBeDyed && HasOwnDye());
  Utility::SetActive(kDyeBtn, canBeDyed && account().HasCostume(selected_->ID));
  const SceneObject* row = kColorBtn ? kColorBtn->object()->parent() : nullptr;
  // Buttons may have come or gone above, so the row is laid out again at the end.
  if (Grid* grid = row ? row->get<Grid>() : nullptr) grid->reposition();
}

void UICharInfoTabCostumePanel::ShowStats() {
  std::vector<int32_t> raised;
  GameSupport::GetCostumePassvieStatList(*selected_, raised);
  // There is one layout for a single stat and one for two. A third stat or later would not be
  // shown.
  Utility::SetActive(kCostumeStat1, raised.size() == 1);
  Utility::SetActive(kCostumeStat2, raised.size() > 1);
  setActive(kCostumeStatEmptyLabel, raised.empty());
  const auto show = [&](size_t place, Label* name, Label* value) {
    if (place >= raised.size()) return;
    const auto stat = static_cast<eCHARABILITY>(raised[place]);
    // The names of the stats follow STAT_LIFE in the order of eCHARABILITY, so stat 2 has the text
    // STAT_LIFE + 2. A new stat has to keep both in step.
    FLocalizeString::SetLabel(name, toNumber(eTEXTID::STAT_LIFE) + raised[place]);
    FLocalizeString::SetLabel(value, "{0:#,##0}", GameSupport::GetCostumePassvieStat(*selected_, stat));
  };
  show(0, kCostumeStat1StatName, kCostumeStat1StatNum);
  show(0, kCostumeStat2StatName1, kCostumeStat2StatNum1);
  show(1, kCostumeStat2StatName2, kCostumeStat2StatNum2);

  // The shorter list sets the limit, so lists of different length in the layout do no harm.
  // Without a record the totals are left alone.
  for (size_t i = 0; chardata_ && i < std::min(kTotalStatName.size(), kTotalStatNum.size()); ++i) {
    const auto stat = static_cast<int32_t>(i);
    FLocalizeString::SetLabel(kTotalStatName[i], toNumber(eTEXTID::STAT_LIFE) + stat);
    FLocalizeString::SetLabel(kTotalStatNum[i], "{0:#,##0}",
                              GameSupport::GetCostumeStat(*chardata_, static_cast<eCHARABILITY>(stat)));
  }
}

// Counts on Renewal having hidden everything. The order of the cases matters: a character without
// a record comes first, as its costumes could not be put on. A worn costume is refused only while
// look_ equals the record; going from colour 0 to 1 makes them differ and brings up
// kEquipSetColorBtn.
void UICharInfoTabCostumePanel::ShowAction() {
  constexpr int32_t kWornText = 1108, kNotSold = 1715;
  const auto refuse = [this](int32_t why) {
    Utility::SetActive(kDeactivated, true);
    FLocalizeString::SetLabel(kDeactivatedLabel, why);
  };
  if (!chardata_) return setActive(kCharBuyBtn, true);
  if (IsWorn())
    look_ == CostumeLook::WornBy(*chardata_) ? refuse(kWornText) : setActive(kEquipSetColorBtn, true);
  else if (account().HasCostume(selected_->ID))
    setActive(kEquipBtn, true);
  else if (!GameSupport::IsCostumeSold(*selected_))
    refuse(kNotSold);
  else
    ShowPrice();
}

void UICharInfoTabCostumePanel::ShowPrice() {
  const auto price = GameSupport::GetCostumePrice(*selected_);
  // Without a price the page offers nothing, and the buy button stays hidden.
  if (!price) return;
  setActive(kBuyBtn, true);
  setActive(kBuyGoodsUnit, true);
  if (kBuyGoodsUnit) kBuyGoodsUnit->InitGoodsUnit(price->goods, price->value, true, false);
  if (!kBuySaleValueLabel) return;
  Utility::SetActive(kBuySaleValueLabel->object()->parent(), price->isOnSale);
  FLocalizeString::SetLabel(kBuySaleValueLabel, eTEXTID::GOODSTEXT_W, price->fullValue);
}

// --- Wearing and buying

void UICharInfoTabCostumePanel::Wear() {
  // Callers check chardata_ and selected_. Colour and flags travel with the costume, so one
  // request covers both a change of clothes and a change of look.
  Send_ReqSetMainCostumeChar(chardata_->CUID, selected_->ID, look_.color, look_.Flags(), true,
                             {this, &UICharInfoTabCostumePanel::OnNetCharCostumeEquip});
}

void UICharInfoTabCostumePanel::OnClick_EquipBtn() {
  if (chardata_ && selected_ && PlaceOf(selected_->ID) >= 0) Wear();
}

void UICharInfoTabCostumePanel::OnClick_EquipSetColorBtn() {
  // The same test as in ShowAction, made again at the click, so that an unchanged look sends no
  // request.
  if (chardata_ && selected_ && IsWorn() && look_ != CostumeLook::WornBy(*chardata_)) Wear();
}

void UICharInfoTabCostumePanel::OnNetCharCostumeEquip(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the preview stays as it is, and the player can try again.
  if (result != 0 || !chardata_) return;
  ShowInLobby(*chardata_);
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::CostumeChange, chardata_->TableID, -1);
  // The clothes are read from the record, not from the message, so the record must be up to date
  // when this runs. A hidden page leaves the stage alone.
  if (isShown()) SetSeleteCostumeID(chardata_->EquipCostumeID, false);
}

void UICharInfoTabCostumePanel::ShowInLobby(const ::CharData& character) {
  // The lobby is rebuilt only for the main character or for one with a slot in the background; -1
  // means no slot.
  const bool standsThere = character.CUID == account().GetMainCharUID() ||
                           account().UserData->GetLobbyBgCharSlotIndex(character.CUID) != -1;
  if (!standsThere) return;
  LobbyView::Instance().ChangeMainChar();
  LobbyView::Instance().SetShowLobbyPlayer();
}

void UICharInfoTabCostumePanel::OnClick_BuyBtn() {
  if (selected_ && PlaceOf(selected_->ID) >= 0)
    BuyCostume(*this, *selected_, {this, [this] { Renewal(true); }});
}

void UICharInfoTabCostumePanel::OnClick_CharBuyBtn() {
  // A character that the account already has does not lead to the store.
  if (!selected_ || account().GetCharDataByTableID(selected_->CharacterID)) return;
  UIValue::Instance()->SetValue<EParamType::StoreTab>(0);
  lobby_panels::Show(ePANELTYPE::STORE);
}

// --- Other screens

void UICharInfoTabCostumePanel::OnClick_DyeBtn() {
  auto* popup = LobbyUIManager::Instance()->GetUI<UICostumeDyePopup>("CostumeDyePopup");
  if (!popup || !selected_) return;
  // Has to come before the popup is shown, because its onShown sets everything up from this
  // costume.
  popup->SetCostume(selected_);
  popup->SetUIActive(true, true);
}

void UICharInfoTabCostumePanel::OnClick_ViewBtn() {
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  SceneObject* picture = panel && panel->kCharTex ? panel->kCharTex->object() : nullptr;
  if (picture) CharViewer::ShowCharPopup("CharInfoPanel", picture, picture->parent());
}
