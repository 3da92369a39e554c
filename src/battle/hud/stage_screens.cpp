#include "battle/hud/stage_screens.h"

#include "battle/player/Player.h"
#include "battle/world/WorldStage.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGameStartPanel)
REGISTER_CLASS(UIGamePausePopup)
REGISTER_CLASS(UIGameResultPanel)
SCREEN_LAYOUT(UIGameStartPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIGamePausePopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGameResultPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})

static constexpr auto setLabel = [](Label* label, const auto&... text) {
  FLocalizeString::SetLabel(label, text...);
};

// What the running stage is called, as its row's numbers of texts.
static std::pair<int32_t, int32_t> namesOfStage() {
  const auto* stage = dynamic_cast<const WorldStage*>(World::Instance());
  if (stage && stage->TowerStageData) return {0, stage->TowerStageData->Name};
  if (stage && stage->StageData) return {stage->StageData->Desc, stage->StageData->Name};
  return {};
}

static void showNames(Label* place, Label* name) {
  const auto [placeText, nameText] = namesOfStage();
  setLabel(place, placeText);
  setLabel(name, nameText);
}

// --- The start

void UIGameStartPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  showNames(kPlaceLabel, kNameLabel);
}

void UIGameStartPanel::onShown() {
  constexpr float kReadIn = 2.2f;  // seconds
  Super::onShown();
  cancelLater(&UIGameStartPanel::Leave);
  callLater(&UIGameStartPanel::Leave, kReadIn);
}

// --- The pause

static void showCursor(bool shown) {
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(shown);
}

void UIGamePausePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  showNames(lbChapter, lbTitle);
}

void UIGamePausePopup::onShown() {
  Super::onShown();
  if (World* world = World::Instance()) world->Pause(true, true, nullptr, false);
  showCursor(true);
}

void UIGamePausePopup::OnClick_Close() {
  showCursor(false);
  SetUIActive(false, false);
  if (World* world = World::Instance()) world->Pause(false, true, nullptr, false);
}

void UIGamePausePopup::OnClick_Effects() {
  if (manager()) manager()->ShowUI("GameBuffDebuffinfoPopup");
}

void UIGamePausePopup::OnClick_ToLobby() {
  constexpr int32_t kAskToLeave = 3123;
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kAskToLeave, {this, &UIGamePausePopup::GoToLobby}, {}, false);
}

void UIGamePausePopup::GoToLobby() {
  FSaveData::Instance()->RemoveStageData(false);
  SetUIActive(false, false);
  if (World* world = World::Instance()) world->ToLobby();
}

// --- The result

void UIGameResultPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const World* world = World::Instance();
  if (!world) return;
  const int32_t played = toInt(world->ProgressTime);
  const GameResultData& result = *GameInfo::Instance()->GameResultData;
  setLabel(kTitleLabel, namesOfStage().second);
  setLabel(kTimeLabel, format("{0:00}:{1:00}", played / 60 % 60, played % 60));
  setLabel(kComboLabel, format("{0}", world->Player ? world->Player->maxCombo : 0));
  setLabel(kGoldLabel, format("{0:#,##0}", result.Goods[toNumber(eGOODSTYPE::GOLD)]));
  setLabel(kExpLabel, format("{0:#,##0}", result.UserAfterExp - result.UserBeforeExp));
  RenewalMissions();
}

void UIGameResultPanel::RenewalMissions() {
  const World& world = *World::Instance();
  const auto table = GameInfo::Instance()->GameClientTable;
  std::array<int32_t, 3> ids{};
  if (world.StageData)
    ids = {world.StageData->Mission_00, world.StageData->Mission_01, world.StageData->Mission_02};
  const std::array how{world.Mission01, world.Mission02, world.Mission03};
  for (size_t i = 0; i < kMissionInfoList.size(); ++i) {
    const auto* mission = table && i < ids.size() ? table->FindStageMission(ids[i]) : nullptr;
    if (kMissionInfoList[i]) kMissionInfoList[i]->setActive(mission != nullptr);
    if (!mission) continue;
    if (i < kMissionLabelList.size()) setLabel(kMissionLabelList[i], mission->Desc, mission->ConditionValue);
    if (i < kMissionStarList.size() && kMissionStarList[i])
      kMissionStarList[i]->setActive(how[i] == World::EMissionClearStatus::CLEARED);
  }
}

void UIGameResultPanel::onShown() {
  Super::onShown();
  if (kConfirm) kConfirm->setActive(false);
  restart("StartStage", StartStage());
}

Routine UIGameResultPanel::StartStage() {
  constexpr float kBetween = 0.35f;  // seconds
  co_await seconds(GetOpenAniTime() + 0.2f);
  for (size_t i = 0; i < kMissionStarList.size(); ++i) {
    const World* world = World::Instance();
    if (!world || i >= 3 || !kMissionInfoList[i] || !kMissionInfoList[i]->activeSelf()) continue;
    const auto how = std::array{world->Mission01, world->Mission02, world->Mission03}[i];
    if (how != World::EMissionClearStatus::CLEAR || !kMissionStarList[i]) continue;
    kMissionStarList[i]->setActive(true);
    co_await seconds(kBetween);
  }
  if (kConfirm) kConfirm->setActive(true);
}

void UIGameResultPanel::OnClick_Exit() {
  if (World* world = World::Instance()) world->OnEndResult();
}
