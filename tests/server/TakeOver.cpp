// How players secure their account, and how another device takes it over.

#include "core/CurrentGameConfig.h"
#include "engine/time/clock.h"
#include "server/GameServer.h"
#include "server/accounts.h"

static uint64_t uuid(const Client& client) { return client.account->userInfo_.uuid_; }

// The number with leading zeros, so 42 becomes 000000042. The code is shown and compared through
// this one function, so the zeros are part of it.
static std::string code(uint64_t uuid) { return fillIn("{0:D9}", uuid); }

// The account whose keys the test accepts; 0 for none.
template <class Test>
static uint64_t accountWith(const ServerWorld& world, const Test& test) {
  // The first match wins. That is enough because links and ids of moves are tested with this same
  // search before they are stored.
  for (const auto& [uuid, keys] : world.keys)
    if (test(uuid, keys)) return uuid;
  return 0;
}

// From now on it belongs to that device alone. Gives its number, and 0 for none.
static uint64_t takeOver(ServerWorld& world, const std::string& device, uint64_t uuid) {
  // A device that already holds the account stays logged in and spends nothing. The test for 0 has
  // to come first, since keys[0] would create an entry.
  if (uuid == 0 || world.keys[uuid].device == device) return uuid;
  AccountKeys& keys = world.keys[uuid];
  keys.device = device;
  keys.isLoggedIn = false;
  ++keys.session;
  // Both secrets are used up together, so neither opens the account for yet another device until
  // it is set anew.
  keys.isPasswordSpent = keys.isMoveSpent = true;
  return uuid;
}

// Whoever guesses has a few tries an hour for each account.
static bool opens(AccountKeys& keys, const std::string& device, const std::string& typed,
                  const std::string& password, bool isSpent) {
  constexpr int32_t kTries = 5;
  const DateTime now = clock::utcNow();
  // An account without a password never opens this way. While it is closed even the right password
  // fails, and such tries aren't counted. A spent password still works for the device that holds
  // the account.
  if (password.empty() || now < keys.closedUntil || (isSpent && keys.device != device)) return false;
  if (typed == password) {
    keys.wrongGuesses = 0;
    return true;
  }
  // The count goes on after a closure, so the 5th, the 10th and every further fifth wrong guess in
  // a row closes the account for an hour.
  if (++keys.wrongGuesses % kTries == 0) keys.closedUntil = now + TimeSpan::fromHours(1);
  return false;
}

// --- The transfer code and linked services

void GameServer::ReqAccountCode(Client& client) {
  PktInfoStr shown, password;
  shown.str_ = code(uuid(client));
  const AccountKeys& keys = world.keys[uuid(client)];
  // A spent password is shown as if there were none.
  if (!keys.password.empty() && !keys.isPasswordSpent) password.str_ = "set";  // it stays here
  global.AckAccountCode(client.host, shown, password);
}

void GameServer::ReqAccountSetPassword(Client& client, const std::shared_ptr<PktInfoStr>& password) {
  world.keys[uuid(client)].password = password->str_;
  // A new password can be used again even if the last one was spent.
  world.keys[uuid(client)].isPasswordSpent = false;
  global.AckAccountSetPassword(client.host);
}

void GameServer::ReqLinkAccountList(Client& client) {
  PktInfoAccountLinkList list;
  list.infos_ = world.keys[uuid(client)].links;
  global.AckLinkAccountList(client.host, list);
}

// Type and id must both match, as two services may use the same id.
static bool isLinked(const AccountKeys& keys, eAccountType type, const std::string& id) {
  return std::any_of(keys.links.begin(), keys.links.end(), [&](const PktInfoAccountLinkInfo& link) {
    return link.type_ == type && link.linkID_.str_ == id;
  });
}

// One id leads to one account.
void GameServer::ReqAddLinkAccountAuth(Client& client, const std::shared_ptr<PktInfoAccountLinkInfo>& link) {
  // The search includes the client's own account, so linking the same id twice is refused too.
  if (accountWith(world, [&link](uint64_t, const AccountKeys& keys) {
        return isLinked(keys, link->type_, link->linkID_.str_);
      }))
    return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_ALREADY_EXIST_ACCOUNT_LINK);
  world.keys[uuid(client)].links.push_back(*link);
  global.AckAddLinkAccountAuth(client.host, *link);
}

