/*
 * Moves an enemy by short slides and jumps to the edge, brings out its minions and triggers its
 * battle options. A slide finds its target in OnStart, works out a Way, makes its owner
 * untouchable with Vanish and lets Slide carry it there; OnEnd and OnCancel both lead to Return,
 * which undoes that. A holdPositionRef above zero keeps the owner where it is. Minions are made
 * once after the owner's own setup and only placed and activated later, while SummoningMinion on
 * the owner blocks another call.
 */
#include "battle/enemy/actions/enemy_moves.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/Enemy.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "core/util/texts.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionEnemySlide)
REGISTER_CLASS(ActionEnemyDash)
REGISTER_CLASS(ActionEnemyTeleport)
REGISTER_CLASS(ActionEnemyTeleportForward)
REGISTER_CLASS(ActionEnemyTeleportBack)
REGISTER_CLASS(ActionEnemySummonMinion)
REGISTER_CLASS(ActionEnemyUseBattleOption)

using Utility::bit;

// --- Sliding

Unit* ActionEnemySlide::Target() const { return mTargetCollider ? mTargetCollider->Owner.get() : nullptr; }

void ActionEnemySlide::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  // A unit that is held in place doesn't turn here either.
  if (Target() && m_owner->holdPositionRef <= 0) LookAtTarget(Target());
}

ActionEnemySlide::Way ActionEnemySlide::Free(const Vec3& from, const Vec3& to) {
  Way way{normalized(to - from), length(to - from)};
  // Two equal points have no direction, so no ray is cast.
  if (way.distance <= 0) return way;
  const auto hit = physics::ray(from, way.dir, way.distance, bit(eLayer::Wall) | bit(eLayer::EnvObject));
  // Only an obstacle brings in the one-metre rule: a hit at 3 m on a way of 5 m gives 3, a hit at
  // 0.8 m gives 0, but a free way of 0.5 m is still taken.
  if (hit) way.distance = hit->distance <= 1 ? 0 : hit->distance;
  return way;
}

ActionEnemySlide::Way ActionEnemySlide::Behind(const Unit& target) const {
  const Vec3 from = PlaceOf(*m_owner);
  // One forward vector behind the target's back, then brought to the owner's height so that the
  // slide stays level.
  Vec3 to = PlaceOf(target) - target.object()->forward();
  to.y = from.y;
  return Free(from, to);
}

Routine ActionEnemySlide::Slide(Way way, float duration) {
  // An even share for each physics step: 3 m in 0.15 s with steps of 0.02 s makes 0.4 m a step.
  // The duration must be above zero.
  const float step = way.distance * time::kPhysicsStep / duration;
  // The hold is checked at every step, so one that begins halfway stops the slide on the spot.
  for (m_checkTime = 0; m_checkTime < duration && m_owner->holdPositionRef <= 0;) {
    m_checkTime += time::kPhysicsStep;
    m_owner->object()->setWorldPosition(PlaceOf(*m_owner) + way.dir * step);
    co_await nextPhysicsStep();
  }
}

void ActionEnemySlide::Vanish(bool hidden) {
  m_owner->TemporaryInvincible = true;
  PassEnemies(true);
  if (hidden) m_owner->ShowMesh(false);
}

void ActionEnemySlide::Return() {
  m_owner->TemporaryInvincible = false;
  PassEnemies(false);
}

void ActionEnemySlide::OnEnd() {
  Return();
  Super::OnEnd();
  if (Target()) LookAtTarget(Target());
}
void ActionEnemySlide::OnCancel() {
  // The invincibility lies on the owner, where other actions may have set it. An action that isn't
  // running must leave it alone.
  if (isPlaying) Return();
  Super::OnCancel();
}

// --- Its kinds

void ActionEnemyDash::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Dash;
}
void ActionEnemyDash::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // Play stores the length of the clip, and the inherited UpdateAction waits for it.
  Play(eAnimation::Dash);
  const UnitCollider* target = m_owner->GetMainTargetCollider(true);
  if (target && target->Owner) LookAtTarget(target->Owner);
}

