/*
 * Feeds the list of places and carries out what the rows ask for. Each request goes out with a
 * callback, bound where needed to the place or mission that it was about. The callbacks pass
 * through Take, which redraws the screen and tells whether the request succeeded; the opening
 * effect, message, reward or voice follows only then. The rows read the account afresh on each
 * redraw, so a callback changes the account before Take, and touches a row after it.
 */
#include "lobby/facility/dispatch/UICardDispatchPanel.h"

#include <algorithm>

#include "assets/audio/VoiceMgr.h"
#include "core/FLocalizeString.h"
#include "engine/math/random.h"
#include "lobby/facility/dispatch/UICardDispatchListSlot.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/facilities.h"
#include "rules/dispatches.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardDispatchPanel)
SCREEN_LAYOUT(UICardDispatchPanel, {.scenes = {"Lobby"},
                                    .values = {{"Type", "Panel"}},
                                    .rows = {{"_listSlot", "UICardDispatchListSlot"}}})

// --- The rows

void UICardDispatchPanel::onCreated() {
  Super::onCreated();
  if (!listSlot) return;
  listSlot->EventUpdate = {this, &UICardDispatchPanel::UpdateItemListSlot};
  listSlot->EventGetItemCount = {this, &UICardDispatchPanel::Count};
  listSlot->InitBottomFixing();
}

int32_t UICardDispatchPanel::Count() { return static_cast<int32_t>(Rows().CardDispatchSlots.rows().size()); }

void UICardDispatchPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UICardDispatchPanel::InitComponent() {
  if (listSlot) listSlot->UpdateList();
}

void UICardDispatchPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (listSlot) listSlot->RefreshNotMove();
}

void UICardDispatchPanel::UpdateItemListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UICardDispatchListSlot>();
  // The list counts from 0 and places from 1, so row 0 asks for place 1. The numbers in the table
  // must run without gaps: a row whose number is missing is left as it was.
  const auto* place = Rows().FindCardDispatchSlot(index + 1);
  if (!slot || !place) return;
  slot->ParentGO = object();
  slot->UpdateSlot(index, *place);
}

void UICardDispatchPanel::onHidden() {
  Super::onHidden();
  // GameInfo may already be gone when the panel is hidden, and then there is no account to clear.
  if (GameInfo::Instance()) GameSupport::ClearUnsentDispatches();
}

// --- Requests. Where the device had no room for the answer, the account stands as it was before.

bool UICardDispatchPanel::Take(int32_t result) {
  // The redraw doesn't depend on the result, so after a failure too the screen shows the account
  // as it stands. Zero means success.
  LobbyUIManager::Instance()->Renewal("TopPanel");
  Renewal();
  if (auto* dots = NotificationManager::Instance())
    dots->CheckNotification(NotificationManager::eTYPE::DISPATCH);
  return result == 0;
}

void UICardDispatchPanel::Open(int32_t place) {
  Send_ReqDispatchOpen(static_cast<uint32_t>(place),
                       {this, &UICardDispatchPanel::OnNetAckDispatchOpen, place});
}

void UICardDispatchPanel::OnNetAckDispatchOpen(int32_t result, Answer, int32_t place) {
  if (!Take(result) || !listSlot) return;
  // This has to follow the redraw in Take, because UpdateSlot switches the opening effect off.
  // Items count from 0, so place 3 is the item with mIndex 2; one without an object is passed
  // over.
  for (const CListViewItem& item : listSlot->ListItem())
    if (item.mIndex == place - 1 && item.mGameObject)
      if (auto* row = item.mGameObject->get<UICardDispatchListSlot>()) row->ShowOpening();
}

void UICardDispatchPanel::ChangeMission(int32_t place) {
  Send_ReqDispatchChange(static_cast<uint32_t>(place),
                         {this, &UICardDispatchPanel::OnNetAckDispatchChange, place});
}

void UICardDispatchPanel::OnNetAckDispatchChange(int32_t result, Answer, int32_t place) {
  constexpr int32_t kChanged = 3209;
  const auto dispatch = firstOf(account().Dispatches, &Dispatch::TableID, place);
  // The chosen cards were meant for the former mission. They are taken out before Take, whose
  // redraw would otherwise still show them.
  if (result == 0 && dispatch) GameSupport::ClearDispatch(*dispatch);
  if (Take(result)) MessageToastPopup::Show(kChanged);
}

