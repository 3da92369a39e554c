#pragma once
// Constants of the account and the lobby, as the asset "System/GameConfig" sets them; what it leaves out
// keeps the value given here. Lists that are read by grade, awakening step, skill level or slot need an entry
// for every index that the tables can produce.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/enums/items.h"
#include "engine/math/math.h"
#include "engine/object/fields.h"

struct GameConfig {
  // A keyframed value: time and value of each key.
  struct Curve {
    std::vector<engine::Vec2> keys;
    FIELDS(keys)
  };

  // --- Developer switches
  // developer switch: the arena and arena-tower locks pass, the collection book may toggle awakened views and
  // favour scenes without owning them
  bool TestMode = true;
  int32_t TestLevel = 1;      // account level given by the offline server at registration
  int32_t TestCharLevel = 1;  // character level given by the offline server at registration
  // character table id that the lobby adds through the offline server when the lobby scene is started
  // directly (scene type None) with no character
  int32_t TestInitCharTID = 1;

  // --- Starting values of a new account
  int32_t InitGold = 10000;                              // starting gold
  int32_t InitCash = 50;                                 // starting premium currency
  int32_t InitSupporterPoint = 0;                        // starting supporter points
  int32_t InitRoomPoint = 0;                             // starting room points
  int32_t InitBattleCoin = 0;                            // starting battle coins
  int32_t InitFriendPoint = 0;                           // starting friend points
  int32_t InitCharPassviePoint = 0;                      // passive-skill points of a newly added character
  int32_t InitRoomID = 1;                                // room theme given at registration
  int32_t InitUserMarkID = 1;                            // first user mark (icon) id
  int32_t InitLoginBonusGroupID = 1;                     // first login-bonus group
  eMailType InitItemMailTypeID = eMailType::InitReward;  // of the starting items
  int32_t InitSpecialModeID = 20001;                     // first special-mode id
  // group id of the Random sheet rows whose items the offline server grants at registration
  int32_t InitTutorialItemGroupID = 11000;
  int32_t InitLobbyThemeID = 1;     // first lobby theme
  std::string InitAccountNickName;  // nickname of a new offline account
  std::vector<int32_t> InitGoldList;
  std::vector<int32_t> InitCashList;
  std::vector<int32_t> InitWeaponList;  // weapon table ids given at registration
  std::vector<int32_t> InitGemList;     // gem table ids given at registration
  std::vector<int32_t> InitCardList;    // card table ids given at registration
  // item table ids given at registration (also used by the options screen's developer button that adds items)
  std::vector<int32_t> InitItemList;
  std::vector<int32_t> InitItemCountList;  // counts of _InitItemList, same order
  std::vector<int32_t> InitCostumeList;    // costume ids given at registration
  std::vector<int32_t> InitFigureList;     // figure ids given at registration
  std::vector<int32_t> InitUserMarkList;   // user mark ids given at registration

  // --- Goods limits
  int32_t LimitMaxGold = 999999999;        // gold cap
  int32_t LimitMaxCash = 999999999;        // premium currency cap
  int32_t LimitMaxSP = 999999999;          // supporter point cap
  int32_t LimitMaxRP = 50000;              // room point cap
  int32_t LimitMaxAP = 9999;               // AP cap
  int32_t LimitMaxBP = 9999;               // BP cap
  int32_t LimitMaxBattleCoin = 999999999;  // battle coin cap
  int32_t LimitMaxFriendPoint = 9999;      // friend point cap shown by the friend screen
  int32_t LimitMaxItemStack = 50000;       // item stack cap
  int32_t LimitMaxSkillPT = 50000;         // skill point cap
  // desire point cap shown by the gacha screens, top bar, goods popup and banners
  int32_t LimitMaxDP = 100;
  int32_t LimitMaxWP = 9999;  // awaken point cap

