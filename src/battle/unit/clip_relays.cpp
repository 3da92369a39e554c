#include "battle/unit/clip_relays.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(AfterImageComponent)
void AfterImageComponent::Play(const std::vector<Ref<Renderer>>& renderers, float duration, float interval,
                               float fadeout) {}
void AfterImageComponent::Stop() {}
Routine AfterImageComponent::MakeImages(std::vector<Ref<Renderer>> renderers, float duration, float interval,
                                        float fadeout) {
  co_return;
}
REGISTER_CLASS(AnimationEvent)
