/*
 * Turns the distance fields of a figure's parts into meshes with two lists of triangles, a near
 * one and a coarser one for battles. A part becomes a dense surface, is thinned, has its corners
 * pulled back onto the field and is painted; Mesher then gives the corners colour, marks and bone
 * weights and appends them to its mesh. meshesOf uses a new Mesher for a mesh and calls finish
 * last, since finish moves the gathered lists out.
 */
#include "figure_meshes.h"

#include "mesh_forms.h"
#include "paint.h"
#include "weights.h"

using namespace engine;

namespace pack {

namespace {

using Corner = MeshData::Corner;

constexpr float kBattleRoughness = 3;  // how much rougher the form for battles is
constexpr float kFaceWidth = 0.36f;    // what one drawn expression covers, around the place between the eyes
constexpr Vec3 kFaceMiddle{0, 1.3f, 0};

uint8_t byte(float share) { return static_cast<uint8_t>(clamp01(share) * 255 + 0.5f); }

std::array<uint8_t, 4> bytes(const Color& color) {
  return {byte(color.r), byte(color.g), byte(color.b), 255};
}

// --- One part

// The surface with few triangles, whose corners lie on the shapes exactly.
Surface simpleSurface(const Figure::Part& part) {
  Surface dense = surfaceOf(*part.field, part.cell);
  if (dense.triangles.empty()) return dense;
  // The thinned triangles still count in the dense list. Below, known maps those numbers to new
  // ones, so places that no triangle uses any more are dropped; ~0u marks a place not yet copied.
  const std::vector<uint32_t> triangles =
      simplified(dense.triangles, &dense.places[0], dense.places.size(), sizeof(Vec3), part.exact);
  Surface simple;
  std::vector<uint32_t> known(dense.places.size(), ~0u);
  const Field::Part whole(*part.field);
  for (const uint32_t corner : triangles) {
    if (known[corner] == ~0u) {
      known[corner] = static_cast<uint32_t>(simple.places.size());
      Vec3 place = dense.places[corner];
      const Field::Part field = whole.near(place, part.cell * 2);
      // Two steps down the slope bring the place to distance 0. With distance 0.01 and a slope of
      // length 2, square is 4 and the step is 0.005 long, which at that slope takes off the whole
      // 0.01.
      for (int32_t i = 0; i < 2; ++i) {
        const Vec3 slope = field.slope(place, part.cell * 0.25f);
        const float square = dot(slope, slope);
        // Where the field is almost flat the slope gives no direction, and dividing by its square
        // would throw the corner far away.
        if (square < 0.05f) continue;
        const Vec3 step = slope * (field.distance(place) / square);
        // No step is longer than half a cell, so two of them stay within one cell of the start,
        // inside the 2 cells given to near(). The 1e-9 keeps a step of length 0 from dividing by
        // zero.
        place -= step * std::min(1.0f, part.cell * 0.5f / std::max(length(step), 1e-9f));
      }
      simple.places.push_back(place);
    }
    simple.triangles.push_back(known[corner]);
  }
  return simple;
}

// Where a corner lies on the drawing. What looks backward leads to the drawing's empty edge.
std::array<uint16_t, 2> onFace(const Vec3& place, const Vec3& normal) {
  // The drawing reaches 0.18 to each side of the middle, and both axes run against the figure's.
  // At y = 1.39 the value is -0.25, which whole() turns into about 16384, a quarter of the way
  // down.
  Vec2 at{(kFaceMiddle.x - place.x) / kFaceWidth, (kFaceMiddle.y - place.y) / kFaceWidth};
  // Pushes the point straight outward until its larger part is 0.5: (0.1, 0.2) becomes (0.25,
  // 0.5). The exact middle has no direction, so it goes to a corner.
  if (normal.z < 0.05f)
    if (const float most = std::max(std::abs(at.x), std::abs(at.y)); most < 0.5f)
      at = most > 0 ? at * (0.5f / most) : Vec2{0.5f, 0.5f};
  const auto whole = [](float v) { return static_cast<uint16_t>(clamp01(v + 0.5f) * 65535 + 0.5f); };
  return {whole(at.x), whole(at.y)};
}

// --- One mesh

class Mesher {
 public:
  explicit Mesher(const Skeleton& skeleton) : skeleton_(skeleton), numbers_(skeleton.bones.size(), -1) {}