  // --- Account level, stamina and inventory
  int32_t AccountMaxLevel = 100;    // highest account level
  int32_t AccountLevelUpGroup = 1;  // level-up table group of the account experience curve
  // seconds for one AP to recover (schedules the AP-full local notification)
  int32_t APUpdateTimeSec = 180;
  // seconds for one BP to recover (schedules the BP-full local notification)
  int32_t BPUpdateTimeSec = 3600;
  int32_t BPMaxCount = 5;              // BP maximum (also the BP of a new offline account)
  int32_t BaseItemSlotCount = 200;     // inventory slots of a new account
  int32_t MaxItemSlotCount = 500;      // inventory slot ceiling for expansion
  int32_t AddItemSlotCount = 5;        // slots added by one expansion
  int32_t AddItemSlotGold = 5000;      // gold price of one expansion
  int32_t AddItemSlotCash = 10;        // premium price of one expansion
  int32_t AddItemSlotCashCount = 500;  // slot count from which the expansion is priced in premium currency
  // most materials selectable in one level-up, and most items used at once in the item-use and choice screens
  int32_t MatCount = 10;
  float RPRatePerTicket = 10;  // room points gained per AP spent on a stage (offline server's stage end)

  // --- Mail, weekly reset and story-event gacha
  int32_t MaxMailCnt = 20;         // mails asked for per mail-list request, shown as the mail box's capacity
  int32_t DefaultDelMailDay = 30;  // days a mail stays in the mail box
  eMailType DefaultMailTypeID = eMailType::Message;
  eMailType WeeklyMailTypeID = eMailType::Weekly;
  int32_t WeeklyResetDay = 1;         // day of the week of the weekly reset (0 = Sunday)
  int32_t WeeklyResetTime = 0;        // hour of the weekly reset
  int32_t EvtResetGachaReqCnt = 10;   // event tokens spent per pull of the story-event reset gacha
  int32_t EvtResetGachaMaxNum = 10;   // most pulls in one multi-pull of that gacha
  std::vector<int32_t> MultipleList;  // ticket multipliers a stage can be run with, by multiple index
  std::vector<int32_t> MultipleRewardRateList;  // reward rate of each multiplier, same index

  // --- Users
  int32_t ReturnUserRule = 30;
  // amount shown as the account-linking reward (its goods type comes from the answer)
  int32_t AccountInterlockReward = 0;
  int32_t RepresentativeCount = 3;
  // days after the start of the new-user mission set during which the user counts as new
  int32_t NewUserTerm = 5;
  // days after the start of the comeback mission set during which the user counts as returning
  int32_t ReturnUserTerm = 5;

  // --- Characters
  int32_t AwakeSkillClearCash = 400;  // premium price of resetting awaken skills
  int32_t AwakeOpenGrade = 7;
  int32_t CharMaxGrade = 5;              // character grade from which a character counts as fully graded up
  int32_t CharStartAwakenGrade = 6;      // grade from which a character can awaken
  std::vector<float> CharGradeStatRate;  // multiplier of a character's HP, ATK, DEF and CRI by grade
  std::vector<int32_t> CharMaxLevel;     // character level cap by grade
  int32_t CharLevelUpGroup = 3;          // level-up table group of the character experience curve
  int32_t CharFavorMaxLevel = 5;         // highest favour level
  int32_t CharFavorLevelUpGroup = 4;     // level-up table group of the favour curve
  int32_t CharOpenTermsLevel = 70;       // character level at which the favour content opens
  // favour level at which the favour content also opens (either condition suffices)
  int32_t CharOpenTermsPreference = 5;
  // character level that opens each supporter-card slot, by slot
  std::vector<int32_t> CharCardSlotLimitLevel;
  std::vector<int32_t> CharSkillSlotLimitLevel;  // character level that opens each skill slot, by slot
  // character level that opens each weapon slot, by slot (entry 1: the sub weapon)
  std::vector<int32_t> CharWeaponSlotLimitLevel;
  // hours after the game goes to the background at which the character message local notification fires
  int32_t CharLoginMsgAddHour = 24;
  // text ids of those notifications (the title is the id minus 2000)
  std::vector<int32_t> CharLoginMsgStringIdx;
  int32_t CharOpenAddAP = 5;   // AP maximum added per character owned
  int32_t CharAwakeGetWP = 2;  // awaken points shown as gained per grade-up from _CharWPStartGrade on
  // grade from which grade-ups give awaken points and the awaken-skill button shows
  int32_t CharWPStartGrade = 7;
  int32_t CharLevelGetWP = 1;
  int32_t CharWPStartLevel = 76;
  int32_t MaxLobbyBgCharCount = 3;   // characters shown in the lobby background
  int32_t RandomDyeingMat = 10086;   // item id of the random-dye material
  int32_t RandomDyeingCost = 5;      // materials per random dye
  int32_t RandomDyeingRockCost = 2;  // extra materials per locked colour part (at most two parts counted)
  int32_t DayPresentCount = 5;       // gifts a character accepts per day
  // favour multiplier of a gift of preference VeryGood (the result is raised to the next whole number)
  float PreferenceStepRate1 = 2.5f;
  // favour multiplier of a gift of preference Good (raised the same way)
  float PreferenceStepRate2 = 1.5f;

