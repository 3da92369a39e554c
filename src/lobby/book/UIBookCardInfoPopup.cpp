/*
 * Shows one card of the book together with the player's entry for it, which is null while there is
 * none. InitComponent fetches both, and Renewal draws everything from them, so actions change a
 * state and then call Renewal again. ShowFavor also collects in due_ the presents that can be
 * taken; a click on a present sends that whole list, and the answer redraws the page and shows the
 * rewards. The second picture and the story are open once the entry has the matching flag, or when
 * the book is open to all.
 */
#include "lobby/book/UIBookCardInfoPopup.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "lobby/inventory/info/UICardViewerPopup.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/scenario/UIBookCardCinemaPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/cards.h"
#include "rules/card_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookCardInfoPopup)
SCREEN_LAYOUT(UIBookCardInfoPopup, {.scenes = {"Lobby"},
                                    .values = {{"Type", "Popup"}},
                                    .counts = {{"kFavorRewardList", 5},
                                               {"kFavorRewardCountList", 5},
                                               {"kFavorRewardEFFList", 5},
                                               {"OnClick_FavorRewardBtn", 5}}})

using enum eBookStateFlag;

static constexpr int32_t kGradeWithStory = 3;

// A missing entry counts as having no flag, so callers needn't test for null.
static bool isOn(const Shared<CardBookData>& entry, eBookStateFlag flag) {
  return entry && entry->IsOnFlag(flag);
}

// Place 0 is FAVOR_RWD_GET_1 and place 4 is four values further on, so the flags of the presents
// must stay consecutive in the enum.
static eBookStateFlag takenFlag(size_t place) {
  return static_cast<eBookStateFlag>(toNumber(FAVOR_RWD_GET_1) + static_cast<int32_t>(place));
}

// The page starts with the first picture each time. Both lookups have to be done before Renewal,
// which shows nothing of the card while card_ is null.
void UIBookCardInfoPopup::InitComponent() {
  Super::InitComponent();
  card_ = Rows().FindCard(ItemID());
  entry_ = account().GetCardBookData(ItemID());
  showsSecond_ = false;
}

// A key for each card, such as "NCardBook_Favor_12" for the card 12. Call it only when card_ is
// set.
std::string UIBookCardInfoPopup::StoryMark() const { return fillIn("NCardBook_Favor_{0}", card_->ID); }

void UIBookCardInfoPopup::Renewal(bool bChildren) {
  constexpr int32_t kType = 450;
  // Added to the id of the name to reach the card's other texts: with the name 1001, the word is
  // 801001 and the text 901001.
  constexpr int32_t kVoice = 500000, kDrawnBy = 600000, kSecondDrawnBy = 700000, kWord = 800000,
                    kText = 900000;  // behind the name
  Super::Renewal(bChildren);
  if (!card_) return;
  ShowTexts(card_->Name, card_->Name + kText);
  FLocalizeString::SetLabel(kTalkLabel, card_->Name + kWord);
  ShowCredit(kCvLabel, card_->Name + kVoice);
  ShowCredit(kIllustLabel, card_->Name + kDrawnBy);
  ShowCredit(kIllust2Label, card_->Name + kSecondDrawnBy);
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", card_->Grade));
  if (kCardTypeSpr) kCardTypeSpr->setSpriteName(fillIn("SupporterType_{0}", card_->Type));
  FLocalizeString::SetLabel(kCardTypeLabel, card_->Type + kType);
  if (kCardTex)
    kCardTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(
        "card", fillIn("Card/{0}_{1}.png", card_->Icon, showsSecond_ ? 1 : 0)));

  ShowFavor();
  ShowPresents();
  const bool hasStory = card_->Grade >= kGradeWithStory;
  setActive(kFavorBtn, hasStory);
  setActive(kCvPlayBtn, hasStory);
  // The notice needs both the full favour and the mark in the settings; the mark goes away once
  // the story has been opened.
  const bool isNew = isOn(entry_, MAX_FAVOR_LV) && settings::has(StoryMark());
  setActive(kFavorNoticeSpr, isNew && hasStory);
  // A card below kGradeWithStory has no story button that could clear the mark, so it is cleared
  // here.
  if (isNew && !hasStory) settings::erase(StoryMark());
  Utility::SetActive(LockChangeObj, !isOn(entry_, MAX_WAKE_AND_LV));
  Utility::SetActive(LockFavorObj, !isOn(entry_, MAX_FAVOR_LV));
}

// --- Favour

