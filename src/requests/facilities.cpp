/*
 * Starts, ends and upgrades facility jobs and runs dispatch missions, writing what comes back into
 * the account. Each sending function gives its arguments twice: packed for the server, and as
 * plain values for the IFacilitiesOffline method named in the same call. Three ways of starting a
 * job share one request and one handler; completing and cancelling share another pair. The
 * handlers change the account first and call RecvProtocolData last, so whoever gets the answer
 * finds the new state. A finished job also leaves its outcome in the account's single
 * FacilityResultData.
 */
#include "requests/facilities.h"

#include "core/util/capped.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/facilities.h"
#include "state/times.h"

namespace {

// Fills the part of the packet that the three ways of starting have in common; the callers add
// characters or given things. The count travels in 16 bits, so it has to lie between 0 and 65535.
PktInfoFacilityOperationReq JobOf(int32_t facility, int64_t subject, int32_t count) {
  PktInfoFacilityOperationReq job;
  job.facilityTID_ = static_cast<uint32_t>(facility);
  job.operationValue_ = static_cast<uint64_t>(subject);
  job.operationCnt_ = static_cast<uint16_t>(count);
  return job;
}

// Serves completing and cancelling alike: a cancellation is this packet with 0 for both speedItem
// and consumeType. The flag clearOperValFlag_ is set in either case.
PktInfoFacilityOperConfirmReq EndOf(int32_t facility, int32_t speedItem, uint8_t consumeType) {
  PktInfoFacilityOperConfirmReq end;
  end.facilityTID_ = static_cast<uint32_t>(facility);
  end.consumeVal_ = static_cast<uint32_t>(speedItem);
  end.consumeTP_ = consumeType;
  end.clearOperValFlag_ = true;
  return end;
}

// A character or a weapon has learned.
template <class Target>
void NoteGrowth(FacilityResultData& shown, Target& target, const PktInfoExpLv& now) {
  // The old values are copied before the same statement chain overwrites the target. A target at
  // level 4 with 120 points and an answer of level 5 with 30 gives 4 and 120 before, 5 and 30
  // after, and the target itself now holds 5 and 30.
  shown.TargetBeforeLevel = target.Level;
  shown.TargetBeforeExp = target.Exp;
  shown.TargetAfterLevel = target.Level = now.lv_;
  shown.TargetAfterExp = target.Exp = static_cast<int32_t>(now.exp_);
}

// The effect's text decides what Selete refers to, which fields a started job sets and which part
// of the result is filled. A facility may lack its TableData, so the pointer is tested first.
std::string EffectOf(const FacilityData& facility) {
  return facility.TableData ? facility.TableData->EffectType : "";
}

// Used at both ends of a job: the start passes the facility's id, the end passes 0 to release the
// characters. Ids that the account doesn't know are passed over.
void SetOperationRoom(const PktInfoUIDList& characters, int32_t facilityTID) {
  for (const uint64_t uid : characters.uids_)
    if (const auto character = account().GetCharData(static_cast<int64_t>(uid)))
      character->OperationRoomTID = facilityTID;
}

// Begins the result afresh with Init(), so it has to run before NoteTargetResult, which adds the
// target's part to the same object.
void NoteJobResult(const FacilityData& facility, const PktInfoFacilityOperConfirmAck& end) {
  ::FacilityResultData& shown = *account().FacilityResultData;
  shown.Init();
  shown.FacilityID = facility.TableID;
  // Before and after are the same for the user, both read here, so a comparison of the two shows
  // no gain.
  shown.UserBeforeLevel = shown.UserAfterLevel = account().UserData->Level;
  shown.UserBeforeExp = shown.UserAfterExp = account().UserData->Exp;

  // A card in the facility is optional, and EquipCardUID is 0 when there is none. What grows is
  // the favour kept in the card book under the card's TableID, not the card itself.
  const auto card = facility.EquipCardUID != 0 ? account().GetCardData(facility.EquipCardUID) : nullptr;
  const auto entry = card ? account().GetCardBookData(card->TableID) : nullptr;
  if (!entry) return;
  shown.CardUID = card->CardUID;
  shown.CardBeforeLevel = entry->FavorLevel;
  shown.CardBeforeExp = entry->FavorExp;
  // The order matters: the values before are copied ahead of this update, and those after it are
  // read through the same entry. The update must therefore change that entry in place.
  account().UpdatePktCardBookList(end.cardBook_);
  shown.CardAfterLevel = entry->FavorLevel;
  shown.CardAfterExp = entry->FavorExp;
}

// Finds the target by facility.Selete, so the handler may clear that only afterwards. A character
// or weapon that the account no longer has gets no entry in the result.
void NoteTargetResult(const FacilityData& facility, const PktInfoFacilityOperConfirmAck& end) {
  ::FacilityResultData& shown = *account().FacilityResultData;
  const std::string effect = EffectOf(facility);
  if (effect == "FAC_CHAR_EXP") {
    const auto character = account().GetCharData(facility.Selete);
    if (!character) return;
    shown.TargetUID = facility.Selete;
    NoteGrowth(shown, *character, end.operEffExpLv_);
  } else if (effect == "FAC_WEAPON_EXP") {
    const auto weapon = account().GetWeaponData(facility.Selete);
    if (!weapon) return;
    shown.TargetUID = facility.Selete;
    account().UpdatePktWeaponBookList(end.weaponBook_);
    NoteGrowth(shown, *weapon, end.operEffExpLv_);
  } else if (effect == "FAC_CHAR_SP") {
    const auto character = account().GetCharData(facility.Selete);
    if (!character) return;
    shown.TargetUID = facility.Selete;
    // The level fields carry PassviePoint here. With 10 points held and 13 in retValue1_, the
    // character ends with 13, TargetBeforeLevel is 10 and TargetAfterLevel is 3.
    shown.TargetBeforeLevel = character->PassviePoint;
    character->PassviePoint = static_cast<int32_t>(end.retValue1_);
    // The gain, not the level afterwards.
    shown.TargetAfterLevel = cappedDifference(character->PassviePoint, shown.TargetBeforeLevel);
  } else if (effect == "FAC_ITEM_COMBINE") {
    // Selete is a recipe here, but the result names the thing made. It is filled only when exactly
    // one piece was made and the recipe is in the tables: one piece of item 501 with a count of 3
    // gives 501 as target and item, and 3 as both amounts.
    const std::vector<PktInfoAddItem::Piece>& made = end.logAddItem_.infos_;
    if (made.size() != 1 || !Rows().FindFacilityItemCombine(static_cast<int32_t>(facility.Selete))) return;
    shown.TargetUID = shown.ItemUID = made[0].tid_;
    shown.TargetAfterLevel = shown.ItemCount = static_cast<int32_t>(made[0].addCnt_);
  } else if (effect == "FAC_OPERATION_ROOM" && !end.products_.addItemInfos_.infos_.empty()) {
    // The result has room for one item, so of several products the last one is shown. The test for
    // an empty list above is what makes back() allowed.
    const PktInfoAddItem::Piece& last = end.products_.addItemInfos_.infos_.back();
    shown.ItemUID = last.tid_;
    shown.ItemCount = static_cast<int32_t>(last.addCnt_);
  }
}

}  // namespace

