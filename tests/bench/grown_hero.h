#pragma once
// Heroes as far grown as a player's is when a stage is met: by the power that its options are made for, see
// StageBOSet in content/system/GameClient.table/stages. The month of month_bench.cpp has them like this.

#include "bench/fights.h"
#include "requests/NetSession.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"

struct Growth {
  int32_t grade, level;
  int32_t weaponLevel, weaponWake;
  int32_t cards, cardLevel;
  int32_t skillLevel;  // of those that make stronger by themselves
};

// By the last two digits of the stage's StageBOSet: 0 for the first evening, 1 to 12 for nights and
// midnights.
inline constexpr Growth kGrowthOfStep[] = {
    {1, 4, 8, 0, 1, 3, 1},    {1, 10, 16, 0, 3, 8, 2},  {2, 11, 18, 0, 3, 12, 2}, {2, 14, 12, 1, 3, 16, 3},
    {2, 17, 19, 1, 3, 19, 4}, {2, 19, 24, 1, 3, 22, 4}, {3, 22, 15, 2, 3, 25, 5}, {3, 26, 26, 2, 3, 28, 6},
    {4, 30, 30, 2, 3, 30, 7}, {4, 33, 30, 2, 3, 33, 8}, {4, 36, 30, 2, 3, 36, 9}, {5, 42, 30, 2, 3, 38, 10},
    {6, 52, 30, 2, 3, 45, 10}};

inline int32_t stepOf(const GameTable::Stage::Param& stage) {
  const auto step = static_cast<size_t>(stage.StageBOSet > 10 ? (stage.StageBOSet - 10) % 20 : 0);
  return static_cast<int32_t>(std::min(step, std::size(kGrowthOfStep) - 1));
}

// Adds the hero to the account where he isn't there, and keeps him for the fight, which loads the account.
inline int64_t grownHero(int32_t id, const Growth& growth) {
  GameInfo& mine = account();
  NetLocalSvr& device = NetLocalSvr::Instance();
  if (!mine.GetCharDataByTableID(id)) device.NewChar(id);
  CharData& hero = *mine.GetCharDataByTableID(id);
  hero.Grade = growth.grade;
  hero.Level = growth.level;
  const auto weapon = mine.GetWeaponData(hero.EquipWeaponUID);
  weapon->Level = growth.weaponLevel;
  weapon->Wake = growth.weaponWake;
  constexpr int32_t kCards[] = {4, 2, 5};
  hero.EquipCard = {};
  for (int32_t slot = 0; slot < growth.cards; ++slot) {
    const int64_t card = device.AddCard(kCards[slot]);
    mine.GetCardData(card)->Level = growth.cardLevel;
    hero.EquipCard[static_cast<size_t>(slot)] = card;
  }
  constexpr int32_t kLastOfStats = 1, kStepsOfStats = 10;
  for (const auto& skill : Rows().CharacterSkillPassives) {
    if (skill.CharacterID != id || skill.Type > kLastOfStats || skill.MaxLevel != kStepsOfStats) continue;
    std::erase_if(hero.PassvieList, [&](const auto& learned) { return learned->SkillID == skill.ID; });
    hero.PassvieList.push_back(std::make_shared<PassiveData>(skill.ID, growth.skillLevel));
  }
  mine.UserData->MainCharUID = hero.CUID;
  device.SaveLocalData();
  return hero.CUID;
}
