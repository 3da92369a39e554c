/*
 * Works out a character's battle values in two passes. The first sets HP, shield, speed and powers
 * from the character and its gear: SetStats for ordinary fights, SetStatsForPVPPlayer and
 * SetStatsForPVPOpponent for the others. The second, in the Set2ndStats methods, clears old
 * options and then lets gems and passive skills scale those values through Raise or enter them in
 * unit2ndStats. The first pass has to come before the second, which multiplies whatever it finds
 * and ends by storing the result as originalMaxHp.
 */
#include "battle/player/Player.h"

#include "assets/config/battle_config.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/World.h"
#include "core/util/texts.h"
#include "rules/collection_bonuses.h"
#include "rules/combat_stats.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using Stats = Unit2ndStatsTable;

namespace {

// The mere presence of the key counts, whatever value is stored under it.
bool isFriendlyMatch() { return UIValue::Instance()->ContainsKey(EParamType::IsFriendPVP); }

// "x_AtkUp_Stat": what an option is about, and how.
struct Effect {
  Stats::eSubjectType subject = Stats::eSubjectType::None;
  Stats::eIncreaseType increase = Stats::eIncreaseType::None;
};
Effect effectOf(std::string_view text) {
  const auto pieces = Utility::Split(text, '_');
  // The first piece is ignored: "x_AtkUp_Stat" gives AtkUp and Stat. A text with fewer than three
  // pieces yields None for both.
  if (pieces.size() < 3) return {};
  return {Utility::GetEnumByString<Stats::eSubjectType>(pieces[1]),
          Utility::GetEnumByString<Stats::eIncreaseType>(pieces[2])};
}

}  // namespace

// --- Its values

void Player::SetStats() {
  // A clone takes a snapshot of its owner's present values, including HP already lost, instead of
  // computing its own. A clone without an owner is set up like any other character.
  if (isClone && cloneOwner) {
    const Unit& owner = *cloneOwner;
    maxHp = owner.maxHp;
    curHp = owner.curHp;
    maxShield = owner.maxShield;
    curShield = owner.curShield;
    SetSpeed(owner.speed);
    attackPower = owner.attackPower;
    defenceRate = owner.defenceRate;
    criticalRate = owner.criticalRate;
    SetSuperArmor(eSuperArmor::Invincible);
    return;
  }
  // Arena values come from the SetStatsForPVP methods, so nothing may be overwritten here.
  if (InArena()) return;
  StartAnew();
  maxHp = curHp = GetMaxHp();
  SetPowers();
}

void Player::StartAnew() {
  curSp = battleConfig().USInitSP;
  maxShield = curShield = 0;
  ForceSetSuperArmor(eSuperArmor::None);
  SetSpeed(data ? data->MoveSpeed : 0);
}

// More than a getter: it also stores the result in originalMaxHp. The overload with gear leaves
// that field alone.
float Player::GetMaxHp() {
  originalMaxHp = GameSupport::GetMaxHp(*charData, eWeaponSlot::MAIN);
  if (InArena()) originalMaxHp *= battleConfig().ArenaHPRate;
  return originalMaxHp;
}

float Player::GetMaxHp(const TeamCharData& gear, float teamHp) const {
  float hp = GameSupport::GetMaxHp(*charData, gear.MainWeaponData, gear.SubWeaponData, gear.CardList,
                                   gear.MainGemList, gear.SubGemList, teamHp);
  // The rate is a fraction, so 0.2 turns 1000 into 1200. The arena rate then scales the whole sum,
  // bonus included.
  hp += hp * mAddMaxHpRate;
  return InArena() ? hp * battleConfig().ArenaHPRate : hp;
}

void Player::SetPowers() {
  if (IsFriendChar && FriendCharData)
    return SetPowers(*FriendCharData, GameSupport::GetTotalWeaponDepotEffectValue() / 100);
  const auto inHand = static_cast<eWeaponSlot>(curWeaponIndex);
  attackPower = GameSupport::GetAttackPower(*charData, inHand);
  defenceRate = static_cast<float>(GameSupport::GetDefenceRate(*charData, inHand));
  criticalRate = static_cast<float>(GameSupport::GetCriticalRate(*charData, inHand));
}

void Player::SetPowers(const TeamCharData& gear, float teamAtk) {
  // These are local copies, so the swap below puts the weapon in hand first, with its own gems,
  // and leaves the gear as it was.
  auto weapon = gear.MainWeaponData, second = gear.SubWeaponData;
  auto gems = gear.MainGemList, secondGems = gear.SubGemList;
  if (curWeaponIndex == toNumber(eWeaponSlot::SUB)) {
    std::swap(weapon, second);
    std::swap(gems, secondGems);
  }
  attackPower = GameSupport::GetAttackPower(*charData, weapon, second, gems, secondGems, teamAtk);
  defenceRate = static_cast<float>(
      GameSupport::GetDefenceRate(*charData, weapon, second, gear.CardList, gems, secondGems));
  criticalRate =
      static_cast<float>(GameSupport::GetCriticalRate(*charData, weapon, second, gems, secondGems));
}

