#pragma once
// Monsters, battle options, effects and drops.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per battle option: when it fires, on what condition, whom it targets and what it does.
struct BattleOption {
  struct Param {
    int32_t ID = 0;               // battle option id
    std::string CheckTimingType;  // firing moment, a BattleOption.eBOTimingType member name
    std::string BOPreCondType;    // precondition, a BattleOption.eBOConditionType member name
    std::string BOCondType;       // condition, a BattleOption.eBOConditionType member name
    // attack kind it applies to, a BattleOption.eBOAtkConditionType member name
    std::string BOAtkCondType;
    std::string BOTarType;   // receivers, a BattleOption.eBOTargetType member name
    float BOTarValue = 0;    // value of the receiver rule (a range for targets in range)
    std::string BOBuffType;  // an eBuffDebuffType member name (None, Buff or Debuff)
    std::string BOFuncType;  // function, a BattleOption.eBOFuncType member name
    // when the follow-up set is called, a BattleOption.eBOAddCallTiming member name
    std::string BOAddCallTiming;
    int32_t BOAddBOSetID = 0;    // BattleOptionSet id of the follow-up set; 0 for none
    int32_t BOBuffIconType = 0;  // buff icon (eBuffIconType value)
    int32_t BuffIconFlash = 0;   // non-zero: the buff icon flashes
    int32_t Repeat = 0;          // non-zero: the option repeats
    float RepeatDelay = 0;       // delay between repeats
    FIELDS(ID, CheckTimingType, BOPreCondType, BOCondType, BOAtkCondType, BOTarType, BOTarValue, BOBuffType,
           BOFuncType, BOAddCallTiming, BOAddBOSetID, BOBuffIconType, BuffIconFlash, Repeat, RepeatDelay)
  };
};

// One row per battle-option set: one battle option with its values, timing and effects.
struct BattleOptionSet {
  struct Param {
    int32_t ID = 0;              // set id
    std::string Desc;            // text
    int32_t BattleOptionID = 0;  // BattleOption id
    float BOStartDelay = 0;      // delay before the option starts
    float BOCoolTime = 0;        // cool time between firings
    int32_t BORandomStart = 0;   // random start value
    // function value at skill level 1; at level L it is BOFuncValue + BOFuncIncValue x (L - 1)
    int32_t BOFuncValue = 0;
    int32_t BOFuncValue2 = 0;      // second function value (some functions read it divided by 100)
    int32_t BOFuncValue3 = 0;      // third function value
    float BOFuncIncValue = 0;      // function value added per skill level above 1
    float BOBuffDurTime = 0;       // duration of the buff or debuff
    float BOBuffTurnTime = 0;      // interval between ticks of the buff or debuff
    int32_t BOBuffStackValue = 0;  // how many times the buff or debuff stacks
    int32_t BOReferenceSetID = 0;  // BattleOptionSet id that this set refers to
    // action command name (eActionCommand member) that the set drives; empty for none
    std::string BOAction;
    int32_t BOIndependentActionSystem = 0;
    std::string BOProjectile;         // projectile name; empty for none
    int32_t BOEffectType = 0;         // effect variant (EffectManager.eType) of the set's effects
    int32_t BONoDelayStartEffId = 0;  // CommonEffect id played at once when the set starts; 0 for none
    int32_t BOStartEffectId = 0;      // CommonEffect id played when the option starts; 0 for none
    int32_t BOEndEffectId = 0;        // CommonEffect id played when the option ends; 0 for none
    int32_t BOEffectIndex = 0;        // effect index
    int32_t BOEffectIndex2 = 0;       // second effect index
    int32_t UseOnce = 0;              // non-zero: the option fires only once
    std::string MinionIds;            // comma-separated Monster ids of minions that the set summons
    FIELDS(ID, Desc, BattleOptionID, BOStartDelay, BOCoolTime, BORandomStart, BOFuncValue, BOFuncValue2,
           BOFuncValue3, BOFuncIncValue, BOBuffDurTime, BOBuffTurnTime, BOBuffStackValue, BOReferenceSetID,
           BOAction, BOIndependentActionSystem, BOProjectile, BOEffectType, BONoDelayStartEffId,
           BOStartEffectId, BOEndEffectId, BOEffectIndex, BOEffectIndex2, UseOnce, MinionIds)
  };
};

