#pragma once
// The sources of battle options. Each takes the sets of what it is made of, at the level of that.

#include "assets/tables/characters_sheets.h"
#include "battle/buffs/options/BattleOption.h"
#include "state/Persist.h"

class CardData;
class CharData;
class WeaponData;

class BOCharacter : public BattleOption {
 public:
  BOCharacter(const std::vector<int32_t>& battleOptionSetIds, Unit* owner);
};

// Of a skill; without entries when one of its sets has no row.
class BOCharSkill : public BattleOption {
 public:
  BOCharSkill(const sheets::CharacterSkillPassive::Param& skill, Unit* owner);
  void AddBattleOption(int32_t battleOptionSetId, int32_t charSkillTableId);  // once
  void AddBattleOptionData(const Entry& data);                                // once
};

// Of an enemy, or of one of its actions.
class BOEnemy : public BattleOption {
 public:
  BOEnemy(int32_t battleOptionSetId, Unit* owner);
};

// Of a thing that was picked up, or of a cheer in the arena. Whoever gets it becomes its owner and sender.
class BOItem : public BattleOption {
 public:
  BOItem(int32_t battleOptionSetId, Unit* owner);
  void ChangeSender(Unit* sender);
  void AddBattleOptionValue1(float add);  // a share of the present value, so it compounds
  float GetValueFromTable(int32_t listIndex) const;
};

// Of a character's cards. The first one is the main card, whose skill it has.
class BOSupporter : public BattleOption {
 public:
  BOSupporter(const CharData& charData, Unit* owner);  // the account's; an empty first slot is no main card
  BOSupporter(const SharedList<CardData>& cards, Unit* owner);
  bool HasActiveSkill() const override;
  Shared<CardData> data;

 private:
  void AddCard(const Shared<CardData>& card, bool isMain);
};

// Of a weapon; without entries when one of its sets has no row.
class BOWeapon : public BattleOption {
 public:
  BOWeapon(int64_t uId, Unit* owner);  // the account's
  BOWeapon(const Shared<WeaponData>& weapon, Unit* owner);
  bool HasActiveSkill() const override;
  Shared<WeaponData> data;
};
