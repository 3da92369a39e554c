#pragma once
// UIBookCharInfoPopup: a hero in the book, also one that the player doesn't have: who that is, a word or two,
// a story for friends, and a way to try the hero in the training yard.

#include "lobby/book/UIBookPage.h"

class UIBookCharInfoPopup : public UIBookPage {
  CLASS(UIBookCharInfoPopup, UIBookPage)

  Ref<Picture> kCharTex;  // of RenderTargetChar
  Ref<Label> kCvLabel, kIllustLabel, kTalkLabel;
  Ref<Button> kReplayBtn;  // how the hero arrived
  Ref<SceneObject> LockReplayObj;
  Ref<SceneObject> LockFavorObj;  // on the story
  Ref<Sprite> kFavorNoticeSpr;
  Ref<Label> kFavorLabel;
  Ref<Sprite> kTypeSpr, kMonTypeSpr;
  Ref<Label> kTypeLabel, kMonTypeLabel;
  Ref<Button> kTraingBtn;
  std::vector<Ref<Sprite>> kLockSprList;  // pictures of the locks, which stir now and then
  FIELDS(kCharTex, kCvLabel, kIllustLabel, kTalkLabel, kReplayBtn, LockReplayObj, LockFavorObj,
         kFavorNoticeSpr, kFavorLabel, kTypeSpr, kMonTypeSpr, kTypeLabel, kMonTypeLabel, kTraingBtn,
         kLockSprList)

  void OnClick_FavorBtn();
  void OnClick_ReplayBtn();
  void OnClick_ViewBtn() { ViewCharacter(kCharTex); }
  void OnClick_CvPlayBtn();
  void OnBtnTraining();
  OPERATIONS(OnClick_FavorBtn, OnClick_ReplayBtn, OnClick_ViewBtn, OnClick_CvPlayBtn, OnBtnTraining)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  eBookGroup Group() const override { return eBookGroup::None; }
  std::vector<int32_t> PagesInOrder() const override;  // as the list shows them
  const char* List() const override { return "BookCharListPopup"; }

 private:
  Routine StirLocks();
  const GameTable::Character::Param* row_ = nullptr;
};
