/*
 * Actions for a boss and for a creature, both of which call minions, and a chain that drags its
 * target in. Most start an animation in OnStart, then count physics time in UpdateAction up to the
 * cut frame, where the deed happens. Minions are made once, after the owner's set-up, and
 * activated again at each summoning. Some state outlives a routine: the creature's SummoningMinion
 * stays set until its groggy action clears it, and a cancelled action must show its hidden owner
 * or hide its chain.
 */
#include "battle/enemy/actions/bell_warden.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/cutscene/PlayOr.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyMesh.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionDravethSummon)
REGISTER_CLASS(ActionDravethThrowChain)
REGISTER_CLASS(ActionDravethCreatureSummon)
REGISTER_CLASS(ActionDravethCreatureToGroggy)
REGISTER_CLASS(AcrionDravethCreatureBrokenArm)

static Vec3 middle(const Unit& unit) {
  const World* world = World::Instance();
  // Falls back to the unit's own place when there is no manager or it knows no centre.
  const auto center = world && world->EnemyMgr ? world->EnemyMgr->AreaCenter() : std::nullopt;
  return center.value_or(PlaceOf(unit));
}

// Each at its offset from there; those beyond the list stand with the last one.
static void bring(const std::vector<Ref<Enemy>>& minions, const Unit& owner, const Vec3& from,
                  const std::vector<Vec3>& offsets) {
  // The list of offsets must not be empty, since its size less one picks the last. With four of
  // them, a sixth minion gets the fourth.
  for (size_t i = 0; i < minions.size(); ++i) {
    Enemy* minion = minions[i];
    if (!minion) continue;
    // Placed before it is activated, so that it never appears where it last stood. It faces as the
    // owner does and keeps its own scale.
    minion->SetInitialPosition(from + offsets[std::min(i, offsets.size() - 1)],
                               owner.object()->worldRotation(), minion->scale);
    minion->Activate();
    if (!BattlePlayer()) continue;
    BattlePlayer()->AddEnemyNavigatorTarget();
    BattlePlayer()->SetEnemyNavigatorTarget(minion);
  }
}

// --- He calls others and is gone until they are

void ActionDravethSummon::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Summon;
  mCurSummonNum_ = 0;
}
void ActionDravethSummon::InitAfterOwnerInit() {
  // Only an empty list is filled, so a second set-up makes no second group.
  if (mOwnerEnemy && mListMinion_.empty()) mListMinion_ = MakeMinions(*mOwnerEnemy);
}

void ActionDravethSummon::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->SetInitialPosition(middle(*m_owner), m_owner->object()->worldRotation(), m_owner->scale);
  if (BattlePlayer()) m_owner->LookAtTarget(PlaceOf(*BattlePlayer()));
  // Without animation events the cut frame is 0, and the minions come at once.
  m_aniCutFrameLength = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::Skill01) : 0;
  aniLength = m_owner->PlayAni(eAnimation::Skill01);
}

Routine ActionDravethSummon::UpdateAction() {
  for (; !reached(m_checkTime, m_aniCutFrameLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
  const Vec3 ahead = m_owner->object()->forward(), right = m_owner->object()->right();
  constexpr float kAway = 1.5f;
  // The four stand at the corners around him, front ones first. Normalising keeps each 1.5 away:
  // facing along z, the first is at about (1.06, 0, 1.06).
  bring(mListMinion_, *m_owner, PlaceOf(*m_owner),
        {normalized(ahead + right) * kAway, normalized(ahead - right) * kAway,
         normalized(right - ahead) * kAway, normalized(ahead * -1.0f - right) * kAway});
  m_owner->Hide();
  // Tells OnCancel that he is hidden and has to be shown again.
  isAway_ = true;
  const auto isOut = [](const Enemy* minion) { return minion && minion->IsActivate(); };
  // He returns in the first step in which no minion is active. With an empty list that is the very
  // next one.
  do co_await nextPhysicsStep();
  while (std::ranges::any_of(mListMinion_, isOut));
  isAway_ = false;
  m_owner->Show();
}

void ActionDravethSummon::OnCancel() {
  Super::OnCancel();
  // The exchange clears the mark as it reads it, so he is shown only if this action hid him, and
  // only once.
  if (std::exchange(isAway_, false)) m_owner->Show();
}
void ActionDravethSummon::OnEnd() {
  Super::OnEnd();
  // Each end counts. If the limit were 2, the second would make RemoveAction the next action.
  if (++mCurSummonNum_ >= MAX_SUMMON_NUM) SetNextAction(eActionCommand::RemoveAction);
}

// --- The chain

void ActionDravethThrowChain::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ThrowChain;
  extraCondition = {eActionCondition::Grounded};
  // The chain is made once and kept hidden between throws.
  if (!mEffChain_ && PSCHain) mEffChain_ = instantiate(PSCHain);
  HideChain();
}

void ActionDravethThrowChain::HideChain() {
  if (mEffChain_) mEffChain_->setActive(false);
}

void ActionDravethThrowChain::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  isCaught_ = false;
  // The target is chosen here for the whole throw. Catch strikes this one, whoever is found in the
  // chain's way.
  mTargetCollider_ = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider_) m_owner->LookAtTarget(mTargetCollider_->GetCenterPos());
}

