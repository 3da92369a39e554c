/*
 * Lets the player choose who goes on an operation, and starts it. SetItem has to give the facility
 * before the popup is shown; onShown then collects the free characters and the limit and empties
 * the choice. Taps, the automatic choice and the reset change chosen_ and call Renewal, which
 * updates the count, the expected yield and the marks in the list.
 */
#include "lobby/facility/workshop/UIFacilityOperationSelectPopup.h"

#include "core/FLocalizeString.h"
#include "engine/math/random.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/facility/FacilityJob.h"
#include "rules/operations.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityOperationSelectPopup)
SCREEN_LAYOUT(UIFacilityOperationSelectPopup, {.scenes = {"Lobby"},
                                               .values = {{"Type", "Popup"}},
                                               .rows = {{"itemList", "UIUserCharListSlot"}}})

void UIFacilityOperationSelectPopup::onCreated() {
  Super::onCreated();
  if (!itemList) return;
  itemList->EventUpdate = {this, &UIFacilityOperationSelectPopup::UpdateItem};
  itemList->EventGetItemCount = {this, &UIFacilityOperationSelectPopup::Count};
}

void UIFacilityOperationSelectPopup::onShown() {
  // The characters, the limit and the empty choice are set before UpdateList, because the list's
  // callbacks read them.
  charDataList_ = GameSupport::GetFreeParticipants();
  maxCount_ = GameSupport::GetFreeParticipantMaxCount();
  chosen_.clear();
  if (itemList) itemList->UpdateList();
  Super::onShown();
}

// --- What they would bring

std::string UIFacilityOperationSelectPopup::Amount() const {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The yield depends on how many are chosen, so the row is looked up again for each count.
  // Without a row the text says that there is nothing yet.
  const auto* row = facilityData_ ? GameSupport::GetOperation(*facilityData_, Chosen()) : nullptr;
  return row ? texts.GetText(eTEXTID::FROM_TO_TEXT, row->ProductValueMin, row->ProductValueMax)
             : texts.GetText(eTEXTID::NOTHING_YET);
}

void UIFacilityOperationSelectPopup::Renewal(bool bChildren) {
  constexpr int32_t kTakes = 1795, kBrings = 1796, kHour = 60;
  Super::Renewal(bChildren);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto line = [&texts](int32_t caption, const std::string& value) {
    return texts.GetText(eTEXTID::SPACE_TYPE_TEXT, texts.GetText(caption), value);
  };
  // The time is in minutes and only whole hours are shown: 150 gives 2. Without a facility it
  // shows 0.
  const int32_t hours =
      facilityData_ && facilityData_->TableData ? facilityData_->TableData->Time / kHour : 0;
  FLocalizeString::SetLabel(countLabel, eTEXTID::DONE_OF_TEXT, Chosen(), maxCount_);
  FLocalizeString::SetLabel(timeLabel, line(kTakes, texts.GetText(eTEXTID::HOURS_TEXT, hours)));
  FLocalizeString::SetLabel(quantityLabel, line(kBrings, Amount()));
  // The product is looked up without a count, so it can be shown before anyone is chosen.
  const auto* operation = facilityData_ ? GameSupport::GetOperation(*facilityData_) : nullptr;
  const auto* product = operation ? Rows().FindItem(operation->ProductIndex) : nullptr;
  FLocalizeString::SetLabel(itemLabel, product ? texts.GetText(product->Name) : "");
  if (itemListSlot) itemListSlot->UpdateSlot(UIItemListSlot::ePosType::Mat, 0, product);
  if (itemListSlot) itemListSlot->SetCountLabel(Amount());
  // The cells are drawn again in place, which brings their marks in line with chosen_.
  if (itemList) itemList->RefreshNotMove();
}

// --- Who goes

void UIFacilityOperationSelectPopup::UpdateItem(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIUserCharListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  const auto& character = charDataList_[static_cast<size_t>(index)];
  slot->UpdateFacilityOperationSlot(character, {this, &UIFacilityOperationSelectPopup::UpdateSelectSlot});
  setActive(slot->kSelSpr, chosen_.contains(character->CUID));
}

void UIFacilityOperationSelectPopup::UpdateSelectSlot(SceneObject* cell) {
  const auto& character = cell->get<UIUserCharListSlot>()->CharData();
  if (!character) return;
  // erase returns 0 if the character was not chosen, so one call both tests and removes. The limit
  // holds only for adding: with 3 of 3 chosen, a tap on one of them frees a place, and a tap on a
  // fourth shows the message.
  if (chosen_.erase(character->CUID) == 0) {
    if (Chosen() >= maxCount_) return MessageToastPopup::Show(eTEXTID::NO_MORE_AT_ONCE);
    chosen_.insert(character->CUID);
  }
  Renewal();
}

void UIFacilityOperationSelectPopup::OnClick_AutoMatBtn() {
  // Those already chosen stay, and the rest are added in list order up to the limit. Inserting a
  // character twice changes nothing.
  for (const auto& character : charDataList_)
    if (Chosen() < maxCount_) chosen_.insert(character->CUID);
  Renewal();
}

void UIFacilityOperationSelectPopup::OnClick_ResetBtn() {
  chosen_.clear();
  Renewal();
}

// The request names one of them apart, whoever it is.
void UIFacilityOperationSelectPopup::OnClick_StartBtn() {
  constexpr int32_t kNobody = 1324;
  if (chosen_.empty()) return MessageToastPopup::Show(kNobody);
  // The set is copied to a vector because the draw below needs access by index. The empty choice
  // has already returned, so there is at least one to draw.
  const std::vector<int64_t> who(chosen_.begin(), chosen_.end());
  const int64_t one = who[static_cast<size_t>(random::below(0, Chosen()))];
  FacilityJob(facilityData_).Start(one, 1, who, {this, &UIFacilityOperationSelectPopup::OnClickClose});
}
