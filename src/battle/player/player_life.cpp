/*
 * Keeps the player's life, skill points and combo, and shows their changes on the battle panels.
 * Blows that land go through LongerCombo, which counts them and earns points through AddSp;
 * reaching the maximum there starts options that UseSp ends again. Blows that are taken go through
 * OnHit, which lets the base class work out the damage and then chooses between rescue, death and
 * a flinch. The combo timer and a delayed death run as named routines, so that starting one anew
 * replaces the old one.
 */
#include "battle/player/Player.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/FManager.h"
#include "state/GameInfo.h"

// --- Whoever shows it; none outside of battles

template <class... A>
static void show(const Player& player, void (PlayerPanel::*what)(const Player&, A...), A... arguments) {
  const World* world = World::Instance();
  if (PlayerPanel* panel = world ? world->PlayerPanel() : nullptr) (panel->*what)(player, arguments...);
}
// Null in the arena, so the combo and the weapon skill button aren't shown there.
static BattlePanel* stagePanel() {
  return World::Instance() && !InArena() ? World::Instance()->UIPlay : nullptr;
}

// What may act when it is hit.
static std::array<std::shared_ptr<BattleOption>, 2> effectsOf(const Player& player) {
  // Either entry may be null. The copies share ownership, so a source outlives an option that
  // removes it while it runs.
  return {player.boSupporter, player.weapons[static_cast<size_t>(player.curWeaponIndex)].options};
}

// --- Life

void Player::AddHp(eToExecuteType toExecuteType, float add) {
  // The base class goes first, so that the panel reads the new value; the methods below keep the
  // same order.
  Super::AddHp(toExecuteType, add);
  show(*this, &PlayerPanel::AddPlayerHp);
}
void Player::AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) {
  Super::AddHpPercentage(toExecuteType, addPercentage);
  show(*this, &PlayerPanel::AddPlayerHp);
}
void Player::AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) {
  Super::AddHpPerCost(toExecuteType, addPercentage);
  show(*this, &PlayerPanel::AddPlayerHp);
}
void Player::SubHp(float damage, bool isCritical) {
  Super::SubHp(damage, isCritical);
  show(*this, &PlayerPanel::SubPlayerHp);
}
void Player::UpdateShieldGauge() { show(*this, &PlayerPanel::SubPlayerHp); }

// --- Skill points

void Player::AddSp(float add) {
  const float most = battleConfig().USMaxSP;
  const World* world = World::Instance();
  // A full gauge returns here, so the options at the end run only on the step that fills it. With
  // a maximum of 100, going from 98 by 5 stops at 100 and runs them; the next gain does nothing.
  if (curSp == most || (world && world->OnlySkills)) return;
  curSp = clamp(curSp + add, 0, most);
  ShowWeaponSkill();
  show(*this, &PlayerPanel::AddPlayerSp);
  if (curSp < most) return;
  ExecuteBattleOption(eBOTimingType::OnMaxSP, 0, false, false, nullptr);
  ExecuteBattleOption(eBOTimingType::MaxSP, 0, false, false, nullptr);
}

void Player::UseSp(float sp, bool decrease) {
  if (sp <= 0) return;
  // The panel needs the old value as well, and it is gone after the base call.
  const float before = curSp;
  Super::UseSp(sp, decrease);
  show(*this, decrease ? &PlayerPanel::DecreasePlayerSp : &PlayerPanel::SubPlayerSp, before);
  if (curSp < GetWeaponUseSp()) ShowWeaponSkill();
  if (curSp < battleConfig().USMaxSP) EndFullOptions();
  // ChargingSP ends by itself when the gauge is full, so spending has to wake it again.
  if (!chargingSp_) StartChargingSp();
}

void Player::ShowWeaponSkill() {
  if (BattlePanel* panel = boWeapon() ? stagePanel() : nullptr)
    panel->ShowWpnSkillBtn(HasWeaponActiveSkill(), IsActiveWeaponSkill());
}

// Ends what AddSp began at the maximum, then works out the speed again without it.
void Player::EndFullOptions() {
  const auto end = [this](std::shared_ptr<BattleOption> source, eToExecuteType kind) {
    const auto option = source ? source->GetBattleOptionInfo(eBOTimingType::MaxSP) : nullptr;
    if (!option) return;
    EndBattleOption(option->battleOptionSetId);
    SetSpeedRateByCalcBuff(kind, true, true);
  };
  end(boSupporter, eToExecuteType::Supporter);
  end(weaponInHand().options, eToExecuteType::Weapon);
}

void Player::SpRegenIncRate(float value) {
  SPRegenIncRate += value;
  // A running routine has worked out its rate once at its start, so a new rate needs a new
  // routine.
  StartChargingSp();
}

