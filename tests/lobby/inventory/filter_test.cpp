// The popup that filters other screens' lists.

#include "lobby/inventory/bag/UIItemFilterPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

using GameSupport::BagFilter;

// A minimal list stands in for the screens that use the filter popup: it answers as a card list,
// keeps the filter it is given and counts how often that happens. The popup finds it by the name
// left in UIValue, reads its filter on opening and hands a changed one back on closing. The tests
// press buttons, close the popup in different ways and then look at the list's filter and count.
class FilteredList : public FComponent, public FilterHost {
  CLASS(FilteredList, FComponent)
  BagFilter filter;
  int changes = 0;
  eContentsPosKind Kind() const override { return eContentsPosKind::CARD; }
  BagFilter Filter() const override { return filter; }
  void SetFilter(const BagFilter& changed) override { filter = changed, ++changes; }
};
REGISTER_CLASS(FilteredList)

class Filters : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = std::make_shared<::GameTable>();
    start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
          R"({"name": "List", "components": [{"class": "FilteredList", "Type": "Panel"}]},
             {"name": "ItemFilterPopup", "active": false,
              "components": [{"class": "UIItemFilterPopup", "Type": "Popup", "kCardType": "Types", "kBasicLv": "Levels", "kGemWake": "Cuts"}],
              "children": [{"name": "Types", "components": [{"class": "FilterButtons", "multiTab": true}]},
                           {"name": "Levels", "components": [{"class": "FilterButtons"}]},
                           {"name": "Cuts", "components": [{"class": "FilterButtons"}]}]})");
  }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // The opener's name has to be on the board before ShowUI, because the popup looks there for the
  // list it serves.
  static UIItemFilterPopup& open(const char* opener) {
    UIValue::Instance()->SetValue<EParamType::FilterOpenUI>(opener);
    lobby().ShowUI("ItemFilterPopup", false);
    return *lobby().GetUI<UIItemFilterPopup>("ItemFilterPopup");
  }
};

TEST_F(Filters, KeepAtLeastOneButtonPressed) {
  uint32_t bits = BagFilter::kAll;
  // From "all", button 3 leaves just its own bit, 4, and a second press can't release the last
  // one. Button 5 adds 16 to make 20, button 3 then takes 4 away, and button 0 brings all back.
  const std::pair<int32_t, uint32_t> presses[] = {
      {3, 4}, {3, 4}, {5, 20}, {3, 16}, {0, BagFilter::kAll}, {0, BagFilter::kAll}};
  // The result is carried into the next press, so the order of the cases matters.
  for (const auto& [button, expected] : presses)
    EXPECT_EQ(bits = FilterButtons::Pressed(bits, button), expected) << "button " << button;
}

TEST_F(Filters, AreHandedBackHoweverThePopupCloses) {
  lobby().ShowUI("List", false);
  auto& list = *lobby().GetUI<FilteredList>("List");
  list.filter.types = 2;
  auto* popup = &open("List");
  EXPECT_FALSE(popup->kGemWake->object()->activeSelf()) << "cards have none";
  popup->kCardType->OnClickTab(3);
  popup->kBasicLv->OnClickTab(1);
  popup->OnClickClose();
  // Types allow several buttons: bit 4 joins the 2 that was set, giving 6. The first level button
  // means new ones.
  EXPECT_EQ(list.filter, (BagFilter{.types = 6, .isNew = true}));
  frame();

  popup = &open("List");
  EXPECT_EQ(popup->kCardType->Value(), 6u) << "as it was left";
  popup->OnClick_CancelBtn();
  // Cancel resets to the default filter; it doesn't return to the 6 from before.
  EXPECT_EQ(list.filter, BagFilter());
  frame();
  open("List").OnClickClose();
  // The two changes are the first close and the cancel. The third close finds nothing altered and
  // leaves the list alone.
  EXPECT_EQ(list.changes, 2) << "nothing was changed";
}

TEST_F(Filters, CloseWithoutAListToFilter) {
  const auto& popup = open("Nowhere");
  frame();
  frame();
  // No screen has that name, so the popup puts itself away within two frames.
  EXPECT_FALSE(popup.object()->activeSelf());
}

}  // namespace
