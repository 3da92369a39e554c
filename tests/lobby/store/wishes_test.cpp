// Wishes from the button to what comes back, with the program's own content.

#include "core/CurrentGameConfig.h"
#include "engine/time/clock.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/StoreBuyPopup.h"
#include "lobby/store/UITimedOfferSlots.h"
#include "lobby/store/gacha/UIGachaDetailPopup.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "offline/samples.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

class Wishes : public WholeProgramTest {
 protected:
  static int64_t goods(eGOODSTYPE type) { return account().UserData->GetGoods(type); }
  static UIGachaPanel* pier() { return LobbyUIManager::Instance()->GetActiveUI<UIGachaPanel>("GachaPanel"); }
  static const UIGachaBtnUnit& button(size_t i) { return *pier()->kGachaBtnUnitList[i]; }
  // A part that is absent from the scene counts as not shown, so the tests may ask for optional
  // ones.
  static bool isShown(const SceneObject* part) { return part && part->active(); }

  // Sales and wishes are announced before the player goes home, so they are already in place when
  // the pier opens.
  bool arrive() {
    server.world.announced.sale_ = SampleSales();
    AnnounceWishes(server.world.announced, {2024, 3, 5});
    return goHome();
  }
  bool goToPier(const char* tab) {
    // The tab is chosen before the panel is opened, because the panel looks it up while it sets
    // itself up.
    UIValue::Instance()->SetValue<EParamType::GachaTab>(tab);
    LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::GACHA);
    if (!until([] { return pier() && pier()->isOpen(); })) return false;
    frames(10);
    return true;
  }
  // False when no question is up, which wish takes as a closed button.
  bool agree() {
    auto* question = LobbyUIManager::Instance()->GetActiveUI<UIBuyPopup>("BuyPopup");
    if (!question) return false;
    question->OnClick_BuyBtn();
    return true;
  }
  // Empties the reward list first, so that anything in it means the wish was answered. Gives 0 if
  // no question came or nothing came back. Afterwards the scenes are skipped and the popups
  // closed, so the next wish starts from a bare pier.
  size_t wish(int32_t number) {  // how many things come back
    account().RewardList.clear();
    pier()->OnClick_GachaBtnUnit(number);
    if (!agree() || !until([] { return !account().RewardList.empty(); })) return 0;
    DirectorUIManager::Instance()->SkipGacha();
    frames(300);
    LobbyUIManager::Instance()->HideAll(FComponent::TYPE::Popup, false);
    frames(30);
    return account().RewardList.size();
  }
};

TEST_F(Wishes, CostWhatTheButtonShows) {
  ASSERT_TRUE(beginAtHome());
  ASSERT_TRUE(goToPier("CASH"));
  constexpr int32_t kOne = 5;
  // Times are written as digits, from the year down to thousandths of a second, so adding
  // 1'00'00'000 raises the hour by one: 21 becomes 22. This works here because neither step
  // crosses midnight.
  const int64_t now = 2024'03'05'21'07'09'000, later = now + 1'00'00'000, before = now - 1'00'00'000;
  using enum eStoreSaleKind;
  // What bought means depends on the kind: a time for CycleMinute, which makes the player wait
  // while it lies ahead, and a count for the limits, which is held against the LimitValue of 1. A
  // reset time that has passed makes a used-up limit free again. 15 percent off 30 is 25.5 and is
  // shown as 26.
  const struct {
    int32_t discount;
    eStoreSaleKind kind;
    int64_t bought, reset;  // below 0: never
    const char* shown;
  } cases[] = {{0, CycleMinute, -1, 0, "30"},
               {100, CycleMinute, -1, 0, "free"},
               {100, CycleMinute, later, 0, "30 wait"},
               {100, CycleMinute, before, 0, "free"},
               {100, LimitCnt, 1, 0, "30 wait"},
               {100, LimitDate_Day, 1, before, "free"},
               {15, LimitCnt, 0, 0, "26 of 30"},
               {50, CycleMinute, later, 0, "30 wait"},
               {50, LimitCnt, 1, 0, "30"}};
  StoreSaleData& sale = *firstOf(account().ServerData->StoreSaleList, &StoreSaleData::TableID, kOne);
  for (const auto& c : cases) {
    sale.DiscountRate = c.discount;
    sale.LimitType = toNumber(c.kind);
    sale.LimitValue = 1;
    // The record of the case before has to go. A case with bought below 0 then runs with no record
    // at all, which is not the same as one with a count of 0.
    std::erase_if(account().StoreList, [](const auto& record) { return record->TableID == kOne; });
    if (c.bought >= 0) {
      auto& record = account().StoreList.emplace_back(std::make_shared<StoreData>());
      record->TableID = kOne;
      record->TypeVal = c.bought;
      record->ResetTime = c.reset;
    }
    pier()->Renewal();
    const UIGachaBtnUnit& one = button(0);
    // The parts are read in this order on purpose: a plain price replaces what was found before
    // it, and the waiting time is added to the end, as in "30 wait".
    std::string shown = isShown(one.kFree) ? "free" : "";
    if (isShown(one.kSale)) shown = one.kSaleGoodsUnit->kTextLabel->text() + " of 30";
    if (isShown(one.kBasicGoodsUnit->object())) shown = one.kBasicGoodsUnit->kTextLabel->text();
    if (isShown(one.kFreeRemain)) shown += " wait";
    EXPECT_EQ(shown, c.shown) << c.discount << "% " << enumName(c.kind) << " " << c.bought;
  }
}

