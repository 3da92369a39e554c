/*
 * Looks up the ways to get a thing and takes the player along one of them.
 */
#include "lobby/inventory/ways_to_get.h"

#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/screen_links.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

std::vector<const WayToGet*> WaysToGet(int32_t acquisitionId) {
  const auto& client = account().GameClientTable;
  // Without the client table there are simply no ways to show.
  if (!client) return {};
  return client->FindAllAcquisition([=](const WayToGet& row) { return row.GroupID == acquisitionId; });
}

void FollowWay(const WayToGet& way) {
  constexpr int32_t kNotNow = 3128;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  if (lobby->IsActiveUI("GachaResultPopup")) return MessageToastPopup::Show(kNotNow);
  // Must be read before anything is hidden, as `HideAll` closes the stage's popup too.
  const bool leavesStory = lobby->IsActiveUI("StageDetailPopup") && lobby->IsActiveUI("StoryPanel");
  // Compared after the move: if the panel is still the same, the move led nowhere, and the story
  // that was hidden for it is shown again.
  const ePANELTYPE before = lobby->PanelType;
  if (leavesStory) lobby->HideUI("StoryPanel");
  lobby->HideAll(FComponent::TYPE::Popup, false);
  GameSupport::MoveUI(way.Type, way.Value1, way.Value2, way.Value3);
  // The player may not go there yet, or is there already.
  if (leavesStory && lobby->PanelType == before) lobby->ShowUI("StoryPanel");
}
