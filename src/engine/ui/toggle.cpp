/*
 * Keeps an on-off value in step with its two marks and, within a group, switches off the others
 * below the same screen, or below the topmost parent if there is no screen.
 */
#include "engine/ui/toggle.h"

#include "engine/ui/pointer.h"
#include "engine/ui/ui_screen.h"

namespace engine {

REGISTER_CLASS(Toggle)

void Toggle::onCreated() {
  object()->getOrAdd<TouchArea>();
  showMarks();
}

void Toggle::showMarks() {
  if (mark) mark->setActive(value_);
  if (offMark) offMark->setActive(!value_);
}

void Toggle::onClick() {
  if (group != 0 && value_) return;  // one of them stays on
  const bool wanted = !value_;
  if (mayChange && !mayChange(wanted)) return;
  // The question may have destroyed this toggle.
  if (isAlive()) set(wanted);
}

void Toggle::set(bool value, bool notify) {
  if (value_ == value) return;
  // Stored before anyone is told, so a handler that sets it again returns at once.
  value_ = value;
  showMarks();
  if (group != 0 && value) switchOthersOff(notify);
  if (notify) changed();
}

void Toggle::switchOthersOff(bool notify) {
  const auto* screen = getInParents<UIScreen>();
  const SceneObject* top = screen ? screen->object() : object();
  while (!screen && top->parent()) top = top->parent();
  for (const Ref<Toggle> other : top->getAllInChildren<Toggle>())
    if (other && other != this && other->group == group) other->set(false, notify);
}

}  // namespace engine
