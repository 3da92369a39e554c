// Everything that can be pressed in town does something, and whatever names a screen finds it.

#include "core/AppMgr.h"
#include "core/widgets/UIButton.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UITopPanel.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/account.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

class WaysThroughTown : public WholeProgramTest {};

// Builds the path from the root down by calling itself on the parent first, so a failed check says
// which button it means.
std::string pathOf(const SceneObject& object) {
  const SceneObject* parent = object.parent();
  return (parent ? pathOf(*parent) + "/" : "") + object.name;
}

// Templates bring buttons that not every screen has: those are hidden in it from the start.
bool isLeftOut(const SceneObject& object) {
  // Climbs until it meets a hidden object or the screen itself. The screen's own state is not
  // looked at, because a closed screen is hidden too and its buttons still have to work once it
  // opens.
  return !object.get<FComponent>() &&
         (!object.activeSelf() || (object.parent() && isLeftOut(*object.parent())));
}

TEST_F(WaysThroughTown, LeadSomewhere) {
  ASSERT_TRUE(beginAtHome());
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  for (const Button* button : lobby.object()->getAllInChildren<Button>()) {
    // A disabled button passes as it is; any other needs at least one handler among the four
    // events, or has to be left out.
    const bool isBound = !button->enabled() || !button->clicked.empty() || !button->pressed.empty() ||
                         !button->released.empty() || !button->held.empty();
    EXPECT_TRUE(isBound || isLeftOut(*button->object())) << pathOf(*button->object());
  }
  // A panel may have no screen named for it, but a screen that is named must be there.
  for (const auto& panel : enumEntries<ePANELTYPE>())
    EXPECT_TRUE(lobby_panels::Of(panel.value).screen.empty() || lobby_panels::Exists(panel.value))
        << panel.name;
  for (const auto& way : account().GameClientTable->Acquisitions.rows()) {
    // Value1 is the name of a popup or of a panel, depending on the type, so each is looked up in
    // its own way.
    const bool isThere = way.Type == "UIPOPUP"
                             ? lobby.GetUI(way.Value1) != nullptr
                             : lobby_panels::Exists(LobbyUIManager::GetPanelType(way.Value1));
    EXPECT_TRUE(isThere) << way.GroupID << ' ' << way.Value1;
  }

  Send_ReqAccountCodeReward(nullptr);
  frames(10);
  EXPECT_TRUE(lobby.IsActiveUI("MessageToastPopup")) << "whoever plays without a server is told so";
}

TEST_F(WaysThroughTown, ToAnotherServerOnlyWithAPageAboutIt) {
  ASSERT_TRUE(beginAtHome());
  AppMgr& app = *AppMgr::Instance();
  app.configData->m_ServiceType = Config::eServiceType::Japan;
  app.AddContentFlag(eContentType::SERVER_RELOCATE);
  auto* bar = LobbyUIManager::Instance()->GetActiveUI<UITopPanel>("TopPanel");
  // The bar was set up before the service type and the flag changed, so it has to work out its
  // button again.
  bar->InitServerRelocate();
  EXPECT_FALSE(bar->kServerRelocateObj->activeSelf()) << "its publisher has given no address";
}

}  // namespace
