/*
 * Follows figures from their text to what the game loads. The first tests read a text, build its
 * meshes in memory and measure them: volume, paint, bone weights, and the messages for faulty
 * lines. PackedFigures then packs small content folders, opens the bundles and looks at the
 * templates, including one made from a glTF file. The last two tests open the real content beside
 * the executable and check the shipped heroes and monsters against what the rules and tables ask
 * of them. These leave the bundles open until closeAll at their end.
 */
#include "../../../tools/pack/figures/figure_meshes.h"

#include <map>

#include "assets/tables/game_table.h"
#include "assets/tables/load_table.h"
#include "engine/model/animator.h"
#include "engine/model/motion.h"
#include "engine/model/renderer.h"
#include "engine/model/spring_bones.h"
#include "engine/object/scenes.h"
#include "engine/text/text.h"
#include "packing.h"

using namespace engine;

namespace pack {
namespace {

// Found under its name in small letters, while texts write "use Bones". Only the left hand is
// described, on the side of negative x; "both" adds its mirror image on the right.
const SharedShapes kShared = {{"bones", {"Bones", R"(
colour skin #ffe0cc #f2b8a0
bone Bip001 0 1 0
bone Bip001 L Hand -.4 1 0 on Bip001
part hands skin
  ball L Hand -.4 1 0 .05 .05 .05 both
)"}}};

Figure read(const std::string& text, Problems& problems) {
  return readFigure({"Hero", text}, kShared, problems);
}

// For texts that should be right: each problem fails the test, which then goes on with what there
// is. Only the first mesh is returned, an empty one if there is none.
MeshData meshOf(const std::string& text) {
  Problems problems;
  const std::vector<NamedMesh> meshes = meshesOf(read(text, problems), problems);
  for (const Problem& problem : problems) ADD_FAILURE() << problem.text();
  return meshes.empty() ? MeshData() : meshes[0].data;
}

// What the triangles of a mesh enclose. Fails where they leave a gap or look inward.
float volumeOf(const MeshData& mesh, const MeshData::Range& range) {
  using Place = std::tuple<float, float, float>;
  std::map<std::pair<Place, Place>, int32_t> edges;  // one way counts 1, the other way -1
  float volume = 0;
  for (uint32_t i = range.first; i < range.first + range.count; i += 3) {
    // The remainder leads from the third corner back to the first, which closes the triangle.
    const auto at = [&](uint32_t k) { return mesh.corners[mesh.indices[i + k % 3]].position; };
    volume += dot(at(0), cross(at(1), at(2))) / 6;
    for (uint32_t k = 0; k < 3; ++k) {
      const Vec3 a = at(k), b = at(k + 1);
      const Place from{a.x, a.y, a.z}, to{b.x, b.y, b.z};
      edges[{std::min(from, to), std::max(from, to)}] += from < to ? 1 : from > to ? -1 : 0;
    }
  }
  EXPECT_TRUE(std::all_of(edges.begin(), edges.end(), [](const auto& edge) { return edge.second == 0; }));
  return volume * 1e6f;  // cubic centimetres
}

TEST(FigureMesh, ShapesHaveTheirVolumeAndNoGaps) {
  // The volumes come from geometry, with boxes and balls given by half their size. A ball of .1
  // has 4/3 * pi * .001 cubic metres, which is 4189 here. A box of .1 .05 .05 measures .2 * .1 *
  // .1, so 2000, however it is turned. Cutting away the half from x = 0 on leaves 4000 of the 8000
  // of a cube.
  const struct {
    const char* shapes;
    float volume;  // cubic centimetres
  } cases[] = {
      {"ball 0 1 0 .1 .1 .1", 4189},
      {"ball 0 1 0 .1 .05 .05\n ball .5 1 0 .05 .05 .05", 1047 + 524},
      {"box 0 1 0 .1 .05 .05 .002 turn 0 30 0", 2000},
      {"cone 0 0 0 .05 0 .2 0 .05", 1571 + 524},
      {"tube 0 0 0 .05 0 .1 0 .05 0 .2 0 .05 flat .5", 785 + 262},
      {"lathe 0 0 0 .1 .2 .1 .1 sharp", 3142},
      {"lathe 0 0 0 .1 .2 .1 .1 sharp squash 1 .5", 1571},
      {"plate 0 1 0 .02 -.1 -.1 .1 -.1 .1 .1 -.1 .1 sharp", 1600},
      {"bell 0 0 0 .1 .2 .1 0 sharp round .01", 2513 + 197},
      {"box 0 1 0 .1 .1 .1 .002\n cut box .1 1 0 .1 .2 .2 k 0", 4000},
      {"box 0 1 0 .1 .1 .1 .002\n keep box .1 1 0 .05 .2 .2 k 0", 2000},
      {"lathe 0 0 0 .1 .3 .1 .1 sharp folds 6 .02 .03", 6500},
      {"ball 0 1 0 .03 .2 .2 turn 0 40 14", 5027},  // flat ones are the hard ones
      {"lathe 0 0 0 .2 .3 .2 .1 sharp squash 1 .2", 5027},
      {"lathe 0 0 0 .1 .3 .1 .1 sharp squash 1 .3 folds 7 .02", 1920},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.shapes);
    const MeshData mesh = meshOf("part thing #ffffff cell .006\n " + std::string(test.shapes));
    ASSERT_EQ(mesh.slots.size(), 1u);
    // The mesh for near views may be off by 7 percent, the coarser one for battles by 25, and that
    // one must really have fewer triangles.
    EXPECT_NEAR(volumeOf(mesh, mesh.slots[0].near), test.volume, test.volume * 0.07f);
    EXPECT_NEAR(volumeOf(mesh, mesh.slots[0].battle), test.volume, test.volume * 0.25f);
    EXPECT_LT(mesh.slots[0].battle.count, mesh.slots[0].near.count);
    EXPECT_TRUE(mesh.bones.empty());
  }
}

TEST(FigureMesh, PaintEndsAtTheEdgeOfItsShape) {
  const MeshData mesh = meshOf(R"(
colour red #ff0000 #ff0000 dye 2
part thing #ffffff
  ball 0 0 0 .1 .1 .1
  paint red box 0 0 0 .2 .013 .2)");
  // Painting may only colour: the ball, 4189 when whole, has to stay closed and keep its size.
  EXPECT_GT(volumeOf(mesh, mesh.slots[0].near), 3900);
  size_t red = 0;
  for (const MeshData::Corner& corner : mesh.corners) {
    // Red is the only colour here without green. Such corners have to carry the number of the dye,
    // 2, and all others 0.
    const bool isRed = corner.color[1] == 0;
    red += isRed;
    EXPECT_EQ(corner.marks[1], isRed ? 2 : 0);
    const float height = std::abs(corner.position.y);
    // The paint reaches .013 up and down, and corners may miss that edge by a tenth of a
    // millimetre. So corners have to lie on the edge itself, or the colour would run out over a
    // whole cell.
    EXPECT_TRUE(isRed ? height < 0.0131f : height > 0.0129f) << height;
  }
  // Without this the loop would also pass if nothing had been painted.
  EXPECT_GT(red, 20u);
}

TEST(FigureMesh, BonesMoveWhatLiesAroundThem) {
  const MeshData mesh = meshOf(R"(
use Bones
part body #ffffff
  cone Bip001 0 1 0 .05 0 1.5 0 .05
  cone L Hand -.1 1.2 0 .05 -.4 1.2 0 .05 both k .05
part tail #ffffff
  tube Bip001 0 .9 0 .03 0 .7 0 .03 0 .5 0 .02 swing 2)");
  std::vector<std::string> names;
  for (const MeshData::Bone& bone : mesh.bones) names.push_back(bone.name);
  // The right hand comes from "both", and "swing 2" gives the tail two bones of its own, named
  // after the part.
  EXPECT_EQ(names,
            (std::vector<std::string>{"Bip001", "Bip001 L Hand", "Bip001 R Hand", "tail_1", "tail_2"}));
  for (const MeshData::Corner& corner : mesh.corners) {
    int32_t sum = 0;
    size_t strongest = 0;
    for (size_t i = 0; i < 4; ++i) {
      sum += corner.weights[i];
      if (corner.weights[i] > corner.weights[strongest]) strongest = i;
    }
    // Weights are bytes that have to make up exactly one whole, 255, even after rounding.
    EXPECT_EQ(sum, 255);
    const Vec3& place = corner.position;
    // Only places that clearly belong to one bone are checked. Near the joints the bones share a
    // corner, and the empty name leaves those out.
    const std::string_view expected = place.x < -0.15f  ? "Bip001 L Hand"
                                      : place.x > 0.15f ? "Bip001 R Hand"
                                      : place.y > 1.3f  ? "Bip001"
                                      : place.y < 0.53f ? "tail_2"
                                                        : "";
    if (!expected.empty()) {
      EXPECT_EQ(names[corner.bones[strongest]], expected);
    }
  }
}

TEST(FigureText, OwnPartsAndColoursReplaceSharedOnes) {
  Problems problems;
  const Figure figure = read(R"(
use Bones
colour skin #102030
part hands skin mesh gloves off
  box L Hand -.4 1 0 .1 .1 .1 both
part more #ffffff
  over hands .02)",
                             problems);
  EXPECT_TRUE(problems.empty());
  // The own hands take the place of the shared ones and aren't added to them: two parts, hands
  // still first. The part also gets the own skin colour, whose blue is 0x30.
  ASSERT_EQ(figure.parts.size(), 2u);
  EXPECT_EQ(figure.parts[0].mesh, "gloves");
  EXPECT_TRUE(figure.parts[0].isOff);
  EXPECT_EQ(figure.parts[0].field->shapes[1].kind, Shape::Kind::Box);
  EXPECT_NEAR(figure.parts[0].tint.top.b, 0x30 / 255.0f, 1e-5f);
}

TEST(FigureText, WhatIsWrongIsToldWithItsLine) {
  // Each text has one fault. The message begins with the name of the figure and the line, counted
  // from 1.
  const std::pair<const char*, const char*> cases[] = {
      {"use Legs", "Hero:1: there is no \"Legs.shapes.txt\""},
      {"part a blue", "Hero:1: there is no colour \"blue\""},
      {"colour blue #12", "Hero:1: \"#12\" is no colour such as #4468DC"},
      {"ball 0 0 0 1 1 1", "Hero:1: shapes belong behind a part"},
      {"part a #ffffff\n sphere 0 0 0 1", "Hero:2: there is no \"sphere\""},
      {"part a #ffffff\n ball 0 0 0 1 1", "Hero:2: a ball has other numbers"},
      {"part a #ffffff\n ball 0 0 0 1 1 1 wide", "Hero:2: a shape knows no \"wide\""},
      {"part a #ffffff\n over b .1", "Hero:2: there is no part \"b\" before this one"},
      {"part a #ffffff\n plate 0 0 0 .1 path M0 0 H5",
       "Hero:2: a path has M, L, C, Q and Z, all in capitals, "
       "with places behind them"},
      {"use Bones\npart a #ffffff\n ball L Foot 0 0 0 1 1 1", "Hero:3: there is no bone \"L Foot\""},
      {"colour red #ff0000\nvariant red #0000ff", "Hero:2: no colour \"red\" can be dyed"},
      {"part a #ffffff\npart a #ffffff", "Hero:2: there are two parts \"a\""},
      {"part a #ffffff\n ball 0 0 0 99 99 99",
       "Hero:1: the part \"a\" is empty, thinner than its cells or too "
       "large for them"},
  };
  for (const auto& [text, told] : cases) {
    Problems problems;
    const Figure figure = read(text, problems);
    // Some faults only show when the mesh is built, such as the huge ball in the last row. That is
    // reported at the line of its part. Just the first problem is compared, since one fault may
    // lead to others.
    if (problems.empty()) meshesOf(figure, problems);
    ASSERT_FALSE(problems.empty()) << text;
    EXPECT_EQ(problems[0].text(), told);
  }
}

// Provides the two looks that figures and glows are drawn with, including the values which the
// tests read back.
class PackedFigures : public Packing {
 protected:
  PackedFigures() {
    write("builtin/Figure.look.json",
          R"({"draw": "figure", "values": {"_MainTex": null, "_PartsColorMask": null,
          "_PartsColorR": "#FFFFFF", "_PartsOwnR": "#FFFFFF", "_PartsBaseR": "#FFFFFF"}})");
    write("builtin/Glow.look.json", R"({"draw": "glow"})");
  }
  // Fails on any problem in packing. The built-in bundle is opened first because it holds the
  // looks for the unit's materials.
  const SceneObject* packed(const std::string& name) {
    EXPECT_EQ(problems(), "");
    assets::open("builtin", bundle("builtin"));
    assets::open("unit", bundle("unit"));
    return assets::loadTemplate("unit", name);
  }
};