TEST_F(Wishes, AreFreeOnceADay) {
  ASSERT_TRUE(arrive());
  ASSERT_TRUE(goToPier("GOLD"));
  const int64_t gold = goods(eGOODSTYPE::GOLD);
  EXPECT_TRUE(isShown(button(0).kFree));
  EXPECT_EQ(wish(0), 1u);
  // The first wish was free. The second one, on the same day, costs 1,000 gold.
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), gold);
  EXPECT_TRUE(isShown(button(0).kFreeRemain));
  EXPECT_EQ(wish(0), 1u);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), gold - 1000);

  // Ten free ones close their button for the rest of the day.
  pier()->SetSeleteTab(0);
  ASSERT_TRUE(isShown(button(1).kFree));
  EXPECT_EQ(wish(1), 10u);
  // Unlike the single wish above, this button doesn't turn to a price once its free turn is used:
  // it is disabled, and another try brings no question and so 0 things.
  EXPECT_TRUE(button(1).IsFree100Gacha());
  EXPECT_TRUE(isShown(button(1).DisablePurchase));
  EXPECT_EQ(pier()->BtnPercentage->position().x, -364);
  EXPECT_EQ(wish(1), 0u);

  clock::advance(TimeSpan::fromDays(1));
  // Nothing else is needed after a day has passed: drawing the pier again finds the free turn
  // back.
  pier()->Renewal();
  EXPECT_TRUE(isShown(button(1).kFree));
  // Returns to the gold tab the way a newly opened panel would: the value is set, InitComponent
  // picks it up and Renewal draws it.
  UIValue::Instance()->SetValue<EParamType::GachaTab>("GOLD");
  pier()->InitComponent();
  pier()->Renewal();
  EXPECT_TRUE(isShown(button(0).kFree));
}

