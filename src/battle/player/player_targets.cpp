/*
 * Chooses whom the player strikes and shows that choice. GetMainTargetCollider keeps or replaces
 * mainTarget and hands a new one to SetMainTarget, which moves the mark and starts a clock.
 * UpdateEffTarget advances that clock and lets the target go once it is dead, hidden or not
 * attacked for long enough. The random and list getters leave mainTarget alone. The arrows work
 * apart from this: those for enemies and gates sit in lists, and a null target frees them for
 * reuse.
 */
#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/navigators.h"
#include "core/FSaveData.h"
#include "core/util/layers.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

// Looks without ending an idle.
static eActionCommand commandOf(const Unit& unit) {
  const ActionBase* action = unit.actionSystem ? unit.actionSystem->peek() : nullptr;
  return action ? action->actionCommand : eActionCommand::None;
}
template <class T>
static T anyOf(const std::vector<T>& all) {
  // An empty list yields a null pointer, which callers have to expect.
  return all.empty() ? T{} : all[static_cast<size_t>(random::below(0, static_cast<int32_t>(all.size())))];
}

// --- Whom it strikes

Unit::Colliders Player::GetTargetColliderList(bool onlyMainCollider) {
  // A clone strikes whatever its owner can strike. It asks for all colliders, whatever its own
  // caller wanted, and without an owner it finds nothing.
  if (isClone) return cloneOwner ? cloneOwner->GetTargetColliderList(false) : Colliders{};
  Colliders found;
  const auto add = [&](const Ref<UnitCollider>& collider) {
    if (collider && collider->IsEnable()) found.push_back(collider);
  };
  if (!BattleEnemies()) return found;
  for (const Ref<Unit>& unit : BattleEnemies()->GetAllActiveUnit(this)) {
    if (unit->ignoreHit) continue;
    add(unit->MainCollider);
    if (!onlyMainCollider) std::for_each(unit->ListCollider.begin(), unit->ListCollider.end(), add);
  }
  return found;
}

Unit::Colliders Player::GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) {
  return CollidersAround(pos, radius, Utility::GetEnemyLayer(object()->layer()), onlyMainCollider);
}

// Whom the player steers at comes before who is nearer.
Unit* Player::SteeredTarget() {
  // Returns null without input, in the arena or when the stick is at rest. It uses BattleEnemies()
  // unchecked, so the caller has to make sure that it exists.
  constexpr float kReach = 4.5f, kAside = 50;  // metres, degrees
  const Vec3 way = Input && !InArena() ? Input->GetDirection() : Vec3{};
  return way == Vec3{} ? nullptr : BattleEnemies()->GetTargetAhead(this, way, kReach, kAside);
}

UnitCollider* Player::GetMainTargetCollider(bool onlyEnemy, float checkDist, bool skipHasShieldTarget,
                                            bool onlyAir) {
  const Vec3 here = object()->worldPosition();
  Unit* target = mainTarget;
  // Outside the arena the present target is kept only if automatic targeting is off, the stick is
  // at rest and the target is alive, active and in range. A checkDist of 0 or less means no limit;
  // with 5, a target 6 away is dropped. Only the local pointer is cleared: mainTarget stays as it
  // is if the search below finds nothing.
  if (target && !InArena()) {
    const bool isSteered = Input && Input->GetDirection() != Vec3{};
    const bool isGone = target->curHp <= 0 || !target->IsActivate() ||
                        (checkDist > 0 && length(target->object()->worldPosition() - here) > checkDist);
    if (FSaveData::Instance()->AutoTargeting || isSteered || isGone) target = nullptr;
  }
  if (!target) {
    BaseEnemyMgr* enemies = BattleEnemies();
    if (!enemies) return nullptr;
    // SteeredTarget knows nothing of shields or height, so it is passed over when the caller
    // filters by either.
    if (!skipHasShieldTarget && !onlyAir) target = SteeredTarget();
    if (!target) target = enemies->GetNearestTarget(this, onlyEnemy, skipHasShieldTarget, onlyAir);
    // Objects of the surroundings are the last resort, and not for a caller who wants enemies
    // only.
    if (!target && !onlyEnemy) target = enemies->GetNearestTarget(this, enemies->GetActiveEnvObjects());
    if (!target) return nullptr;
    SetMainTarget(target);
  }
  // The collider nearest to the player, which need not be the target's main one.
  return target->GetNearestColliderFromPos(here);
}

UnitCollider* Player::GetRandomTargetCollider(bool onlyEnemy) {
  const Unit* target = anyOf(GetEnemyList(onlyEnemy));
  return target ? target->GetNearestColliderFromPos(object()->worldPosition()) : nullptr;
}

UnitCollider* Player::GetRandomTargetColliderByAround(float radius) {
  return anyOf(GetTargetColliderListByAround(object()->worldPosition(), radius, false));
}

Unit::Units Player::GetEnemyList(bool onlyEnemy) {
  if (!BattleEnemies()) return {};
  Units found = BattleEnemies()->GetActiveEnemies(this);
  // Objects stand in only when no enemy is active, so the two kinds are not mixed in one list.
  return found.empty() && !onlyEnemy ? BattleEnemies()->GetActiveEnvObjects() : found;
}

