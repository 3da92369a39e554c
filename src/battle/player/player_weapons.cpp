/*
 * Switches a player between two weapon slots and rebuilds what hangs on the weapon in hand.
 * ChangeWeapon runs the whole sequence: it keeps the share of life, lets TakeOther flip the index,
 * sets options and skills up anew, ends what the put-away weapon and the stacks left behind, and
 * only then runs the GameStart options. The getters further down read curWeaponIndex or the slot
 * in hand, so during a change their answer depends on whether TakeOther has already run.
 */
#include "battle/player/Player.h"

#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "rules/collection_bonuses.h"
#include "state/GameInfo.h"

static constexpr int32_t kChangeEffect = 60001;

// --- Changing it

void Player::ChangeWeapon(bool init) {
  mAddMaxHpRate = 0;
  // Taken before TakeOther replaces maxHp, so that the share of life carries over and not the
  // amount: 500 of 1000 is 0.5, which makes 750 of a new maximum of 1500. At first set-up, or with
  // no maximum yet, it counts as full.
  const float lifeLeft = init || maxHp <= 0 ? 1 : curHp / maxHp;
  // A copy and no reference: after the flip EndEffectsOf still needs the slot that was put away.
  const WeaponSlot before = weaponInHand();
  if (!init) {
    // With the other slot empty the index stays as it is and nothing below runs.
    if (!weapons[curWeaponIndex == 0 ? 1 : 0].data) return;
    TakeOther();
  }

  ResetOptions();
  for (auto* skill : actionSystem->GetActionList<ActionSelectSkillBase>()) skill->IncreaseCoolingTime = 0;
  AddGemOptions(GemsInHand());
  SetSkillStats();
  if (costumeUnit) costumeUnit->ShowWeaponByIndex(curWeaponIndex, ChangeWeaponName);
  for (int32_t i = 0; i < std::ssize(m_listClone); ++i)
    ChangeCloneWeaponByWeaponIndex(i, curWeaponIndex, ChangeWeaponName);
  if (aniEvent) aniEvent->Rebind();
  if (!init) {
    // Both must come before ExecuteSources below; after it, they could take away what GameStart
    // has just given.
    EndEffectsOf(before);
    EndStacks();
  }
  // Kept before the GameStart options run, while the life further down is worked out from maxHp as
  // it stands after them.
  originalMaxHp = maxHp;

  const World* world = World::Instance();
  const bool isArena = world && world->IsArena();
  if (boWeapon()) actionSystem->ResetAllSetAddActioin();
  // The flag is true only for a change outside an arena, so it is false at first set-up and for
  // every change within one.
  ExecuteSources(eBOTimingType::GameStart, !init && !isArena);
  // A gauge that is already full at this moment sets off its MaxSP options here, without having to
  // fill up again.
  if (curSp >= battleConfig().USMaxSP) ExecuteBattleOption(eBOTimingType::MaxSP, 0, false, false, nullptr);
  if (!isArena) {
    curHp = lifeLeft * maxHp;
    if (BattlePanel* panel = world ? world->UIPlay : nullptr) {
      panel->InitPlayerHp(*this);
      panel->InitPlayerSp(*this);
      panel->ShowWpnSkillBtn(HasWeaponActiveSkill(), IsActiveWeaponSkill());
    }
  }
  OnAfterChangeWeapon();
}

// Doesn't look whether the other slot holds a weapon; ChangeWeapon has done so before.
void Player::TakeOther() {
  // Fetched before the index flips, and held so that the panel can still be told at the end which
  // weapon went away.
  const auto putAway = weaponInHand().data;
  curWeaponIndex = curWeaponIndex == 0 ? 1 : 0;
  maxHp = IsFriendChar && FriendCharData
              ? GetMaxHp(*FriendCharData, GameSupport::GetTotalCardFormationEffectValue() / 100)
              : GetMaxHp();
  SetPowers();
  if (World* world = World::Instance()) {
    if (world->StageType == eSTAGETYPE::STAGE_TOWER) world->SetBadgeStats(this);
    if (world->UIPlay) world->UIPlay->ChangeWeapon(putAway.get());
  }
  EffectManager::Instance()->Play(this, kChangeEffect, EffectManager::eType::Common, 0, false, false);
}

// Also those that would come again after a while.
void Player::EndEffectsOf(const WeaponSlot& weapon) {
  if (!weapon.options) return;
  const auto end = [this](int32_t id) {
    if (unitBuffStats) unitBuffStats->RemoveBuffStat(id);
    if (cmptBuffDebuff) cmptBuffDebuff->RemoveExecute(id, false, true);
  };
  // Walks a copy of the list, so a removal that changes the source's own list can't upset the
  // loop.
  for (const auto& option : std::vector(weapon.options->ListBattleOptionData)) {
    end(option->battleOptionSetId);
    // What an option starts at its end goes too, and after it, or ending the first would leave the
    // second in force. Only this one step is followed, not a longer chain.
    if (option->dataOnEndCall) end(option->dataOnEndCall->battleOptionSetId);
  }
  SetSpeedRateByCalcBuff(eToExecuteType::Weapon, true, true);
}

