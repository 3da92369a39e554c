#pragma once
// UIServerAgreePopup: the terms of a move to another edition of the game, on a web page. Who agrees goes on
// to UIServerIDPopup.

#include <memory>

#include "core/FComponent.h"
#include "engine/ui/label.h"

struct PktMsgType;

class UIServerAgreePopup : public FComponent {
  CLASS(UIServerAgreePopup, FComponent)

  // Of the page, in pixels: x and y are its upper left corner, z and w what it is lower and narrower than the
  // screen.
  Vec4 WebviewPos;
  Ref<Label> LbCount;
  FIELDS(WebviewPos, LbCount)

  void OnClick_Agree();
  OPERATIONS(OnClick_Agree)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onShown() override;
  void onHidden() override;

 private:
  Routine LoadURLWaitForSeconds(std::string strURL, float waitTime);
  void ShowServerIdPopup(int32_t result, std::shared_ptr<PktMsgType> msg);
};
