/*
 * Reads a glTF file with tinygltf and converts it into the same MadeFigure that figure texts give.
 * Converter::convert starts with findNodes, because addBones sorts by the order found there and
 * convertNode relies on the objects forming a tree. Meshes arise while the objects are converted;
 * motions follow at the end. The x axis is mirrored throughout, so places, turns, rest matrices
 * and the winding of triangles have to change together. A Broken thrown on the way ends the
 * conversion, and readGltf turns it into a problem.
 */
#include "gltf_figure.h"

#include <tiny_gltf.h>

#include <filesystem>
#include <functional>
#include <set>

#include "engine/model/motion.h"
#include "engine/text/text.h"
#include "mesh_forms.h"

using namespace engine;

namespace pack {

namespace {

constexpr float kBattleError = 0.006f;  // metres
constexpr float kFrameRate = 30;

// The files look at figures from the other side: x points to the left there.
Vec3 mirrored(const float* v) { return {-v[0], v[1], v[2]}; }
// Mirroring x keeps turns around x and reverses those around y and z: 30 degrees around y become
// -30. The file's order is x, y, z, w.
Quat mirroredTurn(const float* q) { return normalized(Quat{q[0], -q[1], -q[2], q[3]}); }

struct Place {
  Vec3 position;
  Quat rotation;
  Vec3 scale{1, 1, 1};
};

struct Broken {  // stops the reading
  std::string what;
};

// Only the name is put in lower case, so the word has to be given that way.
bool hasWord(const std::string& name, std::string_view word) {
  return lowerCase(name).find(word) != std::string::npos;
}

Json numbers(const Vec3& v) { return Json(Json::Array{double{v.x}, double{v.y}, double{v.z}}); }

class Converter {
 public:
  // Keeps references, so both the name and the model have to outlive the converter.
  Converter(const std::string& name, const tinygltf::Model& model) : name_(name), model_(model) {}

  void convert(MadeFigure& made) {
    findNodes();
    for (const tinygltf::Material& material : model_.materials) made.materials.push_back(convert(material));
    made.materials.push_back({name_, Json::object().set("look", "builtin:Figure")});  // for what has none
    // Takes the pictures that are packed into the file; those lying beside it are only named, by
    // textureName. What isn't marked as JPEG gets the ending ".png".
    for (size_t i = 0; i < model_.images.size(); ++i)
      if (const tinygltf::Image& image = model_.images[i]; !image.image.empty() && !liesBeside(image))
        made.textures.push_back({textureName(i) + (image.mimeType == "image/jpeg" ? ".jpg" : ".png"),
                                 std::string(image.image.begin(), image.image.end())});
    Json children = Json::array();
    // Also fills made.meshes, as renderer() adds a mesh for each object that has one.
    for (const int32_t node : roots_) children.add(convertNode(node, made));
    made.tree = Json::object().set("name", name_).set("children", std::move(children));
    for (const tinygltf::Animation& animation : model_.animations) made.motions.push_back(convert(animation));
  }

 private:
  template <class T>
  static const T& part(const std::vector<T>& list, int32_t index) {
    // Numbers from the file pass through here before they are used as places in a list. An absent
    // reference is -1 in tinygltf and is refused in the same way.
    if (index < 0 || static_cast<size_t>(index) >= list.size()) throw Broken{"it names parts that it lacks"};
    return list[static_cast<size_t>(index)];
  }

  // --- Numbers

