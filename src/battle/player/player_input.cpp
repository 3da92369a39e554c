/*
 * Turns input and battle option events into commands for the player's action system. OnEvent gives
 * the base class first refusal, sends stick and buttons to their handlers and leaves the rest to
 * OnOptionEvent, which adjusts rates, cool times and the combo rule. A button handler either
 * starts an action with CommandAction or hands the press to the running one through OnUpdating.
 * Walking by itself uses the same entrance: UpdateFindPath picks a goal, and FollowPath sends
 * direction events that OnEventInput treats much like the stick.
 */
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/actions/attack/upper_attacks.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/hud/unit_bars.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

using enum eEventType;
using enum eActionCommand;

static BattlePanel* playPanel() { return World::Instance() ? World::Instance()->UIPlay : nullptr; }
static const BattleControls* controls() { return playPanel() ? playPanel()->Controls() : nullptr; }

// --- Events

bool Player::OnEvent(BaseEvent& evt) {
  // Only an event that the base class has dealt with returns true; the handlers below leave the
  // result false even when they acted.
  if (Super::OnEvent(evt)) return true;
  switch (evt.eventType) {
    case EVENT_PLAYER_INPUT_DIR:
    case EVENT_PLAYER_INPUT_DIR_AUTO: OnEventInput(evt); break;
    case EVENT_PLAYER_INPUT_JUMP: OnEventJump(); break;
    case EVENT_PLAYER_INPUT_DEFENCE: OnEventDefence(); break;
    case EVENT_PLAYER_INPUT_ATK: OnEventAtk(); break;
    case EVENT_PLAYER_INPUT_CHARGE_ATK_START: OnEventChargeAtkStart(); break;
    case EVENT_PLAYER_INPUT_CHARGE_ATK_END: OnEventChargeAtkEnd(); break;
    case EVENT_PLAYER_INPUT_SPECIAL_ATK: OnEventSpecialAtk(); break;
    case EVENT_PLAYER_INPUT_ATK_PRESS_START: OnEventAtkPressStart(); break;
    case EVENT_PLAYER_INPUT_ATK_TOUCH_END: OnEventAtkTouchEnd(); break;
    case EVENT_PLAYER_INPUT_ULTIMATE_SKILL: OnEventUltimateSkill(); break;
    case EVENT_PLAYER_INPUT_WEAPON_SKILL: OnEventWeaponSkill(); break;
    default: OnOptionEvent(evt);
  }
  return false;
}

