#pragma once
// PlayerSkills: a character's skills, and the battle options of all that it has: its supporter's cards, the
// weapon in hand, itself, and each skill.
//
// A skill's row names the classes of its actions. Several of them form a chain, of which the player starts
// the first.

#include "battle/player/PlayerStats.h"

class ActionSelectSkillBase;

class PlayerSkills : public PlayerStats {
  CLASS(PlayerSkills, PlayerStats)
  using SkillRow = GameTable::CharacterSkillPassive::Param;
  using SkillRows = std::vector<const SkillRow*>;

  // --- Skills: those that are equipped, or for tests all that it has learned. Some of them ask for cards:
  // the account's, or those given.
  void SetAction(bool usePassiveSkillList);
  void SetAction(bool usePassiveSkillList, const SharedList<CardData>& listEquipCardData);
  bool AddSelectSkillAction(const SkillRow& param, const SkillRows& listAddParam);
  std::vector<Ref<ActionSelectSkillBase>> ListSelectSkill;  // the first of each chain

  // --- Battle options
  void AddBOCharBattleOptionSet(int32_t boSetId, int32_t level);  // nothing for an id of 0
  void DeleteUsedBattleOptionSet(int32_t boSetId);                // in a battle that is continued
  void ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipWeaponBO, Projectile* projectile) override;
  void AddBuffDebuffDuration(eBuffDebuffType buffType, int32_t count, float add);  // of so many, by chance

  // --- Hooks of the characters
  virtual void OnStartSkill(ActionSelectSkillBase* /*skill*/) {}
  virtual void OnStartUSkill() {}

 protected:
  void ExecuteSources(eBOTimingType timingType, bool skipRepeatOfSupporter);

 private:
  void AddActions(bool usePassiveSkillList, const std::function<bool(const SkillRow&)>& holds);
};
