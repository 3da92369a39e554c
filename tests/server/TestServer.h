/*
 * Splits the server side of the game into three servers that are built on one ServerWorld, so that
 * what a player does at one of them can be found by the others. Requests come in by the C2S stubs
 * and end in a Req method, which gets the client that asked and mostly a message; answers go out
 * by the S2C proxies. A client logs in first, then moves to the lobby, and from there to battle
 * and back. TestServer owns the world and the servers: Listen has to succeed before Step is of
 * use, and Step has to be called again and again.
 */
#pragma once
// TestServer: plays the login, lobby and battle server of the game, for tests and for playing on this
// machine. A client that logs in gets an account; all it changes lasts as long as the server.
//
// GameServer.h tells how to teach it an answer.

#include "core/enums/campaigns.h"
#include "economy/gifts.h"
#include "server/GameServer.h"

// What can be wished for, told to everybody who logs in: beside what is there already, and today's ship.
void AnnounceWishes(PktInfoUserReflash& announced, DateTime serverTime);
// It is given no account, so the answer doesn't depend on who asks.
PktInfoComTimeAndTID ShipOfToday();
// Rules that change for some days, and missions about stages; beside what is there already.
void AnnounceCampaigns(PktInfoUserReflash& announced, DateTime serverTime);

// Only the times of the season; the places that players had in earlier ones are a matter of
// SettleSeasons, which gets the world for that.
PktInfoArenaSeasonTime SeasonOfThisWeek();  // of the arena
// Writes into the records of seasons that are over which place they had, so that clients can tell what it
// brings.
void SettleSeasons(ServerWorld& world);
// Returned by value: a caller may change its list without changing what others get.
PktInfoFriend Neighbours();  // whom the server itself plays
// Needs nothing but the unique id, so a handler can tell a neighbour from a player before it looks
// for an account.
bool IsNeighbour(uint64_t uuid);

// Knows two requests, logging in and moving on to the lobby. What it finds out about a player has
// to be put into the world or the client, since the next server is another object.
class LoginServer : public GameServer {
 public:
  // The world belongs to the caller and has to live longer than the server; TestServer sees to
  // that by the order of its members.
  explicit LoginServer(ServerWorld& world);
  // The message comes as a reference to a shared pointer. Whoever needs it after the handler has
  // returned must copy the pointer, not keep the reference.
  void ReqAccountAuthLogin(Client& client, const std::shared_ptr<PktInfoAuthLogin>& who);
  // There is no message, so all that the answer depends on must come from the client or the world.
  void ReqMoveToLobby(Client& client);

 protected:
  // Gets the id of the refused message and not its contents, so one method can serve for different
  // requests. The lobby and the battle server don't override it and keep what GameServer does.
  void Refuse(const Client& client, RmiId message) override;
  LoginC2S::Stub loginRequests;
  LoginS2C::Proxy login;
};

// Speaks two protocols, lobby and product, each with its own stub and proxy. The handlers stand
// here by subject and not by protocol, so before changing an answer look up which proxy sends it.
class LobbyServer : public GameServer {
 public:
  explicit LobbyServer(ServerWorld& world);

  // --- The store
  void ReqStorePurchase(Client& client, const std::shared_ptr<PktInfoStorePurchaseReq>& wanted);
  void ReqRoomPurchase(Client& client, uint32_t storeRoomId);
  void ReqItemExchangeCash(Client& client, const std::shared_ptr<PktInfoItemTIDCnt>& wanted);
  void ReqUserRotationGachaOpen(Client& client, const std::shared_ptr<PktInfoTIDList>& wanted);
  void ReqRewardGllaMission(Client& client, const std::shared_ptr<PktInfoRwdGllaMission>& wanted);
  void ReqUpdateGllaMission(Client& client, const std::shared_ptr<PktInfoUpdateGllaMission>& reported);

  // --- Stages, mails and missions
  void ReqStageStart(Client& client, const std::shared_ptr<PktInfoStageGameStartReq>& start);
  // Start and end of a stage are two messages. What the end must know of the start can't stay in
  // local variables of the handler; it has to be kept in the account, the client or the world.
  void ReqStageEnd(Client& client, const std::shared_ptr<PktInfoStageGameResultReq>& end);
  void ReqStageEndFail(Client& client, const std::shared_ptr<PktInfoStageGameEndFail>& fail);
  void ReqResetSecretCntChar(Client& client, const std::shared_ptr<PktInfoUIDList>& wanted);
  void ReqTimeAtkRankingList(Client& client, const std::shared_ptr<PktInfoTimeAtkRankingHeader>& known);
  void ReqTimeAtkRankerDetail(Client& client, const std::shared_ptr<PktInfoTimeAtkRankerDetailReq>& wanted);
  void ReqMailList(Client& client, const std::shared_ptr<PktInfoMailListReq>& wanted);
  void ReqMailTakeProductList(Client& client, const std::shared_ptr<PktInfoMailProductTakeReq>& wanted);
  void ReqRewardWeekMission(Client& client, const std::shared_ptr<PktInfoComRwd>& wanted);
  void ReqRewardPassMission(Client& client, const std::shared_ptr<PktInfoRwdPassMission>& wanted);
  void ReqRewardPass(Client& client, const std::shared_ptr<PktInfoRwdPassReq>& wanted);
  void ReqRewardDailyMission(Client& client, const std::shared_ptr<PktInfoRwdDailyMissionReq>& wanted);

