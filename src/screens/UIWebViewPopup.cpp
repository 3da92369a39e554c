/*
 * Lays a web view over the popup and loads a page into it. Title and address come from the UIValue
 * board, so they must be there before the popup is shown. The first load waits in a routine named
 * "page", which the video button and OnClickClose stop before they go on, so that a late load
 * can't open over what follows.
 */
#include "screens/UIWebViewPopup.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/platform/WebView.h"
#include "engine/store/settings.h"
#include "screens/UIValue.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIWebViewPopup)
SCREEN_LAYOUT(UIWebViewPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIWebViewPopup::onShown() {
  Super::onShown();
  InitComponent();
}

void UIWebViewPopup::InitComponent() {
  UIValue& values = *UIValue::Instance();
  FLocalizeString::SetLabel(kTitleLabel, values.GetValue<EParamType::WebViewTitle>().value_or(""));
  setActive(SprYouTubeNotice, account().IsNewYouTubeLink());
  restart("page", LoadURLWaitForSeconds(values.GetValue<EParamType::WebViewAddr>().value_or(""), 0.5f));
}

// The address is taken by value: the routine outlives its caller, and a reference would dangle
// after the wait.
Routine UIWebViewPopup::LoadURLWaitForSeconds(std::string strURL, float waitTime) {
  constexpr float kPageTop = 150;
  co_await seconds(waitTime);
  LoadURL(strURL, kPageTop);
}

// On a device of 1080 by 1920, a top of 150 gives a view at x 50, 980 wide and 1720 high, which
// leaves 50 free at the left, the right and the bottom.
void UIWebViewPopup::LoadURL(const std::string& strURL, float top) {
  constexpr float kEdge = 50;
  const AppMgr& app = *AppMgr::Instance();
  WebView::Instance().Open(strURL,
                           {kEdge, top, static_cast<float>(app.DeviceWidth) - 2 * kEdge,
                            static_cast<float>(app.DeviceHeight) - top - kEdge},
                           {this, &FComponent::OnClickClose});
}

void UIWebViewPopup::OnBtnYouTube() {
  constexpr float kVideoTop = 100;
  const std::string& video = account().YouTubeLink;
  setActive(SprYouTubeNotice, false);
  settings::setText("YOUTUBE_LINK", video);
  // A page still in its half second of waiting would otherwise load over the video.
  stop("page");
  LoadURL(video, kVideoTop);
}

void UIWebViewPopup::OnClick_BackBtn() {
  if (!WebView::Instance().GoBack()) OnClickClose();
}

void UIWebViewPopup::OnClickClose() {
  stop("page");
  WebView::Instance().Close();  // it lies above the closing clip
  Super::OnClickClose();
}

// Covers a hiding that didn't come through OnClickClose.
void UIWebViewPopup::onHidden() {
  WebView::Instance().Close();
  Super::onHidden();
}

// The notice may open in this very popup, so it waits until the closing has ended.
void UIWebViewPopup::OnClose() {
  Super::OnClose();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  GameSupport::OpenWebView_ServerRelocate(texts.GetText(eTEXTID::TITLE_MOVE),
                                          texts.GetText(eTEXTID::MOVE_ADDRESS));
}
