#pragma once
// EditableBone: a bone of a figure that players turn. It lies on the bone itself, so whatever is touched
// below it, a handle or a ring, leads to it with getInParents.
//
// Dragging it swings its joint, the bone above it, as one moves a puppet's arm by the hand. Those without a
// joint only turn by their rings.

#include "lobby/room/figure/RotateAxis.h"

// They are stored in the order in which a figure has them, see PosableFigure.
ENUM(eEditableBoneType, int32_t, None = 0, Pelvis = 1, ThighLeft = 2, KneeLeft = 3, AnkleLeft = 4,
     ThighRight = 5, KneeRight = 6, AnkleRight = 7, Spine = 8, Neck = 9, ShoulderLeft = 10, ElbowLeft = 11,
     WristLeft = 12, ShoulderRight = 13, ElbowRight = 14, WristRight = 15, R_ThumbUpper = 16, R_Thumb = 17,
     R_IndexFingerUpper = 18, R_IndexFinger = 19, R_MiddleFingerUpper = 20, R_MiddleFinger = 21,
     R_RingFingerUpper = 22, R_RingFinger = 23, R_LittleFingerUpper = 24, R_LittleFinger = 25,
     L_ThumbUpper = 26, L_Thumb = 27, L_IndexFingerUpper = 28, L_IndexFinger = 29, L_MiddleFingerUpper = 30,
     L_MiddleFinger = 31, L_RingFingerUpper = 32, L_RingFinger = 33, L_LittleFingerUpper = 34,
     L_LittleFinger = 35)

class EditableBone : public Component {
  CLASS(EditableBone, Component)

  NESTED_ENUM(eMark, int32_t, None, Handle, TakenHandle, Rings)

  eEditableBoneType Type = eEditableBoneType::None;
  Ref<EditableBone> Parent;  // its joint

  void Init(eEditableBoneType type, EditableBone* parent);  // as it is turned now, so it is after Reset
  void Show(eMark mark);                                    // one of them, or nothing
  void FaceCamera(const SceneObject& camera);               // once a frame; fingers wait until it is near
  void Reset();

  RotateAxis* RotAxis() const { return rings_; }  // null before it was shown

 private:
  bool IsFinger() const { return Type >= eEditableBoneType::R_ThumbUpper; }

  Quat originalRot_;
  eMark mark_ = eMark::None;
  Ref<SceneObject> handle_;
  Ref<RotateAxis> rings_;
};
