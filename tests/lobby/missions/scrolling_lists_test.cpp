// Long lists of friends, icons and steps of a pass, with the program's own content.

#include "lobby/missions/friends/UIFriendPopup.h"
#include "lobby/missions/passes/UIPassMissionPopup.h"
#include "lobby/missions/profile/UIUserIconSeletePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

// Fills the lists of friends, icons and pass steps with far more rows than fit in their windows
// and jumps to the last one. The tables are replaced and the friends added before any popup opens,
// so each list starts with its full count. It then has to make do with a few slots that are given
// new rows while scrolling.
class ScrollingLists : public WholeProgramTest {
 protected:
  template <class Screen>
  Screen& open(const char* name) {
    LobbyUIManager::Instance()->ShowUI(name);
    frames(40);
    return *LobbyUIManager::Instance()->GetActiveUI<Screen>(name);
  }
  // The account's records name the rows of the table that they came from, so it has to stay.
  std::shared_ptr<::GameTable> otherTable() {
    before_ = GameInfo::Instance()->GameTable;
    const auto table = CopyOf(Rows());
    GameInfo::Instance()->GameTable = table;
    return table;
  }
  void expectToScroll(FList& list, int32_t count) {
    ASSERT_EQ(list.TotalItemCount(), count);
    EXPECT_LT(list.ListItem().size(), 50u) << "only what can be seen";
    // Aims at the last row. A few frames later some slot has to carry its index and be active,
    // whichever slot that is.
    list.SetFocus(count - 1, true, 0.5f);
    frames(5);
    EXPECT_TRUE(std::ranges::any_of(list.ListItem(), [count](const CListViewItem& row) {
      return row.mIndex == count - 1 && row.mGameObject->active();
    }));
  }

 private:
  // Owns the first table for as long as the test runs.
  std::shared_ptr<const ::GameTable> before_;
};

TEST_F(ScrollingLists, HoldTheRowsOfTheirWindow) {
  ASSERT_TRUE(beginAtHome());
  const auto table = otherTable();
  auto icons = table->UserMarks.rows();
  // The added icons are copies of the last one, so the loop gives each its own ID, 1 to 200, and
  // makes it visible.
  icons.resize(200, icons.back());
  for (size_t i = 0; i < icons.size(); ++i) {
    icons[i].ID = static_cast<int32_t>(i) + 1;
    icons[i].PreVisible = 1;
  }
  table->UserMarks.fill(std::move(icons));
  auto rewards = table->Randoms.rows();
  const int32_t group = Rows().FindPassSet(toNumber(ePassSystemType::Gold))->N_RewardID;
  // Copied by value as a pattern, before the group's own rows are erased. The new ones need 4, 8
  // and so on up to 240.
  const auto step = *Rows().FindRandom(group);
  std::erase_if(rewards, [group](const auto& row) { return row.GroupID == group; });
  for (int32_t i = 1; i <= 60; ++i) rewards.emplace_back(step).Value = i * 4;
  table->Randoms.fill(std::move(rewards));
  for (int64_t uuid = 1; uuid <= 50; ++uuid)
    GameInfo::Instance()->CommunityData->FriendList.emplace_back(std::make_shared<FriendUserData>())->UUID =
        uuid;

  expectToScroll(*open<UIFriendPopup>("FriendPopup").FriendListInstance, 50);
  expectToScroll(*open<UIUserIconSeletePopup>("UserIconSeletePopup").UserIconListInstance, 200);
  auto& passes = open<UIPassMissionPopup>("PassMissionPopup");
  // The list may have more steps than the 60 made here, so the exact number is taken from the list
  // itself.
  ASSERT_GE(passes.kPassRewardList->TotalItemCount(), 60);
  expectToScroll(*passes.kPassRewardList, passes.kPassRewardList->TotalItemCount());
}

}  // namespace