// --- Jobs of facilities

Request Send_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt,
                                  const Requests::Uids& uids, const OnReceiveCallBack& callback) {
  // Who is marked as working in the room is decided later by the list in the answer, not by these
  // uids.
  PktInfoFacilityOperationReq job = JobOf(tableid, selete, itemcnt);
  job.operationRoomChar_ = UIDList(uids);
  return Ask<Requests::ReqFacilityOperation>(job, callback, &IFacilitiesOffline::Proc_ReqFacilityOperation,
                                             tableid, selete, itemcnt, uids);
}

Request Send_ReqFacilityOperation_Trade(int32_t tableid, int64_t selete, int32_t itemcnt,
                                        const std::vector<uint64_t>& uids, eContentsPosKind kind,
                                        int32_t addOnTableId, const OnReceiveCallBack& callback) {
  // The count goes into the packet alone; the offline method for trades isn't given it.
  PktInfoFacilityOperationReq job = JobOf(tableid, selete, itemcnt);
  job.tradeAddonTID_ = static_cast<uint32_t>(addOnTableId);
  // One pass builds both lists, so server and device get the same things in the same order. From
  // 7, 0 and 9 both receive 7 and 9, each piece in the packet marked with the one kind.
  Requests::Uids things;
  for (const uint64_t uid : uids) {
    if (uid == 0) continue;
    things.push_back(static_cast<int64_t>(uid));
    PktInfoFacilityOperationReq::Mater& given = job.maters_.emplace_back();
    given.uid_ = uid;
    given.kind_ = kind;
  }
  return Ask<Requests::ReqFacilityOperation>(job, callback, &IFacilitiesOffline::Proc_ReqFacilityTrade,
                                             tableid, selete, things, kind, addOnTableId);
}

