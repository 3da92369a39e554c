#pragma once
// MessageTimerPopup: a question that answers No by itself when its time is over. Further ones wait for their
// turn.

#include <deque>

#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/label.h"

class UIMessageTimerPopup;

class MessageTimerPopup {
 public:
  using Answer = Callback<void()>;

  // `timer` in seconds; 0 for one that waits for ever.
  static void YN(UIText title, UIText text, Answer onYes, Answer onNo = {}, float timer = 0);
  static void CYN(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo = {},
                  float timer = 0);

  static UIMessageTimerPopup* GetMessagePopup();  // null in a scene without one
  static void ShowMessagePopup(bool playAni = true);
  static void ClosePopup();  // at once, and calls nobody
};

class UIMessageTimerPopup : public FComponent {
  CLASS(UIMessageTimerPopup, FComponent)

  using OnClickOKCallBack = MessageTimerPopup::Answer;

  Ref<Label> kTitle, kText;
  Ref<Button> kYesBtn, kNoBtn;
  Ref<Label> kYesLabel, kNoLabel;
  FIELDS(kTitle, kText, kYesBtn, kNoBtn, kYesLabel, kNoLabel)

  struct PopupData {
    std::string strTitle, strText, strYesLabel, strNoLabel;
    OnClickOKCallBack CallBackYes, CallBackNo;
    float fTimer = 0;  // seconds
    bool bAni = true;
  };
  void InitMessagePopup(const PopupData& message);

  void OnClickYes();
  void OnClickNo();
  OPERATIONS(OnClickYes, OnClickNo)

  void OnClickClose() override;
  void OnClose() override;
  void onFrame() override;
  void onHidden() override;

 private:
  void ShowText();
  void ShowNextPopup();
  void Reply(OnClickOKCallBack callback);

  OnClickOKCallBack CallBackYes, CallBackNo;
  std::deque<PopupData> PopupList;
  std::string strText;
  float fTimer = 0;  // seconds that are left; 0 for no countdown
  bool m_Anim = true;
};
