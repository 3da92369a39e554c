#include "engine/model/renderer.h"

#include <algorithm>

#include "engine/model/bones.h"
#include "engine/object/scene_object.h"

namespace engine {

REGISTER_CLASS(Renderer)
REGISTER_CLASS(MeshRenderer)
REGISTER_CLASS(SkinnedRenderer)

static std::vector<Ref<Renderer>> shownRenderers;
static std::vector<StillImage*> stillImages;

// One that serves several slots stays one.
static std::vector<Ref<Material>> copiesOf(const std::vector<Ref<Material>>& materials) {
  std::vector<Ref<Material>> copies;
  for (size_t i = 0; i < materials.size(); ++i) {
    const auto same =
        std::find(materials.begin(), materials.begin() + static_cast<ptrdiff_t>(i), materials[i]);
    const auto earlier = static_cast<size_t>(same - materials.begin());
    copies.push_back(!materials[i] ? nullptr
                     : earlier < i ? copies[earlier].get()
                                   : Material::copyOf(*materials[i]));
  }
  return copies;
}

static void destroyAll(const std::vector<Ref<Material>>& materials) {
  for (const Ref<Material>& material : materials) destroy(material.get());
}

// --- Renderer

Material* Renderer::material(size_t slot) const {
  return materials.empty() ? nullptr : materials[std::min(slot, materials.size() - 1)].get();
}

const std::vector<Affine>& Renderer::pose() const {
  pose_.assign(mesh ? std::max<size_t>(mesh->bones().size(), 1) : 1, object()->toWorld());
  return pose_;
}

Bounds Renderer::bounds() const { return boundsOf(mesh, pose()); }

Bounds boundsOf(const Mesh* mesh, const std::vector<Affine>& pose) {
  Bounds bounds;
  if (!mesh) return bounds;
  if (mesh->bones().empty()) {
    const Bounds& box = mesh->bounds();
    if (box.empty()) return bounds;
    for (const float x : {box.min.x, box.max.x})
      for (const float y : {box.min.y, box.max.y})
        for (const float z : {box.min.z, box.max.z}) bounds.add(pose[0] * Vec3{x, y, z});
    return bounds;
  }
  for (size_t i = 0; i < pose.size(); ++i) {
    const Mesh::Ball& ball = mesh->reach()[i];
    if (ball.radius < 0) continue;
    const Affine& place = pose[i];
    const float radius = ball.radius * std::max({length(place.x), length(place.y), length(place.z)});
    const Vec3 center = place * ball.center, reach{radius, radius, radius};
    bounds.add(center - reach);
    bounds.add(center + reach);
  }
  return bounds;
}

void Renderer::onCreated() { materials = own_ = copiesOf(materials); }
void Renderer::onShown() { shownRenderers.push_back(this); }
void Renderer::onHidden() {
  std::erase_if(shownRenderers, [this](const Ref<Renderer>& r) { return !r || r == this; });
}
void Renderer::onDestroyed() { destroyAll(own_); }

const std::vector<Ref<Renderer>>& Renderer::shown() { return shownRenderers; }

// --- SkinnedRenderer

const SceneObject* SkinnedRenderer::skeletonRoot() const {
  if (skeleton) return skeleton;
  return object()->parent() ? object()->parent() : object();
}

void SkinnedRenderer::bind(const SceneObject* root) const {
  boundTo_ = root;
  boundMesh_ = mesh;
  bones_.clear();
  for (const MeshData::Bone& bone : mesh->bones()) bones_.push_back(findBone(*root, bone.name));
}

const std::vector<Affine>& SkinnedRenderer::pose() const {
  if (!mesh || mesh->bones().empty()) return Renderer::pose();
  const SceneObject* root = skeletonRoot();
  if (bones_.empty() || boundTo_ != root || boundMesh_ != mesh) bind(root);

  pose_.resize(bones_.size());
  for (size_t i = 0; i < bones_.size(); ++i)
    pose_[i] = bones_[i] ? bones_[i]->toWorld() * mesh->bones()[i].fromRest : object()->toWorld();
  return pose_;
}

// --- Figures

const SceneObject* Figures::of(const SceneObject* object) {
  if (skeletons_.empty())
    for (const Ref<Renderer>& renderer : shownRenderers)
      if (renderer && renderer->classInfo().isA(SkinnedRenderer::staticClass()))
        skeletons_.insert(static_cast<const SkinnedRenderer&>(*renderer).skeletonRoot());
  const SceneObject* figure = object;
  for (; object; object = object->parent())
    if (skeletons_.contains(object)) figure = object;
  return figure;
}

// --- StillImage

StillImage::StillImage(const Renderer& renderer)
    : mesh_(renderer.mesh), pose_(renderer.pose()), materials_(copiesOf(renderer.materials)) {
  const SceneObject* figure = Figures().of(renderer.object());
  figure_ = figure;
  place_ = figure->worldPosition();
  stillImages.push_back(this);
}

StillImage::~StillImage() {
  std::erase(stillImages, this);
  destroyAll(materials_);
}

const std::vector<StillImage*>& StillImage::all() { return stillImages; }

}  // namespace engine
