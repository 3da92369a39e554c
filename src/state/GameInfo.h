#pragma once
// GameInfo: everything the client knows of the account, and the player's choices between screens.
//
// The server owns the account; these are its copies, changed only by its answers. What is asked of a server
// is the matter of src/requests/. Main thread only.
//
// Lists keep the server's order, and lookups give the first match; null, -1, 0 or false says that there is
// none. An id of 64 bits names one owned thing, one of 32 bits a row of the tables: GetItemData knows them
// apart by that alone, so never widen a table id. Fields marked "login" are emptied by every login, the
// others are replaced by their own answers or stay.
//
// Each answer of a server has an operation that applies it: Set... replaces a list by what the record holds,
// Add... appends, Update... changes entries that are held and skips others, Apply... appends these. None
// reports a failure, and what names a thing or a table row that isn't there is skipped.

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "engine/kit/time_server.h"
#include "net/records/account.h"
#include "net/records/figure_room.h"
#include "net/records/reward_answers.h"
#include "state/IdList.h"
#include "state/records/places.h"
#include "state/records/rankings.h"
#include "state/records/rooms.h"
#include "state/records/server.h"
#include "state/records/stages.h"
#include "state/records/teams.h"
#include "state/records/user.h"

struct BattleConfig;
struct GameConfig;
struct PktInfoArenaGameStartAck;
struct PktInfoStageGameResultAck;
struct PktInfoStageGameStartAck;

// For whoever looks up rows: the game's table, an empty one until it was read.
const GameTable& Rows();

// What a field below holds at first. Only the constructor can make it: compiled here it would cost every file
// that knows the account.
template <class Record>
Shared<Record> NewRecord();

class GameInfo : public FMonoSingleton<GameInfo> {
  CLASS(GameInfo, FMonoSingleton<GameInfo>)

  // --- Data assets; null until the bundle "system" was read. LoadTable reads them, again after a patch.
  void LoadTable();
  std::shared_ptr<const ::GameConfig> GameConfig;
  std::shared_ptr<const ::BattleConfig> BattleConfig;
  std::shared_ptr<const ::GameTable> GameTable;
  std::shared_ptr<const ::GameClientTable> GameClientTable;

  bool netFlag = false;      // the game server answers; without it the device itself does
  bool IsConnected = false;  // to the active server
  engine::TimeServer TimeServer;

  // --- The account
  Shared<::ServerData> ServerData = NewRecord<::ServerData>();
  Shared<::UserData> UserData = NewRecord<::UserData>();
  SharedList<StoreData> StoreList;              // login
  SharedList<AchieveData> AchieveList;          // login
  SharedList<CharData> CharList;                // login
  SharedList<WeaponData> WeaponList;            // login
  SharedList<GemData> GemList;                  // login
  SharedList<CardData> CardList;                // login
  SharedList<ItemData> ItemList;                // login
  SharedList<FacilityData> FacilityList;        // login
  SharedList<StageClearData> StageClearList;    // login
  SharedList<WeaponBookData> WeaponBookList;    // login
  SharedList<CardBookData> CardBookList;        // login
  SharedList<MonsterBookData> MonsterBookList;  // login
  SharedList<TimeAttackClearData> TimeAttackClearList;
  SharedList<TimeAttackRankData> TimeAttackRankList;
  SharedList<GllaMissionData> GllaMissionList;
  std::vector<int32_t> CostumeList;     // login
  std::vector<int32_t> RoomActionList;  // login
  std::vector<int32_t> RoomThemaList;   // login
  std::vector<int32_t> RoomFigureList;  // login
  std::vector<int32_t> RoomFuncList;    // login
  std::vector<int32_t> UserMarkList;
  SharedList<RoomThemeSlotData> RoomThemeSlotList;              // login
  SharedList<RoomThemeFigureSlotData> RoomThemeFigureSlotList;  // login
  SharedList<MailData> MailList;
  SharedList<EventSetData> EventSetDataList;  // login
  bool RoomThemeFigureDetailInfo = false;
  Shared<::UserBattleData> UserBattleData = NewRecord<::UserBattleData>();
  SharedList<BadgeData> BadgeList;
  std::vector<int64_t> TeamcharList;
  Shared<TeamData> MatchTeam = NewRecord<TeamData>();
  Shared<ArenaRankingListData> ArenaRankingList = NewRecord<ArenaRankingListData>();
  Shared<TeamData> ArenaRankerDetialData = NewRecord<TeamData>();
  SharedList<::PassMissionData> PassMissionData;
  Shared<::CommunityData> CommunityData = NewRecord<::CommunityData>();
  Shared<RoomThemeSlotData> FriendRoomSlotData = NewRecord<RoomThemeSlotData>();
  SharedList<RoomThemeFigureSlotData> FriendRoomFigureSlotList;
  Shared<::UserMonthlyData> UserMonthlyData = NewRecord<::UserMonthlyData>();
  Shared<::UserBuffEffectData> UserBuffEffectData = NewRecord<::UserBuffEffectData>();
  Shared<::WeaponArmoryData> WeaponArmoryData = NewRecord<::WeaponArmoryData>();
  SharedList<MyDyeingData> DyeingDataList;
  std::map<int32_t, SharedList<UnexpectedPackageData>> UnexpectedPackageDataDict;  // by the package's kind
  std::vector<int32_t> UserLobbyThemeList;
  std::vector<int32_t> CardFormationFavorList;
  Shared<::InfluenceMissionData> InfluenceMissionData = NewRecord<::InfluenceMissionData>();
  Shared<::InfluenceData> InfluenceData = NewRecord<::InfluenceData>();
  Shared<::InfluenceRankData> InfluenceRankData = NewRecord<::InfluenceRankData>();
  Shared<RotationGachaData> ServerRotationGachaData = NewRecord<RotationGachaData>();
  Shared<RotationGachaData> UserRotationGachaData = NewRecord<RotationGachaData>();
  Shared<::DailyMissionData> DailyMissionData = NewRecord<::DailyMissionData>();
  Shared<::WeekMissionData> WeekMissionData = NewRecord<::WeekMissionData>();
  SharedList<Dispatch> Dispatches;  // login
  int32_t MailTotalCount = 0;       // that the server holds
  int32_t ServerMigrationCountOnWeek = 0;

