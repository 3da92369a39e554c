/*
 * Holds one table for each interface and direction, which other macros unfold into code. A table
 * applies the macro M to each of its lines: RMI_COMMON makes constants of them, RMI_SENDER
 * functions that write, RMI_SLOT and RMI_CASE the slots and the switch that fills them,
 * RMI_REQUEST and RMI_SENT_REQUEST the facades. On its way a message is its id in two bytes and
 * then its values from left to right, and the receiver takes them in the same order. Names don't
 * travel, so a new name concerns only the code, while a new id, type or order has to reach both
 * sides together.
 */
#pragma once
// Every message between the program and its servers, each in one line:
//
//   M(id, name, how to send it, the values it carries)
//
// Ids, senders, receivers and requests all come from here. C2S is to the server, S2C to the program.
// Reliable, Secure and Zipped are the kit's contexts of these names; a server may choose another one.
//
// The connection to each server carries Global and its own interfaces: Login, Battle, or Lobby with Product.
// No program speaks Ranking.

#include <array>

#include "engine/kit/rmi.h"

using namespace engine;

// clang-format off

#define LoginC2S_MESSAGES(M) \
  M(20103, ReqAccountAuthLogin, Secure, PktInfoAuthLogin) \
  M(20104, ReqMoveToLobby, Reliable)

// AckLoginAndUserInfo shows how a line with two records is received. For 20156 the switch calls
// Deliver with both types, and Take reads PktInfoLoginCommon first and PktInfoDetailUser after it.
// If either one is cut short in a receiver that drops such messages, the handler sees neither of
// them; MessageDropped gets 20156 and LeaveWithoutAccount leaves the server. NotiFirstLogin and
// NotiUserLoginChangeData carry the same record, so one handler would fit both slots, and only the
// slot tells which of the two has come.
#define LoginS2C_MESSAGES(M) \
  M(20153, NotiFirstLogin, Reliable, PktInfoUserDataChange) \
  M(20154, NotiUserLoginChangeData, Reliable, PktInfoUserDataChange) \
  M(20155, AckErrLoginUserBlock, Reliable, PktInfoTime) \
  M(20156, AckLoginAndUserInfo, Secure, PktInfoLoginCommon, PktInfoDetailUser)

#define LobbyC2S_MESSAGES(M) \
  M(20201, ReqMoveToLogin, Reliable) \
  M(20202, ReqMoveToBattle, Reliable) \
  M(20203, ReqUserMarkList, Reliable) \
  M(20204, ReqUserSetMark, Reliable, uint32_t /*userMarkTID*/) \
  M(20205, ReqUserLobbyThemeList, Reliable) \
  M(20206, ReqUserSetLobbyTheme, Reliable, uint32_t /*lobbyThemeTID*/) \
  M(20207, ReqUserSetMainCardFormation, Reliable, uint32_t /*cardFrmtID*/) \
  M(20208, ReqUserCardFormationFavi, Reliable, PktInfoTIDList) \
  M(20209, ReqUserSetName, Reliable, PktInfoStr) \
  M(20210, ReqUserSetCommentMsg, Reliable, PktInfoStr) \
  M(20211, ReqUserSetCountryAndLangCode, Reliable, PktInfoCountryLangCode) \
  M(20212, ReqUserPkgShowOff, Reliable) \
  M(20213, ReqFacilityUpgrade, Reliable, uint32_t /*facilityTID*/) \
  M(20214, ReqFacilityOperation, Reliable, PktInfoFacilityOperationReq) \
  M(20215, ReqFacilityOperationConfirm, Reliable, PktInfoFacilityOperConfirmReq) \
  M(20216, ReqDispatchOpen, Reliable, PktInfoTIDList) \
  M(20217, ReqDispatchChange, Reliable, PktInfoTIDList) \
  M(20218, ReqDispatchOperation, Reliable, PktInfoDispatchOperReq) \
  M(20219, ReqDispatchOperationConfirm, Reliable, PktInfoDispatchOperConfirmReq) \
  M(20220, ReqSetMainRoomTheme, Reliable, uint8_t /*roomThemeSlotNum*/) \
  M(20221, ReqRoomPurchase, Reliable, uint32_t /*storeRoomTID*/) \
  M(20222, ReqRoomThemeSlotDetailInfo, Reliable, uint8_t /*roomThemeSlotNum*/) \
  M(20223, ReqRoomThemeSlotSave, Zipped, PktInfoRoomThemeSlotDetail) \
  M(20224, ReqStorePurchase, Reliable, PktInfoStorePurchaseReq) \
  M(20227, ReqUserRotationGachaOpen, Reliable, PktInfoTIDList) \
  M(20228, ReqMailList, Reliable, PktInfoMailListReq) \
  M(20229, ReqMailTakeProductList, Reliable, PktInfoMailProductTakeReq) \
  M(20230, ReqCommunityInfoGet, Reliable) \
  M(20231, ReqCommunityUserArenaInfoGet, Reliable, PktInfoCommuUserArenaInfoReq) \
  M(20232, ReqCommunityUserUseCallCnt, Reliable, PktInfoCommuUseCallCntReq) \
  M(20233, ReqFriendSuggestList, Reliable, PktInfoCommuSuggestReq) \
  M(20234, ReqFriendAsk, Reliable, PktInfoCommuAskReq) \
  M(20235, ReqFriendAskDel, Reliable, PktInfoCommuAskDel) \
  M(20236, ReqFriendAnswer, Reliable, PktInfoCommuAnswer) \
  M(20237, ReqFriendKick, Reliable, PktInfoCommuKick) \
  M(20238, ReqFriendPointGive, Reliable) \
  M(20239, ReqFriendPointTake, Reliable, PktInfoFriendPointTakeReq) \
  M(20240, ReqFriendRoomVisitFlag, Reliable, PktInfoFriendRoomFlag) \
  M(20241, ReqFriendRoomInfoGet, Reliable, PktInfoCommuRoomInfoGet) \
  M(20242, ReqInfluenceChoice, Reliable, PktInfoInfluenceChoice) \
  M(20243, ReqGetInfluenceInfo, Reliable) \
  M(20244, ReqGetInfluenceRankInfo, Reliable, PktInfoInfluRankListReq) \
  M(20245, ReqInfluenceTgtRwd, Reliable, PktInfoRwdInfluenceTgtReq)