TEST_F(PackedFigures, BecomeTemplatesWithBonesRenderersAndSprings) {
  write("unit/DyeMask.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>)");
  write("unit/Hero.face.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="2"/>)");
  // The bump on the head becomes the collider that keeps swinging parts off it.
  write("unit/Bones.shapes.txt", "bone root 0 0 0\nbone Head 0 1 0 on root\nbump Head 0 1 0 0 1.1 0 .1");
  write("unit/Hero.figure.txt", R"(
scale 1.5
colour red #ff0000 #800000 dye 1
use Bones
glow Head 0 1 0 .3 #ffcc88
part face #ffffff face mesh face
  ball Head 0 1.3 0 .1 .1 .1
part tail red
  tube Head 0 1 0 .03 0 .5 0 .03 swing 2)");
  const SceneObject* root = packed("Hero");
  ASSERT_TRUE(root);
  // The scale goes to the bone called "root", which is not the template's own top object.
  EXPECT_EQ(root->findInTree("root")->scale(), Vec3(1.5f, 1.5f, 1.5f));
  const SceneObject* tail = root->findInTree("tail_2");
  ASSERT_TRUE(tail);
  EXPECT_EQ(tail->parent()->name, "tail_1");
  const auto* springs = root->get<SpringBones>();
  // One spring for each of the tail's two bones, in the order of the chain.
  ASSERT_TRUE(springs);
  EXPECT_EQ(springs->bones.size(), 2u);
  EXPECT_EQ(springs->bones[1].bone, tail);
  EXPECT_TRUE(springs->colliders.at(0));
  const auto* face = root->findInTree("face")->get<SkinnedRenderer>();
  ASSERT_TRUE(face && face->mesh && face->materials.at(0));
  EXPECT_TRUE(face->materials[0]->texture("_MainTex"));
  const auto* body = root->findInTree("body")->get<SkinnedRenderer>();
  EXPECT_TRUE(body->materials.at(0)->texture("_MainTex"));  // for what replaces all materials at once
  EXPECT_EQ(body->materials.at(0)->color("_PartsBaseR"), (Color{1, 0, 0, 1}));
  // The glow is a single flat square.
  EXPECT_EQ(root->findInTree("glow")->get<SkinnedRenderer>()->mesh->data().corners.size(), 4u);
}

