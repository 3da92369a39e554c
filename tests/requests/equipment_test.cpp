/*
 * Checks the messages and answers for items, weapons, gems, cards and badges. The first three
 * tests only send and compare texts; those after them put things into the store, pass a packet to
 * answer and look at what is left. Amounts in the answers are mostly new totals, so the handlers
 * overwrite where one might expect them to add or subtract. Entries that name something the player
 * doesn't own are passed over, and whether a missing target still ends the request depends on the
 * handler. SetUp ends the tutorial and sets the player's uuid, both of which show in the messages.
 */
#include "support/requests_fixture.h"

#include "requests/NetSession.h"
#include "requests/answers.h"
#include "requests/badges.h"
#include "requests/cards.h"
#include "requests/gems.h"
#include "requests/items.h"
#include "requests/weapons.h"

namespace {

using Uids = std::vector<int64_t>;

class EquipmentRequests : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    store().UserData->TutorialNum = 11;  // it is over
    // A badge placed in the arena sends this as its posValue, where a card names its character or
    // facility.
    store().UserData->UUID = 1001;
  }
  int64_t goods(eGOODSTYPE type) { return store().UserData->GetGoods(type); }
  Shared<BadgeData> addBadge(int64_t uid) {
    const auto badge = store().BadgeList.emplace_back(std::make_shared<BadgeData>());
    badge->BadgeUID = uid;
    return badge;
  }

  // An item that is used up, and another one of which two are left.
  PktInfoConsumeItem usedItems() {
    // The uids rest on hold giving 5000 to the first item and 5001 to the second, so the item list
    // should be empty at the call. Applying the result leaves "2x4 ": item 3 is deleted, and for
    // item 4 remainCnt_ says what is left, not what was used.
    hold(3, 5);
    hold(4, 5);
    PktInfoConsumeItem used;
    used.infos_.resize(2);
    used.infos_[0].uid_ = 5000;
    used.infos_[0].delFlag_ = 1;
    used.infos_[1].uid_ = 5001;
    used.infos_[1].remainCnt_ = 2;
    return used;
  }
  std::string items() {
    std::string text;
    for (const auto& item : store().ItemList) text += fillIn("{0}x{1} ", item->Count, item->TableID);
    return text;
  }
};

