// What it takes to turn a hero's text into meshes, on one core. Aim: 0.3 s, so that a cast of fifty packs in
// a few seconds.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "../../tools/pack/figures/figure_maker.h"
#include "engine/store/files.h"
#include "engine/text/text.h"

namespace {

namespace fs = std::filesystem;

void packAFigure(benchmark::State& state) {
  const fs::path unit = fs::read_symlink("/proc/self/exe").parent_path() / "../../content/unit";
  const auto text = [](const fs::path& file) {
    return pack::FigureText{file.filename(), engine::files::read(file).value_or("")};
  };
  pack::SharedShapes shared;
  for (const auto& file : fs::recursive_directory_iterator(unit))
    if (file.path().string().ends_with(".shapes.txt"))
      shared[engine::lowerCase(file.path().stem().stem().string())] = text(file.path());
  const pack::FigureText velsa = text(unit / "Velsa/Velsa.figure.txt");
  size_t triangles = 0;
  for (auto _ : state) {
    const pack::MadeFigure figure = pack::makeFigure("Velsa", velsa, shared, "");
    if (!figure.problems.empty()) state.SkipWithError(figure.problems[0].text().c_str());
    triangles = 0;
    for (const pack::NamedMesh& mesh : figure.meshes) triangles += mesh.data.slots[0].near.count / 3;
  }
  state.counters["triangles"] = static_cast<double>(triangles);
}
BENCHMARK(packAFigure)->Unit(benchmark::kMillisecond);

}  // namespace