// Once for each way in which the account is secured
static std::optional<PktInfoGoods> reward(const Client& client, bool isSecured, bool& isTaken) {
  // The exchange marks the reward as taken and tells whether it was before. It runs only for a
  // secured account, so asking too early doesn't lose the reward.
  if (!isSecured || std::exchange(isTaken, true)) return std::nullopt;
  PktInfoGoods goods;
  auto& cash = goods.infos_.emplace_back();
  cash.type_ = eGOODSTYPE::CASH;
  // Sends the new balance and not the gain: with 100 held and a reward of 50, the value is 150.
  cash.value_ = Goods(*client.account, eGOODSTYPE::CASH) +=
      static_cast<uint64_t>(CurrentGameConfig().AccountInterlockReward);
  return goods;
}
void GameServer::ReqAccountCodeReward(Client& client) {
  // Only an empty password counts as none, so a spent one still earns the reward.
  const auto crystals = reward(client, !world.keys[uuid(client)].password.empty(),
                               client.account->userInfo_.accountCodeReward_);
  if (!crystals) return Refuse(client, GlobalC2S::Common::ReqAccountCodeReward);
  global.AckAccountCodeReward(client.host, *crystals);
}
void GameServer::ReqAccountLinkReward(Client& client) {
  const auto crystals =
      reward(client, !world.keys[uuid(client)].links.empty(), client.account->userInfo_.accountLinkReward_);
  if (!crystals) return Refuse(client, GlobalC2S::Common::ReqAccountLinkReward);
  global.AckAccountLinkReward(client.host, *crystals);
}

void GameServer::ReqGetUserInfoFromAccountLink(Client& client,
                                               const std::shared_ptr<PktInfoUserInfoFromLinkReq>& who) {
  const std::string &device = who->accountID_.str_, &id = who->linkID_.str_;
  // With the type DEFAULT the id is the transfer code, which also needs the password; otherwise it
  // is the id of a linked service.
  const bool isByCode = who->type_ == eAccountType::DEFAULT;
  const uint64_t found =
      device.empty() || id.empty() ? 0 : accountWith(world, [&](uint64_t uuid, const AccountKeys& keys) {
        return isByCode ? id == code(uuid) : isLinked(keys, who->type_, id);
      });
  PktInfoUserInfoFromLinkAck answer;
  if (found != 0 && !isByCode) {
    // What else opens it may be the work of the one from whom it is taken back.
    if (world.keys[found].device != device)
      std::erase_if(world.keys[found].links, [&](const PktInfoAccountLinkInfo& link) {
        return link.type_ != who->type_ || link.linkID_.str_ != id;
      });
    // Has to follow the removal of the other links, because it changes the device on which that
    // depends.
    answer.uuid_ = takeOver(world, device, found);
  } else if (found != 0) {
    AccountKeys& keys = world.keys[found];
    // Works on the stored keys themselves, so wrong guesses are remembered between requests.
    if (opens(keys, device, who->password_.str_, keys.password, keys.isPasswordSpent))
      answer.uuid_ = takeOver(world, device, found);
  }
  // An unknown account, a wrong password and a closed account all get the same answer, so the
  // client can't tell them apart.
  if (answer.uuid_ == 0) return Refuse(client, eQornErrNum::SVR_USER_LOGIN_ERR_NOT_FIND_UUID_IN_KEEP_ON);
  global.AckGetUserInfoFromAccountLink(client.host, answer);
}

// --- The move to another edition of the game

void GameServer::ReqGetTotlaRelocateCntToNotComplete(Client& client) {
  // Counts moves that have been set up but not yet carried out.
  const auto moves = std::count_if(world.keys.begin(), world.keys.end(), [](const auto& entry) {
    return !entry.second.move.id_.str_.empty() && !entry.second.isMoveSpent;
  });
  global.AckGetTotlaRelocateCntToNotComplete(client.host, static_cast<uint32_t>(moves));
}

void GameServer::ReqRelocateUserInfoSet(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move) {
  // An id may belong to one account only, since the other edition finds the account by it alone.
  if (accountWith(
          world, [&move](uint64_t, const AccountKeys& keys) { return keys.move.id_.str_ == move->id_.str_; }))
    return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_ALREADY_EXIST_ID);
  PktInfoRelocateUser& kept = world.keys[uuid(client)].move = *move;
  // The number always comes from the account itself, whatever the client has sent.
  kept.uuid_ = uuid(client);
  world.keys[uuid(client)].isMoveSpent = false;
  global.AckRelocateUserInfoSet(client.host, kept);
}

void GameServer::ReqRelocateUserComplate(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move) {
  PktInfoRelocateUser answer = *move;
  // 0 stands for failure until the takeover succeeds; the number sent by the client must not pass
  // for a result.
  answer.uuid_ = 0;
  const std::string &device = move->accountID_.str_, &id = move->id_.str_;
  // An empty id is ruled out first, as it would match accounts that never set up a move.
  const uint64_t found =
      device.empty() || id.empty()
          ? 0
          : accountWith(world, [&id](uint64_t, const AccountKeys& keys) { return keys.move.id_.str_ == id; });
  if (found != 0) {
    AccountKeys& keys = world.keys[found];
    // The move has its own password and its own spent mark, but shares the count of wrong guesses
    // and the closure with the transfer code.
    if (opens(keys, device, move->pw_.str_, keys.move.pw_.str_, keys.isMoveSpent))
      answer.uuid_ = takeOver(world, device, found);
  }
  if (answer.uuid_ == 0) return Refuse(client, eQornErrNum::SVR_DB_FUNC_ERR_NOT_FIND_ID_FOR_INFO);
  global.AckRelocateUserComplate(client.host, answer);
}
