/*
 * Switches components on and off and counts their pending delayed calls; showing, hiding and
 * timing are left to Lifecycle and DelayedCalls.
 */
#include "engine/object/component.h"

#include "engine/object/delayed_calls.h"
#include "engine/object/scenes.h"

namespace engine {

const ClassInfo& Component::staticClass() {
  static const ClassInfo info = [] {
    ClassInfo i;
    i.name = "Component";
    i.collect = [](ClassInfo&, Component&) {};  // it has nothing to give
    return i;
  }();
  return info;
}

void Component::setEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (created_) onEnabled(enabled);
  // onEnabled() may have switched the flag again; that inner call has then already done what
  // follows.
  if (enabled_ != enabled || !object_ || !object_->active()) return;
  if (enabled)
    Lifecycle::show(*this);
  else
    Lifecycle::hide(*this);
}

void Component::delay(void (Component::*operation)(), float seconds, bool unscaled) {
  ++delayedCalls_;
  DelayedCalls::add(*this, operation, seconds, unscaled);
}

void Component::cancelDelayed(void (Component::*operation)()) {
  // With nothing pending, the search in DelayedCalls is spared.
  if (delayedCalls_ > 0) delayedCalls_ -= DelayedCalls::cancel(*this, operation);
}

}  // namespace engine
