/*
 * Applies product packs and stage results to the account and compares both the stored records and
 * the list of rewards shown to the player. A pack carries new totals and new objects beside the
 * amounts gained, and the tests keep these apart: the totals go into the store, the gains into the
 * reward list. Consumed materials take the way back out of the store. The stage result tests start
 * from a character with one card, so that values before and after the stage can be told apart.
 */
#include "core/enums/stages.h"
#include "engine/store/settings.h"
#include "support/account.h"

namespace {

// One line of the list that the popups show.
struct Line {
  eREWARDTYPE type;
  int32_t index;
  int32_t value;
  // Stays 0 for rewards that have no object of their own, such as goods and costumes.
  int64_t uid = 0;
  // Compares the UID as well, so a line with the right item but the wrong stack fails.
  bool operator==(const Line&) const = default;
  // GoogleTest finds this through the argument's type and prints readable lines when a comparison
  // fails.
  friend void PrintTo(const Line& line, std::ostream* out) {
    *out << enumName(line.type) << ' ' << line.index << " x" << line.value << " of " << line.uid;
  }
};

PktInfoProductPack::Goods goods(eGOODSTYPE type, int32_t value) {
  PktInfoProductPack::Goods piece;
  piece.type_ = type;
  piece.value_ = value;
  return piece;
}

PktInfoItem::Piece stack(uint64_t uid, uint32_t tableId, uint32_t count) {
  PktInfoItem::Piece piece;
  piece.itemUID_ = uid;
  piece.tableID_ = tableId;
  piece.cnt_ = count;
  return piece;
}

PktInfoAddItem::Piece gain(uint32_t tableId, uint32_t count) {
  PktInfoAddItem::Piece piece;
  piece.tid_ = tableId;
  piece.addCnt_ = count;
  return piece;
}

}  // namespace

class Products : public AccountTest {
 protected:
  // Flattens the shared reward objects into plain values, so that whole lists, including their
  // order, can be compared at once.
  std::vector<Line> shown() {
    std::vector<Line> lines;
    for (const Shared<RewardData>& reward : store().RewardList)
      lines.push_back({static_cast<eREWARDTYPE>(reward->Type), reward->Index, reward->Value, reward->UID});
    return lines;
  }
};

TEST_F(Products, showWhatWasGainedStackedOrNot) {
  PktInfoItem held;
  // The account starts with seven of item 5, so the pack's total of 10 below is these seven plus
  // the three gained.
  held.infos_ = {stack(71, 5, 7)};
  store().SetPktItemList(held);
  PktInfoProductPack pack;
  // Two entries of gold show whether lines are merged; the cash of 0 must not appear at all.
  pack.goodsInfos_ = {goods(eGOODSTYPE::GOLD, 100), goods(eGOODSTYPE::GOLD, 50), goods(eGOODSTYPE::CASH, 0)};
  pack.items_.infos_ = {stack(71, 5, 10), stack(72, 6, 5)};
  // Item 8 has no stack in the pack's items. The plain list shows it without a UID, while
  // ApplyProduct leaves it out.
  pack.addItemInfos_.infos_ = {gain(5, 3), gain(6, 5), gain(8, 1)};
  pack.retGoods_.infos_.resize(1);
  pack.retGoods_.infos_[0].value_ = 1150;

  using enum eREWARDTYPE;
  store().SetRewardListPktProduct(pack, false);
  EXPECT_EQ(shown(), (std::vector<Line>{
                         {GOODS, 0, 100}, {GOODS, 0, 50}, {ITEM, 5, 3, 71}, {ITEM, 6, 5, 72}, {ITEM, 8, 1}}));

  // The gold now comes out as one line, 100 + 50 = 150.
  store().ApplyProduct(pack, false, true);
  EXPECT_EQ(shown(), (std::vector<Line>{{GOODS, 0, 150}, {ITEM, 5, 3, 71}, {ITEM, 6, 5, 72}}));
  EXPECT_EQ(store().GetItemIDCount(5), 10);
  EXPECT_EQ(store().GetItemIDCount(6), 5);
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 1150) << "the server's total, not a sum";
  // Stack 71 was there before and only changed its count, so it does not count as new.
  EXPECT_EQ(store().NewItemList, std::vector<int64_t>{72});
}

