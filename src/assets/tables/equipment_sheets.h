#pragma once
// Weapons, cards, gems, badges and how they grow.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per weapon.
struct Weapon {
  struct Param {
    int32_t ID = 0;    // weapon id; account weapon records carry it as their table id
    int32_t Name = 0;  // text id
    int32_t Desc = 0;  // text id
    // picture name: "Icon/Item/" + value in the bundle "icon" for cells, "Icon/Set/Set_" + value for the
    // character's weapon tab
    std::string Icon;
    // right-hand model, "Item/" + value + ".prefab" in the bundle "item"; empty for none
    std::string ModelR;
    std::string ModelL;      // left-hand model, same form; empty for none
    std::string SubModelR;   // second right-hand model; empty for none
    std::string SubModelL;   // second left-hand model; empty for none
    std::string Sub2ModelR;  // third right-hand model; empty for none
    std::string Sub2ModelL;  // third left-hand model; empty for none
    // name of a separate weapon unit created with the weapon; empty for none
    std::string AddedUnitWeapon;
    int32_t CharacterID = 0;  // Character id that wields it
    // comma-separated WpnDepotSet.GroupID numbers of the armory sets that the weapon counts for
    std::string WpnDepotSetFlag;
    // grade from 1; cell sprites "itemfrm_weapon_", "itembgSlot_weapon_" and "itemgrade_S_" followed by the
    // grade
    int32_t Grade = 0;
    int32_t BaseStatSet = 0;
    int32_t SellPrice = 0;           // gold gained when sold
    int32_t SellMPoint = 0;          // supporter points gained when sold
    int32_t LevelUpGroup = 0;        // LevelUp.Group of the weapon's level curve
    int32_t Exp = 0;                 // experience given when the weapon is used as level-up material
    int32_t ATK = 0;                 // attack at level 1
    int32_t CRI = 0;                 // critical value at level 1
    float IncATK = 0;                // attack added per level above 1
    float IncCRI = 0;                // critical value added per level above 1
    int32_t SkillEffectName = 0;     // text id of the weapon skill's name; below 1 for no skill
    int32_t SkillEffectDesc = 0;     // text id of the weapon skill's description format
    int32_t WpnBOWorkType = 0;       // 1 = the weapon skill is always active
    std::string WpnBOWorkTypeValue;  // action command name (eActionCommand member) for WpnBOWorkType 2
    int32_t WpnAddBOSetID1 = 0;      // BattleOptionSet id of the weapon skill; below 1 for none
    int32_t WpnAddBOSetID2 = 0;      // a second BattleOptionSet id; below 1 for none
    int32_t UseSP = 0;  // skill points that the weapon skill uses, in hundredths (shown divided by 100)
    // ItemReqList.Group of the awakening materials (row per current awakening)
    int32_t WakeReqGroup = 0;
    int32_t EnchantGroup = 0;  // Enchant.GroupID of the enchant levels
    int32_t Decomposition = 0;
    // Acquisition.GroupID of the places where it can be obtained; below 1 hides that tab
    int32_t AcquisitionID = 0;
    // facility-trade class; the trade screens list the rows of one class (0 for none)
    int32_t Tradeable = 0;
    int32_t Selectable = 0;
    int32_t Decomposable = 0;
    // non-zero when the weapon may appear before it is owned; generated arena opponents only take such
    // weapons
    int32_t PreVisible = 0;
    FIELDS(ID, Name, Desc, Icon, ModelR, ModelL, SubModelR, SubModelL, Sub2ModelR, Sub2ModelL,
           AddedUnitWeapon, CharacterID, WpnDepotSetFlag, Grade, BaseStatSet, SellPrice, SellMPoint,
           LevelUpGroup, Exp, ATK, CRI, IncATK, IncCRI, SkillEffectName, SkillEffectDesc, WpnBOWorkType,
           WpnBOWorkTypeValue, WpnAddBOSetID1, WpnAddBOSetID2, UseSP, WakeReqGroup, EnchantGroup,
           Decomposition, AcquisitionID, Tradeable, Selectable, Decomposable, PreVisible)
  };
};