void ActionDravethThrowChain::ThrowOut() {
  const Vec3 ahead = m_owner->object()->forward();
  // Flattened, so that the chain flies level even if its owner tilts.
  mChainDir_ = normalized(Vec3{ahead.x, 0, ahead.z});
  // The place it starts from is also the one BringBack returns it to.
  mChainDest_ = StartThrowBone ? StartThrowBone->worldPosition() : m_owner->GetCenterPos();
  if (!mEffChain_) return;
  mEffChain_->setWorldPosition(mChainDest_);
  mEffChain_->setWorldRotation(m_owner->object()->worldRotation());
  mEffChain_->setActive(true);
}

void ActionDravethThrowChain::MoveChain() {
  if (mEffChain_)
    mEffChain_->setWorldPosition(mEffChain_->worldPosition() +
                                 mChainDir_ * (ChainSpeed * m_owner->fixedDeltaTime()));
}

// False while nobody is in its way.
bool ActionDravethThrowChain::Catch() {
  const auto* box = mEffChain_ ? mEffChain_->getInChildren<BoxCollider>() : nullptr;
  // The query takes half extents, hence the half size.
  if (!box || physics::inBox(box->object()->worldPosition(), box->size() * 0.5f,
                             box->object()->worldRotation(), Utility::bit(eLayer::Player))
                  .empty())
    return false;
  Unit* target = mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
  // True without a catch: the dead, and those with super armour above Lv1, stop the chain but
  // aren't struck or dragged. As isCaught_ stays false, Throw asks again in the next step.
  if (!target || target->curHp <= 0 || target->CurrentSuperArmor > Unit::eSuperArmor::Lv1) return true;
  EffectManager::Instance()->Play(target, BindCommonEffIndex, EffectManager::eType::Common, 0, false, false);
  const AniEventPtr kind =
      m_owner->aniEvent ? m_owner->aniEvent->GetFirstAttackEvent(eAnimation::Attack01) : nullptr;
  mAtkEvt = AttackEvent();
  mAtkEvt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  mAtkEvt.sender = m_owner;
  // The blow takes its values from the first attack event of Attack01, or from a plain one if
  // there is none. Either way it stuns.
  mAtkEvt.aniEvent = kind ? AniEvent::CreateEvent(*kind)
                          : AniEvent::CreateEvent(eBehaviour::StunAttack, 0, eHitDirection::None,
                                                  eAttackDirection::Skip, 0, 0, 1);
  mAtkEvt.aniEvent->behaviour = eBehaviour::StunAttack;
  mAtkEvt.atkPower = m_owner->attackPower;
  mAtkEvt.atkDir = eAttackDirection::Skip;
  mAtkEvt.listTargetCollider = {mTargetCollider_};
  // From now on Throw no longer calls Catch, so one throw strikes once.
  isCaught_ = true;
  EventMgr::Instance()->SendEvent(mAtkEvt);
  return true;
}

Routine ActionDravethThrowChain::Throw() {
  aniLength = m_owner->PlayAni(eAnimation::StartThrowChain) + ChainHoldingTime;
  m_aniCutFrameLength =
      m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::StartThrowChain) : 0;
  bool isOut = false;
  for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
    if (!isOut && m_checkTime > m_aniCutFrameLength) {
      isOut = true;
      ThrowOut();
    } else if (isOut && !isCaught_ && m_checkTime < aniLength - 1.5f * ChainHoldingTime && !Catch()) {
      MoveChain();
    }
    co_await nextPhysicsStep();
  }
}

Routine ActionDravethThrowChain::BringBack() {
  aniLength = m_owner->PlayAni(eAnimation::EndThrowChain);
  m_aniCutFrameLength =
      m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::EndThrowChain) : 0;
  mChainDir_ = mChainDir_ * -1.0f;
  for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
    // The distance alone could miss the end: a step of 0.8 can jump from 0.4 before the start to
    // 0.4 beyond it, never within 0.3. The start then lies behind the chain, the dot product is
    // negative, and it counts as back.
    const bool isBack = !mEffChain_ || length(mEffChain_->worldPosition() - mChainDest_) <= 0.3f ||
                        dot(mChainDest_ - mEffChain_->worldPosition(), mChainDir_) <= 0;
    if (reached(m_checkTime, m_aniCutFrameLength) && !isBack) {
      MoveChain();
      Unit* target = isCaught_ && mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
      // The target moves in the same steps, with the same direction and speed as the chain, so
      // both stop together.
      if (target && target->cmptMovement) target->cmptMovement->UpdatePosition(mChainDir_, ChainSpeed, false);
    }
    co_await nextPhysicsStep();
  }
}

Routine ActionDravethThrowChain::UpdateAction() {
  co_await Throw();
  co_await BringBack();
}

