/*
 * Turns the short text of a stage into its meshes, materials and template. StageText reads the
 * lines into Line records and pulls in pieces of other stages; Builder then walks the stage's
 * lines, builds a piece anew wherever it is put, and gathers faces, halos, lamps and solids. Lamp
 * light is laid into the corners only after the whole walk, as a lamp may light a corner built
 * before it. makeStage moves the meshes out and writes the rest as JSON.
 */
#include "stage_maker.h"

#include <array>
#include <map>
#include <set>

#include "core/enums/stages.h"
#include "engine/object/value.h"
#include "text_lines.h"

using namespace engine;

namespace pack {

namespace {

constexpr float kLargestFace = 1.6f;  // metres; lamplight lies in the corners, so faces near lamps are small
constexpr float kLampReach = 8;
constexpr int32_t kSides = 10;  // of a post

// Turns about the vertical and scales evenly, so level things stay level, which the colour
// gradients of box and post count on. In a product the right one is applied first: a piece at (1,
// 0, 0) of size 0.5 inside a place at (10, 0, 0) of size 2 and yaw 0 lands at (12, 0, 0) with size
// 1.
struct Place {
  Vec3 at;
  float yaw = 0;
  float size = 1;
  Vec3 operator*(const Vec3& p) const { return at + Quat::angleAxis(yaw, {0, 1, 0}) * (p * size); }
  Place operator*(const Place& inner) const { return {*this * inner.at, yaw + inner.yaw, size * inner.size}; }
};

// A line of the text is read once and built wherever its piece is put.
struct Line {
  enum Kind { Box, Post, Flat, Disc, String, Lamp, Halo, Put, Solid } kind = Box;
  std::vector<float> numbers;
  Color top, foot;
  MeshData::Surface surface = MeshData::Plain;
  float taperX = 0, taperZ = 0;  // how much smaller the top is
  std::string piece;             // that is put, or what kind of solid it is
  int32_t count = 1;             // of a row
  Vec3 step;
  int32_t ring = 0;
};

struct SolidKind {
  std::string_view word;
  eLayer layer;
  std::string_view tag;
};
constexpr std::array<SolidKind, 4> kSolids = {
    {{"floor", eLayer::Floor, "Floor"},
     {"wall", eLayer::Wall, "Wall"},
     {"scenery", eLayer::EnvObject, ""},
     {"cameras", eLayer::Wall_Inside, ""}}};  // walls for the camera alone

const std::map<std::string_view, MeshData::Surface> kSurfaces = {
    {"paving", MeshData::Paving}, {"water", MeshData::Water}, {"lit", MeshData::Lit},
    {"planks", MeshData::Planks}, {"tiles", MeshData::Tiles}, {"bricks", MeshData::Bricks}};

// --- The text

class StageText {
 public:
  StageText(const std::string& text, const std::string& file, const ReadStage& readOther, Problems& problems)
      : lines_(text, file, problems) {
    // Where building lines go. Naming a piece again adds to it, and the pointer stays good while
    // other pieces come in, as the nodes of a std::map don't move.
    std::vector<Line>* into = nullptr;
    while (lines_.next()) {
      // The braces in the branches below fix the order of reading: the parts of a fog or light
      // line are taken from left to right, which plain call arguments wouldn't promise. Merged
      // pieces don't replace ones of the same name that are already here.
      if (lines_.take("piece"))
        into = &pieces[std::string(lines_.word())];
      else if (lines_.take("pieces"))
        pieces.merge(piecesOf(std::string(lines_.word()), readOther, problems));
      else if (lines_.take("stage"))
        into = &stage;
      else if (lines_.take("sky"))
        sky = lines_.word(), turn = lines_.number(0.0f), width = lines_.number(width);
      else if (lines_.take("wet"))
        wet = lines_.number();
      else if (lines_.take("fog"))
        fog = {std::string(lines_.word()), lines_.number(), lines_.number()};
      else if (lines_.take("light"))
        lights.push_back({lines_.number(), lines_.number(), std::string(lines_.word())});
      else if (!into)
        lines_.fail("belongs into a piece or the stage");
      else
        into->push_back(readLine());
    }
  }

