/*
 * Shows one work place and turns its buttons into steps of a FacilityJob. UpdateSlot has to come
 * first: it fetches the record that the other methods read, and chooses between the operation,
 * open and locked views. Helper and work are drawn once per update, while ShowTime is repeated
 * from onPhysicsStep because the time runs on.
 */
#include "lobby/facility/workshop/UIFacilityItemUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/facility_choices.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityItemUnit)

void UIFacilityItemUnit::UpdateSlot(int32_t tableid) {
  facilitydata_ = account().GetFacilityData(tableid);
  if (!facilitydata_ || !facilitydata_->TableData) return;
  const GameTable::Facility::Param& row = *facilitydata_->TableData;
  const bool isOperation = row.EffectType == "FAC_OPERATION_ROOM";
  // The place opens exactly at its level: with 5 required, level 4 is locked and level 5 is open.
  const bool isOpen = facilitydata_->Level >= row.SlotOpenFacilityLv;
  setActive(kOperationInfo, isOperation);
  Utility::SetActive(kInfo, !isOperation && isOpen);
  Utility::SetActive(kLock, !isOperation && !isOpen);
  // kInfo is off for an operation, so onPhysicsStep leaves this unit's own time display alone.
  if (isOperation) return kOperationInfo ? kOperationInfo->UpdateSlot(facilitydata_) : void();
  FLocalizeString::SetLabel(kLockLevelLabel, eTEXTID::LEVEL_TEXT, row.SlotOpenFacilityLv);
  ShowHelper();
  ShowWork();
  ShowTime();
}

void UIFacilityItemUnit::ShowHelper() {
  const auto helper = Job().Helper();
  GameSupport::ShowCardIn(kIconTex, kIconBgSpr, helper ? helper->TableData : nullptr);
}

void UIFacilityItemUnit::ShowWork() {
  using enum UIItemListSlot::ePosType;
  setActive(kItemListSlot, facilitydata_->Selete != 0);
  if (!kItemListSlot || facilitydata_->Selete == 0) return;
  // Selete is the id of a weapon where weapons are trained, and the id of a recipe elsewhere.
  if (facilitydata_->TableData->EffectType == "FAC_WEAPON_EXP")
    return kItemListSlot->UpdateSlot(Info, -1, account().GetWeaponData(facilitydata_->Selete));
  const auto* recipe = Rows().FindFacilityItemCombine(static_cast<int32_t>(facilitydata_->Selete));
  if (!recipe) return kItemListSlot->SetActive(false);
  kItemListSlot->UpdateSlot(Info, -1, Rows().FindItem(recipe->ItemID));
  // The label counts the whole job: 2 items per recipe made 5 times show 10.
  kItemListSlot->SetCountLabel(FLocalizeString::Instance()->GetText(
      eTEXTID::GOODSTEXT, int64_t{recipe->ItemCnt} * facilitydata_->OperationCnt));
}

void UIFacilityItemUnit::onPhysicsStep() {
  if (facilitydata_ && facilitydata_->Level > 0 && kInfo && kInfo->activeSelf()) ShowTime();
}

void UIFacilityItemUnit::ShowTime() {
  const FacilityJob job = Job();
  // Free work shows the change button, finished work the confirm button, and running work the
  // speed and stop buttons.
  const bool isFree = job.IsFree(), isDone = job.IsDone();
  setActive(kChangeBtn, isFree);
  setActive(kConfirmBtn, isDone);
  setActive(kSpeedBtn, !isFree && !isDone);
  setActive(kStopBtn, !isFree && !isDone);
  for (Button* choice : {kWorkBtn.get(), kHelperBtn.get()})
    if (choice) choice->setEnabled(isFree);
  setActive(kTitleLabel, !isDone);
  FLocalizeString::SetLabel(kTitleLabel, isFree ? eTEXTID::TIME_IT_TAKES : eTEXTID::TIME_LEFT);
  FLocalizeString::SetLabel(kDescLabel, job.TimeText());
  if (kTimeGaugeUnit) kTimeGaugeUnit->InitGaugeUnit(isFree ? 0 : job.Progress(), 0);
}

// --- Buttons

void UIFacilityItemUnit::OnClick_ConfirmBtn() {
  constexpr int64_t kTheSame = -1;
  const FacilityJob job = Job();
  if (!facilitydata_ || facilitydata_->Level < 1) return;
  if (job.IsDone()) return job.Collect();
  if (!job.IsFree()) return job.Cancel();
  // A free place that still has a choice repeats it with the recorded count. Only a place without
  // one sends the player to choose.
  if (facilitydata_->Selete != 0) return job.Start(kTheSame, facilitydata_->OperationCnt);
  OnClick_ItemChanegeBtn();
}

// Every hero needs one weapon, so only an account with more of them has one to spare.
static bool canSpareWeapon() {
  // With 10 heroes and 10 weapons this is false even if a weapon lies unused; with 11 weapons one
  // of them must also be free.
  return account().WeaponList.size() > account().CharList.size() && !GameSupport::GetFreeWeapons().empty();
}

void UIFacilityItemUnit::OnClick_ItemChanegeBtn() {
  constexpr int32_t kNoWeapon = 3039;
  if (!Job().IsFree()) return;
  const bool trainsWeapons = facilitydata_->TableData->EffectType == "FAC_WEAPON_EXP";
  if (trainsWeapons && !canSpareWeapon()) return MessageToastPopup::Show(kNoWeapon);
  // The id must be on the board before the popup is shown, since the popup reads it as it opens.
  UIValue::Instance()->SetValue<EParamType::FacilityID>(facilitydata_->TableID);
  LobbyUIManager::Instance()->ShowUI(trainsWeapons ? "FacilityWeaponSeletePopup"
                                                   : "FacilityItemCombinePopup");
}
