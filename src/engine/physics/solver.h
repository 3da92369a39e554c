#pragma once
// Solver: moves the free bodies, one step after the other. For this folder alone.
//
// A body first goes where its speed takes it. Then bodies that lie in each other push one another apart, the
// level pushes out whoever is in it, and what still touches takes away the speed that leads into it. So
// nobody ends a step inside a wall, and a push leaves no speed behind.

#include "engine/physics/collider_space.h"

namespace engine {

class Solver {
 public:
  static void add(RigidBody& body);
  static void remove(RigidBody& body);
  static void step(float seconds);

 private:
  struct Mover;
  struct Pair;
  struct Grip;
  struct State;
  static State& state();

  static Mover* moverOf(const Placed& placed);
  static Shape shapeOf(const Placed& placed);  // where the step has brought it by now
  static void start(RigidBody& body, float seconds);
  static void findPairs(Mover& mover);
  static void pushApart(Pair& pair);
  static void leaveLevel(Mover& mover);
  static void stopAtContacts();
  static void place(Mover& mover);
  static void findTriggers(RigidBody& body);
};

}  // namespace engine
