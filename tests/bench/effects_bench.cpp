// What effects cost the processor in each picture of a battle before the graphics card hears of them: so many
// of 100 particles, of four emitters each.

#include <benchmark/benchmark.h>

#include "engine/effect/effect_canvas.h"
#include "engine/effect/particle_emitter.h"
#include "engine/effect/particle_system.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"

namespace engine {
namespace {

void gatherEffects(benchmark::State& state) {
  Lifecycle::reset();
  Camera* camera = create("camera")->add<Camera>();
  camera->object()->setPosition({0, 2, -8});
  for (int64_t i = 0; i < state.range(0); ++i) {
    SceneObject* effect = create("effect");
    effect->setPosition({static_cast<float>(i % 10) - 5, 0, static_cast<float>(i / 10)});
    auto* system = effect->add<ParticleSystem>();
    for (const char* name : {"light", "ring", "sparks", "stars"}) {
      auto* emitter = create(name, effect)->add<ParticleEmitter>();
      emitter->burst = 25;
      emitter->variety = 0;
      emitter->speed = 3;
      emitter->drag = 4;
      emitter->spin = 90;
      if (i % 2) emitter->form = ParticleForm::Streak;
    }
    system->showAt(0.5f);
  }

  EffectCanvas canvas;
  for (auto _ : state) {
    canvas.lookFrom(*camera);
    for (const EffectPart* part : EffectPart::shown()) {
      canvas.take(*part);
      part->draw(canvas);
    }
  }
  state.counters["particles"] = static_cast<double>(canvas.corners().size() / 4);
  Lifecycle::reset();
}
BENCHMARK(gatherEffects)->Arg(5)->Arg(50)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
