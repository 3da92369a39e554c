#pragma once
// UnitBody: how a unit stands and falls, and what moves it. It has one body and one main capsule; both may be
// missing, as with scenery.
//
// On the ground its weight holds it, in the air it is heavy and nobody pushes it away. A kinematic body goes
// through everything. The steps of an attack, a pull and a shake run as routines; a new one of its kind ends
// the old one.

#include "battle/unit/UnitState.h"

class UnitBody : public UnitState {
  CLASS(UnitBody, UnitState)

  // --- The body's state
  virtual void SetGroundedRigidBody();
  virtual bool SetFloatingRigidBody();  // false without body or capsule
  virtual void SetFallingRigidBody(bool useGravity);
  void SetKinematicRigidBody(bool kinematic, bool ignoreGravity);
  void SetDieRigidbody();
  void SetLockAxis(eAxisType axisType);  // ties it to a line
  void AddLockYAxis();

  // --- Putting it somewhere: touches nothing on the way and ends the speed it had
  void SetInitialPosition(const Vec3& pos, const Quat& rot, float Scale);
  void SetInitialRigidBodyPos(const Vec3& pos, const Quat& rot);

  // --- Moving it. Who is tied to a line, by itself or by a view from the side, never leaves it.
  void MoveTo(const Vec3& place);
  Vec3 OnLine(Vec3 place) const;  // as near as it gets to there

  // --- Walls and whom it walks into. Which layers meet counts for everybody.
  void IgnoreCollision();
  void RestoreCollision();
  void EnableRayCastCol(bool enable);
  virtual void CheckRaycastCollision();
  virtual std::optional<Vec3> IsCollisionWall(const Vec3& startPos,
                                              const Vec3& endPos);  // where it would stop
  Vec3 CheckCollisionWall(const Vec3& startPos, const Vec3& endPos) const;
  virtual void CheckVisible();
  bool IsBeforeGround(float dist) const;
  bool NeedEscape() const;  // a wall is right behind it

  // --- Its size
  float Height = 0;  // others
  Vec3 posOnGround;  // others; where it last stood
  Vec3 GetCenterPos() const override;
  virtual Vec3 GetHeadPos(float heightRatio) const;
  Vec3 GetColliderCenter() const override;
  float GetColliderRadius() const override;

  // --- The step forward of an attack
  struct StepForward {
    Vec3 dir;
    float remainTime = 0;  // seconds that the whole step takes
    float dist = 0;
    bool ignoreCollision = false;  // it passes through its target
    bool IgnoreY = false;          // and stays as high as it was
    float PosYOnStart = 0;
  };
  // Stops before its target, or goes through it; false while something holds it.
  virtual bool OnStepForward(float remainTime, float dist, bool ignoreTarget, float cutFrameLength,
                             bool ignoreY);
  void StartStepForward(Unit* target, float remainTime, float dist);  // 0: until they touch
  void StartStepForward(float remainTime, const Vec3& dest, Callback<void()> callbackOnEnd);
  void StartStepForward(float remainTime, const Vec3& dir, float dist, Callback<void()> callbackOnEnd);
  void StopStepForward();
  void SetStepForwardRatio(float distRatio, float speedRatio);  // of this step
  void SetStepForwardDir(const Vec3& dir) { m_stepForwardEvt.dir = dir; }

  // --- Pulled and shaken by hits
  virtual void Dragged(Unit* attacker, float speed);
  virtual void EndDragged();
  virtual void Shake();

  void onPhysicsStep() override;
  void onContactBegin(const Contact& contact) override;
  void onContactStay(const Contact& contact) override;  // it may land on what it never left
  void onContactEnd(const Contact& contact) override;

 protected:
  virtual Routine UpdateDragging(Vec3 dest, float speed);
  Routine UpdateStepForward(Callback<void()> callbackOnEnd);
  void UpdateStepForwardPosition(float way);
  Routine UpdateShake();
  float GetHeight() const;
  void Freeze(int32_t axes);

  int32_t mDefaultRigidbodyConstraints = RigidBody::Rotation;
  float m_originalMass = 1;
  float m_massOnFloating = 1;
  StepForward m_stepForwardEvt;

 private:
  bool CanStep() const;
  void Step(const StepForward& step, Callback<void()> callbackOnEnd);
  UnitCollider* StepCollider();  // of a clone without one, its owner's
  void ShakeTo(const Vec3& place);

  bool m_checkRayCastCol_ = false;
  Vec3 m_prevPos_;
  float m_sqrMinExtent_ = 0;
  float m_stepForwardDistRatio_ = 1;
  float m_stepForwardSpeedRatio_ = 1;
  std::optional<Vec3> placeBeforeShake_;
  friend class Unit;
};
