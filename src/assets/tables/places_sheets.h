#pragma once
// Facilities, dispatch, rooms, the arena and the faction event.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per lobby facility.
struct Facility {
  struct Param {
    int32_t ID = 0;          // facility id
    int32_t Name = 0;        // text id
    int32_t Desc = 0;        // text id
    int32_t EffectDesc = 0;  // text id of the effect's description format
    std::string Icon;        // picture name
    std::string Model;       // facility model "Room/Prefab/" + value + ".prefab" in the bundle "room"
    // effect code compared as text: "FAC_CHAR_EXP", "FAC_CHAR_SP", "FAC_WEAPON_EXP", "FAC_ITEM_COMBINE",
    // "FAC_CARD_TRADE" or "FAC_OPERATION_ROOM"
    std::string EffectType;
    // effect at level 1; for "FAC_OPERATION_ROOM" the FacilityOperationRoom.GroupID of its jobs
    int32_t EffectValue = 0;
    // effect added per level above 1: effect = EffectValue + the whole part of this x (level - 1)
    float IncEffectValue = 0;
    int32_t Time = 0;             // duration of one job; shown divided by 60
    int32_t RewardCardFavor = 0;  // favour experience for the card assigned to a job
    // Facility id of the head of the facility's group; rows whose ParentsID equals their own ID are the heads
    // that the rank-up screen lists
    int32_t ParentsID = 0;
    int32_t LevelUpItemReq = 0;        // ItemReqList.Group of the upgrade materials (row per current level)
    int32_t MaxLevel = 0;              // highest level
    int32_t FacilityOpenUserRank = 0;  // account rank that opens the facility
    int32_t SlotOpenFacilityLv = 0;    // facility level that opens its slot
    int32_t Type = 0;
    int32_t Accelerate = 0;
    FIELDS(ID, Name, Desc, EffectDesc, Icon, Model, EffectType, EffectValue, IncEffectValue, Time,
           RewardCardFavor, ParentsID, LevelUpItemReq, MaxLevel, FacilityOpenUserRank, SlotOpenFacilityLv,
           Type, Accelerate)
  };
};

// One row per item recipe of the item-combine facility.
struct FacilityItemCombine {
  struct Param {
    int32_t ID = 0;    // recipe id
    int32_t Name = 0;  // text id
    int32_t Desc = 0;  // text id
    // facility level that the recipe needs; the recipe list has one tab per level
    int32_t ReqFacilityLv = 0;
    // minutes per item made (a job of n items takes n x this x 60 seconds before card bonuses)
    int32_t Time = 0;
    int32_t RewardCardFavor = 0;  // favour experience for the assigned card per operation
    int32_t ItemID = 0;           // Item id made
    int32_t ItemCnt = 0;          // count made per operation
    int32_t ItemReqGroup = 0;     // ItemReqList.Group of the materials
    FIELDS(ID, Name, Desc, ReqFacilityLv, Time, RewardCardFavor, ItemID, ItemCnt, ItemReqGroup)
  };
};

// One row per job of an operation-room facility, by number of cards sent.
struct FacilityOperationRoom {
  struct Param {
    int32_t GroupID = 0;           // job group (the facility's EffectValue)
    int32_t Name = 0;              // text id
    int32_t Desc = 0;              // text id
    int32_t ParticipantCount = 0;  // number of cards that take part; one row per count
    int32_t ProductType = 0;       // reward kind
    int32_t ProductIndex = 0;      // Item id gained
    int32_t ProductValueMin = 0;   // fewest items gained
    int32_t ProductValueMax = 0;   // most items gained
    FIELDS(GroupID, Name, Desc, ParticipantCount, ProductType, ProductIndex, ProductValueMin, ProductValueMax)
  };
};

// One row per trade formula of the trade facility.
struct FacilityTrade {
  struct Param {
    int32_t ID = 0;             // formula id
    int32_t MaterialGrade = 0;  // grade of the traded materials
    int32_t MaterialCount = 0;  // number of materials traded
    int32_t SuccessProb = 0;    // success chance in thousandths of a percent (100000 is certain)
    int32_t TradeGroup = 0;     // formula group
    FIELDS(ID, MaterialGrade, MaterialCount, SuccessProb, TradeGroup)
  };
};