  // --- The next battle
  bool CharSelete = false;     // the first character is still to be chosen
  bool ContinueStage = false;  // takes up a saved run
  bool IsTowerStage = false;
  int32_t SelecteStageTableId = 0;
  int32_t SelecteSecretQuestLevelId = 0;
  int32_t SelecteSecretQuestBOSetId = 0;
  int32_t SelectMultipleIndex = 0;
  int32_t MaxNormalBoxCount = 0;
  bool MultibleGCFlag = false;
  bool bFastStageClear = false;  // the stage had no clear record yet
  int64_t SeleteCharUID = -1;
  int32_t SelectedCardFormationTID = 0;
  const ::GameTable::CardFormation::Param* CardFormationTableData = nullptr;
  SharedList<AllyPlayerData> ListAllyPlayerData;
  int32_t PVPGameSpeedType = 1;
  bool PVPAutoSupporter = true;
  bool ArenaATK_Buff_Flag = false;
  bool ArenaDEF_Buff_Flag = false;
  bool ArenaGold_Buff_Flag = false;
  int32_t TowerClearID = -1;
  std::vector<int64_t> TowercharList;
  SharedList<TeamData> TowerFriendTeamData;
  Shared<::ArenaTowerFriendContainer> ArenaTowerFriendContainer = NewRecord<::ArenaTowerFriendContainer>();

  // --- The last answers to its start and its end
  std::shared_ptr<const PktInfoStageGameStartAck> PktStageGameStart;
  std::shared_ptr<const PktInfoStageGameResultAck> PktStageGameStartResult;
  std::shared_ptr<const PktInfoArenaGameStartAck> PktArenaGameStart;

  // --- Results of the last one
  int32_t StageClearID = -1;
  bool bStageFailure = false;
  bool ArenaGameEnd_Flag = false;
  bool bArenaLose = false;
  SharedList<RewardData> RewardList;                     // of the last rewards, for the popups
  std::shared_ptr<const PktInfoProductPack> PktProduct;  // that the last stage or dispatch brought
  int32_t RewardGachaSupporterPoint = 0;
  int32_t RewardGachaDesirePoint = 0;
  Shared<::GameResultData> GameResultData = NewRecord<::GameResultData>();
  Shared<::FacilityResultData> FacilityResultData = NewRecord<::FacilityResultData>();

