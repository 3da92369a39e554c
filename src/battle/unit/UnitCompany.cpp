/*
 * Lends a unit its clones: finds them by their place in a list, reserves, shows, arms and hides
 * them, and plays their animations. The methods that take an index run on the owner and pass
 * through GetClone, so a place without a clone changes nothing. DeactivateClone and CheckCloneAI
 * run on the clone itself, which knows its owner through cloneOwner. A typical round is reserve,
 * ShowClone, PlayCloneAni, HideClone.
 */
#include "battle/unit/UnitCompany.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/enemy/BTBase.h"
#include "battle/player/InputController.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/world/World.h"

REGISTER_CLASS(UnitCompany)

// --- Finding clones

Unit* UnitCompany::GetClone(int32_t index) const {
  // std::ssize is signed, so a negative index compares as it should. The -1 that
  // GetDeactivateCloneIndex gives for none thus becomes null here.
  return index >= 0 && index < std::ssize(m_listClone) ? m_listClone[static_cast<size_t>(index)].get()
                                                       : nullptr;
}

Unit* UnitCompany::GetActiveClone() const {
  for (Unit* clone : m_listClone)
    if (clone && clone->IsActivate()) return clone;
  return nullptr;
}

// The flag is set at once, so a second call before the clone is shown gives another one. With
// clone 0 active, 1 reserved and 2 free, the first call gives 2 and the next -1. A clone is passed
// over for as long as its flag is set, even while it is inactive.
int32_t UnitCompany::GetDeactivateCloneIndex(int32_t startIndex) {
  for (int32_t i = std::max(0, startIndex); i < std::ssize(m_listClone); ++i) {
    Unit* clone = GetClone(i);
    if (!clone || clone->IsActivate() || clone->IsUsing) continue;
    clone->IsUsing = true;
    return i;
  }
  return -1;
}

Unit* UnitCompany::GetDeactivateClone(int32_t startIndex) {
  return GetClone(GetDeactivateCloneIndex(startIndex));
}

int32_t UnitCompany::GetActivateCloneCount() const {
  // The 1 is the owner, counted without a look at its own state: two active clones give 3.
  return 1 + static_cast<int32_t>(std::ranges::count_if(
                 m_listClone, [](const Unit* clone) { return clone && clone->IsActivate(); }));
}

// --- Using them

void UnitCompany::ShowClone(int32_t index, const Vec3& pos, const Quat& rot) {
  Unit* clone = GetClone(index);
  if (!clone) return;
  // The owner's base speed, not its present one with buffs or sprint.
  clone->SetSpeed(originalSpeed);
  clone->showCloneIndex = index;
  clone->Activate();
  clone->SetInitialPosition(pos, rot, 1);
  clone->SetKinematicRigidBody(true, false);
  clone->PlayAniImmediate(eAnimation::Idle01);  // or it stands there as its last blow ended
}

void UnitCompany::HideClone(int32_t index) {
  Unit* clone = GetClone(index);
  if (!clone) return;
  // Effects, the frame pause and the behaviour tree are ended before DeactivateClone switches the
  // object off.
  if (clone->aniEvent) clone->aniEvent->StopEffects();
  clone->StopPauseFrame();
  clone->StopBT();
  clone->DeactivateClone();
}

void UnitCompany::HideAllClone() {
  for (int32_t i = 0; i < std::ssize(m_listClone); ++i) HideClone(i);
}

// It stays among the player's summons until it is taken out of play for good.
void UnitCompany::DeactivateClone() {
  self()->Leave();
  stopRoutines();
  object()->setActive(false);
}

float UnitCompany::PlayCloneAni(int32_t index, eAnimation ani, bool immediate) {
  Unit* clone = GetClone(index);
  if (!clone || !clone->aniEvent) return 0;
  clone->aniEvent->Resume();
  // A cut length of 0 means that there is no cut frame. A cut at 0.4 s in an animation of 1.2 s
  // gives 0.4; without a cut the result is 1.2.
  const float cut = clone->aniEvent->GetCutFrameLength(ani);
  const float whole = immediate ? clone->PlayAniImmediate(ani) : clone->PlayAni(ani);
  return cut != 0 ? cut : whole;
}

float UnitCompany::PlayAllCloneAni(eAnimation ani) {
  float length = 0;
  // Each turn overwrites the length, so the result is that of the last place in the list, not the
  // longest.
  for (int32_t i = 0; i < std::ssize(m_listClone); ++i) length = PlayCloneAni(i, ani, true);
  return length;
}

void UnitCompany::SetCloneAttackPowerRate(int32_t index, float rate) {
  if (Unit* clone = GetClone(index))
    clone->SetAttackPower(attackPower * (1 + IncreaseSummonsAttackPowerRate) * rate);
}

void UnitCompany::SetCloneShader(int32_t index, Look* shader) {
  if (Unit* clone = GetClone(index); clone && clone->aniEvent) clone->aniEvent->SetShader(shader);
}

void UnitCompany::ChangeCloneWeapon(int32_t index, int64_t weaponUID) {
  if (Unit* clone = GetClone(index); clone && clone->costumeUnit)
    clone->costumeUnit->ShowWeaponByWeaponUID(weaponUID);
}

void UnitCompany::ChangeCloneWeaponByWeaponIndex(int32_t index, int32_t weaponIndex,
                                                 const std::string& changeWeaponName) {
  if (Unit* clone = GetClone(index); clone && clone->costumeUnit)
    clone->costumeUnit->ShowWeaponByIndex(weaponIndex, changeWeaponName);
}

// --- Each physics step

void UnitCompany::onPhysicsStep() {
  Super::onPhysicsStep();
  CheckCloneAI();
}

// A clone that thinks for itself stands still while its player does, unless that one was hit.
void UnitCompany::CheckCloneAI() {
  // Every unit comes here each step; only a clone with a behaviour tree, whose owner has an input,
  // goes on.
  if (!isClone || !AI || !cloneOwner || !cloneOwner->Input) return;
  const bool ownerWaits = cloneOwner->Input->isPause;
  // Testing IsStop makes both branches act only on a change, so the idle animation isn't begun
  // anew each step. A hit on the owner only keeps a running tree from being stopped; one that is
  // stopped already waits until the owner's pause ends.
  if (ownerWaits && !AI->IsStop && !cloneOwner->actionSystem->IsCurrentHitAction()) {
    StopBT();
    aniEvent->PlayAni(eAnimation::Idle01, true, 0.15f, 0, 0);
  } else if (!ownerWaits && AI->IsStop) {
    StartBT();
  }
}
