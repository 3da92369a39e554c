#include "minigames/result/UIBikeModeResultPopup.h"

#include "assets/config/game_config.h"
#include "battle/hud/GameUIManager.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/numbers.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(UIBikeModeResultPopup)
SCREEN_LAYOUT(UIBikeModeResultPopup, {.scenes = {"StageRace", "event_school_room"},
                                      .values = {{"Type", "Popup"}},
                                      .counts = {{"kPlayerHpAnims", 5}}})

static UIBikeModeResultPopup* open() {
  FManager* screens = FManager::Current();
  return screens ? dynamic_cast<UIBikeModeResultPopup*>(screens->ShowUI("BikeModeResultPopup")) : nullptr;
}

void BikeModeResultPopup::Show(bool result, int32_t lifeCnt, int32_t goldCnt) {
  if (auto* popup = open()) popup->InitBikeResultPopup(result, lifeCnt, goldCnt);
}
void BikeModeResultPopup::ScoreResultShot(bool result, int32_t score, int32_t goldCnt) {
  if (auto* popup = open()) popup->InitScoreResultPopup(result, score, goldCnt);
}

// --- Its forms

static const sheets::Stage::Param* specialStage() {
  const World* world = World::Instance();
  const auto* stage = world ? world->StageData : nullptr;
  return stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL) ? stage : nullptr;
}

void UIBikeModeResultPopup::Begin(bool result, bool withScore) {
  constexpr int32_t kLostClip = 1, kRace = 1, kGallery = 2;
  Utility::SetActive(kSuccess, result);
  Utility::SetActive(kFailed, !result);
  Utility::SetActive(kScoreObj, withScore);
  Utility::SetActive(kPlayerHpObjRoot, !withScore);
  Utility::SetActive(kGetCashObj, false);
  if (const auto* stage = specialStage(); stage && stage->Chapter == (withScore ? kGallery : kRace))
    FLocalizeString::SetLabel(kCashLabel, "x{0}", CurrentGameConfig().SpecialModeRewardCash);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  if (!result) PlayAnimtion(kLostClip);
}

void UIBikeModeResultPopup::InitBikeResultPopup(bool result, int32_t lifeCnt, int32_t goldCnt) {
  Begin(result, /*withScore=*/false);
  if (result) restart("count", PlaySuccessAni(lifeCnt, goldCnt));
}

void UIBikeModeResultPopup::InitScoreResultPopup(bool result, int32_t score, int32_t goldCnt) {
  Begin(result, /*withScore=*/true);
  if (result) restart("count", PlayThrowSuccessAni(goldCnt, score));
}

// --- Counting

void UIBikeModeResultPopup::ShowGold(float count) {
  FLocalizeString::SetLabel(kGoldLabel, "x{0:#,##0}", toInt(count));
}
void UIBikeModeResultPopup::ShowScore(float count) {
  FLocalizeString::SetLabel(kScoreLabel, "{0:#,##0}", toInt(count));
}

Routine UIBikeModeResultPopup::Count(void (UIBikeModeResultPopup::*show)(float), int32_t to) {
  return Utility::UpdateCoroutineValue({this, show}, 0, static_cast<float>(to), 0.5f);
}

Routine UIBikeModeResultPopup::PlaySuccessAni(int32_t lifeCnt, int32_t goldCnt) {
  ShowGold(0);
  PlayAnimtion(0);
  const auto heart = [](const ClipPlayer* place) { return place ? place->object()->childAt(0) : nullptr; };
  for (const ClipPlayer* place : kPlayerHpAnims) Utility::SetActive(heart(place), false);
  co_await seconds(_hpAniStartTime);
  const size_t hearts = std::min(static_cast<size_t>(std::max(lifeCnt, 0)), kPlayerHpAnims.size());
  for (size_t i = 0; i < hearts; ++i) {
    if (ClipPlayer* place = kPlayerHpAnims[i]) {
      place->play(static_cast<size_t>(std::max(place->indexOf("BikeModeReward_HP"), 0)));
      Utility::SetActive(heart(place), true);
    }
    co_await seconds(0.5f);
  }
  co_await Count(&UIBikeModeResultPopup::ShowGold, goldCnt);
  co_await ShowCash();
}

Routine UIBikeModeResultPopup::PlayThrowSuccessAni(int32_t goldCnt, int32_t score) {
  ShowGold(0);
  ShowScore(0);
  PlayAnimtion(0);
  co_await Count(&UIBikeModeResultPopup::ShowScore, score);
  co_await Count(&UIBikeModeResultPopup::ShowGold, goldCnt);
  co_await ShowCash();
}

Routine UIBikeModeResultPopup::ShowCash() {
  if (!specialStage()) co_return;
  co_await seconds(0.4f);
  Utility::SetActive(kGetCashObj, true);
}

void UIBikeModeResultPopup::OnClick_ExitBtn() {
  if (World* world = World::Instance()) world->ToLobby();
}
