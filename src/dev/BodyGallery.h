#pragma once
// The place to try bodies: a figure that walks, jumps, falls and is thrown, things in its way, areas that
// light up and probes that show what they find.

#include "dev/ColliderView.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

// A model with a body. Probes light it up.
class TestFigure : public Component {
  CLASS(TestFigure, Component)

  void lightUp(const Color& light) { light_ = light; }  // until the next frame

  void onLateFrame() override;

 private:
  Color light_;
  bool wasLit_ = false;
};

// Walks with W, A, S and D as the camera sees it, jumps with the space key and is thrown back with T.
class TestWalker : public Component {
  CLASS(TestWalker, Component)

  float speed = 4;
  FIELDS(speed)

  bool isGrounded() const;

  void onFrame() override;
  void onPhysicsStep() override;
  void onContactBegin(const Contact& contact) override { onContactStay(contact); }
  void onContactStay(const Contact& contact) override;

 private:
  Vec3 way() const;  // that the held keys lead, 0 or 1 long

  double lastOnGround_ = -1;
  std::string_view motion_;
};

// Lights up while somebody is in it.
class TestZone : public Component {
  CLASS(TestZone, Component)

  Color light;
  FIELDS(light)
  int32_t inside = 0;

  void onFrame() override;
  void onTriggerBegin(Collider&) override { ++inside; }
  void onTriggerEnd(Collider&) override { --inside; }
};

// Turns around itself and lights up what it finds: along its z, or in the space of its own collider, which is
// switched off.
class TestProbe : public Component {
  CLASS(TestProbe, Component)

  NESTED_ENUM(Kind, int32_t, Ray, Box, Sphere)
  Kind kind = Kind::Ray;
  float degreesPerSecond = 30;
  Ref<SceneObject> beam;  // 1 m long; as long as the ray then
  Color light;
  FIELDS(kind, degreesPerSecond, beam, light)
  std::string found;  // names

  void onFrame() override;

 private:
  std::vector<Collider*> find() const;
};

// Stays as far from its target as it was first.
class TestCamera : public Component {
  CLASS(TestCamera, Component)
  static constexpr LateFrame kLateFrame = LateFrame::Cameras;

  Ref<SceneObject> target;
  FIELDS(target)

  void onStarted() override { away_ = object()->position() - target->position(); }
  void onLateFrame() override;

 private:
  Vec3 away_;
  Follower follower_;
};

class UIBodyGallery : public UIScreen {
  CLASS(UIBodyGallery, UIScreen)

  Ref<TestWalker> kWalker;
  Ref<Label> kState;
  Ref<Label> kZones;
  std::vector<Ref<TestProbe>> kProbes;
  std::vector<Ref<Label>> kFound;  // one for each probe
  FIELDS(kWalker, kState, kZones, kProbes, kFound)

  void OnClick_Widgets();
  OPERATIONS(OnClick_Widgets)

  void onLateFrame() override;
};
