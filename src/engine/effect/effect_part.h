#pragma once
// EffectPart: one kind of thing that an effect is made of: particles, a trail, a beam, a picture. The cameras
// of its layer draw it into the scene, among what is see-through. Below a ParticleGroup it lies in the
// interface, below a ModelGroup among the models of a screen.
//
// Lengths are those of the space that it lies in: metres in the scene, units in the interface.

#include <string>
#include <vector>

#include "engine/object/component.h"
#include "engine/ui/atlas.h"
#include "engine/ui/sprite.h"

namespace engine {

class EffectCanvas;

class EffectPart : public Component {
  CLASS(EffectPart, Component)

  Ref<Atlas> atlas;
  std::string spriteName;    // without one it is plain
  Ref<Texture> texture;      // in place of the atlas: a picture that rules choose
  Blend blend = Blend::Add;  // or Normal
  Color color;               // what all of it is multiplied with
  int32_t queue = 3000;      // higher ones lie above lower ones, then nearer ones above others
  FIELDS(atlas, spriteName, texture, blend, color, queue)

  virtual void draw(EffectCanvas& canvas) const = 0;
  // How far it may reach from its object, in the world; what lies beside the picture isn't drawn.
  virtual float reach() const;

  void onShown() override;
  void onHidden() override;
  static const std::vector<EffectPart*>& shown();  // in the order of their showing
};

// A value that changes along a life or a line: some values at even distances, with straight lines between.
template <class T>
T valueAt(const std::vector<T>& values, float part) {
  if (values.empty()) return {};
  const float place = clamp01(part) * static_cast<float>(values.size() - 1);
  const auto before = static_cast<size_t>(place);
  return before + 1 < values.size()
             ? lerp(values[before], values[before + 1], place - static_cast<float>(before))
             : values[before];
}

}  // namespace engine