void UIBookCardInfoPopup::ShowFavor() {
  // Emptied before the early return, so that presents of an earlier state can't be sent for a card
  // without an entry.
  due_.clear();
  Utility::SetActive(kGaugeFavorRoot, entry_ != nullptr);
  if (!entry_) return;
  const int32_t highest = CurrentGameConfig().CardFavorMaxLevel;
  // Each level fills an equal part of the gauge, and own fills a share of the next one. With 5
  // levels, level 2 and own at 0.5, that is 0.2 * 0.5 + 0.2 * 2 = 0.5.
  const float part = 1.0f / static_cast<float>(highest);
  const float own =
      GameSupport::GetCardFavorLevelExpGauge(entry_->TableID, entry_->FavorLevel, entry_->FavorExp);
  FLocalizeString::SetLabel(kFavorLevelLabel, fillIn("{0}", entry_->FavorLevel));
  // Switched on again each time, because the end of this method may have hidden it.
  setActive(kFavorGaugeUnit, true);
  if (kFavorGaugeUnit)
    kFavorGaugeUnit->InitGaugeUnit(part * own + part * static_cast<float>(entry_->FavorLevel), 0);

  size_t taken = 0;
  for (size_t i = 0; i < kFavorRewardList.size(); ++i) {
    // Place 0 belongs to level 1. At level 3 with two presents taken, places 0 and 1 disappear,
    // place 2 can be pressed and glows, and places 3 and 4 stay visible but disabled.
    const bool isReached = entry_->FavorLevel > static_cast<int32_t>(i);
    const bool isTaken = isReached && entry_->IsOnFlag(takenFlag(i));
    const bool isDue = isReached && !isTaken;
    taken += isTaken;
    setActive(kFavorRewardList[i], !isTaken);
    if (kFavorRewardList[i]) kFavorRewardList[i]->setEnabled(isDue);
    if (i < kFavorRewardEFFList.size()) setActive(kFavorRewardEFFList[i], isDue);
    if (isDue) due_.push_back(static_cast<uint8_t>(takenFlag(i)));
  }
  // The gauge goes only when the highest level is reached and no present is left to take.
  if (entry_->FavorLevel >= highest && taken == kFavorRewardList.size()) setActive(kFavorGaugeUnit, false);
}

// Goes from the place to the row of level i + 1 in the card's favour group, and from its Value1 to
// the present. Only cash gets a number; another kind of present or a missing row leaves the label
// empty. No entry is needed for this.
void UIBookCardInfoPopup::ShowPresents() {
  for (size_t i = 0; i < kFavorRewardCountList.size(); ++i) {
    const auto* level = Rows().FindLevelUp([&](const auto& row) {
      return row.Group == card_->FavorGroup && row.Level == static_cast<int32_t>(i) + 1;
    });
    const auto* present =
        level ? Rows().FindRandom([&](const auto& row) { return row.GroupID == level->Value1; }) : nullptr;
    const bool isCash = present && present->ProductType == toNumber(eREWARDTYPE::GOODS) &&
                        present->ProductIndex == toNumber(eGOODSTYPE::CASH);
    FLocalizeString::SetLabel(
        kFavorRewardCountList[i],
        isCash ? FLocalizeString::Instance()->GetText(eTEXTID::STACK_COUNT_TXT, present->ProductValue) : "");
  }
}

// The level goes along with the request, but due_ holds every present that can be taken, whichever
// button was pressed.
void UIBookCardInfoPopup::OnClick_FavorRewardBtn(int32_t level) {
  if (!due_.empty() && entry_)
    Send_ReqFavorLvRewardCard(entry_->TableID, level, due_,
                              {this, &UIBookCardInfoPopup::OnNetFavorRewardCardBook});
}

// On failure the page and due_ stay as they are, so the player can press again. On success Renewal
// works out due_ anew from the entry.
void UIBookCardInfoPopup::OnNetFavorRewardCardBook(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  Renewal(true);
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT,
                                            account().RewardList);
  LobbyUIManager::Instance()->Renewal("TopPanel");
}

void UIBookCardInfoPopup::OnClick_FavorBtn() {
  constexpr int32_t kNotYet = 3070;
  if (!card_) return;
  if (!isOn(entry_, MAX_FAVOR_LV) && !IsBookOpenToAll()) return MessageToastPopup::Show(kNotYet);
  // The mark is erased only after the story has really opened; otherwise the notice stays.
  if (!UIBookCardCinemaPopup::ShowFriend(*card_)) return;
  settings::erase(StoryMark());
  Renewal(true);
}

// --- Picture and voice

void UIBookCardInfoPopup::OnClick_ChangeBtn() {
  // The second picture has a condition of its own, MAX_WAKE_AND_LV, apart from the favour that
  // opens the story.
  if (!isOn(entry_, MAX_WAKE_AND_LV) && !IsBookOpenToAll())
    return MessageToastPopup::Show(eTEXTID::SEEN_WHEN_GROWN);
  showsSecond_ = !showsSecond_;
  Renewal(true);
}

void UIBookCardInfoPopup::OnClick_ViewBtn() { CardViewer::ShowCardPopup(ItemID(), showsSecond_); }

void UIBookCardInfoPopup::OnClick_CardInfoBtn() {
  // Both values are written before the popup opens. The -1 replaces a CardUID that an earlier
  // screen may have left, so only the table id names the card.
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::CardUID>(-1);
  board.SetValue<EParamType::CardTableID>(ItemID());
  LobbyUIManager::Instance()->ShowUI("CardInfoPopup");
}

void UIBookCardInfoPopup::OnClick_CvPlayBtn() {
  // The callback reports whether the card had a voice to play for that occasion.
  SaySomething(toNumber(eVOICESUPPORTER::Count) - 1, [](int32_t occasion) {
    return VoiceMgr::Instance()
        ->PlaySupporter(static_cast<eVOICESUPPORTER>(occasion), ItemID(), -1)
        .has_value();
  });
}

// Answers no while the animation kTurning is playing, and yes again when it has ended.
bool UIBookCardInfoPopup::IsBackButton() {
  constexpr int32_t kTurning = 2;
  return !IsPlayAnimtion(kTurning);
}
