#include "battle/hud/stage_screens.h"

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
  cancelLater(&UIGameStartPanel::Leave);
  callLater(&UIGameStartPanel::Leave, kReadIn);
}

void UIGameFailPanel::onShown() {
  Super::onShown();
  PlayAnimtion(0);
}
