// What becomes of a character in each step, in breaks, and at the end of the fight.

#include "assets/audio/VoiceMgr.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/DropItem.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "engine/effect/particle_system.h"
#include "engine/math/random.h"
#include "screens/common_screens.h"
#include "state/GameInfo.h"

// --- Each step

void Player::onPhysicsStep() {
  Super::onPhysicsStep();
  // The target is checked before the automatic attack, which thus works with one released in this
  // same step already gone.
  UpdateEffTarget();
  UpdateAutoAttack();
  CheckFallenOut();
}

void Player::CheckFallenOut() {
  constexpr float kOutside = 150;
  // Counts in both directions, above and below; exactly 150 is still inside. Deactivating at the
  // end keeps the event from being sent again in the next step, and clones do not report a
  // player's death.
  if (isClone || std::abs(object()->worldPosition().y) <= kOutside || !IsActivate()) return;
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_PLAYER_DEAD, this);
  SetDie();
  Deactivate();
}

// In the arena they fight on a line.
void Player::onLateFrame() {
  Super::onLateFrame();
  const World* world = World::Instance();
  if (!world || !world->InGameCamera || world->InGameCamera->Mode != InGameCamera::EMode::PVP) return;
  const Vec3 here = object()->worldPosition();
  // Runs after the base class has moved things, and pulls the character back to z = 0 only if it
  // has left the line.
  if (rigidBody && MainCollider && here.z != 0) object()->setWorldPosition({here.x, here.y, 0});
}

void Player::onContactBegin(const Contact& contact) {
  Super::onContactBegin(contact);
  if (!effBarricadeBlock_ || contact.points.empty() || contact.other.object()->tag != "Wall_Barricade")
    return;
  const Vec3 center = GetCenterPos(), touched = contact.points.front().position;
  // The effect stands where the wall was touched but at the height of the character's centre: a
  // touch at (3, 0.2, 5) with the centre at height 1 gives (3, 1, 5).
  const Vec3 place{touched.x, center.y, touched.z};
  SceneObject* effect = effBarricadeBlock_->object();
  effect->setWorldPosition(place);
  // Two equal points give no direction to look in, so the old rotation is kept then.
  if (place != center) effect->setWorldRotation(Quat::lookRotation(center - place));
  effect->setActive(true);
  effBarricadeBlock_->play();
}

void Player::OnEndAction() {
  Super::OnEndAction();
  if (Input) Input->ResetBeforeDir();  // it goes on where the stick leads
}

void Player::GetItem(class DropItem* item) {
  if (!item || item->type != ::DropItem::eType::Coin) return;
  // Counted even if there is no panel to show it.
  ++goldCount;
  const World* world = World::Instance();
  if (world && world->UIPlay) world->UIPlay->ShowGold(goldCount);
}

// --- Breaks

void Player::Pause() {
  if (!object()->active()) return;
  if (Input) Input->Pause(true);
  StopBT();
  const ActionBase* current = actionSystem ? actionSystem->peek() : nullptr;
  // A death under way is not cancelled, or the character would stand up again in idle.
  if (current && current->actionCommand != eActionCommand::Die) actionSystem->CancelCurrentAction();
  // In mid-air the body is left to fall rather than hang there during the break.
  if (!isGrounded) SetFallingRigidBody(true);
  PlayAniImmediate(eAnimation::Idle01);
  // Goes through a copy of the list, so that a clone may leave the original meanwhile without
  // upsetting the loop.
  for (Unit* clone : std::vector(m_listClone))
    if (clone) clone->Pause();
  Super::Pause();
}

void Player::Resume() {
  if (!object()->active()) return;
  if (Input) Input->Pause(false);
  ResetBT();
  for (Unit* clone : std::vector(m_listClone))
    if (clone) clone->Resume();
  Super::Resume();
}

// --- The end

void Player::SetDie() {
  Super::SetDie();
  if (!isGrounded) SetFallingRigidBody(true);
  // Whatever is running has to end before the command to die is given.
  if (actionSystem) actionSystem->CancelCurrentAction();
  CommandAction(eActionCommand::Die);
}

void Player::EndGame(bool win) {
  if (Input) Input->Pause(true);
  // From here on, nothing more should hurt the character. After a win it stays as it is; after a
  // defeat MissionFail has it die once it stands on the ground.
  ForceSetSuperArmor(eSuperArmor::Invincible);
  if (!win) MissionFail();
}

void Player::MissionFail() {
  if (Input) Input->Pause(true);
  restart("ground", WaitingForPlayerOnGround());
}

Routine Player::WaitingForPlayerOnGround() {
  while (!isGrounded) co_await nextFrame();
  // Reached only on the ground, perhaps many frames after the call; actionSystem has to exist by
  // then.
  actionSystem->CancelCurrentAction();
  CommandAction(eActionCommand::Die);
}

void Player::OnEndGame() {
  Super::OnEndGame();
  HideAllClone();
  stop("combo");
  ClearCombo();
}

// --- The supporter's cool time in the arena

