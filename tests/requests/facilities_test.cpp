/*
 * Checks facility and dispatch requests from both ends: the text that the Send_ functions put out,
 * and what the RecvAck handlers change in the store. A test of an answer usually puts one facility
 * in the store with build, sets by hand the fields that a running job would have, passes a packet
 * through answer, and reads the records back. The kind of a job comes from the EffectType of the
 * table row, so one packet can be run against several kinds and must have a different effect for
 * each. Dispatches have no such kind; their test leads a single mission through four answers in a
 * row.
 */
#include "support/requests_fixture.h"

#include "requests/answers.h"
#include "requests/facilities.h"

namespace {

constexpr int32_t kFacility = 4;

class FacilityRequests : public RequestsTest {
 protected:
  // The base fixture is set up first, since the character and the weapon are added to what it
  // prepares. 21 and 31 are uids, and the tests use them as the subjects of jobs.
  void SetUp() override {
    RequestsTest::SetUp();
    character = addChar(21, 1);
    weapon = addWeapon(31, 1);
  }
  // One idle facility, of that kind.
  void build(const char* effect) {
    // The row has to change along with the facility: the facility is built from an id and numbers
    // that are the same for each kind, so the row alone tells the kinds apart.
    row(table->Facilitys, kFacility).EffectType = effect;
    facility = std::make_shared<FacilityData>(kFacility, 1, DateTime(), 1);
    // Replaces the list instead of adding to it, so a loop over several kinds has one facility
    // with fresh fields in each round.
    store().FacilityList = {facility};
  }
  // An answer that ends a job. Level and exp are what the subject has afterwards; whether a
  // character or a weapon takes them depends on the kind of facility.
  static PktInfoFacilityOperConfirmAck end(uint8_t level, uint32_t exp) {
    PktInfoFacilityOperConfirmAck ack;
    ack.facilityTID_ = kFacility;
    ack.operEndFlag_ = true;
    ack.operEffExpLv_.lv_ = level;
    ack.operEffExpLv_.exp_ = exp;
    return ack;
  }
  // Needs a result object in the store even before a first answer has come; the test of a
  // cancelled job writes to it that early.
  const FacilityResultData& result() { return *store().FacilityResultData; }

