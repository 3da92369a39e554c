/*
 * Reads a figure's text and makes its meshes, its materials and the tree of objects that puts the
 * meshes on bones. makeFigure leads: it reads the figure, stops if that brought problems, has
 * meshesOf build the meshes, adds the materials and writes a material's name into slot 0 of each
 * mesh. TreeMaker comes last, because its renderers copy those names out of the slots. Problems
 * are gathered in the result, so a caller has to look there.
 */
#include "figure_maker.h"

using namespace engine;

namespace pack {

namespace {

Json numbers(const Vec3& v) { return Json(Json::Array{double{v.x}, double{v.y}, double{v.z}}); }

// Gives "#RRGGBB". Adding 0.5 rounds to the nearest step: a part of 0.5 becomes 128, written as
// "80". The clamp keeps the value at 255 or less, so both digits stay inside the table of sixteen.
std::string text(const Color& color) {
  std::string hex = "#";
  for (const float part : {color.r, color.g, color.b}) {
    const auto value = static_cast<size_t>(clamp01(part) * 255 + 0.5f);
    hex += {"0123456789ABCDEF"[value / 16], "0123456789ABCDEF"[value % 16]};
  }
  return hex;
}

// --- The template: bones, and what is drawn on them

class TreeMaker {
 public:
  // Both members are references, so the figure has to outlive the maker.
  explicit TreeMaker(const Figure& figure) : figure_(figure), bones_(figure.skeleton.bones) {}

  Json make(const std::string& name, const std::vector<NamedMesh>& meshes) {
    Json children = Json::array();
    // Starts at the bones without a parent; bone() brings in the rest by calling itself for the
    // children.
    for (size_t i = 0; i < bones_.size(); ++i)
      if (bones_[i].parent < 0) children.add(bone(i));
    for (const NamedMesh& mesh : meshes) children.add(renderer(name, mesh));

    Json root = Json::object();
    root.set("name", name);
    Json components = Json::array();
    if (!figure_.swings.empty()) components.add(springs());
    if (!figure_.piece.bone.empty())
      components.add(Json::object()
                         .set("class", "AttachObject")
                         .set("kBoneName", figure_.piece.bone)
                         .set("kSlotType", figure_.piece.slot));
    if (!components.items().empty()) root.set("components", std::move(components));
    return root.set("children", std::move(children));
  }

 private:
  Json bone(size_t index) const {
    const Skeleton::Bone& own = bones_[index];
    Json object = Json::object();
    object.set("name", own.name);
    // A piece is put where the bone is that it hangs on, so its own first bone lies in the middle.
    const bool isPutThere = own.parent < 0 && !figure_.piece.bone.empty();
    if (const Vec3 place = figure_.skeleton.placeInParent(index); place != Vec3() && !isPutThere)
      object.set("position", numbers(place));
    if (own.name == "root" && figure_.scale != 1)
      object.set("scale", numbers({figure_.scale, figure_.scale, figure_.scale}));
    // A bump is given in the figure's space, so its start is taken relative to the bone's place.
    // The way is a difference of two places and needs no such step.
    for (const Figure::Bump& bump : figure_.bumps)
      if (static_cast<size_t>(bump.bone) == index)
        object.at("components")
            .add(Json::object()
                     .set("class", "SpringCollider")
                     .set("center", numbers(bump.from - own.place))
                     .set("way", numbers(bump.to - bump.from))
                     .set("radius", double{bump.radius}));
    for (size_t i = 0; i < bones_.size(); ++i)
      if (bones_[i].parent == static_cast<int32_t>(index)) object.at("children").add(bone(i));
    return object;
  }

  static Json renderer(const std::string& name, const NamedMesh& mesh) {
    const bool moves = !mesh.data.bones.empty();
    Json component = Json::object();
    component.set("class", moves ? "SkinnedRenderer" : "MeshRenderer")
        .set("mesh", name + "_" + mesh.name)
        .set("materials", Json::array().add(mesh.data.slots[0].material));
    if (mesh.name == kHalos) component.set("castsShadow", false);
    Json object = Json::object();
    object.set("name", mesh.name).set("components", Json::array().add(std::move(component)));
    return mesh.isOff ? object.set("active", false) : object;
  }

