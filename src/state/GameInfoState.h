#pragma once
// GameInfoState: everything the client knows of the account, and the player's choices between screens.
//
// The server owns the account; these are its copies, changed only by the answers that GameInfo applies. Lists
// keep the server's order, lookups take the first match. Fields marked "login" are emptied by every login,
// the others are replaced by their own answers or stay. Tables that a patch replaced are kept in memory,
// because records point at their rows; a process sees few patches.

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "core/Singleton.h"
#include "engine/kit/time_server.h"
#include "net/records/figure_room.h"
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
class GameInfo;
struct PktInfoArenaGameStartAck;
struct PktInfoStageGameResultAck;
struct PktInfoStageGameStartAck;

// For whoever looks up rows: the game's table, an empty one until it was read.
const GameTable& Rows();

// What a field below holds at first. Only the constructor can make it: compiled here it would cost every file
// that knows the account.
template <class Record>
Shared<Record> NewRecord();

class GameInfoState : public FMonoSingleton<GameInfo> {
 public:
  GameInfoState();
  ~GameInfoState() override;

  // --- Data assets; null until the bundle "system" was read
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

  // --- Things obtained and not yet looked at, by unique id; icons by table id
  IdList<int64_t> NewCardList;
  IdList<int64_t> NewWeaponList;
  IdList<int64_t> NewGemList;
  IdList<int64_t> NewItemList;
  IdList<int32_t> NewIconList;
  IdList<int64_t> NewBadgeList;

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
  std::array<int64_t, 4> TradeMaterialUIDList{};

 protected:
  std::vector<std::shared_ptr<const void>> replacedTables_;  // see above
};