  Shared<CharData> character;
  Shared<WeaponData> weapon;
  Shared<FacilityData> facility;
};

// Finishing and cancelling share one request and both set clearOperValFlag; what sets a cancelled
// job apart is that consumeVal and consumeTP are missing. Opening or changing a dispatch takes one
// id but sends a list of one.
TEST_F(FacilityRequests, TellWhatIsDone) {
  expectSent({
      {"ReqFacilityOperation operationValue=21 facilityTID=4 operationRoomChar={uids=[21 22]} operationCnt=2",
       [&](auto& done) {
         return Send_ReqFacilityOperation(4, 21, 2, {21, 22}, done);
       }},
      {"ReqFacilityOperation maters=[{uid=31 kind=8} {uid=32 kind=8}] operationValue=7 facilityTID=4 "
       "tradeAddonTID=3",
       [&](auto& done) {
         // Zeros are empty places and are left out: {31, 0, 32, 0} becomes two maters, 31 and 32,
         // both with the kind that stands for WEAPON.
         return Send_ReqFacilityOperation_Trade(4, 7, 1, {31, 0, 32, 0}, eContentsPosKind::WEAPON, 3, done);
       }},
      {"ReqFacilityOperation operationValue=7 facilityTID=4 operationCnt=5",
       [&](auto& done) { return Send_FacilityItemEquip(4, 7, 5, done); }},
      {"ReqFacilityOperationConfirm facilityTID=4 consumeVal=9 consumeTP=2 clearOperValFlag=1",
       [&](auto& done) { return Send_ReqFacilityComplete(4, 9, 2, done); }},
      {"ReqFacilityOperationConfirm facilityTID=4 clearOperValFlag=1",
       [&](auto& done) { return Send_ReqFacilityCancel(4, done); }},
      {"ReqFacilityUpgrade 4", [&](auto& done) { return Send_ReqFacilityUpgrade(4, done); }},
      {"ReqDispatchOpen tids=[3]", [&](auto& done) { return Send_ReqDispatchOpen(3, done); }},
      {"ReqDispatchChange tids=[3]", [&](auto& done) { return Send_ReqDispatchChange(3, done); }},
      {"ReqDispatchOperation cardUIDs={uids=[41 42]} dispatchTID=3",
       [&](auto& done) {
         return Send_ReqDispatchOper(3, {41, 42}, done);
       }},
      {"ReqDispatchOperationConfirm dispatchTID=3",
       [&](auto& done) { return Send_ReqDispatchOperConfirm(3, done); }},
  });
}

TEST_F(FacilityRequests, JobsBegin) {
  // Subject and count are what Selete and OperationCnt must hold afterwards. The packet says 21
  // and 3 each time, yet a trade keeps no subject, and the count of 3 is kept just for combining
  // and for the operation room; the others keep 1.
  struct Case {
    const char* effect;
    int64_t subject;
    int32_t count;
  };
  for (const Case& c : {Case{"FAC_CHAR_EXP", 21, 1},
                        {"FAC_WEAPON_EXP", 21, 1},
                        {"FAC_ITEM_COMBINE", 21, 3},
                        {"FAC_OPERATION_ROOM", 21, 3},
                        {"FAC_TRADE", 0, 1}}) {
    SCOPED_TRACE(c.effect);
    build(c.effect);
    PktInfoFacilityOperationAck job;
    job.facilityTID_ = kFacility;
    job.operationValue_ = 21;
    job.operationCnt_ = 3;
    // No character has uid 99, so the handler must pass over it and still deal with 21.
    job.operationRoomChar_.uids_ = {21, 99};
    job.endTime_.time_ = 20300601'130000'000;
    answer(RecvAckFacilityOperation, job);
    EXPECT_EQ(facility->Selete, c.subject);
    EXPECT_EQ(facility->OperationCnt, c.count);
    EXPECT_EQ(facility->Stats, toNumber(eFACILITYSTATS::USE));
    // The facility keeps local time, so the expected value goes through the same conversion
    // instead of being written out.
    EXPECT_EQ(facility->RemainTime, GameSupport::GetLocalTime(job.endTime_));
    EXPECT_EQ(character->OperationRoomTID, kFacility);
  }
  // No facility has id 99. There is nothing to compare afterwards: the check is that the answer is
  // taken without harm.
  PktInfoFacilityOperationAck unknown;
  unknown.facilityTID_ = 99;
  answer(RecvAckFacilityOperation, unknown);
}

TEST_F(FacilityRequests, JobsEnd) {
  // Three different starting values, so that a case which reads the wrong field shows the wrong
  // number as its level before.
  character->Level = 3;
  character->PassviePoint = 10;
  weapon->Level = 4;
  // In the combine case Selete is 21, and this gives the combine table a row with that id.
  row(table->FacilityItemCombines, 21);
  PktInfoFacilityOperConfirmAck ended = end(7, 500);
  // The new total of PassviePoint. The result shows the gain as the level after: 25 - 10 = 15,
  // while the character itself ends with 25.
  ended.retValue1_ = 25;
  ended.logAddItem_.infos_.resize(1);
  ended.logAddItem_.infos_[0].tid_ = 8;
  ended.logAddItem_.infos_[0].addCnt_ = 6;
  // The first entry stays at its defaults. The operation room case expects 9 and 2, which come
  // from the second.
  ended.products_.addItemInfos_.infos_.resize(2);
  ended.products_.addItemInfos_.infos_[1].tid_ = 9;
  ended.products_.addItemInfos_.infos_[1].addCnt_ = 2;

  struct Case {
    const char* effect;
    int64_t subject;
    std::array<int64_t, 5> shown;  // target, its level before and after, item, count
  };
  // Combining shows its item twice, as the target that goes from 0 to 6 and as item 8 with count
  // 6. In the last case no character has uid 99, so all five numbers are 0.
  for (const Case& c : {Case{"FAC_CHAR_EXP", 21, {21, 3, 7, 0, 0}},
                        {"FAC_WEAPON_EXP", 31, {31, 4, 7, 0, 0}},
                        {"FAC_CHAR_SP", 21, {21, 10, 15, 0, 0}},
                        {"FAC_ITEM_COMBINE", 21, {8, 0, 6, 8, 6}},
                        {"FAC_OPERATION_ROOM", 21, {0, 0, 0, 9, 2}},
                        {"FAC_CHAR_EXP", 99, {0, 0, 0, 0, 0}}}) {
    SCOPED_TRACE(c.effect);
    build(c.effect);
    facility->Selete = c.subject;
    facility->Stats = toNumber(eFACILITYSTATS::USE);
    answer(RecvAckFacilityOperationConfirm, ended);
    EXPECT_EQ((std::array<int64_t, 5>{result().TargetUID, result().TargetBeforeLevel,
                                      result().TargetAfterLevel, result().ItemUID, result().ItemCount}),
              c.shown);
    // Holds for the missing character too: the job is closed and the facility is free again even
    // when there is no one to reward.
    EXPECT_EQ(result().FacilityID, kFacility);
    EXPECT_EQ(facility->Stats, toNumber(eFACILITYSTATS::WAIT));
    EXPECT_EQ(facility->Selete, 0);
  }
  // The records themselves must have changed, not just the result. The level comes from the first
  // case and the points from the third; the case with 99 leaves both alone.
  EXPECT_EQ(character->Level, 7);
  EXPECT_EQ(character->PassviePoint, 25);
  EXPECT_EQ(weapon->Exp, 500);

  ended.logAddItem_.infos_.resize(2);  // nothing to show for two
  // Built again because the loop ended on another kind and its last answer cleared Selete.
  build("FAC_ITEM_COMBINE");
  facility->Selete = 21;
  answer(RecvAckFacilityOperationConfirm, ended);
  EXPECT_EQ(result().ItemUID, 0);
}

TEST_F(FacilityRequests, ACancelledJobHasNoResult) {
  build("FAC_CHAR_EXP");
  facility->Selete = 21;
  facility->Stats = toNumber(eFACILITYSTATS::USE);
  character->OperationRoomTID = kFacility;
  // A mark: had the cancelled job written a result, 77 would be replaced by 4.
  store().FacilityResultData->FacilityID = 77;
  PktInfoFacilityOperConfirmAck cancelled = end(7, 500);
  // With this flag off, the level 7 in the packet must not reach the character, who stays at 1.
  // The character still leaves the room and the facility still loses its subject.
  cancelled.operEndFlag_ = false;
  cancelled.operationRoomChar_.uids_ = {21};
  answer(RecvAckFacilityOperationConfirm, cancelled);
  EXPECT_EQ(result().FacilityID, 77);
  EXPECT_EQ(character->Level, 1);
  EXPECT_EQ(character->OperationRoomTID, 0);
  EXPECT_EQ(facility->Selete, 0);
}

TEST_F(FacilityRequests, TheCardOfAFacilityGrowsFond) {
  build("FAC_TRADE");
  addCard(41, 6)->SetPos(kFacility, toNumber(eContentsPosKind::FACILITY), 0);
  store().ApplySetCardPos();
  PktInfoCardBook::Piece fond;
  fond.tableID_ = 6;
  fond.favorLv_ = 1;
  // One piece serves twice: with level 1 it is what the store already knows, with level 2 it is
  // what the answer brings. The result needs both, so the old level must be read before the book
  // is updated.
  store().CardBookList.emplace_back(std::make_shared<CardBookData>())->SetPktData(fond);
  fond.favorLv_ = 2;
  PktInfoFacilityOperConfirmAck ended = end(0, 0);
  ended.cardBook_.infos_ = {fond};
  answer(RecvAckFacilityOperationConfirm, ended);
  EXPECT_EQ(result().CardUID, 41);
  EXPECT_EQ(result().CardBeforeLevel, 1);
  EXPECT_EQ(result().CardAfterLevel, 2);
}

TEST_F(FacilityRequests, Upgrades) {
  build("FAC_TRADE");
  PktInfoFacilityUpgrade upgrade;
  upgrade.userGold_ = 70;
  upgrade.infos_.resize(2);
  // The unknown facility comes first on purpose of order: the handler must go on past it to reach
  // the entry for facility 4.
  upgrade.infos_[0].facilityTID_ = 99;
  upgrade.infos_[1].facilityTID_ = kFacility;
  upgrade.infos_[1].resultLv_ = 2;
  answer(RecvAckFacilityUpgrade, upgrade);
  EXPECT_EQ(facility->Level, 2);
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 70);
}

