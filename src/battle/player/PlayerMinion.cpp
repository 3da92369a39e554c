/*
 * Builds a summoned monster from its table row, scales its strength by its owner and lets it fight
 * around that owner. SetData fills in the numbers that Init and SetMinionAttackPower build on. In
 * each physics step it checks for a cut-scene, and targets are searched from the owner's position,
 * not its own.
 */
#include "battle/player/PlayerMinion.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/monster_rows.h"
#include "battle/events/EventMgr.h"
#include "battle/player/InputController.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(PlayerMinion)

// --- Set-up

void PlayerMinion::SetData(int32_t id) {
  Data = account().GetMonsterData(id);
  // An id without a row leaves Data null and the other fields untouched, which is why Init tests
  // Data before using it.
  if (!Data) return;
  tableId = id;
  tableName = TextOf(Data->Name);
  monType = static_cast<eMonType>(Data->MonType);
  grade = static_cast<eGrade>(Data->Grade);
  isGroggy = false;
  folder = Utility::GetFolderFromPath(Data->ModelPb);

  maxHp = curHp = static_cast<float>(Data->MaxHP);
  // A negative shield in the row counts as none: -5 gives 0.
  maxShield = curShield = static_cast<float>(std::max(0, Data->Shield));
  SetSpeed(Data->MoveSpeed);
  backwardSpeed = Data->BackwardSpeed;
  attackPower = Data->AttackPower;
  defenceRate = static_cast<float>(Data->DefenceRate);
  criticalRate = static_cast<float>(Data->CriticalRate);
  object()->setScale({Data->Scale, Data->Scale, Data->Scale});
}

void PlayerMinion::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  charType = eCharacterType::Summons;
  if (rigidBody) {
    m_originalMass = rigidBody->mass;
    // A mass of 2 becomes 200 here; both values are kept, so the first can be put back.
    m_massOnFloating = m_originalMass * 100;
  }
  AggroValue = 0;
  SummoningMinion = false;
  if (!actionSystem->HasNoAction()) {
    // The loop walks a copy of the list, so an action may add or remove others while it is set up.
    for (const Ref<ActionBase>& action : std::vector(actionSystem->ListAction))
      if (action) action->InitAfterOwnerInit();
    if (Data) AddAIController(Data->AI);
  }
  if (Data) SetMonsterTexture(*Data, mChangeMtrlMesh, aniEvent);
  if (InArena()) SetLockAxis(eAxisType::Z);
}

void PlayerMinion::SetMinionAttackPower(int32_t ownerLayer, float power) {
  const bool isPlayers = ownerLayer == toNumber(eLayer::Player);
  Utility::SetLayer(object(), isPlayers ? eLayer::PlayerClone : eLayer::EnemyClone, true);
  // Owner must be set before this: 100 with a rate of 0.2 gives 120, without an owner it stays
  // 100. The result replaces the row's attack power, so a later SetData would undo it.
  attackPower = power + power * (Owner ? Owner->IncreaseSummonsAttackPowerRate : 0);
}

// --- Into play and out of it

void PlayerMinion::Activate() {
  Super::Activate();
  TemporaryInvincible = true;
  if (EventMgr* events = EventMgr::Instance())
    events->SendEvent(eEventSubject::World, eEventType::EVENT_SUMMON_PLAYER_MINION, this);
}

void PlayerMinion::Deactivate() {
  Super::Deactivate();
  if (EventMgr* events = EventMgr::Instance())
    events->SendEvent(eEventSubject::World, eEventType::EVENT_SUMMON_OFF_PLAYER_MINION, this);
}

static constexpr Color kDark{0.169f, 0, 0.47f, 1};

void PlayerMinion::Appear() {
  PlayAniImmediate(eAnimation::Appear);
  StartDissolve(0.5f, true, kDark);
}

float PlayerMinion::Vanish() {
  StopBT();
  // The length of the animation also times the dissolve, so both end together.
  const float length = PlayAniImmediate(eAnimation::Die);
  StartDissolve(length, false, kDark);
  return length;
}

void PlayerMinion::onPhysicsStep() {
  Super::onPhysicsStep();
  const World* world = World::Instance();
  // The flag makes each switch happen once per cut-scene, not in every step. The return waits
  // until the cut-scene is over and the world is not paused; without a world only the cut-scene
  // counts.
  if (!mbStopBT_) {
    if (!Director::IsPlaying()) return;
    mbStopBT_ = true;
    StopBT();
    ShowMesh(false);
  } else if (!Director::IsPlaying() && !(world && world->IsPause)) {
    mbStopBT_ = false;
    // Called for its side effect: it picks a main target before the behaviour tree starts again.
    GetMainTargetCollider(true);
    ResetBT();
    ShowMesh(true);
  }
}

// --- Its fight

void PlayerMinion::ExecuteBattleOption(eBOTimingType timingType, int32_t /*actionTableId*/, bool isProjectile,
                                       bool /*skipWeaponBO*/, Projectile* projectile) {
  if (timingType != eBOTimingType::OnAttack) return;
  // A projectile can land when its owner is already in another action, so the action that fired it
  // comes first and the current one is the fallback.
  ActionBase* action = projectile ? projectile->OwnerAction.get() : nullptr;
  if (!action && actionSystem) action = actionSystem->peek();
  if (auto* attack = dynamic_cast<ActionEnemyBase*>(action))
    attack->ExecuteBattleOption(timingType, isProjectile);
}

Unit::Colliders PlayerMinion::GetTargetColliderList(bool onlyMainCollider) {
  return Owner ? Owner->GetTargetColliderList(onlyMainCollider) : Colliders{};
}

// Needs a mainTarget, which the caller checks. A checkDist of 0 sets no limit; with 10, a target
// at 10 is kept and one at 10.5 is lost.
bool PlayerMinion::LosesTarget(float checkDist) const {
  return FSaveData::Instance()->AutoTargeting || (Input && Input->GetDirection() != Vec3{}) ||
         mainTarget->curHp <= 0 || !mainTarget->IsActivate() ||
         (checkDist > 0 && GetDistance(mainTarget) > checkDist);
}

UnitCollider* PlayerMinion::GetMainTargetCollider(bool /*onlyEnemy*/, float checkDist,
                                                  bool skipHasShieldTarget, bool onlyAir) {
  // This matters when the search below finds nobody: a target that was not dropped here then stays
  // set, although null is returned.
  if (mainTarget && !InArena() && LosesTarget(checkDist)) SetMainTarget(nullptr);
  const World* world = World::Instance();
  if (!Owner || !world || !world->EnemyMgr) return nullptr;
  Unit* target = world->EnemyMgr->GetNearestTarget(Owner, true, skipHasShieldTarget, onlyAir);
  if (!target) target = world->EnemyMgr->GetNearestTarget(Owner, false, skipHasShieldTarget, onlyAir);
  if (!target) return nullptr;
  SetMainTarget(target);
  // The owner's position chose the target, but the minion's own position chooses which of its
  // colliders to aim at.
  return target->GetNearestColliderFromPos(object()->worldPosition());
}
