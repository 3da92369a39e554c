#pragma once
// UIShootingModePanel: the play screen of the shooting gallery. It counts the points and shoots, to the left
// and to the right.
//
// A shot that hits nothing rests its side for a moment. Whenever the screen is shown, all of it begins anew,
// and nothing can be shot before ShootingGameStart.

#include <array>

#include "battle/hud/UISpecialModePanel.h"
#include "battle/hud/floating_numbers.h"
#include "minigames/gallery/ThrowScope.h"

class UIShootingModePanel : public UISpecialModePanel {
  CLASS(UIShootingModePanel, UISpecialModePanel)

  Ref<Label> kScoreLabel, kQualifyLabel;
  Ref<UIButton> kBtnLeftShootingBtn, kBtnRightShootingBtn;
  Ref<UIThrowScope> kLeftScope, kRightScope;
  std::vector<float> kScopeLv;        // their sizes; the last one counts, a single one is how they are drawn
  Ref<SceneObject> kScoreHUDRootObj;  // holds the points that float where a shot has hit
  FIELDS(kScoreLabel, kQualifyLabel, kBtnLeftShootingBtn, kBtnRightShootingBtn, kLeftScope, kRightScope,
         kScopeLv, kScoreHUDRootObj)

  void OnClick_BtnLeftShootingBtn() { Shoot(eScopeDir::Left); }
  void OnClick_BtnRightShootingBtn() { Shoot(eScopeDir::Right); }
  OPERATIONS(OnClick_BtnLeftShootingBtn, OnClick_BtnRightShootingBtn)

  void ShootingGameStart() { _bisGameStart = true; }
  void AddScore(const Vec3& pos, int32_t addScore, int32_t combo);
  int32_t CurrentScore() const { return _currentScore; }

  void InitComponent() override;
  void onShown() override;
  void onFrame() override;

 protected:
  void OnLeft() override { OnClick_BtnLeftShootingBtn(); }
  void OnRight() override { OnClick_BtnRightShootingBtn(); }

 private:
  bool IsPlaying() const;
  void Shoot(eScopeDir dir);
  void ShowScore(float score);
  void MakeScoreTexts();

  bool _bisGameStart = false;
  int32_t _currentScore = 0;            // the label is a moment behind
  std::array<double, 3> _restsUntil{};  // by eScopeDir
  std::vector<Ref<UIScoreText>> kScoreTextList;
};
