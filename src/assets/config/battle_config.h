#pragma once
// Constants of the battle, as the asset "System/BattleConfig" sets them; what it leaves out keeps the value
// given here.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"
#include "engine/object/fields.h"

struct BattleConfig {
  float TestPlayerAtkPower = 0;
  // developer switch: item cells and the weapon and card effect checks treat every weapon and card as fully
  // awakened
  bool TestWeaponMaxWakeView = false;
  float HPRateMag = 1;  // maximum HP = this × total HP, plus the card-formation effect percent of that
  // attack power = whole part of this × total ATK, plus the armory effect percent of that
  float ATKRateMag = 0.3f;
  float DEFRateMag = 0.38f;  // defence rate = this × total DEF
  float CRIRateMag = 0.21f;  // critical rate = this × total CRI
  // combat power: total HP is divided by this (after multiplying by CombatPowerBaseMag)
  float CombatPowerHPMag = 2.02f;
  float CombatPowerATKMag = 1.28f;        // the same divisor for total ATK
  float CombatPowerDEFMag = 1.74f;        // the same divisor for total DEF
  float CombatPowerCRIMag = 1.56f;        // the same divisor for total CRI
  float CombatPowerBaseMag = 2.5f;        // multiplier of every combat-power term
  float CombatPowerCharSkillMag = 12.5f;  // combat power per level of the character's passive skills
  float CombatPowerSptSkillMag = 155;     // combat power per skill level of each equipped supporter card
  std::vector<float> CombatPowerSptSkillRateByGrade;  // rate of that term by card grade
  float CombatPowerWpnSkillMag = 365;                 // combat power per skill level of the equipped weapon
  std::vector<float> CombatPowerWpnSkillRateByGrade;  // rate of that term by weapon grade
  float CombatPowerGemOptMag = 2.5f;  // combat power per point of the option values of the weapon's gems
  float TeamPowerCharMag = 0.1f;      // arena team power: weight of the characters' power
  float TeamPowerBadgeMag = 0.001f;   // arena team power: weight of the badges
  // base damage multiplier of a critical hit, before critical-damage options
  float CriticalDmgRatio = 1.75f;
  float MinDmgRndRatio = 0.95f;  // low end of the random damage factor
  float MaxDmgRndRatio = 1.05f;  // high end of the random damage factor (uniform between the two)
  // seconds without a hit after which the combo count resets (also the length of the HUD combo gauge)
  float ComboClearTime = 3;
  int32_t MinDropItemNum = 1;
  // drop items of each kind prepared per spawn group in a stage's drop pool, and the most items dropped at
  // once
  int32_t MaxDropItemNum = 5;
  // animation frames before an enemy attack event's frame from which an evade of that attack counts
  float EvadeAtkFrameGap = 10;
  float EvadeProjectileDistance = 5;  // radius within which a dash looks for a projectile it evades
  // length of the evade slow motion as a share of the dash animation's length
  float EvadeSlowMotionAniRate = 0.3f;
  // time scale of the world during that slow motion (motion blur on for the same time)
  float EvadeSlowTimeScale = 0.3f;
  float CriticalPauseFrameRatio = 1.5f;  // hit-pause multiplier of a critical hit
  float SprintStartConditionTime = 1.5f;
  float SprintSpeedRatio = 1;
  // base seconds of the effects that characters' extreme-evade skills start (each skill adds its own extra
  // time)
  float BuffDuration = 4;
  float PlayerWalkSpeedRatio = 0.65f;  // speed factor of walking (moving without sprint)
  // least pull speed of the black-hole skills of characters and supporters (a pulled unit moves at the larger
  // of this and 1.2 times its own speed)
  float BlackholeMinSpeed = 6;
  float WeaponChangeTime = 20;          // cool time in seconds of the in-battle weapon change
  float CorveyDroneAttackRatio = 0.5f;  // share of Corvey's attack power given to that character's drone
  float CorveySpeedAtAttack = 0.5f;     // speed factor of Corvey moving while the drone's default attack runs
  // seconds after an enemy's shield breaks before it starts to recharge
  float SuperArmorRegenStartTime = 6;
  float SuperArmorRegenSpeedTime = 60;  // seconds a shield takes to recharge from empty
  float USMaxSP = 1000;                 // skill-point maximum of the ultimate skill
  float USUseSP = 1000;                 // skill points one ultimate skill costs
  float USInitSP = 0;                   // skill points at the start of a battle and after revival
  float USAddSPByCombo = 2;             // skill points gained per combo hit (before skill-point rate options)
  float USSPRegenSpeedTime = 180;  // seconds the passive skill-point charge takes to go from empty to full
  float CharSkillDmgRatio = 0.3f;  // extra damage share of a character skill that has a cool time
  float AttackRangeAllowGap = 1;   // multiplier of an enemy attack's range during the attack test
  float ShakePower = 2;            // camera shake strength of hits and projectile impacts
  float ShakePowerMin = 0.5f;
  float ShakePowerMax = 1.5f;
  float CameraTurnSpeed = 1;  // speed of the battle camera's turn toward a target
  float CameraTargetLookSpeed = 3;
  // when true the hit pause of attacker and struck unit alike is scaled by PauseFrameGapRatio; when false
  // only that of the struck unit
  bool SamePauseFrameOnHit = true;
  float PauseFrameGapRatio = 0.5f;  // hit-pause scale named above
  // seconds of invincibility after the player switches character in a stage
  float ChangePlayerInvincibleTime = 2;
  float ReleaseTargetingTime = 3;  // seconds after which the player's kept main target is released
  float DangerHpRatio = 0.3f;      // share of maximum HP below which the HUD shows the danger state
  std::vector<int32_t> PlaySupporterVoiceByComboCnt;  // combo counts at which the supporter's voice plays
  // seconds before a buff or debuff icon ends at which it starts to blink
  float BuffDebuffIconFlashTime = 3;
  float BuffDebuffIconFlashDuration = 0.3f;  // length of one blink in seconds
  float ArenaAtkBuffRate = 0.24f;            // attack raise of the arena attack buff
  float ArenaDefBuffRate = 0.24f;            // defence raise of the arena defence buff
  float ArenaHPRate = 10;                    // maximum-HP multiplier of characters in the arena
  float ArenaGemOptRate = 0.05f;             // weight of gem options in the arena
  // weight of character passive skills in the arena (also in arena combat power)
  float ArenaCharSkillOptRate = 0.1f;
  // passive-skill level of a generated arena opponent's character: whole part of this × character level, plus
  // 1
  float ArenaEnemyCharPassvieRate = 0.25f;
  float ArenaTime = 90;  // seconds of an arena battle
  // power change per step of an arena opponent's win or loss streak (the change is at least -0.99)
  float ArenaWinLoseBuffRate = 0.075f;
  std::vector<float> ArenaGameSpeed;  // game speeds offered by the arena speed tab, by tab index
  float CheerMaxGauge = 1000;         // cheer gauge maximum in the arena
  float CheerUseGauge = 1000;
  float CheerInitGauge = 0;  // cheer gauge at the start of an arena battle
  float CheerAddGauge = 4;   // cheer gained per cheer-up (raised by the screen's add rate)
  // seconds the cheer gauge takes to fill by itself (shortened by the screen's regeneration rate)
  float CheerRegenGauge = 120;
  // battle-option set ids of the cheer effects, one battle option per entry
  std::vector<int32_t> CheerEffBOList;
  // text ids describing each cheer effect, same index (formatted with the effect value times 100)
  std::vector<int32_t> CheerEffDescList;

