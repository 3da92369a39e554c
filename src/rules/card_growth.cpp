/*
 * Answers how far a card can grow, where its experience stands, what growing costs and what its
 * skills say. Limits and costs come from the game config, mostly by grade, awakening or level; the
 * overloads that take a card lead to those that take plain numbers. Questions about experience go
 * to a LevelCurve, built by curveOfCard for a card's level and by favourOf for the favour of its
 * book entry. Nothing is stored here: each answer is worked out anew from the card, the tables and
 * the config.
 */
#include "rules/card_growth.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "rules/growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

// The last value depends on the card's awakening, so the same experience can be at the limit
// before an awakening and below it afterwards. Without a row the group is 0.
LevelCurve curveOfCard(const CardData& card) {
  return {card.TableData ? card.TableData->LevelUpGroup : 0, 1, GetMaxLevelCard(card)};
}
LevelCurve favourOf(const GameTable::Card::Param& row) {
  return {row.FavorGroup, 0, CurrentGameConfig().CardFavorMaxLevel};
}

// steps counts the increases beyond the first state, so 0 gives the bare values. With option 10,
// perStep 2.5 and 4 steps, the third number in the text is 20. Both option sets get the same
// steps.
std::string describe(int32_t text, int32_t steps, int32_t set1, int32_t set2, int32_t option, float perStep) {
  const float grown = perStep * static_cast<float>(steps);
  return FLocalizeString::Instance()->GetText(text, battleOptionValue(set1, steps),
                                              battleOptionValue(set2, steps),
                                              grown + static_cast<float>(option));
}

// The level limit is that of the present awakening, so a card at its level limit still fails while
// it can be awakened.
bool isFullyGrown(const CardData& card) { return IsMaxLevelCard(card) && IsMaxWakeCard(card); }

}  // namespace

int32_t GetMaxLevelCard(const CardData& carddata) { return GetMaxLevelCard(carddata, carddata.Wake); }
// Takes the awakening apart from the card, so the limit of another stage can be asked without
// changing the card.
int32_t GetMaxLevelCard(const CardData& carddata, int32_t wake) {
  return GetMaxLevelCard(gradeOf(carddata), wake);
}
int32_t GetMaxLevelCard(int32_t grade, int32_t wake) {
  const GameConfig& config = CurrentGameConfig();
  return limitAt(config.CardMaxLevel, config.CardWakeIncLevel, grade, wake, "CardMaxLevel");
}
bool IsMaxLevelCard(const CardData& carddata) { return IsMaxLevelCard(carddata, carddata.Level); }
// A level above the limit counts as reached too.
bool IsMaxLevelCard(const CardData& carddata, int32_t level) { return level >= GetMaxLevelCard(carddata); }
bool IsMaxLevelCard(int32_t level, int32_t grade, int32_t wake) {
  return level >= GetMaxLevelCard(grade, wake);
}

int32_t GetCardMaxWake(const CardData& carddata) {
  return valueAt(CurrentGameConfig().CardWakeMax, gradeOf(carddata), "CardWakeMax");
}
bool IsMaxWakeCard(const CardData& carddata) { return IsMaxWakeCard(gradeOf(carddata), carddata.Wake); }
bool IsMaxWakeCard(int32_t grade, int32_t wake) {
  return wake >= valueAt(CurrentGameConfig().CardWakeMax, grade, "CardWakeMax");
}

int32_t GetMaxSkillLevelCard() { return CurrentGameConfig().CardMaxSkillLevel; }
bool IsMaxSkillLevelCard(const CardData& carddata) { return IsMaxSkillLevelCard(carddata, carddata.SkillLv); }
// The limit is the same for all cards; the card is taken only to match the other checks.
bool IsMaxSkillLevelCard(const CardData& /*carddata*/, int32_t skilllv) {
  return skilllv >= GetMaxSkillLevelCard();
}
// One copy at the limit is enough, despite the name. False when the account has no copy.
bool IsMaxSkillLevelCardAll(int32_t tableid) {
  const auto& cards = account().CardList;
  return std::any_of(cards.begin(), cards.end(), [tableid](const Shared<CardData>& card) {
    return card->TableID == tableid && IsMaxSkillLevelCard(*card);
  });
}

void GetCardLevelExpMinMax(int32_t group, int32_t /*grade*/, int32_t level, int32_t& min, int32_t& max) {
  // There is no card to take a maximum from, so 0 stands in its place; only the bounds of the
  // given level are asked for.
  LevelCurve{group, 1, 0}.Bounds(level, min, max);
}
// Level and experience come from the caller and need not be the card's own, but the limit is
// always that of the card as it is now.
float GetCardLevelExpGauge(const CardData& carddata, int32_t level, int32_t exp) {
  return curveOfCard(carddata).Gauge(level, exp);
}
int32_t GetCardExpLevel(const CardData& carddata, int32_t exp) { return curveOfCard(carddata).LevelAt(exp); }
int32_t GetRemainCardExpToMaxLevel(const CardData& carddata) {
  return curveOfCard(carddata).RemainingToMax(carddata.Exp);
}