// Answers belong to their requests by name and not by a fixed distance of the ids: ReqUserMarkList
// is 20203 and its answer 20251, 48 further on, but ReqMailList is 20228 and its answer 20275, 47
// further on. A line without values, such as AckRoomThemeSlotSave, gives its handler just the
// sender and the context, so whatever was asked for has to be remembered by the one who asked.
// AckRoomThemeSlotDetailInfo and AckFriendRoomInfoGet bring the same record, and the slot alone
// tells whose request it answers. The two requests for a move have no line here; a move arrives as
// Global's NotiMoveUserInSvrToSvr.
#define LobbyS2C_MESSAGES(M) \
  M(20251, AckUserMarkList, Reliable, PktInfoTIDList) \
  M(20252, AckUserSetMark, Reliable, uint32_t /*userMarkTID*/) \
  M(20253, AckUserLobbyThemeList, Reliable, PktInfoTIDList) \
  M(20254, AckUserSetLobbyTheme, Reliable, uint32_t /*lobbyThemeTID*/) \
  M(20255, AckUserSetMainCardFormation, Reliable, uint32_t /*cardFrmtID*/) \
  M(20256, AckUserCardFormationFavi, Reliable, PktInfoCardFormaFavi) \
  M(20257, AckUserSetName, Reliable, PktInfoStr) \
  M(20258, AckUserSetCommentMsg, Reliable, PktInfoStr) \
  M(20259, AckUserSetCountryAndLangCode, Reliable, PktInfoCountryLangCode) \
  M(20260, AckUserPkgShowOff, Reliable) \
  M(20261, AckFacilityUpgrade, Reliable, PktInfoFacilityUpgrade) \
  M(20262, AckFacilityOperation, Reliable, PktInfoFacilityOperationAck) \
  M(20263, AckFacilityOperationConfirm, Reliable, PktInfoFacilityOperConfirmAck) \
  M(20264, AckDispatchOpen, Reliable, PktInfoDispatchOpen) \
  M(20265, AckDispatchChange, Reliable, PktInfoDispatchChange) \
  M(20266, AckDispatchOperation, Reliable, PktInfoDispatchOperAck) \
  M(20267, AckDispatchOperationConfirm, Reliable, PktInfoDispatchOperConfirmAck) \
  M(20268, AckSetMainRoomTheme, Reliable, uint8_t /*roomThemeSlotNum*/) \
  M(20269, AckRoomPurchase, Reliable, PktInfoRoomStorePurchase) \
  M(20270, AckRoomThemeSlotDetailInfo, Reliable, PktInfoRoomThemeSlotDetail) \
  M(20271, AckRoomThemeSlotSave, Reliable) \
  M(20272, AckStorePurchase, Reliable, PktInfoStorePurchase) \
  M(20274, AckUserRotationGachaOpen, Reliable, PktInfoUserRGachaOpenAck) \
  M(20275, AckMailList, Reliable, PktInfoMail) \
  M(20276, AckMailTakeProductList, Reliable, PktInfoMailProductTake) \
  M(20277, AckCommunityInfoGet, Reliable, PktInfoCommunity) \
  M(20278, AckCommunityUserArenaInfoGet, Reliable, PktInfoCommuUserArenaInfoAck) \
  M(20279, AckCommunityUserUseCallCnt, Reliable, PktInfoCommuUseCallCntAck) \
  M(20280, AckFriendSuggestList, Reliable, PktInfoCommuSuggestAck) \
  M(20281, AckFriendAsk, Reliable, PktInfoFriendAsk) \
  M(20282, AckFriendAskDel, Reliable) \
  M(20283, AckFriendAnswer, Reliable, PktInfoCommuAnswer) \
  M(20284, AckFriendKick, Reliable, PktInfoCommuKick) \
  M(20285, AckFriendPointGive, Reliable, PktInfoFriendPointGive) \
  M(20286, AckFriendPointTake, Reliable, PktInfoFriendPointTakeAck) \
  M(20287, AckFriendRoomVisitFlag, Reliable, PktInfoFriendRoomFlag) \
  M(20288, AckFriendRoomInfoGet, Reliable, PktInfoRoomThemeSlotDetail) \
  M(20289, AckInfluenceChoice, Reliable, PktInfoInfluenceChoice) \
  M(20290, AckGetInfluenceInfo, Reliable, PktInfoInfluence) \
  M(20291, AckGetInfluenceRankInfo, Reliable, PktInfoRankInfluence) \
  M(20292, AckInfluenceTgtRwd, Reliable, PktInfoRwdInfluenceTgtAck)

