#pragma once
// Fights of the account on this device, played to their end by a beginner.

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "dev/Beginner.h"
#include "rules/arena_teams.h"
#include "rules/combat_stats.h"
#include "state/GameInfo.h"

struct FightResult {
  bool hasBegun = false, isWon = false;
  double life = 0;  // that is left, in percent, of all who fight on the same side
  double seconds = 0;
  int32_t power = 0;  // of the hero when it began
  float attack = 0, health = 0;
};

inline double lifeLeft(const World& world) {
  const std::vector<Ref<Player>> party =
      world.ListPlayer.empty() ? std::vector{world.Player} : world.ListPlayer;
  double left = 0, whole = 0;
  for (const Ref<Player>& hero : party) {
    left += std::max(hero->curHp, 0.0f);
    whole += hero->maxHp;
  }
  return 100 * left / whole;
}

// Plays what has just been loaded, and leaves.
inline FightResult playToItsEnd(bool evades, uint32_t seed) {
  constexpr float kLongest = 400;
  frames(60);
  FightResult result;
  const World* world = World::Instance();
  if (world && world->Player) {
    const float attack = world->Player->attackPower, health = world->Player->maxHp;
    const int32_t power =
        GameSupport::GetCombatPower(*world->Player->charData, eWeaponSlot::MAIN, eContentsPosKind::CHAR);
    account().bStageFailure = false;
    Beginner somebody(evades, seed);
    while (!world->IsOver() && world->ProgressTime < kLongest) {
      somebody.play();
      frames(1);
    }
    const Player& fighter = *world->Player;
    result = {.hasBegun = true,
              // The device hears of each other end, such as a window that was broken.
              .isWon = world->IsOver() && !fighter.isDying && !account().bStageFailure &&
                       (!world->IsTimeLimit || world->GameTime > 0),
              .life = lifeLeft(*world),
              .seconds = world->ProgressTime,
              .power = power,
              .attack = attack,
              .health = health};
  }
  engine::scenes::load("WidgetGallery");
  frames(10);
  return result;
}

// `scene` begins by itself with what the account has chosen. Loading it reads the stored account anew, and is
// a login.
inline FightResult fight(const std::string& scene, bool evades, uint32_t seed) {
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;
  engine::scenes::load(scene);
  return playToItsEnd(evades, seed);
}

inline FightResult fightStage(const GameTable::Stage::Param& stage, int64_t hero, bool evades,
                              uint32_t seed) {
  GameInfo& account = *GameInfo::Instance();
  account.SelecteStageTableId = stage.ID;
  account.SeleteCharUID = hero;
  account.IsTowerStage = false;
  for (const auto& rules : account.ServerData->SecretQuestOptionList) {
    if (rules->GroupId != stage.ID) continue;
    account.SelecteSecretQuestLevelId = rules->LevelId;
    account.SelecteSecretQuestBOSetId = rules->BoSetId;
  }
  return fight(stage.Scene, evades, seed);
}

// A floor of the arena's tower, with one to three heroes: who falls gives way to the next.
inline FightResult fightFloor(const GameTable::ArenaTower::Param& floor, std::vector<int64_t> team,
                              bool evades, uint32_t seed) {
  GameInfo& account = *GameInfo::Instance();
  team.insert(team.begin(), GameSupport::kArenaTeamSize - team.size(), 0);
  account.TowercharList = team;
  account.SelecteStageTableId = floor.ID;
  account.IsTowerStage = true;
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Stage, floor.Scene);
  while (AppMgr::Instance()->Async()) frames(1);
  return playToItsEnd(evades, seed);
}
