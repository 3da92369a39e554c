#pragma once
// IOfflineServer: answers requests on the device while the network is off.
//
// Each operation gets what its request was called with, and last a callback that it calls before it returns:
// with 0 when it is done, else with its own reason for the refusal. One that doesn't call it refuses, as
// those that stand here do. The queue of requests is empty by the time the asking screen hears the answer.

#include "core/platform/Service.h"
#include "requests/Request.h"
#include "state/records/equipment.h"
#include "state/records/rooms.h"

class IOfflineServer : public Service<IOfflineServer> {
 public:
  using Done = OnReceiveCallBack;
  using Uids = Requests::Uids;
  using Flags = Requests::Flags;
  using Ids = Requests::Ids;
  using Materials = Requests::Materials;

  // --- Account
  virtual void Proc_Login(const Done&) {}
  virtual void Proc_ReqUserMarkList(const Done&) {}
  virtual void Proc_ReqUserSetMark(int32_t /*mark*/, const Done&) {}
  virtual void Proc_ReqUserSetName(const std::string& /*nickname*/, const Done&) {}
  virtual void Proc_ReqUserSetCommentMsg(const std::string& /*word*/, const Done&) {}
  virtual void Proc_ReqSetTutorialVal(int32_t /*state*/, int32_t /*step*/, const Done&) {}
  virtual void Proc_ReqSetTutorialFlag(int64_t /*flags*/, const Done&) {}

