#pragma once
// BikeModeResultPopup: what came of a game: a race, with a heart for each life that is left, a gallery, with
// its score, or neither. Gold counts pieces. Its only way out leads to the lobby.
//
// UIBikeModeResultPopup is its screen.

#include "core/FComponent.h"
#include "engine/ui/label.h"

class BikeModeResultPopup {
 public:
  // Nothing in a scene without it.
  static void Show(bool result, int32_t lifeCnt, int32_t goldCnt);
  static void ScoreResultShot(bool result, int32_t score, int32_t goldCnt);
};

class UIBikeModeResultPopup : public FComponent {
  CLASS(UIBikeModeResultPopup, FComponent)

  Ref<SceneObject> kSuccess, kFailed;
  Ref<Label> kGoldLabel, kCashLabel;
  Ref<SceneObject> kGetCashObj;
  Ref<SceneObject> kPlayerHpObjRoot;
  std::vector<Ref<ClipPlayer>> kPlayerHpAnims;  // with the clip "BikeModeReward_HP"; the heart is their child
  Ref<SceneObject> kScoreObj;
  Ref<Label> kScoreLabel;
  float _hpAniStartTime = 2.3f;  // seconds until the first heart
  FIELDS(kSuccess, kFailed, kGoldLabel, kCashLabel, kGetCashObj, kPlayerHpObjRoot, kPlayerHpAnims, kScoreObj,
         kScoreLabel, _hpAniStartTime)

  void OnClick_ExitBtn();
  OPERATIONS(OnClick_ExitBtn)
  void OnClickClose() override { OnClick_ExitBtn(); }

  void InitBikeResultPopup(bool result, int32_t lifeCnt, int32_t goldCnt);
  void InitScoreResultPopup(bool result, int32_t score, int32_t goldCnt);

 private:
  void Begin(bool result, bool withScore);
  Routine PlaySuccessAni(int32_t lifeCnt, int32_t goldCnt);
  Routine PlayThrowSuccessAni(int32_t goldCnt, int32_t score);
  Routine Count(void (UIBikeModeResultPopup::*show)(float), int32_t to);
  Routine ShowCash();
  void ShowGold(float count);
  void ShowScore(float count);
};
