#pragma once
// How a unit walks, jumps and turns. These move it only when they are called, once a physics step, by the
// action that runs. All of it counts the unit's own time: whoever plays slower also moves slower.

#include "core/prelude.h"

class Unit;

Vec3 PlaceOf(const Unit& unit);

class CmptBase : public Component {
  CLASS(CmptBase, Component)
  void ResetOwner();  // again when the object got another unit
  void onCreated() override { ResetOwner(); }

 protected:
  Ref<Unit> m_owner;
};

class CmptMovement : public CmptBase {
  CLASS(CmptMovement, CmptBase)
  void UpdatePosition(const Vec3& dir, float speed, bool freezeYPos);
  void PullTo(const Vec3& center);  // a step, as black holes draw it; in the middle it stays
};

// Jumps, launches and falls.
class CmptJump : public CmptBase {
  CLASS(CmptJump, CmptBase)

  float m_jumpPower = 15;  // metres a second upward
  float m_shortJumpPowerRatio = 0.5f;
  float m_slowFallingRatio = 0.015f;  // of gravity
  float m_slowFallingDuration = 1;
  float m_fastFallGravityRatio = 5;
  FIELDS(m_jumpPower, m_shortJumpPowerRatio, m_slowFallingRatio, m_slowFallingDuration,
         m_fastFallGravityRatio)

  // --- Off the ground. Slow falling begins at the top; duration 0 means the usual one.
  void StartJump(bool enableSlowFalling, float slowFallingDuration);
  void StartJump(float jumpPower, bool enableSlowFalling, float slowFallingDuration);  // until it lands
  void StartShortJump(float shortJumpPowerRatio, bool enableSlowFalling, float slowFallingDuration);
  void StartBounding(float shortJumpPowerRatio);

  // --- In the air
  void UpdateJump();  // in each physics step
  void SetFastFall();
  void EnableSlowFalling(bool enable, float slowFallingDuration);
  void StartSlowFalling();
  void Holding(float duration);  // hangs there
  void Holding() { isHolding = true; }
  void EndHolding() { isHolding = false; }
  void Init(bool enableSlowFalling, float slowFallingDuration);
  void InitPos();

  float highest = 0;  // 0 at the start of a jump, 1 at its top
  bool isHolding = false;
  float originalJumpPower = 0;

  void onCreated() override;

 private:
  Routine RestoreGravity();
  Routine StopHolding(float duration);

  bool jumping_ = false;
  bool slowFalling_ = false;
  float speed_ = 0;  // upward
  float gravityAcc_ = 1;
  float originalSlowFallingDuration_ = 0;
};

class CmptRotateByDirection : public CmptBase {
  CLASS(CmptRotateByDirection, CmptBase)

  void Init(const Vec3& rot);  // degrees; when it is put somewhere
  void UpdateRotation(const Vec3& dir, bool rotImmediate, float lerpSpeed);
  void LookAtTarget(const Vec3& pos, float lerpSpeed);  // turns there by itself

 private:
  Routine UpdateLookAt(Vec3 pos, float lerpSpeed);
  Quat before_;
  float t_ = 0;
};
