/*
 * Drives three buttons of the fight by polling the character each frame, lighting them when their
 * action is possible. The press handlers check the conditions again themselves, so the light is
 * only a display. The ultimate button gets its cooldown from outside, while the weapon change
 * counts its own down in physics steps.
 */
#include "battle/hud/battle_buttons.h"

#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/unit_stats.h"
#include "state/GameInfo.h"
#include "state/records/equipment.h"

REGISTER_CLASS(UltimateButton)
REGISTER_CLASS(WeaponSkillButton)
REGISTER_CLASS(WeaponChangeButton)

using Locks = InputController::ELockBtnFlag;

// --- The ultimate skill

void UltimateButton::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  // Disarmed again, so that a new character whose gauge is already full is announced on the next
  // frame.
  isArmed_ = isTransformed_ = false;
  SetCoolTime(0, 0);
}

void UltimateButton::onFrame() {
  if (!player_) return;
  const bool isFull = player_->curSp >= battleConfig().USUseSP;
  // Spoken only on the step from not full to full; isArmed_ remembers the last frame, or the voice
  // would start again each frame.
  if (isFull && !isArmed_) Say(eVOICESUPPORTER::GaugeCharge);
  isArmed_ = isFull;
  Light(isFull && !isTransformed_);
}

// Turns passed time into time left: 3 of 10 seconds shows 7. Without a transformation nothing is
// left to wait for.
void UltimateButton::SetCoolTime(float passed, float whole) {
  ShowCoolTime(isTransformed_ ? whole - passed : 0, whole);
}

// --- The weapon's skill

// The effect that the weapon in hand gathers; 0 for none.
static int32_t gatheredBy(const Player& player) {
  // The first entry with a positive reference wins; later ones aren't looked at.
  if (const BattleOption* options = player.boWeapon())
    for (const auto& entry : options->ListBattleOptionData)
      if (entry->referenceBattleOptionSetId > 0) return entry->referenceBattleOptionSetId;
  return 0;
}

void WeaponSkillButton::onFrame() {
  if (!player_) return;
  const bool hasSkill = player_->HasWeaponActiveSkill();
  Light(hasSkill && player_->IsActiveWeaponSkill());
  // Set after Light, so that this faint value is the last one written.
  if (kSign && !hasSkill) kSign->setAlpha(0.12f);
  const int32_t gathered = gatheredBy(*player_);
  if (gathered == 0 || !player_->unitBuffStats) return;
  const auto* stacks = player_->unitBuffStats->GetBuffStat(gathered);
  ShowStacks(stacks ? stacks->stackCount : 0);
}

void WeaponSkillButton::ShowStacks(int32_t count) {
  if (kStacks) kStacks->setText(count > 0 ? toText(count) : "");
}

void WeaponSkillButton::OnBtnWpnSkill() {
  if (!MayPress(toNumber(Locks::WEAPON)) || !player_->HasWeaponActiveSkill() ||
      !player_->IsActiveWeaponSkill())
    return;
  // A press during another skill is dropped, not kept for later.
  const ActionBase* action = player_->actionSystem->peek();
  if (action && (ActionSystem::IsWeaponSkillAction(action->actionCommand) ||
                 ActionSystem::IsSkillAction(action->actionCommand)))
    return;
  // The skill isn't started here; the event leaves that to whoever listens for it.
  EventMgr::Instance()->SendEvent(eEventSubject::Player, eEventType::EVENT_PLAYER_INPUT_WEAPON_SKILL,
                                  player_);
}

// --- The other weapon

void WeaponChangeButton::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  // The wait belongs to the character before, so a new one starts without it.
  left_ = 0;
  ShowCoolTime(0, 0);
  const bool hasOther = player && player->HasSubWeapon();
  object()->setActive(hasOther);
  // Offers the weapon that isn't in hand: index 0 gives 1, any other gives 0.
  if (hasOther) Offer(player->weapons[player->curWeaponIndex == 0 ? 1 : 0].data.get());
}

void WeaponChangeButton::Offer(const WeaponData* weapon) {
  if (weapon && weapon->TableData) showIcon(kPicture, "Icon/Item/" + weapon->TableData->Icon);
}

// Called separately from the press; OnBtnChangeWeapon doesn't start the wait itself.
void WeaponChangeButton::StartCoolTime() {
  if (!account().GameConfig->TestMode) left_ = battleConfig().WeaponChangeTime;
}

void WeaponChangeButton::onPhysicsStep() { left_ = std::max(0.0f, left_ - time::kPhysicsStep); }

// Standing and walking don't count as busy, nor does having no action at all. Needs player_ to be
// set.
bool WeaponChangeButton::IsBusy() const {
  const ActionBase* action = player_->actionSystem ? player_->actionSystem->peek() : nullptr;
  return action && action->actionCommand != eActionCommand::Idle &&
         action->actionCommand != eActionCommand::MoveByDirection;
}

void WeaponChangeButton::onFrame() {
  if (!player_) return;
  ShowCoolTime(left_, battleConfig().WeaponChangeTime);
  Light(left_ <= 0 && !IsBusy());
}

void WeaponChangeButton::OnBtnChangeWeapon() {
  if (MayPress(0) && left_ <= 0 && player_->HasSubWeapon() && !player_->UsingUltimateSkill && !IsBusy())
    player_->ChangeWeapon(false);
}
