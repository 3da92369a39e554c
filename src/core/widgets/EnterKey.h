#pragma once
// EnterKey: beside a button that answers a question. Enter and Space press it whenever a finger could.

#include "core/prelude.h"

class EnterKey : public Component {
  CLASS(EnterKey, Component)

  void onFrame() override;

 private:
  bool isWithinReach() const;  // nothing lies over it
};