  // --- Other choices between screens
  std::string YouTubeLink;
  eAccountType UsedAccountTypeInGetLink = eAccountType::DEFAULT;
  Shared<RoomThemeSlotData> UseRoomThemeData = NewRecord<RoomThemeSlotData>();  // the room being edited
  SharedList<RoomThemeFigureSlotData> UseRoomThemeFigureList;
  std::shared_ptr<PktInfoRoomThemeSlotDetail> RoomThemeSlotDetail = NewRecord<PktInfoRoomThemeSlotDetail>();
  int64_t FriendRoomUserUUID = 0;
  int64_t FriendRoomSaveUserUUID = 0;
  NESTED_ENUM(eCommunityUserInfoGetType, int32_t, NONE = 0, ARENA = 1, ARENATOWER = 2)
  eCommunityUserInfoGetType CommunityUserInfoGetType = eCommunityUserInfoGetType::NONE;
  bool IsShowServerRelocateNotice = false;
  bool IsServerRelocate = false;
  bool IsServerRelocateComplete = false;
  std::string ServerRelocateID;

  // --- Things that are new to the player, by unique id; icons by table id. A thing is new from the moment it
  // was gained until the player leaves the inventory, also over restarts. AddNewCard(uid) notes it
  // in NewCardList, SaveNewCard() stores that list and sets the flags of the records; icons have none.
#define NEW_MARKS(Thing, Id)                                               \
  IdList<Id> New##Thing##List;                                             \
  void AddNew##Thing(Id id) { New##Thing##List.add(id); }                  \
  bool IsNew##Thing(Id id) const { return New##Thing##List.contains(id); } \
  void LoadNew##Thing();                                                   \
  void SaveNew##Thing();                                                   \
  void DeleteNew##Thing();
  NEW_MARKS(Card, int64_t)
  NEW_MARKS(Weapon, int64_t)
  NEW_MARKS(Gem, int64_t)
  NEW_MARKS(Item, int64_t)
  NEW_MARKS(Badge, int64_t)
  NEW_MARKS(Icon, int32_t)
#undef NEW_MARKS

  // --- Records by unique id
  Shared<CharData> GetCharData(int64_t uid) const;
  Shared<WeaponData> GetWeaponData(int64_t uid) const;
  Shared<GemData> GetGemData(int64_t uid) const;
  Shared<CardData> GetCardData(int64_t uid) const;
  Shared<ItemData> GetItemData(int64_t uid) const;
  Shared<BadgeData> GetBadgeData(int64_t uid) const;
  Shared<MailData> GetMailData(uint64_t uid) const;

  // --- Records by table id or place
  Shared<CharData> GetCharDataByTableID(int32_t tableid) const;
  Shared<CardData> GetCardDataByTableId(int32_t tid) const;
  Shared<ItemData> GetItemData(int32_t tableid) const;
  int32_t GetItemIDCount(int32_t tableid) const;  // of all its stacks
  Shared<StoreData> GetStoreData(int32_t tableid) const;
  Shared<AchieveData> GetAchieveData(int32_t groupid) const;
  Shared<FacilityData> GetFacilityData(int32_t tableid) const;
  Shared<RoomThemeSlotData> GetRoomThemeSlotData(int32_t slotnum) const;
  Shared<StageClearData> GetStageClearData(int32_t tableid) const;
  Shared<CardBookData> GetCardBookData(int32_t tableid) const;
  Shared<WeaponBookData> GetWeaponBookData(int32_t tableid) const;
  Shared<MonsterBookData> GetMonsterBookData(int32_t tableId) const;
  Shared<EventSetData> GetEventSetData(int32_t tableid) const;
  Shared<EventSetData> GetEventSetData(int32_t tableid, int32_t step) const;  // of an exchange
  Shared<TimeAttackClearData> GetTimeAttackClearData(int32_t stageId) const;
  Shared<TimeAttackRankData> GetTimeAttackRankData(int32_t stageId) const;
  Shared<TimeAttackRankUserData> GetTimeAttackRankUserData(int32_t stageId, int64_t uuid) const;
  Shared<MyDyeingData> GetDyeingData(int32_t tableId) const;

  // --- Characters; lists start with the main character
  int32_t GetCharDataIdx(int64_t uid) const;
  int32_t GetCharDataTableID(int64_t uid) const;
  int64_t GetMainCharUID() const { return UserData->MainCharUID; }
  Shared<CharData> GetMainChar() const { return GetCharData(GetMainCharUID()); }
  void GetCharList(SharedList<CharData>& list) const;  // appends
  void GetCharListTableData(std::vector<const ::GameTable::Character::Param*>& list) const;

