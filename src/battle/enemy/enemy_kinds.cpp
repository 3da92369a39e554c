/*
 * Gives the gate its setup and its answer to a blow, and registers three kinds of enemies. Both
 * overrides let the general enemy do its work first and then add to it.
 */
#include "battle/enemy/enemy_kinds.h"

#include "assets/audio/SoundManager.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/world/BattleSpawnGroup.h"

REGISTER_CLASS(EnemyGate)
REGISTER_CLASS(EnemyDravethCreature)
REGISTER_CLASS(EnemyHitBoxOnly)

void EnemyGate::SetSpawnPoint(BattleSpawnPoint* spawnPoint) { SpawnPoint = spawnPoint; }

void EnemyGate::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  // After the general setup, so that it can't overwrite either setting.
  if (cmptBuffDebuff) cmptBuffDebuff->Unused = true;
  ForceSetSuperArmor(eSuperArmor::Lv2);
}

bool EnemyGate::OnHit(Unit* from, eToExecuteType toExecuteType, AniEventPtr blow, float damage,
                      bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  const bool isBroken =
      Super::OnHit(from, toExecuteType, blow, damage, isCritical, hitState, projectile, isUltimateSkill);
  // Sounds whether or not this blow broke the gate.
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, SndHit, 0.8f);
  return isBroken;
}
