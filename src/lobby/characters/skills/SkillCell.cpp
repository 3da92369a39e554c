/*
 * Plays the celebration of a skill cell: after a short wait it places and shows an effect with its
 * sound, then hides it again. A derived cell has to run Celebrate under the name "effect", or
 * HideEffect can't end it.
 */
#include "lobby/characters/skills/SkillCell.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(SkillCell)

void SkillCell::HideEffect() {
  stop("effect");
  Utility::SetActive(effect_, false);
}

void SkillCell::onHidden() {
  Super::onHidden();
  HideEffect();
}

Routine SkillCell::Celebrate(Celebration how, Ref<SceneObject> at) {
  constexpr float kDelay = 0.2f;  // until the popup has left
  co_await seconds(kDelay);
  // Made at the first celebration and then kept; later ones only move it and show it anew.
  if (!effect_) effect_ = GameSupport::CreateUIEffect(how.effect, at);
  if (!effect_) co_return;
  effect_->setPosition(how.place);
  GameSupport::ShowAnew(effect_);
  SoundManager::Instance()->PlayUISnd(how.sound);
  if (const auto* particles = effect_->get<ParticleSystem>()) co_await seconds(particles->duration);
  Utility::SetActive(effect_, false);
}
