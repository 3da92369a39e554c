#pragma once
// Fights of the account on this device, played to their end by a beginner.

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "dev/Beginner.h"
#include "state/GameInfo.h"

struct FightResult {
  bool hasBegun = false, isWon = false;
  double life = 0;  // that is left, in percent
  double seconds = 0;
  float attack = 0, health = 0;  // of the hero when it began
};

// `scene` begins by itself with what the account has chosen. Loading it reads the stored account anew, and is
// a login.
inline FightResult fight(const std::string& scene, bool evades, uint32_t seed) {
  constexpr float kLongest = 400;
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;
  engine::scenes::load(scene);
  frames(60);
  FightResult result;
  const World* world = World::Instance();
  if (world && world->Player) {
    const float attack = world->Player->attackPower, health = world->Player->maxHp;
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
              .life = 100 * std::max(fighter.curHp, 0.0f) / fighter.maxHp,
              .seconds = world->ProgressTime,
              .attack = attack,
              .health = health};
  }
  engine::scenes::load("WidgetGallery");
  frames(10);
  return result;
}

inline FightResult fightStage(const GameTable::Stage::Param& stage, int64_t hero, bool evades,
                              uint32_t seed) {
  GameInfo& account = *GameInfo::Instance();
  account.SelecteStageTableId = stage.ID;
  account.SeleteCharUID = hero;
  account.IsTowerStage = false;
  return fight(stage.Scene, evades, seed);
}