// Of what comes with each weapon anew: a change is no reason to have more of it.
void Player::EndStacks() {
  using enum eBOTimingType;
  for (const std::shared_ptr<BattleOption>& source :
       {std::shared_ptr<BattleOption>(boSupporter), std::shared_ptr<BattleOption>(boCharacter)}) {
    if (!source) continue;
    for (const auto& option : std::vector(source->ListBattleOptionData)) {
      // Only what could pile up is cleared. An option with maxStack 3 on GameStart would stand at
      // 2 after a change; removed here, it begins at 1 again. With maxStack 1 there is nothing to
      // pile up.
      if (option->maxStack < 2 || option->repeat ||
          (option->timingType != GameStart && option->timingType != MaxSP))
        continue;
      if (unitBuffStats) unitBuffStats->RemoveBuffStat(option->battleOptionSetId);
      if (cmptBuffDebuff) cmptBuffDebuff->RemoveExecute(option->battleOptionSetId, true, true);
    }
  }
}

void Player::ShowWeapon(bool show) {
  if (!costumeUnit) return;
  if (show)
    costumeUnit->ShowWeaponByIndex(curWeaponIndex, "");
  else
    costumeUnit->HideWeapon();
}

// The columns only say whether it has them.
void Player::LoadShieldEffects() {
  if (!data) return;
  const auto load = [](const std::string& column, const char* path) -> ParticleSystem* {
    // An empty column stores null, so whoever plays one of the three effects has to expect that.
    return column.empty() ? nullptr : GameSupport::CreateParticle(path, nullptr);
  };
  m_psShieldOnHit = load(data->EffShield, "Effect/prf_fx_shield");
  m_psShieldBreak = load(data->EffShieldBreak, "Effect/prf_fx_broken_shield");
  m_psShieldAttack = load(data->EffShieldAttack, "Effect/prf_fx_shield_crash");
}

// --- Its effects and its skill

BattleOption* Player::boWeapon() const { return weaponInHand().options.get(); }
// The slot's number is used as an index without a range check, so it must name a slot that exists.
// Null for a slot without options.
BOWeapon* Player::GetBOWeaponBySlot(eWeaponSlot wpnSlot) const {
  return weapons[static_cast<size_t>(toNumber(wpnSlot))].options.get();
}

float Player::GetWeaponUseSp() const {
  const auto& weapon = weaponInHand();
  return weapon.options && weapon.data && weapon.data->TableData
             ? static_cast<float>(weapon.data->TableData->UseSP)
             : 0;
}
bool Player::HasWeaponActiveSkill() const { return boWeapon() && boWeapon()->HasActiveSkill(); }
bool Player::IsActiveWeaponSkill() const {
  const float cost = GetWeaponUseSp();
  // A cost of 0 stands for no usable skill, not for a free one: without the first test, any player
  // would pass with 0 SP. With a cost of 100, 99 is too little and 100 is enough.
  return cost > 0 && curSp >= cost;
}

// --- The weapon in hand

sWeaponItem* Player::GetCurrentWeaponItemOrNull() const {
  return costumeUnit ? costumeUnit->GetWeaponItemOrNull(curWeaponIndex) : nullptr;
}
AttachObject* Player::GetCurrentLWeaponOrNull() const {
  const sWeaponItem* item = GetCurrentWeaponItemOrNull();
  return item ? item->LeftObj.get() : nullptr;
}
AttachObject* Player::GetCurrentRWeaponOrNull() const {
  const sWeaponItem* item = GetCurrentWeaponItemOrNull();
  return item ? item->RightObj.get() : nullptr;
}

Unit* Player::GetCurrentUnitWeaponOrNull() const { return GetCurrentUnitWeaponCloneOrNull(0); }
// Index 0 is the player's own weapon unit, and the clones count from 1: index 2 reads clones[1],
// and with two clones index 3 gives null.
Unit* Player::GetCurrentUnitWeaponCloneOrNull(int32_t index) const {
  if (curWeaponIndex >= std::ssize(ListUnitWeaponClone) || index < 0) return nullptr;
  if (index == 0) {
    const sWeaponItem* item = GetCurrentWeaponItemOrNull();
    return item ? item->AddedUnitWeapon.get() : nullptr;
  }
  const auto& clones = ListUnitWeaponClone[static_cast<size_t>(curWeaponIndex)];
  return index <= std::ssize(clones) ? clones[static_cast<size_t>(index) - 1].get() : nullptr;
}

// Goes through the clones of every slot, not only of the weapon in hand. The player's own weapon
// unit isn't in these lists and stays.
void Player::HideCurrentUnitWeaponClone() {
  for (const auto& clones : ListUnitWeaponClone)
    for (Unit* clone : clones)
      if (clone) clone->Deactivate();
}