  // --- Weapons, gems and cards
  std::vector<int32_t> WeaponGradeSlot;         // gem slots of a weapon by grade
  std::vector<int32_t> WeaponGradeSlotWakeInc;  // gem slots added per wake, by grade
  // gold of a weapon level-up: this × number of materials (or material items) × the weapon's level
  int32_t WeaponLevelupCostByLevel = 100;
  // a material weapon gives its base experience plus the whole part of this × its own gathered experience
  float WeaponExpMatWeigth = 0.5f;
  // level cap by grade; the cap is the grade's entry plus the wake times the grade's entry of
  // WeaponWakeIncLevel
  std::vector<int32_t> WeaponMaxLevel;
  std::vector<int32_t> WeaponWakeIncLevel;    // level cap added per wake, by grade
  std::vector<int32_t> WeaponWakeMax;         // most wakes by grade
  std::vector<float> WeaponWakeStatRate;      // ATK and CRI multiplier by wake
  int32_t WeaponMaxSkillLevel = 5;            // highest weapon skill level
  std::vector<float> WeaponSkillLvStatRate;   // ATK and CRI multiplier by skill level
  std::vector<float> WeaponSubSlotStatBySLV;  // share of a sub weapon's stat that counts, by skill level
  // gold per step of a weapon skill level-up, by weapon grade
  std::vector<int32_t> WeaponSkillLevelupCostByGrade;
  std::vector<int32_t> GemLevelupCostByGrade;  // gold per material of a gem level-up, by gem grade
  float GemExpMatWeigth = 0.5f;                // as WeaponExpMatWeigth, for material gems
  int32_t GemMaxLevel = 0;                     // highest gem level
  int32_t GemMaxWake = 0;                      // most gem wakes
  std::vector<float> GemWakeStatRate;          // gem stat multiplier by wake
  int32_t CardLevelupCostByLevel = 100;        // as WeaponLevelupCostByLevel, for cards
  float CardExpMatWeigth = 0.5f;               // as WeaponExpMatWeigth, for material cards
  // card level cap by grade (plus the wake times the grade's entry of CardWakeIncLevel)
  std::vector<int32_t> CardMaxLevel;
  std::vector<int32_t> CardWakeIncLevel;    // level cap added per wake, by grade
  std::vector<int32_t> CardWakeMax;         // most wakes by grade
  std::vector<float> CardWakeStatRate;      // HP and DEF multiplier by wake
  int32_t CardMaxSkillLevel = 5;            // highest card skill level
  std::vector<float> CardSkillLvStatRate;   // HP and DEF multiplier by skill level
  std::vector<float> CardSubSlotStatBySLV;  // share of a sub card's stat that counts, by skill level
  // gold per step of a card skill level-up, by card grade
  std::vector<int32_t> CardSkillLevelupCostByGrade;
  int32_t CardFavorMaxLevel = 5;  // highest card favour level
  std::vector<int32_t> CardFavorBonusDropRate;
  int32_t CardChangeGold = 500000;           // gold price of changing a card's type
  int32_t CardChangeCash = 200;              // premium price of changing a card's type
  int32_t CardFormationFavoritesCount = 10;  // most favourite card formations

