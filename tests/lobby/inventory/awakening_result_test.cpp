// The result of an awakening shows the step before, and the new mark when its clip comes to it.

#include "assets/config/game_config.h"
#include "lobby/inventory/skill_growth/UIGradeUpResultPopups.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// A bare lobby is started with one weapon that already stands at Wake 2, and the result popup is
// shown over it from a small JSON template. SetUp puts the table row, the weapon and its UID in
// place before ShowUI, since the tests read the popup right after it. One test fires the animation
// event by hand and compares the mark before and after; the other confirms and looks for the
// closed flag.
class AwakeningResult : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    account().GameConfig = std::make_shared<::GameConfig>();
    table->Weapons.fill({{.ID = 1, .Grade = 2}});
    const auto& weapon = account().WeaponList.emplace_back(std::make_shared<WeaponData>(10, 1));
    // This is the state after the awakening, so the popup has to start one step back: 2 gives
    // itemwake_01 first.
    weapon->Wake = 2;
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(10);
    const std::string popup =
        R"({"name": "ResultWeaponGradeUpPopup", "active": false, "components": [{"class": "Panel"},)"
        R"( {"class": "UIResultWeaponGradeUpPopup", "Type": "Popup", "kWeaponWakeSpr": "Mark",)"
        R"( "kWeaponWakeEff": "Light"}], "children": [{"name": "Mark", "components": [{"class": "Sprite"}]},)"
        R"( {"name": "Light", "position": [5, 50]}]})";
    lobby = start(AppMgr::eSceneType::Lobby, "LobbyUIManager", popup);
    lobby->ShowUI("ResultWeaponGradeUpPopup", false);
    result = lobby->GetUI<UIResultWeaponGradeUpPopup>("ResultWeaponGradeUpPopup");
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  FManager* lobby = nullptr;
  UIResultWeaponGradeUpPopup* result = nullptr;
};

TEST_F(AwakeningResult, ComesToTheNewMark) {
  const auto* mark = result->object()->find("Mark")->get<Sprite>();
  EXPECT_EQ(mark->spriteName(), "itemwake_01");
  // The template puts Light at y 50, so the popup itself must have moved it down by 22.
  EXPECT_FLOAT_EQ(result->object()->find("Light")->position().y, 28) << "at the second one";
  result->UIAniEventChangeIcon();
  EXPECT_EQ(mark->spriteName(), "itemwake_02");
}

TEST_F(AwakeningResult, ClosesByItselfWithoutAScene) {
  result->OnClick_ConfirmBtn();
  EXPECT_TRUE(result->bClose());
}

}  // namespace
