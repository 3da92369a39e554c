/*
 * Takes an enemy out of play and sees its death through to the end. OnStart chooses between a
 * cut-scene, a death animation and a plain wait, and UpdateAction carries the choice out.
 * mHasDirector_ decides who finishes: without a cut-scene it is OnEnd, with one it is EndBossDie,
 * called back when the scene is over. Either of them brings in the second form if there is one.
 */
#include "battle/enemy/actions/ActionDie.h"

#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/enemy/Enemy.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"

REGISTER_CLASS(ActionDie)

static constexpr const char* kCutScene = "BossDie";

void ActionDie::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Die;
  SetNextAction(eActionCommand::None);
}

void ActionDie::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  if (World* world = World::Instance()) world->RemoveHitTarget(m_owner);
  m_owner->SetDie();
  if (m_owner->MainCollider) m_owner->MainCollider->Enable(false);
  m_owner->isGrounded ? m_owner->SetDieRigidbody() : m_owner->SetFallingRigidBody(true);
  // The unit in beforeChangeUnit goes at once, with no death action of its own.
  if (Unit* before = m_owner->beforeChangeUnit) {
    before->SetDie();
    before->Deactivate();
  }

  // This comes first: Fall needs to know whether there is a cut-scene, and Report passes on its
  // length.
  ChooseCutScene();
  Fall(param);
  Report();
}

// The stage's own comes before that of its row.
void ActionDie::ChooseCutScene() {
  const World* world = World::Instance();
  // Only a boss asks the stage; any other enemy can have a cut-scene of its own only.
  const bool isStages = m_owner->grade == Unit::eGrade::Boss && world && world->HasDirector(kCutScene);
  mHasDirector_ = isStages || m_owner->HasDirector(kCutScene);
  mCutSceneLength_ =
      isStages ? world->GetDirectorDuration(kCutScene) : m_owner->GetDirectorDuration(kCutScene);
}

void ActionDie::Fall(const ActionParamPtr& param) {
  Unit* child = m_owner->child;
  mCurAni_ = eAnimation::None;
  if (mHasDirector_) {
    // It stands idle for the scene, and mCurAni_ stays None so that UpdateAction doesn't wait for
    // an animation. The child is only marked dead here, while without a scene it goes through its
    // own Die action.
    m_owner->PlayAniImmediate(eAnimation::Idle01);
    if (child) child->SetDie();
    m_owner->EnableRayCastCol(false);
    return;
  }
  if (child && child->actionSystem) {
    child->actionSystem->CancelCurrentAction();
    child->CommandAction(eActionCommand::Die);
  }
  if (!m_owner->aniEvent || !m_owner->aniEvent->HasAni(eAnimation::Die)) return;
  const auto* how = paramAs<ActionParamDie>(param);
  // One that dies while it lies has its own animation, so that it needn't stand up to fall.
  mCurAni_ = how && how->state == ActionParamDie::eState::Down ? eAnimation::DownDie : eAnimation::Die;
  m_owner->PlayAniImmediate(mCurAni_);
}

// A boss whose second form is to come isn't defeated yet.
void ActionDie::Report() {
  if (m_owner->grade != Unit::eGrade::Boss)
    EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_ENEMY_DEAD, nullptr);
  else if (mOwnerEnemy && !mOwnerEnemy->ChangeEnemy)
    mOwnerEnemy->ReportBossDeath(mCutSceneLength_);
}

Routine ActionDie::UpdateAction() {
  if (mCurAni_ != eAnimation::None) {
    // A frame passes before the first question, as the animation has only just been asked for.
    // Blending counts as playing, or the wait could end during the transition.
    do co_await nextFrame();
    while (m_owner->aniEvent->IsAniPlaying(mCurAni_) == AniEvent::eAniPlayingState::Playing ||
           m_owner->aniEvent->IsAniPlaying(mCurAni_) == AniEvent::eAniPlayingState::Blending);
    m_owner->ShowShadow(false);
    co_return;
  }
  if (!mHasDirector_) {
    // With nothing to show, the body stays for a while, but a second form doesn't wait for that.
    // At a time scale of 0.5 this is seconds(1).
    if (!mOwnerEnemy || !mOwnerEnemy->ChangeEnemy) co_await seconds(2 * time::scale());
    co_return;
  }
  World* world = World::Instance();
  if (world && world->InGameCamera) world->InGameCamera->ExcludCullingMask(toNumber(eLayer::Player));
  if (m_owner->cmptBuffDebuff) m_owner->cmptBuffDebuff->Clear();
  m_owner->RestoreSpeed();
  const Callback<void()> onEnd(this, &ActionDie::EndBossDie);
  // The stage's scene is tried first, and the enemy's own if that one doesn't start. Nothing waits
  // for it here: the routine ends while the scene runs, and EndBossDie does the rest.
  if (!world || m_owner->grade != Unit::eGrade::Boss || !world->PlayDirector(kCutScene, onEnd))
    m_owner->PlayDirector(kCutScene, onEnd);
}

// The end of other actions would let it die again.
void ActionDie::OnEnd() {
  isPlaying = false;
  m_curCancelDuringSameActionCount = 0;
  if (World* world = World::Instance()) world->Moments(World::eMoment::EnemyGone);
  if (mHasDirector_) return;  // its cut-scene goes on
  if (const Ref<Enemy> next = mOwnerEnemy ? mOwnerEnemy->ChangeEnemy : nullptr) {
    EnterSecondForm();
    // EnterSecondForm has to come first, as it places and activates the one that gets this
    // command.
    next->CommandAction(eActionCommand::Appear);  // no cut-scene has shown it
  }
  OnEndCallback();
}

void ActionDie::EndBossDie() {
  m_owner->EnableRayCastCol(true);
  if (mOwnerEnemy && mOwnerEnemy->ChangeEnemy) {
    EnterSecondForm();
    // The first body leaves at once here, without OnEndCallback.
    return m_owner->Deactivate();
  }
  m_owner->ShowShadow(false);
  if (m_owner->aniEvent && m_owner->aniEvent->HasAni(eAnimation::Die))
    m_owner->PlayAniImmediate(eAnimation::Die, 0.99f);  // as its scene has left it
  OnEndCallback();
}

void ActionDie::EnterSecondForm() {
  World* world = World::Instance();
  Enemy* next = mOwnerEnemy->ChangeEnemy;
  if (!world || !next) return;
  world->SkipControllerPauseInWorldPause = false;
  // A player in the air is put down on the ground below before the new form comes in.
  if (Player* player = world->Player; player && !player->isGrounded)
    player->SetInitialPosition(player->posOnGround, player->object()->worldRotation(), player->scale);
  next->ShowMesh(true);
  // Place, scale, spawn point and rigid body are all set before Activate, so that it starts its
  // life with them. Without a row its scale is 1.
  next->SetInitialPosition(m_owner->object()->worldPosition(), m_owner->object()->worldRotation(),
                           next->data ? next->data->Scale : 1);
  next->myBattleSpawnPoint = mOwnerEnemy->myBattleSpawnPoint;
  next->SetGroundedRigidBody();
  next->Activate();
  if (BaseEnemyMgr* enemies = world->EnemyMgr) {
    enemies->AddEnemy(next);
    enemies->SpawnEnemy(next);
  }
  world->ChangeBoss(next);
}
