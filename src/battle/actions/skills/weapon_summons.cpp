// The weapon skills that call a minion. It fights for the option's value in hundreds of seconds; the next
// call sends it away. There are three of them, made with the skill, and chance chooses.

#include "battle/actions/skills/weapon_casts.h"
#include "battle/player/PlayerMinion.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

namespace {

class WeaponSummon : public ActionWeaponCast {
  CLASS(WeaponSummon, ActionWeaponCast)
  explicit WeaponSummon(const std::array<int32_t, 3>& monsters = {}) : monsters_(monsters) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override {
    Super::Init(tableId, listAddCharSkillParam);
    for (size_t i = mListMinion.size(); i < monsters_.size(); ++i)
      mListMinion.push_back(GameSupport::CreatePlayerMinion(monsters_[i], m_owner));
  }

 protected:
  void Work() final { StartSummon(); }
  virtual Vec3 Place() const { return m_owner->object()->worldPosition(); }

 private:
  void StartSummon();
  static Routine EndSummon(Ref<Unit> owner, Ref<PlayerMinion> minion, float duration);

  const std::array<int32_t, 3> monsters_;      // rows; one that is missing leaves its place empty
  std::vector<Ref<PlayerMinion>> mListMinion;  // by those
  Ref<PlayerMinion> mActiveMinion;             // the last one drawn
  RoutineHandle mCr;
};
REGISTER_CLASS(WeaponSummon)

void WeaponSummon::StartSummon() {
  mCr.stop();
  if (mActiveMinion) mActiveMinion->Deactivate();
  mActiveMinion =
      mListMinion[static_cast<size_t>(random::below(0, static_cast<int32_t>(mListMinion.size())))];
  World* world = World::Instance();
  if (!mActiveMinion || !world) return;

  const SceneObject* owner = m_owner->object();
  mActiveMinion->SetInitialPosition(Place(), owner->worldRotation(), 1);
  mActiveMinion->SetMinionAttackPower(owner->layer(), m_owner->attackPower);
  mActiveMinion->Activate();
  mActiveMinion->Appear();
  mActiveMinion->ResetBT();
  mCr = world->start(EndSummon(m_owner, mActiveMinion, option().value * 100));
}

Routine WeaponSummon::EndSummon(Ref<Unit> owner, Ref<PlayerMinion> minion, float duration) {
  const World* world = World::Instance();
  for (float passed = 0; !reached(passed, duration); passed += time::kPhysicsStep) {
    if (!owner || owner->curHp <= 0 || world->IsOver()) break;
    co_await nextPhysicsStep();
  }
  if (!minion || !minion->IsActivate()) co_return;
  if (!world->IsOver()) co_await seconds(minion->Vanish());
  if (!minion) co_return;
  minion->StopBT();
  minion->Deactivate();
}

class ActionWpnMirenneSummon : public WeaponSummon {
  CLASS(ActionWpnMirenneSummon, WeaponSummon)
  ActionWpnMirenneSummon() : WeaponSummon({18, 19, 20}) {}
};
REGISTER_CLASS(ActionWpnMirenneSummon)

// Sends it ahead; before a wall it comes from behind.
class ActionWpnKaelorSummon : public WeaponSummon {
  CLASS(ActionWpnKaelorSummon, WeaponSummon)
  ActionWpnKaelorSummon() : WeaponSummon({21, 21, 21}) { mCurAni = eAnimation::XmasSword; }
  Vec3 Place() const override {
    constexpr float kAhead = 7, kBehind = 1.5f;
    const Vec3 here = m_owner->object()->worldPosition(), forward = m_owner->object()->forward();
    const bool isBlocked = physics::ray(here, forward, kAhead, 1u << toNumber(eLayer::Wall)).has_value();
    return here + forward * (isBlocked ? -kBehind : kAhead);
  }
};
REGISTER_CLASS(ActionWpnKaelorSummon)

}  // namespace