Unit::Units Player::GetEnemyListByAbnormalAttr(EAttackAttr attr) {
  Units found = GetEnemyList(true);
  // Works on the list returned by value, so the enemy manager's own list is untouched.
  std::erase_if(found, [&](const Ref<Unit>& unit) { return !unit->IsCurrentAbnormalAttr(attr); });
  return found;
}

Unit::Colliders Player::GetEnemyColliderList() {
  Colliders found;
  for (const Ref<Unit>& unit : GetEnemyList(false))
    if (unit->MainCollider) found.push_back(unit->MainCollider);
  return found;
}

Unit* Player::GetHighestAggroUnit() {
  // Starts with the player, so the result is not null. The strict comparison leaves ties with the
  // player, or with the earlier minion.
  Unit* highest = this;
  for (PlayerMinion* minion : GetAllActiveMinion())
    if (minion->AggroValue > highest->AggroValue) highest = minion;
  return highest;
}

// --- The main target and its mark

void Player::SetMainTarget(Unit* target) {
  // During a QTE action no change of target is accepted, and in the arena a target cannot be
  // cleared. The old target and its mark stay, but the release clock stops.
  if (ActionSystem::IsQTEAction(commandOf(*this)) || (InArena() && !target)) {
    checkKeepTargeting_ = false;
    return;
  }
  // Choosing the same target again does not restart the clock. A new target starts it at 0 and
  // ends a camera turn towards the former one.
  if (!target || mainTarget != target) {
    checkKeepTargeting_ = target != nullptr;
    checkKeepTargetingTime_ = 0;
    if (InGameCamera* camera = target ? BattleCamera() : nullptr) camera->StopTurnToTarget();
  }
  Super::SetMainTarget(target);
  Mark(target);
}

void Player::Mark(Unit* target) {
  if (!effTarget) return;
  SceneObject* mark = effTarget->object();
  // No target gives -1, which matches neither layer, so null takes the same path as a unit that
  // gets no mark: the mark is detached and hidden.
  const int32_t layer = target ? target->object()->layer() : -1;
  if (layer != toNumber(eLayer::Enemy) && layer != toNumber(eLayer::EnemyGate)) {
    mark->setParent(nullptr);
    mark->setActive(false);
    parentEffTarget_ = nullptr;
    return;
  }
  SceneObject* bone = target->aniEvent ? target->aniEvent->GetBoneByName("HitPos") : nullptr;
  mark->setParent(bone ? bone : target->object());
  Utility::InitTransform(mark);
  // Without the bone the mark hangs on the unit itself and is moved to the middle of its main
  // collider, if it has one.
  if (!bone && target->MainCollider) mark->setWorldPosition(target->MainCollider->GetCenterPos());
  parentEffTarget_ = target;
}

void Player::UpdateEffTarget() {
  if (!effTarget) return;
  SceneObject* mark = effTarget->object();
  const Unit* marked = parentEffTarget_;
  if (!marked) return mark->setActive(false);
  const World* world = World::Instance();
  if ((world && world->IsEndGame) || marked->curHp <= 0 || !marked->IsShowMesh) {
    // SetMainTarget may refuse null, in the arena or during a QTE, and would then leave the mark
    // in place. Hence the mark is removed on its own first.
    Mark(nullptr);
    return SetMainTarget(nullptr);
  }

  const BattleConfig& config = battleConfig();
  const bool attacks = ActionSystem::IsAnyAttackAction(commandOf(*this));
  if (checkKeepTargeting_) {
    checkKeepTargetingTime_ += fixedDeltaTime();
    // Attacks set the clock back to 0, so with a limit of 2 the target is released two seconds
    // after the last attack. The limit is tested first: an attack in the very step that reaches it
    // comes too late.
    if (checkKeepTargetingTime_ >= config.ReleaseTargetingTime) {
      checkKeepTargetingTime_ = 0;
      SetMainTarget(nullptr);
    } else if (attacks) {
      checkKeepTargetingTime_ = 0;
    }
  }
  // The release above may have cleared the mark; going on would show it again.
  if (!parentEffTarget_) return;
  InGameCamera* camera = BattleCamera();
  // The camera turns only for an attack on a target out of sight, in its default mode and if the
  // player's settings allow it. It aims 3 units to the left of the target, as the camera sees it.
  if (attacks && !marked->isVisible && camera && camera->Mode == InGameCamera::EMode::DEFAULT &&
      FSaveData::Instance()->TurnCameraToTarget)
    camera->TurnToTarget(marked->object()->worldPosition() - camera->object()->right() * 3,
                         config.CameraTurnSpeed, false);
  mark->setActive(true);
}

void Player::ForgetTargeting() {
  // Only stops the release clock; the main target and its mark remain.
  checkKeepTargeting_ = false;
  checkKeepTargetingTime_ = 0;
}

// --- Arrows