TEST_F(EquipmentRequests, TellWhatIsSoldLockedAndUsed) {
  // Fields of 0 or false don't show up in the texts. The value 5000000000 is more than 32 bits can
  // hold and has to arrive whole.
  expectSent({
      {"ReqSellItem infos=[{itemUID=5 sellCnt=3}]",
       [&](const auto& done) { return Send_ReqSellItemList(5, 3, done); }},
      {"ReqUseItem item={uid=5 cnt=3} value1=7",
       [&](const auto& done) { return Send_ReqUseItem(5, 3, 7, done); }},
      {"ReqUseItem item={uid=5 cnt=1} value1=5000000000",
       [&](const auto& done) { return Send_ReqUseItem(5, 1, int64_t{5'000'000'000}, done); }},
      {"ReqAddItemSlot 2", [&](const auto& done) { return Send_ReqAddItemSlot(2, done); }},
      {"ReqDecomposition kind=8 decompositionList={uids=[11 12]}",
       [&](const auto& done) {
         return Send_ReqDecomposition(eContentsPosKind::WEAPON, {11, 12}, done);
       }},
      {"ReqItemExchangeCash infos=[{tid=3 cnt=10}]",
       [&](const auto& done) { return Send_ReqItemExchangeCash(3, 10, done); }},
      {"ReqUnexpectedPackageDailyReward unexpectedPackageTID=3 dayNumber=2",
       [&](const auto& done) { return Send_ReqUnexpectedPackageDailyReward(3, 2, done); }},

      {"ReqSellWeapon infos=[{weaponUID=11} {weaponUID=12}]",
       [&](const auto& done) {
         return Send_ReqSellWeaponList({11, 12}, done);
       }},
      {"ReqSellGem infos=[{gemUID=11}]", [&](const auto& done) { return Send_ReqSellGemList({11}, done); }},
      {"ReqSellCard infos=[{cardUID=11}]",
       [&](const auto& done) { return Send_ReqSellCardList({11}, done); }},
      {"ReqSellBadge infos=[{badgeUID=11}]", [&](const auto& done) { return Send_ReqSellBadge({11}, done); }},
      {"ReqSetLockWeapon infos=[{weaponUID=11} {weaponUID=12 lock=1}]",
       [&](const auto& done) {
         // The two lists go by position: 11 is unlocked and 12 is locked.
         return Send_ReqSetLockWeaponList({11, 12}, {false, true}, done);
       }},
      {"ReqSetLockGem infos=[{gemUID=11 lock=1}]",
       [&](const auto& done) { return Send_ReqSetLockGemList({11}, {true}, done); }},
      {"ReqSetLockCard infos=[{cardUID=11 lock=1}]",
       [&](const auto& done) { return Send_ReqSetLockCardList({11}, {true}, done); }},
      {"ReqSetLockBadge infos=[{badgeUID=11 lock=1}]",
       [&](const auto& done) { return Send_ReqSetLockBadge({11}, {true}, done); }},
  });
}

TEST_F(EquipmentRequests, TellWhatGrowsByWhat) {
  hold(3, 9);
  // Four of the nine pieces held are offered. The message names the item by its uid 5000 and takes
  // the amount from here, not from the store.
  const SharedList<MatItemData> items{std::make_shared<MatItemData>(store().ItemList[0], 4)};
  expectSent({
      {"ReqLvUpWeapon maters={uids=[12 13]} targetUID=11",
       [&](const auto& done) {
         // The flag tells which of the two lists is meant, weapons here and items in the next
         // case. For a weapon's skill a number does it: 1 sends uid 12 as a weapon, 0 sends it as
         // one piece of an item.
         return Send_ReqLvUpWeapon(11, false, {12, 13}, {}, done);
       }},
      {"ReqLvUpWeapon materItems={infos=[{uid=5000 cnt=4}]} targetUID=11",
       [&](const auto& done) { return Send_ReqLvUpWeapon(11, true, {}, items, done); }},
      {"ReqWakeWeapon targetUID=11", [&](const auto& done) { return Send_ReqWakeWeapon(11, done); }},
      {"ReqEnchantWeapon targetUID=11", [&](const auto& done) { return Send_ReqEnchantWeapon(11, done); }},
      {"ReqSkillLvUpWeapon maters={uids=[12]} targetUID=11",
       [&](const auto& done) { return Send_ReqSkillLvUpWeapon(11, 1, 12, done); }},
      {"ReqSkillLvUpWeapon materItems={infos=[{uid=12 cnt=1}]} targetUID=11",
       [&](const auto& done) { return Send_ReqSkillLvUpWeapon(11, 0, 12, done); }},
      {"ReqLvUpGem maters={uids=[12]} targetUID=11",
       [&](const auto& done) { return Send_ReqLvUpGem(11, {12}, done); }},
      {"ReqWakeGem targetUID=11", [&](const auto& done) { return Send_ReqWakeGem(11, done); }},
      {"ReqResetOptGem gemUID=11 slotIdx=3",
       [&](const auto& done) { return Send_ReqResetOptGem(11, 3, done); }},
      {"ReqResetOptSelectGem gemUID=11 newFlag=1",
       [&](const auto& done) { return Send_ReqResetOptSelectGem(11, true, done); }},
      {"ReqWakeCard targetUID=11", [&](const auto& done) { return Send_ReqWakeCard(11, done); }},
      {"ReqEnchantCard targetUID=11", [&](const auto& done) { return Send_ReqEnchantCard(11, done); }},
      {"ReqSkillLvUpCard materItems={infos=[{uid=12 cnt=1}]} targetUID=11",
       [&](const auto& done) { return Send_ReqSkillLvUpCard(11, 0, 12, done); }},
      {"ReqChangeTypeCard cardUID=11 type=2 goodsTP=9",
       [&](const auto& done) { return Send_ReqChangeCardType(11, 2, 9, done); }},
      {"ReqFavorLvRewardCard idxs={idxs={vals=[11 12]}} tid=3",
       [&](const auto& done) {
         return Send_ReqFavorLvRewardCard(3, 2, {11, 12}, done);
       }},
      {"ReqBookNewConfirm bookTID=3 bookGroup=2",
       [&](const auto& done) { return Send_ReqBookNewConfirm(2, 3, done); }},
      {"ReqUpgradeBadge badgeUID=11", [&](const auto& done) { return Send_ReqUpgradeBadge(11, done); }},
      {"ReqResetUpgradeBadge badgeUID=11",
       [&](const auto& done) { return Send_ReqResetUpgradeBadge(11, done); }},
  });
}

TEST_F(EquipmentRequests, TellWhereThingsGo) {
  addWeapon(11, 1)->SlotGemUID = {5, 0, 0, 7};
  GameInfo& s = store();
  // A card's place is a kind and a value: kind 1 with character 21, kind 2 with facility 4. The
  // facility's functions send the same messages as the others, but Send_ReqFacilityCardEquip takes
  // the facility before the card.
  expectSent({
      {"ReqApplyGemInWeapon gemUIDs=[5 2 0 4] weaponUID=11",
       [&](const auto& done) {
         // Slots 1 and 3 are overwritten and the others go out as they are in the store: 5 0 0 7
         // becomes 5 2 0 4.
         return Send_ReqApplyGemInWeapon(11, {2, 4}, {1, 3}, done);
       }},
      {"ReqApplyPosCard cardUID=11 posValue=21 posKind=1 slotNum=2",
       [&](const auto& done) { return Send_ReqApplyPosCard(11, 21, 2, done); }},
      {"ReqApplyPosCard cardUID=11 posValue=4 posKind=2",
       [&](const auto& done) { return Send_ReqFacilityCardEquip(4, 11, done); }},
      {"ReqApplyOutPosCard 11", [&](const auto& done) { return Send_ReqApplyOutPosCard(11, done); }},
      {"ReqApplyOutPosCard 11", [&](const auto& done) { return Send_ReqFacilityCardRemove(11, done); }},
      {"ReqApplyPosBadge badgeUID=11 posValue=1001 posKind=10 slotNum=2",
       [&](const auto& done) { return Send_ReqApplyPosBadge(11, 2, eContentsPosKind::ARENA, done); }},
      {"ReqApplyOutPosBadge badgeUID=11",
       [&](const auto& done) { return Send_ReqApplyOutPosBadge(11, done); }},
      {"ReqAddSlotInWpnDepot 2", [&](const auto& done) { return Send_ReqAddSlotInWpnDepot(2, done); }},
  });
  // 261 in decimal. The messages for cards now carry it as tutoVal, which was missing above while
  // the tutorial counted as over.
  s.UserData->TutorialNum = 0x0105;
  expectSent({
      {"ReqApplyPosCard cardUID=11 posValue=21 tutoVal=261 posKind=1",
       [&](const auto& done) { return Send_ReqApplyPosCard(11, 21, 0, done); }},
      {"ReqLvUpCard maters={uids=[12]} targetUID=11 tutoVal=261",
       [&](const auto& done) { return Send_ReqLvUpCard(11, false, {12}, {}, done); }},
  });

  struct Case {
    int64_t origin, chosen;
    const char* depot;
  };
  // The depot starts as 1 2. A chosen weapon that is in it is taken out and nothing else changes,
  // as in the second case, where 1 stays. One that isn't in it goes to the end, and origin, unless
  // it is 0, leaves: 1 and 3 give 2 3.
  for (const Case& c : {Case{1, 3, "[{wnpUID=2} {wnpUID=3}]"},
                        {1, 2, "[{wnpUID=1}]"},
                        {0, 1, "[{wnpUID=2}]"},
                        {1, 1, "[{wnpUID=2}]"},
                        {0, 3, "[{wnpUID=1} {wnpUID=2} {wnpUID=3}]"}}) {
    s.WeaponArmoryData->ArmoryWeaponUIDList = {1, 2};
    sent.clear();
    Send_ReqApplySlotInWpnDepot(c.origin, c.chosen, nullptr);
    EXPECT_EQ(sent, fillIn("ReqApplySlotInWpnDepot slots={0}", c.depot));
    NetSession::Instance()->ClearProtocolData();
  }
}

// --- Answers

TEST_F(EquipmentRequests, SalesTakeWhatIsOwned) {
  hold(3, 5);
  hold(4, 5);
  PktInfoItemSell items;
  items.userGold_ = 100;
  items.infos_.resize(3);
  items.infos_[0].itemUID_ = 5000;
  // What is left after the sale: 5 pieces become 2, not 3.
  items.infos_[0].cnt_ = 2;
  items.infos_[1].itemUID_ = 5001;
  items.infos_[1].delFlag_ = 1;
  answer(RecvAckSellItem, items);  // the third isn't there
  EXPECT_EQ(this->items(), "2x3 ");
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 100);

  const auto weapon = addWeapon(11, 1);
  addWeapon(12, 1);
  addGem(5, 1);
  weapon->SlotGemUID[0] = 5;
  PktInfoWeaponSell weapons;
  // The second entry stays at its defaults and names no weapon that is owned, so it must not take
  // weapon 11 along.
  weapons.infos_.resize(2);
  weapons.infos_[0].weaponUID_ = 12;
  weapons.userSP_ = 7;
  answer(RecvAckSellWeapon, weapons);
  EXPECT_EQ(store().WeaponList, SharedList<WeaponData>{weapon});
  EXPECT_EQ(goods(eGOODSTYPE::SUPPORTERPOINT), 7);
  PktInfoGemSell gems;
  gems.infos_.resize(1);
  gems.infos_[0].gemUID_ = 5;
  answer(RecvAckSellGem, gems);
  EXPECT_TRUE(store().GemList.empty());
  EXPECT_EQ(weapon->SlotGemUID[0], 5) << "the server tells of it on its own";

  addCard(31, 1);
  PktInfoCardSell cards;
  cards.infos_.resize(1);
  cards.infos_[0].cardUID_ = 31;
  answer(RecvAckSellCard, cards);
  EXPECT_TRUE(store().CardList.empty());
  addBadge(41);
  PktInfoBadgeSell badges;
  badges.infos_.resize(1);
  badges.infos_[0].badgeUID_ = 41;
  badges.userBTCoin_ = 9;
  // Badges bring battle coins. The gold is set beforehand to show that this sale doesn't touch it.
  setGold(3);
  answer(RecvAckSellBadge, badges);
  EXPECT_TRUE(store().BadgeList.empty());
  EXPECT_EQ(goods(eGOODSTYPE::BATTLECOIN), 9);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 3);
}

TEST_F(EquipmentRequests, GrowthUsesMaterialsUp) {
  const auto weapon = addWeapon(11, 1);
  addWeapon(12, 1);
  // The entry for weapon 1 starts with no flags. Of the two states in the answer the first fits no
  // entry and is passed over, and the second sets the flags to 2.
  store().WeaponBookList.push_back(std::make_shared<WeaponBookData>(1, 0));
  PktInfoWeaponGrow grown;
  grown.comGrow_.targetUID_ = 11;
  // Both kinds of material are used up by one answer. Weapon 12 goes, 99 isn't there and is
  // skipped, and weapon 11 stays as the same object, since the lists compare pointers.
  grown.comGrow_.maters_.uids_ = {12, 99};
  grown.comGrow_.materItems_ = usedItems();
  grown.comGrow_.expLv_.lv_ = 30;
  grown.comGrow_.expLv_.exp_ = 700;
  grown.comGrow_.userGold_ = 50;
  grown.retWake_ = 1;
  grown.retSkillLv_ = 2;
  grown.retEnc_ = 3;
  grown.bookStates_.infos_.resize(2);
  grown.bookStates_.infos_[1].tableID_ = 1;
  grown.bookStates_.infos_[1].stateFlag_ = 2;
  answer(RecvAckLvUpWeapon, grown);
  EXPECT_EQ(store().WeaponList, SharedList<WeaponData>{weapon});
  EXPECT_EQ(fillIn("{0} {1} {2} {3} {4}", weapon->Level, weapon->Exp, weapon->Wake, weapon->SkillLv,
                   weapon->EnchantLv),
            "30 700 1 2 3");
  EXPECT_EQ(store().WeaponBookList[0]->StateFlag, 2);
  EXPECT_EQ(items(), "2x4 ");
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 50);
  // Without its target the answer changes nothing, so the gold stays at 50, but the request ends
  // all the same.
  grown.comGrow_.targetUID_ = 12;  // gone meanwhile
  grown.comGrow_.userGold_ = 1;
  answer(RecvAckWakeWeapon, grown);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 50);

  const auto card = addCard(31, 1);
  addCard(32, 1);
  const auto entry = store().CardBookList.emplace_back(std::make_shared<CardBookData>(1, 0));
  // The answer sets the flags of this entry to 2 and has to leave its level alone.
  entry->FavorLevel = 4;
  PktInfoCardGrow cardGrown;
  cardGrown.comGrow_.targetUID_ = 31;
  cardGrown.comGrow_.maters_.uids_ = {32};
  cardGrown.bookStates_.infos_.resize(1);
  cardGrown.bookStates_.infos_[0].tableID_ = 1;
  cardGrown.bookStates_.infos_[0].stateFlag_ = 2;
  cardGrown.retSkillLv_ = 5;
  answer(RecvAckSkillLvUpCard, cardGrown);
  EXPECT_EQ(store().CardList, SharedList<CardData>{card});
  EXPECT_EQ(card->SkillLv, 5);
  EXPECT_EQ(entry->StateFlag, 2);
  EXPECT_EQ(entry->FavorLevel, 4);
}

