/*
 * Plays the door and calls back once it has run. Showing the screen starts OpenDoor_Check, which
 * hides the main panel, waits for the enter clip, plays the door clip with its sound and after
 * kDoorTime calls the stored callback; with m_autoHide the screen then closes itself.
 */
#include "lobby/shell/LobbyDoorPopup.h"

#include "assets/audio/SoundManager.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(UILobbyDoorPopup)
SCREEN_LAYOUT(UILobbyDoorPopup, {.depth = 800,
                                 .scenes = {"Lobby"},
                                 .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                                 .clips = {{2, {.length = 1}}}})

static constexpr int32_t kEnterClip = 0, kDoorClip = 2;
static constexpr int32_t kDoorSound = 32;
// Equal to the length of clip 2 in the layout, so the callback comes as that clip ends.
static constexpr float kDoorTime = 1;  // seconds

void LobbyDoorPopup::Show(OnDoorPopupCallBack callback, bool autoHide) {
  UILobbyDoorPopup* door = GetDoorPopup();
  if (!door) return;
  LobbyView::Instance().ShowBgChar(false, true);
  door->InitDoorPopup(std::move(callback), autoHide);
}

UILobbyDoorPopup* LobbyDoorPopup::GetDoorPopup() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  FComponent* screen = lobby ? lobby->ShowUI("LobbyDoorPopup", true) : nullptr;
  return screen ? screen->get<UILobbyDoorPopup>() : nullptr;
}

void UILobbyDoorPopup::InitDoorPopup(OnDoorPopupCallBack callback, bool autoHide) {
  CallBackFunc = std::move(callback);
  m_autoHide = autoHide;
}

void UILobbyDoorPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UILobbyDoorPopup::InitComponent() { restart("door", OpenDoor_Check()); }

Routine UILobbyDoorPopup::OpenDoor_Check() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance(); lobby && lobby->IsActiveUI("MainPanel"))
    lobby->HideUI("MainPanel", true);
  // GetDoorPopup shows the screen before Show hands over the callback, so the routine must give
  // way here before it uses it.
  co_await endOfFrame();
  while (IsPlayAnimtion(kEnterClip)) co_await nextFrame();
  PlayAnimtion(kDoorClip);
  PlayUISound(kDoorSound);
  co_await seconds(kDoorTime);
  // Emptied before the call, so that a callback which shows the door again can store its
  // successor.
  std::exchange(CallBackFunc, {})();
  if (m_autoHide) SetUIActive(false, true);
}