TEST_F(Wishes, ManyOfThemBringARewardOfTheirOwn) {
  ASSERT_TRUE(arrive());
  ASSERT_TRUE(goToPier("PICKUP1"));
  // Looks the slot up on each call, so the checks after the wishes read its present state.
  const auto step = [](size_t i) -> UIGachaGuerrilaRewardSlot& {
    return *pier()->kGuerrillaRewardList[2].Slots[i];
  };
  EXPECT_FALSE(isShown(step(0).kReceiveEffObj));
  // Ten wishes reach the first step and not the second. The gauge shows the 10 against the 50 of
  // the last step.
  ASSERT_EQ(wish(1), 10u);
  EXPECT_EQ(pier()->kGachaGauge->kTextLabel->text(), "[FFC857]10[-]/50");
  ASSERT_TRUE(isShown(step(0).kReceiveEffObj));
  EXPECT_FALSE(isShown(step(1).kReceiveEffObj));

  const int32_t mails = account().MailTotalCount;
  step(0).kRewardListSlot->OnClick_Slot();
  ASSERT_TRUE(until([] { return LobbyUIManager::Instance()->IsActiveUI("RewardListPopup"); }));
  frames(60);
  LobbyUIManager::Instance()->GetActiveUI<FComponent>("RewardListPopup")->OnClickClose();
  // The mark for a reward received comes after its list is closed. The reward itself arrives as
  // exactly one mail.
  ASSERT_TRUE(until([&] { return isShown(step(0).kReceiveObj); }));
  EXPECT_EQ(account().MailTotalCount, mails + 1);
}