  // All values of a list, so many parts each. Whole numbers of colours, weights and places in pictures stand
  // for 0 to 1.
  std::vector<float> read(int32_t index, size_t parts) const {
    const tinygltf::Accessor& list = part(model_.accessors, index);
    if (list.sparse.isSparse) throw Broken{"it has sparse lists, which aren't read"};
    const tinygltf::BufferView& view = part(model_.bufferViews, list.bufferView);
    const std::vector<unsigned char>& bytes = part(model_.buffers, view.buffer).data;
    // tinygltf gives -1 for an unknown kind. The 1 merely keeps the sums below meaningful until
    // number() refuses the kind.
    const auto size = static_cast<size_t>(
        std::max(tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(list.componentType)), 1));
    const auto stride = static_cast<size_t>(std::max(list.ByteStride(view), 0));
    const size_t start = view.byteOffset + list.byteOffset;
    // A list may have more parts than are asked for: of colours with four parts, the first three
    // are read and the stride skips the rest.
    const auto own =
        static_cast<size_t>(std::max(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(list.type)), 0));
    if (own < parts) throw Broken{"a list has too few parts"};
    // The last entry needs its own bytes but no full stride. Three places of 12 bytes at a stride
    // of 32 end at 2 * 32 + 12 = 76, not at 96.
    if (list.count > 0 && (stride == 0 || start + (list.count - 1) * stride + own * size > bytes.size()))
      throw Broken{"a list is longer than its data"};
    std::vector<float> values;
    values.reserve(list.count * parts);
    for (size_t i = 0; i < list.count; ++i)
      for (size_t k = 0; k < parts; ++k)
        values.push_back(number(&bytes[start + i * stride + k * size], list.componentType, list.normalized));
    return values;
  }

  // The argument of take() only chooses the type; its value is overwritten. The bytes are copied
  // because they needn't be aligned for that type. As a share, a whole number is divided by the
  // largest of its type, so the byte 255 becomes 1; floats ignore isShare.
  static float number(const unsigned char* at, int32_t type, bool isShare) {
    const auto take = [&]<class T>(T value) {
      std::memcpy(&value, at, sizeof value);
      if constexpr (std::is_integral_v<T>)
        if (isShare) return static_cast<float>(value) / static_cast<float>(std::numeric_limits<T>::max());
      return static_cast<float>(value);
    };
    switch (type) {
      case TINYGLTF_COMPONENT_TYPE_FLOAT: return take(0.0f);
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return take(uint32_t{});
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return take(uint16_t{});
      case TINYGLTF_COMPONENT_TYPE_SHORT: return take(int16_t{});
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return take(uint8_t{});
      case TINYGLTF_COMPONENT_TYPE_BYTE: return take(int8_t{});
      default: throw Broken{"a list has numbers of an unknown kind"};
    }
  }

  // --- Objects

  void findNodes() {
    // A file that names no default scene has -1 here, and its first scene is taken. One without
    // scenes is refused by part().
    const tinygltf::Scene& scene = part(model_.scenes, std::max(model_.defaultScene, 0));
    roots_ = scene.nodes;
    order_.assign(model_.nodes.size(), -1);
    int32_t count = 0;
    // Numbers the objects depth first, so a parent has a lower number than its children. Meeting
    // an object twice is refused, which also stops circles; without that, this walk and the one in
    // convertNode would never end.
    const std::function<void(int32_t)> visit = [&](int32_t node) {
      part(model_.nodes, node);
      if (order_[static_cast<size_t>(node)] >= 0) throw Broken{"an object lies in two others"};
      order_[static_cast<size_t>(node)] = count++;
      for (const int32_t child : part(model_.nodes, node).children) visit(child);
    };
    for (const int32_t root : roots_) visit(root);
  }

  // Objects, bones and the tracks of motions all take their names from here, so an object without
  // a name is still called the same in each of them.
  std::string nodeName(int32_t node) const {
    const std::string& name = part(model_.nodes, node).name;
    return name.empty() ? fillIn("node_{0}", node) : name;
  }

