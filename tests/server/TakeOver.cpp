// How players secure their account, and how another device takes it over.

#include "core/CurrentGameConfig.h"
#include "server/GameServer.h"
#include "server/accounts.h"

static uint64_t uuid(const Client& client) { return client.account->userInfo_.uuid_; }

static std::string code(uint64_t uuid) { return format("{0:D9}", uuid); }

// The account whose keys the test accepts; 0 for none.
template <class Test>
static uint64_t accountWith(const ServerWorld& world, const Test& test) {
  for (const auto& [uuid, keys] : world.keys)
    if (test(uuid, keys)) return uuid;
  return 0;
}

// The same, and from then on it belongs to that device. What is empty opens nothing.
template <class Test>
static uint64_t takeOver(ServerWorld& world, const std::string& device, const std::string& id,
                         const Test& test) {
  const uint64_t uuid = device.empty() || id.empty() ? 0 : accountWith(world, test);
  if (uuid == 0) return 0;
  world.keys[uuid].device = device;
  world.keys[uuid].isLoggedIn = false;
  return uuid;
}

// --- The transfer code and linked services

void GameServer::ReqAccountCode(Client& client) {
  PktInfoStr shown, password;
  shown.str_ = code(uuid(client));
  if (!world.keys[uuid(client)].password.empty()) password.str_ = "set";  // it stays here
  global.AckAccountCode(client.host, shown, password);
}

void GameServer::ReqAccountSetPassword(Client& client, const std::shared_ptr<PktInfoStr>& password) {
  world.keys[uuid(client)].password = password->str_;
  global.AckAccountSetPassword(client.host);
}

void GameServer::ReqLinkAccountList(Client& client) {
  PktInfoAccountLinkList list;
  list.infos_ = world.keys[uuid(client)].links;
  global.AckLinkAccountList(client.host, list);
}

static bool isLinked(const AccountKeys& keys, eAccountType type, const std::string& id) {
  return std::any_of(keys.links.begin(), keys.links.end(), [&](const PktInfoAccountLinkInfo& link) {
    return link.type_ == type && link.linkID_.str_ == id;
  });
}

// One id leads to one account.
void GameServer::ReqAddLinkAccountAuth(Client& client, const std::shared_ptr<PktInfoAccountLinkInfo>& link) {
  if (accountWith(world, [&link](uint64_t, const AccountKeys& keys) {
        return isLinked(keys, link->type_, link->linkID_.str_);
      }))
    return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_ALREADY_EXIST_ACCOUNT_LINK);
  world.keys[uuid(client)].links.push_back(*link);
  global.AckAddLinkAccountAuth(client.host, *link);
}

static PktInfoGoods reward(const Client& client) {
  PktInfoGoods goods;
  auto& cash = goods.infos_.emplace_back();
  cash.type_ = eGOODSTYPE::CASH;
  cash.value_ = Goods(*client.account, eGOODSTYPE::CASH) +=
      static_cast<uint64_t>(CurrentGameConfig().AccountInterlockReward);
  return goods;
}
void GameServer::ReqAccountCodeReward(Client& client) {
  global.AckAccountCodeReward(client.host, reward(client));
}
void GameServer::ReqAccountLinkReward(Client& client) {
  global.AckAccountLinkReward(client.host, reward(client));
}

void GameServer::ReqGetUserInfoFromAccountLink(Client& client,
                                               const std::shared_ptr<PktInfoUserInfoFromLinkReq>& who) {
  const auto opens = [&who](uint64_t uuid, const AccountKeys& keys) {
    if (who->type_ != eAccountType::DEFAULT) return isLinked(keys, who->type_, who->linkID_.str_);
    return who->linkID_.str_ == code(uuid) && !keys.password.empty() && who->password_.str_ == keys.password;
  };
  PktInfoUserInfoFromLinkAck answer;
  answer.uuid_ = takeOver(world, who->accountID_.str_, who->linkID_.str_, opens);
  if (answer.uuid_ == 0) return Refuse(client, eQornErrNum::SVR_USER_LOGIN_ERR_NOT_FIND_UUID_IN_KEEP_ON);
  global.AckGetUserInfoFromAccountLink(client.host, answer);
}

// --- The move to another edition of the game

void GameServer::ReqGetTotlaRelocateCntToNotComplete(Client& client) {
  const auto moves = std::count_if(world.keys.begin(), world.keys.end(),
                                   [](const auto& entry) { return !entry.second.move.id_.str_.empty(); });
  global.AckGetTotlaRelocateCntToNotComplete(client.host, static_cast<uint32_t>(moves));
}

void GameServer::ReqRelocateUserInfoSet(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move) {
  if (accountWith(
          world, [&move](uint64_t, const AccountKeys& keys) { return keys.move.id_.str_ == move->id_.str_; }))
    return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_ALREADY_EXIST_ID);
  PktInfoRelocateUser& kept = world.keys[uuid(client)].move = *move;
  kept.uuid_ = uuid(client);
  global.AckRelocateUserInfoSet(client.host, kept);
}

void GameServer::ReqRelocateUserComplate(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move) {
  PktInfoRelocateUser answer = *move;
  const auto opens = [&move](uint64_t, const AccountKeys& keys) {
    return keys.move.id_.str_ == move->id_.str_ && keys.move.pw_.str_ == move->pw_.str_;
  };
  answer.uuid_ = takeOver(world, move->accountID_.str_, move->id_.str_, opens);
  if (answer.uuid_ == 0) return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_NOT_FIND_ID_FOR_INFO);
  global.AckRelocateUserComplate(client.host, answer);
}
