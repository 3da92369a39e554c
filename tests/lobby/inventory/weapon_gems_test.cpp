// Gems that are tried leave the weapon again unless the player agrees.

#include "lobby/inventory/gems/UIWeaponGemSeletePopup.h"

#include "assets/config/game_config.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

class TriedGems : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    auto config = std::make_shared<GameConfig>();
    config->WeaponGradeSlot = {0, 0, 2};
    config->WeaponGradeSlotWakeInc = {0, 0, 0};
    account().GameConfig = config;
    table->Weapons.fill({{.ID = 1, .Grade = 2}});
    table->Gems.fill({{.ID = 1, .Grade = 1}, {.ID = 2, .Grade = 3}});
    weapon = std::make_shared<WeaponData>(70, 1);
    account().WeaponList = {weapon};
    for (const int64_t uid : {1, 2, 3})
      account().GemList.push_back(std::make_shared<GemData>(uid, uid == 3 ? 2 : 1));
    weapon->SlotGemUID = {1, 2, 0, 0};
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(70);
    UIValue::Instance()->SetValue<EParamType::WeaponGemIndex>(0);
    openTemplates(
        {R"({"name": "WeaponGemSeletePopup", "components": [{"class": "UIWeaponGemSeletePopup", "Type": "Popup"}]})"});
    popup = place("WeaponGemSeletePopup")->get<UIWeaponGemSeletePopup>();
  }
  static GameInfo& account() { return *GameInfo::Instance(); }
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  Shared<WeaponData> weapon;
  UIWeaponGemSeletePopup* popup = nullptr;
};

using Slots = std::array<int64_t, 4>;

TEST_F(TriedGems, MoveWithinAWeaponAndOut) {
  popup->SetSeleteGemUID(2);  // from the second place into the first
  EXPECT_EQ(weapon->SlotGemUID, (Slots{2, 0, 0, 0}));
  popup->SetSeleteGemUID(2);
  EXPECT_EQ(weapon->SlotGemUID, (Slots{0, 0, 0, 0}));
  popup->OnClick_GemAutoEpuipBtn();  // the best one first
  EXPECT_EQ(weapon->SlotGemUID[0], 3);
  EXPECT_NE(weapon->SlotGemUID[1], 0);
}

TEST_F(TriedGems, ComeBackHoweverThePlayerLeaves) {
  popup->OnClick_GemRemoveBtn();
  popup->InitComponent();  // another screen has changed a gem
  EXPECT_EQ(weapon->SlotGemUID, (Slots{1, 2, 0, 0}));
  popup->OnClick_GemRemoveBtn();
  popup->object()->setActive(false);
  EXPECT_EQ(weapon->SlotGemUID, (Slots{1, 2, 0, 0}));
}

}  // namespace
