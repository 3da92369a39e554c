/*
 * Passes the requests of an object's clips, to show or hide a screen by its name, on to the
 * current FManager, in the lobby and in stages only.
 */
#include "screens/UIAniEvent.h"

#include "screens/common_screens.h"

REGISTER_CLASS(UIAniEvent)

// In other scenes clips open nothing.
static FManager* screens() {
  using enum AppMgr::eSceneType;
  return common_screens::IsOneOf({Lobby, Stage}) ? FManager::Current() : nullptr;
}

void UIAniEvent::UIEventShowUI(const std::string& uiname) {
  if (FManager* manager = screens()) manager->ShowUI(uiname, true);
}

void UIAniEvent::UIEventHideUI(const std::string& uiname) {
  if (FManager* manager = screens()) manager->HideUI(uiname, true);
}

void UIAniEvent::SelfHide() { object()->setActive(false); }
