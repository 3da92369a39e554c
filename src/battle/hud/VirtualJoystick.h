#pragma once
// VirtualJoystick: a stick on the screen for whoever isn't in a fight, such as a camera that walks through a
// room. It lies in the lower left corner and follows a touch that begins there.

#include "core/prelude.h"
#include "engine/ui/widget.h"

class VirtualJoystick : public Component {
  CLASS(VirtualJoystick, Component)
  static constexpr float MAX_THUMB_RADIUS = 0.25f;  // how far the thumb goes, in the world of the interface
  static constexpr float MIN_MOVE_DISTANCE = 60;    // of the direction; below it the stick rests

  Ref<Widget> sprBg, sprThumb;
  FIELDS(sprBg, sprThumb)

  const Vec2& rawDir() const { return dir_; }  // as the thumb lies; zero at rest
  Vec3 dir() const;                            // on the ground, as the camera sees it; 1 long
  void Init();                                 // lets go

  void onFrame() override;

 private:
  void MoveThumb(Vec2 offset);
  Vec2 dir_;
  bool isDragging_ = false;
};
