/*
 * Shows an operation's product, participants and time, and opens the choice of who goes.
 * UpdateSlot stores the facility and calls ShowWork, which resets the buttons, and then ShowTime,
 * which moves the gauge and brings up the confirm button once the work is done. That order
 * matters, because ShowTime uses the confirm button to tell whether the end has been handled.
 */
#include "lobby/facility/workshop/UIFacilityOperationUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/workshop/UIFacilityOperationSelectPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/operations.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(UIFacilityOperationUnit)

void UIFacilityOperationUnit::UpdateSlot(const Shared<FacilityData>& facility) {
  facilitydata_ = facility;
  // The facility and its table row must exist, as both are used here without a test;
  // UIFacilityItemUnit makes sure of that before it calls.
  const auto* operation = GameSupport::GetOperation(*facility);
  if (!operation) return;
  FLocalizeString::SetLabel(kOperationLabel, operation->Name);
  if (kOperationItemSlot)
    kOperationItemSlot->UpdateSlot(UIItemListSlot::ePosType::Mat, 0,
                                   Rows().FindItem(operation->ProductIndex));
  const int32_t openLevel = facility->TableData->SlotOpenFacilityLv;
  Utility::SetActive(kOperationLock, facility->Level < openLevel);
  FLocalizeString::SetLabel(kOperationLockLevelLabel, eTEXTID::LEVEL_TEXT, openLevel);
  ShowWork();
  ShowTime();
}

void UIFacilityOperationUnit::ShowWork() {
  constexpr int32_t kOut = 1016140;
  const bool isOpen = facilitydata_->Level >= facilitydata_->TableData->SlotOpenFacilityLv;
  const bool isFree = FacilityJob(facilitydata_).IsFree();
  setActive(kOperationStartBtn, isOpen && isFree);
  // Stop follows the recorded state, not the clock; ShowTime hides it when the job is done.
  setActive(kOperationStopBtn, isOpen && facilitydata_->Stats == toNumber(eFACILITYSTATS::USE));
  // Hiding this button lets ShowTime handle a finished job again after each update.
  setActive(kOperationConfirmBtn, false);
  Utility::SetActive(kOperationGaugeObj, isOpen);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const int32_t participants = GameSupport::GetParticipantCount(*facilitydata_);
  // A free place has no participants to count, so the slot says that there is nothing yet and the
  // label describes the offer. With 3 on the way, the slot shows the range for 3 and the label
  // names that number.
  const auto* operation = isFree ? nullptr : GameSupport::GetOperation(*facilitydata_, participants);
  if (kOperationItemSlot)
    kOperationItemSlot->SetCountLabel(
        operation
            ? texts.GetText(eTEXTID::FROM_TO_TEXT, operation->ProductValueMin, operation->ProductValueMax)
            : texts.GetText(eTEXTID::NOTHING_YET));
  if (operation)
    FLocalizeString::SetLabel(kOperationInfoLabel, kOut, participants);
  else if (const auto* offer = GameSupport::GetOperation(*facilitydata_))
    FLocalizeString::SetLabel(kOperationInfoLabel, offer->Desc);
}

void UIFacilityOperationUnit::ShowTime() {
  const FacilityJob job(facilitydata_);
  if (!facilitydata_ || facilitydata_->Level < 1) return;
  if (kOperationGaugeUnit) kOperationGaugeUnit->InitGaugeUnit(job.IsFree() ? 0 : job.Progress(), 0);
  setActive(kOperationGaugeTitleLabel, !job.IsDone());
  FLocalizeString::SetLabel(kOperationGaugeTitleLabel,
                            job.IsFree() ? eTEXTID::TIME_IT_TAKES : eTEXTID::TIME_LEFT);
  FLocalizeString::SetLabel(kOperationGaugeDescLabel, job.TimeText());
  // A visible confirm button means that the end was already reported. Without this test each
  // further call would report it to the lobby again.
  const bool isShown = kOperationConfirmBtn && kOperationConfirmBtn->object()->activeSelf();
  if (!job.IsDone() || isShown) return;
  setActive(kOperationStopBtn, false);
  setActive(kOperationConfirmBtn, true);
  LobbyView::Instance().CompleteFacility(facilitydata_->TableData->ParentsID, facilitydata_->TableID, true);
}

void UIFacilityOperationUnit::OnClick_StartBtn() {
  // Someone must be free and the limit must leave room for at least one, otherwise the popup would
  // open with nobody to send.
  if (GameSupport::GetFreeParticipants().empty() || GameSupport::GetFreeParticipantMaxCount() < 1)
    return MessageToastPopup::Show(eTEXTID::NO_MORE_AT_ONCE);
  if (!FacilityJob(facilitydata_).IsFree()) return;
  auto* popup =
      LobbyUIManager::Instance()->GetUI<UIFacilityOperationSelectPopup>("FacilityOperationSelectPopup");
  if (!popup) return;
  // The facility is handed over before the popup is shown, since its texts and the start of the
  // job depend on it.
  popup->SetItem(facilitydata_);
  popup->SetUIActive(true, true);
}
