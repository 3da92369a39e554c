#pragma once
// Tables that the server changes while the game runs. Their fields are named as its columns.

#include "net/records/PktMsgType.h"
#include "net/records/common.h"

struct PktInfoTblSvrBanner : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime StartDate;
    PktInfoTime EndDate;
    uint32_t Name = 0;  // text id
    uint32_t Desc = 0;  // text id
    uint32_t TypeValue = 0;
    uint8_t Type = 0;
    PktInfoStr8 URL;
    PktInfoStr8 URL_Add1;
    PktInfoStr8 URL_Add2;
    PktInfoStr8 FuncTP;  // what a touch does, with three values
    PktInfoStr8 FuncVal1, FuncVal2, FuncVal3;
    PktInfoStr8 Local;  // "1,0,1": shown or not by language
    RECORD(StartDate, EndDate, Name, Desc, TypeValue, Type, URL, URL_Add1, URL_Add2, FuncTP, FuncVal1,
           FuncVal2, FuncVal3, Local)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTblSvrGuerrillaCamp : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoStr8 Type;  // member name of eGuerrillaCampaignType
    PktInfoTime StartDate, EndDate;
    uint32_t Condition = 0;
    uint32_t EffectValue = 0;
    uint32_t Title = 0;  // text id
    uint32_t Desc = 0;   // text id
    RECORD(Type, StartDate, EndDate, Condition, EffectValue, Title, Desc)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTblSvrGuerrillaStore : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoTime StartDate, EndDate;
    uint32_t StoreID1 = 0, StoreID2 = 0, StoreID3 = 0, StoreID4 = 0;
    uint32_t Desc = 0;  // text id
    uint32_t Text = 0;  // text id
    uint32_t Name = 0;  // text id
    PktInfoStr8 Type;   // tab
    PktInfoStr8 UrlBtnImage;
    PktInfoStr8 UrlBGImage;
    PktInfoStr8 UrlAddImage;
    PktInfoStr8 Local;  // see the banners
    PktInfoStr8 Val1;
    RECORD(StartDate, EndDate, StoreID1, StoreID2, StoreID3, StoreID4, Desc, Text, Name, Type, UrlBtnImage,
           UrlBGImage, UrlAddImage, Local, Val1)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTblSvrGuerrillaMission : PktMsgType {
  struct Piece : PktMsgType {
    PktInfoStr8 Type;  // member name of eGuerrillaMissionType
    PktInfoTime StartDate, EndDate;
    uint32_t Condition = 0;
    uint32_t Count = 0;  // to reach
    uint32_t Name = 0;   // text id
    uint32_t Desc = 0;   // text id
    uint32_t GroupID = 0;
    uint32_t GroupOrder = 0;
    uint32_t RewardType = 0, RewardIndex = 0, RewardValue = 0;
    RECORD(Type, StartDate, EndDate, Condition, Count, Name, Desc, GroupID, GroupOrder, RewardType,
           RewardIndex, RewardValue)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoTblSvrStoreSale : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t TableID = 0;
    uint32_t LimitValue = 0;
    uint8_t DiscountRate = 0;
    uint8_t LimitType = 0;
    RECORD(TableID, LimitValue, DiscountRate, LimitType)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// All tables that the server changes while it runs; always whole.
struct PktInfoUserReflash : PktMsgType {
  PktInfoTblSvrBanner banner_;
  PktInfoTblSvrGuerrillaCamp campaign_;
  PktInfoTblSvrGuerrillaStore store_;
  PktInfoTblSvrGuerrillaMission mission_;
  PktInfoTblSvrStoreSale sale_;
  RECORD(banner_, campaign_, store_, mission_, sale_)
};

// Every record above, for the codec and the tests.
#define SERVER_TABLES_RECORDS                                                                             \
  PktInfoTblSvrBanner, PktInfoTblSvrBanner::Piece, PktInfoTblSvrGuerrillaCamp,                            \
      PktInfoTblSvrGuerrillaCamp::Piece, PktInfoTblSvrGuerrillaStore, PktInfoTblSvrGuerrillaStore::Piece, \
      PktInfoTblSvrGuerrillaMission, PktInfoTblSvrGuerrillaMission::Piece, PktInfoTblSvrStoreSale,        \
      PktInfoTblSvrStoreSale::Piece, PktInfoUserReflash