// Sends the packet of Send_ReqFacilityOperation without characters for a room; only the offline
// side has a method of its own.
Request Send_FacilityItemEquip(int32_t tableid, int64_t itemid, int32_t itemcnt,
                               const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFacilityOperation>(JobOf(tableid, itemid, itemcnt), callback,
                                             &IFacilitiesOffline::Proc_FacilityItemEquip, tableid, itemid,
                                             itemcnt);
}

// Handles the answer to all three ways of starting. For a facility that the account doesn't have
// nothing is changed, yet the answer is still passed on.
void RecvAckFacilityOperation(const std::shared_ptr<PktInfoFacilityOperationAck>& job) {
  if (const auto facility = account().GetFacilityData(static_cast<int32_t>(job->facilityTID_))) {
    account().ApplyPktInfoMaterItem(job->itemMaters_);
    account().ApplyPktInfoFacilityOperationAckMater(job->maters_);
    account().ApplyProduct(job->products_, false, true);
    SetOperationRoom(job->operationRoomChar_, facility->TableID);

    const std::string effect = EffectOf(*facility);
    const bool isRepeated = effect == "FAC_ITEM_COMBINE" || effect == "FAC_OPERATION_ROOM";
    if (isRepeated) facility->OperationCnt = job->operationCnt_;
    // Only these five effects keep the operation's value. NoteTargetResult reads it back at the
    // end of the job, so an effect added there that needs its target has to be added here too.
    if (isRepeated || effect == "FAC_CHAR_EXP" || effect == "FAC_CHAR_SP" || effect == "FAC_WEAPON_EXP")
      facility->Selete = static_cast<int64_t>(job->operationValue_);
    facility->Stats = toNumber(eFACILITYSTATS::USE);
    // Despite its name this holds the moment at which the job ends, in local time, not a span.
    facility->RemainTime = GameSupport::GetLocalTime(job->endTime_);
  }
  RecvProtocolData(job);
}

// --- Their end

Request Send_ReqFacilityComplete(int32_t tableid, int32_t speedItemTid, uint8_t consumeType,
                                 const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFacilityOperationConfirm>(EndOf(tableid, speedItemTid, consumeType), callback,
                                                    &IFacilitiesOffline::Proc_ReqFacilityComplete, tableid,
                                                    speedItemTid, consumeType);
}

Request Send_ReqFacilityCancel(int32_t tableid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFacilityOperationConfirm>(EndOf(tableid, 0, 0), callback,
                                                    &IFacilitiesOffline::Proc_ReqFacilityCancel, tableid);
}

// Serves completion and cancellation. Goods and products are booked before the result is noted, so
// the user's level in the result is the one after them.
void RecvAckFacilityOperationConfirm(const std::shared_ptr<PktInfoFacilityOperConfirmAck>& end) {
  if (const auto facility = account().GetFacilityData(static_cast<int32_t>(end->facilityTID_))) {
    account().ApplyPktInfoMaterItemGoods(end->consumeAndGoods_);
    account().ApplyProduct(end->products_, false, true);
    account().AddPktItemList(end->items_);
    account().AddPktUnexpectedPackage(end->unexpectedPackage_);
    SetOperationRoom(end->operationRoomChar_, 0);
    // Without this flag the outcome isn't noted, and FacilityResultData still describes the job
    // before.
    if (end->operEndFlag_) {
      NoteJobResult(*facility, *end);
      NoteTargetResult(*facility, *end);
    }
    facility->Stats = toNumber(eFACILITYSTATS::WAIT);
    // Cleared last, because the result above looks its target up by this value.
    facility->Selete = 0;
  }
  RecvProtocolData(end);
}