  static Place placeOf(const tinygltf::Node& node) {
    Place place;
    if (!node.matrix.empty())
      throw Broken{
          fillIn("\"{0}\" is placed by a matrix; export it with place, rotation "
                 "and scale",
                 node.name)};
    // The vector that this gives lives until the end of the full expression, long enough for
    // mirrored() and mirroredTurn() to read through its pointer.
    const auto floats = [](const std::vector<double>& v) { return std::vector<float>(v.begin(), v.end()); };
    if (node.translation.size() == 3) place.position = mirrored(floats(node.translation).data());
    if (node.rotation.size() == 4) place.rotation = mirroredTurn(floats(node.rotation).data());
    // Scale isn't mirrored: a factor along x is the same seen from either side.
    if (const auto scale = floats(node.scale); scale.size() == 3)
      place.scale = {scale[0], scale[1], scale[2]};
    return place;
  }

  Json convertNode(int32_t index, MadeFigure& made) {
    const tinygltf::Node& node = part(model_.nodes, index);
    const Place place = placeOf(node);
    Json object = Json::object();
    object.set("name", nodeName(index));
    // Place, turn and scale are written only where they differ from the default.
    if (place.position != Vec3()) object.set("position", numbers(place.position));
    if (place.rotation != Quat()) object.set("rotation", numbers(place.rotation.toEuler()));
    if (place.scale != Vec3(1, 1, 1)) object.set("scale", numbers(place.scale));
    if (node.mesh >= 0) object.set("components", Json::array().add(renderer(index, made)));
    for (const int32_t child : node.children) object.at("children").add(convertNode(child, made));
    return object;
  }

  Json renderer(int32_t index, MadeFigure& made) {
    const tinygltf::Node& node = part(model_.nodes, index);
    // The mesh is named after the object, not after the mesh in the file. Two objects that share
    // one mesh therefore get a converted copy each, with the skin of their own object.
    NamedMesh mesh{nodeName(index), convert(part(model_.meshes, node.mesh), node.skin)};
    Json materials = Json::array();
    // Materials are listed in the order of the slots, one for each, even if two slots use the
    // same.
    for (const MeshData::Slot& slot : mesh.data.slots) materials.add(slot.material);
    Json component = Json::object();
    component.set("class", node.skin < 0 ? "MeshRenderer" : "SkinnedRenderer")
        .set("mesh", name_ + "_" + mesh.name)
        .set("materials", std::move(materials));
    if (node.skin >= 0) component.set("skeleton", "/");
    made.meshes.push_back(std::move(mesh));
    return component;
  }

  // --- Meshes

  MeshData convert(const tinygltf::Mesh& mesh, int32_t skin) const {
    MeshData data;
    std::vector<uint8_t> joints;
    // Maps the joint numbers of the file to the bone numbers of the mesh. It stays empty without a
    // skin, and addCorners then gives no weights.
    if (skin >= 0) joints = addBones(part(model_.skins, skin), data);
    for (const tinygltf::Primitive& piece : mesh.primitives) {
      if (piece.mode != TINYGLTF_MODE_TRIANGLES && piece.mode != -1)
        throw Broken{fillIn("\"{0}\" has something else than triangles", mesh.name)};
      // Each piece counts its corners from 0, while the mesh has one list for all. If 100 corners
      // are there already, the piece's corner 5 becomes 105.
      const size_t first = data.corners.size();
      addCorners(piece, joints, data);
      std::vector<uint32_t> triangles;
      if (piece.indices >= 0)
        for (const float i : read(piece.indices, 1)) triangles.push_back(static_cast<uint32_t>(i) + first);
      else
        for (size_t i = first; i < data.corners.size(); ++i) triangles.push_back(static_cast<uint32_t>(i));
      // Everything below takes triangles in threes and looks up their corners, so both have to
      // hold before going on.
      if (triangles.size() % 3 != 0 || std::any_of(triangles.begin(), triangles.end(),
                                                   [&](uint32_t i) { return i >= data.corners.size(); }))
        throw Broken{fillIn("\"{0}\" has broken triangles", mesh.name)};
      // Mirroring x turns each triangle's front to the back; swapping two corners turns it round
      // again.
      for (size_t i = 0; i < triangles.size(); i += 3) std::swap(triangles[i + 1], triangles[i + 2]);
      std::vector<uint32_t> fewer = triangles;
      // Without corners there would be no corners[0] to point at, so an empty piece skips the
      // thinning.
      if (!triangles.empty())
        fewer = simplified(triangles, &data.corners[0].position, data.corners.size(), sizeof data.corners[0],
                           kBattleError);
      addSlot(data, materialName(piece.material), std::move(triangles), std::move(fewer));
    }
    // Waits until all pieces are in, so that corners of two pieces with different materials are
    // joined as well.
    smoothNormals(data);
    finishCorners(data);
    return data;
  }

