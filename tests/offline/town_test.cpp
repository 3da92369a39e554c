// The places of the town without a server: what is built, put there and made stays after a restart.

#include "engine/time/clock.h"
#include "support/offline.h"

namespace {

// Each test sets up its place in the tables, changes it through requests and then restarts to see
// what was stored.
class OfflineTown : public OfflineTest {
 protected:
  // The row has to be complete before the login, because the facility is looked up in the store
  // right after it. The level is written straight into the stored record, so no upgrade has to be
  // asked or paid for.
  Shared<FacilityData> build(int32_t id, const char* effect, int32_t level = 1) {
    auto& facility = row(table->Facilitys, id);
    facility.EffectType = effect;
    facility.EffectValue = 1;
    facility.Time = 60;
    facility.ParentsID = id;
    ask(&NetLocalSvr::Proc_Login);
    const auto built = store().GetFacilityData(id);
    built->Level = level;
    return built;
  }
};

TEST_F(OfflineTown, TradesGiveSomethingForWhatIsPutOnTheScales) {
  build(4, "FAC_CARD_TRADE", 2);
  // Card 1 has grade 1 and card 2 has grade 2, so the ID of a card that comes back also tells its
  // grade.
  for (const int32_t id : {1, 2}) {
    row(table->Cards, id).Grade = id;
    row(table->Cards, id).Selectable = row(table->Cards, id).Tradeable = 1;
  }
  table->FacilityTrades.fill(
      {{.ID = 7, .MaterialGrade = 1, .MaterialCount = 2, .SuccessProb = 100'000, .TradeGroup = 1}});
  // Without the cards of the new account, the count after the restart covers only what the trade
  // left.
  store().CardList.clear();
  const int64_t first = server().AddCard(1), second = server().AddCard(1);
  const auto trade = [&](NetLocalSvr::Uids things) {
    return ask(&NetLocalSvr::Proc_ReqFacilityTrade, 4, 7, things, eContentsPosKind::CARD, 0);
  };
  // One locked card is enough to refuse the whole trade; after unlocking, the same two cards are
  // accepted.
  store().GetCardData(second)->Lock = true;
  EXPECT_EQ(trade({first, second}), 1);
  store().GetCardData(second)->Lock = false;
  EXPECT_EQ(trade({first, second}), 0);
  EXPECT_EQ(gains(), "5:2*1 ");
  restart();
  // Both cards given are gone and a single one of grade 2 has taken their place, also in what was
  // saved.
  ASSERT_EQ(store().CardList.size(), 1u);
  EXPECT_EQ(store().CardList[0]->TableID, 2);
  EXPECT_EQ(trade({store().CardList[0]->CardUID}), 1) << "the post is shut";
  // Goes past the 60 that build sets as the facility's time, so the work can be completed and the
  // place waits for the next trade.
  clock::advance(TimeSpan::fromMinutes(61));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityComplete, 4, 0, 0), 0);
  EXPECT_EQ(store().GetFacilityData(4)->Stats, toNumber(eFACILITYSTATS::WAIT));
}

// An operation needs as many different heroes as its row asks for, keeps them bound over a restart
// and lets them go when it is completed.
TEST_F(OfflineTown, HeroesBringThingsHomeTogether) {
  build(5, "FAC_OPERATION_ROOM");
  // The smallest and largest amounts are both 3, which makes the random yield exact.
  table->FacilityOperationRooms.fill({{.GroupID = 1,
                                       .ParticipantCount = 2,
                                       .ProductIndex = 20,
                                       .ProductValueMin = 3,
                                       .ProductValueMax = 3}});
  store().CharList.clear();
  for (const int64_t uid : {1, 2, 3}) addChar(uid, static_cast<int32_t>(uid));
  const auto go = [&](NetLocalSvr::Uids heroes) {
    return ask(&NetLocalSvr::Proc_ReqFacilityOperation, 5, 1, 1, heroes);
  };
  EXPECT_EQ(go({1}), 1);
  // Naming the same hero twice doesn't make two participants.
  EXPECT_EQ(go({1, 1}), 1);
  EXPECT_EQ(go({1, 2}), 0);
  restart();
  EXPECT_EQ(store().GetCharData(1)->OperationRoomTID, 5);
  // Counted just before completing, so the check doesn't depend on what the account already holds.
  const int32_t before = store().GetItemIDCount(20);
  clock::advance(TimeSpan::fromMinutes(61));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqFacilityComplete, 5, 0, 0), 0);
  EXPECT_EQ(store().GetItemIDCount(20), before + 3);
  EXPECT_EQ(store().FacilityResultData->ItemCount, 3);
  // Completing frees the hero for other work.
  EXPECT_EQ(store().GetCharData(1)->OperationRoomTID, 0);
}

