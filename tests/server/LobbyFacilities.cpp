// What the lobby server does with facilities: they are built and improved, and work while time passes.

#include <cmath>

#include "core/enums/battle.h"
#include "core/enums/items.h"
#include "economy/facility_jobs.h"
#include "rules/character_growth.h"
#include "rules/weapon_growth.h"
#include "server/TestServer.h"
#include "server/facilities.h"

namespace {

using Place = PktInfoFacility::Piece;
using Row = GameTable::Facility::Param;
using namespace LobbyC2S;

const Row* FacilityRowOf(uint32_t facility) { return Tables().FindFacility(static_cast<int32_t>(facility)); }
Place* FindFacility(Account& account, uint32_t facility) {
  return Find(account.facilityes_.infos_, &Place::tableID_, facility);
}
// An end time of 0 means that nothing is going on. Work whose time has passed still counts as busy
// until the client confirms it, so no new work can begin before the result is collected.
bool IsBusy(const Place& place) { return place.operationEndTime_.time_ != 0; }

// The first card that is placed in this facility helps. Without one the helper is empty, and the
// job is worked out from that.
economy::Helper HelperOf(const Account& account, uint32_t facility) {
  for (const PktInfoCard::Piece& card : account.cards_.infos_)
    if (card.posKind_ == eContentsPosKind::FACILITY && card.posValue_ == facility)
      return {Tables().FindCard(static_cast<int32_t>(card.tableID_)), card.lv_, card.skillLv_};
  return {};
}
// Worked out when the work ends, with the level of the facility and the card that helps at that
// time.
uint32_t EffectOf(const FacilityWork& work) {
  return static_cast<uint32_t>(
      economy::JobEffect(work.row, work.place.lv_, HelperOf(work.account, work.place.tableID_)));
}

// --- Heroes and weapons learn.

bool BeginLesson(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                 PktInfoFacilityOperationAck&) {
  // Serves training and study alike. It only makes sure that the character is in the account, and
  // the request handler keeps the cuid in operationValue_ for the end of the work.
  return Find(work.account.charInfo_, &PktInfoChar::cuid_, wanted.operationValue_) != nullptr;
}

void EndTraining(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  // Used without a check: BeginLesson has found this character, so the end relies on characters
  // staying in the account while they learn.
  PktInfoChar& character = *Find(work.account.charInfo_, &PktInfoChar::cuid_, work.place.operationValue_);
  character.exp_ += EffectOf(work);
  // The level is worked out again from the total experience and the grade, so the experience must
  // be added first.
  character.lv_ = static_cast<uint8_t>(
      GameSupport::GetCharacterExpLevel(static_cast<int32_t>(character.exp_), character.grade_));
  ended.operEffExpLv_.exp_ = character.exp_;
  ended.operEffExpLv_.lv_ = character.lv_;
}

void EndStudy(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  PktInfoChar& character = *Find(work.account.charInfo_, &PktInfoChar::cuid_, work.place.operationValue_);
  // Adds the points and tells the new total, not the gain.
  ended.retValue1_ = character.passivePT_ += EffectOf(work);
}

bool BeginForging(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                  PktInfoFacilityOperationAck&) {
  return Find(work.account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, wanted.operationValue_) !=
         nullptr;
}

void EndForging(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  auto* weapon =
      Find(work.account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, work.place.operationValue_);
  if (!weapon) return;  // kept accounts may have sold it, when that was possible
  // The experience is added before the piece is handed to WeaponData, so the level is worked out
  // from the new state.
  weapon->exp_ += EffectOf(work);
  WeaponData data;
  data.SetPktData(*weapon);
  weapon->lv_ =
      static_cast<uint8_t>(GameSupport::GetWeaponExpLevel(data, static_cast<int32_t>(weapon->exp_)));
  ended.operEffExpLv_.exp_ = weapon->exp_;
  ended.operEffExpLv_.lv_ = weapon->lv_;
}

// Ties the EffectType of a facility's row to the functions that begin and end its work.
struct Kind {
  std::string_view effect;
  BeginFacilityWork* begin;
  EndFacilityWork* end;
};
// The names must equal those in the table letter for letter. An end of nullptr means that nothing
// is left to do at the end, so it has to be checked before the call.
constexpr Kind kKinds[] = {
    {"FAC_CHAR_EXP", BeginLesson, EndTraining},           {"FAC_CHAR_SP", BeginLesson, EndStudy},
    {"FAC_WEAPON_EXP", BeginForging, EndForging},         {"FAC_ITEM_COMBINE", BeginCombining, EndCombining},
    {"FAC_OPERATION_ROOM", BeginOperation, EndOperation}, {"FAC_CARD_TRADE", BeginTrade, nullptr}};

// Null for an effect that isn't listed, and the requests then refuse the facility.
const Kind* KindOfWork(const Row& row) {
  const auto* found = std::ranges::find(kKinds, std::string_view(row.EffectType), &Kind::effect);
  return found == std::end(kKinds) ? nullptr : found;
}

// What has to be paid so that it ends now; false when there is too little.
bool PayForHaste(Account& account, const Place& place, const PktInfoFacilityOperConfirmReq& wanted,
                 PktInfoConsumeItemAndGoods& paid) {
  // The item is needed even when crystals are paid, since its Value and CashExchange set the
  // price.
  const auto* row = Tables().FindItem(static_cast<int32_t>(wanted.consumeVal_));
  // A Value of 0 is refused because the minutes are divided by it below.
  if (!row || row->Value <= 0) return false;
  const double minutes = (place.operationEndTime_.GetTime() - ServerTime().GetTime()).totalMinutes();
  // Begun units are paid in full: with 95 minutes left and a Value of 30 it takes 4 items. When
  // the time has already passed, the minutes are negative and the count becomes 0.
  const auto count = static_cast<uint32_t>(std::max(std::ceil(minutes / row->Value), 0.0));
  if (wanted.consumeTP_ == toNumber(PktInfoFacilityOperConfirmReq::TYPE::ITEM)) {
    const auto* stack = Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, wanted.consumeVal_);
    // The items have to come from a single stack, and nothing is taken when it holds too few.
    if (!stack || stack->cnt_ < count) return false;
    paid.items_.infos_.push_back(TakeItems(account, stack->itemUID_, count));
    return true;
  }
  uint64_t& crystals = Goods(account, eGOODSTYPE::CASH);
  // Rounded up once for the whole and not for each item: 3 items at 0.5 make 1.5, so 2 crystals
  // are paid.
  const auto price = static_cast<uint64_t>(std::ceil(row->CashExchange * static_cast<float>(count)));
  if (crystals < price) return false;
  PktInfoGoods::Piece& rest = paid.goods_.infos_.emplace_back();
  rest.type_ = eGOODSTYPE::CASH;
  // Takes the price off the account and tells the client what is left, not what was paid.
  rest.value_ = crystals -= price;
  return true;
}

}  // namespace

