#pragma once
// SpringBones: hair, cloth and lamps that follow what they hang on, after everything else has posed the
// model.
//
// Each bone swings about its own place and drags those below it along. Bones keep clear of the balls in the
// list, which lie on other bones. Switched off, they hang as the model's rest has them.

#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

// A ball on a bone that swinging bones keep clear of, drawn out as far as `way` goes.
class SpringCollider : public Component {
  CLASS(SpringCollider, Component)
  Vec3 center, way;
  float radius = 0.06f;  // metres at the model's scale of 1
  FIELDS(center, way, radius)
};

class SpringBones : public Component {
  CLASS(SpringBones, Component)

  struct Bone {
    Ref<SceneObject> bone;
    Vec3 tip;  // in the bone's own space at rest
    float drag = 0.2f;
    float stiff = 0.035f;
    float weight = 0.35f;
    Vec3 out;  // strips of skirts are pushed this way, seen from the parent; 0 for all else
    FIELDS(bone, tip, drag, stiff, weight, out)
  };
  std::vector<Bone> bones;  // parents first
  std::vector<Ref<SpringCollider>> colliders;
  FIELDS(bones, colliders)

  void rest();                   // as if nothing had moved: after the model was placed elsewhere
  void hold() { held_ = true; }  // they stay as they are for this frame

  void onShown() override;
  void onHidden() override;
  static void stepAll();  // once a frame, from the engine, after everything else that poses

 private:
  struct Tip {
    Vec3 now, before;  // in the world
    Quat atRest;       // of the bone in its parent
    size_t anchor = 0;
  };
  struct Anchor {  // what others pose and tips hang on, such as a head
    Ref<SceneObject> object;
    Affine place;
  };
  struct Ball {  // drawn out along the way
    Vec3 from, way;
    float radius;
    Vec3 nearest(const Vec3& point) const;
  };
  void begin();
  size_t anchorOf(SceneObject* bone);
  void carry();
  void step(float seconds);
  void swing(const std::vector<Ball>& balls);
  static Vec3 clear(const Vec3& from, Vec3 tip, const Vec3& out, const Ball& ball);

  std::vector<Tip> tips_;
  std::vector<Anchor> anchors_;
  Vec3 place_;         // of the model when the tips were moved last
  float waiting_ = 0;  // seconds that no step has taken yet
  bool held_ = false;
};

}  // namespace engine