  std::map<std::string, std::vector<Line>, std::less<>> pieces;
  std::vector<Line> stage;
  std::string sky;    // a picture
  float turn = 0;     // of it
  float width = 180;  // degrees that it covers before it repeats
  float wet = 0;      // how much the ground mirrors
  struct FarLight {
    float nod, turn;  // where it shines to, in degrees
    std::string color;
  };
  std::vector<FarLight> lights;
  struct {
    std::string color;  // empty: there is none
    float from = 0, to = 0;
  } fog;

 private:
  using Pieces = decltype(pieces);
  // Reads the whole other text but keeps its pieces alone; its stage, sky, fog and lights are
  // dropped. Pieces that it takes from a third text come along. An empty text is told as missing
  // and yields none.
  Pieces piecesOf(const std::string& other, const ReadStage& readOther, Problems& problems) {
    const std::string text = readOther(other);
    if (text.empty()) lines_.fail(fillIn("there is no stage \"{0}\" beside it", other));
    return StageText(text, other, readOther, problems).pieces;
  }

  Line readLine() {
    static const std::map<std::string_view, std::pair<Line::Kind, size_t>> kinds = {
        // and how many numbers
        {"box", {Line::Box, 6}},       {"post", {Line::Post, 7}}, {"flat", {Line::Flat, 9}},
        {"disc", {Line::Disc, 5}},     {"lamp", {Line::Lamp, 4}}, {"halo", {Line::Halo, 4}},
        {"string", {Line::String, 8}}, {"put", {Line::Put, 4}},   {"solid", {Line::Solid, 6}}};
    Line line;
    const std::string_view word = lines_.word();
    const auto kind = kinds.find(word);
    if (kind == kinds.end()) {
      // The rest of the line is swallowed, and a box with six zeros is handed back: enough numbers
      // for the builder to index, but no area, so it leaves no corners.
      lines_.fail(fillIn("nothing of a stage is called \"{0}\"", word));
      while (!lines_.atEnd()) lines_.word();
      line.numbers.resize(6);
      return line;
    }
    line.kind = kind->second.first;
    if (line.kind == Line::Put || line.kind == Line::Solid) line.piece = lines_.word();
    // A piece has to be read before the line that puts it. The line stays even so, and
    // Builder::put passes over a name that it can't find.
    if (line.kind == Line::Put && !pieces.contains(line.piece))
      lines_.fail(fillIn("there is no piece \"{0}\" above", line.piece));
    while (lines_.atNumber()) line.numbers.push_back(lines_.number());
    // The count is a minimum, as some kinds take more: a post of 7 is a position and two pairs of
    // radius and height, one of 9 has three pairs. Missing numbers become 0.
    if (line.numbers.size() < kind->second.second) {
      lines_.fail(fillIn("{0} needs {1} numbers", word, kind->second.second));
      line.numbers.resize(kind->second.second);
    }
    readColors(line);
    while (!lines_.atEnd()) readOption(line);
    return line;
  }

  // Takes up to two colours, the top first, and leaves words without a # to readOption. With fewer
  // than two the foot is the top darkened to 78 percent, so a top of 200 goes with a foot of 156.
  void readColors(Line& line) {
    int32_t count = 0;
    for (Color* color : {&line.top, &line.foot})
      if (lines_.peek().starts_with('#')) {
        ++count;
        if (!readColor(Json(lines_.peek()), *color))
          lines_.fail(fillIn("\"{0}\" is no colour", lines_.peek()));
        lines_.word();
      }
    if (count < 2) line.foot = line.top * Color{.78f, .78f, .78f, 1};
  }