  FIELDS((TestPlayerAtkPower), (TestWeaponMaxWakeView), (HPRateMag), (ATKRateMag), (DEFRateMag), (CRIRateMag),
         (CombatPowerHPMag), (CombatPowerATKMag), (CombatPowerDEFMag), (CombatPowerCRIMag),
         (CombatPowerBaseMag), (CombatPowerCharSkillMag), (CombatPowerSptSkillMag),
         (CombatPowerSptSkillRateByGrade), (CombatPowerWpnSkillMag), (CombatPowerWpnSkillRateByGrade),
         (CombatPowerGemOptMag), TeamPowerCharMag, TeamPowerBadgeMag, (CriticalDmgRatio), (MinDmgRndRatio),
         (MaxDmgRndRatio), (ComboClearTime), (MinDropItemNum), (MaxDropItemNum), (EvadeAtkFrameGap),
         (EvadeProjectileDistance), (EvadeSlowMotionAniRate), (EvadeSlowTimeScale), (CriticalPauseFrameRatio),
         (SprintStartConditionTime), (SprintSpeedRatio), (BuffDuration), (PlayerWalkSpeedRatio),
         (BlackholeMinSpeed), (WeaponChangeTime), CorveyDroneAttackRatio, CorveySpeedAtAttack,
         (SuperArmorRegenStartTime), (SuperArmorRegenSpeedTime), (USMaxSP), (USUseSP), (USInitSP),
         (USAddSPByCombo), (USSPRegenSpeedTime), (CharSkillDmgRatio), (AttackRangeAllowGap), (ShakePower),
         (ShakePowerMin), (ShakePowerMax), CameraTurnSpeed, CameraTargetLookSpeed, (SamePauseFrameOnHit),
         (PauseFrameGapRatio), ChangePlayerInvincibleTime, ReleaseTargetingTime, (DangerHpRatio),
         (PlaySupporterVoiceByComboCnt), (BuffDebuffIconFlashTime), (BuffDebuffIconFlashDuration),
         (ArenaAtkBuffRate), (ArenaDefBuffRate), (ArenaHPRate), (ArenaGemOptRate), (ArenaCharSkillOptRate),
         ArenaEnemyCharPassvieRate, (ArenaTime), ArenaWinLoseBuffRate, (ArenaGameSpeed), CheerMaxGauge,
         CheerUseGauge, CheerInitGauge, CheerAddGauge, CheerRegenGauge, CheerEffBOList, CheerEffDescList)
};
