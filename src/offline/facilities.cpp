// Facilities: jobs, the cards that help with them, and their levels.

#include "economy/facility_jobs.h"
#include "offline/NetLocalSvr.h"
#include "rules/facility_choices.h"
#include "rules/facility_times.h"
#include "rules/operations.h"
#include "rules/requirements.h"
#include "state/times.h"

namespace {

// The kind of work a facility does, worked out from its table row each time and not stored. The
// requests branch on it, and it decides what Selete holds: a character's uid for the two character
// jobs, a weapon's uid for WeaponExp, a recipe's id for ItemCombine.
enum class Job { Other, CharExp, CharSkillPoints, WeaponExp, ItemCombine, Operation, Trade };

// TableData may be null, so it is tested before its EffectType is read. An effect that isn't
// listed here comes out as Other.
Job JobOf(const FacilityData& facility) {
  const std::string effect = facility.TableData ? facility.TableData->EffectType : "";
  if (effect == "FAC_CHAR_EXP") return Job::CharExp;
  if (effect == "FAC_CHAR_SP") return Job::CharSkillPoints;
  if (effect == "FAC_WEAPON_EXP") return Job::WeaponExp;
  if (effect == "FAC_ITEM_COMBINE") return Job::ItemCombine;
  if (effect == "FAC_OPERATION_ROOM") return Job::Operation;
  return effect == "FAC_CARD_TRADE" ? Job::Trade : Job::Other;
}
// For these two jobs Selete is a character's uid. They are asked about together because a
// character in one of them is busy for the other as well.
bool TrainsCharacters(Job job) { return job == Job::CharExp || job == Job::CharSkillPoints; }
// Stats goes from WAIT to USE in Begin and back to WAIT in EndJob. Cards and targets can be
// changed only while this holds, so a running job keeps what it was started with.
bool IsIdle(const FacilityData& facility) { return facility.Stats == toNumber(eFACILITYSTATS::WAIT); }

// Null when Selete names no recipe. Ask this for ItemCombine only: in other jobs the same field
// can hold a uid, which the cast would cut to 32 bits.
const GameTable::FacilityItemCombine::Param* RecipeOf(const FacilityData& facility) {
  return Rows().FindFacilityItemCombine(static_cast<int32_t>(facility.Selete));
}

DateTime Now() { return GameSupport::GetCurrentServerTime(); }

// It works from now on, for as long as that takes.
void Begin(FacilityData& facility, int32_t times = 1) {
  // The facility time is taken as minutes, hence the 60: a result of 90 puts the end 5400 seconds
  // from now. RemainTime is the moment of the end, not a length, so nothing has to count it down.
  facility.RemainTime = Now().addSeconds(60 * GameSupport::GetFacilityTime(facility, times));
  facility.Stats = toNumber(eFACILITYSTATS::USE);
}

// Those who aren't away yet; false when they can't go.
bool SetOut(const FacilityData& room, std::span<const int64_t> heroes) {
  const auto participants = static_cast<int32_t>(heroes.size());
  // The size of the team is judged before any hero is looked up: the room needs an operation for
  // that many, and no more may go than there are free places.
  if (!GameSupport::GetOperation(room, participants) ||
      participants > GameSupport::GetFreeParticipantMaxCount())
    return false;
  SharedList<CharData> team;
  for (const int64_t uid : heroes) {
    const auto hero = account().GetCharData(uid);
    // An unknown uid, a hero who is in a room already or one listed twice refuses the whole team.
    // The duplicate has to be looked for in team, since the rooms are not marked until the second
    // loop.
    if (!hero || hero->OperationRoomTID != 0 || std::ranges::count(team, hero) > 0) return false;
    team.push_back(hero);
  }
  // Marked only after everybody has passed, so a refusal leaves no hero behind in a room. EndJob
  // finds the team again by this id.
  for (const auto& hero : team) hero->OperationRoomTID = room.TableID;
  return true;
}

}  // namespace

void NetLocalSvr::Proc_FacilityActive(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !facility->TableData ||
      account().UserData->Level < facility->TableData->FacilityOpenUserRank)
    return done(1, nullptr);
  // Level 1 is what opens a facility: starting a job, trading and placing a card all refuse a
  // level below 1.
  facility->Level = 1;
  facility->Stats = toNumber(eFACILITYSTATS::WAIT);
  Save(done);
}

// --- Jobs

