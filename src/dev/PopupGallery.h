#pragma once
// The place to look at the boxes, toasts and notices that every scene has, and to see how they follow each
// other.

#include "core/FComponent.h"
#include "engine/ui/label.h"

class UIPopupGallery : public FComponent {
  CLASS(UIPopupGallery, FComponent)

  Ref<Label> kAnswersLabel;  // in their order
  FIELDS(kAnswersLabel)

  void OnClick_Notice();
  void OnClick_Questions();  // three at once
  void OnClick_Item();
  void OnClick_Long();
  void OnClick_Timer();
  void OnClick_Toast();
  void OnClick_Notify();
  void OnClick_News();
  void OnClick_Door();
  void OnClick_Wait();
  void OnClick_Lobby();
  OPERATIONS(OnClick_Notice, OnClick_Questions, OnClick_Item, OnClick_Long, OnClick_Timer, OnClick_Toast,
             OnClick_Notify, OnClick_News, OnClick_Door, OnClick_Wait, OnClick_Lobby)

 private:
  Callback<void()> Note(const char* answer);
  void EndWait();
};