  void readOption(Line& line) {
    if (const auto surface = kSurfaces.find(lines_.peek()); surface != kSurfaces.end()) {
      line.surface = surface->second;
      lines_.word();
    } else if (lines_.take("taper")) {
      line.taperX = line.taperZ = lines_.number();
    } else if (lines_.take("ridge")) {
      // The top closes to a line along x, which makes a box a roof; a taper given before still
      // shortens that line.
      line.taperZ = 1;
    } else if (lines_.take("row")) {
      line.count = static_cast<int32_t>(lines_.number());
      line.step = lines_.vec3();
    } else if (lines_.take("ring")) {
      line.ring = static_cast<int32_t>(lines_.number());
    } else if (lines_.take("size")) {
      // For a put the fifth number is the size, after position and yaw, so this word fills the
      // same place as a plain fifth number.
      line.numbers.resize(5);
      line.numbers[4] = lines_.number();
    } else {
      lines_.fail(fillIn("unknown word \"{0}\"", lines_.word()));
    }
  }

  TextLines lines_;
};

// --- The meshes

uint8_t toByte(float share) { return static_cast<uint8_t>(std::lround(clamp01(share) * 255)); }

class Builder {
 public:
  explicit Builder(const StageText& text) : text_(text) {
    build(text.stage, {});
    // Lamp light goes into the fourth colour byte, which quad left at 0. The division leaves room
    // for several lamps: a corner that faces one lamp from within half a metre gets 1, stored as
    // 170, and sums from 1.5 on are stored as 255.
    for (MeshData::Corner& corner : ground.corners) corner.color[3] = toByte(lampLight(corner) / 1.5f);
    close(ground);
    close(halos);
  }

  MeshData ground, halos;
  std::vector<Vec3> lamps;
  struct Solid {
    const SolidKind* kind;
    Place place;
    Vec3 size;
  };
  std::vector<Solid> solids;
  std::vector<std::string> problems;

 private:
  static void close(MeshData& mesh) {
    const MeshData::Range all{0, static_cast<uint32_t>(mesh.indices.size())};
    if (all.count > 0) mesh.slots = {{"", all, all}};
    for (const MeshData::Corner& corner : mesh.corners) mesh.bounds.add(corner.position);
  }

  // Comes back to itself through put and string, with `place` holding the places around these
  // lines multiplied together, so corners come out in the coordinates of the stage.
  void build(const std::vector<Line>& lines, const Place& place) {
    for (const Line& line : lines) {
      const std::vector<float>& n = line.numbers;
      const Vec3 at{n[0], n[1], n[2]};
      switch (line.kind) {
        case Line::Box: box(line, place, at); break;
        case Line::Post: post(line, place, at); break;
        case Line::Flat: flat(line, place, at); break;
        case Line::Disc: disc(line, place, at); break;
        case Line::String: string(line, place, at); break;
        // A lamp is two things: a light, kept as a mere spot, and a halo to see. The size of the
        // place scales the halo alone; how far the light reaches stays the same.
        case Line::Lamp:
          lamps.push_back(place * at);
          halo(place * at, n[3] * place.size, {1, .72f, .34f});
          break;
        case Line::Halo: halo(place * at, n[3] * place.size, line.top); break;
        case Line::Put: put(line, place, at); break;
        case Line::Solid: solid(line, place, at); break;
      }
    }
  }

  void put(const Line& line, const Place& place, const Vec3& at) {
    const auto piece = text_.pieces.find(line.piece);
    if (piece == text_.pieces.end()) return;
    const float yaw = line.numbers[3], size = line.numbers.size() > 4 ? line.numbers[4] : 1;
    // Copies of a ring share one spot and differ in yaw, so a piece spreads into a circle only
    // when its own parts lie away from its origin. A ring of 4 with yaw 10 gives 10, 100, 190 and
    // 280.
    for (int32_t i = 0; i < std::max(line.ring, 0); ++i)
      build(piece->second,
            place * Place{at, yaw + 360.0f * static_cast<float>(i) / static_cast<float>(line.ring), size});
    // The step is added before the outer place applies, so a row turns with the piece around it
    // but not with the yaw of its own copies. A count of 0 or less builds nothing.
    for (int32_t i = 0; i < line.count && line.ring == 0; ++i)
      build(piece->second, place * Place{at + line.step * static_cast<float>(i), yaw, size});
  }