// A card on DISPATCH is at work in any case. One in a facility is at work only while that facility
// is busy, and can be used freely while it stands idle.
bool IsAtWork(const Account& account, const PktInfoCard::Piece& card) {
  if (card.posKind_ == eContentsPosKind::DISPATCH) return true;
  return card.posKind_ == eContentsPosKind::FACILITY &&
         std::ranges::any_of(account.facilityes_.infos_, [&card](const Place& place) {
           return place.tableID_ == card.posValue_ && IsBusy(place);
         });
}

PktInfoTime EndOfWork(const Account& account, uint32_t facility, int32_t minutes) {
  const Row* row = FacilityRowOf(facility);
  // Minutes become seconds below: 90 minutes without a helper's or facility's effect are 5400
  // seconds. If the facility has no row, the time is used as it is.
  const auto whole = static_cast<float>(minutes);
  return ServerTime(TimeSpan::fromSeconds(
      60.f * (row ? economy::JobMinutes(whole, *row, HelperOf(account, facility)) : whole)));
}

void LobbyServer::ReqFacilityUpgrade(Client& client, uint32_t facility) {
  Account& account = *client.account;
  const Row* row = FacilityRowOf(facility);
  const Place* place = FindFacility(account, facility);
  // A facility that isn't there yet has level 0, so building is simply the step from 0 to 1.
  const int32_t level = place ? place->lv_ : 0;
  const auto* price =
      row ? economy::FacilityPrice(Tables(), *row, level, account.userInfo_.expLv_.lv_) : nullptr;
  PktInfoFacilityUpgrade improved;
  // Pay is asked last, so an unknown facility costs nothing. The gold is read after it and shows
  // what is left.
  if (!row || !Pay(account, price, improved.maters_)) return Refuse(client, Common::ReqFacilityUpgrade);
  improved.userGold_ = Goods(account, eGOODSTYPE::GOLD);
  // All facilities with the same ParentsID rise together for one price, the one that was asked for
  // among them.
  for (const Row& other : Tables().Facilitys) {
    if (other.ParentsID != row->ParentsID) continue;
    const auto id = static_cast<uint32_t>(other.ID);
    // Adding to the list can move its elements. That is why the facility is looked up again
    // afterwards and place isn't used any more.
    if (!FindFacility(account, id)) account.facilityes_.infos_.emplace_back().tableID_ = id;
    Place& its = *FindFacility(account, id);
    // Set from the level read before the loop, so all of the group end on the same level, wherever
    // they stood.
    its.lv_ = static_cast<uint8_t>(level + 1);
    PktInfoFacilityUpgrade::Piece& told = improved.infos_.emplace_back();
    told.facilityTID_ = id;
    told.resultLv_ = its.lv_;
  }
  lobby.AckFacilityUpgrade(client.host, improved);
}