// These travel over the lobby's connection beside Lobby and Global, so their ids have to stay
// clear of both. Raising a card, gem or weapon uses PktInfoProductComGrowReq throughout, and only
// the id says what is to be done with it: two exchanged ids would still compile and be read
// without an error. Bare integers are converted at the call and keep the width given here.
// ReqAddItemSlot takes 16 bits and can carry 300, while ReqAddSlotInWpnDepot takes 8, where 300
// would go out as 44 (300 - 256).
#define ProductC2S_MESSAGES(M) \
  M(31001, ReqAddItemSlot, Reliable, uint16_t /*addCnt*/) \
  M(31002, ReqApplyPosCard, Reliable, PktInfoCardApplyPos) \
  M(31003, ReqApplyOutPosCard, Reliable, uint64_t /*uid*/) \
  M(31004, ReqSellCard, Reliable, PktInfoCardSell) \
  M(31005, ReqSetLockCard, Reliable, PktInfoCardLock) \
  M(31006, ReqChangeTypeCard, Reliable, PktInfoCardTypeChangeReq) \
  M(31007, ReqLvUpCard, Reliable, PktInfoProductComGrowReq) \
  M(31008, ReqSkillLvUpCard, Reliable, PktInfoProductComGrowReq) \
  M(31009, ReqWakeCard, Reliable, PktInfoProductComGrowReq) \
  M(31010, ReqEnchantCard, Reliable, PktInfoProductComGrowReq) \
  M(31011, ReqFavorLvRewardCard, Reliable, PktInfoBookOnStateReq) \
  M(31012, ReqDecomposition, Reliable, PktInfoDecompositionReq) \
  M(31013, ReqSellItem, Reliable, PktInfoItemSell) \
  M(31014, ReqItemExchangeCash, Reliable, PktInfoItemTIDCnt) \
  M(31015, ReqUseItem, Reliable, PktInfoUseItemReq) \
  M(31016, ReqSellGem, Reliable, PktInfoGemSell) \
  M(31017, ReqSetLockGem, Reliable, PktInfoGemLock) \
  M(31018, ReqResetOptGem, Reliable, PktInfoGemResetOptReq) \
  M(31019, ReqResetOptSelectGem, Reliable, PktInfoGemResetOptSelect) \
  M(31020, ReqLvUpGem, Reliable, PktInfoProductComGrowReq) \
  M(31021, ReqWakeGem, Reliable, PktInfoProductComGrowReq) \
  M(31022, ReqSellWeapon, Reliable, PktInfoWeaponSell) \
  M(31023, ReqSetLockWeapon, Reliable, PktInfoWeaponLock) \
  M(31024, ReqLvUpWeapon, Reliable, PktInfoProductComGrowReq) \
  M(31025, ReqWakeWeapon, Reliable, PktInfoProductComGrowReq) \
  M(31026, ReqEnchantWeapon, Reliable, PktInfoProductComGrowReq) \
  M(31027, ReqSkillLvUpWeapon, Reliable, PktInfoProductComGrowReq) \
  M(31028, ReqApplyGemInWeapon, Reliable, PktInfoWeaponSlotGem) \
  M(31029, ReqAddSlotInWpnDepot, Reliable, uint8_t /*addCnt*/) \
  M(31030, ReqApplySlotInWpnDepot, Reliable, PktInfoWpnDepotApply) \
  M(31031, ReqApplyPosBadge, Reliable, PktInfoBadgeApplyPos) \
  M(31032, ReqApplyOutPosBadge, Reliable, PktInfoBadgeComReq) \
  M(31033, ReqSellBadge, Reliable, PktInfoBadgeSell) \
  M(31034, ReqSetLockBadge, Reliable, PktInfoBadgeLock) \
  M(31035, ReqUpgradeBadge, Reliable, PktInfoBadgeComReq) \
  M(31036, ReqResetUpgradeBadge, Reliable, PktInfoBadgeComReq)