  void solid(const Line& line, const Place& place, const Vec3& at) {
    const std::vector<float>& n = line.numbers;
    for (const SolidKind& kind : kSolids)
      if (kind.word == line.piece) {
        const Vec3 size{n[3], n[4], n[5]};
        // A solid is written by the middle of its ground but kept by its centre, so one of height
        // 3 at 0 goes up to 1.5. A seventh number is its yaw. The size stays as written; boxOf
        // scales it.
        solids.push_back({&kind, place * Place{at + Vec3{0, size.y / 2, 0}, n.size() > 6 ? n[6] : 0}, size});
        return;
      }
    // Found while building, not while reading: a piece that is put three times tells it three
    // times, and one that is never put doesn't.
    problems.push_back(fillIn("\"{0}\" is no kind of solid", line.piece));
  }

  // The middle of its ground, then width, height and depth.
  void box(const Line& line, const Place& place, const Vec3& at) {
    const std::vector<float>& n = line.numbers;
    const float x = n[3] / 2, y = n[4], z = n[5] / 2, topX = x * (1 - line.taperX),
                topZ = z * (1 - line.taperZ);
    std::array<Vec3, 8> c{Vec3{-x, 0, -z},       {x, 0, -z},       {x, 0, z},       {-x, 0, z},
                          Vec3{-topX, y, -topZ}, {topX, y, -topZ}, {topX, y, topZ}, {-topX, y, topZ}};
    for (Vec3& corner : c) corner = place * (at + corner);
    // Four sides and the top, each turning so that its normal points outwards. There is no
    // underside, so a raised box is open from below.
    constexpr size_t kFaces[5][4] = {{0, 4, 5, 1}, {1, 5, 6, 2}, {2, 6, 7, 3}, {3, 7, 4, 0}, {4, 7, 6, 5}};
    for (const auto& f : kFaces) face({c[f[0]], c[f[1]], c[f[2]], c[f[3]]}, line, c[0].y, c[4].y);
  }

  // Its ground, then radius and height pairs.
  void post(const Line& line, const Place& place, const Vec3& at) {
    const std::vector<float>& n = line.numbers;
    const float foot = (place * (at + Vec3{0, n[4], 0})).y, head = (place * (at + Vec3{0, n.back(), 0})).y;
    const auto on = [&](float radius, float height, int32_t side) {
      const float angle = static_cast<float>(side) * 2 * kPi / kSides;
      return place * (at + Vec3{std::cos(angle) * radius, height, std::sin(angle) * radius});
    };
    // Two neighbouring pairs make a band of ten sides. Ends stay open unless a pair with radius 0
    // closes them: 0.2 0 0.2 3 0 3 is a pole of 3 metres with a lid.
    for (size_t i = 3; i + 3 < n.size(); i += 2)
      for (int32_t side = 0; side < kSides; ++side) {
        const size_t first = ground.corners.size();
        face({on(n[i], n[i + 1], side), on(n[i + 2], n[i + 3], side), on(n[i + 2], n[i + 3], side + 1),
              on(n[i], n[i + 1], side + 1)},
             line, foot, head);
        // A side may have been cut into several quads, so everything added since `first` is
        // rounded. Quads share no corners, and thus no other face changes.
        for (size_t c = first; c < ground.corners.size(); ++c) round(ground.corners[c], place * at);
      }
  }

  // The sides of a post shade as if it were round.
  static void round(MeshData::Corner& corner, const Vec3& axis) {
    if (std::abs(corner.normal[1]) > 100) return;
    const Vec3 out = corner.position - axis;
    setNormal(corner, normalized(Vec3{out.x, 0, out.z}));
  }

  // A height, then points around the first one.
  void flat(const Line& line, const Place& place, const Vec3& at) {
    const std::vector<float>& n = line.numbers;
    const auto point = [&](size_t i) { return place * Vec3{n[i], at.y, n[i + 1]}; };
    // A fan from the first point: four points give the triangles 1 2 3 and 1 3 4, which suits a
    // convex outline. Of the line's position only the height counts.
    for (size_t i = 5; i + 3 < n.size(); i += 2) {
      Vec3 a = point(3), b = point(i), c = point(i + 2);
      // Points may go round either way, as a triangle that looks down is turned over. The doubled
      // last corner tells quad to leave out its second triangle.
      if (cross(b - a, c - a).y < 0) std::swap(b, c);
      face({a, b, c, c}, line, 0, 0);
    }
  }

