// Tavik has an aura while it is at rest.

#include "battle/actions/ActionSystem.h"
#include "battle/player/characters/CharacterPlayer.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"

namespace {

constexpr int32_t kAura = 30023;
constexpr auto kCommon = EffectManager::eType::Common;

class Tavik : public CharacterPlayer {
  CLASS(Tavik, CharacterPlayer)
  Tavik()
      : Super({.blink = "ActionTeleport", .holdsTiming = true, .strikesUp = false, .timingEffect = 30020}) {}

  void OnGameStart() override {
    Super::OnGameStart();
    // This can leave mEffDna_ null, so onPhysicsStep tests it before reading its layer.
    mEffDna_ = EffectManager::Instance()->GetEffectOrNull(kAura, kCommon);
  }
  void OnGameEnd() override {
    EndUltimate();
    Utility::SetLayer(object()->findInTree("fbx_fx_tavik_claw"), object()->layer(), true);
  }
  void OnPVPSurrender() override {
    Super::OnPVPSurrender();
    EndUltimate();
  }
  void onPhysicsStep() override {
    Super::onPhysicsStep();
    // The layers are compared first, so the tree is changed only when the character's layer and
    // the aura's differ.
    if (OpponentPlayer && mEffDna_ && mEffDna_->object()->layer() != object()->layer())
      Utility::SetLayer(mEffDna_->object(), object()->layer(), true);
    UpdateAura();
  }

 private:
  // With no aniEvent there is no animation to judge, which counts as not at rest.
  bool IsAtRest() const {
    if (!aniEvent) return false;
    using enum eAnimation;
    const eAnimation ani = aniEvent->curAniType;
    for (const eAnimation rest : {Jump01, Jump02, Jump03, Idle01, Stun})
      if (ani == rest) return true;
    // Walking is known by its action, since its animation is not in the list above. The last two
    // groups are found by a part of the enum's name, so renaming such an animation changes the
    // result.
    const ActionBase* action = actionSystem->peek();
    const std::string name(enumName(ani));
    return (action && action->actionCommand == eActionCommand::MoveByDirection) ||
           name.find("Communication_") != std::string::npos || name.find("AcrossArea") != std::string::npos;
  }

  // The ultimate skill of the other one in the arena.
  bool IsOutshone() const {
    const World* world = World::Instance();
    // Outside the arena, or with OpponentPlayer set, this never gives way to another's ultimate
    // skill.
    if (!world || !world->IsArena() || !world->EnemyMgr || OpponentPlayer) return false;
    for (const Unit* unit : world->EnemyMgr->GetActiveEnemies(const_cast<Tavik*>(this)))
      if (const auto* other = dynamic_cast<const Player*>(unit); other && other->UsingUltimateSkill)
        return true;
    return false;
  }

  // Works on changes: mbPlayDna_ holds the last answer, so Play is called once when rest begins
  // and not at each step.
  void UpdateAura() {
    const World* world = World::Instance();
    const bool glows = !UsingUltimateSkill && !(world && world->IsEndGame) && IsAtRest();
    EffectManager* effects = EffectManager::Instance();
    if (glows != mbPlayDna_) {
      mbPlayDna_ = glows;
      if (glows)
        effects->Play(this, kAura, kCommon, 0, true, false);
      else
        effects->StopEffImmediate(kAura, kCommon, nullptr);
    } else if (glows && IsOutshone()) {
      // mbPlayDna_ stays true here, so the aura does not come back when the other's ultimate skill
      // ends. First a step without rest must set it to false; the next rest then plays the aura
      // again.
      effects->StopEffImmediate(kAura, kCommon, nullptr);  // until it has moved
    }
  }

  Ref<ParticleSystem> mEffDna_;
  bool mbPlayDna_ = false;
};
REGISTER_CLASS(Tavik)

}  // namespace
