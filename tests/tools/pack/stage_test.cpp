/*
 * Checks what makeStage builds from the short text of a stage: positions, baked light, colliders,
 * lamps and fog, and the faults it tells by line. Each test passes its text through make(), which
 * stands in for reading files, and then looks at the meshes or the tree of the result. Problems
 * are collected in a list the caller owns, so several can be told of one text.
 */
#include "../../../tools/pack/stage_maker.h"

#include <gtest/gtest.h>

using namespace engine;

namespace pack {
namespace {

MadeStage make(const char* text, Problems& problems, const char* neighbour = "") {
  // Any name other than "Pier" gets the neighbour's text, which is how "pieces Harbour" finds its
  // crate without a file.
  return makeStage(
      "Pier", "Pier", [&](const std::string& name) { return name == "Pier" ? text : neighbour; }, problems);
}

TEST(StageTexts, PutPiecesWhereTheTextSays) {
  Problems problems;
  const MadeStage made = make(R"(pieces Harbour
stage
 solid floor 0 -2 0 4 2 6
 put crate 5 0 0 90 row 3 0 0 2 size 2
 lamp 0 1 0 1.5)",
                              problems, "piece crate\n box 0 0 0 1 1 1 #ffffff\nstage\n put crate 9 9 9 0");
  EXPECT_TRUE(problems.empty());
  // Three crates of size 2 stand 2 apart at z 0, 2 and 4, so they reach from -1 to 5, and around x
  // 5 from 4 to 6. Neither the solid floor nor the crate at 9 9 9 in the neighbour's own stage
  // adds to these bounds.
  EXPECT_LT(length(made.ground.bounds.min - Vec3{4, 0, -1}), 1e-3f);
  EXPECT_LT(length(made.ground.bounds.max - Vec3{6, 2, 5}), 1e-3f);
  EXPECT_EQ(made.halos.corners.size(), 4u);

  // What is nearer to the lamp is brighter.
  const auto light = [&](float z) {
    // Light is read from the fourth channel, and the brightest corner at that depth counts.
    int32_t most = 0;
    for (const auto& corner : made.ground.corners)
      if (std::abs(corner.position.z - z) < 0.1f) most = std::max<int32_t>(most, corner.color[3]);
    return most;
  };
  EXPECT_GT(light(-1), light(5));

  const Json& floor = made.tree["children"][3];
  EXPECT_EQ(floor["tag"].string(), "Floor");
  EXPECT_EQ(floor["layer"].int32(), 14);
  // The floor starts at -2 and is 2 high, so its middle is at -1.
  EXPECT_EQ(floor["position"][1].number(), -1);
}

TEST(StageTexts, HaveLightsFromFarAwayAndFog) {
  Problems problems;
  const MadeStage made =
      make("light 42 34 #fff2dc\nlight 8 188 #ffa050\nfog #8a5a92 15 60\nstage\n box 0 0 0 1 1 1 #ffffff",
           problems);
  EXPECT_TRUE(problems.empty());
  const auto component = [&](const char* name) -> const Json& {
    // Static, because a reference to it is returned.
    static const Json kNone;
    for (const Json& child : made.tree["children"].items())
      if (child["name"].string() == name) return child["components"][0];
    return kNone;
  };
  EXPECT_EQ(component("Sun")["color"].string(), "#fff2dc");
  const auto shinesOn = [&](const char* name, double layer) {
    for (const Json& lit : component(name)["layers"].items())
      if (lit.number() == layer) return true;
    return false;
  };
  constexpr double kStage = 0, kActor = 8, kPicture = 26;  // of a screen, which brings its own light
  EXPECT_TRUE(shinesOn("Sun", kStage) && shinesOn("Sun", kActor));
  EXPECT_TRUE(shinesOn("Edge", kActor) && !shinesOn("Edge", kStage));
  EXPECT_FALSE(shinesOn("Sun", kPicture));
  EXPECT_EQ(component("Fog")["to"].number(), 60);
}

TEST(StageTexts, TellWhatIsWrong) {
  Problems problems;
  make("pieces Mine\nstage\n solid floor 0 0 0 4 2 4\n put crate 0 0 0 0\n bax 1 2\n box 0 0 0 1", problems);
  std::string all;
  for (const Problem& p : problems) all += p.text() + "\n";
  EXPECT_EQ(all,
            "Pier:1: there is no stage \"Mine\" beside it\n"
            "Pier:4: there is no piece \"crate\" above\n"
            "Pier:5: nothing of a stage is called \"bax\"\n"
            "Pier:6: box needs 6 numbers\n");
}

}  // namespace
}  // namespace pack
