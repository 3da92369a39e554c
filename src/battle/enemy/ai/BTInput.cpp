/*
 * Plays the controls for a unit that a tree leads. Invoke gives a direction to the unit's
 * InputController, then lets Press push one button and WaitBehind hold the node for as long as it
 * asks, and repeats both if told to while an action is playing. WaitBehind uses mEndLoop_ to tell
 * Invoke that the repeating is over. The node is Running during that loop and ends in Success,
 * also when it leaves early without pressing anything.
 */
#include "assets/tables/game_table.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/enemy/ai/leaves.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/arena_supporter.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/util/geometry.h"
#include "core/util/numbers.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

// An action that is still current but no longer playing doesn't count as moving.
static bool isMoving(const Unit& unit) {
  const ActionBase* action = unit.actionSystem ? unit.actionSystem->peek() : nullptr;
  return action && action->isPlaying && action->actionCommand == eActionCommand::MoveByDirection;
}

Routine BTInput::Invoke(BTRoot& /*root*/) {
  // Set first, because the early returns below leave it as the result.
  btState = eBTState::Success;
  const World* world = World::Instance();
  if (!m_owner->Input) {
    // Gives up a frame, so that a tree which comes straight back here doesn't go round within the
    // same one.
    co_await nextFrame();
    co_return;
  }
  const bool inArena = world && world->IsArena();
  // Once somebody in the arena is dead, the unit gets an empty direction and no button is pressed.
  if (inArena && world->IsAnyPlayerDead) {
    m_owner->Input->ResetBeforeDir();
    m_owner->Input->CommandDirection({});
    co_return;
  }
  m_owner->Input->CommandDirection(Utility::GetDirectionVector(m_owner, mDirection));
  const UnitCollider* target = inArena ? m_owner->GetMainTargetCollider(true) : nullptr;
  // The direction has been given by now; only the button is withheld, while the arena target is
  // both hidden and invincible.
  if (target && target->Owner && !target->Owner->IsShowMesh && target->Owner->TemporaryInvincible) co_return;

  btState = eBTState::Running;
  while (true) {
    const int64_t begun = time::frameCount();
    co_await Press();
    // A node that only walks to its target, with no button, height or time set, is done once it is
    // in reach of Attack01. The factor is the one InAttackRange uses, so that question agrees with
    // where the walk ends.
    if (mHeighest <= 0 && mWaitTime <= 0 && isMoving(*m_owner) && mButton == eButtonType::None &&
        mDirection == eDirection::ToTarget && m_owner->CheckTargetDist(eActionCommand::Attack01, 1.2f))
      break;
    co_await WaitBehind();
    const ActionBase* action = m_owner->actionSystem ? m_owner->actionSystem->peek() : nullptr;
    if (mEndLoop_ || !mbRepeat || !action || !action->isPlaying) break;
    if (time::frameCount() == begun) co_await nextFrame();  // one press a frame
  }
  btState = eBTState::Success;
}

// The time is added after each frame, so it can run over: at 0.05 a frame, 0.12 takes three
// frames. For 0 or less it returns without giving up a frame.
Routine BTInput::Wait(float duration) {
  for (float waited = 0; waited < duration; waited += time::delta()) co_await nextFrame();
}

Routine BTInput::WaitBehind() {
  // Cleared on each pass, so that an earlier one can't end the loop.
  mEndLoop_ = false;
  // A height goes before mWaitTime, which is then not used. The wait ends when the jump has come
  // that high or the action stops.
  if (mHeighest > 0) {
    const auto* jump = m_owner->cmptJump.get();
    const auto acts = [this] {  // a refused jump would never come so high
      const ActionBase* action = m_owner->actionSystem->peek();
      return action && action->isPlaying;
    };
    while (jump && jump->highest < mHeighest && acts()) co_await nextFrame();
    co_return;
  }
  for (float waited = 0; waited < mWaitTime;) {
    waited += time::delta();
    // Checked in the last round only: a unit still walking when the time is up shall not repeat.
    // With 0.1 to wait and 0.04 a frame, that is the third round, at 0.12.
    if (waited >= mWaitTime && isMoving(*m_owner)) mEndLoop_ = true;
    co_await nextFrame();
  }
}

// --- Buttons