  // --- Owned or not
  bool HasCostume(int32_t tableid) const;
  bool IsRoomThema(int32_t tableid) const;
  bool IsRoomAction(int32_t tableid) const;
  bool IsRoomFunc(int32_t tableid) const;
  bool IsUserMark(int32_t tableid) const;
  bool HasFigure(int32_t tableId) const;

  // --- Who has it
  Shared<WeaponData> GetEquipGemWeaponData(int64_t gemuid) const;
  Shared<CharData> GetEquipWeaponCharData(int64_t weaponuid) const;
  Shared<CharData> GetEquiCardCharData(int64_t carduid) const;
  Shared<FacilityData> GetEquipCharFacilityData(int64_t charuid) const;  // that trains the character
  Shared<FacilityData> GetEquiCardFacilityData(int64_t carduid) const;
  Shared<FacilityData> GetEquipWeaponFacilityData(int64_t weaponuid) const;
  Shared<BadgeData> GetEquipBadgeData(int64_t badgeuid) const;  // the badge itself, when it is placed

  // --- Rows of the tables
  const ::GameTable::Stage::Param* GetStageData(int32_t tableId) const;
  const ::GameTable::Character::Param* GetCharacterData(int32_t tableId) const;
  const ::GameClientTable::Monster::Param* GetMonsterData(int32_t tableId) const;

  // --- The player's standing, and the network
  bool IsNewYouTubeLink() const;  // the banner's video wasn't opened yet
  bool IsNewUser() const;         // the welcome event of the account runs
  bool IsComebackUser() const;    // the event for those who return runs
  bool IsTutorial() const;        // not finished yet; never in a build without one
  uint32_t TutorialStep() const;  // that requests name to the server; 0 after the tutorial
  bool IsConnect() const { return IsConnected; }
  // Now in the local frame, from a time server, which no player can set; else GetCurrentServerTime().
  DateTime GetNetworkTime();

  // --- Rooms. They are edited in UseRoomThemeData and UseRoomThemeFigureList, a copy that can be dropped.
  SharedList<RoomThemeFigureSlotData> GetFigureListRoomThemeInSlotData(int32_t slotnum) const;
  bool IsPlacementFigureInRoomTheme(int32_t slotNum, int32_t tableId) const;
  void UseRoomDataCopySelRoomSlot();              // the chosen room; without one the copy stays
  void UseRoomDataMoveRoom(int32_t roomtableid);  // an empty room of that theme
  void UseRoomDataClear();                        // no room

