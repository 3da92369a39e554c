/*
 * Tells whether a condition of a battle option holds at this moment, changing nothing.
 * IsBOConditionCheck first picks out the few conditions that name a skill and asks the attacker
 * about them, then those about the stage, which it asks of the world. What is left goes to the
 * owner: first through the rows, where the place in the enumeration gives the number asked for,
 * then through single cases. Without an owner, only conditions that need no unit hold. Both this
 * and the rows rest on the order of eBOConditionType, so a new enumerator in the wrong place
 * changes answers.
 */
#include "battle/buffs/battle_option_conditions.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"

namespace {

using enum eBOConditionType;

// Both ends belong to the row. The test is on the order of the enumerators, so a row must stay
// together in eBOConditionType, with nothing foreign between its ends.
constexpr bool within(eBOConditionType condition, eBOConditionType first, eBOConditionType last) {
  return condition >= first && condition <= last;
}
// Its place in a row of conditions, from 1 on: most rows are in the order of the numbers that they ask for.
constexpr int32_t placeIn(eBOConditionType condition, eBOConditionType first) {
  // The first of a row gives 1 and the third gives 3. A condition before the row gives 0 or less,
  // so callers test with within() before they trust the number.
  return toNumber(condition) - toNumber(first) + 1;
}

// Looks without ending an action, as rules that ask for the current one would.
const ActionBase* currentAction(const Unit& unit) {
  // Null without an action system; the casts below then give null too, and the answer is false.
  return unit.actionSystem ? unit.actionSystem->peek() : nullptr;
}

// A hit action counts only while it plays: its State may still say Stun after that.
bool isStunned(const Unit& unit) {
  const auto* hit = dynamic_cast<const ActionHit*>(currentAction(unit));
  return hit && hit->isPlaying && hit->State == ActionHit::eState::Stun;
}
bool isDown(const Unit& unit) {
  const auto* hit = dynamic_cast<const ActionHit*>(currentAction(unit));
  return hit && hit->isPlaying && hit->IsDownState();
}

bool isEnemy(const Unit& unit) { return unit.charType == eCharacterType::Monster; }

// A part of a body has the life of the whole.
bool hasLifeOfAtMost(const Unit& unit, int32_t percent) {
  // The limit itself counts: with a maxHp of 2000 and 30 percent, a life of exactly 600 holds.
  const float life = unit.parent ? unit.parent->curHp : unit.curHp;
  return life <= unit.maxHp * static_cast<float>(percent) / 100;
}

bool isStage(eSTAGETYPE type) {
  const World* world = World::Instance();
  return world && world->StageType == type;
}

// These are answered by the attacker's skill, not by the owner's state. The enumerator's name also
// serves to find the skill's class, see FindSkillOfCondition.
bool namesCheckedSkill(eBOConditionType condition) {
  return condition == BrivetChargeHomingAttack || condition == FenwyeKikoshoAttack ||
         condition == OndrelSpearAttack || condition == DresnyEvadeCharge2Attack;
}

// Rows of conditions that ask for one number each; none for any other.
std::optional<bool> checkRow(eBOConditionType condition, const Unit& owner) {
  // Fits only enumerations whose members run from 1 in the same order as the row: MonTypeHuman has
  // place 1 and so asks for the monType with number 1.
  const auto is = [&](eBOConditionType first, auto number) {
    return placeIn(condition, first) == toNumber(number);
  };
  // Null for a unit that isn't a player. The rows about players then answer false, not nullopt, so
  // the search ends there.
  const auto* player = dynamic_cast<const Player*>(&owner);
  if (within(condition, MonTypeHuman, MonTypeDevil)) return is(MonTypeHuman, owner.monType);
  if (within(condition, MonGradeNormal, MonGradeBoss)) return is(MonGradeNormal, owner.grade);
  if (within(condition, CharTypeVelsa, CharTypeEbrisa))
    return player && owner.tableId == placeIn(condition, CharTypeVelsa);
  // The attributes of this row start at 2, hence the extra 1: AbnormalFire has place 1 and asks
  // for attribute 2, the next one for 3.
  if (within(condition, AbnormalFire, AbnormalFreeze))
    return owner.IsCurrentAbnormalAttr(static_cast<EAttackAttr>(placeIn(condition, AbnormalFire) + 1));
  // Place times ten is the percentage: CheckHpLessEqual10 has place 1 and gives 10, the ninth
  // gives 90.
  if (within(condition, CheckHpLessEqual10, CheckHpLessEqual90))
    return hasLifeOfAtMost(owner, placeIn(condition, CheckHpLessEqual10) * 10);
  if (within(condition, SupportType, AggressiveType)) return player && is(SupportType, player->CharAttrType);
  // Not the same as false: it tells checkUnit to go on with its single cases.
  return std::nullopt;
}

bool checkUnit(eBOConditionType condition, const Unit& owner, bool isProjectile) {
  if (const auto result = checkRow(condition, owner)) return *result;
  // Null when no attack event is set; then neither MeleeAttack nor RangeAttack holds.
  const sAniEvent* attack = owner.onAtkAniEvt.get();
  const int32_t grade = toNumber(owner.grade);
  switch (condition) {
    case Groggy: return isStunned(owner);
    case Down: return isDown(owner);
    case HoldPosition: return owner.holdPositionRef > 0;
    case HasBuff: return owner.HasBuff();
    case HasDebuff: return owner.HasDebuff();
    // Being stunned is a state of the hit action, so HasDebuff() alone needn't tell of it.
    case HasDebuffGroggy: return owner.HasDebuff() || isStunned(owner);
    case HasDotAddiction: return owner.HasBuffIcon(eBuffIconType::Debuff_Addiction);
    case HasDotBleeding: return owner.HasBuffIcon(eBuffIconType::Debuff_Bleeding);
    case HasDotFlame: return owner.HasBuffIcon(eBuffIconType::Debuff_Flame);
    case UnitTypePlayer: return dynamic_cast<const Player*>(&owner) != nullptr;
    case UnitTypeEnemy: return isEnemy(owner);
    case NormalAttacking: return owner.actionSystem && owner.actionSystem->IsCurrentNormalAttackAction();
    // A projectile isn't melee, whatever its event says. If that event isn't marked as ranged
    // either, the attack is neither of the two.
    case MeleeAttack: return !isProjectile && attack && !attack->isRangeAttack;
    case RangeAttack: return attack && attack->isRangeAttack;
    case SpeedDown: return owner.aniEvent && owner.aniEvent->aniSpeed() < 1;
    case PlayerSummons: return owner.charType == eCharacterType::Summons;
    // Grades 1 and 2 here, 3 and above in the next case; an enemy with grade 0 fits neither.
    case EnemyGradeLessEqual2: return isEnemy(owner) && (grade == 1 || grade == 2);
    case EnemyGradeEqual3: return isEnemy(owner) && grade >= 3;
    // Conditions that are looked after elsewhere must not stop the option here, so whatever has no
    // case holds.
    default: return true;
  }
}

// Those that hold whoever is asked; here nobody is.
bool asksForNobody(eBOConditionType condition) {
  // Whatever lies outside None to EnemyGradeEqual3 holds as well. A condition inside that range
  // and not listed needs a unit, so it fails when there is none.
  return condition == None || condition == CancelOnHit || condition == OnEmergencyEvade ||
         condition == ComboCountAsValue || within(condition, SelfTypeHuman, SelfTypeDevil) ||
         within(condition, Character, YseltEvadeCharge2Attack) ||
         within(condition, StayOnProjectile, StayOnBoxCollider) || !within(condition, None, EnemyGradeEqual3);
}

}  // namespace