  // --- Level-up bonus, facilities and rooms
  std::vector<int32_t> LevelUpBonusRate;
  std::vector<float> LevelUpBonusRatio;
  // percent of a facility job's time removed by the placed card, by card grade
  std::vector<int32_t> FacilityCardGradeBaseSubTimeRatio;
  // percent removed per level of the placed card, by card grade
  std::vector<float> FacilityCardGradeSubTimeRatio;
  int32_t FacCombineCntMax = 50;     // most items combined in one facility job
  int32_t ParticipantMaxCount = 10;  // most characters taking part in a facility operation
  int32_t MaxServerRoomSaveSlot = 1;

  // --- Stages, quests and special modes
  int32_t StageMissionClearCash = 1;  // premium currency for completing all missions of a stage
  // gold bonus rate per counted unit at the offline server's stage end: gold reward times (1 + min(rate ×
  // count, StageGoldDropAddMaxRate))
  float StageGoldDropAddRate = 0.001f;
  float StageGoldDropAddMaxRate = 0.15f;  // ceiling of that bonus rate
  float StageDailyCostTicketRate = 0.5f;  // ticket cost factor of a daily stage on its own day of the week
  int32_t FastQuestTicketID = 35001;      // item id of the fast-clear (subjugation) ticket
  int32_t FastQuestTicketCount = 5;
  int32_t FastQuestUnlockRank = 30;  // account level that unlocks fast clear
  // stage ids whose clear opens each secret-quest slot of the daily panel, by slot
  std::vector<int32_t> SecretQuestOpenKind;
  int32_t SecretQuestEntranceCount = 1;
  int32_t SecretResetTicketID = 10090;  // item id of the secret-quest reset ticket
  int32_t SecretResetTicketCount = 1;   // reset tickets spent per reset
  int32_t GetDPValue = 1;
  // minutes after a special-mode play before it can be played again (offline server)
  int32_t SpecialModeRefreshTime = 360;
  // premium reward shown by the mini-game result screens of the special mode
  int32_t SpecialModeRewardCash = 3;
  int32_t SpecialModeChangeItemCnt = 1;  // items spent to change the special mode
  int32_t SpecialModeResetItemCnt = 1;   // items spent to reset the special mode
  // days a time-attack record lasts (its date is the record's expiry minus these days)
  int32_t TimeAttackModeRecordDay = 15;

  // --- Arena
  int32_t ArenaEndDay = 0;    // day of the week on which the arena season ends (offline)
  int32_t ArenaEndTime = 22;  // hour at which it ends
  // hours after the end during which results are settled and play is closed
  int32_t ArenaEndResultHour = 2;
  int32_t ArenaInitScore = 6000;
  int32_t ArenaSubScore = 1000;
  eMailType ArenaMailTypeID = eMailType::ArenaReward;
  int32_t ArenaPromotionCnt = 3;  // games of a promotion series
  float ArenaMinRateScore = 0.25f;
  float ArenaMaxRateScore = 2;
  float ArenaScoreBuffRate = 0.15f;
  float ArenaUseItemCoinRate = 0.25f;
  float ArenaCoinBuffRate = 1;
  float ArenaCoinWinStreakRate = 0.035f;
  // gold price of an arena battle buff, lowered by the badge coin-cost-down options
  int32_t ArenaCoinBuffPrice = 5000;
  int32_t ArenaMaxRankCnt = 100;
  int32_t ArenaMatchMinCnt = 10;
  int32_t ArenaMatchWinStreakCnt = 5;
  int32_t ArenaUseBP = 1;  // BP spent per arena battle
  std::vector<float> ArenaWinRate;
  std::vector<int32_t> ArenaBaseCoin;
  std::vector<int32_t> ArenaBaseScore;
  std::vector<float> ArenaLoseScoreRate;

