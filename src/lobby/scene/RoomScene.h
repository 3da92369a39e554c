#pragma once
// RoomScene: lies in a scene that players furnish, and builds the room once that lies on top of the lobby.
// The lobby opens its door when LoadFigures has ended. A scene without one can't be entered.

#include "core/prelude.h"

class RoomScene : public Component {
  CLASS(RoomScene, Component)

  virtual void Init() {}
  virtual Routine LoadFigures() { co_return; }
};