// One row per card (supporter).
struct Card {
  struct Param {
    int32_t ID = 0;         // card id; account card records carry it as their table id
    int32_t Name = 0;       // text id
    int32_t Desc = 0;       // text id
    int32_t Greetings = 0;  // text id of the greeting shown when the card is obtained
    // picture name: "Icon/Item/{0}.png" in the bundle "icon"; the collection book adds suffixes such as "_0"
    std::string Icon;
    int32_t Type = 0;   // card type 1 to 3: sprite "SupporterType_" + type, label text id 450 + type
    int32_t Grade = 0;  // grade from 1; same cell sprites as weapons
    int32_t BaseStatSet = 0;
    int32_t SellPrice = 0;     // gold gained when sold
    int32_t SellMPoint = 0;    // supporter points gained when sold
    int32_t HP = 0;            // life at level 1
    int32_t DEF = 0;           // defence at level 1
    float IncHP = 0;           // life added per level above 1
    float IncDEF = 0;          // defence added per level above 1
    int32_t LevelUpGroup = 0;  // LevelUp.Group of the card's level curve
    int32_t Exp = 0;           // experience given when the card is used as level-up material
    // LevelUp.Group of the card's favour levels (Value1 of a favour level is its reward group)
    int32_t FavorGroup = 0;
    int32_t SkillEffectName = 0;      // text id of the support skill's name
    int32_t SkillEffectDesc = 0;      // text id of the support skill's description format
    int32_t SptBOWorkType = 0;        // 1 when the support skill is an active skill
    int32_t SptAddBOSetID1 = 0;       // BattleOptionSet id of the support skill; below 1 for none
    int32_t SptAddBOSetID2 = 0;       // a second BattleOptionSet id; below 1 for none
    int32_t CoolTime = 0;             // cool time of the active support skill
    int32_t MainSkillEffectName = 0;  // text id of the main-slot skill's name
    int32_t MainSkillEffectDesc = 0;  // text id of the main-slot skill's description format
    // BattleOptionSet id applied while the card is in the main slot; below 1 for none
    int32_t SptMainBOSetID1 = 0;
    int32_t SptMainBOSetID2 = 0;  // a second main-slot BattleOptionSet id
    // facility option code: "SptSvrOpt_FacCharSPRateUp", "SptSvrOpt_FacCharExpRateUp",
    // "SptSvrOpt_FacItemTimeDown" or "SptSvrOpt_FacWpnExpRateUp"
    std::string SptSvrOptType;
    // facility option value: (this + SptSvrOptIncValue x (skill level - 1)) / 100
    int32_t SptSvrOptValue = 0;
    float SptSvrOptIncValue = 0;      // facility option value added per skill level above 1
    std::string SptSvrMainOptType;    // main-slot counterpart of SptSvrOptType
    int32_t SptSvrMainOptValue = 0;   // main-slot option value at skill level 1
    float SptSvrMainOptIncValue = 0;  // main-slot option value added per skill level above 1
    int32_t ScenarioGroupID = 0;      // scenario group of the card's story in the collection book
    // ItemReqList.Group of the awakening materials (row per current awakening)
    int32_t WakeReqGroup = 0;
    int32_t EnchantGroup = 0;  // Enchant.GroupID of the enchant levels
    int32_t Decomposition = 0;
    // Acquisition.GroupID of the places where it can be obtained; below 1 for none
    int32_t AcquisitionID = 0;
    std::string SpriteIcon;  // sprite name in the collection book and story screens
    int32_t Changeable = 0;  // above 0 when the card's type can be changed (1 shows the change button)
    int32_t Tradeable = 0;   // facility-trade class, as for weapons
    int32_t Selectable = 0;
    int32_t Decomposable = 0;
    // non-zero when the card may appear before it is owned; generated arena opponents only take such cards
    int32_t PreVisible = 0;
    FIELDS(ID, Name, Desc, Greetings, Icon, Type, Grade, BaseStatSet, SellPrice, SellMPoint, HP, DEF, IncHP,
           IncDEF, LevelUpGroup, Exp, FavorGroup, SkillEffectName, SkillEffectDesc, SptBOWorkType,
           SptAddBOSetID1, SptAddBOSetID2, CoolTime, MainSkillEffectName, MainSkillEffectDesc,
           SptMainBOSetID1, SptMainBOSetID2, SptSvrOptType, SptSvrOptValue, SptSvrOptIncValue,
           SptSvrMainOptType, SptSvrMainOptValue, SptSvrMainOptIncValue, ScenarioGroupID, WakeReqGroup,
           EnchantGroup, Decomposition, AcquisitionID, SpriteIcon, Changeable, Tradeable, Selectable,
           Decomposable, PreVisible)
  };
};