// Who is away from the fight gets none: its place on the screen is another's by then.
void Player::StartChargingSp() {
  StopChargingSp();
  World* world = World::Instance();
  // The time is a divisor in ChargingSP, so zero or less means no regeneration.
  if (world && IsActivate() && battleConfig().USSPRegenSpeedTime > 0)
    chargingSp_ = world->start(ChargingSP(this));
}
void Player::StopChargingSp() { chargingSp_.stop(); }

Routine Player::ChargingSP(Ref<Player> player) {
  // A maximum of 100 over 50 seconds gives 2 a second, and an added rate of 0.5 makes it 3. Below
  // -1 it stays at zero instead of draining the gauge.
  const float perSecond =
      battleConfig().USMaxSP / battleConfig().USSPRegenSpeedTime * std::max(0.0f, 1 + player->SPRegenIncRate);
  for (; player && player->curSp < battleConfig().USMaxSP; co_await nextFrame())
    if (!World::Instance()->IsPause) player->AddSp(player->deltaTime() * perSecond);
}

// --- Its blows

void Player::OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                             bool isProjectile, bool isCritical, Projectile*) {
  Super::OnSuccessAttack(atkEvt, notAniEventAtk, actionTableId, isProjectile, isCritical, nullptr);
  // Without an action, the hit feeds neither the combo nor the callbacks.
  if (!actionSystem || actionSystem->HasNoAction()) return;
  decideCritical = false;
  LongerCombo();
  if (atkEvt && atkEvt->shaking) SetCameraShaking();
  // The callback is emptied before it is called, so it may set a new one for the next hit.
  // OnAttackAlways runs only when there was none.
  if (const auto once = std::exchange(OnAttackOnce, {}))
    once();
  else
    OnAttackAlways();
  if (World* world = World::Instance()) world->Moments(World::eMoment::PlayerStrikes);
}

// Damage alone lengthens the combo, but shakes nothing, runs no callback and leaves decideCritical
// set.
void Player::OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                bool isProjectile, bool isCritical, Projectile*) {
  Super::OnOnlyDamageAttack(atkEvt, notAniEventAtk, actionTableId, isProjectile, isCritical, nullptr);
  LongerCombo();
}

void Player::SetCameraShaking() {
  const World* world = World::Instance();
  if (!world || !world->InGameCamera) return;
  world->InGameCamera->EnableMotionBlur(0.3f);
  world->InGameCamera->PlayShake(0.2f, battleConfig().ShakePower, 2, 0.5f);
}

// --- Combo

static void showCombo(const Player& player) {
  if (BattlePanel* panel = stagePanel())
    panel->UpdateCombo(player.comboCount, player.comboResetCondition != Player::eComboResetCondition::ByTime);
}

// A clone's blows are its owner's.
void Player::LongerCombo() {
  if (isClone) {
    if (auto* owner = dynamic_cast<Player*>(cloneOwner.get())) owner->LongerCombo();
    return;
  }
  ++comboCount;
  showCombo(*this);
  maxCombo = std::max(maxCombo, comboCount);
  ++addAttackCount;
  // Each hit starts the wait anew, so the combo ends ComboClearTime after the last one.
  if (comboResetCondition == eComboResetCondition::ByTime) restart("combo", UpdateClearCombo());
  const float points = battleConfig().USAddSPByCombo;
  AddSp(std::max(0.0f, unitBuffStats ? unitBuffStats->Calc({.target = this},
                                                           UnitBuffStats::eBuffStatType::AddSPRate, points)
                                     : points));
}

Routine Player::UpdateClearCombo() {
  // Paused steps don't count. The small margin keeps rounding in the sum from costing one more
  // step.
  for (float quiet = 0; quiet < battleConfig().ComboClearTime - 0.0001f; co_await nextPhysicsStep())
    if (!World::Instance() || !World::Instance()->IsPause) quiet += time::kPhysicsStep;
  ClearCombo();
}

void Player::ClearCombo() {
  comboCount = 0;
  showCombo(*this);
}

// --- Blows that it takes

