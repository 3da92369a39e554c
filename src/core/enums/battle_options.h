#pragma once
// The words of battle options, as the tables write them. A misspelt one counts as None, so the packer checks
// them; the misspellings that stand here are for ever.

#include "engine/text/enum_names.h"

// Where an effect or a hit comes from.
ENUM(eToExecuteType, int32_t, Unit = 0, Supporter = 1, Weapon = 2, Item = 3, Temporary = 4)

// When a battle option fires. GameStart, MaxSP and MissionStart last until they are ended.
ENUM(eBOTimingType, int32_t, None = 0, Use = 1, UseAction = 2, AddCall = 3, OnHit = 4, OnHitAction = 5,
     OnAttack = 6, OnNormalAttack = 7, OnSkillAttack = 8, OnSkillEnd = 9, OnCriAttack = 10,
     OnCriNormalAttack = 11, OnCriSkillAttack = 12, OnMaxSP = 13, OnEvade = 14, OnEmergencyEvade = 15,
     OnAllEvade = 16, GetItem = 17, OnDie = 18, StartSkill = 19, DuringSkill = 20, OnStartAddAction = 21,
     GameStart = 22, MaxSP = 23, ManualCall = 24, MissionStart = 25)

// What must be so. 27 to 45 are the playable characters; 47 to 61 name an action: "Action" and the name.
ENUM(eBOConditionType, int32_t, None = 0, Groggy = 1, Down = 2, HoldPosition = 3, CancelOnHit = 4,
     OnEmergencyEvade = 5, HasBuff = 6, HasDebuff = 7, HasDebuffGroggy = 8, HasDotAddiction = 9,
     HasDotBleeding = 10, HasDotFlame = 11, ComboCountAsValue = 12, MonTypeHuman = 13, MonTypeMachine = 14,
     MonTypeDevil = 15, MonGradeNormal = 16, MonGradeEpic = 17, MonGradeBoss = 18, SelfTypeHuman = 19,
     SelfTypeMachine = 20, SelfTypeDevil = 21, UnitTypePlayer = 22, UnitTypeEnemy = 23, NormalAttacking = 24,
     MeleeAttack = 25, RangeAttack = 26, CharTypeVelsa = 27, CharTypeMirenne = 28, CharTypeDorvane = 29,
     CharTypeBrivet = 30, CharTypeQuenra = 31, CharTypeFenwye = 32, CharTypeOndrel = 33, CharTypeCorvey = 34,
     CharTypeLisvane = 35, CharTypeHaldis = 36, CharTypePernel = 37, CharTypeYselt = 38, CharTypeZarova = 39,
     CharTypeTavik = 40, CharTypeGromel = 41, CharTypeUlvina = 42, CharTypeKaelor = 43, CharTypeDresny = 44,
     CharTypeEbrisa = 45, Character = 46, MirenneChargeAttack = 47, QuenraChargeAttack = 48,
     BrivetRushAttack = 49, ZarovaComboAttack = 50, VelsaChargeAttack = 51, MirenneJumpThrowAttack = 52,
     BrivetChargeHomingAttack = 53, QuenraChainRushAttack = 54, FenwyeKikoshoAttack = 55,
     LisvaneTimingHoldAttack = 56, HaldisChargeAttack = 57, OndrelSpearAttack = 58,
     DresnyEvadeCharge2Attack = 59, PernelTeleportAttack = 60, YseltEvadeCharge2Attack = 61,
     AbnormalFire = 62, AbnormalIce = 63, AbnormalElectric = 64, AbnormalPoison = 65, AbnormalBleeding = 66,
     AbnormalFreeze = 67, SpeedDown = 68, StayOnProjectile = 69, StayOnBoxCollider = 70,
     CheckHpLessEqual10 = 71, CheckHpLessEqual20 = 72, CheckHpLessEqual30 = 73, CheckHpLessEqual40 = 74,
     CheckHpLessEqual50 = 75, CheckHpLessEqual60 = 76, CheckHpLessEqual70 = 77, CheckHpLessEqual80 = 78,
     CheckHpLessEqual90 = 79, PlayerSummons = 80, SupportType = 81, ProtectType = 82, AggressiveType = 83,
     StageMain = 84, StageDaily = 85, StageEvent = 86, StageTower = 87, EnemyGradeLessEqual2 = 88,
     EnemyGradeEqual3 = 89)

// Which attacks a change of stats counts for.
ENUM(eBOAtkConditionType, int32_t, None = 0, MeleeAttack = 1, RangeAttack = 2, NormalAttack = 3,
     SkillAttack = 4, SkillAction = 5, UltimateSkill = 6, WeaponSkill = 7, EbrisaDefaultAttack = 8)

