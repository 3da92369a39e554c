#pragma once
// PlayerStats: a character's numbers, made of its equipment.
//
// Whenever a weapon is taken into hand they are built up anew, in this order: the values of that slot,
// badges, options of the weapon's gems, upgrades among its skills, battle options. A share raises what was
// reached before it. In the arena all of these count in other proportions.

#include "battle/player/PlayerState.h"

class PlayerStats : public PlayerState {
  CLASS(PlayerStats, PlayerState)

  void SetStats();  // at first; a clone's are its owner's, and in the arena those below follow
  float GetMaxHp() override;
  float GetMaxHp(const TeamCharData& gear, float teamHp) const;  // percent that its team adds
  void SetSkillStats();
  float GetUltimateSkillDefaultAtkPower() override;
  void SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) override;

  // --- In the arena, and for friends in the tower: the values, then what equipment and streaks add
  void SetStatsForPVPPlayer(int32_t orderIndex);
  void Set2ndStatsForPVPPlayer();
  void SetStatsForPVPOpponent(const TeamCharData& gear, int32_t orderIndex, float teamHp, float teamAtk);
  void Set2ndStatsForPVPOpponent(const SharedList<GemData>& listGem);

  // --- Bonuses: a share of the value now, or of one that was noted before several are given
  void AddMaxHp(float addRate);
  void AddAttackPower(float addRate) { attackPower += attackPower * addRate; }
  void AddDefenceRate(float addRate) { defenceRate += defenceRate * addRate; }
  void AddCriticalRate(float addRate) { criticalRate += criticalRate * addRate; }
  void AddMaxHp(float original, float addRate);
  void AddAttackPower(float original, float addRate) { attackPower += original * addRate; }
  void AddDefenceRate(float original, float addRate) { defenceRate += original * addRate; }
  void AddCriticalRate(float original, float addRate) { criticalRate += original * addRate; }

 protected:
  void SetPowers();     // attack, defence and critical hits, with the weapon in hand
  void ResetOptions();  // what gems, skills and battle options changed
  void AddGemOptions(const SharedList<GemData>& gems);
  SharedList<GemData> GemsInHand() const;

  bool atkBuffed = false;  // the account's buffs of the arena are given once
  bool defBuffed = false;

 private:
  void StartAnew();  // speed, skill points, shield
  void SetPowers(const TeamCharData& gear, float teamAtk);
  bool Raise(int32_t subject, float share);  // false for what only counts in a fight
};