// One row per add-on of the trade facility.
struct FacilityTradeAddon {
  struct Param {
    int32_t ID = 0;            // add-on id
    int32_t AddType = 0;       // add-on type
    int32_t AddFuncType = 0;   // function kind of the add-on
    int32_t AddFuncValue = 0;  // value of the function (a Character id for add-ons bound to a character)
    int32_t Name = 0;          // text id
    int32_t Desc = 0;          // text id of the description format
    int32_t AddItemID = 0;     // Item id consumed by the add-on
    int32_t AddItemCount = 0;  // count consumed
    int32_t UseGrade = 0;      // grade of materials that the add-on serves
    FIELDS(ID, AddType, AddFuncType, AddFuncValue, Name, Desc, AddItemID, AddItemCount, UseGrade)
  };
};

// One row per card dispatch slot.
struct CardDispatchSlot {
  struct Param {
    int32_t Index = 0;     // slot number, from 1
    int32_t NeedRank = 0;  // account rank that opens the slot
    int32_t InitGrade = 0;
    int32_t OpenGoods = 0;    // eGOODSTYPE of the price that opens the slot
    int32_t OpenValue = 0;    // that price
    int32_t ChangeGoods = 0;  // eGOODSTYPE of the price that changes the slot's mission
    int32_t ChangeValue = 0;  // that price
    int32_t GradeRate1 = 0;
    int32_t GradeRate2 = 0;
    int32_t GradeRate3 = 0;
    int32_t GradeRate4 = 0;
    int32_t GradeRate5 = 0;
    FIELDS(Index, NeedRank, InitGrade, OpenGoods, OpenValue, ChangeGoods, ChangeValue, GradeRate1, GradeRate2,
           GradeRate3, GradeRate4, GradeRate5)
  };
};

// One row per card dispatch mission.
struct CardDispatchMission {
  struct Param {
    int32_t ID = 0;           // mission id
    int32_t Name = 0;         // text id
    int32_t Grade = 0;        // mission grade
    int32_t Time = 0;         // duration
    int32_t NeedURCnt = 0;    // number of cards of the highest grade required; 0 for none
    int32_t SocketType1 = 0;  // card type required in socket 1
    int32_t SocketType2 = 0;  // card type required in socket 2
    int32_t SocketType3 = 0;  // card type required in socket 3
    int32_t SocketType4 = 0;  // card type required in socket 4
    int32_t SocketType5 = 0;  // card type required in socket 5
    int32_t RewardType = 0;   // reward kind (eREWARDTYPE)
    int32_t RewardIndex = 0;  // table id by kind
    int32_t RewardValue = 0;  // count
    FIELDS(ID, Name, Grade, Time, NeedURCnt, SocketType1, SocketType2, SocketType3, SocketType4, SocketType5,
           RewardType, RewardIndex, RewardValue)
  };
};

// One row per action (pose animation) of a figure in the figure room.
struct RoomAction {
  struct Param {
    int32_t ID = 0;           // action id
    int32_t Name = 0;         // text id
    int32_t CharacterID = 0;  // Character id of the figure
    int32_t Type = 0;         // action slot kind; the editor lists kind (selected tab + 1)
    std::string Action;       // face animation name played on layer 0
    float Weight = 0;         // weight of the layer-0 animation
    std::string Action2;      // face animation name played on layer 1
    float Weight2 = 0;        // weight of the layer-1 animation
    int32_t StoreRoomID = 0;  // StoreRoom id that sells it
    FIELDS(ID, Name, CharacterID, Type, Action, Weight, Action2, Weight2, StoreRoomID)
  };
};