  void addCorners(const tinygltf::Primitive& piece, const std::vector<uint8_t>& joints,
                  MeshData& data) const {
    // An attribute that the piece lacks gives an empty list, which the code below takes as absent.
    const auto list = [&](const char* name, size_t parts) {
      const auto found = piece.attributes.find(name);
      return found == piece.attributes.end() ? std::vector<float>() : read(found->second, parts);
    };
    const std::vector<float> places = list("POSITION", 3), normals = list("NORMAL", 3),
                             pictures = list("TEXCOORD_0", 2), colors = list("COLOR_0", 3),
                             bones = list("JOINTS_0", 4), weights = list("WEIGHTS_0", 4);
    const size_t count = places.size() / 3;
    // The places set the count. Lists that exist must match it, because the loop below looks into
    // them by corner number without asking again.
    for (const auto& [values, parts] :
         {std::pair(&normals, 3), {&pictures, 2}, {&colors, 3}, {&bones, 4}, {&weights, 4}})
      if (!values->empty() && values->size() != count * static_cast<size_t>(parts))
        throw Broken{"a mesh has lists of different length"};
    const auto byte = [](float share) { return static_cast<uint8_t>(clamp01(share) * 255 + 0.5f); };
    const Look look = lookOf(piece.material);
    for (size_t i = 0; i < count; ++i) {
      MeshData::Corner corner{mirrored(&places[i * 3])};
      if (!normals.empty()) corner.normal = normalBytes(mirrored(&normals[i * 3]));
      corner.color = {byte(look.color.r), byte(look.color.g), byte(look.color.b), 255};
      // The colour of a corner multiplies that of the material: 0.5 on a material byte of 200
      // gives 100.
      if (!colors.empty())
        for (size_t k = 0; k < 3; ++k)
          corner.color[k] = byte(colors[i * 3 + k] * static_cast<float>(corner.color[k]) / 255);
      // Places in the picture are held between 0 and 1, so 1.25 lands on the edge and doesn't wrap
      // round.
      if (!pictures.empty())
        for (size_t k = 0; k < 2; ++k)
          corner.uv[k] = static_cast<uint16_t>(clamp01(pictures[i * 2 + k]) * 65535 + 0.5f);
      // No dye, and an outline of 100, the same value that a line of 1 gives in figure_meshes.cpp.
      corner.marks = {look.marks, 0, 100};
      if (!joints.empty() && !weights.empty()) addWeights(&bones[i * 4], &weights[i * 4], joints, corner);
      data.corners.push_back(corner);
    }
  }

  // Makes the four shares add up to exactly 255. Each is cut down, and what is left goes to the
  // largest: 0.5, 0.25 and 0.25 become 127, 63 and 63, and the missing 2 raise the first to 129.
  // If all weights are 0, nothing is divided and the first share gets the whole 255.
  static void addWeights(const float* bones, const float* weights, const std::vector<uint8_t>& joints,
                         MeshData::Corner& corner) {
    const float sum = weights[0] + weights[1] + weights[2] + weights[3];
    const size_t most = static_cast<size_t>(std::max_element(weights, weights + 4) - weights);
    int32_t left = 255;
    for (size_t i = 0; i < 4; ++i) {
      if (!(weights[i] > 0)) continue;
      corner.bones[i] = part(joints, static_cast<int32_t>(bones[i]));
      corner.weights[i] = static_cast<uint8_t>(weights[i] / sum * 255);
      left -= corner.weights[i];
    }
    corner.weights[most] = static_cast<uint8_t>(corner.weights[most] + left);
  }

