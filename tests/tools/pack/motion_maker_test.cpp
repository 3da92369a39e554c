/*
 * Makes motions from short texts in memory, poses a figure of bare bones with them and compares
 * where the bones land in the world with what the text asked for. make() replaces the motions and
 * problems of the call before, and at() poses the one shared figure and leaves it so. Lookups
 * after an at() therefore see that pose until the next call, and a place needed later must be kept
 * as a value.
 */
#include "../../../tools/pack/motion_maker.h"

#include <gtest/gtest.h>

#include "../../../tools/pack/skeleton.h"
#include "engine/math/space.h"
#include "engine/model/animator.h"
#include "engine/object/scenes.h"

using namespace engine;

namespace pack {
namespace {

// Only left limbs are listed, yet Prop1 hangs on the right hand and tests look up right feet and
// wings: the left bones also yield mirror images with x negated. L Wing at -.1 1 -.1 gives R Wing
// at .1 1 -.1.
const std::string kBones = R"(
bone root 0 0 0
bone Bip001 0 .69 0 on root
bone Bip001 Spine 0 .77 0 on Bip001
bone Bip001 Spine1 0 .89 0 on Bip001 Spine
bone Bip001 Neck 0 1.08 0 on Bip001 Spine1
bone Bip001 Head 0 1.13 0 on Bip001 Neck
bone Bip001 L UpperArm -.13 1.03 0 on Bip001 Spine1
bone Bip001 L Forearm -.27 .90 0 on Bip001 L UpperArm
bone Bip001 L Hand -.40 .78 .01 on Bip001 L Forearm
bone Bip001 L Thigh -.075 .68 0 on Bip001
bone Bip001 L Calf -.08 .38 .015 on Bip001 L Thigh
bone Bip001 L Foot -.08 .08 0 on Bip001 L Calf
bone Bip001 Prop1 .43 .75 .015 on Bip001 R Hand
bone L Wing -.1 1 -.1 on Bip001 Spine1
bone L Tip -.6 1 -.1 on L Wing
bone Box 0 .83 .25 on Bip001 Spine1
bone Crank .16 .90 .18 on Box
bone Handle .22 .95 .18 on Crank
)";

// A figure of bones alone, posed by the motions of a text.
class MadeMotions : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    figure = create("Figure");
    Problems none;
    Skeleton skeleton;
    for (TextLines lines(kBones, "Bones", none); lines.next();) lines.take("bone"), skeleton.read(lines);
    std::vector<SceneObject*> made;
    for (size_t i = 0; i < skeleton.bones.size(); ++i) {
      const auto& bone = skeleton.bones[i];
      // A parent must be made before its child, so this relies on the order of skeleton.bones; a
      // negative parent hangs the bone on the figure itself.
      made.push_back(create(bone.name, bone.parent < 0 ? figure : made[static_cast<size_t>(bone.parent)]));
      made.back()->setPosition(skeleton.placeInParent(i));
    }
  }
  void make(const std::string& text) {
    problems.clear();
    motions.clear();
    for (const MadeMotion& m : makeMotions(
             "skeleton Bones\n" + text, "Hero",
             [](const std::string& name) { return name == "Bones" ? kBones : std::string(); }, problems))
      motions[m.name] = Motion::open({m.name, m.bytes});
  }
  Vec3 at(const std::string& clip, float time, const std::string& bone) {
    figure->getOrAdd<Animator>()->sample(static_cast<Motion&>(*motions.at(clip)), time);
    return figure->findInTree(bone)->worldPosition();
  }
  static void expectNear(const Vec3& a, const Vec3& b, float tolerance = 5e-3f) {
    EXPECT_LT(length(a - b), tolerance)
        << a.x << ' ' << a.y << ' ' << a.z << " for " << b.x << ' ' << b.y << ' ' << b.z;
  }

  SceneObject* figure = nullptr;
  std::map<std::string, std::unique_ptr<Asset>> motions;
  Problems problems;
};