// --- Upgrades

Request Send_ReqFacilityUpgrade(int32_t tableid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqFacilityUpgrade>(static_cast<uint32_t>(tableid), callback,
                                           &IFacilitiesOffline::Proc_ReqFacilityUpgrade, tableid);
}

// The answer carries final values, not differences: gold becomes userGold_, and a resultLv_ of 3
// makes the level 3 whatever it was. Several facilities can be raised by one answer, and unknown
// ones are skipped.
void RecvAckFacilityUpgrade(const std::shared_ptr<PktInfoFacilityUpgrade>& upgrade) {
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(upgrade->userGold_));
  account().ApplyPktInfoMaterItem(upgrade->maters_);
  for (const PktInfoFacilityUpgrade::Piece& raised : upgrade->infos_)
    if (const auto facility = account().GetFacilityData(static_cast<int32_t>(raised.facilityTID_)))
      facility->Level = raised.resultLv_;
  RecvProtocolData(upgrade);
}

// --- Missions that cards are sent on

Request Send_ReqDispatchOpen(uint32_t tableid, const OnReceiveCallBack& callback) {
  // The packet takes a list of ids even for a single dispatch, while the device takes the bare id
  // as a signed number.
  return AskConnectedOrDevice<Requests::ReqDispatchOpen>(
      TIDList(tableid), callback, &IFacilitiesOffline::Proc_ReqDispatchOpen, static_cast<int32_t>(tableid));
}

void RecvAckDispatchOpen(const std::shared_ptr<PktInfoDispatchOpen>& opened) {
  account().SetPktDispatch(opened->opens_);
  account().UserData->SetPktData(opened->goods_);
  RecvProtocolData(opened);
}

Request Send_ReqDispatchChange(uint32_t tableid, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqDispatchChange>(
      TIDList(tableid), callback, &IFacilitiesOffline::Proc_ReqDispatchChange, static_cast<int32_t>(tableid));
}

void RecvAckDispatchChange(const std::shared_ptr<PktInfoDispatchChange>& changed) {
  account().SetPktDispatch(changed->changes_);
  account().UserData->SetPktData(changed->goods_);
  RecvProtocolData(changed);
}

Request Send_ReqDispatchOper(uint32_t dispatchTID, const Requests::Uids& CUIDs,
                             const OnReceiveCallBack& callback) {
  PktInfoDispatchOperReq cards;
  cards.cardUIDs_ = UIDList(CUIDs);
  cards.dispatchTID_ = dispatchTID;
  return AskConnectedOrDevice<Requests::ReqDispatchOperation>(
      cards, callback, &IFacilitiesOffline::Proc_ReqDispatchOper, static_cast<int32_t>(dispatchTID), CUIDs);
}

// The answer has two parts, the cards and the missions they are on, and each is stored by a call
// of its own.
void RecvAckDispatchOperation(const std::shared_ptr<PktInfoDispatchOperAck>& sent) {
  account().SetPktDispatch(sent->cards_);
  account().SetPktDispatch(sent->opers_);
  RecvProtocolData(sent);
}

// The mission's id is enough here; the cards that were sent aren't named again.
Request Send_ReqDispatchOperConfirm(uint32_t dispatchTID, const OnReceiveCallBack& callback) {
  PktInfoDispatchOperConfirmReq mission;
  mission.dispatchTID_ = dispatchTID;
  return AskConnectedOrDevice<Requests::ReqDispatchOperationConfirm>(
      mission, callback, &IFacilitiesOffline::Proc_ReqDispatchOperConfirm, static_cast<int32_t>(dispatchTID));
}

void RecvAckDispatchOperationConfirm(const std::shared_ptr<PktInfoDispatchOperConfirmAck>& returned) {
  account().SetPktDispatch(returned);
  RecvProtocolData(returned);
}
