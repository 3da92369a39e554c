/*
 * Works out how long a facility's job takes, what it brings, what the next level costs and what
 * comes back when making is stopped. A helper counts in two ways: ShorteningBy turns the card's
 * grade and level into percent of the time, and SkillRateOf gives a fraction if the card's skill
 * fits the facility's effect. JobMinutes uses the fraction only where items are made; JobEffect
 * adds it to the value.
 */
#include "economy/facility_jobs.h"

#include <algorithm>
#include <string_view>

#include "core/CurrentGameConfig.h"
#include "engine/math/math.h"

namespace economy {
namespace {

constexpr std::string_view kMakesItems = "FAC_ITEM_COMBINE";

std::string_view SkillFor(std::string_view effect) {  // of cards
  constexpr std::pair<std::string_view, std::string_view> kSkills[] = {
      {"FAC_CHAR_EXP", "SptSvrOpt_FacCharExpRateUp"},
      {"FAC_CHAR_SP", "SptSvrOpt_FacCharSPRateUp"},
      {kMakesItems, "SptSvrOpt_FacItemTimeDown"},
      {"FAC_WEAPON_EXP", "SptSvrOpt_FacWpnExpRateUp"}};
  for (const auto& [kind, skill] : kSkills)
    if (kind == effect) return skill;
  // An effect that isn't listed gives an empty answer, which SkillRateOf turns into a rate of 0.
  return {};
}

template <class Number>
float AtGrade(const std::vector<Number>& byGrade, int32_t grade) {
  const auto place = static_cast<size_t>(grade);
  // A grade outside the list counts as 0. The sign has to be tested on the grade itself, since the
  // unsigned place can't be negative.
  return grade >= 0 && place < byGrade.size() ? static_cast<float>(byGrade[place]) : 0;
}

}  // namespace

float ShorteningBy(const Helper& helper) {
  if (!helper.card) return 0;
  const ::GameConfig& config = CurrentGameConfig();
  // With 0.5 a level and a base of 10 for its grade, a card at level 20 saves 0.5 * 20 + 10 = 20
  // percent.
  return AtGrade(config.FacilityCardGradeSubTimeRatio, helper.card->Grade) *
             static_cast<float>(helper.level) +
         AtGrade(config.FacilityCardGradeBaseSubTimeRatio, helper.card->Grade);
}

float SkillRateOf(const Helper& helper, const Facility& facility) {
  const std::string_view skill = SkillFor(facility.EffectType);
  if (!helper.card || skill.empty() || helper.card->SptSvrOptType != skill) return 0;
  // Skill level 1 has the bare value. With a value of 10 and a step of 2, level 3 makes (2 * 2 +
  // 10) / 100 = 0.14.
  return (helper.card->SptSvrOptIncValue * static_cast<float>(helper.skillLevel - 1) +
          static_cast<float>(helper.card->SptSvrOptValue)) /
         100;
}

float JobMinutes(float minutes, const Facility& facility, const Helper& helper) {
  // The skill shortens what the grade has left, not the full time: 100 minutes with 20 percent and
  // a rate of 0.1 make 80, then 72.
  const float shortened = minutes - minutes * ShorteningBy(helper) / 100;
  return facility.EffectType == kMakesItems ? shortened - shortened * SkillRateOf(helper, facility)
                                            : shortened;
}

int32_t JobEffect(const Facility& facility, int32_t level, const Helper& helper) {
  const int32_t value = facility.EffectValue + toInt(facility.IncEffectValue * static_cast<float>(level - 1));
  const float rate = SkillRateOf(helper, facility);
  if (rate <= 0) return value;
  // Who helps is felt, also where there is little.
  return value + std::max(toInt(rate * static_cast<float>(value)), 1);
}

const Price* FacilityPrice(const GameTable& tables, const Facility& facility, int32_t level, int32_t rank) {
  if (level >= facility.MaxLevel || rank < facility.FacilityOpenUserRank) return nullptr;
  // The row of the level that is left holds the price: going from 2 to 3 costs what row 2 says.
  return tables.FindItemReqList(
      [&](const Price& row) { return row.Group == facility.LevelUpItemReq && row.Level == level; });
}

std::vector<Gain> StoppedMaking(const GameTable& tables, int32_t recipe, int32_t times) {
  const auto* row = tables.FindFacilityItemCombine(recipe);
  const Price* price = row ? tables.FindItemReqList(row->ItemReqGroup) : nullptr;
  if (!price) return {};
  std::vector<Gain> back;
  // The price is for making it once, so each count, and the gold below, is multiplied by the
  // times.
  for (const auto& [item, count] : MaterialsOf(*price))
    back.push_back({eREWARDTYPE::ITEM, item, count * times});
  if (price->Gold > 0) back.push_back({eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::GOLD), price->Gold * times});
  return back;
}

}  // namespace economy
