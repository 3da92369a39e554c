/*
 * Opens the friend popup, with a request for new suggestions when the last search is long enough
 * ago. The reply then opens the popup, or redraws it when it is already open. A search that comes
 * too soon sends nothing and shows the popup as it is.
 */
#include "lobby/shell/friends.h"

#include "core/CurrentGameConfig.h"
#include "core/FManager.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/friends.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

static constexpr const char* kPopup = "FriendPopup";

static void onSuggestions(int32_t result, std::shared_ptr<PktMsgType>) {
  FManager* manager = FManager::Current();
  if (result != 0 || !manager) return;
  if (!manager->IsActiveUI(kPopup)) return lobby_panels::ShowPopup(kPopup);
  manager->Renewal(kPopup);
  if (!account().netFlag) MessageToastPopup::Show(eTEXTID::NEEDS_SERVER);  // whoever looks for people
}

void ShowFriendPopupWithSerachFriendList(const std::string& serachUUID, bool serachFailMsg) {
  constexpr int32_t kTooSoon = 3189;
  if (!lobby_panels::IsReady(kPopup)) return;
  const DateTime last = account().CommunityData->FriendSerachTime;
  // No earlier search counts as long ago. With a span of 10 seconds, a search after 9 is too soon
  // and one after 10 isn't.
  const bool isTooSoon = !last.isNone() && (GetCurrentServerTime() - last).totalSeconds() <
                                               CurrentGameConfig().FriendRecommendTimeSec;
  if (!isTooSoon) {
    Send_ReqFriendSuggestList(serachUUID, onSuggestions);
    return;
  }
  if (serachFailMsg) MessageToastPopup::Show(kTooSoon);
  if (!FManager::Current()->IsActiveUI(kPopup)) lobby_panels::ShowPopup(kPopup);
}

}  // namespace GameSupport
