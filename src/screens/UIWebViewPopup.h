#pragma once
// UIWebViewPopup: a web page inside the game: notices, help, terms. GameSupport::OpenWebView opens it. The
// back key doesn't close it; its own back button leads through the page's history first.

#include "core/FComponent.h"
#include "engine/ui/label.h"

class UIWebViewPopup : public FComponent {
  CLASS(UIWebViewPopup, FComponent)

  Ref<Label> kTitleLabel;
  Ref<Widget> SprYouTubeNotice;  // marks a new video
  Ref<Button> kCloseBtn;
  FIELDS(kTitleLabel, SprYouTubeNotice, kCloseBtn)

  void OnBtnYouTube();
  void OnClick_CloseBtn() { OnClickClose(); }
  void OnClick_BackBtn();
  OPERATIONS(OnBtnYouTube, OnClick_CloseBtn, OnClick_BackBtn)

  void InitComponent() override;
  bool IsBackButton() override { return false; }
  void OnClickClose() override;
  void OnClose() override;
  void onShown() override;
  void onHidden() override;

 private:
  Routine LoadURLWaitForSeconds(std::string strURL, float waitTime);
  void LoadURL(const std::string& strURL, float top);
};