// One request can have several answers. ReqUseItem has no answer of its own name but four lines
// here, AckUseItemGoods, AckUseItemProduct, AckUseItemCode and AckUseItemStageSpecial, each with
// another record, so who waits for it has to fill all four slots. They also shift the ids behind
// them: ReqSellItem and AckSellItem are 50 apart (31013, 31063), ReqSellGem and AckSellGem 53
// (31016, 31069). For weapons even the order differs, as the answer for the skill level comes
// before those for waking and enchanting. While the requests to grow share one record, the answers
// have one for cards, one for gems and one for weapons.
#define ProductS2C_MESSAGES(M) \
  M(31051, AckAddItemSlot, Reliable, PktInfoAddSlot) \
  M(31052, AckApplyPosCard, Reliable, PktInfoCardApplyPos) \
  M(31053, AckApplyOutPosCard, Reliable, PktInfoCardApplyOutPos) \
  M(31054, AckSellCard, Reliable, PktInfoCardSell) \
  M(31055, AckSetLockCard, Reliable, PktInfoCardLock) \
  M(31056, AckChangeTypeCard, Reliable, PktInfoCardTypeChangeAck) \
  M(31057, AckLvUpCard, Reliable, PktInfoCardGrow) \
  M(31058, AckSkillLvUpCard, Reliable, PktInfoCardGrow) \
  M(31059, AckWakeCard, Reliable, PktInfoCardGrow) \
  M(31060, AckEnchantCard, Reliable, PktInfoCardGrow) \
  M(31061, AckFavorLvRewardCard, Reliable, PktInfoBookStateReward) \
  M(31062, AckDecomposition, Reliable, PktInfoDecompositionAck) \
  M(31063, AckSellItem, Reliable, PktInfoItemSell) \
  M(31064, AckItemExchangeCash, Reliable, PktInfoRwdItemGoods) \
  M(31065, AckUseItemGoods, Reliable, PktInfoUseItemGoodsAck) \
  M(31066, AckUseItemProduct, Reliable, PktInfoUseItemProductAck) \
  M(31067, AckUseItemCode, Reliable, PktInfoUseItemCodeAck) \
  M(31068, AckUseItemStageSpecial, Reliable, PktInfoUseItemStageSpecialAck) \
  M(31069, AckSellGem, Reliable, PktInfoGemSell) \
  M(31070, AckSetLockGem, Reliable, PktInfoGemLock) \
  M(31071, AckResetOptGem, Reliable, PktInfoGemResetOptAck) \
  M(31072, AckResetOptSelectGem, Reliable, PktInfoGemResetOptSelect) \
  M(31073, AckLvUpGem, Reliable, PktInfoGemGrow) \
  M(31074, AckWakeGem, Reliable, PktInfoGemGrow) \
  M(31075, AckSellWeapon, Reliable, PktInfoWeaponSell) \
  M(31076, AckSetLockWeapon, Reliable, PktInfoWeaponLock) \
  M(31077, AckLvUpWeapon, Reliable, PktInfoWeaponGrow) \
  M(31078, AckSkillLvUpWeapon, Reliable, PktInfoWeaponGrow) \
  M(31079, AckWakeWeapon, Reliable, PktInfoWeaponGrow) \
  M(31080, AckEnchantWeapon, Reliable, PktInfoWeaponGrow) \
  M(31081, AckApplyGemInWeapon, Reliable, PktInfoWeaponSlotGem) \
  M(31082, AckAddSlotInWpnDepot, Reliable, PktInfoWpnDepotSlotAdd) \
  M(31083, AckApplySlotInWpnDepot, Reliable, PktInfoWpnDepotApply) \
  M(31084, AckApplyPosBadge, Reliable, PktInfoBadgeApplyPos) \
  M(31085, AckApplyOutPosBadge, Reliable, PktInfoBadgeApplyOutPos) \
  M(31086, AckSellBadge, Reliable, PktInfoBadgeSell) \
  M(31087, AckSetLockBadge, Reliable, PktInfoBadgeLock) \
  M(31088, AckUpgradeBadge, Reliable, PktInfoBadgeUpgrade) \
  M(31089, AckResetUpgradeBadge, Reliable, PktInfoBadgeUpgrade)

