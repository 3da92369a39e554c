#pragma once
// Toggle: on or off, shown by a mark. Of the toggles of a screen that share a group, other than 0, one is on:
// it switches the others off, and the player can't switch it off itself.
//
// A set value that is already there calls nobody, so that handlers may set it again.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

class Toggle : public Component {
  CLASS(Toggle, Component)

  Ref<SceneObject> mark;     // shown while on
  Ref<SceneObject> offMark;  // shown while off
  int32_t group = 0;
  Event<> changed;
  // Asked with the new value before a press of the player takes effect; false keeps the old one.
  Callback<bool(bool)> mayChange;

  bool value() const { return value_; }
  void set(bool value, bool notify = true);

  void onCreated() override;
  void onClick() override;

 protected:
  bool value_ = false;

 private:
  void showMarks();
  void switchOthersOff(bool notify);

 public:
  FIELDS(mark, offMark, group, changed, (value_, "value"))
};

}  // namespace engine