void NetLocalSvr::Proc_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt,
                                            const Uids& heroes, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || facility->Level < 1 || !IsIdle(*facility)) return done(1, nullptr);
  const Job job = JobOf(*facility);
  // SetOut marks the heroes when it succeeds, so it has to be the last thing that can refuse an
  // operation. None of the checks further down applies to that job. Trades are started by
  // Proc_ReqFacilityTrade instead.
  if (job == Job::Trade || (job == Job::Operation && !SetOut(*facility, heroes))) return done(1, nullptr);
  if (job == Job::Operation) {
    facility->Selete = selete;
    facility->OperationCnt = itemcnt;
  }
  if (TrainsCharacters(job)) {
    // One character can't train in two places, whichever of the two jobs they do. EndJob sets
    // Selete to 0, so a facility that has finished no longer blocks anyone.
    const auto isBusy = [selete](const Shared<FacilityData>& other) {
      return TrainsCharacters(JobOf(*other)) && other->Selete == selete;
    };
    const SharedList<FacilityData>& all = account().FacilityList;
    if (!account().GetCharData(selete) || std::any_of(all.begin(), all.end(), isBusy))
      return done(1, nullptr);
    facility->Selete = selete;
  }
  // The weapon was chosen before, in Proc_FacilityItemEquip, so the selete of this request is not
  // used for it. It is looked up again because it may be gone by now.
  if (job == Job::WeaponExp && !account().GetWeaponData(facility->Selete)) return done(1, nullptr);
  if (job == Job::ItemCombine) {
    const auto* recipe = RecipeOf(*facility);
    // No recipe means no price either. Pay dereferences the pointer below, which relies on CanPay
    // refusing null.
    const auto* price = recipe ? Rows().FindItemReqList(recipe->ItemReqGroup) : nullptr;
    if (itemcnt < 1 || !CanPay(price, itemcnt)) return done(1, nullptr);
    Pay(*price, itemcnt);
  }
  // Only crafting hands its count on to the time; the other jobs are timed for one round, whatever
  // itemcnt says.
  Begin(*facility, job == Job::ItemCombine ? itemcnt : 1);
  Save(done);
}

void NetLocalSvr::Proc_ReqFacilityTrade(int32_t tableid, int64_t formula, const Uids& things,
                                        eContentsPosKind kind, int32_t addOn, const Done& done) {
  using enum eFacilityTradeType;
  const auto post = account().GetFacilityData(tableid);
  const auto* terms = Rows().FindFacilityTrade(static_cast<int32_t>(formula));
  const auto* extra = Rows().FindFacilityTradeAddon(addOn);
  // An addOn of 0 stands for no extra. Any other id must have a row, or the trade is refused.
  if (!post || JobOf(*post) != Job::Trade || post->Level < 1 || !IsIdle(*post) || !terms ||
      (addOn != 0 && !extra))
    return done(1, nullptr);
  const bool areWeapons = kind == eContentsPosKind::WEAPON;
  std::vector<economy::TradeThing> given;
  for (const int64_t uid : things)
    given.push_back(GameSupport::GetTradeThing(uid, areWeapons ? WEAPON : CARD));
  // The deal is worked out from the whole set of things handed in, and it may be empty, which
  // refuses the trade before anything has changed.
  const auto deal =
      economy::Trade(Rows(), {*terms, areWeapons, extra}, given, GameSupport::GetTradePlaces(*post));
  Rewards rewards;
  // Close pays the price and grants the gains, or returns false with nothing changed. The things
  // handed in are deleted after it, so a refused trade keeps them.
  if (!deal || !Close(*deal, rewards)) return done(1, nullptr);
  for (const int64_t uid : things) areWeapons ? DelWeapon(uid) : DelCard(uid);
  account().RewardList = rewards;
  // The gains have been granted already. Starting the job now makes the post busy, so the wait
  // comes after the trade and holds up the next one.
  Begin(*post);
  Save(done);
}

