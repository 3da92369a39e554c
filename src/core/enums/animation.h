#pragma once
// Animations by name. Event files, tables and templates store the names, so a number may change, a spelling
// never. Similar names are different animations: Attack05 and Attack05_1, EvadeDouble2 and EvadeDouble_2.

#include "engine/text/enum_names.h"

// A unit's body. Searches over all animations run from 1 to Max - 1.
ENUM(eAnimation, int32_t, None = 0, Idle01 = 1, Idle02 = 2, Idle03 = 3, AttackIdle01 = 5, Run = 6, Jump01 = 7,
     Jump02 = 8, Jump03 = 9, Dash = 10, Hit = 11, FloatingHit = 12, KnockBack = 13, Die = 14, Stun = 15,
     Appear = 16, FloatingStart = 17, Floating = 18, FloatingEnd = 19, Win = 20, Attack01 = 22, Attack02 = 23,
     Attack03 = 24, Attack04 = 25, Attack05 = 26, Attack06 = 27, AirAttack01 = 28, AirAttack02 = 29,
     AirAttack03 = 30, AirAttack04 = 31, PrepareGestureSkill03 = 34, GestureSkill03 = 35,
     GestureSkill03_1 = 36, GestureSkill03_2 = 37, GestureSkill03_02 = 38, Skill01 = 41, Skill02 = 42,
     Whirlwind = 43, DemonSwordSkill = 44, MirennePhantomKnife = 45, Walk = 46, PrepareSlowFallingAttack = 47,
     SlowFallingAttack = 48, FinishSlowFallingAttack = 49, DorvaneFireBall = 50, PrepareGroundSkillCombo = 51,
     GroundSkillCombo01 = 52, GroundSkillCombo02 = 53, GroundSkillCombo03 = 54, GroundSkillCombo04 = 55,
     FinishGroundSkillCombo = 56, AirDash = 57, JumpAttack = 58, JumpAttack2 = 59, BearRushAttack = 60,
     BearRushAttack2 = 61, CloneAttack01 = 62, Counter = 63, CounterAttack = 64, CounterAttack2 = 65,
     AttackHold = 66, AttackHold_1 = 67, AttackHold_2 = 68, Down = 70, DownHit = 71, DownIdle = 72,
     StandUp = 73, DownAttack = 74, DownAttack2 = 75, DownAttack3 = 76, FloatingFall = 77, Teleport = 78,
     TeleportAttack = 79, Attack02_Loop = 80, Attack03_Loop = 81, DownDie = 82, ChargingAttack = 83,
     ChargingAttack2 = 84, RushAttack = 85, RushAttack2 = 86, RushAttack3 = 87, CloneRushAttack = 88,
     BackDash = 89, RunFast = 90, Attack07 = 91, Attack08 = 92, Attack09 = 93, Threat = 94,
     UpperAttack01 = 95, RushAttackRepeat = 96, RushAttackRepeatFinish = 97, TurnLeft = 98, TurnRight = 99,
     RunBack = 100, RushAttackRepeat2 = 101, ImmuneFloat = 102, ImmuneDown = 103, ImmuneKnockBack = 104,
     Attack05_1 = 105, Attack04_1 = 106, DashOnHit = 107, Bounding = 108, ChargeBrandish = 109,
     ChargeBrandish2 = 110, LobbyTouchMotion01 = 111, LobbyTouchMotion02 = 112, LobbyTouchMotion03 = 113,
     Lobby_Costume = 114, Lobby_Weapon = 115, Lobby_Weapon_Idle = 116, Brandish = 117, FlyIdle = 118,
     FlyMove = 119, FlyLanding = 120, Race_LeftMove = 121, Race_RightMove = 122, Race_Jump = 123,
     Race_Idle = 124, Race_Failed = 125, Race_BoostStart = 126, Race_Boosting = 127, Race_BoostEnd = 128,
     Race_BoostLeftMove = 129, Race_BoostRightMove = 130, Race_BoostJumpEnd = 131, ComboAttack = 132,
     ComboAttackRepeat = 133, ComboAttackFinish = 134, USkillIdle = 135, USkillRun = 136,
     USkillAttack01 = 137, USkillAttack02 = 138, USkillAttack03 = 139, USkillAttack04 = 140, USkillEnd = 141,
     ChargeEnd = 142, ChargeEnd2 = 143, ChargeEnd3 = 144, ChargeEnd4 = 145, StartThrowChain = 146,
     EndThrowChain = 147, ChargingStart = 148, AttackCharge = 149, AttackCharge_1 = 150, AttackCharge_2 = 151,
     AttackCharge_3 = 152, AttackCharge_4 = 153, AttackCharge2 = 154, AttackCharge2_1 = 155,
     EvadeTiming = 156, EvadeTiming_1 = 157, EvadeTiming_2 = 158, EvadeTiming2 = 159,
     Communication_Start = 160, Communication_Idle = 161, Communication_End = 162, PrepareAirShot = 163,
     AirShot01 = 164, AirShot02 = 165, AirShot03 = 166, AirShot04 = 167, AirShot05 = 168, AirShot06 = 169,
     FinishAirShot = 170, EvadeCharge = 171, EvadeCharge_1 = 172, EvadeCharge2 = 173, EvadeCharge2_1 = 174,
     EvadeCounter = 175, EvadeCounter_1 = 176, EvadeDouble = 177, EvadeDouble_1 = 178, EvadeDouble_2 = 179,
     EvadeDouble2 = 180, EvadeDouble2_1 = 181, AcrossArea01 = 182, AcrossArea02 = 183,
     Lobby_Facility_EXP = 184, Lobby_Facility_Skill = 185, Lobby_Facility_Operations = 186,
     Lobby_Selete = 187, Lobby_Selete_Idle = 188, VireskaSword = 189, BlackDragonSword = 190,
     SwimSuitSword = 191, DashAttack = 192, DashAttack_1 = 193, DashAttack2 = 194, DashAttack2_1 = 195,
     DashAttack2_2 = 196, BrandishEnd = 197, ThrowShot = 228, ThrowIdle = 229, KickShot = 230, KickIdle = 231,
     CastingBuff = 232, WSkillHalloween = 234, ArenaWin = 250, Accept01 = 257, Accept02 = 258, Accept03 = 259,
     Enter01 = 260, LobbyTouchMotion04 = 261, LobbyTouchMotion05 = 262, LobbyTouchMotion06 = 263,
     XmasSword = 267, Max = 273)

// A character's face in the lobby.
ENUM(eFaceAnimation, int32_t, None = 0, Idle01 = 1, Idle02 = 2, Idle03 = 3, Touch01 = 4, Touch02 = 5,
     Touch03 = 6, Costume = 8, Weapon = 9, Weapon_Idle = 10, Selete = 11, Selete_Idle = 12, Facility = 13,
     FaceIdle = 14, FaceSurprise = 16, FaceShy = 17, FaceSurprise02 = 23, MouthIdle = 26, MouthShy = 31,
     MouthSurprise = 33, MouthSurprise02 = 35, WinIdle = 41, Accept01 = 42, Accept02 = 43, Accept03 = 44,
     Touch04 = 46, Touch05 = 47, Touch06 = 48, Max = 49)
