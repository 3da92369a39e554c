#pragma once
// FriendWays: what the player can do with people: ask and answer them, take their friend points, visit them,
// fight them. When it is done, the list of friends is shown anew.
//
// Rows of lists are used again before an answer comes, so whoever asks names a user and not a row.

#include "requests/Request.h"
#include "state/records/teams.h"

namespace FriendWays {

void AddFriendAsk(int64_t uuid);  // or says why not, as the next one does
void Accept(int64_t uuid);
void Decline(int64_t uuid);
void DelFriendAsk(int64_t uuid);  // takes back what was asked

void TakePoints(const Requests::Uids& givers);
bool SwitchRoomVisit(const FriendUserData& user);  // whether this one may come; false when nobody was asked
void VisitRoom(const FriendUserData& user);        // leaves the lobby
void Fight(int64_t uuid);

}  // namespace FriendWays
