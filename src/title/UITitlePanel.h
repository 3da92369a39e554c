#pragma once
// UITitlePanel: what the title shows: logo, prompts, loading bar and the buttons beside them. It forwards
// every tap to TitleUIManager and knows nothing of the sequence.

#include <string>
#include <vector>

#include "core/FComponent.h"
#include "engine/render/video_player.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

struct PktMsgType;

class UITitlePanel : public FComponent {
  CLASS(UITitlePanel, FComponent)

  // --- Set by the template. Only the loading bar and the two prompts must be there.
  Ref<Widget> kTouchtoStartBGSpr;
  Ref<Button> kBtnProgress;  // "touch to continue"
  Ref<Button> kBtnStart;     // "touch to start"
  Ref<Button> kAccountConnectBtn, kRePatchBtn, BtnRePatch;
  Ref<SceneObject> kServerRelocateObj;
  Ref<SceneObject> kLoading;  // while the login runs
  Ref<Widget> kLoadingBarBGSpr;
  Ref<Sprite> kLoadingBarSpr;
  Ref<Label> kLoadingLabel;
  Ref<Label> kVerLabel, kCopyrightLabel;
  Ref<Picture> Logo;
  Ref<Texture> TexLogo, TexLogoJpn;
  Ref<SceneObject> BIJapan, BIGlobal;  // brands of the services
  std::vector<Ref<SceneObject>> ListCharAOS, ListCharIOS;
  Ref<SceneObject> DisableOnClearCache;  // covers all while the data are deleted
  Ref<Label> lbUID;                      // the device's id, after the right taps on two hidden areas
  Ref<Picture> TexPV;                    // shows the video
  Ref<Widget> SprBgPV;                   // behind it; covers the screen
  Ref<Button> BtnSkipPV;
  std::vector<Ref<SceneObject>> HideObjectsWithoutLoadingBar;  // while the synopsis plays
  FIELDS(kTouchtoStartBGSpr, kBtnProgress, kBtnStart, kAccountConnectBtn, kRePatchBtn, BtnRePatch,
         kServerRelocateObj, kLoading, kLoadingBarBGSpr, kLoadingBarSpr, kLoadingLabel, kVerLabel,
         kCopyrightLabel, Logo, TexLogo, TexLogoJpn, BIJapan, BIGlobal, ListCharAOS, ListCharIOS,
         DisableOnClearCache, lbUID, TexPV, SprBgPV, BtnSkipPV, HideObjectsWithoutLoadingBar)

  void Init();
  void ShowVersionWithCopyrightLabel();

  // --- Prompts and the loading bar
  void ShowTouchToStart();
  void HideTouchToStart();
  void ShowTouchToStartProgress();
  void HideTouchToStartProgress();
  void ShowLoading();
  void ShowLoadingBar();
  void HideLoadingBar();

  // --- The promotion video. When it ends or is skipped while the title still downloads, onEnd follows; else
  // the title goes on.
  bool HasPV() const { return mVideoPlayer != nullptr; }
  void PlayPV(const Callback<void()>& onEndCallback);
  void SkipPV();
  void StopPV();   // does nothing when none plays
  void Destroy();  // gives back its memory, before another scene loads
  void HideWithoutLoadingBar() { SetOthersShown(false); }
  void ShowHideObjects() { SetOthersShown(true); }

  // --- Taps
  void OnClick_Progress();
  void OnClick_StartBtn();
  void OnClick_AccountConnectBtn();
  void OnClick_RePatchBtn();
  void OnClick_ServerRelocate();
  void OnBtnHidden01() { OnHiddenTap(1); }
  void OnBtnHidden02() { OnHiddenTap(2); }
  void OnAniEvent_Sound(int32_t index);
  OPERATIONS(OnClick_Progress, OnClick_StartBtn, OnClick_AccountConnectBtn, OnClick_RePatchBtn,
             OnClick_ServerRelocate, OnBtnHidden01, OnBtnHidden02, OnAniEvent_Sound, SkipPV)

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 private:
  void ShowPrompt(bool background, bool start, bool progress);
  void SetRePatchButtons(bool shown);
  void ShowProgress();
  void SetLoading(float fill, const std::string& text);
  void StartRePatch();
  void ShowConnected(const char* screen);
  void OnHiddenTap(int32_t area);
  void InitPV();
  Routine CheckPV();
  void ShowPV(bool shown);
  void SetOthersShown(bool shown);

  std::unique_ptr<VideoPlayer> mVideoPlayer;
  Callback<void()> mOnEndPVCallback;
  bool isPVPlaying_ = false;
  size_t hiddenTaps_ = 0;  // that were right so far
  bool mbRightCommand = true;
};