TEST_F(Wishes, BringStarsThatBuyThings) {
  ASSERT_TRUE(arrive());
  Account& onServer = *server.world.accounts.begin()->second;
  // Sets the amount on both sides, as the server reckons with its own numbers and the player's
  // screen with the account.
  const auto give = [&onServer](eGOODSTYPE type, int64_t value) {
    Goods(onServer, type) = static_cast<uint64_t>(value);
    account().UserData->SetGoods(type, value);
  };
  give(eGOODSTYPE::GOLD, 20'000);
  // One star short of the 20 that the sapphire costs, while there is gold enough: the click must
  // not even lead to a question.
  give(eGOODSTYPE::DESIREPOINT, 19);
  ASSERT_TRUE(goToPier("DESIRE"));
  constexpr size_t kSapphire = 5;  // 20 stars
  // Finds the slot afresh for every click and check, as the list may be filled again after a
  // purchase.
  const auto offer = [] {
    return pier()->DesireShopListInstance->ListItem()[kSapphire].mGameObject->get<UIDesireShopListSlot>();
  };
  offer()->OnClick_Slot();
  frames(30);
  EXPECT_FALSE(LobbyUIManager::Instance()->IsActiveUI("StoreBuyPopup")) << "a star is missing";

  give(eGOODSTYPE::DESIREPOINT, 45);
  const size_t gems = account().GemList.size();
  offer()->OnClick_Slot();
  ASSERT_TRUE(until([] { return LobbyUIManager::Instance()->IsActiveUI("StoreBuyPopup"); }));
  frames(30);
  LobbyUIManager::Instance()->GetActiveUI<UIStoreBuyPopup>("StoreBuyPopup")->OnClick_BuyBtn();
  // The purchase takes 20 stars and 5,000 gold together, so 45 becomes 25 and 20,000 becomes
  // 15,000.
  ASSERT_TRUE(until([&] { return account().GemList.size() == gems + 1; }));
  frames(60);
  EXPECT_EQ(goods(eGOODSTYPE::DESIREPOINT), 25);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 15'000);
  EXPECT_TRUE(offer()->kDimdSpr->object()->activeSelf()) << "there was one";
  // Another 20 stars and 5,000 gold could be paid, so it is the single piece already sold that
  // keeps the question away.
  offer()->OnClick_Slot();
  frames(30);
  EXPECT_FALSE(LobbyUIManager::Instance()->IsActiveUI("StoreBuyPopup"));
}

TEST_F(Wishes, ShipsTakeTurns) {
  ASSERT_TRUE(arrive());
  ASSERT_TRUE(goToPier("ROTATION"));
  const auto isAtPier = [] { return isShown(pier()->kRotationBuyGachaResetTimeObj); };
  EXPECT_TRUE(isAtPier()) << "today's";
  EXPECT_TRUE(isShown(pier()->kRotationGachaBtnUnitList[1]->object()));
  // The list of ships doesn't wrap around: going left from the first stays there.
  pier()->OnClick_RotationLeftArrowBtn();
  EXPECT_TRUE(isAtPier()) << "there is none before the first";

  pier()->OnClick_RotationRightArrowBtn();
  pier()->OnClick_RotationRightArrowBtn();
  pier()->OnClick_RotationRightArrowBtn();
  frames(5);
  EXPECT_FALSE(isAtPier());
  // A ship that isn't at the pier can't be wished on. Its buttons give way to the time that is
  // left until it comes.
  EXPECT_FALSE(isShown(pier()->kRotationGachaBtnUnitList[0]->object()));
  EXPECT_EQ(pier()->kRotationRemainTime->text(), "1 d 2 h 52 min to go");
  const int64_t crystals = goods(eGOODSTYPE::CASH);
  // For 60 crystals the ship comes at once. The server has to agree first, so the test waits until
  // it is shown at the pier.
  pier()->OnClick_Purchase_RotationGachaTime();
  ASSERT_TRUE(agree());
  ASSERT_TRUE(until(isAtPier));
  EXPECT_EQ(goods(eGOODSTYPE::CASH), crystals - 60);

  // The day is over, and the server hasn't told yet whose turn it is.
  clock::advance(TimeSpan::fromHours(4));
  // The countdown above ended in 2 h 52 min besides its full day, so four hours carry the clock
  // past the change of ships. The one called by crystals is gone again too.
  frames(5);
  EXPECT_FALSE(isAtPier());
  EXPECT_TRUE(isShown(pier()->kRotationRemainTime->object()));
  pier()->OnClick_RotationLeftArrowBtn();
  frames(5);
  EXPECT_FALSE(isAtPier());
  // For this ship the clock says its turn has come, but the server hasn't confirmed it. There is
  // no time left to count down, and calling it for crystals must not be offered either.
  EXPECT_FALSE(isShown(pier()->kRotationRemainTime->object())) << "it should be there by now";
  pier()->OnClick_Purchase_RotationGachaTime();
  EXPECT_FALSE(LobbyUIManager::Instance()->IsActiveUI("BuyPopup"));
}

TEST_F(Wishes, TellHowLikelyThingsAre) {
  ASSERT_TRUE(beginAtHome());
  // Offers may share a group of prizes; the set keeps each group once.
  const std::set<int32_t> groups = [] {
    std::set<int32_t> ids;
    for (const auto& offer : Rows().Stores)
      if (offer.ProductType == toNumber(eREWARDTYPE::GACHA)) ids.insert(offer.ProductIndex);
    return ids;
  }();
  // Without this, a table with no groups would pass the loop below unchecked.
  EXPECT_GE(groups.size(), 9u);
  for (const int32_t group : groups) {
    int32_t sum = 0;
    for (const auto* row : Rows().FindAllRandom([=](const auto& r) { return r.GroupID == group; }))
      sum += row->Prob;
    // Chances are counted in hundredths of a percent, so 10,000 is the whole and 300 is told as
    // "3.00%". A group with another sum would need dividing, and its shares would no longer fit
    // two decimals.
    EXPECT_EQ(sum, 10'000) << "chances of group " << group << " can't be told exactly with two decimals";
  }
  constexpr int32_t kVelsasLanterns = 1000001;
  UIGachaDetailPopup::Open(kVelsasLanterns);
  frames(30);
  auto* chances = LobbyUIManager::Instance()->GetActiveUI<UIGachaDetailPopup>("GachaDetailPopup");
  ASSERT_TRUE(chances);
  EXPECT_EQ(chances->kRateLabelList[0]->text(), "0.0%");
  // A grade that can't come up still has its label, at "0.0%", but its picture is switched off.
  EXPECT_FALSE(chances->kRatSprList[0]->object()->activeSelf());
  EXPECT_EQ(chances->kRateLabelList[3]->text(), "1.0%");
  // The cell is read without a check, so the group has to have at least one card to list.
  const auto* first = chances->CardListInstance->ListItem()[0].mGameObject->get<UIGachaDetailListSlot>();
  EXPECT_EQ(first->kNameLabel->text(), "Lens Shard");
  EXPECT_EQ(first->kRateLabel->text(), "3.00%");
  EXPECT_TRUE(isShown(first->kRateUpSpr->object()));
}

}  // namespace
