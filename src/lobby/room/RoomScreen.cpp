/*
 * Hides and shows the interface with two clips, and lets isHidden_ decide whether back shows it
 * again or leads on through GoBack.
 */
#include "lobby/room/RoomScreen.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(RoomScreen)

static constexpr std::string_view kShow = "RoomThemeUI_Show", kHide = "RoomThemeUI_Hide";

// A tap on a figure leads on from a hidden interface, too.
void RoomScreen::onShown() {
  // Coming back while hidden jumps to the end of the show clip, without playing it.
  if (std::exchange(isHidden_, false)) SetEndFrameAnimation(UIAni()->indexOf(kShow));
  Super::onShown();
}

bool RoomScreen::Leave(bool isHome) {
  if (isHidden_)
    OnBtnShowUI();
  else
    GoBack(isHome);
  return false;
}

void RoomScreen::ShowInterface(bool show) {
  isHidden_ = !show;
  PlayClip(show ? kShow : kHide);
}

void RoomScreen::PlayClip(std::string_view name) {
  // A missing clip gives -1 and is passed over, so input isn't blocked.
  const int32_t clip = UIAni() ? UIAni()->indexOf(name) : -1;
  if (clip >= 0) LobbyUIManager::Instance()->EnableBlockUI(true, PlayAnimtion(clip));
}

bool RoomScreen::IsRoomTapped() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  return input && input->GetButtonDown(BaseCustomInput::eKeyKind::Select) && !input->IsOverUI();
}
