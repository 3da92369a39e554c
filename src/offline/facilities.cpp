// Facilities: jobs, the cards that help with them, and their levels.

#include "offline/NetLocalSvr.h"
#include "rules/facility_times.h"
#include "rules/requirements.h"
#include "state/times.h"

namespace {

enum class Job { Other, CharExp, CharSkillPoints, WeaponExp, ItemCombine };

Job JobOf(const FacilityData& facility) {
  const std::string effect = facility.TableData ? facility.TableData->EffectType : "";
  if (effect == "FAC_CHAR_EXP") return Job::CharExp;
  if (effect == "FAC_CHAR_SP") return Job::CharSkillPoints;
  if (effect == "FAC_WEAPON_EXP") return Job::WeaponExp;
  if (effect == "FAC_ITEM_COMBINE") return Job::ItemCombine;
  return Job::Other;
}
bool TrainsCharacters(Job job) { return job == Job::CharExp || job == Job::CharSkillPoints; }
bool IsIdle(const FacilityData& facility) { return facility.Stats == toNumber(eFACILITYSTATS::WAIT); }

const GameTable::FacilityItemCombine::Param* RecipeOf(const FacilityData& facility) {
  return Rows().FindFacilityItemCombine(static_cast<int32_t>(facility.Selete));
}

DateTime Now() { return GameSupport::GetCurrentServerTime(); }

}  // namespace

void NetLocalSvr::Proc_FacilityActive(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !facility->TableData ||
      account().UserData->Level < facility->TableData->FacilityOpenUserRank)
    return done(1, nullptr);
  facility->Level = 1;
  facility->Stats = toNumber(eFACILITYSTATS::WAIT);
  Save(done);
}

// --- Jobs

void NetLocalSvr::Proc_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt,
                                            const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !IsIdle(*facility)) return done(1, nullptr);
  const Job job = JobOf(*facility);
  if (TrainsCharacters(job)) {
    const auto isBusy = [selete](const Shared<FacilityData>& other) {
      return TrainsCharacters(JobOf(*other)) && other->Selete == selete;
    };
    const SharedList<FacilityData>& all = account().FacilityList;
    if (!account().GetCharData(selete) || std::any_of(all.begin(), all.end(), isBusy))
      return done(1, nullptr);
    facility->Selete = selete;
  }
  if (job == Job::WeaponExp && !account().GetWeaponData(facility->Selete)) return done(1, nullptr);
  if (job == Job::ItemCombine) {
    const auto* recipe = RecipeOf(*facility);
    const auto* price = recipe ? Rows().FindItemReqList(recipe->ItemReqGroup) : nullptr;
    if (itemcnt < 1 || !CanPay(price, itemcnt)) return done(1, nullptr);
    Pay(*price, itemcnt);
    const int32_t seconds = itemcnt * recipe->Time * 60;
    facility->RemainTime = Now().addSeconds(GameSupport::GetFacilityItemCombineTime(seconds, *facility));
  } else {
    facility->RemainTime = Now().addSeconds(60 * GameSupport::GetFacilityTime(*facility));
  }
  facility->Stats = toNumber(eFACILITYSTATS::USE);
  Save(done);
}

// Everything is asked for before the early end is paid, so a refusal costs nothing.
void NetLocalSvr::Proc_ReqFacilityComplete(int32_t tableid, int32_t speedItemTid, uint8_t consumeType,
                                           const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || facility->Stats != toNumber(eFACILITYSTATS::USE)) return done(1, nullptr);
  const Job job = JobOf(*facility);
  const auto card = account().GetCardData(facility->EquipCardUID);
  const bool hasTarget = TrainsCharacters(job)     ? account().GetCharData(facility->Selete) != nullptr
                         : job == Job::WeaponExp   ? account().GetWeaponData(facility->Selete) != nullptr
                         : job == Job::ItemCombine ? RecipeOf(*facility) != nullptr
                                                   : true;
  if (!hasTarget || (facility->EquipCardUID != 0 && !card)) return done(1, nullptr);
  if (speedItemTid == 0 ? facility->RemainTime > Now() : !EndEarly(*facility, speedItemTid, consumeType))
    return done(1, nullptr);

  FacilityResultData& result = *account().FacilityResultData;
  result.Init();
  result.FacilityID = tableid;
  int32_t favour = facility->TableData ? facility->TableData->RewardCardFavor : 0;
  if (job != Job::ItemCombine) {
    FinishTraining(*facility, job == Job::CharSkillPoints);
  } else {
    const auto& recipe = *RecipeOf(*facility);
    const int32_t made = recipe.ItemCnt * facility->OperationCnt;
    result.TargetUID = AddItem(recipe.ItemID, made);
    result.TargetAfterLevel = made;
    favour = recipe.RewardCardFavor * facility->OperationCnt;
  }
  if (const auto book = card ? account().GetCardBookData(card->TableID) : nullptr) {
    result.CardUID = card->CardUID;
    result.CardBeforeLevel = book->FavorLevel;
    result.CardBeforeExp = book->FavorExp;
    AddCardFavorExp(card->TableID, favour);
    result.CardAfterLevel = book->FavorLevel;
    result.CardAfterExp = book->FavorExp;
  }
  if (job == Job::ItemCombine) SetClearMission(eMISSIONTYPE::WM_Con_FacilityGetItem);
  EndJob(*facility);
  Save(done);
}