  // --- Badges
  int32_t BadgeMinOptVal = 1;       // lowest badge option value
  int32_t BadgeMaxOptVal = 10;      // highest badge option value
  int32_t BadgeLvCnt = 10;          // highest badge level and the level-up attempts a badge starts with
  int32_t BadgeLvInitCost = 10000;  // gold of a badge option reset
  int32_t BadgeLvInitMatCnt = 3;    // materials of a badge option reset
  int32_t BadgeSellPrice = 30;      // sale price of a badge
  // set bonus rate by the number of equipped badges that share the first badge's main option
  std::vector<float> BadgeSetAddRate;
  std::vector<int32_t> BadgeLvUpMatCntByLv;  // materials of a badge level-up by level
  std::vector<int32_t> BadgeLvUpRateByLv;    // success rate of a badge level-up by level
  std::vector<int32_t> BadgeLvUpCostByLv;    // gold of a badge level-up by level

  // --- Friends and weapon depot
  int32_t FriendAddMaxNumber = 50;    // most friends
  int32_t FriendAskMaxNumber = 10;    // most open friend requests sent
  int32_t FriendReadyMaxNumber = 20;  // most friend requests received
  int32_t FriendSendFPCoolHour = 23;  // hours between friend-point gifts to one friend
  int32_t FriendSendFPGetValue = 5;
  int32_t FriendReceiveFPGetValue = 3;
  int32_t FriendRecommendMaxNumber = 200;
  int32_t FriendRecommendRndNumber = 10;
  int32_t FriendRecommendTimeSec = 3;  // least seconds between two friend searches
  int32_t FriendCharUseItemCnt = 1;    // items spent to use a friend's character in the arena tower
  int32_t FriendCharUseFPGetValue = 2;
  int32_t WpnDepotItemReqGroup = 9000;   // item-requirement group read by the armory screen
  std::vector<float> WpnDepotBaseRatio;  // effect of a weapon placed in the armory, by weapon grade
  // effect added per level of that weapon, by weapon grade (total: sum of base + ratio × level)
  std::vector<float> WpnDepotLvRatio;

  // --- Web pages
  std::string WebNotice;                              // notices page (also opened after login)
  std::string WebHelp;                                // help page
  std::string WebQuestions;                           // questions page
  std::string WebTermsofservice;                      // terms of service page
  std::string WebCashpaymentmethod;                   // payment-method notice page
  std::string WebSpecifiedCommercialTransactionsAct;  // commercial-transactions notice page
  // address suffix by language index, appended to a page address for every service type but Japan
  std::vector<std::string> WebLanguageAddrList;

  // --- Network, store and unlock ranks
  // seconds a request (and a connection attempt) may wait for its answer before the time-out popup
  float NetTimeOutSend = 15;
  float NetTimeOutConnect = 15;  // (connection attempts use _NetTimeOutSend)
  float NetTitleOutSend = 7;
  // achievement group of the contribution achievements, kept out of the profile's achievement list
  int32_t AchieveContributionGroupID = 90001;
  int32_t TicketAPStoreID = 200;      // store id offered by the AP recovery popup
  int32_t TicketBPStoreID = 201;      // store id offered by the BP recovery popup
  int32_t PrivateRoomOpenRank = 5;    // account level at which the rank-up screen announces the private room
  int32_t TutorialGachaStoreID = 23;  // store id of the tutorial gacha
  int32_t SalePremiumGachaStoreID = 5;  // store id whose running sale marks the gacha red dot and banner
  int32_t SaleGoldGachaStoreID = 8;     // the same for the gold gacha
  int32_t FreeGachaStoreID = 7;         // the same for the free gacha (also the free-store red dot)
  int32_t ArenaOpenRank = 20;           // account level that opens the arena and the arena tower
  int32_t ReviewOpenRank = 10;          // account level from which the store-review prompt shows once
  // stage id that must be cleared to open each content, by content index (entries 3, 4 and 6 are used)
  std::vector<int32_t> StageTypeOpenIDList;

