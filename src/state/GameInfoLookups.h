#pragma once
// Finding records of the account, and what is equipped where.
//
// Lookups give the first match in the server's order; null, -1, 0 or false says that there is none. An id of
// 64 bits names one owned thing, one of 32 bits a row of the tables: GetItemData knows them apart by that
// alone, so never widen a table id.

#include "state/GameInfoState.h"

class GameInfoLookups : public GameInfoState {
 public:
  // --- By unique id
  Shared<CharData> GetCharData(int64_t uid) const;
  Shared<WeaponData> GetWeaponData(int64_t uid) const;
  Shared<GemData> GetGemData(int64_t uid) const;
  Shared<CardData> GetCardData(int64_t uid) const;
  Shared<ItemData> GetItemData(int64_t uid) const;
  Shared<BadgeData> GetBadgeData(int64_t uid) const;
  Shared<MailData> GetMailData(uint64_t uid) const;

  // --- By table id or place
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

  // --- Tutorials and the network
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

  // The next offer of each kind that runs and wasn't bought, the first to end in front.
  SharedList<UnexpectedPackageData> GetUnexpectedPackageFirstByType() const;
};
