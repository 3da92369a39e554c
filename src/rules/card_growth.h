#pragma once
// Cards: how far they grow, what that costs, and what their skills say. Favour belongs to the collection
// book, one entry for all copies of a card. What can be done with one right now stands in growth_checks.h.

#include <cstdint>
#include <string>
#include <string_view>

#include "core/enums/battle.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

namespace GameSupport {

int32_t GetMaxLevelCard(const CardData& carddata);
int32_t GetMaxLevelCard(int32_t grade, int32_t wake);
int32_t GetMaxLevelCard(const CardData& carddata, int32_t wake);
bool IsMaxLevelCard(const CardData& carddata);
bool IsMaxLevelCard(int32_t level, int32_t grade, int32_t wake);
bool IsMaxLevelCard(const CardData& carddata, int32_t level);
int32_t GetCardMaxWake(const CardData& carddata);
bool IsMaxWakeCard(const CardData& carddata);
bool IsMaxWakeCard(int32_t grade, int32_t wake);
int32_t GetMaxSkillLevelCard();
bool IsMaxSkillLevelCard(const CardData& carddata);
bool IsMaxSkillLevelCard(const CardData& carddata, int32_t skilllv);
bool IsMaxSkillLevelCardAll(int32_t tableid);  // whether any copy has reached it

// The grade makes no difference.
void GetCardLevelExpMinMax(int32_t group, int32_t grade, int32_t level, int32_t& min, int32_t& max);
float GetCardLevelExpGauge(const CardData& carddata, int32_t level, int32_t exp);
int32_t GetCardExpLevel(const CardData& carddata, int32_t exp);
int32_t GetRemainCardExpToMaxLevel(const CardData& carddata);

// Favour begins at level 0. A card that the tables don't know has none.
void GetCardFavorLevelExpMinMax(int32_t tableid, int32_t level, int32_t& min, int32_t& max);
float GetCardFavorLevelExpGauge(int32_t tableid, int32_t level, int32_t exp);
int32_t GetCardFavorLevel(int32_t tableid, int32_t exp);
int32_t GetRemainCardFavorToMaxLevel(const CardBookData& cardbookdata);
bool IsCardOpenTerms_Favor(const CardBookData& cardbookdata);

// Experience that materials give, and the gold it costs; items give GetItemMatExp.
int32_t GetCardMatExp(const SharedList<CardData>& matlist);
int32_t GetCardLevelUpCost(const CardData& carddata, const SharedList<CardData>& matlist);
int32_t GetCardLevelUpItemCost(const CardData& carddata, const SharedList<MatItemData>& matlist);
int32_t GetCardSkillLevelUpCost(const CardData& carddata, int32_t cnt);  // for so many levels

// One skill grows with its level, the one of the main card with awakening.
std::string GetCardSubSkillDesc(const GameTable::Card::Param& cardtabledata, int32_t skilllv);
std::string GetCardMainSkillDesc(const GameTable::Card::Param& cardtabledata, int32_t wake);

int32_t GetCardType(const CardData& carddata);      // its own once it was changed, else its row's
int32_t GetCardImageNum(const CardData& carddata);  // 1, the second picture, once it is fully grown
bool IsCardOpenTerms_Effect(const CardData& carddata);
std::string_view GetCardTypeSpriteName(eSTAGE_CONDI type);

// Whether the character carries so many cards of the type that a stage asks for.
bool GetCardCondiCheck(const Shared<CharData>& charData, eSTAGE_CONDI cardType, int32_t equipCardCnt);

}  // namespace GameSupport
