/*
 * Answers what a character has reached and what could be done with it now: levels, grades, favour,
 * skills and skill slots. Limits come from the game config, and experience is read through a
 * LevelCurve for levels or for favour. CheckCharData joins the separate checks into one yes or no,
 * passing on a GrowthChecks for the materials. Skill slots link two steps: the IsCharOpenSkillSlot
 * that gets two levels leaves a mark in the settings when a limit is crossed, and the other one
 * reports an empty slot while that mark exists.
 */
#include "rules/character_growth.h"

#include "core/CurrentGameConfig.h"
#include "engine/store/settings.h"
#include "rules/growth.h"
#include "rules/growth_checks.h"
#include "rules/requirements.h"
#include "rules/user_buffs.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

using Skill = GameTable::CharacterSkillPassive::Param;

// The group is the same for all characters; only the maximum depends on the grade.
LevelCurve levels(int32_t grade) { return {CurrentGameConfig().CharLevelUpGroup, 1, GetCharMaxLevel(grade)}; }
LevelCurve favour() {
  const GameConfig& config = CurrentGameConfig();
  return {config.CharFavorLevelUpGroup, 0, config.CharFavorMaxLevel};
}

// How the cards of a character are counted depends on whose they are.
template <class IsMainCard, class CountCards, class CountAll>
bool hasCards(const Skill& skill, IsMainCard isMainCard, CountCards countCards, CountAll countAll) {
  // The callers supply how cards are counted, so the same rules serve the cards a character
  // carries and a list that is only being considered.
  switch (static_cast<eCHARSKILLCONDITION>(skill.CondType)) {
    case eCHARSKILLCONDITION::ASSIST_CARD_CNT:
    case eCHARSKILLCONDITION::PROTECT_CARD_CNT:
    case eCHARSKILLCONDITION::DOMINATE_CARD_CNT: return countCards(skill.CondType) >= skill.CondValue;
    case eCHARSKILLCONDITION::MAIN_ASSIST_CARD:
    case eCHARSKILLCONDITION::MAIN_PROTECT_CARD:
    // The main card conditions are numbered three above the card type they ask for, in the same
    // order. Changing either numbering breaks this.
    case eCHARSKILLCONDITION::MAIN_DOMINATE_CARD: return isMainCard(skill.CondType - 3);
    case eCHARSKILLCONDITION::ANY_CARD_CNT: return countAll() >= skill.CondValue;
    // A skill with any other condition is never met here.
    default: return false;
  }
}

Shared<PassiveData> learnedSkill(const CharData& character, int32_t skillId) {
  return firstOf(character.PassvieList, &PassiveData::SkillID, skillId);
}

bool canPay(const CharData& character, const GameTable::ItemReqList::Param* price, bool withMaterials) {
  // A missing price means there is nothing to buy, not that it is free. The level limit holds even
  // when materials are not asked for.
  if (!price || character.Level < price->LimitLevel) return false;
  // Here these are the character's passive points and the account's gold.
  return !withMaterials || (character.PassviePoint >= price->GoodsValue &&
                            account().UserData->IsGoods(eGOODSTYPE::GOLD, price->Gold));
}

bool hasGradeMaterials(const CharData& character, GrowthChecks& checks) {
  return character.TableData && checks.HasMaterials(character.TableData->WakeReqGroup, character.Grade);
}
// For callers that have no GrowthChecks to share; this one lasts for a single question.
bool hasGradeMaterials(const CharData& character) {
  GrowthChecks checks;
  return hasGradeMaterials(character, checks);
}

}  // namespace

// --- Levels and grades

int32_t GetCharMaxLevel(int32_t grade) {
  return valueAt(CurrentGameConfig().CharMaxLevel, grade, "CharMaxLevel");
}
bool IsMaxCharLevel(int32_t level, int32_t grade) { return level >= GetCharMaxLevel(grade); }
bool IsMaxGrade(int32_t grade) { return grade >= CurrentGameConfig().CharMaxGrade; }
// Needs both a high enough grade and the level limit of just that grade.
bool IsPossibleToCharAwaken(int32_t currentCharLevel, int32_t currentCharGrade) {
  return currentCharGrade >= CurrentGameConfig().CharStartAwakenGrade &&
         IsMaxCharLevel(currentCharLevel, currentCharGrade);
}

