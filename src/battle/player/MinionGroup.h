#pragma once
// MinionGroup: the minions that one skill calls among the enemies, again and again.

#include "core/prelude.h"

class PlayerMinion;
class Unit;

class MinionGroup {
 public:
  void Make(int32_t count, int32_t monster, Unit* owner);  // until there are so many; not in play yet
  void Appear(Unit& owner, int32_t count, float power);    // those who were out begin anew
  float Vanish();                                          // gives the seconds that it takes
  void Deactivate();                                       // at once

 private:
  std::vector<Ref<PlayerMinion>> minions_;
};
