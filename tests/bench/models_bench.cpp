// What the figures of a battle cost the processor in each picture, before the graphics card hears of them.

#include <benchmark/benchmark.h>

#include "engine/model/animator.h"
#include "engine/model/seen_models.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/time/time_control.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

constexpr int32_t kBones = 40;
constexpr float kFrame = 1.0f / 60;

// So many figures of 40 bones in an empty scene, ten in a row.
class Crowd {
 public:
  explicit Crowd(int64_t count) {
    Lifecycle::reset();
    for (int64_t f = 0; f < count; ++f) {
      SceneObject* figure = figures.emplace_back(create("figure"));
      figure->setPosition({static_cast<float>(f % 10) - 5, 0, static_cast<float>(f / 10)});
      SceneObject* above = figure;
      for (int i = 0; i < kBones; ++i) above = create(nameOf(i), above);
      hands.push_back(above);
    }
  }
  ~Crowd() { Lifecycle::reset(); }
  static std::string nameOf(int bone) { return "bone" + std::to_string(bone); }

  std::vector<SceneObject*> figures;
  std::vector<const SceneObject*> hands;  // the last bone of each
};

// All play a motion that turns every bone; one of ten fades over into it anew. Then rules ask
// where the hands are.
void poseFigures(benchmark::State& state) {
  Crowd crowd(state.range(0));
  Motion motion;
  motion.length = 1;
  motion.loop = true;
  for (int i = 0; i < kBones; ++i) {
    std::vector<Quat> turns;
    for (int frame = 0; frame <= 30; ++frame)
      turns.push_back(Quat::euler({static_cast<float>(frame), static_cast<float>(i), 0}));
    motion.tracks.push_back({Crowd::nameOf(i), {{0, 0.04f, 0}}, turns, {}});
  }
  Controller controller;
  controller.states = {{"Walk", &motion, ""}};
  for (size_t i = 0; i < crowd.figures.size(); ++i) {
    auto* animator = crowd.figures[i]->add<Animator>();
    animator->controller = &controller;
    animator->play("Walk");
    if (i % 10 == 0) animator->crossFade("Walk", 1e6f);
  }
  for (auto _ : state) {
    time::beginFrame(kFrame);
    Animator::stepAll();
    for (const SceneObject* hand : crowd.hands) benchmark::DoNotOptimize(hand->worldPosition());
  }
}
BENCHMARK(poseFigures)->Arg(50)->Unit(benchmark::kMicrosecond);

// Figures with three meshes each, all of which have moved, and 100 pieces of a stage.
void gatherModels(benchmark::State& state) {
  Crowd crowd(state.range(0));
  const std::unique_ptr<Look> toon =
      lookOf(R"({"draw": "figure", "values": {"_Color": "#FFFFFF", "_Outline": 1}})");
  const std::unique_ptr<Look> stone = lookOf(R"({"draw": "stage", "values": {"_Color": "#FFFFFF"}})");
  Material *skin = Material::make(toon.get()), *stones = Material::make(stone.get());
  std::vector<BoxPart> parts;
  for (int i = 0; i < kBones; ++i)
    parts.push_back({Crowd::nameOf(i), {0, static_cast<float>(i) * 0.04f, 0}, {0.1f, 0.1f, 0.1f}});
  Mesh *body = Mesh::make(boxes(parts)), *piece = Mesh::make(boxes({{"", {}}}));

  Camera* camera = create("camera")->add<Camera>();
  camera->object()->setPosition({0, 2, -8});
  for (SceneObject* figure : crowd.figures)
    for (const char* mesh : {"body", "face", "hair"}) {
      auto* renderer = create(mesh, figure)->add<SkinnedRenderer>();
      renderer->mesh = body;
      renderer->materials = {skin};
    }
  for (int i = 0; i < 100; ++i) {
    auto* renderer = create("piece")->add<MeshRenderer>();
    renderer->object()->setPosition(
        {static_cast<float>(i % 10) * 3 - 15, -1, static_cast<float>(i / 10) * 3});
    renderer->mesh = piece;
    renderer->materials = {stones};
  }

  SeenModels models;
  float turn = 0;
  for (auto _ : state) {
    for (SceneObject* figure : crowd.figures) figure->setRotation(Quat::euler({0, ++turn, 0}));
    models.gather(*camera);
  }
  state.counters["slots"] = static_cast<double>(models.solid().size());
  for (Mesh* mesh : {body, piece}) destroy(mesh);
  for (Material* material : {skin, stones}) destroy(material);
}
BENCHMARK(gatherModels)->Arg(6)->Arg(50)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