// The option data is dereferenced before the switch, so an event type that OnEvent doesn't list
// must carry it, even if it ends in the default case.
void Player::OnOptionEvent(BaseEvent& evt) {
  const sBattleOptionData& option = *evt.battleOptionData;
  const auto skill = [&](int32_t id) {
    return actionSystem ? actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(id) : nullptr;
  };
  switch (evt.eventType) {
    case EVENT_ACTION_SET_SPRINT_START_TIME_RATE: sprintStartTimeRate = evt.value; break;
    case EVENT_ACTION_SET_ONLY_LAST_MELEE_ATTACK: onlyLastAttack = evt.value != 0; break;
    case EVENT_ACTION_SET_LAST_MELEE_ATTACK_KNOCKBACK: lastAttackKnockBack = evt.value != 0; break;
    // value is the damage ratio, value2 the number of blows and value3 the hit count that earns a
    // critical.
    case EVENT_ATTACK_ADD: {
      constexpr int32_t kUsualEffect = 301;
      AddAttack(evt.value, toInt(evt.value2), toInt(evt.value3),
                option.effId1 > 0 ? option.effId1 : kUsualEffect);
      break;
    }
    // The condition changes first because ClearCombo also tells the panel which rule holds. From
    // here on LongerCombo starts no timer, and OnHit clears the count outside the arena.
    case EVENT_COMBO_RESET_BY_HIT:
      comboResetCondition = eComboResetCondition::ByHit;
      stop("combo");
      ClearCombo();
      break;
    case EVENT_SUPPORTER_COOL_TIME_DECREASE: SupporterCoolTimeDecRate += evt.value; break;
    // The value is a share of the full cool time: 0.2 of 30 takes off 6. In the arena the player
    // keeps its own counter, which stops at zero; elsewhere the panel keeps it.
    case EVENT_SUPPORTER_COOL_TIME_DECREASE_IN_REAL_TIME: {
      const float less = evt.value * SupporterCoolTime();
      if (InArena())
        CurSupporterCoolTime = std::max(0.0f, CurSupporterCoolTime - less);
      else if (BattlePanel* panel = playPanel())
        panel->DecreaseSupporterCoolTimeInRealTime(less);
      break;
    }
    case EVENT_SKILL_COOL_TIME_DECREASE: DecreaseSkillCoolTimeValue += evt.value; break;
    case EVENT_SKILL_ACTION_COOL_TIME_DECREASE:
      if (auto* action = skill(option.actionTableId)) action->DecreaseSkillCoolTimeValue = evt.value;
      break;
    case EVENT_SKILL_ACTION_COOL_TIME_DECREASE_IN_REAL_TIME:
      if (auto* action = actionSystem ? actionSystem->GetSelectSkillActionDuringCooltimeOrNull() : nullptr)
        action->DecreaseSkillCoolTime(evt.value);
      break;
    case EVENT_SKILL_ONE_ACTION_COOL_TIME_DECREASE_SEC:
      if (auto* action = skill(toInt(evt.value2))) action->IncreaseCoolingTime = evt.value;
      break;
    case EVENT_SUMMONS_ATTACK_POWER_INCREASE: IncreaseSummonsAttackPowerRate += evt.value; break;
    case EVENT_SKILL_RESET_ACTION_COOL_TIME_BY_USE_SP: ResetCoolTimeBySp(evt); break;
    case EVENT_ENEMY_VIRESKA_CHANGE_ACTION: mainTarget = lastHitTarget = nullptr; break;
    case EVENT_STAT_ADD_BUFF_DEBUFF_DURATION:
      AddBuffDebuffDuration(static_cast<eBuffDebuffType>(toInt(evt.value2)), toInt(evt.value3), evt.value);
      break;
    // The running skill's id goes into the check only if the option has -1 as CheckActionTableId;
    // otherwise -1 is passed.
    case EVENT_BUFF_ADD_SP: {
      const ActionBase* action = actionSystem ? actionSystem->peek() : nullptr;
      const bool isSkill = action && ActionSystem::IsSkillAction(action->actionCommand);
      const int32_t id = option.CheckActionTableId == -1 && isSkill ? action->TableId : -1;
      if (GameSupport::IsBOConditionCheck(option.conditionType, evt.sender, this, id, option.IsProjectile))
        AddSp(evt.value);
      break;
    }
    case EVENT_BUFF_INCREASE_SUPER_ARMOR_BY_SKILL:
      if (actionSystem) actionSystem->IncreaseSuperArmorDurationBySkill(evt.value);
      break;
    case EVENT_BUFF_ADD_MAX_HP: AddMaxHpByOption(evt); break;
    default: break;
  }
}

// With luck, skill points buy back a cool time.
void Player::ResetCoolTimeBySp(const BaseEvent& evt) {
  const sBattleOptionData& option = *evt.battleOptionData;
  if (!actionSystem) return;
  ActionSelectSkillBase* skill = nullptr;
  if (option.conditionType == eBOConditionType::None) {
    skill = actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(option.actionTableId);
  } else {
    skill = GameSupport::FindSkillOfCondition(this, option.conditionType);
    // With a condition, only the skill being performed right now may get its cool time back.
    if (skill != actionSystem->peek()) return;
  }
  // The points must exceed the cost, not just equal it. The draw from 0 to 99 must not be above
  // the value, so 99 or more passes every time.
  if (!skill || !skill->PassingCoolTime || curSp <= evt.value2 || random::inclusive(0, 99) > toInt(evt.value))
    return;
  UseSp(evt.value2, false);
  skill->DecreaseSkillCoolTime(1);
}

// It keeps the share of life that is left.
void Player::AddMaxHpByOption(const BaseEvent& evt) {
  const eBOConditionType condition = evt.battleOptionData->preConditionType;
  if (condition != eBOConditionType::None &&
      !GameSupport::IsBOConditionCheck(condition, this, nullptr, -1, false))
    return;
  // The rates add up and are applied to the original maximum, so they don't compound: two options
  // of 0.1 on 1000 give 1200, not 1210.
  mAddMaxHpRate += evt.value;
  // Must be read before maxHp changes: 500 of 1000 is a share of 0.5 and becomes 600 of 1200.
  const float share = maxHp > 0 ? curHp / maxHp : 0;
  maxHp = originalMaxHp + originalMaxHp * mAddMaxHpRate;
  curHp = share * maxHp;
  const World* world = World::Instance();
  if (PlayerPanel* panel = world ? world->PlayerPanel() : nullptr) panel->InitPlayerHp(*this);
}