TEST_F(FacilityRequests, CardsGoOnMissionsAndReturn) {
  const auto card = addCard(41, 6);
  PktInfoDispatchOpen opened;
  opened.opens_.infos_.resize(1);
  opened.opens_.infos_[0].tableID_ = 3;
  opened.opens_.infos_[0].missionID_ = 5;
  answer(RecvAckDispatchOpen, opened);
  ASSERT_EQ(store().Dispatches.size(), 1u);
  PktInfoDispatchChange changed;
  // The same tableID_ with another missionID_. The dispatch must be updated in place, from 5 to 6,
  // so the list still has one entry.
  changed.changes_ = opened.opens_;
  changed.changes_.infos_[0].missionID_ = 6;
  answer(RecvAckDispatchChange, changed);
  ASSERT_EQ(store().Dispatches.size(), 1u);
  EXPECT_EQ(store().Dispatches[0]->MissionID, 6);

  PktInfoDispatchOperAck sentOut;
  sentOut.opers_ = changed.changes_;
  sentOut.cards_.infos_.resize(1);
  sentOut.cards_.infos_[0].uid_ = 41;
  // The position of the card: kind_ says that it is on a dispatch, and value_ is the tableID_ of
  // that dispatch, 3.
  sentOut.cards_.infos_[0].value_ = 3;
  sentOut.cards_.infos_[0].kind_ = eContentsPosKind::DISPATCH;
  answer(RecvAckDispatchOperation, sentOut);
  EXPECT_EQ(store().Dispatches[0]->UsingCardData, SharedList<CardData>{card});

  PktInfoDispatchOperConfirmAck returned;
  // The cards that come home. Their uids are enough to empty UsingCardData.
  returned.outCards_.uids_ = {41};
  returned.opers_ = changed.changes_;
  returned.products_.items_.infos_.resize(1);
  returned.products_.items_.infos_[0].tableID_ = 1;
  answer(RecvAckDispatchOperationConfirm, returned);
  EXPECT_TRUE(store().Dispatches[0]->UsingCardData.empty());
  EXPECT_EQ(store().ItemList.size(), 1u);
  // The products go to two places: they are added to the item list, and the pack is kept as
  // PktProduct.
  ASSERT_TRUE(store().PktProduct);
  EXPECT_EQ(store().PktProduct->items_.infos_.size(), 1u);
}

}  // namespace