// One row per monster, boss, summoned minion or environment object.
struct Monster {
  struct Param {
    int32_t ID = 0;         // monster id
    int32_t Name = 0;       // text id (the unit's shown name)
    int32_t Level = 0;      // level
    int32_t EnemyType = 0;  // enemy kind
    int32_t HPShow = 0;     // how the boss life bar is shown
    int32_t MonType = 0;    // monster type (its label is text id 10000 + type)
    int32_t Grade = 0;      // grade; a spawn group that holds a grade-3 monster holds a boss
    // comma-separated BattleOptionSet ids that the monster carries; empty for none
    std::string MonBOSetList;
    std::string BossAppear;    // cut-scene registered under "BossAppear"; empty for none
    int32_t BattlePower = 0;   // combat power
    std::string BaseStatSet;   // stat-set text
    int32_t MaxHP = 0;         // life
    float AttackPower = 0;     // attack power
    int32_t DefenceRate = 0;   // defence rate
    int32_t CriticalRate = 0;  // critical rate
    int32_t Shield = 0;        // shield points; below 0 counts as 0
    // shield-break behaviour: 2 = the monster becomes groggy when the shield breaks; 3 = no break handling
    // when the shield reaches 0
    int32_t ShieldBreakEffect = 0;
    int32_t AttackSight = 0;        // attack sight distance
    float MoveSpeed = 0;            // movement speed
    float BackwardSpeed = 0;        // backward movement speed
    float HitRecovery = 0;          // hit recovery time
    float AttackDelay = 0;          // delay between attacks
    float AttackProb = 0;           // attack chance
    int32_t DefaultSuperArmor = 0;  // default super-armour setting
    int32_t DropObjID = 0;          // drop object id
    int32_t AllDropItemID = 0;      // RandomDrop.GroupID of the drops that always fall
    int32_t AllDropItemValue = 0;   // number of times that group is rolled
    int32_t RandomDropItemID = 0;   // RandomDrop.GroupID of the chance drops
    int32_t RandomItemValue = 0;    // number of chance rolls
    std::string AI;                 // behaviour-tree name of the monster
    // model path, a folder and a name joined by a slash; when AppMgr.ResPlatform is 1 and Platform is 1 the
    // template name gets the suffix "_aos"
    std::string ModelPb;
    int32_t Platform = 0;           // 1 = a platform-specific template exists
    std::string Texture;            // texture name
    float Scale = 0;                // model scale
    int32_t RimlightColor_R = 0;    // rim-light red, 0 to 255
    int32_t RimlightColor_G = 0;    // rim-light green, 0 to 255
    int32_t RimlightColor_B = 0;    // rim-light blue, 0 to 255
    int32_t RimlightValue = 0;      // rim-light strength
    std::string Portrait;           // portrait picture, "icon/monster/" + value in the bundle "icon"
    std::string AttachEffect;       // effect name attached to the model
    float PushWeight = 0;           // weight when pushed
    bool Immune_KnockBack = false;  // immune to knock-back
    bool Immune_Fly = false;        // immune to being launched
    bool Immune_Down = false;       // immune to being knocked down
    bool Immune_Pulling = false;    // immune to being pulled
    std::string FxSndArmorHit;      // sound registered as "ArmorHit"; empty for none
    std::string FxSndArmorBreak;    // sound registered as "ArmorBreak"; empty for none
    // first hit-reaction animation name (looked up in the battle world's animation name list)
    std::string Hit_01;
    std::string Hit_02;           // second hit-reaction animation name
    std::string Hit_03;           // third hit-reaction animation name
    std::string Hit_04;           // fourth hit-reaction animation name
    std::string HitSnd;           // sound registered as "HitSnd"; empty for none
    std::string EffShield;        // shield effect name; empty for none
    std::string EffShieldBreak;   // shield-break effect name; empty for none
    std::string EffShieldAttack;  // shield-attack effect name; empty for none
    int32_t Child = 0;            // Monster id of a child unit created with it; 0 for none
    std::string EffBossHit;       // boss hit effect, value + ".prefab" in the bundle "effect"; empty for none
    std::string DieDrt;           // death cut-scene registered under "BossDie"; empty for none
    int32_t ChangeId = 0;         // Monster id that the monster turns into; 0 for none
    bool FixedCamera = false;     // fixed-camera flag
    int32_t KnockBack_Type = 0;   // knock-back kind
    std::string MinionId;         // comma-separated Monster ids of the minions that it summons
    FIELDS(ID, Name, Level, EnemyType, HPShow, MonType, Grade, MonBOSetList, BossAppear, BattlePower,
           BaseStatSet, MaxHP, AttackPower, DefenceRate, CriticalRate, Shield, ShieldBreakEffect, AttackSight,
           MoveSpeed, BackwardSpeed, HitRecovery, AttackDelay, AttackProb, DefaultSuperArmor, DropObjID,
           AllDropItemID, AllDropItemValue, RandomDropItemID, RandomItemValue, AI, ModelPb, Platform, Texture,
           Scale, RimlightColor_R, RimlightColor_G, RimlightColor_B, RimlightValue, Portrait, AttachEffect,
           PushWeight, Immune_KnockBack, Immune_Fly, Immune_Down, Immune_Pulling, FxSndArmorHit,
           FxSndArmorBreak, Hit_01, Hit_02, Hit_03, Hit_04, HitSnd, EffShield, EffShieldBreak,
           EffShieldAttack, Child, EffBossHit, DieDrt, ChangeId, FixedCamera, KnockBack_Type, MinionId)
  };
};

