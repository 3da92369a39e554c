// What takes control of a unit, or moves others.
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"

namespace {

using enum eEventType;

// The block is a plain flag on the unit, so blocks that overlap have to agree on it when one of
// them ends.
struct AttackBlock : sExecute {
  void Begin() override {
    owner->skipAttack = true;
    PlayEffect(buffEvt->effId);
  }
  // With two blocks on a unit, the end of the first still finds the second through Remaining() and
  // the flag stays up; only the last one lowers it.
  void Undo() override { owner->skipAttack = Remaining() != nullptr; }
};

struct InvertedInput : sExecute {
  void Begin() override { Set(true); }
  void Undo() override { Set(Remaining() != nullptr); }

 private:
  // The flags sit on the app's input object and not on the unit. Both axes turn together, and
  // without such an object nothing happens.
  static void Set(bool inverse) {
    if (BaseCustomInput* input = AppMgr::Instance()->CustomInput)
      input->InverseXAxis = input->InverseYAxis = inverse;
  }
};

// Nobody sees or hurts it. It comes back beside its target, unless its event says otherwise.
struct Hide : sExecute {
  void Begin() override {
    PlayEffect(option().effId1);
    // What the unit may still do is narrowed first, then the action under way is cancelled, since
    // that one began under the old rule.
    Allow(*buffEvt);
    if (owner->actionSystem) owner->actionSystem->CancelCurrentAction();
    owner->TemporaryInvincible = true;
    owner->ShowMesh(false, true);
  }
  // Life isn't asked for here, so a unit that dies stays hidden until the time is over or the
  // effect is removed.
  bool Lasts() override { return IsInTime(BuffTime::Fixed); }
  void Undo() override {
    // While another one still hides the unit, only the permitted actions change to those of that
    // event; the unit stays unseen, invincible and where it is.
    if (const auto other = Remaining()) return Allow(*other);
    // Any value2 but 0 leaves the target null, and the unit then reappears where it stands.
    const UnitCollider* target = buffEvt->value2 == 0 ? owner->GetMainTargetCollider(true) : nullptr;
    if (target && target->Owner) {
      const Vec3 place = owner->GetTargetCapsuleEdgePos(target->Owner);
      owner->SetInitialPosition(place, owner->object()->worldRotation(), 1);
      owner->LookAtTarget(place);
    }
    owner->AllowAction = Unit::eAllowAction::All;
    owner->TemporaryInvincible = false;
    owner->ReleaseLockShowMesh();
    owner->ShowMesh(true);
  }

 private:
  // The event carries the permission as a number, which is taken as the enum's value without a
  // check.
  void Allow(const BuffEvent& evt) { owner->AllowAction = static_cast<Unit::eAllowAction>(toInt(evt.value)); }
};

// Draws those who were near at its start to the place where that was.
struct Blackhole : sExecute {
  void Begin() override {
    // Taken once, so the pull keeps its place even if the owner walks on.
    center_ = owner->object()->worldPosition();
    if (option().effId1 > 0)
      EffectManager::Instance()->Play(center_, option().effId1,
                                      static_cast<EffectManager::eType>(option().effType));
    caught_ = owner->GetTargetColliderListByAround(center_, buffEvt->value, false);
    // Goes through a copy, because cancelling an action may call out and change what this effect
    // holds.
    for (const UnitCollider* collider : Unit::Colliders(caught_)) {
      Unit* unit = collider ? collider->Owner.get() : nullptr;
      if (!unit || !IsFree(*unit)) continue;
      if (unit->actionSystem) unit->actionSystem->CancelCurrentAction();
      unit->StopStepForward();
    }
  }
  // If nobody was caught it ends at its first check instead of waiting out its time. The owner's
  // death doesn't end it.
  bool Lasts() override { return !caught_.empty() && IsInTime(BuffTime::Fixed); }
  void Step() override {
    // Freedom is asked again in each step: a unit that dies or gains armour is let go, and one
    // that was armoured at the start is pulled once it no longer is.
    for (const UnitCollider* collider : caught_)
      if (Unit* unit = collider ? collider->Owner.get() : nullptr;
          unit && unit->cmptMovement && IsFree(*unit))
        unit->cmptMovement->PullTo(center_);
  }

 private:
  static bool IsFree(const Unit& unit) {
    const ActionBase* action = unit.actionSystem ? unit.actionSystem->peek() : nullptr;
    return unit.curHp > 0 && toNumber(unit.CurrentSuperArmor) <= toNumber(Unit::eSuperArmor::Lv1) &&
           !unit.IsImmuneFloat() && !unit.IsImmuneKnockback() &&
           !(action && action->actionCommand == eActionCommand::Appear);
  }

  Vec3 center_;
  Unit::Colliders caught_;
};

// No row names a time rule, so the first two run as Open: with a duration of 0 they last until the
// unit dies or they are removed. The other two count as Fixed by themselves.
constexpr BuffKind kControlBuffs[] = {
    {EVENT_DEBUFF_SKIP_ATTACK, makeBuff<AttackBlock>},
    {EVENT_DEBUFF_MOVEMENT_INVERSE, makeBuff<InvertedInput>},
    {EVENT_HIDE, makeBuff<Hide>},
    {EVENT_BLACKHOLE, makeBuff<Blackhole>},
};

}  // namespace

std::span<const BuffKind> ControlBuffs() { return kControlBuffs; }