TEST_F(EquipmentRequests, GemsOfferANewOption) {
  const auto gem = addGem(5, 1);
  PktInfoGemResetOptAck drawn;
  drawn.req_.gemUID_ = 5;
  drawn.req_.slotIdx_ = 3;
  drawn.opt_.optID_ = 8;
  drawn.opt_.value_ = 80;
  PktInfoGemResetOptSelect choice;
  choice.gemUID_ = 5;
  answer(RecvAckResetOptSelectGem, choice);  // nothing was drawn
  // A drawn option waits in the Temp fields and leaves the slot at -1 until the player chooses.
  // False has to come first, since taking option 8 fills slot 3 and the check before the choice
  // would then fail. Either choice empties the Temp fields.
  for (const bool isTaken : {false, true}) {
    answer(RecvAckResetOptGem, drawn);
    EXPECT_EQ(gem->TempOptIndex, 3);
    EXPECT_EQ(gem->RandOptID[3], -1);
    choice.newFlag_ = isTaken;
    answer(RecvAckResetOptSelectGem, choice);
    EXPECT_EQ(gem->RandOptID[3], isTaken ? 8 : -1);
    EXPECT_EQ(fillIn("{0} {1} {2}", gem->TempOptIndex, gem->TempOptID, gem->TempOptValue), "-1 -1 0");
  }
  drawn.req_.slotIdx_ = 200;  // no gem has it
  answer(RecvAckResetOptGem, drawn);
  answer(RecvAckResetOptSelectGem, choice);

  // An unknown gem or weapon leaves the request waiting, whereas the unknown slot just before
  // ended it.
  drawn.req_.gemUID_ = choice.gemUID_ = 99;
  answer(RecvAckResetOptGem, drawn, kStillWaits);
  answer(RecvAckResetOptSelectGem, choice, kStillWaits);
  answer(RecvAckApplyGemInWeapon, PktInfoWeaponSlotGem(), kStillWaits);

  PktInfoGemGrow grown;
  grown.comGrow_.targetUID_ = grown.gem_.gemUID_ = 5;
  grown.gem_.tableID_ = 1;
  // This index isn't kept as an option on offer: after the answer TempOptIndex is -1.
  grown.gem_.rstIdx_ = 2;
  grown.gem_.lv_ = 7;
  answer(RecvAckLvUpGem, grown);
  EXPECT_EQ(gem->Level, 7);
  EXPECT_EQ(gem->TempOptIndex, -1);
}

