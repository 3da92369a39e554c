#pragma once
// NetLocalSvr: the server inside the program. With the network off it answers every request from GameInfo's
// own records, and keeps the account in the settings store after each.
//
// How every operation here works: it looks everything up, refuses with its reason before anything has
// changed, changes the records, saves, and answers 0, or takes its changes back where the disk has no room
// for them. What a reason means is said where it is given; 1 is "not possible". What was gained stands in
// GameInfo's RewardList.
//
// The stored form is read by every later version: never rename a key.

#include <functional>

#include "core/CurrentGameConfig.h"
#include "core/enums/campaigns.h"
#include "economy/badges.h"
#include "economy/dyes.h"
#include "economy/gifts.h"
#include "requests/IOfflineServer.h"
#include "state/GameInfo.h"

template <class Thing>
struct MaterialRules;

class NetLocalSvr final : public IOfflineServer {
 public:
  static NetLocalSvr& Instance();  // puts it in use

  // --- The account on this device
  static bool HasAccount();
  void Regist();         // a new one; not saved yet
  void SaveLocalData();  // with the frame's end: all of it or, when the program is killed, nothing
  void LoadLocalData();
  void Proc_Login(const Done& done) override;
  static void RecoverTickets();  // stamina and battle points, by the time that has passed

  // --- Owned things. What is added gives its unique id, what has none 1; -1 says that the tables don't know
  // it, or that it can't be owned twice. The caller saves.
  void AddChar(int32_t tableid, int64_t uid) override { NewChar(tableid, uid); }
  int64_t NewChar(int32_t tableid, int64_t uid = -1);  // with its weapon, costume and skills
  int64_t AddWeapon(int32_t tableid);
  int64_t AddGem(int32_t tableid);
  int64_t AddCard(int32_t tableid);
  int64_t AddItem(int32_t tableid, int32_t count);  // to its stack, if there is one
  int64_t AddBadge(int32_t mainOption);             // 0 for any
  int64_t AddCostume(int32_t tableid);              // its table id, also when it is owned already
  int64_t AddRoomTheme(int32_t tableid);
  int64_t AddRoomFigure(int32_t tableid);
  int64_t AddRoomFunc(int32_t tableid);
  int64_t AddRoomAction(int32_t tableid);
  int64_t AddUserMark(int32_t tableid);
  void AddSkill(CharData& chardata, int32_t skillid, int32_t level);
  int64_t AddMail(eMailType type, const std::string& typeValue, int32_t productType, int32_t productIndex,
                  int32_t productValue);
  bool DelItem(int64_t uid, int32_t count);
  bool DelWeapon(int64_t uid);
  bool DelGem(int64_t uid);
  bool DelCard(int64_t uid);
  bool SetGemOpt(int64_t gemuid, int32_t slot);  // draws a new option; slot -1: one that waits for a choice
  void SetClearMission(eMISSIONTYPE type, int32_t times = 1);  // of this week and of the pass

  // --- Gains. They are appended to `rewards`.
  using Rewards = SharedList<RewardData>;

  // --- Profile and tutorials
  void Proc_ReqUserMarkList(const Done& done) override { Save(done); }
  void Proc_ReqUserSetMark(int32_t mark, const Done& done) override;  // 2: not owned
  void Proc_ReqUserLobbyThemeList(const Done& done) override;
  void Proc_ReqUserSetLobbyTheme(int32_t theme, const Done& done) override;
  void Proc_ReqUserSetName(const std::string& nickname, const Done& done) override;
  void Proc_ReqUserSetCommentMsg(const std::string& word, const Done& done) override;
  void Proc_ReqSetTutorialVal(int32_t state, int32_t step, const Done& done) override;
  void Proc_ReqSetTutorialFlag(int64_t flags, const Done& done) override;

