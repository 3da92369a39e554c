/*
 * Sorts what a camera sees into lists of slots to draw. gather() stores the camera's matrix, place
 * and direction, which the tests further down read, then collects the models shown on its layers,
 * and the still images for the main camera. From these models come the solid, see-through and sky
 * slots, and apart from them the slots that throw shadows. Slots name their model by its index and
 * point to materials, so they hold only until the next gather().
 */
#include "engine/model/seen_models.h"

#include <algorithm>
#include <tuple>

#include "engine/model/shadow.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"

namespace engine {

constexpr int32_t kFirstSeeThrough = 2500;  // of the queue's numbers
constexpr float kNearForm = 0.42f;          // part of the picture's height from which on
                                            // a mesh shows its near form
constexpr float kShadowReach = 30;          // metres from the camera

const Material* SeenModel::material(size_t slot) const {
  // A mesh with more slots than materials uses the last one for the rest: with 2 materials, slot 3
  // gets number 1. The list must not be empty, which add() sees to.
  const Material* material = (*materials)[std::min(slot, materials->size() - 1)];
  return material && material->look() ? material : nullptr;
}

// The material must have a look, as those from SeenModel::material() do.
static bool isFigure(const Material& material) {
  const std::string& program = material.look()->program;
  return program == "figure" || program == "dissolve" || program == "reflection";
}

static float opacityOf(const Material& material) {
  // A material without a color counts as opaque.
  return material.has("_Color") ? material.color("_Color").a : 1;
}

float halfHeight(const Camera& camera, float distance) {
  return length(camera.viewportToWorld({0.5f, 1, distance}) - camera.viewportToWorld({0.5f, 0.5f, distance}));
}

// Shared by all cameras. The pointers are only compared, never followed.
static std::vector<const SceneObject*> setApartObjects;

void SeenModels::setApart(const SceneObject& top, bool apart) {
  // Erasing first keeps one entry per object, so that a single call with false undoes any number
  // with true.
  std::erase(setApartObjects, &top);
  if (apart) setApartObjects.push_back(&top);
}

const SceneObject* SeenModels::apartAbove(const SceneObject* object) {
  if (setApartObjects.empty()) return nullptr;
  // The search begins with the object itself, and the nearest one set apart wins if several lie
  // above each other.
  while (object && std::find(setApartObjects.begin(), setApartObjects.end(), object) == setApartObjects.end())
    object = object->parent();
  return object;
}

void SeenModels::gather(const Camera& camera, const SceneObject* apart) {
  camera_ = &camera;
  // Only an orthographic camera that gathers for an object set apart skips the near and far sides.
  // Models there count whatever their depth.
  cullsDepths_ = !apart || !camera.orthographic;
  toPicture_ = camera.matrix();
  eye_ = camera.object()->worldPosition();
  forward_ = camera.object()->forward();
  models_.clear();
  for (auto* slots : {&solid_, &skies_, &seeThrough_, &casters_}) slots->clear();
  figures_ = {};

  const uint32_t layers = camera.layerMask();
  for (const Ref<Renderer>& renderer : Renderer::shown()) {
    const SceneObject* object = renderer ? renderer->object() : nullptr;
    // With no object given, this takes those for which apartAbove() finds none, so a model set
    // apart leaves the usual picture.
    if (object && layers >> object->layer() & 1 && apartAbove(object) == apart)
      add({renderer->mesh, &renderer->pose(), &renderer->materials, object, nullptr, object->layer()});
  }
  if (!apart && !StillImage::all().empty() && &camera == Camera::main())
    for (const StillImage* image : StillImage::all())
      add({image->mesh(), &image->pose(), &image->materials(), nullptr, image});
  for (size_t model = 0; model < models_.size(); ++model) {
    addSlots(model);
    addCaster(model);
  }

  const auto solidOrder = [this](const SeenSlot& slot) {
    const Mesh* mesh = slot.isFigure ? models_[slot.model].mesh : nullptr;
    // False sorts before true, which puts figures first. Only figures are grouped by mesh; for the
    // rest the key is null and the range and distance decide.
    return std::tuple(!slot.isFigure, slot.material->queue, slot.material->look(), mesh, slot.range.first,
                      slot.distance);
  };
  std::sort(solid_.begin(), solid_.end(),
            [&](const SeenSlot& a, const SeenSlot& b) { return solidOrder(a) < solidOrder(b); });
  // Brings casters with the same mesh together, and stable sorting leaves its slots in the order
  // they were added.
  std::stable_sort(casters_.begin(), casters_.end(), [this](const SeenSlot& a, const SeenSlot& b) {
    return models_[a.model].mesh < models_[b.model].mesh;
  });
  const auto seeThroughOrder = [](const SeenSlot& slot) {
    // The negated distance puts the farthest first within a queue: -12 comes before -5. The last
    // key keeps the parts of two figures at the same distance from mixing.
    return std::tuple(slot.material->queue, -slot.distance, slot.whole);
  };
  std::stable_sort(seeThrough_.begin(), seeThrough_.end(), [&](const SeenSlot& a, const SeenSlot& b) {
    return seeThroughOrder(a) < seeThroughOrder(b);
  });
}

void SeenModels::add(SeenModel model) {
  if (model.materials->empty()) return;
  model.bounds = boundsOf(model.mesh, *model.pose);
  models_.push_back(model);
}

void SeenModels::addSlots(size_t number) {
  const SeenModel& model = models_[number];
  if (model.mesh && !isSeen(model.bounds)) return;
  // A sky without a mesh has no bounds to test and passes once, for its first material.
  const size_t slots = model.mesh ? model.mesh->slots().size() : 1;
  for (size_t slot = 0; slot < slots; ++slot) {
    const Material* material = model.material(slot);
    if (!material) continue;
    SeenSlot seen{number, material};
    const bool isSky = material->look()->program == "sky";
    if (isSky) skies_.push_back(seen);
    if (isSky || !model.mesh) continue;

    const MeshData::Slot& forms = model.mesh->slots()[slot];
    // The near form also stands in where a slot has no battle form.
    seen.range = forms.battle.count == 0 || showsNearForm(model.bounds) ? forms.near : forms.battle;
    seen.isFigure = isFigure(*material);
    seen.opacity = opacityOf(*material);
    if (seen.opacity <= 0 || seen.range.count == 0) continue;
    // A fading figure changes lists whatever its queue: at an opacity of 0.5 it is see-through
    // even with queue 2000.
    const bool seeThrough = material->queue >= kFirstSeeThrough || (seen.isFigure && seen.opacity < 1);
    Vec3 middle = model.bounds.center();
    if (seeThrough && seen.isFigure) {
      const SceneObject* figure = model.object ? figures_.of(model.object) : nullptr;
      seen.whole = figure ? figure : model.image->figure();
      // All parts take the figure's own place, hence one distance. Measured from their own
      // centers, other things could be sorted in between them.
      middle = figure ? figure->worldPosition() : model.image->place();
    }
    seen.distance = dot(middle - eye_, forward_);
    (seeThrough ? seeThrough_ : solid_).push_back(seen);
  }
}

void SeenModels::addCaster(size_t number) {
  const SeenModel& model = models_[number];
  if (!model.object || !model.mesh || model.bounds.empty()) return;
  const Vec3 away = model.bounds.center() - eye_;
  // Behind the camera, a model counts up to the diagonal of its bounds: with one of 2 m, a center
  // 1 m behind stays and one 3 m behind goes.
  if (length(away) > kShadowReach || dot(away, forward_) < -length(model.bounds.size())) return;
  const auto* renderer = model.object->get<Renderer>();
  const auto covers = [&](const Shadow* shadow) { return shadow->covers(*model.object); };
  if (!(renderer && renderer->castsShadow) &&
      std::none_of(Shadow::shown().begin(), Shadow::shown().end(), covers))
    return;
  for (size_t slot = 0; slot < model.mesh->slots().size(); ++slot) {
    const Material* material = model.material(slot);
    // Figures that are less than half opaque throw no shadow.
    if (!material || !isFigure(*material) || opacityOf(*material) < 0.5f) continue;
    const MeshData::Slot& forms = model.mesh->slots()[slot];
    casters_.push_back({.model = number,
                        .material = material,
                        .range = forms.battle.count ? forms.battle : forms.near,
                        .isFigure = true});
  }
}

// Tells whether a box may be in the picture. It is left out only when all eight corners lie beyond
// the same side, so some boxes that miss the picture near its corners still pass.
bool SeenModels::isSeen(const Bounds& bounds) const {
  if (bounds.empty()) return false;
  if (!camera_->culls) return true;
  std::array<int, 6> outside{};  // corners beyond each side of the picture
  for (const float x : {bounds.min.x, bounds.max.x})
    for (const float y : {bounds.min.y, bounds.max.y})
      for (const float z : {bounds.min.z, bounds.max.z}) {
        const auto row = [&](size_t i) {
          // The matrix is stored by columns, so the parts of a row lie four apart.
          return toPicture_[i] * x + toPicture_[i + 4] * y + toPicture_[i + 8] * z + toPicture_[i + 12];
        };
        // This is w, and the picture spans -w to w. Comparing instead of dividing avoids a
        // division by zero: with w 5, an x of 6 is beyond one side.
        const float edge = row(3);
        for (size_t axis = 0; axis < (cullsDepths_ ? 3 : 2); ++axis) {
          outside[axis * 2] += row(axis) < -edge;
          outside[axis * 2 + 1] += row(axis) > edge;
        }
      }
  return std::find(outside.begin(), outside.end(), 8) == outside.end();
}

bool SeenModels::showsNearForm(const Bounds& bounds) const {
  if (screen::qualityLevel() == 0) return false;
  // The lower limit keeps the distance positive for meshes whose center is beside or behind the
  // eye.
  const float distance = std::max(dot(bounds.center() - eye_, forward_), 0.1f);
  const Vec3 size = bounds.size();
  // If half the picture's height there is 2 m, the limit is 2 * 2 * 0.42 = 1.68 m, and a mesh 1.8
  // m tall shows its near form.
  return std::max({size.x, size.y, size.z}) > 2 * halfHeight(*camera_, distance) * kNearForm;
}

}  // namespace engine
