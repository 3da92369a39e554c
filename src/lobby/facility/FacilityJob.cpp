/*
 * Works out a facility's state from its record and the server's clock, and turns what the player
 * wants into requests. The questions about the state also guard the actions: Collect, SpeedUp and
 * Pay go by IsDone, ChooseHelper by IsFree. Answers go to free functions that know the facility by
 * its ID and look its record up again, so they need neither the screen nor the job that asked.
 * Starting ends in onStarted; collecting and paying end in onCollected, which passes a job that
 * was broken off on to onCancelled.
 */
#include "lobby/facility/FacilityJob.h"

#include <algorithm>
#include <cmath>

#include "assets/audio/VoiceMgr.h"
#include "core/FLocalizeString.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/facilities.h"
#include "rules/facility_choices.h"
#include "rules/facility_times.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/LocalPushNotificationManager.h"
#include "state/times.h"

using Answer = std::shared_ptr<PktMsgType>;
using Pays = PktInfoFacilityOperConfirmReq::TYPE;

// --- As it stands now

bool FacilityJob::IsFree() const {
  // False does not mean that it works: a facility that is missing or not built yet is not free
  // either.
  return facility_ && facility_->Level > 0 && facility_->Stats == toNumber(eFACILITYSTATS::WAIT);
}

TimeSpan FacilityJob::Left() const {
  // RemainTime is the moment of the end, not a duration. With an end at 12:10:00 and a server time
  // of 12:08:30, 90 seconds are left.
  return facility_ ? facility_->RemainTime - GameSupport::GetCurrentServerTime() : TimeSpan();
}

bool FacilityJob::IsDone() const {
  // Exactly 0 left counts as done already.
  return facility_ && facility_->Stats != toNumber(eFACILITYSTATS::WAIT) && Left().ticks() < 1;
}

float FacilityJob::Length() const {
  constexpr float kMinute = 60;
  if (!facility_) return 0;
  const bool isChosen = facility_->Selete != 0 || !IsFree();  // else the count is still that of the last job
  // A count of 0 is taken as one. With 20 minutes for one and a count of 3 the result is 20 * 3 *
  // 60 = 3600 seconds.
  const int32_t times = isChosen ? std::max(facility_->OperationCnt, 1) : 1;
  return GameSupport::GetFacilityTime(*facility_, 1) * static_cast<float>(times) * kMinute;
}

float FacilityJob::Progress() const {
  const float length = Length();
  // Also keeps the division below from a length of 0, which a missing facility gives as well.
  if (!(length > 0)) return 1;  // cards can take all of the time away
  // With 900 of 3600 seconds left this is 0.75. A job long over would come out above 1, hence the
  // limit.
  return std::clamp(1 - static_cast<float>(Left().totalSeconds()) / length, 0.f, 1.f);
}

Shared<CardData> FacilityJob::Helper() const {
  return facility_ ? account().GetCardData(facility_->EquipCardUID) : nullptr;
}

std::string FacilityJob::TimeText() const {
  if (!facility_) return {};
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string time = IsFree()   ? GameSupport::GetFacilityTimeString(Length())
                           : IsDone() ? texts.GetText(eTEXTID::DONE)
                                      : GameSupport::GetFacilityRemainTimeString(
                                            facility_->RemainTime, GameSupport::GetCurrentServerTime());
  return texts.GetText(Helper() ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR, time);
}

// --- Answers. The screen that asked may be closed by then.

void FacilityJob::RenewScreens() {
  LobbyUIManager* screens = LobbyUIManager::Instance();
  if (!screens) return;
  for (const char* name : {"TopPanel", "GoodsPopup", "FacilityPanel", "FacilityItemPanel"})
    screens->Renewal(name);
}

static void showEverywhere(int32_t facility) {
  if (const auto now = account().GetFacilityData(facility)) LobbyView::Instance().InitLobbyFacility(*now);
  FacilityJob::RenewScreens();
}

static void onStarted(int32_t facility, const FacilityJob::After& after) {
  showEverywhere(facility);
  // The helper is read from the record as it is after the answer, and `after` runs last, when the
  // room and the screens are up to date.
  const auto helper = FacilityJob(account().GetFacilityData(facility)).Helper();
  if (helper) VoiceMgr::Instance()->PlaySupporter(eVOICESUPPORTER::FacilityStart, helper->TableID, -1);
  after();
}

static void onCancelled(int32_t facility) {
  constexpr int32_t kCancelled = 3027;
  showEverywhere(facility);
  MessageToastPopup::Show(kCancelled);
}

static void onCollected(int32_t facility, const Answer& answer) {
  const auto end = std::dynamic_pointer_cast<PktInfoFacilityOperConfirmAck>(answer);
  // An answer without the end flag means that the job stopped without a result, so it is shown as
  // cancelled and no result popup opens. An answer of another type counts as collected.
  if (end && !end->operEndFlag_) return onCancelled(facility);
  showEverywhere(facility);
  if (LobbyUIManager* screens = LobbyUIManager::Instance()) screens->ShowUI("FacilityResultPopup");
  LocalPushNotificationManager::Instance()->RemoveFacilityNotification(facility);
}

// --- What the player does