// --- The stick

void Player::OnEventInput(BaseEvent& evt) {
  const auto* input = dynamic_cast<const InputEvent*>(&evt);
  if (!input || !actionSystem) return;
  const bool rests = input->dir == Vec3{};
  const auto param = std::make_shared<ActionParamMoveByDirection>(input->dir, input->SkipRunStop);
  // Letting go of the stick switches walking by itself on, and pushing it switches that off.
  // Automatic events are left out, or the first step along a path would end the walk.
  if (evt.eventType == EVENT_PLAYER_INPUT_DIR && rests != IsAutoMove) SetAutoMove(rests);

  // A walk under way gets the zero direction too, since that is how it learns to stop.
  if (auto* move = dynamic_cast<ActionMoveByDirection*>(actionSystem->peek())) return move->OnUpdating(param);
  if (rests || actionSystem->currentAction()) return;  // there is nothing to stop, or it is busy
  if (World* world = World::Instance()) world->Moments(World::eMoment::PlayerWalks);
  CommandAction(MoveByDirection, param);
}

// --- Buttons

void Player::OnEventAtk() {
  if (!actionSystem || actionSystem->IsCurrentUSkillAction()) return;
  ActionBase* current = actionSystem->currentAction();
  const eActionCommand command = current ? current->actionCommand : None;

  // The air attack needs a jump that reached 0.8, a hero still off the ground and a floating
  // enemy. If one is missing, the press falls through to the ground attacks below.
  constexpr float kHighEnough = 0.8f;
  const bool isJump = command == Jump || command == UpperJump || command == JumpAttack;
  if (isJump && !isGrounded && cmptJump && cmptJump->highest >= kHighEnough && BattleEnemies() &&
      BattleEnemies()->HasFloatingEnemy()) {
    if (command == JumpAttack)
      current->OnUpdating(nullptr);
    else
      CommandAction(JumpAttack);
    return;
  }
  const auto* dash = dynamic_cast<const ActionDash*>(current);
  if (dash && dash->IsPossibleToDashAttack())
    CommandAction(RushAttack);
  else if (command == Attack01)
    current->OnUpdating(nullptr);  // the next blow of the combo
  else
    CommandAction(Attack01);
}

// A press during a dash becomes Teleport if the button's time is still below the dash's evade cut
// length and the character has that action. In the other cases, also without a button on the
// screen, it is Defence.
void Player::OnEventDefence() {
  if (!actionSystem || actionSystem->IsCurrentUSkillAction()) return;
  const auto* dash = dynamic_cast<const ActionDash*>(actionSystem->currentAction());
  const UIButtonPressing* button = controls() ? controls()->btnDash.get() : nullptr;
  const bool isQuick = dash && dash->IsPossibleToDashAttack() && button &&
                       button->deltaTime < static_cast<double>(dash->GetEvadeCutFrameLength());
  CommandAction(isQuick && actionSystem->HasAction(Teleport) ? Teleport : Defence);
}

static bool isStruckSoon(const Unit& hero) {
  constexpr float kNear = 6, kSoon = 0.7f;  // metres, seconds
  if (!BattleEnemies()) return false;
  // An enemy that is null or inactive counts as 0 seconds and so fails the test. A blow due in 0.5
  // seconds from 5 metres away counts; from 7 metres it doesn't.
  return std::ranges::any_of(BattleEnemies()->listEnemy, [&](const Unit* enemy) {
    const float left = enemy && enemy->IsActivate() ? StrikeSign::SecondsToBlow(*enemy) : 0;
    return left > 0 && left < kSoon &&
           length(enemy->object()->worldPosition() - hero.object()->worldPosition()) < kNear;
  });
}

