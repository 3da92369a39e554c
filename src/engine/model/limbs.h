#pragma once
// Limbs: lets a two-legged figure look at things and reach for them, over what its animators do.
//
// It finds the limbs by the usual names of bones; those that are missing are left out. Targets may move in
// steps, the pose follows in every frame.

#include <array>

#include "engine/object/component.h"

namespace engine {

class Limbs : public Component {
  CLASS(Limbs, Component)

  NESTED_ENUM(Part, int32_t, LeftFoot, RightFoot, LeftHand, RightHand, Head, Chest, Hips, LeftElbow,
              RightElbow)
  static constexpr size_t kPartCount = 9;

  struct Target {
    Ref<SceneObject> object;  // none: the part does as the animators say
    float weight = 0;         // of the place
    float turnWeight = 0;     // of the rotation; a head and a chest look toward their target instead
    FIELDS(object, weight, turnWeight)
  };
  std::array<Target, kPartCount> targets;
  FIELDS(targets)

  Target& target(Part part) { return targets[static_cast<size_t>(part)]; }
  SceneObject* bone(Part part) const;  // null for a limb that is missing

  void onShown() override;
  void onHidden() override;
  static void stepAll();  // once a frame, from the engine
};

}  // namespace engine