  // The tip is stored relative to its bone, and bones are named by their path from the top. A bone
  // with two bumps stands twice among the colliders.
  Json springs() const {
    Json swinging = Json::array(), colliders = Json::array();
    for (const Figure::Swing& swing : figure_.swings) {
      Json bone = Json::object();
      bone.set("bone", path(swing.bone))
          .set("tip", numbers(swing.tip - bones_[static_cast<size_t>(swing.bone)].place))
          .set("drag", double{swing.drag})
          .set("stiff", double{swing.stiff})
          .set("weight", double{swing.weight});
      if (swing.out != Vec3()) bone.set("out", numbers(swing.out));
      swinging.add(std::move(bone));
    }
    for (const Figure::Bump& bump : figure_.bumps) colliders.add(path(bump.bone));
    return Json::object()
        .set("class", "SpringBones")
        .set("bones", std::move(swinging))
        .set("colliders", std::move(colliders));
  }

  // Climbs to the bone without a parent and joins the names on the way back, as in
  // "root/spine/head".
  std::string path(int32_t bone) const {
    const Skeleton::Bone& own = bones_[static_cast<size_t>(bone)];
    return own.parent < 0 ? own.name : path(own.parent) + "/" + own.name;
  }

  const Figure& figure_;
  const std::vector<Skeleton::Bone>& bones_;
};

// --- Materials

constexpr std::string_view kRegions[] = {"R", "G", "B"};

// What dye changes starts from the colours that the text gives the regions.
void addDye(const Figure& figure, Json& values) {
  // Dye 0 means none, 1 to 3 choose R, G or B. The first tint of a region wins, since later ones
  // find its value set; tint.foot plays no part.
  for (const auto& [name, tint] : figure.tints) {
    if (tint.dye == 0) continue;
    const std::string region(kRegions[tint.dye - 1]);
    if (values.has("_PartsBase" + region)) continue;
    for (const char* value : {"_PartsBase", "_PartsOwn", "_PartsColor"})
      values.set(value + region, text(tint.top));
    values.set("_PartsColorMask", "unit:DyeMask");
  }
}

}  // namespace

MadeFigure makeFigure(const std::string& name, const FigureText& source, const SharedShapes& shared,
                      const std::string& drawing) {
  MadeFigure made;
  const Figure figure = readFigure(source, shared, made.problems);
  if (!made.problems.empty()) return made;
  made.meshes = meshesOf(figure, made.problems);

  Json values = Json::object();
  addDye(figure, values);
  // Whatever takes the place of all materials at once finds the face in any of them.
  if (!drawing.empty()) values.set("_MainTex", drawing);
  const auto addMaterial = [&](const std::string& material, const char* look, const Json& with) {
    made.materials.push_back({material, Json::object().set("look", look).set("values", with)});
    return material;
  };
  const std::string own = addMaterial(name, "builtin:Figure", values);
  // A variant copies the common values and changes the own colour of its regions, which are
  // numbered from 1. The figure itself counts as the first look, so variants[0] gets the ending
  // "_2".
  for (size_t i = 0; i < figure.variants.size(); ++i) {
    Json others = values;
    for (const auto& [region, color] : figure.variants[i])
      others.set(fillIn("_PartsOwn{0}", kRegions[static_cast<size_t>(region - 1)]), text(color));
    addMaterial(fillIn("{0}_{1}", name, i + 2), "builtin:Figure", others);
  }
  // meshesOf leaves the mesh's name in the slot; here the real material replaces it.
  for (NamedMesh& mesh : made.meshes) {
    std::string& material = mesh.data.slots[0].material;
    material = mesh.name == kHalos ? addMaterial(name + "_glow", "builtin:Glow", Json::object()) : own;
  }
  made.tree = TreeMaker(figure).make(name, made.meshes);
  return made;
}

}  // namespace pack
