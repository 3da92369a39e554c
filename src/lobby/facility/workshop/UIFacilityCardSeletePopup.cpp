/*
 * Offers cards either as a facility's helper or as material for a trade, with State() deciding
 * which. Offer gathers the card ids, Fill and MarksOf draw each cell, and ShowPlace tells what a
 * single card would bring. Place and OnClick_RemoveBtn send the request for the helper place, and
 * both answers arrive in OnNetFacilityCard, which renews the screens and closes the popup.
 */
#include "lobby/facility/workshop/UIFacilityCardSeletePopup.h"

#include "core/FLocalizeString.h"
#include "lobby/facility/FacilityJob.h"
#include "requests/cards.h"
#include "rules/facility_choices.h"
#include "rules/facility_times.h"
#include "rules/growth_checks.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityCardSeletePopup)
SCREEN_LAYOUT(UIFacilityCardSeletePopup, {.scenes = {"Lobby"},
                                          .values = {{"Type", "Popup"}},
                                          .rows = {{"_ItemListInstance", "UIItemListSlot"}}})

// --- Who could help

std::vector<int64_t> UIFacilityCardSeletePopup::Offer() {
  std::vector<int64_t> cards;
  if (!Facilitydata()) return cards;
  // Only the FACILITY state lists helpers for this facility; every other state gets the cards for
  // a trade.
  for (const auto& card : State() == eSelectState::FACILITY ? GameSupport::GetFacilityHelpers(*Facilitydata())
                                                            : GameSupport::GetTradeCards())
    cards.push_back(card->CardUID);
  return cards;
}

bool UIFacilityCardSeletePopup::IsOwned(int64_t uid) const { return account().GetCardData(uid) != nullptr; }

void UIFacilityCardSeletePopup::Fill(UIItemListSlot& cell, int32_t index, int64_t uid) {
  using enum UIItemListSlot::ePosType;
  const bool isForTrade = State() == eSelectState::TRADE_MATERIAL;
  cell.UpdateSlot(isForTrade ? FacilityMaterial_Card : FacilityCard_SeleteList, index,
                  account().GetCardData(uid));
}

float UIFacilityCardSeletePopup::HelpOf(int64_t uid) const {
  // The rate is a fraction, so 0.15 becomes 15 percent. A missing card or facility gives 0, which
  // the callers take as nothing to show.
  const auto card = account().GetCardData(uid);
  return card && Facilitydata() ? GameSupport::GetFacilitySptOptValRate(*Facilitydata(), *card) * 100 : 0;
}

ItemCellMarks UIFacilityCardSeletePopup::MarksOf(const UIItemListSlot& cell) const {
  ItemCellMarks marks = Super::MarksOf(cell);
  if (const float help = HelpOf(cell.Thing().uid()); help != 0)
    marks.note = "+" + FLocalizeString::Instance()->GetText(eTEXTID::PERCENT_TEXT, help);
  return marks;
}

void UIFacilityCardSeletePopup::ShowPlace(int64_t uid) {
  constexpr int32_t kSavesTime = 1057, kAddsEffect = 1397, kSavesMore = 1398;
  const auto card = account().GetCardData(uid);
  // The card that already helps gets the remove button and another card the change button, so the
  // two never show together. Without a card both are off.
  const bool isHere = card && Facilitydata() && uid == Facilitydata()->EquipCardUID;
  const float help = HelpOf(uid);
  setActive(kChangeBtn, card && !isHere);
  setActive(kRemoveBtn, isHere);
  setActive(kTimeLabel, card != nullptr);
  setActive(kEffectLabel, help != 0);
  // Buttons and labels are switched before this return, so an empty pick still clears the view;
  // the texts below need both the card and the facility.
  if (!card || !Facilitydata()) return;
  const bool makesItems = Facilitydata()->TableData->EffectType == "FAC_ITEM_COMBINE";
  FLocalizeString::SetLabel(kChangeBtnLabel, FacilityJob(Facilitydata()).Helper() ? toNumber(eTEXTID::CHANGE2)
                                                                                  : FacilityJob::kChooseText);
  FLocalizeString::SetLabel(kTimeLabel, kSavesTime, GameSupport::GetHelperShortening(*card));
  FLocalizeString::SetLabel(kEffectLabel, makesItems ? kSavesMore : kAddsEffect, help);
}

// --- Who helps

void UIFacilityCardSeletePopup::Place(int64_t uid) {
  constexpr int32_t kCard = 1071;
  if (!Facilitydata()) return;
  const std::string card = FLocalizeString::Instance()->GetText(kCard);
  const auto refuse = [&card](int32_t why) {
    MessageToastPopup::Show(FLocalizeString::Instance()->GetText(why, card));
  };
  // A card worn by a character is refused first, then one that is in use elsewhere; in both cases
  // no request goes out.
  if (account().GetEquiCardCharData(uid)) return refuse(toNumber(eTEXTID::IS_IN_USE));
  if (GameSupport::IsEquipAndUsingCardData(uid)) return refuse(toNumber(eTEXTID::IS_AT_WORK));
  Send_ReqFacilityCardEquip(Facilitydata()->TableID, uid,
                            {this, &UIFacilityCardSeletePopup::OnNetFacilityCard});
}

void UIFacilityCardSeletePopup::OnClick_RemoveBtn() {
  // The pick only decides whether there is something to remove. The request names the card that
  // the facility holds.
  if (Pick() == kNothing || !Facilitydata()) return;
  Send_ReqFacilityCardRemove(Facilitydata()->EquipCardUID,
                             {this, &UIFacilityCardSeletePopup::OnNetFacilityCard});
}

void UIFacilityCardSeletePopup::OnNetFacilityCard(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open, so the player can choose again.
  if (result != 0) return;
  FacilityJob::RenewScreens();
  OnClickClose();
}
