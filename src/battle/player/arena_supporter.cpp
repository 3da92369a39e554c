/*
 * Checks that a fighter may call its supporter, uses the skill, then shows its name.
 */
#include "battle/player/arena_supporter.h"

#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"

bool CallSupporterInArena(Player& fighter) {
  const auto supporter = fighter.boSupporter;
  if (!fighter.isGrounded || fighter.isPause || !supporter || !supporter->HasActiveSkill()) return false;
  // Comes before the name is shown, so a refused call leaves the screen alone. A missing name or
  // panel doesn't turn success into false.
  if (!fighter.UseSupporterActiveSkill()) return false;
  const World* world = World::Instance();
  const auto* card = supporter->data ? supporter->data->TableData : nullptr;
  if (card && world && world->UIPVP)
    world->UIPVP->ShowSkillName(&fighter, TextOf(card->Name), eSkillNameType::Supporter);
  return true;
}
