#pragma once
// RoomLight: a lamp that players move and turn in a room that they furnish. Turning it moves the shade on all
// figures, moving it the warm edge of those who are near. Its model only shows while somebody poses.

#include "engine/model/light.h"
#include "lobby/room/figure/RotateAxis.h"
#include "lobby/room/figure/light_pose.h"

class RoomLight : public Component {
  CLASS(RoomLight, Component)

  void Init(const LightPose& usual);  // the room's own light
  void Reset() { Shine(usual_); }
  void Shine(const LightPose& pose);
  LightPose Pose() const;

  void Show(bool show);  // with its rings it hides, too
  void Select(bool isSelected);
  void ShowRotAxis(bool show);

 private:
  LightPose usual_;
  Ref<RotateAxis> rings_;
};