TEST_F(PackedFigures, HangOnOthersAndComeInSeveralColours) {
  write("unit/DyeMask.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>)");
  write("unit/Wig.figure.txt", R"(
piece HAIR on Socket_head
colour red #ff0000 #800000 dye 1
variant red #0000ff
bone Head 0 1 0
part wig red
  ball Head 0 1.3 0 .1 .1 .1)");
  const SceneObject* root = packed("Wig");
  ASSERT_TRUE(root);
  // The class is looked up by name and its field read through the class description, so this test
  // needs no header for it. The cast is right only as long as kBoneName is a std::string.
  const Component* piece = root->get(*ClassInfo::find("AttachObject"));
  ASSERT_TRUE(piece);
  EXPECT_EQ(*static_cast<const std::string*>(piece->classInfo().field("kBoneName")->in(*piece)),
            "Socket_head");
  // The text puts the head at 0 1 0, but a piece hangs on a socket that is already there, so that
  // height must not be added a second time.
  EXPECT_EQ(root->findInTree("Head")->position(), Vec3()) << "it is put where the head is";
  // The first variant gets the number 2, as the figure's own colours come first. It changes only
  // the dye: the base stays red, the colour that the mesh was made with.
  const auto* blue = assets::load<Material>("unit", "Wig_2");
  ASSERT_TRUE(blue);
  EXPECT_EQ(blue->color("_PartsOwnR"), (Color{0, 0, 1}));
  EXPECT_EQ(blue->color("_PartsBaseR"), (Color{1, 0, 0}));
}

