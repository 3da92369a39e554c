#pragma once
// Limbs: lets a two-legged figure reach for things and bend toward them, over what its animators do.
//
// It finds the limbs by the usual names of bones; those that are missing are left out. Targets may move in
// steps, the pose follows in every frame.

#include <array>

#include "engine/object/component.h"

namespace engine {

class Limbs : public Component {
  CLASS(Limbs, Component)

  // The body leans at its lower spine until the head is in line with the target, hands and feet are reached
  // with the whole limb, shoulders and thighs are moved themselves.
  NESTED_ENUM(Part, int32_t, Body = 0, LeftHand = 1, LeftShoulder = 2, RightHand = 3, RightShoulder = 4,
              LeftFoot = 5, LeftThigh = 6, RightFoot = 7, RightThigh = 8)
  static constexpr size_t kPartCount = 9;

  struct Target {
    Ref<SceneObject> object;  // none: the part does as the animators say
    float weight = 0;         // of its place
    float turnWeight = 0;     // of its rotation
    FIELDS(object, weight, turnWeight)
  };
  std::array<Target, kPartCount> targets;
  FIELDS(targets)

  Target& target(Part part) { return targets[static_cast<size_t>(part)]; }
  SceneObject* bone(Part part) const;  // null for one that is missing
  // Whether the body and all four limbs are there.
  bool isComplete() const;

  void onShown() override;
  void onHidden() override;
  static void stepAll();  // once a frame, from the engine, after the animators

 private:
  void step();
  void lean(SceneObject& spine, const Target& target);
  void reach(Part end, const Target& target);
};

}  // namespace engine
