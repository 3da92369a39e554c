/*
 * Fills character records from packets and saves and answers questions about their stats, cards
 * and costume. An id is stored first and its table row is looked up right after, so an id changed
 * elsewhere needs a new lookup. Stats are computed from that row at each call. The account's
 * characters hold their cards as uids, which are resolved through the account when asked; the
 * functions ending in WithTableData do without the account's cards.
 */
#include "state/records/characters.h"

#include "core/CurrentGameConfig.h"
#include "state/GameInfo.h"
#include "state/records/stats.h"
#include "state/times.h"

namespace {

// Channels from 0 to 255 become 0 to 1, so 51 gives 0.2; alpha is fixed at 1.
Color colorOf(const PktInfoColor& color) {
  return {static_cast<float>(color.red_) / 255, static_cast<float>(color.green_) / 255,
          static_cast<float>(color.blue_) / 255, 1};
}

template <class Info>
void dye(DyeingData& dyeing, const Info& info) {
  dyeing.IsFirstDyeing = info.isFirstDyeing_;
  dyeing.PartsColorList = {colorOf(info.part1_), colorOf(info.part2_), colorOf(info.part3_)};
}

// No bit for a flag that 32 bits don't have.
int32_t bitOf(eCostumeStateFlag flag) {
  // As unsigned, a negative flag becomes a huge index and gives 0 too; shifting by it would be
  // undefined. CSF_ATTACH_1, index 2, gives 4.
  const auto index = static_cast<uint32_t>(flag);
  return index < 32 ? static_cast<int32_t>(1u << index) : 0;
}

Shared<CardData> cardOf(int64_t uid) { return account().GetCardData(uid); }

}  // namespace

// The exclusive or flips the hair's bit and leaves the others: with SubHairChange 1, a packet's 6
// becomes 4 and 0 becomes 2. Without a row the flag stays as sent. A second call would undo the
// first, so convert once.
int32_t CostumeStateOf(uint32_t packetFlag, int32_t costumeId) {
  const auto* costume = Rows().FindCostume(costumeId);
  const int32_t turned = costume && costume->SubHairChange == 1 ? bitOf(eCostumeStateFlag::CSF_HAIR) : 0;
  return static_cast<int32_t>(packetFlag) ^ turned;
}

// --- Skills, colours and buffs

PassiveData::PassiveData(int32_t tableid, int32_t level) : SkillID(tableid), SkillLevel(level) { Init(); }

void PassiveData::Init() { TableData = Rows().FindCharacterSkillPassive(SkillID); }

// Level 1 gives the plain base: with Value1 10 and IncValue1 2, level 4 gives 16. The subtraction
// is done in 64 bits so that no level can overflow it.
float PassiveData::GetValue1(int32_t level) const {
  return TableData ? TableData->Value1 + TableData->IncValue1 * static_cast<float>(int64_t{level} - 1) : 0;
}
float PassiveData::GetValue2(int32_t level) const {
  return TableData ? TableData->Value2 + TableData->IncValue2 * static_cast<float>(int64_t{level} - 1) : 0;
}

// The character's position is part of the key, which keeps the lists of different characters
// apart. A key spelled differently would not find what was saved before.
void PassiveData::Persist(Saved& saved, int32_t character, int32_t n) {
  saved(fillIn("CharData_PassvieIDList_{0}_", character), n, SkillID);
  saved(fillIn("CharData_PassvieLevelList_{0}_", character), n, SkillLevel);
  if (saved.isLoading()) Init();
}

DyeingData::DyeingData() : PartsColorList(3) {}
DyeingData::DyeingData(const PktInfoConPosCharDetail::CostumeDyeing& info) : DyeingData() {
  ChangeColorData(info);
}
void DyeingData::ChangeColorData(const PktInfoConPosCharDetail::CostumeDyeing& info) { dye(*this, info); }
void DyeingData::ChangeColorData(const PktInfoCostume::Piece& info) { dye(*this, info); }

// ChangeData writes through the pointer without a check, so other constructors must go through
// this one. The leading :: reaches the type that the member of the same name hides.
MyDyeingData::MyDyeingData() : DyeingData(std::make_shared<::DyeingData>()) {}
MyDyeingData::MyDyeingData(const PktInfoCostume::Piece& info) : MyDyeingData() { ChangeData(info); }
void MyDyeingData::ChangeData(const PktInfoCostume::Piece& info) {
  TableId = info.tableID_;
  LockFlag = info.lockFlag_;
  DyeingData->ChangeColorData(info);
}

