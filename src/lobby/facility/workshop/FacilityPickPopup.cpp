/*
 * Picks either what a facility's place is given or the materials of a trade, depending on what the
 * UIValue board holds when it is shown. For a trade, touches on items and places go through
 * Toggle, which works on a temporary copy of the chosen ids. Only Give writes that copy back to
 * the account, so closing the popup in another way leaves the account's materials as they were.
 */
#include "lobby/facility/workshop/FacilityPickPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/facility/UIFacilityPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(FacilityPickPopup)

static std::string nameOf(const auto& thing) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  return texts.GetText(eTEXTID::SPACE_TYPE_TEXT, texts.GetText(thing.TableData->Name),
                       texts.GetText(eTEXTID::LEVEL_TEXT, thing.Level));
}

// The id alone does not tell its kind, so weapons are tried first and then cards. An id found in
// neither gives an empty name.
static std::string nameOf(int64_t uid) {
  if (const auto weapon = account().GetWeaponData(uid)) return nameOf(*weapon);
  if (const auto card = account().GetCardData(uid)) return nameOf(*card);
  return {};
}

void FacilityPickPopup::onCreated() {
  Super::onCreated();
  if (kMaterialObj) kMaterialObj->EventTouched = {this, &FacilityPickPopup::TakeOut};
}

void FacilityPickPopup::onShown() {
  UIValue& board = *UIValue::Instance();
  facility_ = account().GetFacilityData(board.GetValue<EParamType::FacilityID>().value_or(0));
  // The entry is taken off the board as it is read; left there, the next opening for a place would
  // be taken for a trade.
  state_ = board.RemoveValue(EParamType::TradeMaterial) ? eSelectState::TRADE_MATERIAL : StateWithoutTrade();
  FacilitySupport::CopyToTempTradeMaterialUIDs(account().TradeMaterialUIDList);
  Super::onShown();
}

void FacilityPickPopup::ShowPick() {
  constexpr int32_t kGiveThem = 1;
  const bool isForTrade = state_ == eSelectState::TRADE_MATERIAL;
  Utility::SetActive(kTitleObj, !isForTrade);
  Utility::SetActive(kTradeTitleObj, isForTrade);
  // In a trade several things can be chosen at once, so the sign of a single pick stays hidden.
  Utility::SetActive(kPickObj, !isForTrade && Pick() != kNothing);
  FLocalizeString::SetLabel(kNameLabel, nameOf(Pick()));
  setActive(kMaterialObj, isForTrade);
  setActive(kClearAllBtn, isForTrade);
  if (!isForTrade) return ShowPlace(Pick());
  setActive(kChangeBtn, true);
  setActive(kRemoveBtn, false);
  FLocalizeString::SetLabel(kChangeBtnLabel, kGiveThem);
  if (kMaterialObj && facility_)
    kMaterialObj->Show(*facility_, Kind(), FacilitySupport::TempTradeMaterialUIDs);
}

void FacilityPickPopup::OnClick_ChangeBtn() {
  if (Pick() == kNothing) return;
  if (state_ == eSelectState::TRADE_MATERIAL) return Give();
  Place(Pick());
}

// --- Materials of a trade. All are of one grade, that of the first.

static bool isForbidden(int32_t grade) {
  // The add-on belongs to the trade screen inside the panel. Without a panel, a trade screen or an
  // add-on, no grade is forbidden.
  const auto* panel = LobbyUIManager::Instance()->GetUI<UIFacilityPanel>("FacilityPanel");
  const economy::TradeAddOn* addOn = panel && panel->kInfoTradeObj ? panel->kInfoTradeObj->AddOn() : nullptr;
  return addOn && !economy::IsTradeAllowed(*addOn, grade);
}

void FacilityPickPopup::Toggle(int64_t uid) {
  constexpr int32_t kForbidden = 3275;
  const int32_t grade = GameSupport::GetTradeGrade(uid, Kind()),
                chosen = FacilitySupport::GetCurTradeMaterialGrade(Kind());
  // While nothing is chosen the grade in hand is 0 and any valid one may begin. With grade 2
  // chosen, a thing of grade 3 is ignored, while another touch on a chosen one passes and takes it
  // out.
  if (!facility_ || grade < 1 || (chosen > 0 && chosen != grade)) return;
  if (isForbidden(grade)) return MessageToastPopup::Show(kForbidden);
  FacilitySupport::TardeToggleMaterial(uid, *facility_);
  Renewal(true);
}

void FacilityPickPopup::OnClick_Item(UIItemListSlot& cell) {
  if (state_ == eSelectState::TRADE_MATERIAL) return Toggle(cell.Thing().uid());
  Super::OnClick_Item(cell);
}

void FacilityPickPopup::TakeOut(int32_t place) {
  const std::vector<int64_t>& chosen = FacilitySupport::TempTradeMaterialUIDs;
  if (place < 0 || place >= std::ssize(chosen)) return;
  // A free place holds 0 and has nothing to take out.
  if (const int64_t uid = chosen[static_cast<size_t>(place)]; uid > 0) Toggle(uid);
}

void FacilityPickPopup::OnClick_AllClear() {
  // Filled with zeros rather than emptied, so the list keeps one entry for each place.
  std::ranges::fill(FacilitySupport::TempTradeMaterialUIDs, 0);
  Renewal(true);
}

void FacilityPickPopup::Give() {
  // The account comes first, because the redrawn trade screen reads its materials from there.
  account().SetTradeMaterialUID(FacilitySupport::TempTradeMaterialUIDs);
  LobbyUIManager::Instance()->Renewal("FacilityPanel");
  OnClickClose();
}
