/*
 * Builds the players of a time attack ranking from two packets: a short one for the list, and a
 * detailed one with weapon, gems and cards that arrives on request. The tests check that the
 * second fills in the first, and that a whole ranking survives being saved and loaded with each
 * player's equipment kept apart.
 */
#include "engine/store/settings.h"
#include "support/account.h"

class Rankings : public AccountTest {
 protected:
  static Shared<TimeAttackRankUserData> user(const PktInfoTimeAtkRankStage::Piece& piece, int32_t rank) {
    auto user = std::make_shared<TimeAttackRankUserData>();
    user->SetPktData(piece, rank);
    return user;
  }
  // Wears a weapon with one gem, and cards in the first and last slot.
  static PktInfoTimeAtkRankerDetailAck detail(uint32_t firstCard) {
    PktInfoTimeAtkRankerDetailAck detail;
    detail.simpleInfo_.charID_ = 3;
    PktInfoConPosCharDetail& wears = detail.charInfo_;
    // Zeros are empty places, so only two skills end up in the list.
    wears.sklIDs_ = {41, 0, 42, 0};
    wears.wpns_[0].info_ = weapon();
    wears.wpns_[0].gems_[2].info_.ID_ = 6;
    wears.wpns_[0].gems_[2].opt_[1].value_ = 12;
    wears.cards_[0].info_.ID_ = firstCard;
    wears.cards_[2].info_.ID_ = firstCard + 1;
    // Only the last card is sent with a type; the first one has to take its type from the card
    // table.
    wears.cards_[2].type_ = 2;
    return detail;
  }
  static PktInfoConPosCharDetail::ComInfo weapon() {
    PktInfoConPosCharDetail::ComInfo info;
    info.ID_ = 5;
    info.lv_ = 30;
    info.wake_ = 2;
    return info;
  }
  static std::string cardsOf(const TimeAttackRankUserData& user) {
    std::string text;
    for (const Shared<CardData>& card : user.CardList) text += card ? fillIn("{0} ", card->TableID) : "- ";
    return text;
  }
};

TEST_F(Rankings, showWhatAPlayerWearsOnceItIsAskedFor) {
  row(table->Cards, 20).Type = 3;
  PktInfoTimeAtkRankStage::Piece piece;
  piece.uuid_ = 77;
  piece.charID_ = 3;
  const auto player = user(piece, 4);
  EXPECT_FALSE(player->bDetail);
  EXPECT_EQ(player->CharData->TableData, table->FindCharacter(3));

  // Applied twice, since the lists must be replaced and not grow: two skills and four gem places
  // remain.
  for (int i = 0; i < 2; ++i) player->SetPktData(detail(20));
  EXPECT_TRUE(player->bDetail);
  EXPECT_EQ(player->CharData->PassvieList.size(), 2u);
  EXPECT_EQ(player->WeaponData->Level, 30);
  ASSERT_EQ(player->MainGemList.size(), 4u);
  EXPECT_EQ(player->MainGemList[2]->RandOptValue[1], 12);
  EXPECT_EQ(player->SubWeaponData, nullptr);
  EXPECT_EQ(cardsOf(*player), "20 - 21 ");
  EXPECT_EQ(player->CardList[0]->Type, 3) << "as its row says";
  EXPECT_EQ(player->CardList[2]->Type, 2);
  // Other players' cards are entered by table ID here, with 0 for the empty slot.
  EXPECT_EQ(player->CharData->EquipCard, (std::array<int64_t, 3>{20, 0, 21}));
}

TEST_F(Rankings, saveEachPlayersOwnCards) {
  TimeAttackRankData ranking(7);
  // Every player gets another pair of cards, such as 30 and 31, so equipment saved under a shared
  // key would show up at once.
  for (const uint32_t card : {20, 30, 40}) {
    PktInfoTimeAtkRankStage::Piece piece;
    piece.nickName_ = fillIn("Player {0}", card);
    ranking.RankUserList.push_back(user(piece, 1));
    ranking.RankUserList.back()->SetPktData(detail(card));
  }
  ranking.SaveData(0);
  EXPECT_EQ(settings::getText("TimeAttackRankUserData_UserNickName_700_1"), "Player 30");

  TimeAttackRankData copy;
  copy.LoadData(0);
  EXPECT_EQ(copy.TableData, table->FindStage(7));
  ASSERT_EQ(copy.RankUserList.size(), 3u);
  EXPECT_EQ(cardsOf(*copy.RankUserList[0]), "20 - 21 ");
  EXPECT_EQ(cardsOf(*copy.RankUserList[1]), "30 - 31 ");
  EXPECT_EQ(copy.RankUserList[2]->WeaponData->TableID, 5);

  // Stored counts are not to be believed: these huge ones must neither allocate that much nor
  // lengthen the lists.
  settings::setInt("TimeAttackRankUserData_CardData_Count_700_0", 2'000'000'000);
  settings::setInt("TimeAttackRankUserData_CharData_Is_700_1", 0);
  settings::setInt("TimeAttackRankData_RankUserList_Count0", 2'000'000'000);
  // Loads into a ranking that is already filled; the players are replaced, so there are still
  // three.
  copy.LoadData(0);
  EXPECT_EQ(cardsOf(*copy.RankUserList[0]), "20 - 21 ");
  EXPECT_EQ(copy.RankUserList[1]->CharData, nullptr);
  EXPECT_EQ(copy.RankUserList.size(), 3u);
}
