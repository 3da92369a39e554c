/*
 * Answers the calls about a unit's looks with fixed values and changes no state: the void methods
 * return at once, lengths and jump power are 0, flags are false and a bone is null. OnChangeColor
 * alone answers true. The three routines end without waiting for anything.
 */
#include "battle/unit/UnitLooks.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitLooks)
void UnitLooks::Show() {}
void UnitLooks::Hide() {}
// An empty brace pair makes the default of the return type, here false, which callers read as
// "nothing changed".
auto UnitLooks::ShowMesh(bool show, bool isLock) -> bool { return {}; }
void UnitLooks::GetBones() {}
// Null for every name, so whoever asks must test the result before using it.
auto UnitLooks::GetBone(std::string_view name) const -> SceneObject* { return {}; }
void UnitLooks::SetShadow() {}
void UnitLooks::ShowShadow(bool show) {}
void UnitLooks::RemoveShadow() {}
void UnitLooks::LookAtTarget(const Vec3& targetPos) {}
void UnitLooks::LookAtTargetByCmptRotate(const Vec3& targetPos, float lerpSpeed) {}
// 0 is also the answer for an animation that a unit lacks, so a caller that waits for this length
// goes on without delay.
auto UnitLooks::PlayAni(eAnimation aniType, int32_t layer, bool backToIdle) -> float { return {}; }
auto UnitLooks::PlayAni(eAnimation aniType, int32_t layer, eFaceAnimation faceAniType, int32_t faceAniLayer)
    -> float {
  return {};
}
auto UnitLooks::PlayAniImmediate(eAnimation aniType, float normalizeTime, bool backToIdle) -> float {
  return {};
}
auto UnitLooks::PlayAniImmediate(eAnimation aniType, eFaceAnimation faceAniType, int32_t faceAniLayer)
    -> float {
  return {};
}
auto UnitLooks::PlayAniToBackAni(eAnimation aniType, int32_t layer, bool backToAni, eAnimation backAniType)
    -> float {
  return {};
}
auto UnitLooks::PlayAniImmediateToBackAni(eAnimation aniType, float normalizeTime, bool backToAni,
                                          eAnimation backAniType) -> float {
  return {};
}
auto UnitLooks::PlayAniToBackAniWithAlpha(eAnimation aniType, int32_t layer, float alpha, bool backToAni,
                                          eAnimation backAniType) -> float {
  return {};
}
auto UnitLooks::PlayAniImmediateToBackAniWithAlpha(eAnimation aniType, float normalizeTime, float alpha,
                                                   bool backToAni, eAnimation backAniType) -> float {
  return {};
}
void UnitLooks::SkipCurrentAni() {}
void UnitLooks::PlayFaceAni(eFaceAnimation faceAni, int32_t layer) {}
auto UnitLooks::HasHitAni() const -> bool { return {}; }
void UnitLooks::Pause() {}
void UnitLooks::Resume() {}
auto UnitLooks::OnJump(float jumpPower, bool dirJump, bool fastFall) -> bool { return {}; }
auto UnitLooks::GetAirAttackJumpPower() const -> float { return {}; }
void UnitLooks::OnUseCameraSetting(Vec3, Vec2, bool, float, float, bool) {}
void UnitLooks::OnEndCameraSetting() {}
void UnitLooks::OnCameraShake(float, float, float) {}
// Written out as true, since empty braces would give false.
bool UnitLooks::OnChangeColor(float, Color, Color) { return true; }
void UnitLooks::StartDissolve(float duration, bool backward, const Color& color) {}
auto UnitLooks::PlayAnimation(eAnimation aniType, int32_t layer) -> float { return {}; }
auto UnitLooks::PlayAnimationImmediate(eAnimation aniType, float normalizeTime) -> float { return {}; }
// co_return is what makes the body a coroutine; with an empty body no Routine would be returned.
Routine UnitLooks::BackToAni(float delay, eAnimation backAniType, std::optional<float> alpha) { co_return; }
Routine UnitLooks::UpdateJump(bool dirJump) { co_return; }
Routine UnitLooks::UpdateDissolve(float duration, bool backward) { co_return; }
