#include "battle/unit/UnitBody.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

auto UnitBody::IsBeforeGround(float dist) const -> bool { return {}; }
auto UnitBody::OnStepForward(float remainTime, float dist, bool ignoreTarget, float cutFrameLength,
                             bool ignoreY) -> bool {
  return {};
}
void UnitBody::StartStepForward(Unit* target, float remainTime, float dist) {}
void UnitBody::StartStepForward(float remainTime, const Vec3& dest, Callback<void()> callbackOnEnd) {}
void UnitBody::StartStepForward(float remainTime, const Vec3& dir, float dist,
                                Callback<void()> callbackOnEnd) {}
void UnitBody::StopStepForward() {}
void UnitBody::SetStepForwardRatio(float distRatio, float speedRatio) {}
void UnitBody::Dragged(Unit* attacker, float speed) {}
void UnitBody::EndDragged() {}
void UnitBody::Shake() {}
Routine UnitBody::UpdateDragging(Vec3 dest, float speed) { co_return; }
Routine UnitBody::UpdateStepForward(Callback<void()> callbackOnEnd) { co_return; }
void UnitBody::UpdateStepForwardPosition(float way) {}
Routine UnitBody::UpdateShake() { co_return; }
