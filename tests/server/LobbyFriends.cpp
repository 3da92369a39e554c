// What the lobby server keeps of people who know each other. Whom a player can find are the neighbours: a few
// are friends from the start, a few ask to be, and the others wait to be asked.

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Flag = PktInfoFriend::FLAG;
using Users = std::vector<PktInfoFriend::Piece>;
using namespace LobbyC2S;

// Gives end() for an unknown uuid, which callers have to check before they use it.
Users::iterator Find(Users& users, uint64_t uuid) {
  return std::ranges::find(users, uuid, [](const auto& user) { return user.info_.uuid_; });
}

// Takes those out whom the list names, and gives them back.
Users TakeOut(Users& users, const PktInfoUIDList& wanted) {
  // The result follows the order of the wanted list. Unknown uuids are passed over, and one named
  // twice is found only once, as it is gone by then. An empty result thus means that nobody
  // matched, and the callers refuse on that.
  Users taken;
  for (const uint64_t uuid : wanted.uids_)
    if (const auto user = Find(users, uuid); user != users.end()) {
      // Copied before the erase, which makes the iterator invalid.
      taken.push_back(*user);
      users.erase(user);
    }
  return taken;
}

// The start for a player seen for the first time. It is built from the front of the list of
// neighbours, which has to hold at least five.
PktInfoCommunity NewCommunity(uint64_t uuid) {
  constexpr size_t kFriends = 3, kAsking = 2;
  constexpr double kDays[] = {2, 0.2, 9, 0, 1};  // since they were here
  PktInfoCommunity community;
  community.uuid_ = uuid;
  const Users all = Neighbours().infos_;
  // Neighbours 0 to 2 become friends, 3 and 4 are asking. kDays runs along with the same index, so
  // it needs one entry for each of the five: friend 1 was here 0.2 days ago, which is 4.8 hours.
  for (size_t i = 0; i < kFriends + kAsking; ++i) {
    Users& users = i < kFriends ? community.friends_.infos_ : community.friAskFromUser_.infos_;
    users.push_back(all[i]);
    users.back().info_.lastConnTM_ = ServerTime(TimeSpan::fromDays(-kDays[i]));
  }
  Users& friends = community.friends_.infos_;
  // The first two friends have points ready to be fetched by ReqFriendPointTake. The third hasn't,
  // and differs in its room flag and arena_ instead.
  for (const size_t giver : {0, 1}) friends[giver].DoOnFlag(toNumber(Flag::CAN_TAKE_PT));
  friends[2].DoOnFlag(toNumber(Flag::CAN_ME_IN_ROOM));
  friends[2].arena_ = false;
  return community;
}

// Made at the first access and then kept in the world. Handlers get a reference to the stored one,
// so what they change is there at the next request.
PktInfoCommunity& CommunityOf(ServerWorld& world, const Client& client) {
  const uint64_t uuid = client.account->userInfo_.uuid_;
  const auto known = world.communities.find(uuid);
  return known != world.communities.end() ? known->second
                                          : world.communities.emplace(uuid, NewCommunity(uuid)).first->second;
}

// Neighbours whom the player doesn't know yet.
Users Strangers(PktInfoCommunity& community) {
  // Worked out anew from the full list at each call, less those who are friends, asked or asking.
  // Nobody has to be put back: a neighbour who was kicked or turned down is a stranger again at
  // once.
  Users strangers = Neighbours().infos_;
  for (PktInfoFriend* known : {&community.friends_, &community.friToAsk_, &community.friAskFromUser_})
    for (const auto& user : known->infos_)
      std::erase_if(strangers, [&](const auto& other) { return other.info_.uuid_ == user.info_.uuid_; });
  for (auto& stranger : strangers) stranger.info_.lastConnTM_ = ServerTime(TimeSpan::fromDays(-1));
  return strangers;
}

}  // namespace

// Asks about the whole list of neighbours, whatever a player has to do with them.
bool IsNeighbour(uint64_t uuid) {
  Users all = Neighbours().infos_;
  return Find(all, uuid) != all.end();
}

void LobbyServer::ReqCommunityInfoGet(Client& client) {
  lobby.AckCommunityInfoGet(client.host, CommunityOf(world, client));
}

// --- Finding, asking, answering and leaving

void LobbyServer::ReqFriendSuggestList(Client& client,
                                       const std::shared_ptr<PktInfoCommuSuggestReq>& wanted) {
  const std::vector<uint64_t>& uuids = wanted->sugUids_.uids_;
  PktInfoCommuSuggestAck answer;
  // An empty list of wanted uuids means all strangers; otherwise only those named are suggested,
  // and named ones who are already known are left out.
  for (const auto& stranger : Strangers(CommunityOf(world, client)))
    if (uuids.empty() || std::ranges::find(uuids, stranger.info_.uuid_) != uuids.end())
      answer.suggest_.infos_.push_back(stranger.info_);
  lobby.AckFriendSuggestList(client.host, answer);
}

void LobbyServer::ReqFriendAsk(Client& client, const std::shared_ptr<PktInfoCommuAskReq>& wanted) {
  PktInfoCommunity& community = CommunityOf(world, client);
  Users strangers = Strangers(community);
  PktInfoFriendAsk answer;
  // Takes from a local copy, which only filters the request: people already known or asked drop
  // out, and the answer names just those who are newly asked.
  answer.addAsk_.infos_ = TakeOut(strangers, wanted->tgtUids_);
  Users& asked = community.friToAsk_.infos_;
  if (answer.addAsk_.infos_.empty() || std::ssize(asked) >= CurrentGameConfig().FriendAskMaxNumber)
    return Refuse(client, Common::ReqFriendAsk);
  asked.insert(asked.end(), answer.addAsk_.infos_.begin(), answer.addAsk_.infos_.end());
  lobby.AckFriendAsk(client.host, answer);
}

