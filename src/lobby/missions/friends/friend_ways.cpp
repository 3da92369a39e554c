/*
 * Sends the player's requests about other people and applies the answers to the shared account
 * data. What can be judged locally is checked first and ends in a toast; otherwise a request goes
 * out, and its callback updates lists, flags or the board where needed and mostly renews the
 * popup. Callbacks carry user ids and look friends up again, because the lists can change before
 * an answer arrives.
 */
#include "lobby/missions/friends/friend_ways.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/Screens.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/screen_links.h"
#include "requests/friends.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

namespace FriendWays {

static constexpr const char* kPopup = "FriendPopup";
static constexpr int32_t kListIsFull = 3181, kIsFriend = 3182;

// The result tests false when nobody has this id, so it serves as a lookup and as a membership
// test.
static Shared<FriendUserData> userIn(const SharedList<FriendUserData>& users, int64_t uuid) {
  return firstOf(users, &FriendUserData::UUID, uuid);
}
// Reaching the limit already counts as full: with a limit of 30, the 30th friend closes the list.
static bool isListFull() {
  return std::ssize(account().CommunityData->FriendList) >= CurrentGameConfig().FriendAddMaxNumber;
}

static void renew() { Screens::Instance().Renewal(kPopup); }
static void onChanged(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) renew();
}

// --- Asking and answering

static int32_t whyNotAsk(int64_t uuid) {
  // Gives the text id of the first reason found, or 0 when asking is fine. The order decides what
  // the player reads: with a full list, someone who is already a friend yields 3181 and not 3182.
  constexpr int32_t kAskedMany = 3180, kIsAsked = 3183, kHasAsked = 3184;
  if (std::ssize(account().CommunityData->FriendToAskList) >= CurrentGameConfig().FriendAskMaxNumber)
    return kAskedMany;
  if (isListFull()) return kListIsFull;
  if (userIn(account().CommunityData->FriendList, uuid)) return kIsFriend;
  if (userIn(account().CommunityData->FriendToAskList, uuid)) return kIsAsked;
  return userIn(account().CommunityData->FriendAskFromUserList, uuid) ? kHasAsked : 0;
}

void AddFriendAsk(int64_t uuid) {
  if (const int32_t reason = whyNotAsk(uuid)) return MessageToastPopup::Show(reason);
  Send_ReqFriendAsk(uuid, onChanged);
}

void DelFriendAsk(int64_t uuid) {
  // The entry leaves the local list only after result 0, so a refused request keeps it visible.
  Send_ReqFriendAskDel({uuid}, OnReceiveCallBack::unowned([uuid](int32_t result, auto) {
                         if (result != 0) return;
                         removeFirst(account().CommunityData->FriendToAskList, &FriendUserData::UUID, uuid);
                         renew();
                       }));
}

void Accept(int64_t uuid) {
  if (isListFull()) return MessageToastPopup::Show(kListIsFull);
  // If they became friends meanwhile there is nothing to answer, and the renewal brings the rows
  // in line with the lists.
  if (userIn(account().CommunityData->FriendList, uuid)) {
    MessageToastPopup::Show(kIsFriend);
    return renew();
  }
  Send_ReqFriendAnswer(uuid, true, onChanged);
}

// Declining needs no room in the friend list, so it skips the checks that Accept makes.
void Decline(int64_t uuid) { Send_ReqFriendAnswer(uuid, false, onChanged); }

// --- Friends

void TakePoints(const Requests::Uids& givers) {
  Send_ReqFriendPointTake(givers, OnReceiveCallBack::unowned([givers](int32_t result, auto) {
                            if (result != 0) return;
                            for (const int64_t uuid : givers)
                              if (const auto giver = userIn(account().CommunityData->FriendList, uuid))
                                giver->UpdateBitFlag(toNumber(FriendUserData::eFriendFlag::TAKE_FP), false);
                            // The flags are cleared before this point, so the renewal already sees
                            // these points as taken.
                            Screens::Instance().CheckALLFriend();
                            renew();
                          }));
}

static void onRoomVisitFlag(int64_t uuid, bool isWelcome) {
  constexpr int32_t kMayCome = 3198, kMayNotCome = 3199;
  if (const auto user = userIn(account().CommunityData->FriendList, uuid)) {
    // The bit stands for a forbidden visit, hence the negation: an answer of welcome clears it.
    user->UpdateBitFlag(toNumber(FriendUserData::eFriendFlag::MY_ROOM_VISIT), !isWelcome);
    MessageToastPopup::Show(
        FLocalizeString::Instance()->GetText(isWelcome ? kMayCome : kMayNotCome, user->NickName));
  }
  renew();
}

bool SwitchRoomVisit(const FriendUserData& user) {
  const bool mayCome = user.FriendRoomFlagWithMyRoom;  // from now on: so far it was forbidden
  const Request asked = Send_ReqFriendRoomVisitFlag(
      {user.UUID}, mayCome, OnReceiveCallBack::unowned([uuid = user.UUID](int32_t result, auto answer) {
        // The flag in the answer decides, not the one that was asked for. An answer of another
        // type gives null here and changes nothing.
        const auto flag = std::dynamic_pointer_cast<PktInfoFriendRoomFlag>(answer);
        if (result == 0 && flag) onRoomVisitFlag(uuid, flag->accept_);
      }));
  if (!asked.IsPending()) return false;
  // The friend's flag is untouched on failure, so renewing shows the state that still holds.
  asked.OnFailed(Request::FailedCallBack::unowned([](RequestState) { renew(); }));
  return true;
}

static void enterRoom(int64_t uuid) {
  // The saved id lets VisitRoom skip the request when the same user is visited again.
  // FriendRoomSlotData must be filled before this runs, as its TableID picks the room.
  account().FriendRoomUserUUID = account().FriendRoomSaveUserUUID = uuid;
  if (FManager* screens = FManager::Current()) screens->HideUI(kPopup, true);
  LobbyView::Instance().MoveToRoom(account().FriendRoomSlotData->TableID);
}

void VisitRoom(const FriendUserData& user) {
  if (account().FriendRoomSaveUserUUID == user.UUID) return enterRoom(user.UUID);  // it is still known
  Send_ReqFriendRoomInfoGet(user, OnReceiveCallBack::unowned([uuid = user.UUID](int32_t result, auto) {
                              if (result == 0) enterRoom(uuid);
                            }));
}

static void onOpponent(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // Written before the popup opens, so that the popup can find it on the board.
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
  lobby_panels::ShowPopup("ArenaBattleConfirmPopup");
}

void Fight(int64_t uuid) {
  if (GameSupport::IsLockArena()) return;
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::ARENA);
  Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType::ARENA, {static_cast<uint64_t>(uuid)},
                                    onOpponent);
}

}  // namespace FriendWays