void GetCardFavorLevelExpMinMax(int32_t tableid, int32_t level, int32_t& min, int32_t& max) {
  // For an unknown card min and max are left as they were, so the caller must set them beforehand.
  if (const auto* row = Rows().FindCard(tableid)) favourOf(*row).Bounds(level, min, max);
}
float GetCardFavorLevelExpGauge(int32_t tableid, int32_t level, int32_t exp) {
  const auto* row = Rows().FindCard(tableid);
  // An unknown card is measured with an empty row, which lives until the end of this statement and
  // so outlasts the call.
  return favourOf(row ? *row : GameTable::Card::Param{}).Gauge(level, exp);
}
int32_t GetCardFavorLevel(int32_t tableid, int32_t exp) {
  const auto* row = Rows().FindCard(tableid);
  return row ? favourOf(*row).LevelAt(exp) : 0;
}
int32_t GetRemainCardFavorToMaxLevel(const CardBookData& cardbookdata) {
  const auto* row = Rows().FindCard(cardbookdata.TableID);
  return row ? favourOf(*row).RemainingToMax(cardbookdata.FavorExp) : 0;
}
// Reads the level kept in the book entry and doesn't work it out from FavorExp.
bool IsCardOpenTerms_Favor(const CardBookData& cardbookdata) {
  return cardbookdata.FavorLevel >= CurrentGameConfig().CardFavorMaxLevel;
}

int32_t GetCardMatExp(const SharedList<CardData>& matlist) {
  return materialExp(matlist, CurrentGameConfig().CardExpMatWeigth);
}
// The price follows the number of materials and the level the card has now, not the one it will
// reach.
int32_t GetCardLevelUpCost(const CardData& carddata, const SharedList<CardData>& matlist) {
  return priceOf(std::ssize(matlist), CurrentGameConfig().CardLevelupCostByLevel, carddata.Level);
}
int32_t GetCardLevelUpItemCost(const CardData& carddata, const SharedList<MatItemData>& matlist) {
  // The number comes from countOf and not from the length of the list, as it does for cards.
  return priceOf(countOf(matlist), CurrentGameConfig().CardLevelupCostByLevel, carddata.Level);
}
int32_t GetCardSkillLevelUpCost(const CardData& carddata, int32_t cnt) {
  return priceOf(cnt, valueAt(CurrentGameConfig().CardSkillLevelupCostByGrade, gradeOf(carddata),
                              "CardSkillLevelupCostByGrade"));
}

std::string GetCardSubSkillDesc(const GameTable::Card::Param& row, int32_t skilllv) {
  // Skill level 1 is the unraised state, so level 4 makes 3 steps.
  return describe(row.SkillEffectDesc, skilllv - 1, row.SptAddBOSetID1, row.SptAddBOSetID2,
                  row.SptSvrOptValue, row.SptSvrOptIncValue);
}
std::string GetCardMainSkillDesc(const GameTable::Card::Param& row, int32_t wake) {
  // Awakening starts at 0 and is the number of steps as it stands.
  return describe(row.MainSkillEffectDesc, wake, row.SptMainBOSetID1, row.SptMainBOSetID2,
                  row.SptSvrMainOptValue, row.SptSvrMainOptIncValue);
}

int32_t GetCardType(const CardData& carddata) {
  // A type other than 0 on the card itself goes before the row's. Without a row the card's own
  // value is returned, even if it is 0.
  return carddata.Type != 0 || !carddata.TableData ? carddata.Type : carddata.TableData->Type;
}

int32_t GetCardImageNum(const CardData& carddata) { return isFullyGrown(carddata) ? 1 : 0; }
bool IsCardOpenTerms_Effect(const CardData& carddata) {
  // The config switch opens this for every card, grown or not.
  return CurrentBattleConfig().TestWeaponMaxWakeView || isFullyGrown(carddata);
}

std::string_view GetCardTypeSpriteName(eSTAGE_CONDI type) {
  switch (type) {
    case eSTAGE_CONDI::ASSIST_CARD_CNT: return "SupporterType_1";
    case eSTAGE_CONDI::PROTECT_CARD_CNT: return "SupporterType_2";
    case eSTAGE_CONDI::DOMINATE_CARD_CNT: return "SupporterType_3";
    // Any other condition has no sprite. The names are literals, so the returned view stays valid.
    default: return "";
  }
}

bool GetCardCondiCheck(const Shared<CharData>& charData, eSTAGE_CONDI cardType, int32_t equipCardCnt) {
  // The number of the condition is passed on as the card type, so both must be numbered alike. For
  // a real type a required count of 0 is met even without cards.
  return charData && cardType != eSTAGE_CONDI::NONE &&
         charData->GetEquipCardTypeCount(toNumber(cardType)) >= equipCardCnt;
}

}  // namespace GameSupport