void LobbyServer::ReqFriendAskDel(Client& client, const std::shared_ptr<PktInfoCommuAskDel>& wanted) {
  if (TakeOut(CommunityOf(world, client).friToAsk_.infos_, wanted->tgtUids_).empty())
    return Refuse(client, Common::ReqFriendAskDel);
  lobby.AckFriendAskDel(client.host);
}

void LobbyServer::ReqFriendAnswer(Client& client, const std::shared_ptr<PktInfoCommuAnswer>& answer) {
  PktInfoCommunity& community = CommunityOf(world, client);
  // They leave the list of those asking whether the answer is yes or no. Only a yes puts them
  // among the friends.
  const Users answered = TakeOut(community.friAskFromUser_.infos_, answer->tgtUids_);
  if (answered.empty()) return Refuse(client, Common::ReqFriendAnswer);
  Users& friends = community.friends_.infos_;
  if (answer->accept_) friends.insert(friends.end(), answered.begin(), answered.end());
  lobby.AckFriendAnswer(client.host, *answer);
}

void LobbyServer::ReqFriendKick(Client& client, const std::shared_ptr<PktInfoCommuKick>& wanted) {
  if (TakeOut(CommunityOf(world, client).friends_.infos_, wanted->tgtUids_).empty())
    return Refuse(client, Common::ReqFriendKick);
  lobby.AckFriendKick(client.host, *wanted);
}

// --- Friend points and rooms

// Who gives gets some, too.
void LobbyServer::ReqFriendPointGive(Client& client) {
  const GameConfig& config = CurrentGameConfig();
  // A reference into the account, so that the assignment below stores the new time as well as
  // sending it.
  PktInfoTime& next = client.account->userInfo_.nextFriPTGiveTM_;
  const size_t friends = CommunityOf(world, client).friends_.infos_.size();
  // Without friends there is nothing to give, and the time until the next giving must have passed.
  if (friends == 0 || next.time_ > ServerTime().time_) return Refuse(client, Common::ReqFriendPointGive);
  PktInfoFriendPointGive given;
  given.nextFriPTGiveTM_ = next = ServerTime(TimeSpan::fromHours(config.FriendSendFPCoolHour));
  // The giver earns for each friend, and += hands back the new total for the answer. With 3
  // friends and a value of 5, the total rises by 15.
  given.userFriPoint_ = Goods(*client.account, eGOODSTYPE::FRIENDPOINT) +=
      friends * static_cast<uint64_t>(config.FriendSendFPGetValue);
  given.nowFriCnt_ = static_cast<uint8_t>(friends);
  Count(client, eMISSIONTYPE::WM_Con_SendFriendPoint, given.nowFriCnt_);
  lobby.AckFriendPointGive(client.host, given);
}

void LobbyServer::ReqFriendPointTake(Client& client,
                                     const std::shared_ptr<PktInfoFriendPointTakeReq>& wanted) {
  Users& friends = CommunityOf(world, client).friends_.infos_;
  uint64_t& points = Goods(*client.account, eGOODSTYPE::FRIENDPOINT);
  // Kept to see at the end whether anything was taken; equal totals lead to a refusal.
  const uint64_t before = points;
  for (const uint64_t uuid : wanted->tgtUids_.uids_) {
    const auto giver = Find(friends, uuid);
    // Those who are no friends or have nothing ready are skipped, so the rest of the list still
    // counts.
    if (giver == friends.end() || !giver->IsOnFlag(toNumber(Flag::CAN_TAKE_PT))) continue;
    // Cleared as soon as the points are taken, so the same friend named again in this or a later
    // request brings nothing.
    giver->flag_ &= ~(1u << toNumber(Flag::CAN_TAKE_PT));
    points += static_cast<uint64_t>(CurrentGameConfig().FriendReceiveFPGetValue);
  }
  if (points == before) return Refuse(client, Common::ReqFriendPointTake);
  PktInfoFriendPointTakeAck taken;
  taken.userFriPoint_ = points;
  lobby.AckFriendPointTake(client.host, taken);
}

void LobbyServer::ReqFriendRoomVisitFlag(Client& client,
                                         const std::shared_ptr<PktInfoFriendRoomFlag>& wanted) {
  constexpr uint32_t kMustStayOut = 1u << toNumber(Flag::CHK_CTRL_IN_ROOM_TO_TGT);
  Users& friends = CommunityOf(world, client).friends_.infos_;
  for (const uint64_t uuid : wanted->tgtUids_.uids_) {
    const auto visitor = Find(friends, uuid);
    if (visitor == friends.end()) return Refuse(client, Common::ReqFriendRoomVisitFlag);
    // The flag means staying out, so accepting clears it and not accepting sets it. The other
    // flags are kept.
    visitor->flag_ = wanted->accept_ ? visitor->flag_ & ~kMustStayOut : visitor->flag_ | kMustStayOut;
  }
  lobby.AckFriendRoomVisitFlag(client.host, *wanted);
}
