/*
 * Sends the request for a reward and, once it has succeeded, renews the screens, shows what came
 * and then has new cards greeted. Take keeps the card book list as it was before the request, and
 * GreetCards hands that list on after the reward popup.
 */
#include "lobby/stages/events/EventRewardPanel.h"

#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/missions.h"
#include "state/GameInfo.h"

REGISTER_CLASS(EventRewardPanel)

void EventRewardPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void EventRewardPanel::InitComponent() {
  event_ = events::Chosen();
  if (event_) events::ShowPicture(kBGTex, eBannerType::EVENT_MAINBG, event_->EventID);
}

void EventRewardPanel::Take(int32_t count, int32_t step, int32_t reward) {
  // One request at a time: a second touch must not replace the kept list while the first answer is
  // still due.
  if (request_.IsPending()) return;
  precardbooklist_ = account().CardBookList;
  request_ = Send_ReqEventRewardTake(EventID(), count, step, reward,
                                     {this, &EventRewardPanel::OnNetEventRewardTake});
}

// Buttons are locked while a scene plays, and lists copy them: so all is renewed before one begins.
void EventRewardPanel::OnNetEventRewardTake(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    for (const char* screen : {"TopPanel", "GoodsPopup"}) lobby->Renewal(screen);
  // The panel may have been left before the answer came; the rewards are shown even so.
  if (isShown()) Renewal();
  ShowRewards();
}

void EventRewardPanel::ShowRewards() {
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT,
                                            account().RewardList, {this, &EventRewardPanel::GreetCards});
}

void EventRewardPanel::GreetCards() { DirectorUIManager::Instance()->PlayNewCardGreeings(precardbooklist_); }
