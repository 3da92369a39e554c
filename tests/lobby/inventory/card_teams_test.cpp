// Teams of cards: their order, and what the player does with them, with the program's own content and a game
// server beside it.

#include "core/CurrentGameConfig.h"
#include "lobby/armory/UIArmoryPopup.h"
#include "lobby/inventory/bag/UIItemFilterPopup.h"
#include "lobby/inventory/teams/UICardFormationPopup.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "lobby/inventory/teams/UICardTeamTooltipPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

using Ids = std::vector<int32_t>;

// Card teams are listed, chosen, starred and filtered through the real popups, with the answers
// coming from a game server that runs beside the program. The tests write what the player knows
// into both the account here and the one on the server, act on rows of the open list, and then
// wait until the account shows the answer. Most effects therefore need a wait, while filters and
// order can be read at once from the list function.
class CardTeams : public WholeProgramTest {
 protected:
  static Ids listed(const CardTeamFilter& filter = {}) {
    Ids ids;
    for (const CardTeam* team : ListCardTeams(filter, eCharSelectFlag::USER_INFO)) ids.push_back(team->ID);
    return ids;
  }
  // Into the book, here and on the server.
  void know(const Ids& cards, std::initializer_list<eBookStateFlag> flags) {
    for (const int32_t id : cards) {
      PktInfoCardBook::Piece entry;
      entry.tableID_ = static_cast<uint32_t>(id);
      for (const eBookStateFlag flag : flags) entry.stateFlag_ |= 1u << toNumber(flag);
      auto& kept = server.world.accounts.begin()->second->cardBooks_.infos_;
      // An older entry for the same card goes first, here and in the account below, so that an id
      // is never in the book twice and new flags replace the old ones.
      std::erase_if(kept, [&](const auto& known) { return known.tableID_ == entry.tableID_; });
      kept.push_back(entry);
      std::erase_if(account().CardBookList, [id](const auto& known) { return known->TableID == id; });
      account().CardBookList.emplace_back(std::make_shared<CardBookData>())->SetPktData(entry);
    }
  }
  static UIArmoryPopup* armory() {
    return LobbyUIManager::Instance()->GetActiveUI<UIArmoryPopup>("ArmoryPopup");
  }
  // The row is looked up anew at each use and is null while the popup isn't active, so waiting for
  // a row also waits for the popup.
  static UICardTeamSlot* row(int32_t index) {
    const auto* popup = LobbyUIManager::Instance()->GetActiveUI<UICardFormationPopup>("CardFormationPopup");
    return popup ? popup->CardTeamListInstance->ListItem()[static_cast<size_t>(index)]
                       .mGameObject->get<UICardTeamSlot>()
                 : nullptr;
  }
};

