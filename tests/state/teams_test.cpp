/*
 * Packets are filled by hand, handed to SetPktData of the team and ranking records, and the
 * records are then read back. Two tests convert teams from two kinds of packet, whose HP and empty
 * places come out differently. A third repeats a packet to show when a ranking takes it. The last
 * needs no packet and works on the tower's map from slot to character.
 */
#include "state/records/teams.h"

#include "support/account.h"

class Teams : public AccountTest {};

TEST_F(Teams, detailedTeamsWearTheirOwnThings) {
  PktInfoArenaDetail packet;
  packet.userInfo_.uuid_ = 20000;
  packet.userInfo_.teamHP_ = 99.9f;
  PktInfoConPosCharDetail& member = packet.charInfos_[0];
  member.charID_ = 5;
  // Zero skill IDs are skipped, so this row adds one passive, 7. Skill 8 from cskls_ follows it at
  // index 1 with its level 3.
  member.sklIDs_ = {0, 7, 0, 0};
  member.cskls_.resize(1);
  member.cskls_[0].id_ = 8;
  member.cskls_[0].lv_ = 3;
  member.wpns_[0].info_.ID_ = 6;
  member.wpns_[0].gems_[2].info_.ID_ = 9;
  member.cards_[1].info_.ID_ = 4;

  TeamData team;
  team.SetPktData(packet);
  EXPECT_EQ(team.TeamHP, 99);
  ASSERT_EQ(team.charlist.size(), 3u);
  const TeamCharData& first = *team.charlist[0];
  // The expected 20005 is the user's 20000 plus charID_ 5.
  EXPECT_EQ(first.CharData->CUID, 20005);
  ASSERT_EQ(first.CharData->PassvieList.size(), 2u);
  EXPECT_EQ(first.CharData->PassvieList[1]->SkillLevel, 3);
  EXPECT_EQ(first.MainWeaponData->TableID, 6);
  EXPECT_EQ(first.GetMainGemData(2)->TableID, 9);
  EXPECT_FALSE(first.SubWeaponData);
  EXPECT_FALSE(first.GetCardData(0));
  EXPECT_EQ(first.GetCardData(1)->CardUID, 1);
  EXPECT_FALSE(first.GetCardData(3));
  EXPECT_FALSE(first.GetCardData(-1));
  EXPECT_EQ(team.charlist[1]->CharData->CUID, 0) << "an empty place has no character to tell apart";
}

TEST_F(Teams, opponentsKeepExactHpAndPlaceTheirBadges) {
  PktinfoArenaEnemy packet;
  packet.userInfo_.teamHP_ = 99.5f;
  packet.charInfos_[0].charID_ = 5;
  packet.charInfos_[0].weapon_.ID_ = 6;
  packet.badgeInfos_[1].opt_[0].optID_ = 2;

  TeamData team;
  team.SetPktData(packet);
  // The detailed packet above cut 99.9 to 99, while this one keeps its fraction.
  EXPECT_EQ(team.TeamHP, 99.5f);
  EXPECT_TRUE(team.charlist[0]->MainWeaponData);
  EXPECT_TRUE(team.charlist[0]->MainGemList.empty());
  EXPECT_EQ(team.badgelist[0]->PosKind, 0);
  EXPECT_EQ(team.badgelist[1]->PosKind, 10);
  EXPECT_EQ(team.badgelist[2]->PosSlotNum, 2);
}

TEST_F(Teams, rankingsChangeWithTheirStamp) {
  PktInfoArenaRankList packet;
  packet.infos_.resize(2);
  // Entry 0 keeps score 0 and is dropped, which leaves one of two.
  packet.infos_[1].userInfo_.score_ = 10;
  packet.updateTM_ = 1;
  ArenaRankingListData ranking;
  ranking.SetPktData(packet);
  ASSERT_EQ(ranking.RankingSimpleList.size(), 1u) << "who has no score isn't listed";
  EXPECT_FALSE(ranking.RankingSimpleList[0]->charlist[0]->CharData);

  packet.infos_.clear();
  // The stamp is still 1, so the emptied packet changes nothing until it becomes 2.
  ranking.SetPktData(packet);
  EXPECT_EQ(ranking.RankingSimpleList.size(), 1u);
  packet.updateTM_ = 2;
  ranking.SetPktData(packet);
  EXPECT_TRUE(ranking.RankingSimpleList.empty());
}

TEST_F(Teams, borrowedCharactersStandInOneSlot) {
  using Slots = std::map<int32_t, int64_t>;
  ArenaTowerFriendContainer tower;
  tower.Assign(0, 30);
  // Character 30 moves, and its old key 0 disappears.
  tower.Assign(1, 30);
  EXPECT_EQ(tower.Container, (Slots{{1, 30}}));
  // Assigning the same character to the same slot again takes it out.
  tower.Assign(1, 30);
  EXPECT_EQ(tower.Container, Slots{});

  tower.Container = {{0, 40}, {2, 30}};
  // 30 comes from slot 2, so the displaced 40 goes there.
  tower.SwapReplace(0, 30);
  EXPECT_EQ(tower.Container, (Slots{{0, 30}, {2, 40}}));
  tower.SwapReplace(1, 30);
  EXPECT_EQ(tower.Container, (Slots{{1, 30}, {2, 40}}));
}
