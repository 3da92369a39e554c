#pragma once
// Renderer: draws a mesh at its object, on its object's layer. MeshRenderer
// draws one that stands still in itself, SkinnedRenderer one that bones move.
//
// A renderer's materials are its own: it copies those of its template when it
// is made, so two models never change each other. Whoever sets other ones
// shares them. Switching a renderer off hides its mesh and nothing else; bones,
// colliders and rules go on.

#include <unordered_set>
#include <vector>

#include "engine/model/material.h"
#include "engine/model/mesh.h"
#include "engine/object/component.h"

namespace engine {

Bounds boundsOf(const Mesh* mesh,
                const std::vector<Affine>& pose);  // in the world, as it stands in that pose

class Renderer : public Component {
  CLASS(Renderer, Component)

  Ref<Mesh> mesh;
  std::vector<Ref<Material>> materials;  // one for each slot of the mesh; the
                                         // last one serves those left over
  bool castsShadow = true;
  FIELDS(mesh, materials, castsShadow)

  Material* material(size_t slot = 0) const;
  Bounds bounds() const;  // in the world
  // One for each bone of the mesh, or a single one: from the model's space at
  // rest to the world.
  virtual const std::vector<Affine>& pose() const;

  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onDestroyed() override;

  static const std::vector<Ref<Renderer>>& shown();  // in the order of their showing

 protected:
  mutable std::vector<Affine> pose_;

 private:
  std::vector<Ref<Material>> own_;  // the copies, which end with it
};

class MeshRenderer final : public Renderer {
  CLASS(MeshRenderer, Renderer)
};

class SkinnedRenderer final : public Renderer {
  CLASS(SkinnedRenderer, Renderer)

  Ref<SceneObject> skeleton;  // the bones are found by name below it; none:
                              // below the renderer's parent
  FIELDS(skeleton)

  void rebind() { bones_.clear(); }  // finds the bones again, after parts were exchanged
  const SceneObject* skeletonRoot() const;
  // A bone that is missing leaves its corners with the object.
  const std::vector<Affine>& pose() const override;

 private:
  void bind(const SceneObject* root) const;

  mutable std::vector<Ref<SceneObject>> bones_;
  mutable Ref<const SceneObject> boundTo_;
  mutable Ref<Mesh> boundMesh_;
};

// Finds what belongs together as one figure, such as a body, the hair on its
// head and the weapon in its hand: the outermost object above a mesh whose
// bones move meshes, or else the mesh's own. As things are when it is first
// asked.
class Figures {
 public:
  const SceneObject* of(const SceneObject* object);

 private:
  std::unordered_set<const SceneObject*> skeletons_;
};

// A mesh as it stood at one moment, drawn without any object for the main
// camera until its maker ends it: after-images and the like. Its materials are
// its own.
class StillImage {
 public:
  explicit StillImage(const Renderer& renderer);
  ~StillImage();
  StillImage(const StillImage&) = delete;
  Mesh* mesh() const { return mesh_; }
  const std::vector<Affine>& pose() const { return pose_; }
  const std::vector<Ref<Material>>& materials() const { return materials_; }
  const void* figure() const { return figure_; }  // the same for images of one figure; it may be gone
  const Vec3& place() const { return place_; }    // of the figure
  static const std::vector<StillImage*>& all();

 private:
  Ref<Mesh> mesh_;
  const void* figure_;
  Vec3 place_;
  std::vector<Affine> pose_;
  std::vector<Ref<Material>> materials_;
};

}  // namespace engine
