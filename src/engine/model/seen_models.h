#pragma once
// SeenModels: what a camera sees of the models, in the order in which it is
// drawn. It needs no graphics card.

#include <array>
#include <vector>

#include "engine/model/renderer.h"

namespace engine {

class Camera;

// A mesh in the pose that it has now.
struct SeenModel {
  const Mesh* mesh;  // none for a sky
  const std::vector<Affine>* pose;
  const std::vector<Ref<Material>>* materials;
  const SceneObject* object;  // none for an image that stands still
  const StillImage* image;
  int32_t layer = 0;
  Bounds bounds;

  const Material* material(size_t slot) const;  // none also for one without a look
};

// One of its slots.
struct SeenSlot {
  size_t model;  // its number in SeenModels::all()
  const Material* material;
  MeshData::Range range;
  float distance = 0;  // from the camera, along its direction
  float opacity = 1;
  bool isFigure = false;        // drawn by a program for figures: with an outline and a shadow
  const void* whole = nullptr;  // the same for all parts of a see-through
                                // figure, which is drawn as a whole
};

float halfHeight(const Camera& camera, float distance);  // of what it sees there, in world units

class SeenModels {
 public:
  // Those below an object that was set apart, or all that are below none.
  void gather(const Camera& camera, const SceneObject* apart = nullptr);
  static void setApart(const SceneObject& top, bool apart);
  static const SceneObject* apartAbove(const SceneObject* object);  // null for none
  bool empty() const { return solid_.empty() && seeThrough_.empty() && skies_.empty(); }

  // Also those outside of the picture, whose shadows may lie in it.
  const std::vector<SeenModel>& all() const { return models_; }
  // Figures first: they hide much of the stage, whose pixels then cost nothing. Those with the same mesh
  // follow each other.
  const std::vector<SeenSlot>& solid() const { return solid_; }
  const std::vector<SeenSlot>& skies() const { return skies_; }
  const std::vector<SeenSlot>& seeThrough() const { return seeThrough_; }
  const std::vector<SeenSlot>& casters() const { return casters_; }  // of shadows

 private:
  void add(SeenModel model);
  void addSlots(size_t model);
  void addCaster(size_t model);
  bool isSeen(const Bounds& bounds) const;
  bool showsNearForm(const Bounds& bounds) const;

  const Camera* camera_ = nullptr;
  std::array<float, 16> toPicture_{};
  Vec3 eye_, forward_;
  bool cullsDepths_ = true;
  std::vector<SeenModel> models_;
  std::vector<SeenSlot> solid_, skies_, seeThrough_, casters_;
  Figures figures_;
};

}  // namespace engine
