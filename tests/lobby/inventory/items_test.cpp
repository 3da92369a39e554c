// Items are looked at, used one or several at a time, and exchanged for what the player chooses.

#include "assets/config/game_config.h"
#include "lobby/inventory/items/UIChoiceitemPopup.h"
#include "lobby/inventory/items/UIItemInfoPopup.h"
#include "lobby/inventory/items/UIItemPackageInfoPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/IOfflineServer.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// The uid of the one stack that hold() puts into the account, and so the number that opens each
// request in asked().
constexpr int64_t kUid = 70;

// Takes what is used from the account and remembers what was asked.
struct Till : IOfflineServer {
  // One entry for each request, in order: uid, count and chosen value, as in "70x2:12 ".
  std::string asked;
  void Proc_ReqUseItem(int64_t uid, int32_t count, int64_t value, const Done& done) override {
    asked += fillIn("{0}x{1}:{2} ", uid, count, value);
    auto& items = GameInfo::Instance()->ItemList;
    // The uid is only noted down: the count comes off the first stack, so there must be one. 103
    // less 100 leaves 3, and the next 3 empty the list.
    if ((items.front()->Count -= count) < 1) items.clear();
    // Answers before the call returns and after the account has changed, so the popup sees the new
    // count and a test can check it right after the click.
    done(0, nullptr);
  }
};

class Items : public LobbyTest {
 protected:
  // The items differ in SubType, which decides the buttons and what using them leads to. Till is
  // put in place before a popup can ask for anything.
  void SetUp() override {
    LobbyTest::SetUp();
    const auto table = std::make_shared<::GameTable>();
    table->Items.fill({{.ID = 3, .Type = 1, .SubType = 3, .SellPrice = 1, .Value = 50},
                       {.ID = 4, .Type = 1, .SubType = 4, .Value = 900},
                       {.ID = 5, .Type = 1, .SubType = 5, .SellPrice = 1, .Value = 900},
                       {.ID = 7, .Type = 1, .SubType = 7, .Value = 900}});
    // Item 3 points here by its Value of 50, and ProductIndex leads on to group 901 below.
    table->Stores.fill({{.ID = 50, .ProductType = 13, .ProductIndex = 901}});
    table->Randoms.fill({{.GroupID = 900, .ProductType = 1, .ProductValue = 5, .Value = 11},
                         {.GroupID = 900, .ProductType = 1, .ProductValue = 6, .Value = 12},
                         {.GroupID = 901, .ProductType = 1, .ProductValue = 7}});
    account().GameTable = table;
    const auto config = std::make_shared<::GameConfig>();
    // No more than this many can be used in one go, however many are held.
    config->MatCount = 100;
    account().GameConfig = config;
    account().UserData->ItemSlotCnt = 10;
    IOfflineServer::Use(std::make_unique<Till>());
    start(
        AppMgr::eSceneType::Lobby, "LobbyUIManager",
        R"({"name": "ItemInfoPopup", "active": false, "children": [{"name": "Sell"}, {"name": "Use"}, {"name": "Several"}],
              "components": [{"class": "UIItemInfoPopup", "Type": "Popup", "kSelBtn": "Sell", "kRunBtn": "Use", "kRunCntBtnObj": "Several"}]},
             {"name": "ItemPackageInfoPopup", "active": false, "components": [{"class": "UIItemPackageInfoPopup", "Type": "Popup"}]},
             {"name": "ChoiceitemPopup", "active": false, "children": [{"name": "Take", "components": [{"class": "UIButton"}]}],
              "components": [{"class": "UIChoiceitemPopup", "Type": "Popup", "kSelectBtn": "Take"}]},
             {"name": "Cell", "components": [{"class": "UIItemListSlot"}]},
             {"name": "MessagePopup", "active": false, "components": [{"class": "UIMessagePopup", "Type": "Popup"}]})");
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  // The cast holds only between SetUp and TearDown, while Till is the server in use.
  static std::string& asked() { return static_cast<Till&>(IOfflineServer::Instance()).asked; }

