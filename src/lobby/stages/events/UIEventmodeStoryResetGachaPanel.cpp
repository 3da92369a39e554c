/*
 * Shows the current box of a story event, takes orders for draws from it and moves the player on
 * to the next box; a second screen pages through the contents of the boxes. Renewal first gathers
 * the state in FindBox, then redraws the list and labels from it, so the button handlers judge by
 * the numbers last shown. A reward and its remaining count are matched by position alone: the
 * place of a row in rows_ is its index in the record's RewardItemCount. Draws go through the
 * inherited Take, while a reset is this panel's own request, whose successful reply renews it.
 */
#include "lobby/stages/events/UIEventmodeStoryResetGachaPanel.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "economy/event_boxes.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/reward_popups.h"
#include "lobby/shell/reward_slots.h"
#include "lobby/shell/screen_links.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/missions.h"
#include "rules/rewards.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventGachaRewardListSlot)
REGISTER_CLASS(UIEventmodeStoryResetGachaPanel)
REGISTER_CLASS(UIEventmodeStoryResetGachaPopup)
SCREEN_LAYOUT(UIEventmodeStoryResetGachaPanel,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Panel"}},
               .rows = {{"_EventGachaRewardListInstance", "UIEventGachaRewardListSlot"}}})
SCREEN_LAYOUT(UIEventmodeStoryResetGachaPopup,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Popup"}},
               .rows = {{"_EventGachaRewardListInstance", "UIEventGachaRewardListSlot"}}})

using Row = UIEventGachaRewardListSlot::Row;

// The order of the result matters, as callers use a row's position as its index in the player's
// record. Sorting or filtering here would pair rewards with the wrong counts.
static std::vector<const Row*> boxOf(int32_t eventId, int32_t step) {
  return Rows().FindAllEventResetReward(
      [=](const Row& row) { return row.EventID == eventId && row.RewardStep == step; });
}

static Shared<RewardData> rewardOf(const Row& row) {
  return std::make_shared<RewardData>(row.ProductType, row.ProductIndex, row.ProductValue);
}

// --- A reward in a box

void UIEventGachaRewardListSlot::UpdateSlot(const Row& row, int32_t left) {
  // Kept for OnClick_ItemSlot, which may come long after this call.
  reward_ = rewardOf(row);
  Utility::SetActive(kRare, row.ResetFlag == 1);
  Utility::SetActive(kNormal, row.ResetFlag != 1);
  GameSupport::UpdateSlotByRewardData(*reward_, {.kFrmGradeSpr = kFrmGradeSpr,
                                                 .kGradeSpr = kGradeSpr,
                                                 .kTypeSpr = kTypeSpr,
                                                 .kBGSpr = kBGSpr,
                                                 .kCountLabel = kCountLabel,
                                                 .kIconTex = kIconTex,
                                                 .kIconSpr = kIconSpr,
                                                 .kInactiveSpr = kInActiveSpr});
  // The helper above was given this label too, so the count is written after it to have the last
  // word.
  FLocalizeString::SetLabel(kCountLabel, CountText(row.ProductValue));
  FLocalizeString::SetLabel(kNameLabel, GameSupport::GetProductName(*reward_));
  // With 3 left of 10 this reads "3/10"; with none left the 0 turns red through the colour tag.
  FLocalizeString::SetLabel(kLeftLabel, left > 0 ? "{0}/{1}" : "[ff0000]{0}[-]/{1}", left, row.RewardCnt);
  setActive(kInActiveSpr, left < 1);
}

void UIEventGachaRewardListSlot::OnClick_ItemSlot() {
  // There is no reward before the first UpdateSlot, and goods open no popup.
  if (reward_ && reward_->Type != toNumber(eREWARDTYPE::GOODS))
    GameSupport::OpenRewardTableDataInfoPopup(*reward_);
}

// --- The box that the player draws from

void UIEventmodeStoryResetGachaPanel::onCreated() {
  Super::onCreated();
  if (!EventGachaRewardListInstance) return;
  EventGachaRewardListInstance->EventUpdate = {this, &UIEventmodeStoryResetGachaPanel::UpdateRow};
  EventGachaRewardListInstance->EventGetItemCount = {this, &UIEventmodeStoryResetGachaPanel::RowCount};
}

void UIEventmodeStoryResetGachaPanel::InitComponent() {
  Super::InitComponent();
  if (!event_) return;
  for (Picture* icon : {kGoodUnitTex.get(), kOnceGachaTex.get(), kMultiGachaTex.get()})
    if (icon) icon->setTexture(events::ItemIcon(event_->EventItemID1));
}

void UIEventmodeStoryResetGachaPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!event_) return;
  // Has to come before UpdateList, whose callbacks RowCount and UpdateRow read rows_ and record_.
  FindBox();
  if (EventGachaRewardListInstance) EventGachaRewardListInstance->UpdateList();
  ShowBox();
}

void UIEventmodeStoryResetGachaPanel::FindBox() {
  record_ = account().GetEventSetData(EventID());
  rows_ = boxOf(EventID(), record_ ? record_->RewardStep : 0);
  eventitemcnt_ = account().GetItemIDCount(event_->EventItemID1);
  rewardnum_ = 0;
  // LeftOf gives 0 for a position that the record does not cover, so such a row adds nothing to
  // the sum.
  for (int32_t i = 0; i < RowCount(); ++i) rewardnum_ += events::LeftOf(record_, i);
  canReset_ =
      !record_ || economy::CanLeaveBox(Rows(), *event_, record_->RewardStep, record_->RewardItemCount);
}

void UIEventmodeStoryResetGachaPanel::ShowBox() {
  constexpr int32_t kOf = 1309;
  constexpr float kGap = 24;
  Utility::SetActive(kDisResetBtn, !canReset_);
  FLocalizeString::SetLabel(kGoodUnitLb, CountText(eventitemcnt_));
  FLocalizeString::SetLabel(kOnceGachaLb, CountText(economy::DrawPrice(*event_, 1).Count1));
  // Count starts from 0 for the player's first box, so 0 is shown as 1 and 4 as 5.
  FLocalizeString::SetLabel(kcountLabel, CountText(record_ ? record_->Count + 1 : 1));
  int32_t all = 0;
  for (const Row* row : rows_) all += row->RewardCnt;
  FLocalizeString::SetLabel(kboxLabel, kOf, rewardnum_, all);
  // The second label is placed right behind the first. This must follow the setting of the number,
  // because the printed width depends on it: at x 100 and a width of 50, kboxLabel lands at 174.
  if (kcountLabel && kboxLabel) {
    const float x = kcountLabel->object()->position().x + kcountLabel->printedWidth() + kGap;
    kboxLabel->object()->setPosition({x, kboxLabel->object()->position().y, 0});
  }
  SetMultiGachaBtn();
}

// Picks the size of the multiple draw: as many as the items pay for, the box holds and the
// configuration allows. With 60 items at a price of 5, 30 rewards left and a maximum of 10, that
// is the least of 12, 30 and 10, so 10.
void UIEventmodeStoryResetGachaPanel::SetMultiGachaBtn() {
  constexpr int32_t kFewest = 2;
  // At least 1, since it is divided by below.
  const int32_t price = std::max(economy::DrawPrice(*event_, 1).Count1, 1);
  // The button keeps offering 2 even if the player can't have them: 7 items at a price of 5 pay
  // for one draw, yet 2 is shown and OnEventGacha turns the tap down.
  const bool isFewest = rewardnum_ <= kFewest || eventitemcnt_ / price < kFewest;
  multicnt_ = isFewest
                  ? kFewest
                  : std::min({eventitemcnt_ / price, rewardnum_, CurrentGameConfig().EvtResetGachaMaxNum});
  FLocalizeString::SetLabel(kMultiGachaCnt, CountText(multicnt_));
  FLocalizeString::SetLabel(kMultiGachaLb, CountText(economy::DrawPrice(*event_, multicnt_).Count1));
}

void UIEventmodeStoryResetGachaPanel::UpdateRow(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIEventGachaRewardListSlot>();
  // The list may still ask for a row beyond the present box, which is then left as it is.
  if (slot && index < RowCount())
    slot->UpdateSlot(*rows_[static_cast<size_t>(index)], events::LeftOf(record_, index));
}

// --- Drawing

void UIEventmodeStoryResetGachaPanel::OnEventGacha(int32_t num) {
  // The checks run from price to contents, and the first that fails picks the message. An empty
  // box is told apart from one that is merely too small: asking for 2 gives kIsEmpty with 0 left
  // and kTooFewRewards with 1 left.
  constexpr int32_t kTooFewItems = 3136, kIsEmpty = 3137, kTooFewRewards = 3242;
  if (!event_ || !record_) return;
  if (eventitemcnt_ < economy::DrawPrice(*event_, std::max(num, 1)).Count1)
    return MessageToastPopup::Show(kTooFewItems);
  if (rewardnum_ < 1) return MessageToastPopup::Show(kIsEmpty);
  if (rewardnum_ < num) return MessageToastPopup::Show(kTooFewRewards);
  // The step goes along from the record, so the draw names the box that was on show. Once the
  // event has closed, the tap does nothing.
  if (GameSupport::IsEventOpen(EventID())) Take(num, record_->RewardStep, 0);
}