  // The inner radius comes first and the outer second; the other way round the faces would look
  // down. An inner radius of 0 fills the middle.
  void disc(const Line& line, const Place& place, const Vec3& at) {
    constexpr int32_t kSteps = 48;
    const auto on = [&](float radius, int32_t step) {
      const float angle = static_cast<float>(step) * 2 * kPi / kSteps;
      return place * (at + Vec3{std::cos(angle) * radius, 0, std::sin(angle) * radius});
    };
    for (int32_t i = 0; i < kSteps; ++i)
      face({on(line.numbers[3], i), on(line.numbers[3], i + 1), on(line.numbers[4], i + 1),
            on(line.numbers[4], i)},
           line, 0, 0);
  }

  // From one end to the other: how many of the piece "bulb" hang on it, and how deep it sags.
  void string(const Line& line, const Place& place, const Vec3& from) {
    const std::vector<float>& n = line.numbers;
    const Vec3 to{n[3], n[4], n[5]}, half{0, .018f, 0};
    // Three steps for each bulb, which hangs on the middle one. Two bulbs make six steps and hang
    // at a quarter and three quarters of the way. Zero makes no steps, so nothing is drawn.
    const auto steps = static_cast<int32_t>(n[6]) * 3;
    const auto point = [&](int32_t step) {
      const float t = static_cast<float>(step) / static_cast<float>(steps);
      return place * (lerp(from, to, t) - Vec3{0, n[7] * 4 * t * (1 - t), 0});
    };
    const auto bulb = text_.pieces.find("bulb");
    for (int32_t i = 0; i < steps; ++i) {
      const Vec3 a = point(i), b = point(i + 1);
      face({a - half, a + half, b + half, b - half}, line, 0, 0);
      face({b - half, b + half, a + half, a - half}, line, 0, 0);
      if (i % 3 == 1 && bulb != text_.pieces.end())
        build(bulb->second, {lerp(a, b, 0.5f), place.yaw, place.size});
    }
  }

  // Four corners on one spot, which the look draws apart: uv tells which is which.
  void halo(const Vec3& at, float radius, const Color& color) {
    const auto first = static_cast<uint32_t>(halos.corners.size());
    for (uint16_t i = 0; i < 4; ++i) {
      MeshData::Corner corner;
      corner.position = at;
      corner.color = {toByte(color.r), toByte(color.g), toByte(color.b), 255};
      // The radius is stored in centimetres in one byte: 0.4 metres become 40, and 2.55 is the
      // most it holds.
      corner.marks = {0, 0, toByte(radius * 100 / 255), 0};
      corner.uv = {static_cast<uint16_t>(i & 1 ? 65535 : 0), static_cast<uint16_t>(i & 2 ? 65535 : 0)};
      halos.corners.push_back(corner);
    }
    for (const uint32_t i : {0u, 2u, 1u, 1u, 2u, 3u}) halos.indices.push_back(first + i);
  }

  // --- Faces. Corners a, b, c, d go round; seen from outside a, b, c turn as the engine's front faces do.
  void face(const std::array<Vec3, 4>& c, const Line& line, float low, float high) {
    const bool isWhole = line.surface == MeshData::Water || line.surface == MeshData::Lit;
    const auto parts = [isWhole](float length) {
      return isWhole ? 1 : clamp(std::ceil(length / kLargestFace), 1, 40);
    };
    // The longer of two opposite edges decides, so tapered faces are cut fine enough at their wide
    // end. A face of 4 by 1 metres has 2.5 rounded up to 3 parts across and 1 up. Beyond 64 metres
    // the limit of 40 makes the parts larger.
    const float across = parts(std::max(length(c[1] - c[0]), length(c[2] - c[3])));
    const float up = parts(std::max(length(c[3] - c[0]), length(c[2] - c[1])));
    const auto at = [&](float i, float j) {
      return lerp(lerp(c[0], c[1], i / across), lerp(c[3], c[2], i / across), j / up);
    };
    for (float j = 0; j < up; ++j)
      for (float i = 0; i < across; ++i)
        quad({at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1)}, line, low, high);
  }