// ReqMoveToLobby exists for the login server too, as 20104. Each interface has a namespace of its
// own, so the names don't clash, but the ids differ: the request has to go through the facade of
// the server that is active. Stages and arena games have their messages in Global, not here.
#define BattleC2S_MESSAGES(M) \
  M(20301, ReqMoveToLobby, Reliable)

// A table can't be empty. RMI_COMMON would unfold it to std::to_array<RmiId>({}), which doesn't
// compile, as an array needs at least one element. This line gives the list its one id.
#define BattleS2C_MESSAGES(M) \
  M(20351, AckTemp, Reliable)

// There are ids for this interface but no facade in facades.h, and NetMgrRmi makes no connection
// for RANKING. That value is also END_USER_SERVER_, which stands for no active server, so it
// couldn't be made active without a change to the enum.
#define RankingC2S_MESSAGES(M) \
  M(20601, ReqTemp, Reliable)

// BattleS2C has an AckTemp as well, with the id 20351. Code that names either constant has to name
// the interface with it, as in RankingS2C::Common::AckTemp.
#define RankingS2C_MESSAGES(M) \
  M(20651, AckTemp, Reliable)

// Which server gets one of these depends on the moment of the call: each connection has its own
// Global facade, and DoConnectByActiveNet puts the one of the server being joined into use. Secure
// is chosen line by line and not by the type of the value. ReqAccountSetPassword sends its
// PktInfoStr that way, while the lobby's ReqUserSetName sends the same type with Reliable, and
// ReqAccountCodeReward is secure without carrying a value. A new line that holds a key, password
// or token therefore needs its context picked by hand, since nothing derives it from the record.
#define GlobalC2S_MESSAGES(M) \
  M(30001, ReqPing, Reliable) \
  M(30002, ReqLogOnCreditKey, Secure, Guid /*creditKey*/) \
  M(30003, ReqLogOut, Reliable) \
  M(30004, ReqGetTotlaRelocateCntToNotComplete, Reliable) \
  M(30005, ReqRelocateUserInfoSet, Secure, PktInfoRelocateUser) \
  M(30006, ReqRelocateUserComplate, Secure, PktInfoRelocateUser) \
  M(30007, ReqRefrashUserInfo, Reliable) \
  M(30008, ReqReConnectUserInfo, Secure, PktInfoReconnectUserInfoReq) \
  M(30009, ReqAccountCode, Reliable) \
  M(30010, ReqAccountSetPassword, Secure, PktInfoStr) \
  M(30011, ReqAccountCodeReward, Secure) \
  M(30012, ReqAccountLinkReward, Secure) \
  M(30013, ReqLinkAccountList, Reliable) \
  M(30014, ReqAddLinkAccountAuth, Secure, PktInfoAccountLinkInfo) \
  M(30015, ReqGetUserInfoFromAccountLink, Secure, PktInfoUserInfoFromLinkReq) \
  M(30016, ReqPushNotifiTokenSet, Secure, PktInfoPushNotiSetToken) \
  M(30017, ReqReflashLoginBonus, Reliable) \
  M(30018, ReqRewardTakeAchieve, Reliable, PktInfoTIDList) \
  M(30019, ReqRewardDailyMission, Reliable, PktInfoRwdDailyMissionReq) \
  M(30020, ReqRewardWeekMission, Reliable, PktInfoComRwd) \
  M(30021, ReqRewardInfluMission, Reliable, PktInfoComRwd) \
  M(30022, ReqUpdateGllaMission, Reliable, PktInfoUpdateGllaMission) \
  M(30023, ReqRewardGllaMission, Reliable, PktInfoRwdGllaMission) \
  M(30024, ReqRewardPassMission, Reliable, PktInfoRwdPassMission) \
  M(30025, ReqRewardPass, Reliable, PktInfoRwdPassReq) \
  M(30026, ReqEventRewardReset, Reliable, uint32_t /*eventID*/) \
  M(30027, ReqEventRewardTake, Reliable, PktInfoEventRewardReq) \
  M(30028, ReqSetTutorialVal, Reliable, uint32_t /*tutoVal*/) \
  M(30029, ReqSetTutorialFlag, Reliable, uint64_t /*tutoFlag*/) \
  M(30030, ReqAddCharacter, Reliable, uint32_t /*charTID*/) \
  M(30031, ReqChangeMainChar, Reliable, PktInfoUIDList) \
  M(30032, ReqGradeUpChar, Reliable, uint64_t /*cuid*/) \
  M(30033, ReqSetMainCostumeChar, Reliable, PktInfoCharSetMainCostumeReq) \
  M(30034, ReqRandomCostumeDyeing, Reliable, uint32_t /*costumeID*/) \
  M(30035, ReqSetCostumeDyeing, Reliable, PktInfoSetCostumeDyeingReq) \
  M(30036, ReqCostumeDyeingLock, Reliable, PktInfoCostumeDyeingLock) \
  M(30037, ReqUserCostumeColor, Reliable, uint32_t /*costumeID*/) \
  M(30038, ReqEquipWeaponChar, Reliable, PktInfoCharEquipWeapon) \
  M(30039, ReqApplySkillInChar, Reliable, PktInfoCharSlotSkill) \
  M(30040, ReqLvUpSkill, Reliable, PktInfoSkillLvUpReq) \
  M(30041, ReqLvUpUserSkill, Reliable, PktInfoUserSklLvUpReq) \
  M(30042, ReqResetUserSkill, Reliable) \
  M(30043, ReqGivePresentChar, Reliable, PktInfoGivePresentCharReq) \
  M(30044, ReqResetSecretCntChar, Reliable, PktInfoUIDList) \
  M(30045, ReqStageStart, Reliable, PktInfoStageGameStartReq) \
  M(30046, ReqStageEnd, Secure, PktInfoStageGameResultReq) \
  M(30047, ReqStageEndFail, Reliable, PktInfoStageGameEndFail) \
  M(30048, ReqStageContinue, Reliable) \
  M(30049, ReqBookNewConfirm, Reliable, PktInfoBookNewConfirm) \
  M(30050, ReqTimeAtkRankingList, Reliable, PktInfoTimeAtkRankingHeader) \
  M(30051, ReqTimeAtkRankerDetail, Reliable, PktInfoTimeAtkRankerDetailReq) \
  M(30052, ReqArenaSeasonPlay, Reliable) \
  M(30053, ReqSetArenaTeam, Reliable, PktInfoUserArenaTeam) \
  M(30054, ReqArenaGameStart, Reliable, PktInfoArenaGameStartReq) \
  M(30055, ReqArenaGameEnd, Reliable, PktInfoArenaGameEndReq) \
  M(30056, ReqArenaEnemySearch, Reliable) \
  M(30057, ReqArenaRankingList, Reliable, uint64_t /*updateTM*/) \
  M(30058, ReqArenaRankerDetail, Reliable, uint64_t /*uuid*/) \
  M(30059, ReqSetArenaTowerTeam, Reliable, PktInfoUserArenaTeam) \
  M(30060, ReqArenaTowerGameStart, Reliable, PktInfoArenaTowerGameStartReq) \
  M(30061, ReqArenaTowerGameEnd, Reliable, PktInfoArenaTowerGameEndReq) \
  M(30062, ReqUnexpectedPackageDailyReward, Reliable, PktInfoUnexpectedPackageDailyRewardReq)

