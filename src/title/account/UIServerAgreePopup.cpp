/*
 * Shows the terms on a web page half a second after the popup appears and leads a player who
 * agrees on to the ID popup. Agreeing sends a request first; only its success closes this popup
 * and opens the next. The web page isn't part of the popup's own objects, so closing and hiding
 * both shut it explicitly.
 */
#include "title/account/UIServerAgreePopup.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/platform/WebView.h"
#include "requests/account.h"
#include "state/GameInfo.h"
#include "title/account/relocation.h"

REGISTER_CLASS(UIServerAgreePopup)
SCREEN_LAYOUT(UIServerAgreePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIServerAgreePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIServerAgreePopup::InitComponent() {
  constexpr int32_t kTermsAddress = 3230;
  restart("page", LoadURLWaitForSeconds(FLocalizeString::Instance()->GetText(kTermsAddress), 0.5f));
}

Routine UIServerAgreePopup::LoadURLWaitForSeconds(std::string strURL, float waitTime) {
  co_await seconds(waitTime);
  const AppMgr& app = *AppMgr::Instance();
  // On a 1920 x 1080 screen with z = 200 and w = 100 the page is 1820 wide and 880 high: w goes
  // with the width, z with the height.
  WebView::Instance().Open(strURL,
                           {WebviewPos.x, WebviewPos.y, static_cast<float>(app.DeviceWidth) - WebviewPos.w,
                            static_cast<float>(app.DeviceHeight) - WebviewPos.z},
                           {this, &FComponent::OnClickClose});
}

void UIServerAgreePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  relocation::ShowCount(LbCount);
}

void UIServerAgreePopup::OnClick_Agree() {
  Send_ReqGetTotalRelocateCntToNotComplete({this, &UIServerAgreePopup::ShowServerIdPopup});
}

void UIServerAgreePopup::ShowServerIdPopup(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  OnClickClose();
  if (manager()) manager()->ShowUI("ServerIDPopup", true);
}

void UIServerAgreePopup::OnClickClose() {
  // A page still waiting its half second would otherwise open over whatever follows the popup.
  stop("page");
  WebView::Instance().Close();  // it lies above the closing clip
  Super::OnClickClose();
}

void UIServerAgreePopup::onHidden() {
  // Covers a popup that is hidden without going through OnClickClose.
  WebView::Instance().Close();
  Super::onHidden();
}
