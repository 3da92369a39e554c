// The lobby's banners, the links behind them, and the growth guide.

#include "core/FGlobalTimer.h"
#include "lobby/shell/BannerUIManager.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIBannerSlot.h"
#include "lobby/shell/UIHowToBeStrongPopup.h"
#include "lobby/shell/UIHowToBeStrongV2Popup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// The default dates {} are enough where a slot is filled directly, since there no list is sorted
// out by date.
Shared<BannerData> banner(eBannerType type, DateTime from, DateTime to) {
  const auto data = std::make_shared<BannerData>();
  data->BannerType = toNumber(type);
  data->StartDate = from;
  data->EndDate = to;
  return data;
}

class LobbyLinks : public LobbyTest {
 protected:
  // The row is as wide as the view, 400, so one banner fills one page. Row and Circle are patterns
  // to be copied, and the names in the first component link them to the manager.
  static constexpr const char* kCarousel = R"({"name": "Banners", "components": [{"class": "BannerUIManager",
      "_listInstance": "List", "kSelectCircle": "Mark", "kReleaseCircle": "Circle"}], "children": [
    {"name": "List", "components": [{"class": "FList", "mPanel": "View", "mScrollView": "View", "mTargetItem": "View/Row"}],
     "children": [{"name": "View", "components": [{"class": "Panel", "clips": true, "baseClip": {"width": 400, "height": 100}},
       {"class": "ScrollView", "movement": "Horizontal"}], "children": [
         {"name": "Row", "components": [{"class": "Widget", "width": 400, "height": 100}, {"class": "UIBannerSlot"}]}]}]},
    {"name": "Mark", "active": false},
    {"name": "Circle", "components": [{"class": "Widget", "width": 9, "height": 9}, {"class": "Button",
       "clicked": {"operation": "OnClick_BannerCircleUnit", "argument": "."}}]}]})";
};

// Five banners are given, one of them already past its end, and three are expected to get a
// circle. The pages are then turned by arrow, by circle and by time.
TEST_F(LobbyLinks, turnByThemselvesAndByHand) {
  const DateTime now = account().GetNetworkTime();
  using enum eBannerType;
  // The list has to be there before the scene starts, since the circles are already counted right
  // after it.
  account().ServerData->BannerList = {banner(ROLLING, now.addDays(-1), now.addDays(1)),
                                      banner(PACKAGE_BANNER, now.addDays(-1), now.addDays(1)),
                                      banner(EVENT_LOGO, now.addDays(-1), now.addDays(1)),
                                      banner(ROLLING, now.addDays(-2), now.addDays(-1)),
                                      banner(ROLLING, now.addDays(-1), now.addDays(1))};
  start(AppMgr::eSceneType::Lobby, "LobbyUIManager", kCarousel);
  auto* banners = scenes::findOfType<BannerUIManager>();
  // Copies are named with a bracket after the pattern's name, so the test for "Circle(" leaves out
  // the pattern itself. The children are looked up anew at each call.
  const auto circles = [&] {
    std::vector<Ref<SceneObject>> found = banners->object()->children();
    std::erase_if(found, [](const auto& child) { return !child->name.starts_with("Circle("); });
    return found;
  };
  ASSERT_EQ(circles().size(), 3u);
  // Three circles, 10 apart and centred on 0, stand at -10, 0 and 10. The mark for page 1 is
  // therefore expected at 0 below.
  EXPECT_EQ(circles()[0]->position().x, -10);
  EXPECT_EQ(circles()[2]->position().x, 10);

  // The pages form a ring: left from page 0 leads to 2, and right from 2 leads to 0.
  banners->OnClick_BannerLeftBtn();
  EXPECT_EQ(banners->SelectedPage(), 2);
  banners->OnClick_BannerRigthBtn();
  EXPECT_EQ(banners->SelectedPage(), 0);
  circles()[1]->get<Button>()->clicked();
  EXPECT_EQ(banners->SelectedPage(), 1);
  EXPECT_EQ(banners->kSelectCircle->position().x, 0);
  // A page turns by itself somewhere between 2.8 and 3.3 seconds after the last turn by hand.
  // Without the restart on a click the first check would depend on how long the scene had been
  // open.
  wait(2.8f);
  EXPECT_EQ(banners->SelectedPage(), 1) << "its time began anew";
  wait(0.5f);
  EXPECT_EQ(banners->SelectedPage(), 2);
  banners->object()->setActive(false);
  // Longer than one turn takes, so a timer that ran on while the object was inactive would show up
  // as another page.
  wait(4);
  banners->object()->setActive(true);
  EXPECT_EQ(banners->SelectedPage(), 2);
}