// Three lines carry more than one value: NotiMoveUserInSvrToSvr, AckAccountCode and AckStageEnd.
// In AckAccountCode both are PktInfoStr, so the compiler can't notice a handler that takes the
// password for the code; the order here decides. An errNum of 0 counts as success in the handlers
// of facades.cpp, where any other value stops a move or leads back to the login. Each server's
// facade has a receiver of its own, so a handler meant for all of them is set through
// DoRegiRecvInPktGbl. AckSetGradeLvChar has no request of that name, which moves the distance of
// the ids from 230 (30032, 30262) to 231 (30033, 30264).
#define GlobalS2C_MESSAGES(M) \
  M(30201, NotiSvrReloadTableInfo, Reliable, PktInfoUserReflash) \
  M(30202, NotiCloseServTime, Reliable, uint32_t /*leftTime_Sec*/) \
  M(30203, NotiCommonErr, Reliable, uint64_t /*errNum*/) \
  M(30204, NotiEmbargoWordErr, Reliable, PktInfoStr) \
  M(30205, NotiCheckVersionErr, Reliable, PktInfoVersion) \
  M(30206, NotiMoveUserInSvrToSvr, Secure, uint64_t /*errNum*/, Guid /*creditKey*/, PktInfoSimpleSvr) \
  M(30207, NotiUpdateTicket, Reliable, PktInfoUpdateTicketUserNoti) \
  M(30208, NotiUserMarkTake, Reliable, PktInfoUserMarkTake) \
  M(30209, NotiAddMail, Reliable, PktInfoMail) \
  M(30210, NotiUpdateAchieve, Reliable, PktInfoAchieve) \
  M(30211, NotiSetSvrRotationGacha, Reliable, PktInfoComTimeAndTID) \
  M(30212, NotiSetSvrSecretQuestOpt, Reliable, PktInfoSecretQuestOpt) \
  M(30213, NotiUpdateDailyMission, Reliable, PktInfoMission::Daily) \
  M(30214, NotiResetWeekMission, Reliable, PktInfoMission::Weekly) \
  M(30215, NotiUpdateWeekMission, Reliable, PktInfoMission::Weekly) \
  M(30216, NotiUpdateInfluMission, Reliable, PktInfoMission::Influ) \
  M(30217, NotiUserInfluMissionChange, Reliable, PktInfoInfluChangeList::Piece) \
  M(30218, NotiUpdateGllaMission, Reliable, PktInfoMission::Guerrilla) \
  M(30219, NotiUpdatePassMission, Reliable, PktInfoMission::Pass) \
  M(30220, NotiUserPassChange, Reliable, PktInfoPassChangeList::Piece) \
  M(30221, NotiUserEventChange, Reliable, PktInfoEventChangeList::Piece) \
  M(30222, NotiUpdateArenaTime, Reliable, PktInfoArenaSeasonTime) \
  M(30223, NotiCommunityUserArenaOn, Reliable, uint64_t /*onArenaUuid*/) \
  M(30224, NotiCommunityUserCallCnt, Reliable, PktInfoCommuCallCntNoti) \
  M(30225, NotiCommunitySetArenaTowerID, Reliable, PktInfoCommuArenaTowerIDNoti) \
  M(30226, NotiFriendFromAdd, Reliable, PktInfoFriend) \
  M(30227, NotiFriendFromDel, Reliable, PktInfoUIDList) \
  M(30228, NotiFriendAnswer, Reliable, PktInfoCommuAnswerNoti) \
  M(30229, NotiFriendKick, Reliable, PktInfoCommuKickNoti) \
  M(30230, NotiFriendFlagUpdate, Reliable, PktInfoFriendFlagUpdateNoti) \
  M(30231, AckPing, Reliable, PktInfoTime) \
  M(30232, AckLogOnCreditKey, Reliable, uint64_t /*err*/) \
  M(30233, AckLogOut, Reliable) \
  M(30234, AckGetTotlaRelocateCntToNotComplete, Reliable, uint32_t /*count*/) \
  M(30235, AckRelocateUserInfoSet, Secure, PktInfoRelocateUser) \
  M(30236, AckRelocateUserComplate, Secure, PktInfoRelocateUser) \
  M(30237, AckRefrashUserInfo, Reliable, PktInfoRefreahUserInfo) \
  M(30238, AckReConnectUserInfo, Reliable, PktInfoReconnectUserInfoAck) \
  M(30239, AckAccountCode, Secure, PktInfoStr /*code*/, PktInfoStr /*password*/) \
  M(30240, AckAccountSetPassword, Reliable) \
  M(30241, AckAccountCodeReward, Reliable, PktInfoGoods) \
  M(30242, AckAccountLinkReward, Reliable, PktInfoGoods) \
  M(30243, AckLinkAccountList, Reliable, PktInfoAccountLinkList) \
  M(30244, AckAddLinkAccountAuth, Reliable, PktInfoAccountLinkInfo) \
  M(30245, AckGetUserInfoFromAccountLink, Reliable, PktInfoUserInfoFromLinkAck) \
  M(30246, AckPushNotifiTokenSet, Secure, PktInfoPushNotiSetToken) \
  M(30247, AckReflashLoginBonus, Reliable, PktInfoLoginBonus) \
  M(30248, AckRewardTakeAchieve, Reliable, PktInfoAchieveReward) \
  M(30249, AckRewardDailyMission, Reliable, PktInfoRwdDailyMissionAck) \
  M(30250, AckRewardWeekMission, Reliable, uint32_t /*rewardFlag*/) \
  M(30251, AckRewardInfluMission, Reliable, PktInfoRwdInfluMissionAck) \
  M(30252, AckUpdateGllaMission, Reliable, PktInfoUpdateGllaMission) \
  M(30253, AckRewardGllaMission, Reliable, PktInfoMission::Guerrilla) \
  M(30254, AckRewardPassMission, Reliable, PktInfoMission::Pass) \
  M(30255, AckRewardPass, Reliable, PktInfoRwdPassAck) \
  M(30256, AckEventRewardReset, Reliable, PktInfoEventRewardReset) \
  M(30257, AckEventRewardTake, Reliable, PktInfoEventRewardTake) \
  M(30258, AckSetTutorialVal, Reliable, uint32_t /*tutoVal*/) \
  M(30259, AckSetTutorialFlag, Reliable, uint64_t /*tutoFlag*/) \
  M(30260, AckAddCharacter, Reliable, PktInfoAddChar) \
  M(30261, AckChangeMainChar, Reliable, PktInfoUIDValue) \
  M(30262, AckGradeUpChar, Reliable, PktInfoCharGradeUp) \
  M(30263, AckSetGradeLvChar, Reliable, PktInfoCharGradeExpLv) \
  M(30264, AckSetMainCostumeChar, Reliable, PktInfoCharSetMainCostumeAck) \
  M(30265, AckRandomCostumeDyeing, Reliable, PktInfoRandomCostumeDyeing) \
  M(30266, AckSetCostumeDyeing, Reliable, PktInfoCostume::Piece) \
  M(30267, AckCostumeDyeingLock, Reliable, PktInfoCostumeDyeingLock) \
  M(30268, AckUserCostumeColor, Reliable, PktInfoUserCostumeColor) \
  M(30269, AckEquipWeaponChar, Reliable, PktInfoCharEquipWeapon) \
  M(30270, AckApplySkillInChar, Reliable, PktInfoCharSlotSkill) \
  M(30271, AckLvUpSkill, Reliable, PktInfoSkillLvUp) \
  M(30272, AckLvUpUserSkill, Reliable, PktInfoUserSklLvUpAck) \
  M(30273, AckResetUserSkill, Reliable, PktInfoUserSklReset) \
  M(30274, AckGivePresentChar, Reliable, PktInfoGivePresentCharAck) \
  M(30275, AckResetSecretCntChar, Reliable, PktInfoCharSecretCntRst) \
  M(30276, AckStageStart, Reliable, PktInfoStageGameStartAck) \
  M(30277, AckStageEnd, Reliable, PktInfoStageGameResultAck, PktInfoProductPack) \
  M(30278, AckStageEndFail, Reliable) \
  M(30279, AckStageContinue, Reliable, PktInfoConsumeItemAndGoods) \
  M(30280, AckBookNewConfirm, Reliable, PktInfoBookNewConfirm) \
  M(30281, AckTimeAtkRankingList, Reliable, PktInfoTimeAtkRankStageList) \
  M(30282, AckTimeAtkRankerDetail, Reliable, PktInfoTimeAtkRankerDetailAck) \
  M(30283, AckArenaSeasonPlay, Reliable, PktInfoUserArenaRec) \
  M(30284, AckSetArenaTeam, Reliable, PktInfoUserArenaTeam) \
  M(30285, AckArenaGameStart, Reliable, PktInfoArenaGameStartAck) \
  M(30286, AckArenaGameEnd, Reliable, PktInfoArenaGameEndAck) \
  M(30287, AckArenaEnemySearch, Reliable, PktInfoArenaSearchEnemyAck) \
  M(30288, AckArenaRankingList, Reliable, PktInfoArenaRankList) \
  M(30289, AckArenaRankerDetail, Reliable, PktInfoArenaDetail) \
  M(30290, AckSetArenaTowerTeam, Reliable, PktInfoUserArenaTeam) \
  M(30291, AckArenaTowerGameStart, Reliable, PktInfoArenaTowerGameStartAck) \
  M(30292, AckArenaTowerGameEnd, Reliable, PktInfoArenaTowerGameEndAck) \
  M(30293, AckUnexpectedPackageDailyReward, Reliable, PktInfoUnexpectedPackageDailyRewardAck)

