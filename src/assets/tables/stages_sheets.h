#pragma once
// Stages, events, missions, passes and login bonuses.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per stage of every kind.
struct Stage {
  struct Param {
    int32_t ID = 0;          // stage id
    std::string Icon;        // picture in the bundle "story", shown by the loading screen
    int32_t Name = 0;        // text id
    int32_t Desc = 0;        // text id
    int32_t StageType = 0;   // stage kind (eSTAGETYPE)
    int32_t TypeValue = 0;   // value by kind: the EventSet.EventID of an event stage
    int32_t Difficulty = 0;  // difficulty
    int32_t Chapter = 0;     // Chapter id (client sheet)
    int32_t Section = 0;     // section within the chapter
    int32_t LimitStage = 0;  // Stage id that must be cleared first; -1 for none
    int32_t NextStage = 0;   // Stage id that follows; -1 for none
    int32_t Ticket = 0;      // AP (eGOODSTYPE AP) that one run costs
    // 1 when several runs can be played at once, once the stage has no missions or all of them are cleared
    int32_t TicketMultiple = 0;
    std::string Scene;  // scene name that the scene switch loads for the stage
    // level template "BackGround/StageLevel/" + value + ".prefab" in the bundle "background"
    std::string LevelPB;
    // clear rule (World.eClearMode: None 0, BossDie 1, AllEnemyDead 2, MonsterCount 3)
    int32_t ClearCondition = 0;
    int32_t MissionDesc = 0;  // text id of the mission message shown at the start; 0 for none
    // the monster count of rule MonsterCount; with any other rule a value above 0 is a time limit
    int32_t ConditionValue = 0;
    int32_t RewardValue = 0;
    int32_t RewardGold = 0;        // gold reward
    int32_t RewardEXP = 0;         // account experience reward
    int32_t RewardCardFavor = 0;   // favour experience for each equipped card
    int32_t RewardCharEXP = 0;     // character experience reward
    int32_t RewardSkillPoint = 0;  // skill points reward
    int32_t N_DropID = 0;          // Random.GroupID of the normal drop boxes
    int32_t N_DropMinCnt = 0;      // fewest normal boxes (the count is drawn from min to max inclusive)
    int32_t N_DropMaxCnt = 0;      // most normal boxes; worlds never grant more
    int32_t Luck_DropID = 0;       // Random.GroupID of the lucky drop
    // card-type condition (card type 1 to 3; 0 for none); its sprite is the card type's
    int32_t Condi_Type = 0;
    int32_t Condi_Value = 0;    // value of the card-type condition
    int32_t Condi_DropID = 0;   // Random.GroupID of the drop granted when the card-type condition is met
    int32_t Mission_00 = 0;     // StageMission id of the first mission (client sheet); -1 or 0 for none
    int32_t Mission_01 = 0;     // second mission, same form
    int32_t Mission_02 = 0;     // third mission, same form
    std::string BGM;            // music name; empty for none
    std::string AmbienceSound;  // ambience sound name; empty for none
    int32_t LoadingTip = 0;     // LoadingTip.GroupID shown while loading
    int32_t Monster1 = 0;
    int32_t Monster2 = 0;
    int32_t Monster3 = 0;
    int32_t Monster4 = 0;
    int32_t Monster5 = 0;
    int32_t StageBOSet = 0;  // StageBOSet.Group of the stage's battle options (client sheet)
    // scenario group played before the stage starts (not when a stage is resumed); below 1 for none
    int32_t ScenarioID_BeforeStart = 0;
    std::string ScenarioDrt_Start;  // cut-scene registered under "Start"; empty for none
    // non-zero: the player character's start cut-scene plays (not when resumed)
    int32_t ShowPlayerStartDrt = 0;
    // scenario group played after the start (not in tower stages, not when resumed); below 1 for none
    int32_t ScenarioID_AfterStart = 0;
    int32_t ScenarioID_BeforeBossAppear = 0;  // scenario group for the moment before the boss enters
    std::string ScenarioDrt_BossAppear;       // cut-scene registered under "BossAppear"
    std::string ScenarioDrt_BossDie;          // cut-scene registered under "BossDie"
    std::string ScenarioDrt_EndMission;       // cut-scene registered under "EndMission"
    // scenario group played after the mission ends (not in tower stages); below 1 for none
    int32_t ScenarioID_EndMission = 0;
    std::string ScenarioDrt_AfterEndMission;  // cut-scene registered under "AfterEndMission"
    int32_t ContinueType = 0;
    int32_t ContinueCost = 0;
    int32_t UseFastQuestTicket = 0;  // fast-clear tickets that one quick clear uses
    FIELDS(ID, Icon, Name, Desc, StageType, TypeValue, Difficulty, Chapter, Section, LimitStage, NextStage,
           Ticket, TicketMultiple, Scene, LevelPB, ClearCondition, MissionDesc, ConditionValue, RewardValue,
           RewardGold, RewardEXP, RewardCardFavor, RewardCharEXP, RewardSkillPoint, N_DropID, N_DropMinCnt,
           N_DropMaxCnt, Luck_DropID, Condi_Type, Condi_Value, Condi_DropID, Mission_00, Mission_01,
           Mission_02, BGM, AmbienceSound, LoadingTip, Monster1, Monster2, Monster3, Monster4, Monster5,
           StageBOSet, ScenarioID_BeforeStart, ScenarioDrt_Start, ShowPlayerStartDrt, ScenarioID_AfterStart,
           ScenarioID_BeforeBossAppear, ScenarioDrt_BossAppear, ScenarioDrt_BossDie, ScenarioDrt_EndMission,
           ScenarioID_EndMission, ScenarioDrt_AfterEndMission, ContinueType, ContinueCost, UseFastQuestTicket)
  };
};

