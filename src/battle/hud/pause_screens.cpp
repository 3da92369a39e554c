/*
 * Stops and resumes the battle around the pause popup, and fills the page that tells how to fight.
 * Showing the popup pauses the world, but hiding it doesn't resume it: that is done by
 * OnClickClose, so that GoToLobby can close the popup and keep the battle still. The help page
 * picks its texts and keys by the kind of input in use, and tells the world when it is closed.
 */
#include "battle/hud/pause_screens.h"

#include "battle/hud/stage_screens.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/CustomPCInput.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"

REGISTER_CLASS(PausePopup)
REGISTER_CLASS(UIGamePausePopup)
REGISTER_CLASS(UIGamePlayHelpPopup)
SCREEN_LAYOUT(UIGamePausePopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGamePlayHelpPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

static void showCursor(bool shown) {
  const AppMgr* app = AppMgr::Instance();  // none while the program quits
  if (BaseCustomInput* input = app ? app->CustomInput.get() : nullptr) input->ShowCursor(shown);
}

// --- The pause

void PausePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto [place, name] = StageNames::ofBattle();
  FLocalizeString::SetLabel(lbChapter, place);
  FLocalizeString::SetLabel(lbTitle, name);
}

void PausePopup::onShown() {
  // The battle stands still before the popup's own showing begins.
  if (World* world = World::Instance()) world->Pause(true, true, nullptr, false);
  Super::onShown();
  showCursor(true);
}

void PausePopup::onHidden() {
  Super::onHidden();
  // Runs for every way of closing, so the cursor is hidden on the way to the lobby too.
  showCursor(false);
}

void PausePopup::OnClickClose() {
  SetUIActive(false, false);
  if (World* world = World::Instance()) world->Pause(false, true, nullptr, false);
}

void PausePopup::OnClick_HelpBtn() {
  // Set before the page is shown, so that it is in place when the page opens.
  UIValue::Instance()->SetValue<EParamType::ShowHelpPopupInPausePopup>(true);
  if (manager()) manager()->ShowUI("GamePlayHelpPopup");
}

void PausePopup::AskToLeave(const Callback<void()>& onLeave, const Callback<void()>& onStay) {
  constexpr int32_t kAskToLeave = 3123, kLessonFirst = 3127;
  const World* world = World::Instance();
  // In a lesson onLeave is dropped, and the one button leads to onStay.
  if (world && world->IsLesson) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kLessonFirst, onStay);
  // The refusal has an empty callback: the player is then back at the pause, and the battle still
  // waits.
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kAskToLeave, onLeave, {}, false);
}

void PausePopup::GoToLobby() {
  SetUIActive(false, false);
  World* world = World::Instance();
  if (!world) return;
  // Needs the stage's id from the world, so it comes before the way to the lobby begins.
  FSaveData::Instance()->EndStageData(world->StageId());
  world->Pause(true, false, nullptr, false);  // nobody is hurt on the way out
  world->ToLobby();
}

void UIGamePausePopup::OnClick_ToLobby() {
  // Staying closes the pause, so after the notice in a lesson the battle goes on.
  AskToLeave({this, &UIGamePausePopup::GoToLobby}, {this, &UIGamePausePopup::OnClick_Close});
}

// --- How to fight

static std::string howToWalk() {
  constexpr int32_t kWithThumbs = 1041176, kWithKeys = 1041177, kWithSticks = 1041178;
  using enum BaseCustomInput::eKeyKind;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  BaseCustomInput* controls = AppMgr::Instance()->CustomInput;
  // No controls at all count as touch.
  if (!controls || controls->InputType == BaseCustomInput::eInputType::Touch)
    return texts.GetText(kWithThumbs);
  if (controls->UseGamePad()) return texts.GetText(kWithSticks);
  std::string keys;
  // Joins the names with spaces in this order, for example "W A S D". A way without a mapping is
  // left out and leaves no double space.
  for (const auto way : {Up, Left, Down, Right})
    if (const auto* key = controls->GetKeyMapping(way))
      keys += (keys.empty() ? "" : " ") + BaseCustomInput::KeyName(key->GetPCKey());
  return texts.GetText(kWithKeys, keys);
}

void UIGamePlayHelpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  ShowKeys();
  // Lets the keys be written again when the mapping changes, without a whole Renewal.
  if (auto* withPad = dynamic_cast<CustomPCInput*>(AppMgr::Instance()->CustomInput.get()))
    withPad->OnKeyMappingCallBack.add({this, &Self::ShowKeys});
  for (const Move& move : kMoves)
    if (move.place) move.place->Show(move.command);
}

void UIGamePlayHelpPopup::onShown() {
  Super::onShown();
  // The cursor is not hidden again here: the pause below may still need it.
  showCursor(true);  // it has a button, and a fight hides the cursor
}

void UIGamePlayHelpPopup::ShowKeys() {
  FLocalizeString::SetLabel(kWalkLabel, howToWalk());
  BaseCustomInput* controls = AppMgr::Instance()->CustomInput;
  // On a touch screen no mapping is looked up, and the places of the keys are left as they are.
  const bool hasKeys = controls && controls->InputType != BaseCustomInput::eInputType::Touch;
  for (const Key& key : kKeys) {
    const auto* mapping = hasKeys ? controls->GetKeyMapping(key.key) : nullptr;
    if (key.place && mapping)
      key.place->ShowKeyMapping(controls->UseGamePad() ? mapping->GetGamePadKey() : mapping->GetPCKey());
  }
}

void UIGamePlayHelpPopup::OnClickClose() {
  // The world hears of it first, while the page is still open.
  if (World* world = World::Instance()) world->OnCloseHelpPopup();
  Super::OnClickClose();
}
