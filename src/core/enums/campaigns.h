#pragma once
// Time-limited campaigns, their banners, and missions. The server and the tables name them; case matters only
// where said.

#include "engine/text/enum_names.h"

ENUM(eGuerrillaCampaignType, int32_t, None = 0, GC_StageClear_ExpRateUP = 1, GC_StageClear_GoldRateUP = 2,
     GC_StageClear_ItemCntUP = 3, GC_StageClear_APRateDown = 4, GC_StageClear_FavorRateUP = 5,
     GC_Upgrade_ExpRateUP = 6, GC_Upgrade_PriceRateDown = 7, GC_Upgrade_SucNorRateDown = 8,
     GC_ItemSell_PriceRateUp = 9, GC_Arena_CoinRateUP = 10, GC_Rotation_OpenCashSale = 11,
     GC_Stage_Multiple = 12, GC_WeeklyMissionSet_Assign = 13)

ENUM(eGuerrillaMissionType, int32_t, NONE = 0, GM_LoginBonus = 1, GM_MailReward = 2, GM_Upgrade_Cnt = 3,
     GM_BuyStoreID_Cnt = 4, GM_BuyStoreGacha_Cnt = 5, GM_BuyStoreItem_Cnt = 6, GM_StageClear_Cnt = 7,
     GM_StageClearDiff_Cnt = 8, GM_CharStageClear_Cnt = 9, GM_FacilityOperation_Cnt = 10,
     GM_UseGoods_Amount = 11, GM_ArenaWin_Cnt = 12, GM_ArenaPlay_Cnt = 13, GM_StageClearID_Cnt = 14,
     MAX_ = 15)
ENUM_SPELLING(eGuerrillaMissionType, {eGuerrillaMissionType::MAX_, "_MAX_"})

// Where a banner of the server is shown, and what its picture is for.
ENUM(eBannerType, int32_t, ROLLING = 0, PACKAGE_BANNER = 1, PACKAGE_BG = 2, EVENT_MAINBG = 3,
     EVENT_BANNER_NOW = 4, EVENT_BANNER_PAST = 5, EVENT_STAGEBG = 6, EVENT_RULEBG = 7, GLLA_MISSION_LOGIN = 8,
     EVENT_LOGO = 9, LOGIN_PACKAGE_BG = 10, SPECIAL_BUY = 11, SOCIAL = 12, UNEXPECTED_PACKAGE = 13,
     UNEXPECTED_PACKAGE_BANNER = 14, LOGIN_EVENT_BG = 15)

// What a touch on a banner does.
ENUM(eBannerFuncType, int32_t, None = 0, PACKAGEPOPUP = 1, CHAR = 2, LIMIT = 3, GACHA = 4, STORE = 5,
     CASH = 6, GOLD = 7, EVENT_STORY_MAIN = 8, EVENT_CHANGE_MAIN = 9, PASS = 10)

// Weekly missions; texts are matched in any case.
ENUM(eMISSIONTYPE, int32_t, NONE_ = 0, WM_Con_WpnUpgrade = 1, WM_Con_SptUpgrade = 2, WM_Con_GemUpgrade = 3,
     WM_Con_MainStageClear = 4, WM_Con_DailyStageClear = 5, WM_Con_DailyLogin = 6, WM_Con_ItemSell = 7,
     WM_Con_StageGetItem = 8, WM_Con_GachaGetItem = 9, WM_Con_SendFriendPoint = 10,
     WM_Con_FacilityGetItem = 11, MAX_ = 12)
ENUM_SPELLING(eMISSIONTYPE, {eMISSIONTYPE::NONE_, "_NONE_"}, {eMISSIONTYPE::MAX_, "_MAX_"})

// Whom an event is for.
ENUM(eEventTarget, int32_t, NONE = 0, WELCOME = 1, COMEBACK = 2, PUBLIC = 3, MAX = 4)

// What an event set is: a lottery with boxes, missions, or an exchange.
ENUM(eEventRewardKind, int32_t, RESET_LOTTERY = 1, MISSION = 2, EXCHANGE = 3)