// Everything is asked for before the early end is paid, so a refusal costs nothing.
void NetLocalSvr::Proc_ReqFacilityComplete(int32_t tableid, int32_t speedItemTid, uint8_t consumeType,
                                           const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || facility->Stats != toNumber(eFACILITYSTATS::USE)) return done(1, nullptr);
  const Job job = JobOf(*facility);
  const auto card = account().GetCardData(facility->EquipCardUID);
  // What the job works on must still exist when it ends: the character, the weapon or the recipe.
  // Operations, trades and other jobs have no such target and pass.
  const bool hasTarget = TrainsCharacters(job)     ? account().GetCharData(facility->Selete) != nullptr
                         : job == Job::WeaponExp   ? account().GetWeaponData(facility->Selete) != nullptr
                         : job == Job::ItemCombine ? RecipeOf(*facility) != nullptr
                                                   : true;
  if (!hasTarget || (facility->EquipCardUID != 0 && !card)) return done(1, nullptr);
  // Without a speed item the time must be up, and an end at exactly this moment counts as up. With
  // one, EndEarly takes the payment, so this check must stay behind the others.
  if (speedItemTid == 0 ? facility->RemainTime > Now() : !EndEarly(*facility, speedItemTid, consumeType))
    return done(1, nullptr);

  FacilityResultData& result = *account().FacilityResultData;
  // The result is one shared object on the account that FinishOperation and FinishTraining fill as
  // well. Resetting it later would wipe what they wrote.
  result.Init();
  result.FacilityID = tableid;
  int32_t favour = facility->TableData ? facility->TableData->RewardCardFavor : 0;
  if (job == Job::Operation) {
    FinishOperation(*facility);
  } else if (job != Job::ItemCombine) {
    // Trades and other jobs come through here too. FinishTraining returns without a change when
    // Selete fits no character.
    FinishTraining(*facility, job == Job::CharSkillPoints);
  } else {
    const auto& recipe = *RecipeOf(*facility);
    // OperationCnt is the number of rounds: a recipe that yields 2, made 5 times, gives 10. The
    // card's favour is multiplied in the same way.
    const int32_t made = recipe.ItemCnt * facility->OperationCnt;
    result.TargetUID = AddItem(recipe.ItemID, made);
    // For crafted items this field carries the amount made and not a level.
    result.TargetAfterLevel = made;
    favour = recipe.RewardCardFavor * facility->OperationCnt;
  }
  // Favour is kept in the book entry for the card's table id, not on the single card. The entry is
  // read before and after AddCardFavorExp, so the result shows both states.
  if (const auto book = card ? account().GetCardBookData(card->TableID) : nullptr) {
    result.CardUID = card->CardUID;
    result.CardBeforeLevel = book->FavorLevel;
    result.CardBeforeExp = book->FavorExp;
    AddCardFavorExp(card->TableID, favour);
    result.CardAfterLevel = book->FavorLevel;
    result.CardAfterExp = book->FavorExp;
  }
  if (job == Job::ItemCombine) SetClearMission(eMISSIONTYPE::WM_Con_FacilityGetItem);
  // EndJob clears Selete, which the steps above still read to find the target or the recipe, so it
  // has to come after them.
  EndJob(*facility);
  Save(done);
}

// Pays for it, with items or with what they cost; false when there isn't enough.
bool NetLocalSvr::EndEarly(const FacilityData& facility, int32_t itemTid, uint8_t consumeType) {
  // A negative need is raised to 0, so it can't turn the price or the number of items taken below
  // zero.
  const int32_t count = std::max(GameSupport::GetFacilityNeedSpeedItem(facility), 0);
  if (consumeType == toNumber(PktInfoFacilityOperConfirmReq::TYPE::CASH)) {
    const auto* item = Rows().FindItem(itemTid);
    if (!item) return false;
    // Rounded up once, for the whole amount: at 0.5 cash each, 3 items come to 1.5 and cost 2.
    const int32_t price = toInt(std::ceil(item->CashExchange * static_cast<float>(count)));
    if (!account().UserData->IsGoods(eGOODSTYPE::CASH, price)) return false;
    account().UserData->SubGoods(eGOODSTYPE::CASH, price);
    return true;
  }
  const auto stack = account().GetItemData(itemTid);
  // The request names the item's table id, but DelItem wants the uid of the stack, so the stack is
  // looked up first.
  return stack && stack->Count >= count && DelItem(stack->ItemUID, count);
}

void NetLocalSvr::FinishTraining(const FacilityData& facility, bool isForSkillPoints) {
  FacilityResultData& result = *account().FacilityResultData;
  const int32_t effect = GameSupport::GetFacilityEffectValue(facility, true);
  const auto character = account().GetCharData(facility.Selete);
  const auto weapon = account().GetWeaponData(facility.Selete);
  const bool isWeapon = JobOf(facility) == Job::WeaponExp;
  // Selete is looked up as a character and as a weapon, and only the one that fits the job has to
  // exist. The branches below dereference that one alone.
  if (isWeapon ? !weapon : !character) return;
  result.TargetUID = facility.Selete;
  if (isForSkillPoints) {
    result.TargetBeforeLevel = character->PassviePoint;
    character->PassviePoint += effect;
    // Here the field holds the points gained, not the new total: with 4 points before and an
    // effect of 3, the result says 4 and 3 while the character has 7.
    result.TargetAfterLevel = effect;
    return;
  }
  // Notes level and experience on both sides of addExp, which must therefore change this very
  // object and not a copy.
  const auto grow = [&result](auto& thing, const auto& addExp) {
    result.TargetBeforeLevel = thing.Level;
    result.TargetBeforeExp = thing.Exp;
    addExp();
    result.TargetAfterLevel = thing.Level;
    result.TargetAfterExp = thing.Exp;
  };
  if (isWeapon)
    grow(*weapon, [&] { AddWeaponExp(*weapon, effect); });
  else
    grow(*character, [&] { AddCharExp(*character, effect); });
}

