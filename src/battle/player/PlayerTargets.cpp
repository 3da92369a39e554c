/*
 * Picks whom a character strikes, keeps one main target with a mark on it, and runs the arrows
 * that point to enemies, gates, objects and the next area. A search ends in SetMainTarget, which
 * hands the target to the base class and moves the mark; UpdateEffTarget then decides in each step
 * whether that target is still worth keeping. The mark's owner, parentEffTarget_, is stored apart
 * from mainTarget, as some targets carry no mark. Arrows are reused: one without a target counts
 * as free.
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

REGISTER_CLASS(PlayerTargets)

// Looks without ending an idle.
static eActionCommand commandOf(const Unit& unit) {
  const ActionBase* action = unit.actionSystem ? unit.actionSystem->peek() : nullptr;
  return action ? action->actionCommand : eActionCommand::None;
}
template <class T>
static T anyOf(const std::vector<T>& all) {
  // An empty list gives a null value, which callers test for, and keeps the index from pointing
  // into nothing.
  return all.empty() ? T{} : all[static_cast<size_t>(random::below(0, static_cast<int32_t>(all.size())))];
}

// --- Whom it strikes

Unit::Colliders PlayerTargets::GetTargetColliderList(bool onlyMainCollider) {
  // A clone strikes what its owner strikes, with side colliders included whatever the argument
  // says. Without an owner it strikes nothing.
  if (isClone) return cloneOwner ? cloneOwner->GetTargetColliderList(false) : Colliders{};
  Colliders found;
  const auto add = [&](const Ref<UnitCollider>& collider) {
    if (collider && collider->IsEnable()) found.push_back(collider);
  };
  if (!BattleEnemies()) return found;
  for (const Ref<Unit>& unit : BattleEnemies()->GetAllActiveUnit(self())) {
    if (unit->ignoreHit) continue;
    add(unit->MainCollider);
    if (!onlyMainCollider) std::for_each(unit->ListCollider.begin(), unit->ListCollider.end(), add);
  }
  return found;
}

Unit::Colliders PlayerTargets::GetTargetColliderListByAround(const Vec3& pos, float radius,
                                                             bool onlyMainCollider) {
  // The layer is worked out from the character's own, so the same search serves a fighter on
  // either side.
  return CollidersAround(pos, radius, Utility::GetEnemyLayer(object()->layer()), onlyMainCollider);
}

// Whom the player steers at comes before who is nearer.
Unit* PlayerTargets::SteeredTarget() {
  constexpr float kReach = 4.5f, kAside = 50;  // metres, degrees
  const Vec3 way = Input && !InArena() ? Input->GetDirection() : Vec3{};
  // BattleEnemies() is used unchecked here, so the caller must have made sure that it exists. A
  // stick at rest, or the arena, gives no steered target.
  return way == Vec3{} ? nullptr : BattleEnemies()->GetTargetAhead(self(), way, kReach, kAside);
}

UnitCollider* PlayerTargets::GetMainTargetCollider(bool onlyEnemy, float checkDist, bool skipHasShieldTarget,
                                                   bool onlyAir) {
  const Vec3 here = object()->worldPosition();
  Unit* target = mainTarget;
  if (target && !InArena()) {
    const bool isSteered = Input && Input->GetDirection() != Vec3{};
    // A checkDist of 0 sets no limit. With 5, a target 6 away counts as gone and a new one is
    // looked for.
    const bool isGone = target->curHp <= 0 || !target->IsActivate() ||
                        (checkDist > 0 && length(target->object()->worldPosition() - here) > checkDist);
    // With automatic targeting even a living target in reach is dropped, so the search below runs
    // anew on each call. The arena skips this block, and a fighter keeps the opponent it has.
    if (FSaveData::Instance()->AutoTargeting || isSteered || isGone) target = nullptr;
  }
  if (!target) {
    BaseEnemyMgr* enemies = BattleEnemies();
    if (!enemies) return nullptr;
    // GetTargetAhead is told nothing of shields or height, so it is passed over when the caller
    // asks for either.
    if (!skipHasShieldTarget && !onlyAir) target = SteeredTarget();
    if (!target) target = enemies->GetNearestTarget(self(), onlyEnemy, skipHasShieldTarget, onlyAir);
    if (!target && !onlyEnemy) target = enemies->GetNearestTarget(self(), enemies->GetActiveEnvObjects());
    if (!target) return nullptr;
    // SetMainTarget may refuse, as during a QTE action. The collider returned below still belongs
    // to the target found here, which then differs from mainTarget.
    SetMainTarget(target);
  }
  return target->GetNearestColliderFromPos(here);
}

UnitCollider* PlayerTargets::GetRandomTargetCollider(bool onlyEnemy) {
  const Unit* target = anyOf(GetEnemyList(onlyEnemy));
  return target ? target->GetNearestColliderFromPos(object()->worldPosition()) : nullptr;
}

UnitCollider* PlayerTargets::GetRandomTargetColliderByAround(float radius) {
  return anyOf(GetTargetColliderListByAround(object()->worldPosition(), radius, false));
}

Unit::Units PlayerTargets::GetEnemyList(bool onlyEnemy) {
  if (!BattleEnemies()) return {};
  Units found = BattleEnemies()->GetActiveEnemies(self());
  return found.empty() && !onlyEnemy ? BattleEnemies()->GetActiveEnvObjects() : found;
}

Unit::Units PlayerTargets::GetEnemyListByAbnormalAttr(EAttackAttr attr) {
  Units found = GetEnemyList(true);
  // Works on the list's own copy, so the enemy manager's units stay as they are.
  std::erase_if(found, [&](const Ref<Unit>& unit) { return !unit->IsCurrentAbnormalAttr(attr); });
  return found;
}

Unit::Colliders PlayerTargets::GetEnemyColliderList() {
  Colliders found;
  for (const Ref<Unit>& unit : GetEnemyList(false))
    if (unit->MainCollider) found.push_back(unit->MainCollider);
  return found;
}

Unit* PlayerTargets::GetHighestAggroUnit() {
  // Starts from the character itself and asks for strictly more, so in a tie with a minion the
  // character is chosen.
  Unit* highest = self();
  for (PlayerMinion* minion : GetAllActiveMinion())
    if (minion->AggroValue > highest->AggroValue) highest = minion;
  return highest;
}

// --- The main target and its mark

void PlayerTargets::SetMainTarget(Unit* target) {
  // During a QTE action the target can't change, and in the arena it can't be cleared. Both cases
  // leave target and mark alone and just stop the countdown.
  if (ActionSystem::IsQTEAction(commandOf(*this)) || (InArena() && !target)) {
    checkKeepTargeting_ = false;
    return;
  }
  // Naming the same target again doesn't restart the countdown; otherwise a search that keeps
  // finding it would hold it for ever. Null stops the countdown, and a new target starts it from
  // 0.
  if (!target || mainTarget != target) {
    checkKeepTargeting_ = target != nullptr;
    checkKeepTargetingTime_ = 0;
    if (InGameCamera* camera = target ? BattleCamera() : nullptr) camera->StopTurnToTarget();
  }
  Super::SetMainTarget(target);
  Mark(target);
}

void PlayerTargets::Mark(Unit* target) {
  if (!effTarget) return;
  SceneObject* mark = effTarget->object();
  // -1 stands for no target and matches neither layer below, so null takes the same way as a unit
  // that may not be marked.
  const int32_t layer = target ? target->object()->layer() : -1;
  if (layer != toNumber(eLayer::Enemy) && layer != toNumber(eLayer::EnemyGate)) {
    mark->setParent(nullptr);
    mark->setActive(false);
    parentEffTarget_ = nullptr;
    return;
  }
  // Without this bone the mark hangs on the unit itself and is moved to the centre of its main
  // collider, if it has one.
  SceneObject* bone = target->aniEvent ? target->aniEvent->GetBoneByName("HitPos") : nullptr;
  mark->setParent(bone ? bone : target->object());
  Utility::InitTransform(mark);
  if (!bone && target->MainCollider) mark->setWorldPosition(target->MainCollider->GetCenterPos());
  parentEffTarget_ = target;
}

void PlayerTargets::UpdateEffTarget() {
  if (!effTarget) return;
  SceneObject* mark = effTarget->object();
  const Unit* marked = parentEffTarget_;
  if (!marked) return mark->setActive(false);
  const World* world = World::Instance();
  if ((world && world->IsEndGame) || marked->curHp <= 0 || !marked->IsShowMesh) {
    // The mark is taken off first, because SetMainTarget returns early during a QTE action or in
    // the arena and would leave it on a fallen unit.
    Mark(nullptr);
    return SetMainTarget(nullptr);
  }

  const BattleConfig& config = *GameInfo::Instance()->BattleConfig;
  const bool attacks = ActionSystem::IsAnyAttackAction(commandOf(*this));
  // Adds up step times until the configured limit. With a limit of 3, an attack at 2.9 sets the
  // count back to 0. The limit is tested first, so an attack in the very step that reaches it
  // comes too late.
  if (checkKeepTargeting_) {
    checkKeepTargetingTime_ += fixedDeltaTime();
    if (checkKeepTargetingTime_ >= config.ReleaseTargetingTime) {
      checkKeepTargetingTime_ = 0;
      SetMainTarget(nullptr);
    } else if (attacks) {
      checkKeepTargetingTime_ = 0;
    }
  }
  // The release above may have taken the mark off. marked still holds the old unit, so the member
  // has to be read again.
  if (!parentEffTarget_) return;
  InGameCamera* camera = BattleCamera();
  // The camera turns for an attack on a target out of view, in its default mode and if the
  // player's settings allow it. The point it turns to lies 3 units to the left of the target, as
  // the camera sees it.
  if (attacks && !marked->isVisible && camera && camera->Mode == InGameCamera::EMode::DEFAULT &&
      FSaveData::Instance()->TurnCameraToTarget)
    camera->TurnToTarget(marked->object()->worldPosition() - camera->object()->right() * 3,
                         config.CameraTurnSpeed, false);
  mark->setActive(true);
}

void PlayerTargets::ForgetTargeting() {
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
// Gives null when every arrow is taken, and callers decide whether to make another or do without.
static EnemyNavigator* freeOne(const std::vector<Ref<EnemyNavigator>>& arrows) {
  for (const Ref<EnemyNavigator>& arrow : arrows)
    if (arrow && !arrow->HasTarget()) return arrow;
  return nullptr;
}
static void clear(const std::vector<Ref<EnemyNavigator>>& arrows) {
  for (const Ref<EnemyNavigator>& arrow : arrows)
    if (arrow) arrow->SetTarget(nullptr);
}

void PlayerTargets::LoadNavigators() {
  // The largest spawn group sets the number of arrows: with 5 there are five for enemies and one
  // for the next area. Without enemies there are none, which is why the other methods test for
  // null.
  const int32_t count = BattleEnemies() ? BattleEnemies()->maxMonsterCountInSpawnGroup : 0;
  if (count <= 0) return;
  battleAreaNavigator_ =
      ResourceMgr::CreateFromAssetBundle<BattleAreaNavigator>("unit", "Unit/Character/BattleAreaNavigator");
  if (battleAreaNavigator_) battleAreaNavigator_->Init(self());
  for (int32_t i = 0; i < count; ++i) AddEnemyNavigatorTarget();
}

void PlayerTargets::SetNextBattleAreaNavigator(const Vec3& nextBattleAreaPos) {
  if (battleAreaNavigator_) battleAreaNavigator_->SetNextBattleArea(nextBattleAreaPos);
}
void PlayerTargets::HideBattleAreaNavigator() {
  if (battleAreaNavigator_) battleAreaNavigator_->Show(false);
}

void PlayerTargets::AddEnemyNavigatorTarget() {
  if (EnemyNavigator* arrow = makeArrow(self(), kEnemyColor, 0.05f)) enemyNavigators_.push_back(arrow);
}
void PlayerTargets::SetEnemyNavigatorTarget(int32_t index, Unit* target) {
  // An index beyond the arrows that were made is ignored, so callers may count enemies without
  // knowing how many arrows exist.
  if (index < 0 || index >= std::ssize(enemyNavigators_)) return;
  if (EnemyNavigator* arrow = enemyNavigators_[static_cast<size_t>(index)]) arrow->SetTarget(target);
}
void PlayerTargets::SetEnemyNavigatorTarget(Unit* target) {
  // When all arrows are in use the target simply gets none; the list doesn't grow here.
  if (EnemyNavigator* arrow = freeOne(enemyNavigators_)) arrow->SetTarget(target);
}
void PlayerTargets::ClearEnemyNavigators() { clear(enemyNavigators_); }

void PlayerTargets::SetOtherObjectNavigator(Unit* otherObject) {
  EnemyNavigator* arrow = makeArrow(self(), kObjectColor, 0.07f);
  if (!arrow) return;
  otherObjectNavigator_ = arrow;
  arrow->SetTarget(otherObject);
}
void PlayerTargets::ClearOtherObjectNavigator() {
  if (otherObjectNavigator_) otherObjectNavigator_->SetTarget(nullptr);
}

void PlayerTargets::AddGateNavigator(Unit* gate) {
  // A free arrow is set up again before a new one is made, so the list grows just when more gates
  // are shown at once than ever before.
  EnemyNavigator* arrow = freeOne(gateNavigators_);
  if (arrow) {
    arrow->Init(self(), kGateColor, 0.07f);
  } else {
    arrow = makeArrow(self(), kGateColor, 0.07f);
    if (!arrow) return;
    gateNavigators_.push_back(arrow);
  }
  arrow->SetTarget(gate);
}
void PlayerTargets::ClearGateNavigator() { clear(gateNavigators_); }

void PlayerTargets::CopyNextBattleAreaNavigator(const Player& player) {
  const BattleAreaNavigator* other = player.PlayerTargets::battleAreaNavigator_;
  // A hidden arrow is not copied, and this character's own stays as it was.
  if (other && other->IsShow()) SetNextBattleAreaNavigator(other->Dest);
}
void PlayerTargets::CopyEnemyNavigators(const Player& player) {
  ClearEnemyNavigators();
  // Targets go to free arrows in turn. If the other has 4 targets and this one 3 arrows, the
  // fourth is left out.
  for (const Ref<EnemyNavigator>& other : player.PlayerTargets::enemyNavigators_)
    if (other && other->HasTarget()) SetEnemyNavigatorTarget(other->Target);
}
void PlayerTargets::CopyOtherObjectNavigator(const Player& player) {
  const Ref<EnemyNavigator>& other = player.PlayerTargets::otherObjectNavigator_;
  if (!other || !other->HasTarget()) return;
  // The arrow itself is taken over, not copied, and from now on points from this character. Its
  // target is noted before Init and set again afterwards, so it holds whatever Init does to it.
  Unit* target = other->Target;
  otherObjectNavigator_ = other;
  other->Init(self(), kObjectColor, 0.07f);
  other->SetTarget(target);
}