void BuffEffectData::SetBuffEffectData(const PktInfoEffect::Buff& buff) {
  SetBuff(buff.tableID_, GameSupport::GetLocalTime(buff.endTM_));
}
void BuffEffectData::SetBuffEffectData(const PktInfoEffect::BuffP& buff) {
  // The largest date stands for no end, so comparisons with BuffEndTime need no special case.
  SetBuff(buff.tableID_, kMaxDateTime);
}
void BuffEffectData::SetBuff(uint32_t tableId, DateTime end) {
  BuffEndTime = end;
  BuffTableID = tableId;
  TableData = Rows().FindBuff(static_cast<int32_t>(tableId));
  BuffEffectType = TableData ? enumValue(TableData->Type, eBuffEffectType::NONE) : eBuffEffectType::NONE;
}

// --- Characters

void CharData::Init(int64_t uid, int32_t tableid) {
  CUID = uid;
  TableID = tableid;
  Grade = 1;
  Level = 1;
  Exp = 0;
  PassviePoint = 0;
  EquipCostumeID = 0;
  EquipWeaponUID = 0;
  CostumeStateFlag = 0;
  CostumeColor = 0;
  EquipCard.fill(0);
  EquipSkill.fill(0);
  TableData = Rows().FindCharacter(TableID);
}

void CharData::SetPktData(const PktInfoChar& charInfo) {
  CUID = static_cast<int64_t>(charInfo.cuid_);
  TableID = static_cast<int32_t>(charInfo.tableID_);
  Grade = charInfo.grade_;
  Level = charInfo.lv_;
  Exp = static_cast<int32_t>(charInfo.exp_);
  PassviePoint = static_cast<int32_t>(charInfo.passivePT_);
  EquipCostumeID = static_cast<int32_t>(charInfo.costumeID_);
  EquipWeaponUID = static_cast<int64_t>(charInfo.wpns_[0].wpnUID_);
  EquipWeaponSkinTID = static_cast<int32_t>(charInfo.wpns_[0].wpnSkin_);
  EquipWeapon2UID = static_cast<int64_t>(charInfo.wpns_[1].wpnUID_);
  EquipWeapon2SkinTID = static_cast<int32_t>(charInfo.wpns_[1].wpnSkin_);
  // Needs EquipCostumeID from this packet, so it has to come after it.
  CostumeStateFlag = CostumeStateOf(charInfo.skinStateFlag_, EquipCostumeID);
  CostumeColor = charInfo.costumeClr_;
  // The copy checks no bounds: the packet may not carry more skills than the four places of
  // EquipSkill.
  std::copy(charInfo.skillID_.begin(), charInfo.skillID_.end(), EquipSkill.begin());
  TableData = Rows().FindCharacter(TableID);
  CharAniFlag = static_cast<int32_t>(charInfo.aniFlag_);
  FavorExp = static_cast<int32_t>(charInfo.friExp_);
  FavorLevel = charInfo.friLv_;
  FavorPreCnt = charInfo.preCnt_;
  OperationRoomTID = static_cast<int32_t>(charInfo.operationRoomTID_);
  SecretQuestCount = charInfo.secretCnt_;
}

// The costume is the one it wears already, not one that comes with the colours.
void CharData::SetPktSkinColorData(const PktInfoCharSkinColor& skinColorInfo) {
  CostumeStateFlag = CostumeStateOf(skinColorInfo.skinStateFlag_, EquipCostumeID);
  CostumeColor = skinColorInfo.costumeClr_;
}

void CharData::Persist(Saved& saved, int32_t n) {
  saved("CharData_UID_", n, CUID);
  saved("CharData_TableID_", n, TableID);
  saved("CharData_Grade_", n, Grade);
  saved("CharData_Level_", n, Level);
  saved("CharData_Exp_", n, Exp);
  saved("CharData_PassviePoint_", n, PassviePoint);
  saved("CharData_EquipCostumeID_", n, EquipCostumeID);
  saved("CharData_EquipWeaponUID_", n, EquipWeaponUID);
  saved("CharData_EquipWeapon2UID_", n, EquipWeapon2UID);
  saved("CharData_EquipWeaponSkinTID_", n, EquipWeaponSkinTID);
  saved("CharData_EquipWeapon2SkinTID_", n, EquipWeapon2SkinTID);
  saved("CharData_CostumeStateFlag_", n, CostumeStateFlag);
  saved("CharData_CostumeColor_", n, CostumeColor);
  saved.list(Saved::numbered("CharData_PassvieLevelCount_", n), PassvieList, n);
  saved("CharData_EquipSkill_", n, EquipSkill);
  saved("CharData_CardSkill_", n, EquipCard);
  if (saved.isLoading()) TableData = Rows().FindCharacter(TableID);
}

int32_t CharData::GetCharHP() const { return GetStat(&Row::HP, &Row::IncHP); }
int32_t CharData::GetCharATK() const { return GetStat(&Row::ATK, &Row::IncATK); }
int32_t CharData::GetCharDEF() const { return GetStat(&Row::DEF, &Row::IncDEF); }
int32_t CharData::GetCharCRI() const { return GetStat(&Row::CRI, &Row::IncCRI); }

