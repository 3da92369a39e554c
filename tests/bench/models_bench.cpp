#include <benchmark/benchmark.h>

#include "engine/model/seen_models.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// What a picture of a battle costs before the graphics card hears of it: figures of 40 bones with three
// meshes each, all of which have moved, and 100 pieces of a stage.
void gatherModels(benchmark::State& state) {
  Lifecycle::reset();
  const std::unique_ptr<Look> toon =
      lookOf(R"({"draw": "figure", "values": {"_Color": "#FFFFFF", "_Outline": 1}})");
  const std::unique_ptr<Look> stone = lookOf(R"({"draw": "stage", "values": {"_Color": "#FFFFFF"}})");
  Material *skin = Material::make(toon.get()), *stones = Material::make(stone.get());
  std::vector<BoxPart> parts;
  for (int i = 0; i < 40; ++i)
    parts.push_back({"bone" + std::to_string(i), {0, i * 0.04f, 0}, {0.1f, 0.1f, 0.1f}});
  Mesh *body = Mesh::make(boxes(parts)), *piece = Mesh::make(boxes({{"", {}}}));

  Camera* camera = create("camera")->add<Camera>();
  camera->object()->setPosition({0, 2, -8});
  std::vector<SceneObject*> figures;
  for (int64_t f = 0; f < state.range(0); ++f) {
    SceneObject* figure = figures.emplace_back(create("figure"));
    figure->setPosition({static_cast<float>(f % 10) - 5, 0, static_cast<float>(f / 10)});
    SceneObject* above = figure;
    for (const BoxPart& part : parts) above = create(part.bone, above);
    for (const char* mesh : {"body", "face", "hair"}) {
      auto* renderer = create(mesh, figure)->add<SkinnedRenderer>();
      renderer->mesh = body;
      renderer->materials = {skin};
    }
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
    for (SceneObject* figure : figures) figure->setRotation(Quat::euler({0, ++turn, 0}));
    models.gather(*camera);
  }
  state.counters["slots"] = static_cast<double>(models.solid().size());
  Lifecycle::reset();
  for (Mesh* mesh : {body, piece}) destroy(mesh);
  for (Material* material : {skin, stones}) destroy(material);
}
BENCHMARK(gatherModels)->Arg(6)->Arg(50)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
