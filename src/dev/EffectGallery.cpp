/*
 * Shows one effect at a time out of copies made at the start, and lets a hero swing a weapon with
 * a trail. shown_ runs parallel to kEffects and effect_ indexes both; OnClick_Next hides the old
 * copy, moves on and leaves the showing to OnClick_Again.
 */
#include "dev/EffectGallery.h"

#include "engine/model/animator.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"

REGISTER_CLASS(UIEffectGallery)
SCREEN_LAYOUT(UIEffectGallery, {.scenes = {"EffectGallery"}})

void UIEffectGallery::onStarted() {
  // A missing effect leaves a null entry, so that the indices still match.
  for (const Effect& effect : kEffects)
    shown_.push_back(effect.effect ? instantiate(effect.effect, effect.place, /*active=*/false) : nullptr);
  // The trail hangs on the weapon, so without a hand or a weapon there is none, and Swing does
  // nothing.
  if (SceneObject* hand = kHero && kWeapon ? kHero->findInTree("Bip001 Prop1") : nullptr) {
    SceneObject* weapon = instantiate(kWeapon, hand);
    if (kTrail) trail_ = instantiate(kTrail, weapon, /*active=*/false);
  }
  if (auto* animator = kHero ? kHero->get<Animator>() : nullptr) animator->play("Idle01");
  OnClick_Again();
}

void UIEffectGallery::onFrame() {
  const float flies = effect_ < kEffects.size() ? kEffects[effect_].flies : 0;
  SceneObject* effect = flies > 0 ? shown_[effect_].get() : nullptr;
  // At 3 metres a second, a frame of 0.02 s moves it by 0.06.
  if (effect) effect->setWorldPosition(effect->worldPosition() + effect->forward() * (flies * time::delta()));
}

void UIEffectGallery::OnClick_Next() {
  if (shown_.empty()) return;
  if (shown_[effect_]) shown_[effect_]->setActive(false);
  effect_ = (effect_ + 1) % shown_.size();
  OnClick_Again();
}

void UIEffectGallery::OnClick_Again() {
  SceneObject* effect = effect_ < shown_.size() ? shown_[effect_].get() : nullptr;
  if (!effect) return;
  // Switched off and on to start anew, and in between put back to its place, from which it may
  // have flown away.
  effect->setActive(false);
  effect->setPosition({});
  effect->setActive(true);
  kName->setText(kEffects[effect_].effect->name);
}

// blow_ just counts up: 0 to 3 give Attack01 to Attack04, and 4 gives Attack01 again.
void UIEffectGallery::OnClick_Swing() { restart("Swing", Swing(fillIn("Attack0{0}", blow_++ % 4 + 1))); }

Routine UIEffectGallery::Swing(std::string state) {
  auto* animator = kHero ? kHero->get<Animator>() : nullptr;
  if (!animator || !trail_) co_return;
  const float length = animator->play(state);
  trail_->setActive(false);
  trail_->setActive(true);
  co_await seconds(length);
  // Asked again, as the trail may have gone during the wait.
  if (trail_) trail_->setActive(false);
}

void UIEffectGallery::OnClick_Slow() { time::setScale(time::scale() < 1 ? 1 : 0.2f); }

void UIEffectGallery::OnClick_View() {
  if (kViews.empty()) return;
  const SceneObject* place = kViews[view_++ % kViews.size()];
  if (const Camera* camera = place ? Camera::main() : nullptr) {
    camera->object()->setWorldPosition(place->worldPosition());
    camera->object()->setWorldRotation(place->worldRotation());
  }
}
