/*
 * Times pointer::hitTest on a grid of overlapping touchable widgets under one root, seen by an
 * orthographic camera, while the probed point moves along one line.
 */
#include <benchmark/benchmark.h>

#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"

namespace engine {

// Where the pointer is on a screen full of things that can be touched.
static void hitTest(benchmark::State& state) {
  Lifecycle::reset();
  const auto* root = create("Root")->add<UIRoot>();
  create("Camera")->add<Camera>()->orthographic = true;
  for (int64_t i = 0; i < state.range(0); ++i) {
    SceneObject* object = create("Button", root->object());
    // Fifty to a row: button 0 lies at (-600, -300), button 1999 at (576, 246).
    object->setPosition({static_cast<float>(i % 50) * 24 - 600, static_cast<float>(i / 50) * 14 - 300});
    object->add<Widget>()->setSize(40, 30);
    object->add<TouchArea>();
  }
  float x = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(pointer::hitTest({x + 100, 300}));
    // Probes x from 100 to 1003, then starts over.
    x = x > 900 ? 0 : x + 7;
  }
  Lifecycle::reset();
}
BENCHMARK(hitTest)->Arg(2000)->Unit(benchmark::kMicrosecond);

}  // namespace engine
