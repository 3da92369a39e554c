/*
 * Makes fading copies of a unit's renderers and colours effects by the unit's light. Play starts a
 * routine that adds images at intervals, and each physics step fades them and drops those that are
 * gone. InLightOfUnit reads the same light from the unit's after-image component when its effect
 * is shown.
 */
#include "battle/unit/clip_relays.h"

#include "battle/unit/Unit.h"
#include "engine/effect/effect_part.h"

REGISTER_CLASS(AfterImageComponent)
REGISTER_CLASS(InLightOfUnit)
REGISTER_CLASS(AnimationEvent)

void AfterImageComponent::Play(const std::vector<Ref<Renderer>>& renderers, float duration, float interval,
                               float fadeout) {
  start(MakeImages(renderers, duration, interval, fadeout));
}

void AfterImageComponent::Stop() { images_.clear(); }

Routine AfterImageComponent::MakeImages(std::vector<Ref<Renderer>> renderers, float duration, float interval,
                                        float fadeout) {
  const double end = time::now() + duration + time::kRounding;
  for (;;) {
    for (const Ref<Renderer>& renderer : renderers)
      if (fadeout > 0 && renderer && renderer->object()->active()) {
        images_.push_back({std::make_unique<StillImage>(*renderer), light.a > 0 ? 0.6f : 0.75f, fadeout});
        if (light.a > 0) PaintWithLight(*images_.back().still);
      }
    // Shorter than one interval: one set of images and no waiting. Otherwise the rounding added to
    // the end keeps the image that falls on it.
    if (duration < interval || time::now() > end) co_return;
    co_await seconds(interval);
  }
}

// Its rim covers all of it.
void AfterImageComponent::PaintWithLight(const StillImage& still) const {
  for (const Ref<Material>& material : still.materials()) {
    if (!material) continue;
    material->setColor("_RimColor", light);
    material->setNumber("_RimMin", -1);
    material->setNumber("_RimMax", 0);
    material->setNumber("_Outline", 0);
  }
}

void AfterImageComponent::onPhysicsStep() {
  for (Image& image : images_) {
    // Falls by 1 in fadeout seconds, so from 0.75 with a fadeout of 0.4 an image is gone after 0.3
    // seconds. MakeImages lets no fadeout of 0 through, or this would divide by zero.
    image.opacity -= time::kPhysicsStep / image.fadeout;
    for (const Ref<Material>& material : image.still->materials()) {
      if (!material || !material->has("_Color")) image.opacity = 0;  // it can't fade
      if (material)
        for (const char* color : {"_Color", "_OutlineColor"})
          material->setColor(color, material->color(color).withAlpha(image.opacity));
    }
  }
  std::erase_if(images_, [](const Image& image) { return image.opacity <= 0; });
}

void InLightOfUnit::onShown() {
  const auto* unit = object()->getInParents<Unit>();
  const auto* images = unit ? unit->afterImg.get() : nullptr;
  if (!images || images->light.a <= 0) return;
  for (EffectPart* part : object()->getAll<EffectPart>()) part->color = images->light.withAlpha(1);
}
