#pragma once
// LobbyPicture: the lobby as a picture, with the account's main character in it, for as long as no rooms are
// built.

#include "engine/ui/sprite.h"
#include "lobby/LobbyView.h"

class LobbyPicture : public Component {
  CLASS(LobbyPicture, Component)

  Ref<Picture> kCharacter;
  FIELDS(kCharacter)

  void onCreated() override;

 private:
  class View;
  void ShowMainChar();
  void DecideCharacter();

  bool isLockedAway_ = false;  // until the player is back in the lobby
};
