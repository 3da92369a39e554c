/*
 * Checks purchases, gachas, mails and rooms: the text that goes out, and how an answer changes the
 * store. Answers are built by hand and passed through answer(). Notices from the server go the
 * same way but with kStillWaits, because they come unasked and don't end the request that is
 * waiting. The room tests build on the store fixture and add a room with one figure to it.
 */
#include "requests/store.h"

#include "engine/time/clock.h"
#include "offline/NetLocalSvr.h"
#include "requests/answers.h"
#include "requests/mails.h"
#include "requests/rooms.h"
#include "support/requests_fixture.h"

namespace {

class StoreRequests : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    store().UserData->TutorialNum = 11;  // it is over
  }
  int64_t gold() { return store().UserData->GetGoods(eGOODSTYPE::GOLD); }
};

TEST_F(StoreRequests, TellWhatIsBoughtAndTaken) {
  expectSent({
      {"ReqStorePurchase storeID=5 purchaseCnt=3",
       [&](auto& done) { return Send_ReqStorePurchase(5, false, 3, done); }},
      {"ReqUserRotationGachaOpen tids=[5 6]",
       [&](auto& done) {
         return Send_ReqUserRotationGachaOpen({5, 6}, done);
       }},
      {"ReqMailList startIdx=10 cnt=20", [&](auto& done) { return Send_ReqMailList(10, 20, done); }},
      {"ReqMailTakeProductList mailIDs={uids=[7 8]}",
       [&](auto& done) {
         return Send_ReqMailTakeProductList({7, 8}, done);
       }},
      {"ReqSetMainRoomTheme 2", [&](auto& done) { return Send_SetMainRoomTheme(2, done); }},
      {"ReqRoomPurchase 5", [&](auto& done) { return Send_RoomPurchase(5, done); }},
      {"ReqRoomThemeSlotDetailInfo 2", [&](auto& done) { return Send_RoomThemeSlotDetailInfo(2, done); }},
  });
}

TEST_F(StoreRequests, TheTutorialHasItsOwn) {
  store().UserData->TutorialNum = 9;
  // During the tutorial the configured store takes the place of the one asked for: 5 is asked, 23
  // is sent.
  config->TutorialGachaStoreID = 23;
  expectSent({
      {"ReqStorePurchase tutoVal=9 storeID=23 purchaseCnt=1",
       [&](auto& done) { return Send_ReqStorePurchase(5, false, 1, done); }},
      {"ReqMailList tutoVal=267", [&](auto& done) { return Send_ReqMailList(0, 0, done); }},
  });
  // 267 is 256 + 11 and 266 is 256 + 10, so the message is one step ahead of the store. 11 is what
  // the fixture sets for a finished tutorial.
  EXPECT_EQ(store().UserData->TutorialNum, 266) << "the server hears of its end, the player not yet";
}

TEST_F(StoreRequests, APurchaseGivesAndTakes) {
  hold(3, 5);
  // Store 5 sells the pass of row 2, store 6 does not. The first answer is for store 6 and has to
  // leave PassBuyEndTime unset.
  row(table->Stores, 5).ProductType = toNumber(eREWARDTYPE::PASS);
  row(table->PassSets, 2).PassStoreID = 5;
  row(table->PassSets, 2).EndTime = "2030070112";
  const auto pass = store().UserData->PassSetDataList.emplace_back(std::make_shared<PassSetData>());
  pass->PassTableData = table->FindPassSet(2);

  PktInfoStorePurchase purchase;
  purchase.storeID_ = 6;
  // A piece with delFlag_ set removes the owned stack with that uid, here the one from hold(), so
  // the item list ends up empty.
  purchase.consumeItem_.infos_.resize(1);
  purchase.consumeItem_.infos_[0].uid_ = 5000;
  purchase.consumeItem_.infos_[0].delFlag_ = 1;
  purchase.products_.weapons_.infos_.resize(1);
  purchase.products_.weapons_.infos_[0].tableID_ = 1;
  purchase.addSaleInfo_.infos_.resize(1);
  purchase.addSaleInfo_.infos_[0].tableID_ = 6;
  purchase.addSaleInfo_.infos_[0].typeVal_ = 1;
  answer(RecvAckStorePurchase, purchase);
  EXPECT_TRUE(store().ItemList.empty());
  EXPECT_EQ(store().WeaponList.size(), 1u);
  EXPECT_EQ(store().RewardList.size(), 1u);
  EXPECT_EQ(store().GetStoreData(6)->TypeVal, 1);
  EXPECT_TRUE(pass->PassBuyEndTime.isNone());

  // Emptied, so the second answer carries a store number and nothing else. The end of the pass
  // therefore comes from the table row, not from the message.
  purchase = {};
  purchase.storeID_ = 5;
  answer(RecvAckStorePurchase, purchase);
  EXPECT_EQ(pass->PassBuyEndTime, GameSupport::GetTimeWithString("2030070112", true));
}

