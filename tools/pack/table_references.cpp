/*
 * Tells what a cell of a table refers to: a row of another sheet, a member of an enumeration, an
 * asset or a text. A compact list of sheets and columns is split into a map on the first question
 * and answered from there. Some answers, such as "reward", depend on another cell of the row; the
 * caller then takes that cell's number to one of the functions that choose the sheet by kind.
 * Names of enumerations lead to a second map, whose functions turn members into numbers and back.
 * An empty answer means that there is nothing to check.
 */
#include "table_references.h"

#include <map>
#include <string>

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/enums/actions.h"
#include "core/enums/animation.h"
#include "core/enums/battle.h"
#include "core/enums/battle_events.h"
#include "core/enums/battle_options.h"
#include "core/enums/campaigns.h"
#include "core/enums/items.h"
#include "core/enums/screens.h"
#include "core/enums/stages.h"
#include "engine/text/text.h"
#include "lobby/scenario/ScenarioParam.h"

using namespace engine;

namespace pack {

namespace {

// Each sheet has entries of the form "columns: reference". Spaces part columns that share a
// reference, and semicolons stand between entries, so neither a semicolon nor a colon may occur
// within a reference. The pieces of a long text are joined as they are, which is why a semicolon
// has to be written even at the end of a piece. A reference with slashes is a bundle, a kind and a
// name with {0} for the cell, or, with state or object in the middle, a column of the same row
// comes first. One without slashes is a sheet, an enumeration, a text or a word that referenceIn
// resolves.
constexpr std::pair<std::string_view, std::string_view> kReferences[] = {
    // --- Characters
    {"Character",
     "Name: text+500000+600000; Desc: text; Icon: icon/texture/Set_Chara_{0}; Model: "
     "unit/template/{0}_G; WakeReqGroup: "
     "ItemReqList;"
     "CharBOSetList: BattleOptionSet; InitWeapon: Weapon; InitCostume: Costume; InitAddStageID: Stage;"
     "InitSkillSlot1 InitSkillSlot2 InitSkillSlot3 InitSkillSlot4: CharacterSkillPassive;"
     "StartDrt WinDrt_01 USkillDrt_01: director/awaited/{0}; WinDrt_02 GroggyDrt_02 ResurrectionDrt_02 "
     "DieDrt_02 BuyDrt GradeUpDrt: director/template/{0}; EffTarget: effect/template/{0};"
     "MonType: Unit.eMonType; Type: Player.eCharAttrType; FxSndArmorHit FxSndArmorBreak: sound/sound/{0};"
     "Hit_01 Hit_02 Hit_03 Hit_04: Model/state/{0}_G; AI: ai/file/{0};"
     "SpriteIcon: favor/atlas/{0}; PreferenceStep1 PreferenceStep2: Item; PreferenceLevelGroup: LevelUp; "
     "PreferenceBuff: Buff"},
    {"CharacterSkillPassive",
     "CharacterID: Character; Name Desc: text; Icon UpIcon: ui/sprite/{0}; ParentsID: CharacterSkillPassive;"
     "Type: eCHARSKILLPASSIVETYPE; CondType: eCHARSKILLCONDITION; CommandIndex: eActionCommand; "
     "ItemReqListID: ItemReqList; SkillMovie: movie/file/{0};"
     "CharAddBOSetID1 CharAddBOSetID2: BattleOptionSet"},
    {"Costume",
     "CharacterID: Character; Name: text; Icon: icon/texture/{0}; StoreID: Store;"
     "Model HairModel: item/template/{0}"},
    {"AwakeSkill",
     "Name Desc: text; Icon: icon/texture/{0}; ItemReqListID: ItemReqList;"
     "SptAddBOSetID1 SptAddBOSetID2: BattleOptionSet"},
    {"Buff", "Name: text"},
    {"LobbyAnimation",
     "Character: Character; Name Desc: text; Icon: ui/sprite/{0}; Animation: eAnimation; Face: "
     "eFaceAnimation"},

    // --- Equipment and growth
    {"Weapon",
     "Name Desc SkillEffectName SkillEffectDesc: text; Icon: icon/texture/{0}; ModelR ModelL: "
     "item/template/{0};"
     "SubModelR SubModelL Sub2ModelR Sub2ModelL: item/template/{0}; AddedUnitWeapon: unit/template/{0}; "
     "WpnBOWorkTypeValue: eActionCommand;"
     "CharacterID: Character;"
     "WpnDepotSetFlag: WpnDepotSet; LevelUpGroup: LevelUp; WpnAddBOSetID1 WpnAddBOSetID2: BattleOptionSet;"
     "WakeReqGroup: ItemReqList; EnchantGroup: Enchant; Decomposition: Random; AcquisitionID: Acquisition"},
    {"Card",
     "Name: text+800000+900000; Desc Greetings SkillEffectName SkillEffectDesc MainSkillEffectName "
     "MainSkillEffectDesc: text;"
     "Icon: icon/texture/{0}; Icon: card/texture/{0}_1; LevelUpGroup FavorGroup: LevelUp;"
     "WakeReqGroup: ItemReqList; EnchantGroup: Enchant; Decomposition: Random;"
     "SptAddBOSetID1 SptAddBOSetID2 SptMainBOSetID1 SptMainBOSetID2: BattleOptionSet; AcquisitionID: "
     "Acquisition; SpriteIcon: favor/atlas/{0}"},
    {"Gem",
     "Name Desc: text; Icon: icon/texture/{0}; LevelUpGroup: LevelUp; WakeReqGroup OptResetReqGroup: "
     "ItemReqList;"
     "RandOptGroup: GemRandOpt; AcquisitionID: Acquisition"},
    {"GemRandOpt", "Name Desc: text"},
    {"BadgeOpt", "Name Desc: text; Icon: icon/texture/{0}"},
    {"CardFormation",
     "Name Desc: text; CardID1 CardID2 CardID3: Card; FormationBOSetID1 FormationBOSetID2: BattleOptionSet"},
    {"Enchant", "ItemReqListID: ItemReqList"},
    {"ItemReqList", "ItemID1 ItemID2 ItemID3 ItemID4: Item"},

    // --- Items, stores and rewards
    {"Item", "Name Desc: text; Icon: icon/texture/{0}; Type: eITEMTYPE; AcquisitionID: Acquisition"},
    {"Store",
     "BuyNotStoreID NeedBuyStoreID ConnectStoreID: Store; ProductType PurchaseType: eREWARDTYPE;"
     "ProductIndex PurchaseIndex: reward; BonusGoodsType: eGOODSTYPE"},
    {"StoreRoom", "ProductType: eREWARDTYPE; ProductIndex: reward; PurchaseType: eGOODSTYPE"},
    {"RotationGacha",
     "Name Desc: text; Banner Image: temp/texture/{0}; StoreID1 StoreID2 StoreID3 StoreID4: Store"},
    {"Random", "ProductType: eREWARDTYPE; ProductIndex: reward"},
    {"MonthlyFee", "RewardID D_RewardID: Random; SendMailTypeID: eMailType"},
    {"UnexpectedPackage", "Value1: Character; ConnectStoreID: Store"},
    {"UserMark", "Name Desc GetDesc: text; Icon: icon/texture/{0}"},
    {"RankUPReward", "RewardGroupID: Random; SendMailTypeID: eMailType; MessageString: text"},

    // --- Stages, events and missions
    {"Stage",
     "Name Desc MissionDesc: text; Icon: story/texture/{0}; StageType: eSTAGETYPE; Chapter: chapter;"
     "Condi_Type: eSTAGE_CONDI; ClearCondition: World.eClearMode;"
     "LimitStage NextStage: Stage; LevelPB: background/template/{0}; N_DropID Luck_DropID Condi_DropID: "
     "Random; BGM AmbienceSound: sound/sound/{0}; ScenarioDrt_Start ScenarioDrt_BossAppear "
     "ScenarioDrt_BossDie ScenarioDrt_EndMission ScenarioDrt_AfterEndMission: director/awaited/{0};"
     "ScenarioID_BeforeStart ScenarioID_AfterStart ScenarioID_BeforeBossAppear ScenarioID_EndMission: "
     "Scenario;"
     "Mission_00 Mission_01 Mission_02: StageMission; LoadingTip: LoadingTip; StageBOSet: StageBOSet"},
    {"SecretQuestLevel",
     "GroupID: Stage; ClearCondition: World.eClearMode; LevelPB: background/template/{0}; MissionDesc: text; "
     "LoadingTip: LoadingTip;"
     "BGM AmbienceSound: sound/sound/{0}"},
    {"SecretQuestBOSet", "StageBOSet: StageBOSet"},
    {"EventSet",
     "EventItemID1 EventItemID2 EventItemID3 EventItemID4 EventItemID5 EventItemID6: Item; Name Desc: text;"
     "EventType: eEventRewardKind; MainBGSpr BannerBGSprNOW BannerBGSprPAST StageBG EventRuleBG: "
     "temp/texture/{0}"},
    {"EventExchangeReward",
     "EventID: EventSet; ReqItemID1 ReqItemID2 ReqItemID3: Item; ProductType: eREWARDTYPE; ProductIndex: "
     "reward"},
    {"EventResetReward", "EventID: EventSet; ProductType: eREWARDTYPE; ProductIndex: reward"},
    {"Achieve", "Name Desc: text; RewardGoods: eGOODSTYPE"},
    {"DailyMission",
     "GroupID: DailyMissionSet; Desc: text; MissionType: eMISSIONTYPE; RewardGroupID: Random"},
    {"DailyMissionSet", "EventTarget: eEventTarget; Name Desc: text; RewardGroupID: Random"},
    {"WeeklyMissionSet",
     "WMCon0 WMCon1 WMCon2 WMCon3 WMCon4 WMCon5 WMCon6: eMISSIONTYPE; RewardGroupID: Random"},
    {"PassSet",
     "N_RewardID S_RewardID: Random; SendMailTypeID_N SendMailTypeID_S: eMailType; PassStoreID: Store"},
    {"PassMission", "PassID: PassSet; Desc: text"},
    {"LoginBonus",
     "RewardGroupID: Random; SendMailTypeID: eMailType; NextGroupID: LoginBonus; BGimg: icon/texture/{0}"},
    {"LoginEvent", "EventTarget: eEventTarget; SendMailTypeID: eMailType; RewardGroupID: Random"},

    // --- Facilities, rooms, arena and factions
    {"Facility",
     "Name Desc EffectDesc: text; Icon: icon/texture/Set_{0}; Model: room/template/{0}; ParentsID: Facility; "
     "LevelUpItemReq: "
     "ItemReqList"},
    {"FacilityItemCombine", "Name Desc: text; ItemID: Item; ItemReqGroup: ItemReqList"},
    {"FacilityOperationRoom", "Name Desc: text; ProductType: eREWARDTYPE; ProductIndex: reward"},
    {"FacilityTradeAddon", "Name Desc: text; AddItemID: Item"},
    {"CardDispatchSlot", "OpenGoods ChangeGoods: eGOODSTYPE"},
    {"CardDispatchMission", "Name: text; RewardType: eREWARDTYPE; RewardIndex: reward"},
    {"RoomAction", "Name: text; CharacterID: Character; StoreRoomID: StoreRoom"},
    {"RoomFigure",
     "Name: text; Icon IconBuy: icon/texture/{0}; Model: figure; ContentsType: eContentsPosKind;"
     "ContentsIndex: contents; CharacterID: Character; StoreRoomID: StoreRoom"},
    {"RoomFunc", "RoomTheme: RoomTheme; Name: text; Icon: icon/texture/{0}; StoreRoomID: StoreRoom"},
    {"RoomTheme",
     "Name: text; Icon: icon/texture/{0}; Bgm: Sound; InitFunc: RoomFunc; StoreRoomID: StoreRoom"},
    {"LobbyTheme", "Name: text; Icon: icon/texture/{0}; Bgm: Sound; Prefab: room/template/{0}"},
    {"ArenaGrade", "Name: text; Icon: ui/sprite/{0}"},
    {"ArenaReward", "RewardGroupID: Random"},
    {"ArenaTower",
     "ClearCondition: World.eClearMode; BGImg: story/texture/{0}; Name Desc MissionDesc: text; LevelPB: "
     "background/template/{0};"
     "LoadingTip: LoadingTip; BGM: sound/sound/{0};"
     "RewardType: eREWARDTYPE; RewardIndex: reward"},
    {"NPCUserData", "MarkID: UserMark"},
    {"InfluenceInfo",
     "GroupID: InfluenceMissionSet; Name Desc: text; Icon: icon/texture/{0}; RewardGroupID: Random"},
    {"InfluenceMission",
     "GroupID: InfluenceMissionSet; Desc: text; MissionType: eMISSIONTYPE; RewardGroupID: Random"},
    {"InfluenceMissionSet", "Name Desc: text; RewardGroupID: Random; EventItemID: Item"},
    {"InfluenceRank", "RewardGroupID: Random"},

    // --- The client's battle
    {"BattleOption",
     "CheckTimingType: eBOTimingType; BOPreCondType BOCondType: eBOConditionType;"
     "BOAtkCondType: eBOAtkConditionType; BOTarType: eBOTargetType; BOBuffType: eBuffDebuffType;"
     "BOFuncType: eBOFuncType; BOAddCallTiming: eBOAddCallTiming; BOAddBOSetID: BattleOptionSet;"
     "BOBuffIconType: eBuffIconType"},
    {"BattleOptionSet",
     "BattleOptionID: BattleOption; BOReferenceSetID: BattleOptionSet; MinionIds: Monster;"
     "BOAction: eActionCommand; BOProjectile: projectile/template/{0};"
     "BOEffectType: EffectManager.eType; BONoDelayStartEffId BOStartEffectId BOEndEffectId BOEffectIndex "
     "BOEffectIndex2: CommonEffect"},
    {"Monster",
     "Name: text; MonType: Unit.eMonType; Grade: Unit.eGrade; MonBOSetList: BattleOptionSet; AllDropItemID "
     "RandomDropItemID: RandomDrop;"
     "ModelPb: unit/template/{0}; Portrait: icon/texture/{0}; Child ChangeId MinionId: Monster; "
     "BossAppear: director/awaited/{0}; DieDrt: director/template/{0};"
     "FxSndArmorHit FxSndArmorBreak HitSnd: sound/sound/{0};"
     "EffBossHit: effect/template/{0}; Hit_01 Hit_02 Hit_03 Hit_04: ModelPb/state/{0}; AI: ai/file/{0}"},
    {"CommonEffect", "Type: EffectManager.eType; EffectPrefab: effect/template/{0}; Sound: sound/sound/{0}"},
    {"DropItem", "ItemAddBOSetID1: BattleOptionSet; ModelPb: item/template/{0}"},
    {"RandomDrop", "DropItemIndex: DropItem"},
    {"StageBOSet", "Desc: text; Icon: ui/sprite/{0}; StageBOSetList: BattleOptionSet"},
    {"StageMission", "Desc: text; ConditionCompareType: eCompareType"},
    {"MiniGameShoot",
     "ModelPb: background/template/{0}; Hitsnd: sound/sound/{0}; Hitsnd: sound/sound/{0}_Failed"},
    {"NPCCharRnd", "MarkID: UserMark"},

    // --- The client's screens
    {"Acquisition", "Desc: text; Type: eUIMOVEFUNCTIONTYPE"},
    {"Book", "Group: eBookGroup; Desc: text; AcquisitionID: Acquisition"},
    {"BookMonster", "Name: text+3000+4000; Icon: icon/texture/{0}; RoomFigureID: RoomFigure"},
    {"Chapter", "Name Desc: text; Bg: story/texture/{0}"},
    {"FacilityTradeHelp", "Name Desc: text; Icon: ui/sprite/{0}"},
    {"GachaTab", "StoreID1 StoreID2: StoreDisplayGoods; Name: text; TabIcon BGTaxture: ui/sprite/{0}"},
    {"GoodsIcon", "Icon: icon/texture/{0}"},
    {"HelpBuffDebuff", "Desc: text; Icon: ui/sprite/{0}"},
    {"HelpCharInfo", "CharID StrongID WeakID: Character"},
    {"HelpEnemyInfo", "Name Desc: text; Icon: icon/texture/{0}"},
    {"HowToBeStrong",
     "Name Detail Desc BtnText: text; Atlas: ui/atlas/{0}; Icon: ui/sprite/{0}; ItemID1 ItemID2 ItemID3 "
     "ItemID4 ItemID5: Item"},
    {"LoadingTip", "Name Desc: text"},
    {"Menu", "Name: text; Icon: ui/sprite/{0}"},
    {"StoreDisplayGoods",
     "StoreID ShowHaveStoreID HideHaveStoreID: Store; Name Description: text; Icon: icon/texture/{0};"
     "MarkIcon: ui/sprite/{0}; CharacterID: Character"},
    {"Tutorial",
     "Desc: text; HUDSprite: ui/sprite/{0}; Popup: ui/template/{0}; PopupObject: Popup/object/{0}"},
    {"WpnDepotSet", "Name: text"},

    // --- The two configurations
    {"GameConfig",
     "_InitWeaponList: Weapon; _InitGemList: Gem; _InitCardList: Card; _InitItemList: Item; "
     "_InitCostumeList: Costume;"
     "_InitFigureList: RoomFigure; _InitUserMarkList: UserMark; _InitRoomID: RoomTheme; "
     "_CharLoginMsgStringIdx: text;"
     "_SecretQuestOpenKind _StageTypeOpenIDList _ShowStageHand: Stage"},
    {"BattleConfig", "CheerEffBOList: BattleOptionSet; CheerEffDescList: text"},

    // --- Sounds and stories
    {"Sound", "Type: SoundManager.eType; Path: sound/sound/{0}"},
    {"VoiceArenaType", "CharID ConnectChar: Character"},
    {"Info", "Name: system/table/{0}"},
    {"Scenario", "Type: eScenarioType; TremIndex TremLogOnly: Scenario_Trem.Trem"},
};

// Hides the type of an enumeration behind two plain functions that speak of int64_t, so that
// enumerations of different types fit into one map and can be chosen by a name known only at run
// time.
struct Members {
  // Nothing when the enumeration has no such member.
  std::optional<int64_t> (*number)(std::string_view member);
  std::string_view (*name)(int64_t number);  // empty when no member has it
};

// One constant for each enumeration E. The lambdas capture nothing, so they turn into plain
// function pointers; all they know of E is in their code. Both directions rest on the entries of
// E, so a new member needs no change here.
template <class E>
constexpr Members kMembers = {[](std::string_view member) {
                                // The value is checked before it is made a number: 0 may be a real
                                // member and can't stand for an unknown name.
                                const std::optional<E> value = enumValue<E>(member);
                                return value ? std::optional<int64_t>(toNumber(*value)) : std::nullopt;
                              },
                              [](int64_t number) {
                                // Goes through the entries in their order, so where two members
                                // share a number, the first one gives the name.
                                for (const EnumEntry<E>& entry : enumEntries<E>())
                                  if (toNumber(entry.value) == number) return entry.name;
                                return std::string_view();
                              }};

// The keys must be spelled just as in kReferences, with a dot between class and enumeration where
// the name has both. An enumeration that is used there but absent here would pass for a sheet:
// checkCell would look for a row with that key and report it as missing, and readRow would leave
// its names unreplaced. eREWARDTYPE, eSTAGETYPE and eContentsPosKind are also asked for by name in
// referenceIn, to read the kind of a row.
const std::map<std::string_view, Members> kEnumerations = {
    {"EffectManager.eType", kMembers<EffectManager::eType>},
    {"Player.eCharAttrType", kMembers<Player::eCharAttrType>},
    {"SoundManager.eType", kMembers<SoundManager::eType>},
    {"Unit.eGrade", kMembers<Unit::eGrade>},
    {"Unit.eMonType", kMembers<Unit::eMonType>},
    {"World.eClearMode", kMembers<World::eClearMode>},
    {"eActionCommand", kMembers<eActionCommand>},
    {"eAnimation", kMembers<eAnimation>},
    {"eBOAddCallTiming", kMembers<eBOAddCallTiming>},
    {"eBOAtkConditionType", kMembers<eBOAtkConditionType>},
    {"eBOConditionType", kMembers<eBOConditionType>},
    {"eBOFuncType", kMembers<eBOFuncType>},
    {"eBOTargetType", kMembers<eBOTargetType>},
    {"eBOTimingType", kMembers<eBOTimingType>},
    {"eBookGroup", kMembers<eBookGroup>},
    {"eBuffDebuffType", kMembers<eBuffDebuffType>},
    {"eBuffIconType", kMembers<eBuffIconType>},
    {"eCHARSKILLCONDITION", kMembers<eCHARSKILLCONDITION>},
    {"eCHARSKILLPASSIVETYPE", kMembers<eCHARSKILLPASSIVETYPE>},
    {"eCompareType", kMembers<eCompareType>},
    {"eContentsPosKind", kMembers<eContentsPosKind>},
    {"eEventRewardKind", kMembers<eEventRewardKind>},
    {"eEventTarget", kMembers<eEventTarget>},
    {"eFaceAnimation", kMembers<eFaceAnimation>},
    {"eGOODSTYPE", kMembers<eGOODSTYPE>},
    {"eITEMTYPE", kMembers<eITEMTYPE>},
    {"eMISSIONTYPE", kMembers<eMISSIONTYPE>},
    {"eMailType", kMembers<eMailType>},
    {"eREWARDTYPE", kMembers<eREWARDTYPE>},
    {"eSTAGETYPE", kMembers<eSTAGETYPE>},
    {"eSTAGE_CONDI", kMembers<eSTAGE_CONDI>},
    {"eScenarioType", kMembers<eScenarioType>},
    {"eUIMOVEFUNCTIONTYPE", kMembers<eUIMOVEFUNCTIONTYPE>},
};

using Columns = std::map<std::pair<std::string, std::string>, std::string>;  // sheet and column

// Splits the list into one entry for each sheet and column. "Name Desc: text" under AwakeSkill
// becomes two entries, (AwakeSkill, Name) and (AwakeSkill, Desc), both with "text". The map owns
// copies of the strings, because the pieces made by split are gone after each round of the loop.
Columns readReferences() {
  Columns columns;
  for (const auto& [sheet, references] : kReferences)
    for (const std::string& reference : split(references, U';')) {
      // The part behind the colon is read below without a test, so each entry needs one. That is
      // also why no semicolon follows the last entry of a sheet.
      const std::vector<std::string> sides = split(reference, U':');
      // The blank behind a semicolon would give a column without a name, which is left out, and
      // the one behind the colon is trimmed off the reference. A column that is given twice for
      // one sheet keeps the later reference.
      for (const std::string& column : split(sides[0], U' '))
        if (!column.empty()) columns[{std::string(sheet), column}] = trimmed(sides[1]);
    }
  return columns;
}

}  // namespace

// Both names have to match exactly, including case and underscores. The answer is a view into the
// map below and stays valid as long as that does, so callers may keep it without a copy. A sheet
// or column that isn't listed gives an empty view, at which checkCell stops, so a new column goes
// unchecked until it is listed.
std::string_view referenceOf(std::string_view sheet, std::string_view column) {
  // Built at the first call and never changed afterwards, which keeps the views handed out before
  // valid. The list is split only once, though the question comes for each cell.
  static const Columns columns = readReferences();
  // The map compares pairs of std::string, so the views are copied to make a key.
  const auto found = columns.find({std::string(sheet), std::string(column)});
  return found == columns.end() ? std::string_view() : found->second;
}

// Chooses where the index of a reward points by the number of its kind: 2 gives Character, 7 gives
// Item. Kind 1 gives the name of an enumeration instead of a sheet, so such an index is a member
// of eGOODSTYPE, and readRow replaces its name by the number like that of other enumerations.
std::string_view rewardReference(int64_t kind) {
  // The place in the list is the number of the kind, from 0 to 20, so an entry may not be moved or
  // left out; several kinds share the sheet Random. A new kind needs its sheet at the place of its
  // number.
  constexpr std::string_view kSheets[] = {
      // by eREWARDTYPE
      "Random",   "eGOODSTYPE", "Character",  "Weapon",     "Gem",        "Card",           "Costume",
      "Item",     "RoomTheme",  "RoomFunc",   "RoomAction", "RoomFigure", "UserMark",       "Random",
      "BadgeOpt", "PassSet",    "MonthlyFee", "Buff",       "LobbyTheme", "LobbyAnimation", "Random"};
  // The size is taken as a signed number, so that -1, which referenceIn gives for an unknown name,
  // isn't turned into a huge one by the comparison. Both -1 and 21 give an empty view, and the
  // index is then not checked.
  return kind >= 0 && kind < std::ssize(kSheets) ? kSheets[kind] : std::string_view();
}

// The column Chapter is the key of a Chapter only in stages of these two types. In others the
// empty answer leaves its number unchecked, so a type whose stages come to use chapters has to be
// added here.
std::string_view chapterReference(int64_t stageType) {
  const bool isListed = stageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY) ||
                        stageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK);
  return isListed ? "Chapter" : "";
}

