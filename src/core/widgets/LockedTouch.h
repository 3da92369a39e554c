#pragma once
// LockedTouch: beside a button, calls its operations when the button is touched while it is locked: to tell
// why.

#include "core/prelude.h"

class LockedTouch : public Component {
  CLASS(LockedTouch, Component)

  Event<> touched;
  FIELDS(touched)

  void onClick() override;
};
