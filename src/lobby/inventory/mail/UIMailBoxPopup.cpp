/*
 * Shows the account's mails in a list and takes their products, one mail or all at once. The list
 * reads account().MailList directly, so the popup keeps no copy and has to redraw after each
 * change. Both ways of taking end in Take, which sends one request; its answer opens the reward
 * popup, renews the panels behind and redraws the box. When the rewards are closed, the card book
 * saved before the request is used to greet new cards.
 */
#include "lobby/inventory/mail/UIMailBoxPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/enums/stages.h"
#include "engine/text/text.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/mails.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "rules/tutorial.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIMailBoxPopup)
REGISTER_CLASS(UIMailListSlot)
SCREEN_LAYOUT(UIMailBoxPopup, {.scenes = {"Lobby"},
                               .values = {{"Type", "Popup"}},
                               .rows = {{"_MailListInstance", "UIMailListSlot"}}})

// --- The list

void UIMailBoxPopup::onCreated() {
  Super::onCreated();
  if (!MailListInstance) return;
  MailListInstance->EventUpdate = {this, &UIMailBoxPopup::UpdateCell};
  MailListInstance->EventGetItemCount = {this, &UIMailBoxPopup::Count};
}

void UIMailBoxPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIMailBoxPopup::InitComponent() {
  // Kept from the moment of opening: OnClickClose goes by this value, even if the tutorial has
  // moved on by then.
  tutorial_ = GameSupport::IsTutorial();
  rewardVisible_ = false;
  if (MailListInstance) MailListInstance->UpdateList();
}

int32_t UIMailBoxPopup::Count() { return static_cast<int32_t>(account().MailList.size()); }

void UIMailBoxPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (MailListInstance) {  // what is left stays where it was
    MailListInstance->SaveCurrentFocus();
    MailListInstance->UpdateList();
    MailListInstance->LoadSavedFocus();
  }
  setActive(kNoneLabel, account().MailList.empty());
  setActive(kAllConfirmBtn, !account().MailList.empty());
  // Reads as the number of mails out of the most the configuration allows, and is set even when
  // the box is empty.
  FLocalizeString::SetLabel(kDescLabel, eTEXTID::OF_TEXT, Count(), CurrentGameConfig().MaxMailCnt);
}

void UIMailBoxPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIMailListSlot>();
  // An index past the end can't be drawn, and the lookup below would read outside the list.
  if (!slot || index >= Count()) return;
  // The line finds its way back to this box through ParentGO; without it, its confirm button does
  // nothing.
  slot->ParentGO = object();
  slot->UpdateSlot(*account().MailList[static_cast<size_t>(index)]);
}

void UIMailBoxPopup::OnClickClose() {
  // A box opened during the tutorial sets the main panel up anew before renewing it.
  if (tutorial_) {
    LobbyUIManager::Instance()->InitComponent("MainPanel");
    LobbyUIManager::Instance()->Renewal("MainPanel");
  }
  NotificationManager::Instance()->CheckNotification(NotificationManager::eTYPE::MAIL);
  Super::OnClickClose();
}

// --- Taking what they bring

void UIMailBoxPopup::ReciveMailStart(uint64_t mailUID) { Take({mailUID}); }

void UIMailBoxPopup::OnClick_AllConfirmBtn() {
  constexpr int32_t kEmpty = 3043;
  std::vector<uint64_t> all;
  for (const Shared<MailData>& mail : account().MailList) all.push_back(mail->MailUID);
  // An empty box gets a toast and no request.
  if (all.empty()) return MessageToastPopup::Show(kEmpty);
  Take(all);
}

void UIMailBoxPopup::Take(const std::vector<uint64_t>& mails) {
  // One request at a time: a second click is dropped while the first is pending, and so is a click
  // when the inventory check fails.
  if (request_.IsPending() || !GameSupport::IsCheckInven()) return;
  // Saved before sending, because after the answer the account's book may already hold the new
  // cards.
  precardbooklist_ = account().CardBookList;
  request_ = Send_ReqMailTakeProductList(mails, {this, &UIMailBoxPopup::OnNetMailTakeProductList});
}

void UIMailBoxPopup::OnNetMailTakeProductList(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTitle = 1144, kText = 1147;
  // A failed take leaves the list and the panels as they are.
  if (result != 0) return;
  // Set before the rewards open: IsBackButton returns false until OnMessageRewardCallBack clears
  // this, so the back button can't close the box beneath them.
  rewardVisible_ = true;
  MessageRewardListPopup::RewardListMessage(kTitle, kText, account().RewardList,
                                            {this, &UIMailBoxPopup::OnMessageRewardCallBack});
  LobbyUIManager::Instance()->Renewal("TopPanel");
  LobbyUIManager::Instance()->Renewal("MainPanel");
  Renewal(true);
}

void UIMailBoxPopup::OnMessageRewardCallBack() {
  DirectorUIManager::Instance()->PlayNewCardGreeings(precardbooklist_);
  rewardVisible_ = false;
}

// --- One mail

// What it says: a sentence for each occasion, some with a number or the chapter of a story in it.
static std::string textOf(const MailData& mail) {
  using enum eMailType;
  constexpr int32_t kFirst = 10100;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The text number follows the number of the type: type 5 would read text 10105. A new mail type
  // that uses this needs its sentence at that place.
  const int32_t text = kFirst + toNumber(mail.MailType);
  switch (mail.MailType) {
    case Message: return mail.MailTypeValue;
    case StringNumber: {
      // The value is a text number written in digits: "3043" shows text 3043. What doesn't parse
      // is shown as it stands.
      const auto number = parseInt32(mail.MailTypeValue);
      return number ? texts.GetText(*number) : mail.MailTypeValue;
    }
    case Weekly:
    case InitReward:
    // These three have a fixed sentence and ignore the mail's value.
    case ArenaReward: return texts.GetText(text);
    case StoryPass_N:
    case StoryPass_S: {
      // The value names a stage, and the sentence gets its chapter. A value that doesn't parse is
      // looked up as 0; if no stage is found, or it isn't of the main story, the text stays empty.
      const auto* stage = Rows().FindStage(parseInt32(mail.MailTypeValue).value_or(0));
      const bool isStory = stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY);
      return isStory ? texts.GetText(text, stage->Chapter) : "";
    }
    // Other types put the raw value into their sentence.
    default: return texts.GetText(text, mail.MailTypeValue);
  }
}

void UIMailListSlot::UpdateSlot(const MailData& mailData) {
  // Remembered for the confirm button, as cells are filled by index and may show another mail
  // later.
  mailUID_ = mailData.MailUID;
  const auto reward =
      std::make_shared<RewardData>(mailData.ProductType, static_cast<int32_t>(mailData.ProductIndex),
                                   static_cast<int32_t>(mailData.ProductValue));
  FLocalizeString::SetLabel(kItemNameLabel, GameSupport::GetProductName(*reward));
  FLocalizeString::SetLabel(ktextLabel, textOf(mailData));
  // Worked out when the line is filled, against server time; it doesn't count down by itself.
  FLocalizeString::SetLabel(
      kTimeLabel, eTEXTID::TIME_LEFT_TEXT,
      GameSupport::GetRemainTimeString_DayAndHours(mailData.RemainTime, GameSupport::GetCurrentServerTime()));
  if (kRewardListSlot) kRewardListSlot->UpdateSlot(reward, true, false);
}

void UIMailListSlot::OnClick_ConfirmBtn() {
  if (auto* box = ParentGO ? ParentGO->get<UIMailBoxPopup>() : nullptr) box->ReciveMailStart(mailUID_);
}
