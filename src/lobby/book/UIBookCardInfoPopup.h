#pragma once
// UIBookCardInfoPopup: a card in the book: its two pictures, what its favour has brought, and its story.

#include "core/widgets/UIGaugeUnit.h"
#include "lobby/book/UIBookPage.h"
#include "net/records/PktMsgType.h"

class UIBookCardInfoPopup : public UIBookPage {
  CLASS(UIBookCardInfoPopup, UIBookPage)

  Ref<Picture> kCardTex;
  Ref<Sprite> kGradeSpr, kCardTypeSpr;
  Ref<Label> kCardTypeLabel;
  Ref<Label> kCvLabel, kIllustLabel, kIllust2Label, kTalkLabel;
  Ref<Button> kCvPlayBtn;
  Ref<SceneObject> LockChangeObj;  // the second picture comes when one of them is fully grown
  Ref<Button> kFavorBtn;           // its story
  Ref<SceneObject> LockFavorObj;
  Ref<Sprite> kFavorNoticeSpr;

  // --- Favour, with a present for each level
  Ref<SceneObject> kGaugeFavorRoot;
  Ref<UIGaugeUnit> kFavorGaugeUnit;
  Ref<Label> kFavorLevelLabel;
  std::vector<Ref<Button>> kFavorRewardList;
  std::vector<Ref<Label>> kFavorRewardCountList;
  std::vector<Ref<Sprite>> kFavorRewardEFFList;  // it can be taken
  FIELDS(kCardTex, kGradeSpr, kCardTypeSpr, kCardTypeLabel, kCvLabel, kIllustLabel, kIllust2Label, kTalkLabel,
         kCvPlayBtn, LockChangeObj, kFavorBtn, LockFavorObj, kFavorNoticeSpr, kGaugeFavorRoot,
         kFavorGaugeUnit, kFavorLevelLabel, kFavorRewardList, kFavorRewardCountList, kFavorRewardEFFList)

  void OnClick_ChangeBtn();
  void OnClick_FavorBtn();
  void OnClick_FavorRewardBtn(int32_t level);  // takes all that can be taken
  void OnClick_CvPlayBtn();
  void OnClick_ViewBtn();
  void OnClick_CardInfoBtn();
  OPERATIONS(OnClick_ChangeBtn, OnClick_FavorBtn, OnClick_FavorRewardBtn, OnClick_CvPlayBtn, OnClick_ViewBtn,
             OnClick_CardInfoBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  bool IsBackButton() override;

 protected:
  eBookGroup Group() const override { return eBookGroup::Supporter; }

 private:
  void ShowFavor();
  void ShowPresents();
  std::string StoryMark() const;
  void OnNetFavorRewardCardBook(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const GameTable::Card::Param* card_ = nullptr;
  Shared<CardBookData> entry_;
  bool showsSecond_ = false;
  std::vector<uint8_t> due_;  // presents, by their bits in the entry
};