TEST_F(EquipmentRequests, CardsAndBadgesMakeRoom) {
  const auto character = addChar(21, 1);
  PktInfoCardApplyPos place;
  place.cardUID_ = 33;
  // 33 takes the first place from 31, and oldCardChangeSlotNum_ says where 31 goes. 2 is the last
  // of the three places and gives 33 32 31. 5 and 200 are no places, so 31 is taken off and the
  // third place is 0.
  place.oldCardUID_ = 31;
  place.posKind_ = eContentsPosKind::CHAR;
  place.posValue_ = 21;
  for (const auto& [slotOfOld, cards] :
       {std::pair(2, std::array<int64_t, 3>{33, 32, 31}), {5, {33, 32, 0}}, {200, {33, 32, 0}}}) {
    store().CardList.clear();
    addCard(31, 1)->SetPos(21, 1, 0);
    addCard(32, 1)->SetPos(21, 1, 1);
    addCard(33, 1);
    place.oldCardChangeSlotNum_ = static_cast<uint8_t>(slotOfOld);
    answer(RecvAckApplyPosCard, place);
    EXPECT_EQ(character->EquipCard, cards);
  }
  // Goes on from the last case, 33 32 0. Taking 32 off puts a 0 in its place.
  PktInfoCardApplyOutPos out;
  out.cardUID_ = 32;
  answer(RecvAckApplyOutPosCard, out);
  EXPECT_EQ(character->EquipCard, (std::array<int64_t, 3>{33, 0, 0}));

  const SharedList<BadgeData> badges{addBadge(41), addBadge(42), addBadge(43)};
  PktInfoBadgeApplyPos badge;
  badge.badgeUID_ = 43;
  badge.oldBadgeUID_ = 42;
  badge.posKind_ = eContentsPosKind::ARENA;
  badge.posValue_ = 1001;
  badge.slotNum_ = 1;
  // Badge 42 goes to slot 2 and gets the value of the new badge's place. The second answer sends
  // it to 3, past the last slot, so it is taken off and its PosKind is 0.
  badge.oldBadgeChangeSlotNum_ = 2;
  answer(RecvAckApplyPosBadge, badge);
  EXPECT_EQ(badges[1]->PosSlotNum, 2);
  EXPECT_EQ(badges[1]->PosValue, 1001);
  EXPECT_EQ(badges[2]->PosSlotNum, 1);
  badge.oldBadgeChangeSlotNum_ = 3;
  answer(RecvAckApplyPosBadge, badge);
  EXPECT_EQ(badges[1]->PosKind, 0);
  PktInfoBadgeUpgrade upgrade;
  upgrade.badgeUID_ = 43;
  // The level is copied as the answer gives it, even after a reset.
  upgrade.retLv_ = 2;
  answer(RecvAckResetUpgradeBadge, upgrade);
  EXPECT_EQ(badges[2]->Level, 2);
}