  // The bones of a skin, parents first; gives the new number of each joint.
  std::vector<uint8_t> addBones(const tinygltf::Skin& skin, MeshData& data) const {
    const size_t count = skin.joints.size();
    if (count == 0 || count > 128) throw Broken{"a skin has 1 to 128 bones"};
    // A skin without rest matrices comes out empty here and is refused by the next check, as the
    // bones would have no known place at rest.
    const std::vector<float> matrices =
        skin.inverseBindMatrices < 0 ? std::vector<float>() : read(skin.inverseBindMatrices, 16);
    if (matrices.size() != count * 16) throw Broken{"a skin lacks the places of its bones at rest"};
    std::vector<size_t> sorted(count);
    // Besides filling the list, this checks that every joint names an existing object, since the
    // sorting looks into order_ directly.
    for (size_t i = 0; i < count; ++i) sorted[i] = i, part(model_.nodes, skin.joints[i]);
    // Sorts by the walk of findNodes, which puts parents first. If joints 0 and 1 have the orders
    // 5 and 2, sorted is {1, 0}, and numbers sends joint 0 to bone 1.
    std::sort(sorted.begin(), sorted.end(), [&](size_t a, size_t b) {
      return order_[static_cast<size_t>(skin.joints[a])] < order_[static_cast<size_t>(skin.joints[b])];
    });
    std::vector<uint8_t> numbers(count);
    for (size_t i = 0; i < count; ++i) {
      // Mirroring before and after the matrix changes the sign of the values that have x in either
      // their row or their column, but not in both. So m[0] stays, while m[1], m[2], m[4], m[8]
      // and m[12] turn.
      const float* m = &matrices[sorted[i] * 16];  // columns; mirrored on both sides
      data.bones.push_back(
          {nodeName(skin.joints[sorted[i]]),
           {{m[0], -m[1], -m[2]}, {-m[4], m[5], m[6]}, {-m[8], m[9], m[10]}, mirrored(m + 12)}});
      numbers[sorted[i]] = static_cast<uint8_t>(i);
    }
    return numbers;
  }

  // Corners at one place share their normal, or outlines would tear there.
  static void smoothNormals(MeshData& data) {
    // The key is the exact position, so corners that differ by the smallest amount aren't joined.
    // The sums needn't be scaled back from bytes, as only their direction is used.
    std::map<std::tuple<float, float, float>, Vec3> sums;
    const auto sumAt = [&sums](const MeshData::Corner& corner) -> Vec3& {
      return sums[{corner.position.x, corner.position.y, corner.position.z}];
    };
    for (const MeshData::Corner& corner : data.corners)
      sumAt(corner) += {static_cast<float>(corner.normal[0]), static_cast<float>(corner.normal[1]),
                        static_cast<float>(corner.normal[2])};
    for (MeshData::Corner& corner : data.corners) corner.normal = normalBytes(normalized(sumAt(corner)));
  }

  // --- Materials

  struct Look {
    Color color;
    uint8_t marks = 0;
  };
  Look lookOf(int32_t index) const {
    if (index < 0) return {};
    const tinygltf::Material& material = part(model_.materials, index);
    Look look;
    const std::vector<double>& color = material.pbrMetallicRoughness.baseColorFactor;
    if (color.size() == 4)
      look.color = {static_cast<float>(color[0]), static_cast<float>(color[1]), static_cast<float>(color[2])};
    // The artist chooses marks by words in the material's name, and they add up: "Hair_Metal" gets
    // both Shine and Metal.
    const std::pair<const char*, MeshData::Mark> marks[] = {{"hair", MeshData::Shine},
                                                            {"face", MeshData::Face},
                                                            {"metal", MeshData::Metal},
                                                            {"glow", MeshData::Glow}};
    for (const auto& [word, mark] : marks)
      if (hasWord(material.name, word)) look.marks |= mark;
    // A face with a texture isn't marked as Picture; the Face mark stands alone.
    if (material.pbrMetallicRoughness.baseColorTexture.index >= 0 && !(look.marks & MeshData::Face))
      look.marks |= MeshData::Picture;
    return look;
  }