void UIEventmodeStoryResetGachaPanel::ShowRewards() {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  DirectorUIManager::Instance()->PlayRewardOpen(
      texts.GetText(eTEXTID::REWARD_POPUP_TITLE), texts.GetText(eTEXTID::REWARD_POPUP_TEXT),
      account().RewardList, {this, &UIEventmodeStoryResetGachaPanel::GreetCards});
}

void UIEventmodeStoryResetGachaPanel::OnClick_listBtn() {
  lobby_panels::ShowPopup("EventmodeStoryResetGachaPopup");
}

// --- The next box

void UIEventmodeStoryResetGachaPanel::OnClick_resetBtn() {
  constexpr int32_t kLeavesRewards = 3135;
  if (!canReset_) return RefuseReset();
  // An empty box has nothing to lose, so the question is asked only while rewards remain.
  if (rewardnum_ < 1) return EventRewardReset();
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kLeavesRewards,
                         {this, &UIEventmodeStoryResetGachaPanel::EventRewardReset});
}

void UIEventmodeStoryResetGachaPanel::RefuseReset() const {
  constexpr int32_t kNeedsReward = 3133, kNeedsAll = 3134;
  // Names the first rare reward of the box as the one to win. A box without any has to be emptied
  // instead, hence the other message.
  const auto rare = std::ranges::find(rows_, 1, &Row::ResetFlag);
  if (rare == rows_.end()) return MessageToastPopup::Show(kNeedsAll);
  MessageToastPopup::Show(
      FLocalizeString::Instance()->GetText(kNeedsReward, GameSupport::GetProductName(*rewardOf(**rare))));
}

void UIEventmodeStoryResetGachaPanel::EventRewardReset() {
  // A second tap while a request is under way sends nothing. The event is checked here, not in the
  // click handler, because it may close while the question is still open.
  if (request_.IsPending() || !GameSupport::IsEventOpen(EventID())) return;
  request_ =
      Send_ReqEventRewardReset(EventID(), {this, &UIEventmodeStoryResetGachaPanel::OnNetEventRewardReset});
}

void UIEventmodeStoryResetGachaPanel::OnNetEventRewardReset(int32_t result, std::shared_ptr<PktMsgType>) {
  // The reply can arrive after the panel was hidden; it is then not redrawn. A failed reset leaves
  // the shown state alone.
  if (result == 0 && isShown()) Renewal();
}

// --- What is in each box

void UIEventmodeStoryResetGachaPopup::onCreated() {
  Super::onCreated();
  if (!EventGachaRewardListInstance) return;
  EventGachaRewardListInstance->EventUpdate = {this, &UIEventmodeStoryResetGachaPopup::UpdateRow};
  EventGachaRewardListInstance->EventGetItemCount = {this, &UIEventmodeStoryResetGachaPopup::RowCount};
}

void UIEventmodeStoryResetGachaPopup::onShown() {
  // Reads the event and the player's box anew at each showing, before the base class goes on.
  InitComponent();
  Super::onShown();
}

void UIEventmodeStoryResetGachaPopup::InitComponent() {
  constexpr int32_t kComesAgain = 1297;
  const events::Event* event = events::Chosen();
  if (!event) return;
  eventID_ = event->EventID;
  maxstep_ = economy::StepCount(Rows(), *event);
  FLocalizeString::SetLabel(kDiscLabel, kComesAgain, maxstep_);
  const auto record = account().GetEventSetData(eventID_);
  // Opens at the box the player is drawing from, or at the first without a record.
  ShowStep(record ? record->RewardStep : 1);
}

void UIEventmodeStoryResetGachaPopup::ShowStep(int32_t step) {
  // Paging past either end stays there: from box 5 of 5, the right button asks for 6 and gets 5.
  curstep_ = std::clamp(step, 1, maxstep_);
  rows_ = boxOf(eventID_, curstep_);
  if (EventGachaRewardListInstance) EventGachaRewardListInstance->UpdateList();
  Renewal();
}

void UIEventmodeStoryResetGachaPopup::Renewal(bool bChildren) {
  constexpr int32_t kBox = 1296;
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kTitleLabel, kBox, curstep_);
  Utility::SetActive(kLeftBtn, curstep_ > 1);
  Utility::SetActive(kRightBtn, curstep_ < maxstep_);
  // With a single box the note stays hidden, though that box is also the last.
  setActive(kDiscLabel, curstep_ > 1 && curstep_ == maxstep_);
}

void UIEventmodeStoryResetGachaPopup::UpdateRow(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIEventGachaRewardListSlot>();
  if (!slot || index >= RowCount()) return;
  const Row& row = *rows_[static_cast<size_t>(index)];
  // The full count is passed as what is left, so a reward of 10 reads "10/10" whatever the player
  // has drawn.
  slot->UpdateSlot(row, row.RewardCnt);
}
