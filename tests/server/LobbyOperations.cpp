// What the lobby server does in facilities where things are made, and in those from which heroes set out
// together.

#include "economy/facility_jobs.h"
#include "economy/operations.h"
#include "server/facilities.h"

// --- Recipes, several times over

static const GameTable::FacilityItemCombine::Param* RecipeOf(uint64_t recipe) {
  // The same id comes from a request when work begins and from the facility's operationValue_ when
  // it ends or stops.
  return Tables().FindFacilityItemCombine(static_cast<int32_t>(recipe));
}

bool BeginCombining(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                    PktInfoFacilityOperationAck& begun) {
  const auto* recipe = RecipeOf(wanted.operationValue_);
  const auto* price = recipe ? Tables().FindItemReqList(recipe->ItemReqGroup) : nullptr;
  const int32_t times = wanted.operationCnt_;
  // Price is null when the recipe is, so this test also guards the reading of the recipe after it.
  if (!price || times < 1 || work.place.lv_ < recipe->ReqFacilityLv) return false;
  const int64_t gold = int64_t{price->Gold} * times;
  // A copy, because the counts are multiplied below and the table's row must stay as it is.
  auto materials = *price;
  // Gold is left out of what Pay takes, since the purse takes it below; otherwise it would be paid
  // twice.
  materials.Gold = 0;
  // For 3 times, a recipe with 200 gold and 2 of the first material costs 600 gold and 6 of that
  // material.
  for (int32_t* count : {&materials.Count1, &materials.Count2, &materials.Count3, &materials.Count4})
    *count *= times;
  // Gold is checked before Pay takes the materials, so a lack of gold costs nothing.
  if (Goods(work.account, eGOODSTYPE::GOLD) < static_cast<uint64_t>(gold) ||
      !Pay(work.account, &materials, begun.itemMaters_))
    return false;
  Gift purse(work.world, work.account);
  // A negative gain, so that the gold spent shows up among the products in the answer.
  purse.AddGoods(eGOODSTYPE::GOLD, -gold);
  begun.products_ = purse.Pack();
  begun.endTime_ = EndOfWork(work.account, wanted.facilityTID_, recipe->Time * times);
  return true;
}

static void GiveFound(const FacilityWork& work, int32_t item, int32_t count,
                      PktInfoFacilityOperConfirmAck& ended) {
  Gift gift(work.world, work.account);
  gift.Add(eREWARDTYPE::ITEM, item, count);
  ended.products_ = gift.Pack();
  ended.logAddItem_ = ended.products_.addItemInfos_;
}

// Reads the recipe and the count from the facility, so it has to run before they are cleared
// there.
void EndCombining(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  if (const auto* recipe = RecipeOf(work.place.operationValue_))
    GiveFound(work, recipe->ItemID, recipe->ItemCnt * work.place.operationCnt_, ended);
}

void StopCombining(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  Gift back(work.world, work.account);
  for (const economy::Gain& gain : economy::StoppedMaking(
           Tables(), static_cast<int32_t>(work.place.operationValue_), work.place.operationCnt_))
    back.Add(gain);
  ended.products_ = back.Pack();
}

// --- Operations

static uint32_t& RoomOf(Account& account, uint64_t hero) {
  // Stands in for a hero that the account doesn't have. It is set to 1 again at every such call,
  // so an unknown hero looks busy and BeginOperation refuses them.
  static uint32_t nobody;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, hero);
  return character ? character->operationRoomTID_ : nobody = 1;
}

// The answer names them already.
bool BeginOperation(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                    PktInfoFacilityOperationAck&) {
  const std::vector<uint64_t>& heroes = wanted.operationRoomChar_.uids_;
  const auto participants = static_cast<int32_t>(heroes.size());
  // Counts the heroes who are away in any facility, since the room on the way depends on all of
  // them.
  const auto away = std::ranges::count_if(
      work.account.charInfo_, [](const PktInfoChar& hero) { return hero.operationRoomTID_ != 0; });
  const auto isFree = [&](uint64_t hero) {
    // Counting the uid in the request catches a hero named twice: in a list of 7, 7 and 9, hero 7
    // is counted twice and the request is refused.
    return RoomOf(work.account, hero) == 0 && std::ranges::count(heroes, hero) == 1;
  };
  if (!economy::FindOperation(Tables(), work.row.EffectValue, participants) ||
      participants > economy::PlacesOnTheWay(static_cast<int32_t>(away)) ||
      !std::ranges::all_of(heroes, isFree))
    return false;
  // Everyone is marked only after all have passed, so there are no marks to undo. The mark is what
  // EndOperation counts and FreeParticipants clears.
  for (const uint64_t hero : heroes) RoomOf(work.account, hero) = wanted.facilityTID_;
  return true;
}

void EndOperation(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended) {
  // The number of participants comes from the heroes' marks, so this must run before
  // FreeParticipants. It picks the same operation that was checked at the beginning.
  const auto participants =
      std::ranges::count(work.account.charInfo_, work.place.tableID_, &PktInfoChar::operationRoomTID_);
  const auto* operation =
      economy::FindOperation(Tables(), work.row.EffectValue, static_cast<int32_t>(participants));
  if (!operation) return;
  const economy::Gain brought = economy::BringHome(*operation);
  GiveFound(work, brought.index, brought.value, ended);
}

PktInfoUIDList FreeParticipants(Account& account, uint32_t facility) {
  PktInfoUIDList home;
  // A room of 0 means that a hero is at home, so a facility of 0 is left out; otherwise every hero
  // at home would be listed as coming back.
  for (PktInfoChar& character : account.charInfo_)
    if (facility != 0 && character.operationRoomTID_ == facility) {
      character.operationRoomTID_ = 0;
      home.uids_.push_back(character.cuid_);
    }
  return home;
}
