#pragma once
// OtherObject: whom a stage asks to defend. It cowers while enemies are near, and when it falls the battle is
// lost.

#include "assets/tables/battle_sheets.h"
#include "battle/unit/Unit.h"
#include "engine/effect/particle_system.h"

class OtherObject : public Unit {
  CLASS(OtherObject, Unit)

  float FearDistance = 5;
  FIELDS(FearDistance)

  const sheets::Monster::Param* Data = nullptr;
  Ref<Texture> Portrait;
  int32_t HitCount = 0;  // blows that hurt it

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
  void OnHitEnd();
  void onPhysicsStep() override;

 private:
  void Rest();
  std::shared_ptr<ActionParamHit> mActionParamHit_ = std::make_shared<ActionParamHit>();  // filled again
  bool mbFear_ = false;
};

// A way out of the battle, for enemies that flee. It lights up as one gets through.
class PassPortal : public OtherObject {
  CLASS(PassPortal, OtherObject)
  Ref<ParticleSystem> psPass;
  FIELDS(psPass)

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void OnPassed();
};
