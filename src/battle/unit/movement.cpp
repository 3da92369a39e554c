#include "battle/unit/movement.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(CmptBase)
void CmptBase::ResetOwner() {}
REGISTER_CLASS(CmptMovement)
void CmptMovement::UpdatePosition(const Vec3& dir, float speed, bool freezeYPos) {}
REGISTER_CLASS(CmptJump)
void CmptJump::StartJump(bool enableSlowFalling, float slowFallingDuration) {}
void CmptJump::StartJump(float jumpPower, bool enableSlowFalling, float slowFallingDuration) {}
void CmptJump::StartShortJump(float shortJumpPowerRatio, bool enableSlowFalling, float slowFallingDuration) {}
void CmptJump::StartBounding(float shortJumpPowerRatio) {}
void CmptJump::UpdateJump() {}
void CmptJump::SetFastFall() {}
void CmptJump::EnableSlowFalling(bool enable, float slowFallingDuration) {}
void CmptJump::StartSlowFalling() {}
void CmptJump::Holding(float duration) {}
void CmptJump::Init(bool enableSlowFalling, float slowFallingDuration) {}
void CmptJump::InitPos() {}
void CmptJump::onCreated() {}
Routine CmptJump::RestoreGravity() { co_return; }
Routine CmptJump::StopHolding(float duration) { co_return; }
REGISTER_CLASS(CmptRotateByDirection)
void CmptRotateByDirection::Init(const Vec3& rot) {}
void CmptRotateByDirection::UpdateRotation(const Vec3& dir, bool rotImmediate, float lerpSpeed) {}
void CmptRotateByDirection::LookAtTarget(const Vec3& pos, float lerpSpeed) {}
Routine CmptRotateByDirection::UpdateLookAt(Vec3 pos, float lerpSpeed) { co_return; }
