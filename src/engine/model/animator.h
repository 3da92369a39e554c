#pragma once
// Animator: plays the states of a controller on the bones below its object.
//
// Each layer plays one state, which may be fading over into another one. Higher layers lie over lower ones by
// their weight. Bones are posed once a frame after routines and timelines; play() without a fade and sample()
// pose them at once, so that the next line sees them. Nothing of it needs a picture or a camera, and an
// animator never moves its own object.
//
// A state's time counts passes: 1.5 is the middle of the second one. A motion that doesn't loop stays at its
// last picture while its time goes on. An animator that is hidden keeps its states and their times.

#include <string>
#include <string_view>
#include <vector>

#include "engine/model/material_numbers.h"
#include "engine/model/motion.h"
#include "engine/object/component.h"

namespace engine {

class Animator : public Component {
  CLASS(Animator, Component)

  Ref<Controller> controller;
  float speed = 1;  // 0 holds the picture; a fade is held too
  FIELDS(controller, speed)

  // --- Playing. Each begins anew and gives the length in seconds; 0, with nothing changed, for a state that
  // the controller lacks. `from` is a share of the motion: 1 shows its end, above 1 a loop wraps.
  float play(std::string_view state, int32_t layer = 0, float from = 0);
  // Until the fade has ended, the old state stays the current one and the new one is the next. The fade takes
  // a share of the length of the motion that plays now.
  float crossFade(std::string_view state, float share, int32_t layer = 0, float from = 0);
  void stop();  // nothing plays; the bones stay

  // --- What plays
  const Controller::State* current(int32_t layer = 0) const;  // null for none
  const Controller::State* next(int32_t layer = 0) const;     // null without a fade
  double time(int32_t layer = 0) const;                       // of the current one
  bool has(std::string_view state) const { return controller && controller->state(state); }

  // --- Layers. Weights are kept as they are set, and count as 0 to 1 when posing.
  float layerWeight(int32_t layer) const;
  void setLayerWeight(int32_t layer, float weight);

  // --- Bones
  // For timelines: poses them for this frame in place of the states, which stand still meanwhile and go on
  // when nobody drives any more. Several mix by their weights.
  void drive(const Motion& motion, float seconds, float weight = 1);
  void hold() { held_ = true; }                      // its time stands still for this frame
  void sample(const Motion& motion, float seconds);  // poses them once; what plays goes on afterwards
  void rebind();  // finds them again, after parts were exchanged or renamed; states, times and speed go on
  void pose();    // now, as the states stand

  void onShown() override;
  void onHidden() override;
  void onDestroyed() override;

  static void stepAll();  // once a frame, from the engine

 private:
  struct Playing {
    Ref<Controller> controller;  // that it was started from
    size_t state = 0;
    double time = 0;  // passes
    const Controller::State* get() const;
    void advance(float seconds);
  };
  struct Layer {
    float weight = 0;
    Playing now, next;
    float fade = 0, fadeLength = 0;  // seconds; no fade runs at length 0
    std::vector<BonePlace> held;     // a fade that was broken off goes on from this pose
  };
  struct Bone {
    std::string name;
    Ref<SceneObject> object;
    BonePlace atRest;
  };
  struct Bound {
    Ref<Motion> motion;
    std::vector<size_t> bones;              // for each of its tracks
    std::vector<Ref<SceneObject>> targets;  // for each of its value tracks
  };
  struct Driver {
    Ref<Motion> motion;
    float seconds;
    float weight;
  };

  std::vector<Layer>& layers();
  Layer* layer(int32_t index);
  const Layer* layer(int32_t index) const;
  static bool find(const Controller* controller, std::string_view state, Playing& into);
  void step(float seconds);
  void follow(Layer& layer);  // states that lead to others

  void find(Bone& bone) const;
  const Bound& bind(const Motion& motion);
  void mix(const Motion& motion, float seconds, float weight, std::vector<BonePlace>& into);
  void mix(Layer& layer, float weight, std::vector<BonePlace>& into);
  void write(const std::vector<BonePlace>& pose);
  void writeValues(const Motion& motion, float seconds, float weight);

  std::vector<Layer> layers_;
  Ref<Controller> known_;  // whose layers these are
  std::vector<Bone> bones_;
  std::vector<Bound> bound_;
  std::vector<Driver> drivers_;
  BorrowedNumbers numbers_;  // that motions say, for as long as they do
  bool held_ = false;
};

}  // namespace engine