// One row per level of a secret stage.
struct SecretQuestLevel {
  struct Param {
    int32_t GroupID = 0;  // Stage id of the secret stage
    int32_t No = 0;       // level number (the level that the player selects)
    int32_t Type = 0;
    std::string Scene;           // scene name loaded for the level
    std::string LevelPB;         // level template name, same form as Stage.LevelPB
    int32_t ClearCondition = 0;  // clear rule (World.eClearMode)
    int32_t MissionDesc = 0;     // text id of the mission message
    int32_t ConditionValue = 0;  // as Stage.ConditionValue
    std::string BGM;             // music name; empty for none
    std::string AmbienceSound;   // ambience sound name; empty for none
    int32_t LoadingTip = 0;      // LoadingTip.GroupID
    int32_t Monster1 = 0;
    int32_t Monster2 = 0;
    int32_t Monster3 = 0;
    int32_t Monster4 = 0;
    int32_t Monster5 = 0;
    FIELDS(GroupID, No, Type, Scene, LevelPB, ClearCondition, MissionDesc, ConditionValue, BGM, AmbienceSound,
           LoadingTip, Monster1, Monster2, Monster3, Monster4, Monster5)
  };
};

// Battle-option groups of secret stages.
struct SecretQuestBOSet {
  struct Param {
    int32_t GroupID = 0;     // secret stage group
    int32_t StageBOSet = 0;  // StageBOSet.Group (client sheet)
    FIELDS(GroupID, StageBOSet)
  };
};

// One row per event.
struct EventSet {
  struct Param {
    int32_t EventID = 0;  // event id
    // event kind: 1 = story event with a reward draw (its rewards in EventResetReward, main panel
    // EVENT_STORY_MAIN)
    int32_t EventType = 0;
    std::string StartTime;     // date-time at which the event starts
    std::string EndTime;       // date-time at which the event ends
    std::string PlayOpenTime;  // date-time from which its stages can be played
    // date-time until which its stages can be played, read as the end of that hour
    std::string PlayCloseTime;
    int32_t EventItemID1 = 0;     // Item id of the event's first currency, shown in its goods bar
    int32_t EventItemID2 = 0;     // second event currency, same form
    int32_t EventItemID3 = 0;     // third event currency, same form
    int32_t EventItemID4 = 0;     // fourth event currency, same form
    int32_t EventItemID5 = 0;     // fifth event currency, same form
    int32_t EventItemID6 = 0;     // sixth event currency, same form
    int32_t Name = 0;             // text id
    int32_t Desc = 0;             // text id
    std::string MainBGSpr;        // picture name
    std::string BannerBGSprNOW;   // picture name of the banner while running
    std::string BannerBGSprPAST;  // picture name of the banner after the end
    std::string StageBG;          // picture name
    std::string EventRuleBG;      // picture name
    FIELDS(EventID, EventType, StartTime, EndTime, PlayOpenTime, PlayCloseTime, EventItemID1, EventItemID2,
           EventItemID3, EventItemID4, EventItemID5, EventItemID6, Name, Desc, MainBGSpr, BannerBGSprNOW,
           BannerBGSprPAST, StageBG, EventRuleBG)
  };
};