TEST_F(OfflineTown, WeaponsHangInTheArmory) {
  ask(&NetLocalSvr::Proc_Login);
  store().WeaponBookList.clear();
  const int64_t one = server().AddWeapon(1), same = server().AddWeapon(1);
  // Ties the price of a new slot to the requirement group 90 that is made in the next line.
  config->WpnDepotItemReqGroup = 90;
  auto& price = require(90, 1, -1, 0);
  price.Gold = 50;
  price.LimitLevel = 1;
  // One gold short of the price of 50, to test the exact border.
  setGold(49);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqAddSlotInWpnDepot), 1) << "it isn't paid";
  setGold(50);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqAddSlotInWpnDepot), 0);
  // Two weapons don't fit into the single slot that was bought, and the refused request hangs
  // neither of them.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqApplySlotInWpnDepot, NetLocalSvr::Uids{one, same}), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqApplySlotInWpnDepot, NetLocalSvr::Uids{one}), 0);
  // A weapon in the armory can't be sold, and the refusal has its own code, 3 instead of 1.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponSell, NetLocalSvr::Uids{one}), 3);
  restart();
  EXPECT_EQ(store().WeaponArmoryData->ArmorySlotCnt, 1);
  EXPECT_EQ(store().WeaponArmoryData->ArmoryWeaponUIDList, std::vector{one});
}

// Dyeing takes two steps, a random draw and then a choice, and the game may be restarted between
// them.
TEST_F(OfflineTown, CostumesKeepTheirDyes) {
  config->RandomDyeingMat = 21;  // a new account has plenty
  // The colour that the locked part must still show at the end: its green is 20 of 255.
  row(table->Costumes, 3).BaseColor1 = "10,20,30";
  ask(&NetLocalSvr::Proc_Login);
  server().AddCostume(3);
  ASSERT_TRUE(store().GetDyeingData(3));
  // Lock flag 1 covers the part at index 0, as the check of PartsColorList[0] shows.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqCostumeDyeingLock, 3, uint8_t{1}), 0);
  // Refused while nothing has been drawn for the costume; the same request succeeds after the
  // draw.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserCostumeColor, 3), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRandomCostumeDyeing, 3), 0);
  restart();
  // The costume with an open draw is remembered, so the choice can still be made after the
  // restart.
  EXPECT_EQ(store().UserData->DyeingCostumeId, 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserCostumeColor, 3), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSetCostumeDyeing, NetLocalSvr::Ids{-1, 0, 2}), 0);
  // A copy, to be compared with the colours that are loaded after the next restart.
  const auto colours = store().GetDyeingData(3)->DyeingData->PartsColorList;
  restart();
  const MyDyeingData& dyed = *store().GetDyeingData(3);
  EXPECT_FALSE(dyed.DyeingData->IsFirstDyeing);
  EXPECT_EQ(dyed.LockFlag, 1);
  EXPECT_FLOAT_EQ(dyed.DyeingData->PartsColorList[0].g, 20.f / 255) << "it was locked";
  for (size_t part = 0; part < 3; ++part)
    EXPECT_FLOAT_EQ(dyed.DyeingData->PartsColorList[part].r, colours[part].r);
  // The choice closes the draw, so no costume is left open.
  EXPECT_EQ(store().UserData->DyeingCostumeId, 0);
}