  // --- Characters. 2: not owned, 3: somebody else's weapon
  void Proc_LobbyChars(const Uids& charuids, const Done& done) override;
  void Proc_CharGardeUpRequest(int64_t charuid, const Done& done) override;
  void Proc_GivePresentChar(int64_t charuid, const SharedList<ItemData>& presents, const Done& done) override;
  void Proc_CharSkillPassiveLevelUp(int64_t charuid, int32_t skillid, const Done& done) override;
  void Proc_CharSkillUpdate(int64_t charuid, const Ids& skills, const Done& done) override;
  void Proc_ReqLvUpUserSkill(int32_t tableid, const Done& done) override;
  void Proc_ReqResetUserSkill(const Done& done) override;                            // 2: too little cash
  void Proc_ReqResetSecretCntChar(const Uids& charuids, const Done& done) override;  // 2: too few tickets
  void Proc_CharSkillEquip(int64_t charuid, int32_t slot, int32_t skillid, const Done& done);
  void Proc_CharSkillRemove(int64_t charuid, int32_t slot, const Done& done);
  void Proc_CharCostumeEquip(int64_t charuid, int32_t costumeid, int32_t costumecolor, int32_t costumeflag,
                             const Done& done) override;
  void Proc_ReqCostumeDyeingLock(int32_t costumeid, uint8_t locks, const Done& done) override;
  void Proc_ReqRandomCostumeDyeing(int32_t costumeid, const Done& done) override;
  void Proc_ReqUserCostumeColor(int32_t costumeid, const Done& done) override;
  void Proc_ReqSetCostumeDyeing(const Ids& choices, const Done& done) override;
  void Proc_WeaponCharEquip(int64_t charuid, int64_t mainWeaponUID, int64_t subWeaponUID, int32_t mainSkinTID,
                            int32_t subSkinTID, const Done& done) override;

  // --- Items. 2: too few, 3: not to be used, 4: not in this way
  void Proc_ReqAddItemSlot(const Done& done) override;
  void Proc_ReqSellItemList(int64_t uid, int32_t count, const Done& done) override;
  void Proc_ReqDecomposition(eContentsPosKind kind, const Uids& uids, const Done& done) override;
  void Proc_ReqItemExchangeCash(int32_t itemTableID, int32_t count, const Done& done) override;
  void Proc_ReqUseItem(int64_t uid, int32_t count, int64_t value, const Done& done) override;

  // --- Weapons, gems and cards. Sales: 1: not owned, 2: locked, 3: in use; then none of them is sold.
  void Proc_WeaponSell(const Uids& uids, const Done& done) override;
  void Proc_WeaponLock(const Uids& uids, const Flags& locks, const Done& done) override;
  void Proc_ReqLvUpWeapon(int64_t weaponuid, bool bmatitem, const Uids& matlist, const Materials& matitemlist,
                          const Done& done) override;
  void Proc_ReqWakeWeapon(int64_t weaponuid, const Done& done) override;
  void Proc_ReqEnchantWeapon(int64_t weaponuid, const Done& done) override;
  void Proc_ReqSkillLvUpWeapon(int64_t weaponuid, int32_t mattype, int64_t matuid, const Done& done) override;
  void Proc_GemWeaponEquip(int64_t weaponuid, const Uids& gemlist, const Ids& slotlist,
                           const Done& done) override;
  void Proc_ReqSellGemList(const Uids& uids, const Done& done) override;
  void Proc_ReqSetLockGemList(const Uids& uids, const Flags& locks, const Done& done) override;
  void Proc_ReqLvUpGem(int64_t gemuid, const Uids& matlist, const Done& done) override;
  void Proc_ReqWakeGem(int64_t gemuid, const Done& done) override;
  void Proc_ReqResetOptGem(int64_t gemuid, int32_t slot, const Done& done) override;
  void Proc_ReqResetOptSelectGem(int64_t gemuid, bool bnew, const Done& done) override;
  void Proc_CardCharEquip(int64_t carduid, int64_t charuid, int32_t slot, const Done& done) override;
  void Proc_CardCharRemove(int64_t carduid, const Done& done) override;
  void Proc_CardSell(const Uids& uids, const Done& done) override;
  void Proc_CardLock(const Uids& uids, const Flags& locks, const Done& done) override;
  void Proc_ReqLvUpCard(int64_t carduid, bool bmatitem, const Uids& matlist, const Materials& matitemlist,
                        const Done& done) override;
  void Proc_ReqWakeCard(int64_t carduid, const Done& done) override;
  void Proc_ReqEnchantCard(int64_t carduid, const Done& done) override;
  void Proc_ReqChangeTypeCard(int64_t carduid, int32_t type, eGOODSTYPE price, const Done& done) override;
  void Proc_ReqUserSetMainCardFormation(int32_t team, const Done& done) override;
  void Proc_ReqUserCardFormationFavi(const Ids& teams, const Done& done) override;
  void Proc_ReqSkillLvUpCard(int64_t carduid, int32_t mattype, int64_t matuid, const Done& done) override;
  void Proc_ReqFavorLvRewardCard(int32_t tableid, const std::vector<uint8_t>& flags,
                                 const Done& done) override;
  void Proc_ReqBookNewConfirm(int32_t type, int32_t tableid, const Done& done) override;

