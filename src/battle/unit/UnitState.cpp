/*
 * Tells whether a unit is in play and how fast its own time runs. At an animation speed of 0.5, a
 * frame of 0.02 s counts as 0.01 s; a paused Director makes it 0.
 */
#include "battle/unit/UnitState.h"

#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/unit/unit_stats.h"
#include "screens/Director.h"

REGISTER_CLASS(UnitState)

UnitState::UnitState() : unit2ndStats(std::make_unique<Unit2ndStatsTable>()) {}
// Defined here, where the types held by the unique_ptr members are complete; the header only
// declares them.
UnitState::~UnitState() = default;

bool UnitState::IsActivate() const { return IsShow && object()->active(); }

// How fast its own time goes.
static float pace(const UnitState& unit) {
  const Director* playing = Director::CurrentPlaying();
  if (playing && playing->isPause) return 0;
  return unit.aniEvent && !unit.withoutAniEvent ? unit.aniEvent->aniSpeed() : 1;
}

float UnitState::deltaTime() const { return pace(*this) * time::delta(); }
float UnitState::fixedDeltaTime() const { return pace(*this) * time::kPhysicsStep; }