// One row per gem.
struct Gem {
  struct Param {
    int32_t ID = 0;                // gem id
    int32_t Name = 0;              // text id
    int32_t Desc = 0;              // text id
    std::string Icon;              // picture "Icon/Item/" + value in the bundle "icon"
    int32_t MainType = 0;          // main stat type; its label is text id 320 + type
    int32_t SubType = 0;           // second stat type, same form
    int32_t Grade = 0;             // grade; cell sprites "itemfrm_" and "itembgSlot_" followed by the grade
    int32_t SellPrice = 0;         // gold gained when sold
    int32_t HP = 0;                // life at level 1
    int32_t ATK = 0;               // attack at level 1
    int32_t DEF = 0;               // defence at level 1
    int32_t CRI = 0;               // critical value at level 1
    float IncHP = 0;               // life added per level above 1
    float IncATK = 0;              // attack added per level above 1
    float IncDEF = 0;              // defence added per level above 1
    float IncCRI = 0;              // critical value added per level above 1
    int32_t LevelUpGroup = 0;      // LevelUp.Group of the gem's level curve
    int32_t Exp = 0;               // experience given when the gem is used as level-up material
    int32_t WakeReqGroup = 0;      // ItemReqList.Group of the awakening materials
    int32_t RandOptGroup = 0;      // GemRandOpt.GroupID of the gem's random options
    int32_t OptResetReqGroup = 0;  // ItemReqList.Group of the option re-roll materials
    int32_t AcquisitionID = 0;     // Acquisition.GroupID; below 1 hides that tab
    FIELDS(ID, Name, Desc, Icon, MainType, SubType, Grade, SellPrice, HP, ATK, DEF, CRI, IncHP, IncATK,
           IncDEF, IncCRI, LevelUpGroup, Exp, WakeReqGroup, RandOptGroup, OptResetReqGroup, AcquisitionID)
  };
};

// One row per random option that a gem group can roll.
struct GemRandOpt {
  struct Param {
    int32_t GroupID = 0;  // option group (Gem.RandOptGroup)
    int32_t ID = 0;       // option id within the group
    int32_t Name = 0;     // text id
    int32_t Desc = 0;     // text id of the option's description format
    // underscore-separated effect code; its second part names the second-stat subject that the option raises
    std::string EffectType;
    int32_t Min = 0;      // stat value at step 0
    int32_t Max = 0;      // highest value (generated arena opponents roll from Min to Max)
    float Value = 0;      // stat added per step: an option at step s adds Min + the whole part of Value x s
    int32_t RndStep = 0;  // highest step; a roll picks a step from 0 to RndStep
    FIELDS(GroupID, ID, Name, Desc, EffectType, Min, Max, Value, RndStep)
  };
};

// One row per badge option.
struct BadgeOpt {
  struct Param {
    int32_t OptionID = 0;  // option id
    int32_t Name = 0;      // text id
    int32_t Desc = 0;      // text id; the filter list shows text id value + 100000
    std::string Icon;      // picture "Icon/Item/" + value in the bundle "icon"
    // underscore-separated effect code; its second part is a Unit2ndStatsTable.eBadgeOptType member name
    std::string EffectType;
    int32_t IncEffectValue = 0;  // effect per point: (option value + badge level) x this / 1000
    float BattlePowerRate = 0;   // combat power per point: (option value + badge level) x this
    FIELDS(OptionID, Name, Desc, Icon, EffectType, IncEffectValue, BattlePowerRate)
  };
};

