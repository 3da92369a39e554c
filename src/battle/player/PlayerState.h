#pragma once
// PlayerState: what a playable character is, has and remembers in a battle, on top of what every unit does.
//
// The class is told in eight headers, one for each side of it. Everybody uses the last one alone:
//   PlayerState    its records, its flags and what it counts
//   PlayerStats    its numbers, made of its equipment
//   PlayerSkills   its skills, and the battle options of all that it has
//   PlayerWeapons  the two weapons that it changes between
//   PlayerTargets  whom it goes for, and the arrows that show the way
//   PlayerLife     life, skill points, combo; being hit, dying, pausing
//   PlayerInput    what buttons and events make it do
//   Player         how it is set up, comes into play and leaves it
//
// Its things are the account's, or come with it in a team record when it is a friend's or fights for the
// other side in the arena: their numbers mean nothing in the account.

#include "battle/unit/Unit.h"
#include "core/enums/items.h"
#include "state/records/teams.h"

class BattleOption;
class BOCharacter;
class BOSupporter;
class BOWeapon;
class Player;

class PlayerState : public Unit {
  CLASS(PlayerState, Unit)

  NESTED_ENUM(eCharAttrType, int32_t, None = 0, Support = 1, Protect = 2, Aggressive = 3)
  NESTED_ENUM(eComboResetCondition, int32_t, None = 0, ByTime = 1, ByHit = 2)

  // --- Who it is
  const GameTable::Character::Param* data = nullptr;
  Shared<CharData> charData;
  eCharAttrType CharAttrType = eCharAttrType::None;  // its role in a team
  bool IsFriendChar = false;                         // in the tower
  bool OpponentPlayer = false;                       // of the other side in the arena
  Shared<TeamCharData> FriendCharData;               // others; what a friend's character has with it
  int32_t CharIndexInTower = -1;                     // others
  int32_t PVPOrderIndex = 0;                         // in its team
  int32_t PVPWinCount = 0;                           // others

  // --- What it has
  struct WeaponSlot {
    int64_t uid = 0;  // 0 for none
    Shared<WeaponData> data;
    std::shared_ptr<BOWeapon> options;
  };
  std::array<WeaponSlot, 2> weapons;  // by eWeaponSlot
  int32_t curWeaponIndex = 0;         // the one in hand
  SharedList<CardData> ListEquipCard;
  std::shared_ptr<BOCharacter> boCharacter;
  std::shared_ptr<BOSupporter> boSupporter;  // none without cards
  // By slot: further ones of a weapon that is a unit itself, for cut-scenes.
  std::vector<std::vector<Ref<Unit>>> ListUnitWeaponClone;

  // --- Shares that options change
  float DecreaseSkillCoolTimeValue = 0;  // of every skill's cool time
  float SupporterCoolTimeDecRate = 0;
  float SPRegenIncRate = 0;

  // --- What goes on
  bool UsingUltimateSkill = false;  // others, as the next three
  bool ExtreamEvading = false;
  bool ContinuingDash = false;    // a dash goes on into the next
  bool LockChangeFace = false;    // a story holds its face
  bool CancelComboAttack = true;  // a combo that ends begins at its first blow again
  bool IsMissionStart = false;    // before it, it doesn't move
  bool IsAutoMove = false;
  float CurSupporterCoolTime = 0;  // seconds that are left, in the arena
  eComboResetCondition comboResetCondition = eComboResetCondition::ByTime;

  // --- Counted in this battle
  int32_t maxCombo = 0;
  int32_t hitCount = 0;
  int32_t goldCount = 0;

  // --- Set in its template
  Vec3 CommunicationCameraPos{0.53f, 1.45f, 1.58f};  // from where a talk shows it
  Vec3 CommunicationCameraRot{5, 30, 0};
  int32_t UnitWeaponCloneCount = 0;  // for each slot
  float PVPRenderTexCamSize = 0.9f;  // half the height of its portrait in the arena
  std::string ChangeWeaponName;      // by which cut-scenes find its weapon
  FIELDS(CommunicationCameraPos, CommunicationCameraRot, UnitWeaponCloneCount, PVPRenderTexCamSize,
         ChangeWeaponName)

  bool IsOwn() const { return !IsFriendChar && !OpponentPlayer; }  // its things are the account's

 protected:
  Player* self();
  const Player* self() const;

  float originalMaxHp = 0;  // as its equipment makes it, before buffs
  int32_t addAttackCount = 0;
};
