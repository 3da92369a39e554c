/*
 * Shows the work of one facility and lets the player start, stop or collect it. Whether the work
 * is free, running or done isn't stored here: a FacilityJob is made from the facility whenever it
 * is needed, and buttons, texts and the effect of a press follow from it. Renewal draws the whole
 * room, the physics step only what changes with time. A character is chosen in another popup and
 * comes back through TakeCharacter.
 */
#include "lobby/facility/UIFacilityPanel.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/facility_times.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityPanel)
SCREEN_LAYOUT(UIFacilityPanel, {.scenes = {"Lobby"},
                                .values = {{"Type", "Panel"}},
                                .counts = {{"kFacilityBtns", 6}, {"OnClick_MoveFacility", 10}}})

bool UIFacilityPanel::IsTrade() const {
  const auto facility = Facility();
  return facility && facility->TableData->EffectType == "FAC_CARD_TRADE";
}

void UIFacilityPanel::InitComponent() {
  Super::InitComponent();
  if (kInfoTradeObj && IsTrade()) kInfoTradeObj->InitComponent(Facility());
}

// Moving to another room asks this too, so a trade under way keeps the player here.
bool UIFacilityPanel::Leave(bool) { return !kInfoTradeObj || !kInfoTradeObj->IsTrading(); }

void UIFacilityPanel::OnClick_MoveFacility(int32_t idx) {
  if (Leave(false)) Super::OnClick_MoveFacility(idx);
}

// --- What it shows

void UIFacilityPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto facility = Facility();
  if (!facility) return;
  ShowEffect(GameSupport::GetFacilityEffectValue(*facility, true));
  const bool isTrade = IsTrade();
  Utility::SetActive(kInfoNormalObj, !isTrade);
  setActive(kInfoTradeObj, isTrade);
  // An unbuilt room has no helper or work to show, so the rest is left out.
  if (!IsBuilt()) return;
  if (isTrade && kInfoTradeObj) kInfoTradeObj->Renewal();
  ShowHelper();
  ShowJob();
}

void UIFacilityPanel::ShowHelper() {
  const auto helper = Job().Helper();
  GameSupport::ShowCardIn(kIconTex, kIconBgSpr, helper ? helper->TableData : nullptr);
}

void UIFacilityPanel::ShowJob() {
  constexpr int32_t kSeeResult = 1016135;
  const FacilityJob job = Job();
  // Exactly one of the three holds. Free shows the change and common buttons, running shows speed
  // and stop, done leaves only the common one.
  const bool isFree = job.IsFree(), isDone = job.IsDone(), isRunning = !isFree && !isDone;
  const bool isHelped = job.Helper() != nullptr;
  Utility::SetActive(kHelper, isFree || isHelped);
  setActive(kChangeBtn, isFree);
  FLocalizeString::SetLabel(kChangeBtnLabel, isHelped ? toNumber(eTEXTID::CHANGE) : FacilityJob::kChooseText);
  setActive(kCommonBtn, !isRunning);
  setActive(kSpeedBtn, isRunning);
  setActive(kStopBtn, isRunning);
  setActive(kInfoTimeTitleLabel, !isDone);
  FLocalizeString::SetLabel(kInfoTimeTitleLabel, isFree ? eTEXTID::TIME_IT_TAKES : eTEXTID::TIME_LEFT);
  FLocalizeString::SetLabel(kInfoTimeDescLabel, job.TimeText());
  FLocalizeString::SetLabel(kCommonBtnLabel, isFree ? toNumber(eTEXTID::ASSIGN) : kSeeResult);
  if (kTimeGaugeUnit) kTimeGaugeUnit->InitGaugeUnit(isFree ? 0 : job.Progress(), 0);
}

void UIFacilityPanel::onPhysicsStep() {
  // Free work has nothing that moves with time.
  if (!IsBuilt() || Job().IsFree()) return;
  ShowJob();
  if (IsTrade() && kInfoTradeObj) kInfoTradeObj->ShowTime();
  const auto facility = Facility();
  // This is repeated on every step for as long as the work reads as done, not just once.
  if (Job().IsDone())
    LobbyView::Instance().CompleteFacility(facility->TableData->ParentsID, facility->TableID, false);
}

// --- Its work

void UIFacilityPanel::OnClick_Confirm() {
  if (!IsBuilt()) return;
  const FacilityJob job = Job();
  if (job.IsFree()) return ChooseCharacter();
  // One handler serves all states: free work has gone to the choice above, done is collected, and
  // running is cancelled.
  job.IsDone() ? job.Collect() : job.Cancel();
}

void UIFacilityPanel::ChooseCharacter() {
  constexpr int32_t kAllBusy = 3037;
  const auto isFree = [](const auto& character) {
    return !account().GetEquipCharFacilityData(character->CUID);
  };
  // An empty list counts as all busy too, since none_of is true for it.
  if (std::ranges::none_of(account().CharList, isFree)) return MessageToastPopup::Show(kAllBusy);
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::FacilityID>(Facility()->TableID);
  board.SetValue<EParamType::CharSeletePopupType>(toNumber(eCharSelectFlag::FACILITY));
  LobbyUIManager::Instance()->ShowUI("CharSeletePopup");
}

void UIFacilityPanel::SendFacilityUse(int64_t uid) {
  // An id without a character sends nothing and leaves the choice open; otherwise the choice
  // closes through the callback given to Start.
  if (account().GetCharData(uid)) Job().Start(uid, 1, {}, {this, &UIFacilityPanel::CloseChoice});
}

void UIFacilityPanel::CloseChoice() { LobbyUIManager::Instance()->HideUI("CharSeletePopup"); }