// The hero is free when idle, walking or without an action. Attack01 counts as free only while
// IsRightMoment is false, because from that frame on a hold can become TimingHoldAttack instead.
bool Player::MayTakeStance() {
  const auto* stance =
      actionSystem ? actionSystem->GetAction<ActionSelectSkillBase>(HoldingDefBtnAttack) : nullptr;
  if (!stance || !stance->PossibleToUse || actionSystem->IsCurrentUSkillAction()) return false;
  const ActionBase* action = actionSystem->peek();
  const bool isFree = !action || action->actionCommand == Idle || action->actionCommand == MoveByDirection ||
                      (action->actionCommand == Attack01 && !IsRightMoment());
  return isFree && !isStruckSoon(*this);
}

// The jump button starts HoldingDefBtnAttack, and pressing it again while that runs doesn't
// restart it.
void Player::OnEventJump() {
  if (!actionSystem || actionSystem->IsCurrentUSkillAction()) return;
  if (!actionSystem->IsCurrentAction(HoldingDefBtnAttack) && actionSystem->HasAction(HoldingDefBtnAttack))
    CommandAction(HoldingDefBtnAttack);
}

// Attack01 blocks charging unless Input says that the combo has just begun; without Input it
// blocks it too.
void Player::OnEventChargeAtkStart() {
  if (!actionSystem || actionSystem->IsCurrentSkillAction() || actionSystem->IsCurrentUSkillAction()) return;
  const bool isInCombo = actionSystem->IsCurrentAction(Attack01) && !(Input && Input->BeganCombo());
  if (actionSystem->HasAction(ChargingAttack) && !isInCombo) CommandAction(ChargingAttack);
}

// A release means something only to a running charge attack; with another action, or none, the
// cast gives null.
void Player::OnEventChargeAtkEnd() {
  ActionBase* current = actionSystem ? actionSystem->peek() : nullptr;
  if (auto* charge = dynamic_cast<ActionChargeAttack*>(current)) charge->OnUpdating(nullptr);
}

void Player::OnEventSpecialAtk() {
  if (!actionSystem || actionSystem->IsCurrentSkillAction() || actionSystem->IsCurrentUSkillAction()) return;
  if (!actionSystem->GetAction<ActionUpperAttack>(AttackDuringAttack) ||
      !actionSystem->IsCurrentAction(Attack01))
    return;
  if (controls() && controls()->btnAtk) controls()->btnAtk->lockCharge = true;
  CommandAction(AttackDuringAttack);
}

// Points are checked but not taken here. The enemies and the player get speed rate 0 before the
// command, so USkill01 begins while they stand still.
void Player::OnEventUltimateSkill() {
  const World* world = World::Instance();
  if (!world || !world->EnemyMgr || world->EnemyMgr->IsEmptyEnemy(this) || UsingUltimateSkill) return;
  if (curSp < battleConfig().USUseSP || actionSystem->IsCurrentUSkillAction()) return;
  world->EnemyMgr->SetSpeedRateAll(0);
  SetSpeedRate(0, true, true);
  if (InArena() && world->UIPVP) world->UIPVP->HideCheerBuff();
  CommandAction(USkill01);
}

void Player::OnEventWeaponSkill() {
  if (boWeapon() && curSp >= GetWeaponUseSp()) UseWeaponActiveSkill();
}

// Doesn't look at the skill points, so a caller has to check them first, as OnEventWeaponSkill
// does.
void Player::UseWeaponActiveSkill() {
  const auto options = weaponInHand().options;
  if (options && curHp > 0) options->Execute(eBOTimingType::UseAction, 0, false, false);
}

// True means that the options were run. The arena's own cool time is tested and restarted here,
// before they run. The local pointer keeps the options alive even if running them replaces
// boSupporter.
bool Player::UseSupporterActiveSkill() {
  const auto options = boSupporter;
  if (!options || curHp <= 0 || HoldSupporterSkillCoolTime) return false;
  if (InArena()) {
    if (CurSupporterCoolTime > 0) return false;
    SupporterSpeaks(eVOICESUPPORTER::Skill);
    StartSupporterCoolTime();
  }
  options->Execute(eBOTimingType::Use, 0, false, false);
  options->Execute(eBOTimingType::UseAction, 0, false, false);
  return true;
}

// A timingHoldFrame of 0 means that the animation has no such moment. With 12, frame 11 is too
// early, and frame 12 and later ones count.
bool Player::IsRightMoment() const {
  const sAniInfo* info = aniEvent ? aniEvent->GetAniInfo(aniEvent->curAniType) : nullptr;
  return info && info->timingHoldFrame > 0 && aniEvent->GetCurrentFrame() >= info->timingHoldFrame;
}

