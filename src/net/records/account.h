/*
 * Describes what is sent to sign in and what comes back as the account's state. Small records
 * carry the login, the links to other services and a larger inventory; the last one nests the
 * records of many other families into one. Reading goes through each RECORD list from front to
 * back and stops at the first field that fails, so the order in these lists is part of the format.
 */
#pragma once
// Signing in, linked accounts, and the whole account as the login brings it.

#include "core/enums/account.h"
#include "net/records/PktMsgType.h"
#include "net/records/arena.h"
#include "net/records/arena_user.h"
#include "net/records/cards.h"
#include "net/records/characters.h"
#include "net/records/common.h"
#include "net/records/events.h"
#include "net/records/facilities.h"
#include "net/records/figure_room.h"
#include "net/records/growth.h"
#include "net/records/items.h"
#include "net/records/login.h"
#include "net/records/mail.h"
#include "net/records/missions.h"
#include "net/records/stages.h"
#include "net/records/store.h"
#include "net/records/user.h"
#include "net/records/weapons.h"

// The enumerations start with {} so that a request which doesn't set them sends 0 and not a chance
// value. The language goes as text, so renaming a member of eLANGUAGE changes what is sent.
struct PktInfoAuthLogin : PktMsgType {
  PktInfoVersion ver_;
  PktInfoStr accountID_;  // the device's unique id
  PktInfoStr country_;    // the device's region
  PktInfoStr lang_;       // member name of eLANGUAGE
  uint64_t uuid_ = 0;     // 0 for a new account
  ePlatformKind platform_{};
  eSecurityKind secuKind_{};
  RECORD(ver_, accountID_, country_, lang_, uuid_, platform_, secuKind_)
};

struct PktInfoAccountLinkInfo : PktMsgType {
  PktInfoStr linkID_;  // the account's id at the other service
  eAccountType type_{};
  bool updateFlag_ = false;
  RECORD(linkID_, type_, updateFlag_)
};

// The links travel behind a 16-bit count; more than 65535 of them would mark the message as
// unsendable.
struct PktInfoAccountLinkList : PktMsgType {
  std::vector<PktInfoAccountLinkInfo> infos_;
  RECORD(infos_)
};

// The nested record is read first, so when it fails, nowSlotCnt_ keeps its old value.
struct PktInfoAddSlot : PktMsgType {
  PktInfoConsumeItemAndGoods comsume_;
  uint16_t nowSlotCnt_ = 0;  // of the inventory
  RECORD(comsume_, nowSlotCnt_)
};

// The whole account, as the login brings it.
struct PktInfoDetailUser : PktMsgType {
  // A bare list, so the count of characters is the very first thing in the record.
  std::vector<PktInfoChar> charInfo_;
  PktInfoCharSkill charSkls_;
  PktInfoUserSkill userSkls_;
  PktInfoUser userInfo_;
  PktInfoUserMark marks_;
  PktInfoLobbyTheme lobbyTheme_;
  PktInfoCardFormaFavi cardFormaFavi_;
  PktInfoFacility facilityes_;
  PktInfoDispatch dispatches_;
  PktInfoRoomPackage roomPackage_;
  PktInfoCostume costumes_;
  PktInfoStageClear stageClears_;
  PktInfoStage stageInfo_;
  PktInfoTimeAtkStageRec timeRecord_;
  PktInfoStoreSale storeSales_;
  PktInfoMonthlyFee monFees_;
  PktInfoMonsterBook monsterBooks_;
  PktInfoCardBook cardBooks_;
  PktInfoCard cards_;
  PktInfoItem items_;
  PktInfoGem gems_;
  PktInfoWeaponBook weaponBooks_;
  PktInfoWeapon weapons_;
  PktInfoWpnDepotSet wnpDepot_;
  PktInfoBadge badges_;
  PktInfoMail mails_;
  PktInfoPass pass_;
  PktInfoMission mission_;
  PktInfoEvent events_;
  PktInfoEffect effs_;
  PktInfoAchieve achieves_;
  PktInfoUserArena arena_;
  PktInfoUserArenaTower arenaTower_;
  PktInfoRelocateUser relocate_;
  PktInfoComTimeAndTID rgacha_;
  PktInfoUnexpectedPackage unexpectedPackage_;
  PktInfoGoodsAll goodsInfo_;  // all currencies
  // A failure in the middle leaves a mixture: if mails_ can't be read, charInfo_ to badges_ are
  // already new while pass_ to goodsInfo_ are as before. Hence the record may be used only when
  // Read returned true. A new member must be added here too, or it neither travels nor is noticed
  // as missing.
  RECORD(charInfo_, charSkls_, userSkls_, userInfo_, marks_, lobbyTheme_, cardFormaFavi_, facilityes_,
         dispatches_, roomPackage_, costumes_, stageClears_, stageInfo_, timeRecord_, storeSales_, monFees_,
         monsterBooks_, cardBooks_, cards_, items_, gems_, weaponBooks_, weapons_, wnpDepot_, badges_, mails_,
         pass_, mission_, events_, effs_, achieves_, arena_, arenaTower_, relocate_, rgacha_,
         unexpectedPackage_, goodsInfo_)
};

// Every record above, for the codec and the tests.
#define ACCOUNT_RECORDS \
  PktInfoAuthLogin, PktInfoAccountLinkInfo, PktInfoAccountLinkList, PktInfoAddSlot, PktInfoDetailUser
