/*
 * Gives commands and conditions fixed numbers, together with the names by which text refers to
 * them. The order of the commands carries meaning: a command belongs to a class when its number
 * lies strictly between that class's start and end markers, so moving a number can change what a
 * command counts as. The markers have a spelling of their own, because C++ reserves identifiers
 * with two underscores in a row. Those of the move class are spelled with three leading
 * underscores and the other markers with two, and text that names one must match exactly.
 */
#pragma once
// What a unit can be told to do. Tables, templates and behaviour trees hold the names, so a spelling is for
// ever. Each action answers to one command; some commands are classes by their numbers, between the two
// markers that begin and end one, and no action answers to a marker.

#include "engine/text/enum_names.h"

// Attack05 is 24, between StartAttack_ (19) and EndAttack_ (29), so it is in the attack class;
// JumpAttack (30) comes after the end marker and before StartSkill_ (32), so it is in none. Go by
// the number and not the name: StandUp (15) lies in the hit class, Dash (81) in no class. The
// ranges don't overlap, so a command has one class at most. They have no gaps either: 20 to 28 are
// all taken, and a tenth attack would need the end marker and what follows to move. A command
// without a class can take a number from 141 to 9997.
ENUM(eActionCommand, int32_t, None = 0, Idle = 1, Appear = 2, StartMove_ = 3, MoveByDirection = 4,
     MoveToTarget = 5, HangingAround = 6, Jump = 7, Defence = 8, EndMove_ = 9, StartHit_ = 10, Hit = 11,
     Floating = 12, KnockBack = 13, Stun = 14, StandUp = 15, Down = 16, Die = 17, EndHit_ = 18,
     StartAttack_ = 19, Attack01 = 20, Attack02 = 21, Attack03 = 22, Attack04 = 23, Attack05 = 24,
     Attack06 = 25, Attack07 = 26, Attack08 = 27, Attack09 = 28, EndAttack_ = 29, JumpAttack = 30,
     AirShotAttack = 31, StartSkill_ = 32, ChargingAttack = 33, ChargingAttack2 = 34, RushAttack = 35,
     AttackDuringAttack = 36, AirDownAttack = 37, HoldingDefBtnAttack = 38, ExtreamEvade = 39,
     CounterAttack = 40, Teleport = 41, TeleportAttack = 42, UpperJump = 43, GroundSkillCombo = 44,
     EmergencyAttack = 45, TimingHoldAttack = 46, EndSkill_ = 47, StartUSkill_ = 48, USkill01 = 49,
     EndUSkill_ = 50, StartQTE_ = 51, QTEFromEvade = 52, QTEFromUpperAttack = 53, QTEFromDownAttack = 54,
     QTEFromStrongAttack = 55, EndQTE_ = 56, StartCloneAttack_ = 57, CloneHomingAttack = 58, CloneAttack = 59,
     EndCloneAttack_ = 60, ActionForPlayerSkill = 61, LobbyMoveByDirection = 62,
     LobbyDroneMoveByDirection = 63, ChangeToMordwen = 64, Disappear = 65, AcrossArea = 66, Wait = 67,
     BackDash = 68, Threat = 69, AttackPattern = 70, StartBossSkill_ = 71, TBossLegFollowTarget = 72,
     GraxulBreath = 73, GraxulDownhill = 74, WheelAttack = 75, Summon = 76, ThrowChain = 77,
     HideAndAttack = 78, EndBossSkill_ = 79, Immune = 80, Dash = 81, StartWpnSkill_ = 82, WpnBrandish = 83,
     WpnVelsaDemonSword = 84, WpnVelsaEgergencyWhirlWind = 85, WpnMirenneWhirlwind = 86,
     WpnMirennePhantomKnife = 87, WpnDorvaneFireBall = 88, WpnVireskaSword = 89, WpnBrivetBrandish = 90,
     WpnBlackDragonSword = 91, WpnSwimSuitSword = 92, WpnWhirlWind = 93, WpnCasting = 94,
     WpnExtreamEvade = 95, WpnHalloween = 96, WpnRushAttack = 97, WpnOndrel17 = 98,
     WpnVelsaCloneChainRushAttack = 99, WpnDorvaneStackParalysis = 100, WpnCorvey17 = 101,
     WpnMirenneSummon = 102, WpnLisvane17 = 103, WpnFreeze = 104, WpnKaelorSummon = 105, EndWpnSkill_ = 106,
     StartSupporterSkill_ = 107, SupporterPadreaTornado = 108, SupporterNolweBlackhole = 109,
     SupporterNolweBlackholeExplosion = 110, SupporterSorvikBatAttack = 111, SupporterImbrelStunTornado = 112,
     SupporterCorveyDrone = 113, SupporterQuenraBlackholeExplosion = 114, SupporterDorvaneChainAttack = 115,
     SupporterBrivetDraggedAttack = 116, SupporterPernelRocketAttack = 117,
     SupporterPernelRocketAttackOnEvade = 118, SupporterFenwyePjtAttack = 119, SupporterYseltIce = 120,
     SupporterCalvraIce = 121, SupporterOndrelSummon = 122, SupporterBellamorSummonDrone = 123,
     SupporterThrenlyAttack = 124, SupporterGromelSummon = 125, SupporterOndrelFloor = 126,
     SupporterWystanAttack = 127, EndSupporterSkill_ = 128, LobbyTouchAction01 = 129,
     LobbyTouchAction02 = 130, LobbyTouchAction03 = 131, BrokenWings = 132, StatSpeedUp = 133,
     BrokenArm = 134, ToGroggy = 135, UseBattleOption = 136, TeleportForward = 137, TeleportBack = 138,
     DroneFollowOwner = 139, DroneLaserAttack = 140, Nothing = 9998, RemoveAction = 9999)
ENUM_SPELLING(eActionCommand, {eActionCommand::StartMove_, "___StartMove"},
              {eActionCommand::EndMove_, "___EndMove"}, {eActionCommand::StartHit_, "__StartHit"},
              {eActionCommand::EndHit_, "__EndHit"}, {eActionCommand::StartAttack_, "__StartAttack"},
              {eActionCommand::EndAttack_, "__EndAttack"}, {eActionCommand::StartSkill_, "__StartSkill"},
              {eActionCommand::EndSkill_, "__EndSkill"}, {eActionCommand::StartUSkill_, "__StartUSkill"},
              {eActionCommand::EndUSkill_, "__EndUSkill"}, {eActionCommand::StartQTE_, "__StartQTE"},
              {eActionCommand::EndQTE_, "__EndQTE"},
              {eActionCommand::StartCloneAttack_, "__StartCloneAttack"},
              {eActionCommand::EndCloneAttack_, "__EndCloneAttack"},
              {eActionCommand::StartBossSkill_, "__StartBossSkill"},
              {eActionCommand::EndBossSkill_, "__EndBossSkill"},
              {eActionCommand::StartWpnSkill_, "__StartWpnSkill"},
              {eActionCommand::EndWpnSkill_, "__EndWpnSkill"},
              {eActionCommand::StartSupporterSkill_, "__StartSupporterSkill"},
              {eActionCommand::EndSupporterSkill_, "__EndSupporterSkill"})

// What must be so before an action starts, or what lets others replace it while it runs; see ActionSystem.
ENUM(eActionCondition, int32_t, None = 0, Grounded = 1, Jumping = 2, NoUsingSkill = 3, NoUsingQTE = 4,
     NoUsingUSkill = 5, All = 6, UseSkill = 7, UseQTE = 8, UseUSkill = 9)
