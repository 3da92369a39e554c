#pragma once
// UISpecialModePanel: the play screen of a stage that is a game of its own: a clock, a pause, and a button
// for each side, which keys and game pad work as well. A scene has one at the most.
//
// Bound keys press no buttons in these stages, so the screen reads them itself, and binding only shows on the
// buttons which keys they are: those of the device that was used last.

#include "core/FComponent.h"
#include "core/widgets/UIButton.h"
#include "engine/time/date_time.h"

class UISpecialModePanel : public FComponent {
  CLASS(UISpecialModePanel, FComponent)

  Ref<Label> kTimeLabel;
  Ref<UIButton> kBtnPause;
  FIELDS(kTimeLabel, kBtnPause)

  float ShowUI(int32_t aniIndex);  // comes in with that clip; gives its length
  void UpdateTime(TimeSpan ts);    // 01:05.42
  virtual void OnBtnPause();       // also the back key, or a player who is called away
  OPERATIONS(OnBtnPause)
  void OnClickClose() override;  // ends the pause

 protected:
  void BindKeys(UIButton* left, UIButton* right);
  void ReadKeys();  // in each frame in which the buttons count
  virtual void OnLeft() = 0;
  virtual void OnRight() = 0;

 private:
  void ShowKeys();
};