void ActionEnemyTeleport::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Teleport;
  extraCondition = {eActionCondition::Grounded};
}
Routine ActionEnemyTeleport::UpdateAction() {
  if (!Target() || m_owner->holdPositionRef > 0) {
    m_owner->actionSystem->CancelCurrentAction();
    co_return;
  }
  m_owner->PlayAniImmediate(eAnimation::Dash);
  Vanish(false);
  // The dash clip isn't waited for; the slide alone decides how long this action takes.
  co_await Slide(Behind(*Target()), 0.15f);
}

void ActionEnemyTeleportForward::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::TeleportForward;
  extraCondition = {eActionCondition::Grounded};
}
Routine ActionEnemyTeleportForward::UpdateAction() {
  if (!Target()) {
    m_owner->actionSystem->CancelCurrentAction();
    co_return;
  }
  if (m_owner->holdPositionRef > 0) co_return;
  // It can still be hit while this clip plays, since Vanish comes only afterwards.
  co_await seconds(m_owner->PlayAniImmediate(eAnimation::Teleport));
  // Asked again, because the target may have gone during the wait.
  if (!Target()) co_return;
  Vanish(true);
  co_await Slide(Behind(*Target()), 0.1f);
}

void ActionEnemyTeleportBack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::TeleportBack;
  extraCondition = {eActionCondition::Grounded};
}
Routine ActionEnemyTeleportBack::UpdateAction() {
  if (m_owner->holdPositionRef > 0) co_return;
  co_await seconds(m_owner->PlayAniImmediate(eAnimation::Teleport));
  Vanish(true);
  // An empty Way has no distance, so this only keeps the owner hidden in place for 0.1 s. The jump
  // itself happens in OnEnd.
  co_await Slide({}, 0.1f);
}
void ActionEnemyTeleportBack::OnEnd() {
  const World* world = World::Instance();
  // The edge point farthest from the target is chosen, or from the owner if there is no target. Of
  // points 4 m and 9 m away it takes the second; on a tie the earlier one stays.
  const Vec3 from = Target() ? Target()->GetCenterPos() : PlaceOf(*m_owner);
  const SceneObject* farthest = nullptr;
  if (world && world->EnemyMgr && m_owner->holdPositionRef <= 0)
    for (const SceneObject* point : world->EnemyMgr->GetEdgePoints())
      if (point &&
          (!farthest || length(point->worldPosition() - from) > length(farthest->worldPosition() - from)))
        farthest = point;
  if (farthest)
    m_owner->SetInitialPosition(farthest->worldPosition(), m_owner->object()->worldRotation(),
                                m_owner->scale);
  // Called after the jump, because the base turns the owner towards its target and must do so from
  // the new place.
  Super::OnEnd();
}

// --- Minions

std::vector<Ref<Enemy>> MakeMinions(const Enemy& owner) {
  std::vector<Ref<Enemy>> minions;
  BaseEnemyMgr* enemies = BattleEnemies();
  if (!enemies || !owner.data) return minions;
  // Ids of zero or less and enemies that couldn't be created are left out, so the list can be
  // shorter than the row.
  for (const int32_t id : Utility::SplitToInts(owner.data->MinionId))
    if (Enemy* minion = id > 0 ? enemies->CreateEnemy(id) : nullptr) {
      minion->IsSummonEnemy = true;
      minions.emplace_back(minion);
    }
  return minions;
}

