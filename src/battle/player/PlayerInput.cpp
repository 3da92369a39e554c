/*
 * Sends events on to the base class and returns its answer, while the button handlers here have
 * empty bodies. A character therefore acts on a button only through its own override, and both
 * checks answer false.
 */
#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerInput)

bool PlayerInput::OnEvent(BaseEvent& evt) { return Super::OnEvent(evt); }
void PlayerInput::OnEventInput(BaseEvent& evt) {}
void PlayerInput::OnEventAtk() {}
void PlayerInput::OnEventDefence() {}
void PlayerInput::OnEventJump() {}
void PlayerInput::OnEventChargeAtkStart() {}
void PlayerInput::OnEventChargeAtkEnd() {}
void PlayerInput::OnEventSpecialAtk() {}
void PlayerInput::OnEventUltimateSkill() {}
void PlayerInput::OnEventWeaponSkill() {}
void PlayerInput::UseWeaponActiveSkill() {}
bool PlayerInput::UseSupporterActiveSkill() { return false; }
bool PlayerInput::CheckTimingHoldAttack() { return false; }
void PlayerInput::AddAttack(float atkRatio, int32_t attackCount, int32_t criComboCount, int32_t effID) {}
void PlayerInput::StartQTE() {}
void PlayerInput::EndQTE() {}
void PlayerInput::SendInputAutoEvent() {}
// The co_return makes this a coroutine, so callers get a valid Routine that ends without waiting
// for anything.
Routine PlayerInput::UpdateFindPath() { co_return; }
