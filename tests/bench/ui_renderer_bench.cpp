/*
 * Times UiRenderer::build on a tree of clipped panels, whose cards lie partly inside and partly
 * far outside the clip. The tree is built once; the rounds repeat only the build.
 */
#include <benchmark/benchmark.h>

#include "engine/object/scenes.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/ui_renderer.h"

namespace engine {
namespace {

class Card : public Widget {
  CLASS(Card, Widget)
  void draw(Canvas& canvas, const Color& color) const override {
    canvas.rectangle(nullptr, rect(), {0, 0, 1, 1}, color, color);
  }
};
REGISTER_CLASS(Card)

// 2,000 visible widgets in 40 panels, as many that are scrolled out of sight, and a plain object above each.
void buildUi(benchmark::State& state) {
  Lifecycle::reset();
  SceneObject* root = create("UI")->add<UIRoot>()->object();
  Camera* camera = create("camera")->add<Camera>();
  camera->orthographic = true;
  for (int32_t p = 0; p < 40; ++p) {
    Panel* panel = create("panel", root)->add<Panel>();
    panel->setClips(true);
    panel->setBaseClip({0, 0, 600, 600});
    // Depths 0 to 6 repeat, so several panels share each one.
    panel->setDepth(p % 7);
    for (int32_t i = 0; i < 100; ++i) {
      SceneObject* holder = create("holder", panel->object());
      // Ten places from x = -250 to 200; cards 50 to 99 lie at y = 2000, beyond the 600 of the
      // clip.
      holder->setPosition({static_cast<float>(i % 10 * 50 - 250), i < 50 ? 0.0f : 2000.0f});
      create("card", holder)->add<Card>()->setDepth(i % 4);
    }
  }
  UiRenderer renderer;
  for (auto _ : state) renderer.build(*camera);
  // Read after the last build, to stand beside the time.
  state.counters["widgets"] = static_cast<double>(renderer.widgetCount());
  Lifecycle::reset();
}
BENCHMARK(buildUi)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
