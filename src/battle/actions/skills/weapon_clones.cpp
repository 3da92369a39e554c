// Two clones of Velsa appear beside the character, rush at the enemies, strike a whole row of blows and are
// gone. They are made with the skill.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"
#include "battle/actions/skills/ActionWeaponSkillBase.h"
#include "battle/world/World.h"

namespace {

// Init makes the clones once, and each Begin places the same ones anew. As mCurAni stays None, the
// action itself is over after a frame, while ShowClones leads the clones on the world's time.
class ActionWpnVelsaCloneChainRushAttack : public ActionWeaponSkillBase {
  CLASS(ActionWpnVelsaCloneChainRushAttack, ActionWeaponSkillBase)
  ActionWpnVelsaCloneChainRushAttack() { superArmor = Unit::eSuperArmor::None; }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;

 protected:
  void Begin() override;

 private:
  static constexpr int32_t kClones = 2;
  using Clones = std::vector<Ref<Unit>>;

  Unit* CreateCloneOrNull();
  void Place(Unit& clone, float aside) const;
  // Static and with its own copies of owner and clones, so it needs nothing of an action that may
  // be gone.
  static Routine ShowClones(Ref<Unit> owner, Clones clones);

  Clones ListClone;
  RoutineHandle shown_;
};
REGISTER_CLASS(ActionWpnVelsaCloneChainRushAttack)

void ActionWpnVelsaCloneChainRushAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  IsCommandCloneAttack2 = true;
  // Fills the list up to two, so a second Init adds none. If one can't be made, the skill works
  // with those it has.
  while (std::ssize(ListClone) < kClones) {
    Unit* clone = CreateCloneOrNull();
    if (!clone) return;
    ListClone.push_back(clone);
  }
}

Unit* ActionWpnVelsaCloneChainRushAttack::CreateCloneOrNull() {
  constexpr int32_t kWeapon = 1, kBlows = 4;
  Unit* clone = m_owner->CreateSkillClone(toNumber(ePlayerCharType::Velsa), kWeapon);
  if (!clone) return nullptr;
  clone->AddCloneDefaultAction();
  auto* rush = clone->object()->add<ActionVelsaChainRushAttack>();
  rush->SkipShowNames = rush->SkipFirstAni = true;
  // The rush adds its own value to this number in Init and doesn't overwrite it, so these four
  // stay in it.
  rush->AddExtraHit(kBlows);
  clone->actionSystem->AddAction(rush);
  return clone;
}

// On the world: they have to leave also when their owner is away by then.
void ActionWpnVelsaCloneChainRushAttack::Begin() {
  // An earlier show would switch the clones off in the middle of the new one, so it is stopped
  // first.
  shown_.stop();
  if (ListClone.empty()) return;
  float aside = -1;
  for (Unit* clone : ListClone) {
    if (clone) Place(*clone, aside);
    // Goes from -1 to 1.5: the first clone stands 1 unit to the left, the second 1.5 to the right.
    // A missing one still leaves its place free.
    aside += 2.5f;
  }
  if (World* world = World::Instance()) shown_ = world->start(ShowClones(m_owner, ListClone));
}

void ActionWpnVelsaCloneChainRushAttack::Place(Unit& clone, float aside) const {
  using enum Unit::eAxisType;
  const SceneObject* owner = m_owner->object();
  clone.SetLockAxis(InArena() ? Z : None);
  clone.SetInitialPosition(owner->worldPosition() + owner->right() * aside, owner->worldRotation(), 1);
  // Worked out from the owner's present power at each start, so it doesn't pile up: 200 with a
  // value of 0.5 gives 100.
  clone.SetAttackPower(m_owner->attackPower * option().value);
  clone.Activate();
}

// Null for a clone that is missing, switched off or idle.
const ActionBase* doing(const Unit* clone) {
  return clone && clone->IsActivate() ? clone->actionSystem->peek() : nullptr;
}

// Each clone makes a homing attack and then its rush. If the owner falls or the game ends, the
// loops stop early, but the clones are still switched off below.
Routine ActionWpnVelsaCloneChainRushAttack::ShowClones(Ref<Unit> owner, Clones clones) {
  const World* world = World::Instance();
  const auto goesOn = [&] { return owner && owner->curHp > 0 && !world->IsEndGame; };
  co_await seconds(0.2f);
  for (Unit* clone : clones)
    if (clone) clone->CommandAction(eActionCommand::CloneHomingAttack);

  for (int32_t rushes = 0; goesOn() && rushes < std::ssize(clones); co_await nextPhysicsStep())
    for (Unit* clone : clones) {
      // A busy clone finishes its homing attack first. A missing one is counted too, or the loop
      // would wait for it in vain.
      if (doing(clone)) continue;
      if (clone) clone->CommandAction(eActionCommand::RushAttack);
      ++rushes;
    }
  // The first clone decides how long both stay. Each step stands for a press of the button; the
  // rush ignores those before its cut frame, so the blows follow as fast as the clips allow.
  for (; goesOn() && doing(clones[0]); co_await nextPhysicsStep())
    for (Unit* clone : clones)
      if (dynamic_cast<const ActionVelsaChainRushAttack*>(doing(clone)))
        clone->actionSystem->peek()->OnUpdating(nullptr);
  // Switched off, not destroyed, because the next Begin uses them again.
  for (Unit* clone : clones)
    if (clone) clone->Deactivate();
}

}  // namespace