TEST_F(MadeMotions, HandsFeetAndBladesGoWhereTheTextSays) {
  make(R"(
clip Lunge 1
0 hip 0 -.1 0 turn 0 chest 0 lfoot -.12 0 .10 rfoot .12 0 -.08 rhand .25 -.1 .2 blade 0 0 1
1 hip 0 -.2 .15 turn 0 30 0 chest 10 20 0 rhand .25 .1 .25 blade 0 1 0
clip Stab 1
0 from Lunge)");
  EXPECT_TRUE(problems.empty());
  for (const float time : {0.0f, 0.37f, 0.5f, 1.0f}) {  // feet don't slide, whatever the body does
    expectNear(at("Lunge", time, "Bip001 L Foot"), {-.12f, .08f, .10f});
    expectNear(at("Lunge", time, "Bip001 R Foot"), {.12f, .08f, -.08f});
  }
  // The hand's height counts from the shoulder: 1.03 at rest, less .1 for the hip and the .1 asked
  // for, gives .83.
  expectNear(at("Lunge", 0, "Bip001 R Hand"), {.25f, .83f, .2f});  // the shoulders came down by .1
  expectNear(figure->findInTree("Bip001 Prop1")->up(), {0, 0, 1}, 0.01f);
  const Vec3 end = at("Lunge", 1, "Bip001 R Hand");
  expectNear(at("Stab", 0, "Bip001 R Hand"), end);
}

TEST_F(MadeMotions, AFootOnTheGroundRollsOverItsBallAndOverItsHeel) {
  make(
      "clip Step 1\n0 hip 0 -.2 0 lfoot -.1 0 0 ltoe 0 20 0\n1 ltoe 50 20 0\nclip Heel 1\n0 hip 0 -.2 0 ltoe "
      "-20");
  const auto touches = [this](const std::string& clip, float time, const Vec3& point) {
    at(clip, time, "root");
    return figure->findInTree("Bip001 L Foot")->toWorld() * point;
  };
  // Both are in the foot's own space; its bone stands .08 above the ground, so y -.08 is the sole.
  const Vec3 ball{0, -.08f, .09f}, heel{0, -.08f, -.04f};
  for (const float time : {0.3f, 1.0f}) expectNear(touches("Step", time, ball), touches("Step", 0, ball));
  EXPECT_NEAR(touches("Heel", 0, heel).y, 0, 1e-3f);
}

TEST_F(MadeMotions, SpinTurnsAllOfAFigureAboutItsWaist) {
  make("clip Flip 1\n0 hip 0 .1 0 spin 0\n1 even spin 180");
  const Vec3 waist = at("Flip", 0, "Bip001"), head = at("Flip", 0, "Bip001 Head"),
             foot = at("Flip", 0, "Bip001 L Foot");
  expectNear(at("Flip", 1, "Bip001"), waist);
  // Half a turn about the x axis through the waist keeps x, negates z, as the waist is at z 0, and
  // reflects the height: a head .4 above the waist ends .4 below it.
  expectNear(at("Flip", 1, "Bip001 Head"), {head.x, 2 * waist.y - head.y, -head.z});
  expectNear(at("Flip", 1, "Bip001 L Foot"), {foot.x, 2 * waist.y - foot.y, -foot.z});
}

TEST_F(MadeMotions, BothHandsHoldAPole) {
  make("clip Guard 1\n0 rhand .2 -.2 .2 blade -1 .6 .2 grip .25");
  at("Guard", 0.5f, "root");
  // In kBones, Prop1 lies .03 -.03 .005 from the right hand. With x negated this is the same spot
  // in the left fist, which must meet the point .25 along the blade.
  const Vec3 fist = figure->findInTree("Bip001 L Hand")->toWorld() * Vec3{-.03f, -.03f, .005f};
  expectNear(fist, figure->findInTree("Bip001 Prop1")->toWorld() * Vec3{0, .25f, 0}, 0.01f);
}