bool Player::CheckTimingHoldAttack() {
  if (!actionSystem || !actionSystem->HasAction(TimingHoldAttack)) return false;
  if (!IsRightMoment()) return false;
  if (ActionBase* current = actionSystem->currentAction()) current->SkipConditionCheck = false;
  CommandAction(TimingHoldAttack);
  return true;
}

// The blow is made from the last attack event, so nothing happens before there is one.
void Player::AddAttack(float atkRatio, int32_t attackCount, int32_t criComboCount, int32_t effID) {
  if (!onAtkAniEvt) return;
  const AniEventPtr blow = AniEvent::CreateEvent(*onAtkAniEvt);
  blow->behaviour = eBehaviour::Attack;
  blow->hitEffectId = effID;
  blow->hitDir = eHitDirection::None;
  // LongerCombo raises this count with each hit. Once it reaches the threshold the count starts
  // over, and decideCritical stays set until OnSuccessAttack clears it.
  if (addAttackCount >= criComboCount) {
    decideCritical = true;
    addAttackCount = 0;
  }
  for (int32_t i = 0; i < attackCount; ++i) OnAttack(blow, atkRatio, true);
}

// --- A duel of buttons

void Player::StartQTE() {
  // Takes a full gauge of points. The direction lock and the kinematic body last until EndQTE
  // undoes them.
  UseSp(battleConfig().USMaxSP, false);
  if (Input) Input->LockDirection(true);
  SetKinematicRigidBody(true, false);
}

void Player::EndQTE() {
  if (Input) Input->LockDirection(false);
  SetGroundedRigidBody();
}

// --- Walking by itself

void Player::SendInputAutoEvent() {
  // The first zero after a walk is still sent, so that the hero stops; further zeros in a row are
  // dropped.
  if (inputDir == Vec3{} && beforeInputDir == Vec3{}) return;
  // Changes inputDir in place, so it has to come before the copy into the event.
  InputController::LockToSideView(inputDir);
  inputEvent.eventType = EVENT_PLAYER_INPUT_DIR_AUTO;
  inputEvent.dir = inputDir;
  inputEvent.beforeDir = beforeInputDir;
  inputEvent.SkipRunStop = true;
  EventMgr::Instance()->SendEvent(inputEvent);
  beforeInputDir = inputDir;
}

Routine Player::UpdateFindPath() {
  BaseEnemyMgr* enemies = BattleEnemies();
  if (!enemies || !enemies->HasBattleArea()) co_return;
  const Vec3 here = object()->worldPosition();
  // Without a way on, the nearest target becomes the goal. If there is none either, walking ends
  // and a zero direction is sent to stop the hero.
  if (!enemies->FindWayOn(autoMoveDest)) {
    const Unit* target = enemies->GetNearestTarget(this, false, false, false);
    autoMoveDest = target ? target->object()->worldPosition() : here;
    if (!target) {
      SetAutoMove(false);
      inputDir = {};
      SendInputAutoEvent();
      co_return;
    }
  }
  std::vector<Vec3> points = enemies->PathFrom(here);
  // The goal closes the list, so FollowPath has at least one point to read even if the path is
  // empty.
  points.push_back(autoMoveDest);
  co_await FollowPath(std::move(points));
}

Routine Player::FollowPath(std::vector<Vec3> points) {
  constexpr float kNear = 0.2f, kStick = 1000;
  while (!isGrounded) co_await nextFrame();
  beforeInputDir = {};
  for (size_t next = 0;; co_await nextFrame()) {
    if (!isGrounded) continue;
    const Vec3 here = object()->worldPosition();
    // Leaves out height, and reads next anew at each call, so after a step to the next point it
    // gives the new direction.
    const auto way = [&] { return Vec3{points[next].x - here.x, 0, points[next].z - here.z}; };
    const bool isThere = length(way()) <= kNear;
    // Ends at the last point, or early when the goal itself is within 0.2. The size test after the
    // increment keeps way() from reading past the end.
    if ((isThere && ++next == points.size()) || (!isThere && length(autoMoveDest - here) <= kNear)) {
      SetAutoMove(false);
      co_return;
    }
    inputDir = normalized(way()) * kStick;
    SendInputAutoEvent();
  }
}