  // --- The login: SetPktInitData takes leave of the account held so far, ApplyLogin fills in the new one
  void SetPktInitData();
  void ApplyLogin(const PktInfoLoginCommon& common, const PktInfoDetailUser& user);
  void SetPktLoginCommonInfo(const PktInfoLoginCommon& common);
  void SetPktInfoUserReflashData(const PktInfoUserReflash& tables);  // also whenever the server reloads them
  void SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation);

  // --- Characters and what they wear
  void SetPktCharList(const std::vector<PktInfoChar>& chars);  // after the user, who has the lobby's places
  void AddPktCharList(const PktInfoChar& added);
  void SetPktCharSkillList(const PktInfoCharSkill& skills);
  void AddPktCharSkillList(const PktInfoCharSkill& skills);
  void SetPktAwakenSkillData(const PktInfoUserSkill& skills);
  void AddPktCharAniList(const PktInfoUIDValue& animations);
  void SetPktCostumeList(const PktInfoCostume& costumes);
  void AddPktCostumeList(const PktInfoCostume& costumes);

  // --- Equipment, items and their books
  void SetPktWeaponList(const PktInfoWeapon& weapons);
  void AddPktWeaponList(const PktInfoWeapon& weapons);
  void SetPktGemList(const PktInfoGem& gems);
  void AddPktGemList(const PktInfoGem& gems);
  void SetPktCardList(const PktInfoCard& cards);
  void AddPktCardList(const PktInfoCard& cards);
  void ApplySetCardPos();  // places every card on its character or facility, and nothing else there
  void SetPktItemList(const PktInfoItem& items);
  void AddPktItemList(const PktInfoItem& items);  // stacks that are held get their new count
  void SetPktBadgeList(const PktInfoBadge& badges);
  void AddPktBadgeList(const PktInfoBadge& badges);
  void SetPktInfoWpnDepotSet(const PktInfoWpnDepotSet& depot);
  void SetPktWeaponBookList(const PktInfoWeaponBook& book);
  void AddPktWeaponBookList(const PktInfoWeaponBook& book);
  void UpdatePktWeaponBookList(const PktInfoWeaponBook& book);
  void SetPktCardBookList(const PktInfoCardBook& book);
  void AddPktCardBookList(const PktInfoCardBook& book);
  void UpdatePktCardBookList(const PktInfoCardBook& book);
  void SetPktMonsterBookList(const PktInfoMonsterBook& book);
  void AddPktMonsterBookList(const PktInfoMonsterBook& book);
  void SetCardFormationFavor(const PktInfoCardFormaFavi& favourites);

  // --- Facilities and rooms
  void SetPktFacilityList(const PktInfoFacility& facilities);  // one for each row of the table, built or not
  void SetPktInfoRoomPurchase(const PktInfoRoomPurchase& owned);
  void SetPktInfoRoomPurchaseOne(const PktInfoRoomPurchase::Piece& owned);  // appends
  void SetPktInfoRoomThemeSlot(const PktInfoRoomThemeSlot& rooms);
  void SetPktInfoRoomThemeSlotOne(const PktInfoRoomThemeSlot::Piece& room);  // appends
  void SetPktInfoRoomFigureSlotAndClear(const PktInfoRoomFigureSlot& figures);
  void SetPktInfoRoomFigureSlot(const PktInfoRoomFigureSlot& figures);         // appends
  void SetPktInfoRoomThemeSlotDetail(const PktInfoRoomThemeSlotDetail& room);  // this room anew
  void AddPktUserMarkList(const PktInfoTIDList& marks);
  void SetPktLobbyTheme(const PktInfoLobbyTheme& owned);  // adds those not held yet
  void AddUserLobbyThemeList(const PktInfoTIDList& themes);

  // --- Stages and records
  void SetPktStageClearList(const PktInfoStageClear& stages);
  void AddPktStageClearList(const PktInfoStageClear& stages);
  void SetPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records);
  void AddPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records);
  void ApplyPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records);
  void ApplyPktInfoTimeAtkRankStageList(const PktInfoTimeAtkRankStageList& rankings);
  void ApplyPktInfoTimeAtkRankerDetailAck(const PktInfoTimeAtkRankerDetailAck& ranker);

  // --- Store, passes and packages
  void SetPktSaleStore(const PktInfoStoreSale& sales);
  void ApplyPktSaleStore(const PktInfoStoreSale& sales);
  void SetPktPassSetData(const PktInfoPass& passes);                 // passes that are held are refilled
  void SetPktPassMissionData(const PktInfoMission::Pass& missions);  // after the passes
  void UpdatePktPassMissionData(const PktInfoMission::Pass& missions);
  void EndPktPassMissions(const PktInfoTIDList& ended);
  void ApplyItemWithStoreID(int32_t storeId);  // a pass that was bought there runs until its end
  void SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees);
  void UpdatePktInfoMonthlyFee(const PktInfoMonthlyFee& fees);
  void SetPktInfoBuffEffect(const PktInfoEffect& buffs);
  void UpdatePktInfoBuffEffect(const PktInfoEffect& buffs);
  void SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages);
  void AddPktUnexpectedPackage(const PktInfoUnexpectedPackage& packages);
  bool AddPktUnexpectedPackagePiece(const PktInfoUnexpectedPackage::Piece& package);  // whether it was held
  // The next offer of each kind that runs and wasn't bought, the first to end in front.
  SharedList<UnexpectedPackageData> GetUnexpectedPackageFirstByType() const;

  // --- Missions, events and the rest
  void SetPktAchieves(const PktInfoAchieve& achieves);
  void ApplyPktInfoAchieve(const PktInfoAchieve& achieves);
  void ApplyPktMission(const PktInfoMission& missions);
  void SetPktInfluenceData(const PktInfoMission::Influ& missions);
  void ApplyPktMissionDailyData(const PktInfoMission::Daily& missions);
  void SetPktGllaMissionData(const PktInfoMission::Guerrilla& missions);
  void AddPktMissionGuerrilla(const PktInfoMission::Guerrilla& missions);  // those that are held are refilled
  void SetPktEventSetDataList(const PktInfoEventReward& events);
  void UpdatePktEventSetDataList(const PktInfoEventReward& events);
  void SetPktMailCount(uint32_t count);
  static inline HOOK(void(), ClearScreenValues);  // those that screens leave for each other

  // --- What the player gains and spends. ApplyProduct puts everything in the pack into the account and lists
  // it in RewardList, for the popups. Of a stage's result only what was drawn is listed. Stacked, a kind of
  // goods is one line, and an item shows its gain.
  void ApplyProduct(const PktInfoProductPack& pack, bool isGameResult, bool isStacked);
  void SetRewardListPktProduct(const PktInfoProductPack& pack, bool isStacked);  // before the pack is applied
  void AddPktNewChar(const PktInfoAddChar::Piece& added);                        // with all that came along
  void SetPktUserDataChange(const PktInfoUserDataChange& change);

  // Used as materials: no longer in the store, also where a screen still shows them.
  void ApplyPktInfoMaterCard(const PktInfoUIDList& used);
  void ApplyPktInfoMaterWeapon(const PktInfoUIDList& used);
  void ApplyPktInfoMaterGem(const PktInfoUIDList& used);
  void ApplyPktInfoMaterItem(const PktInfoConsumeItem& used);
  void ApplyPktInfoMaterItemGoods(const PktInfoConsumeItemAndGoods& used);
  void ApplyPktInfoFacilityOperationAckMater(const std::vector<PktInfoFacilityOperationReq::Mater>& used);

  // The end of a stage, with the state before and after it in GameResultData.
  void ApplyStageGameResult(const PktInfoStageGameResultAck& result);

  static inline HOOK(void(int32_t stageId), ClearedFirstTime);  // the screens tell the player

  // --- The arena and its tower. What the tower's characters carry is the account's, or that of
  // the friend who lent them.
  void SetPktArenaData(const PktInfoUserArena& arena);
  void SetPktInfoUserArenaTeam(const PktInfoUserArenaTeam& team);
  void SetPktArenaTowerData(const PktInfoUserArenaTower& tower);
  void SetPktInfoUserArenaTowerTeam(const PktInfoUserArenaTeam& team);
  SharedList<CharData> GetArenaTowerCharList(bool withoutFriendChar, bool onlyFriendChar) const;
  Shared<CharData> GetArenaTowerCharData(int64_t uid) const;
  Shared<WeaponData> GetArenaTowerWeaponData(const CharData& charData) const;
  Shared<GemData> GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const;
  void ClearArenaTower() { ++TowerClearID; }  // one more floor

  void SetCardFormationData(int32_t tid);  // of the next battle

  // --- Places from which cards are sent on missions
  void SetPktDispatch(const PktInfoDispatch& dispatches);    // those that are held are refilled
  void SetPktDispatch(const PktInfoContentsSlotPos& cards);  // sent out
  void SetPktDispatch(const PktInfoUIDList& cards);          // returned
  void SetPktDispatch(const std::shared_ptr<const PktInfoProductPack>& products);
  void SetPktDispatch(const std::shared_ptr<const PktInfoDispatchOperConfirmAck>& returned);
  bool IsUsingDispatch(const CardData& data) const;
  Shared<Dispatch> GetUsingDispatchData(int64_t carduid) const;  // that has the card

  // --- Materials of the facility that trades
  std::array<int64_t, 4> TradeMaterialUIDList{};
  void SetTradeMaterialUID(std::span<const int64_t> uids);
  void ApplyTradeMaterialUID(int32_t selectIndex, int64_t uid);  // choosing the same again takes it out
  void ClearTradeMaterialUID();
  bool IsEmptyTradeMaterialUID() const;
  std::vector<uint64_t> GetListTradeMaterialUID() const;

  GameInfo();
  ~GameInfo() override;
  void onCreated() override;

 private:
  Shared<TeamCharData> FindLentChar(int64_t cuid) const;
  // Refills a package that is held, and says whether it was; else adds it, as a new one when it is.
  bool PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew);
  void SortUnexpectedPackages();  // the earliest end first
  void AddCostumes(const PktInfoCostume& costumes);
  void SetPassMissionProgress(const PktInfoMission::Pass& missions);
  void SetRewardListOfStage(const PktInfoProductPack& pack);
  void ShowItemGains(const PktInfoItem& items);
  void NoteStageClear(int32_t stageId, uint32_t missions);

  // Tables that a patch replaced: records point at their rows. A process sees few patches.
  std::vector<std::shared_ptr<const void>> replacedTables_;
};

inline GameInfo& account() { return *GameInfo::Instance(); }
inline const BattleConfig& battleConfig() { return *account().BattleConfig; }