  // Replaces whatever was held with a single stack, which is what Till counts on.
  void hold(int32_t id, int32_t count) {
    account().ItemList = {std::make_shared<ItemData>(kUid, id)};
    account().ItemList[0]->Count = count;
  }
  template <class Popup>
  Popup& open(const char* name, int64_t uid, int32_t id = -1) {
    // Both are set each time: a uid stands for an owned item, while -1 with a row opens the popup
    // for a mere table entry.
    UIValue::Instance()->SetValue<EParamType::ItemUID>(uid);
    UIValue::Instance()->SetValue<EParamType::ItemTableID>(id);
    LobbyUIManager::Instance()->ShowUI(name, false);
    return *LobbyUIManager::Instance()->GetUI<Popup>(name);
  }
  static std::string buttons(const UIItemInfoPopup& popup) {
    std::string shown;
    for (const SceneObject* child : popup.object()->children())
      if (child->activeSelf()) shown += child->name + " ";
    return shown;
  }
};

TEST_F(Items, AreUsedUntilNoneIsLeft) {
  hold(7, 103);
  auto& popup = open<UIItemInfoPopup>("ItemInfoPopup", kUid);
  EXPECT_EQ(buttons(popup), "Several ");
  // The count starts at 1 and can't go below it.
  popup.OnClick_ItemUseCntMinus();
  EXPECT_EQ(popup.UseCount(), 1);
  popup.OnClick_ItemUseCntMax();
  EXPECT_EQ(popup.UseCount(), 100) << "the limit of one use";
  popup.OnClick_ItemUseCnt();
  EXPECT_FALSE(popup.bClose());
  EXPECT_EQ(popup.UseCount(), 1) << "begins anew";
  // Only 3 of the 103 are left, so now the stock is the limit and no longer the 100.
  popup.OnClick_ItemUseCntMax();
  EXPECT_EQ(popup.UseCount(), 3);
  popup.OnClick_ItemUseCnt();
  EXPECT_TRUE(popup.bClose());
  EXPECT_EQ(asked(), "70x100:0 70x3:0 ");
}

TEST_F(Items, KnownByTheirRowAreOnlyShown) {
  // Three are owned, so the missing buttons come from opening by row and not from an empty stock.
  hold(7, 3);
  auto& popup = open<UIItemInfoPopup>("ItemInfoPopup", -1, 7);
  EXPECT_EQ(buttons(popup), "");
  popup.OnClick_ItemUseCnt();
  EXPECT_EQ(asked(), "");
}

TEST_F(Items, FromTheStoreHoldWhatItsOfferDoes) {
  const auto amounts = [](int32_t item) {
    std::string all;
    for (const auto* row : UIItemPackageInfoPopup::ContentsOf(*Rows().FindItem(item)))
      all += fillIn("{0} ", row->ProductValue);
    return all;
  };
  // Item 3 goes by way of store row 50 to group 901, which holds 7. Item 5 names group 900 itself
  // and gets both of its rows.
  EXPECT_EQ(amounts(3), "7 ");
  EXPECT_EQ(amounts(5), "5 6 ");
}

TEST_F(Items, AreExchangedForWhatIsChosen) {
  hold(4, 3);
  auto& info = open<UIItemInfoPopup>("ItemInfoPopup", kUid);
  info.OnClick_RunBtn();
  auto& choice = *LobbyUIManager::Instance()->GetUI<UIChoiceitemPopup>("ChoiceitemPopup");
  ASSERT_FALSE(choice.bClose());
  auto* cell = LobbyUIManager::Instance()->object()->child("Cell")->get<UIItemListSlot>();
  // The second row has Value 12, and that is the number the request must carry in the end.
  cell->UpdateSlot(UIItemListSlot::ePosType::Select_Item, 1, &Rows().Randoms.rows()[1], false);
  EXPECT_FALSE(choice.kSelectBtn->enabled());
  choice.OnClick_Item(*cell);
  EXPECT_TRUE(choice.kSelectBtn->enabled());
  choice.OnClick_Item(*cell);
  EXPECT_FALSE(choice.kSelectBtn->enabled()) << "touched twice";
  // A third touch, since the second took the choice back and the button needs one.
  choice.OnClick_Item(*cell);
  // From 1 to 2. Nothing is asked of the server until the message is answered with yes.
  choice.OnClick_ItemUseCntPlus();
  choice.OnClick_ChangeBtn();
  MessagePopup::GetMessagePopup()->OnClickYes();
  EXPECT_EQ(asked(), "70x2:12 ");
  EXPECT_TRUE(choice.bClose());
}

}  // namespace