TEST_F(Products, bringEverythingInThePack) {
  PktInfoProductPack pack;
  pack.charInfos_.resize(1);
  pack.charInfos_[0].char_.cuid_ = 1;
  pack.charInfos_[0].char_.tableID_ = 3;
  // This weapon comes with the character: it gets no line in the reward list, but it is stored and
  // marked as new.
  pack.charInfos_[0].weapons_.infos_.resize(1);
  pack.charInfos_[0].weapons_.infos_[0].weaponUID_ = 2;
  pack.charInfos_[0].weapons_.infos_[0].tableID_ = 1;
  pack.costumes_.infos_.resize(1);
  pack.costumes_.infos_[0].tableID_ = 4;
  pack.cards_.infos_.resize(1);
  pack.cards_.infos_[0].cardUID_ = 5;
  pack.cards_.infos_[0].tableID_ = 6;
  pack.badges_.infos_.resize(1);
  pack.badges_.infos_[0].badgeUID_ = 7;
  // A badge is listed by the ID of its first option, so its line reads 8 with the UID 7.
  pack.badges_.infos_[0].opt_[0].optID_ = 8;
  pack.marks_.tids_.tids_ = {9};
  pack.lobbyTheme_.tids_.tids_ = {10};
  // Theme 10 belongs to bit 9, as theme IDs count from 1.
  pack.lobbyTheme_.info_.flags_ = {1 << 9, 0};
  // Mails only raise the total count and add no line to the rewards.
  pack.mailes_.infos_.resize(2);
  // The second entry stays unfilled; applying it must leave the value of character 1 as it is.
  pack.charAni_.infos_.resize(2);
  pack.charAni_.infos_[0].uid_ = 1;
  pack.charAni_.infos_[0].val_ = 6;
  store().ApplyProduct(pack, false, false);

  using enum eREWARDTYPE;
  EXPECT_EQ(shown(), (std::vector<Line>{{CHAR, 3, 1, 1},
                                        {COSTUME, 4, 1},
                                        {CARD, 6, 1, 5},
                                        {USERMARK, 9, 1},
                                        {BADGE, 8, 1, 7},
                                        {LOBBYTHEME, 10, 1}}));
  EXPECT_EQ(store().GetCharData(1)->CharAniFlag, 6);
  EXPECT_TRUE(store().GetWeaponData(2)->New);
  EXPECT_TRUE(store().GetCardData(5)->New);
  EXPECT_TRUE(store().GetBadgeData(7)->New);
  EXPECT_TRUE(store().HasCostume(4));
  EXPECT_TRUE(store().IsUserMark(9));
  EXPECT_EQ(store().UserLobbyThemeList, std::vector<int32_t>{10});
  EXPECT_EQ(store().MailTotalCount, 2);
  // The marks for new entries in the books live in the settings, under keys that end in the table
  // ID: 3 for the character, 4 for the costume.
  for (const char* key : {"NCharBook_3", "NCharBook_Favor_3", "NCostumeBook_4"})
    EXPECT_TRUE(settings::has(key)) << key;
}

