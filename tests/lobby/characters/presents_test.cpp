// Presents for a hero, with the program's own content and a game server beside it: picking them, waiting for
// the answer, and every way back.

#include "lobby/characters/favour/UICharFavorLevelUpPopup.h"
#include "lobby/characters/favour/UICharGiveGiftPopup.h"
#include "lobby/characters/favour/UICharInfoTabCharFavorPanel.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

// Gives presents to hero 1 in the running program and follows the popup from picking to closing.
// openPopup() leads there through the favour page, and give() picks, sends and waits until the
// hero's data shows the answer. After that the popup plays its box and reports the levels reached,
// and the two tests leave this by different ways: one waits for each report, the other hurries
// with the escape key. What popup() and level() return is null while the screen in question isn't
// active, so the tests wait for them before pressing anything.
class HeroPresents : public WholeProgramTest {
 protected:
  static CharData& velsa() { return *account().GetCharData(1); }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UICharGiveGiftPopup* popup() {
    return lobby().GetActiveUI<UICharGiveGiftPopup>("CharGiveGiftPopup");
  }
  static auto* level() { return lobby().GetActiveUI<UICharFavorLevelUpPopup>("CharFavorLevelUpPopup"); }
  static bool isCalled() {  // by a dot, to the page of presents
    NotificationManager& notices = *NotificationManager::Instance();
    constexpr auto kPage = NotificationManager::eTYPE::ITEM_TAB_FAVOR;
    return notices.kNoticeSprList[toNumber(kPage)]->object()->activeSelf();
  }
  static int32_t picked() {
    int32_t count = 0;
    // An entry can stand for several of the same present, so the counts are added and not the
    // entries.
    for (const auto& gift : popup()->SelItemDataList()) count += gift->Count;
    return count;
  }

  void openPopup() {
    constexpr auto kPage = UICharInfoPanel::eCHARINFOTAB::FAVOR;
    UIValue::Instance()->SetValue<EParamType::CharSelUID>(1);
    UIValue::Instance()->SetValue<EParamType::CharSelTableID>(1);
    UIValue::Instance()->SetValue<EParamType::CharInfoTab>(toNumber(kPage));
    lobby().SetPanelType(ePANELTYPE::CHARINFO);
    // Gives the page only once it is open and null until then, so the same lambda serves for the
    // wait and for the press after it.
    const auto page = [] {
      const auto* panel = lobby().GetActiveUI<UICharInfoPanel>("CharInfoPanel");
      auto* found = panel ? panel->PageOf<UICharInfoTabCharFavorPanel>(kPage) : nullptr;
      return found && found->isOpen() ? found : nullptr;
    };
    ASSERT_TRUE(until(page));
    page()->OnClick_GiftBtn();
    ASSERT_TRUE(until([] { return popup() && popup()->isOpen(); }));
  }
  void give() {
    popup()->OnClick_AutoSelect();
    popup()->OnClick_GiftBtn();
    // The hero must have had no favour before, or this would be true before the answer came.
    ASSERT_TRUE(until([] { return velsa().FavorExp > 0; }));
  }
};

TEST_F(HeroPresents, RaiseHerFavourStepByStep) {
  ASSERT_TRUE(goHome());
  openPopup();
  EXPECT_TRUE(isCalled());
  // The dot changes only when the notices are checked again, so it could still be seen a moment
  // ago with the popup open.
  NotificationManager::Instance()->CheckNotification();
  EXPECT_FALSE(isCalled()) << "the hero's own page asks for it";
  popup()->OnClick_AutoSelect();
  EXPECT_EQ(picked(), 5) << "so many a day";
  // Five are picked already, so one more has to be turned down.
  EXPECT_FALSE(popup()->SetFavorMatItem(*account().ItemList.back(), 1, true));

  // The refusal is used up by one request, and the same presents go through in give() below.
  server.world.troubles.emplace(GlobalC2S::Common::ReqGivePresentChar, Trouble::Refuse);
  popup()->OnClick_GiftBtn();
  ASSERT_TRUE(until(isAsked));
  answer();
  EXPECT_EQ(picked(), 5) << "a refusal changes nothing";

  give();
  // Leaving is refused while the box plays, and the button to skip isn't offered yet either.
  EXPECT_FALSE(popup()->FavorExit()) << "the box can't be hurried";
  EXPECT_FALSE(popup()->kGiftAnimSkipBtn->object()->activeSelf());
  const int32_t reached = velsa().FavorLevel;
  // The presents must raise her by at least two levels, or the loop couldn't show that each level
  // has its own report.
  ASSERT_GE(reached, 2);
  for (int32_t i = 1; i <= reached; ++i) {
    ASSERT_TRUE(until(level)) << i;
    EXPECT_EQ(level()->kLevelUpNextLabel->text(), fillIn("Lv {0}", i));
    // The next report comes only after this one is closed, so the loop has to close it before
    // waiting again.
    level()->OnClick_BackBtn();
    EXPECT_FALSE(level());
  }
  // The return of the gift button marks the end of the show; from here on leaving is allowed.
  ASSERT_TRUE(until([] { return popup()->kGiftBtn->object()->activeSelf(); }));
  EXPECT_TRUE(popup()->FavorExit());
  EXPECT_TRUE(until([] { return !popup(); }));
}

TEST_F(HeroPresents, TellOfOneLevelWhenSheIsHurried) {
  ASSERT_TRUE(goHome());
  openPopup();
  give();
  // Before this button appears the box can't be hurried, so escape would do nothing yet.
  ASSERT_TRUE(until([] { return popup()->kGiftAnimSkipBtn->object()->activeSelf(); }));
  // Escape skips the rest, and instead of a report for each level there is one for the level
  // finally reached.
  lobby().OnEscape();
  ASSERT_TRUE(level());
  EXPECT_EQ(level()->kLevelUpNextLabel->text(), fillIn("Lv {0}", velsa().FavorLevel));
  lobby().OnEscape();
  EXPECT_FALSE(level());
  EXPECT_TRUE(popup()) << "one step at a time";
  // Each press closes one layer: first the report, now the popup. The character panel beneath must
  // stay.
  lobby().OnEscape();
  EXPECT_TRUE(until([] { return !popup(); }));
  EXPECT_TRUE(lobby().IsActiveUI("CharInfoPanel"));
}

}  // namespace
