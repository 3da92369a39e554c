#pragma once
// Kinds of things that an account owns, earns and pays with. The server sends these numbers.

#include "engine/text/enum_names.h"

// Currencies and points: the first ten are counted per account, COUNT of them. From GOODS on they only name
// what a price is shown in.
ENUM(eGOODSTYPE, int32_t, NONE = -1, GOLD = 0, CASH = 1, SUPPORTERPOINT = 2, ROOMPOINT = 3, AP = 4, BP = 5,
     BATTLECOIN = 6, FRIENDPOINT = 7, DESIREPOINT = 8, AWAKEPOINT = 9, COUNT = 10, GOODS = 100, KRW = 101,
     JPN = 102, USD = 103)

// What a reward, a mail or a store product gives.
ENUM(eREWARDTYPE, int32_t, GACHA = 0, GOODS = 1, CHAR = 2, WEAPON = 3, GEM = 4, CARD = 5, COSTUME = 6,
     ITEM = 7, ROOMTHEME = 8, ROOMFUNC = 9, ROOMACTION = 10, ROOMFIGURE = 11, USERMARK = 12, PACKAGE = 13,
     BADGE = 14, PASS = 15, MONTHLYFEE = 16, BUFF = 17, LOBBYTHEME = 18, LOBBYANIMATION = 19,
     DAILYPACKAGE = 20)

// Why a mail was sent, which chooses its text.
ENUM(eMailType, int32_t, Rank = 1, Login = 2, Weekly = 3, InitReward = 4, ArenaReward = 5, Pass_N = 6,
     Pass_S = 7, MonthlyFee = 8, MonthlyFee_P = 9, LoginEvent = 12, RankPass_N = 13, RankPass_S = 14,
     StoryPass_N = 15, StoryPass_S = 16, Message = 99, StringNumber = 100)

ENUM(eITEMTYPE, int32_t, MATERIAL = 0, USE = 1, EVENT = 2)

// Counted anew for each eITEMTYPE, so numbers repeat: never ask for a name without knowing the type.
ENUM(eITEMSUBTYPE, int32_t, MATERIAL_WEAPON_LEVELUP = 0, MATERIAL_CARD_LEVELUP = 1,
     MATERIAL_FACILITY_TIME = 10, MATERIAL_CARD_SLVUP = 11, MATERIAL_WEAPON_SLVUP = 12,
     MATERIAL_BADGE_LEVELUP = 17, MATERIAL_ARENA_ATKBUFF = 19, MATERIAL_ARENA_DEFBUFF = 20,
     MATERIAL_PREFERENCE_PRESENT = 32, USE_AP_CHARGE = 0, USE_BP_CHARGE = 1, USE_GACHA_TICKET = 2,
     USE_STORE_PACKAGE = 3, USE_SELECT_ITEM = 4, USE_RANDOM_ITEM = 5, USE_PROMOTION_ITEM = 6,
     USE_PACKAGE_ITEM = 7, USE_ADDITEMSLOT = 8, USE_PUCHASE_ROOM = 9, USE_EMPTY = 10,
     USE_CHARACTER_GRADE_UP = 11, USE_RESET_ALL_AWAKEN_Skill = 12)

// Where a card, weapon or badge is placed, and which book a collected thing stands in.
ENUM(eContentsPosKind, int32_t, NONE_ = 0, CHAR = 1, FACILITY = 2, COSTUME = 3, MONSTER = 4, CARD = 5,
     GEM = 6, ITEM = 7, WEAPON = 8, BADGE = 9, ARENA = 10, TIME_ATK = 11, DISPATCH = 12, ARENA_TOWER = 13,
     MAX_ = 14)
ENUM_SPELLING(eContentsPosKind, {eContentsPosKind::NONE_, "_NONE_"}, {eContentsPosKind::MAX_, "_MAX_"})

ENUM(eBookGroup, int32_t, None = 0, Weapon = 1, Supporter = 2, Monster = 3, Costume = 4)

// How well an attempt to level up or enchant something went.
ENUM(eGrowState, int32_t, SUCC_NOR = 0, SUCC_GRATE = 1, SUCC_OVER_GRATE = 2, FAIL = 3, MAX_ = 4)
