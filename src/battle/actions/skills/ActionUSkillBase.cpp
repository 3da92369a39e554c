/*
 * Plays a cut-scene and then strikes the enemies with one hit, in two routines that follow each
 * other. OnStart takes the owner out of the fight, and UpdateAction pauses the others, moves the
 * owner to the centre of the area and plays the director. Its end calls EndDirector, which starts
 * EndUSkill: that one restores the place kept in before_, plays the effects and waits for
 * mHitTime. Then GoOn lets all move again and Hit sends the attack event. What OnStart and
 * UpdateAction switch off is switched on again there, not in OnEnd.
 */
#include "battle/actions/skills/ActionUSkillBase.h"

#include "assets/audio/VoiceMgr.h"
#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionExtreamEvade.h"
#include "battle/enemy/BTBase.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "engine/render/camera.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionUSkillBase)

using enum eActionCommand;
using Buttons = InputController::ELockBtnFlag;
static constexpr int32_t kStays = 11;  // a layer that no side owns

void ActionUSkillBase::Init(int32_t tableId, const SkillRows&) {
  Super::Init(tableId, {});
  actionCommand = USkill01;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill};
  superArmor = Unit::eSuperArmor::None;
  mOwnerPlayer = dynamic_cast<Player*>(m_owner.get());
  // The shared table is held as a member because mParam points into it. The row is looked up by
  // mTableId, not by the tableId passed in.
  table_ = account().GameTable;
  mParam = table_ ? table_->CharacterSkillPassives.find(mTableId) : nullptr;
  mAniEvt_ =
      AniEvent::CreateEvent(eBehaviour::Attack, 1, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1);
  LoadEffect();
}

// --- The cut-scene

void ActionUSkillBase::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (mOwnerPlayer) VoiceMgr::Instance()->PlayChar(eVOICECHAR::Ultimate, m_owner->tableId, -1);
  m_owner->SetKinematicRigidBody(true, false);
  m_owner->UseSp(battleConfig().USUseSP, false);
  if (m_owner->actionSystem2) m_owner->actionSystem2->CancelCurrentAction();
  if (m_owner->Input) m_owner->Input->Pause(true);
  // This outlasts the action: EndUSkill takes it off when the effect is over.
  m_owner->TemporaryInvincible = true;
  // For the cut-scene a unit led by the AI goes to the Player layer and its behaviour tree stops.
  // ResetBT starts the tree again and puts an opponent back on the Enemy layer.
  if (m_owner->AI) {
    m_owner->StopBT();
    Utility::SetLayer(m_owner->object(), eLayer::Player, true, kStays);
  }
  if (InGameCamera* camera = BattleCamera()) camera->ResetPostProcess();
  if (!InArena()) {
    m_owner->SetMainTarget(nullptr);
  } else if (mOwnerPlayer && mOwnerPlayer->OpponentPlayer && BattleEnemies()) {
    for (Unit* enemy : BattleEnemies()->GetActiveEnemies(m_owner))
      if (enemy) Utility::SetLayer(enemy->object(), eLayer::Enemy, true, kStays);
  }
  if (mOwnerPlayer) mOwnerPlayer->OnStartUSkill();
}

Routine ActionUSkillBase::UpdateAction() {
  constexpr int32_t kAll = toNumber(Buttons::ATTACK) | toNumber(Buttons::DASH) | toNumber(Buttons::WEAPON) |
                           toNumber(Buttons::USKILL) | toNumber(Buttons::SUPPORTER);
  if (BaseEnemyMgr* enemies = BattleEnemies()) {
    enemies->PauseAll(m_owner);
    // Stays empty when the area has no centre, so ReturnToFight moves the owner back only if it
    // was moved here.
    before_.reset();
    if (const auto center = enemies->AreaCenter()) {
      const SceneObject* body = m_owner->object();
      before_ = {body->worldPosition(), body->worldRotation()};
      m_owner->SetInitialPosition(*center, before_->rotation, 1);
    }
  }
  // GoOn lifts this lock under the same condition, outside the arena.
  if (!InArena() && m_owner->Input) m_owner->Input->LockBtnFlag(kAll);

  // What it was doing would go on behind the scene, and strike.
  if (m_owner->aniEvent) m_owner->aniEvent->StopEffects();
  m_owner->PlayAniImmediate(eAnimation::Idle01);
  mDirector_ = m_owner->GetDirector("USkill01");
  // When the director plays, EndDirector comes as its callback; when it can't, the call below
  // takes its place, so the hit follows either way.
  if (!m_owner->PlayDirector("USkill01", {this, &ActionUSkillBase::EndDirector})) {
    EndDirector();  // without one it strikes at once
    co_return;
  }
  while (mDirector_ && !mDirector_->isEnd) co_await nextFrame();
}

// A routine of its own, because the action is over once the director is, while the hit is still to
// come.
void ActionUSkillBase::EndDirector() { restart("EndUSkill", EndUSkill()); }

// Pause, button lock and invincibility are left alone here, since EndUSkill still needs them. An
// owner whose health ran out meanwhile is handed to DieNext now.
void ActionUSkillBase::OnEnd() {
  isPlaying = false;
  m_curCancelDuringSameActionCount = 0;
  m_owner->ShowMesh(true);
  if (m_owner->curHp <= 0) DieNext();
  OnEndCallback();
}

// --- The hit

