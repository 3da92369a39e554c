#pragma once
// What battle options make a unit do and suffer at once: shots, hits, answers to hits. All numbers come from
// the event and from its option.

#include "battle/events/battle_events.h"
#include "battle/unit/Unit.h"

namespace optionAttacks {

// One shot at the sender's main target, or one at each target; with `all`, those beyond the last target go to
// that one.
void fire(Unit& unit, const ProjectileEvent& evt, bool all);
Routine fireRepeatedly(Ref<Unit> unit, std::shared_ptr<ProjectileEvent> evt);

void takeHit(Unit& unit, const BaseEvent& evt);
void takeAccumulatedDamage(Unit& unit, const BaseEvent& evt);
void reflect(Unit& unit, const BaseEvent& evt);  // with its attacker's own power

// A further attack of the skill that the option's condition names.
void addToSkill(Unit& unit, const BaseEvent& evt);

// One that needs no reach and no animation; its sender names whom it strikes.
std::shared_ptr<AttackEvent> directHit(Unit* attacker, const sBattleOptionData& option, AniEventPtr kind,
                                       float power);

}  // namespace optionAttacks
