/*
 * Fills one row of the notice board with a facility's work or with a dispatch, and keeps its gauge
 * and time current. An UpdateSlot overload finds the record in the account and keeps it; after
 * that ShowProgress runs on each frame and works out gauge and text anew from the record's end
 * time and the server's clock, so no countdown is stored. Both overloads go through Begin, which
 * keeps facility_ and dispatch_ from being set together.
 */
#include "lobby/facility/UIMainNoticeFacilityListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/UIMainPanel.h"
#include "rules/facility_times.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIMainNoticeFacilityListSlot)

void UIMainNoticeFacilityListSlot::Begin(int32_t index) {
  index_ = index;
  // Both are cleared because the row may have shown the other kind before: ShowProgress looks at
  // facility_ first, and OnClick_Slot would follow both.
  facility_ = nullptr;
  dispatch_ = nullptr;
  setActive(kBGSpr, false);
  setActive(kSelSpr, false);
}

void UIMainNoticeFacilityListSlot::UpdateSlot(int32_t index, const NoticeFacilityData& data) {
  Begin(index);
  facility_ = account().GetFacilityData(data.FacilityID);
  if (!facility_) return;
  const std::string sign = GameSupport::GetFacilitySign(*facility_);
  if (!sign.empty() && kFacilityIconSpr) kFacilityIconSpr->setSpriteName(sign);
  FLocalizeString::SetLabel(kNameLabel, facility_->TableData ? facility_->TableData->Name : 0);
  ShowProgress();
}

void UIMainNoticeFacilityListSlot::UpdateSlot(int32_t index, const NoticeDispatchData& data) {
  Begin(index);
  // Place and mission must both match, so a notice about a mission that the place no longer has
  // finds nothing. The first match is kept.
  for (const auto& dispatch : account().Dispatches)
    if (!dispatch_ && dispatch->TableID == data.TableID && dispatch->MissionID == data.MissionID)
      dispatch_ = dispatch;
  if (!dispatch_) return;
  if (kFacilityIconSpr) kFacilityIconSpr->setSpriteName("ico_SupporterDisPatch");
  FLocalizeString::SetLabel(kNameLabel, dispatch_->TableData ? dispatch_->TableData->Name : 0);
  ShowProgress();
}

void UIMainNoticeFacilityListSlot::ShowProgress() {
  if (facility_ && facility_->Level > 0 && facility_->Stats != toNumber(eFACILITYSTATS::WAIT)) {
    const FLocalizeString& texts = *FLocalizeString::Instance();
    const bool isHelped = account().GetCardData(facility_->EquipCardUID) != nullptr;
    // The clock pattern is wrapped in the colour text first, and the time is filled in later:
    // green if the equipped card is found in the account, otherwise white.
    ShowProgress(facility_->RemainTime, GameSupport::GetFacilityTime(*facility_, facility_->OperationCnt),
                 texts.GetText(isHelped ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR,
                               texts.GetText(eTEXTID::CLOCK_TEXT)));
  } else if (dispatch_ && dispatch_->TableData) {
    ShowProgress(dispatch_->EndTime, static_cast<float>(dispatch_->TableData->Time), "{0:#0}:{1:00}:{2:00}");
  }
}

void UIMainNoticeFacilityListSlot::ShowProgress(DateTime end, float minutes, const std::string& timeFormat) {
  const DateTime now = GameSupport::GetCurrentServerTime();
  const auto left = static_cast<float>((end - now).totalSeconds());
  const bool isOver = end <= now;
  // The time left is in seconds, the duration in minutes: with 900 s left of 60 minutes the gauge
  // stands at 1 - 900 / 3600 = 0.75. A duration of zero keeps it at 0 until the end has come, and
  // avoids a division by zero.
  if (kGaugeUnit) kGaugeUnit->InitGaugeUnit(isOver ? 1 : minutes > 0 ? 1 - left / (minutes * 60) : 0, 0);
  if (isOver)
    FLocalizeString::SetLabel(kTitleLabel, eTEXTID::DONE);
  else
    FLocalizeString::SetLabel(kTitleLabel, GameSupport::GetFacilityRemainTimeString(end, now, timeFormat));
}

void UIMainNoticeFacilityListSlot::OnClick_Slot() {
  auto* home = ParentGO ? ParentGO->get<UIMainPanel>() : nullptr;
  if (!home) return;
  // The panel's button takes a number one lower than ParentsID: 1 becomes 0.
  if (facility_ && facility_->TableData) home->OnClick_FacilityBtn(facility_->TableData->ParentsID - 1);
  if (dispatch_) home->OnClick_CardDispatch();
}