  // --- The faction event
  void ReqInfluenceChoice(Client& client, const std::shared_ptr<PktInfoInfluenceChoice>& choice);
  void ReqGetInfluenceInfo(Client& client);
  void ReqGetInfluenceRankInfo(Client& client, const std::shared_ptr<PktInfoInfluRankListReq>& known);
  void ReqInfluenceTgtRwd(Client& client, const std::shared_ptr<PktInfoRwdInfluenceTgtReq>& wanted);
  void ReqRewardInfluMission(Client& client, const std::shared_ptr<PktInfoComRwd>& wanted);

  // --- The collection book
  void ReqBookNewConfirm(Client& client, const std::shared_ptr<PktInfoBookNewConfirm>& seen);
  void ReqFavorLvRewardCard(Client& client, const std::shared_ptr<PktInfoBookOnStateReq>& wanted);
  void ReqUserSetMainCardFormation(Client& client, uint32_t team);
  void ReqUserCardFormationFavi(Client& client, const std::shared_ptr<PktInfoTIDList>& teams);

  // --- The arena and its tower
  void ReqArenaSeasonPlay(Client& client);
  void ReqSetArenaTeam(Client& client, const std::shared_ptr<PktInfoUserArenaTeam>& team);
  void ReqArenaRankingList(Client& client, uint64_t known);
  void ReqArenaRankerDetail(Client& client, uint64_t uuid);
  void ReqArenaEnemySearch(Client& client);
  void ReqArenaGameStart(Client& client, const std::shared_ptr<PktInfoArenaGameStartReq>& start);
  void ReqArenaGameEnd(Client& client, const std::shared_ptr<PktInfoArenaGameEndReq>& end);
  void ReqCommunityUserArenaInfoGet(Client& client,
                                    const std::shared_ptr<PktInfoCommuUserArenaInfoReq>& wanted);
  // Uses the same message type as ReqSetArenaTeam, so only the handler tells which of the two
  // teams is meant. IsTeam fits both: it refuses heroes that aren't owned or stand in two places.
  void ReqSetArenaTowerTeam(Client& client, const std::shared_ptr<PktInfoUserArenaTeam>& team);
  void ReqArenaTowerGameStart(Client& client, const std::shared_ptr<PktInfoArenaTowerGameStartReq>& start);
  // As with stages, the fight lies between two messages, and the result is what the client
  // reports.
  void ReqArenaTowerGameEnd(Client& client, const std::shared_ptr<PktInfoArenaTowerGameEndReq>& end);

  // --- Friends
  void ReqCommunityInfoGet(Client& client);
  void ReqFriendSuggestList(Client& client, const std::shared_ptr<PktInfoCommuSuggestReq>& wanted);
  void ReqFriendAsk(Client& client, const std::shared_ptr<PktInfoCommuAskReq>& wanted);
  void ReqFriendAskDel(Client& client, const std::shared_ptr<PktInfoCommuAskDel>& wanted);
  void ReqFriendAnswer(Client& client, const std::shared_ptr<PktInfoCommuAnswer>& answer);
  void ReqFriendKick(Client& client, const std::shared_ptr<PktInfoCommuKick>& wanted);
  // Names no friend, so it can't be meant for a single one; ReqFriendPointTake has a message for
  // its wishes.
  void ReqFriendPointGive(Client& client);
  void ReqFriendPointTake(Client& client, const std::shared_ptr<PktInfoFriendPointTakeReq>& wanted);
  void ReqFriendRoomVisitFlag(Client& client, const std::shared_ptr<PktInfoFriendRoomFlag>& wanted);

  // --- Events
  void ReqEventRewardTake(Client& client, const std::shared_ptr<PktInfoEventRewardReq>& wanted);
  void ReqEventRewardReset(Client& client, uint32_t eventId);

  // --- The arrival
  void ReqReflashLoginBonus(Client& client);
  void ReqUserLobbyThemeList(Client& client);
  void ReqUserSetCountryAndLangCode(Client& client, const std::shared_ptr<PktInfoCountryLangCode>& codes);
  void ReqPushNotifiTokenSet(Client& client, const std::shared_ptr<PktInfoPushNotiSetToken>& token);
  void ReqUserPkgShowOff(Client& client);