// One triangle on two bones, which lie to the left in the file and so to the right here.
TEST_F(PackedFigures, TakeInFilesOfArtists) {
  std::string data;
  // Appends the raw bytes. The offsets in the accessors below are the running sums: 36 for places,
  // 72 after the normals, 120 after the weights, 132 after the bones, 260 after the matrices and
  // 268 after the moments. Changing the order or length of one block shifts all that follow.
  const auto put = [&data]<class T>(const std::vector<T>& values) {
    data.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T));
  };
  put(std::vector<float>{-1, 0, 0, -1, 1, 0, -2, 0, 0});            // places
  put(std::vector<float>{0, 0, 1, 0, 0, 1, 0, 0, 1});               // normals
  put(std::vector<float>{1, 0, 0, 0, 1, 0, 0, 0, .5f, .5f, 0, 0});  // weights
  put(std::vector<uint8_t>{0, 1, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0});    // bones
  // The matrices stand column by column, so the shift is in the last four numbers. The two differ
  // on purpose: that shows whether each stays with its bone when the bones are put in another
  // order.
  for (const float x : {1.0f, 0.0f}) put(std::vector<float>{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, 0, 0, 1});
  put(std::vector<float>{0, 1, 0, 0, 0, -3, 0, 0});  // two moments, two places
  const std::string file = R"({"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0, 2]}],
    "nodes": [{"name": "Mast", "translation": [-1, 0, 0], "children": [1]}, {"name": "Top"},
              {"name": "Cloth", "mesh": 0, "skin": 0}],
    "skins": [{"joints": [1, 0], "inverseBindMatrices": 4}],
    "materials": [{"name": "metal", "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]}}],
    "meshes": [{"primitives": [{"material": 0,
      "attributes": {"POSITION": 0, "NORMAL": 1, "WEIGHTS_0": 2, "JOINTS_0": 3}}]}],
    "animations": [{"name": "Sway", "samplers": [{"input": 5, "output": 6}],
      "channels": [{"sampler": 0, "target": {"node": 1, "path": "translation"}}]}],
    "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
      {"bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC3"},
      {"bufferView": 0, "byteOffset": 72, "componentType": 5126, "count": 3, "type": "VEC4"},
      {"bufferView": 0, "byteOffset": 120, "componentType": 5121, "count": 3, "type": "VEC4"},
      {"bufferView": 0, "byteOffset": 132, "componentType": 5126, "count": 2, "type": "MAT4"},
      {"bufferView": 0, "byteOffset": 260, "componentType": 5126, "count": 2, "type": "SCALAR"},
      {"bufferView": 0, "byteOffset": 268, "componentType": 5126, "count": 2, "type": "VEC3"}],
    "bufferViews": [{"buffer": 0, "byteLength": {0}}],
    "buffers": [{"byteLength": {0}, "uri": "data:application/octet-stream;base64,{1}"}]})";
  // Both placeholders are filled in here, as the length and the data are only known now.
  write("unit/Sail.gltf",
        replaceAll(replaceAll(file, "{0}", std::to_string(data.size())), "{1}", base64Encode(data)));
  const SceneObject* root = packed("Sail");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->findInTree("Mast")->position(), Vec3(1, 0, 0));
  const auto* renderer = root->findInTree("Cloth")->get<SkinnedRenderer>();
  ASSERT_TRUE(renderer && renderer->mesh);
  const MeshData& mesh = renderer->mesh->data();
  ASSERT_EQ(mesh.bones.size(), 2u);
  EXPECT_EQ(mesh.bones[0].name, "Mast");  // parents first
  // Top was first among the joints and had the shift of 1, which the change of sides turns into
  // -1.
  EXPECT_EQ(mesh.bones[1].fromRest.shift, Vec3(-1, 0, 0));
  const auto at = [&mesh](size_t i) { return mesh.corners[mesh.indices[i]]; };
  const Vec3 place = at(0).position;
  // Mirroring a triangle also reverses the way its corners run. They have to be put in another
  // order, or the face would point away from its normals.
  EXPECT_GT(cross(at(1).position - place, at(2).position - place).z, 0);  // as its normals
  // Taken from the material, which is called "metal".
  EXPECT_EQ(at(0).marks[0], MeshData::Metal);
  EXPECT_EQ(at(0).color, (std::array<uint8_t, 4>{255, 0, 0, 255}));
  for (const MeshData::Corner& corner : mesh.corners) {
    EXPECT_GE(corner.position.x, 1);
    // The third corner has two halves of 127.5, which still have to add up to 255 once rounded.
    EXPECT_EQ(corner.weights[0] + corner.weights[1], 255);
  }
  const auto* sway = assets::load<Motion>("unit", "Sway");
  ASSERT_TRUE(sway);
  BonePlace top;
  sway->placeAt(sway->tracks.at(0), 0.5f, top);
  // The track goes from 0 to -3 within one second. Halfway that is -1.5, and 1.5 after the change
  // of sides.
  EXPECT_NEAR(top.position.x, 1.5f, 0.01f);

  write("unit/Sail.gltf", "{}");
  EXPECT_NE(problems().find("content/unit/Sail.gltf: can't be read"), std::string::npos);
}