  // --- Characters
  virtual void AddChar(int32_t /*tableid*/, int64_t /*charuid: -1 for the next free one*/) {}
  virtual void Proc_LobbyChars(const Uids& /*charuids: the main character first*/, const Done&) {}
  virtual void Proc_CharGardeUpRequest(int64_t /*charuid*/, const Done&) {}
  virtual void Proc_GivePresentChar(int64_t /*charuid*/, const SharedList<ItemData>& /*presents*/,
                                    const Done&) {}
  virtual void Proc_CharSkillPassiveLevelUp(int64_t /*charuid*/, int32_t /*skillid*/, const Done&) {}
  virtual void Proc_CharSkillUpdate(int64_t /*charuid*/, const Ids& /*skills*/, const Done&) {}
  virtual void Proc_ReqLvUpUserSkill(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqResetUserSkill(const Done&) {}
  virtual void Proc_ReqResetSecretCntChar(const Uids&, const Done&) {}
  virtual void Proc_CharCostumeEquip(int64_t /*charuid*/, int32_t /*costumeid*/, int32_t /*costumecolor*/,
                                     int32_t /*costumeflag*/, const Done&) {}
  virtual void Proc_WeaponCharEquip(int64_t /*charuid*/, int64_t /*mainWeaponUID*/, int64_t /*subWeaponUID*/,
                                    int32_t /*mainSkinTID*/, int32_t /*subSkinTID*/, const Done&) {}

  // --- Items
  virtual void Proc_ReqAddItemSlot(const Done&) {}
  virtual void Proc_ReqSellItemList(int64_t /*uid*/, int32_t /*count*/, const Done&) {}
  virtual void Proc_ReqUseItem(int64_t /*uid*/, int32_t /*count*/, int64_t /*value*/, const Done&) {}

  // --- Weapons and gems
  virtual void Proc_WeaponSell(const Uids&, const Done&) {}
  virtual void Proc_WeaponLock(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpWeapon(int64_t /*weaponuid*/, bool /*bmatitem*/, const Uids& /*matlist*/,
                                  const Materials& /*matitemlist*/, const Done&) {}
  virtual void Proc_ReqWakeWeapon(int64_t /*weaponuid*/, const Done&) {}
  virtual void Proc_ReqSkillLvUpWeapon(int64_t /*weaponuid*/, int32_t /*mattype*/, int64_t /*matuid*/,
                                       const Done&) {}
  virtual void Proc_GemWeaponEquip(int64_t /*weaponuid*/, const Uids& /*gemlist*/, const Ids& /*slotlist*/,
                                   const Done&) {}
  virtual void Proc_ReqSellGemList(const Uids&, const Done&) {}
  virtual void Proc_ReqSetLockGemList(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpGem(int64_t /*gemuid*/, const Uids& /*matlist*/, const Done&) {}
  virtual void Proc_ReqWakeGem(int64_t /*gemuid*/, const Done&) {}
  virtual void Proc_ReqResetOptGem(int64_t /*gemuid*/, int32_t /*slot*/, const Done&) {}
  virtual void Proc_ReqResetOptSelectGem(int64_t /*gemuid*/, bool /*bnew*/, const Done&) {}

  // --- Cards, the collection book and badges
  virtual void Proc_CardCharEquip(int64_t /*carduid*/, int64_t /*charuid*/, int32_t /*slot*/, const Done&) {}
  virtual void Proc_CardCharRemove(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_CardSell(const Uids&, const Done&) {}
  virtual void Proc_CardLock(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpCard(int64_t /*carduid*/, bool /*bmatitem*/, const Uids& /*matlist*/,
                                const Materials& /*matitemlist*/, const Done&) {}
  virtual void Proc_ReqWakeCard(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_ReqSkillLvUpCard(int64_t /*carduid*/, int32_t /*mattype*/, int64_t /*matuid*/,
                                     const Done&) {}
  virtual void Proc_ReqFavorLvRewardCard(int32_t /*tableid*/, int32_t /*level*/, const Done&) {}
  virtual void Proc_ReqBookNewConfirm(int32_t /*type*/, int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqApplyPosBadge(int64_t /*badgeUID*/, int32_t /*slotNum*/, const Done&) {}
  virtual void Proc_ReqApplyOutPosBadge(int64_t /*badgeUID*/, const Done&) {}
  virtual void Proc_ReqSellBadge(const Uids&, const Done&) {}
  virtual void Proc_ReqSetLockBadge(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqUpgradeBadge(int64_t /*badgeUID*/, const Done&) {}
  virtual void Proc_ReqResetUpgradeBadge(int64_t /*badgeUID*/, const Done&) {}

  // --- Stages and the arena
  // For how many runs it counts, the account says: SelectMultipleIndex, MultibleGCFlag.
  virtual void Proc_ReqStageStart(int32_t /*stageid*/, int64_t /*charuid*/, bool /*isFastQuest*/,
                                  const Done&) {}
  virtual void Proc_ReqStageEnd(int32_t /*stageid*/, int64_t /*charuid*/, int32_t /*clearTime*/,
                                int32_t /*goldCnt*/, int32_t /*box1*/, bool /*mission1*/, bool /*mission2*/,
                                bool /*mission3*/, const Done&) {}
  virtual void Proc_ReqStageEndFail(int32_t /*clearTime*/, const Done&) {}
  virtual void Proc_ReqTimeAtkRankingList(const Done&) {}
  virtual void Proc_ReqTimeAtkRankerDetail(const Done&) {}
  virtual void Proc_ReqArenaSeasonPlay(const Done&) {}
  virtual void Proc_ReqSetArenaTeam(const Uids& /*teamCharList*/, int32_t /*cardFormation*/, const Done&) {}
  virtual void Proc_ReqArenaEnemySearch(const Done&) {}
  virtual void Proc_ReqArenaGameStart(const Uids& /*buffItems*/, bool /*hasCoinBuff*/, const Done&) {}
  virtual void Proc_ReqArenaGameEnd(int32_t /*result: an eRESULT*/, const Done&) {}
  virtual void Proc_ReqArenaRankingList(const Done&) {}
  virtual void Proc_ReqSetArenaTowerTeam(const Uids& /*teamCharList*/, int32_t /*cardFormation*/,
                                         const Done&) {}
  virtual void Proc_ReqArenaTowerGameStart(int64_t /*lender: 0 for nobody*/, int32_t /*floor*/, const Done&) {
  }
  virtual void Proc_ReqArenaTowerGameEnd(bool /*isWon*/, const Done&) {}

  // --- Store, rooms and facilities
  virtual void Proc_Purchase(int32_t /*storeid*/, bool /*bfree*/, int32_t /*count*/, const Done&) {}
  virtual void Proc_RoomPurchase(int32_t /*storeroomtid*/, const Done&) {}
  virtual void Proc_SetMainRoomTheme(int32_t /*roomthemeslotnum*/, const Done&) {}
  virtual void Proc_RoomThemeSlotDetailInfo(int32_t /*roomthemeslotnum*/, const Done&) {}
  virtual void Proc_RoomThemeSlotSave(const Shared<RoomThemeSlotData>&,
                                      const SharedList<RoomThemeFigureSlotData>&, const Done&) {}
  virtual void Proc_ReqFacilityOperation(int32_t /*tableid*/, int64_t /*selete*/, int32_t /*itemcnt*/,
                                         const Done&) {}
  // consumeType: what `speedItemTid`, if it isn't 0, ends the job by: items (eREWARDTYPE) or their price.
  virtual void Proc_ReqFacilityComplete(int32_t /*tableid*/, int32_t /*speedItemTid*/,
                                        uint8_t /*consumeType*/, const Done&) {}
  virtual void Proc_ReqFacilityCancel(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqFacilityUpgrade(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqFacilityCardEquip(int64_t /*carduid*/, int32_t /*tableid*/, uint8_t /*poskind*/,
                                         const Done&) {}
  virtual void Proc_ReqFacilityCardRemove(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_FacilityItemEquip(int32_t /*tableid*/, int64_t /*itemid*/, int32_t /*itemcnt*/,
                                      const Done&) {}
  virtual void Proc_FacilityItemRemove(int32_t /*tableid*/, const Done&) {}

  // --- Missions that cards are sent on, by their places
  virtual void Proc_ReqDispatchOpen(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqDispatchChange(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqDispatchOper(int32_t /*tableid*/, const Uids& /*carduids: by position*/, const Done&) {
  }
  virtual void Proc_ReqDispatchOperConfirm(int32_t /*tableid*/, const Done&) {}

  // --- Mails, bonuses, missions and events
  virtual void Proc_ReqMailList(int64_t /*reciveStartIDX*/, int32_t /*viewCount*/, const Done&) {}
  virtual void Proc_ReqMailTakeProductList(const Uids&, const Done&) {}
  virtual void Proc_ReqReflashLoginBonus(const Done&) {}
  virtual void Proc_ReqRewardTakeAchieve(const Ids& /*groups*/, const Done&) {}
  virtual void Proc_ReqRewardWeekMission(const Ids& /*indexlist*/, const Done&) {}
  virtual void Proc_ReqRewardPassMission(const Ids& /*missions*/, const Done&) {}
  virtual void Proc_ReqRewardPass(int32_t /*passid*/, int32_t /*normalEnd: 0 for nothing there*/,
                                  int32_t /*specialEnd*/, const Done&) {}
  virtual void Proc_ReqEventRewardReset(int32_t /*eventID*/, const Done&) {}
  virtual void Proc_ReqEventRewardTake(int32_t /*eventID*/, int32_t /*cnt*/, int32_t /*eventresetstep*/,
                                       int32_t /*idx*/, const Done&) {}
};
