#include "battle/unit/AniEvent.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(AniEvent)
void AniEvent::Init(Unit* owner, const std::string& folder, const std::string& faceAniControllerPath) {}
auto AniEvent::PlayAni(eAnimation aniType, bool crossFade, float duration, float normalizedTime,
                       int32_t layer) -> float {
  return {};
}
void AniEvent::StopAni(eAnimation aniType) {}
void AniEvent::Clear(bool clearAllEvent) {}
void AniEvent::PlayFaceAni(eFaceAnimation faceAni, int32_t layer) {}
void AniEvent::SampleAnimation(eAnimation aniType, float time) {}
void AniEvent::Rebind() {}
void AniEvent::SetAniSpeed(float speed, bool changeEffectSpeed) {}
float AniEvent::aniSpeed() const { return 1; }
void AniEvent::Pause() {}
void AniEvent::PauseFrame() {}
void AniEvent::Resume() {}
auto AniEvent::IsPause() const -> bool { return {}; }
void AniEvent::PlayEventParticles(std::vector<sAniEffect>& effects, bool play) {}
void AniEvent::PlaySound(std::vector<sSndEffect>& soundEffs) {}
void AniEvent::StopCurEvent(bool inLoop) {}
void AniEvent::StopEffects() {}
void AniEvent::InitTransform(bool transformOnly) {}
void AniEvent::StartRootMotion(bool rootAni) {}
void AniEvent::EndRootMotion() {}
void AniEvent::onFrame() {}
void AniEvent::onPhysicsStep() {}
void AniEvent::onLateFrame() {}
void AniEvent::CheckEvents() {}
void AniEvent::PlayBehaviour(const AniEventPtr& evt) {}
void AniEvent::PlayVoice(std::vector<sVoice>& voices) {}
void AniEvent::StopEvent(Events& listEvent, bool inLoop, bool clear) {}
void AniEvent::SetParticlePos(SceneObject& effect, const sAniEffect& info, const SceneObject* bone) const {}
Routine AniEvent::FollowBone(Ref<ParticleSystem> ps, AniEventPtr evt, size_t index) { co_return; }