Routine BTInput::Press() {
  // Invoke has already returned if there is no Input.
  InputController& input = *m_owner->Input;
  const auto* arena = World::Instance();
  switch (mButton) {
    case eButtonType::None: break;
    case eButtonType::Attack:
      input.OnBtnAttack();
      co_await Wait(AttackWait());
      break;
    case eButtonType::AttackHold: input.OnBtnGestureSkill(); break;
    case eButtonType::StartCharge:
      input.OnBtnChargeAttackStart();
      // This keeps the charge going for its time; letting go is a button of its own, EndCharge.
      co_await Wait(ChargeTime());
      break;
    case eButtonType::EndCharge: input.OnBtnChargeAttackEnd(); break;
    case eButtonType::Dash: input.OnBtnDash(); break;
    case eButtonType::DashHold: input.OnBtnJump(); break;
    case eButtonType::WeaponSkill: StartWpnSkill(); break;
    case eButtonType::SupporterSkill: StartSupporterSkill(); break;
    case eButtonType::TargetingAttack: input.OnBtnAtkPressStart(); break;
    case eButtonType::EndTargetingAttack: input.OnBtnAtkTouchEnd(); break;
    case eButtonType::USkill:  // it would be cut off
      // Outside the arena the time left doesn't matter.
      if (!arena || !arena->IsArena() || arena->RemainTime() >= 1) input.OnBtnUltimateSkill();
      break;
  }
}

eAnimation BTInput::GetWaitAni(const std::string& aniName) const {
  constexpr std::string_view kBlow = "Attack0";
  // "Attack01" to "Attack05" mean places in the unit's own combo: "Attack03" gives 3, thus
  // attackAnimations[2]. Other names are read as animations. A combo shorter than that gives None.
  const auto number = aniName.starts_with(kBlow) ? parseInt32(aniName.substr(kBlow.size())) : std::nullopt;
  if (!number || *number < 1 || *number > 5) return enumValue(aniName, eAnimation::None);
  const auto* combo = m_owner->actionSystem->GetAction<ActionComboAttack>(eActionCommand::Attack01);
  const auto place = static_cast<size_t>(*number - 1);
  return combo && place < combo->attackAnimations.size() ? combo->attackAnimations[place] : eAnimation::None;
}

// The cut frame goes first, shortened, then the whole animation, lengthened: a cut length of 1
// gives 0.85, a whole length of 1 gives 1.25. With neither it is 0, and Press goes on at once.
float BTInput::AttackWait() const {
  const AniEvent* animations = m_owner->aniEvent;
  if (!animations || !m_owner->actionSystem) return 0;
  const eAnimation cut = mWaitCutFrame.empty() ? eAnimation::None : GetWaitAni(mWaitCutFrame);
  if (cut != eAnimation::None) return animations->GetCutFrameLength(cut) * 0.85f;
  const eAnimation whole = mWaitAni.empty() ? eAnimation::None : GetWaitAni(mWaitAni);
  return whole != eAnimation::None ? animations->GetAniLength(whole) * 1.25f : 0;
}

float BTInput::ChargeTime() const {
  // One limit above 0 is enough for the node's own range to be used instead of the button's step.
  if (mMinChargeTime > 0 || mMaxChargeTime > 0) return Utility::GetRandom(mMinChargeTime, mMaxChargeTime, 10);
  const World* world = World::Instance();
  const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  // Without a button on screen, a fresh one lends its default time.
  const float step =
      controls && controls->btnAtk ? controls->btnAtk->m_chargeTime : UIButtonPressing().m_chargeTime;
  // One or two whole steps: with a step of 0.5, either 0.5 or 1.
  return step * static_cast<float>(random::inclusive(1, 2));
}

void BTInput::StartWpnSkill() {
  const World* world = World::Instance();
  auto* player = dynamic_cast<Player*>(m_owner);
  if (!player || (world && (world->IsEndGame || world->IsPause)) || player->isPause) return;
  if (!player->HasWeaponActiveSkill() || !player->IsActiveWeaponSkill()) return;
  ActionBase* action = player->actionSystem->peek();
  // A weapon skill isn't started over another one, nor over a select skill action.
  if (action && (ActionSystem::IsWeaponSkillAction(action->actionCommand) ||
                 dynamic_cast<ActionSelectSkillBase*>(action)))
    return;
  const WeaponData* weapon = player->GetCurrentWeaponDataOrNull();
  const auto* row = weapon ? account().GameTable->FindWeapon(weapon->TableID) : nullptr;
  // Only the name on the arena's panel depends on the row; the skill is sent for without it as
  // well.
  if (row && world && world->UIPVP)
    world->UIPVP->ShowSkillName(player, TextOf(row->Name), eSkillNameType::Weapon);
  // No action is started here; the event carries the request to whoever listens for it.
  EventMgr::Instance()->SendEvent(eEventSubject::Self, eEventType::EVENT_PLAYER_INPUT_WEAPON_SKILL, player);
}

void BTInput::StartSupporterSkill() {
  auto* player = dynamic_cast<Player*>(m_owner);
  // Without an opponent and with the automatic supporter switched off, the press does nothing.
  if (player && (player->OpponentPlayer || account().PVPAutoSupporter)) CallSupporterInArena(*player);
}