// One row per particle effect entry that the effect pool preloads and plays by id.
struct CommonEffect {
  struct Param {
    int32_t ID = 0;  // effect id; rows with an id of 0 or below are skipped
    // effect kind (EffectManager.eType): kinds 1 to 3 are hit effects shown on many monsters at once, kinds 4
    // and 5 single effects
    int32_t Type = 0;
    // owner filter: 0 = always; 1 = only when UnitTableId is among the stage's player characters; 3 = only
    // when it is among the stage's supporters
    int32_t UnitType = 0;
    int32_t UnitTableId = 0;   // Character or Card id for UnitType 1 or 3
    std::string EffectPrefab;  // effect template name
    std::string Attach;        // attach point name on the unit
    int32_t Follow = 0;        // 1 = the effect follows the unit
    // sound path played with the effect (the name after the last slash is the sound's name); empty for none
    std::string Sound;
    int32_t MixerIndex = 0;  // mixer channel of the sound
    std::string CameraAni;   // camera animation name; empty for none
    float PosX = 0;          // position offset x
    float PosY = 0;          // position offset y
    float PosZ = 0;          // position offset z
    float RotX = 0;          // rotation x
    float RotY = 0;          // rotation y
    float RotZ = 0;          // rotation z
    FIELDS(ID, Type, UnitType, UnitTableId, EffectPrefab, Attach, Follow, Sound, MixerIndex, CameraAni, PosX,
           PosY, PosZ, RotX, RotY, RotZ)
  };
};

// One row per drop object that can fall in battle.
struct DropItem {
  struct Param {
    int32_t ID = 0;               // drop object id (RandomDrop.DropItemIndex)
    int32_t Type = 0;             // drop kind
    int32_t ItemAddBOSetID1 = 0;  // BattleOptionSet id applied when the drop is picked up
    std::string ModelPb;          // template value + ".prefab" in the bundle "item"
    FIELDS(ID, Type, ItemAddBOSetID1, ModelPb)
  };
};