  // A piece without a material gets the bare name of the figure, which is the extra material that
  // convert() adds. Others carry that name in front, with their number if they have no name of
  // their own.
  std::string materialName(int32_t index) const {
    if (index < 0) return name_;
    const std::string& own = part(model_.materials, index).name;
    return name_ + "_" + (own.empty() ? fillIn("{0}", index) : own);
  }

  // A picture with no uri, or with one that starts with "data:", is inside the file itself.
  static bool liesBeside(const tinygltf::Image& image) {
    return !image.uri.empty() && !image.uri.starts_with("data:");
  }
  std::string textureName(size_t index) const {
    const tinygltf::Image& image = model_.images[index];
    // A picture beside the file keeps its own name without folder and ending: "textures/skin.png"
    // becomes "skin".
    if (liesBeside(image)) return std::filesystem::path(image.uri).stem();
    return name_ + "_" + (image.name.empty() ? fillIn("{0}", index) : image.name);
  }

  MadeFigure::Material convert(const tinygltf::Material& material) const {
    Json values = Json::object();
    if (const int32_t picture = material.pbrMetallicRoughness.baseColorTexture.index; picture >= 0) {
      const int32_t image = part(model_.textures, picture).source;
      // Called for its check alone, since textureName looks into the images without one.
      part(model_.images, image);
      values.set("_MainTex", textureName(static_cast<size_t>(image)));
    }
    if (material.alphaMode == "MASK") values.set("_Cutoff", material.alphaCutoff);
    // The number is worked out from the address, so the material has to be an element of
    // model_.materials and not a copy.
    return {materialName(static_cast<int32_t>(&material - model_.materials.data())),
            Json::object().set("look", "builtin:Figure").set("values", std::move(values))};
  }

  // --- Motions

  MadeFigure::File convert(const tinygltf::Animation& animation) const {
    Motion motion;
    motion.frameRate = kFrameRate;
    // The presence of "loop" in the extras is enough; its value isn't looked at.
    motion.loop = animation.extras.IsObject() && animation.extras.Has("loop");
    // The motion lasts until the latest last key of its samplers, so shorter ones hold their last
    // value to the end.
    for (const tinygltf::AnimationSampler& sampler : animation.samplers)
      if (const std::vector<float> times = read(sampler.input, 1); !times.empty())
        motion.length = std::max(motion.length, times.back());
    if (!(motion.length > 0 && motion.length < 600))
      throw Broken{fillIn("the motion \"{0}\" has no length", animation.name)};
    for (const tinygltf::AnimationChannel& channel : animation.channels) {
      const bool isTurn = channel.target_path == "rotation";
      if (channel.target_node < 0 || channel.target_path == "weights") continue;
      const std::string bone = nodeName(channel.target_node);
      // Place, turn and scale of one bone come as separate channels and meet in one track.
      if (motion.trackOf(bone) < 0) motion.tracks.push_back({bone, {}, {}, {}});
      // Taken after the push_back, which may move the tracks and leave an earlier reference
      // dangling.
      Motion::Track& track = motion.tracks[static_cast<size_t>(motion.trackOf(bone))];
      const Keys keys = keysOf(part(animation.samplers, channel.sampler), isTurn ? 4 : 3);
      // Resamples at about 30 frames a second. A length of 1.01 seconds gives 30 frames and 31
      // samples, spread so that the last falls on the end itself; the minimum of 1 gives even the
      // shortest motion a start and an end.
      const int32_t frames = std::max(static_cast<int32_t>(std::lround(motion.length * kFrameRate)), 1);
      for (int32_t i = 0; i <= frames; ++i) {
        const float time = motion.length * static_cast<float>(i) / static_cast<float>(frames);
        const auto [from, to, share] = keys.around(time);
        if (isTurn)
          track.rotations.push_back(slerp(mirroredTurn(from), mirroredTurn(to), share));
        else if (channel.target_path == "translation")
          track.positions.push_back(lerp(mirrored(from), mirrored(to), share));
        else
          track.scales.push_back(lerp(Vec3{from[0], from[1], from[2]}, Vec3{to[0], to[1], to[2]}, share));
      }
    }
    return {animation.name, motion.bytes()};
  }