  // --- The player's profile
  void ReqUserMarkList(Client& client);
  // The number comes from the client and may name a mark that the player doesn't own; HasMark can
  // tell.
  void ReqUserSetMark(Client& client, uint32_t mark);
  void ReqUserSetName(Client& client, const std::shared_ptr<PktInfoStr>& name);
  void ReqUserSetCommentMsg(Client& client, const std::shared_ptr<PktInfoStr>& word);
  void ReqChangeMainChar(Client& client, const std::shared_ptr<PktInfoUIDList>& places);
  void ReqRewardTakeAchieve(Client& client, const std::shared_ptr<PktInfoTIDList>& groups);

  // --- The tutorial
  void ReqSetTutorialVal(Client& client, uint32_t progress);
  void ReqSetTutorialFlag(Client& client, uint64_t seen);

  // --- Heroes
  void ReqGradeUpChar(Client& client, uint64_t uid);
  void ReqEquipWeaponChar(Client& client, const std::shared_ptr<PktInfoCharEquipWeapon>& wanted);
  void ReqApplyPosCard(Client& client, const std::shared_ptr<PktInfoCardApplyPos>& wanted);
  void ReqApplyOutPosCard(Client& client, uint64_t uid);
  void ReqApplySkillInChar(Client& client, const std::shared_ptr<PktInfoCharSlotSkill>& skills);
  void ReqLvUpSkill(Client& client, const std::shared_ptr<PktInfoSkillLvUpReq>& wanted);
  void ReqLvUpUserSkill(Client& client, const std::shared_ptr<PktInfoUserSklLvUpReq>& wanted);
  // Carries no choice of skills, so it is all or nothing, just as ForgetSharedSkills forgets all
  // of them.
  void ReqResetUserSkill(Client& client);

  // --- Moves
  void ReqMoveToLogin(Client& client);
  // The way back is BattleServer::ReqMoveToLobby, a request to another server object.
  void ReqMoveToBattle(Client& client);