// One row per exchange offer of an exchange event.
struct EventExchangeReward {
  struct Param {
    int32_t EventID = 0;       // EventSet.EventID
    int32_t RewardStep = 0;    // tab (step) of the exchange list
    int32_t ReqItemID1 = 0;    // Item id of the first price item
    int32_t ReqItemCnt1 = 0;   // its count
    int32_t ReqItemID2 = 0;    // second price item, same form; 0 for none
    int32_t ReqItemCnt2 = 0;   // its count
    int32_t ReqItemID3 = 0;    // third price item, same form; 0 for none
    int32_t ReqItemCnt3 = 0;   // its count
    int32_t ProductType = 0;   // reward kind (eREWARDTYPE)
    int32_t ProductIndex = 0;  // table id by kind
    int32_t ProductValue = 0;  // count
    int32_t ExchangeCnt = 0;   // how many times it can be exchanged; 0 shows no limit
    int32_t IndexID = 0;       // index that the account's exchange records name
    FIELDS(EventID, RewardStep, ReqItemID1, ReqItemCnt1, ReqItemID2, ReqItemCnt2, ReqItemID3, ReqItemCnt3,
           ProductType, ProductIndex, ProductValue, ExchangeCnt, IndexID)
  };
};

// One row per reward in the draw box of a story event; a box is all rows of one EventID and RewardStep.
struct EventResetReward {
  struct Param {
    int32_t EventID = 0;       // EventSet.EventID
    int32_t RewardStep = 0;    // box number; the event's current step selects the box
    int32_t ProductType = 0;   // reward kind (eREWARDTYPE)
    int32_t ProductIndex = 0;  // table id by kind
    int32_t ProductValue = 0;  // count
    int32_t RewardRate = 0;
    int32_t RewardCnt = 0;  // how many of this reward the box holds
    int32_t ResetFlag = 0;  // 1 marks a key reward; the box can be reset once the key rewards are drawn
    FIELDS(EventID, RewardStep, ProductType, ProductIndex, ProductValue, RewardRate, RewardCnt, ResetFlag)
  };
};

// One row per achievement step; a group is a chain of steps.
struct Achieve {
  struct Param {
    int32_t GroupID = 0;  // achievement group
    // step within the group, from 1; the step after a completed one has GroupOrder + 1
    int32_t GroupOrder = 0;
    int32_t Name = 0;         // text id
    int32_t Desc = 0;         // text id
    int32_t AchieveKind = 0;  // tab of the achievement list
    // achievement code compared as text, among them "AM_Adv_StoryClear", "AM_Gro_UserRank", "AM_Gro_CharLv"
    // and "AM_Gro_CharGrade"
    std::string AchieveType;
    // target by code: a Stage id for story clears, a Character id for character level or grade
    int32_t AchieveIndex = 0;
    int32_t AchieveValue = 0;        // target value
    int32_t RewardGoods = 0;         // reward currency (eGOODSTYPE)
    int32_t RewardValue = 0;         // reward amount
    int32_t RewardAchievePoint = 0;  // achievement points gained
    FIELDS(GroupID, GroupOrder, Name, Desc, AchieveKind, AchieveType, AchieveIndex, AchieveValue, RewardGoods,
           RewardValue, RewardAchievePoint)
  };
};

// One row per mission of one day of a daily mission set.
struct DailyMission {
  struct Param {
    int32_t GroupID = 0;        // DailyMissionSet.ID
    int32_t Day = 0;            // day within the set
    int32_t No = 0;             // mission number within the day
    int32_t Desc = 0;           // text id of the mission's format
    std::string MissionType;    // mission code
    int32_t MissionValue = 0;   // target count
    int32_t RewardGroupID = 0;  // Random.GroupID of the reward
    FIELDS(GroupID, Day, No, Desc, MissionType, MissionValue, RewardGroupID)
  };
};

// One row per daily mission set (welcome and comeback events).
struct DailyMissionSet {
  struct Param {
    int32_t ID = 0;           // set id
    int32_t Name = 0;         // text id
    int32_t Desc = 0;         // text id
    std::string StartTime;    // date-time
    std::string EndTime;      // date-time
    int32_t EventTarget = 0;  // audience (eEventTarget: WELCOME 1, COMEBACK 2, PUBLIC 3)
    // Random.GroupID of the set's rewards: rows whose Value is 0 are the completion reward, rows whose Value
    // is d are the reward of day d
    int32_t RewardGroupID = 0;
    FIELDS(ID, Name, Desc, StartTime, EndTime, EventTarget, RewardGroupID)
  };
};