// --- What options add

void Player::ResetOptions() {
  // Multipliers go back to 1 and sums to 0. HP, attack, defence and critical rate already changed
  // by Raise are not taken back here; the first pass has to set them anew.
  unit2ndStats->RemoveStatByAddType(Stats::eAddType::Weapon);
  unit2ndStats->RemoveStatByAddType(Stats::eAddType::Skill);
  sprintStartTimeRate = fixCriticalRate = 1;
  onlyLastAttack = lastAttackKnockBack = false;
  SupporterCoolTimeDecRate = DecreaseSkillCoolTimeValue = 0;
  IncreaseSkillAtkValue = IncreaseSummonsAttackPowerRate = 0;
}

// Takes a share as a fraction and tells whether the subject was one it can apply directly. Defence
// and critical rate count in ten-thousandths: a share of 0.05 adds 500 to them.
bool Player::Raise(int32_t subject, float share) {
  using enum Stats::eSubjectType;
  switch (static_cast<Stats::eSubjectType>(subject)) {
    case HpUp: AddMaxHp(share); return true;
    case AtkUp: AddAttackPower(share); return true;
    case DefUp: defenceRate += share * 10000; return true;
    case CriUp: criticalRate += share * 10000; return true;
    case SkillAtk: IncreaseSkillAtkValue += share; return true;
    case CoolTime: DecreaseSkillCoolTimeValue += share; return true;
    default: return false;
  }
}

SharedList<GemData> Player::GemsInHand() const {
  if (IsFriendChar && FriendCharData)
    return curWeaponIndex == 0 ? FriendCharData->MainGemList : FriendCharData->SubGemList;
  SharedList<GemData> gems;
  // A weapon stores gems by id, and ids of 0 or less are passed over. An empty weapon slot gives
  // an empty list.
  if (const auto& weapon = weapons[static_cast<size_t>(curWeaponIndex)].data)
    for (const int64_t uid : weapon->SlotGemUID)
      if (uid > 0) gems.push_back(account().GetGemData(uid));
  return gems;
}

void Player::AddGemOptions(const SharedList<GemData>& gems) {
  const float weight = InArena() ? battleConfig().ArenaGemOptRate : 1;
  for (const auto& gem : gems) {
    if (!gem || !gem->TableData) continue;
    for (size_t i = 0; i < gem->RandOptID.size(); ++i) {
      // RandOptID and RandOptValue run in parallel, so both need the same length. An id of 0 or
      // less means there is no option at this place.
      if (gem->RandOptID[i] <= 0) continue;
      const auto* option = Rows().FindGemRandOpt([&](const auto& row) {
        return row.GroupID == gem->TableData->RandOptGroup && row.ID == gem->RandOptID[i];
      });
      if (!option) continue;
      // With Min 20, Value 0.5 and a rolled 60 this is 20 + 30 = 50. Raise then gets 50 / 1000 =
      // 0.05, or 0.025 at a weight of 0.5, while unit2ndStats receives the unweighted 50.
      const int32_t value = option->Min + toInt(option->Value * static_cast<float>(gem->RandOptValue[i]));
      const Effect effect = effectOf(option->EffectType);
      Raise(toNumber(effect.subject), static_cast<float>(value) / 1000 * weight);
      unit2ndStats->AddStat(Stats::eAddType::Weapon, effect.subject, effect.increase, value);
    }
  }
}

void Player::SetSkillStats() {
  using enum eCHARSKILLPASSIVETYPE;
  const float weight = InArena() ? battleConfig().ArenaCharSkillOptRate : 1;
  for (const auto& skill : charData->PassvieList) {
    const auto* row = skill ? Rows().FindCharacterSkillPassive(skill->SkillID) : nullptr;
    if (!row || (row->Type != toNumber(UPGRADE_NORMAL) && row->Type != toNumber(UPGRADE_ULTIMATE))) continue;
    // Level 1 gives Value1 alone. With Value1 50 and IncValue1 10, level 4 gives 50 + 3 * 10 = 80,
    // a share of 0.08 before the weight.
    const float value = row->Value1 + row->IncValue1 * static_cast<float>(skill->SkillLevel - 1);
    const Effect effect = effectOf(row->Effect);
    // Unlike a gem option, a passive enters the table only if Raise could not apply it, so it is
    // not counted in both places.
    if (!Raise(toNumber(effect.subject), value / 1000 * weight))
      unit2ndStats->AddStat(Stats::eAddType::Skill, effect.subject, effect.increase, toInt(value));
  }
}

