/*
 * Checks the lists of friends, requests and suggestions. Players known from any of the first three
 * lists are kept out of the suggestions, so the community data must be set before the suggestions
 * arrive.
 */
#include <gtest/gtest.h>

#include "state/records/teams.h"
#include "support/game_fixture.h"

namespace {

class Community : public GameTest {};

PktInfoFriend users(std::initializer_list<uint64_t> uuids) {
  PktInfoFriend record;
  for (const uint64_t uuid : uuids) record.infos_.emplace_back().info_.uuid_ = uuid;
  return record;
}

std::string names(const SharedList<FriendUserData>& list) {
  std::string all;
  for (const auto& user : list) all += toText(user->UUID) + " ";
  return all;
}

TEST_F(Community, KnownPlayersAreNotSuggested) {
  CommunityData data;
  PktInfoCommunity community;
  community.friends_ = users({1});
  // Bit 0 is the point flag, bit 1 the own room and bit 2 the friend's room; leaving out bit 1
  // shows that they aren't mixed up.
  community.friends_.infos_[0].flag_ = 0b101;
  community.friToAsk_ = users({2});
  community.friAskFromUser_ = users({3});
  data.SetCommunityData(community);
  EXPECT_TRUE(data.FriendList[0]->FriendPointTakeFlag);
  EXPECT_FALSE(data.FriendList[0]->FriendRoomFlagWithMyRoom);
  EXPECT_TRUE(data.FriendList[0]->FriendRoomFlagWithFriendRoom);

  PktInfoCommuSuggestAck suggested;
  for (const uint64_t uuid : {1, 2, 3, 4, 5}) suggested.suggest_.infos_.emplace_back().uuid_ = uuid;
  data.SetFriendSuggestList(suggested);
  EXPECT_EQ(names(data.FriendSuggestList), "4 5 ");
  // Player 4 moves over from the suggestions, and 2 isn't listed twice.
  data.UpdateFriendToAskList(users({2, 4}));
  EXPECT_EQ(names(data.FriendToAskList), "2 4 ");
  EXPECT_EQ(names(data.FriendSuggestList), "5 ");
  PktInfoUIDList withdrawn;
  // Player 9 was never asked and is ignored.
  withdrawn.uids_ = {2, 9};
  data.RemoveFriendToAskList(withdrawn);
  EXPECT_EQ(names(data.FriendToAskList), "4 ");
}

}  // namespace