  void quad(const std::array<Vec3, 4>& c, const Line& line, float low, float high) {
    Vec3 normal = cross(c[1] - c[0], c[2] - c[0]);
    // When b and c fall together, as at the gable of a ridge, the first three corners have no area
    // and the other triangle gives the normal.
    if (length(normal) < 1e-7f) normal = cross(c[2] - c[0], c[3] - c[0]);
    normal = normalized(normal);
    if (normal == Vec3{}) return;
    // Patterns run level along walls, and as the world lies on the ground.
    const Vec3 along = std::abs(normal.y) > 0.999f ? Vec3{1, 0, 0} : normalized(cross({0, 1, 0}, normal));
    const Vec3 upward = std::abs(normal.y) > 0.999f ? Vec3{0, 0, 1} : cross(normal, along);
    const auto first = static_cast<uint32_t>(ground.corners.size());
    for (const Vec3& p : c) {
      MeshData::Corner corner;
      corner.position = p;
      setNormal(corner, normal);
      const Color color = high > low ? lerp(line.foot, line.top, (p.y - low) / (high - low)) : line.top;
      corner.color = {toByte(color.r), toByte(color.g), toByte(color.b), 0};
      corner.marks[3] = line.surface;
      // Measured from the origin of the stage and not from the face, so a pattern runs on across
      // the quads of a cut face.
      corner.uv = {metres(dot(p, along)), metres(dot(p, upward))};
      ground.corners.push_back(corner);
    }
    for (const uint32_t i : {0u, 1u, 2u}) ground.indices.push_back(first + i);
    if (c[2] == c[3]) return;
    for (const uint32_t i : {0u, 2u, 3u}) ground.indices.push_back(first + i);
  }

  // From -128 to 128 metres fit into 16 bits, in steps of about 4 millimetres: 0 becomes 32767 and
  // 64 becomes 49151. Farther out the value sticks at its end.
  static uint16_t metres(float m) { return static_cast<uint16_t>(clamp((m + 128) / 256, 0, 1) * 65535); }
  static void setNormal(MeshData::Corner& corner, const Vec3& n) {
    corner.normal = {static_cast<int8_t>(n.x * 127), static_cast<int8_t>(n.y * 127),
                     static_cast<int8_t>(n.z * 127)};
  }

  float lampLight(const MeshData::Corner& corner) const {
    const Vec3 normal = Vec3(corner.normal[0], corner.normal[1], corner.normal[2]) * (1 / 127.0f);
    float light = 0;
    for (const Vec3& lamp : lamps) {
      const Vec3 way = lamp - corner.position;
      const float distance = std::max(length(way), 0.01f);
      // Full up to half a metre and gone at kLampReach. Halfway, at 4.25 metres, `near` is 0.5,
      // and squared it leaves a quarter. A corner turned away still gets 35 percent of that, and
      // things in between cast no shadow.
      const float near = smoothStep(1, 0, (distance - 0.5f) / (kLampReach - 0.5f));
      light += near * near * (0.35f + 0.65f * std::max(dot(normal, way) / distance, 0.0f));
    }
    return light;
  }