// The member pointers choose the columns, so one formula serves all four stats. A grown value of
// 200 at a grade rate of 1.5 gives 300.
int32_t CharData::GetStat(int32_t Row::*base, float Row::*perLevel) const {
  if (!TableData) return 0;
  const float rate = rateAt(CurrentGameConfig().CharGradeStatRate, Grade, "CharGradeStatRate");
  return toInt(rate * grownStat(TableData->*base, TableData->*perLevel, Level));
}

// --- What it has equipped

int32_t CharData::GetEquipCardIndex(int64_t cuid) const {
  // The first match wins, so asking for 0 finds the first free slot: {7, 0, 0} gives 1.
  const auto slot = std::find(EquipCard.begin(), EquipCard.end(), cuid);
  return slot == EquipCard.end() ? -1 : static_cast<int32_t>(slot - EquipCard.begin());
}

Shared<CardData> CharData::GetEquipCard(int64_t cuid) const {
  return IsEquipCard(cuid) ? cardOf(cuid) : nullptr;
}

bool CharData::DelEquipCard(int64_t cuid) {
  std::replace(EquipCard.begin(), EquipCard.end(), cuid, int64_t{0});
  return false;
}

bool CharData::CarriesAnother(const CardData& card, int32_t slot) const {
  return std::ranges::any_of(EquipCard, [&](const int64_t& uid) {
    // The slot is told from the element's address, so the lambda must take a reference, not a
    // copy. The card's own uid doesn't count, which lets a card move between slots.
    const auto other = &uid - EquipCard.data() == slot ? nullptr : cardOf(uid);
    return other && other->CardUID != card.CardUID && other->TableID == card.TableID;
  });
}

bool CharData::IsEquipCardTypeIndex(int32_t index, int32_t cardtype) const {
  const int64_t* uid = entryAt(EquipCard, index, "A character's cards");
  return uid && *uid != 0 && IsEquipCardTypeIndexWithTableData(cardOf(*uid), cardtype);
}

int32_t CharData::GetEquipCardTypeCount(int32_t cardtype) const {
  return IsEquipCardTypeIndex(0, cardtype) + IsEquipCardTypeIndex(1, cardtype) +
         IsEquipCardTypeIndex(2, cardtype);
}

// Counts the uids for which the account has a card, not the slots that are filled.
int32_t CharData::GetEquipCardCount() const {
  return static_cast<int32_t>(std::count_if(EquipCard.begin(), EquipCard.end(), cardOf));
}

// A card has a type of its own once a server has told it; until then that of its row holds.
bool CharData::IsEquipCardTypeIndexWithTableData(const Shared<CardData>& cardData, int32_t cardtype) {
  if (!cardData) return false;
  // An own type of 0 with a row of type 3 counts as 3; an own type of 2 stays 2. Without a row the
  // own type is compared even when it is 0.
  const bool hasOwn = cardData->Type != 0 || !cardData->TableData;
  return (hasOwn ? cardData->Type : cardData->TableData->Type) == cardtype;
}

int32_t CharData::GetEquipCardTypeCountWithTableData(const SharedList<CardData>& listCardData,
                                                     int32_t cardtype) {
  // No more cards count than there are slots: of five the first three, of two both.
  const auto end = listCardData.begin() + std::min<std::ptrdiff_t>(std::ssize(listCardData), 3);
  return static_cast<int32_t>(std::count_if(listCardData.begin(), end, [cardtype](const auto& card) {
    return IsEquipCardTypeIndexWithTableData(card, cardtype);
  }));
}

int32_t CharData::GetEquipCardCountWithTableData() const {
  // The slots are 64 bits wide. Without the range check a value of 4294967301 would be cut to 5
  // and could match a card's row.
  return static_cast<int32_t>(std::count_if(EquipCard.begin(), EquipCard.end(), [](int64_t tableId) {
    return std::in_range<int32_t>(tableId) && Rows().FindCard(static_cast<int32_t>(tableId));
  }));
}

bool CharData::IsEquipSkill(int32_t skillId) const {
  return std::find(EquipSkill.begin(), EquipSkill.end(), skillId) != EquipSkill.end();
}

// For a flag without a bit, switching on or off changes nothing and the question below is false.
void CharData::DoOnCostumeStateFlag(eCostumeStateFlag flag) { CostumeStateFlag |= bitOf(flag); }
void CharData::DoOffCostumeStateFlag(eCostumeStateFlag flag) { CostumeStateFlag &= ~bitOf(flag); }
bool CharData::IsOnCostumeStateFlag(eCostumeStateFlag flag) const {
  return (CostumeStateFlag & bitOf(flag)) != 0;
}

int32_t CharData::CompareFuncTableID(const CharData& a, const CharData& b) {
  // Comparing instead of subtracting can't overflow; the last part gives 1 or 0.
  return a.TableID < b.TableID ? -1 : a.TableID > b.TableID;
}
