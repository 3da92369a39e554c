#include "engine/model/model_rows.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <limits>
#include <numeric>

#include "engine/model/clear_view.h"
#include "engine/model/light.h"
#include "engine/object/scene_object.h"
#include "engine/render/shader.h"

namespace engine {

constexpr size_t kRows = 1024;      // that the card reads at once; these three as in common.glsl
constexpr size_t kMostAtOnce = 16;  // models
constexpr size_t kLightRows = 4;    // before a model's bones

// Those of one mesh lie side by side, so that one draw can take them in.
void ModelRows::send(const std::vector<SeenModel>& models, const SceneObject& camera) {
  models_ = &models;
  order_.resize(models.size());
  std::iota(order_.begin(), order_.end(), 0);
  std::stable_sort(order_.begin(), order_.end(),
                   [&](size_t a, size_t b) { return models[a].mesh < models[b].mesh; });
  const ClearView* view = camera.get<ClearView>();
  rows_.clear();
  firstRows_.resize(models.size());
  for (const size_t number : order_) {
    const SeenModel& model = models[number];
    firstRows_[number] = rows_.size();
    const Lighting light = Lighting::at(model.bounds.center(), model.layer, camera);
    const float makesWay = view && !view->spares(model.object) ? 1.0f : 0.0f;
    for (const Vec3& part : {light.sun, light.sunColor, light.lamp, light.lampColor})
      rows_.push_back({part.x, part.y, part.z, makesWay});
    for (const Affine& bone : *model.pose)
      for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        rows_.push_back({bone.x.*axis, bone.y.*axis, bone.z.*axis, bone.shift.*axis});
  }
  rows_.resize(rows_.size() + kRows);  // the last ones are read as a whole block, too

  if (!onCard_.name()) {
    GLint bytes = 256;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &bytes);
    alignment_ = std::max<size_t>(static_cast<size_t>(bytes) / sizeof(Vec4), 1);
    onCard_.make();
  }
  glBindBuffer(GL_UNIFORM_BUFFER, onCard_.name());
  glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(rows_.size() * sizeof(Vec4)), rows_.data(),
               GL_STREAM_DRAW);
}

static bool isMirrored(const SeenModel& model) {
  const Affine& place = model.pose->front();
  return dot(cross(place.x, place.y), place.z) < 0;
}

bool ModelRows::areAlike(const SeenSlot& a, const SeenSlot& b) const {
  const SeenModel &first = (*models_)[a.model], &second = (*models_)[b.model];
  return a.isFigure && b.isFigure && first.mesh == second.mesh && a.range.first == b.range.first &&
         isMirrored(first) == isMirrored(second) && a.material->looksLike(*b.material);
}

std::span<const SeenSlot> ModelRows::alike(std::span<const SeenSlot> slots) const {
  size_t count = 0, low = std::numeric_limits<size_t>::max(), high = 0;
  for (; count < std::min(slots.size(), kMostAtOnce); ++count) {
    const size_t model = slots[count].model, first = firstRows_[model];
    low = std::min(low, first);
    high = std::max(high, first + kLightRows + (*models_)[model].pose->size() * 3);
    if (count > 0 && (high > windowOf(low) + kRows || !areAlike(slots.front(), slots[count]))) break;
  }
  return slots.first(count);
}

void ModelRows::draw(std::span<const SeenSlot> alike, const Shader& shader) const {
  const SeenModel& model = (*models_)[alike.front().model];
  const MeshData::Range& range = alike.front().range;
  size_t low = std::numeric_limits<size_t>::max();
  for (const SeenSlot& slot : alike) low = std::min(low, firstRows_[slot.model]);
  const size_t window = windowOf(low);
  std::array<GLint, kMostAtOnce> starts{};
  std::transform(alike.begin(), alike.end(), starts.begin(),
                 [&](const SeenSlot& slot) { return static_cast<GLint>(firstRows_[slot.model] - window); });

  const auto count = static_cast<GLsizei>(alike.size());
  glUniform1iv(shader.places.starts, count, starts.data());
  glBindBufferRange(GL_UNIFORM_BUFFER, Shader::kModelsBlock, onCard_.name(),
                    static_cast<GLintptr>(window * sizeof(Vec4)), kRows * sizeof(Vec4));
  glFrontFace(isMirrored(model) ? GL_CW : GL_CCW);  // a mirrored one is inside out
  glBindVertexArray(model.mesh->handle());
  glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(range.count), GL_UNSIGNED_INT,
                          reinterpret_cast<const void*>(size_t{range.first} * sizeof(uint32_t)), count);
}

}  // namespace engine