// clang-format on

// An interface's ids, by the names of its messages and as a list.
#define RMI_ID(id, name, ...) static constexpr RmiId name = id;
// Leaves a comma behind the last id too, which a list in braces allows: LoginC2S becomes {20103,
// 20104,} and so an array of two. The context and the value types fall away in the dots, as they
// do in RMI_ID, so this header needs none of the records; they have to be known only where
// senders, slots or requests are unfolded.
#define RMI_LISTED_ID(id, ...) id,
// Makes constants such as LoginC2S::Common::ReqMoveToLobby, which is 20104, and the list that a
// proxy and a stub return from idList(). The same name twice in one table doesn't compile, nor
// does the same id where a stub is made, because its switch would have two equal cases. Between
// tables nothing compares the ids, so those that share a connection have to be kept apart by hand.
// An id must also fit into 16 bits, as the sender casts it: 31089 is the highest now, and 70000
// would go out as 4464.
#define RMI_COMMON(Interface)                                        \
  namespace Interface {                                              \
  struct Common {                                                    \
    Interface##_MESSAGES(RMI_ID) static constexpr auto RmiIDList =   \
        std::to_array<RmiId>({Interface##_MESSAGES(RMI_LISTED_ID)}); \
  };                                                                 \
  }

// Each table is named here once; a second time would define its Common again. A new interface
// needs its line before RMI_PROXY or RMI_STUB is used for it, since both reopen the namespace and
// refer to Common there. The endings matter as well: RMI_FACADE(Lobby) puts C2S and S2C behind the
// name itself and so needs a table for either direction.
RMI_COMMON(LoginC2S)
RMI_COMMON(LoginS2C)
RMI_COMMON(LobbyC2S)
RMI_COMMON(LobbyS2C)
RMI_COMMON(ProductC2S)
RMI_COMMON(ProductS2C)
RMI_COMMON(BattleC2S)
RMI_COMMON(BattleS2C)
RMI_COMMON(RankingC2S)
RMI_COMMON(RankingS2C)
RMI_COMMON(GlobalC2S)
RMI_COMMON(GlobalS2C)