// One row per entry of a battle drop group.
struct RandomDrop {
  struct Param {
    int32_t GroupID = 0;           // drop group (Monster.AllDropItemID, Monster.RandomDropItemID)
    int32_t DropItemIndex = 0;     // DropItem id
    int32_t DropItemValueMin = 0;  // fewest drops per roll
    // most drops per roll; the battle configuration's MaxDropItemNum caps it
    int32_t DropItemValueMax = 0;
    // chance in percent of a chance roll; a roll of 0 to 99 drops when it is below the whole part of Prob x
    // 0.7
    int32_t Prob = 0;
    FIELDS(GroupID, DropItemIndex, DropItemValueMin, DropItemValueMax, Prob)
  };
};

// One row per battle-option group of a stage.
struct StageBOSet {
  struct Param {
    int32_t Group = 0;  // group (Stage.StageBOSet)
    int32_t Desc = 0;   // text id
    std::string Icon;   // sprite name
    // comma-separated BattleOptionSet ids (spaces ignored) applied in the stage
    std::string StageBOSetList;
    FIELDS(Group, Desc, Icon, StageBOSetList)
  };
};

// One row per stage mission (the three challenges of a stage).
struct StageMission {
  struct Param {
    int32_t ID = 0;                    // mission id (Stage.Mission_00 and its siblings)
    int32_t Desc = 0;                  // text id of the mission's format
    std::string MissionCondition;      // an eStageClearCondition member name, matched exactly
    std::string ConditionCompareType;  // an eCompareType member name, matched exactly
    int32_t ConditionValue = 0;        // value that the measured result is compared with
    FIELDS(ID, Desc, MissionCondition, ConditionCompareType, ConditionValue)
  };
};

// One row per target thrown in the shooting mini-game.
struct MiniGameShoot {
  struct Param {
    int32_t ID = 0;  // target id
    float Time = 0;  // time after the start at which the target is thrown
    // movement speed; -1 throws the next idle target of the same model along the curve
    float MoveSpeed = 0;
    std::string ModelPb;       // target model name
    int32_t Score = 0;         // score for a hit
    std::string TagetPattern;  // name of the throw curve
    int32_t EffectType = 0;    // what is thrown, for its sounds and effects (eThrowSoundType)
    int32_t ThrowAniType = 0;  // throw animation kind
    std::string Hitsnd;        // hit sound name
    FIELDS(ID, Time, MoveSpeed, ModelPb, Score, TagetPattern, EffectType, ThrowAniType, Hitsnd)
  };
};

// One row per generated arena opponent profile.
struct NPCCharRnd {
  struct Param {
    int32_t ID = 0;  // profile id
    // comma-separated UserMark ids (spaces ignored); one is picked at random, and a single id is used
    // directly
    std::string MarkID;
    std::string UserRank;   // account rank (range)
    std::string NickName;   // name number (range)
    std::string Score;      // arena score (range)
    int32_t Grade = 0;      // arena grade
    int32_t Tier = 0;       // arena tier
    std::string BadgeCnt;   // number of badges (range)
    int32_t CharCnt = 0;    // number of characters in the opponent's party
    int32_t CharGrade = 0;  // grade of each character
    std::string CharLv;     // character level (range)
    // weapon grade; the weapon is picked among the character's weapons of this grade whose PreVisible is set
    int32_t WpnGrade = 0;
    std::string WpnLv;    // weapon level (range)
    int32_t WpnSLv = 0;   // weapon skill level
    int32_t WpnWake = 0;  // weapon awakening
    // card grade; cards are picked among those of this grade whose PreVisible is set
    int32_t SptGrade = 0;
    std::string SptLv;    // card level (range)
    int32_t SptSLv = 0;   // card skill level
    int32_t SptWake = 0;  // card awakening
    FIELDS(ID, MarkID, UserRank, NickName, Score, Grade, Tier, BadgeCnt, CharCnt, CharGrade, CharLv, WpnGrade,
           WpnLv, WpnSLv, WpnWake, SptGrade, SptLv, SptSLv, SptWake)
  };
};

}  // namespace sheets