  // Held by reference, so the text has to outlive the builder.
  const StageText& text_;
};

// --- The template

Json numbers(const Vec3& v) { return Json::array().add(double{v.x}).add(double{v.y}).add(double{v.z}); }

Json withComponent(std::string name, Json component) {
  return Json::object()
      .set("name", std::move(name))
      .set("components", Json::array().add(std::move(component)));
}

Json rendererOf(const std::string& object, const std::string& mesh, const std::string& material) {
  Json renderer = Json::object().set("class", "MeshRenderer").set("materials", Json::array().add(material));
  if (!mesh.empty()) renderer.set("mesh", mesh);
  return withComponent(object, renderer.set("castsShadow", false));
}

Json lightOf(const std::string& name, const std::string& color, bool onStage) {
  static const std::set<int32_t> kActors = {8, 9, 10, 17, 19, 28, 31};
  static const std::set<int32_t> kPictures = {26,
                                              29};  // small stages of the screens, with lights of their own
  Json layers = Json::array();
  // A light for the stage shines on all of the 32 layers but kPictures, the others on kActors
  // alone.
  for (int32_t layer = 0; layer < 32; ++layer)
    if (onStage ? !kPictures.contains(layer) : kActors.contains(layer)) layers.add(layer);
  Json light = Json::object().set("class", "Light").set("color", color).set("layers", std::move(layers));
  return withComponent(name, std::move(light));
}

// Lamps shine on those who act; for the stage their light lies in its corners.
Json lampAt(const Vec3& place) {
  Json lamp = lightOf("Lamp", "#FFAB42", false);
  lamp.at("components").at(0).set("range", double{kLampReach});
  return lamp.set("position", numbers(place));
}

// The first one gives the bright and dark sides of all things, the others warm the edges of those who act.
Json lightFrom(const StageText::FarLight& light, bool isFirst) {
  return lightOf(isFirst ? "Sun" : "Edge", light.color, isFirst)
      .set("rotation", numbers({light.nod, light.turn, 0}));
}

Json boxOf(const Builder::Solid& solid) {
  Json box = Json::object().set("class", "BoxCollider").set("size", numbers(solid.size * solid.place.size));
  Json object = withComponent(std::string(solid.kind->word), std::move(box));
  object.set("layer", toNumber(solid.kind->layer)).set("position", numbers(solid.place.at));
  object.set("rotation", numbers({0, solid.place.yaw, 0}));
  if (!solid.kind->tag.empty()) object.set("tag", solid.kind->tag);
  return object;
}

}  // namespace

MadeStage makeStage(const std::string& name, const std::string& file, const ReadStage& read,
                    Problems& problems) {
  const StageText source(read(name), file, read, problems);
  Builder builder(source);
  for (std::string& what : builder.problems) problems.push_back({file, 0, std::move(what)});

  MadeStage made{std::move(builder.ground), std::move(builder.halos)};
  Json values = Json::object().set("_Wet", double{source.wet});
  Json children = Json::array().add(rendererOf("ground", name + "_ground", name + "_ground"));
  if (!source.sky.empty()) {
    Json sky = Json::object()
                   .set("_MainTex", source.sky)
                   .set("_Turn", double{source.turn})
                   .set("_Width", double{source.width});
    // The ground's look gets the sky's values too. They are copied before the next line moves them
    // away.
    for (const char* value : {"_MainTex", "_Turn", "_Width"}) values.set(value, sky[value]);
    made.skyMaterial = Json::object().set("look", "builtin:Sky").set("values", std::move(sky));
    children.add(rendererOf("sky", "", name + "_sky"));
  }
  made.groundMaterial = Json::object().set("look", "builtin:Stage").set("values", std::move(values));
  if (!made.halos.corners.empty()) children.add(rendererOf("halos", name + "_halos", name + "_halos"));
  if (!source.fog.color.empty())
    children.add(withComponent("Fog", Json::object()
                                          .set("class", "Fog")
                                          .set("color", source.fog.color)
                                          .set("from", double{source.fog.from})
                                          .set("to", double{source.fog.to})));
  // Comparing addresses finds the first light, even when a later one has the same values.
  for (const StageText::FarLight& light : source.lights)
    children.add(lightFrom(light, &light == &source.lights.front()));
  for (const Vec3& lamp : builder.lamps) children.add(lampAt(lamp));
  for (const Builder::Solid& solid : builder.solids) children.add(boxOf(solid));
  made.tree = Json::object().set("name", name).set("children", std::move(children));
  return made;
}

}  // namespace pack