  // --- Equipment and items
  void ReqSellWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSell>& sale);
  void ReqSellCard(Client& client, const std::shared_ptr<PktInfoCardSell>& sale);
  // Items are counted stacks without a lock or place that UseOf could report, unlike weapons,
  // cards and gems. Here the counts decide.
  void ReqSellItem(Client& client, const std::shared_ptr<PktInfoItemSell>& sale);
  void ReqDecomposition(Client& client, const std::shared_ptr<PktInfoDecompositionReq>& wanted);
  void ReqSetLockWeapon(Client& client, const std::shared_ptr<PktInfoWeaponLock>& locks);
  void ReqSetLockCard(Client& client, const std::shared_ptr<PktInfoCardLock>& locks);
  // Many requests for weapons, cards and gems share this message type, so the handler has to know
  // in which list of the account to look. Unique ids all come from ServerWorld::lastUid, so the id
  // of a card isn't found among the weapons by accident.
  void ReqLvUpWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqLvUpCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqWakeWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqWakeCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqUseItem(Client& client, const std::shared_ptr<PktInfoUseItemReq>& use);
  // The number is the client's and can be anything from 0 to 65535.
  void ReqAddItemSlot(Client& client, uint16_t times);

  void ReqSkillLvUpWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqSkillLvUpCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqEnchantWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqEnchantCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqChangeTypeCard(Client& client, const std::shared_ptr<PktInfoCardTypeChangeReq>& change);
  void ReqGivePresentChar(Client& client, const std::shared_ptr<PktInfoGivePresentCharReq>& presents);

  // --- Gems
  void ReqLvUpGem(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqWakeGem(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth);
  void ReqResetOptGem(Client& client, const std::shared_ptr<PktInfoGemResetOptReq>& wish);
  void ReqResetOptSelectGem(Client& client, const std::shared_ptr<PktInfoGemResetOptSelect>& choice);
  // Which gem sits where is written in the slots of the weapon and not in the gem. UseOf goes
  // through these slots to find out whether a gem is in use.
  void ReqApplyGemInWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSlotGem>& gems);
  void ReqSellGem(Client& client, const std::shared_ptr<PktInfoGemSell>& sale);
  void ReqSetLockGem(Client& client, const std::shared_ptr<PktInfoGemLock>& locks);

  // --- Facilities
  void ReqFacilityUpgrade(Client& client, uint32_t facility);
  // A facility that trains a weapon holds its unique id in operationValue_. As long as it is
  // there, UseOf reports the weapon as used by a facility.
  void ReqFacilityOperation(Client& client, const std::shared_ptr<PktInfoFacilityOperationReq>& wanted);
  void ReqFacilityOperationConfirm(Client& client,
                                   const std::shared_ptr<PktInfoFacilityOperConfirmReq>& wanted);

  // --- Missions that cards are sent on
  void ReqDispatchOpen(Client& client, const std::shared_ptr<PktInfoTIDList>& place);
  void ReqDispatchChange(Client& client, const std::shared_ptr<PktInfoTIDList>& place);
  // For UseOf a card is away on a mission when its posKind_ is DISPATCH, and then it isn't free
  // for anything else.
  void ReqDispatchOperation(Client& client, const std::shared_ptr<PktInfoDispatchOperReq>& cards);
  void ReqDispatchOperationConfirm(Client& client,
                                   const std::shared_ptr<PktInfoDispatchOperConfirmReq>& mission);

  // --- The armory
  void ReqAddSlotInWpnDepot(Client& client, uint8_t count);
  // A weapon that hangs in the depot isn't free either: UseOf answers Depot when no lock, hero or
  // facility comes first.
  void ReqApplySlotInWpnDepot(Client& client, const std::shared_ptr<PktInfoWpnDepotApply>& wanted);

  // --- Furnished rooms, and the lobby's theme
  void ReqSetMainRoomTheme(Client& client, uint8_t slot);
  void ReqRoomThemeSlotDetailInfo(Client& client, uint8_t slot);
  void ReqRoomThemeSlotSave(Client& client, const std::shared_ptr<PktInfoRoomThemeSlotDetail>& saved);
  void ReqFriendRoomInfoGet(Client& client, const std::shared_ptr<PktInfoCommuRoomInfoGet>& wanted);
  void ReqUserSetLobbyTheme(Client& client, uint32_t theme);

  // --- Badges
  void ReqApplyPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeApplyPos>& wanted);
  void ReqApplyOutPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted);
  void ReqSellBadge(Client& client, const std::shared_ptr<PktInfoBadgeSell>& sale);
  void ReqSetLockBadge(Client& client, const std::shared_ptr<PktInfoBadgeLock>& locks);
  // Shares its message type with ReqResetUpgradeBadge and ReqApplyOutPosBadge. A new badge starts
  // with BadgeLvCnt in remainLvCnt_, as AddBadge sets it.
  void ReqUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted);
  void ReqResetUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted);

  // --- Costumes
  void ReqSetMainCostumeChar(Client& client, const std::shared_ptr<PktInfoCharSetMainCostumeReq>& wish);
  void ReqCostumeDyeingLock(Client& client, const std::shared_ptr<PktInfoCostumeDyeingLock>& lock);
  void ReqRandomCostumeDyeing(Client& client, uint32_t costumeId);
  void ReqUserCostumeColor(Client& client, uint32_t costumeId);
  void ReqSetCostumeDyeing(Client& client, const std::shared_ptr<PktInfoSetCostumeDyeingReq>& choice);

 protected:
  // Whether it is one that opens the special mode, or chooses its next game; then it is answered.
  bool UseForSpecialMode(Client& client, const PktInfoUseItemReq& use);
  // Static, and the account is const: it builds a copy of some mails and can neither send it nor
  // change the account. The caller does the sending.
  static PktInfoMail PageOf(const Account& account, size_t start, size_t count);
  // The free function Send turns one letter into a mail of the account but tells the client
  // nothing; this one has the client at hand.
  void SendLetters(Client& client, const std::vector<economy::Letter>& letters);
  // CountMission changes the account alone. This takes the client, so that progress can be told as
  // well.
  void Count(Client& client, eMISSIONTYPE type, int32_t times = 1);  // for the week's missions
  void CountStage(Client& client);                                   // for the missions of campaigns
  void CountWishes(Client& client, const GameTable::Store::Param& offer, int32_t count);

  // Two stubs, since a request of one protocol can't arrive by the stub of the other.
  LobbyC2S::Stub lobbyRequests;
  LobbyS2C::Proxy lobby;
  ProductC2S::Stub productRequests;
  ProductS2C::Proxy product;
};

// Offers the way back to the lobby and no other request. It has no proxy of its own, so anything
// it sends must go through what GameServer provides.
class BattleServer : public GameServer {
 public:
  explicit BattleServer(ServerWorld& world);
  void ReqMoveToLobby(Client& client);

 protected:
  BattleC2S::Stub battleRequests;
};

// Login, lobby and battle in one process, on one world. The members are public, so a test can look
// into the world or prepare it between two steps.
struct TestServer {
  // Stops at the first server that can't listen: if the lobby fails, battle isn't tried, and login
  // isn't closed again here. So false means that some may be listening already.
  bool Listen(const ListenParams& params);  // the login server there, the others at any free port
  // Gives each server one turn.
  void Step();                              // whenever its clients are polled

  // Must stay above the servers. Members are built from top to bottom and destroyed from bottom to
  // top, so the world is there before the servers get their reference to it and is still there
  // when they go.
  ServerWorld world;
  LoginServer login{world};
  LobbyServer lobby{world};
  BattleServer battle{world};
};