TEST_F(Products, ofAStageAreWhatWasDrawn) {
  using Drop = PktInfoProductPack::Lottery::TYPE;
  PktInfoProductPack pack;
  // Only the gold reaches the result's goods; the other two entries must leave every other slot at
  // zero.
  pack.goodsInfos_ = {goods(eGOODSTYPE::GOLD, 70), goods(eGOODSTYPE::KRW, 5), goods(eGOODSTYPE::NONE, 5)};
  // Gives each kind of drop its own card ID, 10 plus the number of the kind, so the book entry
  // below can name exactly one of them.
  for (const Drop drop : {Drop::SPT_DROP, Drop::SPT_DROP_WAKE, Drop::BUFF_DROP, Drop::BUFF_DROP_ACTIVE}) {
    pack.lotteryInfos_.emplace_back().dropTP_ = toNumber(drop);
    pack.lotteryInfos_.back().rwdTP_ = eREWARDTYPE::CARD;
    pack.lotteryInfos_.back().idx_ = 10u + toNumber(drop);
  }
  pack.cardBooks_.infos_.resize(1);
  pack.cardBooks_.infos_[0].tableID_ = 10u + toNumber(Drop::BUFF_DROP);
  // A leftover of an earlier stage. It has to be overwritten by 70, not added up to 1070.
  store().GameResultData->Goods[0] = 1000;
  store().ApplyProduct(pack, true, true);

  EXPECT_EQ(store().GameResultData->Goods, (std::array<int64_t, 10>{70}));
  std::string flags;
  // Unary plus turns each flag into an int, so it prints as a digit.
  for (const Shared<RewardData>& reward : store().RewardList)
    flags += fillIn("{0}{1}{2}{3} ", +reward->ChangeGrade, +reward->MonthGrade, +reward->FavorGrade,
                    +reward->bNew);
  // One group per drop, in the order of the pack. The third card is the one with a book entry,
  // hence its last digit; the other digits follow from the kind of drop. There is no group for the
  // gold.
  EXPECT_EQ(flags, "1000 0000 0101 0010 ");
}

TEST_F(Products, usedUpLeaveTheStoreOnly) {
  PktInfoWeapon weapons;
  weapons.infos_.resize(3);
  for (uint64_t i = 0; i < 3; ++i) {
    weapons.infos_[i].weaponUID_ = i + 1;
    weapons.infos_[i].tableID_ = 1;
  }
  store().SetPktWeaponList(weapons);
  // A second owner, like a screen that still shows the weapon: the object must live on after the
  // store lets go of it.
  const Shared<WeaponData> shown = store().GetWeaponData(2);
  PktInfoUIDList used;
  // The account has no weapon 77, and such a UID is passed over.
  used.uids_ = {2, 77};
  store().ApplyPktInfoMaterWeapon(used);
  EXPECT_FALSE(store().GetWeaponData(2));
  EXPECT_TRUE(store().GetWeaponData(3));
  EXPECT_EQ(shown->WeaponUID, 2);

  std::vector<PktInfoFacilityOperationReq::Mater> maters(2);
  // The UID is that of weapon 1, but the kind says gem, so the weapon must stay. UIDs are only
  // compared within their kind.
  maters[0].kind_ = eContentsPosKind::GEM;
  maters[0].uid_ = 1;
  maters[1].kind_ = eContentsPosKind::WEAPON;
  maters[1].uid_ = 3;
  store().ApplyPktInfoFacilityOperationAckMater(maters);
  ASSERT_EQ(store().WeaponList.size(), 1u);

  PktInfoItem items;
  items.infos_ = {stack(1, 5, 7), stack(2, 6, 7)};
  store().SetPktItemList(items);
  PktInfoConsumeItem consumed;
  consumed.infos_.resize(2);
  consumed.infos_[0].uid_ = 1;
  consumed.infos_[0].delFlag_ = 1;
  consumed.infos_[1].uid_ = 2;
  // The count that remains, not the count used: the stack goes from 7 to 4, where subtracting
  // would give 3.
  consumed.infos_[1].remainCnt_ = 4;
  store().ApplyPktInfoMaterItem(consumed);
  ASSERT_EQ(store().ItemList.size(), 1u);
  EXPECT_EQ(store().ItemList[0]->Count, 4);
}

