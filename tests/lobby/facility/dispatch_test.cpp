// The night quay with the program's own content and a game server beside it.

#include "engine/time/clock.h"
#include "lobby/facility/dispatch/UICardDispatchListSlot.h"
#include "lobby/facility/dispatch/UICardDispatchPanel.h"
#include "lobby/facility/dispatch/UIDispatchCardSelectPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/dispatches.h"
#include "support/whole_program.h"

namespace {

using Row = UICardDispatchListSlot;

// Sends cards away on a dispatch and brings them back, with the client and the game server both
// holding the account. give() has to put a card on both sides, or they would disagree about who
// can go. arrive() opens the panel and must come before row(), which reads the first row of an
// open panel. Time passes by moving the clock, and until() waits for the answers.
class Quay : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UICardDispatchPanel* panel() {
    return lobby().GetActiveUI<UICardDispatchPanel>("CardDispatchPanel");
  }
  static Row& row() { return *panel()->listSlot->ListItem().front().mGameObject->get<Row>(); }
  static Dispatch& boat() { return *account().Dispatches.front(); }
  static size_t freeCards() {
    return static_cast<size_t>(std::ranges::count_if(
        account().CardList, [](const auto& card) { return GameSupport::IsFreeCard(*card); }));
  }
  // The uid is 5000 + kind, so each kind can be given once without two cards sharing an id.
  void give(uint32_t kind) {
    PktInfoCard::Piece card;
    card.cardUID_ = 5000 + kind;
    card.tableID_ = kind;
    card.lv_ = card.skillLv_ = 1;
    server.world.accounts.begin()->second->cards_.infos_.push_back(card);
    account().CardList.emplace_back(std::make_shared<CardData>())->SetPktData(card);
  }
  bool arrive() {
    lobby().SetPanelType(ePANELTYPE::CARD_DISPATCH);
    if (!until([] { return panel() && panel()->isOpen(); })) return false;
    // The panel may be open before its rows are filled, so a few frames pass before row() is used.
    frames(5);
    return true;
  }
};

TEST_F(Quay, SendsCardsOutAndWelcomesThem) {
  ASSERT_TRUE(goHome());
  for (uint32_t kind = 1; kind < 7; ++kind) give(kind);
  ASSERT_TRUE(arrive());
  EXPECT_EQ(row().State(), Row::eState::CLOSE);
  panel()->Open(1);
  ASSERT_TRUE(until([] { return row().State() == Row::eState::OPEN; }));

  // Whoever was only asked stays at home when the player leaves.
  const size_t before = freeCards();
  row().OnClick_Auto();
  EXPECT_LT(freeCards(), before);
  lobby().SetPanelType(ePANELTYPE::MAIN);
  ASSERT_TRUE(until([] { return !panel(); }));
  EXPECT_EQ(freeCards(), before);

  ASSERT_TRUE(arrive());
  row().OnClick_Auto();
  ASSERT_TRUE(row().btnConfirm->object()->active());
  row().OnClick_Confirm();
  ASSERT_TRUE(until([] { return row().State() == Row::eState::DISPATCHING; }));
  // Kept now, because collecting the reward replaces the boat's mission with another one.
  const int32_t mission = boat().MissionID;
  clock::advance(TimeSpan::fromHours(1));
  ASSERT_TRUE(until([] { return row().State() == Row::eState::COMPLETE; }));
  row().OnClick_Complete();
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }));
  EXPECT_NE(boat().MissionID, mission);
  // The count is back where it began, so the cards that travelled are free again.
  EXPECT_EQ(freeCards(), before);
}

}  // namespace