// One row per weekly mission set of seven missions.
struct WeeklyMissionSet {
  struct Param {
    int32_t SetID = 0;  // set id
    // mission code of mission 0 (an eMISSIONTYPE name, compared without regard to case)
    std::string WMCon0;
    std::string WMCon1;         // mission 1, same form
    std::string WMCon2;         // mission 2, same form
    std::string WMCon3;         // mission 3, same form
    std::string WMCon4;         // mission 4, same form
    std::string WMCon5;         // mission 5, same form
    std::string WMCon6;         // mission 6, same form
    int32_t WMCnt0 = 0;         // target count of mission 0
    int32_t WMCnt1 = 0;         // target count of mission 1
    int32_t WMCnt2 = 0;         // target count of mission 2
    int32_t WMCnt3 = 0;         // target count of mission 3
    int32_t WMCnt4 = 0;         // target count of mission 4
    int32_t WMCnt5 = 0;         // target count of mission 5
    int32_t WMCnt6 = 0;         // target count of mission 6
    int32_t RewardGroupID = 0;  // Random.GroupID of the set's rewards
    FIELDS(SetID, WMCon0, WMCon1, WMCon2, WMCon3, WMCon4, WMCon5, WMCon6, WMCnt0, WMCnt1, WMCnt2, WMCnt3,
           WMCnt4, WMCnt5, WMCnt6, RewardGroupID)
  };
};

// One row per pass.
struct PassSet {
  struct Param {
    int32_t PassID = 0;            // pass id
    std::string StartTime;         // date-time at which the pass starts
    std::string EndTime;           // date-time at which the pass ends
    int32_t Type = 0;              // pass kind (tab of the pass screen)
    int32_t N_RewardID = 0;        // Random.GroupID of the normal reward track
    int32_t SendMailTypeID_N = 0;  // eMailType of normal-track rewards
    int32_t S_RewardID = 0;        // Random.GroupID of the special reward track
    int32_t SendMailTypeID_S = 0;  // eMailType of special-track rewards
    int32_t PassStoreID = 0;       // Store id of the pass offer
    FIELDS(PassID, StartTime, EndTime, Type, N_RewardID, SendMailTypeID_N, S_RewardID, SendMailTypeID_S,
           PassStoreID)
  };
};

// One row per pass mission.
struct PassMission {
  struct Param {
    int32_t ID = 0;            // mission id
    int32_t PassID = 0;        // PassSet.PassID
    std::string ActiveTime;    // date-time from which the mission is active
    int32_t Desc = 0;          // text id of the mission's format
    std::string MissionType;   // mission code
    int32_t MissionIndex = 0;  // mission target index
    int32_t MissionValue = 0;  // target count
    int32_t RewardPoint = 0;   // pass points gained
    FIELDS(ID, PassID, ActiveTime, Desc, MissionType, MissionIndex, MissionValue, RewardPoint)
  };
};

// One row per day of a login-bonus group.
struct LoginBonus {
  struct Param {
    int32_t LoginGroupID = 0;    // login-bonus group
    int32_t LoginCnt = 0;        // login count within the group
    int32_t RewardGroupID = 0;   // Random.GroupID of the day's reward
    int32_t SendMailTypeID = 0;  // eMailType of the reward mail
    std::string BGimg;        // background picture "Icon/LoginBonus/{0}.png" in the bundle "icon", localised
    int32_t NextGroupID = 0;  // group that follows when this group is finished; 0 for none
    FIELDS(LoginGroupID, LoginCnt, RewardGroupID, SendMailTypeID, BGimg, NextGroupID)
  };
};

// One row per login event.
struct LoginEvent {
  struct Param {
    int32_t ID = 0;              // event id
    std::string StartTime;       // date-time
    std::string EndTime;         // date-time
    int32_t EventTarget = 0;     // audience (eEventTarget)
    int32_t SendMailTypeID = 0;  // eMailType
    int32_t RewardGroupID = 0;   // Random.GroupID of the reward
    FIELDS(ID, StartTime, EndTime, EventTarget, SendMailTypeID, RewardGroupID)
  };
};

}  // namespace sheets
