#pragma once
// Contacts: who touches whom, and who is told of it; for this folder alone. Each step says first what touches
// and has it told then.

#include "engine/physics/collider_space.h"

namespace engine {

class Contacts {
 public:
  static constexpr float kReach = 0.001f;  // what lies closer touches

  static bool mayMeet(const Placed& a, const Placed& b);  // by their layers and bodies
  static bool mayPush(const Placed& a, const Placed& b);  // solid ones that hold each other off

  // --- In a step
  static void found(const Placed& a, const Placed& b, const Gap& gap);  // the gap as seen from a
  static void foundTrigger(const Placed& a, const Placed& b);
  static void tell();

  // --- At any time
  static void forget(Collider& hidden);       // the others are told in the next step
  static void tellGone(Collider& destroyed);  // at once, as long as it can be read

 private:
  struct Meeting;
  struct State;
  static State& state();
  static void add(const Placed& a, const Placed& b, bool isTrigger, const Gap& gap);
  static void keepResting();
};

}  // namespace engine
