#pragma once
// Each side of the shooting gallery has a ring to aim with, in two halves: UIThrowScope on the screen, and in
// the world the box of a ThrowScope, which lies on the line through that ring and holds what a shot would
// hit.
//
// A ring keeps its side's place and follows the height of the target that is next there. The player only has
// to find the moment.

#include "core/prelude.h"
#include "engine/physics/collider.h"

class ThrowObj;

ENUM(eScopeDir, int32_t, None = 0, Left = 1, Right = 2)

// Where the screen shows a place of the gallery, as a child of that part of the interface.
Vec3 PlaceOnScreen(const SceneObject& parent, const Vec3& place);

class ThrowScope : public Component {
  CLASS(ThrowScope, Component)

  void SetBaxCast();                                 // looks what lies in it
  bool IsTrigger() const { return !_hits.empty(); }  // something does, and no shot has taken it yet
  bool ShotThrowTarget();                            // hits all of that; false for nothing

 private:
  std::vector<Ref<Collider>> _hits;
};

class UIThrowScope : public Component {
  CLASS(UIThrowScope, Component)

  eScopeDir kScoprDir = eScopeDir::None;
  Ref<ThrowScope> kThrowScope;
  Ref<SceneObject> kThrowOnObj, kThrowOffObj;  // one is shown while it holds a target, the other one else
  FIELDS(kScoprDir, kThrowScope, kThrowOnObj, kThrowOffObj)

  void SetScopeScale(float scaleValue);

  void onStarted() override { _originLocalPos = object()->position(); }
  void onFrame() override;

 private:
  Vec3 BesideTarget(const ThrowObj& target) const;
  void PlaceBox(const ThrowObj* target, const Vec3& seenAt);

  Vec3 _originLocalPos;
};
