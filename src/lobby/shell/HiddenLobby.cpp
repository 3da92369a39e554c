/*
 * Counts living objects in a static: each constructor hides the lobby's screens, and the
 * destructor that reaches zero shows them again.
 */
#include "lobby/shell/HiddenLobby.h"

#include "lobby/shell/LobbyUIManager.h"

HiddenLobby::HiddenLobby() {
  ++living_;
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->HideTemporaryActiveUI(nullptr);
}

HiddenLobby::~HiddenLobby() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (--living_ == 0 && lobby) lobby->ShowTemporaryActiveUI();
}