  struct Keys {
    std::vector<float> times, values;
    size_t stride = 0, start = 0;
    bool jumps = false;

    std::tuple<const float*, const float*, float> around(float time) const {
      // Finds the first key after the time. With keys at 0, 0.5 and 1, the time 0.6 lies between
      // keys 1 and 2 with a share of 0.2. Before the first key and from the last one on, both ends
      // are the same key, so the span is 0 and so is the share. The pointers lead into values, so
      // the Keys must outlive them.
      const size_t next =
          static_cast<size_t>(std::upper_bound(times.begin(), times.end(), time) - times.begin());
      const size_t to = std::min(next, times.size() - 1), from = next ? next - 1 : 0;
      const float span = times[to] - times[from];
      const auto at = [this](size_t key) { return &values[key * stride + start]; };
      return {at(from), at(to), span > 0 && !jumps ? (time - times[from]) / span : 0};
    }
  };
  // Curves are followed from key to key: files have one for each picture.
  Keys keysOf(const tinygltf::AnimationSampler& sampler, size_t parts) const {
    const bool curved = sampler.interpolation == "CUBICSPLINE";  // its values lie between two slopes
    // A curved key stores slope, value, slope, so the stride is three times as long and the value
    // starts after the first slope. For turns the stride is 12 and the start 4, which puts the
    // value of key 2 at 28.
    Keys keys{read(sampler.input, 1), read(sampler.output, parts), parts * (curved ? 3 : 1),
              curved ? parts : 0, sampler.interpolation == "STEP"};
    // around() needs at least one key and looks up values by key number, so there must be a full
    // stride for each time.
    if (keys.times.empty() || keys.values.size() < keys.times.size() * keys.stride)
      throw Broken{"a motion lacks keys"};
    return keys;
  }

  const std::string& name_;
  const tinygltf::Model& model_;
  std::vector<int32_t> roots_;
  std::vector<int32_t> order_;  // of the objects, parents first; -1 outside of the scene
};

// Pictures stay as they are in the file.
bool keepImage(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
               int size, void*) {
  image->image.assign(bytes, bytes + size);
  return true;
}

}  // namespace

MadeFigure readGltf(const std::string& name, const std::string& path, const std::string& shownAs) {
  MadeFigure made;
  tinygltf::TinyGLTF loader;
  loader.SetImageLoader(keepImage, nullptr);
  tinygltf::Model model;
  std::string error, warning;
  // The ending chooses the reader: ".glb" in lower case is read as binary, anything else as text.
  const bool isRead = path.ends_with(".glb") ? loader.LoadBinaryFromFile(&model, &error, &warning, path)
                                             : loader.LoadASCIIFromFile(&model, &error, &warning, path);
  if (!isRead) {
    made.problems.push_back({shownAs, 0, "can't be read: " + std::string(trimmed(error))});
    return made;
  }
  // If the conversion stops, what was made before stays in the result beside the problem, so the
  // problems have to be looked at first.
  try {
    Converter(name, model).convert(made);
  } catch (const Broken& broken) {
    made.problems.push_back({shownAs, 0, broken.what});
  }
  return made;
}

}  // namespace pack
