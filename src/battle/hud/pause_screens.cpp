#include "battle/hud/pause_screens.h"

#include "battle/hud/stage_screens.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIGamePausePopup)
REGISTER_CLASS(UIGamePlayHelpPopup)
SCREEN_LAYOUT(UIGamePausePopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGamePlayHelpPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

static void showCursor(bool shown) {
  const AppMgr* app = AppMgr::Instance();  // none while the program quits
  if (BaseCustomInput* input = app ? app->CustomInput.get() : nullptr) input->ShowCursor(shown);
}

// --- The pause

void UIGamePausePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto [place, name] = StageNames::ofBattle();
  FLocalizeString::SetLabel(lbChapter, place);
  FLocalizeString::SetLabel(lbTitle, name);
}

void UIGamePausePopup::onShown() {
  if (World* world = World::Instance()) world->Pause(true, true, nullptr, false);
  Super::onShown();
  showCursor(true);
}

void UIGamePausePopup::onHidden() {
  Super::onHidden();
  showCursor(false);
}

void UIGamePausePopup::OnClick_Close() {
  SetUIActive(false, false);
  if (World* world = World::Instance()) world->Pause(false, true, nullptr, false);
}

void UIGamePausePopup::OnClick_HelpBtn() {
  UIValue::Instance()->SetValue<EParamType::ShowHelpPopupInPausePopup>(true);
  if (manager()) manager()->ShowUI("GamePlayHelpPopup");
}

void UIGamePausePopup::OnClick_Effects() {
  if (manager()) manager()->ShowUI("GameBuffDebuffinfoPopup");
}

void UIGamePausePopup::OnClick_ToLobby() {
  constexpr int32_t kAskToLeave = 3123, kLessonFirst = 3127;
  if (GameSupport::IsInGameTutorial())
    return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kLessonFirst, {this, &UIGamePausePopup::OnClick_Close});
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kAskToLeave, {this, &UIGamePausePopup::GoToLobby}, {}, false);
}

void UIGamePausePopup::GoToLobby() {
  FSaveData::Instance()->RemoveStageData(false);
  SetUIActive(false, false);
  if (World* world = World::Instance()) world->ToLobby();
}

// --- How to fight

void UIGamePlayHelpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  for (const Move& move : kMoves)
    if (move.place) move.place->Show(move.command);
}

void UIGamePlayHelpPopup::OnClickClose() {
  if (World* world = World::Instance()) world->OnCloseHelpPopup();
  Super::OnClickClose();
}