TEST_F(EquipmentRequests, UsedItemsGiveWhatTheServerSays) {
  PktInfoUseItemGoodsAck filled;
  filled.useItem_ = usedItems();
  filled.type_ = eGOODSTYPE::AP;
  filled.userVal_ = 60;
  answer(RecvAckUseItemGoods, filled);
  EXPECT_EQ(items(), "2x4 ");
  EXPECT_EQ(goods(eGOODSTYPE::AP), 60);
  // The same items are named again, though 5000 is gone by now, and the request still ends.
  filled.type_ = eGOODSTYPE::GOODS;
  answer(RecvAckUseItemGoods, filled);

  PktInfoUseItemProductAck opened;
  opened.products_.goodsInfos_.resize(1);
  opened.products_.goodsInfos_[0].value_ = 5;
  answer(RecvAckUseItemProduct, opened);
  EXPECT_EQ(store().RewardList.size(), 1u);
  answer(RecvAckUseItemCode, PktInfoUseItemCodeAck());
  PktInfoUseItemStageSpecialAck stage;
  stage.special_.tableID_ = 40;
  // The digits read as date, time and milliseconds: 1 June 2030, 12:05. The store has 13:05, so
  // the time is moved by one hour on the way in.
  stage.special_.nextTime_.time_ = 20300601'120500'000;
  answer(RecvAckUseItemStageSpecial, stage);
  EXPECT_EQ(store().UserData->NextPlaySpecialModeTableID, 40);
  EXPECT_EQ(store().UserData->LastPlaySpecialModeTime, DateTime(2030, 6, 1, 13, 5));

  PktInfoRwdItemGoods bought;
  bought.items_.rets_.infos_.resize(1);
  bought.items_.rets_.infos_[0].itemUID_ = 6000;
  bought.items_.rets_.infos_[0].tableID_ = 9;
  // The total held after the purchase, while addCnt_ below is what the purchase added. The
  // inventory gets the 12 and the reward shown gets the 10. The product opened above is no longer
  // in RewardList by then.
  bought.items_.rets_.infos_[0].cnt_ = 12;
  bought.items_.adds_.infos_.resize(1);
  bought.items_.adds_.infos_[0].tid_ = 9;
  bought.items_.adds_.infos_[0].addCnt_ = 10;
  answer(RecvAckItemExchangeCash, bought);
  EXPECT_EQ(items(), "2x4 12x9 ");
  EXPECT_TRUE(store().IsNewItem(6000));
  ASSERT_EQ(store().RewardList.size(), 1u);
  EXPECT_EQ(store().RewardList[0]->Value, 10);
}

