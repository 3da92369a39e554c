// A hero's next star, without a server: what it takes, and what the player sees of it.

#include "lobby/characters/info/UICharGradeUpPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/character_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

using GradeUp = WholeProgramTest;

// Presses the upgrade button twice, once a level short and once at the limit, then tries to leave
// the result screen in two ways. Only its confirm button may close it, and the upgrade popup has
// to go with it.
TEST_F(GradeUp, ShowsTheNewStarUntilThePlayerHasSeenIt) {
  ASSERT_TRUE(beginAtHome());
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  const auto isShown = [&] { return lobby.IsActiveUI("ResultCharGradeUpPopup"); };
  CharData& velsa = *account().GetCharData(account().GetMainCharUID());
  const int32_t grade = velsa.Grade;
  UIValue::Instance()->SetValue<EParamType::CharSelUID>(velsa.CUID);
  // The selected uid is set before the popup is shown, so that it opens for this hero.
  auto& popup = *lobby.GetUI<UICharGradeUpPopup>("CharGradeUpPopup");
  lobby.ShowUI("CharGradeUpPopup");

  // One level below the limit for her grade, the nearest value that must still be refused. A
  // single step further on makes the same press succeed.
  velsa.Level = GameSupport::GetCharMaxLevel(grade) - 1;
  popup.OnClick_UpgradeBtn();
  frames(30);
  EXPECT_EQ(velsa.Grade, grade) << "her level is too low";
  EXPECT_FALSE(isShown());

  ++velsa.Level;
  const int64_t gold = account().UserData->GetGoods(eGOODSTYPE::GOLD);
  popup.OnClick_UpgradeBtn();
  ASSERT_TRUE(until(isShown));
  EXPECT_EQ(velsa.Grade, grade + 1);
  // Asks only for less gold than before, so the test doesn't depend on the price in the content.
  EXPECT_LT(account().UserData->GetGoods(eGOODSTYPE::GOLD), gold);
  lobby.OnEscape();
  frames(30);
  EXPECT_TRUE(isShown()) << "it isn't skipped by accident";
  lobby.GetUI<UIResultCharGradeUpPopup>("ResultCharGradeUpPopup")->OnClick_ConfirmBtn();
  // Closing can take several frames, so this waits; the upgrade popup is looked at after that.
  EXPECT_TRUE(until([&] { return !isShown(); }));
  EXPECT_FALSE(lobby.IsActiveUI("CharGradeUpPopup"));
}

}  // namespace