// One row per figure that can be placed in the figure room.
struct RoomFigure {
  struct Param {
    int32_t ID = 0;       // figure id
    int32_t Name = 0;     // text id
    std::string Icon;     // picture name for the figure list
    std::string IconBuy;  // picture name for the buy screen, "Char/ListSlot/{0}"
    // model path: the template is "Unit/{0}_F/{1}_F{2}.prefab" with {0} the value, {1} its file name and {2}
    // empty
    std::string Model;
    int32_t Platform = 0;
    // content kind; a kind-3 figure gets a face animation controller in a private room
    int32_t ContentsType = 0;
    int32_t ContentsIndex = 0;  // content id; for character figures the Costume id worn
    int32_t CharacterID = 0;    // Character id
    int32_t StoreRoomID = 0;    // StoreRoom id that sells it; 0 for none
    FIELDS(ID, Name, Icon, IconBuy, Model, Platform, ContentsType, ContentsIndex, CharacterID, StoreRoomID)
  };
};

// One row per function (switchable feature) of a room theme.
struct RoomFunc {
  struct Param {
    int32_t ID = 0;           // function id
    int32_t RoomTheme = 0;    // RoomTheme id
    int32_t Name = 0;         // text id
    std::string Icon;         // picture name
    std::string Function;     // function name that the room's function objects answer to
    int32_t GroupID = 0;      // group; functions of one group replace each other
    int32_t StoreRoomID = 0;  // StoreRoom id that sells it
    FIELDS(ID, RoomTheme, Name, Icon, Function, GroupID, StoreRoomID)
  };
};

// One row per figure-room theme.
struct RoomTheme {
  struct Param {
    int32_t ID = 0;           // theme id
    int32_t Name = 0;         // text id
    std::string Icon;         // picture name
    std::string Scene;        // scene name of the room
    int32_t Bgm = 0;          // sound id of the room's music
    int32_t MaxChar = 0;      // most figures that can be placed
    int32_t InitFunc = 0;     // RoomFunc id given with the theme
    int32_t PreVisible = 0;   // non-zero when listed before it is owned
    int32_t StoreRoomID = 0;  // StoreRoom id that sells it
    FIELDS(ID, Name, Icon, Scene, Bgm, MaxChar, InitFunc, PreVisible, StoreRoomID)
  };
};

// One row per lobby background theme.
struct LobbyTheme {
  struct Param {
    // theme id; ownership flags keep ids 1 to 64 in a first 64-bit flag word and ids from 65 in a second
    int32_t ID = 0;
    int32_t Name = 0;    // text id
    std::string Icon;    // picture "Icon/" + value
    std::string Prefab;  // background template value + ".prefab" in the bundle "room"
    int32_t Bgm = 0;     // sound id of the lobby music; the lobby plays 1000 when no theme is set
    int32_t FreeSelect = 0;
    FIELDS(ID, Name, Icon, Prefab, Bgm, FreeSelect)
  };
};

// One row per arena grade, stored in ascending ReqScore order.
struct ArenaGrade {
  struct Param {
    int32_t GradeID = 0;     // grade id
    int32_t Name = 0;        // text id
    std::string Icon;        // sprite name
    int32_t Grade = 0;       // grade number
    int32_t Tier = 0;        // tier within the grade
    int32_t MatchPrice = 0;  // gold (eGOODSTYPE GOLD) that one opponent search costs
    // score needed: a score's grade is the last row of the leading run of rows whose ReqScore is at most the
    // score; 0 below the first row
    int32_t ReqScore = 0;
    FIELDS(GradeID, Name, Icon, Grade, Tier, MatchPrice, ReqScore)
  };
};

// One row per arena ranking reward bracket.
struct ArenaReward {
  struct Param {
    int32_t RewardOrder = 0;  // bracket number
    int32_t RewardType = 0;  // 1 = for ranks up to RewardValue; 2 = without a rank, for the grade RewardValue
    int32_t RewardValue = 0;
    int32_t RewardGroupID = 0;  // Random.GroupID of the reward
    FIELDS(RewardOrder, RewardType, RewardValue, RewardGroupID)
  };
};

