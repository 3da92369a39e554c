#pragma once
// UITutorialPopup: leads new players through the lobby, and everybody once through each feature. Somebody
// says a few words, the screen grows dark, and a light rests on what to press.
//
// Its steps are rows of the table Tutorial, one after the other from the one that the board names
// (TutorialState and TutorialStep). The player presses the light, or anywhere; what that presses in the
// lobby stands in tutorial_actions.cpp. Where a server has to answer, the next step comes with the screen's
// GameSupport::TutorialNext(). If nothing comes of it, the player gets the step again.

#include "core/FComponent.h"
#include "core/widgets/FMask.h"
#include "engine/ui/label.h"
#include "engine/ui/tween.h"
#include "lobby/stages/tutorial/tutorial_actions.h"

class UITutorialPopup : public FComponent {
  CLASS(UITutorialPopup, FComponent)

  Ref<FMask> kMask;  // draws the dark and the lights in it, which the next one shows
  Ref<Picture> kBlindTexture;
  std::vector<Ref<SceneObject>> kInfoList;  // all that a step shows
  Ref<SceneObject> kDesc;                   // the words, and who says them
  Ref<Widget> kCharSpr;
  Ref<Label> kText;
  Ref<Widget> kTextBGSpr;
  Ref<Button> kMaskBtn, kBGBtn;  // over the light, and over everything
  Ref<Widget> kRound;            // around the light
  Ref<Tween> kHand;              // lies below it
  Ref<Widget> kTouchSpr;         // the player may press anywhere
  Ref<Button> BtnTutorialSkip;
  FIELDS(kMask, kBlindTexture, kInfoList, kDesc, kCharSpr, kText, kTextBGSpr, kMaskBtn, kBGBtn, kRound, kHand,
         kTouchSpr, BtnTutorialSkip)

  static UITutorialPopup* Open();  // null while nobody is led

  void Next();  // the step is done
  void HideTutorialSkipButton() { setActive(BtnTutorialSkip, false); }
  const TutorialRow* TutorialData() const { return step_; }  // null until the first one is shown

  void OnClickMaskBtn();
  void OnClickBG();
  void OnBtnTutorialSkip();
  OPERATIONS(OnClickMaskBtn, OnClickBG, OnBtnTutorialSkip)

  void SetUIActive(bool bActive, bool bAnimation = true) override;
  bool IsBackButton() override { return false; }
  void onShown() override;
  void onHidden() override;
  void onLateFrame() override;

 private:
  void Begin();
  void Darken();
  void SetTutorial();
  void ShowWords();
  void ShowLight();
  void ShowHand();
  void SetMaskPosition();
  void ShowInfo(bool bShow);
  void TakeTouches(bool atLight, bool anywhere);

  void NextTutorial();
  Routine WaitForAnswer(int32_t progress);
  int32_t LastVisibleStep() const;
  void End();

  void StartTutorialSkip();
  void OnSkipTutorial(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t tutorialid_ = -1;  // of the row
  const TutorialRow* step_ = nullptr;
  bool isDone_ = false;         // it was pressed, and the next one isn't there yet
  Ref<SceneObject> target_;     // the light lies on it
  Ref<RenderTexture> picture_;  // of the mask
  float oldtimescale_ = 1;
};