void NetLocalSvr::FinishOperation(const FacilityData& facility) {
  // Found the way SetOut found it, by room and number of participants. Without an operation the
  // item fields stay as the reset left them.
  const auto* operation = GameSupport::GetOperation(facility, GameSupport::GetParticipantCount(facility));
  if (!operation) return;
  const economy::Gain brought = economy::BringHome(*operation);
  AddItem(brought.index, brought.value);
  account().FacilityResultData->ItemUID = brought.index;
  account().FacilityResultData->ItemCount = brought.value;
}

void NetLocalSvr::Proc_ReqFacilityCancel(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  // Only a running job can be cancelled. Once its time has passed it has to be completed instead.
  // Crafting is the one job that gives something back.
  if (!facility || facility->Stats != toNumber(eFACILITYSTATS::USE) || facility->RemainTime < Now())
    return done(1, nullptr);
  Rewards back;
  if (JobOf(*facility) == Job::ItemCombine)
    GrantAll(economy::StoppedMaking(Rows(), static_cast<int32_t>(facility->Selete), facility->OperationCnt),
             back);
  EndJob(*facility);
  Save(done);
}

// Both completing and cancelling end here. The card stays in its place, since EquipCardUID isn't
// touched.
void NetLocalSvr::EndJob(FacilityData& facility) {
  facility.Stats = toNumber(eFACILITYSTATS::WAIT);
  facility.Selete = 0;
  // The facility keeps no list of its team, so the heroes are found by the room id that SetOut
  // gave them.
  for (const auto& hero : account().CharList)
    if (hero->OperationRoomTID == facility.TableID) hero->OperationRoomTID = 0;
}

// --- What is placed there

void NetLocalSvr::Proc_ReqFacilityCardEquip(int64_t carduid, int32_t tableid, uint8_t poskind,
                                            const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  const auto card = account().GetCardData(carduid);
  // The card must be free everywhere: not with a character, not in a facility and not on a
  // dispatch. Placing a card again where it already is gets refused as well.
  if (!facility || facility->Level < 1 || !IsIdle(*facility) || !card ||
      account().GetEquiCardCharData(carduid) || account().GetEquiCardFacilityData(carduid) ||
      account().IsUsingDispatch(*card))
    return done(1, nullptr);
  // The link is kept on both sides, as the card's position and as EquipCardUID. The old card must
  // be let go before its uid is overwritten, or it would still point here.
  if (const auto replaced = account().GetCardData(facility->EquipCardUID)) replaced->InitPos();
  card->SetPos(tableid, poskind, 0);
  facility->EquipCardUID = carduid;
  Save(done);
}

void NetLocalSvr::Proc_ReqFacilityCardRemove(int64_t carduid, const Done& done) {
  const auto card = account().GetCardData(carduid);
  // The request doesn't name the facility; it is found through the card.
  const auto facility = card ? account().GetEquiCardFacilityData(carduid) : nullptr;
  if (!facility || !IsIdle(*facility)) return done(1, nullptr);
  card->InitPos();
  facility->EquipCardUID = 0;
  Save(done);
}

void NetLocalSvr::Proc_FacilityItemEquip(int32_t tableid, int64_t itemid, int32_t itemcnt, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !IsIdle(*facility)) return done(1, nullptr);
  const Job job = JobOf(*facility);
  // A recipe is checked at once. For WeaponExp the id is a weapon's uid, which is checked when the
  // job starts.
  const bool isRecipe =
      job == Job::ItemCombine && Rows().FindFacilityItemCombine(static_cast<int32_t>(itemid));
  if (!isRecipe && job != Job::WeaponExp) return done(1, nullptr);
  if (isRecipe) facility->OperationCnt = itemcnt;
  facility->Selete = itemid;
  Save(done);
}

void NetLocalSvr::Proc_FacilityItemRemove(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !IsIdle(*facility) || JobOf(*facility) != Job::ItemCombine) return done(1, nullptr);
  facility->Selete = 0;
  Save(done);
}

// An upgrade is paid at one facility and raises those that belong to it.
void NetLocalSvr::Proc_ReqFacilityUpgrade(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  // The price depends on this facility's level and on the player's, and is null when the facility
  // or its row is missing.
  const auto* price =
      facility && facility->TableData
          ? economy::FacilityPrice(Rows(), *facility->TableData, facility->Level, account().UserData->Level)
          : nullptr;
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  // The facility that pays is raised only if its own row names it as ParentsID.
  for (const Shared<FacilityData>& other : account().FacilityList)
    if (other->TableData && other->TableData->ParentsID == tableid) ++other->Level;
  Save(done);
}
