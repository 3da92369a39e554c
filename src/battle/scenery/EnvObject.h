#pragma once
// EnvObject: a thing of the level that breaks after some hits and may drop what it holds, or fire something.
// It counts blows, not damage: its life is 1 while it is whole.

#include "battle/unit/Unit.h"
#include "engine/audio/audio_clip.h"

class Projectile;
struct sProjectileInfo;

class EnvObject : public Unit {
  CLASS(EnvObject, Unit)

  int32_t maxHitCount = 1;
  float power = 10;              // of what it fires
  Ref<SceneObject> OriginalObj;  // whole, and broken; without the second one it is gone
  Ref<SceneObject> DestroyedObj;
  Ref<SceneObject> projectile;  // a template
  int32_t AllDropItemID = 0;    // as in the row of a monster
  int32_t AllDropItemValue = 0;
  int32_t RandomDropItemID = 0;
  int32_t RandomItemValue = 0;
  Ref<SceneObject> psDanger;  // a template; shown from this share of the blows on
  float dangerPercentage = 0.7f;
  Ref<SceneObject> psDead;  // a template
  Ref<AudioClip> sndOnHit;
  Ref<AudioClip> sndDie;
  FIELDS(maxHitCount, power, OriginalObj, DestroyedObj, projectile, AllDropItemID, AllDropItemValue,
         RandomDropItemID, RandomItemValue, psDanger, dangerPercentage, psDead, sndOnHit, sndDie)

  bool IsOverHit() const { return mCurHitCount >= maxHitCount; }
  bool HoldsItems() const { return AllDropItemID > 0 || RandomDropItemID > 0; }

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void Activate() override;
  void Deactivate() override;
  void DropItem() override;
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;

 protected:
  // One more blow; true when it was the last one that it takes.
  bool CountHit();
  void PlayDeath();
  int32_t mCurHitCount = 0;

 private:
  void Break(eToExecuteType toExecuteType);
  Ref<Projectile> mProjectile_;
  Ref<ParticleSystem> danger_;
  Ref<ParticleSystem> dead_;
};
