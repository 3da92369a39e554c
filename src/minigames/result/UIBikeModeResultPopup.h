#pragma once
// BikeModeResultPopup: what came of a game: a race, with a heart for each life that is left, a gallery, with
// its score, or neither. Below stands all that was paid for it. Its only way out leads to the lobby.
//
// UIBikeModeResultPopup is its screen.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/server.h"

struct GamePrize {
  int32_t gold = 0, crystals = 0;
  SharedList<RewardData> things;
};

class BikeModeResultPopup {
 public:
  // Nothing in a scene without it.
  static void Show(bool result, int32_t lifeCnt, const GamePrize& prize);
  static void ScoreResultShot(bool result, int32_t score, const GamePrize& prize);
};

class UIBikeModeResultPopup : public FComponent {
  CLASS(UIBikeModeResultPopup, FComponent)

  Ref<SceneObject> kSuccess, kFailed;
  Ref<Label> kGoldLabel, kCashLabel;
  Ref<SceneObject> kGetCashObj;
  std::vector<Ref<UIGoodsUnit>> kThings;
  Ref<SceneObject> kPlayerHpObjRoot;
  std::vector<Ref<ClipPlayer>> kPlayerHpAnims;  // with the clip "BikeModeReward_HP"; the heart is their child
  Ref<SceneObject> kScoreObj;
  Ref<Label> kScoreLabel;
  float _hpAniStartTime = 2.3f;  // seconds until the first heart
  FIELDS(kSuccess, kFailed, kGoldLabel, kCashLabel, kGetCashObj, kThings, kPlayerHpObjRoot, kPlayerHpAnims,
         kScoreObj, kScoreLabel, _hpAniStartTime)

  void OnClick_ExitBtn();
  OPERATIONS(OnClick_ExitBtn)
  void OnClickClose() override { OnClick_ExitBtn(); }

  void InitBikeResultPopup(bool result, int32_t lifeCnt, const GamePrize& prize);
  void InitScoreResultPopup(bool result, int32_t score, const GamePrize& prize);

 private:
  void Begin(bool result, bool withScore);
  Routine PlaySuccessAni(int32_t lifeCnt, GamePrize prize);
  Routine PlayThrowSuccessAni(int32_t score, GamePrize prize);
  Routine Count(void (UIBikeModeResultPopup::*show)(float), int32_t to);
  Routine ShowPrize(GamePrize prize);
  void ShowGold(float count);
  void ShowScore(float count);
};
