#pragma once
// Playable characters, their skills and costumes, buffs and lobby animations.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per playable character.
struct Character {
  struct Param {
    int32_t ID = 0;    // character id; account character records carry it as their table id
    int32_t Name = 0;  // text id
    int32_t Desc = 0;  // text id
    // picture name: the character picture is "Icon/Set/Set_Chara_" + value + ".png" in the bundle "icon"
    std::string Icon;
    std::string Model;         // model path
    int32_t WakeReqGroup = 0;  // ItemReqList.Group of the grade-up materials (row per current grade)
    // character type, from 1 (the battle unit's CharAttrType); its label is text id 450 + type; list filters
    // use bit (type - 1)
    int32_t Type = 0;
    // monster type, from 1, on the same scale as the monsters' MonType; its label is text id 10000 + type;
    // list filters use bit (type - 1)
    int32_t MonType = 0;
    // comma-separated BattleOptionSet ids that the character carries in battle; empty for none
    std::string CharBOSetList;
    float MoveSpeed = 0;  // battle movement speed; the lobby character walks at a quarter of it
    // life at level 1; IncHP is added per level above 1 and the total is scaled by the configuration's rate
    // for the character's grade
    int32_t HP = 0;
    int32_t ATK = 0;   // attack at level 1
    int32_t DEF = 0;   // defence at level 1
    int32_t CRI = 0;   // critical value at level 1
    float IncHP = 0;   // life added per level above 1
    float IncATK = 0;  // attack added per level above 1
    float IncDEF = 0;  // defence added per level above 1
    float IncCRI = 0;  // critical value added per level above 1
    int32_t InitSelect = 0;
    int32_t InitWeapon = 0;      // Weapon id given with the character and shown in its collection page
    int32_t InitCostume = 0;     // Costume id worn by default
    int32_t InitAddStageID = 0;  // Stage id opened when the character is obtained
    // CharacterSkillPassive id equipped in skill slot 1 at first; -1 for none
    int32_t InitSkillSlot1 = 0;
    int32_t InitSkillSlot2 = 0;  // the same for slot 2
    int32_t InitSkillSlot3 = 0;  // the same for slot 3
    int32_t InitSkillSlot4 = 0;  // the same for slot 4
    // cut-scene played at the stage start (registered under "Start"); empty for none
    std::string StartDrt;
    std::string WinDrt_01;  // victory cut-scene (registered under "Win01")
    std::string WinDrt_02;
    std::string GroggyDrt_02;        // cut-scene registered under "Groggy"
    std::string ResurrectionDrt_02;  // cut-scene registered under "Resurrection"
    std::string DieDrt_02;           // cut-scene registered under "Die"
    std::string USkillDrt_01;        // ultimate-skill cut-scene (registered under "USkill01")
    std::string FxSndArmorHit;       // sound played when armour is hit, "Sound/" + value; empty for none
    std::string FxSndArmorBreak;     // sound played when armour breaks, same form; empty for none
    // target-marker effect, "Effect/" + value in the bundle "effect"; empty for none
    std::string EffTarget;
    std::string EffShield;        // shield effect name; empty for none
    std::string EffShieldBreak;   // shield-break effect name; empty for none
    std::string EffShieldAttack;  // shield-attack effect name; empty for none
    // first hit-reaction animation name (looked up in the battle world's animation name list)
    std::string Hit_01;
    std::string Hit_02;           // second hit-reaction animation name
    std::string Hit_03;           // third hit-reaction animation name
    std::string Hit_04;           // fourth hit-reaction animation name
    int32_t ScenarioGroupID = 0;  // scenario group of the character's story in the collection book
    // presentation played when the character is obtained: "director/{0}.prefab", or "director/{0}_aos.prefab"
    // when AppMgr.ResPlatform is 1
    std::string BuyDrt;
    std::string GradeUpDrt;  // presentation played at grade-up, same path forms as BuyDrt
    std::string Face;        // face set passed to the player unit at creation
    std::string SpriteIcon;  // sprite name of the character in the collection book and story screens
    // behaviour-tree name used when the character is driven by the computer (arena opponents)
    std::string AI;
    // comma-separated Item ids (spaces ignored): preferred gifts of the first favour step
    std::string PreferenceStep1;
    std::string PreferenceStep2;  // the same for the second favour step
    // LevelUp.Group of the favour levels (row per favour level; Value1 above 0 marks a reward level)
    int32_t PreferenceLevelGroup = 0;
    int32_t PreferenceBuff = 0;  // Buff id granted by favour
    // 1 when the character can enter the skill training room from the collection book
    int32_t TrainingRoom = 0;
    FIELDS(ID, Name, Desc, Icon, Model, WakeReqGroup, Type, MonType, CharBOSetList, MoveSpeed, HP, ATK, DEF,
           CRI, IncHP, IncATK, IncDEF, IncCRI, InitSelect, InitWeapon, InitCostume, InitAddStageID,
           InitSkillSlot1, InitSkillSlot2, InitSkillSlot3, InitSkillSlot4, StartDrt, WinDrt_01, WinDrt_02,
           GroggyDrt_02, ResurrectionDrt_02, DieDrt_02, USkillDrt_01, FxSndArmorHit, FxSndArmorBreak,
           EffTarget, EffShield, EffShieldBreak, EffShieldAttack, Hit_01, Hit_02, Hit_03, Hit_04,
           ScenarioGroupID, BuyDrt, GradeUpDrt, Face, SpriteIcon, AI, PreferenceStep1, PreferenceStep2,
           PreferenceLevelGroup, PreferenceBuff, TrainingRoom)
  };
};