TEST_F(LobbyLinks, showTheNameInTheLookOfWhatTheyLeadTo) {
  // Both values lie outside the label indices 0 to 2, so the loop below expects every label to be
  // off. The second also asks for the character plate.
  constexpr int32_t kNone = -1, kPlate = 9;
  openTemplates({R"({"name": "Page", "components": [{"class": "UIBannerSlot",
    "kGachaLabelTypeList": ["0", "1", "2"], "kCharPackageObj": "Hero", "kLimitedSpr": "Limited", "kRepeatSpr": "Repeat"}],
    "children": [{"name": "0", "components": [{"class": "Label"}]}, {"name": "1", "components": [{"class": "Label"}]},
      {"name": "2", "components": [{"class": "Label"}]}, {"name": "Hero"}, {"name": "Limited", "components": [{"class": "Sprite"}]},
      {"name": "Repeat", "components": [{"class": "Sprite"}]}]})"});
  auto* page = place("Page")->get<UIBannerSlot>();
  // One object is changed and handed in again for each case, so the slot has to switch off what
  // the case before had switched on.
  const auto data = banner(eBannerType::ROLLING, {}, {});
  data->FuntionValue3 = eBannerFuntionValue3Flag::Limit;
  struct Case {
    const char *function, *target;
    int32_t shown;
  };
  // The function is matched without regard to case and the target with it: "gacha" still finds a
  // label, but "cash" does not. PICKUP1 and PICKUP3 share label 0, and PICKUP2 has label 1.
  for (const Case& c : std::initializer_list<Case>{{"GACHA", "PICKUP1", 0},
                                                   {"gacha", "PICKUP2", 1},
                                                   {"GACHA", "PICKUP3", 0},
                                                   {"4", "PICKUP", kNone},
                                                   {"STORE", "CASH", 2},
                                                   {"STORE", "cash", kNone},
                                                   {"STORE", "CHAR", kPlate},
                                                   {"PASS", "CASH", kNone}}) {
    data->FunctionValue1 = c.function;
    data->FunctionValue2 = c.target;
    page->UpdateSlot(UIBannerSlot::ePosType::Banner, 0, data);
    for (int32_t i = 0; i < 3; ++i)
      EXPECT_EQ(page->kGachaLabelTypeList[static_cast<size_t>(i)]->object()->activeSelf(), i == c.shown)
          << c.function << " " << c.target << " " << i;
    EXPECT_EQ(page->kCharPackageObj->activeSelf(), c.shown == kPlate) << c.target;
  }
  // The flag was set once before the loop and holds for every case, whatever label is shown.
  EXPECT_TRUE(page->kLimitedSpr->object()->activeSelf());
  EXPECT_FALSE(page->kRepeatSpr->object()->activeSelf());
}

// Runs the same steps on both guide popups through their common base, so a change in GrowthGuide
// has to suit the two of them.
TEST_F(LobbyLinks, theGuideGoesFromGroupToGroup) {
  auto client = std::make_shared<::GameClientTable>();
  std::vector<GrowthGuide::Topic> topics;
  // Four groups of three topics. Only the first topic of a group names an item, 9, and -1 stands
  // for no item in the other places.
  for (int32_t group = 1; group <= 4; ++group)
    for (int32_t i = 0; i < 3; ++i)
      topics.push_back({.Group = group, .Index = i, .ItemID1 = i == 0 ? 9 : -1});
  for (auto& topic : topics) topic.ItemID2 = topic.ItemID3 = topic.ItemID4 = topic.ItemID5 = -1;
  client->HowToBeStrongs.fill(topics);
  account().GameClientTable = client;
  for (const int32_t count : {3, 4}) {
    account().ItemList.push_back(std::make_shared<ItemData>(count, 9));
    account().ItemList.back()->Count = count;
  }
  for (const char* kind : {"UIHowToBeStrongV2Popup", "UIHowToBeStrongPopup"}) {
    openTemplates(
        {fillIn(R"({"name": "Guide", "components": [{"class": "Panel"}, {"class": "{0}", "kHelpMain": "Main",
        "kHelpToggle": "Toggle", "kHelpItem": "Items", "kMoveBtn": "Move", "kHelpItemList": ["Items/Item"]}],
        "children": [{"name": "Main"}, {"name": "Move", "components": [{"class": "Button"}]},
         {"name": "Toggle", "components": [{"class": "FToggle"}]},
         {"name": "Items", "children": [{"name": "Item", "components": [{"class": "UIItemListSlot"}]}]}]})",
                kind)});
    auto* guide = place("Guide")->get<GrowthGuide>();
    using enum GrowthGuide::eSTATE;
    EXPECT_EQ(guide->CurState(), MAIN);
    // Topic 1 has no item, so the toggle for the item list must disappear with it.
    guide->SetState(DETAIL_CHAR, 1);
    EXPECT_FALSE(guide->kHelpMain->activeSelf());
    EXPECT_FALSE(guide->kHelpToggle->object()->activeSelf()) << "it takes nothing";
    EXPECT_FALSE(guide->kMoveBtn->object()->activeSelf()) << "there is no character";
    // Going left from DETAIL_CHAR wraps round to DETAIL_GEM and selects topic 0 there. Going right
    // returns to DETAIL_CHAR, now at a topic with item 9, which is why the toggle is back below.
    guide->OnClick_TitleLBtn();
    EXPECT_EQ(guide->CurState(), DETAIL_GEM);
    EXPECT_EQ(guide->CurSelect(), 0);
    guide->OnClick_TitleRBtn();
    EXPECT_EQ(guide->CurState(), DETAIL_CHAR);

    EXPECT_TRUE(guide->kHelpToggle->object()->activeSelf());
    guide->kHelpToggle->OnClickToggle(0);
    EXPECT_TRUE(guide->kHelpItem->activeSelf());
    // Choosing a topic closes the item list that the toggle has just opened, even within the same
    // group.
    guide->SetState(DETAIL_CHAR, 0);
    EXPECT_FALSE(guide->kHelpItem->activeSelf()) << "the description comes first";

    // Set again for each kind, because closing the guide clears it. This is the flag that the
    // lobby leaves standing while it shows the guide after a defeat.
    account().bStageFailure = true;
    guide->OnClick_CloseBtn();
    EXPECT_FALSE(account().bStageFailure);
  }
}

}  // namespace