// The class is found by its name, put together from the enumerator: FenwyeKikoshoAttack looks for
// ActionFenwyeKikoshoAttack. Renaming just one of them makes this return null, and the condition
// then fails without a word.
ActionSelectSkillBase* GameSupport::FindSkillOfCondition(const Unit* unit, eBOConditionType conditionType) {
  const ClassInfo* info = ClassInfo::find(fillIn("Action{0}", enumName(conditionType)));
  if (!info || !unit || !unit->actionSystem) return nullptr;
  // Derived classes count too, and the first match in the list is taken.
  for (auto* skill : unit->actionSystem->GetActionList<ActionSelectSkillBase>())
    if (skill->classInfo().isA(*info)) return skill;
  return nullptr;
}

bool GameSupport::IsBOConditionCheck(eBOConditionType conditionType, const Unit* owner, const Unit* attacker,
                                     int32_t actionTableId, bool isProjectile) {
  // Must come before the switch: there the condition would be asked of the owner, and the
  // attacker's skill would not be looked at.
  if (namesCheckedSkill(conditionType)) {
    const ActionSelectSkillBase* skill = FindSkillOfCondition(attacker, conditionType);
    return skill && skill->TableId == actionTableId;
  }
  switch (conditionType) {
    case StageMain: return isStage(eSTAGETYPE::STAGE_MAIN_STORY);
    case StageDaily: return isStage(eSTAGETYPE::STAGE_DAILY);
    case StageEvent: return isStage(eSTAGETYPE::STAGE_EVENT);
    case StageTower: return isStage(eSTAGETYPE::STAGE_TOWER);
    default: return owner ? checkUnit(conditionType, *owner, isProjectile) : asksForNobody(conditionType);
  }
}