// One row per character skill, passive or upgrade.
struct CharacterSkillPassive {
  struct Param {
    int32_t ID = 0;            // skill id
    int32_t CharacterID = 0;   // Character id that owns the skill
    int32_t Name = 0;          // text id
    int32_t Desc = 0;          // text id
    int32_t Slot = 0;          // skill slot of the character (0 to 9)
    std::string Icon;          // sprite name
    std::string UpIcon;        // sprite name shown on the cool-time button once the skill is upgraded
    std::string SkillMovie;    // movie name, played from "Movie/Skill/{0}.mp4"; empty for none
    int32_t CommandIndex = 0;  // action command that the skill drives
    int32_t Type = 0;          // skill kind: 2 = selectable skill of a slot (top level, ParentsID -1)
    int32_t MaxLevel = 0;      // highest skill level
    int32_t NextID = 0;
    int32_t ParentsID = 0;      // id of the skill that this row upgrades; -1 for a top-level skill
    int32_t CondType = 0;       // condition kind: 1 to 3 need CondValue equipped cards of card type 1 to 3
    int32_t CondValue = 0;      // the count that CondType asks for
    int32_t GroupID = 0;        // skill group; above 0 it shows the sprite "SkillType_0" + value
    int32_t ItemReqListID = 0;  // ItemReqList.Group of the level-up materials (row per level)
    std::string Effect;         // underscore-separated effect text read by the player unit
    std::string SkillAction;    // comma-separated action names that the skill adds; empty for none
    // action name (without the prefix "Action") that the skill replaces; empty for none
    std::string ReplacedAction;
    float Value1 = 0;             // first effect value at level 1
    float Value2 = 0;             // second effect value at level 1
    float Value3 = 0;             // third effect value
    float IncValue1 = 0;          // added to Value1 per level above 1
    float IncValue2 = 0;          // added to Value2 per level above 1
    int32_t CharAddBOSetID1 = 0;  // BattleOptionSet id added while the skill is active; 0 for none
    int32_t CharAddBOSetID2 = 0;  // a second BattleOptionSet id; 0 for none
    // highest index of the skill's actions that carry its battle options; actions with a higher index carry
    // none
    int32_t AddBOSetActionIndex = 0;
    int32_t VoiceID = 0;            // voice played with the skill
    float CoolTime = 0;             // cool time in seconds; 0 for none
    int32_t LastAtkSuperArmor = 0;  // super-armour setting of the skill's last attack
    FIELDS(ID, CharacterID, Name, Desc, Slot, Icon, UpIcon, SkillMovie, CommandIndex, Type, MaxLevel, NextID,
           ParentsID, CondType, CondValue, GroupID, ItemReqListID, Effect, SkillAction, ReplacedAction,
           Value1, Value2, Value3, IncValue1, IncValue2, CharAddBOSetID1, CharAddBOSetID2,
           AddBOSetActionIndex, VoiceID, CoolTime, LastAtkSuperArmor)
  };
};