// What the game's rules ask the real heroes for, by name.
TEST(Cast, HasTheBonesAndMeshesThatRulesLookUp) {
  const std::filesystem::path content =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  ASSERT_TRUE(assets::openBuiltIn(content / "builtin"));
  assets::open("unit", Bundle::open(content / "unit"));
  std::vector<std::string> names = {"root",           "Bip001",         "Bip001 Head",   "Bip001 Pelvis",
                                    "Bip001 Spine",   "Bip001 Prop1",   "Socket_head",   "HitPos",
                                    "hpbar",          "emotion_shy",    "face",          "sub_weapon_L_1",
                                    "sub_weapon_L_2", "sub_weapon_R_1", "sub_weapon_R_2"};
  for (const std::string side : {"Bip001 L ", "Bip001 R "}) {
    for (const char* bone : {"Thigh", "Calf", "Foot", "UpperArm", "Forearm", "Hand"})
      names.push_back(side + bone);
    // Every finger has two bones, such as "Finger0" and "Finger01".
    for (const char* finger : {"0", "1", "2", "3", "4"})
      for (const char* joint : {"", "1"}) names.push_back(side + "Finger" + finger + joint);
  }
  for (const char* hero : {"Velsa", "Mirenne", "Dorvane", "Brivet"}) {
    const SceneObject* root = assets::loadTemplate("unit", hero);
    ASSERT_TRUE(root) << hero;
    for (const std::string& name : names) EXPECT_TRUE(root->findInTree(name)) << hero << ": " << name;
    // Has to hang directly below the top object, whereas the names above may be anywhere in the
    // tree.
    EXPECT_TRUE(root->child("AddedUnitWeaponPos")) << hero;
    EXPECT_FALSE(root->child("emotion_shy")->activeSelf());
    for (const SceneObject* part : root->children())
      if (const auto* renderer = part->get<SkinnedRenderer>()) {
        const MeshData::Slot& slot = renderer->mesh->slots().at(0);
        // Three indices make a triangle. The limit holds for each part of a hero, while the
        // monsters below have one for all their parts together.
        EXPECT_LT(slot.battle.count / 3, 4000u) << hero << ": " << part->name;
      }
  }
  for (const char* monster : {"Shade", "LanternThief", "Shutter", "DraughtDoor", "WindowMoth", "BlindKeeper",
                              "BellWarden", "CurfewBell", "WalkingPier", "Searchlight"}) {
    const SceneObject* root = assets::loadTemplate("unit", monster);
    ASSERT_TRUE(root) << monster;
    for (const char* name : {"root", "Bip001", "HitPos", "hpbar"})
      EXPECT_TRUE(root->findInTree(name)) << monster << ": " << name;
    uint32_t triangles = 0;
    for (const SceneObject* part : root->children())
      if (const auto* renderer = part->get<SkinnedRenderer>())
        triangles += renderer->mesh->slots().at(0).battle.count / 3;
    EXPECT_LT(triangles, 8000u) << monster;
  }
  assets::closeAll();
}