void GetCharacterLevelExpMinMax(int32_t level, int32_t& min, int32_t& max) {
  // The bounds of a level don't depend on a grade, so no maximum is given.
  LevelCurve{CurrentGameConfig().CharLevelUpGroup, 1, 0}.Bounds(level, min, max);
}
float GetCharacterLevelExpGauge(int32_t level, int32_t grade, int32_t exp) {
  return levels(grade).Gauge(level, exp);
}
int32_t GetCharacterExpLevel(int32_t exp, int32_t grade) { return levels(grade).LevelAt(exp); }
int32_t GetRemainCharExpToMaxLevel(int32_t charexp, int32_t grade) {
  return levels(grade).RemainingToMax(charexp);
}

void GetFavorLevelExpMinMax(int32_t level, int32_t& min, int32_t& max) { favour().Bounds(level, min, max); }
float GetFavorLevelExpGauge(int32_t level, int32_t exp) { return favour().Gauge(level, exp); }
bool IsCharOpenTerms_Favor(const CharData& chardata) {
  const GameConfig& config = CurrentGameConfig();
  // Either is enough: a high level makes up for low favour and the other way round.
  return chardata.Level >= config.CharOpenTermsLevel || chardata.FavorLevel >= config.CharOpenTermsPreference;
}

// --- Skills

bool IsCharSkillCond(const CharData& chardata, const Skill& tabledata) {
  // Card 0 is the main card.
  return hasCards(
      tabledata, [&](int32_t type) { return chardata.IsEquipCardTypeIndex(0, type); },
      [&](int32_t type) { return chardata.GetEquipCardTypeCount(type); },
      [&] { return chardata.GetEquipCardCount(); });
}

// Judges a list of cards that the character need not carry. The first in the list counts as the
// main card, and an empty list has none.
bool IsCharSkillCondWithTableData(const CharData& chardata, const SharedList<CardData>& listEquipCardData,
                                  const Skill& tabledata) {
  const auto isMainCard = [&](int32_t type) {
    return !listEquipCardData.empty() &&
           CharData::IsEquipCardTypeIndexWithTableData(listEquipCardData[0], type);
  };
  return hasCards(
      tabledata, isMainCard,
      [&](int32_t type) { return CharData::GetEquipCardTypeCountWithTableData(listEquipCardData, type); },
      [&] { return chardata.GetEquipCardCountWithTableData(); });
}

// Without the buff any skill in the last slot will do. With it only one certain skill counts.
bool GetCharLastSkillSlotCheck(const CharData& chardata) {
  const int32_t skill = chardata.EquipSkill[3];
  if (!IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot)) return skill != 0;
  // For TableID 7 this is 7301. The product is 64 bits wide so that a large ID cannot overflow.
  return skill == int64_t{chardata.TableID} * 1000 + 301;
}

// Works on a copy; the character keeps its skill.
std::vector<int32_t> WithoutLastSkill(const CharData& chardata) {
  std::vector<int32_t> skills(chardata.EquipSkill.begin(), chardata.EquipSkill.end());
  skills.back() = 0;
  return skills;
}

// --- Who is meant

Shared<CharData> GetGameSeleteCharUID() {
  const GameInfo& store = account();
  // -1 means that nobody was selected, and the main character takes that place.
  return store.SeleteCharUID == -1 ? store.GetMainChar() : store.GetCharData(store.SeleteCharUID);
}
Shared<CharData> GetCharDataByUidOrNull(int64_t uid) {
  // Ids below 1 are answered without a search.
  return uid < 1 ? nullptr : account().GetCharData(uid);
}
Shared<CharData> GetGameSeleteTableId(int32_t tableId) { return account().GetCharDataByTableID(tableId); }

// --- What can be done now

bool CheckCharData(const CharData& chardata, GrowthChecks& checks) {
  // Stops at the first thing that can be done. The last check differs from the others: it depends
  // on a mark in the settings and costs nothing.
  return IsCharGradeUp(chardata, checks) || IsCharPassiveSkillUp(chardata, true) ||
         IsCharSkillUp(chardata, true) || IsCharOpenSkillSlot(chardata);
}