  bool add(const Figure::Part& part) {
    PaintedSurface surface(simpleSurface(part));
    for (size_t i = 0; i < part.paints.size(); ++i)
      surface.paint(part.paints[i].shape, static_cast<int32_t>(i));
    Bounds box;
    for (const Vec3& place : surface.places()) box.add(place);

    const Field::Part whole(*part.field);
    // A place where two colours meet gets one corner for each of them, so the border stays sharp
    // instead of blending across a triangle.
    std::map<std::pair<uint32_t, int32_t>, uint32_t> known;  // place and colour
    const size_t firstCorner = corners_.size();
    std::vector<uint32_t> triangles;
    for (size_t i = 0; i < surface.triangles().size(); ++i) {
      const uint32_t place = surface.triangles()[i];
      const int32_t color = surface.colorOf(i / 3);
      const auto [corner, isNew] =
          known.try_emplace({place, color}, static_cast<uint32_t>(corners_.size() - firstCorner));
      if (isNew) addCorner(part, whole, surface.places()[place], color, box);
      triangles.push_back(corner->second);
    }
    // Corners are added only while walking triangles, so an empty part has left nothing behind in
    // the mesh.
    if (triangles.empty()) return false;
    addTriangles(triangles, firstCorner, part.exact * kBattleRoughness);
    return true;
  }

  // Four corners in its middle; the program that draws halos moves them apart.
  void add(const Figure::Halo& halo) {
    const auto first = static_cast<uint32_t>(corners_.size());
    for (const auto& [x, y] : {std::pair(0, 0), {65535, 0}, {0, 65535}, {65535, 65535}}) {
      Corner corner{halo.place, {}, bytes(halo.color)};
      // The radius is kept in hundredths: 0.5 becomes 50, and 2.55 is the most that fits.
      corner.marks = {MeshData::Glow, 0, static_cast<uint8_t>(clamp(halo.radius * 100, 1, 255))};
      corner.uv = {static_cast<uint16_t>(x), static_cast<uint16_t>(y)};
      // A halo without a bone has weights of 0, so give() enters no bone for it.
      give(corner, {{halo.bone, -1, -1, -1}, {static_cast<uint8_t>(halo.bone < 0 ? 0 : 255)}});
      corners_.push_back(corner);
    }
    for (const uint32_t i : {0u, 2u, 1u, 1u, 2u, 3u}) {
      near_.push_back(first + i);
      battle_.push_back(first + i);
    }
  }

  MeshData finish(const std::string& material) {
    MeshData data;
    data.corners = std::move(corners_);
    addSlot(data, material, std::move(near_), std::move(battle_));
    finishCorners(data);
    sortBones(data);
    return data;
  }
  size_t boneCount() const { return bones_.size(); }

 private:
  void addCorner(const Figure::Part& part, const Field::Part& whole, const Vec3& place, int32_t color,
                 const Bounds& box) {
    // The normal comes from the field and not from the triangles, so thinning them doesn't make
    // the shading coarser.
    const Vec3 normal = normalized(whole.near(place, part.cell).slope(place, part.cell * 0.35f));
    const Figure::Tint& tint = color < 0 ? part.tint : part.paints[static_cast<size_t>(color)].tint;
    const float height = clamp01((place.y - box.min.y) / std::max(box.size().y, 1e-5f));
    Corner corner{place, normalBytes(normal), bytes(lerp(tint.foot, tint.top, height))};
    // The third mark is the line in hundredths; byte() multiplies by 255 again, so a line of 1
    // gives 100.
    corner.marks = {part.marks, static_cast<uint8_t>(tint.dye), byte(part.line * 100 / 255)};
    if (part.marks & MeshData::Face) corner.uv = onFace(place, normal);
    give(corner, weightsAt(place, *part.field, skeleton_));
    corners_.push_back(corner);
  }

