#pragma once
// The pending callLater() calls of all components; see component.h for their rules.

#include <cstdint>

namespace engine {

class Component;
class SceneObject;

class DelayedCalls {
 public:
  static void add(Component& owner, void (Component::*operation)(), float seconds, bool unscaled);
  static int32_t cancel(const Component& owner, void (Component::*operation)());  // says how many there were
  static void addDestruction(SceneObject& object, float seconds);
  static void run();  // what is due, in the order of its time
  static void reset();
};

}  // namespace engine