TEST_F(StoreRequests, GachasTakeTurns) {
  // The end is a time written as digits: 20300601'130000'000 is 1 June 2030, 13:00:00.000.
  const auto turn = [](uint32_t gacha, uint64_t end) {
    PktInfoComTimeAndTID::Piece piece;
    piece.tid_ = gacha;
    piece.tm_.time_ = end;
    return piece;
  };
  PktInfoUserRGachaOpenAck opened;
  opened.goods_.infos_.resize(1);
  opened.goods_.infos_[0].type_ = eGOODSTYPE::GOLD;
  opened.goods_.infos_[0].value_ = 70;
  opened.infos_.infos_ = {turn(1, 20300601'130000'000), turn(2, 20300603'130000'000)};
  answer(RecvAckUserRotationGachaOpen, opened);
  EXPECT_EQ(gold(), 70);
  EXPECT_EQ(store().UserRotationGachaData->Infos.size(), 2u);

  // At noon on 2 June the turn of gacha 1 has been over since the day before, while that of gacha
  // 2 lasts until the next day. So one of the two is left after the notice, and gacha 3 goes to
  // the server's own list.
  clock::setManual(DateTime(2030, 6, 2, 12), {TimeSpan::fromHours(1), {}});
  PktInfoComTimeAndTID next;
  next.infos_ = {turn(3, 20300603'130000'000)};
  answer(RecvNotiSetSvrRotationGacha, next, kStillWaits);
  ASSERT_EQ(store().UserRotationGachaData->Infos.size(), 1u);
  EXPECT_EQ(store().UserRotationGachaData->Infos[0]->RemainCount, 2);
  EXPECT_EQ(store().ServerRotationGachaData->Infos.size(), 1u);
  EXPECT_EQ(screens, "renew GachaPanel ");
}

TEST_F(StoreRequests, MailsComeByThePage) {
  PktInfoMail page;
  page.infos_.resize(2);
  page.infos_[1].mailUID_ = 8;
  page.maxCnt_ = 30;
  answer(RecvAckMailList, page);
  EXPECT_EQ(store().MailList.size(), 2u);
  EXPECT_EQ(store().MailTotalCount, 30);

  // This notice has a new total but no mails in it: the count goes to 31 and the page that is
  // shown keeps its two.
  PktInfoMail added;
  added.maxCnt_ = 31;
  answer(RecvNotiAddMail, added, kStillWaits);
  EXPECT_EQ(store().MailTotalCount, 31);
  EXPECT_EQ(store().MailList.size(), 2u);

  PktInfoMailProductTake taken;
  taken.takeProduct_.items_.infos_.resize(1);
  taken.takeProduct_.items_.infos_[0].tableID_ = 1;
  // The answer also brings the page as it is after the taking. It replaces the list, so one mail
  // is left and not three.
  taken.mails_.infos_.resize(1);
  taken.mails_.maxCnt_ = 1;
  answer(RecvAckMailTakeProductList, taken);
  EXPECT_EQ(store().MailList.size(), 1u);
  EXPECT_EQ(store().MailTotalCount, 1);
  EXPECT_EQ(store().ItemList.size(), 1u);
}

// --- Rooms

class RoomRequests : public StoreRequests {
 protected:
  void SetUp() override {
    StoreRequests::SetUp();
    for (const int32_t function : {11, 12, 13}) row(table->RoomFuncs, function).RoomTheme = 3;
    room->ArrLightInfo = std::make_shared<std::vector<uint8_t>>(std::vector<uint8_t>{1, 2});
    setFunctions({true, false, true});
    figure->SlotNum = 1;
    figure->RoomThemeSlotNum = 2;
    figure->Action1 = 6;
    figure->CostumeColor = 4;
  }
  void setFunctions(const std::vector<bool>& on) {
    room->RoomThemeFuncList.clear();
    for (const bool isOn : on)
      room->RoomThemeFuncList.emplace_back(std::make_shared<RoomThemeFuncData>())->On = isOn;
  }
  Request save(const OnReceiveCallBack& done) { return Send_RoomThemeSlotSave(room, {figure}, done); }
  Shared<RoomThemeSlotData> room = std::make_shared<RoomThemeSlotData>(2, 3);
  Shared<RoomThemeFigureSlotData> figure = std::make_shared<RoomThemeFigureSlotData>(5);
};