  // --- Screen timings, looks and limits
  // background image paths (bundle "story") of the loading popup
  std::vector<std::string> LoadingPopupBGList;
  float MessageEventDuration = 2;    // seconds the event message popup stays
  float MessageToastDuration = 2;    // seconds a toast stays
  float MessageNotifyDuration = 10;  // seconds the server-closing notice stays
  float NoticeLevelUpDuration = 4;
  float NoticeOpenDuration = 4;
  float NoticePopupDuration = 5;  // seconds the notice popup stays
  // stage id: until it is cleared (and outside the tutorial) the lobby shows its pointing hand toward the
  // stages
  int32_t ShowStageHand = 10;
  // file name of the lobby background screenshot in the application data folder
  std::string LobbyBGFileName = "LobbyScreenShot.png";
  float MissionStartNoticeDuration = 5;
  // seconds of the warning shown when a defended object out of view is hit
  float DefenceModeWarningNoticeDuration = 2;
  float ResultGaugeDuration = 2;  // seconds of the experience gauge animation of result screens
  // seconds between the appearance of two goods entries on the battle result
  float ResultGoodsDuration = 2;
  float ResultItemDuration = 2;  // seconds between the opening of two reward boxes on the battle result
  float TestDuration = 4;        // seconds after which the developer test popup closes itself
  // text colours by index (entries 0 to 2 are used by the daily-stage day labels and user icons)
  std::vector<engine::Color> TextColor;
  std::vector<engine::Color> GemGaugeColor;  // gauge colours by colour index
  // colour of each ticket multiplier, same index as _MultipleList
  std::vector<engine::Color> MultipleRewardRateColor;
  std::vector<engine::Color> CostumeGradeColor;    // costume grade colours
  std::vector<engine::Color> MonsterGradeColor;    // monster grade colours
  engine::Color GachaNameColor{0, 0, 0, 0};        // gacha detail list: name colour
  engine::Color GachaRateColor{0, 0, 0, 0};        // gacha detail list: rate colour
  engine::Color GachaPickupFontColor{0, 0, 0, 0};  // gacha detail list: pick-up text colour
  std::vector<Curve> AnimationCurve;
  int32_t NameMaxLength = 16;   // nickname length limit
  int32_t NameAddLength = 10;   // second length value given to the text-input popup with NameMaxLength
  int32_t WordMaxLength = 100;  // profile word length limit
  int32_t WordAddLength = 15;   // second length value given to the text-input popup with WordMaxLength
  // when true the device-orientation and notch handling stays active after every scene load; when false it
  // stays only in the title scene
  bool NotchTake = false;

  // --- Night push, screenshots, monthly fee and rotation gacha
  int32_t NightPushStartTime = 22;
  int32_t NightPushEndTime = 8;
  int32_t ScreenShotMaxSelectCount = 20;  // most album pictures selected at once
  int32_t ScreenShotCountPerPage = 5;     // album pictures per page
  int32_t ScreenShotPageCount = 10;       // album pages
  float ScreenShotWidthRatio = 0.5f;      // screenshot width as a share of the screen width
  float ScreenShotHeightRatio = 0.5f;     // screenshot height as a share of the screen height
  // scale of the frames of an album GIF (applied to screen width and height)
  float ScreenShotGIFRatio = 0.5f;
  int32_t MonthlyFeeTotalDay = 30;  // days of a monthly-fee period
  // minutes before the end of a monthly-fee period from which it can be renewed
  int32_t MonthlyFeeLimitMin = 7200;
  // seconds of remaining time at or below which a rotation gacha pull asks for confirmation
  int32_t RotationGachaCheckTime = 0;
  // item table id of the currency shown by the event store's goods display
  int32_t EventStoreGoodsTableID = 0;