void PlaceMinions(const std::vector<Ref<Enemy>>& minions, const Unit& owner, std::vector<Vec3> places) {
  for (Enemy* minion : minions) {
    if (!minion) continue;
    Vec3 place = PlaceOf(owner);
    Quat turn = owner.object()->worldRotation();
    // Each place is used once. With three places and four minions, the last one stands where the
    // owner stands and looks the same way.
    if (!places.empty()) {
      const auto chosen = places.begin() + random::below(0, static_cast<int32_t>(places.size()));
      // Flattened, so that a minion looks outwards without tilting. A place right at the owner has
      // no direction and keeps the owner's rotation.
      const Vec3 away{chosen->x - place.x, 0, chosen->z - place.z};
      if (away != Vec3{}) turn = Quat::lookRotation(normalized(away));
      place = *chosen;
      // Only now, since erasing invalidates the iterator that was read above.
      places.erase(chosen);
    }
    minion->SetInitialPosition(place, turn, minion->scale);
    minion->Activate();
  }
}

void ActionEnemySummonMinion::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Summon;
}

void ActionEnemySummonMinion::InitAfterOwnerInit() {
  // A list that is already filled is kept, so a repeated call makes no second set.
  if (mOwnerEnemy && mListMinion_.empty()) mListMinion_ = MakeMinions(*mOwnerEnemy);
}

void ActionEnemySummonMinion::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // While earlier minions are still active, the action ends without a clip and without a summons.
  m_endUpdate = mOwnerEnemy && mOwnerEnemy->SummoningMinion;
  if (m_endUpdate) return;
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(true))
    m_owner->LookAtTarget(target->GetCenterPos());
  aniLength = m_owner->PlayAni(AniSummon);
  m_aniCutFrameLength = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(AniSummon) : 0;
}

Routine ActionEnemySummonMinion::UpdateAction() {
  for (bool summoned = m_endUpdate; !m_endUpdate && !reached(m_checkTime, aniLength);) {
    m_checkTime += m_owner->fixedDeltaTime();
    // They come out at the cut frame, once, and the clip plays on. With a cut at 0.8 s in a clip
    // of 2 s, 1.2 s remain after them.
    if (!summoned && reached(m_checkTime, m_aniCutFrameLength)) {
      summoned = true;
      Summon();
    }
    co_await nextPhysicsStep();
  }
}

void ActionEnemySummonMinion::Summon() {
  constexpr float kAway = 2;
  constexpr int32_t kDirections = 8;
  std::vector<Vec3> places;
  for (int32_t i = 0; i < kDirections; ++i) {
    const Vec3 way = m_owner->GetTargetDirection(m_owner, i);
    // A direction counts only if no wall stands within 2 m. In a corner fewer than eight places
    // remain, and PlaceMinions copes even with none.
    if (!physics::ray(PlaceOf(*m_owner), way, kAway, bit(eLayer::Wall) | bit(eLayer::Wall_Inside)))
      places.push_back(PlaceOf(*m_owner) + way * kAway);
  }
  PlaceMinions(mListMinion_, *m_owner, std::move(places));
  if (mOwnerEnemy) mOwnerEnemy->SummoningMinion = true;
}

void ActionEnemySummonMinion::onFrame() {
  // The flag falls as soon as none of these minions is active, which allows the next summons. It
  // is only looked at while it is set.
  if (mOwnerEnemy && mOwnerEnemy->SummoningMinion)
    mOwnerEnemy->SummoningMinion =
        std::ranges::any_of(mListMinion_, [](const Enemy* minion) { return minion && minion->IsActivate(); });
}

// --- Options

void ActionEnemyUseBattleOption::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::UseBattleOption;
}

void ActionEnemyUseBattleOption::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->ExecuteBattleOption(eBOTimingType::Use, 0, false, false, nullptr);
  // Without a start clip the length is 0, so the action has nothing to wait for after the option.
  aniLength = StartAni != eAnimation::None ? m_owner->PlayAniImmediate(StartAni) : 0;
  for (SceneObject* mesh : HideMeshes)
    if (mesh) mesh->setActive(false);
}

Routine ActionEnemyUseBattleOption::UpdateAction() {
  for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->deltaTime()) co_await nextPhysicsStep();
}
