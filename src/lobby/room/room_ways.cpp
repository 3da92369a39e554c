/*
 * Leads between furnished rooms, the lobby and the shop by calling the account, LobbyView and the
 * screens in turn. Going home runs through LobbyDoorPopup, which gets the move itself as a
 * callback. OfferOf finds what ShowOffer then shows.
 */
#include "lobby/room/room_ways.h"

#include "assets/audio/SoundManager.h"
#include "lobby/LobbyView.h"
#include "lobby/room/UIFigureRoomPanel.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/UIBuyRoomPopup.h"
#include "state/GameInfo.h"

namespace RoomWays {

void Enter(int32_t theme) {
  account().UseRoomDataMoveRoom(theme);
  LobbyView::Instance().MoveToRoom(theme);
}

static void doorToLobby() {
  LobbyView& place = LobbyView::Instance();
  SoundManager::Instance()->PlayBgm(place.GetCurrentBGMID(), 1, true);
  place.MoveToLobby();
  LobbyUIManager* screens = LobbyUIManager::Instance();
  screens->SetUICameraMultiTouch(false);
  screens->SetPanelType(ePANELTYPE::MAIN);
}

void GoHome() {
  SoundManager& sounds = *SoundManager::Instance();
  // Music that the lobby plays as well runs on; any other stops before the door is shown.
  if (sounds.BGMID != LobbyView::Instance().GetCurrentBGMID()) sounds.StopBgm();
  LobbyDoorPopup::Show([] { doorToLobby(); }, true);
}

void Furnish(bool isHome) {
  LobbyUIManager& screens = *LobbyUIManager::Instance();
  screens.SetPanelType(ePANELTYPE::FIGUREROOM);
  auto* furnishing = isHome ? screens.GetUI<UIFigureRoomPanel>("FigureRoomPanel") : nullptr;
  if (furnishing) furnishing->OnBtnBackToLobby();
}

// The first row with both this type and this id wins. The pointer leads into the store's table, or
// is null, which ShowOffer accepts.
const Offer* OfferOf(eREWARDTYPE type, int32_t id) {
  for (const Offer& offer : Rows().StoreRooms)
    if (offer.ProductType == toNumber(type) && offer.ProductIndex == id) return &offer;
  return nullptr;
}

void ShowOffer(FComponent& screen, const Offer* offer, Callback<void()> bought) {
  auto* shop = LobbyUIManager::Instance()->GetUI<UIBuyRoomPopup>("BuyRoomPopup");
  if (shop && offer) shop->Show(screen, *offer, std::move(bought));
}

}  // namespace RoomWays
