#include "battle/unit/AniEvent.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

auto AniEvent::GetAniClip(eAnimation aniType) const -> const Motion* { return {}; }
auto AniEvent::GetAniInfo(eAnimation aniType) const -> const sAniInfo* { return {}; }
auto AniEvent::GetAniLength(eAnimation aniType) const -> float { return {}; }
auto AniEvent::GetAniEndFrame(eAnimation aniType) const -> float { return {}; }
auto AniEvent::GetFrameLength(eAnimation aniType, float frame) const -> float { return {}; }
auto AniEvent::GetCutFrameLength(eAnimation aniType) const -> float { return {}; }
auto AniEvent::GetCutFrameNomalizedTime(eAnimation aniType) const -> float { return {}; }
auto AniEvent::GetFirstAttackEvent(eAnimation ani) const -> AniEventPtr { return {}; }
auto AniEvent::GetLastAttackEvent(eAnimation ani) const -> AniEventPtr { return {}; }
auto AniEvent::GetNextAttackEvent(eAnimation ani, bool checkStartEvent) const -> AniEventPtr { return {}; }
auto AniEvent::GetEventOnEndAction(eAnimation ani) const -> AniEventPtr { return {}; }
auto AniEvent::GetAllAttackEvent(eAnimation ani) -> Events { return {}; }
auto AniEvent::GetAllMeleeAttackEvent(eAnimation ani) -> Events { return {}; }
auto AniEvent::GetAllProjectile(eAnimation ani) const -> std::vector<Ref<Projectile>> { return {}; }
auto AniEvent::GetAllEventByEffectsWithBoneName(std::string_view boneName) const -> Events { return {}; }
auto AniEvent::IsAniPlaying(eAnimation aniType, bool checkLoop) const -> eAniPlayingState { return {}; }
auto AniEvent::IsEndCutFrame(eAnimation aniType) const -> eAniPlayingState { return {}; }
auto AniEvent::GetCurrentFrame() const -> float { return {}; }
auto AniEvent::GetCurCutFrameLength() const -> float { return {}; }
auto AniEvent::GetEvent(eBehaviour behaviour) const -> AniEventPtr { return {}; }
auto AniEvent::GetCurEventByAtkFrameOrNull() const -> AniEventPtr { return {}; }
auto AniEvent::IsAfterFirstAttackEvent(eAnimation ani) const -> bool { return {}; }
auto AniEvent::IsAfterLastAttackEvent() const -> bool { return {}; }
auto AniEvent::GetFirstAttackEventFrame(eAnimation ani) const -> float { return {}; }
auto AniEvent::GetLastAttackEventFrame(eAnimation ani) const -> float { return {}; }
auto AniEvent::GetFirstAttackEventLength(eAnimation ani) const -> float { return {}; }
auto AniEvent::GetLastAttackEventLength(eAnimation ani) const -> float { return {}; }
auto AniEvent::GetFirstAttackEventRange(eAnimation ani) const -> float { return {}; }
auto AniEvent::IsAllEventEnd(eAnimation aniType) const -> bool { return {}; }
auto AniEvent::IsCurAnyAttackAni() const -> bool { return {}; }
auto AniEvent::IsLyingAni() const -> bool { return {}; }
auto AniEvent::IsPossibleToEvade(eAnimation ani) const -> AniEventPtr { return {}; }
auto AniEvent::CreateEvent(const sEvent& evt) -> AniEventPtr { return {}; }
void AniEvent::CopyEventForAttack(const sEvent& src, sEvent& dest) {}
auto AniEvent::CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                           eAttackDirection atkDir, float atkDirAngle, float atkRange, float atkRatio)
    -> AniEventPtr {
  return {};
}
auto AniEvent::CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                           const std::string& hitBoxBoneName, const Vec3& hitBoxPos, const Vec3& hitBoxRot,
                           const Vec3& hitBoxSize) -> AniEventPtr {
  return {};
}
auto AniEvent::CreateProjectileInfo(Projectile* projectile) -> sProjectileInfo { return {}; }