TEST_F(EquipmentRequests, DecompositionTakesCardsOrWeapons) {
  using Kind = eContentsPosKind;
  // Weapon and card share uid 11, so taking from the wrong list would show. The text counts
  // weapons, then cards: for GEM both stay, CARD leaves 10 and WEAPON leaves 01.
  for (const auto& [kind, left] : {std::pair(Kind::GEM, "11"), {Kind::CARD, "10"}, {Kind::WEAPON, "01"}}) {
    store().WeaponList.clear();
    store().CardList.clear();
    addWeapon(11, 1);
    addCard(11, 1);
    PktInfoDecompositionAck decomposition;
    decomposition.kind_ = kind;
    decomposition.decompositionList_.uids_ = {11};
    decomposition.takeProduct_.goodsInfos_.resize(1);
    decomposition.takeProduct_.goodsInfos_[0].value_ = 5;
    answer(RecvAckDecomposition, decomposition);
    EXPECT_EQ(fillIn("{0}{1}", store().WeaponList.size(), store().CardList.size()), left);
    EXPECT_EQ(store().RewardList.size(), 1u);
  }
}

TEST_F(EquipmentRequests, PackagesGiveADailyReward) {
  PktInfoUnexpectedPackageDailyRewardAck reward;
  reward.piece_.tableID_ = 3;
  // The type given in the table is the key under which the package is stored.
  row(table->UnexpectedPackages, 3).UnexpectedType = 2;
  // The second answer finds the package and overwrites its flags with 3, so there is still one
  // entry.
  for (const uint8_t days : {1, 3}) {
    reward.piece_.rewardBitFlag_ = days;
    answer(RecvAckUnexpectedPackageDailyReward, reward);
  }
  ASSERT_EQ(store().UnexpectedPackageDataDict[2].size(), 1u);
  EXPECT_EQ(store().UnexpectedPackageDataDict[2][0]->RewardBitFlag, 3);
}

}  // namespace
