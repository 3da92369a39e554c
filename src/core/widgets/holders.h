#pragma once
// Components that hold one value of the template for the screen that reads it.

#include "core/prelude.h"
#include "engine/ui/toggle.h"

class FIndex : public Component {
  CLASS(FIndex, Component)
  int32_t kIndex = 0;  // which entry a button stands for
  FIELDS(kIndex)
};

class FCheck : public Component {
  CLASS(FCheck, Component)
  Ref<Toggle> toggle;
  FIELDS(toggle)
};

class FMemberVariable : public Component {
  CLASS(FMemberVariable, Component)
  bool kMember = true;
  FIELDS(kMember)
};
