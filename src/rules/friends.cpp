/*
 * Answers small questions about friends from the account's data and the server's clock.
 */
#include "rules/friends.h"

#include "core/FLocalizeString.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

std::string GetFriendLastConnectTimeString(DateTime lastConnectTime) {
  constexpr int32_t kAgo = 1524;
  // Server time comes first and the last visit second, so the span counts backwards from now.
  return FLocalizeString::Instance()->GetText(
      kAgo, GetRemainTimeString_DayAndHours(GetCurrentServerTime(), lastConnectTime));
}

bool IsFriendRoom() { return account().FriendRoomUserUUID > 0; }

bool GetFriendPointTakeCheck() {
  // CommunityData must be there before this is called.
  const auto& friends = account().CommunityData->FriendList;
  return std::any_of(friends.begin(), friends.end(),
                     [](const auto& user) { return user->FriendPointTakeFlag; });
}

}  // namespace GameSupport