TEST_F(MadeMotions, AHandTurnsACrank) {
  make(
      "clip Turn 1\n0 handle 1 blade 1 0 0 rpole 1 -.6 -.5 chest 10 15 0 bone Box -8 0 5 bone Crank 0 0 0\n"
      "1 even bone Crank 360 0 0");
  EXPECT_TRUE(problems.empty());
  // A full turn ends in the pose it began with, so these times lie between the keys, where the
  // crank is under way.
  for (const float time : {0.1f, 0.4f, 0.8f})
    expectNear(at("Turn", time, "Bip001 Prop1"), at("Turn", time, "Handle"), 0.01f);
}

TEST_F(MadeMotions, AGloveGoesOnAsTheArmDoes) {
  // A blade of 0 0 0 gives no direction, so the hand must stay in line with the forearm.
  make("clip Punch 1\n0 rhand .2 0 .3 blade 0 0 0\n1 rhand .1 .3 .1 blade 0 0 0");
  for (const float time : {0.0f, 0.5f, 1.0f}) {
    at("Punch", time, "root");
    const Vec3 arm = figure->findInTree("Bip001 R Forearm")->up(),
               fist = figure->findInTree("Bip001 R Hand")->up();
    expectNear(fist, arm, 0.01f);
  }
}

TEST_F(MadeMotions, AWalkGoesOnInTheMirror) {
  make("clip Walk 1 loop\n0 lfoot -.1 0 .3 rfoot .1 0 -.3\n.25 lfoot -.1 0 0 rfoot .1 .1 0\nmirror");
  EXPECT_TRUE(problems.empty());
  for (const float time : {0.0f, 0.1f, 0.25f, 0.4f}) {
    // Only times up to .25 are keyed. Half a loop later the right foot must do what the left did,
    // with x negated: left -.1 0 .3 at 0 becomes right .1 0 .3 at .5.
    const Vec3 left = at("Walk", time, "Bip001 L Foot"), right = at("Walk", time + 0.5f, "Bip001 R Foot");
    expectNear({-left.x, left.y, left.z}, right);
  }
}

TEST_F(MadeMotions, OtherBonesAreTurnedAndStretchedByTheirNames) {
  make(
      "clip Flap 1 loop\n0 bone L Wing 0 0 90 size L Wing .5\nmirror\nclip Glide 1\n0 from Flap\n"
      "clip Hang 1\n0 bone L Wing 0 0 90 both size L Wing .5 both");
  EXPECT_TRUE(problems.empty());
  for (const char* clip : {"Flap", "Glide", "Hang"}) {
    // The tip lies .5 outward from the wing; size .5 leaves .25 and the quarter turn points it
    // down, from height 1 to .75. The right side must match whether mirrored, taken over from Flap
    // or set with "both".
    expectNear(at(clip, 0, "L Tip"), {-.1f, .75f, -.1f});
    expectNear(at(clip, 0, "R Tip"), {.1f, .75f, -.1f});
  }
  make("clip Rise 1\n0 move L Wing 0 .2 .1 both");
  expectNear(at("Rise", 0, "L Wing"), {-.1f, 1.2f, 0});
  expectNear(at("Rise", 0, "R Wing"), {.1f, 1.2f, 0});
  make("clip Flap 1\n0 bone Tail 10 bone Head 20");
  ASSERT_EQ(problems.size(), 2u);
  EXPECT_EQ(problems[0].text(), "Hero:2: the skeleton has no bone \"Tail\"");
  EXPECT_EQ(problems[1].text(), "Hero:2: \"Head\" is moved by words of its own");
}

TEST_F(MadeMotions, SayWhatIsWrongAndWhere) {
  make("0 hip 0 0 0\nclip Run .5 fast\n0 hop 1 2 3\n.7 hip 0\n.2 hip x\n0 from Walk");
  std::string all;
  for (const Problem& p : problems) all += p.text() + "\n";
  EXPECT_EQ(all,
            "Hero:2: comes before any clip\n"
            "Hero:3: unknown word \"fast\"\n"
            "Hero:4: nothing of a figure is called \"hop\"\n"
            "Hero:5: lies outside of the clip\n"
            "Hero:6: \"x\" is no number\n"
            "Hero:6: times go up\n"
            "Hero:7: there is no clip \"Walk\" above\n");
}

}  // namespace
}  // namespace pack
