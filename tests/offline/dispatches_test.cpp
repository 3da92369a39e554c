// Cards leave on missions without a network.

#include "rules/dispatches.h"
#include "engine/time/clock.h"
#include "support/offline.h"

using Uids = IOfflineServer::Uids;

class OfflineDispatches : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    constexpr int32_t kGold = toNumber(eGOODSTYPE::GOLD);
    // Slot 1 costs 100 gold to open and begins with a mission of grade 1. GradeRate2 is the one
    // rate set, so the mission drawn after a finished one is of grade 2.
    table->CardDispatchSlots.fill({{.Index = 1,
                                    .InitGrade = 1,
                                    .OpenGoods = kGold,
                                    .OpenValue = 100,
                                    .ChangeGoods = kGold,
                                    .ChangeValue = 50,
                                    .GradeRate2 = 1},
                                   {.Index = 2}});
    // The first socket takes a card of any type, the third wants type 2, and the second is left
    // out. A crew is therefore two cards, though the third socket keeps its index 2.
    table->CardDispatchMissions.fill({{.ID = 1,
                                       .Grade = 1,
                                       .Time = 10,
                                       .NeedURCnt = 1,
                                       .SocketType1 = 99,
                                       .SocketType3 = 2,
                                       .RewardType = toNumber(eREWARDTYPE::GOODS),
                                       .RewardIndex = kGold,
                                       .RewardValue = 7},
                                      {.ID = 2, .Grade = 2, .SocketType1 = 1}});
    add(1, 1, 1);
    add(2, 2, 2);
    add(3, 2, 4);
    // Card 4 equals card 3 in type and grade but is placed with a character, so it can't be sent.
    add(4, 2, 4)->SetPos(9, toNumber(eContentsPosKind::CHAR), 0);
  }
  // The uid is 100 + kind, so card 3 is named 103 in requests and 3 in aboard().
  Shared<CardData> add(int32_t kind, int32_t type, int32_t grade) {
    row(table->Cards, kind).Type = type;
    row(table->Cards, kind).Grade = grade;
    return addCard(100 + kind, kind);
  }
  // Looked up on each call, so it also finds the slot after a reload. It throws while no slot is
  // open.
  Dispatch& boat() { return *store().Dispatches.at(0); }
  std::vector<int32_t> aboard() {
    std::vector<int32_t> kinds;
    for (const auto& card : boat().UsingCardData) kinds.push_back(card->TableID);
    return kinds;
  }
};

TEST_F(OfflineDispatches, LeaveAndComeHome) {
  using Kinds = std::vector<int32_t>;
  using GameSupport::DispatchLack;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOpen, 2), 1) << "one after the other";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOpen, 1), 0);
  EXPECT_EQ(gold(), 9'900);
  ASSERT_EQ(boat().MissionID, 1);
  EXPECT_EQ(GameSupport::GetDispatchLack(boat()), DispatchLack::Everybody);

  // The best card goes where its type is wanted, the least one where any will do.
  EXPECT_EQ(GameSupport::FillDispatch(boat()), DispatchLack::None);
  EXPECT_EQ(aboard(), (Kinds{1, 3}));
  // Card 3 is already aboard, card 4 is worn and card 1 has the wrong type, which leaves card 2.
  // Its grade of 2 doesn't meet NeedURCnt, hence the lack of BestCards.
  const auto others = GameSupport::GetDispatchCandidates(boat(), 2);
  ASSERT_EQ(others.size(), 1u);
  GameSupport::SetDispatchCard(boat(), 2, others[0]);
  EXPECT_EQ(aboard(), (Kinds{1, 2}));
  EXPECT_EQ(GameSupport::GetDispatchLack(boat()), DispatchLack::BestCards);
  // In turn: no card of the needed grade, a card of type 1 in the socket for type 2, a card worn
  // by a character, and a card too few.
  for (const auto& refused : {Uids{101, 102}, Uids{103, 101}, Uids{101, 104}, Uids{101}})
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOper, 1, refused), 1);

  // Called back early they bring nothing.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOper, 1, Uids{101, 103}), 0);
  // The 50 gold are there, but the mission can't be changed while the cards are away.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchChange, 1), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOperConfirm, 1), 0);
  EXPECT_EQ(gold(), 9'900);
  EXPECT_EQ(boat().MissionID, 1);

  GameSupport::ClearUnsentDispatches();
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOper, 1, Uids{101, 103}), 0);
  server().LoadLocalData();
  EXPECT_EQ(aboard(), (Kinds{1, 3})) << "saved";
  // Ten minutes are the whole Time of mission 1, so this confirmation pays its 7 gold, frees the
  // cards and draws the next mission.
  clock::advance(TimeSpan::fromMinutes(10));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqDispatchOperConfirm, 1), 0);
  EXPECT_EQ(gold(), 9'907);
  EXPECT_EQ(boat().MissionID, 2);
  EXPECT_TRUE(aboard().empty());
}