TEST_F(OfflineTown, BadgesStandInTeamsAndGrow) {
  // Two upgrades for each badge; the one made below leaves a RemainLvCnt of 1.
  config->BadgeLvCnt = 2;
  config->BadgeLvUpRateByLv = {100};
  config->BadgeSellPrice = 30;
  table->BadgeOpts.fill({{.OptionID = 1}, {.OptionID = 2}, {.OptionID = 3}});
  ask(&NetLocalSvr::Proc_Login);
  const int64_t one = server().AddBadge(1), two = server().AddBadge(2);
  // Asks for a slot in the arena team and gives back the server's code.
  const auto place = [&](int64_t badge, int32_t slot) {
    return ask(&NetLocalSvr::Proc_ReqApplyPosBadge, badge, slot, eContentsPosKind::ARENA);
  };
  EXPECT_EQ(place(one, 0), 0);
  EXPECT_EQ(place(two, 1), 0);
  // Slot 0 is taken by the other badge. The request isn't refused; that badge moves to slot 1,
  // where this one came from.
  EXPECT_EQ(place(two, 0), 0);
  EXPECT_EQ(store().GetBadgeData(one)->PosSlotNum, 1) << "they changed places";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSellBadge, NetLocalSvr::Uids{one}), 1) << "it is in a team";
  // Standing in a team prevents a sale but not an upgrade.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUpgradeBadge, one), 0);
  restart();
  EXPECT_EQ(store().GetBadgeData(one)->Level, 1);
  EXPECT_EQ(store().GetBadgeData(one)->RemainLvCnt, 1);
  EXPECT_EQ(store().GetBadgeData(two)->PosKind, toNumber(eContentsPosKind::ARENA));
  // Out of the team the badge can be sold, and the coins grow by exactly the BadgeSellPrice of 30.
  ask(&NetLocalSvr::Proc_ReqApplyOutPosBadge, two);
  const int64_t coins = goods(eGOODSTYPE::BATTLECOIN);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSellBadge, NetLocalSvr::Uids{two}), 0);
  EXPECT_EQ(goods(eGOODSTYPE::BATTLECOIN), coins + 30);
}

TEST_F(OfflineTown, ManyWishesBringGiftsAnewEachWeek) {
  ask(&NetLocalSvr::Proc_Login);
  addProduct(2000001, eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::GOLD));
  // One purchase of this row makes ten wishes, which is enough for the first gift of the mission
  // but not for the second.
  auto& ten = row(table->Stores, 6);
  ten.ProductType = toNumber(eREWARDTYPE::GACHA);
  ten.ProductIndex = 2000001;
  ten.ProductValue = 10;
  // Read after the login, which has to have filled the list; at(0) throws if it is empty.
  const int32_t group = store().ServerData->GuerrillaMissionList.at(0)->GroupID;
  const auto take = [&] { return ask(&NetLocalSvr::Proc_ReqRewardGllaMission, group); };
  EXPECT_EQ(take(), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 6, true, 1), 0);
  restart();
  const size_t mails = store().MailList.size();
  EXPECT_EQ(take(), 0);
  EXPECT_EQ(take(), 1) << "the next one is further away";
  // The gift comes by mail, and the refused second try sent none.
  EXPECT_EQ(store().MailList.size(), mails + 1);
  // A week later the progress is gone and the missions carry a higher group, so the old group
  // can't be used for the new gifts.
  clock::advance(TimeSpan::fromDays(7));
  restart();
  EXPECT_TRUE(store().GllaMissionList.empty());
  EXPECT_GT(store().ServerData->GuerrillaMissionList.at(0)->GroupID, group);
}

}  // namespace
