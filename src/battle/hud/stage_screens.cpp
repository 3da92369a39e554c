/*
 * Fills the banner and the defeat screen of a stage from the running World. StageNames picks the
 * banner's texts by the kind of battle, and the banner closes itself after a short while. The
 * defeat panel turns the event that ended the battle into a reason and a piece of advice. The
 * third screen is only registered and laid out here.
 */
#include "battle/hud/stage_screens.h"

#include <algorithm>

#include "battle/world/WorldStage.h"
#include "core/FLocalizeString.h"

REGISTER_CLASS(UIGameStartPanel)
REGISTER_CLASS(UIGameFailPanel)
REGISTER_CLASS(UIGameOffPopup)
SCREEN_LAYOUT(UIGameStartPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIGameFailPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIGameOffPopup, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})

StageNames StageNames::ofBattle() {
  constexpr int32_t kFloor = 60607, kPractice = 1395, kAboutPractice = 1396;
  const World* world = World::Instance();
  const auto* stage = dynamic_cast<const WorldStage*>(world);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The tower and the training yard come before the check of StageData, so they get their names
  // even without it.
  if (stage && stage->TowerStageData)
    return {texts.GetText(stage->TowerStageData->Desc),
            texts.GetText(kFloor, texts.GetText(stage->TowerStageData->Name))};
  if (world && world->StageType == eSTAGETYPE::STAGE_TRAINING)
    return {texts.GetText(kAboutPractice), texts.GetText(kPractice)};
  if (!world || !world->StageData) return {"", "Test Scene"};
  return {texts.GetText(world->StageData->Desc), texts.GetText(world->StageData->Name)};
}

void UIGameStartPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto [place, name] = StageNames::ofBattle();
  FLocalizeString::SetLabel(kPlaceLabel, place);
  FLocalizeString::SetLabel(kNameLabel, name);
}

void UIGameStartPanel::onShown() {
  constexpr float kReadIn = 2.2f;  // seconds
  Super::onShown();
  // Shown again within 2.2 s, the banner would otherwise be closed early by the call left from the
  // first time.
  cancelLater(&UIGameStartPanel::Leave);
  callLater(&UIGameStartPanel::Leave, kReadIn);
}

void UIGameFailPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  using enum eEventType;
  struct Reason {
    eEventType event;
    int32_t text, advice;
  };
  // Kept out of the list as the fallback: an event not listed there, or no world at all, reads as
  // the hero's death.
  constexpr Reason kBeaten{EVENT_GAME_PLAYER_DEAD, 1041006, 1041007};
  constexpr Reason kOthers[] = {{EVENT_GAME_PASS_PORTAL, 1041011, 1041012},
                                {EVENT_GAME_OTHER_OBJECT_DEAD, 1041013, 1041014},
                                {EVENT_GAME_END_TIMER, 1041015, 1041016}};
  const World* world = World::Instance();
  // EVENT_GAME_END_TIMER, for one, finds the third entry and shows 1041015 with 1041016.
  const auto* other = std::ranges::find(kOthers, world ? world->EndedBy : EVENT_NONE, &Reason::event);
  const Reason& reason = other == std::end(kOthers) ? kBeaten : *other;
  FLocalizeString::SetLabel(kReasonLabel, reason.text);
  FLocalizeString::SetLabel(kAdviceLabel, reason.advice);
}

void UIGameFailPanel::onShown() {
  Super::onShown();
  PlayAnimtion(0);
}
