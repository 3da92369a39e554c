#pragma once
// Small kinds of enemies.

#include "battle/enemy/Enemy.h"
#include "engine/audio/audio_clip.h"

// Lets others in, until it breaks. No effects act on it.
class EnemyGate : public Enemy {
  CLASS(EnemyGate, Enemy)
  Ref<AudioClip> SndHit;
  FIELDS(SndHit)

  Ref<BattleSpawnPoint> SpawnPoint;
  void SetSpawnPoint(BattleSpawnPoint* spawnPoint);

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
};

// Its head isn't above its middle.
class EnemyDravethCreature : public Enemy {
  CLASS(EnemyDravethCreature, Enemy)
  Ref<SceneObject> HeadPos;
  FIELDS(HeadPos)
  Vec3 GetHeadPos(float heightRatio) const override {
    return HeadPos ? HeadPos->worldPosition() : Enemy::GetHeadPos(heightRatio);
  }
};

// Only a body that can be found: it has no life, and so nothing hurts it.
class EnemyHitBoxOnly : public Unit {
  CLASS(EnemyHitBoxOnly, Unit)
  void Init(int32_t, eCharacterType, const std::string&) override {}
  void onCreated() override {}
};