float Player::SupporterCoolTime() const {
  // No supporter, no card or no table row gives 0, which means ready at once.
  const auto card = boSupporter ? boSupporter->data : nullptr;
  return card && card->TableData ? static_cast<float>(card->TableData->CoolTime) : 0;
}

void Player::ShowSupporterCoolTime() const {
  // Only the player's own supporter has a display, not the opponent's.
  if (InArena() && !OpponentPlayer && boSupporter && World::Instance()->UIPVP)
    World::Instance()->UIPVP->UpdateSupporterCoolTime(CurSupporterCoolTime, SupporterCoolTime());
}

void Player::SupporterSpeaks(eVOICESUPPORTER occasion) const {
  const auto card = boSupporter ? boSupporter->data : nullptr;
  if (!InArena() || OpponentPlayer || !card) return;
  const auto voice = VoiceMgr::Instance()->PlaySupporter(occasion, card->TableID, -1);
  if (voice && voice->clip && World::Instance()->UIPVP)
    World::Instance()->UIPVP->SupporterSpeak(voice->clip->length());
}

float Player::OnBored() {
  const auto card = boSupporter ? boSupporter->data : nullptr;
  // Returns how long the voice lasts, or 0 if nothing is spoken.
  if (!card || !card->TableData || GameSupport::IsShowGameStroyUI()) return 0;
  const auto voice = VoiceMgr::Instance()->PlaySupporter(eVOICESUPPORTER::Wait, card->TableID, -1);
  return voice && voice->clip ? voice->clip->length() : 0;
}

void Player::StartSupporterCoolTime() {
  if (!boSupporter) return;
  const float whole = SupporterCoolTime();
  // With 20 seconds and a rate of 0.25 the wait is 15. The clamp makes a rate above 1 give 0 and
  // keeps a negative one from lengthening the wait.
  CurSupporterCoolTime = clamp(whole - SupporterCoolTimeDecRate * whole, 0, whole);
  StartUpdateSupporterCoolTime();
}

void Player::StartUpdateSupporterCoolTime() {
  // The former countdown is stopped first, or two of them would count down the same field. The new
  // one runs on the world, not on the player.
  supporterCoolTime_.stop();
  if (World* world = World::Instance()) supporterCoolTime_ = world->start(UpdateSupporterCoolTime(this));
}

// The countdown itself passes false when it finishes, so that it does not stop the routine it is
// running in.
void Player::InitSupporterCoolTime(bool stop) {
  if (stop) supporterCoolTime_.stop();
  CurSupporterCoolTime = 0;
  ShowSupporterCoolTime();
}

Routine Player::UpdateSupporterCoolTime(Ref<Player> player) {
  // The countdown holds a Ref and tests it in every step, because the player may vanish while it
  // waits.
  for (; player && player->CurSupporterCoolTime > 0; co_await nextPhysicsStep()) {
    // Continue still passes through the co_await in the loop head, so a held countdown waits a
    // step instead of spinning.
    if (player->HoldSupporterSkillCoolTime || (InArena() && !World::Instance()->IsFighting())) continue;
    player->CurSupporterCoolTime -= time::kPhysicsStep;
    player->ShowSupporterCoolTime();
  }
  // The loop ends either because the player is gone or because the time is up; only the second may
  // speak and reset.
  if (!player) co_return;
  player->SupporterSpeaks(eVOICESUPPORTER::SkillGauge);
  player->InitSupporterCoolTime(false);
}

// --- Its options last longer

void Player::AddBuffDebuffDuration(eBuffDebuffType buffType, int32_t count, float add) {
  std::vector<std::shared_ptr<sBattleOptionData>> candidates;
  const auto collect = [&](const std::shared_ptr<BattleOption>& source) {
    if (!source) return;
    // Effects without a duration have nothing to lengthen, and those timed to GameStart or MaxSP
    // are left out.
    for (const auto& entry : source->ListBattleOptionData)
      if (entry->buffDebuffType == buffType && entry->timingType != eBOTimingType::GameStart &&
          entry->timingType != eBOTimingType::MaxSP && entry->duration > 0)
        candidates.push_back(entry);
  };
  collect(boSupporter);
  collect(boCharacter);
  for (const WeaponSlot& weapon : weapons) collect(weapon.options);
  if (actionSystem)
    for (const auto* skill : actionSystem->GetActionList<ActionSelectSkillBase>())
      collect(skill->BOCharSkill);

  for (; count > 0 && !candidates.empty(); --count) {
    const auto chosen = candidates.begin() + random::below(0, static_cast<int32_t>(candidates.size()));
    // A BuffEvent carries its own duration, so the time is added there; for other events it goes
    // to the entry.
    if (auto* buff = dynamic_cast<BuffEvent*>((*chosen)->evt))
      buff->duration += add;
    else
      (*chosen)->duration += add;
    // Removed after its turn, so the next draw takes another one. A count of 3 with two candidates
    // lengthens both and stops.
    candidates.erase(chosen);
  }
}