void LobbyServer::ReqFacilityOperation(Client& client,
                                       const std::shared_ptr<PktInfoFacilityOperationReq>& wanted) {
  Account& account = *client.account;
  Place* place = FindFacility(account, wanted->facilityTID_);
  const Row* row = FacilityRowOf(wanted->facilityTID_);
  const Kind* kind = row ? KindOfWork(*row) : nullptr;
  PktInfoFacilityOperationAck begun;
  // The wish is copied into the answer first, and begin may then change it. The facility is filled
  // from the answer further down, so both show the same.
  begun.operationRoomChar_ = wanted->operationRoomChar_;
  begun.operationValue_ = wanted->operationValue_;
  begun.facilityTID_ = wanted->facilityTID_;
  begun.operationCnt_ = wanted->operationCnt_;
  // The call to begin stands last, so it can count on a built and idle facility and leaves no
  // trace when another check fails.
  if (!kind || !place || place->lv_ == 0 || IsBusy(*place) ||
      !kind->begin({world, account, *row, *place}, *wanted, begun))
    return Refuse(client, Common::ReqFacilityOperation);
  // A kind of work that knows its own end has set it in begin. A time of 0 means it hasn't, and
  // the time in the facility's row is used.
  if (begun.endTime_.time_ == 0) begun.endTime_ = EndOfWork(account, wanted->facilityTID_, row->Time);
  place->operationEndTime_ = begun.endTime_;
  place->operationValue_ = begun.operationValue_;
  place->operationCnt_ = begun.operationCnt_;
  lobby.AckFacilityOperation(client.host, begun);
}

// Whoever neither pays nor waits long enough stops the work.
void LobbyServer::ReqFacilityOperationConfirm(Client& client,
                                              const std::shared_ptr<PktInfoFacilityOperConfirmReq>& wanted) {
  Account& account = *client.account;
  Place* place = FindFacility(account, wanted->facilityTID_);
  const Row* row = FacilityRowOf(wanted->facilityTID_);
  const Kind* kind = row ? KindOfWork(*row) : nullptr;
  PktInfoFacilityOperConfirmAck ended;
  const bool pays = wanted->consumeTP_ != toNumber(PktInfoFacilityOperConfirmReq::TYPE::NONE_);
  // Paying comes last, because it takes items or crystals at once and nothing may refuse the
  // request after it.
  if (!kind || !place || !IsBusy(*place) ||
      (pays && !PayForHaste(account, *place, *wanted, ended.consumeAndGoods_)))
    return Refuse(client, Common::ReqFacilityOperationConfirm);
  ended.facilityTID_ = wanted->facilityTID_;
  ended.operationValue_ = place->operationValue_;
  ended.clearOperValFlag_ = true;
  // Paying ends the work whatever time is left. Otherwise the time must have passed, and if it
  // hasn't, the work is stopped without its result.
  ended.operEndFlag_ = pays || place->operationEndTime_.time_ <= ServerTime().time_;
  // Must run before the facility is cleared below, as the end functions find their character or
  // weapon through operationValue_.
  if (ended.operEndFlag_ && kind->end) kind->end({world, account, *row, *place}, ended);
  // Combining is the one kind with something to do when it is stopped early. It is recognised by
  // its end function.
  if (!ended.operEndFlag_ && kind->end == EndCombining) StopCombining({world, account, *row, *place}, ended);
  ended.operationRoomChar_ = FreeParticipants(account, wanted->facilityTID_);
  // Back to 0, which is what IsBusy reads, so the facility can take new work.
  place->operationEndTime_ = {};
  place->operationValue_ = 0;
  // Only combining that was finished counts for the mission, not combining that was stopped.
  if (ended.operEndFlag_ && kind->end == EndCombining) Count(client, eMISSIONTYPE::WM_Con_FacilityGetItem);
  lobby.AckFacilityOperationConfirm(client.host, ended);
}