// One row per arena tower floor.
struct ArenaTower {
  struct Param {
    int32_t ID = 0;              // floor id
    std::string BGImg;           // picture name
    int32_t Name = 0;            // text id
    int32_t Desc = 0;            // text id
    int32_t Type = 0;            // 1 = boss floor
    std::string Scene;           // scene name loaded for the floor
    std::string LevelPB;         // level template name, same form as Stage.LevelPB
    int32_t ClearCondition = 0;  // clear rule (World.eClearMode)
    int32_t MissionDesc = 0;     // text id of the mission message; 0 for none
    int32_t ConditionValue = 0;  // as Stage.ConditionValue
    std::string BGM;             // music name; empty for none
    int32_t LoadingTip = 0;      // LoadingTip.GroupID
    int32_t RewardType = 0;      // reward kind (eREWARDTYPE) of clearing the floor
    int32_t RewardIndex = 0;     // table id by kind
    int32_t RewardValue = 0;     // count
    FIELDS(ID, BGImg, Name, Desc, Type, Scene, LevelPB, ClearCondition, MissionDesc, ConditionValue, BGM,
           LoadingTip, RewardType, RewardIndex, RewardValue)
  };
};

// One row per computer-made user with arena standing.
struct NPCUserData {
  struct Param {
    int32_t ID = 0;        // user id
    int32_t MarkID = 0;    // UserMark id
    int32_t UserRank = 0;  // account rank
    int32_t NickName = 0;
    int32_t Score = 0;      // arena score
    int32_t Grade = 0;      // arena grade
    int32_t Tier = 0;       // arena tier
    int32_t TeamPower = 0;  // team combat power
    FIELDS(ID, MarkID, UserRank, NickName, Score, Grade, Tier, TeamPower)
  };
};

// One row per faction of a faction event.
struct InfluenceInfo {
  struct Param {
    int32_t GroupID = 0;        // InfluenceMissionSet.ID
    int32_t No = 0;             // faction number
    int32_t Name = 0;           // text id
    int32_t Desc = 0;           // text id
    std::string Icon;           // picture name ("Icon/ForceSelection/" + value on the selection screen)
    int32_t RewardGroupID = 0;  // Random.GroupID of the faction's rewards
    FIELDS(GroupID, No, Name, Desc, Icon, RewardGroupID)
  };
};

// One row per mission of a faction event.
struct InfluenceMission {
  struct Param {
    int32_t GroupID = 0;        // InfluenceMissionSet.ID
    int32_t No = 0;             // mission number; lists are sorted by it
    int32_t Desc = 0;           // text id of the mission's format
    std::string MissionType;    // mission code (an eMISSIONTYPE name, compared without regard to case)
    int32_t MissionValue = 0;   // target count
    int32_t RewardGroupID = 0;  // Random.GroupID of the reward
    FIELDS(GroupID, No, Desc, MissionType, MissionValue, RewardGroupID)
  };
};

// One row per faction event.
struct InfluenceMissionSet {
  struct Param {
    int32_t ID = 0;             // event id
    int32_t Name = 0;           // text id
    int32_t Desc = 0;           // text id
    std::string StartTime;      // date-time at which the event starts
    std::string EndTime;        // date-time at which the event ends, read as the end of that hour
    std::string RewardTime;     // date-time until which rewards can be taken, read as the end of that hour
    int32_t RewardGroupID = 0;  // Random.GroupID of the point rewards (thresholds in Random.Value)
    int32_t EventItemID = 0;    // Item id of the event currency
    FIELDS(ID, Name, Desc, StartTime, EndTime, RewardTime, RewardGroupID, EventItemID)
  };
};

// One row per ranking reward bracket of the faction event.
struct InfluenceRank {
  struct Param {
    int32_t RewardOrder = 0;  // bracket number; the account's rank record names it
    // 1 = ranks from the previous row's RewardValue + 1 up to this row's RewardValue; 2 = the top RewardValue
    // percent (shown as "{0}%")
    int32_t RewardType = 0;
    int32_t RewardValue = 0;    // last rank or percent of the bracket
    int32_t RewardGroupID = 0;  // Random.GroupID of the reward
    FIELDS(RewardOrder, RewardType, RewardValue, RewardGroupID)
  };
};

}  // namespace sheets
