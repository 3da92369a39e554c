#pragma once
// What a reward gives: every answer that hands something out carries a PktInfoProductPack.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/cards.h"
#include "net/records/characters.h"
#include "net/records/common.h"
#include "net/records/events.h"
#include "net/records/growth.h"
#include "net/records/items.h"
#include "net/records/mail.h"
#include "net/records/missions.h"
#include "net/records/store.h"
#include "net/records/user.h"
#include "net/records/weapons.h"

struct PktInfoAddChar : PktMsgType {
  // A new character with all that came along.
  struct Piece : PktMsgType {
    PktInfoChar char_;
    PktInfoCharSkill charSkills_;
    PktInfoCostume costumes_;
    PktInfoWeapon weapons_;
    PktInfoWeaponBook weaponBooks_;
    RECORD(char_, charSkills_, costumes_, weapons_, weaponBooks_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Everything that a reward gave, and what it changed.
struct PktInfoProductPack : PktMsgType {
  struct Goods : PktMsgType {
    int32_t value_ = 0;
    eGOODSTYPE type_{};
    RECORD(value_, type_)
  };

  struct Lottery : PktMsgType {
    NESTED_ENUM(TYPE, uint8_t, NONE_ = 0, GRADE_UP = 1, SPT_DROP = 2, SPT_DROP_WAKE = 3, BUFF_DROP = 4,
                BUFF_DROP_ACTIVE = 5, MAX_ = 6)

    uint64_t uid_ = 0;    // 0 for what isn't owned one by one
    uint32_t idx_ = 0;    // table row
    uint16_t value_ = 0;  // count
    eREWARDTYPE rwdTP_{};
    uint8_t dropTP_ = 0;  // a TYPE
    RECORD(uid_, idx_, value_, rwdTP_, dropTP_)
  };

  std::vector<Goods> goodsInfos_;
  std::vector<PktInfoAddChar::Piece> charInfos_;
  std::vector<Lottery> lotteryInfos_;  // what was drawn, in the order to show it
  PktInfoAddItem addItemInfos_;
  PktInfoCostume costumes_;
  PktInfoCard cards_;
  PktInfoCardBook cardBooks_;
  PktInfoItem items_;  // the stacks as they are now
  PktInfoGem gems_;
  PktInfoWeapon weapons_;
  PktInfoWeaponBook weaponBooks_;
  PktInfoBadge badges_;
  PktInfoMonthlyFee monFees_;
  PktInfoEffect effs_;
  PktInfoUserMarkTake marks_;
  PktInfoLobbyThemeTake lobbyTheme_;
  PktInfoUIDValue charAni_;  // animation bits that a character gained
  PktInfoPass pass_;
  PktInfoUnexpectedPackage unexpectedPackage_;
  PktInfoMail mailes_;
  PktInfoGoods retGoods_;
  RECORD(goodsInfos_, charInfos_, lotteryInfos_, addItemInfos_, costumes_, cards_, cardBooks_, items_, gems_,
         weapons_, weaponBooks_, badges_, monFees_, effs_, marks_, lobbyTheme_, charAni_, pass_,
         unexpectedPackage_, mailes_, retGoods_)

  bool IsNew(const Lottery& lottery) const;  // its card or weapon made a new entry in the book
};

// Every record above, for the codec and the tests.
#define PRODUCT_PACK_RECORDS                                                            \
  PktInfoAddChar, PktInfoAddChar::Piece, PktInfoProductPack, PktInfoProductPack::Goods, \
      PktInfoProductPack::Lottery
