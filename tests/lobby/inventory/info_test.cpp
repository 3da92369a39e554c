// The screens that tell all about a thing, and what they lead to.

#include "assets/config/game_config.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/inventory/info/UIWeaponInfoPopup.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

// Three weapons of one row are owned, and the popup is told through UIValue which one to show. The
// tests click its buttons and ask the manager which screens are open. A uid above zero means an
// owned weapon, while -1 with a row means one known only from the table.
class ThingInfos : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    table->Weapons.fill({{.ID = 3, .Grade = 2, .SkillEffectName = 1, .EnchantGroup = 1}});
    account().GameTable = table;
    auto config = std::make_shared<::GameConfig>();
    config->WeaponMaxLevel = {0, 0, 10};
    account().GameConfig = config;
    account().GameClientTable = std::make_shared<::GameClientTable>();
    for (const int64_t uid : {70, 71, 72})
      account().WeaponList.push_back(std::make_shared<WeaponData>(uid, 3));
  }
  FManager* open() {
    return start(
        AppMgr::eSceneType::Lobby, "LobbyUIManager",
        R"({"name": "ItemPanel", "components": [{"class": "UIItemPanel", "Type": "Panel"}]}, )"
        R"({"name": "WeaponInfoPopup", "components": [{"class": "UIWeaponInfoPopup", "Type": "Popup"}]}, )" +
            screen("WeaponLevelUpPopup", "Popup") + ", " + screen("WeaponSkillLevelUpPopup", "Popup") + ", " +
            screen("WeaponEnchantPopup", "Popup"));
  }
  // Both values are set at each call, so nothing of an earlier thing stays behind. Row 0 is in no
  // table here, so by default the uid alone decides.
  UIWeaponInfoPopup* show(FManager* manager, int64_t uid, int32_t row = 0) {
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(uid);
    UIValue::Instance()->SetValue<EParamType::WeaponTableID>(row);
    manager->ShowUI("WeaponInfoPopup", false);
    return manager->GetUI<UIWeaponInfoPopup>("WeaponInfoPopup");
  }
  // The account holds this same table, so rows that a test fills in after SetUp are seen there
  // too.
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(ThingInfos, LeadToGrowthUnlessItIsBusy) {
  FManager* manager = open();
  auto* popup = show(manager, 70);
  popup->OnClick_LevelUpBtn();
  EXPECT_TRUE(manager->IsActiveUI("WeaponLevelUpPopup"));
  popup->OnClick_SkillLevelUpBtn();
  EXPECT_TRUE(manager->IsActiveUI("WeaponSkillLevelUpPopup")) << "another one can be used up";

  // Without this, the level-up popup opened above would still be there and satisfy the check
  // below.
  manager->HideAll();
  account().WeaponArmoryData->ArmoryWeaponUIDList = {70};
  show(manager, 70)->OnClick_EnchantPopup();
  EXPECT_FALSE(manager->IsActiveUI("WeaponEnchantPopup")) << "it is in the armory";
  // Being in the armory bars enchanting but not levelling up. The pointer from the first show
  // still serves, since hiding a screen doesn't destroy it.
  popup->OnClick_LevelUpBtn();
  EXPECT_TRUE(manager->IsActiveUI("WeaponLevelUpPopup"));

  manager->HideAll();
  show(manager, -1, 3)->OnClick_LevelUpBtn();
  EXPECT_FALSE(manager->IsActiveUI("WeaponLevelUpPopup")) << "nobody owns it";
}

TEST_F(ThingInfos, LeafThroughWhatTheBagShows) {
  FManager* manager = open();
  manager->ShowUI("ItemPanel", false);
  auto* bag = manager->GetUI<UIItemPanel>("ItemPanel");
  bag->InitComponent();
  // The bag decides the order, so the checks go by place in this list and not by uid.
  const std::vector<int64_t> shown = bag->Shown();
  ASSERT_EQ(shown.size(), 3U);
  auto* popup = show(manager, shown[0]);
  const auto current = [] { return UIValue::Instance()->GetValue<EParamType::WeaponUID>(); };
  // Left from place 0 wraps to place 2; the two steps right then go 2, 0, 1.
  popup->OnClick_Arrow_LBtn();
  EXPECT_EQ(current(), shown[2]) << "round and round";
  popup->OnClick_Arrow_RBtn();
  popup->OnClick_Arrow_RBtn();
  EXPECT_EQ(current(), shown[1]);

  // With four owned and three listed, two steps right from place 1 go to 2 and stay there: neither
  // round to 0 nor on to 73.
  account().WeaponList.push_back(std::make_shared<WeaponData>(73, 3));  // that the bag doesn't show
  popup->OnClick_Arrow_RBtn();
  popup->OnClick_Arrow_RBtn();
  EXPECT_EQ(current(), shown[2]) << "some of them: from the first to the last";
}

TEST_F(ThingInfos, CloseWhenThereIsNothingToTell) {
  FManager* manager = open();
  show(manager, 99);
  // The popup may close a little after it was shown, so some time passes before the check.
  wait(0.1f);
  EXPECT_FALSE(manager->IsActiveUI("WeaponInfoPopup"));
  EXPECT_TRUE(show(manager, -1, 3)->isShown());
}

TEST_F(ThingInfos, TellHowCompleteATeamOfCardsIs) {
  table->CardFormations.fill({{.ID = 1, .CardID1 = 4, .CardID2 = 5}});
  const auto& team = table->CardFormations.rows().front();
  // Worked out anew at each call, because the book grows between the checks.
  const auto state = [&team] {
    const CardTeamState now = StateOfTeam(team);
    return std::tuple(now.isThere, now.isGrown, now.isLoved);
  };
  auto& book = account().CardBookList;
  for (const int32_t id : {4, 5}) {
    EXPECT_EQ(state(), std::tuple(false, false, false)) << "card " << id << " is missing";
    book.emplace_back(std::make_shared<CardBookData>())->TableID = id;
    // Set only after the check, so in the second round card 4 is fully grown and the team still
    // counts for nothing without card 5.
    book.back()->DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  }
  EXPECT_EQ(state(), std::tuple(true, true, false));
  for (const auto& entry : book) entry->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  EXPECT_TRUE(StateOfTeam(team).IsComplete());
}

// A way that leads nowhere, or where one is already, doesn't leave an empty lobby.
TEST_F(ThingInfos, WaysEndWhereThePlayerStays) {
  FManager* manager = start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
                            screen("StoryPanel", "Panel") + ", " + screen("StageDetailPopup", "Popup"));
  const auto ways = std::make_shared<::GameClientTable>();
  // No screen of this scene has that name, so the way can't be followed.
  ways->Acquisitions.fill({{.GroupID = 1, .Type = "UIPANEL", .Value1 = "NOWHERE"}});
  account().GameClientTable = ways;
  manager->ShowUI("StoryPanel", false);
  manager->ShowUI("StageDetailPopup", false);
  auto* unit = create("Ways")->add<UIAcquisitionInfoUnit>();
  unit->UpdateSlot(1);
  unit->OnClick_AcquisitionBtn(0);
  EXPECT_TRUE(manager->IsActiveUI("StoryPanel"));
  // The popup on top goes, and the panel beneath it is what the player is left with.
  EXPECT_FALSE(manager->IsActiveUI("StageDetailPopup"));
}

}  // namespace