TEST_F(CardTeams, AreChosenAndMarkedByThoseWhoHaveThem) {
  using enum eBookStateFlag;
  ASSERT_TRUE(goHome());
  // A copy gets the four test teams, while the rest of the program's content stays as it was.
  const auto table = CopyOf(*account().GameTable);
  table->CardFormations.fill({{.ID = 1, .CardID1 = 1, .OptionKind = "1"},
                              {.ID = 2, .CardID1 = 2, .OptionKind = "1,3"},
                              {.ID = 3, .CardID1 = 3, .CardID2 = 4, .OptionKind = "2"},
                              {.ID = 4, .CardID1 = 3, .OptionKind = "3"}});
  account().GameTable = table;
  account().CardBookList.clear();
  know({2}, {MAX_WAKE_AND_LV});
  know({3, 4}, {MAX_WAKE_AND_LV, MAX_FAVOR_LV});
  // Teams 3 and 4 have both flags for their cards, 2 lacks the favor one, and card 1 isn't in the
  // book at all. Equal ones follow their ID.
  EXPECT_EQ(listed(), (Ids{3, 4, 2, 1})) << "the most complete ones first";
  EXPECT_EQ(listed({.flagFilter = 2}), (Ids{3, 4, 2}));
  // Flags are joined by "and": team 2 passes 2 but not 2 | 4. Likewise 8 fits only team 1, and 1 |
  // 8 contradict each other, so nothing is left.
  EXPECT_EQ(listed({.flagFilter = 2 | 4}), (Ids{3, 4}));
  EXPECT_EQ(listed({.flagFilter = 8}), Ids{1});
  EXPECT_EQ(listed({.flagFilter = 1 | 8}), Ids{});
  // Bit n stands for option kind n + 1, so 1 << 2 finds the teams with a 3 among their kinds.
  EXPECT_EQ(listed({.optFilter = 1 << 2}), (Ids{4, 2}));

  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::USER_INFO);
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.ShowUI("CardFormationPopup");
  ASSERT_TRUE(until([] { return row(0) != nullptr; }));
  // The second row is team 4, by the order 3, 4, 2, 1.
  row(1)->OnClick_ConfirmBtn();
  ASSERT_TRUE(until([] { return account().UserData->CardFormationID == 4; }));
  // Team 4 doesn't match flag 8 itself, yet it passes and comes first because it is the chosen
  // one.
  EXPECT_EQ(listed({.flagFilter = 8}), (Ids{4, 1})) << "the chosen one is always there";
  frames(2);
  // A fresh listing would put team 4 first, but the open screen keeps its rows in place, so row 1
  // is still the right one to press.
  EXPECT_TRUE(row(1)->kCancelBtn->object()->activeSelf()) << "where it was";

  const auto star = [](int32_t index) {
    // The toggle is clicked with its present state; 1 is without a star and 0 with one.
    row(index)->kFavorToggle->OnClickToggle(row(index)->kFavorToggle->kSelect);
  };
  star(0);
  EXPECT_EQ(row(0)->kFavorToggle->kSelect, 1) << "until the answer has come";
  ASSERT_TRUE(until([] { return row(0)->kFavorToggle->kSelect == 0; }));
  // Only team 3 has a star; team 4 is there as the chosen one.
  EXPECT_EQ(listed({.favorFilter = 1}), (Ids{4, 3}));
  const auto config = std::make_shared<GameConfig>(CurrentGameConfig());
  config->CardFormationFavoritesCount = 1;
  account().GameConfig = config;
  star(1);
  // A refusal gives nothing to wait for, so a fixed number of frames leaves time for a wrong
  // change to show.
  frames(20);
  EXPECT_EQ(account().CardFormationFavorList, Ids{3}) << "there is no room for another one";
  // Taking a star away must still work when the list is full.
  star(0);
  EXPECT_TRUE(until([] { return account().CardFormationFavorList.empty(); }));

  const auto tooltip = [&lobby] { return lobby.GetActiveUI<UICardTeamTooltipPopup>("CardTeamTooltipPopup"); };
  CardTeamToolTipPopup::Show(4, row(1)->object(), CardTeamToolTipPopup::eCardToolTipDir::LEFT);
  ASSERT_TRUE(tooltip());
  // Team 4 has a single card, so just the first slot is shown.
  EXPECT_TRUE(tooltip()->kCardTeamSlot00->object()->activeSelf());
  EXPECT_FALSE(tooltip()->kCardTeamSlot01->object()->activeSelf());
  tooltip()->OnClick();
  EXPECT_TRUE(until([&] { return !tooltip(); }));

  row(1)->OnClick_CancelBtn();
  EXPECT_TRUE(until([] { return account().UserData->CardFormationID == 0; }));

  auto* list = lobby.GetActiveUI<UICardFormationPopup>("CardFormationPopup");
  list->OnClick_FilterBtn();
  auto* filter = lobby.GetActiveUI<UIItemFilterPopup>("ItemFilterPopup");
  ASSERT_TRUE(filter);
  filter->kFormationFlagTab->OnClickTab(4);
  filter->kFormationOptTab->OnClickTab(1);
  filter->OnClickClose();
  frames(2);
  // The popup gives its filter to the list when it closes. Button n sets bit n - 1: button 4
  // becomes 8 and button 1 becomes 1.
  EXPECT_EQ(list->Filter(), (GameSupport::BagFilter{.teamStates = 8, .teamEffects = 1}));
}

TEST_F(CardTeams, AreChosenForTheArenaAfterALookAtACard) {
  using enum eBookStateFlag;
  ASSERT_TRUE(goHome());
  know({1, 2, 3}, {MAX_WAKE_AND_LV, MAX_FAVOR_LV});
  // The armory comes first, and the list of teams is reached from it by the change button.
  UICardFormationPopup::Open(eCharSelectFlag::ARENA);
  ASSERT_TRUE(until([] { return armory() != nullptr; }));
  armory()->OnClick_ChangeBtn();
  ASSERT_TRUE(until([] { return row(0) != nullptr; }));
  // Looking at a card opens another popup over the list; the choice made afterwards must still go
  // to the arena and not to the stages.
  row(0)->kCardItemListSlot[0]->OnClick_Slot();
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  auto* card = lobby.GetActiveUI<FComponent>("CardInfoPopup");
  ASSERT_TRUE(card);
  frames(30);
  card->OnClickClose();
  ASSERT_TRUE(until([&] { return !lobby.IsActiveUI("CardInfoPopup"); }));
  row(0)->OnClick_ConfirmBtn();
  EXPECT_TRUE(until([] { return account().UserData->ArenaCardFormationID == 1; }));
  EXPECT_EQ(account().UserData->CardFormationID, 0) << "that of the stages";
  LobbyUIManager::Instance()->GetActiveUI<FComponent>("CardFormationPopup")->OnClickClose();
  frames(2);
  EXPECT_TRUE(armory()->kCardArmoryTeamSlot->object()->active()) << "still that of the arena";
}

}  // namespace