  // --- The armory, and badges
  void Proc_ReqAddSlotInWpnDepot(const Done& done) override;
  void Proc_ReqApplySlotInWpnDepot(const Uids& weapons, const Done& done) override;
  void Proc_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind team,
                             const Done& done) override;
  void Proc_ReqApplyOutPosBadge(int64_t badgeUID, const Done& done) override;
  void Proc_ReqSellBadge(const Uids& uids, const Done& done) override;
  void Proc_ReqSetLockBadge(const Uids& uids, const Flags& locks, const Done& done) override;
  void Proc_ReqUpgradeBadge(int64_t badgeUID, const Done& done) override;
  void Proc_ReqResetUpgradeBadge(int64_t badgeUID, const Done& done) override;

  // --- Facilities
  void Proc_FacilityActive(int32_t tableid, const Done& done);
  void Proc_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt, const Uids& heroes,
                                 const Done& done) override;
  void Proc_ReqFacilityTrade(int32_t tableid, int64_t formula, const Uids& things, eContentsPosKind kind,
                             int32_t addOn, const Done& done) override;
  void Proc_ReqFacilityComplete(int32_t tableid, int32_t speedItemTid, uint8_t consumeType,
                                const Done& done) override;
  void Proc_ReqFacilityCancel(int32_t tableid, const Done& done) override;  // gives back what it cost
  void Proc_ReqFacilityUpgrade(int32_t tableid, const Done& done) override;
  void Proc_ReqFacilityCardEquip(int64_t carduid, int32_t tableid, uint8_t poskind,
                                 const Done& done) override;
  void Proc_ReqFacilityCardRemove(int64_t carduid, const Done& done) override;
  void Proc_FacilityItemEquip(int32_t tableid, int64_t itemid, int32_t itemcnt, const Done& done) override;
  void Proc_FacilityItemRemove(int32_t tableid, const Done& done) override;

  // --- Missions that cards are sent on. The answers have their records, as a server's.
  void Proc_ReqDispatchOpen(int32_t tableid, const Done& done) override;
  void Proc_ReqDispatchChange(int32_t tableid, const Done& done) override;
  void Proc_ReqDispatchOper(int32_t tableid, const Uids& carduids, const Done& done) override;
  void Proc_ReqDispatchOperConfirm(int32_t tableid, const Done& done) override;

  // --- Store and rooms. The device keeps one room.
  void Proc_Purchase(int32_t storeid, bool bfree, int32_t count, const Done& done) override;
  void Proc_ReqUserRotationGachaOpen(const Ids& rotations, const Done& done) override;
  void Proc_RoomPurchase(int32_t storeroomtid, const Done& done) override;
  void Proc_SetMainRoomTheme(int32_t, const Done& done) override { Save(done); }
  void Proc_RoomThemeSlotDetailInfo(int32_t, const Done& done) override { Save(done); }
  void Proc_RoomThemeSlotSave(const Shared<RoomThemeSlotData>&, const SharedList<RoomThemeFigureSlotData>&,
                              const Done& done) override;

  // --- Stages
  void Proc_ReqStageStart(int32_t stageid, int64_t charuid, bool isFastQuest, const Done& done) override;
  void Proc_ReqStageEnd(int32_t stageid, int64_t charuid, int32_t clearTime, int32_t goldCnt, int32_t box1,
                        bool mission1, bool mission2, bool mission3, const Done& done) override;
  void Proc_ReqStageEndFail(int32_t clearTime, const Done& done) override;
  void Proc_ReqTimeAtkRankingList(const Done& done) override;
  void Proc_ReqTimeAtkRankerDetail(const Done& done) override;
  void AddUserExp(int32_t exp);  // every level brings a full charge of AP
  void AddCharExp(CharData& character, int32_t exp);
  void AddWeaponExp(WeaponData& weapon, int32_t exp);
  void AddCardExp(CardData& card, int32_t exp);
  void AddCardFavorExp(int32_t tableid, int32_t exp);
  bool AddTimeAttackRankUser(int32_t tableid, int32_t score, int64_t charuid);

  // --- Mails, bonuses, missions and events
  void Proc_ReqMailList(int64_t reciveStartIDX, int32_t viewCount, const Done& done) override;
  void Proc_ReqMailTakeProductList(const Uids& uids, const Done& done) override;
  void Proc_ReqReflashLoginBonus(const Done& done) override;
  void Proc_ReqRewardTakeAchieve(const Ids& groups, const Done& done) override;  // 2: none is reached
  void Proc_ReqRewardWeekMission(const Ids& indexlist, const Done& done) override;
  void Proc_ReqRewardPassMission(const Ids& missions, const Done& done) override;
  void Proc_ReqRewardPass(int32_t passid, int32_t normalEnd, int32_t specialEnd, const Done& done) override;
  void Proc_ReqEventRewardReset(int32_t eventID, const Done& done) override;
  void Proc_ReqEventRewardTake(int32_t eventID, int32_t cnt, int32_t eventresetstep, int32_t idx,
                               const Done& done) override;
  void Proc_ReqRewardGllaMission(int32_t group, const Done& done) override;

  // --- The arena
  void Proc_ReqArenaSeasonPlay(const Done& done) override;
  void Proc_ReqSetArenaTeam(const Uids& teamCharList, int32_t cardFormation, const Done& done) override;
  void Proc_ReqArenaEnemySearch(const Done& done) override;
  void Proc_ReqArenaGameStart(const Uids& buffItems, bool hasCoinBuff, const Done& done) override;
  void Proc_ReqArenaGameEnd(int32_t result, const Done& done) override;
  void Proc_ReqSetArenaTowerTeam(const Uids& teamCharList, int32_t cardFormation, const Done& done) override;
  void Proc_ReqArenaTowerGameStart(int64_t lender, int32_t floor, const Done& done) override;
  void Proc_ReqArenaTowerGameEnd(bool isWon, const Done& done) override;

  // --- Rankings need other players: agreed to without any effect
  void Proc_ReqArenaRankingList(const Done& done) override { done(0, nullptr); }

  // --- A character that is only lent for the training room: NewChar with this unique id, which no owned one
  // has. It goes with all that came along.
  static constexpr int64_t TemporaryCharUID(int32_t tableid) { return 50000 + tableid; }
  void RemoveChar(int64_t uid);

 private:
  // --- Logins, and how the account is kept
  void AddStock();  // to a new account
  void Login();     // what each login brings
  void BeginDay();  // what each login brings and, while one plays on, midnight
  void Persist(Saved& saved);
  static void PersistArena(Saved& saved);
  void PersistTower(Saved& saved);
  static void PersistPasses(Saved& saved);
  static void PersistMemberships(Saved& saved);
  static void PersistShips(Saved& saved);
  void PersistDyes(Saved& saved);  // behind the costumes
  static void PersistArmory(Saved& saved);
  static void PersistCampaigns(Saved& saved);
  static void PersistBadges(Saved& saved);
  static void PersistFavour(Saved& saved);      // beside the characters, whose own records don't hold it
  static void PersistDispatches(Saved& saved);  // behind the cards, which don't know where they are
  void HideUnknown();
  void ShowUnknown();
  void PlaceCards();  // where cards are is kept with those who carry them
  // False: the disk didn't take it, and the account is again as it was saved last. What `also` writes into
  // the settings is kept with it, or not at all.
  bool Store(const std::function<void()>& also = {});
  void Save(const Done& done);
  void SaveWith(const std::shared_ptr<PktMsgType>& answer, const Done& done);  // null: it isn't possible
  void SaveAndReload(const Done& done);

  // --- Prices and gains
  bool CanPay(const GameTable::ItemReqList::Param* price, int32_t times = 1) const;
  void Pay(const GameTable::ItemReqList::Param& price, int32_t times = 1);
  // Pays and gives; false, and nothing has happened, when something is missing.
  bool Close(const economy::Deal& deal, Rewards& rewards);
  int64_t Grant(int32_t type, int32_t index, int32_t value);  // -1 for goods and for what wasn't given
  void GrantGain(const economy::Gain& gain, Rewards& rewards, bool changeGrade = false);
  void GrantAll(const std::vector<economy::Gain>& gains, Rewards& rewards);
  void Send(const economy::Letter& letter);

  // --- What only one family needs
  void Join(int32_t membership, Rewards& rewards);
  static void GrantBuff(int32_t id, int32_t days);
  void RaiseGrade(const ItemData& item, int64_t hero, const Done& done);
  static bool ForgetSharedSkills();  // for their points; false when there are none
  void GrantChoice(int32_t group, int32_t choice, int32_t count);
  static void GrantFavourBoost(const CharData& character);  // on the last level of its favour
  void GrantPurchase(const GameTable::Store::Param& offer);
  void PayPurchase(const GameTable::Store::Param& offer, int32_t count);
  static void SetWeekMissions(int32_t set);  // of the table; none is done yet
  void GiveBackUnbegunRun();                 // what one cost that never came to its fight; then save
  static void EndFarTimes();                 // that only a wrong clock can have set
  void HideExpiredMails();                   // and shows those that have time again
  static void BeginWeek();                   // with the next set, once the last week is over
  static void CountPassMissions(eMISSIONTYPE type, int32_t times);
  bool EndEarly(const FacilityData& facility, int32_t itemTid, uint8_t consumeType);
  void FinishTraining(const FacilityData& facility, bool isForSkillPoints);
  void FinishOperation(const FacilityData& facility);
  void GrowBadge(int64_t uid, const std::optional<economy::BadgeDeal>& deal, const Done& done);
  static void EndJob(FacilityData& facility);

  // --- What the tables have got since the last login
  static void BeginPasses();
  static void BeginAchievements();
  static void BeginEvents();
  static void BeginFacilities();
  static void BeginDyes();
  static void RenewOffers(DateTime now);
  static void OfferWishGifts(DateTime now, DateTime end);
  static void CountWishes(int32_t draw, int32_t times);

  // --- Growth and sales of weapons, gems and cards: see materials.h
  template <class Thing>
  bool Raise(const MaterialRules<Thing>& rules, Thing& thing, bool byItems, const Uids& things,
             const Materials& items);
  template <class Thing>
  bool RaiseSkill(const MaterialRules<Thing>& rules, Thing& thing, int32_t mattype, int64_t matuid,
                  int32_t maxLevel);
  template <class Grown, class Thing>
  std::shared_ptr<Grown> Enchant(Thing* thing, int64_t uid);
  template <class Thing>
  void Sell(const SharedList<Thing>& things, const Uids& uids, bool (NetLocalSvr::*remove)(int64_t));

  // --- What runs just now
  struct Lent {
    int64_t character = 0;
    int32_t bookedWeapon = 0, costume = 0, stage = 0;  // 0 when they had been there before
  };
  std::vector<Lent> lent_;
  bool hasArenaCoinBuff_ = false;  // in the match that runs
  int32_t rewardRate_ = 1;         // of the stage that runs
  int32_t wonFloors_ = 0;          // of the tower
  int32_t playedFloor_ = 0;        // 0 when none is

  economy::Dyes dyes_{};  // that were drawn last, to choose from

  SharedList<MailData> expiredMails_;
  // What the tables don't know. It stays out of the account's lists, as it does with a newer server, and is
  // kept until they know it again.
  template <class... Records>
  using Lists = std::tuple<SharedList<Records>...>;
  Lists<CharData, WeaponData, GemData, CardData, ItemData, FacilityData, StageClearData, TimeAttackClearData,
        RoomThemeSlotData, RoomThemeFigureSlotData, AchieveData, EventSetData, PassSetData, PassMissionData,
        BuffEffectData>
      unknown_;

  Saved::Memory saved_;

  int32_t testcharuid_ = 100000;  // the next free unique ids
  int32_t testitemuid_ = 200000;  // of everything but characters
};
