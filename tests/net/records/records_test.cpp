/*
 * Pins down how packet records become bytes and are read back. Two tests walk through all of
 * recordKinds without knowing single fields: filled records must survive the round trip, and
 * damaged bytes must neither pass as complete when cut nor make a record swell. A round trip can't
 * notice a mistake that writing and reading share, so sizes, bytes and field order are also
 * compared with fixed numbers. The remaining tests cover what single records work out for
 * themselves, such as times, flags, states and texts.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/base/log.h"
#include "net/records/PN_MarshalerEx.h"
#include "net/records/all.h"
#include "support/record_kinds.h"

namespace {

using Bytes = std::vector<uint8_t>;

Bytes written(const PktMsgType& record) {
  Message message;
  record.Write(message);
  return {message.bytes().begin(), message.bytes().end()};
}

TEST(RecordsTest, EveryRecordComesBackAsItWasWritten) {
  for (const RecordKind& kind : recordKinds()) {
    SCOPED_TRACE(kind.name);
    EXPECT_TRUE(kind.listsAllFields());
    EXPECT_TRUE(kind.hidesSecrets());

    const auto sent = kind.make(), received = kind.make();
    // Records are compared by their bytes, so no kind needs a comparison of its own. Nothing may
    // be left over in the message either, since the next record would start there.
    kind.fill(*sent);
    const Bytes bytes = written(*sent);
    Message message(bytes);
    EXPECT_TRUE(received->Read(message));
    EXPECT_EQ(message.left(), 0u);
    EXPECT_EQ(written(*received), bytes);
  }
}

TEST(RecordsTest, CutAndChangedBytesDoNoHarm) {
  // The fixed seed makes a failure come back the same way on the next run.
  std::mt19937 random(1);
  for (const RecordKind& kind : recordKinds()) {
    SCOPED_TRACE(kind.name);
    const auto record = kind.make();
    kind.fill(*record);
    const Bytes bytes = written(*record);
    const auto read = [&](Bytes changed) {
      // Taken before the bytes are moved into the message, when their number would be lost.
      const size_t arrived = changed.size();
      Message message(std::move(changed));
      const auto received = kind.make();
      const bool complete = received->Read(message);
      // A count in the bytes may claim far more entries than follow. The memory held must depend
      // on what arrived, not on what was claimed; with no bytes at all it has to be 0.
      EXPECT_LE(kind.heldBytes(*received), 16 * arrived);
      return complete;
    };
    // Any shortened record is incomplete. The step keeps long ones quick: 1,000 bytes are cut at
    // 0, 11, 22 and so on, about 90 times instead of 1,000.
    for (size_t length = 0; length < bytes.size(); length += 1 + bytes.size() / 100)
      EXPECT_FALSE(read(Bytes(bytes.begin(), bytes.begin() + length))) << length;
    for (int32_t i = 0; i < 50; ++i) {
      Bytes changed = bytes;
      // One to four bytes are changed, about a third of them to 0xFF, which turns counts into very
      // large ones. A record needs at least one byte here, as the position is a remainder of its
      // size.
      for (int32_t changes = 0; changes <= i % 4; ++changes)
        changed[random() % changed.size()] = random() % 3 ? random() : 0xFF;
      // The answer is ignored, because a changed record may still be complete. What counts is the
      // limit on memory inside read.
      read(std::move(changed));
    }
  }
}

template <class T>
size_t sizeOf() {
  // A default record has empty lists, so this is the size of its fixed part plus the counts.
  return written(T()).size();
}

// A field that is added, dropped or given another width changes one of these numbers, even if
// Write and Read still agree with each other.
TEST(RecordsTest, Sizes) {
  EXPECT_EQ(sizeOf<PktInfoGoodsAll>(), 80u);
  EXPECT_EQ(sizeOf<PktInfoChar::WpnSlot>(), 12u);
  EXPECT_EQ(sizeOf<PktInfoChar>(), 87u);
  EXPECT_EQ(sizeOf<PktInfoCharSlotSkill>(), 28u);
  EXPECT_EQ(sizeOf<PktInfoEventReward::Piece>(), 29u);
  EXPECT_EQ(sizeOf<PktInfoUserMark>(), 24u);
  EXPECT_EQ(sizeOf<PktInfoLobbyTheme>(), 24u);
  EXPECT_EQ(sizeOf<PktInfoGem::Piece>(), 68u);
  EXPECT_EQ(sizeOf<PktInfoWeapon::Piece>(), 53u);
  EXPECT_EQ(sizeOf<PktInfoWeaponSlotGem>(), 40u);
  EXPECT_EQ(sizeOf<PktInfoStageGameEndFail>(), 20u);
  EXPECT_EQ(sizeOf<PktInfoTimeAtkRankStage>(), 14u);
  EXPECT_EQ(sizeOf<PktInfoSimpleSvr>(), 14u);
  EXPECT_EQ(sizeOf<PktInfoUpdateTicketUserNoti>(), 17u);
  EXPECT_EQ(sizeOf<PktInfoMission::Daily::Piece>(), 35u);
  EXPECT_EQ(sizeOf<PktInfoMission::Weekly>(), 44u);
  EXPECT_EQ(sizeOf<PktInfoMission::Influ>(), 36u);
  EXPECT_EQ(sizeOf<PktInfoStorePurchaseReq>(), 9u);
  EXPECT_EQ(sizeOf<PktInfoStoreSale::Piece>(), 20u);
  EXPECT_EQ(sizeOf<PktInfoUnexpectedPackage::Piece>(), 15u);
  EXPECT_EQ(sizeOf<PktInfoUserReflash>(), 10u);
  EXPECT_EQ(sizeOf<PktInfoTblSvrStoreSale::Piece>(), 10u);
  EXPECT_EQ(sizeOf<PktInfoUserArenaTeam>(), 28u);
}

TEST(RecordsTest, Bytes) {
  // The count of this text is a single byte, that of PktInfoStr8 below takes two.
  EXPECT_EQ(written(PktInfoStr()), Bytes{0});

  PktInfoStr8 text;
  text.str_ = {'A', 'B'};
  EXPECT_EQ(written(text), (Bytes{2, 0, 0x41, 0x42}));

  PktInfoUIDList list;
  // 300 is 0x012C, and the low byte goes first.
  list.uids_.resize(300);
  EXPECT_EQ(written(list)[0], 0x2C);
  EXPECT_EQ(written(list)[1], 0x01);

  PktInfoCardSell sale;
  sale.infos_.resize(2);
  sale.infos_[0].cardUID_ = 7;
  sale.infos_[1].cardUID_ = 8;
  // Two bytes of count, two entries of 16 bytes and 16 more bytes behind them. The entries begin
  // at 2 and at 2 + 16 = 18, with cardUID_ in front.
  Bytes expected(2 + 2 * 16 + 16);
  expected[0] = 2;
  expected[2] = 7;
  expected[18] = 8;
  EXPECT_EQ(written(sale), expected);

  PktInfoFacilityOperConfirmReq cancel;
  cancel.facilityTID_ = 5;
  cancel.clearOperValFlag_ = true;
  EXPECT_EQ(written(cancel), (Bytes{5, 0, 0, 0, 0, 0, 0, 0, 0, 1}));

  // Enumerations are one byte, so -1 comes back as 255; error numbers are eight.
  PktInfoGoods::Piece goods;
  goods.type_ = eGOODSTYPE::NONE;
  EXPECT_EQ(written(goods), (Bytes{0, 0, 0, 0, 0, 0, 0, 0, 0xFF}));
  Message message(written(goods));
  EXPECT_TRUE(goods.Read(message));
  EXPECT_EQ(toNumber(goods.type_), 255);
  PktInfoInfluChangeList::Piece change;
  change.err_ = eQornErrNum{0x0102};
  const Bytes changed = written(change);
  // The low byte goes first here too: 0x0102 is sent as 2, 1 and six zeros.
  EXPECT_EQ(Bytes(changed.end() - 8, changed.end()), (Bytes{2, 1, 0, 0, 0, 0, 0, 0}));
}

// Where the servers' order isn't the one a reader would expect.
TEST(RecordsTest, Order) {
  PktInfoChar character;
  // The skills start at 24 and come before cuid_, which is at 40.
  character.skillID_[0] = 1;
  character.cuid_ = 2;
  EXPECT_EQ(written(character)[24], 1);
  EXPECT_EQ(written(character)[40], 2);

  PktInfoUser user;
  user.tutoValue_ = 7;
  user.tutoFlag_ = 1;
  const Bytes userBytes = written(user);
  // tutoValue_ is at 60 and tutoFlag_ behind it at 64.
  EXPECT_EQ(Bytes(userBytes.begin() + 60, userBytes.begin() + 72),
            (Bytes{7, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0}));

  PktInfoFacilityOperConfirmAck confirmed;
  confirmed.operationRoomChar_.uids_ = {9};
  confirmed.products_.goodsInfos_.resize(3);
  const Bytes confirmedBytes = written(confirmed);
  // The count of uids_ takes 39 and 40, its one entry the eight bytes from 41, so the next count,
  // that of goodsInfos_, is at 49.
  EXPECT_EQ(confirmedBytes[39], 1);
  EXPECT_EQ(confirmedBytes[41], 9);
  EXPECT_EQ(confirmedBytes[49], 3);

  PktInfoTblSvrBanner::Piece banner;
  banner.Type = 4;
  banner.URL.str_ = {'u'};
  const Bytes bannerBytes = written(banner);
  // Type comes right before the URL, whose two bytes of count are followed by its letter.
  EXPECT_EQ(Bytes(bannerBytes.begin() + 28, bannerBytes.begin() + 32), (Bytes{4, 1, 0, 'u'}));

  PktInfoTblSvrGuerrillaStore::Piece store;
  store.Name = 3;
  store.Desc = 1;
  store.Text = 2;
  const Bytes storeBytes = written(store);
  // Desc goes first, then Text, then Name, which is why the three values differ.
  EXPECT_EQ(Bytes(storeBytes.begin() + 32, storeBytes.begin() + 44),
            (Bytes{1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0}));
}

TEST(RecordsTest, ReadingStopsWhereBytesAreMissing) {
  PktInfoVersion version;
  version.verSub_ = 9;
  // The first four bytes make verMain_ 1. Two are too few for the next number, so Read fails but
  // keeps what it already had.
  Message cut({1, 0, 0, 0, 2, 0});
  EXPECT_FALSE(version.Read(cut));
  EXPECT_EQ(version.verMain_, 1u);

  // The count says 65,535 and three bytes follow. Reading must fail before room is made for the
  // entries, though the record itself has been created by then.
  Message greedy({0xFF, 0xFF, 1, 2, 3});
  std::shared_ptr<PktInfoDispatch> dispatch;
  EXPECT_FALSE(PN_MarshalerEx::Read(greedy, dispatch));
  ASSERT_TRUE(dispatch);
  EXPECT_EQ(dispatch->infos_.capacity(), 0u);
}

TEST(RecordsTest, AListThatItsCountCantTellIsNotSent) {
  PktInfoUInt8List list;
  // 65,535 is the most that two bytes can count. One more would be sent as 0, so the message is
  // marked as not to be sent.
  list.vals_.resize(65535);
  Message message;
  list.Write(message);
  EXPECT_TRUE(message.isSendable());
  list.vals_.push_back(0);
  list.Write(message);
  EXPECT_FALSE(message.isSendable());
}

TEST(RecordsTest, Defaults) {
  EXPECT_EQ(written(PktInfoCostume::Piece()).back(), 1);  // never dyed
  EXPECT_EQ(PktInfoFacility::Piece().operationCnt_, 1);
  EXPECT_EQ(PktInfoFacilityOperationReq().operationCnt_, 1);
  EXPECT_EQ(PktInfoFacilityOperationAck().operationCnt_, 1);
}

// --- What single records know

PktInfoTime timeOf(uint64_t digits) {
  // The digits are those of year, month, day, hour, minute, second and millisecond in a row, 17 in
  // all.
  PktInfoTime time;
  time.time_ = digits;
  return time;
}

TEST(RecordsTest, Times) {
  EXPECT_EQ(timeOf(20240305140709250).GetTime(), DateTime(2024, 3, 5, 14, 7, 9, 250));
  EXPECT_EQ(timeOf(20240305140709250).Year(), 2024);
  // 2023 has no 29 February, so the day becomes the 28th while the time of day stays. In the leap
  // year 2024 the 29th is kept.
  EXPECT_EQ(timeOf(20230229235959999).GetTime(), DateTime(2023, 2, 28, 23, 59, 59, 999));
  EXPECT_EQ(timeOf(20240229000000000).GetTime(), DateTime(2024, 2, 29));
  EXPECT_EQ(timeOf(20240305140709250).GetStr(true), "TM:Tuesday, 05 March 202414:07:09");
  EXPECT_EQ(timeOf(0).GetStr(false), "TM:0");

  const int32_t warnings = log::warningCount();
  // 0 means that no time is set, which is normal and must not cause a warning.
  EXPECT_TRUE(timeOf(0).GetTime().isNone());
  EXPECT_EQ(log::warningCount(), warnings);
  // In turn: month 13, day 0, hour 24, minute 60 and a number with far too many digits.
  for (const uint64_t digits :
       {20241305000000000ull, 20240300000000000ull, 20240305240000000ull, 20240305006000000ull, ~0ull})
    EXPECT_TRUE(timeOf(digits).GetTime().isNone()) << digits;
  EXPECT_LE(log::warningCount(), warnings + 1) << "a list may hold 65,535 of them";
}

TEST(RecordsTest, Bits) {
  uint64_t bits = ~0ull;
  // Bit 40 needs a 64-bit mask; a narrower one would miss it or touch other bits.
  PktMsgType::DoOffBitIdx_Func(bits, 40);
  EXPECT_EQ(bits, ~(1ull << 40));

  PktInfoCardBook::Piece book;
  // stateFlag_ has the bits 0 to 31. Index 32 must be turned away before the shift, as C++ doesn't
  // define shifting a 32-bit number by 32.
  book.DoOnFlag(32);
  EXPECT_EQ(book.stateFlag_, 0u);
  book.DoOnFlag(31);
  EXPECT_EQ(book.stateFlag_, 1u << 31);
  book.stateFlag_ = ~0u;
  EXPECT_TRUE(book.IsOnFlag(31));
  EXPECT_FALSE(book.IsOnFlag(32));

  PktInfoCardFormaFavi favourites;
  // The flags go on from one 64-bit word to the next, so index 64 is bit 0 of word 1. Index 256 is
  // past the last of them.
  favourites.flags_[1] = 1;
  EXPECT_TRUE(favourites.IsOnFlag(64));
  EXPECT_FALSE(favourites.IsOnFlag(0));
  EXPECT_FALSE(favourites.IsOnFlag(256));

  PktInfoStageGameStartReq start;
  for (const auto option : {PktInfoStageGameStartReq::OPT::SK_BUF, PktInfoStageGameStartReq::OPT::FAST_QUEST,
                            PktInfoStageGameStartReq::OPT::MULTI_AP, PktInfoStageGameStartReq::OPT::MAX_})
    start.DoOnOpt(option);
  // The three options give 1 + 2 + 4 = 7, and MAX_ adds no bit.
  EXPECT_EQ(start.optFlag_, 7);

  PktInfoRoomThemeSlot::Piece room;
  // Here an index of 64 comes round to bit 0, unlike the book above, which ignores an index that
  // is too large.
  room.DoOnFunc(64);
  EXPECT_EQ(room.funcStateFlag_, 1u);
  room.funcStateFlag_ = ~0ull;
  room.DoOffFunc(31);
  // The upper half must stay set. A mask made from a signed 32-bit 1 could clear or keep the wrong
  // bits there.
  EXPECT_EQ(room.funcStateFlag_, ~(1ull << 31));
}

TEST(RecordsTest, ANewThingHasAnEntryInItsOwnBook) {
  PktInfoProductPack pack;
  pack.weaponBooks_.infos_.resize(1);
  pack.weaponBooks_.infos_[0].tableID_ = 5;
  PktInfoProductPack::Lottery lottery;
  lottery.idx_ = 5;
  lottery.rwdTP_ = eREWARDTYPE::CARD;
  // Cards and weapons may share the number 5. The entry is in the weapon book, so it says nothing
  // about a card.
  EXPECT_FALSE(pack.IsNew(lottery));
  lottery.rwdTP_ = eREWARDTYPE::WEAPON;
  EXPECT_TRUE(pack.IsNew(lottery));
}

TEST(RecordsTest, StateOfAFacility) {
  static const DateTime kNow(2024, 3, 5);
  // The facility asks this function for the time, so the test can fix what now is. It is shared by
  // all facilities and has to be taken back at the end.
  PktInfoFacility::Piece::IsOver = [](DateTime time) { return time < kNow; };
  PktInfoFacility::Piece facility;
  EXPECT_EQ(facility.GetState(), 0);
  facility.operationEndTime_.time_ = 20240305000000000;
  // An end equal to now isn't over yet; one millisecond earlier, below, it is.
  EXPECT_EQ(facility.GetState(), 1);
  facility.operationEndTime_.time_ = 20240304235959999;
  EXPECT_EQ(facility.GetState(), 2);
  PktInfoFacility::Piece::IsOver = nullptr;
}

TEST(RecordsTest, AnEmptyPoseIsFound) {
  PktInfoRoomThemeSlotDetail room;
  EXPECT_FALSE(room.figureSlot_.IsExistEmptyDefail());
  room.figureSlot_.infos_.resize(1);
  // A single byte is enough for a pose to count as filled, and a list without any poses has no
  // empty one.
  room.figureSlot_.infos_[0].detail_.DoAdd(Bytes{1});
  EXPECT_FALSE(room.figureSlot_.IsExistEmptyDefail());
  room.figureSlot_.infos_.emplace_back();
  EXPECT_TRUE(room.figureSlot_.IsExistEmptyDefail());
  room.themeSlot_.slotNum_ = 3;
  // DoClear empties the figures but keeps the slot's number, as the 3 in the text shows.
  room.DoClear();
  EXPECT_EQ(room.GetStr(), "RoomThemeSlotDetail[Slot:3 TID:0 State:0\nFigureSlot[]]");
}

TEST(RecordsTest, DiagnosticTexts) {
  PktInfoUIDList ids;
  EXPECT_EQ(ids.GetStr(), "UID[-]");
  ids.uids_ = {5, 9};
  EXPECT_EQ(ids.GetStr(), "UID[-5-9-]");

  PktInfoItemCnt items;
  items.infos_.resize(2);
  items.infos_[0].uid_ = 5;
  items.infos_[0].cnt_ = 2;
  items.infos_[1].uid_ = 9;
  items.infos_[1].cnt_ = 1;
  EXPECT_EQ(items.GetStr(), "[ UID:5 cnt:2 UID:9 cnt:1 ]");

  PktInfoMission::Weekly weekly;
  // 5 sets the bits 0 and 2, which appear in the text. Bit 10 is set as well but isn't listed.
  weekly.rewardFlag_ = 5 | 1 << 10;
  EXPECT_EQ(weekly.GetRewardFlagStr(), "Reward - Get_0 Get_2 ");

  PktInfoStr8 text;
  // Each byte is taken as one Latin-1 character, so 0xE9 becomes an accented e, which is two bytes
  // in UTF-8.
  text.str_ = {'A', 0xE9};
  EXPECT_EQ(text.GetStr(), "A\u00e9");
}

}  // namespace
