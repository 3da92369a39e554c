/*
 * Holds one random enemy for the length of a bat effect and turns the events of the effect's clip
 * into blows. Run picks the target, plays the effect, ties Attack to its AnimationEvent and then
 * keeps the effect on the target step by step. The clip calls Attack, which reads the collider,
 * power and count that Run has set.
 */
#include "battle/actions/supporters/ActionSupporterSorvikBatAttack.h"

#include "battle/unit/UnitCollider.h"
#include "battle/unit/clip_relays.h"
#include "screens/Director.h"

REGISTER_CLASS(ActionSupporterSorvikBatAttack)

Routine ActionSupporterSorvikBatAttack::Run() {
  constexpr Vec3 kBelowFeet{0, -0.5f, 0};
  mTargetCollider = m_owner->GetRandomTargetCollider(true);
  const Ref<Unit> target = mTargetCollider ? mTargetCollider->Owner : nullptr;
  if (!target || option().effId1 <= 0) co_return;
  mAttackPower = SkillPower();
  if (target->monType == Unit::eMonType::Machine) mAttackPower += mAttackPower * option().value2;

  PlayOn(target, option().effId1);
  // Must come straight after PlayOn, for another effect played in between would be taken for the
  // bat.
  mEffBatting = EffectManager::Instance()->GetLastPlayed();
  if (!mEffBatting) co_return;
  mHeld = {target};
  mAttackCnt = 0;
  Bind({this, &ActionSupporterSorvikBatAttack::Attack});
  if (ClipPlayer* clips = mEffBatting->object()->getInChildren<ClipPlayer>()) clips->play(0);

  const float duration = mEffBatting->duration;
  for (; !reached(m_checkTime, duration) && IsInPlay(target); m_checkTime += time::kPhysicsStep) {
    if (Director::IsPlaying()) {
      LetGo();
      break;
    }
    if (mEffBatting) mEffBatting->object()->setWorldPosition(target->object()->worldPosition() + kBelowFeet);
    co_await nextPhysicsStep();
  }
  Dismiss();
}

bool ActionSupporterSorvikBatAttack::Attack(float weight) {
  constexpr eBehaviour kBlows[] = {eBehaviour::UpperAttack, eBehaviour::FastFallAttack,
                                   eBehaviour::DownAttack};
  // The count picks the blow: 0 up, 1 fast down, 2 and later down.
  const int32_t blow = std::min(mAttackCnt++, 2);
  Hit(kBlows[blow], {mTargetCollider}, mAttackPower * weight);
  return true;
}

void ActionSupporterSorvikBatAttack::OnCancel() {
  Super::OnCancel();
  Dismiss();
}

// The pool gives this copy to others, too.
void ActionSupporterSorvikBatAttack::Dismiss() {
  // Unbound while mEffBatting is still set, as Bind finds the relay through it; a second call then
  // does nothing.
  Bind({});
  if (ParticleSystem* bat = std::exchange(mEffBatting, nullptr))
    EffectManager::Instance()->StopEffImmediate(bat, nullptr, {});
}

void ActionSupporterSorvikBatAttack::Bind(Callback<bool(float)> strike) {
  auto* relay = mEffBatting ? mEffBatting->object()->getInChildren<AnimationEvent>() : nullptr;
  if (!relay) return;
  for (size_t i = 0; i < 3; ++i) relay->OnFunc[i] = strike;
}
