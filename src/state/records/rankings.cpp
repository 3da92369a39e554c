/*
 * Turns the packets of time attack rankings into records and takes them through Saved in both
 * directions. A player is filled in two steps: the short entry makes a new character, and the
 * detail packet later adds look, skills, weapons, gems and cards to it. A ranking's players are
 * saved under keys built from its stage id.
 */
#include "state/records/rankings.h"

#include "state/GameInfo.h"
#include "state/records/outfit.h"

// Cards, weapons and gems of an earlier detail stay in place here; bDetail alone tells that they
// no longer count as known.
void TimeAttackRankUserData::SetPktData(const PktInfoTimeAtkRankStage::Piece& user, int32_t rank) {
  Rank = rank;
  UUID = static_cast<int64_t>(user.uuid_);
  UserNickName = user.nickName_;
  UserRank = user.userLv_;
  UserMark = static_cast<int32_t>(user.markID_);
  bDetail = false;
  HighestScore = static_cast<int32_t>(user.timeRecord_Ms_);
  CharData = std::make_shared<::CharData>();
  ShowCharacter(user);
}

// CharData must not be null; both callers see to that first.
void TimeAttackRankUserData::ShowCharacter(const PktInfoTimeAtkRankStage::Piece& user) {
  CharData->TableID = static_cast<int32_t>(user.charID_);
  CharData->EquipCostumeID = static_cast<int32_t>(user.costumeID_);
  CharData->Level = user.charLv_;
  CharData->Grade = user.charGrade_;
  CharData->TableData = Rows().FindCharacter(CharData->TableID);
}

void TimeAttackRankUserData::SetPktData(const PktInfoTimeAtkRankerDetailAck& detail) {
  bDetail = true;
  if (!CharData) CharData = std::make_shared<::CharData>();
  ShowCharacter(detail.simpleInfo_);
  CharData->PassvieList.clear();
  outfit::SetLook(*CharData, detail.charInfo_);
  outfit::SetSkills(*CharData, detail.charInfo_.sklIDs_);
  outfit::SetWeapon(WeaponData, MainGemList, detail.charInfo_.wpns_[0]);
  // Dropped first, so that SetWeapon starts from nothing; the main weapon's record is handed over
  // as it is.
  SubWeaponData = nullptr;
  outfit::SetWeapon(SubWeaponData, SubGemList, detail.charInfo_.wpns_[1]);
  outfit::SetCards(*CharData, CardList, detail.charInfo_.cards_);
}

namespace {

// A record that may be missing: whether it is there stands under a key of its own.
template <class Record>
void persistOptional(Saved& saved, const std::string& isThereKey, Shared<Record>& record, int32_t n) {
  // When loading, this is only the starting value, and anything but a saved 1 gives null. A
  // missing record saves its 0 and no fields.
  int32_t isThere = record ? 1 : 0;
  saved(isThereKey, isThere);
  if (saved.isLoading()) record = isThere == 1 ? std::make_shared<Record>() : nullptr;
  if (record) record->Persist(saved, n);
}

}  // namespace

// Characters, weapons and cards are saved as those of the account are, under numbers that it never reaches.
void TimeAttackRankUserData::Persist(Saved& saved, int32_t tableid, int32_t n) {
  // Stage 7 and n 3 give first 700 and place 703. Places of two stages stay apart only while n is
  // below 100.
  const int64_t first = int64_t{tableid} * 100;
  const auto key = [&](std::string_view field) {
    return fillIn("TimeAttackRankUserData_{0}_{1}_{2}", field, first, n);
  };
  const int64_t place = first + n;
  // The rank is kept under the key of a TableID; renaming the key would lose saved ranks.
  saved(key("TableID"), Rank);
  saved(key("HighestScore"), HighestScore);
  saved(key("UserNickName"), UserNickName);
  saved(key("UserMark"), UserMark);
  saved(key("UserRank"), UserRank);
  persistOptional(saved, key("CharData_Is"), CharData, static_cast<int32_t>(place));
  persistOptional(saved, key("WeaponData_Is"), WeaponData, static_cast<int32_t>(place));
  PersistCards(saved, key("CardData_Count"), place);
}

// Each player has three numbers, so that no card takes the place of another player's.
void TimeAttackRankUserData::PersistCards(Saved& saved, const std::string& countKey, int64_t place) {
  constexpr int64_t kFirstCard = 1'000'000'000;
  constexpr int32_t kSlots = 3;
  auto count = static_cast<int32_t>(std::min<size_t>(CardList.size(), kSlots));
  saved(countKey, count);
  // A saved count may be anything, so it is clamped before it sizes the list.
  if (saved.isLoading()) CardList.assign(std::clamp(count, 0, kSlots), nullptr);
  for (int32_t slot = 0; slot < std::min<int32_t>(count, kSlots); ++slot) {
    // An empty slot is saved as a blank card; on loading, a card with TableID 0 leaves its slot
    // null.
    const Shared<CardData> card = CardList[slot] ? CardList[slot] : std::make_shared<CardData>();
    // Place 703 takes 1000002109 to 1000002111 and place 704 starts at 1000002112. The sum must
    // fit in 32 bits.
    card->Persist(saved, static_cast<int32_t>(kFirstCard + kSlots * place + slot));
    if (saved.isLoading() && card->TableID != 0) CardList[slot] = card;
  }
}

TimeAttackRankData::TimeAttackRankData(int32_t tableid)
    : TableID(tableid), TableData(Rows().FindStage(tableid)) {}

void TimeAttackRankData::SetPktData(const PktInfoTimeAtkRankingHeader::Piece& header) {
  TableID = static_cast<int32_t>(header.stageID_);
  UpdateTM = static_cast<int64_t>(header.updateTM_);
  TableData = Rows().FindStage(TableID);
}

void TimeAttackRankData::Persist(Saved& saved, int32_t n) {
  saved("TimeAttackRankData_TableID_", n, TableID);
  // TableID goes into the players' keys, so it has to be loaded before them.
  saved.list(Saved::numbered("TimeAttackRankData_RankUserList_Count", n), RankUserList, TableID);
  if (saved.isLoading()) TableData = Rows().FindStage(TableID);
}