bool Player::OnHit(Unit* attackerNow, eToExecuteType toExecuteType, AniEventPtr blow, float damage,
                   bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  const World* world = World::Instance();
  if (isPause || curHp <= 0 || (world && world->IsEndGame)) return false;
  if (world && world->InvinciblePlayer) {
    RemoveHitTarget();
    return false;
  }
  // The base call may lead to the attacker's end, and React still needs to know if it is there.
  const Ref<Unit> from = attackerNow;
  const float hpBefore = curHp, shieldBefore = curShield;
  // Tells whether a nested hit inside the base call has already dealt with a fall, which must not
  // be handled twice.
  const uint32_t falls = falls_;
  const bool isBroken = Super::OnHit(attackerNow, toExecuteType, blow, damage, isCritical, hitState,
                                     projectile, isUltimateSkill);
  if (hitState == eHitState::OnlyEffect || falls != falls_)
    return false;  // its own answer has brought it down
  if (curHp <= 0) {
    // Counted before the rescue, so that an outer OnHit sees the fall even if the hero is healed.
    ++falls_;
    if (IsSaved()) {
      RemoveHitTarget();
      return false;
    }
    BeginToDie();
  }
  if (auto* dash = dynamic_cast<ActionDash*>(actionSystem->GetAction(eActionCommand::Defence)))
    dash->BlockEmergencyEvade = blow->blockEmergencyEvade;

  // A fatal Success still gets its reaction; damage without one has to command Die directly.
  if (hitState == eHitState::Success) {
    React(from, *blow, isCritical, hitState);
  } else if (hitState == eHitState::OnlyDamage && curHp <= 0) {
    actionSystem->CancelCurrentAction();
    CommandAction(eActionCommand::Die);
  }

  if (InArena()) {
    if (world->UIPVP && !OpponentPlayer) world->UIPVP->AddCheerUp();
    if (curHp != hpBefore || curShield != shieldBefore) show(*this, &PlayerPanel::SubPlayerHp);
  } else if (comboResetCondition == eComboResetCondition::ByHit) {
    ClearCombo();
  }
  for (const auto& source : effectsOf(*this))
    if (const auto option = source ? source->GetBattleOptionInfo(eBOConditionType::CancelOnHit) : nullptr)
      EndBattleOption(option->battleOptionSetId);
  ++hitCount;
  return isBroken;
}

// An option may heal the dying, at once or after its delay. It may fail, too: then death comes a bit later.
bool Player::IsSaved() {
  // -1 means that no source can heal the dying. Otherwise the longest delay of their OnDie options
  // counts: 0 and 1.5 give 1.5.
  float delay = -1;
  for (const auto& source : effectsOf(*this)) {
    if (!source || !(source->HasBattleOption(eBOTimingType::OnDie, eBOFuncType::Heal) ||
                     source->HasBattleOption(eBOTimingType::OnDie, eBOFuncType::DotHeal)))
      continue;
    for (const auto& option : source->ListBattleOptionData)
      if (option->timingType == eBOTimingType::OnDie) delay = std::max(delay, option->startDelay);
  }
  if (delay < 0) return false;
  ExecuteBattleOption(eBOTimingType::OnDie, 0, false, false, nullptr);
  if (curHp > 0) return true;
  // Nothing is left to wait for, so death is certain. With a longer delay the hero counts as saved
  // for now, and DieLater decides.
  if (delay == 0) return false;
  restart("die", DieLater(delay));
  return true;
}

Routine Player::DieLater(float delay) {
  co_await seconds(delay);
  co_await nextPhysicsStep();  // the option's own wait is over now
  // The delayed heal has worked, or death has begun some other way.
  if (curHp > 0 || isDying) co_return;
  BeginToDie();
  CommandAction(eActionCommand::Die);
}

void Player::BeginToDie() {
  // Set before the cancel: if that ends a flinch, OnEndHit must not wake the input again.
  isDying = true;
  actionSystem->CancelCurrentAction();
  if (Input) Input->Pause(true);
  if (FManager* screens = FManager::Current()) screens->HideUI("GamePlayPanel", false);
  StopBT();
}

// A flinch goes on under plain blows; other attacks begin a new reaction.
void Player::React(Unit* from, const sAniEvent& blow, bool isCritical, eHitState hitState) {
  const auto param = std::make_shared<ActionParamHit>(
      from, blow.behaviour, from ? from->GetAirAttackJumpPower() : 0, blow.hitDir, blow.hitEffectId,
      isCritical, from && from->aniEvent ? from->aniEvent->GetCurCutFrameLength() : 0, hitState,
      blow.atkAttr);
  auto* reaction = actionSystem->GetCurrentAction<ActionHit>();
  // While standing up, a blow begins a new reaction. In the Normal state only a plain attack
  // continues the old one; in the other states any blow does.
  if (reaction && reaction->State != ActionHit::eState::StandUp &&
      (reaction->State != ActionHit::eState::Normal || blow.behaviour == eBehaviour::Attack))
    return reaction->OnUpdating(param);
  actionSystem->CancelCurrentAction();
  CommandAction(eActionCommand::Hit, param);
}

void Player::OnEndHit() {
  if (Input && !isDying) Input->Pause(false);
}