void ActionDravethThrowChain::OnEnd() {
  Super::OnEnd();
  // The chain is an object of its own and would stay in the scene after the action; a cancel hides
  // it too.
  HideChain();
}
void ActionDravethThrowChain::OnCancel() {
  Super::OnCancel();
  HideChain();
}

// --- The creature

void ActionDravethCreatureSummon::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Summon;
}
void ActionDravethCreatureSummon::InitAfterOwnerInit() {
  // Kept on the enemy rather than in the action, so that IsAllMinionDead can go through them.
  if (mOwnerEnemy && mOwnerEnemy->ListMinion.empty()) mOwnerEnemy->ListMinion = MakeMinions(*mOwnerEnemy);
}

void ActionDravethCreatureSummon::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_aniCutFrameLength = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::Skill01) : 0;
  aniLength = m_owner->PlayAni(eAnimation::Skill01);
  // Stays set after this action ends; ActionDravethCreatureToGroggy clears it.
  if (mOwnerEnemy) mOwnerEnemy->SummoningMinion = true;
}

Routine ActionDravethCreatureSummon::UpdateAction() {
  for (; !reached(m_checkTime, m_aniCutFrameLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
  const Vec3 right = m_owner->object()->right();
  if (mOwnerEnemy)
    bring(mOwnerEnemy->ListMinion, *m_owner, middle(*m_owner),
          {right * 3.0f, right * 6.0f, right * -3.0f, right * -6.0f});
}

void ActionDravethCreatureToGroggy::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ToGroggy;
}
void ActionDravethCreatureToGroggy::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (mOwnerEnemy) mOwnerEnemy->SummoningMinion = false;
}
Routine ActionDravethCreatureToGroggy::UpdateAction() { co_await nextFrame(); }

void ActionDravethCreatureToGroggy::OnEnd() {
  isPlaying = false;
  // The shield breaks before the player's display of the target is refreshed, so that it shows the
  // new state.
  m_owner->BreakShield();
  if (BattlePlayer()) BattlePlayer()->UpdateTargetHp(m_owner);
  // The groggy state comes as a hit without attacker or damage, which the Hit action plays next.
  SetNextAction(eActionCommand::Hit, std::make_shared<ActionParamHit>(
                                         nullptr, eBehaviour::GroggyAttack, 0.0f, eHitDirection::None, -1,
                                         false, 0.0f, eHitState::OnlyEffect, EAttackAttr::NORMAL));
}

void AcrionDravethCreatureBrokenArm::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::BrokenArm;
}

static int32_t hitsOn(const std::vector<Ref<UnitCollider>>& arm) {
  int32_t hits = 0;
  for (const UnitCollider* collider : arm)
    if (collider) hits += collider->HitCount;
  return hits;
}

void AcrionDravethCreatureBrokenArm::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  isBreaking_ = false;
  if (!mOwnerEnemy) return;
  const auto armOf = [&](const char* name) {
    EnemyMesh* arm = mOwnerEnemy->GetEnemyMeshByName(name);
    // An arm that has come off is inactive and counts as missing.
    return arm && arm->IsActivate() ? arm : nullptr;
  };
  EnemyMesh *left = armOf("mon_L_arm"), *right = armOf("mon_R_arm");
  // With no arm left, isBreaking_ stays false and UpdateAction ends at once.
  if (!left && !right) return;
  if (Player* hero = BattlePlayer()) {
    if (hero->actionSystem) hero->actionSystem->CancelCurrentAction();
    if (!hero->isGrounded)
      hero->SetInitialPosition(hero->posOnGround, hero->object()->worldRotation(), hero->scale);
  }
  // The arm hit more often goes: 4 on the left and 7 on the right take the right one, while 5 and
  // 5 take the left. If only one is left, it is that one.
  const bool isRight = !left || (right && hitsOn(ListLeftArmHitBox) < hitsOn(ListRightArmHitBox));
  arm_ = isRight ? right : left;
  // Set before PlayOr: if DestroyArm were called at once, setting it afterwards would keep
  // UpdateAction waiting for ever.
  isBreaking_ = true;
  // The second half of the scene's name is the arm that remains: right-left when both were there
  // and the right one goes, right-none when it was the last.
  const char* other = left && right ? (isRight ? "left" : "right") : "none";
  Director* scene = GameSupport::CreateDirector(
      fillIn("drt_draveth_creature_armdestroy_{0}-{1}", isRight ? "right" : "left", other));
  if (scene) scene->Init(m_owner);
  PlayOr(scene, {this, &AcrionDravethCreatureBrokenArm::DestroyArm});
}

void AcrionDravethCreatureBrokenArm::DestroyArm() {
  // This switches off its colliders and effects too, and the next break no longer finds it.
  if (arm_) arm_->Deactivate();
  isBreaking_ = false;
}

Routine AcrionDravethCreatureBrokenArm::UpdateAction() {
  while (isBreaking_) co_await nextFrame();
}
