// Gems are tried on a copy of the weapon.

#include "lobby/inventory/gems/UIWeaponGemSeletePopup.h"

#include "assets/config/game_config.h"
#include "lobby/inventory/gems/UIGemOptChangePopup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

class TriedGems : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    auto config = std::make_shared<GameConfig>();
    // The index is the grade: grade 2 opens two places and waking adds none, so of the four
    // entries in SlotGemUID only the first two can be filled.
    config->WeaponGradeSlot = {0, 0, 2};
    config->WeaponGradeSlotWakeInc = {0, 0, 0};
    account().GameConfig = config;
    table->Weapons.fill({{.ID = 1, .Grade = 2}});
    table->Gems.fill({{.ID = 1, .Grade = 1}, {.ID = 2, .Grade = 3}});
    weapon = std::make_shared<WeaponData>(70, 1);
    account().WeaponList = {weapon};
    // Gems 1 and 2 share a row of grade 1, while gem 3 has grade 3 and is the best. The weapon
    // wears the first two, which leaves gem 3 free.
    for (const int64_t uid : {1, 2, 3})
      account().GemList.push_back(std::make_shared<GemData>(uid, uid == 3 ? 2 : 1));
    weapon->SlotGemUID = {1, 2, 0, 0};
    // The weapon and the place are put on the board before the popup is placed, so that it starts
    // with them.
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(70);
    UIValue::Instance()->SetValue<EParamType::WeaponGemIndex>(0);
    openTemplates(
        {R"({"name": "WeaponGemSeletePopup", "components": [{"class": "UIWeaponGemSeletePopup", "Type": "Popup"}]})"});
    popup = place("WeaponGemSeletePopup")->get<UIWeaponGemSeletePopup>();
  }
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  Shared<WeaponData> weapon;
  UIWeaponGemSeletePopup* popup = nullptr;
};

using Slots = std::array<int64_t, 4>;

TEST_F(TriedGems, MoveWithinAWeaponAndOut) {
  popup->OnClick_SeleteBtn(2);  // locked: the first place stays chosen
  // The gem leaves its old place instead of being swapped: {1, 2, 0, 0} becomes {2, 0, 0, 0}, and
  // gem 1 is free again.
  popup->SetSeleteGemUID(2);    // from the second place into the first
  EXPECT_EQ(popup->TriedGems(), (Slots{2, 0, 0, 0}));
  // Setting the gem that already sits in the chosen place takes it out.
  popup->SetSeleteGemUID(2);
  EXPECT_EQ(popup->TriedGems(), (Slots{0, 0, 0, 0}));
  // Gem 3 must come first. The second place may get gem 1 or gem 2, which are of the same grade,
  // so the test only asks that it isn't empty.
  popup->OnClick_GemAutoEpuipBtn();  // the best one first, also of those that were taken out
  EXPECT_EQ(popup->TriedGems()[0], 3);
  EXPECT_NE(popup->TriedGems()[1], 0);
  EXPECT_EQ(weapon->SlotGemUID, (Slots{1, 2, 0, 0})) << "the weapon keeps its own meanwhile";
  // Starting again reads the weapon's own gems and drops what was tried.
  popup->InitComponent();  // another screen has changed a gem
  EXPECT_EQ(popup->TriedGems(), weapon->SlotGemUID);
}

TEST_F(TriedGems, TellWhatTheirOptionsGive) {
  const OpenTexts texts(std::vector<std::pair<int32_t, const char*>>{{5, "{0:0.#}%"}});
  table->Gems.fill({{.ID = 1, .Grade = 1, .RandOptGroup = 1}});
  // A roll adds its number of steps of Value to Min, and the sum is shown in tenths of a percent:
  // 1000 + 5 * 100 = 1500 gives 150%. For the second option 3 * 2.5 = 7.5 gives 0.7%, so the
  // fraction is cut off before the division and not rounded up. The group has no option 3, and the
  // line stays empty.
  table->GemRandOpts.fill({{.GroupID = 1, .ID = 1, .Desc = 5, .Min = 1000, .Value = 100, .RndStep = 10},
                           {.GroupID = 1, .ID = 2, .Desc = 5, .Min = 0, .Value = 2.5f, .RndStep = 10}});
  openTemplates({R"({"name": "Line", "components": [{"class": "UIGemOptUnit", "kTextLabel": "Text"}],
                     "children": [{"name": "Text", "components": [{"class": "Label"}]}]})"});
  auto* line = place("Line")->get<UIGemOptUnit>();
  // This gem is not in the account: the line works from the gem it is handed.
  const GemData gem(9, 1);
  const std::tuple<int32_t, int32_t, const char*> cases[] = {
      {1, 5, "150%"}, {1, 0, "100%"}, {2, 3, "0.7%"}, {3, 3, ""}};
  for (const auto& [option, roll, text] : cases) {
    line->Opt(gem, option, roll);
    EXPECT_EQ(line->kTextLabel->text(), text) << option << " " << roll;
  }
}

// Closed and opened again, it still waits for the player's choice.
TEST_F(TriedGems, OptionsWaitForAChoice) {
  const Shared<GemData> gem = account().GemList[0];
  gem->Wake = 2;
  UIValue::Instance()->SetValue<EParamType::GemUID>(gem->GemUID);
  openTemplates(
      {R"({"name": "GemOptChangePopup", "components": [{"class": "UIGemOptChangePopup", "Type": "Popup", "kLevelUpBtn": "Roll", "kNextSeletBtn": "Take"}],
                     "children": [{"name": "Roll", "components": [{"class": "Widget"}, {"class": "UIButton"}]}, {"name": "Take", "components": [{"class": "Widget"}, {"class": "UIButton"}]}]})"});
  auto* rolls = place("GemOptChangePopup")->get<UIGemOptChangePopup>();
  // Choosing an option is enough to allow a roll. The button for taking a result stays hidden, as
  // there is none yet.
  rolls->OnClick_OptBtn(1);
  EXPECT_TRUE(rolls->kLevelUpBtn->enabled());
  EXPECT_FALSE(rolls->kNextSeletBtn->object()->activeSelf());
  // A result that waits is kept on the gem and not in the popup. Switching the popup off and on
  // makes it work out its buttons from the gem again: no further roll, only taking.
  gem->TempOptIndex = 1;
  rolls->object()->setActive(false);
  rolls->object()->setActive(true);
  EXPECT_FALSE(rolls->kLevelUpBtn->enabled());
  EXPECT_TRUE(rolls->kNextSeletBtn->object()->activeSelf());
}

}  // namespace
