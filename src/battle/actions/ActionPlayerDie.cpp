/*
 * Lets a character fall for a second, marks it dead, then waits for its death animation or, with
 * all players dead, for a cut-scene. OnStart() settles allDead_, and the later steps go by that
 * value. UpdateAction() runs Fall(), Stop() and Begin() in this order, and Begin() names the
 * cut-scene to play. The cut-scenes call back into AfterGroggy() and AfterDie(); the latter sets
 * m_endUpdate and so releases the waiting routine.
 */
#include "battle/actions/ActionPlayerDie.h"

#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/FManager.h"

REGISTER_CLASS(ActionPlayerDie)

static constexpr const char *kGroggy = "Groggy", *kDie = "Die";  // its cut-scenes

void ActionPlayerDie::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Die;
  SetNextAction(eActionCommand::None);
}

void ActionPlayerDie::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  const World* world = World::Instance();
  allDead_ = world && world->IsAllPlayersDead();
}

Routine ActionPlayerDie::UpdateAction() {
  Fall();
  co_await seconds(1);
  Stop();
  if (allDead_) TellWorld();
  if (!isPlaying) co_return;  // somebody saved it

  if (const char* cutScene = Begin()) {
    if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
    while (!m_owner->isGrounded) co_await nextFrame();
    m_owner->SetDieRigidbody();
    PlayCutScene(cutScene);
    if (FManager* screens = FManager::Current()) screens->ShowUI("GameFailPanel", true);
    while (!m_endUpdate) co_await nextFrame();
    co_return;
  }
  using enum AniEvent::eAniPlayingState;
  const auto goesOn = [this] {
    const auto state = m_owner->aniEvent->IsAniPlaying(m_curAni_);
    return state == Blending || state == Playing;
  };
  // None means that Begin() found no AniEvent or no such animation. Without this test goesOn()
  // could dereference a null aniEvent.
  if (m_curAni_ == eAnimation::None) co_return;
  do co_await nextFrame();
  while (goesOn());
}

void ActionPlayerDie::Fall() {
  const auto* how = paramAs<ActionParamDie>(m_param);
  const bool lies = how && how->state == ActionParamDie::eState::Down;
  m_curAni_ = lies ? eAnimation::DownDie : eAnimation::Die;
  m_owner->PlayAniImmediate(m_curAni_);
  if (m_owner->aniEvent) m_owner->aniEvent->SetAniSpeed(0.55f, true);
  World* world = World::Instance();
  if (!world) return;
  world->SetSlowTime(0.5f, 1);
  if (world->IsArena()) world->IsAnyPlayerDead = true;
}

void ActionPlayerDie::Stop() {
  if (m_owner->aniEvent) m_owner->aniEvent->SetAniSpeed(1, true);
}

const char* ActionPlayerDie::Begin() {
  if (m_owner->curHp > 0) m_owner->SetDie();
  m_owner->SetMainTarget(nullptr);
  AniEvent* animations = m_owner->aniEvent;
  if (!animations || !animations->HasAni(m_curAni_)) m_curAni_ = eAnimation::None;
  if (InArena()) {
    if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
    if (animations && animations->IsPause()) animations->Resume();
    return nullptr;
  }
  if (!allDead_) return nullptr;
  // Groggy comes first because AfterGroggy() goes on to Die; a character that has Die alone starts
  // there.
  for (const char* name : {kGroggy, kDie})
    if (m_owner->HasDirector(name)) return name;
  return nullptr;
}

// --- The cut-scenes. They show the fighter alone.

void ActionPlayerDie::PlayCutScene(std::string_view name) {
  const World* world = World::Instance();
  if (world && world->InGameCamera)
    for (const eLayer layer : {eLayer::Enemy, eLayer::EnemyGate})
      world->InGameCamera->ExcludCullingMask(toNumber(layer));
  const auto after = name == kGroggy ? &ActionPlayerDie::AfterGroggy : &ActionPlayerDie::AfterDie;
  // If the director does not start, AfterDie() sets m_endUpdate at once; otherwise UpdateAction()
  // would wait for an end that never comes.
  if (!m_owner->PlayDirector(std::string(name), {this, after})) AfterDie();
}

void ActionPlayerDie::AfterGroggy() {
  LockFace(true);
  PlayCutScene(kDie);
}

void ActionPlayerDie::AfterDie() {
  m_endUpdate = true;
  LockFace(false);
}

void ActionPlayerDie::LockFace(bool lock) {
  if (auto* player = dynamic_cast<Player*>(m_owner.get())) player->LockChangeFace = lock;
}

// --- The end

void ActionPlayerDie::TellWorld() {
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_PLAYER_DEAD, m_owner);
}

void ActionPlayerDie::OnEnd() {  // nothing follows, so the base's steps are left out
  isPlaying = false;
  // With all dead, UpdateAction() has already sent the event after the first second, so a death
  // that runs to its end reports itself once.
  if (allDead_)
    OnEndCallback();
  else
    TellWorld();
}

void ActionPlayerDie::OnCancel() {
  // HandOver() leaves a dead unit's ended action as the current one, so a cancel can still arrive
  // after OnEnd() and must do nothing then.
  if (!isPlaying) return;
  // A cancel within the first second finds the animations still at the 0.55 speed set by Fall().
  Stop();
  LockFace(false);
  Super::OnCancel();
}