// Pays for it, with items or with what they cost; false when there isn't enough.
bool NetLocalSvr::EndEarly(const FacilityData& facility, int32_t itemTid, uint8_t consumeType) {
  const int32_t count = std::max(GameSupport::GetFacilityNeedSpeedItem(facility), 0);
  if (consumeType == toNumber(PktInfoFacilityOperConfirmReq::TYPE::CASH)) {
    const auto* item = Rows().FindItem(itemTid);
    if (!item) return false;
    const int32_t price = toInt(std::ceil(item->CashExchange * static_cast<float>(count)));
    if (!account().UserData->IsGoods(eGOODSTYPE::CASH, price)) return false;
    account().UserData->SubGoods(eGOODSTYPE::CASH, price);
    return true;
  }
  const auto stack = account().GetItemData(itemTid);
  return stack && stack->Count >= count && DelItem(stack->ItemUID, count);
}

void NetLocalSvr::FinishTraining(const FacilityData& facility, bool isForSkillPoints) {
  FacilityResultData& result = *account().FacilityResultData;
  const int32_t effect = GameSupport::GetFacilityEffectValue(facility, true);
  const auto character = account().GetCharData(facility.Selete);
  const auto weapon = account().GetWeaponData(facility.Selete);
  const bool isWeapon = JobOf(facility) == Job::WeaponExp;
  if (isWeapon ? !weapon : !character) return;
  result.TargetUID = facility.Selete;
  if (isForSkillPoints) {
    result.TargetBeforeLevel = character->PassviePoint;
    character->PassviePoint += effect;
    result.TargetAfterLevel = effect;
    return;
  }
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

void NetLocalSvr::Proc_ReqFacilityCancel(int32_t tableid, const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || facility->Stats != toNumber(eFACILITYSTATS::USE) || facility->RemainTime < Now())
    return done(1, nullptr);
  if (JobOf(*facility) == Job::ItemCombine) {
    const auto* recipe = RecipeOf(*facility);
    const auto* price = recipe ? Rows().FindItemReqList(recipe->ItemReqGroup) : nullptr;
    if (!price) return done(1, nullptr);
    std::vector<int32_t> ids, counts;
    GameSupport::SetMatList(*price, ids, counts);
    for (size_t i = 0; i < ids.size(); ++i) AddItem(ids[i], counts[i] * facility->OperationCnt);
    account().UserData->AddGoods(eGOODSTYPE::GOLD, int64_t{price->Gold} * facility->OperationCnt);
  }
  EndJob(*facility);
  Save(done);
}

void NetLocalSvr::EndJob(FacilityData& facility) {
  facility.Stats = toNumber(eFACILITYSTATS::WAIT);
  facility.Selete = 0;
}

// --- What is placed there

void NetLocalSvr::Proc_ReqFacilityCardEquip(int64_t carduid, int32_t tableid, uint8_t poskind,
                                            const Done& done) {
  const auto facility = account().GetFacilityData(tableid);
  const auto card = account().GetCardData(carduid);
  if (!facility || !IsIdle(*facility) || !card || account().GetEquiCardCharData(carduid) ||
      account().GetEquiCardFacilityData(carduid) || account().IsUsingDispatch(*card))
    return done(1, nullptr);
  if (const auto replaced = account().GetCardData(facility->EquipCardUID)) replaced->InitPos();
  card->SetPos(tableid, poskind, 0);
  facility->EquipCardUID = carduid;
  Save(done);
}

void NetLocalSvr::Proc_ReqFacilityCardRemove(int64_t carduid, const Done& done) {
  const auto card = account().GetCardData(carduid);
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
  const auto* price = facility && facility->TableData
                          ? GameSupport::requirementAt(facility->TableData->LevelUpItemReq, facility->Level)
                          : nullptr;
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  for (const Shared<FacilityData>& other : account().FacilityList)
    if (other->TableData && other->TableData->ParentsID == tableid) ++other->Level;
  Save(done);
}