// While it bears the weight, the ball of the foot goes back as fast as its hero goes forward.
TEST(Cast, RunsWithoutSliding) {
  const std::filesystem::path content =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  ASSERT_TRUE(assets::openBuiltIn(content / "builtin"));
  for (const char* bundle : {"unit", "system"}) assets::open(bundle, Bundle::open(content / bundle));
  const auto table = LoadTable<GameTable>("System/Table/Game.asset");
  ASSERT_TRUE(table);
  for (const auto& row : table->Characters) {
    // The part of the path before the slash is the hero's template, and with "_G" behind it the
    // controller.
    const std::string hero = row.Model.substr(0, row.Model.find('/'));
    SceneObject* figure = instantiate(assets::loadTemplate("unit", hero));
    auto* animator = figure->getOrAdd<Animator>();
    const auto* moves = assets::load<Controller>("unit", hero + "_G");
    const Motion& run = *moves->state("Run")->motion;
    const SceneObject* foot = figure->findInTree("Bip001 R Foot");
    constexpr float kStep = 1 / 120.0f;
    // Below this height the ball of the foot counts as standing. It grows with the figure, as the
    // foot does.
    const float ground = 0.035f * figure->scale().y;
    std::vector<float> speeds;
    std::optional<Vec3> before;
    for (float at = 0; at < run.length; at += kStep) {
      animator->sample(run, at);
      const Vec3 ball = foot->toWorld() * Vec3{0, -0.08f, 0.10f};
      // Forward is +z, so a foot that goes back gives a positive speed: .025 in one step of 1/120
      // s are 3 units a second. Both ends of the step have to be on the ground, which leaves out
      // the swing through the air.
      if (before && ball.y < ground && before->y < ground) speeds.push_back((before->z - ball.z) / kStep);
      before = ball;
    }
    ASSERT_GT(speeds.size(), 6u) << hero;
    // The median is used, so the few steps in which the foot touches down or lifts off don't count
    // for much. nth_element sorts only as far as that needs.
    std::ranges::nth_element(speeds, speeds.begin() + std::ssize(speeds) / 2);
    EXPECT_NEAR(speeds[speeds.size() / 2], row.MoveSpeed, row.MoveSpeed * 0.05f) << hero;
    // Each figure goes before the next is made, and all of them before closeAll takes away the
    // bundles they came from.
    destroy(figure);
  }
  assets::closeAll();
}

}  // namespace
}  // namespace pack