  // Bones are numbered in the order in which corners first need them. Shares of 0 are skipped, so
  // a bone that moves nothing doesn't count towards the limit of 128.
  void give(Corner& corner, const Weights& weights) {
    corner.weights = weights.shares;
    for (size_t i = 0; i < 4; ++i) {
      if (weights.shares[i] == 0) continue;
      int32_t& number = numbers_[static_cast<size_t>(weights.bones[i])];
      if (number < 0) {
        number = static_cast<int32_t>(bones_.size());
        bones_.push_back(weights.bones[i]);
      }
      corner.bones[i] = static_cast<uint8_t>(number);
    }
  }

  // The triangles count their corners from the part's first one, which is what simplified() is
  // given as its start; firstCorner is added when they join the mesh's lists.
  void addTriangles(const std::vector<uint32_t>& triangles, size_t firstCorner, float battleError) {
    const auto add = [firstCorner](const std::vector<uint32_t>& from, std::vector<uint32_t>& to) {
      for (const uint32_t corner : from) to.push_back(corner + static_cast<uint32_t>(firstCorner));
    };
    add(triangles, near_);
    add(simplified(triangles, &corners_[firstCorner].position, corners_.size() - firstCorner, sizeof(Corner),
                   battleError),
        battle_);
  }

  // Parents first, as the skeleton has them.
  void sortBones(MeshData& data) const {
    std::vector<int32_t> sorted = bones_;
    std::sort(sorted.begin(), sorted.end());
    // Maps numbers by first use to sorted ones. If bones_ is {7, 2}, sorted is {2, 7} and
    // newNumber is {1, 0}, so a corner on number 0 moves to 1.
    std::vector<uint8_t> newNumber(bones_.size());
    for (size_t i = 0; i < sorted.size(); ++i) {
      const Skeleton::Bone& bone = skeleton_.bones[static_cast<size_t>(sorted[i])];
      // Bones at rest are only shifted, not turned, so taking off the bone's place leads into its
      // space.
      data.bones.push_back({bone.name, Affine::of(-bone.place, {}, {1, 1, 1})});
      newNumber[static_cast<size_t>(numbers_[static_cast<size_t>(sorted[i])])] = static_cast<uint8_t>(i);
    }
    for (Corner& corner : data.corners)
      for (size_t i = 0; i < 4; ++i)
        if (corner.weights[i]) corner.bones[i] = newNumber[corner.bones[i]];
  }

  const Skeleton& skeleton_;
  std::vector<Corner> corners_;
  std::vector<uint32_t> near_, battle_;
  std::vector<int32_t> bones_;    // of this mesh, as numbers in the skeleton
  std::vector<int32_t> numbers_;  // of the skeleton's bones in this mesh; -1 for none
};

}  // namespace

std::vector<NamedMesh> meshesOf(const Figure& figure, Problems& problems) {
  std::vector<NamedMesh> meshes;
  const auto finish = [&](const std::string& name, Mesher& mesher, const Figure::Part& part) {
    // A mesh over the limit is reported and left out, so the bone numbers of the meshes that are
    // kept fit their bytes.
    if (mesher.boneCount() > 128)
      problems.push_back(
          {part.textFile, part.textLine, fillIn("the mesh \"{0}\" has more than 128 bones", name)});
    else
      meshes.push_back({name, mesher.finish(name), part.isOff});
  };
  for (const Figure::Part& first : figure.parts) {
    // The first part with a mesh name gathers the others of that name and decides whether the mesh
    // starts hidden. Parts whose mesh is already made are passed over.
    const auto isSame = [&first](const auto& mesh) { return mesh.name == first.mesh; };
    if (std::any_of(meshes.begin(), meshes.end(), isSame)) continue;
    Mesher mesher(figure.skeleton);
    for (const Figure::Part& part : figure.parts)
      if (part.mesh == first.mesh && !mesher.add(part))
        problems.push_back(
            {part.textFile, part.textLine,
             fillIn("the part \"{0}\" is empty, thinner than its cells or too large for them", part.name)});
    finish(first.mesh, mesher, first);
  }
  if (!figure.halos.empty()) {
    Mesher mesher(figure.skeleton);
    for (const Figure::Halo& halo : figure.halos) mesher.add(halo);
    meshes.push_back({std::string(kHalos), mesher.finish(std::string(kHalos))});
  }
  return meshes;
}

}  // namespace pack
