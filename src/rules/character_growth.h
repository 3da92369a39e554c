#pragma once
// Characters: how far they grow, what their skills ask for, and which of them a battle is about.

#include <cstdint>

#include "core/enums/battle.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

namespace GameSupport {

int32_t GetCharMaxLevel(int32_t grade);
bool IsMaxCharLevel(int32_t level, int32_t grade);
bool IsMaxGrade(int32_t grade);
bool IsPossibleToCharAwaken(int32_t currentCharLevel, int32_t currentCharGrade);

void GetCharacterLevelExpMinMax(int32_t level, int32_t& min, int32_t& max);
float GetCharacterLevelExpGauge(int32_t level, int32_t grade, int32_t exp);
int32_t GetCharacterExpLevel(int32_t exp, int32_t grade);
int32_t GetRemainCharExpToMaxLevel(int32_t charexp, int32_t grade);

// Favour begins at level 0.
void GetFavorLevelExpMinMax(int32_t level, int32_t& min, int32_t& max);
float GetFavorLevelExpGauge(int32_t level, int32_t exp);
bool IsCharOpenTerms_Favor(const CharData& chardata);

// Whether the character carries the cards that the skill asks for; for characters of others the cards come in
// a list. A skill without such a condition answers false.
bool IsCharSkillCond(const CharData& chardata, const GameTable::CharacterSkillPassive::Param& tabledata);
bool IsCharSkillCondWithTableData(const CharData& chardata, const SharedList<CardData>& listEquipCardData,
                                  const GameTable::CharacterSkillPassive::Param& tabledata);

// Whether the fourth skill must be taken out before a battle.
bool GetCharLastSkillSlotCheck(const CharData& chardata);
std::vector<int32_t> WithoutLastSkill(const CharData& chardata);  // those in use, to ask the server for

Shared<CharData> GetGameSeleteCharUID();  // the one chosen for the next battle, else the main character
Shared<CharData> GetCharDataByUidOrNull(int64_t uid);
Shared<CharData> GetGameSeleteTableId(int32_t tableId);

// --- What can be done now. With bmat materials, skill points and gold are asked for too.

// Who asks for many characters hands over the checks that know the materials already.
class GrowthChecks;
bool CheckCharData(const CharData& chardata, GrowthChecks& checks);  // any of the following but awakening
bool IsCharGradeUp(const CharData& chardata, GrowthChecks& checks);  // with materials
bool IsCharGradeUp(const CharData& chardata, bool bmat);
bool IsCharAwakenUp(const CharData& chardata, bool bmat);
bool IsCharPassiveSkillUp(const CharData& chardata, bool bmat);
bool IsCharSkillUp(const CharData& chardata, bool bmat);  // a skill can be learned

// A skill slot opens at a level of its own. Settings keep that its opening is still to be shown, from the
// level-up, which tells the levels, until the screen of skills removes the mark.
bool IsCharOpenSkillSlot(const CharData& chardata);
void IsCharOpenSkillSlot(const CharData& chardata, int32_t oldLv, int32_t nowLv);
std::string SlotEffectKey(int32_t charTableId, int32_t slot);

}  // namespace GameSupport
