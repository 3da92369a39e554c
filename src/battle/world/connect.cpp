/*
 * Fills the hooks that lower layers declare as function members, so they can ask about the battle
 * without knowing World. Each lambda that reads the battle fetches World::Instance() anew when
 * called, so the hooks can be set before a battle exists and hold through one battle after
 * another. While there is no world they answer neutrally: STAGE_NONE, a default state, no stage or
 * a default rotation.
 */
#include "battle/world/connect.h"

#include "assets/effects/battle.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/geometry.h"

// What a stage that is broken off goes on with.
static FSaveData::BattleState savedStateOf(const World& world) {
  FSaveData::BattleState state;
  state.progressTime = world.ProgressTime;
  state.gameTime = world.GameTime;
  if (world.UIPlay) state.supporterCoolTime = world.UIPlay->GetSupporterCoolTime();
  // Without a player the state still carries the times and the supporter's cool time, while the
  // player's fields keep their defaults.
  if (!world.Player) return state;
  state.playerHp = world.Player->curHp;
  state.playerSp = world.Player->curSp;
  state.playerGold = world.Player->goldCount;
  return state;
}

void ConnectBattle() {
  BattleWorld::Find = []() -> BattleWorld* { return World::Instance(); };
  BaseCustomInput::GetStageType = [] {
    return World::Instance() ? World::Instance()->StageType : eSTAGETYPE::STAGE_NONE;
  };
  FSaveData::GetBattleState = [] {
    return World::Instance() ? savedStateOf(*World::Instance()) : FSaveData::BattleState{};
  };
  FSaveData::FindFoughtStage = [] {
    return World::Instance() ? std::optional(World::Instance()->StageId()) : std::nullopt;
  };
  FSaveData::RemoveBattleCameraData = [] {
    sSideSetting::RemoveSaveData();
    sFixedSetting::RemoveSaveData();
  };
  Utility::BattleCameraRotation = [] {
    const World* world = World::Instance();
    return world && world->InGameCamera && world->InGameCamera->MainCamera
               ? world->InGameCamera->MainCamera->object()->worldRotation()
               : Quat{};
  };
}
