#pragma once
// Answers of the server applied to the account's lists: a login fills them, later answers add and merge.
//
//   Set...     replaces the list by what the record holds, in the server's order
//   Add...     appends
//   Update...  changes entries that are held, others are skipped
//   Apply...   changes entries that are held, others are appended
//
// None reports a failure. What names a thing or a table row that isn't there is skipped.

#include "core/LayerHook.h"
#include "net/records/account.h"
#include "state/GameInfoArena.h"

class GameInfoAppliers : public GameInfoArena {
 public:
  // --- The login: SetPktInitData takes leave of the account held so far, ApplyLogin fills in the new one
  void SetPktInitData();
  void ApplyLogin(const PktInfoLoginCommon& common, const PktInfoDetailUser& user);
  void SetPktLoginCommonInfo(const PktInfoLoginCommon& common);

  // --- Characters and what they wear
  void SetPktCharList(const std::vector<PktInfoChar>& chars);  // after the user, who has the lobby's places
  void AddPktCharList(const PktInfoChar& added);
  void SetPktCharSkillList(const PktInfoCharSkill& skills);
  void AddPktCharSkillList(const PktInfoCharSkill& skills);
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
  void AddPktUnexpectedPackage(const PktInfoUnexpectedPackage& packages);
  bool AddPktUnexpectedPackagePiece(const PktInfoUnexpectedPackage::Piece& package);  // whether it was held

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
  void SetPktArenaData(const PktInfoUserArena& arena);
  void SetPktInfoUserArenaTeam(const PktInfoUserArenaTeam& team);
  void SetPktMailCount(uint32_t count);

  static inline HOOK(void(), ClearScreenValues);  // those that screens leave for each other

 private:
  void AddCostumes(const PktInfoCostume& costumes);
  void SetPassMissionProgress(const PktInfoMission::Pass& missions);
};