static constexpr Color kEnemyColor{1, 1, 1, 1}, kObjectColor{0.7f, 0.9f, 0.11f, 1},
    kGateColor{1, 0.5f, 0.15f, 1};

static EnemyNavigator* makeArrow(Player* owner, const Color& color, float y) {
  auto* arrow = ResourceMgr::CreateFromAssetBundle<EnemyNavigator>("unit", "Unit/Character/EnemyNavigator");
  if (arrow) arrow->Init(owner, color, y);
  return arrow;
}
static EnemyNavigator* freeOne(const std::vector<Ref<EnemyNavigator>>& arrows) {
  for (const Ref<EnemyNavigator>& arrow : arrows)
    if (arrow && !arrow->HasTarget()) return arrow;
  return nullptr;
}
static void clear(const std::vector<Ref<EnemyNavigator>>& arrows) {
  for (const Ref<EnemyNavigator>& arrow : arrows)
    if (arrow) arrow->SetTarget(nullptr);
}

void Player::LoadNavigators() {
  const int32_t count = BattleEnemies() ? BattleEnemies()->maxMonsterCountInSpawnGroup : 0;
  // Without a count there is no area navigator either. Otherwise one enemy arrow is made for each
  // unit of the count, and calling this again would add as many more.
  if (count <= 0) return;
  battleAreaNavigator_ =
      ResourceMgr::CreateFromAssetBundle<BattleAreaNavigator>("unit", "Unit/Character/BattleAreaNavigator");
  if (battleAreaNavigator_) battleAreaNavigator_->Init(this);
  for (int32_t i = 0; i < count; ++i) AddEnemyNavigatorTarget();
}

void Player::SetNextBattleAreaNavigator(const Vec3& nextBattleAreaPos) {
  if (battleAreaNavigator_) battleAreaNavigator_->SetNextBattleArea(nextBattleAreaPos);
}
void Player::HideBattleAreaNavigator() {
  if (battleAreaNavigator_) battleAreaNavigator_->Show(false);
}

void Player::AddEnemyNavigatorTarget() {
  if (EnemyNavigator* arrow = makeArrow(this, kEnemyColor, 0.05f)) enemyNavigators_.push_back(arrow);
}
void Player::SetEnemyNavigatorTarget(int32_t index, Unit* target) {
  // An index out of range is ignored, so callers may count beyond the arrows there are.
  if (index < 0 || index >= std::ssize(enemyNavigators_)) return;
  if (EnemyNavigator* arrow = enemyNavigators_[static_cast<size_t>(index)]) arrow->SetTarget(target);
}
void Player::SetEnemyNavigatorTarget(Unit* target) {
  // Takes the first free arrow. If none is left, the target goes without one, since this list does
  // not grow here.
  if (EnemyNavigator* arrow = freeOne(enemyNavigators_)) arrow->SetTarget(target);
}
void Player::ClearEnemyNavigators() { clear(enemyNavigators_); }

void Player::SetOtherObjectNavigator(Unit* otherObject) {
  EnemyNavigator* arrow = makeArrow(this, kObjectColor, 0.07f);
  if (!arrow) return;
  otherObjectNavigator_ = arrow;
  arrow->SetTarget(otherObject);
}
void Player::ClearOtherObjectNavigator() {
  if (otherObjectNavigator_) otherObjectNavigator_->SetTarget(nullptr);
}

void Player::AddGateNavigator(Unit* gate) {
  // Unlike the enemy arrows, these are made on demand: a free one is set up afresh, and only if
  // there is none does the list grow.
  EnemyNavigator* arrow = freeOne(gateNavigators_);
  if (arrow) {
    arrow->Init(this, kGateColor, 0.07f);
  } else {
    arrow = makeArrow(this, kGateColor, 0.07f);
    if (!arrow) return;
    gateNavigators_.push_back(arrow);
  }
  arrow->SetTarget(gate);
}
void Player::ClearGateNavigator() { clear(gateNavigators_); }

void Player::CopyNextBattleAreaNavigator(const Player& player) {
  const BattleAreaNavigator* other = player.battleAreaNavigator_;
  if (other && other->IsShow()) SetNextBattleAreaNavigator(other->Dest);
}
void Player::CopyEnemyNavigators(const Player& player) {
  // Emptied first, so that every arrow is free for the copies. Should the other player have more
  // targets than there are arrows here, the surplus is dropped.
  ClearEnemyNavigators();
  for (const Ref<EnemyNavigator>& other : player.enemyNavigators_)
    if (other && other->HasTarget()) SetEnemyNavigatorTarget(other->Target);
}
void Player::CopyOtherObjectNavigator(const Player& player) {
  const Ref<EnemyNavigator>& other = player.otherObjectNavigator_;
  if (!other || !other->HasTarget()) return;
  // The target is read before Init, so that it can be set again whatever Init does to the arrow.
  // Both players then refer to the same arrow, and clearing it through one clears it for the
  // other.
  Unit* target = other->Target;
  otherObjectNavigator_ = other;
  other->Init(this, kObjectColor, 0.07f);
  other->SetTarget(target);
}
