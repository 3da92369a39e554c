/*
 * Takes the player's shots from keys and buttons, passes them to the gallery and the ring's box,
 * and keeps the score. Both kinds of input end in Shoot, which checks for itself whether the game
 * is running. A hit comes back through the ThrowingManager as AddScore, which raises the total at
 * once and lets the label and a floating text follow.
 */
#include "minigames/gallery/UIShootingModePanel.h"

#include "assets/ResourceMgr.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/util/numbers.h"
#include "minigames/gallery/ThrowingManager.h"

constexpr int32_t kQualifyText = 1046281;

REGISTER_CLASS(UIShootingModePanel)
SCREEN_LAYOUT(UIShootingModePanel, {.scenes = {"event_school_room"}, .values = {{"Type", "Panel"}}})

void UIShootingModePanel::InitComponent() {
  Super::InitComponent();
  _bisGameStart = false;
  _currentScore = 0;
  _restsUntil = {};
  // A count still running would write its old points over the zero below.
  stop("count");
  ShowScore(0);
  if (const World* world = World::Instance(); world && world->StageData)
    FLocalizeString::SetLabel(kQualifyLabel, kQualifyText, world->StageData->ConditionValue);
  MakeScoreTexts();
  BindKeys(kBtnLeftShootingBtn, kBtnRightShootingBtn);
  // With sizes of 1 and 1.4 both rings get 1.4.
  if (kScopeLv.size() < 2) return;
  for (UIThrowScope* scope : {kLeftScope.get(), kRightScope.get()})
    if (scope) scope->SetScopeScale(kScopeLv.back());
}

void UIShootingModePanel::onShown() {
  InitComponent();
  Super::onShown();
}

// --- Shooting

bool UIShootingModePanel::IsPlaying() const {
  const World* world = World::Instance();
  return _bisGameStart && world && !world->IsPause && !world->IsEndGame;
}

void UIShootingModePanel::onFrame() {
  if (IsPlaying()) ReadKeys();
}

void UIShootingModePanel::Shoot(eScopeDir dir) {
  constexpr double kRest = 0.25;
  double& restsUntil = _restsUntil[static_cast<size_t>(dir)];
  ThrowingManager* gallery = ThrowingManager::Instance();
  if (!gallery || !IsPlaying() || time::now() < restsUntil) return;
  gallery->PlayShooting(dir);
  // She has turned and shot by now, even if nothing is hit. Only a shot without a hit, or a side
  // without a scope, has to wait a quarter of a second; the other side stays free.
  const UIThrowScope* scope = dir == eScopeDir::Left ? kLeftScope : kRightScope;
  if (!scope || !scope->kThrowScope || !scope->kThrowScope->ShotThrowTarget())
    restsUntil = time::now() + kRest;
}

// --- Points

void UIShootingModePanel::MakeScoreTexts() {
  constexpr size_t kCount = 10;
  const auto* original = ResourceMgr::LoadFromAssetBundle<SceneObject>("ui", "UI/ScoreText.prefab");
  // Fills up to ten and no further, so showing the screen again makes no more of them.
  while (original && kScoreHUDRootObj && kScoreTextList.size() < kCount)
    kScoreTextList.emplace_back(instantiate(original, kScoreHUDRootObj)->get<UIScoreText>());
}

void UIShootingModePanel::ShowScore(float score) {
  FLocalizeString::SetLabel(kScoreLabel, "{0:#,##0}", toInt(score));
}

void UIShootingModePanel::AddScore(const Vec3& pos, int32_t addScore, int32_t combo) {
  constexpr float kCounting = 0.2f;  // seconds
  const auto before = static_cast<float>(_currentScore);
  _currentScore += addScore;
  // If the label is still counting towards 100 when 50 more come, it jumps to 100 and then counts
  // to 150.
  ShowScore(before);
  restart("count", Utility::UpdateCoroutineValue({this, &UIShootingModePanel::ShowScore}, before,
                                                 static_cast<float>(_currentScore), kCounting));
  const auto isFree = [](const Ref<UIScoreText>& text) { return text && text->IsHide; };
  const auto text = std::ranges::find_if(kScoreTextList, isFree);
  // With no text free the points count all the same, they just don't float. There are texts only
  // if kScoreHUDRootObj was set, so it can be used here.
  if (text != kScoreTextList.end())
    (*text)->ShowScore(addScore, combo, PlaceOnScreen(*kScoreHUDRootObj, pos));
}
