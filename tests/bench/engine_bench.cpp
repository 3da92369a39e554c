// What the engine has to do quickly. Aims: an idle screen costs less than 0.5 ms a frame, and the program
// stays below 200 MB.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/running_program.h"
#include "engine/ui/grid.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/sprite.h"
#include "engine/ui/ui_renderer.h"
#include "engine/ui/ui_screen.h"

namespace engine {
namespace {

void idleScreen(benchmark::State& state) {
  Program program("WidgetGallery");
  if (UIScreen::shown().empty()) return state.SkipWithError("the screen isn't open");
  for (auto _ : state) program::frame(kFixedFrame);
  state.counters["MB"] = residentMegabytes();
}
BENCHMARK(idleScreen)->Unit(benchmark::kMillisecond);

// A hundred switches are to leave no memory behind.
void switchScenes(benchmark::State& state) {
  Program program;
  const auto switchScene = [] {
    scenes::load("WidgetGallery");
    for (int i = 0; i < 3; ++i) program::frame(kFixedFrame);
  };
  for (int i = 0; i < 100; ++i) switchScene();  // until everything has the size that it keeps
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state) switchScene();
  state.counters["bytes left"] = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
}
BENCHMARK(switchScenes)->Iterations(100)->Unit(benchmark::kMillisecond);

constexpr int32_t kMany = 10'000;

void createCopyDestroyObjects(benchmark::State& state) {
  Program program;
  for (auto _ : state) {
    SceneObject* top = create("Top");
    for (int32_t i = 0; i < kMany; ++i) create("Object", top)->add<Sprite>();
    SceneObject* copy = instantiate(top);
    destroy(top);
    destroy(copy);
    Lifecycle::freeDestroyed();
  }
}
BENCHMARK(createCopyDestroyObjects)->Unit(benchmark::kMillisecond);

Routine everyFrame() {
  for (;;) co_await nextFrame();
}

void stepRoutines(benchmark::State& state) {
  Program program;
  Component* owner = create("Owner")->add<Widget>();
  for (int32_t i = 0; i < kMany; ++i) owner->start(everyFrame());
  for (auto _ : state) program::frame(kFixedFrame);
}
BENCHMARK(stepRoutines)->Unit(benchmark::kMillisecond);

void scrollRows(benchmark::State& state) {
  Program program("WidgetGallery");
  auto* list = scenes::findOfType<ScrollView>();
  auto* grid = list->getInChildren<Grid>();
  const SceneObject* row = grid->object()->childAt(0);
  while (grid->object()->childCount() <= kMany) instantiate(row, grid->object(), true);
  grid->reposition();
  list->invalidateBounds();
  program::frame(kFixedFrame);

  // From end to end and back, with the shapes that a window would show.
  UiRenderer renderer;
  float step = 37;
  for (auto _ : state) {
    const float before = list->object()->position().y;
    list->moveBy({0, step});
    if (list->object()->position().y == before) step = -step;
    program::frame(kFixedFrame);
    renderer.build(*Camera::ofLayer(list->object()->layer()));
  }
  state.counters["widgets"] = static_cast<double>(renderer.widgetCount());
}
BENCHMARK(scrollRows)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