TEST_F(RoomRequests, ASavedRoomIsKeptByTheAnswer) {
  const auto ask = [&](auto& done) { return save(done); };
  expectSent(
      {{"ReqRoomThemeSlotSave themeSlot={data={stm=[1 2]} funcStateFlag=5 tableID=3 slotNum=2} "
        "figureSlot={infos=[{tableID=5 actionID1=6 costumeClr=4 figureSlotNum=1 themeSlotNum=2}]}",
        ask}});
  // Before, the first and third function gave 1 + 4 = 5. Now the list has two entries for three
  // functions: the first is off, the second gives 2, and the third, which has no entry, counts as
  // on and gives 4, so 6 is sent.
  setFunctions({false, true});
  expectSent(
      {{"ReqRoomThemeSlotSave themeSlot={data={stm=[1 2]} funcStateFlag=6 tableID=3 slotNum=2} "
        "figureSlot={infos=[{tableID=5 actionID1=6 costumeClr=4 figureSlotNum=1 themeSlotNum=2}]}",
        ask}});

  store().RoomThemeSlotList = {std::make_shared<RoomThemeSlotData>(1, 1)};
  store().RoomThemeFigureSlotList.clear();
  // Sending doesn't touch the lists. The answer has no room in it, so what was sent must be
  // remembered until then and is added when the answer comes.
  const Request saved = save(nullptr);
  EXPECT_EQ(store().RoomThemeSlotList.size(), 1u);
  RecvAckRoomThemeSlotSave();
  EXPECT_EQ(saved.State(), RequestState::Answered);
  EXPECT_EQ(store().RoomThemeSlotList.size(), 2u);
  EXPECT_EQ(store().RoomThemeFigureSlotList.size(), 1u);

  store().netFlag = false;  // the device keeps one room
  // Called for its effect: the save below is handled on the device and has changed the lists by
  // the time it returns, with no RecvAck call. The one saved room takes the place of both earlier
  // ones.
  NetLocalSvr::Instance();
  save(nullptr);
  IOfflineServer::Use(nullptr);
  ASSERT_EQ(store().RoomThemeSlotList.size(), 1u);
  // This compares pointers. The store needs a copy, or later changes to the room being edited
  // would reach the saved one.
  EXPECT_NE(store().RoomThemeSlotList[0], room) << "the editor goes on with it";
  EXPECT_TRUE(store().RoomThemeSlotList[0]->RoomThemeFuncList[1]->On);
  EXPECT_EQ(store().RoomThemeFigureSlotList.size(), 1u);
}

TEST_F(RoomRequests, WhatIsBoughtGoesToItsList) {
  PktInfoRoomStorePurchase bought;
  // The piece is a reference into infos_ and holds only until the next emplace_back, so it is
  // filled within the call.
  const auto add = [&](eREWARDTYPE type, uint32_t id) {
    auto& piece = bought.infos_.emplace_back();
    piece.purchase_.type_ = type;
    piece.purchase_.tableID_ = id;
  };
  add(eREWARDTYPE::ROOMTHEME, 1);
  add(eREWARDTYPE::ROOMFIGURE, 2);
  add(eREWARDTYPE::USERMARK, 3);
  bought.retConsume_.goods_.infos_.resize(1);
  bought.retConsume_.goods_.infos_[0].type_ = eGOODSTYPE::GOLD;
  bought.retConsume_.goods_.infos_[0].value_ = 7;
  answer(RecvAckRoomPurchase, bought);
  EXPECT_EQ(store().RoomThemaList, std::vector<int32_t>{1});
  EXPECT_EQ(store().RoomFigureList, std::vector<int32_t>{2});
  EXPECT_TRUE(store().RoomFuncList.empty() && store().RoomActionList.empty());
  EXPECT_EQ(gold(), 7);
}

}  // namespace