// One row per card team (a set of up to three cards).
struct CardFormation {
  struct Param {
    int32_t ID = 0;       // formation id; favourite flags use bit (id - 1)
    int32_t Name = 0;     // text id
    int32_t Desc = 0;     // text id of the description format
    int32_t CardID1 = 0;  // Card id
    int32_t CardID2 = 0;  // Card id; 0 for none
    int32_t CardID3 = 0;  // Card id; 0 for none
    // life bonus once every card of the formation is in the collection book (an empty card column counts as
    // present)
    float GetHP = 0;
    float LevelHP = 0;  // further life bonus once all three cards reach the highest awakening and level
    // further life bonus once all three cards reach the highest favour (shown with two decimals)
    float FavorHP = 0;
    // BattleOptionSet id added to the player while the formation is selected
    int32_t FormationBOSetID1 = 0;
    int32_t FormationBOSetID2 = 0;  // a second BattleOptionSet id
    std::string OptionKind;         // comma-separated option kinds used by the formation list's filter
    FIELDS(ID, Name, Desc, CardID1, CardID2, CardID3, GetHP, LevelHP, FavorHP, FormationBOSetID1,
           FormationBOSetID2, OptionKind)
  };
};

// One row per enchant level of an enchant group.
struct Enchant {
  struct Param {
    int32_t GroupID = 0;        // enchant group (Weapon.EnchantGroup, Card.EnchantGroup)
    int32_t Level = 0;          // enchant level
    int32_t IncreaseValue = 0;  // percent added to the enchanted stats: stat x (100 + value) / 100
    int32_t Prob = 0;           // success chance in thousandths of a percent (100000 is certain)
    int32_t ItemReqListID = 0;  // ItemReqList.Group of the materials
    FIELDS(GroupID, Level, IncreaseValue, Prob, ItemReqListID)
  };
};

// One row per level of a level curve. Rows of one group are stored in ascending level order.
struct LevelUp {
  struct Param {
    // curve: the account's and the characters' curves are named by the game configuration
    int32_t Group = 0;
    int32_t Level = 0;  // level
    // total experience at which the level ends: an experience total is at the first level, in stored order,
    // whose Exp is above it while the previous row's is not
    int32_t Exp = 0;
    // per-level value: the account's AP limit in the account curve, the reward group (Random.GroupID) of a
    // card favour level, the shown bonus of a character favour level
    int32_t Value1 = 0;
    FIELDS(Group, Level, Exp, Value1)
  };
};

// One row per step of a material list: the materials and costs of raising something from Level.
struct ItemReqList {
  struct Param {
    int32_t Group = 0;    // material-list group
    int32_t Level = 0;    // the level, grade, awakening or skill level being raised from
    int32_t ItemID1 = 0;  // Item id of the first material; 0 for none
    int32_t Count1 = 0;   // count of the first material
    int32_t ItemID2 = 0;  // second material, same form
    int32_t Count2 = 0;   // count of the second material
    int32_t ItemID3 = 0;  // third material, same form
    int32_t Count3 = 0;   // count of the third material
    int32_t ItemID4 = 0;  // fourth material, same form
    int32_t Count4 = 0;   // count of the fourth material
    int32_t Gold = 0;     // gold cost
    // cost in the second currency of the step (a character's skill points for skill level-up)
    int32_t GoodsValue = 0;
    int32_t LimitLevel = 0;  // lowest character level that the step needs
    FIELDS(Group, Level, ItemID1, Count1, ItemID2, Count2, ItemID3, Count3, ItemID4, Count4, Gold, GoodsValue,
           LimitLevel)
  };
};

}  // namespace sheets
