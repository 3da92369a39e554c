#pragma once
// UIBookMonsterInfoPopup: one of those who went out, whether the player has met it or not.

#include "lobby/book/UIBookPage.h"

class UIBookMonsterInfoPopup : public UIBookPage {
  CLASS(UIBookMonsterInfoPopup, UIBookPage)

  Ref<Picture> kMonsterTex;  // of RenderTargetChar
  Ref<Label> kCvLabel, kIllustLabel, kTalkLabel;
  Ref<Sprite> kTypeSpr;  // its tribe
  Ref<Label> kTypeLabel;
  FIELDS(kMonsterTex, kCvLabel, kIllustLabel, kTalkLabel, kTypeSpr, kTypeLabel)

  void OnClick_ViewBtn() { ViewCharacter(kMonsterTex); }
  void OnClick_CvPlayBtn() {}  // they don't speak
  OPERATIONS(OnClick_ViewBtn, OnClick_CvPlayBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  eBookGroup Group() const override { return eBookGroup::Monster; }

 private:
  const GameClientTable::BookMonster::Param* monster_ = nullptr;
};
