/*
 * Checks that a tutorial step brings up the screen it is about and that the guide to a feature
 * stops once it is recorded as seen. The fixture starts a lobby with a main character, and the
 * tests read back the panel, the popups and the values on the UIValue board.
 */
#include "lobby/shell/tutorial_steps.h"

#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

using namespace GameSupport;

class TutorialSteps : public LobbyTest {
 protected:
  void open() {
    std::string screens = screen("MainPanel", "Panel");
    for (const char* name : {"CharInfoPanel"}) screens += ", " + screen(name, "Panel");
    for (const char* name : {"TutorialPopup", "CharSkillSeletePopup", "MailBoxPopup"})
      screens += ", " + screen(name, "Popup");
    start(AppMgr::eSceneType::Lobby, "LobbyUIManager", screens);
    AppMgr::Instance()->configData->Tutorial = true;  // others switch it off
    auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
    // Both ids become 77, so the main character can be found in the list, and steps about a
    // character must select this one.
    hero->CUID = account().UserData->MainCharUID = 77;
  }
  template <EParamType key>
  static auto value() {
    return UIValue::Instance()->GetValue<key>();
  }
};

TEST_F(TutorialSteps, openAboveTheScreenTheyAreAbout) {
  open();
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  // A step without a tab is not about a character, so no character may be selected for it either.
  const struct {
    eTutorialState state;
    ePANELTYPE panel;
    std::optional<int32_t> tab;
    bool picksSkill;
  } cases[] = {{eTutorialState::TUTORIAL_STATE_CardLevelUp, ePANELTYPE::CHARINFO, 3, false},
               {eTutorialState::TUTORIAL_STATE_Gacha, ePANELTYPE::MAIN, std::nullopt, false},
               {eTutorialState::TUTORIAL_STATE_SkillEquip, ePANELTYPE::CHARINFO, 2, true}};
  for (const auto& c : cases) {
    UIValue::Instance()->ClearParameter();
    // Opened beforehand to prove that the step closes whatever popup was in the way.
    lobby.ShowUI("MailBoxPopup", false);
    account().UserData->SetTutorial(toNumber(c.state), 1);
    ShowTutorial();
    EXPECT_EQ(lobby.PanelType, c.panel);
    EXPECT_FALSE(lobby.IsActiveUI("MailBoxPopup"));
    EXPECT_TRUE(lobby.IsActiveUI("TutorialPopup"));
    EXPECT_EQ(lobby.IsActiveUI("CharSkillSeletePopup"), c.picksSkill);
    EXPECT_EQ(value<EParamType::TutorialState>(), toNumber(c.state));
    EXPECT_EQ(value<EParamType::CharInfoTab>(), c.tab);
    EXPECT_EQ(value<EParamType::CharSelUID>().value_or(0), c.tab ? 77 : 0);
  }
}

TEST_F(TutorialSteps, guideToAFeatureOnce) {
  open();
  TutorialNext();  // no overlay is open
  EXPECT_TRUE(ShowTutorialFlag(eTutorialFlag::WEAPON));
  EXPECT_EQ(value<EParamType::TutorialState>(), 1009);
  // The weapon guide posts state 1009, but it is flag 9 that records it as seen and keeps it from
  // opening again.
  account().UserData->DoOnTutorialFlag(9);
  EXPECT_FALSE(ShowTutorialFlag(eTutorialFlag::WEAPON));
}