// Also fills HP up to the new maximum: 1000 with a rate of 0.1 becomes 1100 of 1100, even after
// damage.
void Player::AddMaxHp(float addRate) { curHp = maxHp += maxHp * addRate; }
// Here the addition is a share of the given original, not of the present maximum, and
// originalMaxHp moves along.
void Player::AddMaxHp(float original, float addRate) { originalMaxHp = curHp = maxHp += original * addRate; }

// --- In the arena, and for friends in the tower

void Player::SetStatsForPVPPlayer(int32_t orderIndex) {
  StartAnew();
  maxHp = curHp = GetMaxHp();
  SetPowers();
  // Only the first card stays equipped.
  if (ListEquipCard.size() > 1) ListEquipCard.resize(1);
  PVPOrderIndex = orderIndex;
}

void Player::Set2ndStatsForPVPPlayer() {
  ResetOptions();
  AddGemOptions(GemsInHand());
  SetSkillStats();
  // These come after the options and so build on them: HP 1000 raised by a share of 0.1 and then
  // by 0.2 ends at 1320.
  if (!isFriendlyMatch()) {
    // The exchange runs only if the account has the buff, and it lets the buff through once,
    // however often this method is called.
    if (account().ArenaATK_Buff_Flag && !std::exchange(atkBuffed, true))
      AddAttackPower(battleConfig().ArenaAtkBuffRate);
    // The DEF buff raises HP, not defenceRate.
    if (account().ArenaDEF_Buff_Flag && !std::exchange(defBuffed, true))
      AddMaxHp(battleConfig().ArenaDefBuffRate);
  }
  originalMaxHp = maxHp;
}

void Player::SetStatsForPVPOpponent(const TeamCharData& gear, int32_t orderIndex, float teamHp,
                                    float teamAtk) {
  StartAnew();
  maxHp = curHp = GetMaxHp(gear, teamHp);
  SetPowers(gear, teamAtk);

  ListEquipCard.clear();
  std::ranges::copy_if(gear.CardList, std::back_inserter(ListEquipCard), [](auto& card) { return !!card; });
  // Dropped first, so that no earlier supporter stays when the leading card is missing.
  boSupporter.reset();
  if (!gear.CardList.empty() && gear.CardList.front())
    boSupporter = std::make_shared<BOSupporter>(gear.CardList, this);
  weapons[0].data = gear.MainWeaponData;
  weapons[1].data = gear.SubWeaponData;
  // The options are built from the weapon data, which therefore has to be assigned before this
  // loop.
  for (WeaponSlot& weapon : weapons)
    weapon.options = weapon.data ? std::make_shared<BOWeapon>(weapon.data, this) : nullptr;
  PVPOrderIndex = orderIndex;
}

// Whoever wins again and again meets stronger ones, up to 99 % weaker ones after defeats.
void Player::Set2ndStatsForPVPOpponent(const SharedList<GemData>& listGem) {
  ResetOptions();
  AddGemOptions(listGem);
  SetSkillStats();
  const auto& record = account().UserBattleData;
  // Left out while promotion matches remain. At a rate of 0.02, a count of 5 gives +0.1, so HP
  // 1000 becomes 1100; a count of -60 would give -1.2 and is held at -0.99, which keeps HP and
  // attack above zero. Nothing limits the gain.
  if (InArena() && !isFriendlyMatch() && record->Now_PromotionRemainCnt < 1) {
    const float change =
        std::max(battleConfig().ArenaWinLoseBuffRate * static_cast<float>(record->Now_WinLoseCnt), -0.99f);
    AddMaxHp(change);
    AddAttackPower(change);
  }
  originalMaxHp = maxHp;
}

// --- In the fight

float Player::GetUltimateSkillDefaultAtkPower() {
  if (!unitBuffStats) return attackPower;
  const UnitBuffStats::Use use{.isRangeAttack = true, .isUltimateSkill = true};
  // Debuffs may push the result below zero; it is cut off there.
  return std::max(0.0f,
                  unitBuffStats->Calc(use, UnitBuffStats::eBuffStatType::UltimateSkillAtkPower, attackPower));
}

void Player::SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) {
  Super::SetSpeedRateByBuff(rate, withAniSpeed, changeEffectSpeed);
  // The weapon is a unit of its own and has to be given the same rate to keep pace with its
  // bearer.
  if (Unit* weapon = GetCurrentUnitWeaponOrNull())
    weapon->SetSpeedRateByBuff(rate, withAniSpeed, changeEffectSpeed);
}