class StageResult : public Products {
 protected:
  void SetUp() override {
    Products::SetUp();
    // The callback holds a bare pointer to this fixture, so TearDown has to clear it before the
    // fixture is gone.
    GameInfo::ClearedFirstTime =
        Callback<void(int32_t)>::unowned([this](int32_t stage) { firstClears.push_back(stage); });
    PktInfoChar character;
    character.cuid_ = character.tableID_ = 1;
    character.lv_ = 10;
    store().SetPktCharList({character});
    store().CharList[0]->SecretQuestCount = 2;
    PktInfoCard cards;
    cards.infos_.resize(1);
    cards.infos_[0].cardUID_ = 5;
    cards.infos_[0].tableID_ = 6;
    cards.infos_[0].posKind_ = eContentsPosKind::CHAR;
    cards.infos_[0].posValue_ = 1;
    // The middle of three slots, so the card's values must appear at index 1 of the result's
    // arrays.
    cards.infos_[0].posSlotNum_ = 1;
    store().SetPktCardList(cards);
    PktInfoCardBook book;
    book.infos_.resize(1);
    book.infos_[0].tableID_ = 6;
    book.infos_[0].favorLv_ = 1;
    store().SetPktCardBookList(book);

    result.charUID_ = 1;
    result.clearStageTID_ = 8;
    result.isChangeChar_ = result.isChangeUser_ = true;
    result.userExpLv_.lv_ = 4;
    result.charExpLv_.lv_ = 11;
    // A negative count means no change: the character keeps the 2 set above.
    result.charSecretCnt_ = -1;
    result.cardBook_ = book;
    result.cardBook_.infos_[0].favorLv_ = 2;
    // Decides which timer gets the next time: BP's is set and AP's stays none.
    result.ticketType = eGOODSTYPE::BP;
    result.ticketNextTime_.time_ = 20300601'120000'000;
    // Sent with any stage, but taken over only if the cleared stage is a special one.
    result.info_.special_.tableID_ = 9;
  }
  void TearDown() override {
    GameInfo::ClearedFirstTime = nullptr;
    Products::TearDown();
  }

  PktInfoStageGameResultAck result;
  std::vector<int32_t> firstClears;
};

TEST_F(StageResult, isToldBeforeAndAfter) {
  store().ApplyStageGameResult(result);
  const ::GameResultData& shown = *store().GameResultData;
  EXPECT_EQ(shown.UserBeforeLevel, 0);
  EXPECT_EQ(shown.UserAfterLevel, 4);
  EXPECT_EQ(shown.CharBeforeLevel, 10);
  EXPECT_EQ(shown.CharAfterLevel, 11);
  EXPECT_EQ(shown.CardUID, (std::array<int64_t, 3>{0, 5, 0}));
  EXPECT_EQ(shown.CardFavorBeforeLevel, (std::array<int32_t, 3>{0, 1, 0}));
  EXPECT_EQ(shown.CardFavorAfterLevel, (std::array<int32_t, 3>{0, 2, 0}));
  EXPECT_EQ(store().CharList[0]->SecretQuestCount, 2);
  EXPECT_FALSE(store().UserData->BPRemainTime.isNone());
  EXPECT_TRUE(store().UserData->APRemainTime.isNone());
  EXPECT_EQ(store().UserData->NextPlaySpecialModeTableID, 0) << "no special stage";

  row(table->Stages, 8).StageType = toNumber(eSTAGETYPE::STAGE_SPECIAL);
  // The stage is already in the clear list, so this run adds no second entry and reports no first
  // clear again.
  store().ApplyStageGameResult(result);
  EXPECT_EQ(store().UserData->NextPlaySpecialModeTableID, 9);
  EXPECT_EQ(store().StageClearList.size(), 1u);
  EXPECT_EQ(firstClears, std::vector<int32_t>{8});
}

TEST_F(StageResult, countsWithoutItsCharacter) {
  // No character of the account has this UID. The user's level and the cleared stage still count,
  // and only the character's part is skipped.
  result.charUID_ = 404;
  store().ApplyStageGameResult(result);
  EXPECT_EQ(store().UserData->Level, 4);
  EXPECT_EQ(store().CharList[0]->Level, 10);
  EXPECT_EQ(store().StageClearList.size(), 1u);
  EXPECT_EQ(store().GameResultData->CharAfterLevel, 0);
}
