#pragma once
// StoryActor: somebody on the stage of a story, whether a figure or a picture: where one stands, how large,
// how bright, and how one comes and goes.
//
// Who stands where is told in slots, from 0 in the middle to the right, and in depths: the lower one stands
// in front. Until it gets a slot it waits beside the screen. Durations are seconds, and 0 is at once.

#include "core/prelude.h"
#include "engine/ui/tween.h"

class StoryActor : public Component {
  CLASS(StoryActor, Component)

  NESTED_ENUM(eStoryCharUnitState, int32_t, Talk = 0, Listen = 1, Stand = 2, None = 3)

  // --- Place
  void SetPos(float slot);                                    // at the usual depth
  void MovePos(float slot, float duration, bool bNoneZaxis);  // true keeps its depth
  virtual void SetZAxis(float depth);
  void ReSetPosistion();                              // beside the screen again
  void SetRootPosY(float y);                          // UI units that it stands higher
  void SetCharRotation(float angle, float duration);  // degrees about the upright axis
  void SetCharLocalScale(float scale);
  void PlayShakeChar(float amount);  // UI units
  void StopShakeChar();              // it stays where it is

  // --- Light. Who listens is darker than the others.
  virtual void SetCharAlpha(bool away, float duration) = 0;              // or back
  virtual void SetCharAlpha(bool away, float slot, float duration) = 0;  // and then goes to that slot
  void Talk(float duration = 0) { ShadeAs(eStoryCharUnitState::Talk, duration); }
  void Listen(float duration = 0) { ShadeAs(eStoryCharUnitState::Listen, duration); }
  void Stand(float duration = 0) { ShadeAs(eStoryCharUnitState::Stand, duration); }
  eStoryCharUnitState UnitState() const { return m_unitState; }

  SceneObject* Root() const { return kRoot; }  // what is placed and turned

 protected:
  static constexpr Color kLit{1, 1, 1, 1}, kDimmed{0.5f, 0.5f, 0.5f, 1};

  void Init(float y);  // its feet or its middle, in UI units above the middle of the screen
  virtual void Shade(bool isDimmed, float duration) = 0;

  Ref<SceneObject> kRoot;
  float m_moveToPos = 0;  // the slot that it has, or goes to

 private:
  void ShadeAs(eStoryCharUnitState state, float duration);
  Routine Shake();

  Ref<Tween> move_;
  float m_localYaxisPos = 0;
  eStoryCharUnitState m_unitState = eStoryCharUnitState::None;
  RoutineHandle shake_;
  float m_shakeAmount = 1;
};
