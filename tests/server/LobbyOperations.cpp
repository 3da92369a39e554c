// What the lobby server does in facilities where things are made, and in those from which heroes set out
// together.

#include "engine/math/random.h"
#include "server/facilities.h"

// --- Recipes, several times over

static const GameTable::FacilityItemCombine::Param* RecipeOf(uint64_t recipe) {
  return Tables().FindFacilityItemCombine(static_cast<int32_t>(recipe));
}

bool BeginCombining(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                    PktInfoFacilityOperationAck& begun) {
  const auto* recipe = RecipeOf(wanted.operationValue_);
  const auto* price = recipe ? Tables().FindItemReqList(recipe->ItemReqGroup) : nullptr;
  const int32_t times = wanted.operationCnt_;
  if (!price || times < 1 || work.place.lv_ < recipe->ReqFacilityLv) return false;
  const int64_t gold = int64_t{price->Gold} * times;
  auto materials = *price;
  materials.Gold = 0;
  for (int32_t* count : {&materials.Count1, &materials.Count2, &materials.Count3, &materials.Count4})
    *count *= times;
  if (Goods(work.account, eGOODSTYPE::GOLD) < static_cast<uint64_t>(gold) ||
      !Pay(work.account, &materials, begun.itemMaters_))
    return false;
  Gift purse(work.world, work.account);
  purse.AddGoods(eGOODSTYPE::GOLD, -gold);
  begun.products_ = purse.Pack();
  begun.endTime_ = EndOfWork(work.account, wanted.facilityTID_, recipe->Time * times);
  return true;
}

static void Give(const FacilityWork& work, int32_t item, int32_t count,
                 PktInfoFacilityOperConfirmAck& ended) {
  Gift gift(work.world, work.account);
  gift.Add(eREWARDTYPE::ITEM, item, count);
  ended.products_ = gift.Pack();
  ended.logAddItem_ = ended.products_.addItemInfos_;
}

void EndCombining(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  if (const auto* recipe = RecipeOf(work.place.operationValue_))
    Give(work, recipe->ItemID, recipe->ItemCnt * work.place.operationCnt_, ended);
}

// --- Operations

static auto FindOperation(const FacilityWork& work, size_t participants) {
  return Tables().FindFacilityOperationRoom([&](const GameTable::FacilityOperationRoom::Param& row) {
    return row.GroupID == work.row.EffectValue && row.ParticipantCount == static_cast<int32_t>(participants);
  });
}

static uint32_t& RoomOf(Account& account, uint64_t hero) {
  static uint32_t nobody;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, hero);
  return character ? character->operationRoomTID_ : nobody = 1;
}

// The answer names them already.
bool BeginOperation(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                    PktInfoFacilityOperationAck&) {
  const std::vector<uint64_t>& heroes = wanted.operationRoomChar_.uids_;
  const auto isFree = [&work](uint64_t hero) { return RoomOf(work.account, hero) == 0; };
  if (!FindOperation(work, heroes.size()) || !std::ranges::all_of(heroes, isFree)) return false;
  for (const uint64_t hero : heroes) RoomOf(work.account, hero) = wanted.facilityTID_;
  return true;
}

void EndOperation(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  const auto participants =
      std::ranges::count(work.account.charInfo_, work.place.tableID_, &PktInfoChar::operationRoomTID_);
  if (const auto* operation = FindOperation(work, static_cast<size_t>(participants)))
    Give(work, operation->ProductIndex,
         random::inclusive(operation->ProductValueMin, operation->ProductValueMax), ended);
}

PktInfoUIDList FreeParticipants(Account& account, uint32_t facility) {
  PktInfoUIDList home;
  for (PktInfoChar& character : account.charInfo_)
    if (facility != 0 && character.operationRoomTID_ == facility) {
      character.operationRoomTID_ = 0;
      home.uids_.push_back(character.cuid_);
    }
  return home;
}