bool IsCharGradeUp(const CharData& chardata, GrowthChecks& checks) {
  // Passing false leaves out the materials, which are then checked with the caller's GrowthChecks,
  // and only if grade and level allow it.
  return IsCharGradeUp(chardata, false) && hasGradeMaterials(chardata, checks);
}

// The limit is that of the present grade, so the level must be full before the grade can rise.
bool IsCharGradeUp(const CharData& chardata, bool bmat) {
  if (IsMaxGrade(chardata.Grade) || !IsMaxCharLevel(chardata.Level, chardata.Grade)) return false;
  return !bmat || hasGradeMaterials(chardata);
}

bool IsCharAwakenUp(const CharData& chardata, bool bmat) {
  if (IsMaxGrade(chardata.Grade) || chardata.Level != GetCharMaxLevel(chardata.Grade)) return false;
  // Below this grade a step up is no awakening, though IsCharGradeUp may still allow it.
  if (chardata.Grade < CurrentGameConfig().CharStartAwakenGrade) return false;
  return !bmat || hasGradeMaterials(chardata);
}

// True as soon as one upgradable skill of this character can be raised; which one is not told.
bool IsCharPassiveSkillUp(const CharData& chardata, bool bmat) {
  const auto canRaise = [&](const Skill& skill) {
    if (skill.CharacterID != chardata.TableID) return false;
    if (skill.Type != toNumber(eCHARSKILLPASSIVETYPE::UPGRADE_NORMAL) &&
        skill.Type != toNumber(eCHARSKILLPASSIVETYPE::UPGRADE_ULTIMATE))
      return false;
    const Shared<PassiveData> learned = learnedSkill(chardata, skill.ID);
    // The entry at the present level is the price of the next one: a skill not learned yet asks
    // for entry 0, one of level 2 for entry 2. If there is no entry, canPay refuses.
    return canPay(chardata, requirementAt(skill.ItemReqListID, learned ? learned->SkillLevel : 0), bmat);
  };
  return Rows().FindCharacterSkillPassive(canRaise) != nullptr;
}

// Only skills not learned yet count, so a character that has them all gets false. Such a skill has
// a single price, found without a level.
bool IsCharSkillUp(const CharData& chardata, bool bmat) {
  const auto canLearn = [&](const Skill& skill) {
    return skill.CharacterID == chardata.TableID &&
           skill.Type == toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL) &&
           !learnedSkill(chardata, skill.ID) &&
           canPay(chardata, Rows().FindItemReqList(skill.ItemReqListID), bmat);
  };
  return Rows().FindCharacterSkillPassive(canLearn) != nullptr;
}

// Writer and reader of the mark must build the same key. It holds the character's table ID, so
// each character has marks of its own. Character 7 and slot 2 give UserData_SlotEffect_7_2.
std::string SlotEffectKey(int32_t charTableId, int32_t slot) {
  return fillIn("UserData_SlotEffect_{0}_{1}", charTableId, slot);
}

bool IsCharOpenSkillSlot(const CharData& chardata) {
  for (int32_t slot = 0; slot < std::ssize(chardata.EquipSkill); ++slot) {
    const int32_t* limit =
        entryAt(CurrentGameConfig().CharSkillSlotLimitLevel, slot, "CharSkillSlotLimitLevel");
    // The mark alone is not enough: the slot must still be empty and the level high enough. A slot
    // without a configured limit is passed over.
    if (chardata.EquipSkill[static_cast<size_t>(slot)] == 0 && limit && chardata.Level >= *limit &&
        settings::has(SlotEffectKey(chardata.TableID, slot)))
      return true;
  }
  return false;
}

// Asks nothing, despite its name, but sets the marks after a rise in level.
void IsCharOpenSkillSlot(const CharData& chardata, int32_t oldLv, int32_t nowLv) {
  for (int32_t slot = 0; slot < std::ssize(chardata.EquipSkill); ++slot) {
    const int32_t* limit =
        entryAt(CurrentGameConfig().CharSkillSlotLimitLevel, slot, "CharSkillSlotLimitLevel");
    // The old level is left out and the new one included: from 9 to 20 a limit of 20 is marked,
    // from 20 to 21 it is not marked again. A jump over several limits marks each of their slots.
    if (limit && oldLv < *limit && *limit <= nowLv)
      settings::setInt(SlotEffectKey(chardata.TableID, slot), 1);
  }
}

}  // namespace GameSupport
