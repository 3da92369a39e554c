#pragma once
// ModelRows: where the models of a picture stand, how their bones lie and what light falls on them, as the
// graphics card reads it. Figures that look the same are drawn in one go: twenty enemies of a kind cost
// little more than one.

#include <span>
#include <vector>

#include "engine/math/math.h"
#include "engine/model/seen_models.h"
#include "engine/render/graphics.h"

namespace engine {

class Shader;

class ModelRows {
 public:
  void send(const std::vector<SeenModel>& models, const SceneObject& camera);
  // Those at the front that one draw can take in, which is at least the first one.
  std::span<const SeenSlot> alike(std::span<const SeenSlot> slots) const;
  void draw(std::span<const SeenSlot> alike, const Shader& shader) const;

 private:
  bool areAlike(const SeenSlot& a, const SeenSlot& b) const;
  size_t windowOf(size_t row) const { return row / alignment_ * alignment_; }

  const std::vector<SeenModel>* models_ = nullptr;
  std::vector<Vec4> rows_;         // see common.glsl
  std::vector<size_t> firstRows_;  // of each model
  std::vector<size_t> order_;      // the models' numbers in the order of their rows
  size_t alignment_ = 16;          // the card can begin to read at each so manieth row
  CardObject onCard_{CardObject::Kind::Buffer};
};

}  // namespace engine