// Chooses the sheet for the contents of a figure. A figure of a monster is looked up in
// BookMonster and not in Monster, so its index must be a key of that sheet. For weapons,
// referenceIn also takes the model from another bundle, so a new kind may need a change in both
// places.
std::string_view contentsReference(int64_t kind) {
  switch (static_cast<eContentsPosKind>(kind)) {
    case eContentsPosKind::COSTUME: return "Costume";
    case eContentsPosKind::MONSTER: return "BookMonster";
    case eContentsPosKind::WEAPON: return "Weapon";
    // Takes in the other kinds as well as -1 from an unknown name; their index isn't checked.
    default: return {};
  }
}

// Callers ask this first to tell an enumeration from a sheet, as both are written as a bare name:
// "eMailType" is one, "Weapon" and an empty reference are not.
bool isEnumeration(std::string_view reference) { return kEnumerations.contains(reference); }

// Gives nothing both for an unknown enumeration and for an unknown member. A caller that has to
// tell these apart asks isEnumeration before, as readRow does; referenceIn makes -1 of either.
std::optional<int64_t> enumerationValue(std::string_view enumeration, std::string_view member) {
  const auto found = kEnumerations.find(enumeration);
  return found == kEnumerations.end() ? std::nullopt : found->second.number(member);
}

// The way back, from a number to its name. readRow uses it to refuse a number that has a name and
// to say which name to write. An empty view means that no member has the number, or that the
// enumeration is unknown, and readRow then lets the number stand.
std::string_view enumerationMember(std::string_view enumeration, int64_t number) {
  const auto found = kEnumerations.find(enumeration);
  return found == kEnumerations.end() ? std::string_view() : found->second.name(number);
}

}  // namespace pack
