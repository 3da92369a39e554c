#pragma once
// Heroes as far grown as a player's is when a stage is met: by the power that its options are made for, see
// StageBOSet in content/system/GameClient.table/stages. The month of month_bench.cpp has them like this.

#include "bench/fights.h"
#include "requests/NetSession.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "rules/stage_checks.h"

struct Growth {
  int32_t grade, level;
  int32_t weaponLevel, weaponWake;
  int32_t cards, cardLevel;
  int32_t skillLevel;  // of those that make stronger by themselves
};

// As the players of month_bench.cpp are who meet such stages. By step, see stepOf: 0 for the first evening, 1
// to 12 for nights and midnights.
inline constexpr Growth kGrowthOfStep[] = {
    {1, 4, 7, 0, 2, 1, 1},     {1, 8, 8, 0, 3, 7, 2},     {2, 10, 12, 0, 3, 8, 3},
    {2, 14, 17, 0, 3, 8, 4},   {2, 17, 20, 1, 3, 9, 5},   {3, 20, 24, 1, 3, 10, 6},
    {3, 25, 26, 2, 3, 11, 8},  {3, 29, 30, 2, 3, 12, 10}, {4, 33, 30, 2, 3, 15, 10},
    {4, 36, 30, 2, 3, 20, 10}, {5, 41, 30, 2, 3, 25, 10}, {5, 46, 30, 2, 3, 28, 10},
    {6, 50, 30, 2, 3, 30, 10}};

// As at the end, with weapons as strong as those of the next grade.
inline constexpr Growth kFullyGrown{6, 60, 40, 2, 3, 40, 10};

// By the last two digits of its StageBOSet.
inline int32_t stepOf(const GameTable::Stage::Param& stage) {
  const auto step = static_cast<size_t>(stage.StageBOSet > 10 ? (stage.StageBOSet - 10) % 20 : 0);
  return static_cast<int32_t>(std::min(step, std::size(kGrowthOfStep) - 1));
}

// On the first evening each stage is met by a hero who has just got there: the main story first.
inline Growth growthFor(const GameTable::Stage::Param& stage) {
  const int32_t step = stepOf(stage);
  Growth growth = kGrowthOfStep[step];
  const bool isMain = GameSupport::IsOf(stage, eSTAGETYPE::STAGE_MAIN_STORY);
  if (step == 0) growth.level = isMain ? 2 * stage.Chapter : 6;
  return growth;
}

// Whom the first wish can bring; everybody has one of them.
inline int32_t firstFriend(uint32_t number) {
  constexpr int32_t kFirstWish = 309;
  std::vector<int32_t> friends;
  for (const auto& row : Rows().Randoms)
    if (row.GroupID == kFirstWish) friends.push_back(row.ProductIndex);
  return friends.at(number % friends.size());
}

// Adds the hero to the account where he isn't there, and keeps him for the fight, which loads the account.
inline int64_t grownHero(int32_t id, const Growth& growth, uint32_t wish) {
  GameInfo& mine = account();
  NetLocalSvr& device = NetLocalSvr::Instance();
  if (!mine.GetCharDataByTableID(id)) device.NewChar(id);
  CharData& hero = *mine.GetCharDataByTableID(id);
  hero.Grade = growth.grade;
  hero.Level = growth.level;
  const auto weapon = mine.GetWeaponData(hero.EquipWeaponUID);
  weapon->Level = growth.weaponLevel;
  weapon->Wake = growth.weaponWake;
  const int32_t cards[] = {firstFriend(wish), 4, 5};
  hero.EquipCard = {};
  for (int32_t slot = 0; slot < growth.cards; ++slot) {
    const int64_t card = device.AddCard(cards[slot]);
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