// Who gets it.
ENUM(eBOTargetType, int32_t, None = 0, ActiveEnemies = 1, ActiveEnemiesInRange = 2, HitTargetList = 3,
     HitTargetDie = 4, OnHitTargetDie = 5, OnHitActionEnemies = 6, Player = 7, MainTarget = 8, Self = 9,
     SelfAction = 10, Caster = 11, PlayerSummons = 12, All = 13)

// When the follow-up of an option is sent.
ENUM(eBOAddCallTiming, int32_t, None = 0, OnStart = 1, OnSend = 2, OnEnd = 3)

// What an option does.
ENUM(eBOFuncType, int32_t, None = 0, SprintTimeCut = 1, OnlyLastAttack = 2, LastAttackKnockBack = 3,
     CriRateUp = 4, CriRateDown = 5, CriRateUpWithEnemyCountRatio = 6, CriRateDownWithEnemyCountRatio = 7,
     CriDmgUp = 8, CriDmgDown = 9, CriResistUp = 10, CriResistDown = 11, CriDefUp = 12, CriDefDown = 13,
     ClearDebuff = 14, RemoveDebuff = 15, RemoveDebuffAndIncapable = 16, ClearBuff = 17, RemoveBuff = 18,
     IgnoreCriRate = 19, DotDmg = 20, BloodSucking = 21, DotHeal = 22, Heal = 23, DotHealAbs = 24,
     HealAbs = 25, DotHealCostHP = 26, HealCostHP = 27, DotHealCostHPCondiHP = 28, AddSP = 29,
     AddSPPercentage = 30, DecreaseSP = 31, DecreaseSPPercentage = 32, SpeedUp = 33, SpeedDown = 34,
     SpeedDownToTarget = 35, AtkPowerRateUpToShield = 36, AtkPowerRateDownToShield = 37,
     UltimateSkillAtkPowerRateUp = 38, UltimateSkillAtkPowerRateDown = 39, DmgRateDown = 40,
     DmgRateUpWithEnemyCountRatio = 41, DmgRateDownWithEnemyCountRatio = 42, DmgRateDownWithAccumDamage = 43,
     DmgRateDownByBuffCount = 44, DmgRateUp = 45, AtkPowerRateUp = 46, AtkPowerRateUpOnce = 47,
     AtkPowerRateUpTimeInc = 48, AtkPowerRateUpByBuffCount = 49, AtkPowerRateDown = 50,
     AtkPowerRateDownWithEnemyCountRatio = 51, HealRateUp = 52, HealRateDown = 53, DotShieldDmg = 54,
     CommandAction = 55, CommandActionCustom1 = 56, FireProjectile = 57,
     FireProjectileRegardlessTargetCount = 58, FireProjectileRepeat = 59, Reflection = 60,
     ReflectionAround = 61, RandomKnockback = 62, Attack = 63, UpperAttack = 64, KnockBackAttack = 65,
     DownAttack = 66, StunAttack = 67, GroggyAttack = 68, AttackCritical = 69, HoldPosition = 70,
     SendHoldPositionToTarget = 71, SendDotDmgToTarget = 72, SendAttackToTarget = 73, AddDropItemRate = 74,
     AddDropItemCnt = 75, SuperArmor = 76, SuperArmorTimeInc = 77, ConditionalSuperArmor = 78,
     IncreaseSuperArmorDurationBySkill = 79, AddAttack = 80, ComboResetByHit = 81, SkipEnemyAttack = 82,
     DecreaseSupporterCoolTime = 83, DecreaseSupporterCoolTimeInRealTime = 84, DecreaseSkillCoolTime = 85,
     DecreaseActionSkillCoolTime = 86, DecreaseActionSkillCoolTimeInRealTime = 87,
     DecreaseOneActionSkillCoolTimeSec = 88, IncreaseSPRegenRate = 89, IncreaseSPAddRate = 90,
     DecreaseSPAddRate = 91, IncreaseSPAddRateTimeInc = 92, DecreaseSPAddRateTimeInc = 93,
     ImmuneAttackAttr = 94, ImmuneAtkPowerRateDown = 95, ImmuneDmgRateUp = 96, ImmuneSpeedDown = 97,
     DebuffTimeReduce = 98, DebuffTimePromote = 99, SetAddAction = 100, MovementInverse = 101, AddMaxHp = 102,
     Freeze = 103, UseCloneAttack2 = 104, Marking = 105, AttackUsingAccumDamage = 106,
     HoldSupprterSkillCoolTime = 107, AddBuffDebuffDuration = 108, IncreaseSummonsAttackPower = 109,
     Blackhole = 110, Hide = 111, SummonPlayerMinion = 112, ResetActionSkillCoolTimeByUseSP = 113,
     BreakShieldImmediate = 114)

ENUM(eBuffDebuffType, int32_t, None = 0, Buff = 1, Debuff = 2)