void ActionUSkillBase::ReturnToFight() {
  // The way back comes first: the height, the look at the enemies and the ground effect all start
  // from where the owner stands.
  if (before_) m_owner->SetInitialPosition(before_->position, before_->rotation, 1);
  before_.reset();
  if (BaseEnemyMgr* enemies = BattleEnemies()) {
    mCenterPos = enemies->GetCenterPosOfEnemies(m_owner);
    enemies->PauseAll(m_owner);
  }
  // At the owner's own height, so that it looks straight ahead and doesn't tilt up or down.
  mCenterPos.y = m_owner->object()->worldPosition().y;
  InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::DEFAULT)
    camera->SetUserSetting({0, 3, -6}, {0, 2}, mCenterPos);
  if (World* world = World::Instance()) world->SkipControllerPauseInWorldPause = world->IsPause;
  if (m_owner->Input) m_owner->Input->Pause(true);
  m_owner->LookAtTarget(mCenterPos);
  m_owner->SetKinematicRigidBody(false, false);
}

// Gives the seconds of the one before the camera.
float ActionUSkillBase::PlayEffects() {
  EffectManager& effects = *EffectManager::Instance();
  SceneObject* body = m_owner->object();
  if (ParticleSystem* ground = effects.GetEffectOrNull(mGroundEffId, kCommonEffects)) {
    const auto* info = effects.GetEffectInfoOrNull(mGroundEffId, kCommonEffects);
    ground->object()->setWorldRotation(body->worldRotation());
    // The effect's own z offset is laid along the owner's forward: with addedPos.z at 2 it plays 2
    // units in front.
    effects.Play(body->worldPosition() + body->forward() * (info ? info->addedPos.z : 0), mGroundEffId,
                 kCommonEffects);
  }
  const Camera* camera = Camera::main();
  return camera ? effects.Play(camera->object(), mCameraEffId, kCommonEffects) : 0;
}

// Everything between the cut-scene and the normal fight. The steps build on each other:
// ReturnToFight sets the place that PlayEffects uses, and the invincibility goes last.
Routine ActionUSkillBase::EndUSkill() {
  ReturnToFight();
  const float duration = std::max(PlayEffects(), mHitTime);  // whatever it lasts, all are set free
  m_owner->ShowMesh(false);
  co_await seconds(0.1f);
  m_owner->ShowMesh(true);
  m_owner->StopPauseFrame();
  m_owner->PlayAniImmediate(eAnimation::USkillEnd, 0, true);

  bool hit = false;
  // Runs until the hit is done and the duration is over. With an effect of 3 s and mHitTime 1 the
  // hit comes after 1 s of steps and the loop goes on to 3 s; without a camera the effect counts
  // 0, the duration is 1 s, and the loop ends after the hit.
  for (float passed = 0; !hit || !reached(passed, duration); co_await nextPhysicsStep()) {
    passed += time::kPhysicsStep;
    if (hit || !reached(passed, mHitTime)) continue;
    hit = true;
    // The enemies are resumed before the hit is sent, so it meets units that are no longer paused.
    GoOn();
    Hit();
  }

  m_owner->TemporaryInvincible = false;
  if (auto* evade = m_owner->actionSystem->GetAction<ActionExtreamEvade>(ExtreamEvade)) evade->ForceEnd();
  if (!InArena()) ResetBT();
}

// Undoes the pause, the camera setting and the button lock. In the arena the behaviour trees start
// again at the hit; elsewhere EndUSkill resets them only after the effect.
void ActionUSkillBase::GoOn() {
  InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::DEFAULT) camera->EndUserSetting();
  if (BaseEnemyMgr* enemies = BattleEnemies()) enemies->ResumeAll();
  if (m_owner->Input) m_owner->Input->Pause(false);
  const ActionBase* current = m_owner->actionSystem->peek();
  // Only this skill is cancelled; another action that is current by now goes on.
  if (current && current->actionCommand == USkill01) m_owner->actionSystem->CancelCurrentAction();
  if (InArena())
    ResetBT();
  else if (m_owner->Input)
    m_owner->Input->LockBtnFlag(toNumber(Buttons::NONE));
}

// The bonuses are in thousandths and build on each other: 1000 with options of 100 and 200 becomes
// 1100 and then 1320, not 1300. The row's Value1 multiplies the result; without a row it stays as
// it is.
float ActionUSkillBase::Power() const {
  using Stats = Unit2ndStatsTable;
  float power = m_owner->GetUltimateSkillDefaultAtkPower();
  for (const auto& option :
       m_owner->unit2ndStats->FindStat(Stats::eSubjectType::USkillAtk, Stats::eIncreaseType::Damage))
    power += power * static_cast<float>(option.value) / 1000;
  return mParam ? power * mParam->Value1 : power;
}

void ActionUSkillBase::Hit() {
  // The event is a member and used again, so it is emptied first and nothing of an earlier hit
  // stays in it.
  mAtkEvt = {};
  mAtkEvt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  mAtkEvt.sender = m_owner;
  mAtkEvt.aniEvent = mAniEvt_;
  mAtkEvt.atkPower = Power();
  mAtkEvt.atkDir = eAttackDirection::Skip;
  mAtkEvt.listTargetCollider = m_owner->GetTargetColliderList(true);
  mAtkEvt.isUltimateSkill = true;
  EventMgr::Instance()->SendEvent(mAtkEvt);
}

void ActionUSkillBase::ResetBT() {
  const bool isOpponent = mOwnerPlayer && mOwnerPlayer->OpponentPlayer;
  if (m_owner->AI) m_owner->ResetBT();
  if (m_owner->AI && isOpponent) Utility::SetLayer(m_owner->object(), eLayer::Enemy, true, kStays);
  if (!BattleEnemies()) return;
  for (Unit* enemy : BattleEnemies()->GetActiveEnemies(m_owner)) {
    if (!enemy) continue;
    if (isOpponent) Utility::SetLayer(enemy->object(), eLayer::Player, true, eLayer::TransparentFX);
    enemy->ResetBT();
  }
}
