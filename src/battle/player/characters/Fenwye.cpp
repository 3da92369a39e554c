// Fenwye keeps its place in its combo while it does something else. Special hits, other skills and the
// ultimate one let it begin anew.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/player/characters/CharacterPlayer.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "core/util/layers.h"

namespace {

// A combo index that outlives the combo itself is why the resets here are explicit: a special hit,
// another skill or the ultimate one.
class Fenwye : public CharacterPlayer {
  CLASS(Fenwye, CharacterPlayer)
  Fenwye()
      : Super({.blink = "ActionFenwyeTeleportAttack",
               .holdsTiming = true,
               .strikesUp = false,
               .timingEffect = 30015}) {}

  void Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) override {
    Super::Init(id, type, faceAniControllerPath);
    CancelComboAttack = false;
  }
  bool OnHit(Unit* from, eToExecuteType toExecuteType, AniEventPtr blow, float damage, bool& isCritical,
             eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override {
    // The base goes first because hitState comes back through a reference, and the test below
    // needs its outcome.
    const bool broken =
        Super::OnHit(from, toExecuteType, blow, damage, isCritical, hitState, projectile, isUltimateSkill);
    // A hit that did not succeed, or one without an animation event, leaves the combo where it
    // was.
    if (hitState == eHitState::Success && blow && Utility::IsSpecialAttack(blow->behaviour, projectile))
      ResetComboAttackIndex();
    return broken;
  }
  void OnStartSkill(ActionSelectSkillBase* skill) override {
    // Attack01 is the combo's own command; without this exception, starting the combo again would
    // throw away the place it had kept.
    if (skill && skill->actionCommand != eActionCommand::Attack01) ResetComboAttackIndex();
  }
  void OnStartUSkill() override { ResetComboAttackIndex(); }
  void OnEndGame() override {
    Super::OnEndGame();
    // Only a game that ends in the middle of the ultimate skill needs its pose and effects cut
    // short.
    if (!UsingUltimateSkill) return;
    PlayAniImmediate(eAnimation::Idle01);
    for (const int32_t effect : {30011, 30012, 30013, 30014})
      EffectManager::Instance()->StopEffImmediate(effect, EffectManager::eType::Common, nullptr);
  }
  void OnPVPSurrender() override {
    Super::OnPVPSurrender();
    EndUltimate();
  }

 private:
  void ResetComboAttackIndex() {
    // With no ActionComboAttack under Attack01 there is no index to put back, and the call does
    // nothing.
    if (auto* combo = actionSystem->GetAction<ActionComboAttack>(eActionCommand::Attack01))
      combo->ResetComboAttackIndex();
  }
};
REGISTER_CLASS(Fenwye)

}  // namespace