void FacilityJob::Start(int64_t worksOn, int32_t count, std::span<const int64_t> workers, After after) const {
  if (!facility_) return;
  const int32_t id = facility_->TableID;
  // The workers are copied, since a span merely borrows them from the caller. On a failure `after`
  // is not called.
  Send_ReqFacilityOperation(id, worksOn, count, {workers.begin(), workers.end()},
                            OnReceiveCallBack::unowned([id, after](int32_t result, Answer) {
                              if (result == 0) onStarted(id, after);
                            }));
}

// A server starts with the choice; without one the choice is only noted, and the start follows.
void FacilityJob::StartItemJob(int64_t weaponOrRecipe, int32_t count, After after) const {
  constexpr int64_t kChosenOne = -1;
  if (!facility_) return;
  // The copy of the job shares the record and keeps it alive until the answer, even if the screen
  // has dropped its own job. Either way below, `after` is passed on once: with netFlag straight to
  // onStarted, otherwise through the second request.
  const auto chosen = [job = *this, count, after](int32_t result, Answer) {
    if (result != 0) return;
    if (account().netFlag) return onStarted(job.facility_->TableID, after);
    job.Start(kChosenOne, count, {}, after);
  };
  Send_FacilityItemEquip(facility_->TableID, weaponOrRecipe, count, OnReceiveCallBack::unowned(chosen));
}

static void end(int32_t facility, int32_t item, Pays pays) {
  Send_ReqFacilityComplete(facility, item, toNumber(pays),
                           OnReceiveCallBack::unowned([facility](int32_t result, Answer answer) {
                             if (result == 0) onCollected(facility, answer);
                           }));
}

void FacilityJob::Collect() const {
  // IsDone is false without a facility, so the record can be read here. Nothing is paid: no item
  // and NONE_.
  if (IsDone()) end(facility_->TableID, 0, Pays::NONE_);
}

void FacilityJob::AskToStop(int32_t text, After stop) {
  constexpr int32_t kStop = 1124, kGoOn = 1016138;
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, text, kStop, kGoOn, std::move(stop));
}

void FacilityJob::Cancel() const {
  constexpr int32_t kLearnsNothing = 1016136, kGivesBack = 1016137;
  if (!facility_ || !facility_->TableData) return;
  const std::string& effect = facility_->TableData->EffectType;
  const auto cancel = [id = facility_->TableID] {
    Send_ReqFacilityCancel(id, OnReceiveCallBack::unowned([id](int32_t result, Answer) {
                             if (result == 0) onCancelled(id);
                           }));
  };
  // The question names what is lost, which depends on the kind of facility. Any kind not listed
  // here gets kLearnsNothing, so a new one with another loss needs its own case.
  AskToStop(effect == "FAC_OPERATION_ROOM" ? toNumber(eTEXTID::ASK_STOP_WORK)
            : effect == "FAC_ITEM_COMBINE" ? kGivesBack
                                           : kLearnsNothing,
            After::unowned(cancel));
}

void FacilityJob::SpeedUp() const {
  constexpr int32_t kTitle = 1325, kEndItNow = 3064;
  if (!facility_) return;
  if (IsDone()) return Collect();
  const int32_t item = GameSupport::GetFacilitySpeedItemTableID();
  const int32_t needed = GameSupport::GetFacilityNeedSpeedItem(*facility_);
  // With 3 items where 5 are needed, the question is the one with cash; with 5 it is about items
  // alone. The answer settles nothing about the means, as Pay counts again.
  const auto ask =
      account().GetItemIDCount(item) < needed ? &MessagePopup::CYNItemCash : &MessagePopup::CYNItem;
  ask(kTitle, kEndItNow, eTEXTID::OK, eTEXTID::CANCEL, item, needed,
      After::unowned([job = *this] { job.Pay(); }), {});
}

// Time went on while the question was open, so that it may cost less by now.
void FacilityJob::Pay() const {
  // If the job ran out while the question was open, it is collected for nothing.
  if (IsDone()) return Collect();
  const auto* item = Rows().FindItem(GameSupport::GetFacilitySpeedItemTableID());
  if (!item) return;
  const int32_t needed = GameSupport::GetFacilityNeedSpeedItem(*facility_);
  // Items pay for all or for nothing. With 3 of 5 none is used, and the price below covers all 5,
  // not just the 2 that are missing.
  if (account().GetItemIDCount(item->ID) >= needed) return end(facility_->TableID, item->ID, Pays::ITEM);
  // Rounded up to whole cash: at 0.5 for each, 5 items make 2.5 and cost 3.
  const float price = std::ceil(item->CashExchange * static_cast<float>(needed));
  if (GameSupport::IsCheckGoods(eGOODSTYPE::CASH, toInt(price)))
    end(facility_->TableID, item->ID, Pays::CASH);
}

// --- The card that helps

void FacilityJob::ChooseHelper() const {
  if (!IsFree()) return;
  if (account().CardList.empty()) return MessageToastPopup::Show(eTEXTID::NO_CARDS);
  if (!GameSupport::HasFacilityHelpers(*facility_)) return MessageToastPopup::Show(eTEXTID::ALL_ARE_AT_WORK);
  // Set before the popup opens. FacilityScreen reads the same value when it opens, so it too will
  // show this facility next.
  UIValue::Instance()->SetValue<EParamType::FacilityID>(facility_->TableID);
  LobbyUIManager::Instance()->ShowUI("FacilityCardSeletePopup");
}
