/*
 * Describes a character with weapons, skills and costume, and the messages that change these.
 * PktInfoChar is the full state, and the smaller records repeat parts of it under the same field
 * names. Several of them have no cuid_ of their own and name the character through a nested
 * record, such as skinColor_ or gradeUp_. Costume colours are kept per costume in PktInfoCostume,
 * apart from the character that wears it.
 */
#pragma once
// Characters, what they wear, and the colours of it.

#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "net/records/store.h"

struct PktInfoChar : PktMsgType {
  // S_SKILL is another name for the fourth slot, not a fifth one, which is why the arrays by
  // SkillSlot have four entries.
  NESTED_ENUM(SkillSlot, uint8_t, _1 = 0, _2 = 1, _3 = 2, _4 = 3, S_SKILL = 3)

  struct WpnSlot : PktMsgType {
    NESTED_ENUM(Enum, uint8_t, _1 = 0, MAIN_ = 0, _2 = 1)

    uint64_t wpnUID_ = 0;  // 0: empty
    uint32_t wpnSkin_ = 0;
    RECORD(wpnUID_, wpnSkin_)
  };

  // Indexed by WpnSlot::Enum, so entry 0 is the main weapon.
  std::array<WpnSlot, 2> wpns_;
  std::array<uint32_t, 4> skillID_{};  // by SkillSlot, 0 for an empty one
  uint64_t cuid_ = 0;
  uint32_t tableID_ = 0;
  uint32_t costumeID_ = 0;
  uint32_t passivePT_ = 0;  // skill points left
  uint32_t skinStateFlag_ = 0;
  uint32_t exp_ = 0;
  uint32_t aniFlag_ = 0;           // lobby animations owned
  uint32_t friExp_ = 0;            // favour
  uint32_t operationRoomTID_ = 0;  // facility it works in, 0 for none
  uint8_t friLv_ = 0;              // favour
  uint8_t lv_ = 0;
  uint8_t grade_ = 0;
  uint8_t costumeClr_ = 0;
  uint8_t selNum_ = 0;     // place in the lobby from 1, the main character; 0 for none
  uint8_t preCnt_ = 0;     // gifts got
  uint8_t secretCnt_ = 0;  // secret quests
  RECORD(wpns_, skillID_, cuid_, tableID_, costumeID_, passivePT_, skinStateFlag_, exp_, aniFlag_, friExp_,
         operationRoomTID_, friLv_, lv_, grade_, costumeClr_, selNum_, preCnt_, secretCnt_)
};

struct PktInfoCharSkill : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    uint8_t lv_ = 0;
    RECORD(tableID_, lv_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

struct PktInfoCharSkinColor : PktMsgType {
  uint64_t cuid_ = 0;
  uint32_t skinStateFlag_ = 0;
  uint8_t costumeClr_ = 0;
  RECORD(cuid_, skinStateFlag_, costumeClr_)
};

struct PktInfoCharEquipWeapon : PktMsgType {
  // Both slots travel together. One left at its defaults reads as empty, so fill in the unchanged
  // weapon too. The character is skinColor_.cuid_.
  std::array<PktInfoChar::WpnSlot, 2> wpns_;
  PktInfoCharSkinColor skinColor_;
  RECORD(wpns_, skinColor_)
};

struct PktInfoCharSlotSkill : PktMsgType {
  uint64_t cuid_ = 0;
  uint32_t tutoVal_ = 0;
  // Four entries like PktInfoChar::skillID_, where 0 is an empty slot, so a skill that stays has
  // to be repeated.
  std::array<uint32_t, 4> skilTIDs_{};
  RECORD(cuid_, tutoVal_, skilTIDs_)
};

struct PktInfoCharSetMainCostumeReq : PktMsgType {
  uint32_t costumeTID_ = 0;
  PktInfoCharSkinColor skinColor_;
  RECORD(costumeTID_, skinColor_)
};

struct PktInfoCharGradeUp : PktMsgType {
  PktInfoConsumeItemAndGoods retItemGoods_;
  uint64_t cuid_ = 0;
  uint8_t resultGrade_ = 0;
  RECORD(retItemGoods_, cuid_, resultGrade_)
};

struct PktInfoCharGradeExpLv : PktMsgType {
  PktInfoCharGradeUp gradeUp_;
  // Names no character itself; it belongs to gradeUp_.cuid_.
  PktInfoExpLv expLv_;
  PktInfoUnexpectedPackage pkg_;
  RECORD(gradeUp_, expLv_, pkg_)
};

struct PktInfoCharSecretCntRst : PktMsgType {
  PktInfoConsumeItemAndGoods consume_;
  PktInfoUIDList chars_;  // whose count of secret quests starts anew
  RECORD(consume_, chars_)
};

struct PktInfoColor : PktMsgType {
  uint8_t red_ = 0, green_ = 0, blue_ = 0;
  RECORD(red_, green_, blue_)
};

struct PktInfoCostume : PktMsgType {
  struct Piece : PktMsgType {
    uint32_t tableID_ = 0;
    PktInfoColor part1_, part2_, part3_;
    uint8_t lockFlag_ = 0;       // parts kept from dyeing, one bit each
    // The colours start as 0, 0, 0, which is also plain black, so this flag is what tells an
    // undyed costume from one dyed black.
    bool isFirstDyeing_ = true;  // never dyed yet
    RECORD(tableID_, part1_, part2_, part3_, lockFlag_, isFirstDyeing_)
  };

  std::vector<Piece> infos_;
  RECORD(infos_)
};

// Has to come after PktInfoCostume, because it holds a Piece by value and so needs the complete
// type. The request carries no colours of the costume.
struct PktInfoCharSetMainCostumeAck : PktMsgType {
  uint32_t costumeTID_ = 0;
  PktInfoCharSkinColor skinColor_;
  PktInfoCostume::Piece costume_;
  RECORD(costumeTID_, skinColor_, costume_)
};

struct PktInfoCostumeDyeingLock : PktMsgType {
  uint32_t costumeID_ = 0;
  // Has the form of PktInfoCostume::Piece::lockFlag_: bits for the parts in one byte, not a part
  // number with an on or off.
  uint8_t lockFlag_ = 0;
  RECORD(costumeID_, lockFlag_)
};

// Every record above, for the codec and the tests.
#define CHARACTERS_RECORDS                                                                                 \
  PktInfoChar, PktInfoChar::WpnSlot, PktInfoCharSkill, PktInfoCharSkill::Piece, PktInfoCharSkinColor,      \
      PktInfoCharEquipWeapon, PktInfoCharSlotSkill, PktInfoCharSetMainCostumeReq, PktInfoCharGradeUp,      \
      PktInfoCharGradeExpLv, PktInfoCharSecretCntRst, PktInfoColor, PktInfoCostume, PktInfoCostume::Piece, \
      PktInfoCharSetMainCostumeAck, PktInfoCostumeDyeingLock
