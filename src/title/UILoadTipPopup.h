#pragma once
// UILoadTipPopup: introduces the heroes while the title downloads. The player pages through them, hears their
// voices, and may watch the movies again.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/text_list.h"

class UILoadTipPopup : public FComponent {
  CLASS(UILoadTipPopup, FComponent)

  Ref<Label> kNameLabel, kCvLabel, kIllustLabel, kTalkLabel;
  Ref<TextList> kTextList;
  Ref<Button> kCvPlayBtn, kArrow_LBtn, kArrow_RBtn;
  Ref<Button> BtnPV, BtnSynopsis;         // the movies; hidden when there is nothing to watch
  std::vector<Ref<SceneObject>> kHeroes;  // one is shown at a time
  FIELDS(kNameLabel, kCvLabel, kIllustLabel, kTalkLabel, kTextList, kCvPlayBtn, kArrow_LBtn, kArrow_RBtn,
         BtnPV, BtnSynopsis, kHeroes)

  void OnClick_CvPlayBtn();
  void OnClick_Arrow_LBtn() { Turn(-1); }
  void OnClick_Arrow_RBtn() { Turn(1); }
  void OnBtnPlayPVOnly();
  void OnBtnPlaySynopsisOnly();
  OPERATIONS(OnClick_CvPlayBtn, OnClick_Arrow_LBtn, OnClick_Arrow_RBtn, OnBtnPlayPVOnly,
             OnBtnPlaySynopsisOnly)

  void Renewal(bool bChildren = false) override;
  bool IsBackButton() override { return false; }
  void onShown() override;

 private:
  void Turn(int32_t step);

  int32_t charid_ = 1;  // 1 to 3
};
