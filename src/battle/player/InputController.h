#pragma once
// InputController: what the person who plays asks of a fighter: where the stick leads and which buttons are
// pressed.

#include "core/prelude.h"

class InputController : public Component {
  CLASS(InputController, Component)

  NESTED_ENUM(ELockBtnFlag, int32_t, NONE = 0, ATTACK = 2, DASH = 4, WEAPON = 8, USKILL = 16, SUPPORTER = 32)
  static constexpr float MAX_THUMB_RADIUS = 0.25f;
  static constexpr float MIN_MOVE_DISTANCE = 120;

  bool isPause = false;
  int32_t lockedButtons = 0;  // sum of ELockBtnFlag

  virtual Vec3 GetDirection() const;                   // in the world, as the camera sees it; 1 long or zero
  virtual Vec2 GetRawDirection() const { return {}; }  // of the stick
  virtual void Pause(bool pause) { isPause = pause; }
  virtual void LockBtnFlag(int32_t flag) { lockedButtons = flag; }
  virtual void LockDirection(bool lock) { isDirectionLocked = lock; }
  bool isDirectionLocked = false;
};