  FIELDS((TestMode), (TestLevel), (TestCharLevel), (TestInitCharTID), (InitGold), (InitCash),
         (InitSupporterPoint), (InitRoomPoint), (InitBattleCoin), (InitFriendPoint), (InitCharPassviePoint),
         (InitRoomID), (InitUserMarkID), (InitLoginBonusGroupID), (InitItemMailTypeID), (InitSpecialModeID),
         (InitTutorialItemGroupID), (InitLobbyThemeID), (InitAccountNickName), (InitGoldList), (InitCashList),
         (InitWeaponList), (InitGemList), (InitCardList), (InitItemList), (InitItemCountList),
         (InitCostumeList), (InitFigureList), (InitUserMarkList), (LimitMaxGold), (LimitMaxCash),
         (LimitMaxSP), (LimitMaxRP), (LimitMaxAP), (LimitMaxBP), (LimitMaxBattleCoin), (LimitMaxFriendPoint),
         (LimitMaxItemStack), (LimitMaxSkillPT), (LimitMaxDP), (LimitMaxWP), (AccountMaxLevel),
         (AccountLevelUpGroup), (APUpdateTimeSec), (BPUpdateTimeSec), (BPMaxCount), (BaseItemSlotCount),
         (MaxItemSlotCount), (AddItemSlotCount), (AddItemSlotGold), (AddItemSlotCash), (AddItemSlotCashCount),
         (MatCount), (RPRatePerTicket), (MaxMailCnt), (DefaultDelMailDay), (DefaultMailTypeID),
         (WeeklyMailTypeID), (WeeklyResetDay), (WeeklyResetTime), (EvtResetGachaReqCnt),
         (EvtResetGachaMaxNum), (MultipleList), (MultipleRewardRateList), (ReturnUserRule),
         (AccountInterlockReward), (RepresentativeCount), (NewUserTerm), (ReturnUserTerm),
         (AwakeSkillClearCash), (AwakeOpenGrade), (CharMaxGrade), CharStartAwakenGrade, (CharGradeStatRate),
         (CharMaxLevel), (CharLevelUpGroup), (CharFavorMaxLevel), (CharFavorLevelUpGroup),
         (CharOpenTermsLevel), (CharOpenTermsPreference), (CharCardSlotLimitLevel), (CharSkillSlotLimitLevel),
         (CharWeaponSlotLimitLevel), (CharLoginMsgAddHour), (CharLoginMsgStringIdx), (CharOpenAddAP),
         (CharAwakeGetWP), (CharWPStartGrade), (CharLevelGetWP), (CharWPStartLevel), MaxLobbyBgCharCount,
         (RandomDyeingMat), (RandomDyeingCost), (RandomDyeingRockCost), (DayPresentCount),
         (PreferenceStepRate1), (PreferenceStepRate2), (WeaponGradeSlot), (WeaponGradeSlotWakeInc),
         (WeaponLevelupCostByLevel), (WeaponExpMatWeigth), (WeaponMaxLevel), (WeaponWakeIncLevel),
         (WeaponWakeMax), (WeaponWakeStatRate), (WeaponMaxSkillLevel), (WeaponSkillLvStatRate),
         (WeaponSubSlotStatBySLV), (WeaponSkillLevelupCostByGrade), (GemLevelupCostByGrade),
         (GemExpMatWeigth), (GemMaxLevel), (GemMaxWake), (GemWakeStatRate), (CardLevelupCostByLevel),
         (CardExpMatWeigth), (CardMaxLevel), (CardWakeIncLevel), (CardWakeMax), (CardWakeStatRate),
         (CardMaxSkillLevel), (CardSkillLvStatRate), (CardSubSlotStatBySLV), (CardSkillLevelupCostByGrade),
         (CardFavorMaxLevel), (CardFavorBonusDropRate), (CardChangeGold), (CardChangeCash),
         (CardFormationFavoritesCount), (LevelUpBonusRate), (LevelUpBonusRatio),
         (FacilityCardGradeBaseSubTimeRatio), (FacilityCardGradeSubTimeRatio), (FacCombineCntMax),
         (ParticipantMaxCount), (MaxServerRoomSaveSlot), (StageMissionClearCash), (StageGoldDropAddRate),
         (StageGoldDropAddMaxRate), (StageDailyCostTicketRate), (FastQuestTicketID), (FastQuestTicketCount),
         (FastQuestUnlockRank), (SecretQuestOpenKind), (SecretQuestEntranceCount), (SecretResetTicketID),
         (SecretResetTicketCount), (GetDPValue), (SpecialModeRefreshTime), (SpecialModeRewardCash),
         (SpecialModeChangeItemCnt), (SpecialModeResetItemCnt), (TimeAttackModeRecordDay), (ArenaEndDay),
         (ArenaEndTime), (ArenaEndResultHour), (ArenaInitScore), (ArenaSubScore), (ArenaMailTypeID),
         (ArenaPromotionCnt), (ArenaMinRateScore), (ArenaMaxRateScore), (ArenaScoreBuffRate),
         (ArenaUseItemCoinRate), (ArenaCoinBuffRate), (ArenaCoinWinStreakRate), (ArenaCoinBuffPrice),
         (ArenaMaxRankCnt), (ArenaMatchMinCnt), (ArenaMatchWinStreakCnt), (ArenaUseBP), (ArenaWinRate),
         (ArenaBaseCoin), (ArenaBaseScore), (ArenaLoseScoreRate), (BadgeMinOptVal), (BadgeMaxOptVal),
         (BadgeLvCnt), (BadgeLvInitCost), (BadgeLvInitMatCnt), (BadgeSellPrice), (BadgeSetAddRate),
         (BadgeLvUpMatCntByLv), (BadgeLvUpRateByLv), (BadgeLvUpCostByLv), (FriendAddMaxNumber),
         (FriendAskMaxNumber), (FriendReadyMaxNumber), (FriendSendFPCoolHour), (FriendSendFPGetValue),
         (FriendReceiveFPGetValue), (FriendRecommendMaxNumber), (FriendRecommendRndNumber),
         (FriendRecommendTimeSec), (FriendCharUseItemCnt), (FriendCharUseFPGetValue), (WpnDepotItemReqGroup),
         (WpnDepotBaseRatio), (WpnDepotLvRatio), (WebNotice), (WebHelp), (WebQuestions), (WebTermsofservice),
         (WebCashpaymentmethod), (WebSpecifiedCommercialTransactionsAct), (WebLanguageAddrList),
         (NetTimeOutSend), (NetTimeOutConnect), (NetTitleOutSend), (AchieveContributionGroupID),
         (TicketAPStoreID), (TicketBPStoreID), (PrivateRoomOpenRank), (TutorialGachaStoreID),
         (SalePremiumGachaStoreID), (SaleGoldGachaStoreID), (FreeGachaStoreID), (ArenaOpenRank),
         (ReviewOpenRank), (StageTypeOpenIDList), (LoadingPopupBGList), (MessageEventDuration),
         (MessageToastDuration), (MessageNotifyDuration), (NoticeLevelUpDuration), (NoticeOpenDuration),
         (NoticePopupDuration), (ShowStageHand), (LobbyBGFileName), MissionStartNoticeDuration,
         DefenceModeWarningNoticeDuration, (ResultGaugeDuration), (ResultGoodsDuration), (ResultItemDuration),
         (TestDuration), (TextColor), (GemGaugeColor), (MultipleRewardRateColor), (CostumeGradeColor),
         (MonsterGradeColor), (GachaNameColor), (GachaRateColor), (GachaPickupFontColor), (AnimationCurve),
         (NameMaxLength), (NameAddLength), (WordMaxLength), (WordAddLength), (NotchTake),
         (NightPushStartTime), (NightPushEndTime), ScreenShotMaxSelectCount, ScreenShotCountPerPage,
         ScreenShotPageCount, ScreenShotWidthRatio, ScreenShotHeightRatio, ScreenShotGIFRatio,
         (MonthlyFeeTotalDay), (MonthlyFeeLimitMin), (RotationGachaCheckTime), (EventStoreGoodsTableID))
};
