#pragma once
// What surrounds the login: the server's side of it, moving between servers, moving accounts.

#include "core/enums/account.h"
#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/arena.h"
#include "net/records/common.h"
#include "net/records/events.h"
#include "net/records/missions.h"
#include "net/records/product_pack.h"
#include "net/records/server_tables.h"
#include "net/records/stages.h"

// What the login says of the server.
struct PktInfoLoginCommon : PktMsgType {
  PktInfoUserReflash reflash_;
  PktInfoArenaSeasonTime arenaSeasonTime_;
  PktInfoComTimeAndTID rgacha_;  // rotating gacha
  PktInfoSecretQuestOpt sqOpt_;
  PktInfoTime svrTime_;
  PktInfoVersion ver_;
  int32_t gmTimeGap_ = 0;  // seconds that the server's clock is behind UTC
  uint32_t verNum_ = 0;    // 0: the record is empty
  RECORD(reflash_, arenaSeasonTime_, rgacha_, sqOpt_, svrTime_, ver_, gmTimeGap_, verNum_)
};

// What the first login of a day brought.
struct PktInfoUserDataChange : PktMsgType {
  PktInfoProductPack products_;
  PktInfoAchieve achieves_;
  PktInfoMission mission_;
  RECORD(products_, achieves_, mission_)
};

// A server to move to.
struct PktInfoSimpleSvr : PktMsgType {
  uint64_t svrUid_ = 0;
  uint16_t startPort_ = 0;  // the one to connect to
  uint16_t endPort_ = 0;
  uint8_t svrTP_ = 0;  // an eServerType
  std::string addr_;
  RECORD(svrUid_, startPort_, endPort_, svrTP_, addr_)
};

struct PktInfoReconnectUserInfoReq : PktMsgType {
  PktInfoVersion ver_;
  PktInfoStr accountID_;
  uint64_t uuid_ = 0;
  RECORD(ver_, accountID_, uuid_)
};

struct PktInfoReconnectUserInfoAck : PktMsgType {
  PktInfoGoodsAll nowGoods_;
  uint64_t uuid_ = 0;
  RECORD(nowGoods_, uuid_)
};

struct PktInfoRefreahUserInfo : PktMsgType {
  PktInfoGoodsAll nowGoods_;
  RECORD(nowGoods_)
};

// An account that moves to another service, under an id and a password of the player's choice.
struct PktInfoRelocateUser : PktMsgType {
  PktInfoStr accountID_;
  PktInfoStr id_;
  PktInfoSecretStr pw_;
  uint64_t uuid_ = 0;
  uint32_t reserveCnt_ = 0;
  uint8_t complete_ = 0;  // not 0: moved
  RECORD(accountID_, id_, pw_, uuid_, reserveCnt_, complete_)
};

struct PktInfoUserInfoFromLinkReq : PktMsgType {
  PktInfoStr linkID_;
  PktInfoSecretStr password_;
  PktInfoStr accountID_;
  eAccountType type_{};
  RECORD(linkID_, password_, accountID_, type_)
};

struct PktInfoUserInfoFromLinkAck : PktMsgType {
  uint64_t uuid_ = 0;
  RECORD(uuid_)
};

struct PktInfoPushNotiSetToken : PktMsgType {
  PktInfoSecretStr token_;
  RECORD(token_)
};

struct PktInfoUpdateTicketUserNoti : PktMsgType {
  PktInfoTime nextTime_;
  uint64_t resultTicket_ = 0;  // how many there are now
  eGOODSTYPE ticketType_{};    // AP or BP
  RECORD(nextTime_, resultTicket_, ticketType_)
};

struct PktInfoLoginBonus : PktMsgType {
  PktInfoMission mission_;
  PktInfoEvtLogin evtLgn_;
  PktInfoTime lastBonusLgnTM_;
  uint32_t lgnGID_ = 0;
  uint16_t totalLgnCnt_ = 0;
  uint16_t continueLgnCnt_ = 0;
  uint8_t lgnGroupCnt_ = 0;  // days in lgnGID_
  uint8_t preCnt_ = 0;       // gifts got, for every character; 0: unchanged
  uint8_t scrCnt_ = 0;       // secret quests, for every character; 0: unchanged
  RECORD(mission_, evtLgn_, lastBonusLgnTM_, lgnGID_, totalLgnCnt_, continueLgnCnt_, lgnGroupCnt_, preCnt_,
         scrCnt_)
};

// Every record above, for the codec and the tests.
#define LOGIN_RECORDS                                                                                       \
  PktInfoLoginCommon, PktInfoUserDataChange, PktInfoSimpleSvr, PktInfoReconnectUserInfoReq,                 \
      PktInfoReconnectUserInfoAck, PktInfoRefreahUserInfo, PktInfoRelocateUser, PktInfoUserInfoFromLinkReq, \
      PktInfoUserInfoFromLinkAck, PktInfoPushNotiSetToken, PktInfoUpdateTicketUserNoti, PktInfoLoginBonus
