/*
 * Describes owned weapons, what is done to them, and the books. Locking, selling and gem records
 * name an owned weapon by weaponUID_, while the books go by tableID_, so two weapons of one kind
 * share an entry. The depot is a row of places that refer to weapons by UID; its pieces and its
 * size are types of their own because other records here send one without the other.
 */
#pragma once
// Weapons, the depot they are shown in, and the books of weapons and monsters.

#include "core/enums/items.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/growth.h"

struct PktInfoWeapon : PktMsgType {
  struct Slot : PktMsgType {
    // Names count from 1, values from 0: _1 is slot_[0] and _4 is slot_[3]. MAX_ has to equal the
    // size of slot_ and of gemUIDs_ in PktInfoWeaponSlotGem.
    NESTED_ENUM(ENUM, uint8_t, _1 = 0, _2 = 1, _3 = 2, _4 = 3, MAX_ = 4)

    uint64_t gemUID_ = 0;  // 0: empty
    RECORD(gemUID_)
  };

  struct Piece : PktMsgType {
    std::array<Slot, 4> slot_;
    uint64_t weaponUID_ = 0;
    uint32_t tableID_ = 0;
    uint32_t exp_ = 0;
    uint8_t lv_ = 0;
    uint8_t skillLv_ = 0;
    uint8_t wake_ = 0;
    uint8_t encLv_ = 0;
    bool lock_ = false;
    RECORD(slot_, weaponUID_, tableID_, exp_, lv_, skillLv_, wake_, encLv_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoWeaponLock : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t weaponUID_ = 0;
    bool lock_ = false;
    RECORD(weaponUID_, lock_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoWeaponSell : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t weaponUID_ = 0;
    uint32_t addGold_ = 0;
    uint32_t addSP_ = 0;
    RECORD(weaponUID_, addGold_, addSP_)
  };

  std::vector<Piece> infos_;
  // A balance for the account, whereas addGold_ is the gain from a single weapon; applying both
  // would count the sale twice.
  uint64_t userGold_ = 0;
  uint64_t userSP_ = 0;
  RECORD(infos_, userGold_, userSP_)
};

struct PktInfoWeaponSlotGem : PktMsgType {
  // All four slots go at once and the default is 0, so gems meant to stay must be filled in: {5,
  // 0, 0, 0} leaves only gem 5.
  std::array<uint64_t, 4> gemUIDs_{};  // 0 empties the slot
  uint64_t weaponUID_ = 0;
  RECORD(gemUIDs_, weaponUID_)
};

struct PktInfoWpnDepotSet : PktMsgType {
  struct Piece : PktMsgType {
    uint64_t wnpUID_ = 0;  // 0: empty
    RECORD(wnpUID_)
  };

  struct Value : PktMsgType {
    uint8_t maxCnt_ = 0;  // slots that the account has
    RECORD(maxCnt_)
  };

  std::vector<Piece> infos_;
  Value value_;
  RECORD(infos_, value_)
};

struct PktInfoWpnDepotApply : PktMsgType {
  // Position is the slot, so empty ones are sent as 0: weapons 11 and 12 in the first and third
  // slot go as 11, 0, 12.
  std::vector<PktInfoWpnDepotSet::Piece> slots_;  // all of them, in order
  RECORD(slots_)
};

struct PktInfoWpnDepotSlotAdd : PktMsgType {
  PktInfoConsumeItemAndGoods comsume_;
  PktInfoWpnDepotSet::Value value_;
  RECORD(comsume_, value_)
};

struct PktInfoWeaponBook : PktMsgType {
  struct Piece : PktMsgType {
    NESTED_ENUM(STATE, uint8_t, NEW_CHK = 0, MAX_WAKE_AND_LV = 1, MAX_ = 2)

    uint32_t tableID_ = 0;
    uint32_t stateFlag_ = 0;  // by STATE
    RECORD(tableID_, stateFlag_)

    bool IsOnFlag(uint32_t index) const { return IsOnBitIdx(stateFlag_, index); }
    // index is a STATE value, which the caller ensures. NEW_CHK sets 1 and MAX_WAKE_AND_LV sets 2,
    // so both together make 3.
    void DoOnFlag(uint32_t index) { DoOnBitIdx(stateFlag_, index); }
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoWeaponGrow : PktMsgType {
  PktInfoProductComGrowAck comGrow_;
  PktInfoWeaponBook bookStates_;
  uint8_t retSkillLv_ = 0;
  uint8_t retWake_ = 0;
  uint8_t retEnc_ = 0;
  eGrowState growState_{};
  RECORD(comGrow_, bookStates_, retSkillLv_, retWake_, retEnc_, growState_)
};

struct PktInfoMonsterBook : PktMsgType {
  struct Piece : PktMsgType {
    NESTED_ENUM(STATE, uint8_t, NEW_CHK = 0, MAX_ = 1)

    uint32_t tableID_ = 0;
    uint32_t stateFlag_ = 0;  // by STATE
    RECORD(tableID_, stateFlag_)

    bool IsOnFlag(uint32_t index) const { return IsOnBitIdx(stateFlag_, index); }
    void DoOnFlag(uint32_t index) { DoOnBitIdx(stateFlag_, index); }
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Every record above, for the codec and the tests.
#define WEAPONS_RECORDS                                                                                   \
  PktInfoWeapon, PktInfoWeapon::Slot, PktInfoWeapon::Piece, PktInfoWeaponLock, PktInfoWeaponLock::Piece,  \
      PktInfoWeaponSell, PktInfoWeaponSell::Piece, PktInfoWeaponSlotGem, PktInfoWpnDepotSet,              \
      PktInfoWpnDepotSet::Piece, PktInfoWpnDepotSet::Value, PktInfoWpnDepotApply, PktInfoWpnDepotSlotAdd, \
      PktInfoWeaponBook, PktInfoWeaponBook::Piece, PktInfoWeaponGrow, PktInfoMonsterBook,                 \
      PktInfoMonsterBook::Piece
