#include "lobby/room/RoomScreen.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(RoomScreen)

bool RoomScreen::Leave(bool isHome) {
  if (isHidden_)
    OnBtnShowUI();
  else
    GoBack(isHome);
  return false;
}

void RoomScreen::ShowInterface(bool show) {
  isHidden_ = !show;
  PlayClip(show ? "RoomThemeUI_Show" : "RoomThemeUI_Hide");
}

void RoomScreen::PlayClip(std::string_view name) {
  const int32_t clip = UIAni() ? UIAni()->indexOf(name) : -1;
  if (clip >= 0) LobbyUIManager::Instance()->EnableBlockUI(true, PlayAnimtion(clip));
}

bool RoomScreen::IsRoomTapped() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  return input && input->GetButtonDown(BaseCustomInput::eKeyKind::Select) && !input->IsOverUI();
}