void UICardDispatchPanel::Send(const Dispatch& dispatch) {
  // The request carries bare card numbers, so their order is what tells the positions: cards with
  // PosSlot 2, 0, 1 go out as 0, 1, 2. A copy is sorted, as the dispatch is const here and belongs
  // to the account.
  SharedList<CardData> cards = dispatch.UsingCardData;
  std::ranges::stable_sort(cards, {}, [](const auto& card) { return card->PosSlot; });
  std::vector<int64_t> uids;
  for (const auto& card : cards) uids.push_back(card->CardUID);
  Send_ReqDispatchOper(static_cast<uint32_t>(dispatch.TableID), uids,
                       {this, &UICardDispatchPanel::OnNetAckDispatchOper});
}

void UICardDispatchPanel::OnNetAckDispatchOper(int32_t result, Answer answer) {
  const auto sent = std::dynamic_pointer_cast<PktInfoDispatchOperAck>(answer);
  if (!Take(result) || !sent) return;
  std::vector<uint64_t> uids;
  for (const auto& card : sent->cards_.infos_) uids.push_back(card.uid_);
  start(PlayVoice(std::move(uids), eVOICESUPPORTER::DispatchStart, 0));
}

void UICardDispatchPanel::Fetch(int32_t place, int32_t mission) {
  // One request serves both the return in time and the early call back; operEndFlag_ in the answer
  // tells which it was. The mission is bound now, since the place may hold another one when the
  // answer arrives.
  Send_ReqDispatchOperConfirm(static_cast<uint32_t>(place),
                              {this, &UICardDispatchPanel::OnNetAckDispatchOperConfirm, mission});
}

void UICardDispatchPanel::OnNetAckDispatchOperConfirm(int32_t result, Answer answer, int32_t mission) {
  constexpr int32_t kWelcomeHome = 1577, kBrought = 3207, kCalledBack = 3208;
  constexpr float kAfterTheReward = 0.5f;
  const auto home = std::dynamic_pointer_cast<PktInfoDispatchOperConfirmAck>(answer);
  if (!Take(result) || !home) return;
  // Cards that were called back early bring nothing, so neither the reward nor the voice follows.
  if (!home->operEndFlag_) return MessageToastPopup::Show(kCalledBack);
  const auto* row = Rows().FindCardDispatchMission(mission);
  if (!row) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The reward shown is made from the mission's table row, not from the answer.
  MessageRewardListPopup::RewardListMessage(
      kWelcomeHome, texts.GetText(kBrought, texts.GetText(row->Name)),
      {std::make_shared<RewardData>(row->RewardType, row->RewardIndex, row->RewardValue)});
  start(PlayVoice(home->outCards_.uids_, eVOICESUPPORTER::DispatchComplete, kAfterTheReward));
}

// One of those who have a voice speaks for all.
Routine UICardDispatchPanel::PlayVoice(std::vector<uint64_t> carduids, eVOICESUPPORTER kind, float delay) {
  // The numbers are taken by value because a coroutine can run on after its caller has returned,
  // when a reference would point to nothing.
  std::vector<int32_t> speakers;
  for (const uint64_t uid : carduids) {
    const auto card = account().GetCardData(static_cast<int64_t>(uid));
    // Cards up to GRADE_R, and those no longer in the account, are left out.
    if (card && card->TableData && card->TableData->Grade > toNumber(eGRADE::GRADE_R))
      speakers.push_back(card->TableID);
  }
  // An empty list must end here, as the draw below needs at least one index to choose from.
  if (speakers.empty()) co_return;
  const int32_t speaker =
      speakers[static_cast<size_t>(random::below(0, static_cast<int32_t>(speakers.size())))];
  // The speaker is drawn before the wait and kept as a table number, so it doesn't matter if the
  // card is gone afterwards.
  if (delay > 0) co_await seconds(delay);
  VoiceMgr::Instance()->PlaySupporter(kind, speaker, -1);
}
