/*
 * Shows the buttons that fit the type in etype_ and hands each press to the scene's director
 * before it closes. SetUIType keeps the type and Renewal turns it into visible buttons. onShown
 * puts the type back to NONE through InitComponent, so a type has to be set after the popup is
 * shown.
 */
#include "lobby/store/presentation/UIDirectorCommonPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/DirectorUIManager.h"

REGISTER_CLASS(UIDirectorCommonPopup)
SCREEN_LAYOUT(UIDirectorCommonPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIDirectorCommonPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIDirectorCommonPopup::SetUIType(eUITYPE type) {
  etype_ = type;
  Renewal();
}

void UIDirectorCommonPopup::SetHero(const GameTable::Character::Param* hero) {
  constexpr int32_t kWord = 500000;  // behind the name
  Utility::SetActive(kHero, hero);
  if (!hero) return;
  FLocalizeString::SetLabel(kNameLabel, hero->Name);
  // A hero whose Name is 12 speaks text 500012.
  FLocalizeString::SetLabel(kTalkLabel, hero->Name + kWord);
}

void UIDirectorCommonPopup::Renewal(bool bChildren) {
  using enum eUITYPE;
  Super::Renewal(bChildren);
  const bool isTapped = etype_ == TAPTONEXT || etype_ == SKIP_TAPTONEXT;
  // SKIP_TAPTONEXT counts for both tests, so it shows two buttons at once.
  setActive(kSkipBtn, etype_ == SKIP || etype_ == SKIP_TAPTONEXT);
  setActive(kConfirmBtn, etype_ == CONFIRM);
  setActive(kTapToNextBtn, isTapped);
  Utility::SetActive(kTapToNext, isTapped);
}

void UIDirectorCommonPopup::GoOn() {
  DirectorUIManager::Instance()->OnClick_Next();
  OnClickClose();
}

void UIDirectorCommonPopup::OnClickClose() {
  Super::OnClickClose();
  LobbyUIManager::Instance()->Renewal("StorePanel");
}
