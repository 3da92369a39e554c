#pragma once
// FSlot: base of the cells of lists. FUnit: base of small groups of widgets that several screens use.

#include "core/prelude.h"

class FSlot : public Component {
  CLASS(FSlot, Component)

  Ref<SceneObject> ParentGO;  // the screen that owns the cell; it says so before it fills the cell

  void SetActive(bool value) { object()->setActive(value); }
};

class FUnit : public Component {
  CLASS(FUnit, Component)

  void SetActive(bool value) { object()->setActive(value); }
};