// One row per costume.
struct Costume {
  struct Param {
    int32_t ID = 0;             // costume id; an account character's EquipCostumeID
    int32_t CharacterID = 0;    // Character id that wears it
    int32_t Name = 0;           // text id
    std::string Icon;           // picture "Icon/Char/ListSlot/" + value in the bundle "icon"
    std::string Model;          // model path of the costume body; empty for none
    std::string HairModel;      // model path of a second hair style; empty for none
    int32_t SubHairChange = 0;  // 1 when the hair style can be switched
    int32_t ColorCnt = 0;       // number of dye colours (a random pick is 0 to count - 1)
    // grade; the grade label takes its colour from the configuration's costume grade colours
    int32_t Grade = 0;
    int32_t HP = 0;   // life bonus of the costume
    int32_t ATK = 0;  // attack bonus
    int32_t DEF = 0;  // defence bonus
    // critical bonus; a costume has a passive bonus when the four bonuses add up to more than 0
    int32_t CRI = 0;
    int32_t StoreID = 0;     // Store id that sells it; below 0 when not sold
    int32_t OrderNum = 0;    // sort key of the costume list, ascending
    int32_t PreVisible = 0;  // 1 when the costume is listed before it is owned
    std::string LobbyOnly;   // text
    std::string InGameOnly;  // text
    int32_t UseDyeing = 0;   // non-zero when the costume can be dyed
    // default dye colour 1 as "r,g,b" (bytes 0 to 255); fewer than three parts gives black
    std::string BaseColor1;
    std::string BaseColor2;  // default dye colour 2, same form
    std::string BaseColor3;  // default dye colour 3, same form
    FIELDS(ID, CharacterID, Name, Icon, Model, HairModel, SubHairChange, ColorCnt, Grade, HP, ATK, DEF, CRI,
           StoreID, OrderNum, PreVisible, LobbyOnly, InGameOnly, UseDyeing, BaseColor1, BaseColor2,
           BaseColor3)
  };
};

// One row per awakening skill of the account.
struct AwakeSkill {
  struct Param {
    int32_t ID = 0;               // awakening skill id
    std::string Etc;              // text
    int32_t Name = 0;             // text id
    int32_t Desc = 0;             // text id of the description format
    std::string Icon;             // picture "Icon/CharAwakenSkill/" + value + ".png" in the bundle "icon"
    int32_t ItemReqListID = 0;    // ItemReqList.Group of the level-up materials (row per level)
    int32_t MaxLevel = 0;         // highest level
    int32_t SptAddBOSetID1 = 0;   // BattleOptionSet id applied to the player in battle
    int32_t SptAddBOSetID2 = 0;   // a second BattleOptionSet id
    std::string SptSvrOptType;    // text
    int32_t SptSvrOptValue = 0;   // shown value = this + SptSvrOptIncValue x level
    float SptSvrOptIncValue = 0;  // shown value added per level
    FIELDS(ID, Etc, Name, Desc, Icon, ItemReqListID, MaxLevel, SptAddBOSetID1, SptAddBOSetID2, SptSvrOptType,
           SptSvrOptValue, SptSvrOptIncValue)
  };
};

// One row per account buff (favour buffs and time-limited campaign buffs).
struct Buff {
  struct Param {
    int32_t ID = 0;    // buff id (BuffTableID of an account buff)
    int32_t Name = 0;  // text id
    // 0 = account buff that stays while the campaign check of its kind and Condition passes, and is dropped
    // otherwise
    int32_t UseType = 0;
    std::string Type;       // text
    int32_t Condition = 0;  // condition number passed with the buff kind to the campaign check
    int32_t Value = 0;
    FIELDS(ID, Name, UseType, Type, Condition, Value)
  };
};

// One row per lobby animation (emotion) of a character.
struct LobbyAnimation {
  struct Param {
    int32_t ID = 0;         // animation id
    int32_t Character = 0;  // Character id
    int32_t No = 0;         // bit number in the character's unlocked-animation flags
    int32_t Name = 0;       // text id
    int32_t Desc = 0;       // text id
    std::string Icon;       // sprite name
    std::string Animation;  // body animation: an eAnimation member name, read without regard to case
    // eFaceAnimation member name, read without regard to case; touch animations have "Touch" in the name
    std::string Face;
    // 0 = always available; above 0 = needs its bit in the unlocked-animation flags
    int32_t LockType = 0;
    FIELDS(ID, Character, No, Name, Desc, Icon, Animation, Face, LockType)
  };
};

}  // namespace sheets
