#pragma once
// InGameCamera: follows the fight. It looks at the player in one of several ways; an attack may bring it
// nearer, shake it or lead it along an animation, and gives it back afterwards.

#include "core/prelude.h"
#include "engine/ui/clip_player.h"

class Unit;

class InGameCamera : public Component {
  CLASS(InGameCamera, Component)

  NESTED_ENUM(EMode, int32_t, DEFAULT = 0, SIDE = 1, FOCUS = 2, FIXED = 3, FOLLOW_PLAYER = 4, SIMPLE = 5,
              PVP = 6)
  static constexpr float DEFAULT_FOV = 55;

  EMode Mode = EMode::DEFAULT;
  int32_t sideLockAxis = 2;  // Unit::eAxisType; how a side view ties the fighters to a line
  Vec3 defaultDistance{0, 2.6f, -5};
  Vec2 defaultLookAt{0, 1.2f};

  // --- For an attack, in the default mode alone; zero keeps what it has
  virtual void SetUserSetting(const Vec3& /*distance*/, const Vec2& /*lookAt*/, bool /*lookAtPlayerBack*/,
                              float /*smoothTimeRatio*/, Unit* /*target*/, float /*FOV*/) {}
  virtual void SetUserSetting(const Vec3& /*distance*/, const Vec2& /*lookAt*/, const Vec3& /*targetPos*/) {}
  virtual void EndUserSetting() {}

  virtual void SetDefaultMode() { Mode = EMode::DEFAULT; }
  virtual void SetFollowPlayerMode(const Vec3& /*distance*/, const Vec2& /*lookAt*/, float /*smoothTime*/) {}
  virtual void TurnToTarget(const Vec3& /*target*/, float /*speed*/, bool /*reset*/) {}
  virtual void StopTurnToTarget() {}
  virtual void SetFollowSmoothTime(float /*smoothTime*/) {}  // seconds that it lags behind
  virtual void PlayShake(float /*duration*/, float /*power*/, float /*speed*/, float /*magnitude*/) {}
  virtual void PlayAnimation(Clip* /*clip*/, SceneObject* /*parent*/, bool /*initTransform*/) {}
  virtual void StopAni() {}
  virtual bool IsAnimationPlayingInPlayer() const { return false; }
  virtual void EnableMotionBlur(float /*duration*/, float /*gradation*/ = 0) {}
  virtual void ResetPostProcess() {}
  virtual void ExcludeCullingMask(int32_t /*layer*/) {}
  virtual void RestoreCullingMask() {}
};
